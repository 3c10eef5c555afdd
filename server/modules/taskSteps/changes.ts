/** Small changes of an order's head, its progress steps, and what is booked on its task lines. */
import { refuse, type Application, type Caller, type Operation, type Row } from '../../app'
import { receiptKindName } from '../../names'
import { columns, isNumber, money, number, required, sentRows, sum, text, yesNo } from '../../values'
import { addPart, dropParts, findLine, findOpenOrder, findOrder, hasPhotos, mustBeOpen, partsOf } from '../taskOrders/order'
import { inspectionColumns } from './photos'

const amount = (value: unknown) => (isNumber(value) ? money(value) : refuse('收款金额非数值型数据！'))
/**
 * The tolerance absorbs rounding in sums of fractions such as 33.3, 33.3 and 33.4. No rows add up
 * to 0, so an empty list isn't whole.
 */
export const isWhole = (rows: Row[], share: string) => Math.abs(sum(rows, share) - 100) < 1e-6

export function defineChanges(app: Application) {
  // `changed` runs before anything is assigned, so a refusal in it leaves the order as it was. The
  // values may come in `BDO` or directly among the members.
  const change =
    (changed: (sent: Row) => Row): Operation =>
    (members, caller) =>
      void Object.assign(findOrder(app, members, caller), changed(members.BDO ?? members))
  const head = (names: string) => change((sent) => columns('U_GCRWD_', names, sent))

  /** Adds a collection or a hand-in, or corrects the one of the sent number; only that is possible on a closed order. */
  function book(part: 'GCSK' | 'GCRWJD', table: string, members: Row, caller: Caller, own: Row) {
    // The line is looked up within the order, so a booking can't be tied to a task line of another
    // one. A correction ties the row to the sent line again.
    const order = findOrder(app, members, caller)
    const { XH, RWDMXID, RQ } = members.BDO ?? {}
    const line = findLine(app, order, RWDMXID)
    const values = { ...own, RQ: required(RQ, '日期'), [`${table}_RWDMXID`]: line.GCRWDMX_RWDMXID, [`${table}_RWLX`]: line.GCRWDMX_RWLX }
    // `mustBeOpen` is evaluated before `app.next`, so a refused booking uses up no number.
    if (members.TYPE !== 'EDIT') return void addPart(app, mustBeOpen(order), part, { ...values, [`${table}_XH`]: app.next(table) })
    // The search covers the rows of this order, so the number of another order's booking is
    // refused as not existing.
    Object.assign(partsOf(app, order, part).find((row) => row[`${table}_XH`] === text(XH)) ?? refuse('该记录不存在！'), values)
  }
  // The amount is checked while the arguments are built, before the order is even looked up.
  const collect: Operation = (members, caller) =>
    book('GCSK', 'U_GCRWSK', members, caller, { U_GCRWSK_YSFJE: amount(members.BDO?.YSFJE), U_GCRWSK_BZ: text(members.BDO?.BZ) })

  app.define({
    DC_GCD_UPTBZ: head('BZ'),
    DC_GCD_UPTFWRQ: change(({ FWRQ, FWRQE }) => ({
      U_GCRWD_FWRQ: required(FWRQ, '服务日期(起)'),
      U_GCRWD_FWRQE: required(FWRQE, '服务日期(止)'),
    })),
    DC_GCD_UPTTDR: head('TDR TDRDH'),
    DC_GCD_UPTWLSN: head('WLSN'),
    DC_GCD_UPTCQGD: head('CQGD'),
    DC_GCD_UPTWGCS: head('WGCS BGBZ'),
    DC_GCD_UPTSKJE: change(({ SKJE, SKLXID }) => ({
      U_GCRWD_SFJE: text(SKJE) && amount(SKJE),
      XSSKLX_SKLXID: text(SKLXID),
      XSSKLX_SKLXMC: receiptKindName(app, SKLXID),
    })),
    DC_MYWORK_UPTZPSM: change(inspectionColumns),

    DC_GCRWSK_SAVE: collect,
    DC_MYWORKNEW_GCRWSK: collect,
    DC_GCRWJD_SAVE: (members, caller) => book('GCRWJD', 'U_GCRWJD', members, caller, { U_GCRWJD_JDSM: text(members.BDO?.JDSM) }),
    // Both completion flags of the line are written from one value and so stay equal. A `WGBZ`
    // other than "Y" takes the completion back.
    DC_MYWORKNEW_UPTRWWG(members, caller) {
      const { RWDMXID, WGBZ, BZ } = members.BDO ?? {}
      const flag = yesNo(WGBZ === 'Y')
      const line = findLine(app, findOpenOrder(app, members, caller), RWDMXID)
      Object.assign(line, { GCRWDMX_RWWGBZ: flag, GCRWDMXWG_WGBZ: flag, GCRWDMXWG_BZ: text(BZ) })
    },

    /** The ticked rows become the steps of their task type. A step that is sent under its key keeps its photos. */
    DC_GCRWDJD_SAVE(members, caller) {
      const order = findOpenOrder(app, members, caller)
      const sent = sentRows(members.GCRWDJD).filter(({ TYPE }) => TYPE === 'Y')
      // Shares of 30 and 70 pass, 30 and 60 don't. The check also guarantees at least one row, on
      // which `sent[0]` below relies.
      if (!isWhole(sent, 'WGBL')) refuse('完工比例(%)合计应等于 100%！')
      // Takes in the steps of the sent type and those without a type; steps of other types remain
      // untouched.
      const before = partsOf(app, order, 'GCRWDJD').filter(({ GCRWDJD_RWLX }) => !GCRWDJD_RWLX || GCRWDJD_RWLX === sent[0].RWLX)
      // Has to come before the rows are dropped, so that a refusal loses neither steps nor photos.
      const lost = before.find((step) => hasPhotos(step) && !sent.some(({ RWDJDID }) => RWDJDID === step.GCRWDJD_RWDJDID))
      if (lost) refuse(`${lost.GCRWDJD_XTJDMC}已有照片，不允许取消！`)
      dropParts(app, 'GCRWDJD', before)
      for (const row of sent) {
        // `before` still holds the dropped rows, so a known step brings its photos, state and note
        // along. The sent columns go on top of them, and a step without a match starts with state
        // "I" and no photos.
        const known = before.find(({ GCRWDJD_RWDJDID }) => GCRWDJD_RWDJDID === row.RWDJDID)
        const step = known ?? { GCRWDJD_RWDJDID: app.next('GCRWDJD'), GCRWDJD_ZT: 'I', GCRWDJD_IMAGE: '', GCRWDJD_BZ: '' }
        addPart(app, order, 'GCRWDJD', { ...step, ...columns('GCRWDJD_', 'RWLX PXXH XTJDMC', row), GCRWDJD_WGBL: String(number(row.WGBL)) })
      }
    },
  })
}
