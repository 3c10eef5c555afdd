/** What has been planned, paid, logged, confirmed and assessed on the demo's projects. */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { columns, money, number, percent, sum } from '../../values'
import { end } from '../../workflow'
import { attach } from '../attachments'
import { addTask, installationOf } from '../taskOrders/rows'
import { collectionPlan } from './contracts'
import { projectOf } from './projects'
import type { Running } from './rows'

/**
 * Fills the demo's projects with budgets, deposit payments, site tasks, work logs, progress
 * confirmations and assessments. The exported functions take the same list of running projects,
 * and their tables point into it by place, counted from 0, so reordering that list moves the rows
 * to other projects. Text tables become rows whose cells are still strings, which is why places
 * and days pass through `number`. Apart from the site tasks, the rows are saved through `create`
 * of a `Documents` object with a writer, an age in days and an approval step.
 */
const seedTables = (app: Application, names: string) => names.split(' ').forEach((name) => app.seed(name))

/** A budget's figures follow from its contract's lines. */
function budgetOf(app: Application, { project, contract, lines, age }: Running) {
  // The `!` is a precondition: a contract line must name a material that exists in WL, or reading
  // its kind or cost throws.
  const material = ({ SOMX_WLID }: Row) => app.find('WL', 'WL_WLID', SOMX_WLID)!
  // `kinds` is a set of one-digit codes written as one string, so '45' takes the lines of kind 4
  // and those of kind 5.
  const ofKinds = (kinds: string) => lines.filter((line) => kinds.includes(material(line).U_WL_WLZL))
  const income = (kinds: string) => sum(ofKinds(kinds), 'SOMX_JE')
  // Income adds up the line amounts, but cost is worked out from the material's cost times the
  // quantity: 40 for 4 pieces at 10.
  const cost = (kinds: string) => sum(ofKinds(kinds), (line) => material(line).COST * line.SOMX_XQSL)
  const price = sum(lines, 'SOMX_JE')
  // With a price of 100000, costs of 70000 and a GCXM_YSJE of 100000, the margin is 30000,
  // expenses are 5000 and 2000 is tied up, which leaves 23000 for WSYGJL.
  const [margin, expenses, tiedUp] = [price - cost('12345'), price * 0.05, project.GCXM_YSJE * 0.02]
  const plan = collectionPlan(price, contract)
  // This changes the project row itself. It has to come before `head`, which reads the same figure
  // back as WSMLL.
  project.GCXM_YGMLL = percent(margin, price)

  // `18 - age` matches the `age - 18` days ago that `seedMoney` passes to `create`: at an age of
  // 90 both mean 72 days ago. The plan must have at least one term, since GCBZJ is the amount of
  // its last one.
  const head = {
    ...{ XMID: project.GCXM_XMID, KJDWID: project.GCXM_KJDWID, CJRQ: day(18 - age), BZ: '按合同清单测算，费用按合同额的5%计提。' },
    ...{ ZSBSR: money(income('1')), ZSBSRSL: '13', AZSR: money(income('23')), AZSRSL: '9', QTSR: money(income('45')), QTSRSL: '13' },
    ...{ ZSBCB: money(cost('1')), ZSBCBSL: '13', AZFY: money(cost('2')), AZFYSL: '9', WXGGFY: money(cost('3')), QTFY: money(cost('45')) },
    ...{ TBBZJ: money(project.GCXM_BZJ), GCBZJ: plan.at(-1)!.SOSKTJ_YSJE, WSML: money(margin), WSMLL: project.GCXM_YGMLL },
    ...{ WSYGJL: money(margin - expenses - tiedUp), WSYGJLL: percent(margin - expenses - tiedUp, price) },
    ...{ U_XMZJJH_ZJZYCB: money(tiedUp), U_XMZJJH_ZJZYL: percent(project.GCXM_YSJE, price) },
  }
  // Kind 1 is paid separately from kinds 2 to 5, so the two rows together cover the same costs as
  // the margin. At an age of 50 the first payment lies 15 days back and the second 60 days ahead.
  const XMZJJHMX = [
    { FKLX: '设备款', FKJE: money(cost('1')), FKRQ: day(35 - age), FKBZ: '款到发货' },
    { FKLX: '材料及安装款', FKJE: money(cost('2345')), FKRQ: day(110 - age), FKBZ: '按月结算' },
  ]
  // Each pair reads target=source, so SKJE is filled from the term's SOSKTJ_YSJE, with one row for
  // each term of the plan.
  const XMZJJHHK = plan.map((term) => columns('', 'SKLX=SKTJ_MC SKJE=SOSKTJ_YSJE SKRQ=SOSKTJ_YJSKRQ SKBZ=SOSKTJ_BZ', term))
  return { head, lines: { XMZJJHMX, XMZJJHHK } }
}

