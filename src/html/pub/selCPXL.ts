import { definePicker } from '@/kit'
import { brands } from '@/logic/choices'

/** Product series of some brands. */
export default definePicker(({ extra }) => ({
  title: '选择产品系列',
  type: 'selCPXL',
  operation: 'DLG_SELCPXL_RUN',
  shape: 'con',
  order: 'CPXLXX PPID PAGEINDEX PAGESIZE',
  query: [
    { name: 'CPXLXX', label: '系列信息', live: true },
    {
      name: 'PPID',
      label: '品牌',
      pick: brands('U_PPWH_NAME', true),
      value: { ID: extra('PPID'), MSG: extra('PPMC') },
      live: true,
    },
  ],
  key: 'CPXL_CPXLID',
  text: 'CPXL_CPXLMC',
  facts: [['品牌', 'U_PPWH_NAME']],
}))
