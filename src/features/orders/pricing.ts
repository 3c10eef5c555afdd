import { ordinaryMaterials } from '@/logic/conditions'
import { pricedLine, type OrderRights } from '@/logic/SO/SO_SO/SO'
import type { Row } from '@/logic/values'

/** How picked materials become lines of an order. */
export interface Pricing {
  /** The extras of the material picker. */
  materials?: Row
  /** Materials may be picked before the head passes its checks. */
  unchecked?: boolean
  operation: string
  members: (WLIDLIST: string) => Row
  /** The line for a priced row, given the picked quantities by material; nothing leaves the row out. */
  line: (row: Row, quantities: Record<string, string>) => Row | undefined
}

/** The sales order's pricing, in which a package becomes its members. `head` gives `SOID KJDWID KHID KHDQ BMID YWLX`. */
export const packagePricing = (head: () => Row, rights: OrderRights): Pricing => ({
  materials: { QYTC: 'Y', WHERE: ordinaryMaterials },
  operation: 'SO_SO_SELWL',
  members: (WLIDLIST) => ({ ...head(), WLIDLIST, ISQYTC: 'Y' }),
  line: (row, quantities) => pricedLine(row, quantities, rights),
})
