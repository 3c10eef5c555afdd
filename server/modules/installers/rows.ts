/** Tasks of the two client editions. Those of the standard forms are the task orders' own. */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import { kindsOf, type Documents } from '../../declare'
import { demoPhotos } from '../../photos'
import { demoPicture } from '../../pictures'
import { rowsFrom, turn } from '../../rows'
import { columns, yesNo } from '../../values'
import { end } from '../../workflow'
import { addDrawing } from '../intentions/drawings'
import { contractColumns, headColumns, sourceColumns } from '../taskOrders/heads'
import { addPart, isLineForm, referrerOf } from '../taskOrders/order'
import { buildHeadSite, type Stage } from '../taskOrders/sites'
import { groupsOf } from './access'
import { setParts } from './cartridgeEdition'
import { inContractEdition } from './contractEdition'

const parameters = {
  OQ00000248: 'Y',
  OQ00000253: 'N',
  'OQ00000253@ZJL': 'Y',
  OQ00000348: 'Y',
  OQ00000402: 'N',
  'OQ00000402@ZJL': 'Y',
  OQ00000451: 'N',
  OQ00000682: 'Y',
  OQ00000855: 'Y',
}

/**
 * The columns are named in the first `addRows` call of `seed`. Only 0101 fills the last one,
 * `RWLXSX`, and that task type is the one the tests use as a briefing.
 */
const taskTypes = `
01|ROOT|N|净水服务|0|工程|
0101|01|Y|预埋交底|12|工程|交底
0104|01|Y|净水机安装|12|工程|
0105|01|Y|滤芯更换|4|工程|`

/** Source | task type | stage | what is to be done */
const contractTasks = `
B|0101|dispatched|与装修方交底，确认管线走向
B|1001|dispatched|地暖盘管铺设，打压测试
K|2001|dispatched|壁挂炉显示 E1，点火后随即熄灭
K|2002|dispatched|空调制热慢，清洗滤网并检测压力`

/** Kind | task type | stage | stage of its photos | what the customer asks for */
const cartridgeTasks = `
X|0104|done|安装|中央净水机装在设备阳台，需做排水
W|0105|done|调试|出水变小，上门检查
X|0101|working|交底|水电进场，需要现场交底预留点位
X|0104|working|安装|橱柜已装好，安装净水机和软水机
B|0105|working|调试|更换进水球阀和连接管
W|0105|dispatched||软水机不再生，盐位不降
B|0105|dispatched||一年保养，更换配件
X|0104|dispatched||新房安装中央净水机，业主周末在家`

/**
 * The order of the blocks matters. Contract tasks come first, then the notes for accepted contract
 * orders, then the office notes for every order that is not of the line form. The cartridge tasks
 * are added last, so they receive none of those notes and bring their own through `visitColumns`.
 */
