/** Choices that bring more than a key: a project, a customer, a contract. */
import { toast } from '@/platform/dialogs'
import { ask, con, noData } from '@/logic/ask'
import type { Row } from '@/logic/values'
import type { Choice, Form, PickerCall } from '@/kit'

export const builderChoice: PickerCall = ['html/pub/selALLKHXX', { KHLX: 'D', FILTERTY: 'Y' }]
export const projectChoice = (extras?: Row): PickerCall => ['html/pub/selGCXM', extras]

/** A field's `picked`, where the project's code and name have a field each. */
export function takeProjectName({ sXMID, sXMMC }: Choice, form: Form) {
  form.set('XMID', sXMID)
  form.set('XMMC', sXMMC)
}

/** A field's `picked` that reads the chosen record. Without it the choice is taken back. */
export const lookedUp =
  (read: (answer: Choice) => Promise<Row[] | undefined>, take: (form: Form, record: Row, answer: Choice) => unknown) =>
  async (answer: Choice, form: Form) => {
    const rows = await read(answer)
    if (rows && !rows.length) toast(noData)
    if (!rows?.length) return false
    take(form, rows[0], answer)
  }
/** Looks a picked project up, as `lookedUp` does. */
export const projectLookedUp = (take: (form: Form, project: Row) => unknown) =>
  lookedUp(({ sXMID }) => ask('SO_GCSO_GETGCMXBYID', con({ XMID: sXMID })), take)
