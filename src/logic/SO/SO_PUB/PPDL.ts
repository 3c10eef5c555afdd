/** Brand registration: the quota that stands before its page, and the record that it sends. */
import { toast } from '@/platform/dialogs'
import { askEither, isYes, refusal } from '../../ask'
import { numberOf, textOf, type Row } from '../../values'

/** Whether the user may have one more registration waiting for approval; says so when not. "none" tells that the server has no quota at all. */
export async function withinQuota() {
  const reply = await askEither('DLG_PPDLBBSLKZ_RUN')
  if (!reply) return false
  const { OQ00000467: quota, DLSL: waiting } = reply[1] ?? {}
  const accepted: boolean = isYes(reply)
  const free = accepted ? !textOf(quota) || numberOf(quota) > numberOf(waiting) : refusal(reply) === '未查询到数据！'
  if (!free) toast(accepted ? '未审批报备超过允许报备数量' : refusal(reply))
  return free && (accepted ? 'within' : 'none')
}

/** The parts of the address with this text; of several, the last. */
export function addressParts(addresses: Row[], text: string): Row {
  const address = addresses.filter(({ U_KHDZ_DZ }) => textOf(U_KHDZ_DZ).trim() === text).at(-1) ?? {}
  return Object.fromEntries(['QY', 'XQ', 'NO', 'UNIT', 'ROOM', 'MJ', 'HX'].map((part) => [part, textOf(address[`U_KHDZ_${part}`])]))
}