export function seedMoney(app: Application, { budgets, payments }: Record<string, Documents>, running: Running[]) {
  seedTables(app, 'U_XMZJJH XMZJJHMX XMZJJHHK BZJZF')
  for (const [index, one] of running.entries()) {
    const { head, lines } = budgetOf(app, one)
    // The step goes by place: the first three budgets have reached the end, the fourth stands at
    // 0030, the fifth at 0020, and later ones fall back to 0010.
    budgets.create(head, one.writer, { lines, daysAgo: one.age - 18, step: [end, end, end, '0030', '0020'][index] ?? '0010' })
  }

  const due = `XM260004|履约保证金|LYBZJ|LYFKRQ|LYHSRQ|0030
    XM260005|履约保证金|LYBZJ|LYFKRQ|LYHSRQ|0020
    XM260008|报名费|BMF|BMFFKRQ||0020`
  for (const { id, kind, amount, paid, back, step } of rowsFrom('id kind amount paid back step', due)) {
    const project = projectOf(app, id)
    // The cells of `due` are endings of project columns. For the first row LYBZJ makes BZJJE come
    // from GCXM_LYBZJ, and LYFKRQ makes FKRQ come from GCXM_LYFKRQ.
    const taken = `XMID=GCXM_XMID BZJJE=GCXM_${amount} FKRQ=GCXM_${paid} YJHSRQ=GCXM_${back} SKYH=GCXM_LYSKYH SKZH=GCXM_LYSKZH`
    const values = { ...columns('BZJZF_', `${taken} FKFS=GCXM_LYFKFS FKYH=GCXM_LYFKYH`, project), BZJZF_FKLXMC: kind }
    payments.create(values, app.user(project.GCXM_TXYID), { daysAgo: 2, step })
  }
}

/** The project by its place, the task's process and stage, and the part of the site. */
const tasks = `
0|DC_GCD|done|1、2号楼|24套
0|DC_GCD_NEW|working|3、4号楼|24套
1|DC_GCD_NEW|done|洋房东区|18套
1|DC_GCD|working|洋房西区|18套
2|DC_GCD|working|一至六层|12套
2|DC_GCD_NEW|open|七至十二层|12套`

export function seedTasks(app: Application, running: Running[]) {
  for (const { place, process, stage, part, JGXT } of rowsFrom('place process stage part JGXT', tasks)) {
    const { project, contract, writer } = running[number(place)]
    const site = { KJDWID: contract.SO_KJDWID, AZKHXX: `${project.GCXM_XMJC} ${part}`, KHYQ: contract.SO_SGYQ, JGXT }
    // `site` is spread last, so its customer text, requirements and quantity win over fields of
    // the same name taken from the contract.
    addTask(app, writer, process, stage, { ...installationOf(contract), ...site })
  }
}

/** The writer, the project by its place, and where the approval stands. */
const work = `
SALES|0|ZZZZ|参加小区团购专场布展|协助工程部在交付现场布置展位，向业主讲解地暖的使用和加装方案。
CAILI|0|ZZZZ|交付现场接待业主|接待收房业主，登记净水和新风的加装意向。
LINF|0|ZZZZ|到工地核对分水器位置|与精装单位逐户核对橱柜尺寸，3号楼有两户需要移位。
BOSS|3|ZZZZ|与甲方商谈二期合同条款|就付款节点和质保期达成一致，甲方法务一周内反馈。
MANAGER|4|ZZZZ|陪同酒店工程部考察案例|参观已交付的客房空调项目，对方关注噪声和分层施工。
QIANW|1|0030|协调土建移交延期|洋房区移交推迟十天，已发工作联系单，申请顺延工期。
LINF|2|0020|参加工地周例会|汇报管路敷设进度，总包要求下周完成一至六层打压。
LINF|0|0020|配合监理竣工预验收|抽查十二户，两户温控器需要重新配对，当天整改完毕。
QIANW|1|0010|清点到场设备|壁挂炉到场十八台，外观完好，已办理入场报验。
LINF|3|0010|复核二期施工图|发现两个户型的烟管位置与外立面冲突，已反馈设计院。`

export function seedLogs(app: Application, logs: Documents, running: Running[]) {
  app.seed('GZRZ')
  const entries = rowsFrom('writer place step summary content', work)
  for (const [index, { writer, place, step, summary, content }] of entries.entries()) {
    // The log entries must stand oldest first: of the ten, the first is dated 10 days ago and the
    // last 1 day ago. That puts the finished approvals before the open ones.
    const [user, { project }, daysAgo] = [app.user(writer), running[number(place)], entries.length - index]
    const values = {
      ...{ GZRZ_XMID: project.GCXM_XMID, GZRZ_KJDWID: project.GCXM_KJDWID, GZRZ_BMID: user.BM, GZRZ_RZRYGH: writer, GZRZ_CJRID: writer },
      ...{ GZRZ_QSRQ: day(-daysAgo), GZRZ_JSRQ: day(-daysAgo), GZRZ_CJRQ: day(-daysAgo), GZRZ_GS: turn(['8', '4', '6'], index) },
      ...{ GZRZ_ZY: summary, GZRZ_GZRY: content, GZRZ_ZYBM: `ZY${101 + index}`, GZRZ_SFWQ: 'Y', GZRZ_DWDZ: project.GCXM_XMDZ },
    }
    // The log has to exist first, because the attachment is tied to the workflow ids that `create`
    // returns.
    const { GZRZ_WFID: WFID, GZRZ_WFINST: WFINST } = logs.create(values, user, { daysAgo, step })
    const minutes = { type: 'text/plain; charset=utf-8', bytes: Buffer.from(`${project.GCXM_XMMC}\r\n\r\n${content}\r\n`) }
    // Odd indexes only, so every second log gets a file and the others show the case without one.
    if (index % 2) attach(app, { WFID, WFINST }, '现场记录.txt', minutes, writer, timeAgo(daysAgo, '09:10'))
  }
}