export function seed(app: Application, partsOrders: Documents) {
  app.setParameters(parameters)
  app.addRows('U_RWLX', rowsFrom('U_RWLX_ID U_RWLX_FID U_RWLX_MJBZ U_RWLX_NAME U_RWLX_YCFWSJ RWLXFL RWLXSX', taskTypes))
  app.addRows('U_TZFL', rowsFrom('U_TZFL_ID U_TZFL_NAME U_TZFL_TYBZ', '000006|交底图|N\n000007|竣工图|N'))
  app.seed('SKEWMPZ', [{ SKEWMPZ_KJDWID: '01', SKEWMPZ_TPLJ: demoPhotos(app, 'SKEWM', ['paymentCode']) }])

  const writer = app.user('BOSS')
  // The company column is built from the table name, so this works for tables that follow that
  // pattern, such as `KH_KJDWID` and `VFHT_KJDWID`.
  const ofCompany = (table: string) => app.table(table).filter((row) => row[`${table}_KJDWID`] === '01')
  const customers = ofCompany('KH').filter(({ KH_KHLX }) => KH_KHLX === 'L')

  // Creates one finished-approval order through the form that belongs to `process`, then lets
  // `buildHeadSite` bring it to the given stage. `more` is spread after the computed columns and
  // wins over them.
  function add(process: string, head: Row, more: Row, stage: Stage, index: number) {
    // Stages missing from the map, such as `dispatched`, count as one day old.
    const daysAgo = { done: 26, working: 8 }[stage as string] ?? 1
    // For a `done` task the visit starts 24 days ago for an even index or 23 for an odd one, and
    // ends 23 days ago. For a `dispatched` task it starts in one or two days and ends in two, so
    // the start never passes the end.
    const dates = { KJDWID: '01', FWRQ: day(2 - daysAgo + (index % 2)), FWRQE: day(3 - daysAgo) }
    const values = headColumns(app, { ...dates, ...head }, writer, undefined, process === 'CC_VFGCD' ? contractColumns : sourceColumns)
    // The form is found by its approval process, among the kinds that have `only` set. If none
    // matches, the next line fails.
    const form = kindsOf(app).find(({ kind }) => kind.only && kind.approval?.process === process)!
    const order = form.create({ ...values, ...more, U_GCRWD_CJRQ: timeAgo(daysAgo, '08:40') }, writer, { daysAgo, step: end })
    buildHeadSite(app, order, stage, index % 3)
    return order
  }

  const contracts = ofCompany('VFHT').filter(({ VFHT_ZT }) => VFHT_ZT === 'F')
  for (const [index, { stage, ...task }] of rowsFrom('YWLX RWLX stage FWNR', contractTasks).entries()) {
    // Contracts are taken from the end: the first task gets the last contract, the second the one
    // before it. Each of the four tasks takes one, even the two `K` tasks that use nothing but its
    // `DDRYID`, so four approved contracts of company 01 are needed.
    const { VFHT_ID, VFHT_XTXX, VFHT_DDRYID } = contracts.at(-1 - index)!
    const head = { ...task, DDRYID: VFHT_DDRYID, FWSJ: turn(['A', 'B'], index) }
    // A `B` task is sourced from the contract, a `K` task directly from a customer. As the index
    // runs on over both, the `K` tasks get the third and fourth customer.
    if (task.YWLX === 'B') add('CC_VFGCD', { ...head, BJLLID: VFHT_ID, XTMC: VFHT_XTXX, RWLY: '01' }, {}, stage, index)
    else
      add(
        'DC_GCD',
        { ...head, BJLLID: customers[index].KH_KHID, XTMC: turn(['1003', '2001'], index), RWLY: '02' },
        { U_GCRWD_TYPE: 'W', U_GCRWD_SFGB: 'Y' },
        stage,
        index,
      )
  }
  // The last contract belongs to the first contract task, the 0101 one, so this files the briefing
  // drawing with that task's customer. It fails if that customer has no intention.
  const briefed = app.find('U_KHYXDJ', 'U_KHYXDJ_KHID', contracts.at(-1)!.VFHT_KHID)!
  addDrawing(app, briefed.U_KHYXDJ_ID, '交底图.png', demoPicture('floorPlan', 3), { U_KHTZ_TZFL: '000006', U_KHTZ_SM: '管线走向' })

  // Read from the whole table, so accepted orders stored before this seeding get their notes as
  // well.
  const accepted = app.table('U_GCRWD').filter((order) => inContractEdition(order) && order.U_GCRWD_JDBZ === 'Y')
  for (const [index, order] of accepted.entries()) {
    if (order.U_GCRWD_TYPE === 'W') Object.assign(order, { JHSMRQ: order.U_GCRWD_FWRQ, U_GCRWD_JHSMSJ: 'B', U_GCRWD_FWSJ: 'B' })
    // A finished order names the first of its comma-separated installers as the one who wrote the
    // completion note. Of the unfinished ones, those at index 2, 6, 10 and so on are marked as
    // held up, with a reason.
    if (order.U_GCRWD_ZT === '3') Object.assign(order, { U_GCRWD_WGBZ: '业主已签字确认', U_GCRWD_WGWHR: order.U_GCRWD_DQFWR.split(',')[0] })
    else if (index % 4 === 2) Object.assign(order, { U_GCRWD_FWZDBZ: 'Y', U_GCRWD_FWZDYY: '木工未完工，等装修方通知' })
  }

  for (const [index, order] of app.table('U_GCRWD').entries()) if (!isLineForm(order)) addOfficeNotes(app, order, index)

  const dealers = app.table('SO').filter(({ SO_LX, SO_ZT }) => SO_LX === 'P' && SO_ZT === 'F')
  // Customers with at least one approved retail order. The set drops repeats, and `owners` keeps
  // the customer list's order, which `turn` relies on below.
  const buyers = new Set(app.table('SO').flatMap(({ SO_LX, SO_ZT, SO_KHID }) => (SO_LX === 'L' && SO_ZT === 'F' ? [SO_KHID] : [])))
  const owners = customers.filter(({ KH_KHID }) => buyers.has(KH_KHID))
  const fittings = app.table('WL').filter(({ WL_WLID, WL_TYBZ }) => /^(QF|PP)\./.test(WL_WLID) && WL_TYBZ !== 'Y')
  // The first five tasks carry a photo stage in `FL`, the last three leave it empty. `FL` decides
  // below about `U_GCRWD_JDZT`, the fittings and the rework note.
  for (const [index, { TYPE, RWLX, stage, FL, XQMS }] of rowsFrom('TYPE RWLX stage FL XQMS', cartridgeTasks).entries()) {
    const head = { YWLX: 'K', BJLLID: turn(owners, 3 + index).KH_KHID, RWLX, RWLY: '05', XTMC: '4001', FWNR: XQMS }
    // `cartridges` marks the order as one of this edition; the tests pick their orders by it.
    const order = add('DC_GCD', head, { ...visitColumns(TYPE, XQMS, index), cartridges: true }, stage, index)
    // Copies the end customer's name, address and phone into `ZDKH` columns. This must happen
    // before the `X` branch, which overwrites the order's customer name and phone with the
    // dealer's.
    Object.assign(order, columns('ZDKH', 'MC=U_GCRWD_KHMC AZDZ=U_GCRWD_KHDZ DH=U_GCRWD_KHDH', order))
    for (const group of groupsOf(app, order)) group.MIMAGE_FL = FL
    if (FL) Object.assign(order, { U_GCRWD_JDZT: '3', U_GCRWD_QSSD: '9', U_GCRWD_JZSD: '11' })

    // An `X` task is ordered by a dealer: customer and source now point to the dealer and its
    // sales order, and only the `ZDKH` columns still name the end customer by name and phone.
    if (TYPE === 'X') {
      const { SO_SOID, SO_KHID, U_SO_KHMC, U_SO_KHDH } = turn(dealers, index)
      const dealer = { U_GCRWD_KHID: SO_KHID, U_GCRWD_KHMC: U_SO_KHMC, U_GCRWD_KHDH: U_SO_KHDH, U_SO_KHMC }
      Object.assign(order, dealer, { U_GCRWD_YWLX: 'B', U_GCRWD_BJLLID: SO_SOID })
    }
    if (TYPE === 'B') {
      // The customer id served as the source while `add` built the head; a `B` order is then kept
      // without a source.
      order.U_GCRWD_BJLLID = ''
      // Each part is needed twice, at the same price in both price columns. Positions count from
      // 1, so the two fittings below get 1 and 2.
      const part = ({ WL_WLID, PRICE }: Row, place: number) => ({
        WLID: WL_WLID,
        XQSL: 2,
        JG: PRICE,
        FXJG: PRICE,
        RGF: 0,
        YF: 0,
        SOXH: place + 1,
      })
      // Only the `B` task in work gets its parts; the one that is merely dispatched stays without.
      if (FL) {
        setParts(partsOrders, order, writer, [fittings[0], fittings.at(-1)!].map(part))
        // It is older than the sales orders that head the table.
        app.table('SO').push(app.table('SO').shift()!)
      }
    }
    // Two tasks go on from here, one done and one in work. Both are sent back for rework.
    if (FL !== '安装') continue
    Object.assign(order, { U_GCRWD_ZG: 'Y', ZGRQ: order.U_GCRWD_FWRQE, U_GCRWD_ZGSM: '排水管未做存水弯，请整改后补拍照片。' })
    const mended = { MIMAGE_ID: app.next('MIMAGE'), MIMAGE_RWLXID: RWLX, MIMAGE_FL: '整改', MIMAGE_BZ: '' }
    // Only the done task shows the repair. Its photos are 16 days old, which falls after the visit
    // that ended 23 days ago.
    if (stage === 'done') addPart(app, order, 'MIMAGE', { ...mended, MIMAGE_IMAGE: demoPhotos(app, 'GCD', ['boiler'], { daysAgo: 16 }) })
  }
}

