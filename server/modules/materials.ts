/** Materials with prices and stock, and packages with their members. */
import type { Application, Row } from '../app'
import { contains, list, oneOf } from '../declare'
import { rowsFrom, turn } from '../rows'

/** id | name | category | kind | unit | price | specifications */
const products = `
BG|燃气壁挂炉|101|1|台|8800|18kW,24kW,28kW,32kW
WJ|中央空调外机|102|1|台|16800|4匹,5匹,6匹,8匹
FG|风管式内机|103|1|台|3600|1匹,1.5匹,2匹,3匹
XF|全热交换新风主机|104|1|台|7600|150风量,250风量,350风量
JS|中央净水机|105|1|台|6200|1吨,2吨
RS|中央软水机|105|1|台|5400|1.5吨,3吨
SR|钢制板式散热器|5|1|组|680|600×800,600×1000,600×1200,600×1600
PE|耐热聚乙烯地暖管|201|2|米|9.8|DN16,DN20,DN25
PP|冷热水管|201|2|米|12.5|DN20,DN25,DN32
TG|脱氧铜管|201|2|米|46|φ9.52,φ12.7,φ15.88
FS|黄铜分水器|202|2|套|560|4路,6路,8路
QF|黄铜球阀|202|2|只|38|DN20,DN25
BW|橡塑保温管|203|2|米|6.5|φ16,φ22
FY|挤塑保温板|203|2|平方米|28|20mm,30mm
AZ|主机安装费|3|3|项|800|标准,高空
DN|地暖铺装人工费|3|3|平方米|45|湿式,干式
WK|智能温控器|4|5|只|420|两管制,地暖专用`

/**
 * Builds one row for each product, brand and specification. The order of the loops matters, as the
 * discontinued flag and the stock are worked out from a row's position.
 */
function catalogueOf(app: Application): Row[] {
  const brands = app.table('U_PPWH').filter(({ U_PPWH_TYBZ }) => U_PPWH_TYBZ === 'N')
  const rows: Row[] = []
  rowsFrom('id name category kind unit price specs', products).forEach((product, index) => {
    // Each product is offered under two brands, picked at its own index and two further on. The
    // second is the dearer one in the price below.
    for (const brand of [turn(brands, index), turn(brands, index + 2)]) {
      product.specs.split(',').forEach((spec: string, size: number) => {
        // Each further specification adds 18% of the base price, and the second brand costs 12%
        // more. The 24kW boiler of the second brand is 8800 × 1.18 × 1.12 = 11630.08.
        const price = Number((Number(product.price) * (1 + size * 0.18) * (brand === turn(brands, index) ? 1 : 1.12)).toFixed(2))
        // `rows.length` is read before the push, so it is the row's own position from 0. Positions
        // 22, 45 and so on are marked as discontinued, and position 9 has 63 % 60 = 3 in stock.
        // Cost and lowest price are 72% and 90% of the price, 6336 and 7920 for 8800.
        rows.push({
          WL_WLID: `${product.id}.${brand.U_PPWH_ID}${String(size + 1).padStart(2, '0')}`,
          WL_MC: brand.U_PPWH_NAME + product.name,
          WL_GG: spec,
          WL_PLID: product.category,
          PL_MC: app.find('PL', 'PL_PIID', product.category)?.PL_MC,
          U_PPWH_ID: brand.U_PPWH_ID,
          U_PPWH_NAME: brand.U_PPWH_NAME,
          U_WL_WLZL: product.kind,
          WL_JLDW: product.unit,
          WL_TSBZ: product.id === 'AZ' && size === 1 ? 'Y' : '',
          WL_TYBZ: rows.length % 23 === 22 ? 'Y' : 'N',
          TC: 'N',
          PRICE: price,
          COST: Number((price * 0.72).toFixed(2)),
          LIMIT: Number((price * 0.9).toFixed(2)),
          STOCK: (rows.length * 7) % 60,
        })
      })
    }
  })
  return rows
}

/** Packages: id | name | price | members as material:quantity */
const packages = `
TC01|两居室地暖套餐|26800|BG.HN02:1,FS.HC01:1,PE.QQ02:320,WK.ST01:3,DN.BET01:80
TC02|三居室地暖套餐|35800|BG.HN03:1,FS.HC02:1,PE.QQ02:460,WK.ST01:4,DN.BET01:115
TC03|三居室中央空调套餐|42800|WJ.ST02:1,FG.BET02:4,TG.BC01:45`

