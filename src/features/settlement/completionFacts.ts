/** How a completion settlement's editor and view show its lines. */
import { actualAmount, dueAmount, periodName } from '@/logic/CC/CC_WGJSD/wgjsdedit'
import { captioned } from '@/logic/formats'
import type { Fact } from '@/kit'

export const lineTitle = captioned('物料名称', 'WLMC')
export const lineFacts: Fact[] = [
  ['物料规格', 'WLGG', 'wide'],
  ['应结数量', 'YJSSL'],
  ['应结金额', dueAmount, 'strong'],
  ['实结数量', 'SJSSL'],
  ['实结金额', actualAmount],
  ['结算单价', 'JSJG'],
  ['工期', ({ GQ }) => periodName(GQ)],
  ['备注', 'BZ', 'wide'],
]
