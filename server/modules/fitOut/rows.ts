/** The demo's builders, their projects and contracts, and the code tables of fit-out work. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { money, sum } from '../../values'
import { end } from '../../workflow'
import { customerOf } from '../customers'
import { expand } from '../materials'
import { lineColumns, placeLast, warranty } from '../orders'
import { collectionPlan, projectColumns } from './contracts'

/**
 * Position gives the ids: the first stage becomes '1', its first step '1'. Reordering renumbers
 * them. Steps are split at spaces, so a step's name must not contain one.
 */
const stages = {
  进场准备: '图纸会审 材料报验',
  隐蔽工程: '管路敷设 打压试验 隐蔽验收',
  设备安装: '主机就位 末端安装',
  调试交付: '系统调试 竣工验收',
}

/** An item is a heading or a scored line, as its first or its second content is filled. */
const standardItems = `
1|施工质量||50|
1||管路走向与图纸一致|20|每处不符扣2分
1||打压试验一次合格|20|每返工一次扣10分
1||保温层完整无破损|10|每处破损扣1分
1|进度与安全||50|
1||节点工期按计划完成|30|每延误一天扣2分
1||现场整洁，防护到位|20|每次整改通知扣5分
2|交付验收||60|
2||系统调试达到设计参数|40|每项不达标扣10分
2||竣工资料齐全|20|每缺一份扣4分
2|客户评价||40|
2||甲方满意度|40|满意40分，基本满意30分，不满意0分`

/**
 * Has to run before the other seeds of fit-out work, which refer to these codes. GC02 is added to
 * two tables under one id, because a customer's category is also looked up as a business type.
 */
export function seedCodes(app: Application) {
  app.seed('GCXMLB', rowsFrom('GCXMLB_LBID GCXMLB_LBMC', '01|住宅精装\n02|酒店公寓\n03|办公商业\n04|学校医院'))
  app.addRows('KHFL', [{ KHFL_FLID: 'GC02', KHFL_FLMC: '总包配套', KHFL_TYBZ: 'N', KHFL_KHLX: 'D' }])
  app.addRows('U_YWLXWH', [{ U_YWLXWH_ID: 'GC02', U_YWLXWH_MC: '总包配套', U_YWLXWH_FXFZ: '工装' }])

  app.seed(
    'XMJD',
    Object.keys(stages).map((XMJD_MC, index) => ({ XMJD_ID: String(index + 1), XMJD_MC, XMJD_TYBZ: 'N' })),
  )
  const steps = Object.values(stages).flatMap((names, stage) =>
    names.split(' ').map((XMJDMX_MC, step) => {
      const [XMJDMX_ID, XMJDMX_XH] = [String(stage + 1), String(step + 1)]
      // The key joins stage and step with a hyphen: 打压试验 is the second step of the second stage
      // and gets '2-2'. Progress sheets store this key in GCJDB_AZJD.
      return { XMJDMX_ID, XMJDMX_XH, XMJDMX_KEY: `${XMJDMX_ID}-${XMJDMX_XH}`, XMJDMX_MC, XMJDMX_TYBZ: 'N' }
    }),
  )
  app.seed('XMJDMX', steps)
  app.seed('XMKHBZ', rowsFrom('XMKHBZ_ID XMKHBZ_MC', '1|施工过程考核\n2|竣工交付考核'))
  app.seed('XMKHBZMX', rowsFrom('XMKHBZMX_ID XMKHBZMX_KHNR1 XMKHBZMX_KHNR2 XMKHBZMX_BZFZ XMKHBZMX_JFBF', standardItems))

  app.open('XMJD', 'XMJD_ID XMJD_MC XMJD_TYBZ')
  app.open('XMJDMX', 'XMJDMX_ID XMJDMX_XH XMJDMX_MC XMJDMX_TYBZ')
  // The expression describes the same value as the seeded key, id, hyphen, number, so the two must
  // change together.
  app.openAs('XMJDMX', { XMJDMX_KEY: "CONVERT(NVARCHAR(50),XMJDMX_ID)+'-'+CONVERT(NVARCHAR(50),XMJDMX_XH)" })
  app.open('XMKHBZ', 'XMKHBZ_ID XMKHBZ_MC')
  app.open('WL', 'WL_GG')
}

