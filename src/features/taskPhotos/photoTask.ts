/** What the photo pages of tasks and settlements do: they either collect new photos and upload them at once, or delete stored ones. */
import { wait } from '@/platform/dialogs'
import { ask, pack, send } from '@/logic/ask'
import { datePart, textOf, today, type Row } from '@/logic/values'
import { photoMembers, tavoimg, usePage, type Field, type Form, type Photo } from '@/kit'

const limit = 50
const failure = '上传工程进度照片失败'

export const noteField: Field = { name: 'ZPSM', label: '照片说明', kind: 'area', lines: 2 }

/**
 * For pages on which the user says where the photos belong: takes the note that is stored there. A save replaces it, so it
 * stands before what the user has typed.
 */
export function useStoredNote(texts: Form) {
  let stored = ''
  return (note: unknown) => {
    const former = stored
    stored = textOf(note).trim()
    // Whoever chooses the same place again may have corrected its note.
    if (stored === former) return
    const text = texts.text('ZPSM')
    const typed = text.startsWith(former) ? text.slice(former.length).trim() : text
    texts.set('ZPSM', [stored, typed].filter(Boolean).join('\n'))
  }
}

interface Options {
  deleting: boolean
  /** What holds when the opener says nothing about `OQ00000224`. */
  cameraOnly?: boolean
  /** The day whose photos may be deleted; `OQ00000270` frees those of all days. */
  day?: () => string
  /** Where the page's strip differs. */
  strip?: Parameters<typeof tavoimg.init>[0]
}

export type PhotoTask = ReturnType<typeof usePhotoTask>

export function usePhotoTask({ deleting, cameraOnly, day = today, strip: own }: Options) {
  const page = usePage()
  const strip = tavoimg.init({
    imagemax: limit,
    fine: true,
    onSite: true,
    removal: 'always',
    tooManyText: () => `最多只能选择${limit}张图片！`,
    locked: ({ date }) => page.extra('OQ00000270') !== 'Y' && datePart(date) !== day(),
    ...own,
    ...(page.extra('OQ00000224', cameraOnly ? 'N' : 'Y') === 'N' && { sources: ['拍照'] }),
    ...(deleting && { sources: [], fixedOrder: true }),
  })

  let shown: Photo[] = []
  /** The opener's lists still hold what has been deleted here. */
  const deleted = new Set<string>()

  return {
    strip,
    deleting,

    /** Offers these stored photos for deleting, in place of those shown before. */
    offer(photos: Photo[]) {
      shown = photos.filter(({ full }) => !deleted.has(full))
      strip.clear()
      strip.add(shown)
    },

    /** `entry` gives what else a photo's entry holds. After a failure the strip stays as it is. */
    async upload(operation: string, members: Row, entry?: (file: Row) => Row) {
      let uncover = () => {}
      function onProgress(share: number) {
        const before = uncover
        uncover = wait(`${strip.savingText} ${Math.floor(100 * share)}%`)
        before()
      }
      const stored = await strip.saveImages((files) => {
        const IMG = files.map((file) => ({ ...file, ...entry?.(file) }))
        return send(operation, { ...photoMembers, ...members, IMG }, files, {
          prefix: `${failure}:`,
          failed: failure,
          box: false,
          onProgress,
        })
      })
      uncover()
      if (!stored) return
      page.saved({}, '上传工程进度照片成功！')
    },

    /** Sends the numbers of the removed photos after `members`, and then asks whether to leave. */
    async remove(operation: string, members: Row, question = '保存此次编辑？') {
      if (!(await ask(operation, pack({ ...members, DELXH: strip.removed.join(',') }, 'bdo')))) return
      for (const photo of shown) if (!strip.photos.includes(photo)) deleted.add(photo.full)
      strip.removed = []
      page.tell('refresh1')
      const usual = page.window.leaveText
      page.window.leaveText = question
      await page.back()
      page.window.leaveText = usual
    },
  }
}

/** The photo groups of the opener's record. */
export const ownGroups = (groups: Row[], id: string) => groups.filter(({ MIMAGE_RWDID }) => textOf(MIMAGE_RWDID) === id)
