/** The demo world's settlements and service receipts, at every step of their processes. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { demoPhotos } from '../../photos'
import { idsOf, rowsFrom, turn } from '../../rows'
import { columns, money, number, sum, yesNo } from '../../values'
import { end } from '../../workflow'
import { knownMaterial } from '../materials'
import { linesOf } from '../orders'
import { fullLine } from '../orders/order'
import { demoSignature } from '../signatures'
import { crewOf, isLineForm, partsOf } from '../taskOrders/order'
import { labourPrice, pricesOf } from './prices'
import { lineColumns, requestColumns, shareColumns, taskFacts } from './requests'

/**
 * The last field is the percentage paid. '010' and '020' complement each other, 40 + 60 = 100,
 * while '030' and '040' pay in full at once.
 */
const types = `
010|隐蔽结算|40
020|竣工结算|60
030|增项结算|100
040|一次性结算|100`

/** By task type: what was found, what was done, and the materials sold with their quantities. */
const visits: Record<string, string[]> = {
  2001: ['地暖两个回路不热，分水器阀芯卡滞', '更换球阀，冲洗管路并排气，运行正常', 'QF.HC01:2,AZ.HN01:1'],
  2002: ['室内机风量小，冷凝水管保温破损', '清洗滤网，更换保温管，冷媒压力正常', 'BW.BC01:4,AZ.HN01:1'],
  2003: ['壁挂炉需由厨房移至北阳台', '改水管 6 米，重新挂装，打压合格', 'PP.ST01:6,QF.LJ01:2,AZ.BET01:1'],
}
/**
 * Callers start at different offsets, so that each kind of document shows a different mix of
 * steps.
 */
const steps = ['0010', end, '0030', '0020', end]

