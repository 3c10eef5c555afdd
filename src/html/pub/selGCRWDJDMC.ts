import { definePicker } from '@/kit'

/** The names of progress steps, for the conditions of lists. */
export default definePicker(() => ({
  title: '选择进度名称',
  type: 'GCRWDJDMC',
  operation: 'DLG_SELGCRWDJDMC_RUN',
  shape: 'con',
  query: [{ name: 'MC', label: '进度名称' }],
  key: 'GCRWDJD_XTJDMC',
  text: 'GCRWDJD_XTJDMC',
}))
