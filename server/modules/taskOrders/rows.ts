/** The demo world's task orders: each form at every stage of the work and every step of its process. */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import { kindsOf, type Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'
import { end } from '../../workflow'
import { contractColumns, headColumns } from './heads'
import { isLineForm, parts } from './order'
import { buildHeadSite, buildLineSite, type Stage } from './sites'

const parameters = {
  OQ00000029: 'N',
  OQ00000167: 'N',
  'OQ00000167@ZJL': 'Y',
  OQ00000206: 'Y',
  OQ00000224: 'Y',
  OQ00000225: 'Y',
  OQ00000239: 'YY',
  OQ00000265: 'Y',
  OQ00000266: 'Y',
  OQ00000270: 'N',
  OQ00000312: 'Y',
  OQ00000313: 'N',
  'OQ00000313@AZDZ': 'Y',
  'OQ00000313@XSJL': 'Y',
  'OQ00000313@ZJL': 'Y',
  OQ00000342: '',
  OQ00000665: 'Y',
  OQ00000689: 'N',
  OQ00000848: 'Y',
  ZWTX018: '1001,1002',
  ZWTX099: '30',
}

/**
 * The columns follow the list given to `rowsFrom` in `seed`. Orders below carry the codes 01 to 04
 * in `RWLY`, so a change of code must be made there too.
 */
const taskSources = `
01|销售签单|N
02|客户来电|N
03|投诉转办|N
04|定期保养|N
05|厂家派单|N
06|展会活动(停用)|Y`

/** By system: the task type that installs it, what is to be done, and how much. */
const installations: Record<string, string[]> = {
  1001: ['1001', '地暖盘管铺设，分集水器安装，打压测试', '地暖 96㎡，分集水器 1 组'],
  1003: ['1001', '壁挂炉挂装，烟管及燃气管连接，通电调试', '壁挂炉 1 台，温控器 4 只'],
  2001: ['1002', '室内机吊装，铜管及冷凝水管敷设，外机就位', '外机 1 台，内机 4 台'],
  30: ['1003', '新风主机吊装，风管敷设，风口安装', '主机 1 台，风口 8 个'],
  4001: ['1004', '前置过滤器、中央净水机及末端直饮机安装', '净水设备 3 台'],
}
/**
 * Type, work, quantity, system: here the system stands last, whereas in `installations` it is the
 * key. The first entry also serves for the complaints in `service`.
 */
const services = [
  ['2001', '地暖不热，上门检查循环泵和分水器', '', '1001'],
  ['2002', '清洗室内机滤网，检测冷媒压力', '内机 4 台', '2001'],
  ['2003', '壁挂炉由厨房移至北阳台，改水管约 6 米', '壁挂炉 1 台', '1003'],
  ['30', '量房，确认主机和风口位置', '', '30'],
]
const wishes = ['安装前一天电话联系，周末家中有人。', '噪声作业请避开 12:00-14:00。', '', '地板已铺好，请做好成品保护。']

/** Seven stages against five steps: they meet in every way. */
const stages: Stage[] = ['working', 'open', 'working', 'dispatched', 'done', 'working', 'done']
const steps = ['0010', '0020', '0040', '0030', end]
/**
 * Days between an order's entry and today. They must stay above the ages in `stageAge` (25 against
 * 22 for done, 8 against 5 for working), or progress would be older than its order.
 */
const daysAgo: Record<Stage, number> = { open: 0, dispatched: 2, working: 8, done: 25, void: 12 }

/** What the task of installing a sales order says. */
export function installationOf({ SO_SOID, U_SO_XTXX, U_SO_KHDZ }: Row): Row {
  // A system without an entry borrows the task of 1001, while `XTMC` and `BCXTXX` still carry the
  // sale's own system.
  const [RWLX, FWNR, JGXT] = installations[U_SO_XTXX] ?? installations[1001]
  return { YWLX: 'B', BJLLID: SO_SOID, RWLY: '01', XTMC: U_SO_XTXX, BCXTXX: U_SO_XTXX, AZKHXX: U_SO_KHDZ, RWLX, FWNR, JGXT }
}

/** An order for `GAOX`'s own team, at the end of the table. Until the work is done it stays with its writer. */
export function addTask(app: Application, writer: Row, process: 'DC_GCD' | 'DC_GCD_NEW', stage: Stage, task: Row) {
  // A working task has the age 9: it was entered nine days ago, with service from `day(-6)` to
  // `day(-2)`. `task` is spread last into the head, so its values win over these defaults.
  const age = daysAgo[stage] + 1
  const head = { KJDWID: '01', FWRQ: day(3 - age), FWRQE: day(7 - age), JYFWRQ: day(2 - age), KHYQ: wishes[1], ...task }
  const own = { U_GCRWD_NEW: yesNo(process === 'DC_GCD_NEW'), U_GCRWD_CJRQ: timeAgo(age, '09:20') }
  // Only entries with `only` stand for a single form; the first one whose approval runs `process`
  // is taken, and the process must have one.
  const form = kindsOf(app).find(({ kind }) => kind.only && kind.approval?.process === process)!
  // The site is then built with index 3, which picks the fourth team, the one without a mate, and
  // gives a working task two reached stages.
  const order = form.create({ ...headColumns(app, head, writer), ...own }, writer, { daysAgo: age, step: stage === 'done' ? end : '0010' })
  ;(isLineForm(order) ? buildLineSite : buildHeadSite)(app, order, stage, 3)
  // Moves whatever stands first to the end. This relies on `create` having just put the new order
  // in front, so nothing may add to or sort the table in between.
  app.table('U_GCRWD').push(app.table('U_GCRWD').shift()!)
}

export function seed(app: Application, forms: Record<'head' | 'contract' | 'line' | 'clientLine', Documents>) {
  app.setParameters(parameters)
  app.seed('U_GCRWD')
  // Every table in `parts` starts empty, before the site builders add their rows; a new entry
  // there is covered without a change here.
  for (const { table } of Object.values(parts)) app.seed(table)
  app.seed('U_GCRWLY', rowsFrom('U_GCRWLY_ID U_GCRWLY_MC U_GCRWLY_TYBZ', taskSources))
  app.open('U_GCRWLY', 'U_GCRWLY_ID U_GCRWLY_MC U_GCRWLY_TYBZ')

  const writer = app.user('SALES')
  const sales = app.table('SO').filter(({ SO_ZT, SO_LX, SO_KJDWID }) => SO_ZT === 'F' && SO_LX === 'L' && SO_KJDWID === '01')
  const customers = app.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && KH_KJDWID === '01')
  const complaints = app.table('GCTSD').filter(({ GCTSD_KJDWID }) => GCTSD_KJDWID === '01')
  const contracts = app.table('VFHT').filter(({ VFHT_OPID, VFHT_ZT }) => VFHT_OPID === end && VFHT_ZT !== 'V')

  const fromSale = (index: number) => installationOf(turn(sales, index))
  function service(index: number): Row {
    // Every sixth service answers a complaint: index 6 takes the first service and complaint 1.
    // The others belong to a customer, with source 04 for type 2002 and 02 for the rest.
    const [RWLX, FWNR, JGXT, XTMC] = turn(services, index % 6 ? index : 0)
    const source =
      index % 6
        ? { YWLX: 'K', BJLLID: turn(customers, index).KH_KHID, RWLY: RWLX === '2002' ? '04' : '02' }
        : { YWLX: 'T', BJLLID: turn(complaints, index / 6).GCTSD_ID, RWLY: '03' }
    return { ...source, XTMC, BCXTXX: XTMC, RWLX, FWNR, JGXT }
  }
  function fromContract(index: number): Row {
    const { VFHT_ID, VFHT_XTXX, VFHT_DDRYID } = turn(contracts, index)
    // There is no fallback as in `installationOf`: a contract's system must be a key of
    // `installations`.
    const [RWLX, FWNR, JGXT] = installations[VFHT_XTXX]
    const visit = { FWSJ: turn(['A', 'B', 'C'], index), LXR: `1391700${2210 + index * 37}`, DDRYID: VFHT_DDRYID }
    return { YWLX: 'B', BJLLID: VFHT_ID, RWLY: '01', XTMC: VFHT_XTXX, BCXTXX: VFHT_XTXX, RWLX, FWNR, JGXT, ...visit }
  }
  /** Two of three orders install what was sold. */
  const mixed = (index: number) => (index % 3 === 2 ? service(Math.floor(index / 3)) : fromSale(index - Math.floor(index / 3)))

  function add(form: Documents, count: number, source: (index: number) => Row, more: Row = {}) {
    for (let index = 0; index < count; index++) {
      // Index 15 would otherwise be open. Only the two runs of 28 orders get that far, so each of
      // them has one void order.
      const stage = index === 15 ? 'void' : turn(stages, index)
      // The remainder spreads orders of one stage over five days. Index 2 is working, so its age
      // is 8 + 2 = 10 and its service runs from `day(-7)` to `day(-3)`.
      const age = daysAgo[stage] + (index % 5)
      const dates = { FWRQ: day(3 - age), FWRQE: day(7 - age), JYFWRQ: day(2 - age) }
      const head = { ...source(index), ...dates, KJDWID: '01', KHYQ: turn(wishes, index), BZ: index % 3 ? '' : '物业要求提前办理出入证。' }
      const values = headColumns(app, head, writer, undefined, form === forms.contract ? contractColumns : undefined)
      // `more` goes over the head's columns, and its `U_GCRWD_NEW` also decides below which site
      // is built.
      const order = form.create(Object.assign(values, more, { U_GCRWD_CJRQ: timeAgo(age, '09:20') }), writer, {
        daysAgo: age,
        step: stage === 'void' ? end : turn(steps, index),
      })
      ;(more.U_GCRWD_NEW ? buildLineSite : buildHeadSite)(app, order, stage, index)
    }
  }
  // `mixed` turns indexes 0 to 5 into sales 0 and 1, service 0, sales 2 and 3, service 1.
  add(forms.head, 28, mixed)
  add(forms.head, 5, service, { U_GCRWD_TYPE: 'W', U_GCRWD_SFGB: 'N', U_GCRWD_SFJE: '260.00' })
  add(forms.contract, 8, fromContract)
  // The head form has used `mixed` up to 27, which is sale 18; starting at 30 goes on with sale 20
  // and service 10 instead of repeating the same sequence.
  add(forms.line, 28, (index) => mixed(index + 30), { U_GCRWD_NEW: 'Y' })
  add(forms.clientLine, 8, fromSale, { U_GCRWD_NEW: 'Y' })
  // Newest first. This must come before the `addTask` calls, whose orders are meant to stay at the
  // end.
  app.table('U_GCRWD').sort((a, b) => (a.U_GCRWD_CJRQ < b.U_GCRWD_CJRQ ? 1 : a.U_GCRWD_CJRQ > b.U_GCRWD_CJRQ ? -1 : 0))
  for (const [form, process] of (['DC_GCD', 'DC_GCD_NEW'] as const).entries())
    for (const [place, stage] of (['open', 'working', 'done'] as const).entries()) {
      addTask(app, app.user('GAOX'), process, stage, fromSale(5 + form * 3 + place))
      // The indexes 25 to 27 and 31 to 33 avoid multiples of 6, so these tasks come from
      // customers, not complaints.
      addTask(app, app.user('HEMIN'), process, stage, service(25 + form * 6 + place))
    }

  // Two work-start orders for each sale, three days apart: the first sale has `day(-3)` and
  // `day(0)`, the second `day(-5)` and `day(-2)`. None lies in the future.
  app.seed(
    'GCKGD',
    sales.flatMap(({ SO_SOID, SO_KJDWID, U_SO_XTXX }, index) =>
      [installations[U_SO_XTXX]?.[0] ?? '1001', '2003'].map((GCKGD_RWLX, second) => ({
        GCKGD_ID: `KG26${app.next('GCKGD', 4)}`,
        GCKGD_KJDWID: SO_KJDWID,
        GCKGD_SOID: SO_SOID,
        GCKGD_RWLX,
        RQ: day(second * 3 - index * 2 - 3),
      })),
    ),
  )
}
