/** The demo’s materials and packages, and the systems of a quotation. */
import type { Application, Row } from '../../app'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'

/** id | name | category | kind | unit | price | sizes | brands | class and systems in quotations | cooling, heating and area for each unit of the size */
const products = `
BG|燃气壁挂炉|101|1|台|8800|18kW,24kW,28kW,32kW|HN,BET|D|2,3|0,1,6
WJ|中央空调外机|102|1|台|16800|4匹,5匹,6匹,8匹|ST,QQ|A|1|2.6,2.9,17
FG|风管式内机|103|1|台|3600|1匹,1.5匹,2匹,3匹|ST,QQ|B|1|2.6,2.9,17
XF|全热交换新风主机|104|1|台|7600|150风量,250风量,350风量|QQ,BC||5|0,0,0.4
JS|中央净水机|105|1|台|6200|1吨,2吨|HC,LJ||4|0,0,0
RS|中央软水机|105|1|台|5400|1.5吨,3吨|BC,HN||4|0,0,0
SR|钢制板式散热器|5|1|组|680|600×800,600×1000,600×1200,600×1600|LJ,ST|C|3|0,0.0014,0.0125
PE|耐热聚乙烯地暖管|201|2|米|9.8|DN16,DN20,DN25|HN,BET||2|0,0,0
PP|冷热水管|201|2|米|12.5|DN20,DN25,DN32|ST,QQ||3,4|0,0,0
TG|脱氧铜管|201|2|米|46|φ9.52,φ12.7,φ15.88|BET,HC||1|0,0,0
FS|黄铜分水器|202|2|套|560|4路,6路,8路|QQ,BC|E|2|0,0,20
QF|黄铜球阀|202|2|只|38|DN20,DN25|HC,LJ||2,3,4|0,0,0
BW|橡塑保温管|203|2|米|6.5|φ16,φ22|BC,HN||1|0,0,0
FY|挤塑保温板|203|2|平方米|28|20mm,30mm|LJ,ST||2|0,0,0
AZ|主机安装费|3|3|项|800|标准,高空|HN,BET||1,2,3,4,5|0,0,0
DN|地暖铺装人工费|3|3|平方米|45|湿式,干式|ST,QQ||2|0,0,0
WK|智能温控器|4|5|只|420|两管制,地暖专用|BET,HC||1,2,6|0,0,0`

/**
 * Country by brand id, used for WL_CD. A brand added to `products` needs an entry here as well, or
 * its rows have no origin.
 */
const origins: Record<string, string> = { HN: '德国', ST: '中国', BET: '意大利', QQ: '中国', HC: '中国', BC: '日本', LJ: '中国' }
/** The last number of a size counts: 800 of "600×800". */
const figureOf = (size: string) => Number(/([\d.]+)\D*$/.exec(size)?.[1] ?? 0)

/** Systems of a quotation by their number, 1 to 7. */
const quotationSystem = (number: string | number) => `20180322000${number}`

/**
 * Makes one row for each product, brand and size. It reads U_PPWH, PL and CPXL, so these have to
 * be filled before; a brand id missing from U_PPWH would stop it with an error at the brand's
 * name.
 */
function catalogueOf(app: Application): Row[] {
  const rows: Row[] = []
  for (const product of rowsFrom('id name category kind unit price sizes brands class systems figures', products)) {
    // Figures for one unit of the size, multiplied by `figureOf` below. The 5匹 outdoor unit gets
    // 2.6 × 5 = 13.00 cooling, 2.9 × 5 = 14.50 heating and 17 × 5 = 85 area. A size without
    // digits, such as "标准", counts as 0.
    const [cooling, heating, area] = product.figures.split(',').map(Number)
    // `dearer` is the brand's position in its list: 0 keeps the base price, anything later adds
    // 12%.
    product.brands.split(',').forEach((id: string, dearer: number) => {
      const brand = app.find('U_PPWH', 'U_PPWH_ID', id)!
      product.sizes.split(',').forEach((size: string, place: number) => {
        // For the 28kW boiler of BET this is 8800 × 1.36 × 1.12 = 13404.16. The size's place
        // raises the price, not its figure, so sizes are listed from cheap to dear.
        const price = Number((Number(product.price) * (1 + place * 0.18) * (dearer ? 1.12 : 1)).toFixed(2))
        // `rows.length` is still the row's own position here. Position 22, which is FG.QQ03, is
        // the first marked as discontinued, and its stock is 154 % 60 = 34. Inserting a product
        // shifts both for all later rows. The empty object that closes the list of series gives an
        // empty CPXL, and keeps the list from being empty for a brand without series.
        rows.push({
          WL_WLID: `${product.id}.${id}${String(place + 1).padStart(2, '0')}`,
          WL_MC: brand.U_PPWH_NAME + product.name,
          WL_GG: size,
          WL_PLID: product.category,
          PL_MC: app.name('PL', 'PL_PIID', product.category, 'PL_MC'),
          U_PPWH_ID: id,
          U_PPWH_NAME: brand.U_PPWH_NAME,
          U_WL_WLZL: product.kind,
          WL_JLDW: product.unit,
          WL_TSBZ: product.id === 'AZ' && place === 1 ? 'Y' : '',
          WL_TYBZ: yesNo(rows.length % 23 === 22),
          WL_CD: origins[id],
          WL_EDZLL: (cooling * figureOf(size)).toFixed(2),
          WL_EDZRL: (heating * figureOf(size)).toFixed(2),
          WL_SYMJ: String(Math.round(area * figureOf(size))),
          /** Class and systems by which quotations find it. */
          KTZL: product.class,
          CPXL: turn([...app.table('CPXL').filter(({ CPXL_PPID }) => CPXL_PPID === id), {}], place).CPXL_CPXLID ?? '',
          XT: product.systems.split(',').map(quotationSystem),
          TC: 'N',
          PRICE: price,
          COST: Number((price * 0.72).toFixed(2)),
          LIMIT: Number((price * 0.9).toFixed(2)),
          STOCK: (rows.length * 7) % 60,
        })
      })
    })
  }
  return rows
}

