import { ask } from '@/logic/ask'
import type { Openings } from '../openings'

async function task() {
  const [order] = (await ask('SO_SO_VIEW', { SOID: 'XS260001' }))!
  return { WFID: order.SO_WFID, WFINST: order.SO_WFINST }
}

export default {
  'html/wf/wflist2': { extras: { WFID: 'ZWT_SOSQ' } },
  'html/wf/wfview': { extras: task },
  'html/wf/wftracelist': { extras: task },
  'html/pub/selfjview': { extras: task },
} satisfies Openings
