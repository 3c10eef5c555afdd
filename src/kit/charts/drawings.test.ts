/*
 * Checks the chart builders at two levels. Some tests render a drawing to an SVG string through
 * `picture` and search it for texts, fills or broken numbers; others take the plain settings
 * object from `settings` and read label positions or call the tip's formatter. Both use the same
 * box, 360 wide with black ink on white, so widths worked out from it agree.
 */
import { expect, test } from 'vitest'
import { barGap, barChart, gauge, lineChart, ring, type Drawing } from './drawings'
import { init } from './library'

const settings = (drawing: Drawing): any => drawing({ width: 360, ink: '#000', ground: '#fff' })
function picture(drawing: Drawing) {
  // With no page element to measure, the size has to be given here.
  const chart = init(null, undefined, { renderer: 'svg', ssr: true, width: 360, height: 240 })
  chart.setOption({ ...settings(drawing), animation: false })
  const svg = chart.renderToSVGString()
  chart.dispose()
  return svg
}
/**
 * Its only series is on the right axis, so in the line chart the left axis has no values and its
 * end falls back to 1, not 0.
 */
const plot = { categories: ['一月', '二月'], series: [{ name: '台数', values: ['12.50', ''], right: true }] }
/**
 * A `max` of zero makes the gauge use an end of 1 and a value of 0, whatever `value` says.
 */
const dial = { value: '90', max: '0', name: '总销量', text: '0%', stretches: [[1, 'red']] as [number, string][], tip: ['<b>'] }

test.each([
  ['bars', barChart({ ...plot, labels: 'top', unit: '单位:台' }), ['12.50', '二月', '单位:台']],
  ['lying bars without rows', barChart({ categories: [], series: [{ name: '销售量', values: [] }], across: true }), ['销售量']],
  ['lines', lineChart({ ...plot, axes: ['金额', '数量'] }), ['12.50', '数量']],
  ['a ring', ring({ title: '基盘', name: '客户', slices: [{ name: 'A类', value: '7' }] }), ['基盘', 'A类: 7']],
  ['a gauge without a target', gauge({ ...dial, small: true }), ['总销量', '0%']],
])('%s can be drawn', (_, drawing, texts) => {
  const svg = picture(drawing)
  for (const text of texts) expect(svg).toContain(text)
  expect(svg).not.toMatch(/NaN|Infinity/)
})

test('twelve states on one bar can be told apart', () => {
  const series = Array.from({ length: 12 }, (_, place) => ({ name: `${place}`, values: [1] }))
  const fills = picture(barChart({ categories: ['第一周'], series, stacked: true })).match(/fill="#\w{6}"/g)
  expect(new Set(fills).size).toBeGreaterThanOrEqual(series.length)
})

test('the values of two lines keep clear of each other', () => {
  const series = [
    { name: '整车', values: [5000, 2900, 60] },
    { name: '售后', values: [300, 290, 4], right: true },
  ]
  // The axes end at 5500 and 600. At the second place the heights are 0.53 and 0.48, so the lower
  // label goes below; at the third both are near 0.01, too low for that, so it goes right.
  const drawn = settings(lineChart({ categories: [...'123'], series })).series
  expect(drawn.map(({ data }: any) => data.map(({ label }: any) => label.position).join())).toEqual(['top,top,top', 'top,bottom,right'])
})

test('of many values those are printed that keep clear of each other', () => {
  const values = Array.from({ length: 20 }, (_, place) => `${300 - place}.1234`)
  const svg = picture(barChart({ categories: values, series: [{ name: '销售额', values }], labels: 'top', barWidth: 20, slant: 30 }))
  // Each value is also a category name, so only a second occurrence shows that the bar's own label
  // was printed.
  const printed = values.filter((value) => svg.split(value).length > 2)
  expect(printed.length).toBeGreaterThan(2)
  expect(printed.length).toBeLessThan(10)
})

test('a tip shows markup as text, and belongs to the bar under the finger', () => {
  const { tooltip } = settings(barChart({ ...plot, tip: (index) => ['<img src=x>', `${index}`] }))
  expect(tooltip.formatter([{ dataIndex: 1 }])).toBe('&#60;img src=x&#62;<br>1')
  // An item tip passes one point, an axis tip an array; the formatter takes both.
  expect(settings(gauge(dial)).tooltip.formatter({})).not.toContain('<')
})

test.each([
  [120, '100%'],
  [121, '1%'],
  [375, '425%'],
])('bars of 15 pixels in a box of %i stand %s apart', (width, gap) => expect(barGap(width, 15)).toBe(gap))