/** The first three are among the customers already, and only get their details here. */
const builders = `
KH20006|申江置业有限公司|上海市徐汇区肇嘉浜路789号|3101|陈志远|LINF|GC01|成功
KH20007|星湖湾开发有限公司|苏州工业园区现代大道66号|320502|陆雪松|QIANW|GC01|成功
KH20008|云栖精装工程有限公司|杭州市西湖区转塘路301号|330101|方国栋|LINF|GC02|成功
KH20201|浦江酒店管理有限公司|上海市浦东新区浦明路1388号|3104|顾晓岚|LINF|GC01|有效
KH20202|启明教育发展有限公司|上海市闵行区莘松路958号|3103|袁立成|MANAGER|GC01|有效
KH20203|恒泰建设总承包有限公司|上海市静安区江场路1228号|3102|施永康|LINF|GC02|意向`

const followUps = `
01|拜访工程部，了解到年内有新楼盘开工，暖通单独招标。
04|已按招标图纸报价，甲方要求补充两套备选方案。`

/**
 * Must run before the projects are seeded, since these take company, department, writer and
 * contact from the customer.
 */
export function seedCustomers(app: Application) {
  for (const [index, row] of rowsFrom('KH_KHID KH_MC KH_DZ KH_DQ KH_LXR KH_TXYID KH_FL U_KH_GDZT', builders).entries()) {
    // Customers start nine days apart: the first 255 days ago, the sixth 210 days ago.
    const since = -255 + index * 9
    // The sum stays at seven digits for these six rows, at most 7494501, so each number has eleven
    // digits.
    const phone = `1391${7230416 + index * 52817}`
    const details = {
      ...row,
      KH_JC: row.KH_MC.slice(0, 4),
      KH_TEL: phone,
      KH_TEL2: '',
      KH_MOBILE: phone,
      KH_FRDB: turn(['周明德', '吴海波', '蒋文华'], index),
      KH_XTXX: turn(['1001,2001', '1001', '2001,30'], index),
      KH_XXLY: turn(['02', '04', '05'], index),
      KH_XXLYSM: turn(['一期业主方续约', '设计院推荐', '招标公告'], index),
      KH_YH: turn(['建设银行', '交通银行', '招商银行'], index),
      KH_YHZH: `310066${7200419 + index * 6113}8000${index}`,
      KH_EMAIL: `builder${index + 1}@example.com`,
      QYRQ: day(since),
    }
    // A customer already in the table is updated in place, so its kind, company and department
    // stay as they were. A new one gets these from `added`, and `details` is spread after them.
    const known = app.find('KH', 'KH_KHID', row.KH_KHID)
    const added = { KH_KHLX: 'D', KH_TYBZ: 'N', KH_KJDWID: '01', U_KH_BMID: '1002', KH_CJRID: row.KH_TXYID }
    if (known) Object.assign(known, details)
    else app.addRows('KH', [{ ...added, U_KH_CJSJ: `${day(since)} 10:00:00`, ...details }])

    // The notes link up: the next date of one is the date of the following. For the first
    // customer, note one is dated 252 days ago and announces 232 days ago, which is the date of
    // note two.
    for (const [step, note] of rowsFrom('KHGZ_GZZT KHGZ_BZ', followUps).entries()) {
      const GZRQ = day(since + 3 + step * 20)
      const dates = { GZRQ, XCGZRQ: day(since + 23 + step * 20), KHGZ_WHSJ: `${GZRQ} 16:30:00` }
      app.addRows('KHGZ', [{ ...note, ...dates, KHGZ_KHID: row.KH_KHID, KHGZ_XH: String(step + 1), KHGZ_WHRID: row.KH_TXYID }])
    }
  }
}

