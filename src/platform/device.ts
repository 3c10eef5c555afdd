/** The device and the running application. */
import pkg from '../../package.json'
import { toast } from './dialogs'
import { leaveUnasked } from './inputs'

export type Orientation = 'portrait' | 'landscape'

const agent = () => (typeof navigator === 'undefined' ? '' : navigator.userAgent)
export const isIOS = () => /iPhone|iPad|iPod/i.test(agent())
/** As the server expects it: "IOS" on Apple devices. */
export const osName = () => (isIOS() ? 'IOS' : 'ANDROID')

export const application = {
  name: '暖通经销通',
  version: pkg.version,
  description: '暖通设备经销商的销售、安装与服务平台',
}

/** Only an installed, full-screen application may lock; elsewhere the phone decides. */
export function lockOrientation(orientation: Orientation) {
  const screenOrientation = globalThis.screen?.orientation as any
  screenOrientation?.lock?.(orientation)?.catch(() => {})
}

export const restart = () => location.reload()
/** Browsers close only windows that a script opened; the others stay. */
export const quit = () => close()
/** Addresses from the server open outside only when they are web addresses. */
export function openOutside(address: string) {
  if (!/^https?:\/\//i.test(address)) return toast('打开出错：不是有效的网址')
  // With "noopener" the browser would not tell whether the window has opened.
  const opened = open(address, '_blank')
  if (opened) opened.opener = null
  else toast('打开出错：浏览器阻止了新窗口')
}
export const dial = (number: string) =>
  leaveUnasked(() => {
    location.href = `tel:${number.replace(/[^\d+*#,]/g, '')}`
  })

export async function copyText(text: string) {
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  // Without https there is no clipboard interface, only the old command.
  const field = document.body.appendChild(Object.assign(document.createElement('textarea'), { value: text }))
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('the browser refused to copy')
}

/** The phone asks the user once; later the settings decide. */
export async function askForNotices() {
  if (typeof Notification !== 'undefined' && Notification.permission === 'default') await Notification.requestPermission()
}
/** What the phone's settings say of this application's notices. */
export const noticesAllowed = () => typeof Notification !== 'undefined' && Notification.permission === 'granted'
