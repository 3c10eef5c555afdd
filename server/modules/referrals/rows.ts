/** Referrals in each state, the oldest first. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { regionName } from '../../names'
import { rowsFrom, turn } from '../../rows'

/**
 * Fourteen fields per row, in the order of the column list in seed. An empty field between two
 * bars must stay, or the values after it move into the wrong columns.
 */
const referrals = `
谭慧君|39|XQ01|47|2201|04|HY0001|MANAGER|YANGC|N|KH11006|N|HEMIN|ZZZZ
范志远|25|XQ03|51|902|04|HY0004|||Y||N|HEMIN|ZZZZ
陆婉清|14|XQ05|52|1601|02|KH10010|MANAGER|FANGJ|N||N|SALES|ZZZZ
金浩然|9|XQ08|45|601|04|HY0002|||Y||Y|HEMIN|0020
夏若曦|6|XQ02|53|703|02|KH10001|||N||N|HEMIN|0020
钟明辉|4|XQ04|55|2802|04|HY0006|HUANGL|HUANGL|N||N|SALES|0020
白雪松|3|XQ03|56|401|04|HY0003|||N||N|HEMIN|0010
田雨薇|2|XQ08|57|1002|02|KH10019|MANAGER|SALES|N||N|SALES|0010
江海涛|1|XQ01|58|1801|04|HY0005|MANAGER|SALES|N||N|SALES|0010
罗佳怡|1|XQ03|59|1102|04|HY0001|MANAGER|FANGJ|N||N|FANGJ|0010
韩子墨|0|XQ02|63|2003|04|HY0004|CAILI|CAILI|N||N|CAILI|0010`

export function seed(app: Application, kind: Documents) {
  const columns =
    'TYKH_MC age TYKH_XQ TYKH_NO TYKH_ROOM TYKH_XXLY TYKH_TDR TYKH_TZRYID TYKH_TXYID TYKH_TYBZ TYKH_KHID TYKH_ZDBZ writer step'
  // The names without a prefix, age, writer and step, steer the creation and are kept out of the
  // stored row.
  for (const [index, { age, writer, step, ...row }] of rowsFrom(columns, referrals).entries()) {
    // The community has to exist already, since region and address are derived from it.
    const { U_XQWH_MC, U_XQWH_KHDQ } = app.find('U_XQWH', 'U_XQWH_ID', row.TYKH_XQ)!
    // The index keeps the phone numbers distinct: row 1 adds 9173 to 24600000 and gets 135
    // followed by 24609173.
    const values = {
      ...row,
      TYKH_KJDWID: '01',
      TYKH_DQID: U_XQWH_KHDQ,
      TYKH_DZ: `${regionName(app, U_XQWH_KHDQ)}${U_XQWH_MC}${row.TYKH_NO}-${row.TYKH_ROOM}`,
      TYKH_TEL: `135${24600000 + index * 9173}`,
      TYKH_FWLX: turn(['P', 'P', 'D'], index),
      TYKH_XTXX: turn(['1001', '2001', '1001,30'], index),
      TYKH_BZ: turn(['正在做水电交底，希望本周上门看现场。', '', '业主白天上班，请晚上七点后联系。'], index),
      CJRQ: day(-age),
    }
    // The age is still text here. Negation above converts it by itself, but daysAgo needs the
    // explicit Number.
    kind.create(values, app.user(writer), { daysAgo: Number(age), step })
  }
}
