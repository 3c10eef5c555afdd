import { dial } from '@/platform/device'
import { confirm } from '@/platform/dialogs'

/** Dials after a question; without a number it does nothing. */
export async function callNumber(number?: string) {
  if (number && (await confirm(`是否拨打 ${number} 电话？`, { ok: '拨打' }))) dial(number)
}
