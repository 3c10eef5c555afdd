/** The demo’s customers with their addresses, phones, follow-ups and brand registrations, and the communities that they live in. */
import type { Application, Row } from '../../app'
import { day, daysSince, timeAgo } from '../../dates'
import { regionName } from '../../names'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'
import { contactColumns } from './customer'
import { communityNear, profileOf } from './profiles'

/**
 * Spread into single characters, so each family name must be one character long.
 */
const families = [...'王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董萧程曹袁邓许傅沈曾彭吕']
const givenNames = '伟 芳 娜 秀英 敏 静 丽 强 磊 洋 艳 勇 杰 涛 明 超 霞 平 建华 文博 雨桐 子轩 思远 晓东 佳怡 志强 海燕 俊杰'.split(' ')

const communities = `
XQ01|翠湖天地|3101|天钥桥路188弄|N|N|121.4412|31.1905
XQ02|静安府|3102|平型关路1083弄|N|N|121.4583|31.2816
XQ03|万科城花新园|3103|七莘路1507弄|N|N|121.3661|31.1324
XQ04|仁恒滨江园|3104|浦明路99弄|N|N|121.5081|31.2272
XQ05|虹桥晶典苑|3105|天山西路388弄|N|N|121.3628|31.2183
XQ06|湖畔天城|320502|星湖街218号|N|N|120.7285|31.2762
XQ07|西溪诚园|330101|文二西路780号|N|N|120.0712|30.2807
XQ08|东方曼哈顿|3101|虹桥路188弄|N|N|121.4329|31.1951
XQ09|联星村自建房|3103||Y|N|121.5107|31.0663
XQ10|老西门旧里(已征收)|3102|新闸路610弄|N|Y|121.4617|31.2374
XQ11|大宁金茂府|3102|彭江路333弄|N|N|121.4441|31.2789
XQ12|联洋年华|3104|芳甸路333弄|N|N|121.5612|31.2273
XQ13|古北壹号|3105|红宝石路188弄|N|N|121.4041|31.1932
XQ14|桃花坞雅苑|320501|桃花坞大街168号|N|N|120.6148|31.3219
XQ15|玲珑湾花园|320502|玲珑街88号|N|N|120.6931|31.3302
XQ16|狮山御园|320503|竹园路189号|N|N|120.5529|31.2846
XQ17|文鼎苑|330101|紫荆花路386号|N|N|120.0931|30.2962
XQ18|春江郦城|330102|江汉路1888号|N|N|120.2137|30.2081`

/** Customers of the other kinds: dealers "F" and builders "D". */
const firms = `
KH20001|昆山舒适家暖通经营部|F|昆山市前进中路285号|01|1002|LINF|N
KH20002|嘉兴恒温机电有限公司|F||01|1002|LINF|N
KH20003|南通暖家设备商行|F|南通市工农路88号|01|1002|LINF|Y
KH20004|常熟美居暖通店|F|常熟市枫林路162号|03|3002|QIANW|N
KH20005|宁波甬暖工程有限公司|F|宁波市鄞县大道1357号|01|1002|LINF|N
KH20006|申江置业有限公司|D|上海市徐汇区肇嘉浜路789号|01|1002|LINF|N
KH20007|星湖湾开发有限公司|D|苏州工业园区现代大道66号|03|3002|QIANW|N
KH20008|云栖精装工程有限公司|D|杭州市西湖区转塘路301号|01|1002|LINF|N`

/** Brands that customers are registered with: "N" waits, "Y" is approved, "V" rejected. */
const registrations = `
KH10019|ST|SALES|Y
KH10011|HN|CAILI|Y
KH10010|HN|SALES|Y
KH10001|HN|SALES|Y
KH10003|BET|FANGJ|V
KH10002|HN|CAILI|N
KH10001|ST|SALES|N
KH20001|HN|LINF|N`

