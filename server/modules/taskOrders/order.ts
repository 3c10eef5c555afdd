/**
 * What everything that works on task orders shares. One table, `U_GCRWD`, holds all forms: `U_GCRWD_NEW` "Y" is the line form.
 *
 * A step's operation begins with `findOrder` (or `findOpenOrder`), reads its rows with `partsOf`, adds them with `addPart`, and
 * ends with `followCrew` when it has changed lines or crews. Lists and views of other modules build on `taskOrders(app)`,
 * `shown`, `headView` and `lineView`.
 */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { kindsOf, type Lines } from '../../declare'
import { companyName, departmentName, namesOf, systemName, taskTypeName, userName } from '../../names'
import { photosOf } from '../../photos'
import { idsOf } from '../../rows'
import { number, parametersFor, text, yesNo } from '../../values'

/** The tables that hang on an order, by their member in the views, with the column that names the order. */
export const parts = {
  /** Task lines of the line form. */
  GCMX: { table: 'GCRWDMX', parent: 'GCRWDMX_RWDID' },
  /** Crew rows; in the line form `U_GCRWPG_RWDMXID` names their line. */
  GCPG: { table: 'U_GCRWPG', parent: 'U_GCRWPG_ID' },
  GCSK: { table: 'U_GCRWSK', parent: 'U_GCRWSK_RWDID' },
  GCRWJD: { table: 'U_GCRWJD', parent: 'U_GCRWJD_RWDID' },
  JSMX: { table: 'U_GCRWDJSMX', parent: 'U_GCRWDJSMX_RWDID' },
  /** Head form: photos and progress, each by task type. */
  MIMAGE: { table: 'MIMAGE', parent: 'MIMAGE_RWDID' },
  GCJD: { table: 'GCJD', parent: 'GCJD_RWDID' },
  /** Line form: progress steps with their photos. */
  GCRWDJD: { table: 'GCRWDJD', parent: 'GCRWDJD_RWDID' },
} satisfies Record<string, Lines>
type Part = keyof typeof parts

/** The orders of all forms under the user's rights. */
export const taskOrders = (app: Application) => kindsOf(app).find(({ kind }) => kind.table === 'U_GCRWD' && !kind.only)!

export const isLineForm = ({ U_GCRWD_NEW }: Row) => U_GCRWD_NEW === 'Y'
/** Completed or void. */
export const isClosed = ({ U_GCRWD_ZT }: Row) => number(U_GCRWD_ZT) > 2
export function mustBeOpen(order: Row) {
  if (isClosed(order)) refuse('该任务单已完工或者已作废，不能操作！')
  return order
}

/** The order that a request names, plainly or in `BDO`, under any of the names that its number goes by. */
export function findOrder(app: Application, members: Row, caller: Caller) {
  const { RWDID, GCRWDID, ID, WFINST } = { ...members, ...members.BDO } as Row
  return taskOrders(app).find({ ID: RWDID || GCRWDID || ID, WFINST }, caller)
}
export const findOpenOrder = (app: Application, members: Row, caller: Caller) => mustBeOpen(findOrder(app, members, caller))

export const partsOf = (app: Application, order: Row, part: Part) =>
  app.table(parts[part].table).filter((row) => row[parts[part].parent] === order.U_GCRWD_ID)
export function addPart(app: Application, order: Row, part: Part, values: Row) {
  const row: Row = { ...values, [parts[part].parent]: order.U_GCRWD_ID }
  app.table(parts[part].table).push(row)
  return row
}
export function dropParts(app: Application, part: Part, rows: Row[]) {
  app.remove(parts[part].table, ...rows)
}
export const findLine = (app: Application, order: Row, id: unknown) =>
  partsOf(app, order, 'GCMX').find(({ GCRWDMX_RWDMXID }) => GCRWDMX_RWDMXID === text(id)) ?? refuse('任务明细不存在！')
export const crewOf = (app: Application, order: Row, line?: Row) =>
  partsOf(app, order, 'GCPG').filter(({ U_GCRWPG_RWDMXID }) => !line || U_GCRWPG_RWDMXID === line.GCRWDMX_RWDMXID)

const listed = (rows: Row[], column: string) => [...new Set(rows.map((row) => row[column]).filter(Boolean))].join(',')