/** Each equips so many homes or rooms with a package. `step` is where its own approval stands, `contract` that of its contract. */
const projects = `
申江府一期精装地暖工程|申江府一期|KH20006|01|ZB|上海市徐汇区龙腾大道2600号|TC02|48|1001|170|ZZZZ|ZZZZ
星湖湾花园洋房采暖工程|星湖湾洋房|KH20007|01|JZ|苏州工业园区星湖街999号|TC01|36|1001|130|ZZZZ|ZZZZ
云栖人才公寓中央空调工程|云栖人才公寓|KH20008|02|JZ|杭州市西湖区云栖小镇河山路8号|TC03|24|2001|95|ZZZZ|ZZZZ
申江府二期精装地暖工程|申江府二期|KH20006|01|ZB|上海市徐汇区龙腾大道2680号|TC02|60|1001|40|ZZZZ|0030
浦江精品酒店空调改造工程|浦江酒店改造|KH20201|02|JZ|上海市浦东新区浦明路1388号|TC03|18|2001|32|ZZZZ|0020
云栖样板间地暖工程|云栖样板间|KH20008|01|PT|杭州市西湖区云栖小镇河山路12号|TC01|3|1001|26|ZZZZ|0010
星湖湾会所空调工程|星湖湾会所|KH20007|03|PT|苏州工业园区星湖街1001号|TC03|6|2001|22|ZZZZ|0010
启明学校教师公寓采暖工程|启明教师公寓|KH20202|04|JZ|上海市闵行区莘松路958号|TC01|30|1001|9|0030|
浦江服务式公寓空调工程|浦江公寓|KH20201|02|ZB|上海市浦东新区浦明路1500号|TC03|42|2001|5|0020|
申江中心售楼处空调工程|申江售楼处|KH20006|03|PT|上海市徐汇区云锦路500号|TC03|4|2001|2|0010|
星湖湾叠墅采暖工程|星湖湾叠墅|KH20007|01|JZ|苏州工业园区星湖街1020号|TC02|20|1001|1|0010|`

/**
 * The same terms go into each contract. They are spread after the project's columns and so win
 * over columns of the same name.
 */
const clauses = {
  SO_TSPSYQ: '按楼栋分批配送，提前三天预约货梯',
  SO_CHYQ: '随货提供合格证与检测报告',
  SO_SGYQ: '服从总包现场管理，隐蔽前须经监理验收',
  SO_YYBZ: 'Y',
  YYLXMC: '合同专用章',
  SO_HSFS: '2',
  SO_ZBQY: '24',
  U_SO_FKFS1: '签约付30%，主设备到场付40%，竣工验收付25%，其余5%为质保金。',
  U_SO_SGNR: '包工包料，含设备供应、管路敷设、系统调试与两年质保。',
  U_SO_WYTK: '任何一方逾期，每日按合同金额的万分之五支付违约金。',
  U_SO_TBSX: '设计变更以甲方书面签证为准。',
}

/** A project with its contract, for the documents that follow. */
export interface Running {
  project: Row
  contract: Row
  /**
   * The lines as handed to the contract when it was created, not read back from the table.
   */
  lines: Row[]
  writer: Row
  /** Days since it was registered. */
  age: number
}

