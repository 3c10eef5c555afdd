/** What the view of a vehicle order shows: its terms, and the entries of its lists. */
import { flag, grouped, named } from '@/logic/formats'
import { difference, numberOf, rounded, textOf, toThousands, type Row } from '@/logic/values'
import type { Fact } from '@/kit'
import type { EntryLook } from './Entries.vue'

/**
 * Keys are two-character texts, so a code that arrives as the number 1 finds no name here. What a
 * code missing from this list shows is settled in terms.
 */
const categories: Record<string, string> = {
  '01': '本地普通客户',
  '02': '外地普通客户',
  '03': '本地集团客户',
  '04': '外地集团客户',
  '05': '展车',
  '06': '二网',
  '07': '网络客户',
}

export const dealPrice: Fact = ['成交价格', grouped('SOMX_JE'), 'red']
export const basePrice: Fact = ['基本价格', grouped('SOMX_JGBJG')]
/**
 * The deal price minus the basic price, so selling below the basic price gives a negative figure:
 * 98000 against 100000 is -2000 before formatting.
 */
export const discount = ({ SOMX_JE, SOMX_JGBJG }: Row) => toThousands(rounded(difference(SOMX_JE, SOMX_JGBJG), 0))
/**
 * Both sides of the comparison are made numbers first, since as texts "98000" would rank above
 * "100000". Equal figures give 0.
 */
export const overLimit = ({ SOMX_JE, SOMX_JGBJG, U_SOMX_XSXJ2 }: Row) =>
  toThousands(numberOf(SOMX_JE) < numberOf(U_SOMX_XSXJ2) ? difference(U_SOMX_XSXJ2, SOMX_JGBJG) : 0)

/**
 * Without `whole`, the last entry is false instead of a fact, so whoever uses the list has to cope
 * with that. `whole` also decides on an unlisted category: "09" is shown as it is with it, and
 * left blank without it.
 */
export const terms = (whole: boolean): (Fact | false)[] => [
  ['公司', 'KJDW_JC'],
  ['销售部门', 'BM_MC'],
  ['订单类别', ({ SO_SOLBID }) => categories[SO_SOLBID] ?? (whole ? SO_SOLBID : '')],
  ['联系电话', 'KH_MOBILE', 'phone'],
  ['销售顾问', 'SO_TXY'],
  ['订单日期', 'DDRQ'],
  ['交车日期', 'XQRQ'],
  ['银行贷款', flag('SO_DKBZ')],
  ['贷款金额', grouped('SO_DKJE')],
  ['贷款手续费', 'SO_DKSXF'],
  ['上牌', flag('SO_SPBZ')],
  ['保险', flag('SO_BXBZ')],
  ['增购', flag('SO_CLZG')],
  ['置换', flag('SO_CLZH')],
  ['赠送工时', grouped('SOMX_GSJE')],
  ['赠送材料', grouped('SOMX_CLJE')],
  whole && ['备注', 'SO_BZ', 'wide'],
]

/** What, when, and how much. */
const booking = (name: (row: Row) => unknown, time: string, caption: string, member: string): EntryLook => ({
  // The name comes from a function rather than a member, because shortDecoration has to turn a
  // code into words first.
  heading: (row) => `${textOf(name(row))}  |  ${textOf(row[time])}`,
  facts: [[caption, grouped(member), 'strong']],
})
/**
 * Members are put together from the prefix, so SOCLZH reads SOCLZH_CPH. The VIN is listed for both
 * kinds; `withVin` only sets whether its row is wide.
 */
const oldCar = (table: string, withVin: boolean): EntryLook => ({
  facts: [
    ['车型', `${table}_CLXX`, 'wide'],
    ['车牌号', `${table}_CPH`],
    ['车龄', `${table}_CLN`],
    ['VIN', `${table}_VIN`, withVin && 'wide'],
    ['备注', `${table}_BZ`, 'wide'],
  ],
})

export const receipt = booking((row) => row.SOFYXM_XMMC, 'SOSKXM_CJSJ', '收款金额', 'SOSKXM_SKJE')
export const gift = booking((row) => row.ZRXM_MC, 'SOZS_CJSJ', '赠送金额', 'SOZS_ZSJE')
export const tradeIn = oldCar('SOCLZH', false)
export const furtherCar = oldCar('SOCLZG', true)

/**
 * These names can't be shared with decoration: ZF reads 销售 here and 自费 there, and each list has a
 * code that the other lacks.
 */
export const shortDecoration = booking(
  named('SOZHXM_LX', { ZS: '赠送', ZF: '销售', DB: '打包车' }),
  'SOZHXM_CJSJ',
  '销售金额',
  'SOZHXM_XSJE',
)
export const decoration: EntryLook = {
  facts: [
    ['消费类型', named('SOZHXM_LX', { ZS: '赠送', HG: '置换', ZF: '自费' }), 'wide'],
    ['赠送装潢项目', 'ZHXM_XMMC'],
    ['赠送金额', grouped('SOZHXM_XSJE')],
    ['销售/置换装潢项目', 'ZFXMMC', 'wide'],
    ['销售/置换最低价', grouped('SOZHXM_ZFXSJE')],
    ['销售/置换补差金额', grouped('SOZHXM_ZFJE')],
    ['备注', 'SOZHXM_BZ', 'wide'],
  ],
}
export const option: EntryLook = {
  facts: [
    ['名称', 'XZJMX_XZJMC'],
    ['总金额', grouped('SOXZJ_JE'), 'strong'],
    ['单价', grouped('SOXZJ_JG')],
    ['数量', 'SOXZJ_SL'],
    ['备注', 'SOXZJ_BZ', 'wide'],
  ],
}
/**
 * Price and amount are given as bare members, so they skip the grouping that option applies to its
 * own.
 */
export const accessory: EntryLook = {
  facts: [
    ['物料编码', 'SOJP_WLID', 'wide'],
    ['物料信息', ({ WL_MC, WL_GG }) => `${textOf(WL_MC)} - ${textOf(WL_GG)}`, 'wide'],
    ['消费类型', named('SOJP_LX', { ZS: '赠送', ZF: '自费' })],
    ['数量', 'SOJP_SL'],
    ['价格', 'SOJP_JG'],
    ['金额', 'SOJP_JE', 'strong'],
  ],
}
