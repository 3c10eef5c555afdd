/** Whoever edits a record does it on what the server has now, and what is known to be old goes to no other page. */
import './testing/afternoon'
import { expect, test, vi } from 'vitest'
import { createApplication } from '../server/create'
import { shownDialogs } from '@/platform/dialogs'
import { stack } from '@/platform/windows'
import { logIn, refused, settle, visit, type Visit } from './testing/client'
import { extrasOf, userOf } from './testing/openings'
import { isNearWanted } from './testing/wanted'
import { pages } from './pages'

vi.spyOn(window, 'open').mockReturnValue(null)
const server = createApplication({ password: 'demo' })
/**
 * Taken before the spy is set; afterwards `mark` would reach its own implementation and call
 * itself without end.
 */
const answer = server.answer.bind(server)
const replies = vi.spyOn(server, 'answer')
const views = Object.keys(pages).filter((path) => isNearWanted(path) && /view/i.test(path) && !/_sub|static/.test(path))

/** From now on all rows of all replies are marked, so that it shows whose record a page gets. */
const mark = (MARK: string) =>
  replies.mockImplementation((...request) =>
    request[0].APINAME === 'WF_GETWFMENURIGHT'
      ? [{ RESULT: 'Y' }, { CanEdit: true, CanDelete: true, CanTrace: true }]
      : JSON.parse(JSON.stringify(answer(...request)), (_, row) => (row?.constructor === Object ? { ...row, MARK } : row)),
  )
/**
 * Extras with the mark old in three rows give just ['old']. Without a mark `match` gives null,
 * which makes an empty set.
 */
const marksOf = (extras: unknown) => [...new Set(JSON.stringify(extras).match(/(?<="MARK":")\w+/g))]

/**
 * Marking comes first, so that the extras and the page's own first replies all carry 'old'.
 */
async function openMarked(path: string) {
  mark('old')
  logIn(userOf(path), server)
  return visit(path, await extrasOf(path))
}
/** The marks of what a tap hands on, by the pages that it opens. */
async function handedOn(view: Visit, button: HTMLElement) {
  // Whatever lies above the view afterwards was opened by the tap. It is closed again, so that the
  // next button starts from the same stack.
  button.click()
  await settle()
  shownDialogs.dialogs.splice(0)
  const opened = stack.slice(stack.indexOf(view.window) + 1)
  opened.forEach((window) => window.close())
  return opened.flatMap(({ path, extras }) => marksOf(extras).map((mark) => `${mark} to ${path}`))
}

test('"编辑" hands on what is stored now', { timeout: 900_000 }, async () => {
  for (const path of views) {
    const view = await openMarked(path)
    if (!view.element.textContent!.includes('操作') || !(await view.entries()).includes('编辑')) continue
    // The view has loaded by now, so an 'old' in the editor's extras can only come from what the
    // view still held.
    mark('new')
    await view.tap('操作')
    const handed = await handedOn(view, view.button('编辑'))
    // A soft check lets the loop go on, so one run names all the views that fail.
    expect
      .soft(
        handed.filter((text) => text.startsWith('old')),
        `${path} opens its editor with an old record; does it wait for may('CanEdit') or fresh()?`,
      )
      .toEqual([])
  }
})

test('a view whose reload has failed after a change hands on nothing of the record', { timeout: 900_000 }, async () => {
  for (const path of views) {
    const view = await openMarked(path)
    // Each request is refused while the page handles `refresh1`. Then `mark('new')` lets replies
    // through again, so that 'old' can only be what was kept from before the change.
    replies.mockImplementation(() => refused('系统繁忙'))
    view.window.fire('refresh1', {})
    await settle()
    mark('new')
    for (let place = 0; place < 30 && !view.window.closed; place++) {
      // Looked up anew each round, since a tap may redraw the page. The round ends the loop when
      // no button is left at this place, or at the one that offers to load again.
      const button = view.element.querySelectorAll<HTMLElement>('button:not([aria-label="返回"])')[place]
      if (!button || button.textContent === '重新加载') break
      const handed = await handedOn(view, button)
      expect
        .soft(
          handed.filter((text) => text.startsWith('old')),
          `after a failed reload "${button.textContent}" of ${path} hands on the old record`,
        )
        .toEqual([])
    }
  }
})
