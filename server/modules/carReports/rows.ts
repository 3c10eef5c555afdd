/** The stores' staff, and what they are to reach. */
import type { Application } from '../../app'
import { rowsFrom } from '../../rows'

/** The first digit of a category is its department. */
const categories = rowsFrom(
  'RSGWFL_FLID RSGWFL_FLMC',
  `
101|销售(一线)
102|销售(支持)
201|售后(前台)
202|售后(车间)
203|售后(配件)
301|职能(财务)
302|职能(行政)`,
)
/** `SL` is the staff of a small store. */
const positions = rowsFrom(
  'RSGWSZ_GWID RSGWSZ_MC RSGWFL_FLID SL',
  `
1011|销售顾问|101|3
1012|展厅经理|101|1
1021|销售内勤|102|1
1022|金融保险专员|102|1
2011|服务顾问|201|3
2012|理赔顾问|201|1
2021|机电技师|202|6
2022|钣金技师|202|2
2023|喷漆技师|202|2
2031|配件管理员|203|2
3011|会计|301|1
3012|收银员|301|2
3021|行政专员|302|1
3022|客服专员|302|2`,
)

export function seed(app: Application) {
  /** The earlier stores are the busier ones. */
  const stores = app.table('CAR_KJDW').map(({ KJDW_KJDWID }, place, { length }) => ({ KJDW_KJDWID, size: 1.5 - place / length }))
  app.seed('CAR_RSGWFL', categories)
  app.seed('CAR_RSGWSZ', positions)
  app.seed(
    'CAR_RY',
    stores.flatMap(({ KJDW_KJDWID, size }) =>
      positions.map(({ RSGWSZ_GWID, RSGWFL_FLID, SL }) => ({ KJDW_KJDWID, RSGWSZ_GWID, RSGWFL_FLID, SL: Math.ceil(SL * size) })),
    ),
  )
  // A store's targets for one month: vehicles sold, the workshop's output value in yuan, and its entries.
  app.seed(
    'CAR_MB',
    stores.map(({ KJDW_KJDWID, size }) => ({
      KJDW_KJDWID,
      MB_XSL: Math.round(13 * size),
      MB_CZ: Math.round(17 * size) * 10_000,
      MB_TC: Math.round(62 * size),
    })),
  )
}
