/** What the dashboards measure against. */
import type { Application } from '../../app'
import { month } from '../../dates'
import { rowsFrom } from '../../rows'
import { money } from '../../values'

/** What each company is to sell in a month. */
const plans = '01|440000\n02|150000\n03|120000\n04|110000'

export function seed(app: Application) {
  app.seed('XSJH', rowsFrom('XSJH_KJDWID XSJH_JE', plans))
  // The spare parts in stock at the end of each month.
  app.seed(
    'CAR_PJKC',
    [288, 305, 291, 274, 280, 263].map((amount, age) => ({ PJKC_YF: month(-age), PJKC_JE: money(amount * 10_000) })),
  )
  // The valid customers that one may register.
  app.setParameters({ ZWTU045: '30' })
}
