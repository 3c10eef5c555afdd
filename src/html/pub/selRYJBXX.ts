/*
 * Searches staff five to a page and answers names, companies and phone numbers as lists. The
 * opener's `sKJDWIDLIST` both bounds the company condition and goes out as a fixed member, so it
 * still limits the search when no company is picked. `TYBZ` is fixed to "N", which the user can't
 * change.
 */
import { definePicker } from '@/kit'
import { companies } from '@/logic/choices'
import { commaList } from '@/logic/values'

/** Service and installation staff; `sRYLX` is the staff type, `sJLBZ` "Y" asks for supervisors. */
export default definePicker(({ extra }) => ({
  title: '选择人员',
  type: 'RYJBXX',
  many: extra('MULTI', 'N') !== 'N',
  operation: 'NT_GETCXRYJBXX',
  size: 5,
  order: 'PAGEINDEX PAGESIZE KJDWID RYXX RYLX JLBZ TYBZ KJDWIDLIST',
  members: { RYLX: extra('sRYLX'), TYBZ: 'N', KJDWIDLIST: extra('sKJDWIDLIST') },
  query: [
    { name: 'KJDWID', label: '公司', pick: companies(extra('sKJDWIDLIST')) },
    { name: 'RYXX', label: '人员信息' },
    {
      name: 'JLBZ',
      label: '监理人员',
      kind: 'select',
      options: [
        ['N', '不限'],
        ['Y', '仅监理'],
      ],
      value: extra('sJLBZ') === 'Y' ? 'Y' : 'N',
    },
  ],
  key: 'U_RYJBXX_RYID',
  text: '人员名称：U_RYJBXX_XM',
  facts: [
    ['人员编码', 'U_RYJBXX_RYID', 'wide'],
    ['联系方式', 'U_RYJBXX_LXFS', 'wide'],
    ['所属公司', 'KJDW_JC', 'wide'],
  ],
  // Three lists are built from the same chosen rows; `LX` is "1" if the opener gave no `sLX`.
  answer: (chosen) => ({
    MSG: commaList(chosen, 'U_RYJBXX_XM'),
    RYKJDWID: commaList(chosen, 'U_RYJBXX_KJDWID'),
    RYDH: commaList(chosen, 'U_RYJBXX_LXFS'),
    LX: extra('sLX', '1'),
  }),
}))
