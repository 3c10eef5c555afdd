/*
 * Finds task lines by order, task, customer and service dates, and answers the whole row as
 * `FORM`.
 */
import { definePicker, type Field } from '@/kit'
import { daysFromToday } from '@/logic/values'

/**
 * A function, so the start date, sixty days back, is worked out anew on each call and not once
 * when the module loads.
 */
const conditions = (): Field[] => [
  { name: 'SOID', label: '订单号' },
  { name: 'RWDID', label: '任务单号' },
  { name: 'KHXX', label: '客户信息' },
  { name: 'FWRQQ', label: '服务日期起', kind: 'date', value: daysFromToday(-60) },
  { name: 'FWRQZ', label: '服务日期止', kind: 'date' },
]

/** A task line to settle. One task order may stand in several rows. */
export default definePicker(() => ({
  title: '选择任务单',
  type: 'selUYGCD',
  operation: 'DLG_SELUYGCD_RUN',
  shape: 'con',
  query: conditions().map((field) => ({ ...field, live: true, untrimmed: true })),
  key: 'RWDID MXID',
  text: 'RWDID',
  facts: [
    ['客户名称', 'KHMC', 'brief'],
    ['客户地址', 'KHDZ', 'wide'],
    ['任务单号', 'RWDID'],
    ['任务类型', 'U_RWLX_NAME'],
    ['服务日期起', 'FWRQ'],
    ['服务日志止', 'FWRQE'],
    ['服务人员', 'FWR'],
    ['监理人员', 'JLR'],
    ['工程系统', 'U_GCXTFL_NAME'],
  ],
  // Rows are told apart by `RWDID` and `MXID` together; the answer splits them into `ID` and
  // `RWDXH`.
  answer: ([row]) => ({ ID: row.RWDID, FORM: row, RWDXH: row.MXID }),
}))
