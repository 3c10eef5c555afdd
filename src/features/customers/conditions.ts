/** Conditions that the lists of customers share. */
import { answeredAs, fixedChoice, retailDepartments } from '@/logic/choices'
import { customerStates, followUpStates } from '@/logic/SO/SO_KHWH/customer'
import { useParameters } from '@/logic/tavopub'
import { listHolds, textOf } from '@/logic/values'
import { useForm, usePage, type Field } from '@/kit'

/** The members of a list's request in their order, without the paging; a row hands them on to the customer's view. */
export const filterNames = 'BMID KHXX TXY CJR XXLYSM XXLY KHZT GZZT PPZT CJRQS CJRQE XCGZRQS XCGZRQE'

export const customerQuery: Field[] = [
  { name: 'BMID', label: '销售部门', pick: retailDepartments, placeholder: '请输入' },
  { name: 'KHXX', label: '客户信息', untrimmed: true },
  { name: 'TXY', label: '销售顾问', untrimmed: true },
  { name: 'CJR', label: '创建人', untrimmed: true },
  { name: 'XXLYSM', label: '信息来源说明', untrimmed: true },
]

const [statesInUse, code, caption] = followUpStates
export const progressCondition = (name: string): Field => ({
  name,
  label: '跟踪状态',
  blank: '全部',
  lookUp: [() => statesInUse().then((rows) => rows && [{ [code]: '无', [caption]: '无' }, ...rows]), code, caption],
})

/** `prefix` is "CX" on a page of further conditions. */
export const dateConditions = (prefix = ''): Field[] =>
  Object.entries({ CJRQS: '创建日期(起)', CJRQE: '创建日期(止)', XCGZRQS: '下次跟踪日期(起)', XCGZRQE: '下次跟踪日期(止)' }).map(
    ([name, label]) => ({ name: prefix + name, label, kind: 'date' }),
  )

/**
 * The form of a page of further conditions; `fields` gives the field "客户状态" its place. `OQ00000572` names the states that
 * it offers, and `OQ00000563` those that it starts with until it is first confirmed; after that no state is a choice too.
 */
export function useStateConditions(fields: (states: Field) => Field[]) {
  const { extras } = usePage()
  let offered = Object.keys(customerStates)
  const choice = (codes: string[]) => ({ ID: codes.join(','), MSG: codes.map((state) => customerStates[state]).join(',') })
  const pick = () => answeredAs('KHZT', fixedChoice('选择客户状态', choice(offered).ID, choice(offered).MSG))
  const form = useForm(fields({ name: 'CXKHZT', label: '客户状态', pick }))

  useParameters('OQ00000563;OQ00000572', (values) => {
    if (textOf(values.OQ00000572)) offered = offered.filter((state) => listHolds(values.OQ00000572, customerStates[state]))
    const usual = offered.filter((state) => listHolds(textOf(values.OQ00000563, '有效,成功'), state))
    if (extras.CXKHZT === undefined) form.suggest('CXKHZT', choice(usual))
  })
  return form
}
