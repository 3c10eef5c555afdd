/** Sales orders: heads, priced lines, approval, adjustments and the sales statistics. */
import { day, parse, refuse, type Application, type Caller, type Row } from '../app'
import { contains, equals, from, list, oneOf, until } from '../declare'
import { addMenu } from '../menu'
import { turn } from '../rows'
import { defineProcess, dropProcess, inScope, mustBeAllowed, startProcess } from '../workflow'
import { expand, type PricedMaterial } from './materials'

/**
 * Keeps sales orders as heads in SO and lines in SOMX, joined by the order id, and answers the
 * calls that list, open, save, delete and adjust them. Setup goes parameters, approval process,
 * then seed, which starts a process for each order it makes. Handlers find a head through order,
 * which refuses when nothing matches. The total is summed from the lines whenever it is needed and
 * is not stored in the head. When a process ends, its callback sets the state F or V, and the
 * sales statistics count only F. Amounts are kept as text, so sums pass through number, which
 * turns unreadable values into 0.
 */
const number = (value: unknown) => Number(value) || 0
/**
 * Gives text with two decimals, 1234.5 becoming 1234.50, so a result must go through number again
 * before it is added.
 */
const money = (value: number) => value.toFixed(2)

/** Parameters that come with each order, for the user who asks. */
const orderParameters = ['ZWTU053', 'ZWTU013', 'OQ00000141', 'OQ00000064', 'OQ00000577', 'OQ00000230']

/**
 * Maps the members of a sent head to the columns of SO. Only members listed here are copied on
 * saving, so a new field needs an entry.
 */
const columnOf: Record<string, string> = {
  LLDID: 'U_SO_LLDID', KHDZ: 'U_SO_KHDZ', KHDH: 'U_SO_KHDH', DDRQ: 'DDRQ', XQRQ: 'XQRQ', YJKGRQ: 'YJKGRQ', YJPSRQ: 'YJPSRQ', YWLX: 'U_SO_YWLX',
  PPID: 'SO_PPID', XTXX: 'U_SO_XTXX', CKID: 'SO_CKID', BZ: 'SO_BZ', FDJE: 'U_SO_FDJE', TCFFJE: 'SO_TCFFJE', DKBL: 'SO_DKBL', KGDKBL: 'SO_KGDKBL',
  ZBDQR: 'ZBDQR', ZBJ: 'SO_ZBJ', HTBH: 'SO_HTBH', FKFS: 'SO_FKFS', BBXMBM: 'SO_BBXMBM', LXR: 'SO_LXR', RCJH: 'SO_RCJH', BXKH: 'SO_BXKH',
  YXHD: 'SO_YXHD', TSPSYQ: 'SO_TSPSYQ', SGYQ: 'SO_SGYQ', BZ5: 'SO_BZ5',
} // prettier-ignore

