/** What a pushed message says, whether it is new, and which page it opens. */
import type { PushMessage } from '@/platform/push'
import { pathOf } from '@/platform/windows'
import { ask } from './ask'
import { store } from './records'
import { textOf, type Row } from './values'

export interface Push {
  kind: string
  type: string
  id: string
  title: string
  content?: Row
}

/**
 * Reads a list of head and content, given as JSON text or already parsed; with `aps` it may lie
 * one level deeper, in the payload's own `payload`. Broken JSON, anything but a list, or an empty
 * head gives undefined.
 */
export function readPush({ payload, aps }: PushMessage): Push | undefined {
  let list: unknown = aps && payload && typeof payload === 'object' && 'payload' in payload ? payload.payload : payload
  try {
    if (typeof list === 'string') list = JSON.parse(list)
  } catch {
    return undefined
  }
  if (!Array.isArray(list) || !list[0]) return undefined
  const [head, content] = list
  return {
    kind: textOf(head.PUSHTYPE),
    type: textOf(head.MSGTYPE),
    id: textOf(head.MSGID, '0'),
    title: textOf(head.TITLE, '有新的消息'),
    content: content ?? undefined,
  }
}

/** Apple's notices may arrive twice; marks on the device tell, and old marks are cleared away. */
export function isFirstDelivery(user: string, { type, id }: Push) {
  const mark = (message: number | string) => `tavomsgaps_${user}_${type}_${message}`
  // Has to be read before the mark is set below, or no message would ever count as new.
  const first = !store.getItem(mark(id))
  store.setItem(mark(id), '1')
  const index = `tavomsgapsindex_${user}_${type}`
  const start = Number.parseInt(store.getItem(index) ?? String(Number(id) - 10))
  // The index only rises, so a repeated or older id clears nothing and the newest message keeps
  // its mark. Without an index, id 120 starts at 110, removes marks 110 to 119 and stores 120. One
  // call removes at most 50 marks, however far the ids have jumped.
  if (start < Number(id)) {
    for (let old = start; old < Math.min(Number(id), start + 50); old++) store.removeItem(mark(old))
    store.setItem(index, id)
  }
  return first
}

/**
 * Keyed by the workflow's `WFID`; a workflow listed here needs no question to the server.
 */
const approvalPages: Record<string, string> = {
  ZWT_SOSQ: 'html/SO/SO_SO/soview',
  ZWT_KHYXSJ: 'html/SO/SO_KHYXSJ/khyxview',
  GG_GGFB: 'html/oa/ggfbview',
  SP_TYSP: 'html/oa/tyspview',
  ZWT_SOBG: 'html/SO/SO_SOBG/sobgview',
  FY_BXD: 'html/ER/ER_FYBXWH/feiyongbaoxiaoview',
  DC_GCD: 'html/DC/DC_GCD/gcdview',
}

/** The page that shows what the message is about, if its type has one. */
export async function pageOf({ type, content }: Push): Promise<string | undefined> {
  if (type === '1020') return 'html/oa/dzggview'
  if (type !== '1010') return undefined
  const workflow = textOf(content?.WFID)
  if (Object.hasOwn(approvalPages, workflow)) return approvalPages[workflow]
  // Asked without a waiting box, and a refusal is ignored: with no definition the general workflow
  // page opens.
  const [definition] = (await ask('WF_GETWFDEF', { WFID: workflow }, { box: false, refused: () => {} })) ?? []
  return definition?.MURLBZ === 'Y' && definition.MURL ? pathOf(`html/${definition.MURL}`) : 'html/wf/wfview'
}
