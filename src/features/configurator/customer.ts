/** The head of a quotation: a registered customer, or one who is only typed in. */
import { ref } from 'vue'
import { toast } from '@/platform/dialogs'
import { ask, con } from '@/logic/ask'
import { ownUser } from '@/logic/choices'
import { textOf, today, type Row } from '@/logic/values'
import { useForm, type Choice, type Field, type Form, type PickerCall } from '@/kit'

export function useCustomer(stored?: Row) {
  const user = ownUser()
  const picked = ref(false)
  /** The registered customer's name, and what brings him back once it was typed over. */
  let registered = textOf(stored?.BJ_KHMC)
  let restore: (() => void) | undefined
  async function take({ ID }: Choice) {
    const [row] = (await ask('BJ_BJ_GETKHBYID', con({ KHID: ID }))) ?? []
    if (!row) return false
    form.take(row, { KHID: 'KH_KHID', KHMC: 'KH_MC', MOBILE: 'KH_MOBILE', KHDQID: ['KH_DQ', 'KHDQ_DQMC'], TXYID: ['KH_TXYID', 'KH_TXY'] })
    // A customer without a number or a consultant could otherwise never be quoted.
    picked.value = !!form.text('MOBILE')
    if (!form.text('TXYID')) form.set('TXYID', user)
    registered = form.text('KHMC')
    restore = undefined
  }
  function detach() {
    picked.value = false
    form.clear('KHID', 'KHDQID', 'MOBILE')
    form.set('TXYID', user)
  }
  /** A letter too many, taken away again, costs the quotation no customer. */
  function nameTyped() {
    if (form.values.KHID) {
      const locked = picked.value
      const held = ['KHID', 'KHDQID', 'MOBILE', 'TXYID'].map((name) => [name, { ID: form.values[name], MSG: form.shown(name) }])
      restore = () => {
        form.setAll(Object.fromEntries(held))
        picked.value = locked
      }
      detach()
    } else if (form.text('KHMC') === registered && !form.text('MOBILE') && !form.text('KHDQID')) restore?.()
  }
  const unregistered = (label: string, path: string) => (): PickerCall | undefined =>
    form.text('KHID') ? void toast(`客户编码不为空时,${label}不允许编辑!`) : [path]

  const fields: Field[] = [
    {
      name: 'KHID',
      label: '客户编码',
      from: 'BJ_KHID',
      pick: ['html/pub/selALLKHXX', { KHLX: 'L', FILTERTY: 'Y' }],
      picked: take,
      empties: 'KHMC',
      typed: detach,
    },
    { name: 'KHDQID', label: '地区', from: ['BJ_KHDQID', 'KHDQ_DQMC'], pick: unregistered('地区', 'html/pub/seldq'), stays: true },
    { name: 'KHMC', label: '客户名称', from: 'BJ_KHMC', typed: nameTyped },
    { name: 'MOBILE', label: '手机号', kind: 'phone', from: 'BJ_MOBILE', locked: () => picked.value },
    {
      name: 'TXYID',
      label: '销售顾问',
      value: user,
      from: ['BJ_TXYID', 'BJ_TXY'],
      pick: unregistered('销售顾问', 'html/pub/selUSERS'),
      stays: true,
    },
    { name: 'BJRQ', label: '日期', kind: 'date', value: today(), from: 'RQ', stays: true },
  ]
  const remark: Field = { name: 'BZ', label: '备注', kind: 'area', from: 'BJ_BZ' }
  const form: Form = useForm([...fields, remark])
  if (stored) form.fill(stored)
  return { form, fields, remark }
}
