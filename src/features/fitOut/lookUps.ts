/** Choices that bring more than a key: a project, a customer, a contract. */
import { toast } from '@/platform/dialogs'
import { ask, con, noData } from '@/logic/ask'
import type { Row } from '@/logic/values'
import type { Choice, Form, PickerCall, Source } from '@/kit'

export const builderChoice: PickerCall = ['html/pub/selALLKHXX', { KHLX: 'D', FILTERTY: 'Y' }]
export const projectChoice = (extras?: Row): PickerCall => ['html/pub/selGCXM', extras]

/** A field's `picked`, where the project's code and name have a field each. */
export function takeProjectName({ sXMID, sXMMC }: Choice, form: Form) {
  form.set('XMID', sXMID)
  form.set('XMMC', sXMMC)
}

type Read = (answer: Choice) => Promise<Row[] | undefined>
type Take = (form: Form, record: Row, answer: Choice) => unknown

/** A field's `picked` that reads the chosen record and takes `sources` from it. Without it the choice is taken back. */
export const lookedUp = (read: Read, sources: Record<string, Source>, take?: Take) => async (answer: Choice, form: Form) => {
  const rows = await read(answer)
  if (rows && !rows.length) toast(noData)
  if (!rows?.length) return false
  // The picker of projects answers no `ID`.
  const again = answer.again || answer.sXMID === answer.former
  form.take(rows[0], sources, again)
  take?.(form, rows[0], { ...answer, again })
}
/** Looks a picked project up, as `lookedUp` does. */
export const projectLookedUp = (sources: Record<string, Source>, take?: Take) =>
  lookedUp(({ sXMID }) => ask('SO_GCSO_GETGCMXBYID', con({ XMID: sXMID })), sources, take)
