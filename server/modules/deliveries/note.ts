/** What all delivery notes share: the tables `SOTH` and `SOTHMX`, how they are shown, and how they are saved. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { now } from '../../dates'
import { asShown, contains, documentsOf, equals, from, nested, oneOf, until, whether, type Kind, type Lines } from '../../declare'
import { companyName, departmentName, ownDepartment, userName, warehouseName } from '../../names'
import { byScope } from '../../rights'
import { columns, isNumber, money, mustBeFilled, number, text, yesNo } from '../../values'
import { customerOf } from '../customers'
import { knownMaterial, materialOf } from '../materials'
import { isIssued, quantity, stockOf, warehouseOf } from './stock'

/** `SOTH_LX`: what a note issues. */
export const noteTypes = { auxiliary: 'F', maintenance: 'W', sales: 'X' }

/** What an editor takes over from the customer of an order. */
export function contactOf(app: Application, id: unknown): Row {
  // KH_TXYID is only an id, so the name of that user is added beside it for display.
  const customer = customerOf(app, id)
  return {
    ...columns('KH_', 'MC=KH_MC LXR=KH_LXR TEL=KH_TEL MOBILE=KH_MOBILE TXYID=KH_TXYID', customer),
    KH_TXY: userName(app, customer.KH_TXYID),
  }
}

/**
 * Names are looked up at each showing and not stored, so a renamed customer or warehouse shows at
 * once. A note without a customer gets empty texts. YCK is derived from the issue date.
 */
export function shownNote(app: Application, note: Row): Row {
  const { KH_MC = '', KH_MOBILE = '' } = customerOf(app, note.SOTH_KHID)
  return {
    ...note,
    KJDW_JC: companyName(app, note.SOTH_KJDWID),
    BM_MC: departmentName(app, note.SOTH_BMID),
    CK_MC: warehouseName(app, note.SOTH_CKID),
    KH_MC,
    KHMC: KH_MC,
    KH_MOBILE,
    YCK: yesNo(isIssued(note)),
    SJRQ: note.SOTH_SJRQ,
  }
}

export function shownLine(app: Application, line: Row): Row {
  const { WL_MC, WL_GG, WL_JLDW } = materialOf(app, line.SOTHMX_WLID)
  // A line stores no warehouse, so it is fetched from its note. While the note is neither issued
  // nor rejected, the available quantity has already been reduced by this line's own demand.
  const { stock, available } = stockOf(app, line.SOTHMX_WLID, app.name('SOTH', 'SOTH_THDID', line.SOTHMX_THDID, 'SOTH_CKID'))
  return { ...line, WL_MC, WL_GG, WL_JLDW, U_SOTHMX_KCSL: quantity(stock), SOTHMX_KLYSL: quantity(available) }
}

/**
 * Checks one sent line and builds the stored one from scratch; other members that were sent are
 * dropped. The material is looked up first, as the refusals name it.
 */
export function lineColumns(app: Application, { WLID, YFSL, BZ, THDXH, YBHSJG }: Row): Row {
  const name = knownMaterial(app, WLID).WL_MC
  // Written as "not greater than 0" so that a text that isn't a number is refused as well.
  if (!(number(YFSL) > 0)) refuse(`${name}的应发数量必须大于0！`)
  // The price may be left empty or be 0; only a negative one or one that isn't a number is
  // refused.
  if (text(YBHSJG) && !(isNumber(YBHSJG) && number(YBHSJG) >= 0)) refuse(`${name}的单价必须是不小于0的数字！`)
  return {
    SOTHMX_THDXH: text(THDXH),
    SOTHMX_WLID: WLID,
    SOTHMX_YFSL: quantity(YFSL),
    SOTHMX_SFSL: '0',
    SOTHMX_BZ: text(BZ),
    SOTHMX_YBHSJG: money(YBHSJG),
    SOTHMX_YBHSJE: money(number(YBHSJG) * number(YFSL)),
  }
}

/**
 * The columns a note gets once, at its creation. An empty SOTH_SJRQ means "not issued" and an
 * empty SOTH_QSR "not signed for"; the rest of the module reads a note's state from these two.
 */
export const newNote = (type: string, user: Row): Row => ({
  SOTH_LX: type,
  SOTH_SOID: '',
  SOTH_SJRQ: '',
  SOTH_QSR: '',
  SOTH_QSIMAGE: '',
  SOTH_CJRID: user.USRID,
  CJSJ: now(),
})

/**
 * Only these columns are taken from what a page sends. Issue date, signature, type and writer
 * aren't among them, so an ordinary save can't change them.
 */
