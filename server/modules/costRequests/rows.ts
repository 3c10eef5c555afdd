/** The demo's cost requests at every step, one of the newer form, and a payment on approved ones. */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { columns, money, sum } from '../../values'
import { end } from '../../workflow'

/**
 * The last column limits a type to one company; left empty, it applies to all of them. Only G05 is
 * limited here.
 */
const types = `
G01|外包安装费|GCFY|
G02|吊装搬运费|GCFY|
G03|开孔费|GCFY|
G04|现场辅材费|GCFY|
G05|物业管理费|GCFY|01`
const costs = rowsFrom(
  'SFLX JSDXLX GYSID JKDW FKYH YKEZH FKJE FKSL ZY',
  `
G01|R|W009|外协安装队 施建平|建设银行闵行支行|6217 0012 1003 4418|4200|3|地暖盘管及回填人工
G02|G|G011|上海远通物流有限公司|浦发银行上海分行|9707 0154 0080 0011|1500|9|室外机吊装上楼
G03|Q||老周专业钻孔|工商银行徐汇支行|6222 0210 0108 7731|640|0|梁上开孔 8 个
G04|G|G010|宏业五金批发部|工商银行上海分行|1001 7415 0090 0010|1280|13|现场补购吊杆和保温管
G05|Q||小区物业服务中心|招商银行上海分行|1219 0866 0310 0208|300|6|施工出入证及垃圾清运`,
)
const count = 25
/**
 * FKSL is text, and 100 + "3" would join into "1003", hence the conversion. An amount of 4200 at 3
 * percent gives 4200 * 103 / 100 = 4326.
 */
const gross = ({ FKJE, FKSL }: Row) => money((FKJE * (100 + Number(FKSL))) / 100)
const invoice = ({ FKSL }: Row) => (FKSL === '0' ? '定额发票' : '增值税专用发票')
const paidBy = { CGFKLX_FKLXMC: '银行转账', XM_MC: '工商银行 基本户 0418' }

export function seed(app: Application, requests: Documents, newForm: Documents, payments: Documents) {
  app.addRows('SFLX', rowsFrom('SFLX_SFLX SFLX_MC LB KJDWID', types))
  for (const table of ['SFXJ', 'GCFYSQ', 'GCFYSQMX', 'GCFYSF', 'GCFYSFMX']) app.seed(table)
  const orders = app.table('SO').filter(({ SO_KJDWID, SO_LX, SO_ZT }) => SO_KJDWID === '01' && SO_LX === 'L' && SO_ZT === 'F')

  // The oldest comes first: index 0 is 25 days old and index 24 one day.
  const written = Array.from({ length: count }, (_, index) => {
    const [cost, order, daysAgo] = [turn(costs, index), turn(orders, index), count - index]
    const writer = app.user([7, 24].includes(index) ? 'GAOX' : turn(['SALES', 'LINF', 'SALES', 'CAILI'], index))
    // For the first cost the amounts are 4326 with tax, 4200 without and a difference of 126. The
    // values are complete here, including those that the `save` of requests would derive.
    const request = {
      ...columns('SFXJ_', 'SFLX JSDXLX GYSID JKDW FKYH YKEZH FKSL ZY', cost),
      ...{ SFXJ_KJDWID: writer.KJDW, SFXJ_TYPE: 'X', U_SFXJ_SOID: order.SO_SOID, SFXJ_KHID: order.SO_KHID, SFXJ_JG: 'Y', SFXJ_BZ: '' },
      ...{ SFXJ_HSFKJE: gross(cost), SFXJ_FKJE: money(cost.FKJE), U_SFXJ_SFJE: money(Number(gross(cost)) - cost.FKJE) },
      ...{ SFXJ_FGH: '1', SFXJ_MXXH: '1', SFXJ_SF: 'F', ...paidBy, FPFL_MC: invoice(cost) },
      ...{ SFXJ_YWRQ: day(-daysAgo), SFXJ_WHR: writer.USRNAME, SFXJ_WHSJ: timeAgo(daysAgo, '09:20') },
    }
    // Indexes 0 to 15 are through the process. From 16 on the open steps take turns, starting with
    // 0020 because 16 leaves 1 when divided by 3. The payment below relies on the early ones being
    // approved.
    return requests.create(request, writer, { daysAgo, step: index < 16 ? end : turn(['0010', '0020', '0030'], index) })
  })

  // Takes the first matching order; without one this would throw, so the orders must be seeded
  // earlier.
  const { SO_SOID: SOID, SO_KHID: KHID } = orders[0]
  const GCFYSQMX = costs.slice(0, 3).map((cost, index) => ({
    ...columns('GCFYSQMX_', 'SFLX JSDXLX JKDW FKYH YKEZH ZZSL=FKSL', cost),
    ...{ GCFYSQMX_XH: String(index + 1), GCFYSQMX_HSFKJE: gross(cost), GCFYSQMX_FKJE: money(cost.FKJE), FPFL_MC: invoice(cost) },
  }))
  // Summed from the lines so that head and summary agree with them: 4326 + 1635 + 640 = 6601.
  const total = money(sum(GCFYSQMX, 'GCFYSQMX_HSFKJE'))
  newForm.create(
    {
      KJDWID: '01',
      SOID,
      KHID,
      ...paidBy,
      YWRQ: day(-2),
      GCFYSQ_HSFKJE: total,
      GCFYSQ_ZY: '隐蔽工程阶段外包费用',
      SUMMARY: `隐蔽工程阶段外包费用 ${total}元`,
    },
    app.user('LINF'),
    { lines: { GCFYSQMX }, daysAgo: 2, step: '0020' },
  )

  // The payee is the second cost, and the requests at 1 and 6 were both made from it, as the five
  // costs repeat. Both are also below 16 and so approved. Other indexes would mix payees in one
  // payment or include requests that are still open.
  const [, haulier] = costs
  const GCFYSFMX = [written[1], written[6]].map((request, index) => ({
    ...columns('GCFYSFMX_', 'YWXH=SFXJ_YWXH YFJE=SFXJ_HSFKJE FKJE=SFXJ_HSFKJE SOID=U_SFXJ_SOID KHID=SFXJ_KHID', request),
    GCFYSFMX_XH: String(index + 1),
  }))
  // Each of the two requests is paid in full, so the payment comes to 2 * 1635 = 3270.
  const paid = money(sum(GCFYSFMX, 'GCFYSFMX_FKJE'))
  const payment = {
    ...columns('GCFYSF_', 'JSDXLX JSDXMC=JKDW SKFYH=FKYH SKFYHZH=YKEZH', haulier),
    ...{ KJDWID: '01', ...paidBy, FKRQ: day(-1), FKBL: '100%', SUMMARY: `${haulier.JKDW} ${paid}元` },
    ...{ GCFYSF_FKJE: paid, GCFYSF_SXF: '5.00', GCFYSF_DJH: '20419736', GCFYSF_CWSY: '0.00', GCFYSF_CWSS: '0.00' },
  }
  // Left at step 0020, so the payment still awaits approval although its requests are approved.
  payments.create(payment, app.user('KONGY'), { lines: { GCFYSFMX }, daysAgo: 1, step: '0020' })
}
