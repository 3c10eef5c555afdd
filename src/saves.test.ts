/** Whatever a user enters on a page is in what the page sends or answers: in editors, also of new records, and in small dialogs. */
import './testing/afternoon'
import { expect, test, vi } from 'vitest'
import { createApplication } from '../server/create'
import { dateQuestion, shownDialogs } from '@/platform/dialogs'
import { network } from '@/platform/http'
import { logIn, refused, settle, top, visit, type Visit } from './testing/client'
import { extrasOf, userOf } from './testing/openings'
import { allWanted, isWanted } from './testing/wanted'
import { pages } from './pages'

/** What only helps to fill in others, or follows from them. */
const helping = [
  'subpage-editwl JE',
  'plcgsqedit_wl JE',
  'subpage-editwl XSJE',
  'lsddedit-wl XSJE',
  'khtzedit SM',
  'ER_FYBXWH/FYBXWH ZFDXID',
  'SMFHedit THRID',
]

// What must be filled in before a save is each page's own business.
vi.mock('@/kit/form/form', async (original) => {
  const form = await original<typeof import('@/kit/form/form')>()
  return { ...form, useForm: (...given: Parameters<typeof form.useForm>) => Object.assign(form.useForm(...given), { passes: () => true }) }
})

const server = createApplication({ password: 'demo' })

const fieldsOf = (page: Visit) => [
  ...page.element.querySelectorAll<HTMLElement>('.field:is(.is-text, .is-area, .is-phone, .is-number, .is-date, .is-pick):not(.locked)'),
]
const valueOf = (field: HTMLElement) => field.querySelector<HTMLInputElement>('input, textarea, button.field-value')!.value

/** Digits, since some of the texts are amounts. */
let last = 7_000_000
const isEntered = (value: string) => /7\d{6}|^2\d{3}-01-02/.test(value)

/** Enters what no other field has. */
async function enter(page: Visit, field: HTMLElement) {
  const text = String(++last)
  if (!field.matches('.is-date, .is-pick')) return page.type(field.dataset.field!, text)
  field.querySelector<HTMLElement>('button.field-value')!.click()
  dateQuestion.value?.answer(`2${text.slice(-3)}-01-02`)
  const { window } = await top()
  if (window !== page.window) window.answer({ ID: text, MSG: '名称' })
  await settle()
  shownDialogs.dialogs.splice(0)
}

/** Everything that the page sends or answers once the button is tapped. Nothing is stored. */
async function sentBy(page: Visit, button: HTMLElement) {
  let answer = ''
  void page.window.answered().then((given) => given && (answer = JSON.stringify(given)))
  const send = vi.spyOn(network, 'send').mockResolvedValue({ status: 200, text: JSON.stringify(refused('系统繁忙')) })
  button.click()
  await settle()
  shownDialogs.dialogs.at(-1)?.choose(0)
  await settle()
  const requests = send.mock.calls.map(([{ body }]) => [...body.values()].join())
  send.mockRestore()
  return requests.join() + answer
}

test('what is entered on a page is sent', { timeout: 900_000 }, async () => {
  let saved = 0
  for (const path of Object.keys(pages).filter((path) => path.startsWith('html/') && isWanted(path))) {
    logIn(userOf(path), server)
    const page = await visit(path, await extrasOf(path))
    const buttons = [...page.element.querySelectorAll<HTMLElement>('.header-action, .bottom .main')]
    const save = buttons.find(({ textContent }) => /^(保存|确定|确认|提交|发货)$/.test(textContent!.trim()))
    if (!save) continue

    // A tab is drawn when it is first shown.
    for (const tab of page.element.querySelectorAll<HTMLElement>('.segments button')) {
      tab.click()
      await settle()
    }
    const done = new Set<string>()
    const next = () => fieldsOf(page).find(({ dataset }) => !done.has(dataset.field!))
    // One by one, since a choice may show further fields.
    for (let field = next(); field; field = next()) {
      done.add(field.dataset.field!)
      await enter(page, field)
    }
    const entered = fieldsOf(page).filter((field) => isEntered(valueOf(field)))
    if (!entered.length) continue
    const sent = await sentBy(page, save)
    // Some pages lack what they are about, and refuse before they send anything.
    if (!sent) continue
    saved++
    const lost = entered.filter((field) => !sent.includes(valueOf(field))).map(({ dataset }) => `${path} ${dataset.field}`)
    const missed = lost.filter((name) => !helping.some((end) => name.endsWith(end)))
    expect.soft(missed, 'entered and not sent').toEqual([])
  }
  if (allWanted) expect(saved).toBeGreaterThan(150)
})
