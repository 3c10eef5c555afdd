/** The demo's new customers and service orders. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { columns } from '../../values'
import { end } from '../../workflow'
import { feedBack } from './matters'
import { evaluate } from './orders'

/**
 * The fields follow the column list that seed passes to rowsFrom, so a blank one keeps its place
 * between two bars, as the grade does in the tenth row. Row order matters too: the loop at the end
 * of seed picks customers by position, and only the first and the third to eighth rows receive
 * orders.
 */
const prospects = `
上海璞舍装饰设计有限公司|沈立群|总经理|3101|漕溪北路398号12楼|HN|6|A|主做徐汇老洋房改造，每年约40户，希望地暖和热水整包。
上海暖居建材商行|韩冬梅|店长|3103|沪闵路6088号建材市场B区|BET|4|C|现有代理合同明年到期，之后再谈。
上海栖木空间设计事务所|陆思远|设计总监|3102|昌平路710号3楼|ST|5|A|别墅项目为主，看重出风口与吊顶的配合。
上海安和机电工程有限公司|邵国庆|项目经理|3104|金桥路1851号|ST|3|B|承接小型办公楼空调工程，需要技术支持和账期。
上海悦澜民宿管理有限公司|傅晓岚|运营总监|3104|川沙路4518号|HN|3|B|三家民宿计划改造集中热水。
上海恒美家居生活馆|曹俊|招商经理|3105|天山西路120号|LJ|2|B|有意引进净水体验区。
上海筑心装饰工程有限公司|尹华|采购经理|3103|七莘路1839号|HN|5|A|正在比较三家供应商的地暖整包价。
上海锦程物业服务有限公司|董志刚|工程主管|3101|龙华中路600号|QQ|2|C|管理六个小区，可合作做壁挂炉保养。
上海青禾月子会所|许雅琴|院长|3105|虹桥路2272号|QQ|3|A|二期28间客房需要新风和恒温热水。
上海木棉软装工作室|程诺|主理人|3102|愚园路546号|BC|1||展会上留下名片，尚未拜访。
上海远景暖通服务部|蒋大伟|负责人|3103|莘松路380号|BET|2|B|有两支安装队，想做区域分销。
上海澄园健身会所|魏然|店长|3104|张杨路1996号|HC|1|C|泳池和淋浴区热水不足，正在了解方案。`

/**
 * The first two fields describe the plan, the last two its outcome. addOrder copies the outcome
 * only into lines that are already carried out.
 */
const plans = `
战略级|拜访负责人，确定年度合作目标与返利政策|双方认可全年目标，返利按季度结算。|提交年度合作协议草案
战术级|为设计师和导购举办一场产品培训|到场12人，重点讲解了选型与报价。|安排参观地暖样板工地
事务级|更新展厅样机和宣传资料|样机已到位，资料还缺新风系列。|补寄新风系列样册50本
战术级|陪同走访两个在建工地，给出系统方案|已完成量房，客户希望比较两种配置。|提供两套方案及报价
事务级|核对往来账目和库存|账目一致，两台壁挂炉库龄偏长。|协调调换滞销机型`

