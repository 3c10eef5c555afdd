/** The sections that quotations are made of, the brands' pictures, and the demo's quotations. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { columns, money, sum } from '../../values'
import { totals } from './totals'

/**
 * The position makes the id, from FJ01 to FJ20, and the patterns below refer to rooms by it.
 * Inserting a name in the middle would shift the meaning of FJ08; new names belong at the end.
 */
const rooms = '客厅 餐厅 主卧 次卧 儿童房 老人房 客房 书房 厨房 主卫 客卫 衣帽间 阳台 过道 影音室 茶室 健身房 保姆房 阁楼 地下室'
/** With whether systems with rooms, and those without, start with it. */
const fixedSections = `
999999990000|设备|N|Y
999999990001|主机|Y|N
999999990002|安装费|Y|Y
999999990003|材料|Y|Y
999999990004|其他|Y|Y`

/** System | brands | watts for a square metre | sections as item:area:material*quantity */
const patterns = `
201803220001|ST||220|FJ01:32:FG.ST03*1 FJ03:18:FG.ST02*1 FJ04:13:FG.ST01*1 999999990001:0:WJ.ST01*1 999999990002:0:AZ.HN01*3 999999990003:0:TG.BET01*36 999999990004:0
201803220002|HN|QQ|100|FJ01:38:WK.BET02*1 FJ03:20:WK.BET02*1 FJ08:12:WK.BET02*1 999999990001:0:BG.HN02*1:FS.QQ01*1 999999990002:0:DN.ST01*70 999999990003:0:PE.HN01*320 999999990004:0
201803220003|BET|LJ|120|FJ01:20:SR.LJ04*1 FJ03:15:SR.LJ03*1 999999990001:0:BG.BET01*1 999999990002:0:AZ.HN01*2 999999990003:0:PP.ST01*48 999999990004:0
201803220005|QQ||0|999999990000:0:XF.QQ02*1 999999990002:0:AZ.HN01*1 999999990003:0 999999990004:0
201803220004|HC||0|999999990000:0:JS.HC01*1 999999990002:0:AZ.HN01*1 999999990003:0:QF.HC01*4 999999990004:0`

/**
 * Changes the brand rows in place. The path stored in U_PPWH_SLT is also the key under which the
 * picture is kept in `app.files`, so the two must stay equal.
 */
function paintBrands(app: Application) {
  for (const [index, brand] of app.table('U_PPWH').entries()) {
    const colour = turn(['#c8402e', '#1668b8', '#0f7a56', '#1287a8', '#33465c', '#955600', '#4b4fb0'], index)
    const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 90"><text x="80" y="56" text-anchor="middle" font-family="sans-serif" font-size="32" font-weight="700" fill="${colour}">${brand.U_PPWH_NAME}</text></svg>`
    brand.U_PPWH_SLT = `PPWH/${brand.U_PPWH_ID}.svg`
    app.files.set(brand.U_PPWH_SLT, { type: 'image/svg+xml', bytes: Buffer.from(picture) })
  }
}

/**
 * Expands one pattern into section rows and material rows that are tied together by ZBXH. `larger`
 * is added to each area so that quotations from the same pattern differ.
 */
