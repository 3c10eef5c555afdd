/** The small dialogs of a task order. Each gives the properties of its `AdjustPage`; the page adds its title and operation. */
import { textOf, today, type Row } from '@/logic/values'
import { useForm, usePage, type Check, type Field, type Form } from '@/kit'
import { keyCheck, lineCheck, taskLine } from './fields'

const namesOf = (fields: Field[]) => fields.map(({ name }) => name).join(' ')

/** Changes some fields of the order's head. Each starts with the extra of its name. */
export function useFieldDialog(fields: Field[], checks: (form: Form) => Check[] = () => []) {
  const { extra } = usePage()
  const form = useForm(
    fields.map((field) => ({ value: extra(field.name), ...field })),
    { ID: extra('RWDID'), KJDWID: extra('KJDWID') },
  )
  return { form, type: 'EDIT', members: `ID KJDWID ${namesOf(fields)}`, checks: [keyCheck(form), ...checks(form)] }
}

/** Books something on a task line and a day, or corrects the row `OLDINF` of `table`. */
export function useBooking(table: string, fields: Field[], checks: (form: Form) => Check[] = () => []) {
  const { extra, extras } = usePage()
  const [ID, KJDWID, type] = [extra('sRWDID'), extra('sKJDWIDLIST'), extra('TYPE', 'ADD')]
  const stored: Row = (type !== 'ADD' && extras.OLDINF) || {}
  const column = (name: string) => textOf(stored[`${table}_${name}`])
  const form = useForm(
    [
      { ...taskLine(ID, KJDWID), value: { ID: column('RWDMXID'), MSG: stored.U_RWLX_NAME } },
      { name: 'RQ', label: '日期', kind: 'date', star: true, value: type === 'ADD' ? today() : textOf(stored.RQ) },
      ...fields.map((field) => ({ ...field, value: column(field.name) })),
    ],
    { ID, KJDWID, XH: column('XH'), RWLX: column('RWLX') },
  )
  return { form, type, checks: [lineCheck, ['RQ', '日期不允许为空！'], ...checks(form), keyCheck(form)] as Check[] }
}

/** What an installer reports on the task line that their view shows. */
export function useLineReport(fields: Field[]) {
  const { extra } = usePage()
  const [order, KJDWID, RWLX, RWDMXID] = ['GCRWDID', 'KJDWID', 'RWLX', 'GCRWDMXID'].map((name) => extra(name))
  const type: Field = { name: 'RWLXMC', label: '任务类型', kind: 'read', value: extra('RWLXMC') }
  return useForm([type, ...fields], { ID: order, RWDID: order, KJDWID, RWLX, RWDMXID })
}
