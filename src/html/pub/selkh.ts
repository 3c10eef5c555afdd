/*
 * Builds a customer picker whose request joins the user's search fields with values that the
 * opener hands in, and whose answer is made from the one chosen row. The `members` table drives
 * that answer, so a document that needs a further column gets it through a new entry there. Two
 * switches of the opener shape the page: `ycKHDH` "Y" drops the phone fact, and `GN` "GCBX" adds a
 * button that opens another page.
 */
import { definePicker } from '@/kit'
import { stateName } from '@/logic/SO/SO_KHWH/customer'
import { daysFromToday, textOf } from '@/logic/values'

/** Members of the answer with the columns that they come from. */
const members = {
  KHID: 'KH_KHID',
  KJDWID: 'KH_KJDWID',
  KHMC: 'KH_MC',
  KHDZID: 'U_KHDZ_XH',
  KHDZ: 'KH_DZ',
  QY: 'U_KHDZ_QY',
  QYMC: 'KHDQ_DQMC',
  XQ: 'U_KHDZ_XQ',
  XQMC: 'U_XQWH_MC',
  UNIT: 'U_KHDZ_UNIT',
  NO: 'U_KHDZ_NO',
  ROOM: 'U_KHDZ_ROOM',
  MJ: 'U_KHDZ_MJ',
  HX: 'U_KHDZ_HX',
  MOBILE: 'KH_MOBILE',
  BMID: 'U_KH_BMID',
  BMMC: 'BM_MC',
  TXY: 'KH_TXY',
  TXYID: 'KH_TXYID',
  XXLYMC: 'U_XXLY_MC',
  XXLYID: 'KH_XXLY',
  XTXXMC: 'XTXX',
  XTXXID: 'KH_XTXX',
  TDR: 'KH_TDR',
  TDRMC: 'U_SJSWH_SJSMC',
}

/** Customers, with everything that a document takes over from one. */
export default definePicker(({ extra, open }) => ({
  title: '选择客户',
  type: 'KH',
  operation: 'NT_GETKHLIST_SEL',
  size: 10,
  order: 'PAGEINDEX PAGESIZE KJDWID KHLX XSY KHID KHXX CJRQS CJRQE TYBZ CSlist bFilterGDZT WHERE',
  members: {
    KJDWID: extra('KJDWID'),
    KHLX: extra('KHLX'),
    TYBZ: extra('TYBZ'),
    CSlist: extra('CSlist', 'ZWTU026;ZWTU005;ZWTU004;HJU006;OQ00000554'),
    bFilterGDZT: extra('bFilterGDZT', '失败,无效'),
    WHERE: extra('WHERE'),
  },
  query: [
    { name: 'KHXX', label: '客户信息' },
    { name: 'KHID', label: '客户编码' },
    { name: 'XSY', label: '销售顾问' },
    { name: 'CJRQS', label: '创建日期(起)', kind: 'date', value: daysFromToday(-356) },
    { name: 'CJRQE', label: '创建日期(止)', kind: 'date' },
  ],
  key: 'KH_KHID',
  text: 'KH_MC',
  facts: [
    ['客户编码', 'KH_KHID'],
    ['客户状态', stateName],
    ['客户地址', 'KH_DZ', 'wide'],
    ['销售部门', 'BM_MC'],
    ['销售顾问', 'KH_TXY'],
    extra('ycKHDH') !== 'Y' && ['客户电话', 'KH_MOBILE', 'wide'],
  ],
  button: extra('GN') === 'GCBX' && { caption: '新增', run: () => open('html/SO/SO_WBKH/wbkhlist', {}, 'wbkh') },
  // Needs one row: with an empty list `row` would be undefined and the first column read would
  // throw. KHMC, for example, becomes textOf(row.KH_MC), while LX doesn't come from the row but
  // hands the opener its own value back.
  answer: ([row]) => ({
    ...Object.fromEntries(Object.entries(members).map(([member, column]) => [member, textOf(row[column])])),
    LX: extra('LX'),
  }),
}))
