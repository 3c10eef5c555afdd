/*
 * Defines the dialog for choosing a complaint. The caller's company goes with every search, and
 * bFilterKJDW is Y unless the caller passes another value. The chosen row is then reduced to the
 * answer.
 */
import { definePicker } from '@/kit'

/** Complaints, each with its customer. */
export default definePicker(({ extra }) => ({
  title: '选择投诉单',
  type: 'GCTSD',
  operation: 'DLG_SELGCTSD_RUN',
  shape: 'con',
  members: { KJDWID: extra('KJDWID'), bFilterKJDW: extra('bFilterKJDW', 'Y') },
  query: [
    { name: 'TSDID', label: '投诉单号', live: true },
    { name: 'CJRQB', label: '制单日期(起)', kind: 'date', live: true },
    { name: 'CJRQE', label: '制单日期(止)', kind: 'date', live: true },
    { name: 'TSRQB', label: '投诉日期(起)', kind: 'date', live: true },
    { name: 'TSRQE', label: '投诉日期(止)', kind: 'date', live: true },
    { name: 'KHXX', label: '客户信息', live: true },
  ],
  key: 'GCTSD_ID',
  text: 'GCTSD_KHMC',
  facts: [
    ['客户地址', 'GCTSD_KHDZ', 'wide'],
    ['客户编码', 'GCTSD_KHID'],
    ['客户电话', 'GCTSD_KHDH'],
    ['投诉日期', 'TSRQ'],
    ['投诉单号', 'GCTSD_ID'],
    ['投诉分类', 'U_RWLX_NAME'],
    ['投诉原因', 'U_TSBFXLX_BMYLX'],
  ],
  // MSG is the complaint number, although the rows are headed by the customer's name; the
  // customer's data go along under shorter names.
  answer: ([row]) => ({ MSG: row.GCTSD_ID, KHID: row.GCTSD_KHID, KHMC: row.GCTSD_KHMC, KHDZ: row.GCTSD_KHDZ, KHDH: row.GCTSD_KHDH }),
}))
