/** What has happened on the sites of the demo's task orders: crews, progress, photos, money. Most are the work of `INSTALL`. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import { demoPhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { turn } from '../../rows'
import { money, yesNo } from '../../values'
import { addStandardSteps } from './heads'
import { addPart, followCrew } from './order'

export type Stage = 'open' | 'dispatched' | 'working' | 'done' | 'void'

/** The worker, perhaps a mate, and the supervisor. */
const teams = [
  ['INSTALL', 'DINGQ', 'ZHENGK'],
  ['INSTALL', '', 'ZHENGK'],
  ['INSTALL', 'MAJ', 'GAOX'],
  ['JIANGT', '', 'GAOX'],
]
/**
 * Five scenes for each type, one for each stage of a site, because the builders cut these lists by
 * stage.
 */
const scenesByType: Record<string, Scene[]> = {
  1001: ['cartons', 'floorPipes', 'floorPipes', 'boiler', 'boiler'],
  1002: ['cartons', 'indoorUnit', 'indoorUnit', 'outdoorUnit', 'outdoorUnit'],
}
const scenesOf = (order: Row): Scene[] => scenesByType[order.U_GCRWD_RWLX] ?? ['cartons', 'indoorUnit', 'boiler', 'outdoorUnit', 'boiler']
/**
 * Indexed by the place of a stage, so it needs five entries as well.
 */
const stageNotes = ['材料已进场，与业主确认点位', '管线走向已与木工交底', '保压 24 小时无压降', '主机已就位', '调试正常，已教会业主使用']

/**
 * In the head form `line` stays blank. An id that finds no user becomes an empty row, which is how
 * a team without a mate is recognised below.
 */
function addCrew(app: Application, order: Row, index: number, line = '') {
  const [worker, mate, supervisor] = turn(teams, index).map((id): Row => app.find('USERS', 'USRID', id) ?? {})
  const row = (place: string, { USRID, USRNAME, USRMOBIL }: Row, share: string, boss?: Row) =>
    addPart(app, order, 'GCPG', {
      U_GCRWPG_KJDWID: order.U_GCRWD_KJDWID,
      U_GCRWPG_RWDMXID: line,
      U_GCRWPG_XH: place,
      U_GCRWPG_RYID: USRID,
      U_GCRWPG_RYMC: USRNAME,
      U_GCRWPG_RYDH: USRMOBIL,
      U_GCRWPG_RYJSBL: share,
      U_GCRWPG_JLID: boss?.USRID ?? '',
      U_GCRWPG_JLMC: boss?.USRNAME ?? '',
      U_GCRWPG_JLDH: boss?.USRMOBIL ?? '',
      U_GCRWPG_JLJSBL: boss ? '100' : '0',
    })
  // The workers' shares add up to 100. The supervisor goes on the first row only, so that the
  // supervisor's own 100 is counted once.
  return mate.USRID ? [row('1', worker, '60', supervisor), row('2', mate, '40')] : [row('1', worker, '100', supervisor)]
}

/**
 * One row for each worker, none for an empty crew. `share` is the part of the price settled now,
 * and `U_GCRWPG_RYJSBL` the worker's part of that. Index 2 with share 80 gives 3 × 380 × 80 / 100
 * = 912, of which a 60/40 crew gets 547.2 and 364.8.
 */
function settle(app: Application, order: Row, crew: Row[], RWLX: string, index: number, [type, name, share] = ['01', '安装费', '100']) {
  const [quantity, price] = [1 + (index % 4), 380]
  const amount = (quantity * price * Number(share)) / 100
  for (const { U_GCRWPG_RYID, U_GCRWPG_RYMC, U_GCRWPG_RYJSBL, U_GCRWPG_RWDMXID } of crew) {
    addPart(app, order, 'JSMX', {
      U_GCRWDJSMX_KJDWID: order.U_GCRWD_KJDWID,
      U_GCRWDJSMX_RWDMXID: U_GCRWPG_RWDMXID,
      U_GCRWDJSMX_RWLX: RWLX,
      U_GCRWDJSMX_QSLY: 'JSBZ',
      U_GCRWDJSMX_JSBZ: '1',
      U_GCRWDJSMX_JSLX: type,
      U_GCRWDJSMX_JSDX: '1',
      U_GCRWDJSMX_JSSL: String(quantity),
      U_GCRWDJSMX_JSJG: String(price),
      U_GCRWDJSMX_JSBL: share,
      U_GCRWDJSMX_JSJE: String(amount),
      U_GCRWDJSMX_FWRID: U_GCRWPG_RYID,
      U_GCRWDJSMX_FWR: U_GCRWPG_RYMC,
      U_GCRWDJSMX_RYJSBL: U_GCRWPG_RYJSBL,
      U_GCRWDJSMX_JSSM: '按标准工价结算',
      U_GCRWDJSMX_WLSN: '',
      RYJSJE: String((amount * U_GCRWPG_RYJSBL) / 100),
      JSRQ: day(-3 - (index % 5)),
      U_JSLX_MC: name,
      U_RWJSJGB_WRJSLXMC: '设备安装(每台)',
      U_RWJSJGB_BBID: '01',
      WLXX: '',
    })
  }
}

