/** Registrations of several ages and grades, so that each outcome of a clash can be tried. */
import type { Application } from '../../app'
import { day, timeAgo } from '../../dates'
import { regionName } from '../../names'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'
import { profileOf } from '../customers/profiles'

/** Without any document yet: age in days, community, building, room, who expands and with what grade, who closes and with what grade. */
const prospects = `
蒋文轩|1|XQ01|41|1201|MANAGER|B|SALES|B
宋雅琴|2|XQ02|42|802|SALES|A|SALES|A
魏子航|6|XQ03|43|1503|MANAGER|B|FANGJ|C
姚佩兰|12|XQ08|45|601|FANGJ|C|FANGJ|C
潘立新|20|XQ05|46|302|CAILI|C|SALES|B
谭慧君|38|XQ01|47|2201|MANAGER|C|YANGC|A
邹启明|55|XQ04|48|1102|HUANGL|D|HUANGL|D
崔晓岚|70|XQ02|49|501|CAILI|D|FANGJ|C`

/**
 * Fills the lookup tables first, then gives twelve existing customers the registration columns,
 * and last adds the prospects with their phone, address and follow-up rows. The grades, users,
 * communities and first customers are read from tables that must be filled before this runs.
 */
export function seed(app: Application) {
  app.seed('VFZDXX')
  app.seed('FB', rowsFrom('FB_ID FB_MC', '01|上海分部\n02|浦东分部\n03|苏州分部\n04|杭州分部'))
  app.seed(
    'PDLX',
    rowsFrom(
      'PDLX_ID PDLX_MC PDLX_PDFS PDLX_FWLX PDLX_TYBZ',
      `
01|指定派单|1|N|N
02|轮单|2|N|N
03|自拓自成|3|N|N
04|大宅特批派单|1|Y|N
05|展会派单|1|N|Y`,
    ),
  )
  // Grade A gets '7' and grade B '30'; a grade missing from the map falls back to an empty string.
  for (const grade of app.table('KHDJ'))
    Object.assign(grade, { KHDJ_WBBZ: 'N', KHDJ_YXQ: { A: '7', B: '30' }[grade.KHDJ_ID as string] ?? '' })
  // The editions give every new customer this class, and an order takes it as its kind of business.
  app.addRows('KHFL', [{ KHFL_FLID: '010', KHFL_FLMC: '零售报备', KHFL_TYBZ: 'N', KHFL_KHLX: 'L' }])
  // The copy takes over each column of JZ01 except the id and the name, because the later
  // properties override the spread row.
  app.addRows('U_YWLXWH', [{ ...app.find('U_YWLXWH', 'U_YWLXWH_ID', 'JZ01'), U_YWLXWH_ID: '010', U_YWLXWH_MC: '零售报备' }])

  // Builds the columns that tell the expanding side from the closing side. The department comes
  // from the expander, but `KH_FBID` from the closer. Where both are the same user, as in the
  // second prospect (SALES and SALES), `KH_PDLX` is '03'; otherwise '01' and '02' take turns by
  // index.
  const sides = (expander: string, KH_TZKHDJ: string, closer: string, index: number) => ({
    KH_TZRYID: expander,
    KH_TZBMID: app.user(expander).BM,
    KH_TZKHDJ,
    KH_PDLX: expander === closer ? '03' : turn(['01', '02'], index),
    KH_FBID: app.user(closer).KJDW,
    KH_FWLX: turn(['P', 'P', 'D'], index),
    KH_DDYX: turn(['Y', 'N'], index),
    KH_ZDBZ: 'N',
    KH_ZDBZ_TZ: 'N',
    KH_ZDBZ_CJ: 'N',
    KH_WHR: app.user(expander).USRNAME,
  })

  // These have orders and contracts by now.
  for (const [index, customer] of app.table('KH').slice(0, 12).entries()) {
    // The closer is the salesperson the customer already has, so ownership does not change here.
    Object.assign(customer, sides(turn(['MANAGER', 'CAILI'], index), turn(['C', 'A', 'B'], index), customer.KH_TXYID, index))
    // Indexes 1, 5 and 9 of the twelve get a yes, and the others a no.
    Object.assign(customer, { KH_WHSJ: customer.U_KH_CJSJ, KH_SHZT: yesNo(index % 4 === 1) })
    // Odd indexes draw from the `KH_DLXH` counter, so six of the twelve get numbers, in table
    // order.
    if (index % 2) Object.assign(customer, { KH_DLZT: 'Y', KH_DLXH: app.next('KH_DLXH') })
  }

  for (const [index, row] of rowsFrom('name age community building room expander grade closer closing', prospects).entries()) {
    // The id follows the position in the list: the first row becomes KH11001 and the sixth
    // KH11006. The step after the loop looks for KH11006, so a row inserted before the sixth would
    // move the project data to another customer.
    const [id, phone, created] = [`KH${11001 + index}`, `137${61200000 + index * 7351}`, timeAgo(row.age, '08:30')]
    // Destructuring throws if the community is not in the table, so each code in the list above
    // must exist there.
    const { U_XQWH_MC, U_XQWH_KHDQ: region } = app.find('U_XQWH', 'U_XQWH_ID', row.community)!
    const address = `上海市${regionName(app, region)}${U_XQWH_MC}${row.building}栋${row.room}号`
    // The expander is the creator, while company, department and salesperson follow the closer.
    // The expected signing date is 30 days after registration: for an age of 1 it lies 29 days
    // ahead, for 70 it is 40 days past.
    const head = {
      KH_KHID: id,
      KH_KHLX: 'L',
      KH_TYBZ: 'N',
      KH_MC: row.name,
      KH_MOBILE: phone,
      KH_DZ: address,
      KH_DQ: region,
      KH_KJDWID: app.user(row.closer).KJDW,
      U_KH_BMID: app.user(row.closer).BM,
      KH_TXYID: row.closer,
      KH_KHDJ: row.closing,
      KH_CJRID: row.expander,
      U_KH_CJSJ: created,
      KH_WHSJ: created,
      U_KH_GDZT: row.closing === 'D' ? '无效' : '意向',
      KH_FL: 'JZ01',
      KH_XXLY: turn(['03', '01', '05'], index),
      KH_XXLYSM: turn(['业主群团购接龙', '周末到店', '官网留言'], index),
      KH_XTXX: turn(['1001', '2001', '1001,30'], index),
      KH_YXJE: String(40000 + index * 15000),
      KH_YJQYRQ: day(30 - row.age),
      KH_BZ: index % 2 ? '' : '下月交房，想先看地暖样板间。',
      ...sides(row.expander, row.grade, row.closer, index),
    }
    // `head` is spread last, so its values win over those of the profile wherever both have a
    // column.
    app.addRows('KH', [{ ...profileOf(app, head, 150 + index), ...head }])
    app.addRows('U_KHDH', [{ U_KHDH_KHID: id, U_KHDH_XH: '1', U_KHDH_TEL: phone, U_KHDH_TEL1: '' }])
    const door = { U_KHDZ_NO: row.building, U_KHDZ_UNIT: '', U_KHDZ_ROOM: row.room, U_KHDZ_HX: '2', U_KHDZ_MJ: '2' }
    // Region and address text repeat those of the head, so that both tables agree on where the
    // customer lives.
    app.addRows('U_KHDZ', [
      { U_KHDZ_KHID: id, U_KHDZ_XH: '1', U_KHDZ_ZY: 'Y', U_KHDZ_DZ: address, U_KHDZ_QY: region, U_KHDZ_XQ: row.community, ...door },
    ])
    // The next contact is due a week after the first: six days ahead for an age of 1, but 13 days
    // ago for an age of 20.
    const note = { KHGZ_GZZT: '01', KHGZ_BZ: '电话沟通了户型和装修进度，约好周末到店。', GZRQ: day(-row.age), XCGZRQ: day(7 - row.age) }
    app.addRows('KHGZ', [{ KHGZ_KHID: id, KHGZ_XH: '1', ...note, KHGZ_WHRID: row.closer, KHGZ_WHSJ: timeAgo(row.age, '15:10') }])
  }

  // A fit-out customer, of whom the QVR edition shows the project.
  Object.assign(app.find('KH', 'KH_KHID', 'KH11006')!, {
    KH_GZKH: 'Y',
    KH_XMDLLB: '小型商用',
    KH_XMMC: '慧君设计工作室',
    KH_XMDZ: '徐汇区天钥桥路188弄47号',
    KH_JFLXR: '谭慧君',
    KH_JFLXRDH: '02164387700',
    KH_SCHY: '建筑设计',
    KH_JZMJ: '320',
    KH_XMXZ: '1',
  })
}
