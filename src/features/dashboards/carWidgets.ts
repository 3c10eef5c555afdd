/** The widgets of the car edition's dashboard. */
import { monthStart, textOf, yearStart, type Row } from '@/logic/values'
import { barChart, lineChart, ring, type Drawing } from '@/kit'
import FigureTile from './FigureTile.vue'
import TargetGauge from './TargetGauge.vue'
import { chart, column, type Measure, type Widget, type Widgets } from './widget'

/**
 * Builds each card of this dashboard from a few helpers that pair a server operation with a view
 * and with a function from reply rows to view properties. The helpers only describe measures, so
 * nothing is requested here. Tiles, gauges, rings and the bar chart send the shared `conditions`,
 * while the line charts of `trend` send none. The two named colours are shared by the charts, and
 * `light` is keyed by those same strings.
 */
const conditions = { YF: 'BY' }
const [pink, blue] = ['#DB7093', '#1E90FF']
/** For small figures on the dark ground. */
const light = { [pink]: '#f4a9c3', [blue]: '#8cc8ff' }

/**
 * This `start` replaces the whole one from `chart`, so the height must be repeated beside `dark`.
 */
const darkChart = (operation: string, draw: (rows: Row[]) => Drawing, conditions?: Row): Measure => ({
  ...chart(operation, 200, draw, conditions),
  start: { height: 200, dark: true },
})

/**
 * `name` is called for each reply, so a caption with the quarter follows the clock, while `since`
 * is handed to the view uncalled.
 */
const target = (operation: string, name: () => string, since?: () => string): Measure => ({
  operation,
  conditions,
  view: TargetGauge,
  start: { since },
  shows: ([row]) => row && { row, name: name() },
})
/**
 * Months count from 0: August is 7, 7 / 3 rounds down to 2, and the result is 3.
 */
const quarter = () => Math.floor(new Date().getMonth() / 3) + 1

const JTXL: Widget = {
  columns: 2,
  measures: [target('DP_JTZXLND_RUN', () => '总销量', yearStart), target('DP_JTZXL_RUN', () => `第 ${quarter()}季度销量`, monthStart)],
}
const SHFW: Widget = { columns: 2, measures: [target('DP_WXZCZ_RUN', () => '售后总产值'), target('DP_JCTC_RUN', () => '进厂台次')] }

/** `members` gives each line's name its member. Of two axes the first line takes the right one, and the last line is the blue one. */
function trend(operation: string, members: Record<string, string>, ...axes: string[]): Widget {
  const draw = (rows: Row[]) =>
    lineChart({
      axes,
      categories: column(rows, 'RQ'),
      series: Object.entries(members).map(([name, member], place, { length }) => {
        // With two members place 0 is pink and place 1 blue; a single member is also the last one,
        // hence blue. Reordering `members` therefore swaps colours and axes.
        const colour = place === length - 1 ? blue : pink
        return { name, values: column(rows, member), colour, text: light[colour], right: axes.length > 1 && place === 0 }
      }),
    })
  return { measures: [darkChart(operation, draw)] }
}

const YSYW: Widget = {
  columns: 4,
  measures: [
    ['DP_JPSR_RUN', '精品收入', '万元'],
    ['DP_AJZXFWFSR_RUN', '按揭咨询服务费收入', '万元'],
    ['DP_SPZXFWFSR_RUN', '上牌咨询服务费收入', '万元'],
    ['DP_YBFWSR_RUN', '延保服务收入', '万元'],
    ['DP_AJXDSTL_RUN', '按揭信贷渗透率', '%'],
    ['DP_SPSTL_RUN', '上牌渗透率', '%'],
    ['DP_TBSTL_RUN', '投保渗透率', '%'],
    ['DP_YBSTL_RUN', '延保渗透率', '%'],
  ].map(([operation, caption, unit]) => ({
    operation,
    conditions,
    view: FigureTile,
    start: { caption, unit },
    shows: ([row]) => row && { figure: textOf(row.TS) },
  })),
}

function BXGSSXB(all: Row[]) {
  // `slice` copies, so `reverse` leaves the reply's own rows alone. Of seven rows this gives 7, 6,
  // 5, 4, 3; of fewer than five, all of them.
  const rows = all.slice(-5).reverse()
  const series = [
    { name: '保险', values: column(rows, 'BXJE'), colour: pink },
    { name: '维修', values: column(rows, 'WXJE'), colour: blue },
  ]
  return barChart({ categories: column(rows, 'U_BXGS_GSMC'), series, axes: ['销量（万元）'], labels: 'top', rounded: true })
}

function shares(operation: string, title: string, name: string) {
  const colours = [pink, blue, '#00CED1', '#00FF7F']
  // A fifth slice and those after it fall back to pink, the colour of the first.
  const slice = ({ MC, SL }: Row, place: number) => ({ name: textOf(MC), value: SL, colour: colours[place] ?? pink })
  return darkChart(operation, (rows) => ring({ title, titleColour: '#87CEEB', name, slices: rows.map(slice) }), conditions)
}

export const carWidgets: Widgets = {
  10000000001: JTXL,
  10000000003: trend('DP_JTXSZS_RUN', { 台数: 'TS', 金额: 'JE' }, '销量（万元）', '数量（台）'),
  10000000004: YSYW,
  10000000005: SHFW,
  10000000006: { measures: [darkChart('DP_BXGSSXB_RUN', BXGSSXB, conditions)] },
  10000000007: { measures: [shares('DP_JPKHZB_RUN', '基盘', '客户种类'), shares('DP_SHTCZB_RUN', '台次', '台次种类')] },
  10000000008: trend('DP_JTKCZS_RUN', { 售后: 'WXJE', 整车: 'XSJE' }, '金额（万元）', '金额（万元）'),
  10000000009: trend('DP_JTKXB_RUN', { 售后: 'SHKXB', 整车: 'XSKXB' }, '比例'),
  10000000010: trend('DP_ZCXSYYSR_RUN', { 整车: 'XSYYSR' }, '金额(万元)'),
}