export const headColumns = (head: Row): Row => ({
  ...columns('SOTH_', 'KJDWID BMID CKID SOID TXY TXYID LXR TEL YSFS SHDD BZ', head),
  ...columns('U_SOTH_', 'RWDID THR THRID THRDH', head),
  ...columns('', 'TDRQ JHRQ', head),
})

/** The customer is never sent: it is that of the order or of the task order. */
function customerId(app: Application, { SOID, RWDID }: Row, caller: Caller) {
  // A task order takes precedence if both are sent. With neither, the note has no customer.
  if (RWDID) return documentsOf(app, 'U_GCRWD').findOffered({ ID: RWDID }, caller).U_GCRWD_KHID
  if (!SOID) return ''
  const order = documentsOf(app, 'SO').findOffered({ SOID }, caller)
  // Goods may only be noted for an order in state F, the same state that counts as confirmed
  // elsewhere.
  return order.SO_ZT === 'F' ? order.SO_KHID : refuse('销售订单尚未确认！')
}

const noteLines = (app: Application): Lines => ({
  table: 'SOTHMX',
  parent: 'SOTHMX_THDID',
  save: (line) => lineColumns(app, line),
  show: (line) => shownLine(app, line),
})

/** The notes of all types. */
export const anyNote = (app: Application, menu: Kind['menu']): Kind => ({
  title: '发货单',
  table: 'SOTH',
  key: 'SOTH_THDID',
  id: 'THDID',
  menu,
  company: 'SOTH_KJDWID',
  lines: { SOTHMX: noteLines(app) },
  show: (note) => shownNote(app, note),
})

/**
 * Searches the shown note, because the customer's name and mobile number aren't stored in `SOTH`.
 */
export const byCustomer = (app: Application) =>
  asShown((note) => shownNote(app, note), contains('SOTH_KHID', 'KH_MC', 'KH_MOBILE', 'SOTH_LXR'))

interface NoteType {
  type: string
  title: string
  prefix: string
  process: string
  menu: Kind['menu']
}

/**
 * Builds on the general kind and overrides what is particular to a type. `only` keeps the notes of
 * the other types, which share the table, out of its lists.
 */
export const noteKind = (app: Application, { type, title, prefix, process, menu }: NoteType): Kind => ({
  ...anyNote(app, menu),
  title,
  prefix,
  only: ({ SOTH_LX }) => SOTH_LX === type,
  approval: { process, summary: (note) => `${shownNote(app, note).KH_MC} ${note.SOTH_SHDD}` },
  filters: {
    SWLX: byScope(app, 'SOTH_WFINST'),
    KJDWID: equals('SOTH_KJDWID'),
    CKID: oneOf('SOTH_CKID'),
    BMID: oneOf('SOTH_BMID'),
    KHXX: byCustomer(app),
    CJRQS: from('TDRQ'),
    CJRQE: until('TDRQ'),
    SHDD: contains('SOTH_SHDD'),
    TXY: contains('SOTH_TXY'),
    THR: contains('U_SOTH_THR'),
    YCK: whether(isIssued),
  },
  // Once the goods have left, the stock and the delivered quantities rest on the lines, and a save
  // would put SOTHMX_SFSL back to 0.
  guard: (note) => void (isIssued(note) && refuse(`该${title}已出库，不允许修改！`)),
  defaults({ user }) {
    // The installers' company has no warehouse and no orders: it works for the main one.
    const CKID = warehouseOf(app, user.KJDW)
    // The company follows from the warehouse and not from the user, so that the two always fit
    // together.
    const KJDWID = app.name('CK', 'CK_CKID', CKID, 'CK_KJDWID')
    return {
      KJDWID,
      KJDWJC: companyName(app, KJDWID),
      ...ownDepartment(app, user),
      CKID,
      CKMC: warehouseName(app, CKID),
      THRID: user.USRID,
      THRMC: user.USRNAME,
      THRDH: user.USRMOBIL,
    }
  },
  // A name that can't be found shows that the department or warehouse doesn't exist. The columns
  // of `newNote` are added only where nothing is stored yet; otherwise each edit would replace the
  // writer and the time of creation. The customer is set last, from the order or task order.
  save(head, _, caller, stored) {
    mustBeFilled(head, { KJDWID: '公司' })
    if (!departmentName(app, head.BMID)) refuse('部门不存在！')
    if (!warehouseName(app, head.CKID)) refuse('仓库不存在！')
    return { ...(!stored && newNote(type, caller.user)), ...headColumns(head), SOTH_KHID: customerId(app, head, caller) }
  },
})

/** The other shape of a view: head and lines as replies of their own. */
export const nestedView = ({ SOTHMX, ...head }: Row, member = 'SOTHMX', show = (line: Row) => line) => ({
  SOTH: nested([head]),
  [member]: nested(SOTHMX.map(show)),
})
