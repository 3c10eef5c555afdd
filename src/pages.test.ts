import './testing/afternoon'
import { afterEach, expect, test, vi } from 'vitest'
import { endOfData, type Reply } from '../server/app'
import { createApplication } from '../server/create'
import type { PageWindow } from './platform/windows'
import { answered, logIn, pickDate, refused, toasts, top, visit, type Visit } from './testing/client'
import { emptyNotesOf, extrasOf, userOf } from './testing/openings'
import { isWanted } from './testing/wanted'
import { pages } from './pages'

/** Pages that only lead on to another. */
const leading = ['index']
/** Pages without a title bar: rows within a frame, by the end of their names; the login; the main window's tabs and dashboards. */
const rows = /_(sub\w*|SUB)$|(list|view)_(pp|lx|md|cx)$/
const untitled = [
  ...leading,
  'login',
  'main-home',
  'main-msg',
  'main-my',
  'main-task',
  'html/crm/crm',
  'html/car/crm/car_crm',
  'html/sys/tongshiquan',
  'html/oa/feiyongbaoxiaoedit',
]
const paths = Object.keys(pages).filter(isWanted)

const spoilt: Record<string, Reply> = { refused: refused('不允许'), empty: answered(), malformed: answered({}, { unknown: null }) }

const within = (window: PageWindow): string[] => [window.path, ...window.children.flatMap(within)]

/** Typed conditions and dates. */
const conditionsIn = (page: Visit, part: string) =>
  [...page.element.querySelectorAll<HTMLElement>(`${part} :is(.is-date, .is-text:not(:has([inputmode])))`)].map((row) => ({
    field: row.dataset.field!,
    isDate: row.matches('.is-date'),
    /** What no row fits. */
    unmet: !row.matches('.is-date') ? '没有这样的' : /[止至]|结束/.test(row.textContent!) ? '1900-01-01' : '2999-12-31',
  }))
type Condition = ReturnType<typeof conditionsIn>[number]

/** Whatever a user asks a list for must reach the server, also from behind "更多". */
async function tryConditions(list: Visit) {
  async function query() {
    await list.tapOn('.panel .main')
    return list.texts('.list-row')
  }
  /** `on` opens what holds the condition, and closes it again. */
  async function mustFilter({ field, isDate, unmet }: Condition, all: string[], on: (act: (page: Visit) => unknown) => Promise<unknown>) {
    let before = ''
    const enter = (text: string) => (page: Visit) => {
      before = page.find(`[data-field="${field}"]`).querySelector<HTMLInputElement | HTMLButtonElement>('.field-value')!.value
      return isDate ? pickDate(page, field, text) : page.type(field, text)
    }
    await on(enter(unmet))
    const rows = await query()
    const hint = `rows in spite of ${field}; is it sent, and does the server's list have this filter?`
    // A date may bring in rows of its own, such as those that are due, and some reports have the same rows with other figures.
    if (!isDate) expect(rows, hint).toEqual([])
    else if (all.length) expect(rows, hint).not.toEqual(all)
    await on(enter(before))
  }
  async function onFurther(act: (page: Visit) => unknown) {
    await list.tap('更多')
    const page = await top()
    await act(page)
    await page.tap('确定')
  }

  const inPanel = conditionsIn(list, '.panel')
  const further: Condition[] = []
  if (list.texts('.panel-buttons button').includes('更多')) await onFurther((page) => further.push(...conditionsIn(page, '.body')))
  if (!inPanel.length && !further.length) return
  const all = await query()
  for (const condition of inPanel) await mustFilter(condition, all, async (act) => act(list))
  for (const condition of further) await mustFilter(condition, all, onFurther)
}

/** Opening a page changes next to nothing, so one world serves them all. */
const server = createApplication({ password: 'demo' })
afterEach(() => vi.restoreAllMocks())

test.each(paths)('%s opens on demo data, and survives a refused, an empty and a malformed reply', async (path) => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
  const warnings = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const answer = vi.spyOn(server, 'answer')
  logIn(userOf(path), server)
  const extras = await extrasOf(path)

  async function opened(on: string) {
    logIn(userOf(path), server)
    await visit(path, extras)
    // The start page leads on at once.
    const page = await top()
    // Some views leave when they have nothing to show.
    if (!page.window && on !== 'demo data') return ''
    const typed = [...page.element.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value }) => value)
    const shown = [page.text, ...typed].join(' ')
    if (!rows.test(path) && !untitled.includes(path)) expect(page.window.title.value, `title on ${on}`).not.toBe('')
    expect(
      within(page.window).filter((path) => !pages[path]),
      `pages that don't exist on ${on}`,
    ).toEqual([])
    expect(shown, `shown on ${on}`).not.toMatch(/undefined|NaN|null|Infinity|\[object/)
    expect([...errors.mock.calls, ...warnings.mock.calls], `errors on ${on}`).toEqual([])
    const unchanged = dispatchEvent(new Event('beforeunload', { cancelable: true }))
    expect(unchanged, `would ask before it is left, though nobody has changed it, on ${on}`).toBe(true)
    return shown
  }

  const shown = await opened('demo data')
  const refusals = answer.mock.results.map(({ value }) => value[1]?.ERRINFO).filter((text) => text && text !== endOfData)
  expect(refusals, 'refusals; does the page need an entry in testing/openings?').toEqual([])
  expect(shown).not.toContain('未能加载')
  const page = await top()
  if (page.window.path !== path) expect(leading, `leads on to ${page.window.path}`).toContain(path)
  expect(
    page.texts('.list-empty p'),
    'nothing to show; add demo rows, or in testing/openings the `user`, the `extras` or the note as `empty`',
  ).toEqual(emptyNotesOf(path))
  expect(toasts()).toEqual([])
  // A frame's conditions are those of the list in it, which is a page too.
  if (!page.window.children.length) await tryConditions(page)

  for (const [kind, reply] of Object.entries(spoilt)) {
    answer.mockImplementation(() => reply)
    await opened(`${kind} replies`)
  }
})

test('the rows of a list are fetched together with its frame', async () => {
  const rows = vi.spyOn(pages, 'html/SO/SO_SO/solist_sub')
  await pages['html/SO/SO_SO/solist']()
  expect(rows).toBeCalledTimes(1)
})
