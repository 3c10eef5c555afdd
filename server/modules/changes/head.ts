import type { Application, Row } from '../../app'
import { columns } from '../../values'
import { shown } from '../orders'

/** What a change keeps of its order, as that stands when the change is written. */
export function headColumns(app: Application, stored: Row): Row {
  const order = shown(app, stored)
  return {
    ...columns('U_SOBG_', 'SOID=SO_SOID KJDWID=SO_KJDWID KHID=SO_KHID BMID=SO_BMID TXY=SO_TXY DDRQ', order),
    ...columns('U_SOBG_', 'LLDID=U_SO_LLDID KHMC=U_SO_KHMC KHDZ=U_SO_KHDZ KHDH=U_SO_KHDH', order),
    ...columns('', 'DDRQ BM_MC XTMC=U_GCXTFL_NAME YHTJE=SO_ZJE', order),
  }
}