/** What the dispatcher has noted for a visit of the cartridge edition. */
function visitColumns(TYPE: string, XQMS: string, index: number): Row {
  // The keys become `U_GCRWD_` columns at the end, so `TYPE` here is what sets the order's
  // `U_GCRWD_TYPE`. An `X` visit gets `SKFS` where the others get `QRKX`, both with the same
  // value.
  const noted = {
    TYPE,
    XQMS,
    XQHF: '已与客户电话确认，按约定时间上门。',
    SFJJ: yesNo(index % 3 === 2),
    SFGB: TYPE === 'B' ? 'N' : 'Y',
    [TYPE === 'X' ? 'SKFS' : 'QRKX']: turn(['1', '2', '3'], index),
    SKJE: '180.00',
    YCF: index % 2 ? '0.00' : '60.00',
    FZXCF: '0.00',
    HWZBQK: turn(['货已到现场', '师傅到仓库自提'], index),
    YSFS: turn(['物流配送', '自提'], index),
    XCLXR1: turn(['周师傅', '吴经理'], index),
    XCLXRSF1: turn(['水电工', '项目经理'], index),
    XCLXRDH1: `1360170${3320 + index * 41}`,
  }
  const history = TYPE === 'X' ? { XSSK_BZ: '经销商转账' } : { BXRQ: day(-30), BXCP: '中央净水机', AZRQ: day(-400), KH_CCSYSJ: day(-380) }
  return { ...columns('U_GCRWD_', Object.keys(noted).join(' '), noted), ...history }
}

