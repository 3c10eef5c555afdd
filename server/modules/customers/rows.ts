/** The demo’s customers, their addresses and communities. */
import { day, type Application, type Row } from '../../app'
import { rowsFrom, turn } from '../../rows'

const families = [...'王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董萧程曹袁邓许傅沈曾彭吕']
const givenNames = '伟 芳 娜 秀英 敏 静 丽 强 磊 洋 艳 勇 杰 涛 明 超 霞 平 建华 文博 雨桐 子轩 思远 晓东 佳怡 志强 海燕 俊杰'.split(' ')

const communities = `
XQ01|翠湖天地|3101|徐汇区天钥桥路188弄|N|N
XQ02|静安府|3102|静安区平型关路1083弄|N|N
XQ03|万科城花新园|3103|闵行区七莘路1507弄|N|N
XQ04|仁恒滨江园|3104|浦东新区浦明路99弄|N|N
XQ05|虹桥晶典苑|3105|长宁区天山西路388弄|N|N
XQ06|湖畔天城|320502|工业园区星湖街218号|N|N
XQ07|西溪诚园|330101|西湖区文二西路780号|N|N
XQ08|东方曼哈顿|3101|徐汇区虹桥路188弄|N|N
XQ09|联星村自建房|3103||Y|N
XQ10|老西门旧里(已征收)|3102|静安区新闸路610弄|N|Y`

/** Customers of the other kinds: dealers "F" and builders "D". */
const firms = `
KH20001|昆山舒适家暖通经营部|F|昆山市前进中路285号|01|1002|LINF|N
KH20002|嘉兴恒温机电有限公司|F||01|1002|LINF|N
KH20003|南通暖家设备商行|F|南通市工农路88号|01|1002|LINF|Y
KH20004|常熟美居暖通店|F|常熟市枫林路162号|03|3002|QIANW|N
KH20005|宁波甬暖工程有限公司|F|宁波市鄞县大道1357号|04|4001|SHENY|N
KH20006|申江置业有限公司|D|上海市徐汇区肇嘉浜路789号|01|1002|LINF|N
KH20007|星湖湾开发有限公司|D|苏州工业园区现代大道66号|03|3002|QIANW|N
KH20008|云栖精装工程有限公司|D|杭州市西湖区转塘路301号|01|1002|LINF|N`

/** Brands that customers are registered with; "Y" once approved. */
const registrations = `
KH10001|HN|SALES|Y
KH10001|ST|SALES|N
KH20001|HN|LINF|N`

const customerCount = 68

export function seed(app: Application) {
  const estates = app.seed('U_XQWH', rowsFrom('U_XQWH_ID U_XQWH_MC U_XQWH_KHDQ U_XQWH_DZ U_XQWH_ZJFBZ U_XQWH_TYBZ', communities))
  const codes = (table: string, names: string) => {
    const rows = names
      .split(' ')
      .map((name, index) => ({ [`${table}_ID`]: String(index + 1), [`${table}_NAME`]: name, [`${table}_TYBZ`]: 'N' }))
    app.open(table, `${table}_ID ${table}_NAME ${table}_TYBZ`)
    return app.seed(table, rows)
  }
  const layouts = codes('U_FWHX', '两室一厅 三室两厅 四室两厅 复式 别墅')
  const areas = codes('U_FWMJ', '90平方米以下 90-140平方米 140-200平方米 200平方米以上')

  const addresses = app.seed('U_KHDZ')
  /** Adds an address to a customer; the first is the main one. */
  function settle(customer: string, estate: Row, index: number) {
    const [building, room] = [(index % 28) + 1, `${(index % 17) + 1}0${(index % 4) + 1}`]
    const number = addresses.filter(({ U_KHDZ_KHID }) => U_KHDZ_KHID === customer).length + 1
    const address = {
      U_KHDZ_KHID: customer,
      U_KHDZ_XH: String(number),
      U_KHDZ_DZ: `${estate.U_XQWH_DZ}${building}号${room}室`,
      U_KHDZ_ZY: number === 1 ? 'Y' : 'N',
      U_KHDZ_HX: turn(layouts, index).U_FWHX_ID,
      U_KHDZ_MJ: turn(areas, index).U_FWMJ_ID,
      U_KHDZ_QY: estate.U_XQWH_KHDQ,
      U_KHDZ_XQ: estate.U_XQWH_ID,
      U_KHDZ_NO: String(building),
      U_KHDZ_UNIT: '',
      U_KHDZ_ROOM: room,
    }
    addresses.push(address)
    return address
  }

  const sellers = app.table('USERS').filter(({ ROLEID }) => ['XSGW', 'GCXS'].includes(ROLEID))
  const kinds = app.table('U_YWLXWH')
  const settled = estates.slice(0, 8)

  app.seed(
    'KH',
    Array.from({ length: customerCount }, (_, index): Row => {
      const seller = turn(sellers, index)
      const KH_KHID = `KH${10001 + index}`
      const home = settle(KH_KHID, turn(settled, index * 3), index)
      if (index % 3 === 0) settle(KH_KHID, turn(settled, index * 3 + 1), index + 7)
      return {
        KH_KHID,
        KH_KHLX: 'L',
        KH_TYBZ: 'N',
        KH_MC: turn(families, index) + turn(givenNames, index * 5 + 1),
        KH_MOBILE: `1${turn(['38', '39', '36', '58', '86'], index)}${String(10203040 + index * 137911).slice(0, 8)}`,
        KH_DZ: home.U_KHDZ_DZ,
        KH_XQID: home.U_KHDZ_XQ,
        KH_DQ: home.U_KHDZ_QY,
        KH_KJDWID: seller.KJDW,
        KH_BMID: seller.BM,
        KH_TXYID: seller.USRID,
        KH_FL: turn(kinds.slice(0, 3), index).U_YWLXWH_ID,
        KH_XXLY: turn(['01', '02', '03', '04', '05'], index),
        KH_MJ: String(89 + ((index * 13) % 120)),
        KH_ZT: turn(['意向', '跟进', '签单', '意向', '失败'], index),
        KH_CJRQ: day(-index * 4 - 1),
      }
    }),
  )

  app.addRows('KH', rowsFrom('KH_KHID KH_MC KH_KHLX KH_DZ KH_KJDWID KH_BMID KH_TXYID KH_TYBZ', firms))

  app.setParameters({ OQ00000467: '3' })
  app.seed('PPDL', rowsFrom('PPDL_KHID PPDL_PPID PPDL_CJRID PPDL_SHBZ', registrations))
}