/** The way of a sale, a follow-up for each step. */
const followUps = rowsFrom(
  'state note',
  `
01|到店了解地暖和中央空调，房子下月交付，已加微信。
02|已上门量房，北阳台可放外机，厨房需预留燃气接口。
03|设计师已出管路图，客户希望客厅改用风管机。
04|报价已发给客户，正在和另外两家比较。
05|客户要求赠送温控器，已向经理申请。`,
)

/** So many have an intention, and most of them an order; the others are leads without any document. */
const withIntention = 68
/**
 * Together 80 customers, KH10001 to KH10080, which stay clear of the firms from KH20001 on.
 * Registrations and referrals name customers by these ids, so lowering the counts can leave them
 * pointing at nobody.
 */
const leads = 12

/**
 * By position: 0 to 3 mix two states, 4 to 49 are all "有效", and from 50 on five states take turns,
 * so 50 is "意向" and 51 "失败". None is "成功" here; `markSigned` sets that.
 */
function stateOf(index: number) {
  if (index < 4) return turn(['意向', '有效', '有效'], index)
  return index < 50 ? '有效' : turn(['意向', '失败', '有效', '无效', '初始'], index)
}

/** For the modules whose demo rows hold a signed order: the customer came before that day, and the follow-ups lead up to it. */
export function markSigned(app: Application, id: string, date: string) {
  // The customer must exist and have at least one follow-up, as the first one is copied and dated
  // from below. Those with an intention are seeded with two or more, while every other lead has
  // none.
  const customer = app.find('KH', 'KH_KHID', id)!
  const earlier = app.table('KHGZ').filter(({ KHGZ_KHID }) => KHGZ_KHID === id)
  // Days from today to the signing, negative for a past date, so that it can be given to `day` as
  // an offset.
  const signed = daysSince(day(), date)
  const dated = (before: number) => ({ GZRQ: day(signed - before), KHGZ_WHSJ: `${day(signed - before)} 16:20:00` })
  for (const [place, row] of earlier.entries()) {
    // Follow-ups are moved to three-day steps before the signing: three of them land 9, 6 and 3
    // days ahead. Each next date is three days after its own, so it meets the following row, and
    // the last one meets the signing itself.
    const before = (earlier.length - place) * 3
    Object.assign(row, dated(before), { XCGZRQ: day(signed - before + 3) })
  }
  const last = { KHGZ_XH: String(earlier.length + 1), KHGZ_GZZT: '06', KHGZ_BZ: '合同已签，等水电进场后安排施工。', XCGZRQ: '' }
  // Copying the first follow-up brings along the customer and the adviser; `last` and the signing
  // date then replace what differs.
  app.addRows('KHGZ', [{ ...earlier[0], ...last, ...dated(0) }])
  const came = `${earlier[0].GZRQ} 10:15:00`
  // The creation time only ever moves back, and only if the first follow-up would otherwise come
  // before it. Both are texts with year first, so comparing them as texts follows time. When the
  // test fails, `false` is handed to `Object.assign`, which ignores it.
  Object.assign(customer, { U_KH_GDZT: '成功', KH_YJQYRQ: date }, came < customer.U_KH_CJSJ && { U_KH_CJSJ: came })
}

/**
 * Order matters: communities go in first because addresses are looked up from them, and the three
 * detail tables are set up before `customer` adds rows to them. The heads are collected and seeded
 * together near the end.
 */
