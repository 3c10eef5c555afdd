/** Customers with their addresses, residential communities, and the intentions that open a sale. */
import { day, refuse, type Application, type Row } from '../app'
import { contains, equals, list, oneOf } from '../declare'
import { rowsFrom, turn } from '../rows'

/**
 * Spreading the text makes one entry of each character.
 */
const families = [...'王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董萧程曹袁邓许傅沈曾彭吕']
const givenNames = [
  '伟',
  '芳',
  '娜',
  '秀英',
  '敏',
  '静',
  '丽',
  '强',
  '磊',
  '洋',
  '艳',
  '勇',
  '杰',
  '涛',
  '明',
  '超',
  '霞',
  '平',
  '建华',
  '文博',
  '雨桐',
  '子轩',
  '思远',
  '晓东',
  '佳怡',
  '志强',
  '海燕',
  '俊杰',
]

/**
 * The fields of a line stand in the order of the column names given to `rowsFrom` below: id, name,
 * region, address.
 */
const communities = `
XQ01|翠湖天地|3101|徐汇区天钥桥路188弄
XQ02|静安府|3102|静安区平型关路1083弄
XQ03|万科城花新园|3103|闵行区七莘路1507弄
XQ04|仁恒滨江园|3104|浦东新区浦明路99弄
XQ05|虹桥晶典苑|3105|长宁区天山西路388弄
XQ06|湖畔天城|320502|工业园区星湖街218号
XQ07|西溪诚园|330101|西湖区文二西路780号
XQ08|东方曼哈顿|3101|徐汇区虹桥路188弄`

/**
 * The number of intentions follows from this too, since one is made for each customer.
 */
export const customerCount = 68

export function customers(app: Application) {
  const estates = app.table('U_XQWH', rowsFrom('U_XQWH_ID U_XQWH_NAME DQ ADDRESS', communities))
  app.open('U_XQWH', 'U_XQWH_ID U_XQWH_NAME DQ')
  // Users and kinds of business are read at once, so their tables must be filled before this
  // function is called.
  const sellers = app.table('USERS').filter(({ ROLEID }) => ['XSGW', 'GCXS'].includes(ROLEID))
  const kinds = app.table('U_YWLXWH')

  // All values but the dates follow from the index alone, so each start gives the same customers.
  // The eight digits of a phone run from 10203040 to 19443077 and never need cutting. The indexes
  // go past the ends of the lists, so `turn` has to give an entry for those too.
  app.table(
    'KH',
    Array.from({ length: customerCount }, (_, index): Row => {
      // Company, department and adviser are all taken from this one user, which keeps them
      // consistent.
      const seller = turn(sellers, index)
      // Community, region and address likewise come from one row. Index 20 adds "21号401室" to the
      // address: 20 % 28 + 1 is 21, 20 % 17 + 1 is 4, and 20 % 4 + 1 is 1.
      const estate = turn(estates, index * 3)
      return {
        KH_KHID: `KH${String(10001 + index)}`,
        KH_MC: turn(families, index) + turn(givenNames, index * 5 + 1),
        KH_DH: `1${turn(['38', '39', '36', '58', '86'], index)}${String(10203040 + index * 137911).slice(0, 8)}`,
        KH_DZ: `${estate.ADDRESS}${(index % 28) + 1}号${(index % 17) + 1}0${(index % 4) + 1}室`,
        KH_XQID: estate.U_XQWH_ID,
        KH_DQ: estate.DQ,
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

  /** What a document takes over from its customer. */
  const withNames = (row: Row) => ({
    ...row,
    BM_MC: app.find('BM', 'BM_BMID', row.U_KHYXDJ_BMID)?.BM_MC,
    U_KHYXDJ_XSGW: app.find('USERS', 'USRID', row.U_KHYXDJ_TXYID)?.USRNAME,
    U_XXLY_MC: app.find('U_XXLY', 'U_XXLY_ID', row.XXLY)?.U_XXLY_MC,
    YWLXMC: app.find('U_YWLXWH', 'U_YWLXWH_ID', row.KH_FL)?.U_YWLXWH_MC,
  })
  // Built from the finished customers, so it must come after `KH` is filled. The values are copied
  // one by one, and a later change to a customer's name or address doesn't reach its intention.
  // The ids run from "YX260001" to "YX260068".
  app.table(
    'U_KHYXDJ',
    app.table('KH').map((customer, index) => ({
      U_KHYXDJ_ID: `YX26${String(index + 1).padStart(4, '0')}`,
      U_KHYXDJ_KHID: customer.KH_KHID,
      KH_MC: customer.KH_MC,
      U_KHYXDJ_KHDZ: customer.KH_DZ,
      U_KHYXDJ_KHDH: customer.KH_DH,
      U_KHYXDJ_KJDWID: customer.KH_KJDWID,
      U_KHYXDJ_BMID: customer.KH_BMID,
      U_KHYXDJ_TXYID: customer.KH_TXYID,
      KH_FL: customer.KH_FL,
      KH_DQ: customer.KH_DQ,
      XXLY: customer.KH_XXLY,
      CJRQ: customer.KH_CJRQ,
    })),
  )

  // The list and the single view both pass through `withNames`, so they show the same columns. The
  // filters name only stored columns, not the names that it adds.
  app.define({
    NT_GETCXKHYXDJ: list({
      rows: () => app.table('U_KHYXDJ'),
      filters: {
        LLDID: contains('U_KHYXDJ_ID'),
        KHID: equals('U_KHYXDJ_KHID'),
        KHXX: contains('KH_MC', 'U_KHYXDJ_KHDZ', 'U_KHYXDJ_KHDH'),
        BMID: oneOf('U_KHYXDJ_BMID'),
        KJDWID: equals('U_KHYXDJ_KJDWID'),
      },
      show: withNames,
    }),
    // An unknown id ends in a refusal, not in a row of empty names.
    NT_GETKHYXDJBYID: ({ YXID }) => withNames(app.find('U_KHYXDJ', 'U_KHYXDJ_ID', YXID) ?? refuse('意向单不存在！')),
  })
}
