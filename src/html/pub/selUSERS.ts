/*
 * Searches users with the conditions and facts shared with the users feature, so a change there
 * shows here too. The opener's `KJDWID` bounds the companies and is also preset, as an id without
 * a name.
 */
import { userFacts, userQuery } from '@/features/users/users'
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
    ...userQuery,
    { name: 'ROID', label: '角色', pick: tableChoice('角色', 'ROLE', 'ROID as ID, RONAME as MSG', '', 'ROID') },
  ],
  first: { USERTYZT: '' },
  key: 'USRID',
  text: 'USRNAME',
  facts: userFacts,
  // Both values come from the opener, not from the chosen user.
  answer: () => ({ LX: extra('LX'), ROCLASS: extra('ROCLASS') }),
}))
