/** The widgets of the dashboard for HVAC dealers. */
import { fixed, numberOf, percentOf, rowsOf, textOf, type Row } from '@/logic/values'
import { barChart, gauge } from '@/kit'
import { receipts, signings, type Comparison } from '../crmReports/departments'
import DepartmentTable from './DepartmentTable.vue'
import SalesBrief from './SalesBrief.vue'
import { chart, column, type Measure, type Widget, type Widgets } from './widget'

/**
 * Turns the replies of the sales operations into bar charts, a gauge, a brief and department
 * tables, mostly one measure to a card. The draw functions for a single record run only if the
 * reply has a first row; otherwise `undefined` passes through `chart` and the view keeps its
 * drawing. Amounts of the month's plan, orders and receipts go through `inTenThousands` to match
 * the unit in the captions.
 */
const unit = '单位:万元'
const inTenThousands = (yuan: unknown) => fixed(numberOf(yuan) / 10_000, 2)
const alone = (measure: Measure): Widget => ({ measures: [measure] })

/**
 * Each amount is a series of its own with one value over one category, which gives each bar its
 * own name and colour. `colours` is matched by position, so both lists must keep the same order.
 */
function BYZB(month: Row) {
  const amounts = { 计划: month.JHJE, 订单: month.SOZJE, 回款: month.HKJE }
  const colours = ['#a9b8cc', '#2f7ed8', '#2fa37a']
  const series = Object.entries(amounts).map(([name, yuan], place) => ({ name, values: [inTenThousands(yuan)], colour: colours[place] }))
  return barChart({ unit, categories: [''], series, barWidth: 45, labels: 'top', bands: true, rounded: true })
}

const BYMBWCL = ({ JHJE, SOZJE }: Row) => {
  // A plan that counts as 0 never reaches the division and shows as 0%.
  const rate = numberOf(JHJE) ? fixed(percentOf(SOZJE, JHJE, 2), 2) : '0'
  return gauge({
    name: '订单金额完成率',
    value: rate,
    text: `${rate}%`,
    stretches: [
      [0.2, '#c23531'],
      [0.8, '#63869e'],
      [1, '#91c7ae'],
    ],
    tip: [`计划金额：${inTenThousands(JHJE)} 万元`, `订单金额：${inTenThousands(SOZJE)} 万元`],
  })
}

function GZZTFX({ KHZT, ZTXX }: Row) {
  const categories = ['第一周', '第二周', '第三周', '第四周']
  // State and week form one key. `Number` lets a week sent as '1' or '01' meet the `week + 1` of
  // the lookup below, and of two rows with the same key the later one counts.
  const counts = new Map(rowsOf(ZTXX).map(({ U_KHZT_ZTMC, WEEK, CNT }) => [`${U_KHZT_ZTMC} ${Number(WEEK)}`, CNT]))
  // `KHZT` decides which states are drawn and in what order; a week without a count becomes 0.
  const series = rowsOf(KHZT).map(({ U_KHZT_ZTMC }) => ({
    name: textOf(U_KHZT_ZTMC),
    values: categories.map((_, week) => counts.get(`${U_KHZT_ZTMC} ${week + 1}`) ?? 0),
  }))
  return barChart({ categories, series, barWidth: 32, stacked: true, single: true })
}

/**
 * The first call fixes the operation and the member that labels the bars, the second the `TYPE`
 * sent and the name of the series.
 */
const ranking = (operation: string, who: string) => (TYPE: string, name: string) => {
  function draw(rows: Row[]) {
    const series = [{ name, values: column(rows, 'XSJE') }]
    return barChart({ unit, categories: column(rows, who), series, barWidth: 20, slant: 30, labels: 'top', rounded: true })
  }
  return alone(chart(operation, 200, draw, { TYPE }))
}
const XSETOP = ranking('RF_CXXSETOP_RUN', 'USRNAME')
const BMXSETOP = ranking('RF_CXBMXSETOP_RUN', 'BM_MC')

/**
 * An empty reply still yields an object here, so it empties the table instead of leaving the old
 * rows.
 */
function byDepartment({ operation, figures }: Comparison): Widget {
  const start = { columns: [['销售部门', 'BM_MC'], ...figures] }
  return {
    monthly: true,
    measures: [{ operation, conditions: { YF: 'BY', BMID: '' }, view: DepartmentTable, start, shows: (rows) => ({ rows }) }],
  }
}

export const salesWidgets: Widgets = {
  411000010: alone(chart('RF_CXDYZB_RUN', 200, ([row]) => row && BYZB(row))),
  411000130: alone(chart('RF_CXDYZB_RUN', 214, ([row]) => row && BYMBWCL(row))),
  411000070: alone(chart('RF_CXGZZTFX_RUN', 240, ([row]) => row && GZZTFX(row))),
  411000090: XSETOP('1', '本月销售额'),
  411000150: XSETOP('2', '本年销售额'),
  411000100: BMXSETOP('1', '本月部门销售额'),
  411000160: BMXSETOP('2', '本年部门销售额'),
  411000040: alone({ operation: 'RF_CXDYXSJB_RUN', view: SalesBrief, shows: ([row]) => row && { row } }),
  411000170: byDepartment(signings),
  411000180: byDepartment(receipts),
}
