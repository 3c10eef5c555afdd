/** Receiving purchase orders and issuing delivery notes by scan. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { documentsOf } from '../../declare'
import { addMenu } from '../../menu'
import { supplierName } from '../../names'
import { mustHaveModule } from '../../rights'
import { columns, documentNumber, isNumber, number, parametersFor, sentRows, text } from '../../values'
import { taskOf } from '../../workflow'
import { isIssued, issue, linesOf, moveStock, quantity, shownNote } from '../deliveries'
import { materialOf } from '../materials'
import { isApproved, orderLines } from '../purchasing/orders'
import { moveSerials, prefixesOf, sentSerials, whereabouts } from './serials'
import { defineShipping } from './shipping'

export const needs = ['purchasing', 'wholesale']

function defineReceiving(app: Application) {
  // What is still to come on a line. Going through quantity gives the difference the same form as
  // a stored quantity, and number turns it back, so that a finished line yields 0 and is dropped
  // by the filter below.
  const due = (line: Row) => number(quantity(line.POMX_XQSL - line.POMX_RKSL))
  /** Who has booked on an order since they last loaded it. Goods without serials would otherwise pass twice. */
  const booked = new Set<string>()
  // Keyed by order and user: a booking by one user doesn't stop a colleague who has loaded the
  // same order.
  const receiptOf = (order: Row, { user }: Caller) => `${order.PO_POID} ${user.USRID}`
  // The gate for both loading and saving. Saving runs it again because the order may have been
  // received in full by someone else since it was loaded.
  function receivable(members: Row, caller: Caller) {
    mustHaveModule(app, caller.user, 'html/VMS/VMS_CGRK/')
    const order = documentsOf(app, 'PO').find(members, caller)
    if (!isApproved(app, order)) refuse('该采购订单尚未审批通过！')
    const lines = orderLines(app, order).filter(due)
    return lines.length ? { order, lines } : refuse('该采购订单已全部入库！')
  }

  app.define({
    VMS_CGRK_GETPOINFO(members, caller) {
      const { order, lines } = receivable(members, caller)
      // Loading opens the next round. After a partial receipt the user has to fetch the order
      // again, and sees the reduced quantities, before another save is accepted.
      booked.delete(receiptOf(order, caller))
      const POMX = lines.map((line) => {
        const material = materialOf(app, line.POMX_WLID)
        const names = columns('', 'POMX_POXH POMX_WLID WLMC=WL_MC WLGG=WL_GG', { ...line, ...material })
        return { ...names, WL_SNID: prefixesOf(material), DSHSL: quantity(due(line)) }
      })
      const { PORQ, PO_GYSID } = order
      return { PORQ, PO_GYSID, GYS_MC: supplierName(app, PO_GYSID), ...parametersFor(app, caller.user, 'OQ00000464'), POMX }
    },
    VMS_CGRK_SAVE(members, caller) {
      const { order, lines } = receivable(members, caller)
      if (booked.has(receiptOf(order, caller))) refuse('本次收货已入库，请重新获取采购单！')
      const lineOf = ({ POXH }: Row) => lines.find(({ POMX_POXH }) => POMX_POXH === POXH)
      // Keyed by the line itself. Two sent rows for one line don't add up; the later count that
      // isn't zero replaces the earlier. As each was checked against the full due quantity, the
      // total can't exceed it.
      const received = new Map<Row, number>()
      for (const sent of sentRows(members.POMX)) {
        const line = lineOf(sent) ?? refuse(`物料 ${sent.WLID} 没有待入库的数量！`)
        // With 10 ordered and 4 received, 6 are due: 7 is refused, 6 completes the line and 0 is
        // accepted.
        if (!isNumber(sent.RKSL) || sent.RKSL < 0 || sent.RKSL > due(line)) refuse(`物料 ${sent.WLID} 的入库数量超出待入库数量！`)
        // A zero is passed over, which lets a user receive some of the lines and leave the others
        // open.
        if (number(sent.RKSL)) received.set(line, number(sent.RKSL))
      }
      if (!received.size) refuse('没有需要入库的物料！')
      // Refuses a barcode that stands in a warehouse. An unknown one has no place and one that has
      // left has "", so both may come in, the second as returned goods.
      const inStock = (barcode: string, place?: string) => place && refuse(`条码 ${barcode} 已入库！`)
      const serials = sentSerials(app, members.WLSN, (row) => lineOf(row)?.POMX_WLID, inStock)

      // The first change to stored data. The checks on quantities and barcodes come before it, so
      // a refusal there leaves order and stock as they were.
      for (const [line, count] of received) {
        line.POMX_RKSL = quantity(number(line.POMX_RKSL) + count)
        moveStock(app, line.POMX_WLID, order.PO_CKID, count)
      }
      moveSerials(app, serials, order.PO_CKID)
      // Marked after the booking, so that a save refused by a check can be corrected and sent
      // again without reloading.
      booked.add(receiptOf(order, caller))
      const receipt = documentNumber(app, 'RK')
      // An order received in parts collects its receipt numbers, separated by blanks; trim removes
      // the leading blank of the first one.
      order.PO_SHDID = `${text(order.PO_SHDID)} ${receipt}`.trim()
      caller.message = `入库成功，收货单号：${receipt}`
    },
  })
}

