/** Sales receipts, advances and refunds. An approved receipt raises what its orders have received. */
import { endOfData, refuse, type Application, type Caller, type Row } from '../../app'
import { contains, declare, documentsOf, from, list, until } from '../../declare'
import { addMenu } from '../../menu'
import { companyName, departmentName, userName } from '../../names'
import { companiesOf, mustHaveModule } from '../../rights'
import { text } from '../../values'
import { defineProcess } from '../../workflow'
import * as ledger from './ledger'
import { receiptKind } from './receipt'
import { declareRefunds } from './refunds'
import { seed } from './rows'

/** Whatever adds orders or task orders: the demo receipts stand behind them. */
export const needs = ['messages', 'partners', 'taskOrders', 'wholesale', 'fitOut', 'installers', 'quotations']

/**
 * Roles that may approve, void or reopen a receipt which has no workflow instance.
 */
const auditors = ['CW', 'ZJL']

export default function salesReceipts(app: Application) {
  const roles = ['XSGW', 'GCXS', 'XSJL', ...auditors]
  addMenu(app, '财务管理', { name: '销售收款', url: 'html/SC/SC_XSSKZB/xsskzblist', icon: 'receipt.svg', roles, rank: 10 })
  app.permissions.OQ00000135 = app.permissions.HJU006
  const receipts = declare(app, 'SC_XSSKZB', receiptKind(app), 'ADD VIEW SAVE DEL')

  // The one place where a receipt's state changes and its lines are booked, used by the workflow
  // and by the manual operations.
  function setState(receipt: Row, state: 'Y' | 'N' | 'V') {
    // Must be worked out before the state is overwritten. From "N" to "Y" it is 1, from "Y" back
    // to "N" it is -1, and from "N" to "V" it is 0, so voiding a waiting receipt leaves the
    // orders' sums alone. Setting "Y" twice gives 0 as well.
    const direction = Number(state === 'Y') - Number(receipt.XSSKZB_ZT === 'Y')
    for (const line of receipts.linesOf(receipt)) ledger.book(app, line, direction * ledger.booked(line))
    receipt.XSSKZB_ZT = state
  }

  defineProcess(app, {
    id: 'SC_XSSKZB',
    name: '销售收款审批',
    view: 'SC/SC_XSSKZB/xsskzbview',
    steps: [
      { id: '0010', name: '填写收款' },
      { id: '0020', name: '财务审核', roles: ['CW'], edits: true },
    ],
    ended(instance, approved) {
      const receipt = receipts.byInstance(instance)
      if (receipt) setState(receipt, approved ? 'Y' : 'V')
    },
  })

  /** A receipt in this state that no workflow decides on. */
  function audited(members: Row, caller: Caller, state: 'Y' | 'N') {
    const receipt = receipts.find(members, caller)
    if (!auditors.includes(caller.user.ROLEID)) refuse('没有审核权限！')
    if (Number(receipt.XSSKZB_OFINST)) refuse('该收款单由审批流程处理！')
    // The message follows the state found, not the one wanted: approving twice answers that the
    // receipt is approved already, and a state other than "Y" or "N" is reported as void.
    if (receipt.XSSKZB_ZT !== state) refuse({ Y: '收款单已审核！', N: '收款单尚未审核！' }[receipt.XSSKZB_ZT as string] ?? '收款单已作废！')
    return receipt
  }

  const openAdvances = list({
    rows(members, { user }) {
      mustHaveModule(app, user, receipts.kind.menu)
      if (!companiesOf(app, user).includes(members.KJDWID)) refuse('没有此公司的权限！')
      // `members` also carries ZBXH, so what the edited receipt has stored is not counted. Its
      // unsaved deductions come from the form instead: QTCJXX holds those of the other lines,
      // DQCJXX those of the current one.
      return ledger.advancesOf(app, members).flatMap(({ head, used, reserved, left }) => {
        const others = ledger.deductedFrom(head, ledger.deductionsIn(members.QTCJXX))
        const own = ledger.deductedFrom(head, ledger.deductionsIn(members.DQCJXX))
        // An advance of 5000.00 with 700 on other lines and 300 on this one shows DCJJE "4300.00"
        // and CJJE 300. Once the other lines take up the whole rest, it is no longer offered.
        if (left <= others) return []
        return {
          XH: head.XSSKZB_YWXH,
          XSSK_BMID: head.XSSKZB_BMID,
          XSSK_YWXH: head.XSSKZB_YWXH,
          XSSK_MXXH: '1',
          XSSK_JZRQ: head.JZRQ,
          XSSK_YWY: head.XSSKZB_YWY,
          XSSK_SKJE: head.XSSKZB_SKJE,
          YCJJE: ledger.yuan(used),
          YCJJE_WSH: ledger.yuan(reserved + others),
          DCJJE: ledger.yuan(left - others),
          CJJE: Math.min(own, left - others) / 100,
        }
      })
    },
    filters: { TXY: contains('XSSK_YWY'), SKRQS: from('XSSK_JZRQ'), SKRQE: until('XSSK_JZRQ') },
  })

  app.define({
    SC_XSSKZB_RUN: receipts.list({ rows: (_, caller) => receipts.visible(caller).sort((a, b) => b.JZRQ.localeCompare(a.JZRQ)) }),
    // The guard refuses by throwing and returns nothing, so an answer without an error means that
    // the receipt may be edited.
    SC_XSSKZB_CANEDIT: (members, caller) => receipts.kind.guard!(receipts.find(members, caller), caller),
    // The documents are checked before the first booking, so a refusal leaves the receipt waiting
    // and the sums unchanged. Lines without a document have nothing to check.
    SC_XSSKZB_SH(members, caller) {
      const receipt = audited(members, caller, 'N')
      // An order may have been voided since the save.
      for (const { XSSK_SOID } of receipts.linesOf(receipt)) if (XSSK_SOID) ledger.mustTakeMoney(app, XSSK_SOID, caller)
      setState(receipt, 'Y')
    },
    // Starts from "N" alone; an approved receipt has to be reopened first, which takes its
    // bookings back.
    SC_XSSKZB_ZF: (members, caller) => setState(audited(members, caller, 'N'), 'V'),
    SC_XSSKZB_QXSH(members, caller) {
      const receipt = audited(members, caller, 'Y')
      // Waiting receipts count as well as approved ones: their deductions would otherwise rest on
      // an advance that is no longer approved.
      if (ledger.deductedFrom(receipt, [...ledger.linesIn(app, 'Y'), ...ledger.linesIn(app, 'N')]))
        refuse('该预收款已被冲减，不允许取消审核！')
      // If a receipt brought an order 20.00 and a refund has left that order with 10.00 received,
      // taking back the 20.00 would push the sum below zero.
      if (ledger.isRefunded(app, receipts.linesOf(receipt))) refuse('该收款已有退款，不允许取消审核！')
      setState(receipt, 'N')
    },

    SC_XSSKZB_SELKH({ KHID }, caller) {
      mustHaveModule(app, caller.user, receipts.kind.menu)
      const { KH_MC, KH_DZ, KH_YHZH = '', KH_TXYID, U_KH_BMID, KH_FL, KH_KJDWID } = documentsOf(app, 'KH').findOffered({ KHID }, caller)
      // A customer type without a row in U_YWLXWH is answered with empty strings, its id included.
      const type = app.find('U_YWLXWH', 'U_YWLXWH_ID', KH_FL)
      return {
        ...{ KH_MC, KH_DZ, KH_YHZH, KH_TXYID, U_KH_BMID, KH_KJDWID },
        KH_TXY: userName(app, KH_TXYID),
        BM_MC: departmentName(app, U_KH_BMID),
        KJDW_JC: companyName(app, KH_KJDWID),
        KH_FL: type?.U_YWLXWH_ID ?? '',
        KHFL_FLMC: type?.U_YWLXWH_MC ?? '',
        U_YWLXWH_FXFZ: type?.U_YWLXWH_FXFZ ?? '',
      }
    },
    SC_XSSKZB_SELYWDH({ SOID, DFDS }, caller) {
      mustHaveModule(app, caller.user, receipts.kind.menu)
      if (text(SOID)) ledger.mustTakeMoney(app, SOID, caller)
      const account = ledger.accountOf(app, text(SOID))
      // With 1000.00 in total, 100.00 of it fees, and 950.00 received without any line marked "Y",
      // the 50.00 beyond the goods count as `onBehalf`. DFDSJE is then 50 and FDFDSJE 900.
      const { whole, fees, received, onBehalf } = account
      return {
        ...ledger.amountsOf(account, DFDS),
        KHDZ: account.address,
        AZDZ: account.site,
        DFDS_READONLY: fees ? 'N' : 'Y',
        SOZJE: whole / 100,
        ZSBJE: (whole - fees) / 100,
        DFDSJE: onBehalf / 100,
        FDFDSJE: (received - onBehalf) / 100,
      }
    },
    SC_XSSKZB_SELYSCJ(members, caller) {
      const rows = openAdvances(members, caller) as Row[]
      return rows.length ? rows : refuse(endOfData)
    },
  })
  // The argument is evaluated first, so the refunds and their process are declared before the
  // seeding starts.
  seed(app, receipts, declareRefunds(app))
}
