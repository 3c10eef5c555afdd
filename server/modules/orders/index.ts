/** Sales orders: heads, priced lines, approval, adjustments and the sales statistics. */
import { day, parse, refuse, type Application, type Caller, type Row } from '../../app'
import { contains, equals, from, list, oneOf, until } from '../../declare'
import { addMenu } from '../../menu'
import { turn } from '../../rows'
import { defineProcess, dropProcess, inScope, mustBeAllowed, startProcess, taskOf } from '../../workflow'
import { expand } from '../materials'
import { companyName, departmentName, userName } from '../organisation'

const number = (value: unknown) => Number(value) || 0
const isNumber = (value: unknown) => !!String(value ?? '').trim() && Number.isFinite(Number(value))
const money = (value: number) => value.toFixed(2)
const warranty = ({ U_WL_WLZL }: Row) => (U_WL_WLZL === '1' ? '24个月' : '12个月')

/** Parameters that come with each order, for the user who asks. */
const orderParameters = ['ZWTU053', 'ZWTU013', 'OQ00000141', 'OQ00000064', 'OQ00000577', 'OQ00000230']

/** The named members as stored columns; most differ only by a prefix. */
const columns = (prefix: string, members: string, sent: Row): Row =>
  Object.fromEntries(members.split(' ').map((member) => [prefix + member, String(sent[member] ?? '')]))
const headColumns = (head: Row) => ({
  ...columns('SO_', 'PPID CKID BZ TCFFJE DKBL KGDKBL ZBJ HTBH FKFS BBXMBM LXR RCJH BXKH YXHD TSPSYQ SGYQ BZ5', head),
  ...columns('U_SO_', 'LLDID KHDZ KHDH YWLX XTXX FDJE', head),
  ...columns('', 'DDRQ XQRQ YJKGRQ YJPSRQ ZBDQR', head),
})
const lineColumns = (line: Row) => ({
  ...columns('SOMX_', 'WLID XQSL JG SOXH TC TCWLID ZPBZ MDZT ZBQ', line),
  SOMX_JE: money(number(line.XQSL) * number(line.JG)),
  SOMX_YFSL: '0',
})

export const needs = ['customers', 'messages']

