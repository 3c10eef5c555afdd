/** Attachments of records and of workflow instances: pictures with their thumbnails, and other files. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { kindsOf } from '../../declare'
import { anyModule, hasModule } from '../../rights'
import { text } from '../../values'
import { rightsOf, taskOf } from '../../workflow'
import { seedAttachments } from './rows'
import { attach, attachmentsOf, setOf } from './store'

export { attach, attachmentsOf }

export const needs = ['orders']

export default function attachments(app: Application) {
  /** Attachments are open to whoever may read their document. Where no kind of document claims them, the task or the menu decides. */
  function mayRead(members: Row, caller: Caller) {
    // After setOf either WFINST is filled or SJB and UID are, never both, so testing WFINST alone
    // is enough to choose the way of looking up below.
    const { SJB, UID, WFINST } = setOf(members)
    // Every kind of document that finds a row adds one true or false; a kind that finds none adds
    // nothing. An empty list therefore means that nobody claims the attachments, which is
    // different from a refusal.
    const claims = kindsOf(app).flatMap((documents) => {
      const row = WFINST ? documents.byInstance(WFINST) : documents.kind.attachments === SJB && documents.byKey(UID)
      return row ? [documents.mayRead(row, caller)] : []
    })
    // One document that may be read is enough. If there are claims and all are false, the answer
    // is no, without trying the weaker test by task or menu.
    if (claims.length) return claims.includes(true)
    return WFINST ? rightsOf(app, taskOf(app, WFINST), caller.user).CanTrace : hasModule(app, caller.user, anyModule)
  }
  // Listing, deleting and saving all pass through here first, so each is refused before it touches
  // a row.
  const readable = (members: Row, caller: Caller) => (mayRead(members, caller) ? attachmentsOf(app, members) : refuse('没有此附件的权限！'))

  app.define({
    DLG_FJ_VIEW: (members, caller) => readable(members, caller).map(({ XH, NAME, PATH, WHSJ, DEL }) => ({ XH, NAME, PATH, WHSJ, DEL })),
    DLG_FJ_DEL(members, caller) {
      // XH is counted separately for each set, so number 3 can exist in many sets. The search must
      // stay within the rows of the named set.
      const row = readable(members, caller).find(({ XH }) => XH === text(members.FJXH)) ?? refuse('附件不存在或已删除！')
      // This holds for the uploader too, and so stands before the question of who uploaded the
      // file.
      if (row.SJB === 'KH') refuse('客户附件不允许删除！')
      if (row.USRID !== caller.user.USRID) refuse('只能删除自己上传的附件！')
      app.remove('FJ', row)
    },
    SAVEFJ(members, caller) {
      // The rows are not needed here; the call is made for its refusal, so that nobody adds files
      // to a document they can't read.
      readable(members, caller)
      if (!caller.files.length) refuse('没有收到文件！')
      for (const file of caller.files) attach(app, members, file.name, file, caller.user.USRID)
    },
  })
  seedAttachments(app)
}
