import { compressPicture } from '@/platform/camera'
import { toast } from '@/platform/dialogs'
import { send } from '@/logic/ask'
import { getCurUser } from '@/logic/records'
import { tavopub } from '@/logic/tavopub'
import type { Row } from '@/logic/values'
import { askForPictures, photoMembers } from '@/kit'

/** Asks for a new picture of the user's own, such as the head picture, and uploads it. Gives the reply's row. */
export async function changePicture(title: string, operation: string, members: Row = {}): Promise<Row | undefined> {
  const [picture] = await askForPictures(1, { title })
  const target = `_doc/userheadzip/${getCurUser().userid}.jpg` as const
  const path = picture && (await compressPicture(picture, target, tavopub.getCompressImageSize, 40).catch(() => toast('压缩图片失败！')))
  if (!path) return undefined
  const [stored] =
    (await send(operation, { ...photoMembers, ...members }, [{ name: 'image_1', path }], {
      text: '正在上传图像...',
      prefix: '上传图像失败:',
      failed: '上传图像失败',
    })) ?? []
  if (stored) toast('图像设置成功！')
  return stored
}
