import { definePicker } from '@/kit'
import { companies, tableChoice } from '@/logic/choices'

/** Users of the system, within the companies `KJDWID` and the role class `ROCLASS`. */
export default definePicker(({ extra }) => ({
  title: '选择用户',
  type: 'USERS',
  many: extra('MULTI', 'N') !== 'N',
  operation: 'SYS_GETUSERSLIST',
  order: 'PAGEINDEX PAGESIZE KJDWID USERXX USERTYZT ROCLASS ROID',
  members: { ROCLASS: extra('ROCLASS') },
  query: [
    {
      name: 'KJDWID',
      label: '公司',
      pick: companies(extra('KJDWID')),
      value: { ID: extra('KJDWID') },
    },
    { name: 'USERXX', label: '人员信息' },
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
    { name: 'ROID', label: '角色', pick: tableChoice('角色', 'ROLE', 'ROID as ID, RONAME as MSG', '', 'ROID') },
  ],
  first: { USERTYZT: '' },
  key: 'USRID',
  text: 'USRNAME',
  facts: [
    ['编码', 'USRID'],
    ['部门', 'BM_MC'],
    ['公司', 'KJDW_QC', 'wide'],
  ],
  answer: () => ({ LX: extra('LX'), ROCLASS: extra('ROCLASS') }),
}))
