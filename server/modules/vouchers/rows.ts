/** The demo world's other payments, month after month, and two other receipts that wait for approval. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { columns, money } from '../../values'
import { end } from '../../workflow'

/**
 * The columns of the two tables below, in the order of their cells. The same names, given their
 * prefix, become the stored columns, so a new one needs a cell in each row.
 */
const members = 'JSDXLX JSDXBM JSDXMC SFLX SKLXID BBJE BMID SKR SKYH SKZH BZ'
/**
 * An empty cell keeps its place: a row of the kind Q has no partner number, yet its name still
 * stands third.
 */
const payments = `
R|W001|徐汇门店房东 马先生|F01|01|38000|100101|马志远|工商银行上海分行|6222 0210 0108 4417|门店月租
G|G011|远通物流|F03|01|6420.5|1004|上海远通物流有限公司|浦发银行上海分行|9707 0154 0080 0011|主设备配送费
R|W004|市电力公司|F02|01|3186.42|100102|市电力公司|建设银行上海分行|3100 1519 3000 5002|展厅电费
Q||外协打孔 孙师傅|F04|02|1800|1002|孙德胜|||外墙开孔 12 个
R|W003|闵行仓库出租方|F07|04|20000|1004|闵行仓库出租方|农业银行上海分行|0342 6600 0400 1873|续租押金
K|KH10002|李丽|F05|01|1500|100102|李丽|招商银行上海分行|6214 8321 0655 9021|老客户推荐签约`
const receipts = `
R|W002|静安门店物业管理处|S01|02|12000|100102||||装修押金退回
Q||再生资源回收站|S02|03|2360|1004||||废铜管、旧包装箱`

export function seed(app: Application, paid: Documents, received: Documents) {
  app.seed('QTSFK')
  const writer = app.user('FINANCE')
  // place does double duty: it picks the row, starting over when the rows run out, and sets the
  // age at five days a step. Place 7 is thus dated 35 days ago.
  function add(kind: Documents, rows: string, place: number, step: string, own: object) {
    const row = turn(rowsFrom(members, rows), place)
    const date = day(-place * 5)
    // own is spread last so that a caller can add or replace columns. The voucher number falls as
    // place grows, so newer documents carry higher ones: 48210 for place 0, 48187 for place 23.
    const values = {
      ...columns('QTSFK_', members, { ...row, BBJE: money(row.BBJE) }),
      ...{ QTSFK_KJDWID: '01', QTSFK_XMID: '7001', QTSFK_FYBBJE: '0.00', QTSFK_AZFKK: '0.00', QTSFK_PJBH: `${48210 - place}` },
      ...{ QTSFK_TXY: writer.USRNAME, QTSFK_WHR: writer.USRID, YWRQ: date, WHRQ: date, ...own },
    }
    kind.create(values, writer, { daysAgo: place * 5, step })
  }
  // Counts down, so the oldest payment, 115 days back, is created first. Places 0 and 1 are still
  // being filled in, 2 and 3 wait for approval, and from 4 on the list gives undefined, which
  // means the end of the process.
  for (let place = 23; place >= 0; place--) add(paid, payments, place, ['0010', '0010', '0020', '0020'][place] ?? end, { QTSFK_LB: 'QTFK' })
  // Place 1 dates this receipt five days back, the same day as its SKRQ.
  add(received, receipts, 1, '0020', { QTSFK_LB: 'QTSK', QTSFK_POSDKH: '6222 **** **** 7730', SKRQ: day(-5) })
  add(received, receipts, 0, '0020', { QTSFK_LB: 'QTSK' })
}
