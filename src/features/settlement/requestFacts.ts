/** How a settlement request's editor and view show its lines and shares; `priced` adds prices and amounts. */
import { captioned, flag } from '@/logic/formats'
import type { Fact } from '@/kit'

export const processes: Record<string, string> = { BZGY: '标准工艺', JGGY: '精工工艺' }

export const lineTitle = captioned('物料编码', 'WLID')
export const lineFacts = (priced: boolean): (Fact | false)[] => [
  ['物料名称', 'WLMC', 'wide'],
  ['物料规格', 'WLGG', 'wide'],
  ['数量', 'BCSL'],
  ['是否增项', flag('SFZX')],
  priced && ['结算价格', 'JSJG'],
  priced && ['应结算金额', 'JSJE'],
  ['结算比例%', 'JSBL'],
  priced && ['本次结算金额', 'BCJE', 'strong'],
]

export const shareTitle = captioned('师傅', 'FWR')
export const shareFacts = (priced: boolean): (Fact | false)[] => [
  ['人员结算比例%', 'RYJSBL'],
  priced && ['本次结算金额', 'RYJSJE', 'strong'],
]
