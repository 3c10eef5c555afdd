/** What lists of the system's users ask and show. */
import type { Fact, Field } from '@/kit'

export const userQuery: Field[] = [
  { name: 'USERXX', label: '人员信息', untrimmed: true },
  {
    name: 'USERTYZT',
    label: '用户状态',
    kind: 'select',
    options: [
      ['N', '未停用'],
      ['Y', '已停用'],
      ['', '所有'],
    ],
    value: 'N',
  },
]

export const userFacts: Fact[] = [
  ['编码', 'USRID'],
  ['部门', 'BM_MC'],
  ['公司', 'KJDW_QC', 'wide'],
]