/** Head and lines say who works on them, and whether anyone does; the head of the line form also follows its newest line. */
export function followCrew(app: Application, order: Row) {
  const lines = partsOf(app, order, 'GCMX')
  for (const line of lines) {
    const crew = crewOf(app, order, line)
    line.GCRWDMX_DQFWR = listed(crew, 'U_GCRWPG_RYMC')
    line.GCRWDMX_DQFWRID = listed(crew, 'U_GCRWPG_RYID')
    line.GCRWDMX_DQFWRDH = listed(crew, 'U_GCRWPG_RYDH')
    line.GCRWDMX_DQJLR = listed(crew, 'U_GCRWPG_JLMC')
  }
  const newest = lines.at(-1)
  if (newest) Object.assign(order, { U_GCRWD_RWLX: newest.GCRWDMX_RWLX, U_GCRWD_FWRQ: newest.FWRQB, U_GCRWD_FWRQE: newest.FWRQE })

  const crew = crewOf(app, order)
  const dispatched = crew.length + lines.length > 0
  order.U_GCRWD_PGBZ = yesNo(dispatched)
  order.U_GCRWD_DQFWR = listed(crew, 'U_GCRWPG_RYMC')
  order.U_GCRWD_FWRYDH = listed(crew, 'U_GCRWPG_RYDH')
  order.U_GCRWD_DQJLR = listed(crew, 'U_GCRWPG_JLMC')
  order.U_GCRWD_DQJLRDH = listed(crew, 'U_GCRWPG_JLDH')
  if (!isClosed(order)) order.U_GCRWD_ZT = dispatched ? '2' : '1'
}

export const typeName = (app: Application, ids: unknown) => namesOf(app, taskTypeName, ids)

/** Tells the workers of some crew rows that the order has come to them. */
export function announce(app: Application, order: Row, crew: Row[]) {
  const text = `${order.U_GCRWD_KHDZ}的${typeName(app, order.U_GCRWD_RWLX)}已派给您，任务单号${order.U_GCRWD_ID}，请及时接单。`
  app.push(idsOf(listed(crew, 'U_GCRWPG_RYID')), { type: '1080', title: '您有新的派工任务', text })
}

export const hasPhotos = ({ GCRWDJD_IMAGE }: Row) => photosOf(GCRWDJD_IMAGE).length > 0

/** How far the work is. A step counts once it has photos; `SHZT` is "I" while any of these awaits approval. */
export function progressOf(app: Application, order: Row): Row {
  if (!isLineForm(order)) {
    const { GCJD_JDZT = '0', GCJD_BZ = '', GCJD_RWLX = '' } = partsOf(app, order, 'GCJD').at(-1) ?? {}
    return { GCJD_JDZT, GCJD_BZ, GCJD_RWLX }
  }
  const steps = partsOf(app, order, 'GCRWDJD')
  const reported = steps.filter(hasPhotos)
  const completed = order.U_GCRWD_ZT === '3'
  return {
    ZWGBL: String(completed ? 100 : Math.round((100 * reported.length) / (steps.length || 1))),
    GCJD_JDZT: completed ? '3' : String(Math.min(reported.length, 2)),
    GCRWDJD_XTJDMC: reported.at(-1)?.GCRWDJD_XTJDMC ?? '',
    GCRWDJD_ZT: reported.at(-1)?.GCRWDJD_ZT ?? '',
    SHZT: !reported.length ? '' : reported.some(({ GCRWDJD_ZT }) => GCRWDJD_ZT === 'I') ? 'I' : 'F',
  }
}

/** A head with the names behind its ids and its progress, as lists show it. */
export function shown(app: Application, order: Row): Row {
  const system = namesOf(app, systemName, order.U_GCRWD_XTMC)
  const started = namesOf(app, systemName, order.U_GCRWD_BCXTXX)
  const type = typeName(app, order.U_GCRWD_RWLX)
  return {
    ...order,
    ...progressOf(app, order),
    FWRQ: order.U_GCRWD_FWRQ,
    FWRQE: order.U_GCRWD_FWRQE,
    KJDW_JC: companyName(app, order.U_GCRWD_KJDWID),
    BM_MC: departmentName(app, order.U_GCRWD_BMID),
    U_GCRWLY_MC: app.name('U_GCRWLY', 'U_GCRWLY_ID', order.U_GCRWD_RWLY, 'U_GCRWLY_MC'),
    U_GCXTFL_NAME: system,
    XTMC: started || system,
    BCXTMC: started,
    BCXTXXMC: started,
    U_RWLX_NAME: type,
    RWLXMC: type,
  }
}