/** Bid bond, registration fee and performance bond of a project that was tendered. */
function bonds(customer: Row, price: number, age: number): Row {
  // The paying account follows the customer's company; the contract's SO_CKID is chosen by the
  // same test.
  const account = customer.KH_KJDWID === '03' ? '7004' : '7001'
  // Builds the five payment columns of one kind, so 'BMF' gives GCXM_BMFFKFS and its fellows.
  // `days` counts from the registration: 6 days at an age of 170 is 164 days ago.
  const paid = (kind: string, days: number) => ({
    [`GCXM_${kind}FKFS`]: '01',
    [`GCXM_${kind}FKRQ`]: day(days - age),
    [`GCXM_${kind}FKYH`]: account,
    [`GCXM_${kind}SKYH`]: customer.KH_YH,
    [`GCXM_${kind}SKZH`]: customer.KH_YHZH,
  })
  // The factors round to whole hundreds. For a price of 1234567 the first bond is 2%: 246.9
  // becomes 247, then 24700. The performance bond is 5%: 617.3 becomes 617, then 61700. For young
  // projects some of the dates lie in the future.
  return {
    ...{ GCXM_BZJ: money(Math.round(price * 0.0002) * 100), GCXM_BZJZFFS: '01', GCXM_BZJZFRQ: day(8 - age), GCXM_BZJHSRQ: day(60 - age) },
    ...{ GCXM_BMF: '800.00', ...paid('BMF', 6) },
    ...{ GCXM_LYBZJ: money(Math.round(price * 0.0005) * 100), GCXM_LYHSRQ: day(200 - age), ...paid('LY', 45) },
  }
}

/**
 * Creates each planned project and, where the plan has one, its contract. The result feeds the
 * seeds of money, tasks, logs and reviews, so it holds just the projects with a contract.
 */