export function orders(app: Application) {
  // These arrays are held for the life of the module and shared by the handlers, so changes must
  // be made in place and never by replacing the array.
  const heads = app.table('SO')
  const lines = app.table('SOMX')
  const linesOf = (id: string) => lines.filter(({ SOMX_SOID }) => SOMX_SOID === id)
  const name = (table: string, key: string, id: unknown, column: string) => app.find(table, key, id)?.[column] ?? ''

  Object.assign(app.parameters, {
    ...{
      ZWTU053: 'Y',
      ZWTU013: 'N',
      'ZWTU013@XSJL': 'Y',
      'ZWTU013@ZJL': 'Y',
      OQ00000141: 'Y',
      OQ00000064: '',
      OQ00000577: 'NN',
      OQ00000521: 'Y',
    },
    ...{
      OQ00000230: 'N',
      'OQ00000230@XSJL': 'Y',
      OQ00000091: 'YN',
      ZWTX107: 'NN',
      OQ00000840: 'N',
      'OQ00000840@ZJL': 'Y',
      OQ00000503: '',
      OQ00000504: '',
    },
    ...{ ZWTU049: 'N', 'ZWTU049@XSJL': 'Y', 'ZWTU049@ZJL': 'Y', OQ00000860: 'N', 'OQ00000860@XSJL': 'Y' },
  })
  // A value for the user's role wins over the general one: ZWTU013 is Y for XSJL and ZJL and N for
  // other roles. An empty text counts as a value; only a missing entry falls through.
  const parameter = (id: string, user: Row) => app.parameters[`${id}@${user.ROLEID}`] ?? app.parameters[id] ?? ''
  const parametersFor = (user: Row, ids = orderParameters) => Object.fromEntries(ids.map((id) => [id, parameter(id, user)]))

  // Must be defined before seed runs, since seed starts processes under this id.
  defineProcess(app, {
    id: 'ZWT_SOSQ',
    name: '销售订单审批',
    view: 'SO/SO_SO/soview',
    steps: [
      { id: '0010', name: '填写订单' },
      { id: '0020', name: '销售经理审批', roles: ['XSJL'] },
      { id: '0030', name: '总经理审批', roles: ['ZJL'] },
    ],
    // Finds the order by its instance and marks it F with today's date, or V when refused. The
    // guard matters because a process is started before its head is in the table, so an end
    // reported that early finds no order.
    ended(instance, approved) {
      const order = heads.find(({ SO_WFINST }) => SO_WFINST === instance)
      if (order) Object.assign(order, approved ? { SO_ZT: 'F', QRRQ: day(), SO_QRR: '王建国' } : { SO_ZT: 'V' })
    },
  })

  // An order without lines gives 0.00.
  const total = (id: string) => money(linesOf(id).reduce((sum, { SOMX_JE }) => sum + number(SOMX_JE), 0))

  /** A head with the names behind its ids. */
  const shown = (order: Row): Row => ({
    ...order,
    SO_ZJE: total(order.SO_SOID),
    KJDW_JC: name('KJDW', 'KJDW_KJDWID', order.SO_KJDWID, 'KJDW_JC'),
    BM_MC: name('BM', 'BM_BMID', order.SO_BMID, 'BM_MC'),
    SO_TXY: name('USERS', 'USRID', order.SO_TXYID, 'USRNAME'),
    U_YWLXWH_MC: name('U_YWLXWH', 'U_YWLXWH_ID', order.U_SO_YWLX, 'U_YWLXWH_MC'),
    U_PPWH_NAME: name('U_PPWH', 'U_PPWH_ID', order.SO_PPID, 'U_PPWH_NAME'),
    U_GCXTFL_NAME: name('U_GCXTFL', 'U_GCXTFL_ID', order.U_SO_XTXX, 'U_GCXTFL_NAME'),
    CK_MC: name('CK', 'CK_CKID', order.SO_CKID, 'CK_MC'),
    U_SCHDSQ_HDMC: name('U_SCHDSQ', 'U_SCHDSQ_HDBM', order.SO_YXHD, 'U_SCHDSQ_HDMC'),
    FJS: app.table('FJ').filter(({ WFINST }) => WFINST === order.SO_WFINST).length,
  })

  /** A line as it is stored; names and stock come from the material. */
  const line = (order: string, number: string, { material }: PricedMaterial, values: Row): Row => ({
    SOMX_SOID: order,
    SOMX_SOXH: number,
    SOMX_WLID: material.WL_WLID,
    SOMX_YFSL: '0',
    SOMX_ZPBZ: 'N',
    SOMX_MDZT: 'N',
    SOMX_ZBQ: material.U_WL_WLZL === '1' ? '24个月' : '12个月',
    SOMX_TC: '',
    SOMX_TCWLID: '',
    ...values,
  })
  // Adds the material's current name, stock and prices to a stored line without changing it. Two
  // pieces are held back from U_SOMX_KMSL and it stops at zero: a stock of 10 shows 8, a stock of
  // 1 shows 0.
  const shownLine = (row: Row) => {
    const material = app.find('WL', 'WL_WLID', row.SOMX_WLID) ?? {}
    const { WL_MC, WL_GG, WL_JLDW, U_WL_WLZL, STOCK, PRICE, LIMIT, COST } = material
    return {
      ...row,
      WL_MC,
      WL_GG,
      WL_JLDW,
      U_WL_WLZL,
      U_SOMX_KMSL: String(Math.max(0, STOCK - 2)),
      SOMX_KYKCSL: String(STOCK),
      SOMX_JGBJG: money(PRICE),
      U_SOMX_XSXJ: money(LIMIT),
      SOMX_YSCB: money(COST),
    }
  }

  /** The order by number, or by its workflow instance alone. */
  const order = ({ SOID, WFINST, BDO }: Row): Row => {
    // The id inside BDO comes before the one beside it, because saving sends the head as BDO.
    const id = BDO?.SOID ?? SOID
    // The instance is tried only when no id was sent, so a wrong id is refused even with a valid
    // WFINST. Number keeps an empty or zero instance from matching anything.
    const found = id ? app.find('SO', 'SO_SOID', id) : Number(WFINST) ? app.find('SO', 'SO_WFINST', WFINST) : undefined
    return found ?? refuse('销售订单不存在！')
  }

  // Passes line along because seed stands outside this function, so seeded and saved lines get the
  // same defaults.
  seed(app, line)

  addMenu(
    app,
    '销售管理',
    { name: '销售订单', url: 'html/SO/SO_SO/solist', icon: 'sales-order.svg' },
    { name: '销量统计', url: 'html/SO/SO_XLTJ/xltjlist', icon: 'sales-stats.svg' },
  )

  app.define({
    SO_SO_RUN: list({
      rows: () => heads,
      filters: {
        SWLX: (row, wanted, { user }) => inScope(app, row.SO_WFINST, wanted, user),
        KHID: contains('SO_KHID'),
        KHXX: contains('U_SO_KHMC', 'U_SO_KHDZ', 'U_SO_KHDH'),
        SOID: contains('SO_SOID'),
        SOLX: equals('SO_LX'),
        SOZT: oneOf('SO_ZT'),
        CJRQS: from('DDRQ'),
        CJRQE: until('DDRQ'),
      },
      show(row, { user }) {
        const amount = number(total(row.SO_SOID))
        // Sums cost price times quantity over the lines; a material that is not found adds 0.
        const cost = linesOf(row.SO_SOID).reduce(
          (sum, { SOMX_WLID, SOMX_XQSL }) => sum + number(app.find('WL', 'WL_WLID', SOMX_WLID)?.COST) * number(SOMX_XQSL),
          0,
        )
        // The same sum at the material's PRICE, as the base for the discount below.
        const listed = linesOf(row.SO_SOID).reduce(
          (sum, { SOMX_WLID, SOMX_XQSL }) => sum + number(app.find('WL', 'WL_WLID', SOMX_WLID)?.PRICE) * number(SOMX_XQSL),
          0,
        )
        // A whole of zero gives 0.00 and avoids a division by zero, as for an order without lines.
        const share = (part: number, whole: number) => (whole ? ((part / whole) * 100).toFixed(2) : '0.00')
        // With an amount of 950, a cost of 600 and a list value of 1000, the margin is 350.00, its
        // share 36.84 and the discount figure 95.00.
        const margin = { JSML: money(amount - cost), JSMLL: share(amount - cost, amount), SJZK: share(amount, listed) }
        return { ...shown(row), SOZT: row.SO_ZT, FJSL: shown(row).FJS, ...parametersFor(user, ['ZWTU049', 'OQ00000860']), ...margin }
      },
    }),
    SO_SO_VIEW(members, { user }) {
      const found = order(members)
      return { ...shown(found), ...parametersFor(user), SOMX: linesOf(found.SO_SOID).map(shownLine) }
    },
    SO_SO_ADD: (_, { user }) => ({
      KJDWID: user.KJDW,
      KJDWJC: name('KJDW', 'KJDW_KJDWID', user.KJDW, 'KJDW_JC'),
      ...parametersFor(user, [...orderParameters, 'OQ00000521']),
    }),
    // A package part brings its own quantity and amount, while SOMX_JG stays the material's PRICE,
    // so the amount need not be price times quantity. Other materials start with 1 piece at PRICE.
    // The rows sit inside an outer array of one element.
    SO_SO_SELWL: ({ WLIDLIST, ISQYTC }) => [
      expand(app, WLIDLIST, ISQYTC === 'Y').map(({ material, package: part }) => ({
        SOMX_WLID: material.WL_WLID,
        WL_MC: material.WL_MC,
        WL_GG: material.WL_GG,
        SOMX_JG: money(material.PRICE),
        SOMX_XQSL: part ? String(part.quantity) : '1',
        SOMX_JE: part ? money(part.amount) : money(material.PRICE),
        SOMX_KMSL: String(Math.max(0, material.STOCK - 2)),
        SOMX_KYKCSL: String(material.STOCK),
        SOMX_JGBJG: money(material.PRICE),
        SOMX_XSXJ: money(material.LIMIT),
        SOMX_YSCB: money(material.COST),
        SOMX_TC: part ? 'Y' : '',
        SOMX_TCWLID: part?.id ?? '',
        ZBQ: material.U_WL_WLZL === '1' ? '24个月' : '12个月',
      })),
    ],
    SO_SO_SAVE(members, { user }) {
      const head: Row = members.BDO ?? refuse('缺少订单内容！')
      // Without SOMX the order has no lines, and an edit then removes the stored ones. Text that
      // parse cannot turn into a value is refused.
      const sent: Row[] = members.SOMX ? (parse(members.SOMX) ?? refuse('订单明细无法识别！')) : []
      // A missing quantity or price becomes NaN and is refused; an empty text becomes 0 and
      // passes.
      if (sent.some(({ XQSL, JG }) => !Number.isFinite(Number(XQSL)) || !Number.isFinite(Number(JG)))) refuse('数量和单价必须是数字！')
      // The intention is needed for edits too, since customer, company, department and seller are
      // copied from it each time and not from the sent head.
      const intention = app.find('U_KHYXDJ', 'U_KHYXDJ_ID', head.LLDID) ?? refuse('意向单不存在！')
      // A member that was not sent becomes an empty text, so an edit must send the whole head or
      // it clears the rest.
      const values = Object.fromEntries(Object.entries(columnOf).map(([member, column]) => [column, String(head[member] ?? '')]))
      const { U_KHYXDJ_KHID, KH_MC, KH_DQ, U_KHYXDJ_KJDWID, U_KHYXDJ_BMID, U_KHYXDJ_TXYID } = intention
      const taken = {
        SO_KHID: U_KHYXDJ_KHID,
        U_SO_KHMC: KH_MC,
        SO_KHDQ: KH_DQ,
        SO_KJDWID: U_KHYXDJ_KJDWID,
        SO_BMID: U_KHYXDJ_BMID,
        SO_TXYID: U_KHYXDJ_TXYID,
      }

      // Any TYPE other than EDIT creates a new order.
      const stored = members.TYPE === 'EDIT' ? order(members) : undefined
      if (stored) {
        // Must come before the assignment, which writes straight into the stored head.
        mustBeAllowed(app, stored.SO_WFINST, user, 'CanEdit')
        Object.assign(stored, values, taken)
      }
      const id = stored?.SO_SOID ?? `XS26${app.next('SO', 4)}`
      if (!stored) {
        // The process starts first because the head has to carry its instance, the link by which
        // approval, rights and attachments find the order.
        const WFINST = startProcess(app, 'ZWT_SOSQ', user, { title: `销售订单 ${id}`, summary: `${KH_MC} ${values.U_SO_KHDZ}` })
        heads.unshift({
          SO_SOID: id,
          SO_LX: 'L',
          SO_ZT: 'I',
          SO_YDKJE: '0.00',
          QRRQ: '',
          SO_QRR: '',
          SO_WFID: 'ZWT_SOSQ',
          SO_WFINST: WFINST,
          ...values,
          ...taken,
        })
      }
      // Saving replaces the order's lines as a whole, so the lines of other orders are set aside
      // here and put back with the new ones.
      const kept = lines.filter(({ SOMX_SOID }) => SOMX_SOID !== id)
      // Builds the new lines before the table is touched. The amount is worked out here and not
      // taken from the caller: 3 at 95.5 gives 286.50.
      const saved = sent.map(({ WLID, XQSL, JG, SOXH, TC, TCWLID, ZPBZ, MDZT, ZBQ }) =>
        line(
          id,
          String(SOXH),
          { material: app.find('WL', 'WL_WLID', WLID) ?? refuse(`物料 ${WLID} 不存在！`) },
          {
            SOMX_XQSL: XQSL,
            SOMX_JG: JG,
            SOMX_JE: money(number(XQSL) * number(JG)),
            SOMX_TC: TC,
            SOMX_TCWLID: TCWLID,
            SOMX_ZPBZ: ZPBZ,
            SOMX_MDZT: MDZT,
            SOMX_ZBQ: ZBQ,
          },
        ),
      )
      // Empties and refills the same array, because linesOf and the table share it.
      lines.splice(0, Infinity, ...kept, ...saved)
      return { SOID: id }
    },
    SO_SO_DEL(members, { user }) {
      const found = order(members)
      // The right is checked before the process is dropped, as the check needs the instance.
      mustBeAllowed(app, found.SO_WFINST, user, 'CanDelete')
      dropProcess(app, found.SO_WFINST)
      heads.splice(heads.indexOf(found), 1)
    },

    SO_PUB_FDJETZ(members) {
      if (!Number.isFinite(Number(members.FDJE))) refuse('佣金必须是数字！')
      order(members).U_SO_FDJE = members.FDJE
    },
    // The sent YJAZRQ is stored as YJKGRQ. The void keeps the changed head out of the reply.
    SO_PUB_YJPSRQTZ: (members) => void Object.assign(order(members), { YJPSRQ: members.YJPSRQ, YJKGRQ: members.YJAZRQ }),
    // Pairs each stored line, which spread changes, with its shown form, which supplies the kind
    // and the material's prices.
    SO_PUB_JEFT: (members) =>
      spread(
        linesOf(order(members).SO_SOID).map((row) => [row, shownLine(row)]),
        members,
      ),
    SO_PUB_SOKCSX: (members) => void order(members),
    SO_SO_UPDATEGQJSJE: (members) => void order(members),

    SO_XLTJ_RUN: list({
      rows({ KJDWID, KSRQ, JSRQ }: Row, { user }: Caller) {
        const companies = app.permitted(KJDWID || 'ZWTU026', user)!
        // Keeps orders in state F of the permitted companies. Both dates are inclusive, and an
        // empty one sets no limit.
        const signed = heads.filter(
          ({ SO_ZT, DDRQ, SO_KJDWID }) =>
            SO_ZT === 'F' && companies.includes(SO_KJDWID) && (!KSRQ || DDRQ >= KSRQ) && (!JSRQ || DDRQ <= JSRQ),
        )
        // Makes one row per seller with signed orders: two orders of 1000 and 2500 give a QDJE of
        // 3500.00. Sellers without any do not appear.
        return [...new Set(signed.map(({ SO_TXYID }) => SO_TXYID))]
          .map((seller) => {
            const sold = signed.filter(({ SO_TXYID }) => SO_TXYID === seller)
            return {
              TXYMC: name('USERS', 'USRID', seller, 'USRNAME'),
              QDJE: money(sold.reduce((sum, { SO_SOID }) => sum + number(total(SO_SOID)), 0)),
            }
          })
          .sort((a, b) => number(b.QDJE) - number(a.QDJE))
      },
      filters: { XSY: contains('TXYMC') },
    }),
  })
}