export function materials(app: Application) {
  // `all` has to be the table's own array: the packages are put into it below, and `expand` looks
  // them up through `app.find`.
  const all = app.table('WL', catalogueOf(app))
  for (const { id, name, price, parts } of rowsFrom('id name price parts', packages)) {
    const found = parts.split(',').map((part: string) => {
      const [wanted, quantity] = part.split(':')
      // When the exact brand and size are not in the catalogue, the first material of the same
      // product takes their place, so a package keeps all its members whichever brands are in use.
      const material = all.find(({ WL_WLID }) => WL_WLID === wanted) ?? all.find(({ WL_WLID }) => WL_WLID.startsWith(wanted.split('.')[0]))!
      return { material, quantity: Number(quantity) }
    })
    // The members' value at list prices, by which the package price is divided. A member worth
    // 1000 of a listed 4000 gets 750 of a package price of 3000. Each share is rounded to cents by
    // itself, so their sum can differ slightly from the price.
    const listed = found.reduce((sum: number, { material, quantity }: Row) => sum + material.PRICE * quantity, 0)
    for (const { material, quantity } of found)
      app
        .table('PACKAGE')
        .push({
          TCWLID: id,
          WLID: material.WL_WLID,
          quantity,
          amount: Number(((material.PRICE * quantity * Number(price)) / listed).toFixed(2)),
        })
    // Added after its members have been looked up. Putting each package at the front leaves them
    // ahead of the single materials, with the last one defined first.
    all.unshift({
      WL_WLID: id,
      WL_MC: name,
      WL_GG: '含主机、辅材与安装',
      WL_PLID: '',
      PL_MC: '套餐',
      U_PPWH_ID: 'HN',
      U_PPWH_NAME: '恒暖',
      U_WL_WLZL: '1',
      WL_JLDW: '套',
      WL_TSBZ: '',
      WL_TYBZ: 'N',
      TC: 'Y',
      PRICE: Number(price),
      COST: 0,
      LIMIT: 0,
      STOCK: 0,
    })
  }
  app.open('WL', 'WL_WLID WL_MC WL_TSBZ WL_TYBZ U_WL_WLZL')

  app.define({
    NT_GETCXWL: list({
      // Discontinued materials are left out unless BHTY is 'Y'. The rows that remain are handed to
      // `app.where` together with the WHERE of the request.
      rows: ({ BHTY, WHERE }, { user }) =>
        app.where(
          'WL',
          WHERE,
          user,
          all.filter((row) => BHTY === 'Y' || row.WL_TYBZ !== 'Y'),
        ),
      filters: {
        WLID: contains('WL_WLID'),
        WLMC: contains('WL_MC'),
        WLGG: contains('WL_GG'),
        WLZL: oneOf('U_WL_WLZL'),
        WLLB: oneOf('WL_PLID'),
        TC: oneOf('TC'),
      },
    }),
  })
}

export interface PricedMaterial {
  material: Row
  /** For a package's member: the package, and quantity and amount in one package. */
  package?: { id: string; quantity: number; amount: number }
}

/** The materials behind chosen ids, packages replaced by their members. */
export function expand(app: Application, ids: string, packagesToo = true): PricedMaterial[] {
  // Empty parts are dropped, so "" gives no materials and "a,,b" gives two. An id named twice is
  // answered twice, in the order given.
  return String(ids)
    .split(',')
    .filter(Boolean)
    .flatMap((id): PricedMaterial[] => {
      // With `packagesToo` false no members are looked up, and a package id then yields the
      // package's own row.
      const parts = packagesToo ? app.table('PACKAGE').filter(({ TCWLID }) => TCWLID === id) : []
      // Quantities and amounts are those of one package; multiplying by the number of packages is
      // left to the caller.
      if (parts.length)
        return parts.map(({ WLID, quantity, amount }) => ({
          material: app.find('WL', 'WL_WLID', WLID)!,
          package: { id, quantity, amount },
        }))
      const material = app.find('WL', 'WL_WLID', id)
      // An unknown id is skipped without an error, so the result can be shorter than the list of
      // ids and must not be matched to it by position.
      return material ? [{ material }] : []
    })
}
