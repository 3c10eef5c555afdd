/**
 * Wholesale orders: the rows of `SO` of the kind "P". Those of the dealers' edition pass through the workflow, which confirms
 * them; the others have no instance and are confirmed in their view.
 */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, declare, documents, from, nested, oneOf, until, type Kind, type Lines } from '../../declare'
import { regionName, userName } from '../../names'
import { anyModule, mustHaveModule } from '../../rights'
import { columns, isNumber, money, number, parametersFor, text } from '../../values'
import { defineProcess, taskOf } from '../../workflow'
import { expand } from '../materials'
import * as order from '../orders'
import { balance } from './dealers'

/** The kind of business that marks an order of the dealers' edition. */
export const dealerOrder = '020'

/** What installing one unit costs; only main equipment is installed. */
export function feesFor({ U_WL_WLZL, PRICE }: Row): Row {
  // Matched to order.fees by position, so both lists must keep the same order and length; a fee
  // without a share would become NaN. The shares add up to a tenth: a price of 8000 gives 40, 240,
  // 320, 80 and 120, together 800.
  const shares = [0.005, 0.03, 0.04, 0.01, 0.015]
  return Object.fromEntries(
    order.fees.map((fee, index) => [`SOMX_${fee}`, money(U_WL_WLZL === '1' ? Math.round(PRICE * shares[index]) : 0)]),
  )
}

/**
 * Column names for three contacts, "XCLXR1 XCLXRDH1 XCLXRSF1 XCLXR2" and so on, in the form that
 * columns takes in save.
 */
const contacts = [1, 2, 3].map((place) => `XCLXR${place} XCLXRDH${place} XCLXRSF${place}`).join(' ')

