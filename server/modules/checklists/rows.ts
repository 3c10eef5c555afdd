/** The demo’s templates, and checklists filled from them. */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom } from '../../rows'
import { yesNo } from '../../values'
import { end } from '../../workflow'

/** Each item with an answer that a filled checklist may give. */
const templates = `
中央空调需求表|家庭情况|常住人口|家中常住几人，有无老人和儿童|五口人，有一位老人
中央空调需求表|家庭情况|使用习惯|哪些房间经常同时开机|客厅和两间卧室
中央空调需求表|房屋条件|层高|测量层高和梁下高度|层高2.9米，梁下2.45米
中央空调需求表|房屋条件|外机位|确认外机位的尺寸和散热条件|北阳台，需拆百叶
中央空调需求表|房屋条件|电源|确认入户电表的容量|
中央空调需求表|装修计划|进度|水电进场和吊顶的时间|下月中旬水电进场
地暖勘测表|房屋条件|地面|地面材料和可抬高的尺寸|客厅地砖，卧室地板
地暖勘测表|房屋条件|保温|外墙和门窗的保温情况|已换断桥铝窗
地暖勘测表|热源|燃气|燃气表的规格和接口位置|
地暖勘测表|热源|排烟|锅炉位置和烟管走向|厨房北墙，需开孔
地暖勘测表|生活热水|用水点|卫生间数量，是否需要热水循环|两卫，要循环
新风净水需求表|新风|关注点|对噪声、除霾和除湿的要求|孩子有鼻炎，看重除霾
新风净水需求表|新风|管路|吊顶范围和过梁的位置|
新风净水需求表|净水|水质|检测入户水压和硬度|水压0.28MPa`

/**
 * The fields are template, customer, adviser, designer and step. Two vertical bars in a row mean
 * that no designer is named.
 */
const filled = `
中央空调需求表|KH10010|SALES|DUY|${end}
地暖勘测表|KH10011|CAILI|DUY|${end}
新风净水需求表|KH10003|FANGJ||0020
地暖勘测表|KH10019|SALES|DUY|0020
中央空调需求表|KH10002|CAILI|DUY|0010
中央空调需求表|KH10019|SALES|DUY|0010
地暖勘测表|KH10020|MANAGER||0010
新风净水需求表|KH10028|BOSS|DUY|0010`

/**
 * Rows are numbered after filtering, so `ROWS` starts at 1 in each template. The demo's `answer`
 * column is left behind here and doesn't reach the form. An unknown name gives an empty list,
 * which `CC_DJMCMX_RUN` turns into a refusal.
 */
export const templateOf = (app: Application, name: unknown) =>
  app
    .table('KHXXCJBMB')
    .filter(({ GCTKLX_DJMC }) => GCTKLX_DJMC === name)
    .map(({ GCTKLX_YJFL, GCTKLX_EJFL, GCSGTK_NR }, index): Row => ({ ROWS: String(index + 1), GCTKLX_YJFL, GCTKLX_EJFL, GCSGTK_NR }))

/**
 * Templates are seeded first because the checklists are filled from the same rows.
 */
export function seed(app: Application, sheets: Documents) {
  app.seed('KHXXCJB')
  const items = app.seed('KHXXCJBMB', rowsFrom('GCTKLX_DJMC GCTKLX_YJFL GCTKLX_EJFL GCSGTK_NR answer', templates))

  // The further down the list, the newer the checklist: of eight, the first is 8 days old and the
  // last 1.
  rowsFrom('name customer adviser designer step', filled).forEach(({ name, customer, adviser, designer, step }, index, all) => {
    const user = app.user(adviser)
    const daysAgo = all.length - index
    // In a draft, an item counts as done only if it has an answer. From `0020` on every item is
    // marked done, even one whose answer is empty.
    const GCTK = items
      .filter(({ GCTKLX_DJMC }) => GCTKLX_DJMC === name)
      .map((item, place) => ({
        GCTK_XH: String(place + 1),
        GCTK_YJFL: item.GCTKLX_YJFL,
        GCTK_EJFL: item.GCTKLX_EJFL,
        GCTK_NR: item.GCSGTK_NR,
        GCTK_WCBZ: yesNo(item.answer || step !== '0010'),
        GCTK_MS: item.answer,
        GCTK_WHR: user.USRNAME,
        WHSJ: timeAgo(daysAgo, '09:20'),
      }))
    const head = { KHXXCJB_DJMC: name, KHXXCJB_KHID: customer, KHXXCJB_SJSID: designer, RQ: day(-daysAgo) }
    // `create` is given company, department and adviser outright, with the same values that `save`
    // would take from the user on a first save.
    sheets.create({ ...head, KHXXCJB_KJDWID: user.KJDW, KHXXCJB_BMID: user.BM, KHXXCJB_TXYID: adviser }, user, {
      lines: { GCTK },
      daysAgo,
      step,
    })
  })
}