/** Makes the order's total the quoted amount, by changing the lines of the chosen kinds in proportion to the basis. */
function spread(lines: [stored: Row, shown: Row][], { JE, YJ, WLZL, QZ, QWFS }: Row) {
  // WLZL is a comma list, so 1,3 picks the lines of kinds 1 and 3.
  const chosen = lines.filter(([, { U_WL_WLZL }]) => String(WLZL).split(',').includes(U_WL_WLZL))
  // YJ 1 weighs lines by the material's PRICE, 2 by its cost, and anything else by the line's
  // present unit price.
  const basis = ([stored, shown]: [Row, Row]) =>
    ({ 1: number(shown.SOMX_JGBJG), 2: number(shown.SOMX_YSCB) })[YJ as 1 | 2] ?? number(stored.SOMX_JG)
  const weight = chosen.reduce((sum, entry) => sum + basis(entry) * number(entry[0].SOMX_XQSL), 0)
  const others = lines.filter((entry) => !chosen.includes(entry)).reduce((sum, [{ SOMX_JE }]) => sum + number(SOMX_JE), 0)
  // The lines not chosen keep their amounts, so the chosen ones share the rest: a quote of 1000
  // with 200 elsewhere leaves 800.
  const wanted = number(JE) - others
  // A zero weight would divide by zero, and a negative rest means the other lines already exceed
  // the quote.
  if (!weight || wanted < 0) refuse('报价金额无法分摊到所选物料！')
  // Rounds to cents unless QZ is Y. Then 266.67 becomes 266 with QWFS 2 and 267 otherwise.
  const round = (value: number) => (QZ !== 'Y' ? Number(value.toFixed(2)) : QWFS === '2' ? Math.trunc(value) : Math.round(value))
  for (const entry of chosen) {
    const [stored] = entry
    // With 500 to share and weights of 300 and 100, the lines get 375 and 125.
    const amount = round((wanted * basis(entry) * number(stored.SOMX_XQSL)) / weight)
    // The unit price follows from the rounded amount, with four decimals: 375 for 4 pieces is
    // 93.7500.
    Object.assign(stored, { SOMX_JE: money(amount), SOMX_JG: (amount / number(stored.SOMX_XQSL)).toFixed(4) })
  }
}