/** Packages: id | name | price | system | area | members as material:quantity */
const packages = `
TC01|两居室地暖套餐|26800|2|80|BG.HN02:1,FS.QQ01:1,PE.HN01:320,WK.BET02:3,DN.ST01:80
TC02|三居室地暖套餐|35800|2|115|BG.HN03:1,FS.QQ02:1,PE.HN01:460,WK.BET02:4,DN.ST01:115
TC03|三居室中央空调套餐|42800|1|110|WJ.ST02:1,FG.ST02:4,TG.BET01:45`

/**
 * Needs the catalogue in WL already, since members are looked up there by their exact id. There is
 * no substitute for a missing one, so a change to brands or sizes in `products` has to keep the
 * ids that `packages` names.
 */
function addPackages(app: Application, all: Row[]) {
  for (const { id, name, price, system, area, parts } of rowsFrom('id name price system area parts', packages)) {
    const found = parts.split(',').map((part: string) => {
      const [wanted, quantity] = part.split(':')
      return { material: app.find('WL', 'WL_WLID', wanted)!, quantity: Number(quantity) }
    })
    // The value at list prices, for TC03 19824 + 16992 + 2070 = 38886.
    const listed = found.reduce((sum: number, { material, quantity }: Row) => sum + material.PRICE * quantity, 0)
    // Shares the package price out by list value. Of TC03's 42800 the outdoor unit gets 19824 ×
    // 42800 / 38886 = 21819.35, the indoor units 18702.30 and the pipe 2278.35. Quantity and
    // amount both belong to one package.
    for (const { material, quantity } of found)
      app.table('PACKAGE').push({
        TCWLID: id,
        WLID: material.WL_WLID,
        quantity,
        amount: Number(((material.PRICE * quantity * Number(price)) / listed).toFixed(2)),
      })
    // The package takes its brand from its first member, so the main equipment has to stand first
    // in `parts`. It counts as kind 1 with an empty CPXL, which means that a quotation list
    // filtered by series leaves it out.
    all.unshift({
      WL_WLID: id,
      WL_MC: name,
      WL_GG: '含主机、辅材与安装',
      WL_PLID: '',
      PL_MC: '套餐',
      U_PPWH_ID: found[0].material.U_PPWH_ID,
      U_PPWH_NAME: found[0].material.U_PPWH_NAME,
      U_WL_WLZL: '1',
      WL_JLDW: '套',
      WL_TSBZ: '',
      WL_TYBZ: 'N',
      WL_CD: '',
      WL_EDZLL: '0',
      WL_EDZRL: '0',
      WL_SYMJ: area,
      KTZL: '',
      CPXL: '',
      XT: [quotationSystem(system)],
      TC: 'Y',
      PRICE: Number(price),
      COST: 0,
      LIMIT: 0,
      STOCK: 0,
    })
  }
}

export function seed(app: Application) {
  // Ids come from the position, 201803220001 to 201803220007. The `systems` of products and
  // packages and the keys of `heatingDefaults` refer to these numbers, so a new system belongs at
  // the end.
  app.seed(
    'BJXT',
    ['中央空调', '水地暖', '散热片', '净水系统', '新风系统', '智能家居', '其他'].map((BJXT_MC, index) => ({
      BJXT_ID: quotationSystem(index + 1),
      BJXT_MC,
      BJXT_FJBZ: yesNo(index < 3),
      BJXT_TYBZ: 'N',
    })),
  )
  // The catalogue goes in first because `addPackages` searches the WL table, and then puts the
  // packages at the front of the array returned here.
  const all = app.seed('WL', catalogueOf(app))
  addPackages(app, all)
}
