/** Other payments and receipts: money that belongs to no order. Both stand in `QTSFK`; receipts are only approved here. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { contains, declare, equals, from, until, userNamed, type Kind } from '../../declare'
import { addMenu } from '../../menu'
import { accountName, companyName, departmentName, paymentKindName, paymentTypeName, receiptKindName } from '../../names'
import { byScope } from '../../rights'
import { columns, mustBeFilled, number } from '../../values'
import { defineProcess } from '../../workflow'
import { sentAmount } from '../receipts/ledger'
import { seed } from './rows'

export const needs = ['partners', 'customers']

/**
 * The keys are the fields as the editor sends them; save adds the prefix QTSFK_ only when it
 * builds the row.
 */
const captions = { KJDWID: '公司', YWRQ: '业务日期', JSDXMC: '结算对象', SKLXID: '结算方式', SFLX: '付款类型', BMID: '业务部门' }

export default function vouchers(app: Application) {
  app.setParameters({ OQ00000012: 'Y' })
  addMenu(app, '财务管理', { name: '其他付款单', url: 'html/CB/CB_QTFKD/qtfkdlist', icon: 'payment.svg', roles: ['CW', 'ZJL'] })
  // Both processes share these steps. The seed places its documents by the same ids, so a changed
  // id has to be changed there too.
  const steps = [
    { id: '0010', name: '填写单据' },
    { id: '0020', name: '总经理审批', roles: ['ZJL'] },
  ]
  // The id has to equal the one that kind builds for its approval, FXJ_ and the category; the same
  // holds for the receipts below.
  defineProcess(app, { id: 'FXJ_QTFK', alias: 'CB_QTFKD_DEL', name: '其他付款审批', view: 'CB/CB_QTFKD/qtfkdview', steps })
  defineProcess(app, { id: 'FXJ_QTSK', name: '其他收款审批', view: 'CB/CB_QTSKD/qtskdview', steps })

  // What payments and receipts have in common. They share one table and one key, and differ by
  // category, which selects the rows, the approval process and the list that names the way of
  // paying.
  const kind = (category: 'QTFK' | 'QTSK', menu: string[]): Kind => ({
    table: 'QTSFK',
    key: 'QTSFK_ID',
    id: 'ID',
    menu,
    company: 'QTSFK_KJDWID',
    // Keeps the two kinds apart in the shared table: without it a receipt would turn up among the
    // payments.
    only: ({ QTSFK_LB }) => QTSFK_LB === category,
    approval: { process: `FXJ_${category}`, summary: ({ QTSFK_JSDXMC, QTSFK_BBJE }) => `${QTSFK_JSDXMC} ${QTSFK_BBJE}元` },
    // Adds names to the ids for display. The same column QTSFK_SKLXID is looked up among payment
    // kinds for one category and receipt kinds for the other, and goes out under a different name.
    show: (row) => ({
      ...row,
      KJDW_JC: companyName(app, row.QTSFK_KJDWID),
      BM_MC: departmentName(app, row.QTSFK_BMID),
      SFLX_MC: paymentTypeName(app, row.QTSFK_SFLX),
      XM_MC: accountName(app, row.QTSFK_XMID),
      ...(category === 'QTFK'
        ? { CGFKLX_FKLXMC: paymentKindName(app, row.QTSFK_SKLXID) }
        : { XSSKLX_SKLXMC: receiptKindName(app, row.QTSFK_SKLXID) }),
    }),
  })

  const payment: Kind = {
    ...kind('QTFK', ['html/CB/CB_QTFKD/']),
    title: '其他付款单',
    prefix: 'QF',
    filters: {
      KJDWID: equals('QTSFK_KJDWID'),
      SWLX: byScope(app, 'QTSFK_WFINST'),
      FKLX: equals('QTSFK_SFLX'),
      JSFS: equals('QTSFK_SKLXID'),
      WHRXX: userNamed(app, 'QTSFK_WHR'),
      JSDXXX: contains('QTSFK_JSDXBM', 'QTSFK_JSDXMC'),
      YWRQS: from('YWRQ'),
      YWRQE: until('YWRQ'),
      WHRQS: from('WHRQ'),
      WHRQE: until('WHRQ'),
    },
    // Builds the stored row from the sent head. Category, writer and writing date are set here and
    // not taken from the head, so each save puts the current user and today on the document.
    save(head, _members, { user }): Row {
      mustBeFilled(head, captions)
      const QTSFK_BBJE = sentAmount(head.BBJE, '实付金额')
      // The test goes through number because a text such as "0.00" would count as true by itself.
      if (!number(QTSFK_BBJE)) refuse('实付金额必须大于0！')
      // QTSFK_LB must be set here: a row without it would fail the category test and drop out of
      // its own list.
      return {
        ...columns('QTSFK_', 'KJDWID JSDXLX JSDXBM JSDXMC SKLXID XMID PJBH SFLX TXY BMID BZ SKYH SKZH SKR', head),
        QTSFK_LB: 'QTFK',
        QTSFK_BBJE,
        QTSFK_FYBBJE: sentAmount(head.FYBBJE, '手续费'),
        QTSFK_AZFKK: sentAmount(head.AZFKK, '安装费扣款'),
        QTSFK_WHR: user.USRID,
        YWRQ: head.YWRQ,
        WHRQ: day(),
      }
    },
  }
  const payments = declare(app, 'CB_QTFKD', payment, 'RUN VIEW SAVE DEL')
  // Receipts have neither filters nor a save, so they are declared for viewing alone, with an
  // empty menu list.
  const receipts = declare(app, 'CB_QTSKD', { ...kind('QTSK', []), title: '其他收款单', prefix: 'QS' }, 'VIEW')
  // Comes last, since the seed creates its documents through both declared kinds and puts them at
  // steps of both processes.
  seed(app, payments, receipts)
}
