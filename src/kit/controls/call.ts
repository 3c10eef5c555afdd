import { copyText, dial } from '@/platform/device'
import { choose, confirm, toast } from '@/platform/dialogs'
import { textOf } from '@/logic/values'

/** Dials after a question. Of a text with several numbers the user chooses one; without a number it does nothing. */
export async function callNumber(text: unknown) {
  const parts = textOf(text).split(/[,/，、]/)
  const numbers = [...new Set(parts.map((part) => part.trim()))].filter((part) => /\d/.test(part))
  const number = numbers.length > 1 ? await choose(numbers) : numbers[0]
  if (number && (await confirm(`是否拨打 ${number} 电话？`, { ok: '拨打' }))) dial(number)
}

/** Copies a customer's address, to be pasted into a map or a message. */
export const copyAddress = (address: unknown) =>
  copyText(textOf(address)).then(
    () => toast('客户地址复制成功'),
    () => toast('复制失败！'),
  )
