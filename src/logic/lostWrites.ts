/** A write whose reply was lost may have been stored. Its page asks before it sends again, and whoever opened the page loads anew. */
import { confirm } from '@/platform/dialogs'
import { callingWindow, type PageWindow } from '@/platform/windows'
import type { Outcome } from './request'

/** The server's names tell its questions; `_ADD` asks for the start values of a new record. */
const question = /GET|SEL|VIEW|LIST|OPENDATA|^RF_|^CAR_PUB_|RUN|_CANEDIT$|_ADD$|WLIDCHANGE$/
/** Questions that their names don't give away, and writes that do no harm twice and that no user waits for. */
const harmless = new Set(
  `PUB_ROLECSBYID SO_PUB_SOMX SO_KHWH_KHCFQK SO_KHWH_FJKH SO_PFKH_ISNBGS WF_WFHANDLERINIT WF_WFNEXTWPCHANGE
  CAR_SHJPTJ_NF CC_KHBB_ZDPD CC_KHTZ_KHXX CC_MYWORK_RUM CC_SFLI_FCSOTHADD CC_SFLI_WL CC_UYGCJSSQ_RWDID NT_SETJSBLBYPG
  SYS_APPUPDATE SYS_USERLOGIN SYS_USERLOGOUT SYS_ADDUSERPOS SYS_UPDATEPUSHMSGREADFLAG SYS_TSQDZ SYS_TSQSC SYS_TSQZD`.split(/\s+/),
)

/** Writes that are named like questions. */
const disguised = ['SO_KHFP_RUN', 'SO_LQKH_RUN', 'SO_SCKHTZ_RUN', 'CC_DZQM_VIEW']

/** What is not known to be a question counts as a write: a needless question costs less than a record stored twice. */
export const isWrite = (operation: string) => disguised.includes(operation) || (!question.test(operation) && !harmless.has(operation))

const unanswered = new WeakMap<PageWindow, Set<string>>()

function noteLost(window: PageWindow, operation: string) {
  const reload = () => window.opener?.fire('refresh1', {})
  if (window.closed) return reload()
  if (!unanswered.has(window)) {
    unanswered.set(window, new Set())
    // Not at once: the line has just failed, and the server may still be at work.
    window.onClose(reload)
  }
  unanswered.get(window)!.add(operation)
}

/** Whether the page has sent something that may be stored although no answer has come. */
export const hasLostWrites = (window: PageWindow) => !!unanswered.get(window.root)?.size

/** For a page that has read anew what it wrote: it shows what the server has, so there is nothing left to ask. */
export const forgetLostWrites = (window: PageWindow) => unanswered.get(window.root)?.clear()

export const sendsAgain = () =>
  confirm('上次提交没有收到服务器的答复，可能已经成功。再次提交可能产生重复记录，建议先返回查看。', { ok: '再次提交' })

/** `arrived` tells whether the server can have the whole request: of photos that broke off on their way it stores none. */
export async function guardWrite(operation: string, send: () => Promise<Outcome>, arrived = () => true): Promise<Outcome> {
  const window = callingWindow()?.root
  if (!window) return send()
  if (unanswered.get(window)?.has(operation) && !(await sendsAgain())) return {}
  const outcome = await send()
  const { failure, reply } = outcome
  // A status from 400 to 499 is an answer: nothing was stored, for instance because an upload was too large.
  if (failure && Math.floor(failure.status / 100) !== 4 && (failure.status || arrived())) noteLost(window, operation)
  else if (reply?.[0]?.RESULT === 'Y') unanswered.get(window)?.delete(operation)
  return outcome
}
