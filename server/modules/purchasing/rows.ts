/** The demo world's purchasing: requests, orders to receive, and a waiting task for every kind of document. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { supplierName } from '../../names'
import { rowsFrom, turn } from '../../rows'
import { columns, money, sum } from '../../values'
import { end } from '../../workflow'
import { materialOf } from '../materials'
import { linesOf as soldLines } from '../orders/order'
import type { defineApprovals } from './approvals'
import { orderLines, shownOrder, type defineOrders } from './orders'
import { lineColumns } from './requests'
import { requestable } from './sources'

/** Supplier | materials with their quantities | remark */
const baskets = rowsFrom(
  'GYSID goods BZ',
  `
G001|BG.HN02:2 WK.BET01:1|门店样机及常备库存补货
G002|WJ.ST02:2 FG.ST02:3|外机与附件箱分开包装，均需扫码
G004|PE.HN01:600 FS.QQ02:4|供暖季辅材备货
G007|JS.HC01:2 RS.BC01:1|
G015|XF.QQ02:3 FG.ST01:2|到货前一天通知仓库`,
)
/**
 * Splits "BG.HN02:2 WK.BET01:1" into two materials with the counts 2 and 1, and keeps all columns
 * of each material beside its count.
 */
const goodsOf = (app: Application, { goods }: Row): Row[] =>
  goods.split(' ').map((part: string) => ({ ...materialOf(app, part.split(':')[0]), count: Number(part.split(':')[1]) }))
/**
 * The keys carry no prefix, so the same site can be written into requests as `DLXQCG_` columns and
 * into orders as `PO_` columns.
 */
const site = { BBXMBM: 'BB260018', BBXMMC: '云锦天地公寓暖通工程', BBXMDZ: '上海市徐汇区云锦路 600 号' }
const client = '上海云锦置业有限公司'

export function seedRequests(app: Application, requests: Documents) {
  app.seed('DLXQCG')
  app.seed('DLXQCGMX')
  // Orders that are due later are left to be requested.
  const sales = app
    .table('SO')
    .filter((order) => order.SO_ZT === 'F' && order.SO_LX === 'L' && order.SO_KJDWID === '01' && order.XQRQ < day())
  // Offers only sold lines that still have something to request. `SOXH` is made text because
  // `lineColumns` looks the sold line up by strict comparison and would refuse a number.
  const soldOf = ({ SO_SOID, SO_KHID }: Row) =>
    soldLines(app, SO_SOID)
      .filter((sold) => requestable(app, sold))
      .map((sold) => ({ WLID: sold.SOMX_WLID, XQSL: sold.SOMX_XQSL, SOID: SO_SOID, SOXH: String(sold.SOMX_SOXH), KHIDZD: SO_KHID }))

  // Makes fourteen requests, from 13 days ago to today.
  for (let age = 13; age >= 0; age--) {
    const writer = app.user(age === 2 ? 'LINF' : turn(['STORE', 'MANAGER', 'STORE', 'LINF'], age))
    // Ages 0 to 2 are still being written, 3 to 5 wait for approval, and 6 and older are finished,
    // which gives 3, 3 and 8 requests.
    const step = age < 3 ? '0010' : age < 6 ? '0020' : end
    // Ages 11, 8, 5 and 2 each take a sales order off the list, so none is requested twice. When
    // the list runs out, the request falls back to its basket. `sales` is a filtered copy, so the
    // `SO` table keeps its orders.
    const sale = age % 3 === 2 ? sales.shift() : undefined
    const basket = turn(baskets, age)
    const lines = sale
      ? soldOf(sale)
      : goodsOf(app, basket).map(({ WL_WLID, COST, count }) => ({ WLID: WL_WLID, XQSL: count, JG: COST, JE: COST * count }))
    // Every date counts from the age: a request 4 days old was written at `day(-4)`, is wanted at
    // `day(3)` and is due at `day(6)`, 17:00. Odd ages have no due time. The project site goes
    // only on requests that `LINF` writes without a sales order. The approval date is a day after
    // writing, which stays in the past because finished requests are at least 6 days old.
    const head = {
      ...{ KJDWID: '01', SQBMID: sale?.SO_BMID ?? writer.BM, SQR: writer.USRNAME, SQRQ: day(-age), XQRQ: day(7 - age) },
      ...{ TDDQR: age % 2 ? '' : `${day(10 - age)} 17:00`, ...(writer.USRID === 'LINF' && !sale && site) },
      ...(sale ? { LY: 'X', BZ: `按销售订单开，订单号:${sale.SO_SOID}` } : { LY: 'Z', BZ: basket.BZ }),
      ...(step === end && { PZR: '王建国', PZRQ: day(1 - age) }),
    }
    // Lines are numbered from 2, and go through the check that a real save uses.
    const DLXQCGMX = lines.map((line, place) => lineColumns(app, { ...line, XH: place + 2 }))
    requests.create(columns('DLXQCG_', Object.keys(head).join(' '), head), writer, { lines: { DLXQCGMX }, daysAgo: age, step })
  }
}