const viewParameters = 'OQ00000029 OQ00000167 OQ00000206 OQ00000224 OQ00000225 OQ00000239 OQ00000265 OQ00000266 OQ00000270 OQ00000312'

/** Some rows with the name of the task type in one of their columns. */
const typed = (app: Application, rows: Row[], column: string) => rows.map((row) => ({ ...row, U_RWLX_NAME: typeName(app, row[column]) }))

/** What the views of all forms tell. */
function commonView(app: Application, order: Row, { user }: Caller): Row {
  const company = app.find('KJDW', 'KJDW_KJDWID', order.U_GCRWD_KJDWID) ?? {}
  const sale = (order.U_GCRWD_YWLX === 'B' && app.find('SO', 'SO_SOID', order.U_GCRWD_BJLLID)) || {}
  const project = (sale.SO_XMID && app.find('GCXM', 'GCXM_XMID', sale.SO_XMID)) || {}
  return {
    ...shown(app, order),
    ...parametersFor(app, user, `${viewParameters} ZWTX018 ZWTX099`),
    BZ: order.U_GCRWD_BZ,
    SGTXBZ: yesNo(app.find('GCTK', 'GCTK_RWDID', order.U_GCRWD_ID)),
    KJDW_QC: company.KJDW_QC,
    KJDW_AZGSID: company.KJDW_AZGSID,
    KJDW_ZH: company.KJDW_ZH ?? '1001 2466 0900 4618 823',
    KJDW_TEL: company.KJDW_TEL ?? '021-64001234',
    U_SO_LLDID: sale.U_SO_LLDID ?? '',
    SO_XMID: sale.SO_XMID ?? '',
    GCXM_XMJC: project.GCXM_XMJC ?? '',
    GCXM_XMMC: project.GCXM_XMMC ?? '',
    XSGWDH: app.name('USERS', 'USRID', order.U_GCRWD_XSGWID, 'USRMOBIL'),
    SJSMC: userName(app, order.U_GCRWD_SJS) || order.U_GCRWD_SJS,
    KFRYMC: userName(app, order.U_GCRWD_KFRYID),
    DDRYMC: userName(app, order.U_GCRWD_DDRYID),
    JSMX: typed(app, partsOf(app, order, 'JSMX'), 'U_GCRWDJSMX_RWLX'),
  }
}

/** Who has brought the order's customer: a broker or another customer. */
export function referrerOf(app: Application, { U_GCRWD_KHID }: Row) {
  const id = app.name('KH', 'KH_KHID', U_GCRWD_KHID, 'KH_TDR')
  const [broker, customer] = [app.find('U_SJSWH', 'U_SJSWH_HYH', id), app.find('KH', 'KH_KHID', id)]
  return { name: text(broker?.U_SJSWH_SJSMC ?? customer?.KH_MC), phone: text(broker?.U_SJSWH_TEL ?? idsOf(customer?.KH_MOBILE)[0]) }
}

export const headView = (app: Application, order: Row, caller: Caller): Row => ({
  ...commonView(app, order, caller),
  U_GCRWD_TDRMC: order.U_GCRWD_TDR,
  KHTDR: referrerOf(app, order).name,
  GCPG: crewOf(app, order),
  IMG: typed(app, partsOf(app, order, 'MIMAGE'), 'MIMAGE_RWLXID'),
  IMGFL: app.table('IMGFL').map(({ IMGFL_ID, IMGFL_MC }) => ({ IMGFL_ID, IMGFL_MC })),
  Isthumb: '1',
})

export const shownLines = (app: Application, order: Row) => typed(app, partsOf(app, order, 'GCMX'), 'GCRWDMX_RWLX')
export const shownSteps = (app: Application, order: Row): Row[] => partsOf(app, order, 'GCRWDJD').map((step) => ({ ...step, Isthumb: 'Y' }))

export const lineView = (app: Application, order: Row, caller: Caller): Row => ({
  ...commonView(app, order, caller),
  GCMX: shownLines(app, order),
  GCSK: typed(app, partsOf(app, order, 'GCSK'), 'U_GCRWSK_RWLX'),
  GCRWJD: typed(app, partsOf(app, order, 'GCRWJD'), 'U_GCRWJD_RWLX').map((row, index) => ({ ...row, XH: String(index + 1) })),
  IMG: shownSteps(app, order),
})
