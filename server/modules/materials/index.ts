/** Materials with prices and stock, and packages with their members. */
import { refuse, type Application, type Row } from '../../app'
import { appended } from '../../conditions'
import { contains, list, oneOf } from '../../declare'
import { anyModule, defineFor } from '../../rights'
import { idsOf } from '../../rows'
import { text } from '../../values'
import { stockFigures, warehouseOf } from '../deliveries/stock'
import { seed } from './rows'

/** How well a figure serves what is wanted: enough comes before too little, and the closest first. */
const distance = (figure: number, wanted: number) => (figure >= wanted ? figure - wanted : 1e6 + wanted - figure)

/** Materials as quotations list them. Hosts are ordered by the cooling that the rooms need, units of a room by its area. */
const quotationList = (app: Application) =>
  list({
    rows({ ISQYTC, ISFILTERZLL, ZLL, ISFILTERMJ, MJ }) {
      const offered = app.table('WL').filter(({ TC, WL_TYBZ }) => WL_TYBZ !== 'Y' && (ISQYTC === 'Y' || TC === 'N'))
      const [column, wanted] = ISFILTERZLL === 'N' ? ['WL_EDZLL', Number(ZLL)] : ISFILTERMJ === 'Y' ? ['WL_SYMJ', Number(MJ)] : []
      return wanted ? offered.toSorted((a, b) => distance(Number(a[column!]), wanted) - distance(Number(b[column!]), wanted)) : offered
    },
    filters: {
      WLID: contains('WL_WLID'),
      WLMC: contains('WL_MC'),
      WLGG: contains('WL_GG'),
      WLZL: oneOf('U_WL_WLZL'),
      WLLB: oneOf('WL_PLID'),
      ISTC: oneOf('TC'),
      KTZL: oneOf('KTZL'),
      PP: oneOf('U_PPWH_ID'),
      XT: (row, wanted) => wanted.split(',').some((system) => row.XT.includes(system)),
      // Only equipment comes in series.
      CPXL: (row, wanted) => row.U_WL_WLZL !== '1' || row.CPXL === wanted,
      SYMJB: (row, wanted) => Number(row.WL_SYMJ) >= Number(wanted),
      SYMJE: (row, wanted) => Number(row.WL_SYMJ) <= Number(wanted),
    },
    show: (row, { user }) => ({ ...quotationRow(row), SL: stockFigures(app, row.WL_WLID, warehouseOf(app, user.KJDW)).KYKCSL }),
  })

const boilerByArea = { KTZL: 'D', ISFILTERZLL: 'V', ISFILTERMJ: 'Y' }
/** Defaults are asked for as outdoor unit "A" and indoor unit "B" in every system; this is what the heating systems take them for. */
const heatingDefaults: Record<string, Row> = {
  '201803220002 A': boilerByArea,
  '201803220002 B': { KTZL: '', PP: '', WLGG: '地暖专用' },
  '201803220003 A': boilerByArea,
  '201803220003 B': { KTZL: 'C', PP: '', CPXL: '' },
}

function quotationRow(material: Row): Row {
  const { WL_WLID, WL_MC, WL_GG, WL_CD, WL_SYMJ, WL_EDZRL, WL_EDZLL, U_PPWH_NAME, U_WL_WLZL, KTZL, TC, PRICE } = material
  return {
    WLID: WL_WLID,
    WLMC: WL_MC,
    WLGG: WL_GG,
    JG: PRICE.toFixed(2),
    SPXNPH_MC: U_WL_WLZL === '1' ? '一级能效' : '',
    WL_SYMJ,
    WL_CD,
    BL: KTZL === 'A' ? '130%' : '',
    TC,
    TCWLID: '',
    WL_EDZRL,
    WL_EDZLL,
    U_PPWH_NAME,
  }
}

/** The materials and quantities of a package picker's answer, a list with bare names: "[{WLID:P1,SL:2}]". */
const chosenMaterials = (text: unknown): { id: string; quantity: number }[] =>
  [...String(text ?? '').matchAll(/\{WLID:([^,{}]+),SL:([\d.]+)\}/g)].map(([, id, quantity]) => ({ id, quantity: Number(quantity) }))

export const needs = ['partners']

export default function materials(app: Application) {
  seed(app)
  app.open('BJXT', 'BJXT_ID BJXT_MC BJXT_FJBZ BJXT_TYBZ')
  app.open('WL', 'WL_WLID WL_MC WL_TSBZ WL_TYBZ U_WL_WLZL')
  const all = app.table('WL')

  defineFor(app, anyModule, {
    NT_GETCXWL: list({
      rows: ({ BHTY, WHERE }, { user }) =>
        app.where(
          'WL',
          appended(WHERE),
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
    DLG_SELTCWL_RUN: (members, caller) => quotationList(app)({ ...members, ...heatingDefaults[`${members.XT} ${members.KTZL}`] }, caller),
    /** The lines of a quotation for what was chosen: a package gives its members at their share of its price. */
    DLG_SELTCWLMXBYWL_RUN: ({ WLXX }) =>
      chosenMaterials(WLXX).flatMap(({ id, quantity }) =>
        expand(app, id).map(({ material, package: part }) => ({
          ...quotationRow(material),
          SL: String(quantity * (part?.quantity ?? 1)),
          ...(part && { JG: (part.amount / part.quantity).toFixed(4), TC: 'Y', TCWLID: part.id }),
        })),
      ),
    /** Each chosen material heads a group; a package's lines follow with the figures of one package. */
    DLG_SELTCWLMX_RUN: ({ WLXX }) =>
      chosenMaterials(WLXX).flatMap(({ id, quantity }) => {
        const head = knownMaterial(app, id)
        const lines = head.TC === 'Y' ? expand(app, id) : []
        const row = ({ WL_WLID, WL_MC, WL_GG, TC }: Row, SL: number, JE: number) => ({
          FWLID: id,
          WL_WLID,
          WL_MC,
          WL_GG,
          WL_TC: TC,
          SL: String(SL),
          JE: JE.toFixed(2),
        })
        return [
          row(head, quantity, head.PRICE * quantity),
          ...lines.map(({ material, package: part }) => row(material, part!.quantity, part!.amount)),
        ]
      }),
  })
}

export const materialOf = (app: Application, id: unknown): Row => app.find('WL', 'WL_WLID', id) ?? {}
/** The material that a request names. */
export const knownMaterial = (app: Application, id: unknown) => app.find('WL', 'WL_WLID', id) ?? refuse(`物料 ${text(id)} 不存在！`)

export interface PricedMaterial {
  material: Row
  /** For a package's member: the package, and quantity and amount in one package. */
  package?: { id: string; quantity: number; amount: number }
}

/** The materials behind chosen ids, packages replaced by their members. */
export function expand(app: Application, ids: string, packagesToo = true): PricedMaterial[] {
  const chosen = idsOf(ids)
  // Nobody picks so many; priced and with their stock they would keep everybody waiting.
  if (chosen.length > 1000) refuse('所选物料过多！')
  return chosen.flatMap((id): PricedMaterial[] => {
    const parts = packagesToo ? app.table('PACKAGE').filter(({ TCWLID }) => TCWLID === id) : []
    if (parts.length)
      return parts.map(({ WLID, quantity, amount }) => ({
        material: materialOf(app, WLID),
        package: { id, quantity, amount },
      }))
    const material = app.find('WL', 'WL_WLID', id)
    return material ? [{ material }] : []
  })
}
