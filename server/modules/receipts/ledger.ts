/**
 * What receipts add up to. Heads stand in `XSSKZB`, their lines in `XSSK`; a line books its amount and its deduction from an
 * advance on one order or task order. Everything is counted in cents.
 */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { documentsOf } from '../../declare'
import { money, number, sum, text } from '../../values'
import { linesOf, total } from '../orders'

export const cents = (amount: unknown) => Math.round(number(amount) * 100)
export const yuan = (amount: number) => money(amount / 100)

/** A typed amount as it is stored: not negative, to the cent, with or without commas between thousands. */
export function sentAmount(typed: unknown, caption: string) {
  if (!/^(\d{0,12}|\d{1,3}(,\d{3}){1,3})(\.\d{0,2}0*)?$/.test(text(typed))) refuse(`${caption}必须是不小于0的数字，最多两位小数！`)
  return money(text(typed).replaceAll(',', ''))
}

export const booked = (line: Row) => cents(line.XSSK_SKJE) + cents(line.XSSK_YSCJJE)

/** The lines of approved ("Y") or waiting ("N") receipts, without those of the receipt that is being edited. */
export function linesIn(app: Application, state: 'Y' | 'N', except?: unknown) {
  const heads = app.table('XSSKZB').filter(({ XSSKZB_ZT, XSSKZB_ZBXH }) => XSSKZB_ZT === state && XSSKZB_ZBXH !== except)
  const keys = new Set(heads.map(({ XSSKZB_ZBXH }) => XSSKZB_ZBXH))
  return app.table('XSSK').filter(({ XSSK_ZBXH }) => keys.has(XSSK_ZBXH))
}

export const termOf = (app: Application, { XSSK_SOID, XSSK_SOSKXH }: Row) =>
  app.table('SOSKTJ').find(({ SOSKTJ_SOID, SOSKTJ_SKXH }) => SOSKTJ_SOID === XSSK_SOID && text(SOSKTJ_SKXH) === XSSK_SOSKXH)

/** Changes what an order, and the line's payment term, have received. A task order keeps no such sum. */
export function book(app: Application, line: Row, amount: number) {
  const [order, term] = [app.find('SO', 'SO_SOID', line.XSSK_SOID), termOf(app, line)]
  if (order) order.SO_YDKJE = yuan(cents(order.SO_YDKJE) + amount)
  if (term) term.SOSKTJ_HKJE = yuan(cents(term.SOSKTJ_HKJE) + amount)
}

/** Customer, addresses and amounts of an order or a task order. Installation fees are collected on behalf of the installing company. */
export function accountOf(app: Application, id: string) {
  const approved = linesIn(app, 'Y').filter(({ XSSK_SOID }) => XSSK_SOID === id)
  const order = app.find('SO', 'SO_SOID', id)
  const task = app.find('U_GCRWD', 'U_GCRWD_ID', id) ?? {}
  const isFee = ({ SOMX_WLID }: Row) => app.name('WL', 'WL_WLID', SOMX_WLID, 'U_WL_WLZL') === '3'
  const whole = cents(order ? total(app, id) : task.U_GCRWD_SFJE)
  const fees = order?.SO_LX === 'L' ? cents(sum(linesOf(app, id).filter(isFee), 'SOMX_JE')) : 0
  const received = order ? cents(order.SO_YDKJE) : sum(approved, booked)
  const markedOnBehalf = sum(approved, (line) => (line.XSSK_DFDS === 'Y' ? booked(line) : 0))
  // What has come in beyond the goods has paid for the installation.
  const onBehalf = fees && Math.max(markedOnBehalf, received - (whole - fees))
  return {
    customer: order?.SO_KHID ?? task.U_GCRWD_KHID,
    address: order?.U_SO_KHDZ ?? task.U_GCRWD_KHDZ ?? '',
    site: order?.SO_AZDZ || order?.U_SO_KHDZ || task.U_GCRWD_AZKHXX || task.U_GCRWD_KHDZ || '',
    whole,
    fees,
    received,
    onBehalf,
  }
}

/** The amounts of the part of a document that a line's flag names. */
export function amountsOf({ whole, fees, received, onBehalf }: ReturnType<typeof accountOf>, DFDS: unknown) {
  const [sales, paid] = fees && DFDS === 'Y' ? [fees, onBehalf] : [whole - fees, received - onBehalf]
  return { XSJE: yuan(sales), YSJE: yuan(sales - paid), YHKJE: yuan(paid) }
}

/** Refuses a document that the user can't reach, or that takes no money any more. */
export function mustTakeMoney(app: Application, id: string, caller: Caller) {
  const isTask = !!app.find('U_GCRWD', 'U_GCRWD_ID', id)
  const row = documentsOf(app, isTask ? 'U_GCRWD' : 'SO').findOffered({ SOID: id, ID: id }, caller)
  if (row.SO_ZT === 'V' || row.U_GCRWD_ZT === '4') refuse('该业务单据已作废，不能收款！')
}

/** Whether refunds have left one of their documents with less than these lines brought it. */
export const isRefunded = (app: Application, lines: Row[]) =>
  lines.some(({ XSSK_SOID: id }) => id && sum(lines, (line) => (line.XSSK_SOID === id ? booked(line) : 0)) > accountOf(app, id).received)

const isAdvance = ({ XSSKZB_SKYT }: Row) => XSSKZB_SKYT === 'Y'
/** Deductions name an advance by its serial number, since they send it as a number. */
export const deductedFrom = ({ XSSKZB_YWXH }: Row, lines: Row[]) =>
  sum(lines, (line) => (line.XSSK_CJYWXH === XSSKZB_YWXH ? cents(line.XSSK_YSCJJE) : 0))

/** The approved advances of a customer with one company, and what approved and waiting receipts have taken from each. */
export function advancesOf(app: Application, { KHID, KJDWID, ZBXH }: Row) {
  const [approved, waiting] = [linesIn(app, 'Y', ZBXH), linesIn(app, 'N', ZBXH)]
  return app
    .table('XSSKZB')
    .filter((head) => isAdvance(head) && head.XSSKZB_ZT === 'Y' && head.XSSKZB_KHID === KHID && head.XSSKZB_KJDWID === KJDWID)
    .map((head) => {
      const [used, reserved] = [deductedFrom(head, approved), deductedFrom(head, waiting)]
      return { head, used, reserved, left: cents(head.XSSKZB_SKJE) - used - reserved }
    })
}

/** Reads "[{YSCJJE:300,CJYWXH:7},{...}]" as lines. */
export const deductionsIn = (list: unknown): Row[] =>
  [...text(list).matchAll(/\{([^{}]+)\}/g)].map(([, pairs]) =>
    Object.fromEntries(pairs.split(',').map((pair) => `XSSK_${pair}`.split(':'))),
  )
