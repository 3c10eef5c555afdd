/** What holds for every editor that a view opens. An edit that changes nothing leaves the record as it was, whoever makes it. */
import './testing/afternoon'
import { afterEach, expect, test, vi } from 'vitest'
import { createApplication } from '../server/create'
import { processOf, tasks } from '../server/workflow'
import { getCurUser, saveCurUser } from '@/logic/records'
import type { Row } from '@/logic/values'
import { logIn, settle, toasts, top, visit, type Visit } from './testing/client'
import { extrasOf, userOf } from './testing/openings'
import { allWanted, isNearWanted } from './testing/wanted'
import { pages } from './pages'

/** These ask for more before they save: a photo, a driver. */
const incomplete = ['BS/BS_GZRZ/gzrzedit', 'BS/BS_KHBF/khbfedit', 'DC/DC_GCBX/gcbxedit', 'car/qcso/tc/tcgledit']
/** Who saved last and when, the kind of a customer who has none yet, and what a task says of its document. */
const renewed = /(WHR|WHSJ|WHRQ|BGRQ|JSRQ|U_KH_KHLX|^summary)$/

const server = createApplication({ password: 'demo' })
const stored = () => server.allRows().map((row) => JSON.stringify(row))
afterEach(() => vi.restoreAllMocks())

/** The columns that differ. A save may write a document's lines anew, so rows are compared by what they say. */
function changes(before: string[], after: string[]) {
  const [old, fresh] = [new Set(before), new Set(after)]
  const gone = before.filter((row) => !fresh.has(row)).map((row): Row => JSON.parse(row))
  const came = after.filter((row) => !old.has(row)).map((row): Row => JSON.parse(row))
  // Nothing may be stored as 0, as an empty text or not at all.
  const meant = (value: unknown) => (Number(value ?? 0) === 0 ? '' : JSON.stringify(value))
  const columns = came.flatMap((row, place) =>
    Object.keys({ ...gone[place], ...row }).filter((column) => meant(row[column]) !== meant(gone[place]?.[column])),
  )
  return [...new Set(columns)].filter((column) => !renewed.test(column))
}

const views = Object.keys(pages).filter((path) => isNearWanted(path) && /view/i.test(path) && !/_sub|static/.test(path))

/** The editor that a view's "编辑" opens for a colleague of another company, or undefined when there is none. */
async function editorOf(path: string) {
  const user = userOf(path)
  // Whoever opens the page is to be the one who may edit.
  for (const task of tasks(server)) Object.assign(task, { step: processOf(server, task.process).steps[0].id, awaiters: [user] })
  logIn(user, server)
  const view = await visit(path, await extrasOf(path))
  if (!view.window.element?.textContent?.includes('操作') || !(await view.entries()).includes('编辑')) return undefined
  saveCurUser({ ...getCurUser(), kjdwid: '02', kjdwmc: '苏州暖通' })
  const editor = await view.run('编辑')
  return editor.window === view.window ? undefined : editor
}

/** Saves a view's record, unchanged unless told otherwise. Gives the columns that differ then, or undefined when nothing can be saved there. */
async function saveFrom(path: string, change?: (editor: Visit) => Promise<void>) {
  const editor = await editorOf(path)
  if (!editor || incomplete.some((end) => editor.window.path.endsWith(end))) return undefined
  await change?.(editor)
  toasts()
  const before = stored()
  await editor.tapOn('.header-actions > .header-action:last-of-type')
  const said: string[] = []
  // On a busy machine a save may take longer than the tap.
  await vi.waitUntil(() => editor.window.closed || said.push(...toasts()), { timeout: 10_000 }).catch(() => {})
  if (!editor.window.closed) return [`not saved: ${said}`]
  expect.soft(toasts(), `${editor.window.path} says nothing after its save`).toHaveLength(1)
  return changes(before, stored())
}

/** Opens a line on each tab, and confirms it as it is. */
async function lookAtLines(editor: Visit) {
  for (const tab of editor.element.querySelectorAll<HTMLElement>('.segments button')) {
    tab.click()
    await settle()
    const cards = [...editor.element.querySelectorAll<HTMLElement>('.card')]
    cards.find((card) => !card.closest('[style*=none]'))?.click()
    const line = await top()
    if (line.window !== editor.window) await line.tap('确定')
  }
  const unchanged = dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect.soft(unchanged, `${editor.window.path} would ask before it is left, though its lines were only looked at`).toBe(true)
}

test('every view’s "编辑" saves what it was given', { timeout: 900_000 }, async () => {
  let saved = 0
  for (const path of views) {
    const changed = await saveFrom(path, lookAtLines)
    if (changed) saved++
    expect.soft(changed ?? [], `changed by an edit from ${path} in which nothing was typed`).toEqual([])
  }
  if (allWanted) expect(saved).toBeGreaterThan(30)
})

test('every text that is typed in an edit is stored', { timeout: 900_000 }, async () => {
  // Digits, since some of the texts are amounts.
  let next = 7_000_001
  // A quotation for another name is for a new customer, whose phone is missing.
  for (const path of views.filter((path) => !path.endsWith('BJview'))) {
    const typed: Record<string, string> = {}
    const changed = await saveFrom(path, async (editor) => {
      const boxes = editor.element.querySelectorAll<HTMLElement>(':is(.is-text, .is-area):not(.locked, :has([inputmode]))')
      for (const { dataset } of boxes) typed[dataset.field!] = String(next++)
      await editor.fill(typed)
    })
    const rows = stored().join()
    const lost = Object.keys(typed).filter((name) => !rows.includes(`"${typed[name]}`))
    expect
      .soft(
        lost,
        `typed in an edit from ${path} and not stored; do the editor and the server's save name it? What came of the save: ${changed}`,
      )
      .toEqual([])
  }
})

/** Without these columns something is lost, as docs/real-server.md tells. */
const helpful = [
  ['html/SO/SO_KHWH/khview-father', 'KH_YXPP U_PPWH_NAME', 'KH_YXPP'],
  ['html/car/qcso/khyx/khyxview', 'KHYX_CITY KHYX_BZ', 'KHYX_CITY KHYX_BZ'],
  ['html/CC/CC_XKHFWD/xkhfwdview', 'KHFWD_KJDWID', 'KHFWD_KJDWID'],
  ['html/CC/CC_XKHXX/xkhxxview', 'XKHXX_KJDWID', 'XKHXX_KJDWID'],
]
test.each(helpful.filter(([path]) => isNearWanted(path)))(
  'an edit from %s, on a server whose view has no %s, changes only %s',
  async (path, columns, changed) => {
    const left = columns.split(' ')
    const answer = server.answer.bind(server)
    vi.spyOn(server, 'answer').mockImplementation((...request) =>
      JSON.parse(JSON.stringify(answer(...request)), (column, value) => (left.includes(column) ? undefined : value)),
    )
    expect((await saveFrom(path))?.join(' ')).toBe(changed)
  },
)