export function seedProjects(app: Application, registrations: Documents, contracts: Documents): Running[] {
  for (const table of ['GCXM', 'SOSKTJ']) app.seed(table)
  const planned = rowsFrom('name short customer category level address package units system age step contract', projects)

  // flatMap lets a project without a contract return an empty list and so drop out of the result,
  // although it has been registered.
  const running = planned.flatMap((plan, index): Running[] => {
    const [customer, age] = [customerOf(app, plan.customer), Number(plan.age)]
    // The customer's own KH_TXYID writes both project and contract, so that user must exist.
    const writer = app.user(customer.KH_TXYID)
    // The package is split into its parts, and each part becomes one contract line. Line numbers
    // start at 2.
    const lines = expand(app, plan.package).map(({ material, package: part }, place) => {
      // Quantity is that of one unit times the units: 1.5 for each of 48 homes gives "72.000". The
      // price is 92% of the material's PRICE.
      const amounts = { XQSL: (part!.quantity * plan.units).toFixed(3), JG: money(material.PRICE * 0.92) }
      const flags = { TC: 'Y', TCWLID: plan.package, ZPBZ: 'N', MDZT: 'N', ZBQ: warranty(material) }
      return lineColumns({ WLID: material.WL_WLID, SOXH: place + 2, ...amounts, ...flags })
    })
    // Summed from the lines themselves, so the project's total and its contract's lines agree.
    const price = sum(lines, 'SOMX_JE')

    // Dates are counted from the registration. The planned end at day 165 is the start at day 45
    // plus the 120 days of GCXM_XMGQ. GCXM_XMJLID and GCXM_XMJL list the same people in the same
    // order and must stay aligned, while GCXM_XMFZR uses the reverse. Projects of level 'PT' get
    // no bonds.
    const values = {
      ...{ GCXM_XMMC: plan.name, GCXM_XMJC: plan.short, GCXM_XMLB: plan.category, GCXM_XZ: plan.level, GCXM_CBLX: 'Z' },
      ...{ GCXM_KHID: plan.customer, GCXM_KJDWID: customer.KH_KJDWID, GCXM_ZRBM: customer.U_KH_BMID, GCXM_TXYID: writer.USRID },
      ...{ GCXM_XMDZ: plan.address, GCXM_DQ: customer.KH_DQ, GCXM_JFFZR: customer.KH_LXR, GCXM_FZRDH: customer.KH_TEL },
      ...{ GCXM_XMRQ: day(-age), GCXM_XMGQ: '120', GCXM_JHKGSJ: day(45 - age), GCXM_JHWGSJ: day(165 - age) },
      ...{ GCXM_XMZJ: money(price), GCXM_YSJE: money(Math.round(price * 0.0004) * 1000), GCXM_YGMLL: '22', GCXM_YGFYL: '5' },
      ...{
        GCXM_XMFZR: turn(['ZHENGK', 'GAOX'], index),
        GCXM_XMJLID: turn(['GAOX', 'ZHENGK'], index),
        GCXM_XMJL: turn(['高翔', '郑凯'], index),
      },
      ...{ GCXM_SJSID: turn(['DUY', 'QIUL'], index), GCXM_ZLYID: 'HEMIN', GCXM_QT: '' },
      ...{ GCXM_JLDW: '建衡工程监理有限公司', GCXM_SGDW: '上海暖通安装工程有限公司', GCXM_YYBZ: 'Y', GCXM_YYLX: '公章' },
      GCXM_XMSM: `共${plan.units}套，统一配置。甲方资信良好，按节点付款；主要风险是土建移交延期和铜材涨价，已在报价中预留余量，并约定工期顺延。`,
      GCXM_BZ: index % 3 ? '' : '甲方要求先做样板，验收后再大面积施工。',
      ...(plan.level !== 'PT' && bonds(customer, price, age)),
    }
    // Created before the brand row and the contract, because both need the id given here.
    const project = registrations.create(values, writer, { daysAgo: age, step: plan.step })
    // The first two projects get a brand row, which shownProject later finds by PPDL_GCXMID.
    if (index < 2) {
      const brand = { PPDL_PPID: 'ST', PPDL_SHBZ: 'Y', PPDL_CJRID: writer.USRID }
      app.addRows('PPDL', [{ ...brand, PPDL_KHID: plan.customer, PPDL_GCXMID: project.GCXM_XMID }])
    }
    if (!plan.contract) return []

    const signed = plan.contract === end
    const SO_CKID = customer.KH_KJDWID === '03' ? 'SZ01' : 'SH01'
    // The first project has paid two terms, other signed ones a single term, unsigned ones none.
    // Just the amounts are used here, so today's date serves as DDRQ.
    const paidTerms = signed ? collectionPlan(price, { DDRQ: day() }).slice(0, index ? 1 : 2) : []
    const head = {
      ...projectColumns(app, project),
      ...clauses,
      ...{ SO_LX: 'D', SO_ZT: signed ? 'F' : 'I', QRRQ: signed ? day(21 - age) : '', SO_QRR: signed ? '王建国' : '' },
      ...{ U_SO_KHDZ: plan.address, U_SO_KHDH: customer.KH_TEL, SO_LXR: customer.KH_LXR, SO_LXRDH: customer.KH_TEL },
      ...{ SO_BMID: customer.U_KH_BMID, SO_TXYID: writer.USRID, U_SO_YWLX: customer.KH_FL, U_SO_XTXX: plan.system, SO_CKID },
      ...{ DDRQ: day(20 - age), XQRQ: day(50 - age), YJPSRQ: day(44 - age), YJKGRQ: day(45 - age), FYRQ: day(165 - age) },
      SO_PPID: app.name('WL', 'WL_WLID', plan.package, 'U_PPWH_ID'),
      SO_HTBH: `HT-${project.GCXM_XMID}`,
      SO_YDKJE: money(sum(paidTerms, 'SOSKTJ_YSJE')),
    }
    // The full plan is worked out from the finished head, which holds the real contract dates.
    const parts = { SOMX: lines, SOSKTJ: collectionPlan(price, head) }
    // The contract is written 20 days after the registration, in step with its DDRQ. A project
    // with a contract must therefore be at least 20 days old; the youngest here is 22, which puts
    // its contract two days back.
    return [
      { project, lines, writer, age, contract: contracts.create(head, writer, { lines: parts, daysAgo: age - 20, step: plan.contract }) },
    ]
  })
  // Runs once, after the loop has created the last contract.
  placeLast(app, contracts)
  return running
}
