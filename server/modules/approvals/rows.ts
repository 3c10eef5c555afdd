/** The demo’s general approvals and requests to use a seal, the oldest first. */
import type { Application } from '../../app'
import { day, timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { demoOfficePhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { idsOf, rowsFrom } from '../../rows'
import { end } from '../../workflow'

/**
 * The columns are named in the rowsFrom call in seed, in the same order. The order of the lines
 * sets their age: of these 18, the first is dated 18 days back and the last one day back.
 */
const requests = `
SALES|01|${end}|老客户二套房申请九二折|客户三年前在本店安装过地暖，本次二套房加装中央空调，并已介绍两位邻居签单，申请按九二折成交。|
INSTALL|05|${end}|申请更换打压泵|现用打压泵保压不稳，已影响两个工地的验收，申请更换一台。|floorPipes
CAR|03|${end}|展厅饮用水及纸杯申领|展厅客户休息区用品不足，申领桶装水十桶、纸杯五箱。|
HEMIN|03|${end}|客服耳机申领|客服坐席新增两人，申领话务耳机两副。|
FANGJ|04|0030|团购会借用货车|周六在万科城花新园举办团购会，借用货车半天，运送样机和展架。|
CAILI|02|0030|尾款改为调试后支付|客户装修延期，希望尾款由安装前支付改为调试合格后三天内支付。|receipt
YANGC|01|0020|竞品比价申请特价|客户持有其他品牌的报价单，差价约两千元，申请赠送温控面板两个促成签单。|receipt
SALES|05|0020|样板间壁挂炉更换|门店样机面板已经老化，申请更换为当前主推型号。|boiler,indoorUnit
STORE|03|0010|打包胶带及标签纸申领|旺季发货量增加，申领打包胶带一箱、标签纸二十卷。|cartons
INSTALL|04|0010|借用面包车|周四去松江工地，工具和辅材较多，借用面包车一天。|
CAR|05|0010|试驾路线调整|原试驾路线施工封闭，申请改走滨江路段。|
BOSS|05|0010|年度供应商答谢会|拟邀请主要供应商二十家，地点定在总部会议室。|
SALES|02|0010|增加两年延保条款|客户要求在合同中写明整机延保两年，费用由客户承担。|
FINANCE|03|0010|凭证装订用品申领|装订会计凭证需要凭证封面两百张、档案盒五十个。|
GAOX|05|0010|申请添置登高梯|二队新增两个复式工地，现有梯子高度不够，申请添置三米人字梯两架。|
HEMIN|05|0010|采暖季增设周末坐席|周末报修电话明显增多，申请采暖季每周六、日各增加一人值班。|
LINF|04|0010|投标答疑用车|下周三陪同甲方踏勘浦江公寓现场，借用商务车一天。|
SHENY|05|0010|申请展厅样机支持|杭州门店重新装修，申请壁挂炉样机一台和地暖剖面展板一套。|`

/**
 * These lines have columns of their own, without a type or scenes. A new line at the end makes all
 * those before it two days older.
 */
const sealRequests = `
LINF|${end}|合同章|工程合同|ZC|虹桥晶典苑中央空调安装合同，一式四份，每份加盖骑缝章。
HEMIN|0030|公章|授权文件|ZY|向厂家申请特约服务站的授权材料，一式两份。
SALES|0020|合同章|销售合同|JJ|湖畔天城地暖销售合同，一式三份，客户明天上午来店签字。`

export function seed(app: Application, general: Documents, seals: Documents) {
  app.seed('TYSP')

  // User, step and scenes are taken out because they aren't columns of TYSP. What remains in
  // request already bears column names and goes into the row unchanged.
  rowsFrom('user TYSP_LXID step TYSP_TITLE TYSP_TEXT scenes', requests).forEach(({ user, step, scenes, ...request }, index, all) => {
    const daysAgo = all.length - index
    // The same text decides in the module's save whether KZ1 must be an existing order. Here such
    // a request gets an order whose SO_TXYID is the user, or else the first order in the table,
    // and requests of other types get an empty KZ1.
    const forOrder = app.name('TYSPLX', 'TYSPLX_ID', request.TYSP_LXID, 'TYSPLX_KZ') === '订单编号'
    const values = {
      ...request,
      TYSP_KZ1: forOrder ? (app.find('SO', 'SO_TXYID', user) ?? app.table('SO')[0]).SO_SOID : '',
      TYSP_IMAGE: demoOfficePhotos(app, 'TYSP', idsOf(scenes) as Scene[]),
      TYSP_CJRID: user,
      TYSP_CJSJ: timeAgo(daysAgo, '09:20'),
      TYSP_KJDWID: app.user(user).KJDW,
    }
    // The values go straight to create under their column names, not through the names that a
    // client's request uses. The same daysAgo dates both the row and the options given to create,
    // so the two agree.
    general.create(values, app.user(user), { daysAgo, step })
  })

  rowsFrom('user step LB1MC LB2MC TYSP_JJCD TYSP_SXNR', sealRequests).forEach(({ user, step, ...request }, index, all) => {
    // Seal requests lie two days apart: with three lines they are dated 6, 4 and 2 days back.
    const daysAgo = (all.length - index) * 2
    const { KJDW, BM } = app.user(user)
    seals.create({ ...request, TYSP_CJRID: user, TYSP_SQRQ: day(-daysAgo), TYSP_KJDWID: KJDW, TYSP_BMID: BM }, app.user(user), {
      daysAgo,
      step,
    })
  })
}
