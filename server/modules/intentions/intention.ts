/** What an intention takes over from its customer, and how it is shown. */
import type { Application, Row } from '../../app'
import { customerName, departmentName, referrerName, regionName, userName } from '../../names'
import { text } from '../../values'
import { processOf, tasks } from '../../workflow'

/**
 * Serves saving, seeding and the check of rights on a customer, so the company, department and
 * seller columns must stay in it. Of several mobile numbers joined by commas only the first is
 * taken over.
 */
export const customerColumns = (customer: Row): Row => ({
  U_KHYXDJ_KHID: customer.KH_KHID,
  KH_MC: customer.KH_MC,
  U_KHYXDJ_KHDZ: text(customer.KH_DZ),
  U_KHYXDJ_KHDH: text(customer.KH_MOBILE).split(',')[0],
  U_KHYXDJ_KJDWID: customer.KH_KJDWID,
  U_KHYXDJ_BMID: customer.U_KH_BMID,
  U_KHYXDJ_TXYID: customer.KH_TXYID,
  U_KHYXDJ_XXLY: text(customer.KH_XXLY),
  U_KHYXDJ_TDR: text(customer.KH_TDR),
  KH_FL: customer.KH_FL,
  KH_DQ: customer.KH_DQ,
})

/** The step at which the intention's process stands. */
export function stateOf(app: Application, { U_KHYXDJ_WFINST }: Row) {
  // Without a task for the instance the step is empty. The name becomes 结束 whenever the step is
  // none of those the process defines.
  const step = tasks(app).find(({ instance }) => instance === U_KHYXDJ_WFINST)?.step ?? ''
  return { U_KHYXDJ_WPID: step, OFP_NAME: processOf(app, 'ZWT_KHYXSJ').steps.find(({ id }) => id === step)?.name ?? '结束' }
}

/** The names behind ids that are joined by "," or ";". */
const names = (app: Application, table: string, ids: unknown, column = 'NAME') =>
  text(ids)
    .split(/[,;]/)
    .map((id) => app.name(table, `${table}_ID`, id, `${table}_${column}`))
    .join(',')

export function shown(app: Application, row: Row): Row {
  // Each name is looked up once and returned under two column names, because the lists and editors
  // read different ones. Ids such as `1001;2001` come out as two names joined by a comma.
  const [systems, designer] = [names(app, 'U_GCXTFL', row.U_KHYXDJ_XTXX), userName(app, row.U_KHYXDJ_SJS)]
  // The computed columns follow the row and win, so a stale state or name stored in the row is
  // never shown.
  return {
    ...row,
    ...stateOf(app, row),
    BM_MC: departmentName(app, row.U_KHYXDJ_BMID),
    U_KHYXDJ_XSGW: userName(app, row.U_KHYXDJ_TXYID),
    U_XXLY_MC: names(app, 'U_XXLY', row.U_KHYXDJ_XXLY, 'MC'),
    YWLXMC: names(app, 'U_YWLXWH', row.KH_FL, 'MC'),
    U_TZFL_NAME: names(app, 'U_TZFL', row.U_KHYXDJ_TZFL),
    XTMC: systems,
    XTXXMC: systems,
    SJSMC: designer,
    U_KHYXDJ_SJSMC: designer,
  }
}

/** The view adds what is known of the address, which the intention keeps as a text. */
export function viewed(app: Application, row: Row): Row {
  // Customer and address text must both match exactly. An address edited in the intention matches
  // nothing; the details then come from an empty object, and the region falls back to the
  // customer's own `KH_DQ`.
  const address =
    app.table('U_KHDZ').find(({ U_KHDZ_KHID, U_KHDZ_DZ }) => U_KHDZ_KHID === row.U_KHYXDJ_KHID && U_KHDZ_DZ === row.U_KHYXDJ_KHDZ) ?? {}
  // The id can belong to a referrer or to a customer. The referrer's name is tried first.
  const referrer = row.U_KHYXDJ_TDR
  return {
    ...shown(app, row),
    U_KHDZ_XH: text(address.U_KHDZ_XH),
    KHDQ_DQMC: regionName(app, address.U_KHDZ_QY ?? row.KH_DQ),
    U_FWHX_NAME: names(app, 'U_FWHX', address.U_KHDZ_HX),
    U_FWMJ_NAME: names(app, 'U_FWMJ', address.U_KHDZ_MJ),
    TDRMC: referrerName(app, referrer) || customerName(app, referrer),
    PPMC: names(app, 'U_PPWH', row.U_KHYXDJ_PP),
    U_XMFJX_MC: names(app, 'U_XMFJX', row.U_KHYXDJ_FZX, 'MC'),
    FJS: String(app.table('FJ').filter(({ WFINST }) => WFINST === row.U_KHYXDJ_WFINST).length),
  }
}
