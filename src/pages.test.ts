import { afterEach, expect, test, vi } from 'vitest'
import { endOfData, type Reply } from '../server/app'
import { createApplication } from '../server/create'
import { answered, logIn, refused, top, visit } from './testing/client'
import { extrasOf, userOf } from './testing/openings'
import { pages } from './pages'

/** Pages without a title of their own: tabs, lists within a frame, and those that only lead on. */
const untitled =
  /tongshiquan$|crm$|_SUB$|feiyongbaoxiaoedit$|^(index|login|main-\w+)$|_sub\d*$|^html\/car\/.*(list|view)_(pp|lx|md|cx|sub_\w+)$/
/** `npm run check` names the beginnings of the paths that it wants. */
const wanted = (process.env.PAGES ?? '').split(',')
const paths = Object.keys(pages).filter((path) => wanted.some((start) => path.startsWith(start)))

const spoilt: Record<string, Reply> = { refused: refused('不允许'), empty: answered(), malformed: answered({}, { unknown: null }) }

/** Opening a page changes next to nothing, so one world serves them all. */
const server = createApplication({ password: 'demo' })
afterEach(() => vi.restoreAllMocks())

test.each(paths)('%s opens on demo data, and survives a refused, an empty and a malformed reply', async (path) => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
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
    if (!untitled.test(path)) expect(page.window.title.value, `title on ${on}`).not.toBe('')
    expect(shown, `shown on ${on}`).not.toMatch(/undefined|NaN|null|Infinity|\[object/)
    expect(errors.mock.calls, `errors on ${on}`).toEqual([])
    return shown
  }

  const shown = await opened('demo data')
  const refusals = answer.mock.results.map(({ value }) => value[1]?.ERRINFO).filter((text) => text && text !== endOfData)
  expect(refusals, 'refusals; does the page need an entry in testing/openings?').toEqual([])
  expect(shown).not.toContain('未能加载')

  for (const [kind, reply] of Object.entries(spoilt)) {
    answer.mockImplementation(() => reply)
    await opened(`${kind} replies`)
  }
})
