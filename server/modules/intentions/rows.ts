/** An intention for each of the demo's first retail customers, a dozen recent ones, and their drawings. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { demoPicture } from '../../pictures'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'
import { end } from '../../workflow'
import { addDrawing } from './drawings'
import { customerColumns } from './intention'

/**
 * The last column is the mark for entries no longer in use; one such entry is kept here and one
 * among the extras.
 */
const categories = `
01|户型图|N
02|设计方案图|N
03|施工图|N
04|现场照片|N
05|效果图(停用)|Y`
const extras = `
01|吊顶配合|N
02|打孔开槽|N
03|旧机拆除|N
04|电路改造|N
05|延保一年(停用)|Y`
/** Systems | brands | estimate | what the customer asks for */
const wishes = `
1001|HN|32000|客厅和三间卧室铺地暖，卫生间加装毛巾架
2001;30|ST,QQ|68000|吊顶尽量少压层高，卧室内机要静音
1002;1003|BET,LJ|26000|已入住，明管走踢脚线，三天内完工
4001|HC|15800|厨房水槽下空间小，需要先量尺寸
1001;2001|HN,ST|86000|冷暖一起做，希望给两套预算方案`
/**
 * A text file among the drawings: its extension makes `addDrawing` store it as no picture, with a
 * single path.
 */
const survey = {
  type: 'text/plain; charset=utf-8',
  bytes: Buffer.from('勘测记录\r\n\r\n层高 2.85 米，北阳台可放主机。\r\n厨房有燃气接口，烟道孔已预留。\r\n'),
}

export function seed(app: Application, intentions: Documents) {
  // The same column list names the fields of the rows and is passed to `open`, so the two can't
  // drift apart.
  for (const [table, columns, rows] of [
    ['U_TZFL', 'U_TZFL_ID U_TZFL_NAME U_TZFL_TYBZ', categories],
    ['U_XMFJX', 'U_XMFJX_ID U_XMFJX_MC U_XMFJX_TYBZ', extras],
  ]) {
    app.seed(table, rowsFrom(columns, rows))
    app.open(table, columns)
  }
  app.seed('U_KHYXDJ')
  app.seed('U_KHTZ')
  const asked = rowsFrom('U_KHYXDJ_XTXX U_KHYXDJ_PP U_KHYXDJ_YGJG U_KHYXDJ_KHYQ', wishes)

  // The index drives all variation, so equal calls give equal data. Only index 79, the last of the
  // twelve recent intentions, is voided.
  function add(customer: Row, index: number, daysAgo: number, step: string) {
    const values = {
      ...customerColumns(customer),
      ...turn(asked, index),
      CJRQ: day(-daysAgo),
      U_KHYXDJ_ZF: yesNo(index === 79),
      U_KHYXDJ_SJS: customer.KH_KJDWID === '02' ? 'QIUL' : 'DUY',
      U_KHYXDJ_JJCD: turn(['0', '1', '0', '2'], index),
      U_KHYXDJ_FZX: turn(['01,02', '', '03'], index),
      U_KHYXDJ_TZFL: turn(['02', '01', '03'], index),
      U_KHYXDJ_WTR: turn(['', '业主本人', '装修公司刘工'], index),
      U_KHYXDJ_BZ: index % 3 ? '' : '工作日下班后或周末联系。',
      KCSJ: day(1 - daysAgo),
      FASJ: day(3 - daysAgo),
      YJSJ: day(20 - daysAgo),
    }
    // The customer's own seller creates the intention, `daysAgo` days back and already at `step`.
    const { U_KHYXDJ_ID } = intentions.create(values, app.user(customer.KH_TXYID), { daysAgo, step })
    // The date overrides the default of today in `addDrawing`, so a drawing is as old as its
    // intention.
    const about = (U_KHTZ_TZFL: string, U_KHTZ_SM: string) => ({ U_KHTZ_TZFL, U_KHTZ_SM, U_KHTZ_CJRQ: day(-daysAgo) })
    addDrawing(app, U_KHYXDJ_ID, '户型图.png', demoPicture('floorPlan', index), about('01', '原始户型'))
    // Index 0 gets all three drawings, index 1 only the floor plan, index 3 the plan and the
    // pipes, index 4 the plan and the survey.
    if (index % 3 !== 1) addDrawing(app, U_KHYXDJ_ID, '盘管图.png', demoPicture('floorPipes', index), about('02', '客厅盘管'))
    if (index % 2 === 0) addDrawing(app, U_KHYXDJ_ID, '勘测记录.txt', survey, about('04', '勘测记录'))
  }

  // The first 68 customers get intentions four days apart: index 0 is one day old, index 67 is 269
  // days old.
  const customers = app.table('KH').filter(({ KH_KHLX }) => KH_KHLX === 'L')
  // The first four have no order yet.
  customers.slice(0, 68).forEach((customer, index) => add(customer, index, index * 4 + 1, index < 4 ? '0010' : end))
  const own = customers.filter(({ KH_TXYID }) => KH_TXYID === 'SALES')
  const steps = ['0010', '0020', '0030', '0010', '0010', end]
  // The indexes go on from 68 to 79 and the ages fall from 12 days to 1, so the table stays
  // without gaps in the numbering that `add` varies by.
  for (let index = 0; index < 12; index++) add(turn(own, index + 1), 68 + index, 12 - index, turn(steps, index))
  // Searched from the end of the customers; the seeding fails if this seller has none.
  const ofProjectSeller = customers.findLast(({ KH_TXYID }) => KH_TXYID === 'LINF')!
  add(ofProjectSeller, 80, 0, '0010')
  // Orders are made from the first ones, in this order.
  app.table('U_KHYXDJ').reverse()
}