export function seed(app: Application, { requests, receipts, completions }: Record<'requests' | 'receipts' | 'completions', Documents>) {
  // One letter per switch, in the order requests.ts reads them. The entries after '@' carry role
  // codes: 'NYNN' turns on the second switch alone, 'YYNY' all but the third.
  app.setParameters({ OQ00000867: 'NYNN', 'OQ00000867@AZDZ': 'YYNY', 'OQ00000867@ZJL': 'YYYY' })
  for (const table of 'GCJSSQ GCJSSQMX GCJSSQRY GCJSSQIMG VFHZD VFHZDMX VFJSD VFJSDMX'.split(' ')) app.seed(table)
  const requestTypes = rowsFrom('U_JSLX_ID U_JSLX_MC U_JSLX_JSBL', types)
  app.addRows(
    'U_JSLX',
    requestTypes.map((type) => ({ ...type, U_JSLX_TYBZ: 'N', U_JSLX_SQBZ: 'Y' })),
  )
  app.open('U_JSLX', 'U_JSLX_ID U_JSLX_MC U_JSLX_JSBL U_JSLX_TYBZ')

  // Orders without a crew must stay out, because workerOf reads the first crew member without a
  // check. The age limit leaves room for the documents dated in the days since.
  const begun = app
    .table('U_GCRWD')
    .filter((order) => order.U_GCRWD_CJRID === 'SALES' && order.U_GCRWD_CJRQ < day(-7) && crewOf(app, order).length)
    .reverse()
  const isDone = ({ U_GCRWD_ZT }: Row) => U_GCRWD_ZT === '3'
  const soldOn = (order: Row) => linesOf(app, order.U_GCRWD_BJLLID)
  const workerOf = (order: Row) => app.user(crewOf(app, order)[0].U_GCRWPG_RYID)

  function addRequest(order: Row, JSLX: string, step: string, daysAgo: number, concealed?: Row) {
    // Requests are made for the last line of the task order, which has to exist.
    const line = partsOf(app, order, 'GCMX').at(-1)!
    const task = taskFacts(app, order, line)
    const JSBL = requestTypes.find(({ U_JSLX_ID }) => U_JSLX_ID === JSLX)!.U_JSLX_JSBL
    // Passing the concealed request marks this one as the follow-up: it gets a remark and a
    // completion date, and leaves the YBRQ date blank.
    const head: Row = {
      ...columns('', 'RWDID=U_GCRWD_ID RWDXH=GCRWDMX_RWDMXID FWHX=U_KHDZ_HX GCXT=U_GCRWD_XTMC KHID=U_GCRWD_KHID', task),
      ...columns('', 'SOID=U_GCRWD_BJLLID RWLX=GCRWDMX_RWLX BMID=U_RYJBXX_BMID', task),
      ...columns('', 'DQFWR=GCRWDMX_DQFWR DQFWRID=GCRWDMX_DQFWRID DQFWRDH=GCRWDMX_DQFWRDH', task),
      ...{ JSLX, JSBL, SGGY: 'BZGY', SQRQ: day(-daysAgo), BZ: concealed ? '隐蔽部分已结算，本次结算尾款。' : '' },
      ...{ YBRQ: concealed ? '' : day(-daysAgo - 1), JGRQ: concealed ? order.WGRQ : '' },
    }
    const lines = soldOn(order).map(({ SOMX_WLID: WLID, SOMX_XQSL: BCSL, SOMX_SOID: SOID, SOMX_SOXH: SOXH }, place) => {
      // For a price of 1000, kind 3 and house type 2 this is 1000 × 0.6 × 1.05 = 630. Two pieces
      // make a JSJE of 1260, of which a 40 percent request pays a BCJE of 504.
      const JSJG = pricesOf(knownMaterial(app, WLID), head.FWHX).GCJSJGMX_BZGYJSJ
      const [XH, JSJE] = [String(place + 1), money(number(JSJG) * BCSL)]
      // Only the first line of a follow-up refers back to the earlier request.
      const source = concealed && !place ? { YBJSID: concealed.GCJSSQ_ID, YBJSXH: XH } : { YBJSID: '', YBJSXH: '' }
      return { XH, SFZX: 'N', WLID, BCSL, JSJG, JSJE, JSBL, BCJE: money((number(JSJE) * JSBL) / 100), SOID, SOXH, ...source }
    })
    // JSJG is the total before the percentage, JSJE the total after it; the crew's shares are cut
    // from the latter.
    const totals = { JSJG: money(sum(lines, 'JSJE')), JSJE: money(sum(lines, 'BCJE')) }
    // RYJSBL is a member's percentage: with a total of 504, a member at 50 gets 252. The head is
    // spread first so that the totals and the line's own number are added to it.
    const shares = crewOf(app, order, line).map(({ U_GCRWPG_RYID: FWRID, U_GCRWPG_RYMC: FWR, U_GCRWPG_RYJSBL: RYJSBL }) => ({
      ...{ ...head, ...totals, RWDMXID: head.RWDXH, JSBZ: 'WLID', RWDLX: '', JSDX: '1', SCFS: '1', JSSL: '1', JSRQ: head.SQRQ },
      ...{ FWR, FWRID, RYJSBL, RYJSJE: money((number(totals.JSJE) * RYJSBL) / 100) },
    }))
    const MIMAGE_IMAGE = demoPhotos(app, 'GCJSSQ', concealed ? ['boiler', 'outdoorUnit'] : ['floorPipes', 'indoorUnit'], {
      daysAgo,
      more: { IMGFLID: concealed ? '03' : '06' },
    })
    const IMG = [{ MIMAGE_RWLXID: head.RWLX, MIMAGE_IMAGE, MIMAGE_BZ: concealed ? '调试完成' : '封板前拍摄' }]
    // The status has to agree with the step given to create: 'F' at the end, 'I' at any other
    // step.
    const values = { ...requestColumns(head), GCJSSQ_KJDWID: order.U_GCRWD_KJDWID, GCJSSQ_ZT: step === end ? 'F' : 'I' }
    const parts = { GCJSSQMX: lines.map(lineColumns), GCRWDJSMX: shares.map(shareColumns), IMG }
    return requests.create(values, workerOf(order), { lines: parts, daysAgo, step })
  }
  const installed = begun.filter((order) => isLineForm(order) && soldOn(order).length)
  const finished = installed.filter(isDone)
  // The concealed requests come first because the follow-ups refer to their numbers. Both passes
  // walk the same list, so the same index means the same order.
  const concealed = finished.map((order) => addRequest(order, '010', end, 19))
  finished.forEach((order, index) => addRequest(order, '020', turn(steps, index), 10 - index, concealed[index]))
  // Unfinished orders, five at most, have only the concealed part settled. The offset of one makes
  // the first of them an approved request.
  installed
    .filter((order) => !isDone(order))
    .slice(0, 5)
    .forEach((order, index) => addRequest(order, '010', turn(steps, index + 1), 2))

  function addReceipt(order: Row, index: number) {
    // The order's task type must be a key of visits, which the filter before the call ensures.
    const [XCGZXX, JJFA, sold] = visits[order.U_GCRWD_RWLX]
    const lines = idsOf(sold).map((entry, place) => {
      // An entry such as 'QF.HC01:2' is split into the material and the quantity 2.
      const [WLID, SL] = entry.split(':')
      const material = knownMaterial(app, WLID)
      const [XSJG, LWJSJG] = [money(material.PRICE), labourPrice(material)]
      const amounts = { XSJE: money(material.PRICE * number(SL)), LWJSJE: money(number(LWJSJG) * number(SL)) }
      return columns('VFHZDMX_', 'XH WLID SL XSJG XSJE LWJSJG LWJSJE', { XH: place + 1, WLID, SL, XSJG, LWJSJG, ...amounts })
    })
    // Orders of kind 'T' carry no payment reference; the others get one that differs by index.
    const paid = order.U_GCRWD_YWLX === 'T' ? { FYGS: '4', FKFS: '' } : { FYGS: '1', FKFS: `扫码付款 No.${20418 + index * 7}` }
    // The discount YHJE is stored beside the total and not subtracted from it.
    const head = { ...paid, XCGZXX, JJFA, XSJE: money(sum(lines, 'VFHZDMX_XSJE')), YHJE: turn(['20', '0'], index) }
    const values = {
      ...columns('VFHZD_', Object.keys(head).join(' '), head),
      ...columns('VFHZD_', 'RWDID=U_GCRWD_ID KJDWID=U_GCRWD_KJDWID', order),
    }
    const [step, daysAgo] = [turn(steps, index + 2), isDone(order) ? 19 : 3]
    const receipt = receipts.create(values, workerOf(order), { lines: { VFHZDMX: lines }, daysAgo, step })
    // At the first step the receipt is not signed yet.
    if (step !== '0010') demoSignature(app, 'VFHZD', receipt.VFHZD_ID, daysAgo)
  }
  // Service tasks that are still under way are left for the installer to report.
  begun.filter((order) => visits[order.U_GCRWD_RWLX] && (isDone(order) || order.U_GCRWD_TYPE !== 'W')).forEach(addReceipt)

  function addCompletion(order: Row, index: number) {
    // Receipts must already have been added, or every completion would fall back to the sales
    // order.
    const receipt = app.find('VFHZD', 'VFHZD_RWDID', order.U_GCRWD_ID)
    const fees = soldOn(order).filter(({ SOMX_WLID }) => knownMaterial(app, SOMX_WLID).U_WL_WLZL === '3')
    // A receipt's lines take precedence. Without one, only sold materials of kind '3' are settled,
    // and an order with neither gets no completion.
    const sources = receipt
      ? receipts.linesOf(receipt).map((line) => [line.VFHZDMX_WLID, line.VFHZDMX_SL, line.VFHZDMX_XSJG, ''])
      : fees.map((line) => fullLine(app, line)).map((line) => [line.SOMX_WLID, line.SOMX_XQSL, line.U_SOMX_NWJSJG, line.SOMX_GQ])
    if (!sources.length) return
    // Ordered, due and actual quantity all start from the same SL.
    const lines = sources.map(([WLID, SL, JSJG, GQ], place) =>
      columns('VFJSDMX_', 'XH WLID DDSL=SL YJSSL=SL SJSSL=SL JSJG GQ BZ', { XH: place + 1, WLID, SL, JSJG, GQ, BZ: '' }),
    )
    const step = turn(steps, index)
    // VFJSD_SOID holds the receipt's number where there is one, otherwise the sales order's. The
    // settled mark follows the step, as it would after a real approval.
    const values = {
      ...columns('VFJSD_', 'RWDID=U_GCRWD_ID KJDWID=U_GCRWD_KJDWID', order),
      ...{ VFJSD_SOID: receipt?.VFHZD_ID ?? order.U_GCRWD_BJLLID, JSRQ: order.WGRQ, VFJSD_JSZT: yesNo(step === end) },
    }
    completions.create(values, workerOf(order), { lines: { VFJSDMX: lines }, daysAgo: 12, step })
  }
  const settled = (order: Row) => app.find('VFHZD', 'VFHZD_RWDID', order.U_GCRWD_ID) || soldOn(order).length
  begun.filter((order) => isDone(order) && order.U_GCRWD_TYPE !== 'W' && settled(order)).forEach(addCompletion)
}
