/** An intention for each of the demo's first retail customers. */
import type { Application } from '../../app'

export function seed(app: Application) {
  const customers = app
    .table('KH')
    .filter(({ KH_KHLX }) => KH_KHLX === 'L')
    .slice(0, 68)
  app.seed(
    'U_KHYXDJ',
    customers.map((customer, index) => ({
      U_KHYXDJ_ID: `YX26${String(index + 1).padStart(4, '0')}`,
      U_KHYXDJ_KHID: customer.KH_KHID,
      KH_MC: customer.KH_MC,
      U_KHYXDJ_KHDZ: customer.KH_DZ,
      U_KHYXDJ_KHDH: customer.KH_MOBILE.split(',')[0],
      U_KHYXDJ_KJDWID: customer.KH_KJDWID,
      U_KHYXDJ_BMID: app.name('USERS', 'USRID', customer.KH_TXYID, 'BM'),
      U_KHYXDJ_TXYID: customer.KH_TXYID,
      KH_FL: customer.KH_FL,
      KH_DQ: customer.KH_DQ,
      XXLY: customer.KH_XXLY,
      CJRQ: customer.U_KH_CJSJ.slice(0, 10),
    })),
  )
}
