/** The demo’s kinds of bulletins, and bulletins that are published, expired or still on their way. */
import type { Application, Row } from '../../app'
import { timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { demoOfficePhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { idsOf, rowsFrom } from '../../rows'
import { yesNo } from '../../values'
import { end } from '../../workflow'
import { bulletins as announced } from '../messages/rows'

/** Of the bulletins that the sample messages name, in their order. */
const ofAnnounced = rowsFrom(
  'kind daysAgo scenes',
  `
01|1|
03|3|boiler
02|5|outdoorUnit,floorPipes
03|7|`,
)

/**
 * Daily life of the demo: the first is older than the 60 days that all samples are kept, so it has
 * expired, and the last ones wait at step 0020 or 0010 and are unpublished. The kinds are the GGLB
 * ids made in seed, and the departments may hold several ids, parted by commas.
 */
const further = () =>
  rowsFrom(
    'CREATER kind daysAgo step departments people TITLE CONTENT',
    `
王建国|01|95|${end}|||公司年度目标宣讲会|定于本周五下午两点在总部会议室召开年度目标宣讲会，请各部门负责人准时参加。
赵静|02|40|${end}|||差旅费标准调整|省内住宿标准调整为每晚350元，出差补贴每天100元，报销时请附行程单和住宿发票。
谢红|04|28|${end}|||采暖季前免费巡检活动|即日起为三年内的老客户提供一次免费巡检，请销售顾问逐户通知，预约由客户服务部统一安排。
李敏|04|21|${end}|1001||门店销售培训安排|下周二、周三上午在徐汇门店进行两联供方案培训，各店分两批参加，培训后统一考核。
郑凯|02|16|${end}|50|STORE|工地余料退库规定|完工后三天内将余料退回仓库，铜管按米、管件按个清点，由仓库管理员签字确认。
赵静|01|12|${end}|||工资卡信息核对|请各位同事在本月内核对工资卡的开户行和卡号，如有变更请告知财务部。
王建国|05|9|${end}|||上季度优秀员工表彰|徐汇门店张伟、安装一队陈刚、客户服务部何敏被评为上季度优秀员工，特此表彰。
谢红|01|2|0020|||客服热线夜间值班调整|采暖季期间客服热线延长至22:00，夜间紧急报修由值班师傅在两小时内上门。
李敏|03|1|0010|1001,20||以旧换新活动政策|凭旧壁挂炉可抵扣800元，旧机由安装队拆回，不与团购优惠同时使用。
高翔|02|1|0010|50||冬季工地防冻要求|打压结束后排空管内存水，未封窗的工地不得带水过夜，离场前拍照发到班组群。
何敏|01|1|0010|||回访时间调整|完工回访改在验收后第三天进行，请销售顾问提前告知客户留意客服来电。
赵静|01|0|0010|||发票开具时间调整|每月最后两个工作日暂停开具发票，急需开票的订单请提前申请。`,
  )

export function seed(app: Application, written: Documents, receiversOf: (bulletin: Row) => string[]) {
  app.seed(
    'GGLB',
    ['行政通知', '规章制度', '产品与价格', '培训活动', '表彰通报'].map((GGLB_LBMC, index) => ({
      GGLB_LBID: `0${index + 1}`,
      GGLB_LBMC,
      GGLB_TYBZ: 'N',
    })),
  )
  // The returned array is kept because it is sorted in place at the end, once create has added the
  // rows.
  const stored = app.seed('DZGG')
  // The two lists are joined by position, so their order must agree. ofAnnounced has four lines; a
  // fifth announced bulletin would get no kind or age from it. All announced ones count as
  // published.
  const samples: Row[] = [...announced.map((bulletin, index) => ({ ...bulletin, ...ofAnnounced[index], step: end })), ...further()]
  // The announced samples take no departments or people from ofAnnounced, and the defaults then
  // make them bulletins for everybody.
  for (const { CREATER, TITLE, CONTENT, kind, step, scenes, departments = '', people = '', ...sample } of samples) {
    // Authors are found by name, so each CREATER must match a USRNAME exactly; otherwise reading
    // the author's USRID fails.
    const author = app.find('USERS', 'USRNAME', CREATER)!
    const daysAgo = Number(sample.daysAgo)
    // Writing comes a day before publishing: with daysAgo 1 a bulletin is written two days ago at
    // 09:20 and published yesterday at 11:40. One that is still on its way has only the first
    // date.
    const published = step === end
    const values = {
      DZGG_LBID: kind,
      DZGG_GGBT: TITLE,
      DZGG_GGNR: CONTENT,
      DZGG_JSBMID: departments,
      DZGG_JSRYGH: people,
      DZGG_BLTS: '60',
      DZGG_TPLJ: demoOfficePhotos(app, 'DZGG', idsOf(scenes) as Scene[]),
      DZGG_CJRID: author.USRID,
      DZGG_CJSJ: timeAgo(daysAgo + 1, '09:20'),
      DZGG_FBZT: yesNo(published),
      DZGG_FBRQ: published ? timeAgo(daysAgo, '11:40') : '',
    }
    // The older a bulletin, the more have read it; those who log in to the demo come last.
    const readers = published ? receiversOf(values).slice(-4 - daysAgo * 4) : []
    // For a bulletin published one day ago the slice above takes the last 8 receivers, for one of
    // 3 days ago the last 16, and for an old one all of them. The step decides how far the
    // workflow has come, and must agree with DZGG_FBZT in the values.
    written.create({ ...values, readers }, author, { daysAgo: daysAgo + 1, step })
  }
  // Puts the bulletin written last at the front. The samples come from two lists whose dates
  // overlap, so their own order wouldn't do.
  stored.sort((a, b) => b.DZGG_CJSJ.localeCompare(a.DZGG_CJSJ))
}