export default function orders(app: Application) {
  const heads = app.table('SO')
  const lines = app.table('SOMX')
  const linesOf = (id: string) => lines.filter(({ SOMX_SOID }) => SOMX_SOID === id)
  const setLines = (id: string, rows: Row[]) =>
    lines.splice(0, Infinity, ...lines.filter(({ SOMX_SOID }) => SOMX_SOID !== id), ...rows.map((row) => ({ ...row, SOMX_SOID: id })))

  Object.assign(app.parameters, {
    ZWTU053: 'Y',
    ZWTU013: 'N',
    'ZWTU013@XSJL': 'Y',
    'ZWTU013@ZJL': 'Y',
    ZWTU049: 'N',
    'ZWTU049@XSJL': 'Y',
    'ZWTU049@ZJL': 'Y',
    ZWTX107: 'NN',
    OQ00000064: '',
    OQ00000091: 'YN',
    OQ00000141: 'Y',
    OQ00000230: 'N',
    'OQ00000230@XSJL': 'Y',
    OQ00000503: '',
    OQ00000504: '',
    OQ00000521: 'Y',
    OQ00000577: 'NN',
    OQ00000840: 'N',
    'OQ00000840@ZJL': 'Y',
    OQ00000860: 'N',
    'OQ00000860@XSJL': 'Y',
  })
  const parametersFor = (user: Row, ids = orderParameters) => Object.fromEntries(ids.map((id) => [id, app.parameter(id, user)]))

  defineProcess(app, {
    id: 'ZWT_SOSQ',
    name: '销售订单审批',
    view: 'SO/SO_SO/soview',
    steps: [
      { id: '0010', name: '填写订单' },
      { id: '0020', name: '销售经理审批', roles: ['XSJL'] },
      { id: '0030', name: '总经理审批', roles: ['ZJL'] },
    ],
    ended(instance, approved) {
      const order = heads.find(({ SO_WFINST }) => SO_WFINST === instance)
      const handler = taskOf(app, instance).passed.at(-1)!.user
      if (order) Object.assign(order, approved ? { SO_ZT: 'F', QRRQ: day(), SO_QRR: userName(app, handler) } : { SO_ZT: 'V' })
    },
  })

  const total = (id: string) => money(linesOf(id).reduce((sum, { SOMX_JE }) => sum + number(SOMX_JE), 0))
  /** What an order's materials are worth by one of their prices. */
  const worth = (id: string, price: 'COST' | 'PRICE') =>
    linesOf(id).reduce((sum, { SOMX_WLID, SOMX_XQSL }) => sum + number(app.name('WL', 'WL_WLID', SOMX_WLID, price)) * number(SOMX_XQSL), 0)

  /** A head with the names behind its ids. */
  const shown = (order: Row): Row => ({
    ...order,
    SO_ZJE: total(order.SO_SOID),
    KJDW_JC: companyName(app, order.SO_KJDWID),
    BM_MC: departmentName(app, order.SO_BMID),
    SO_TXY: userName(app, order.SO_TXYID),
    U_YWLXWH_MC: app.name('U_YWLXWH', 'U_YWLXWH_ID', order.U_SO_YWLX, 'U_YWLXWH_MC'),
    U_PPWH_NAME: app.name('U_PPWH', 'U_PPWH_ID', order.SO_PPID, 'U_PPWH_NAME'),
    U_GCXTFL_NAME: app.name('U_GCXTFL', 'U_GCXTFL_ID', order.U_SO_XTXX, 'U_GCXTFL_NAME'),
    CK_MC: app.name('CK', 'CK_CKID', order.SO_CKID, 'CK_MC'),
    U_SCHDSQ_HDMC: app.name('U_SCHDSQ', 'U_SCHDSQ_HDBM', order.SO_YXHD, 'U_SCHDSQ_HDMC'),
    FJS: app.table('FJ').filter(({ WFINST }) => WFINST === order.SO_WFINST).length,
  })

  /** Names, stock and prices of a line's material, as they are now. */
  const figures = ({ WL_MC, WL_GG, STOCK, PRICE, COST }: Row) => ({
    WL_MC,
    WL_GG,
    SOMX_KYKCSL: String(STOCK),
    SOMX_JGBJG: money(PRICE),
    SOMX_YSCB: money(COST),
  })
  const sellable = ({ STOCK }: Row) => String(Math.max(0, STOCK - 2))
  const shownLine = (line: Row): Row => {
    const material = app.find('WL', 'WL_WLID', line.SOMX_WLID)!
    const { WL_JLDW, U_WL_WLZL, LIMIT } = material
    return { ...line, ...figures(material), WL_JLDW, U_WL_WLZL, U_SOMX_KMSL: sellable(material), U_SOMX_XSXJ: money(LIMIT) }
  }

  /** The order by number, or by its workflow instance alone. */
  const order = ({ SOID, WFINST, BDO }: Row): Row => {
    const id = BDO?.SOID ?? SOID
    const found = id ? app.find('SO', 'SO_SOID', id) : Number(WFINST) ? app.find('SO', 'SO_WFINST', WFINST) : undefined
    return found ?? refuse('销售订单不存在！')
  }

  seed(app)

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
        const [amount, cost, listed] = [number(total(row.SO_SOID)), worth(row.SO_SOID, 'COST'), worth(row.SO_SOID, 'PRICE')]
        const share = (part: number, whole: number) => (whole ? ((part / whole) * 100).toFixed(2) : '0.00')
        const margin = { JSML: money(amount - cost), JSMLL: share(amount - cost, amount), SJZK: share(amount, listed) }
        const head = shown(row)
        return { ...head, SOZT: row.SO_ZT, FJSL: head.FJS, ...parametersFor(user, ['ZWTU049', 'OQ00000860']), ...margin }
      },
    }),
    SO_SO_VIEW(members, { user }) {
      const found = order(members)
      return { ...shown(found), ...parametersFor(user), SOMX: linesOf(found.SO_SOID).map(shownLine) }
    },
    SO_SO_ADD: (_, { user }) => ({
      KJDWID: user.KJDW,
      KJDWJC: companyName(app, user.KJDW),
      ...parametersFor(user, [...orderParameters, 'OQ00000521']),
    }),
    SO_SO_SELWL: ({ WLIDLIST, ISQYTC }) => [
      expand(app, WLIDLIST, ISQYTC === 'Y').map(({ material, package: part }) => ({
        ...figures(material),
        SOMX_WLID: material.WL_WLID,
        SOMX_JG: money(material.PRICE),
        SOMX_XQSL: String(part?.quantity ?? 1),
        SOMX_JE: money(part?.amount ?? material.PRICE),
        SOMX_KMSL: sellable(material),
        SOMX_XSXJ: money(material.LIMIT),
        SOMX_TC: part ? 'Y' : '',
        SOMX_TCWLID: part?.id ?? '',
        ZBQ: warranty(material),
      })),
    ],
    SO_SO_SAVE(members, { user }) {
      // Everything that can be refused comes before the first change.
      const head: Row = members.BDO ?? refuse('缺少订单内容！')
      const sent: Row[] = members.SOMX ? (parse(members.SOMX) ?? refuse('订单明细无法识别！')) : []
      if (!sent.every(({ XQSL, JG }) => isNumber(XQSL) && isNumber(JG))) refuse('数量和单价必须是数字！')
      for (const { WLID } of sent) if (!app.find('WL', 'WL_WLID', WLID)) refuse(`物料 ${WLID} 不存在！`)
      const intention = app.find('U_KHYXDJ', 'U_KHYXDJ_ID', head.LLDID) ?? refuse('意向单不存在！')
      const stored = members.TYPE === 'EDIT' ? order(members) : undefined
      if (stored) mustBeAllowed(app, stored.SO_WFINST, user, 'CanEdit')

      const values = {
        ...headColumns(head),
        SO_KHID: intention.U_KHYXDJ_KHID,
        U_SO_KHMC: intention.KH_MC,
        SO_KHDQ: intention.KH_DQ,
        SO_KJDWID: intention.U_KHYXDJ_KJDWID,
        SO_BMID: intention.U_KHYXDJ_BMID,
        SO_TXYID: intention.U_KHYXDJ_TXYID,
      }
      const id = stored?.SO_SOID ?? `XS26${app.next('SO', 4)}`
      setLines(id, sent.map(lineColumns))
      if (stored) return void Object.assign(stored, values)
      heads.unshift({
        ...values,
        SO_SOID: id,
        SO_LX: 'L',
        SO_ZT: 'I',
        SO_YDKJE: '0.00',
        QRRQ: '',
        SO_QRR: '',
        SO_WFID: 'ZWT_SOSQ',
        SO_WFINST: startProcess(app, 'ZWT_SOSQ', user, { title: `销售订单 ${id}`, summary: `${intention.KH_MC} ${head.KHDZ}` }),
      })
    },
    SO_SO_DEL(members, { user }) {
      const found = order(members)
      mustBeAllowed(app, found.SO_WFINST, user, 'CanDelete')
      dropProcess(app, found.SO_WFINST)
      setLines(found.SO_SOID, [])
      heads.splice(heads.indexOf(found), 1)
    },

    SO_PUB_FDJETZ(members, { user }) {
      const found = order(members)
      if (found.SO_ZT === 'F' && app.parameter('OQ00000230', user) !== 'Y') refuse('当前订单已签订')
      if (!isNumber(members.FDJE)) refuse('佣金必须是数字！')
      found.U_SO_FDJE = members.FDJE
    },
    SO_PUB_YJPSRQTZ: (members) => void Object.assign(order(members), { YJPSRQ: members.YJPSRQ, YJKGRQ: members.YJAZRQ }),
    SO_PUB_JEFT: (members) =>
      spread(
        linesOf(order(members).SO_SOID).map((row) => [row, shownLine(row)]),
        members,
      ),
    SO_PUB_SOKCSX: (members) => void order(members),
    SO_SO_UPDATEGQJSJE: (members) => void order(members),

    SO_XLTJ_RUN: list({
      rows({ KJDWID, KSRQ, JSRQ }: Row, { user }: Caller) {
        const companies = app.permitted('ZWTU026', user)!.filter((id) => !KJDWID || id === KJDWID)
        const signed = heads.filter(
          ({ SO_ZT, DDRQ, SO_KJDWID }) =>
            SO_ZT === 'F' && companies.includes(SO_KJDWID) && (!KSRQ || DDRQ >= KSRQ) && (!JSRQ || DDRQ <= JSRQ),
        )
        return [...new Set(signed.map(({ SO_TXYID }) => SO_TXYID))]
          .map((seller) => {
            const sold = signed.filter(({ SO_TXYID }) => SO_TXYID === seller)
            return {
              TXYMC: userName(app, seller),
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
  if (!isNumber(JE)) refuse('报价金额必须是数字！')
  const chosen = lines.filter(([, { U_WL_WLZL }]) => String(WLZL).split(',').includes(U_WL_WLZL))
  const others = lines.filter((line) => !chosen.includes(line)).reduce((sum, [{ SOMX_JE }]) => sum + number(SOMX_JE), 0)
  const basis = ([stored, { SOMX_JGBJG, SOMX_YSCB }]: [Row, Row]) =>
    number(stored.SOMX_XQSL) * number(YJ === '1' ? SOMX_JGBJG : YJ === '2' ? SOMX_YSCB : stored.SOMX_JG)
  const round = (value: number) =>
    QZ !== 'Y' ? Number(value.toFixed(2)) : QWFS === '2' ? Math.trunc(Number(value.toFixed(4))) : Math.round(value)

  let amount = number(JE) - others
  let weight = chosen.reduce((sum, line) => sum + basis(line), 0)
  if (!weight || amount < 0) refuse('报价金额无法分摊到所选物料！')
  for (const line of chosen.filter(basis)) {
    const [stored] = line
    // Each line takes its share of what is left, so that no cent is lost to rounding.
    const share = round((amount * basis(line)) / weight)
    amount -= share
    weight -= basis(line)
    Object.assign(stored, { SOMX_JE: money(share), SOMX_JG: (share / number(stored.SOMX_XQSL)).toFixed(4) })
  }
}

/** An order for most of the demo world's intentions. */
function seed(app: Application) {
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
  for (const [index, intention] of app.table('U_KHYXDJ').slice(4, 50).entries()) {
    const id = `XS26${app.next('SO', 4)}`
    const seller = app.find('USERS', 'USRID', intention.U_KHYXDJ_TXYID)!
    sold[seller.USRID] = (sold[seller.USRID] ?? -1) + 1
    const [state, submitted] = turn(stands, sold[seller.USRID])

    const chosen = [0, 1, 2, 3].slice(0, 2 + (index % 3)).map((step) => turn(materials, index * 11 + step * 29))
    const lines = chosen.map((material, position) => {
      const quantity = material.U_WL_WLZL === '2' ? 60 + ((index * 7) % 90) : 1 + (index % 3)
      const line = { WLID: material.WL_WLID, SOXH: position + 2, XQSL: quantity.toFixed(3), JG: (material.PRICE * 0.95).toFixed(4) }
      return { SOMX_SOID: id, ...lineColumns({ ...line, ZPBZ: 'N', MDZT: 'N', ZBQ: warranty(material) }) }
    })
    app.table('SOMX').push(...lines)
    const total = lines.reduce((sum, { SOMX_JE }) => sum + number(SOMX_JE), 0)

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
      SO_TXYID: seller.USRID,
      U_SO_LLDID: intention.U_KHYXDJ_ID,
      U_SO_YWLX: intention.KH_FL,
      U_SO_XTXX: turn(systems, index),
      SO_PPID: chosen[0].U_PPWH_ID,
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
  }
}
