/** Registers of people by what they do: service and installation staff, and salespeople. */
import type { Application } from '../../app'
import { anyOf, contains, equals, list } from '../../declare'
import { companyName, departmentName } from '../../names'
import { seed } from './rows'

export const needs = ['organisation']

export default function staff(app: Application) {
  seed(app)
  app.open('XSYXX', 'XSYXX_XSYID XSYXX_XSYMC XSYXX_BMID XSYXX_FBID XSYXX_FWLX XSYXX_PTCJ')

  app.define({
    NT_GETCXRYJBXX: list({
      rows: () => app.table('U_RYJBXX'),
      filters: {
        KJDWID: equals('U_RYJBXX_KJDWID'),
        // A company's work is done by its own staff and by those of its installation company.
        KJDWIDLIST: ({ U_RYJBXX_KJDWID: employer }, wanted, { user }) =>
          app.permitted(wanted, user)!.some((id) => [id, app.name('KJDW', 'KJDW_KJDWID', id, 'KJDW_AZGSID')].includes(employer)),
        RYXX: contains('U_RYJBXX_RYID', 'U_RYJBXX_XM', 'U_RYJBXX_LXFS'),
        RYLX: anyOf('RYLX'),
        JLBZ: (person, wanted) => wanted !== 'Y' || person.JLBZ === 'Y',
        TYBZ: equals('TYBZ'),
      },
      show: (person) => ({ ...person, KJDW_JC: companyName(app, person.U_RYJBXX_KJDWID) }),
    }),
    DLG_XSYXX_RUN: list({
      rows: ({ WHERE }, { user }) => app.where('XSYXX', WHERE, user),
      filters: {
        USERXX: contains('XSYXX_XSYID', 'XSYXX_XSYMC'),
        RYSX: (person, wanted) => wanted.split('+').includes(person.RYSX),
      },
      show: (person) => ({ ...person, BMMC: departmentName(app, person.XSYXX_BMID) }),
    }),
  })
}
