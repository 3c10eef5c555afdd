/** What the screens of the warehouse share. */
import { askYesOrNo, toast } from '@/platform/dialogs'
import { speaker } from '@/platform/sound'
import { stack } from '@/platform/windows'
import { ownUser } from '@/logic/choices'
import { tavosys } from '@/logic/tavosys'
import { textOf } from '@/logic/values'
import { usePage, type Field } from '@/kit'

export const operatorFields = (): Field[] => [
  { name: 'CZR', label: '操作人', kind: 'read', value: ownUser() },
  { name: 'CZSJ', label: '操作时间', kind: 'read', value: tavosys.getDateTime() },
]

export const collectorFields: Field[] = [
  {
    name: 'THRID',
    label: '提货人',
    from: ['U_SOTH_THRID', 'U_SOTH_THR'],
    pick: ['html/pub/selRYJBXX', { sLX: '1' }],
    // Without a stored number, the one that was typed for him stays.
    picked: ({ RYDH, again }, form) => textOf(RYDH) && form.setAll({ THRDH: RYDH }, again),
    empties: 'THRDH',
  },
  { name: 'THRDH', label: '提货人电话', kind: 'phone', from: 'U_SOTH_THRDH' },
]

/** Leaving asks first, in other words once all is booked. Gives what ends a successful save. */
export function useLeaving(verb: string, unbooked: () => boolean) {
  const page = usePage()
  let savezt = false
  page.onBack(() => askYesOrNo(savezt && !unbooked() ? `${verb}成功,是否确定退出? ` : '是否确定退出? '))
  return async (message?: string) => {
    if (message) toast(message)
    savezt = true
    page.tell('refresh')
    if (!page.window.closed) await page.back()
  }
}

export async function startPlay() {
  if (!speaker.play) return toast('音频错误请联系管理员！')
  await speaker.play('audio/djx.mp3').catch((error: Error) => toast(`Audio play error: ${error.message}`))
}

/** The camera opens again after each barcode, until the user cancels it. */
export function useContinuousCamera() {
  const page = usePage()
  const cameras = ['html/pub/SCAN', 'html/pub/SCAN1']
  let iscontinuity = false
  let iScanIndex = 0
  page.on('reevent', ({ type }) => type === 'BARCODEQX' && (iscontinuity = false))
  return {
    start() {
      iscontinuity = true
      page.open(cameras[(iScanIndex = 0)])
    },
    continueSCAN() {
      // A late beep or a handheld scan must not pile up cameras.
      if (iscontinuity && stack.at(-1) === page.window) page.open(cameras[(iScanIndex = 1 - iScanIndex)])
    },
  }
}
