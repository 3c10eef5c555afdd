/** Brokers and maintenance customers: plain records whose codes the user may type, and change while nothing refers to them. */
import { refuse, type Application, type Operation, type Row } from '../../app'
import { anyOf, contains, declare, equals, list, type Documents } from '../../declare'
import { companyName, departmentName, userNames } from '../../names'
import { mustHaveModule } from '../../rights'
import { idsOf } from '../../rows'
import { columns, mustBeFilled, number, text } from '../../values'
import { newCustomer, shownCustomer } from '../customers'

/** A save that finds its record by the kind's `id`, and takes its new code from `member`. The columns that refer to it end in `ending`. */
function saveWithCode(app: Application, records: Documents, member: string, ending: string): Operation {
  const { title, table, key } = records.kind
  return (members, caller) => {
    // Any TYPE other than EDIT is treated as a new record; the checks below are then skipped and
    // the code is left to the kind's own save.
    const stored = members.TYPE === 'EDIT' ? records.editable(members, caller) : undefined
    const code = text(members.BDO?.[member])
    // An edit that keeps its code passes straight on to save, without the search through the
    // tables.
    if (stored && code !== stored[key]) {
      if (!code) refuse(`${title}编码不允许为空！`)
      if (app.find(table, key, code)) refuse(`${title} ${code} 已存在！`)
      // A reference is a column with the old code as its value and the right ending, whatever its
      // prefix: SO_KHID and KHGZ_KHID both end in _KHID. The same value in another column does not
      // count.
      const refers = (row: Row) => Object.entries(row).some(([column, value]) => value === stored[key] && column.endsWith(ending))
      // The record itself must be left out, because its own key KH_KHID ends in _KHID too and
      // would block every change of code.
      if (app.allRows().some((row) => row !== stored && refers(row))) refuse(`该${title}已有业务记录，不允许修改编码！`)
    }
    // The record is saved under its old code, by which the request identifies it, and gets the new
    // one afterwards. If save refuses, the code stays as it was.
    records.save(members, caller)
    if (stored) stored[key] = code
  }
}

export function defineBrokers(app: Application) {
  const menu = 'SO/SO_JJR/'
  function freeNumber() {
    // Takes the highest code made of HY and four digits and adds one: after HY0007 comes HY0008.
    // The 0 makes an empty register start at HY0001. Nothing is reserved, so asking twice without
    // a save in between gives the same number.
    const highest = Math.max(0, ...app.table('U_SJSWH').map(({ U_SJSWH_HYH }) => number(/^HY(\d{4})$/.exec(U_SJSWH_HYH)?.[1])))
    return `HY${String(highest + 1).padStart(4, '0')}`
  }

  // The id is HYH1 because HYH in the head is the code as typed, which may be a new one. RUN is
  // declared here; viewing and saving are defined below, where the code needs extra handling.
  const brokers = declare(
    app,
    'SO_JJR',
    {
      title: '经纪人',
      table: 'U_SJSWH',
      key: 'U_SJSWH_HYH',
      id: 'HYH1',
      menu,
      company: 'U_SJSWH_KJDWID',
      filters: {
        KJDWID: equals('U_SJSWH_KJDWID'),
        XSGW: anyOf('U_SJSWH_XSYID'),
        JJRID: contains('U_SJSWH_HYH'),
        JJRMC: contains('U_SJSWH_SJSMC'),
      },
      show: (row) => ({
        ...row,
        KJDW_JC: companyName(app, row.U_SJSWH_KJDWID),
        XSBM: departmentName(app, row.U_SJSWH_BM),
        JJRBM: departmentName(app, row.U_SJSWH_JJRBM),
        USRNAME: userNames(app, idsOf(row.U_SJSWH_XSYID)),
        U_JJRLX_MC: app.name('U_JJRLX', 'U_JJRLX_BH', row.U_SJSWH_LX, 'U_JJRLX_MC'),
      }),
      save(head, _members, _caller, stored) {
        mustBeFilled(head, { SJSMC: '经纪人名称' })
        if (!app.find('U_JJRLX', 'U_JJRLX_BH', head.LX)) refuse('类型不允许为空！')
        // For an edit the second spread adds nothing, so code and TYBZ are left alone here;
        // saveWithCode changes the code. A new broker whose code was left blank gets the next free
        // number, worked out at this moment.
        return {
          ...columns('U_SJSWH_', 'BM SJSMC YHKH XSYID BZ DW TEL LX JJRBM KJDWID KHYH', head),
          ...(!stored && { U_SJSWH_HYH: text(head.HYH) || freeNumber(), U_SJSWH_TYBZ: 'N' }),
        }
      },
    },
    'RUN',
  )

  app.define({
    // The checklists ask this too, only to learn whether the user may add.
    SO_JJR_ADD(_, { user }) {
      mustHaveModule(app, user, [menu, 'CC/CC_KHXXCJB/'])
      return { HYH: freeNumber() }
    },
    // The client sends HYH to view a broker, and it is handed on under the declared id HYH1.
    SO_JJR_VIEW: ({ HYH }, caller) => brokers.view({ HYH1: HYH }, caller),
    SO_JJR_SAVE: saveWithCode(app, brokers, 'HYH', '_TDR'),
    SO_JJRLX_RUN: list({ rows: () => app.table('U_JJRLX'), filters: { TYBZ: equals('U_JJRLX_TYBZ') } }),
  })
}

/** Customers of the kind "W", with a head only. */
export function defineMaintenance(app: Application) {
  const customers = declare(
    app,
    'SO_WBKH',
    {
      title: '客户',
      table: 'KH',
      key: 'KH_KHID',
      id: 'KHID1',
      prefix: 'WB',
      // KH also holds other kinds of customers, such as the retail ones with "L", so these
      // documents are limited to "W".
      only: ({ KH_KHLX }) => KH_KHLX === 'W',
      // A repair request leads here from its customer picker.
      menu: ['SO/SO_WBKH/', 'GCBX'],
      company: 'KH_KJDWID',
      filters: { KJDWID: equals('KH_KJDWID'), XSGW: equals('KH_TXYID'), KHXX: contains('KH_KHID', 'KH_MC', 'KH_DZ', 'KH_MOBILE') },
      show: (row) => ({ ...shownCustomer(app, row), KH_JC: row.KH_MC }),
      save(head, _members, { user }, stored) {
        mustBeFilled(head, { MC: '客户名称' })
        if (!app.find('BM', 'BM_BMID', head.BMID)) refuse('销售部门不允许为空！')
        // The members after newCustomer override what it sets. A new customer's adviser is the
        // user who saves, not one named in the request, and an edit leaves adviser and state
        // untouched.
        return {
          ...columns('KH_', 'KJDWID MC DZ MOBILE BZ', head),
          U_KH_BMID: head.BMID,
          ...(!stored && { ...newCustomer('W', user), U_KH_GDZT: '有效', KH_KHID: text(head.KHID), KH_TXYID: user.USRID }),
        }
      },
    },
    'RUN',
  )

  app.define({
    SO_WBKH_VIEW: ({ KHID }, caller) => customers.view({ KHID1: KHID }, caller),
    SO_WBKH_SAVE: saveWithCode(app, customers, 'KHID', '_KHID'),
  })
}
