import { definePicker } from '@/kit'

/** Suppliers. */
export default definePicker(() => ({
  title: '选择供应商',
  type: 'GYS',
  operation: 'SYS_GETGYSLIST',
  order: 'PAGEINDEX PAGESIZE GYSXX GYSTYZT',
  query: [
    { name: 'GYSXX', label: '供应商信息' },
    {
      name: 'GYSTYZT',
      label: '停用状态',
      kind: 'select',
      options: [
        ['', '所有'],
        ['N', '未停用'],
        ['Y', '已停用'],
      ],
    },
  ],
  key: 'GYS_GYSID',
  text: 'GYS_JC',
  facts: [['编码', 'GYS_GYSID']],
}))
