/** Choices that bring more than a key: a project, a customer, a contract. */
import { ask, con } from '@/logic/ask'
import type { Row } from '@/logic/values'
import { noteChange } from '@/platform/inputs'
import type { Choice, Form, Page, PickerCall } from '@/kit'

export const builderChoice: PickerCall = ['html/pub/selALLKHXX', { KHLX: 'D', FILTERTY: 'Y' }]
export const projectChoice = (extras?: Row): PickerCall => ['html/pub/selGCXM', extras]
export const readProject = ({ sXMID }: Choice) => ask('SO_GCSO_GETGCMXBYID', con({ XMID: sXMID }))

/** A field's `picked`, where the project's code and name have a field each. */
export function takeProjectName({ sXMID, sXMMC }: Choice, form: Form) {
  form.set('XMID', sXMID)
  form.set('XMMC', sXMMC)
}

interface LookedUp {
  choice: (form: Form) => PickerCall
  read: (answer: Choice) => Promise<Row[] | undefined>
  take: (form: Form, rows: Row[], answer: Choice) => void
}

/** A field's `pick` that changes the form only once the chosen record has been read, so that no key stands beside another record's facts. */
export function lookedUp(page: Page, { choice, read, take }: LookedUp) {
  async function choose(form: Form) {
    const answer = await page.pick(...choice(form))
    const rows = answer && (await read(answer))
    if (!rows?.length) return
    take(form, rows, answer!)
    form.fault = undefined
    noteChange(page.window)
  }
  return (form: Form) => void choose(form)
}
