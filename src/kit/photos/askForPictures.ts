import { pickPictures, takePicture } from '@/platform/camera'
import { choose } from '@/platform/dialogs'

const gallery = '从手机相册选择'
export const pictureSources = [gallery, '拍照']

interface Question {
  title?: string
  /** What is offered, in this order. */
  sources?: string[]
  /** Hears when more were chosen from the gallery than `limit`; the first ones count. */
  tooMany?: () => void
  /** The gallery offers its videos too. */
  videos?: boolean
}

/** Asks for pictures from gallery or camera and gives their paths; none when the question is left. */
export async function askForPictures(
  limit: number,
  { title, sources = pictureSources, tooMany, videos }: Question = {},
): Promise<string[]> {
  const source = await choose(sources, { title })
  if (!source) return []
  if (source === gallery) return pickPictures(limit, tooMany, videos)
  const taken = await takePicture()
  return taken ? [taken] : []
}
