/*
 * Openings for the workflow pages. Pages that show a task take its `WFID` and `WFINST`, read from
 * an order or found by searching the task list. Pages that act on a task also need what
 * `WFHandlerInit` returns, so `started` first looks for an order on which the user holds the
 * right. The two selection pages take their lists out of the same data for a submission.
 */
import { ask, askReply, con } from '@/logic/ask'
import { tavowf } from '@/logic/tavowf'
import { rowsOf } from '@/logic/values'
import type { Openings } from '../openings'

async function task() {
  // The order carries the ids of its own workflow, so this needs no search.
  const [order] = (await ask('SO_SO_VIEW', { SOID: 'XS260001' }))!
  return { WFID: order.SO_WFID, WFINST: order.SO_WFINST }
}

async function taskWithAttachments() {
  const WFID = 'ZWT_SOSQ'
  const [, found] = (await askReply('WF_GETWFSWLIST', con({ PAGEINDEX: '1', PAGESIZE: '50', WFID, SWLX: 'H', SWZT: 'A' })))!
  // Asks for one task after another and stops at the first with attachments. A missing reply
  // counts like an empty list.
  for (const { WFINST } of rowsOf(found.tWFSWListInfo))
    if ((await ask('DLG_FJ_VIEW', { WFID, WFINST }, { refused() {} }))?.length) return { WFID, WFINST }
  // Fails with a clear message, as the page would otherwise open without its ids.
  throw new Error('no demo order has attachments')
}

/** What the workflow bar hands to an action's page, on the first order where the user has that right. */
async function started(action: string, right: string) {
  const WFID = 'ZWT_SOSQ'
  // Only a task that the user has handled can be pulled back.
  const SWLX = action === 'pullback' ? 'H' : 'W'
  // One page of 50 tasks is requested, so an order beyond it is not found.
  const [, found] = (await askReply('WF_GETWFSWLIST', con({ PAGEINDEX: '1', PAGESIZE: '50', WFID, SWLX, SWZT: 'N' })))!
  // The right has to be exactly `true`; a missing answer passes on to the next task.
  // `WFHandlerInit` runs for the order that is chosen and for no other.
  for (const { WFINST } of rowsOf(found.tWFSWListInfo))
    if ((await tavowf.GetWFMenuRight(WFID, WFINST))?.[right] === true)
      return { WFID, WFINST, SUCCESSDATA: (await tavowf.WFHandlerInit(action, WFID, WFINST))! }
  throw new Error(`no demo order gives ${right}`)
}
/**
 * `name` and `right` have to match, as in 'return' with 'CanReturn': the one starts the action,
 * the other picks the order.
 */
const action = (name: string, right: string) => ({ user: 'MANAGER', extras: () => started(name, right) })
/**
 * Rights depend on who asks, and the pages that use this name 'SALES' where `action` names
 * 'MANAGER'.
 */
const submitting = async () => (await started('submit', 'CanSubmit')).SUCCESSDATA

export default {
  'html/wf/wflist2': { extras: { WFID: 'ZWT_SOSQ' } },
  'html/wf/wfview': { extras: task },
  'html/wf/wftracelist': { extras: task },
  'html/pub/selfjview': { extras: taskWithAttachments },
  'html/wf/wflist_sub2': { user: 'MANAGER', extras: { WFID: 'ZWT_SOSQ', SWLX: 'W' } },
  'html/wf/wfsubmit': action('submit', 'CanSubmit'),
  'html/wf/wfreturn': action('return', 'CanReturn'),
  'html/wf/wfdeliver': action('deliver', 'CanDeliver'),
  'html/wf/wfreject': action('reject', 'CanReject'),
  'html/wf/wfpullback': action('pullback', 'CanPullback'),
  'html/wf/wfselnextwp': { user: 'SALES', extras: async () => ({ NEXTWPLIST: (await submitting()).NextWPList }) },
  'html/wf/wfselusers': { user: 'SALES', extras: async () => ({ AWAITERLIST: (await submitting()).WFAWAITERList }) },
} satisfies Openings
