/** Whatever names a page leads to one: the sources, the menus, the messages and the tasks. */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { afterEach, expect, test, vi } from 'vitest'
import { endOfData } from '../server/app'
import { createApplication } from '../server/create'
import { menuOf } from '../server/menu'
import { processes, stepOf, tasks } from '../server/workflow'
import { messageTypes, type MessageType } from './features/messages/messages'
import { pageOf } from './logic/pushes'
import { childOf, logIn, top, visit } from './testing/client'
import { isWanted } from './testing/wanted'
import { pages } from './pages'

/**
 * Made while the module loads, because the `test.each` tables below are read from it before any
 * test runs.
 */
const server = createApplication({ password: 'demo' })
// When an assertion in `filled` throws before its own restore, this still takes the spy off for
// the next test.
afterEach(() => vi.restoreAllMocks())

test('every path in the sources is a page or a folder of pages; one that is put together fits a page from beginning to end', () => {
  const paths = Object.keys(pages)
  const sources = ['src', 'server']
    .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`))
    .filter((file) => /(?<!\.test)\.(ts|vue)$/.test(file))
  const named = sources.flatMap((file) => {
    // In the client a `folder` is one of pages, on the server also one of stored files.
    const standIn = (put: string) => (file.startsWith('src') && put.endsWith('folder}') ? 'html/*' : '*')
    const source = readFileSync(file, 'utf8').replace(/\$\{[^{}\n]*\}/g, standIn)
    // The search stops at a character outside the class, so 'html/a/b?x=1' gives `html/a/b`.
    return [...source.matchAll(/['"`]((?:html|static)\/[\w/.*()-]*)/g)].map(([, path]) => ({ file, path }))
  })
  // In the client a path must end where a page or folder name ends: `html/wf/wflist` alone would
  // not fit `html/wf/wflist_sub2`.
  const lost = named.filter(({ file, path }) => {
    // The server's rights name modules by the beginnings of their paths; the next test holds its menus.
    const end = file.startsWith('server') || path.endsWith('/') ? '' : '($|/)'
    // Dots and brackets are escaped before `*` becomes `.+`, which needs at least one character
    // and may run across slashes.
    const pattern = new RegExp(`^${path.replace(/[.()]/g, '\\$&').replaceAll('*', '.+')}${end}`)
    return !paths.some((page) => pattern.test(page))
  })
  // Were nothing found in the sources, nothing could be lost either, and the test would pass
  // without having looked.
  expect(named).not.toEqual([])
  const places = lost.map(({ file, path }) => `${path} in ${file}`)
  expect(places, `not a page: ${places}`).toEqual([])
})

test('menus, message types and processes name pages and icons that exist', () => {
  const menus = server.table('USERS').flatMap((user) => menuOf(server, user))
  const views = processes(server).flatMap(({ view, steps }) => [view, ...steps.map((step) => step.view)])
  // Queries are cut off because `pages` is keyed by the bare path. A missing view stays empty
  // instead of becoming `html/undefined`, and the check below passes over it.
  const paths = [
    ...menus.map(({ MDURL }) => MDURL.split('?')[0]),
    ...server.table('MSGLX').map(({ MSGLX_URL }) => MSGLX_URL),
    ...views.map((view) => view && `html/${view}`),
  ]
  const icons = [...menus.map(({ MDICO }) => MDICO), ...server.table('MSGLX').map(({ MSGLX_ICO }) => MSGLX_ICO)]
  expect(
    paths.filter((path) => path && !pages[path]),
    'pages that do not exist',
  ).toEqual([])
  expect(
    Object.keys(messageTypes).filter((code) => !listOf(code)),
    'message types without a row in MSGLX',
  ).toEqual([])
  expect(
    icons.filter((icon) => icon && !existsSync(`public/img/main/${icon}`)),
    'icons that are not in public/img/main',
  ).toEqual([])
  // The other direction: a row of MENU must reach at least one user through `menuOf`.
  expect(
    server.table('MENU').filter(({ id }) => !menus.some(({ ORMDID }) => ORMDID === id)),
    'entries that nobody has',
  ).toEqual([])
})

