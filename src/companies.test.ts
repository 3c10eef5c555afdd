/** What belongs to a company goes when another one is chosen: accounts, warehouses, departments, customers, orders. */
import './testing/afternoon'
import { expect, test } from 'vitest'
import { createApplication } from '../server/create'
import { shownDialogs } from '@/platform/dialogs'
import { stack } from '@/platform/windows'
import { logIn, settle, visit, type Visit } from './testing/client'
import { extrasOf, userOf } from './testing/openings'
import { allWanted, isNearWanted } from './testing/wanted'
import { pages } from './pages'

const server = createApplication({ password: 'demo' })

/** Colleagues may serve several companies. */
const people = 'html/pub/selUSERS'

/** Opens a field's picker and answers it. Gives what the picker was asked for, or undefined where none opens. */
async function choose(editor: Visit, field: string, choice: { ID: string; MSG: string }) {
  const button = editor.element.querySelector<HTMLButtonElement>(`.field.is-pick[data-field="${field}"] button.field-value:not(:disabled)`)
  button?.click()
  await settle()
  const picker = stack.at(-1)!
  if (!button || picker === editor.window) return undefined
  picker.answer(choice)
  await settle()
  shownDialogs.dialogs.splice(0)
  return picker.path === people ? '' : JSON.stringify(picker.extras)
}

test('another company leaves nothing of the former', { timeout: 900_000 }, async () => {
  let free = 0
  // Conditions count as well: a list asked for one company and another's warehouse stays empty.
  const forms = Object.keys(pages).filter((path) => /edit|add|KHWH$|SO$|FYBXWH$|_sub$|_gdtj$/i.test(path) && !/view/.test(path))
  for (const path of forms.filter(isNearWanted)) {
    logIn(userOf(path), server)
    const editor = await visit(path, await extrasOf(path))
    const company = path.endsWith('_gdtj') ? 'CXKJDWID' : 'KJDWID'
    if ((await choose(editor, company, { ID: 'C1', MSG: '甲公司' })) === undefined) continue
    free++
    const ofCompany: string[] = []
    for (const row of editor.element.querySelectorAll<HTMLElement>('.field.is-pick')) {
      const { field } = row.dataset
      if (field !== company && (await choose(editor, field!, { ID: 'X', MSG: '甲的' }))?.includes('C1')) ofCompany.push(field!)
    }
    await choose(editor, company, { ID: 'C2', MSG: '乙公司' })
    expect
      .soft(
        ofCompany.filter((field) => editor.value(field) === '甲的'),
        `${path} keeps what was picked for the former company; does ${company} name it in \`empties\`?`,
      )
      .toEqual([])
  }
  if (allWanted) expect(free).toBeGreaterThan(10)
})
