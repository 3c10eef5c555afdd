/** Lists of customers, and the lists that a customer's view shows in its tabs. */
import type { Application, Caller, Operation, Row } from '../../app'
import { dayOf } from '../../dates'
import { contains, equals, from, list, oneOf, until } from '../../declare'
import { receiptKindName, taskTypeName } from '../../names'
import { parametersFor, text } from '../../values'
import { materialOf } from '../materials'
import { shown as shownOrder } from '../orders/order'
import { addressesOf, followUpsOf, mainAddress, phonesOf, shownAddress, shownCustomer } from './customer'

const taskStates: Record<string, string> = { 1: '开单', 2: '施工', 3: '完工', 4: '作废' }
const rowsOf = (app: Application, table: string, column: string, id: unknown) => app.table(table).filter((row) => row[column] === id)

function receiptsOf(app: Application, id: unknown) {
  const approved = rowsOf(app, 'XSSKZB', 'XSSKZB_KHID', id).filter(({ XSSKZB_ZT }) => XSSKZB_ZT === 'Y')
  return approved.flatMap((head) => {
    const lines = rowsOf(app, 'XSSK', 'XSSK_ZBXH', head.XSSKZB_ZBXH)
    return (lines.length ? lines : [{ XSSK_SKJE: head.XSSKZB_SKJE }]).map((line) => {
      const order = app.find('SO', 'SO_SOID', line.XSSK_SOID)
      return {
        XSSKLX_SKLXMC: receiptKindName(app, head.XSSKZB_SKLXID),
        JZRQ: dayOf(head.JZRQ),
        XSSK_SKJE: line.XSSK_SKJE,
        SOZJE: order ? shownOrder(app, order).SO_ZJE : '',
        SOYDKJE: text(order?.SO_YDKJE),
      }
    })
  })
}

function deliveriesOf(app: Application, id: unknown) {
  return rowsOf(app, 'SOTH', 'SOTH_KHID', id)
    .filter(({ SOTH_SJRQ }) => SOTH_SJRQ)
    .flatMap((note) =>
      rowsOf(app, 'SOTHMX', 'SOTHMX_THDID', note.SOTH_THDID).map((line) => {
        const { WL_MC, WL_GG } = materialOf(app, line.SOTHMX_WLID)
        return {
          SOTHMX_THDID: note.SOTH_THDID,
          RQ: dayOf(note.SOTH_SJRQ),
          WLXX: text(`${text(WL_MC)} ${text(WL_GG)}`),
          FHSL: text(line.SOTHMX_SFSL),
          U_SOTH_THR: text(note.U_SOTH_THR),
          U_SOTH_THRDH: text(note.U_SOTH_THRDH),
        }
      }),
    )
}

/** By their members in a view. Where an edition wants each as a reply of its own, `as` is `nested` or `nestedText`. */
export function customerLists(app: Application, id: unknown, as = (rows: Row[]): unknown => rows): Row {
  const lists: Record<string, Row[]> = {
    KHDZ: addressesOf(app, id).map((row) => shownAddress(app, row)),
    KHDH: phonesOf(app, id),
    KHGZ: followUpsOf(app, id),
    KHSO: rowsOf(app, 'SO', 'SO_KHID', id)
      .filter(({ SO_ZT }) => SO_ZT !== 'V')
      .map((order) => shownOrder(app, order))
      .map(({ SO_SOID, DDRQ, U_GCXTFL_NAME, SO_ZJE, SO_YDKJE }) => ({ SO_SOID, DDRQ, U_GCXTFL_NAME, SO_ZJE, SO_YDKJE })),
    KHSK: receiptsOf(app, id).sort((a, b) => b.JZRQ.localeCompare(a.JZRQ)),
    KHFH: deliveriesOf(app, id).sort((a, b) => b.RQ.localeCompare(a.RQ)),
    KHGC: rowsOf(app, 'U_GCRWD', 'U_GCRWD_KHID', id).map((task) => ({
      U_RWLX_NAME: taskTypeName(app, task.U_GCRWD_RWLX) || '待安排',
      FWRQ: dayOf(task.U_GCRWD_FWRQ),
      GCZT: text(taskStates[task.U_GCRWD_ZT]),
      U_GCRWD_DQFWR: text(task.U_GCRWD_DQFWR),
      U_GCRWD_DQJLR: text(task.U_GCRWD_DQJLR),
    })),
  }
  return Object.fromEntries(Object.entries(lists).map(([member, rows]) => [member, as(rows)]))
}

/** They ask of a head as `shownCustomer` gives it. */
export const customerFilters = {
  BMID: oneOf('U_KH_BMID'),
  KHXX: contains('KH_KHID', 'KH_MC', 'KH_DZ', 'KH_MOBILE'),
  TXY: contains('KH_TXY'),
  CJR: contains('U_KH_CJR'),
  XXLYSM: contains('KH_XXLYSM'),
  XXLY: equals('KH_XXLY'),
  KHZT: oneOf('U_KH_GDZT'),
  GZZT: (row: Row, wanted: string) => (row.KH_GZZT || '无') === wanted,
  CJRQS: from('CJRQ'),
  CJRQE: until('CJRQ'),
  XCGZRQS: from('XCGZRQ'),
  XCGZRQE: until('XCGZRQ'),
}

/** A list of these customers under the conditions of the customer list, the newest first. */
export const searchCustomers = (app: Application, among: (caller: Caller) => Row[]): Operation =>
  list({
    // An empty `PPZT` asks for those without a registration, so it is no ordinary filter.
    rows: ({ PPZT = 'ALL' }, caller) =>
      among(caller)
        .map((row) => shownCustomer(app, row))
        .filter(({ PPDLZTXX }) => PPZT === 'ALL' || PPDLZTXX.slice(0, 1) === PPZT)
        .sort((a, b) => text(b.U_KH_CJSJ).localeCompare(text(a.U_KH_CJSJ))),
    filters: customerFilters,
    show: (row, { user }) => ({ ...row, ...parametersFor(app, user, 'OQ00000536') }),
  })

/** A head with its main address, as documents take a customer over. */
export function withMainAddress(app: Application, row: Row): Row {
  const home = mainAddress(addressesOf(app, row.KH_KHID))
  return { ...shownCustomer(app, row), ...(home && shownAddress(app, home)) }
}