export function defineOrders(app: Application) {
  const plainLines = order.orderLines(app)
  const lines: Lines = {
    ...plainLines,
    // Runs the ordinary save first and then lays the fees over its result. The fallback applies to
    // a missing fee alone; a zero that was sent is kept as zero.
    save(line, index, stored) {
      const saved = plainLines.save!(line, index, stored)
      // The wholesale editor knows no fees; a line keeps those that it has.
      const fees = order.fees.map((fee) => [`SOMX_${fee}`, money(line[fee] ?? saved[`SOMX_${fee}`])])
      return { ...saved, ...Object.fromEntries(fees) }
    },
    show(line) {
      const shown = order.shownLine(app, line)
      // The line price as a percentage of the base price: 850 against 1000 shows "85". Six
      // decimals remove the remainders of floating point, and Number drops trailing zeros. A base
      // price of zero would mean dividing by zero, so it shows "100".
      const SOMX_ZK = number(shown.SOMX_JGBJG) ? String(Number(((line.SOMX_JG / shown.SOMX_JGBJG) * 100).toFixed(6))) : '100'
      return { ...shown, SOMX_ZK, SOMX_ZBQ: line.SOMX_ZBQ ?? order.warranty(shown) }
    },
  }

  // Starts from the general order kind and replaces what differs for wholesale. Approval is needed
  // only for the dealers' kind of business, so other orders get by without a workflow instance.
  const kind: Kind = {
    ...order.orderKind(app),
    title: '分销订单',
    prefix: 'PF',
    only: ({ SO_LX }) => SO_LX === 'P',
    menu: ['html/SO/SO_PFSO/', 'html/CC/CC_FXSO/'],
    approval: { process: 'ZWT_PFSO', summary: ({ U_SO_KHMC }) => U_SO_KHMC, needed: ({ U_SO_YWLX }) => U_SO_YWLX === dealerOrder },
    lines: { SOMX: { ...lines, as: JSON.stringify } },
    filters: {
      SWLX: order.inOrderScope(app),
      ZT: oneOf('SO_ZT'),
      CJRQS: from('DDRQ'),
      CJRQE: until('DDRQ'),
      KHID: contains('SO_KHID'),
      KHXX: contains('SO_KHID', 'U_SO_KHMC', 'U_SO_KHDZ', 'U_SO_KHDH'),
      SOID: contains('SO_SOID'),
    },
    show: (row, { user }) => ({
      ...order.shown(app, row),
      ...parametersFor(app, user, 'ZWTU053 ZWTU013 OQ00000091'),
      ZT: row.SO_ZT,
      KHYE: balance(app, row.SO_KHID),
      YHJE: order.discountOf(app, row.SO_SOID),
      ZDKHDQMC: regionName(app, row.SO_ZDKHDQ),
    }),
    guard: order.mustBeOpen,
    // Checks customer and department, then puts the row together from several spreads in which a
    // later one wins. Company, customer name and region come from the stored customer and
    // department, not from the sent head.
    save(head, _members, { user }, stored) {
      const dealer = app.table('KH').find(({ KH_KHID, KH_KHLX }) => KH_KHID === head.KHID && KH_KHLX === 'F') ?? refuse('分销客户不存在！')
      // A stopped customer can't be chosen anew, but an order that already belongs to it can still
      // be saved.
      if (dealer.KH_TYBZ === 'Y' && dealer.KH_KHID !== stored?.SO_KHID) refuse('该客户已停用！')
      const department = app.find('BM', 'BM_BMID', head.BMID) ?? refuse('销售部门不允许为空！')
      return {
        // The dealers' edition sends neither a demand date nor the dealer's address.
        ...(!stored && { SO_CJRID: user.USRID, XQRQ: head.DDRQ }),
        ...(dealer.KH_KHID !== stored?.SO_KHID && { U_SO_KHDZ: text(dealer.KH_DZ) }),
        ...order.headColumns(head, 'P', stored),
        // The wholesale editor takes the kind of business from the customer; a dealer's order must not leave its list by that.
        ...(stored?.U_SO_YWLX === dealerOrder && { U_SO_YWLX: dealerOrder }),
        ...columns('SO_', `KHID BMID TXYID AZDZ BBXMMC BBXMDZ BXYAZ ZDKHMC ZDKHDH ZDKHDQ XQMS ${contacts}`, head),
        SO_KJDWID: department.BM_KJDWID,
        SO_KHDQ: text(dealer.KH_DQ),
        U_SO_KHMC: dealer.KH_MC,
      }
    },
  }
  const orders = declare(app, 'SO_PFSO', kind, 'RUN VIEW SAVE DEL')
  // A second view of the same rows for the dealers' edition. It differs in two points: only orders
  // of the dealers' kind of business are seen, and the lines are given nested instead of as JSON
  // text.
  const ofDealers = documents(app, {
    ...kind,
    // The base condition has to be repeated, because this one replaces it; without it orders of
    // other kinds with the same business type would appear.
    only: (row) => kind.only!(row) && row.U_SO_YWLX === dealerOrder,
    lines: { SOMX: { ...lines, as: nested } },
  })

  // Stands after the declaration of orders, which its end handler needs. The id is the one named
  // in the kind's approval.
  defineProcess(app, {
    id: 'ZWT_PFSO',
    name: '分销订单审批',
    view: 'CC/CC_FXSO/fxsoview',
    steps: [
      { id: '0010', name: '填写订单' },
      { id: '0020', name: '总经理审批', roles: ['ZJL'] },
    ],
    ended: order.endApproval(app, orders),
  })

  // Confirms with TYPE "Y" and withdraws the confirmation with any other value.
  function setConfirmed(members: Row, caller: Caller) {
    const row = orders.find(members, caller)
    // An order with a workflow instance may pass only once that is approved. An empty, missing or
    // zero instance means there was no workflow, and the view decides alone.
    if (Number(row.SO_WFINST) && !taskOf(app, row.SO_WFINST).approved) refuse('该订单须经审批确认！')
    const confirmed = members.BDO?.TYPE === 'Y'
    if (confirmed && !orders.linesOf(row).length) refuse('订单没有明细，不允许确认！')
    // Money already received keeps an order confirmed; the customer's balance counts payments on
    // confirmed orders only and would otherwise lose this one.
    if (!confirmed && number(row.SO_YDKJE)) refuse('订单已有收款，不允许取消确认！')
    order.setConfirmed(row, confirmed, caller.user)
  }

  app.define({
    SO_PFSO_CANEDIT: (members, caller) => order.mustBeOpen(orders.find(members, caller)),
    SO_PFSO_QR: setConfirmed,
    // Sets one discount on the whole order. It starts from the base price and not from the current
    // one, so a second discount replaces the first instead of adding to it.
    SO_PFSO_ZK(members, caller) {
      const row = orders.editable(members, caller)
      const share = number(members.ZK) / 100
      // The limits apply to the share: 85 becomes 0.85, 100 restores the full price, while 0 and
      // 101 are refused.
      if (!isNumber(members.ZK) || share <= 0 || share > 1) refuse('折扣必须是大于0、不超过100的数字！')
      for (const line of orders.linesOf(row)) {
        // Fees are added after the discount and aren't reduced by it. A base price of 1000 with
        // fees of 100 at 85 percent gives 950.0000.
        const SOMX_JG = (order.shownLine(app, line).SOMX_JGBJG * share + order.feesOf(line)).toFixed(4)
        // The amount is taken from the rounded price, so that price times quantity agrees with
        // what the line shows: 950 times 3 is 2850.
        Object.assign(line, { SOMX_JG, SOMX_JE: money(number(SOMX_JG) * line.SOMX_XQSL) })
      }
    },
    NT_SOMXWLIDCHANGE(members, { user }) {
      mustHaveModule(app, user, anyModule)
      const priced = expand(app, members.WLIDLIST, false)
      // Rows and materials are paired by index, which relies on pricedRows keeping the order and
      // number of priced. The fees come last and replace those already in a row.
      return [order.pricedRows(app, members, priced).map((row, index) => ({ ...row, ...feesFor(priced[index].material) }))]
    },

    CC_FXSO_RUN: ofDealers.list({
      filters: {
        ...kind.filters,
        BMID: oneOf('SO_BMID'),
        ZDKHXX: contains('SO_ZDKHMC', 'SO_ZDKHDH', 'SO_AZDZ'),
        // Searches the adviser's id and name as one text, so a part of either finds the order.
        TXYXX: (row, wanted) => `${row.SO_TXYID} ${userName(app, row.SO_TXYID)}`.includes(wanted),
        DDRQS: from('DDRQ'),
        DDRQE: until('DDRQ'),
      },
    }),
    // The page sends the order's number as ID while the shared view expects SOID. The head then
    // goes out as a nested table of one row, with the lines beside it.
    CC_FXSO_VIEW({ ID, WFINST }, caller) {
      const { SOMX, ...head } = ofDealers.view({ SOID: ID, WFINST }, caller)
      return { SO: nested([head]), SOMX }
    },
    CC_FXSO_SAVE: ofDealers.save,
  })
  return orders
}
