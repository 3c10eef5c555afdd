import { definePicker } from '@/kit'

/** The progress steps of one task order; `INF` is the chosen step with its photos. */
export default definePicker(({ extra }) => ({
  title: '选择工程进度',
  type: 'selGCRWDJDBYID',
  operation: 'DLG_SELGCRWDJDBYID_RUN',
  shape: 'con',
  members: { RWDID: extra('RWDID'), KJDWID: extra('KJDWID') },
  query: [{ name: 'JDXX', label: '进度信息', live: true }],
  key: 'ID',
  text: 'MC',
  answer: ([step]) => ({ MC: step.MC, INF: step }),
}))