function contentsOf(app: Application, { watts, contents }: Row, larger: number) {
  const [sections, lines]: Row[][] = [[], []]
  for (const [index, section] of contents.split(' ').entries()) {
    // "FJ01:32:FG.ST03*1" splits into section, area and materials; an entry such as
    // "999999990004:0" simply has no materials.
    const [BJPZID, area, ...materials] = section.split(':')
    // An area of 0 stays 0, whatever `larger` is, so sections that are not rooms get no area. With
    // area 32, `larger` 2 and 220 watts, MJ is 34 and XQL 34 * 220 / 1000 = 7.48.
    const [ZBXH, MJ] = [index + 1, Number(area) && Number(area) + larger]
    sections.push({ ZBXH, BJPZID, MJ, XQL: money((MJ * watts) / 1000) })
    // MXXH runs on through the whole quotation and does not restart in each section. Prices come
    // from the catalogue, so the materials must be there before this runs.
    for (const [WLID, XQSL] of materials.map((material: string) => material.split('*')))
      lines.push({ ZBXH, MXXH: lines.length + 1, WLID, XQSL, JG: money(app.name('WL', 'WL_WLID', WLID, 'PRICE')), TCWLID: '', TC: 'N' })
  }
  // The section 999999990001 has no area and would show a demand of 0, so it gets the summed
  // WL_EDZLL of the lines in rooms. ZBXH starts at 1, hence the minus 1 when finding a line's
  // section. Patterns without this section are left as they are.
  const host = sections.find(({ BJPZID }) => BJPZID === '999999990001')
  const inRooms = lines.filter(({ ZBXH }) => sections[ZBXH - 1].MJ)
  if (host) host.XQL = money(sum(inRooms, ({ WLID }) => app.name('WL', 'WL_WLID', WLID, 'WL_EDZLL')))
  return [sections, lines]
}

export function seed(app: Application, quotations: Documents) {
  app.setParameters({ OQ00000339: '', OQ00000340: 'Y' })
  app.seed('BJPZ', [
    ...rooms.split(' ').map((BJPZ_MC, index) => ({ BJPZ_ID: `FJ${String(index + 1).padStart(2, '0')}`, BJPZ_MC, BJPZ_FJBZ: 'Y' })),
    ...rowsFrom('BJPZ_ID BJPZ_MC withRooms withoutRooms', fixedSections).map((row) => ({ ...row, BJPZ_FJBZ: 'N' })),
  ])
  for (const table of ['BJ', 'BJZB', 'BJMX']) app.seed(table)
  paintBrands(app)

  const kinds = rowsFrom('BJ_BJXTID BJ_PPID BJ_PPID2 watts contents', patterns)
  const customers = app.table('KH').filter(({ KH_KHLX }) => KH_KHLX === 'L')
  const others = app.table('USERS').filter(({ ROLEID, USRID }) => ['XSGW', 'XSJL', 'ZJL'].includes(ROLEID) && USRID !== 'SALES')
  // Two rounds of the other sellers, then sixteen entries for SALES: with five others that makes
  // 26 quotations. As dates follow this order, those of SALES are the most recent.
  const sellers = [...others, ...others, ...Array<Row>(16).fill(app.user('SALES'))]
  for (const [index, seller] of sellers.entries()) {
    // The two helper columns are taken out so that they do not end up in the stored quotation.
    const { watts: _, contents: __, ...head } = turn(kinds, index)
    // Five patterns against four area steps give twenty different combinations before one repeats.
    const [sections, lines] = contentsOf(app, turn(kinds, index), index % 4)
    const own = customers.filter(({ KH_TXYID }) => KH_TXYID === seller.USRID)
    // A seller without customers borrows from the full list, so each quotation has one.
    const customer = turn(own.length ? own : customers, index)
    // Counts back from the newest quotation, which has 0. State "2" falls on 4, 9, 14 and so on.
    // The date spreads all of them over seven days: of 26, the oldest has 25 * 7 / 26, rounded
    // down to 6 days ago.
    const later = sellers.length - 1 - index
    const values = {
      ...head,
      ...totals(sections, lines),
      ...columns('BJ_', 'KHID=KH_KHID KHMC=KH_MC KHDQID=KH_DQ', customer),
      ...columns('BJ_', 'TXYID=USRID TXY=USRNAME KJDWID=KJDW', seller),
      BJ_MOBILE: customer.KH_MOBILE.split(',')[0],
      BJ_ZT: later % 5 === 4 ? '2' : '1',
      BJ_BZ: index % 3 ? '' : '报价含辅材与安装，有效期 15 天。',
      BJRQ: day(-Math.floor((later * 7) / sellers.length)),
    }
    quotations.create(values, seller, {
      lines: {
        BJZB: sections.map((section) => columns('BJZB_', 'ZBXH BJPZID MJ XQL', section)),
        BJMX: lines.map((line) => columns('BJMX_', 'ZBXH MXXH WLID XQSL JG TCWLID TC', line)),
      },
    })
  }
}