export function seed(app: Application, customers: Documents, orders: Documents) {
  for (const table of ['XKHXX', 'KHFWD', 'KHFWDMX', 'KHFWDPJ', 'FWDYDFK']) app.seed(table)
  app.addRows('U_XXLY', rowsFrom('U_XXLY_ID U_XXLY_MC U_XXLY_TYBZ U_XXLY_MJBZ U_XXLY_KH U_XXLY_ZDTDR', 'ZH|展会|N|Y|N|N\nQD|渠道|N|Y|N|N'))

  const newOnes = rowsFrom('KHMC LXR ZW DQ DZ PP XXZT DJ MS', prospects).map((row, index) => {
    const manager = app.user(turn(['SALES', 'CAILI', 'SALES', 'FANGJ'], index))
    // The phone number is always eleven digits: even the twelfth row gives 6420583 + 11 × 40217 =
    // 6862970, still seven digits after the prefix. Only rows 0, 3, 6 and 9 get a remark.
    const values = {
      ...row,
      KJDWID: manager.KJDW,
      BMID: manager.BM,
      TXYID: manager.USRID,
      XXLY: turn(['QD', 'ZH', '04'], index),
      DH: `1391${6420583 + index * 40217}`,
      BZ: index % 3 ? '' : '周一上午开例会，下午联系为宜。',
    }
    // The column names come from the keys of values, so a field added above is stored without a
    // second list to maintain.
    return customers.create(columns('XKHXX_', Object.keys(values).join(' '), values), manager)
  })
  const dealers = app.table('KH').filter(({ KH_KHLX, KH_TYBZ }) => KH_KHLX === 'F' && KH_TYBZ !== 'Y')
  // A grade that is already set stays. The turn counts every dealer, graded or not.
  for (const [index, dealer] of dealers.entries()) dealer.KH_KHDJ ||= turn(['A', 'B'], index)
  const allPlans = rowsFrom('SWDJ JHFA GCMS YDSW', plans)

  function addOrder(customer: Row, step: string, daysAgo: number, index: number) {
    const writer = app.user('SALES')
    // The number of plan lines already carried out: all three at the end, none at '0010', one at
    // the steps between.
    const done = step === end ? 3 : step === '0010' ? 0 : 1
    // Each order takes three plans in a row, starting at index. For an order begun 40 days ago the
    // first line is carried out on day -39 and its next appointment is on day -30; lines not yet
    // done get neither dates nor outcome.
    const KHFWDMX = [0, 1, 2].map((place) => {
      const plan = turn(allPlans, index + place)
      const planned = { KHFWDMX_XH: String(place + 1), KHFWDMX_DCLX: '计划', ...columns('KHFWDMX_', 'SWDJ JHFA', plan) }
      const dates = { ZXRQ: day(place + 1 - daysAgo), YDRQ: day(place + 10 - daysAgo) }
      return place < done ? { ...planned, ...columns('KHFWDMX_', 'GCMS YDSW', plan), KHFWDMX_DCZT: '达成', ...dates } : planned
    })
    const head = { ...customer, KHFWD_KJDWID: writer.KJDW, KHFWD_BMID: writer.BM, KHFWD_TXYID: writer.USRID }
    const order = orders.create({ ...head, FWRQB: day(-daysAgo), FWRQE: day(30 - daysAgo) }, writer, { lines: { KHFWDMX }, daysAgo, step })
    // At '0010' no line is carried out, so there is nothing to give feedback on or to evaluate.
    if (!done) return

    const [line] = orders.linesOf(order)
    feedBack(app, line, { LX: '计划', ZXZT: '跟进中', ZXGCMS: '已电话沟通，客户内部还在确认。', YDRQ: line.YDRQ }, day(2 - daysAgo))
    evaluate(
      app,
      order,
      { FWDMXXH: '1', PJGW: '大区经理', PJ: '良', PJMS: '跟进及时，注意按约定日期落实。' },
      app.user('MANAGER'),
      day(3 - daysAgo),
    )
    // From here the history grows with the step: '0020' stops at the line's evaluation, '0030'
    // adds two more, and a finished order gets this one, a second feedback and two closing
    // evaluations.
    if (step !== '0020')
      evaluate(app, order, { PJGW: '大区经理', PJ: '良', PJMS: '计划具体，执行到位。' }, app.user('MANAGER'), day(3 - daysAgo))
    if (step === '0030')
      evaluate(app, order, { PJGW: '营销总监', PJ: '良', PJMS: '客户值得投入，同意按计划推进。' }, app.user('MANAGER'), day(4 - daysAgo))
    if (step !== end) return
    feedBack(app, line, { LX: '补充', ZXZT: '已完成', ZXGCMS: '已当面办妥，客户满意。', YDRQ: day(12 - daysAgo) }, day(12 - daysAgo))
    evaluate(app, order, { PJGW: '营销总监', PJ: '优', PJMS: '培训效果好，可向其他门店推广。' }, app.user('MANAGER'), day(13 - daysAgo))
    evaluate(app, order, { PJGW: '总经理', PJ: '优', PJMS: '同意，继续保持。' }, app.user('BOSS'), day(14 - daysAgo))
  }

  for (const [index, step] of [end, '0030', '0030', '0020', '0020', '0010', '0010'].entries()) {
    // The finished order is 40 days old, the others 12, 10, 8, 6, 4 and 2. The youngest order with
    // evaluations is 6 days old, so its latest one, on day 3 - 6 = -3, still lies in the past.
    const daysAgo = step === end ? 40 : 14 - index * 2
    // Index 0 takes customer 0 and index 1 takes customer 2, so the second prospect, whose remark
    // puts talks off, stays without an order.
    const [{ XKHXX_KHID, XKHXX_LXR }, { KH_KHID, KH_LXR = '' }] = [newOnes[index ? index + 1 : 0], turn(dealers, index)]
    addOrder({ KHFWD_LX: 'XKH', KHFWD_KHID: XKHXX_KHID, KHFWD_DJR: XKHXX_LXR }, step, daysAgo, index)
    addOrder({ KHFWD_LX: 'JXS', KHFWD_KHID: KH_KHID, KHFWD_DJR: KH_LXR }, step, daysAgo, index + 2)
  }
}
