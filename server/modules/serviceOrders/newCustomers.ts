/** Prospective customers, kept apart from the customer master until they sign. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, equals, oneOf, userNamed } from '../../declare'
import { brandName, departmentName, gradeName, regionName, sourceName, userName } from '../../names'
import { columns, required } from '../../values'

/**
 * Returns the documents as well as declaring the actions, because service orders use them to check
 * the customer they are made for.
 */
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
      // Resolves codes to names on display, so a renamed department or brand shows at once.
      show: (row) => ({
        ...row,
        BM_MC: departmentName(app, row.XKHXX_BMID),
        TXYMC: userName(app, row.XKHXX_TXYID),
        U_XXLY_MC: sourceName(app, row.XKHXX_XXLY),
        DQMC: regionName(app, row.XKHXX_DQ),
        PPMC: brandName(app, row.XKHXX_PP),
        DJMC: gradeName(app, row.XKHXX_DJ),
      }),
      // A text is the reason to refuse the deletion, and a missing service order gives a falsy
      // value that allows it.
      inUse: ({ XKHXX_KHID }) => app.find('KHFWD', 'KHFWD_KHID', XKHXX_KHID) && '该客户已有服务单，不允许删除！',
      // Validates what the customer would look like after the save, but returns only the values to
      // write.
      save(head, _, __, stored) {
        const values = columns('XKHXX_', 'KJDWID BMID KHMC TXYID XXLY LXR ZW DH DQ DZ PP XXZT DJ MS BZ', head)
        // Sent values lie over the stored ones, so the checks see the combined result. For a new
        // customer `stored` is undefined and adds nothing.
        const { XKHXX_KHMC, XKHXX_XXZT }: Row = { ...stored, ...values }
        required(XKHXX_KHMC, '客户名称')
        // Exactly one digit from 1 to 6 passes. '0', '7', '12' and an empty value are refused, and
        // a missing one is tested as the word "undefined" and fails too.
        return /^[1-6]$/.test(XKHXX_XXZT) ? values : refuse('信息状态无效！')
      },
    },
    'VIEW SAVE DEL',
  )
  // The list goes by a name with an extra Z, so it is defined here and not through the actions
  // named above.
  app.define({ CC_XKHXXZ_RUN: customers.list() })
  return customers
}
