/** The lines and the workers' shares of a settlement request in its editor. */
import { shallowRef, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { ask, askEither, con, insist, isYes, refusal } from '@/logic/ask'
import * as rules from '@/logic/CC/CC_UYGCJSSQ/uygcjssqedit'
import { linesText, type Line } from '@/logic/lines'
import { nestedRows, textOf, type Row } from '@/logic/values'
import { useLines, usePage, type Form } from '@/kit'

/** `stored` is element 1 of the view's reply, and `settings` its head or, for a new request, the defaults. */
export function useRequestLines(form: Form, stored: Row, settings: Row) {
  const page = usePage()
  const { values } = form
  const lines = useLines({
    start: 0,
    editor: 'html/CC/CC_UYGCJSSQ/uygcjssq-editwl',
    // The same conversion as in `sent` below, so the line editor is handed a line in the form in
    // which the request itself sends it.
    hand: (line) => rules.sentLine(values.ID, line),
    extras: () => ({
      CS_MXJSJG: textOf(settings.MXJSJG, 'N'),
      CS_MXJSBL: textOf(settings.MXJSBL, 'N'),
      GCJSSQOPID: textOf(settings.GCJSSQ_OPID),
    }),
  })
  lines.fill(nestedRows(stored.GCJSSQMX).map(rules.storedLine))

  // Stored amounts stand until the first change.
  const shares = shallowRef(nestedRows(stored.GCRWDJSMX).map(rules.storedShare))
  // Puts a new array in place, because a shallowRef doesn't notice changes inside the old one. The
  // watcher below passes the current shares back in as the workers, so `sharedOut` has to accept
  // its own result.
  const shareOut = (workers: Row[]) => void (shares.value = rules.sharedOut(workers, lines.lines))
  watch(
    () => lines.lines,
    () => shareOut(shares.value),
    { deep: true },
  )

  const pricedBy = () => ({ roomType: { ID: values.FWHX, MSG: form.shown('FWHX') }, process: values.SGGY })
  // The choice that the present prices belong to. It moves on only where the new choice is
  // accepted, so that `reprice` has something to go back to.
  let priced = pricedBy()
  // Numbers the price requests. If the choice changes twice, the reply to request 1 finds the
  // count at 2 and is dropped, so a late answer can't overwrite newer prices.
  let pricings = 0

  return {
    lines,
    shares,

    /** After a task line has filled the head; false when no answer comes. */
    async loadCrew() {
      const reply = await askEither('CC_UYGCJSSQ_GETGCRWDJSMX', con(form.members('RWDID RWDXH KJDWID')))
      if (!reply) return false
      if (!isYes(reply)) toast(refusal(reply))
      priced = pricedBy()
      // Element 0 of the reply is its status, so the workers start at 1. A refusal empties the
      // shares and still counts as an answer.
      shareOut(isYes(reply) ? reply.slice(1).map((worker) => rules.newShare(worker, values)) : [])
      return true
    },

    applyRatio: () => lines.lines.forEach((line) => rules.changeLine(line, { JSBL: values.JSBL })),

    /** Without new prices the head goes back to the choice that the old ones belong to. */
    async reprice() {
      const own = ++pricings
      const table = await ask('CC_UYGCJSSQ_GETGCJSJG', con(form.members('FWHX')))
      if (own !== pricings) return
      // With no lines there is nothing to price, so the new choice stands even without a table.
      if (table || !lines.lines.length) {
        priced = pricedBy()
        return rules.reprice(lines.lines, table ?? [], values.SGGY)
      }
      form.set('FWHX', priced.roomType)
      form.set('SGGY', priced.process)
    },

    async addMaterials() {
      const extraItems = form.shown('JSLX').includes('增项')
      const chosen = await page.pick('html/pub/selmultiWL', { WLZL: extraItems ? '2,3,4,5' : '' })
      // A picker that was left, or a choice without an ID, ends here without a request.
      const rows = chosen?.ID && (await insist('CC_UYGCJSSQ_GETWLXX', con({ WLID: chosen.ID, FWHX: form.text('FWHX') })))
      if (rows) lines.add(rows.map((row) => rules.newLine(row, values, { SFZX: extraItems ? 'Y' : 'N', BCSL: chosen.SL?.[row.WL_WLID] })))
    },

    async importQuotation() {
      const { SOID, FWHX } = form.members('SOID FWHX')
      if (!SOID) return toast('报价单号不允许为空!')
      const chosen = await page.pick('html/pub/selmultiSOMX', { REMOVESOXHLIST: rules.importedLines(lines.lines), SOID, jgdisplay: 'N' })
      const rows = chosen?.ID && (await insist('CC_UYGCJSSQ_GETSOWLXX', con({ SOXH: chosen.ID, SOID, FWHX })))
      if (rows) lines.add(rows.map((row) => rules.newLine(row, values, { BCSL: row.SOMX_XQSL, SOID: row.SOMX_SOID, SOXH: row.SOMX_SOXH })))
    },

    editLine(line: Line) {
      // A line without WLID opens nothing and gives no message.
      if (rules.isConcealed(line)) toast('从隐蔽结算单带过来的明细不允许修改!')
      else if (line.WLID) void lines.edit([line])
    },

    // A function, so that the ID, lines and shares are read at the moment of sending.
    sent: () => ({
      GCJSSQMX: lines.text((line) => rules.sentLine(values.ID, line)),
      GCRWDJSMX: linesText(shares.value.map((share) => rules.sentShare(values.ID, share))),
    }),
  }
}