/**
 * Other stages keep the status that `followCrew` has set: 1 without crew and lines, 2 with them.
 */
function close(order: Row, stage: Stage, index: number) {
  if (stage === 'void') order.U_GCRWD_ZT = '4'
  if (stage !== 'done') return
  // Completion lies 14 to 18 days back, never before the last stage, which `stageAge` puts at 18
  // days.
  Object.assign(order, { U_GCRWD_ZT: '3', WGRQ: day(-14 - (index % 5)), U_GCRWD_WLSN: `SN2609${41200 + index * 73}` })
}
/** How many of the five stages of a site have been reached. */
const reached = (stage: Stage, index: number) => (stage === 'done' ? 5 : stage === 'working' ? 2 + (index % 3) : 0)
/**
 * Later places are more recent: the five stages of a done site run from 22 to 18 days ago, those
 * of a working site start 5 days ago.
 */
const stageAge = (stage: Stage, place: number) => (stage === 'done' ? 22 : 5) - place

export function buildHeadSite(app: Application, order: Row, stage: Stage, index: number) {
  const crew = stage === 'open' || stage === 'void' ? [] : addCrew(app, order, index)
  const count = reached(stage, index)
  for (let place = 0; place < count; place++) {
    // All stages before the last are complete. The last of a working site is 2 or 1 by turns, and
    // as `progressOf` reads the last row, that one tells the order's progress; the rows must be
    // added in this order.
    const state = place < count - 1 || stage === 'done' ? '3' : turn(['2', '1'], index)
    const RQ = day(-stageAge(stage, place))
    addPart(app, order, 'GCJD', { GCJD_RWLX: String(9001 + place), GCJD_JDZT: state, GCJD_BZ: stageNotes[place], RQ })
  }
  if (count) {
    // `reached` gives 0 or at least 2, so there is a first scene for the photos before the work
    // and at least one for those after it.
    const [first, ...later] = scenesOf(order).slice(0, count)
    const before = demoPhotos(app, 'GCD', [first], { daysAgo: stageAge(stage, 0), more: { IMGFLID: '02' } })
    const after = demoPhotos(app, 'GCD', later, { daysAgo: stageAge(stage, count - 1), more: { IMGFLID: '03' }, beside: [before] })
    const group = { MIMAGE_ID: app.next('MIMAGE'), MIMAGE_RWLXID: order.U_GCRWD_RWLX, MIMAGE_BZ: stageNotes[count - 1] }
    addPart(app, order, 'MIMAGE', { ...group, MIMAGE_IMAGE: before, MIMAGE_IMAGE1: after })
    order.U_GCRWD_JDBZ = 'Y'
  }
  // Most of an installation's wage is due once its pipes have held their pressure.
  if (stage === 'working' && count > 2 && order.U_GCRWD_YWLX === 'B')
    settle(app, order, crew, order.U_GCRWD_RWLX, index, ['02', '预结算', '80'])
  if (stage === 'done') {
    // The full settlement. The 80 percent above goes to working orders only, so no order has both.
    settle(app, order, crew, order.U_GCRWD_RWLX, index)
    Object.assign(order, { U_GCRWD_NBYSZT: '验收通过', U_GCRWD_BZ2: '现场检查合格', U_GCRWD_BZ3: '管路固定、保温、标识齐全' })
  }
  // Comes after `addCrew`, since the names, phones and status on the head are read from the crew
  // rows.
  followCrew(app, order)
  close(order, stage, index)
}