/** Runs what opens a view, which must get all that it asks for and show it. */
async function filled(open: () => Promise<unknown>) {
  // The spy has no implementation, so the real replies pass through and are recorded. It is set
  // before `open`, to catch the first requests too.
  const answer = vi.spyOn(server, 'answer')
  await open()
  const view = await top()
  // Read before `mockRestore`, which also forgets the recorded replies. The text `endOfData`
  // doesn't count as a refusal.
  const refusals = answer.mock.results.map(({ value }) => value[1]?.ERRINFO).filter((text) => text && text !== endOfData)
  answer.mockRestore()
  expect(refusals, view.window.path).toEqual([])
  expect(view.text, view.window.path).not.toMatch(/未能加载|undefined|NaN|null/)
  return view
}

const listOf = (code: string) => server.name('MSGLX', 'MSGLX_LXID', code, 'MSGLX_URL')
const opening = Object.entries<MessageType>(messageTypes).filter(
  ([code, { opens }]) => opens && (isWanted(opens[0]) || isWanted(listOf(code))),
)
test.each(opening)('everybody’s messages of type %s open what they are about', async (code, { opens }) => {
  const messages = server.table('PUSHED').filter(({ LXID }) => LXID === code)
  expect(messages, 'demo messages of this type').not.toEqual([])
  // Each user who has such messages logs in once, and opens at most three from the list.
  for (const user of new Set(messages.map(({ USRID }) => USRID))) {
    logIn(user, server)
    const list = childOf(await visit(listOf(code)))
    for (const { id } of [...list.element.querySelectorAll('.message')].slice(0, 3)) {
      const { PUSHMSG_TEXT } = server.find('PUSHED', 'PUSHMSG_ID', id)!
      // An attribute selector also takes an id that begins with a digit, which `#` would not
      // without escaping.
      const view = await filled(() => list.tapOn(`[id="${id}"]`))
      expect(view.window.path).toBe(opens![0])
      // The view must show what stands in the message's first “ ”: of “甲”和“乙” that is 甲. Without
      // such quotes the whole text is looked for.
      expect(view.text, user).toContain(/“(.+?)”/.exec(PUSHMSG_TEXT)?.[1] ?? PUSHMSG_TEXT)
      view.window.close()
    }
  }
})

const approved = processes(server).filter(({ view, steps }) =>
  [view, ...steps.map((step) => step.view)].some((path) => isWanted(`html/${path}`)),
)
test.each(approved)('a task of $id waits for an approver, and opens from the list and from its message', async (process) => {
  const waiting = tasks(server).filter((task) => task.process === process.id && task.awaiters.length && task.step !== process.steps[0].id)
  expect(waiting, 'demo tasks that wait for an approver').not.toEqual([])
  // The map keeps one task for each step, the last: tasks a and b at step 2 and c at step 3 leave
  // b and c.
  for (const task of new Map(waiting.map((task) => [task.step, task])).values()) {
    const content = { WFID: task.process, WFINST: task.instance }
    logIn(task.awaiters[0], server)
    const list = await visit('html/wf/wflist_sub2', { WFID: task.process })
    const listed = await filled(() => list.tap(task.title))
    // The step's own view comes first, then that of the process, then the general `wf/wfview`.
    expect(listed.window.path).toBe(`html/${stepOf(server, task, task.step)?.view ?? process.view ?? 'wf/wfview'}`)
    expect(listed.text).toContain('提交')

    const path = await pageOf({ kind: 'N', type: '1010', id: '1', title: task.title, content })
    // Where the message leads to the page that the list has just opened, there is nothing more to
    // try.
    if (path !== listed.window.path) expect((await filled(() => visit(path!, content))).text).toContain('提交')
  }
})
