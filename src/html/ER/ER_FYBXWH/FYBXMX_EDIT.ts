/*
 * Describes the editor for one line of an expense claim. The item's name is only shown; both dates
 * must be filled in, and an amount such as '一百' is answered with a message instead of being
 * accepted.
 */
import { defineLineEditor } from '@/kit'
import { isNoAmount } from '@/features/expenses/fields'

export default defineLineEditor(() => ({
  title: '编辑费用报销明细',
  heading: ({ FYXMID, XMMC }) => `${FYXMID}|${XMMC}`,
  members: 'XH FFYMXRQ LFYMXRQ FYMXJE MXBZ',
  numbers: 'FYMXJE',
  fields: [
    { name: 'XMMC', label: '项目名称', kind: 'read' },
    { name: 'FFYMXRQ', label: '发生日期起', kind: 'date', star: true },
    { name: 'LFYMXRQ', label: '发生日期止', kind: 'date', star: true },
    { name: 'FYMXJE', label: '原币金额', decimal: true, star: true },
    { name: 'MXBZ', label: '备注' },
  ],
  checks: (line) => [
    ['FFYMXRQ', '发生日期起不允许为空！'],
    ['LFYMXRQ', '发生日期止不允许为空！'],
    [() => isNoAmount(line.text('FYMXJE')), '原币金额为非数值型，请重新输入！'],
  ],
}))