function seed(app: Application, line: (order: string, number: string, priced: PricedMaterial, values: Row) => Row) {
  const systems = ['1001', '2001', '30', '4001', '1003']
  const materials = app.table('WL').filter(({ TC, WL_TYBZ }) => TC === 'N' && WL_TYBZ === 'N')
  /** How each seller's orders stand, one after the other: the state, and how often it was submitted. */
  const stands: [state: string, submitted: number][] = [
    ['I', 0],
    ['F', 3],
    ['I', 1],
    ['F', 3],
    ['I', 0],
    ['I', 2],
  ]
  const sold: Record<string, number> = {}
  app
    .table('U_KHYXDJ')
    .slice(4, 50)
    .forEach((intention, index) => {
      const id = `XS26${app.next('SO', 4)}`
      // Counts the orders of each seller from 0, so that every seller walks through stands from
      // its start; the second order is F with 3 submissions.
      const position = (sold[intention.U_KHYXDJ_TXYID] = (sold[intention.U_KHYXDJ_TXYID] ?? -1) + 1)
      const [state, submitted] = turn(stands, position)
      // Gives 2, 3 or 4 lines in turn. Index 4 takes three, at positions 44, 73 and 102.
      const priced = [0, 1, 2, 3].slice(0, 2 + (index % 3)).map((step) => turn(materials, index * 11 + step * 29))
      priced.forEach((material, position) => {
        // Kind 2 gets from 60 to 149, other kinds 1 to 3: index 5 gives 95 or 3.
        const quantity = material.U_WL_WLZL === '2' ? 60 + ((index * 7) % 90) : 1 + (index % 3)
        const price = material.PRICE * 0.95
        app
          .table('SOMX')
          .push(
            line(
              id,
              String(position + 2),
              { material },
              { SOMX_XQSL: quantity.toFixed(3), SOMX_JG: price.toFixed(4), SOMX_JE: money(quantity * price) },
            ),
          )
      })
      // Read back from the lines just pushed, so it must follow them; the paid amount of a signed
      // order is a share of it.
      const total = app
        .table('SOMX')
        .filter(({ SOMX_SOID }) => SOMX_SOID === id)
        .reduce((sum, { SOMX_JE }) => sum + number(SOMX_JE), 0)
      const seller = app.find('USERS', 'USRID', intention.U_KHYXDJ_TXYID)!
      // The dates move back three days per order, in step with the process's daysAgo. Index 2 has
      // DDRQ at -6, XQRQ at 25 and, when signed, QRRQ at -4.
      app.table('SO').push({
        SO_SOID: id,
        SO_LX: 'L',
        SO_ZT: state,
        SO_KHID: intention.U_KHYXDJ_KHID,
        U_SO_KHMC: intention.KH_MC,
        U_SO_KHDZ: intention.U_KHYXDJ_KHDZ,
        U_SO_KHDH: intention.U_KHYXDJ_KHDH,
        SO_KHDQ: intention.KH_DQ,
        SO_KJDWID: intention.U_KHYXDJ_KJDWID,
        SO_BMID: intention.U_KHYXDJ_BMID,
        SO_TXYID: intention.U_KHYXDJ_TXYID,
        U_SO_LLDID: intention.U_KHYXDJ_ID,
        U_SO_YWLX: intention.KH_FL,
        U_SO_XTXX: turn(systems, index),
        SO_PPID: priced[0].U_PPWH_ID,
        SO_CKID: 'SH01',
        DDRQ: day(-index * 3),
        XQRQ: day(31 - index * 3),
        YJPSRQ: day(24 - index * 3),
        YJKGRQ: day(28 - index * 3),
        QRRQ: state === 'F' ? day(2 - index * 3) : '',
        SO_QRR: state === 'F' ? '王建国' : '',
        SO_YDKJE: money(state === 'F' ? total * turn([0.3, 0.5, 1, 0.7], index) : 0),
        U_SO_FDJE: index % 4 ? '' : '500.00',
        SO_DKBL: '30',
        SO_KGDKBL: '60',
        SO_LXR: intention.KH_MC,
        SO_FKFS: '签约30%，开工30%，完工40%',
        SO_BZ: index % 5 ? '' : '客户周末在家，安装前一天电话联系。',
        SO_WFID: 'ZWT_SOSQ',
        SO_WFINST: startProcess(app, 'ZWT_SOSQ', seller, {
          title: `销售订单 ${id}`,
          summary: `${intention.KH_MC} ${intention.U_KHYXDJ_KHDZ}`,
          daysAgo: index * 3,
          submitted,
        }),
      })
    })
}