export function buildLineSite(app: Application, order: Row, stage: Stage, index: number) {
  const count = reached(stage, index)
  // All standard steps are added, even for an open order, but only the reached ones get photos.
  // `progressOf` measures the work by that difference.
  for (const [place, step] of addStandardSteps(app, order).slice(0, count).entries()) {
    // Even places show one scene, odd ones two: place 1 takes scenes 1 and 2, place 3 takes 3 and
    // 4.
    const scenes = scenesOf(order).slice(place, place + 1 + (place % 2))
    step.GCRWDJD_IMAGE = demoPhotos(app, 'GCDNEW', scenes, { daysAgo: stageAge(stage, place) })
    step.GCRWDJD_BZ = place % 2 ? stageNotes[place] : ''
    // Only the newest step of a working order with an even index awaits approval, which is enough
    // for `progressOf` to report "I".
    step.GCRWDJD_ZT = stage === 'working' && place === count - 1 && index % 2 === 0 ? 'I' : 'F'
  }

  function addLine(RWLX: string, FWNR: string, JGXT: string, [FWRQB, FWRQE]: string[], finished: boolean) {
    // This id ties the crew, collection, hand-in and settlement rows to their line; `crewOf` finds
    // a line's crew by it.
    const RWDMXID = app.next('GCRWDMX')
    addPart(app, order, 'GCMX', {
      GCRWDMX_RWDMXID: RWDMXID,
      GCRWDMX_RWLX: RWLX,
      GCRWDMX_FWNR: FWNR,
      GCRWDMX_JGXT: JGXT,
      GCRWDMX_BZ: '',
      GCRWDMX_TSKGD: '',
      GCRWDMX_JDBZ: yesNo(count || finished),
      GCRWDMX_TPSC: yesNo(count),
      GCRWDMX_RWWGBZ: yesNo(finished),
      FWRQB,
      FWRQE,
      GCRWDMXWG_WGBZ: yesNo(finished),
      GCRWDMXWG_BZ: finished ? '已完成，业主现场确认' : '',
    })
    // Both lines of an order get the same team, as the index is the same; `followCrew` names each
    // person once on the head.
    const crew = addCrew(app, order, index, RWDMXID)
    if (!finished) return
    const collection = {
      U_GCRWSK_RWDMXID: RWDMXID,
      U_GCRWSK_RWLX: RWLX,
      U_GCRWSK_YSFJE: money(200 + index * 20),
      U_GCRWSK_BZ: '现场增项，扫码收款',
    }
    addPart(app, order, 'GCSK', { ...collection, U_GCRWSK_XH: app.next('U_GCRWSK'), RQ: FWRQE })
    const handIn = { U_GCRWJD_RWDMXID: RWDMXID, U_GCRWJD_RWLX: RWLX, U_GCRWJD_JDSM: '业主已签字，单据交回工程部' }
    addPart(app, order, 'GCRWJD', { ...handIn, U_GCRWJD_XH: app.next('U_GCRWJD'), RQ: FWRQE })
    settle(app, order, crew, RWLX, index)
  }

  const { U_GCRWD_RWLX, U_GCRWD_FWNR, U_GCRWD_JGXT, U_GCRWD_FWRQ, U_GCRWD_FWRQE, JYFWRQ, U_GCRWD_YWLX } = order
  const dispatched = count || stage === 'dispatched'
  // The measuring line must be added first. `followCrew` copies type and dates of the last line to
  // the head, which would otherwise become a measuring order. It is finished even when no stage is
  // reached yet.
  if (dispatched && U_GCRWD_YWLX === 'B') addLine('30', '量房，确认设备和管线位置', '', [JYFWRQ, JYFWRQ], true)
  // Open and void orders get no line, and so their head loses its task type.
  if (dispatched) addLine(U_GCRWD_RWLX, U_GCRWD_FWNR, U_GCRWD_JGXT, [U_GCRWD_FWRQ, U_GCRWD_FWRQE], stage === 'done')
  else order.U_GCRWD_RWLX = ''
  // Index 3 of every four meets the one team without `INSTALL`, who is named on the head here
  // instead of in the crew.
  if (count && index % 4 === 3) order.U_GCRWD_QDRID = 'INSTALL'
  followCrew(app, order)
  close(order, stage, index)
}
