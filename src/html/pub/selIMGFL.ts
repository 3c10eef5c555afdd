import { definePicker } from '@/kit'
import { flag } from '@/logic/formats'

/** Categories of photos for a task type and a product system. */
export default definePicker(({ extra }) => ({
  title: '选择图片分类',
  type: 'IMGFL',
  operation: 'DLG_SELIMGFL_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE RWLX FLXX XTID',
  members: { RWLX: extra('RWLX'), XTID: extra('XTID') },
  query: [{ name: 'FLXX', label: '分类信息' }],
  key: 'IMGFL_ID',
  text: '分类信息：IMGFL_MC',
  facts: [
    ['物料类别', 'PL_MC'],
    ['是否必传', flag('IMGFL_UPBZ')],
  ],
  answer: ([row]) => ({ MSG: row.IMGFL_MC }),
}))
