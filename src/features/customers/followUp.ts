/** What the editors of follow-ups share: those of customers, of registrations and of prospects. `FollowUps` opens them. */
import { followUpStates } from '@/logic/SO/SO_KHWH/customer'
import { today } from '@/logic/values'
import { useForm, usePage, type Check, type Field } from '@/kit'

export const followUpMembers = 'KHID KJDWID TYPE GZZT BZ XH GZRQ XCGZRQ'
export const dateCheck: Check = ['GZRQ', '跟踪日期不允许为空！']
export const noState = '状态不允许为空！'

interface Differences {
  /** What stands above the dates. */
  first?: Field[]
  nextDate?: Partial<Field>
  /** How the state is chosen, where not from a select. */
  state?: Partial<Field>
}

export function useFollowUpForm({ first = [], nextDate, state = { from: 'ZTBM', lookUp: followUpStates, blank: '' } }: Differences = {}) {
  const { extra, extras } = usePage()
  const editing = extra('TYPE') === 'EDIT'
  const form = useForm(
    [
      ...first,
      { name: 'GZRQ', label: '跟踪日期', kind: 'read', star: true, value: today(), from: 'GZRQ' },
      { name: 'XCGZRQ', label: '下次跟踪日期', kind: 'date', from: 'XCGZRQ', ...nextDate },
      { name: 'GZZT', label: '状态', star: true, ...state },
      { name: 'BZ', label: '跟踪内容', kind: 'area', lines: 6, from: 'BZ', untrimmed: true },
    ],
    { KHID: extra('KHID'), KJDWID: extra('KJDWID'), TYPE: extra('TYPE'), XH: editing ? extras.XH : '' },
  )
  if (editing) form.fill(extras)
  return form
}
