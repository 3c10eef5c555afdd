import { definePicker } from '@/kit'

/** The names of the checklists' templates; a name is its own key. */
export default definePicker(() => ({
  title: '选择单据名称',
  type: 'selDJMC',
  operation: 'CC_DJMC_RUN',
  shape: 'con',
  query: [{ name: 'DJMC', label: '单据名称' }],
  key: 'GCTKLX_DJMC',
  text: 'GCTKLX_DJMC',
}))