export function seedOrders(app: Application, kinds: ReturnType<typeof defineOrders>) {
  app.seed('PO')
  app.seed('POMX')
  const buyer = app.user('WUB')
  // The demo needs at least one confirmed sales order of company 01; `add` reads its number
  // without a check.
  const sale = app.table('SO').find(({ SO_ZT, SO_KJDWID }) => SO_ZT === 'F' && SO_KJDWID === '01')!

  // Creates one order of the given kind. `own` is spread over the head last, so it can replace any
  // default there, and its `PO_DXCG` also decides whether the lines name a sales order.
  function add(kind: keyof typeof kinds, basket: Row, age: number, step: string, own: Row = {}) {
    // Finds an approved request that was filled from the same basket, recognised by its remark.
    // Only orders 3 to 7 days old are linked to it, so the demo has lines with and without a
    // request.
    const request = app.table('DLXQCG').find(({ DLXQCG_PZR, DLXQCG_BZ }) => DLXQCG_PZR && DLXQCG_BZ === basket.BZ)
    const lines = goodsOf(app, basket).map(({ WL_WLID, WL_JLDW, COST, count }, place) => ({
      ...{ POMX_POXH: String(place + 1), POMX_WLID: WL_WLID, POMX_JLDW: WL_JLDW, POMX_XQSL: String(count), POMX_RKSL: '0' },
      ...{ POMX_YBHSJG: money(COST), POMX_YBHSJE: money(COST * count), POMX_ZZSL: '13', POMX_YJJG: '0.00', POMX_YJJE: '0.00' },
      ...{ POMX_SQID: age > 2 && age < 8 ? request?.DLXQCG_ID : '', POMX_DXCG: own.PO_DXCG, POMX_TC: 'N' },
      ...(own.PO_DXCG && { POMX_SOID: sale.SO_SOID, XSLX_LXMC: '零售' }),
      ...(WL_WLID.startsWith('FG') && { POMX_FKC: '1200', POMX_FKK: '150', POMX_FKDJ: '380.00', POMX_FKYS: '哑光白', POMX_BZ: '含出风口' }),
    }))
    // A finished order counts as 30% paid: with lines worth 1000 it has 300 paid, and `pay` later
    // asks for the other 700. Orders still waiting have nothing paid.
    const head = {
      ...{ PO_KJDWID: '01', PO_BMID: buyer.BM, PO_CGY: buyer.USRNAME, PO_CKID: 'SH01', PO_GYSID: basket.GYSID, PO_BZ: basket.BZ },
      ...{ PORQ: day(-age), XQRQ: day(6 - age), PO_GFDH: `${basket.GYSID}-${8800 + age}`, U_PO_ZFBZ: 'N', PO_GLJY: 'N', PO_DXCG: 'N' },
      PO_YFKJE: money(step === end ? sum(lines, 'POMX_YBHSJE') * 0.3 : 0),
    }
    // Reads the name of the line member from the kind itself, so `add` works for `CGDDMX` and
    // `XMCGDDMX` alike. It relies on each kind having a single member.
    const [member] = Object.keys(kinds[kind].kind.lines!)
    return kinds[kind].create({ ...head, ...own }, buyer, { lines: { [member]: lines }, daysAgo: age, step })
  }
  const project = {
    ...columns('PO_', 'BBXMBM BBXMMC BBXMDZ', site),
    ...{ KH_MC: client, GCXM_XMMC: site.BBXMMC, U_PO_ZFBZ: 'Y', PO_XMZFWSH: 'Y' },
    ...{ PO_XMYDKJE: '186000.00', PO_XMYFKJE: '214500.00', XMDZJE: '28500.00', PO_XMZSBCB: '468000.00' },
  }

  // Goes through the five baskets twice, which gives ten finished orders aged 12 down to 3 days.
  const approved = [...baskets, ...baskets].map((basket, place) => add('ordinary', basket, 12 - place, end))
  const forProject = add('client', baskets[1], 3, end, { ...project, PO_XMZFWSH: 'N' })
  add('ordinary', baskets[1], 2, '0030', { PO_DXCG: 'Y' })
  add('project', baskets[4], 2, '0030', project)
  add('client', baskets[0], 1, '0030', project)
  // Places 0 and 5 come from the same basket and so have the same supplier. They must, because
  // `pay` makes one payment out to the supplier of its first order.
  return { ordinary: [approved[0], approved[5]], forProject }
}

