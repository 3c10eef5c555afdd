import { definePicker } from '@/kit'
import { companies } from '@/logic/choices'
import { textOf } from '@/logic/values'

/** Referrers: designers and brokers who bring in customers. A company given by name is preset, a mere id only bounds the choice. */
export default definePicker(({ extra }) => ({
  title: '选择推单人',
  type: 'TDR',
  operation: 'NT_GETCXTDR',
  order: 'PAGEINDEX PAGESIZE KJDWID JJRXX WHERE',
  members: { WHERE: extra('WHERE') },
  query: [
    {
      name: 'KJDWID',
      label: '公司',
      pick: companies(extra('KJDWID', 'ZWTU026')),
      value: extra('KJDWMC') && { ID: extra('KJDWID'), MSG: extra('KJDWMC') },
      live: true,
    },
    { name: 'JJRXX', label: '推单人信息', live: true },
  ],
  key: 'U_SJSWH_HYH',
  text: 'U_SJSWH_HYH - U_SJSWH_SJSMC',
  facts: (row) => [
    ['销售部门', 'BMMC', 'wide'],
    ['经纪人部门', 'JJRBMMC', 'wide'],
    ['联系电话', 'U_SJSWH_TEL', textOf(row.U_SJSWH_TEL) ? 'wide' : false],
  ],
  answer: ([row]) => ({ MSG: row.U_SJSWH_SJSMC, TDRDH: row.U_SJSWH_TEL }),
}))
