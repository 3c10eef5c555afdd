/** Signing for goods that have left the warehouse, with photos. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, equals, from, until, whether, type Documents } from '../../declare'
import { replacePhotos } from '../../photos'
import { columns, text } from '../../values'
import { shown as shownOrder } from '../orders'
import { byCustomer, shownLine } from './note'
import { isIssued } from './stock'

/**
 * Any one of these three is enough for a signature. They are entered by hand, while SOTH_QSR holds
 * the id of the user who recorded it and decides whether a note counts as signed.
 */
const signers = ['QSFWR', 'QSKH', 'QSQTR']
const entered = [...signers, 'QSRQ', 'QSSM']

export function defineSignOff(app: Application, notes: Documents) {
  // Each operation on a single note goes through here, so that nothing can be signed, viewed or
  // photographed before the goods have left.
  function issued(members: Row, caller: Caller) {
    const note = notes.find(members, caller)
    return isIssued(note) ? note : refuse('该发货单尚未出库！')
  }
  // All checks come before the first change, so a refused signature leaves the note untouched.
  function sign(note: Row, members: Row, user: Row) {
    if (note.SOTH_QSR) refuse('该发货单已签收！')
    if (!signers.some((name) => text(members[name]))) refuse('签收人至少填写一位！')
    if (!text(members.QSRQ)) refuse('签收日期未填写！')
    Object.assign(note, columns('SOTH_', entered.join(' '), members), { SOTH_QSR: user.USRID })
  }
  // Under rule 3 nobody may cancel, under rule 1 only the user who signed; other values leave it
  // open to whoever can reach the note.
  function cancel(note: Row, user: Row) {
    const rule = app.parameter('OQ00000428', user)
    if (!note.SOTH_QSR) refuse('该发货单尚未签收！')
    if (rule === '3' || (rule === '1' && note.SOTH_QSR !== user.USRID)) refuse('没有取消签收的权限！')
    // Empties the entered columns and the signer, which makes the note unsigned again. The photos
    // stay.
    for (const name of [...entered, 'QSR']) note[`SOTH_${name}`] = ''
  }

  app.define({
    SD_SPQS_RUN: notes.list({
      // The list starts from the notes visible to the caller and drops those not yet issued,
      // before any filter applies.
      rows: (_, caller) => notes.visible(caller).filter(isIssued),
      filters: {
        KHXX: byCustomer(app),
        KJDWID: equals('SOTH_KJDWID'),
        CKDID: contains('KC_KCBH'),
        FHRQS: from('SOTH_SJRQ'),
        FHRQE: until('SOTH_SJRQ'),
        QSRQS: from('SOTH_QSRQ'),
        QSRQE: until('SOTH_QSRQ'),
        QSR: contains(...signers.map((name) => `SOTH_${name}`)),
        // Where a note names no collector, its writer fetches the goods.
        ZJBZ: (note, wanted, { user }) => wanted !== 'Y' || (note.U_SOTH_THRID || note.SOTH_CJRID) === user.USRID,
        QSBZ: whether((note) => note.SOTH_QSR),
      },
      show(note, { user }) {
        // A note made for a task order, or for neither, has no order; its system name then stays
        // empty.
        const order = app.find('SO', 'SO_SOID', note.SOTH_SOID)
        const U_GCXTFL_NAME = order ? shownOrder(app, order).U_GCXTFL_NAME : ''
        return { ...note, SOID: note.SOTH_SOID, U_GCXTFL_NAME, OQ00000428: app.parameter('OQ00000428', user) }
      },
    }),
    SD_SPQS_VIEW(members, caller) {
      const note = issued(members, caller)
      // The photos belong to the note, but the reply consists of lines only, so each line repeats
      // them.
      return notes.linesOf(note).map((line) => ({ ...shownLine(app, line), SOTH_QSIMAGE: note.SOTH_QSIMAGE }))
    },
    SD_SPQS_QS(members, caller) {
      const note = issued(members, caller)
      // One operation serves both directions: "Y" signs, and anything else cancels.
      return members.QSBZ === 'Y' ? sign(note, members, caller.user) : cancel(note, caller.user)
    },
    SAVESPQS(members, caller) {
      const note = issued(members, caller)
      note.SOTH_QSIMAGE = replacePhotos(app, note.SOTH_QSIMAGE, { folder: 'SPQS', IMG: members.IMG, files: caller.files })
    },
  })
}