export function seedApprovals(app: Application, kinds: ReturnType<typeof defineApprovals>, orders: ReturnType<typeof seedOrders>) {
  // Every document here is two days old and written by the same user. Unless told otherwise it
  // waits at the last step, so there is a task to open.
  const add = (kind: keyof typeof kinds, head: Row, lines: Record<string, Row[]>, step = '0030') =>
    kinds[kind].create({ KJDW_JC: '上海暖通', ...head }, app.user('WUB'), { lines, daysAgo: 2, step })
  // Puts the prefix before every key: `prefixed('HTXX', { HTJE })` gives `HTXX_HTJE`.
  const prefixed = (prefix: string, row: Row) => columns(`${prefix}_`, Object.keys(row).join(' '), row)

  // The shares must add up to 1, or the instalments won't match the contract amount.
  const stages = rowsFrom(
    'SFKJD_JDMC share days SM',
    '预付款|0.3|3|合同签订后支付\n进度款|0.65|30|到场并验收合格后支付\n质保金|0.05|395|质保期满后支付',
  )
  // Splits a total by the stages: 86,000 becomes 25,800, 55,900 and 4,300, payable in 3, 30 and
  // 395 days. The two contracts name their amount and date columns differently, so the names are
  // passed in.
  const plan = (total: number, prefix: string, amount: string, date: string) =>
    stages.map(({ SFKJD_JDMC, share, days, SM }) => ({
      SFKJD_JDMC,
      ...prefixed(prefix, { [amount]: money(total * share), [date]: day(Number(days)), SM }),
    }))
  const parties = (supplier: string) => ({
    GYS_MC: supplierName(app, supplier),
    KH_MC: client,
    GCXM_XMMC: site.BBXMMC,
    CGFKLX_FKLXMC: '银行转账',
  })
  const terms = {
    ...{ HTXZ: '新签', HTLX: '固定总价', YYBZ: 'Y', YYLX: '合同专用章', QTSX: '未尽事宜，双方另行签订补充协议。' },
    WYTK: '1. 乙方按甲方书面通知的进度履约。\n2. 每逾期一天，按合同金额的千分之三支付违约金。\n3. 验收不合格的，乙方七日内无偿整改。',
  }

  // `ZBJ` equals the last stage of the plan, 5% of 86,000. Change it together with the contract
  // amount.
  const crew = { ZZ: '机电安装三级', SGFZRXX: '周建军 13801230041', JLXX: '许文 13801230042', ZBJ: '4300.00', ZBQ: '12' }
  add(
    'installationContracts',
    {
      ...{ ...parties('G012'), ANHT_SGDLX: '外包施工队', FPFL_MC: '增值税专用发票' },
      ...prefixed('AZHT', { ...terms, ...crew, HTJE: '86000.00', XMAZZJE: '132000.00', AZYSCB: '140000.00' }),
    },
    { AZFKJH: plan(86_000, 'AZFKJH', 'AZJE', 'YJFKRQ') },
  )

  const HTXXMX = goodsOf(app, { goods: 'WJ.ST03:6 FG.ST02:24' }).map(({ WL_WLID, COST, count }) =>
    prefixed('HTXXMX', { WLID: WL_WLID, XQSL: count, JG: money(COST), JE: money(COST * count) }),
  )
  // Contract amount and payment plan both start from the sum of the lines, so the three agree.
  const total = sum(HTXXMX, 'HTXXMX_JE')
  add(
    'purchaseContracts',
    {
      ...parties('G002'),
      ...prefixed('HTXX', { ...terms, HTJE: money(total), XMCGZJE: '392000.00', SBYSCB: '468000.00', CBLX: '仅供货' }),
    },
    { HTXXMX, HTFKJH: plan(total, 'HTFKJH', 'FKJE', 'FKRQ') },
  )

  // Pays what is still open on each order, total less paid, and asks for the sum of these. Payee
  // and bank account come from the first order only, so `paid` mustn't be empty or mix suppliers.
  // Project columns are copied from the order and stay unfilled for an ordinary one.
  function pay(kind: keyof typeof kinds, paid: Row[], step: string) {
    const FYDJMX = paid.map((order) => {
      const rest = money(shownOrder(app, order).PO_ZJE - order.PO_YFKJE)
      return {
        ...prefixed('FYDJMX', { POID: order.PO_POID, FKJE: rest, BBFKJE: rest, YFCJJE: '0.00', SSFLJE: '0.00' }),
        ...columns('', 'KHMC=KH_MC XMMC=GCXM_XMMC KHDZ=PO_BBXMDZ PO_XMYDKJE PO_XMYFKJE XMDZJE PO_XMZSBCB U_PO_ZFBZ PO_XMZFWSH', order),
        DFKJE: rest,
      }
    })
    const { GYS_MC, GYS_YH, GYS_YHZH } = app.find('GYS', 'GYS_GYSID', paid[0].PO_GYSID)!
    const head = prefixed('FYDJ', {
      KSMC: GYS_MC,
      KHYH: GYS_YH,
      YHZH: GYS_YHZH,
      SQJE: money(sum(FYDJMX, 'DFKJE')),
      BZ: '发票已收，支付尾款。',
    })
    add(kind, { ...head, ZFRQ: day(-2), CGFKLX_FKLXMC: '银行转账', FKYHZH: '1001 2662 0930 0018' }, { FYDJMX }, step)
  }
  pay('payments', orders.ordinary, '0030')
  // Waits one step earlier than the other payments, so the role `CW` has a payment to deal with
  // too.
  pay('payments', [app.find('PO', 'PO_GYSID', 'G007')!], '0020')
  pay('projectPayments', [orders.forProject], '0030')

  const { GYS_MC, CK_MC, PO_GFDH } = shownOrder(app, orders.ordinary[0])
  // One piece of every line goes back, which is why the amount of the returned line can be taken
  // from the unit price `POMX_YBHSJG`.
  const CGSHMX = orderLines(app, orders.ordinary[0]).map((line) => ({
    ...columns('CGSHMX_', 'WLID=POMX_WLID JLDW=POMX_JLDW YBHSJE=POMX_YBHSJG ZZSL=POMX_ZZSL', line),
    ...{ CGSHMX_YSSL: '1', CGSHMX_BZ: '外壳变形' },
  }))
  add('returns', { GYS_MC, CK_MC, SHRQ: day(-2), CGSH_GFDH: PO_GFDH, CGSH_BZ: '运输途中受损，供应商已同意退货。' }, { CGSHMX })
}
