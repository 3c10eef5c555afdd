import { expect, test } from 'vitest'
import { logIn, refused, settle, visit } from './testing/client'
import { pages } from './pages'

/** Pages without a title of their own: tabs, lists within a frame, and those that only lead on. */
const untitled = /^(index|login|main-\w+)$|_sub\d*$/

test.each(Object.keys(pages))('%s opens with a title, and survives a refused and an empty reply', async (path) => {
  const errors: unknown[] = []
  const report = console.error
  console.error = (...texts) => errors.push(texts.join(' '))
  try {
    for (const reply of [undefined, refused('不允许'), [{ RESULT: 'Y' }]]) {
      const server = logIn()
      if (reply) server.answer = () => reply
      const page = await visit(path)
      if (!untitled.test(path)) expect(page.window.title.value, 'title').not.toBe('')
      await settle()
      page.window.close()
    }
  } finally {
    console.error = report
  }
  expect(errors).toEqual([])
})