/** The project by its place, days ago, and where the approval stands; then the step reached and its share of the contract. */
const confirmations = `
0|90|ZZZZ|2-3|0.3
1|45|ZZZZ|2-3|0.3
0|30|ZZZZ|3-2|0.4
0|5|0030|4-1|0.2
2|3|0020|2-2|0.25
1|2|0010|3-1|0.3
2|1|0010|2-3|0.05`
/** The project by its place, days ago, where the approval stands, and the standard. */
const assessed = `
0|60|ZZZZ|1
0|4|0030|2
2|3|0020|1
1|2|0010|1
0|1|0010|1`

export function seedReviews(app: Application, { progress, assessments }: Record<string, Documents>, running: Running[]) {
  seedTables(app, 'GCJDB GCJDBMX XMKH XMKHMX')
  const ofProject = 'KJDWID=GCXM_KJDWID KHID=GCXM_KHID XMID=GCXM_XMID'

  for (const { place, ago, step, reached, share } of rowsFrom('place ago step reached share', confirmations)) {
    const { project, contract, lines, writer } = running[number(place)]
    // The first digit of `reached` is the main stage: '3-2' gives GCJD '3' and AZJD '3-2'. The
    // amount is this step's own share, not a running total; the three shares of project 0 add up
    // to 0.9 of its contract.
    const values = {
      ...columns('GCJDB_', `${ofProject} XMJLID=GCXM_XMJLID SJSID=GCXM_SJSID ZLYID=GCXM_ZLYID`, project),
      ...{ GCJDB_SOID: contract.SO_SOID, GCJDB_GCJD: reached[0], GCJDB_AZJD: reached, GCJDB_JDJE: money(sum(lines, 'SOMX_JE') * share) },
      ...{ SGSJ: day(-ago), GCJDB_XBCLRID: 'MANAGER', GCJDB_QT: '', GCJDB_BZ: '监理已现场签认。' },
    }
    // Quantities are rounded to whole pieces, so 24 at a share of 0.3 gives 7, and a small line
    // can come out as 0.
    const GCJDBMX = lines.map(({ SOMX_WLID, SOMX_XQSL }, index) => ({
      GCJDBMX_XH: String(index + 1),
      GCJDBMX_WLID: SOMX_WLID,
      GCJDBMX_FL: app.name('WL', 'WL_WLID', SOMX_WLID, 'U_WL_WLZL'),
      GCJDBMX_SJFHSL: String(Math.round(SOMX_XQSL * share)),
    }))
    progress.create(values, writer, { lines: { GCJDBMX }, daysAgo: number(ago), step })
  }

  for (const [count, { place, ago, step, standard }] of rowsFrom('place ago step standard', assessed).entries()) {
    const { project, writer } = running[number(place)]
    const items = app.table('XMKHBZMX').filter(({ XMKHBZMX_ID }) => XMKHBZMX_ID === standard)
    // A row with a heading becomes level 1 and has no score; the others are level 2 and lose 0, 2
    // or 4 points from their maximum. Adding `count` shifts the deductions between assessments: at
    // index 1 a maximum of 10 scores 8 in the first and 10 in the second.
    const XMKHMX = items.map(({ XMKHBZMX_KHNR1: heading, XMKHBZMX_KHNR2, XMKHBZMX_BZFZ, XMKHBZMX_JFBF }, index) => ({
      XMKHMX_XH: String(index + 1),
      XMKHMX_KHNR: heading || XMKHBZMX_KHNR2,
      XMKHMX_KHNRJB: heading ? '1' : '2',
      XMKHMX_BZFZ: XMKHBZMX_BZFZ,
      XMKHMX_JFBF: XMKHBZMX_JFBF,
      XMKHMX_SJFZ: heading ? '' : String(XMKHBZMX_BZFZ - turn([0, 2, 0, 4], index + count)),
    }))
    const values = { ...columns('XMKH_', ofProject, project), XMKH_RQ: day(-ago), XMKH_BZID: standard }
    assessments.create(values, writer, { lines: { XMKHMX }, daysAgo: number(ago), step })
  }
}
