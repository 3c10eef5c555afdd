/** What the cards of an order's lines show. */
import { flag } from '@/logic/formats'
import { lineDiscount, visible, type OrderRights } from '@/logic/SO/SO_SO/SO'
import type { Row } from '@/logic/values'
import type { Fact } from '@/kit'

const masked =
  (rights: OrderRights, field: string, member = field) =>
  (line: Row) =>
    visible(rights, field, line[member])

/** A line in an editor. */
export const editedFacts = (rights: OrderRights): Fact[] => [
  ['物料编码', 'WLID', 'wide'],
  ['物料规格', 'WLGG', 'wide'],
  ['可卖数量', 'KMSL'],
  ['可用库存', 'KYKCSL'],
  ['建议售价', masked(rights, 'SOMX_JGBJG', 'JGBJG')],
  ['销售限价', masked(rights, 'SOMX_XSXJ', 'XSXJ')],
  ['最新进价', masked(rights, 'SOMX_YSCB', 'YSCB')],
  ['需求数量', 'XSSL'],
  ['销售单价', masked(rights, 'SOMX_JG', 'XSJG')],
  ['销售金额', masked(rights, 'SOMX_JE', 'XSJE'), 'strong'],
]
export const giftFacts: Fact[] = [
  ['赠品', flag('ZPBZ')],
  ['门店自提', flag('MDZT')],
]

/** A line in a view. */
export const storedFacts = (rights: OrderRights): Fact[] => [
  ['物料编码', 'SOMX_WLID'],
  ['质保期', 'SOMX_ZBQ'],
  ['物料规格', 'WL_GG', 'wide'],
  ['可卖数量', 'U_SOMX_KMSL'],
  ['可用库存', 'SOMX_KYKCSL'],
  ['建议售价', masked(rights, 'SOMX_JGBJG')],
  ['销售限价', masked(rights, 'SOMX_XSXJ', 'U_SOMX_XSXJ')],
  ['最新进价', masked(rights, 'SOMX_YSCB')],
  ['需求数量', 'SOMX_XQSL'],
  ['销售单价', masked(rights, 'SOMX_JG')],
  ['销售金额', masked(rights, 'SOMX_JE'), 'strong'],
]

/** The amounts of an order line in the client editions, which show what was given off in place of prices. */
export const discountFacts: Fact[] = [
  ['需求数量', 'SOMX_XQSL'],
  ['销售金额', 'SOMX_JE', 'strong'],
  ['优惠金额', (line) => lineDiscount((name) => line[`SOMX_${name}`])],
]
