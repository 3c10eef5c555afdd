/** Prospective customers, kept apart from the customer master until they sign. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, equals, oneOf, userNamed } from '../../declare'
import { brandName, departmentName, regionName, userName } from '../../names'
import { columns, text } from '../../values'

export const gradeName = (app: Application, id: unknown) => app.name('KHDJ', 'KHDJ_ID', id, 'KHDJ_MC')

export function defineNewCustomers(app: Application) {
  const customers = declare(
    app,
    'CC_XKHXX',
    {
      title: '新客户',
      table: 'XKHXX',
      key: 'XKHXX_KHID',
      id: 'KHID',
      prefix: 'XKH',
      menu: ['html/CC/CC_XKHXX/', 'html/CC/CC_XKHFWD/'],
      company: 'XKHXX_KJDWID',
      filters: {
        BMID: oneOf('XKHXX_BMID'),
        TXYXX: userNamed(app, 'XKHXX_TXYID'),
        KHXX: contains('XKHXX_KHID', 'XKHXX_KHMC', 'XKHXX_LXR', 'XKHXX_DH', 'XKHXX_DZ'),
        DQ: equals('XKHXX_DQ'),
        DJ: equals('XKHXX_DJ'),
        PPID: equals('XKHXX_PP'),
        XXZT: oneOf('XKHXX_XXZT'),
        XXLY: equals('XKHXX_XXLY'),
      },
      show: (row) => ({
        ...row,
        BM_MC: departmentName(app, row.XKHXX_BMID),
        TXYMC: userName(app, row.XKHXX_TXYID),
        U_XXLY_MC: app.name('U_XXLY', 'U_XXLY_ID', row.XKHXX_XXLY, 'U_XXLY_MC'),
        DQMC: regionName(app, row.XKHXX_DQ),
        PPMC: brandName(app, row.XKHXX_PP),
        DJMC: gradeName(app, row.XKHXX_DJ),
      }),
      save(head, _, __, stored) {
        const values = columns('XKHXX_', 'KJDWID BMID KHMC TXYID XXLY LXR ZW DH DQ DZ PP XXZT DJ MS BZ', head)
        const { XKHXX_KHMC, XKHXX_XXZT }: Row = { ...stored, ...values }
        if (!text(XKHXX_KHMC)) refuse('客户名称不允许为空！')
        return /^[1-6]$/.test(XKHXX_XXZT) ? values : refuse('信息状态无效！')
      },
    },
    'VIEW SAVE',
  )
  app.define({
    CC_XKHXXZ_RUN: customers.list(),
    CC_XKHXX_DEL(members, caller) {
      if (app.find('KHFWD', 'KHFWD_KHID', customers.find(members, caller).XKHXX_KHID)) refuse('该客户已有服务单，不允许删除！')
      customers.remove(members, caller)
    },
  })
  return customers
}