export function seed(app: Application) {
  app.seed('U_XQWH', rowsFrom('U_XQWH_ID U_XQWH_MC U_XQWH_KHDQ U_XQWH_DZ U_XQWH_ZJFBZ U_XQWH_TYBZ U_XQWH_JD U_XQWH_WD', communities))
  for (const table of ['U_KHDZ', 'U_KHDH', 'KHGZ']) app.seed(table)
  const sellers = app.table('USERS').filter(({ ROLEID }) => ['XSGW', 'GCXS'].includes(ROLEID))

  // Number 1 is the main address. The same index always builds the same home, so the demo data
  // stays the same from one start to the next apart from its dates.
  function address(customer: string, number: number, estate: Row, index: number): Row {
    // The room is floor, zero, flat: index 20 gives building 21, room 401. A second home uses
    // index + 85, which keeps the floor but moves on one flat, so customer 0 has rooms 101 and
    // 102.
    const [building, room] = [(index % 28) + 1, `${(index % 17) + 1}0${(index % 4) + 1}`]
    // In a lane ("弄") buildings are counted with "号", elsewhere with "幢": 天钥桥路188弄1号, but
    // 星湖街218号1幢.
    const street = `${regionName(app, estate.U_XQWH_KHDQ)}${estate.U_XQWH_DZ}${building}${estate.U_XQWH_DZ.endsWith('弄') ? '号' : '幢'}`
    // Moves the point by -0.0012 to +0.0012 degrees around the community, as `steps` runs from 0
    // to 6, so that neighbours don't all share one spot. Longitude 121.4412 with 0 steps becomes
    // 121.440000.
    const near = (degrees: string, steps: number) => (Number(degrees) + (steps - 3) * 0.0004).toFixed(6)
    // Second homes and every sixth main one have no position; longitude, latitude and map address
    // are then empty together.
    const located = number === 1 && index % 6 !== 5
    return {
      U_KHDZ_KHID: customer,
      U_KHDZ_XH: String(number),
      U_KHDZ_DZ: `${street}${room}室`,
      U_KHDZ_ZY: yesNo(number === 1),
      U_KHDZ_HX: turn(app.table('U_FWHX'), index).U_FWHX_ID,
      U_KHDZ_MJ: turn(app.table('U_FWMJ'), index).U_FWMJ_ID,
      U_KHDZ_QY: estate.U_XQWH_KHDQ,
      U_KHDZ_XQ: estate.U_XQWH_ID,
      U_KHDZ_NO: String(building),
      U_KHDZ_UNIT: '',
      U_KHDZ_ROOM: room,
      U_KHDZ_JD: located ? near(estate.U_XQWH_JD, index % 7) : '',
      U_KHDZ_WD: located ? near(estate.U_XQWH_WD, index % 5) : '',
      U_KHDZ_MAPDZ: located ? street : '',
      U_KHDZ_FJ: turn(['8万/平', '11万/平', ''], index),
      U_KHDZ_GCZT: turn(['毛坯', '水电进场', '设计中'], index),
      U_KHDZ_ZSGS: turn(['捷安装饰', '', '悦居空间设计', ''], index),
    }
  }

  // Returns only the head. Addresses, phones and follow-ups are added to their tables on the way,
  // so calling it twice for one index would store them twice.
  function customer(index: number): Row {
    const KH_KHID = `KH${10001 + index}`
    const seller = turn(sellers, index)
    // Days since the customer was created: 1 to 269 for those with an intention, 2 to 57 for the
    // leads. The higher the index within a group, the older the customer.
    const age = (index < withIntention ? index * 4 : (index - withIntention) * 5 + 1) + 1
    const homes = [address(KH_KHID, 1, communityNear(app, seller, index * 3), index)]
    if (index % 3 === 0) homes.push(address(KH_KHID, 2, communityNear(app, seller, index * 3 + 1), index + 85))
    // The second part has eight digits at every index in use, up to 21098009 for 79, which makes
    // eleven with the prefix. With many more customers the cut to eight would begin to drop
    // digits.
    const mobile = `1${turn(['38', '39', '36', '58', '86'], index)}${String(10203040 + index * 137911).slice(0, 8)}`
    const phones = {
      U_KHDH_KHID: KH_KHID,
      U_KHDH_XH: '1',
      U_KHDH_TEL: mobile,
      U_KHDH_TEL1: index % 7 === 6 ? String(64380000 + index * 37) : '',
    }
    app.addRows('U_KHDZ', homes)
    app.addRows('U_KHDH', [phones])

    // Two to five steps for those with an intention; leads have one or none. The steps are taken
    // from the start, so the story never skips a stage.
    const steps = followUps.slice(0, index >= withIntention ? index % 2 : Math.min(age + 1, 2 + (index % 4)))
    app.addRows(
      'KHGZ',
      steps.map(({ state, note }, step) => {
        // Spreads the steps from the day of creation towards today. Index 3, 13 days old with five
        // steps, gets 13, 11, 8, 6 and 3 days ago. Rounding up keeps each at least one day back.
        const ago = Math.ceil(age * (1 - step / steps.length))
        const [GZRQ, XCGZRQ] = [day(-ago), day(7 - ago)]
        // The hour grows with the step, since a young customer can have two on one day, as index 0
        // does. The first, at 14:20, still comes after the latest creation time, 13:30.
        const KHGZ_WHSJ = `${GZRQ} ${14 + step}:20:00`
        return {
          KHGZ_KHID: KH_KHID,
          KHGZ_XH: String(step + 1),
          KHGZ_GZZT: state,
          KHGZ_BZ: note,
          GZRQ,
          XCGZRQ,
          KHGZ_WHRID: seller.USRID,
          KHGZ_WHSJ,
        }
      }),
    )

    // From 60 on, every third customer has source "9999", for which `profileOf` finds no note and
    // leaves it empty.
    const source = index >= 60 && index % 3 === 0 ? '9999' : turn(['01', '02', '03', '04', '05'], index)
    // `KH_TDR` depends on the source and stays empty from index 60 on. With "02" it names the
    // customer nine ids further on: KH10002 was sent by KH10011. By the rule for `age` that
    // customer is the older one.
    const head = {
      KH_KHID,
      KH_KHLX: 'L',
      KH_TYBZ: 'N',
      KH_MC: turn(families, index) + turn(givenNames, index * 5 + 1),
      ...contactColumns(homes, phones),
      KH_KJDWID: seller.KJDW,
      U_KH_BMID: seller.BM,
      KH_TXYID: seller.USRID,
      KH_CJRID: seller.USRID,
      U_KH_CJSJ: timeAgo(age, turn(['09:42', '10:15', '11:08', '13:30'], index)),
      U_KH_GDZT: stateOf(index),
      KH_FL: turn(['JZ01', 'JZ02', 'JZ03'], index),
      KH_XXLY: source,
      KH_TDR: { '02': `KH${10010 + index}`, '04': turn(['HY0001', 'HY0002', 'HY0003'], index) }[index < 60 ? source : ''] ?? '',
      KH_XTXX: turn(['1001', '2001', '1001,30', '4001', '1003,2001'], index + 1),
      KH_YXPP: turn(['HN', 'ST', 'HN,BET'], index),
      KH_KHDJ: turn(['A', 'B', 'C', 'B'], index),
      KH_YXJE: String(30000 + ((index * 7) % 12) * 10000),
      KH_YJQYRQ: day(30 - age),
      KH_SCKHYX: 'N',
    }
    // The profile is worked out from the name, source, adviser and phone in the head, so the head
    // has to be complete first.
    return { ...head, ...profileOf(app, head, index) }
  }

  const retail = Array.from({ length: withIntention + leads }, (_, index) => customer(index))
  // Firms get no rows in the address, phone and follow-up tables; their address stands in `KH_DZ`
  // alone. They were created nine days apart, the first 300 days ago.
  const others = rowsFrom('KH_KHID KH_MC KH_KHLX KH_DZ KH_KJDWID U_KH_BMID KH_TXYID KH_TYBZ', firms).map((firm, index) => ({
    ...firm,
    KH_FL: firm.KH_KHLX === 'F' ? 'FX01' : 'GC01',
    KH_CJRID: firm.KH_TXYID,
    U_KH_CJSJ: `${day(-300 + index * 9)} 10:00:00`,
    U_KH_GDZT: '有效',
  }))
  app.seed('KH', [...retail, ...others])
  app.seed('PPDL', rowsFrom('PPDL_KHID PPDL_PPID PPDL_CJRID PPDL_SHBZ', registrations))
}