function defineIssue(app: Application) {
  // The gate for both loading and saving, so a note that was issued or lost its approval in
  // between is refused at the save as well.
  function issuable(members: Row, caller: Caller) {
    mustHaveModule(app, caller.user, 'html/VMS/VMS_XSCK/')
    const note = documentsOf(app, 'SOTH').findOffered(members, caller)
    if (isIssued(note)) refuse('该发货单已出库！')
    if (!taskOf(app, note.SOTH_WFINST).approved) refuse('该发货单尚未审批通过！')
    return { note, lines: linesOf(app, note) }
  }

  app.define({
    VMS_XSCK_GETSOTHINFO(members, caller) {
      const { note, lines } = issuable(members, caller)
      // Barcodes of the note's materials that stand in some warehouse; those that have left carry
      // "" and drop out.
      const held = lines.flatMap(({ SOTHMX_WLID }) => [...whereabouts(app, SOTHMX_WLID)]).filter(([, place]) => place)
      // Comparing the test with here lets one function give either half: true for barcodes in the
      // note's own warehouse, false for those elsewhere. In the answer each half is joined by
      // commas, with a semicolon between them, as in "a,b;c".
      const barcodes = (here: boolean) => held.flatMap(([barcode, place]) => ((place === note.SOTH_CKID) === here ? barcode : []))
      return {
        ...columns('', 'TDRQ SOTH_KHID KH_MC U_SOTH_THR U_SOTH_THRID U_SOTH_THRDH', shownNote(app, note)),
        ALLWLSN: `${barcodes(true)};${barcodes(false)}`,
        SOTHMX: lines.map((line) => {
          const material = materialOf(app, line.SOTHMX_WLID)
          return {
            ...columns('', 'SOTHMX_THDXH SOTHMX_WLID SOTHMX_YFSL WL_MC WL_GG', { ...line, ...material }),
            WL_SNID: prefixesOf(material),
          }
        }),
      }
    },
    VMS_XSCK_SAVE(members, caller) {
      const { note, lines } = issuable(members, caller)
      const counted = new Map(sentRows(members.XSCKMX).map(({ THDXH, SFSL }) => [THDXH, number(SFSL)]))
      // Each line must be issued in full. A line that was not sent gives undefined and is refused
      // like a wrong count; 2 sent for 3 due is refused too.
      if (lines.some((line) => counted.get(line.SOTHMX_THDXH) !== number(line.SOTHMX_YFSL))) refuse('应发数量与实发数量不一致！')
      const materialOfLine = ({ THDXH }: Row) => lines.find(({ SOTHMX_THDXH }) => SOTHMX_THDXH === THDXH)?.SOTHMX_WLID
      // The default applies to undefined alone: a barcode that nobody has noted yet is taken to be
      // in the note's warehouse. One that has left comes as "", keeps it, and is refused as
      // already issued.
      const serials = sentSerials(app, members.WLSN, materialOfLine, (barcode, place = note.SOTH_CKID) => {
        if (!place) refuse(`条码 ${barcode} 已出库！`)
        // Goods from another warehouse are stopped only while the parameter is "Y" for this user;
        // otherwise the serial is accepted and noted as gone.
        if (place !== note.SOTH_CKID && app.parameter('OQ00000664', caller.user) === 'Y') refuse(`条码 ${barcode} 不在当前仓库中！`)
      })

      // Writing starts here, after the counts and serials have passed. The message reads the
      // note's number at the end, when issue has run.
      Object.assign(note, columns('U_SOTH_', 'THR THRID THRDH', members.BDO))
      issue(app, note)
      // The empty warehouse marks the serials as gone, which is what makes a second issue of the
      // same barcode fail.
      moveSerials(app, serials, '')
      caller.message = `出库成功，出库单号：${note.KC_KCBH}`
    },
  })
}

export default function warehouse(app: Application) {
  const roles = ['CKGLY', 'ZJL']
  addMenu(
    app,
    '库存采购',
    { name: '采购入库', url: 'html/VMS/VMS_CGRK/CGRKedit', icon: 'purchase.svg', roles },
    { name: '销售出库', url: 'html/VMS/VMS_XSCK/XSCKedit', icon: 'outbound.svg', roles },
    { name: '扫码发货', url: 'html/VMS/VMS_SMFH/SMFHlist', icon: 'scan.svg', roles },
  )
  // OQ00000464 goes to the receiving page with the order; OQ00000664 decides whether an issue may
  // take serials from another warehouse.
  app.setParameters({ OQ00000464: 'Y', 'OQ00000464@ZJL': 'N', OQ00000664: 'Y', OQ00000399: 'N' })
  app.seed('SERIAL')
  defineReceiving(app)
  defineIssue(app)
  defineShipping(app)
}
