import { brands, fixedChoice } from '@/logic/choices'
import type { Openings } from '../openings'

const picks = [
  brands('U_PPWH_ID'),
  brands('U_PPWH_ID', true),
  fixedChoice('选择状态', 'I,F', '初始,确认'),
  fixedChoice('选择状态', 'I,F', '初始,确认', true),
]

const noCamera = '当前连接不安全，浏览器不允许使用摄像头'

/** Pickers that have nothing to offer until their opener tells them what. */
export default {
  ...Object.fromEntries(picks.map(([path, extras]) => [path, { extras }])),
  'html/pub/selOFPROC': { extras: { OFID: 'CG_CGSQ' } },
  'html/pub/selKHDZ': { extras: { KHID: 'KH10002', KJDWID: '01' } },
  'html/pub/selmultiTCWLMX': { extras: { WLID: 'TC01', WLXX: '[{WLID:TC01,SL:1}]' } },
  // No camera and no Bluetooth are at hand here.
  'html/pub/SCAN': { empty: noCamera },
  'html/pub/SCAN1': { empty: noCamera },
  'html/pub/SelPrinter': { empty: '当前环境不支持蓝牙打印机' },
} satisfies Openings
