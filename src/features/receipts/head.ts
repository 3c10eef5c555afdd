/** The head of a sales receipt in its editor. */
import { toast } from '@/platform/dialogs'
import { ask, con, noData } from '@/logic/ask'
import { answeredAs, tableChoice } from '@/logic/choices'
import { textOf, today, type Row } from '@/logic/values'
import { oneOf, useForm, type Check, type Choice, type Field, type PickerCall } from '@/kit'
import { bankAccount, ofCompany, receiptCompany, receiptDepartment } from './receipt'

/**
 * The texts are both value and label. `takeCustomer` also checks a customer's nature against this
 * list, so a text changed here must match what the server sends.
 */
const natures = ['家装', '分销', '工装', '维保']
const businessType = answeredAs('YWLX', tableChoice('选择业务类型', 'U_YWLXWH', 'U_YWLXWH_ID as ID, U_YWLXWH_MC as MSG', '', 'U_YWLXWH_ID'))

/** `settings` is the reply that the editor was opened with. While the receipt has lines, what they depend on stays as it is. */
export function useHead(settings: Row, hasLines: () => boolean) {
  /** What a stored receipt lacks can be filled in all the same: it couldn't be saved otherwise. */
  const missing = ['BMID', 'YWXZ', 'YWLX', 'SKYT'].filter((name) => settings.XSSKZB_ZBXH && !textOf(settings[`XSSKZB_${name}`]))
  // Say a stored receipt of use "B" has lines but no department: `held('BMID')` is false, so the
  // gap can be filled, while `held('YWXZ')` is true. Without a name no gap excuses the field. It
  // reads `form`, which is declared further down, so it must not run before the form is built.
  const held = (name = ''): boolean => hasLines() && form.values.SKYT !== 'Y' && !missing.includes(name)
  // The test runs when the picker is opened, not when the fields are built, so lines added in the
  // meantime count. A held field gives a toast and no picker. Company and customer pass no name
  // and are held whenever there are lines of a receipt that isn't a prepayment.
  const guarded = (word: string, pick: () => PickerCall, name?: string) => () =>
    held(name) ? void toast(`明细不为空，不允许修改${word}!`) : pick()

  const customer: Field[] = [
    {
      name: 'KJDWID',
      label: '公司',
      star: true,
      from: ['XSSKZB_KJDWID', 'KJDW_JC'],
      value: { ID: settings.KJDWID, MSG: settings.KJDWJC },
      pick: guarded('公司', () => receiptCompany),
      empties: 'BMID SKLXID LB XMID POS',
    },
    {
      name: 'KHID',
      label: '客户编码',
      star: true,
      from: 'XSSKZB_KHID',
      pick: guarded('客户', () => ['html/pub/selkh', { KJDWID: 'ALL', bFilterGDZT: '失败,无效,意向' }]),
      picked: takeCustomer,
    },
    { name: 'KHMC', label: '客户名称', kind: 'read', from: 'KH_MC' },
    {
      name: 'KHDZ',
      label: '客户地址',
      from: 'XSSKZB_KHDZ',
      // The customer may belong to another company than the receipt.
      pick: () => ['html/pub/selKHDZ', { KJDWID: form.text('KHKJDWID') || form.text('KJDWID'), KHID: form.text('KHID') }],
      // The field holds the address as text, just as `takeCustomer` fills it, so the text of the
      // choice becomes the value.
      picked: ({ MSG }) => form.set('KHDZ', MSG),
    },
    { name: 'YHZH', label: '付款银行账号', from: 'XSSKZB_YHZH' },
    { name: 'YWYID', label: '业务员', star: true, from: ['XSSKZB_YWYID', 'XSSKZB_YWY'], pick: ['html/pub/selUSERS'] },
    {
      name: 'BMID',
      label: '业务部门',
      star: true,
      from: ['XSSKZB_BMID', 'BM_MC'],
      pick: guarded('业务部门', () => receiptDepartment(form.text('KJDWID'), settings.OQ00000135, { sMulti: 'N' }), 'BMID'),
    },
    {
      name: 'YWXZ',
      label: '业务性质',
      star: true,
      from: 'XSSKZB_YWXZ',
      ...oneOf('', ...natures),
      // A function, so that the lock follows the lines as they come and go.
      locked: () => held('YWXZ'),
    },
    {
      name: 'YWLX',
      label: '业务类型',
      star: true,
      from: ['XSSKZB_YWLX', 'U_YWLXWH_MC'],
      pick: guarded('业务类型', () => businessType, 'YWLX'),
    },
  ]
  const payment: Field[] = [
    {
      name: 'SKYT',
      label: '收款用途',
      star: true,
      from: 'XSSKZB_SKYT',
      kind: 'select',
      options: Object.entries({ B: '标准', Y: '预收款' }),
      value: 'B',
      // With lines, "B" can't be turned into "Y", unless the stored receipt had no use at all. "Y"
      // itself is never held.
      locked: () => held('SKYT'),
    },
    { name: 'JZRQ', label: '收款日期', star: true, from: 'JZRQ', kind: 'date', value: today(), locked: settings.ZWTU028 !== 'Y' },
    {
      name: 'SKLXID',
      label: '结算方式',
      star: true,
      from: ['XSSKZB_SKLXID', 'XSSKLX_SKLXMC'],
      pick: () => ['html/pub/selXSSKLX', ofCompany(form)],
      // The kind of the settlement goes into the hidden `LB`, where the last check looks for "银行".
      // A change of company empties both together.
      picked: ({ LB }) => form.set('LB', textOf(LB)),
    },
    { name: 'XMID', label: '银行账号', from: ['XSSKZB_XMID', 'XM_MC'], pick: bankAccount },
    { name: 'PJBH', label: '票据号', from: 'XSSKZB_PJBH' },
    { name: 'SKJE', label: '收款金额', star: true, from: 'XSSKZB_SKJE', kind: 'number' },
    { name: 'SXF', label: '手续费', from: 'XSSKZB_SXF', kind: 'number' },
    {
      name: 'POS',
      label: 'POS机',
      from: ['XSSKZB_POS', 'POS_YH'],
      // Built on opening, so that the terminals are those of the company chosen by then.
      pick: () => tableChoice('选择POS机', 'POS', 'POS_ZDH as ID, POS_YH as MSG', { POS_KJDWID: form.text('KJDWID') }, 'POS_ZDH'),
    },
    { name: 'POSDKH', label: 'POS单卡号', from: 'XSSKZB_POSDKH' },
    { name: 'SKRQ', label: '刷卡日期', from: 'SKRQ', kind: 'date' },
    { name: 'BZ', label: '备注', from: 'XSSKZB_BZ', kind: 'area', lines: 4 },
  ]
  // These have no place on the page, but the code needs them: `ZBXH` is sent with the receipt,
  // `KHKJDWID` tells the customer's company, and `LB` decides whether a bank account is required.
  const unseen = { ZBXH: 'XSSKZB_ZBXH', KHKJDWID: 'KH_KJDWID', LB: 'XSSKLX_LB' }
  const form = useForm([
    ...customer,
    ...payment,
    ...Object.entries(unseen).map(([name, from]) => ({ name, from, label: '', hidden: true })),
  ])

  // Fills the head from the customer's record. `again` also needs the same company, since a number
  // alone doesn't identify a customer; `KHKJDWID` still holds the former one's company here, as it
  // is replaced only after the reply. Chosen again while the receipt is still in his company, he
  // changes nothing. If the receipt has moved from 01 to 02, the lookup runs and puts 01 back.
  async function takeCustomer({ KHID, KJDWID, KHMC, former, ...choice }: Choice) {
    form.set('KHID', KHID)
    const again = choice.again && KJDWID === form.text('KHKJDWID')
    // Chosen again, he puts nothing back in place of what has been entered since.
    if (again && KJDWID === form.text('KJDWID')) return
    const rows = await ask('SC_XSSKZB_SELKH', con({ KHID: textOf(KHID) }))
    // The question names no company, and in another one somebody else may have the same number.
    const row = rows?.find(({ KH_KJDWID, KH_MC }) => !KJDWID || textOf(KH_KJDWID) === KJDWID || textOf(KH_MC) === KHMC)
    // The toast is for a reply without a matching customer. If no rows came at all, nothing is
    // said here, but the result is false too, and the fields below stay as they were.
    if (rows && !row) toast(noData)
    if (!row) return false
    form.setAll({ KHKJDWID: row.KH_KJDWID, KHMC: row.KH_MC, KHDZ: row.KH_DZ })
    // Without a stored account, the one that was typed for him stays.
    if (textOf(row.KH_YHZH) || (former && !again)) form.set('YHZH', row.KH_YHZH)
    // A nature that the select doesn't offer is left empty, so the check on `YWXZ` asks the user
    // for one.
    form.set('YWXZ', natures.includes(row.U_YWLXWH_FXFZ) ? row.U_YWLXWH_FXFZ : '')
    form.set('YWYID', { ID: row.KH_TXYID, MSG: row.KH_TXY })
    form.set('BMID', { ID: row.U_KH_BMID, MSG: row.BM_MC })
    form.set('YWLX', { ID: row.KH_FL, MSG: row.KHFL_FLMC })
    form.set('KJDWID', { ID: row.KH_KJDWID, MSG: row.KJDW_JC })
  }

  // A name stands for a field that must not be empty, a function for a condition that refuses when
  // true. So a settlement of kind "银行" without an account is refused, while other kinds pass
  // without one.
  const checks: Check[] = [
    ['KJDWID', '公司不允许为空！'],
    ['KHID', '客户编码不允许为空！'],
    ['YWYID', '业务员不允许为空！'],
    ['BMID', '业务部门不允许为空！'],
    ['YWXZ', '业务性质不允许为空！'],
    ['YWLX', '业务类型不允许为空！'],
    ['SKYT', '收款用途不允许为空！'],
    ['JZRQ', '收款日期不允许为空！'],
    ['SKLXID', '结算方式不允许为空！'],
    [() => form.text('LB') === '银行' && !form.text('XMID'), '结算方式类型为银行，银行账号不能为空！', 'XMID'],
  ]

  // Gives the head as JSON text, an array of one object, with the caller's `SKMX` as the lines.
  // Company and salesperson go out with both id and shown name. It checks nothing itself, so
  // `DataVaild` has to be asked first.
  const GETBDO = (SKMX = '') =>
    JSON.stringify([
      {
        ...form.members('ZBXH KJDWID'),
        KJDWJC: form.shown('KJDWID').trim(),
        ...form.members('JZRQ SKLXID XMID PJBH SKJE SXF KHID YWYID'),
        YWY: form.shown('YWYID').trim(),
        ...form.members('BMID YWLX BZ YWXZ SKYT YHZH SKRQ POSDKH POS KHDZ'),
        SKMX,
      },
    ])

  return { form, customer, payment, DataVaild: () => form.passes(checks), GETBDO }
}
