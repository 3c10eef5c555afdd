/** The demo’s claim types with their expense items, and claims of both versions. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { money } from '../../values'
import { end } from '../../workflow'

/** Claim type | its items | other party | work log needed */
const expenses = `
差旅费|长途交通费,住宿费,出差补贴,市内交通费||Y
业务招待费|餐费,礼品费|K|N
市场推广费|展会费,小区推广费,广告制作费|K|N
办公费|办公用品,快递费,通讯费,书报资料费||N
车辆费|燃油费,停车过路费,维修保养费,保险费||N
工程费用|外协安装费,零星材料费,垃圾清运费,现场水电费|G|Y
培训费|厂家培训费,讲师费|G|N`

/**
 * Every company gets its own set of types and items. The ids are joined from company, type and
 * position without separators: in company "01" the first type is BX011 and its items are 0111,
 * 0112 and so on. They stay unambiguous while types and items number fewer than ten.
 */
export function seedItems(app: Application) {
  const types = app.seed('BXDDY')
  const items = app.seed('FYXM')
  for (const { KJDW_KJDWID: company } of app.table('KJDW'))
    rowsFrom('name items partner log', expenses).forEach((type, index) => {
      // These two columns go into the items as well, so that items can be filtered by type without
      // a lookup.
      const ofType = { BXDDY_BXDID: `BX${company}${index + 1}`, BXDDY_BXDMC: type.name }
      types.push({ ...ofType, BXDDY_KJDWID: company, BXDDY_TYBZ: 'N', BXDDY_SFKZWL: type.partner })
      // `seedClaims` builds the same ids from the position, so changing the order of the names
      // also changes what the demo claims are for.
      type.items.split(',').forEach((name: string, position: number) =>
        items.push({
          FYXM_FYXMID: `${company}${index + 1}${position + 1}`,
          FYXM_FYXMMC: name,
          FYXM_KJDWID: company,
          FYXM_SFKZBM: 'Y',
          FYXM_SFKZGZRZ: type.log,
          FYXM_SFKZWL: type.partner,
          ...ofType,
        }),
      )
    })
}

/** The amounts are those of the claim type's items, in their order. */
const occasions = rowsFrom(
  'reason type amounts invoices',
  `
赴杭州参加厂家新品发布会|1|292,680,200|02,05
项目现场协调会的工作餐|2|586|03
万科城花新园周末摆点推广|3|1500,420,360|02
门店办公用品及合同快递|4|238.5,96|03
上门量房及工地巡查用车|5|400,135|03,08
苏州园区别墅项目现场勘测|1|79,328|05,07
翠湖天地工地补料及清运|6|600,214.8,260|04`,
)
/** Claimant | step that the claim has reached; the oldest first */
const claimsOf = (text: string) => text.split(' ').map((claim) => claim.split('|'))
/**
 * A step must be one of the ids that the approval processes define, or `end`.
 */
const firstClaims = claimsOf(
  `HEMIN|${end} MANAGER|${end} XIEH|${end} KONGY|0030 HEMIN|0030 XIEH|0020 HEMIN|0020 FINANCE|0010 BOSS|0010 HEMIN|0010`,
)
/**
 * The space at the end of the first part is needed: the text is split at spaces, and without it
 * two claims would run together.
 */
const secondClaims = claimsOf(
  `SALES|${end} CAILI|${end} STORE|${end} SALES|${end} FANGJ|${end} LINF|${end} INSTALL|${end} YANGC|0030 SALES|0030 CAILI|0030 ` +
    'FANGJ|0020 LINF|0020 SALES|0020 STORE|0010 BOSS|0010 INSTALL|0010 SALES|0010 GAOX|0010 SHENY|0010 LINF|0010 HEMIN|0010',
)

/**
 * The rows made here already have the stored column names, since they go to `create` and not
 * through the translation that a client's `save` gets.
 */
export function seedClaims(app: Application, first: Documents, second: Documents) {
  app.seed('FYBXD')
  app.seed('FYBXDMX')
  // The `!` relies on company "01" having at least one order when this runs.
  const order = app.find('SO', 'SO_KJDWID', '01')!

  // For the first claim of the first version, `index` is 1 and `daysAgo` 30. It takes the second
  // occasion, a single amount of 586 for type 2, and covers the days from 33 to 31 days ago.
  function create(claims: Documents, [userId, step]: string[], index: number, daysAgo: number) {
    const user = app.user(userId)
    const { reason, type, amounts, invoices } = turn(occasions, index)
    const typeId = `BX${user.KJDW}${type}`
    const period = { FFYRQ: day(-daysAgo - 3), LFYRQ: day(-daysAgo - 1) }
    // Only types 2 and 6 refer to an order, and only for users of company "01", because the order
    // found above belongs to that company.
    const orderId = user.KJDW === '01' && ['2', '6'].includes(type) ? order.SO_SOID : ''
    // The table's name is a parameter because the payee belongs to the lines in the first version
    // and to the head in the second.
    const payee = (table: string) => ({ [`${table}_ZFDX`]: 'RY', [`${table}_ZFDXID`]: userId, [`${table}_ZFDXMC`]: user.USRNAME })
    const BXMX = amounts.split(',').map((amount: string, position: number) => ({
      FYBXDMX_XH: String(position + 1),
      FYBXDMX_FYXMID: `${user.KJDW}${type}${position + 1}`,
      FYBXDMX_YBFYJE: money(amount),
      FYBXDMX_BZ: position ? '' : '票据已交财务',
      ...period,
      ...(claims === first ? payee('FYBXDMX') : { FYBXDMX_LXID: typeId, FYBXDMX_CDBM: user.BM, FYBXDMX_SOID: orderId }),
    }))
    // Follows the split that `firstKind` and `secondKind` make: type, order and period in the head
    // for the first, payee and urgency for the second. Indexes 2, 7, 12 and 17 are the urgent
    // ones.
    const own =
      claims === first
        ? { FYBXD_BXR: user.USRNAME, FYBXD_BXDID: typeId, FYBXD_SOID: orderId, ...period }
        : {
            FYBXD_BXRRYID: userId,
            FYBXD_BXRRYMC: user.USRNAME,
            ...payee('FYBXD'),
            FYBXD_JJCD: index % 5 === 2 ? 'J' : 'Z',
            FYBXD_TGFP: 'Y',
            FYBXD_SKR: user.USRNAME,
            FYBXD_SKRYH: '招商银行上海分行',
            FYBXD_SKRZH: `6214 8302 1100 ${user.USRMOBIL.slice(-4)}`,
          }
    const head = { FYBXD_KJDWID: user.KJDW, FYBXD_SQBM: user.BM, FYBXD_CDBM: user.BM, FYBXD_ZY: reason, FYBXD_FPFL: invoices }
    claims.create({ ...head, SQRQ: day(-daysAgo), ...own }, user, { lines: { BXMX }, daysAgo, step })
  }

  // Ten claims at intervals of three days run from 30 days ago to 3. The index is shifted by one
  // so that the two versions do not begin with the same occasion.
  firstClaims.forEach((claim, index) => create(first, claim, index + 1, (firstClaims.length - index) * 3))
  // Here 21 claims at intervals of two days run from 42 days ago to 2.
  secondClaims.forEach((claim, index) => create(second, claim, index, (secondClaims.length - index) * 2))
}
