import { definePicker } from '@/kit'

/** Entries of work logs; `ZJBZ` "Y" leaves the user's own, `GN` names the document that asks. */
export default definePicker(({ extra }) => ({
  title: '选择工作日志',
  type: 'GZRZ',
  operation: 'DLG_GZRZ_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE ZYXX GN ZJBZ',
  members: { GN: extra('GN'), ZJBZ: extra('ZJBZ') },
  query: [{ name: 'ZYXX', label: '摘要' }],
  key: 'GZRZ_RZBH',
  text: '摘要：GZRZ_ZY',
  facts: [['日志编号', 'GZRZ_RZBH', 'wide']],
  answer: ([row]) => ({ MSG: row.GZRZ_ZY, LX: extra('LX') }),
}))
