import { copyText, dial } from '@/platform/device'
import { confirm, toast } from '@/platform/dialogs'
import { textOf } from '@/logic/values'

/** Dials after a question; without a number it does nothing. */
export async function callNumber(number?: string) {
  if (number && (await confirm(`是否拨打 ${number} 电话？`, { ok: '拨打' }))) dial(number)
}

/** Copies a customer's address, to be pasted into a map or a message. */
export const copyAddress = (address: unknown) =>
  copyText(textOf(address)).then(
    () => toast('客户地址复制成功'),
    () => toast('复制失败！'),
  )