/** What the office keeps on an order of the head form. */
function addOfficeNotes(app: Application, order: Row, index: number) {
  // Plain assignments replace what the order holds, while `||=` fills a column only where it is
  // missing or empty, so values set earlier by the seeding of the order survive.
  const { name, phone } = referrerOf(app, order)
  Object.assign(order, { U_GCRWD_TDR: name, U_GCRWD_TDRDH: phone })
  order.U_GCRWD_BCXTXX ||= order.U_GCRWD_XTMC
  // A finished order gets the closing remark. An accepted one gets the delay note only when its
  // end date lies before today; others get neither.
  if (order.U_GCRWD_ZT === '3') order.U_GCRWD_WGCS = '现场已清理，设备已罩好防尘套，说明书交给业主。'
  else if (order.U_GCRWD_JDBZ === 'Y' && order.U_GCRWD_FWRQE < day()) order.U_GCRWD_CQGD = '装修进度滞后，已与业主约好顺延。'
  order.KHXG = turn(['随和，好沟通', '细致，注重现场整洁', '工作忙，尽量微信联系'], index)
  order.XCGZRQ = order.U_GCRWD_FWRQE
  if (order.U_GCRWD_TYPE === 'W') {
    order.U_GCRWD_KHYQ ||= turn(['上门前半小时电话联系', '家有老人，请自带鞋套和防尘布'], index)
    order.U_GCRWD_AZKHXX ||= turn(['白天家中有老人，门禁请按房号', '业主下班后在家，可走地下车库'], index)
    order.U_GCRWD_WLSN ||= `SN2508${30400 + index * 57}`
    order.U_GCRWD_JGXT ||= '主机 1 台'
    order.U_GCRWD_BZ ||= '更换配件前先向业主报价。'
  }
  // From here on the columns belong to the contract edition alone.
  if (!inContractEdition(order)) return
  order.AZFS_MC = turn(['吊顶暗装', '明装'], index)
  order.U_GCRWD_HKBL ||= turn(['60', '95'], index)
  order.U_GCRWD_KFRYID ||= 'HEMIN'
  order.U_GCRWD_DDRYID ||= 'XIEH'
  if (order.U_GCRWD_TYPE === 'W')
    Object.assign(order, { U_GCRWD_EQSGDZMC: '郑凯', U_GCRWD_EQSGSJ: day(-420), U_GCRWD_TSRYMC: '丁强', U_GCRWD_TSSJ: day(-390) })
}
