/** The dealer group's stores, brands, series and models, its warehouses and its code tables. */
import type { Application, Row } from '../../../app'
import { rowsFrom } from '../../../rows'

/** Each store sells one brand. "02" is the company of the users who log in. */
export const stores = rowsFrom(
  'KJDW_KJDWID KJDW_JC KJDWLX_LXID PIID',
  `
02|浦东奥迪店|1|01
11|虹桥奥迪店|1|01
12|闵行大众店|2|02
13|宝山大众店|2|02
14|嘉定别克店|2|03
15|松江别克店|2|03
16|徐汇丰田店|3|04
17|青浦丰田店|3|04
18|杨浦本田店|3|05
19|奉贤本田店|3|05
20|张江比亚迪店|4|06
21|普陀比亚迪店|4|06`,
)

const brandGroups = rowsFrom('KJDWLX_LXID KJDWLX_LXMC', '1|豪华品牌\n2|欧美品牌\n3|日系品牌\n4|新能源品牌')

/** Each brand's series, with the list price of the simpler of their two models. */
const ranges: [brand: string, series: Record<string, number>][] = [
  ['奥迪', { A4L: 321_800, A6L: 427_900, Q5L: 398_800 }],
  ['大众', { 朗逸: 120_900, 帕萨特: 181_900, 途观L: 198_700 }],
  ['别克', { 君威: 159_800, 昂科威: 199_900, GL8: 232_900 }],
  ['丰田', { 雷凌: 113_800, 凯美瑞: 171_800, 汉兰达: 249_800 }],
  ['本田', { 型格: 129_900, 雅阁: 179_800, 皓影: 185_900 }],
  ['比亚迪', { 秦PLUS: 99_800, 宋PLUS: 149_800, 汉: 179_800 }],
]

/** Brands, whose parent `PL_SJID` is empty, and their series. */
const lines: Row[] = []
/** `PIID` is a model's brand and `CXID` its series, here and in every table that names a model. */
export const models: Row[] = []
ranges.forEach(([brand, series], position) => {
  const PIID = `0${position + 1}`
  lines.push({ PL_PIID: PIID, PL_MC: brand, PL_SJID: '' })
  Object.entries(series).forEach(([name, price], place) => {
    const CXID = `${PIID}0${place + 1}`
    lines.push({ PL_PIID: CXID, PL_MC: name, PL_SJID: PIID })
    for (const [trim, title] of ['舒适型', '豪华型'].entries())
      models.push({ WL_WLID: `${CXID}0${trim + 1}`, WL_MC: `${brand}${name} ${title}`, PIID, CXID, PRICE: price + trim * 24_000 })
  })
})
/** Of a brand or of a series. */
export const nameOfLine = (id: string): string => lines.find(({ PL_PIID }) => PL_PIID === id)!.PL_MC

const warehouses = rowsFrom('CK_CKID CK_MC', 'ZC01|浦东整车库\nZC02|嘉定整车库\nZC03|松江中转库')
export const bays = warehouses.flatMap(({ CK_CKID, CK_MC }) =>
  Array.from({ length: 24 }, (_, index) => ({
    KWXX_KWID: `${CK_CKID}-${index + 1}`,
    KWXX_KWMC: `${CK_MC.slice(0, 2)}${'ABC'[index % 3]}区${String(Math.floor(index / 3) + 1).padStart(2, '0')}位`,
    CK_CKID,
    CK_MC,
  })),
)

export const insurers = rowsFrom('U_BXGS_GSID U_BXGS_GSMC', '1|人保财险\n2|平安产险\n3|太平洋产险\n4|国寿财险\n5|大地保险')
export const drivers = rowsFrom('TCRY_RYGH TCRY_RYMC', 'T01|顾建军\nT02|陆海峰\nT03|施卫东\nT04|严小龙\nT05|倪国平')
export const businessTypes = rowsFrom('GDLX_LXID GDLX_LXMC', '1|机电维修\n2|钣金喷漆\n3|保养\n4|装潢')
/** "3" is the one that insurers pay. */
export const repairTypes = rowsFrom('WXLX_LXID WXLX_LXMC', '1|客户自费\n2|厂家索赔\n3|保险理赔\n4|内部维修')

export function seedCatalogue(app: Application) {
  const tables = {
    CAR_KJDW: stores,
    CAR_KJDWLX: brandGroups,
    CAR_PL: lines,
    CAR_WL: models,
    CAR_KWXX: bays,
    CAR_BXGS: insurers,
    CAR_TCRY: drivers,
    CAR_GDLX: businessTypes,
    CAR_WXLX: repairTypes,
  }
  for (const [name, rows] of Object.entries(tables)) app.seed(name, rows)
}
