/** Where the demo's retail customers live, and what their advisers know about them. */
import type { Application, Row } from '../../app'
import { turn } from '../../rows'

const shanghai = { communities: 'XQ01 XQ02 XQ03 XQ04 XQ05 XQ11 XQ12 XQ08', plate: '沪A', group: '徐汇业主群' }
const suzhou = { communities: 'XQ06 XQ14 XQ15 XQ16', plate: '苏E', group: '园区业主群' }

/** Customers live in the city of their adviser's company. */
const cityOf = ({ KJDW }: Row) => (KJDW === '03' ? suzhou : shanghai)
/**
 * Goes round the communities of the adviser's city: for Suzhou, with four of them, index 6 gives
 * the third, XQ15. The ids listed above must exist in `U_XQWH`, and that table must be seeded
 * before this is called.
 */
export const communityNear = (app: Application, adviser: Row, index: number) =>
  app.find('U_XQWH', 'U_XQWH_ID', turn(cityOf(adviser).communities.split(' '), index))!

/**
 * Tested against the end of the full name, where the given name stands. A woman's name added to
 * `givenNames` in `rows.ts` has to be added here too, or she is stored with sex "1".
 */
const womensNames = /(芳|娜|秀英|敏|静|丽|艳|霞|雨桐|佳怡|海燕|婉清|晓琳|若云|雅琴|佩兰|慧君|晓岚)$/
const sourceNotes: Record<string, string> = {
  '01': '周末到店',
  '02': '邻居装过，介绍过来',
  '03': '小区交房活动',
  '04': '设计师带到门店',
  '05': '官网留言',
}
const remarks = [
  '家里有老人和孩子，看重静音和节能；工作日晚上方便联系。',
  '婚房装修，预算要和父母商量，方案请发微信。',
  '经常出差，现场的事找装修公司的工长。',
  '',
]
/**
 * By the adviser's company. Sources "01" and "03" look here without a fallback, so a company whose
 * advisers have retail customers needs an entry.
 */
const campaigns: Record<string, string[]> = { '01': ['HD2601', 'HD2605'], '02': ['HD2603'], '03': ['HD2604'] }

/** The personal columns of a customer, who has a name, a source and an adviser already. */
export function profileOf(app: Application, { KH_MC, KH_XXLY, KH_TXYID, KH_MOBILE }: Row, index: number): Row {
  const adviser = app.user(KH_TXYID)
  const { plate, group } = cityOf(adviser)
  // An empty club also leaves the plate empty. Index 2 has a club and gets number 30618 + 2 × 173
  // = 30964.
  const club = turn(['沪上自驾联盟', '', '新能源车友会', '', ''], index)
  // Every fourth customer, from index 3 on, has none, and then no mail address either, as that is
  // built from it.
  const qq = index % 4 === 3 ? '' : String(402_817_365 + index * 913_577)
  // The parts of the birthday stay valid without padding: the month runs from 1 to 9 behind a
  // fixed zero and the day from 10 to 27. Index 30 gives 1973-04-22.
  return {
    KH_XXLYSM: sourceNotes[KH_XXLY] ?? '',
    KH_YXHD: ['01', '03'].includes(KH_XXLY) ? turn(campaigns[adviser.KJDW], index) : '',
    KH_LXR: KH_MC,
    U_KH_XB: womensNames.test(KH_MC) ? '2' : '1',
    KH_ZY: turn(app.table('U_KHZY'), index).U_KHZY_ZYBM,
    KH_CSRQ: index % 4 === 1 ? '' : `${1968 + (index % 25)}-0${1 + (index % 9)}-${10 + (index % 18)}`,
    KH_KHSR: turn(['年收入约40万', '年收入约60万', '年收入百万以上'], index),
    KH_KHGS: turn([group, '家博会', '', '设计师渠道'], index),
    KH_CYH: club,
    KH_CPH: club && `${plate}${30_618 + index * 173}`,
    KH_QQ: qq,
    KH_WX: KH_MOBILE.split(',')[0],
    KH_EMAIL: qq && `${qq}@example.com`,
    KH_BZ: turn(remarks, index),
  }
}
