/** What a `Chart` can show: bars, lines, a ring or a gauge. Values are plotted and printed as the server sent them. */
import type { EChartsCoreOption } from 'echarts/core'
import { numberOf, textOf, type Row } from '@/logic/values'

/** The library's settings for a box of this width, whose texts have the colour `ink` on `ground`. */
export type Drawing = (box: { width: number; ink: string; ground: string }) => EChartsCoreOption

export interface Series {
  name: string
  values: unknown[]
  colour?: string
  /** The colour of its printed values, where its own is hard to read. */
  text?: string
  /** On the second value axis. */
  right?: boolean
}
interface Plot {
  categories: unknown[]
  series: Series[]
  title?: string
  /** A small text under the title's place, such as "单位:万元". */
  unit?: string
  /** Names of the value axes, the left one first. */
  axes?: string[]
}
interface Bars extends Plot {
  barWidth?: number
  /** Where the values are printed. */
  labels?: 'top' | 'inside' | 'right'
  /** Degrees by which the categories' names are turned. */
  slant?: number
  /** The bars lie, with the first category at the bottom and the value axis on top. */
  across?: boolean
  stacked?: boolean
  rounded?: boolean
  /** Shaded bands behind the bars. */
  bands?: boolean
  /** The tip tells of one bar, not of its whole category. */
  single?: boolean
  /** The lines of the tip for a category, by its position. */
  tip?: (index: number) => string[]
}

const palette = '#2f7ed8 #f0a030 #2fa37a #d9605a #8268c9 #3bb3c3 #8d99a8 #a3662e #e58ab5 #1d4673 #a9bf3a #7d2248'.split(' ')
const faint = 'rgba(128, 140, 155, 0.35)'

/** The library puts a tip into the page as markup, and its lines hold the server's texts. */
const asMarkup = (lines: string[]) => lines.map((line) => line.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)).join('<br>')
const tooltip = (trigger: 'axis' | 'item', lines?: (point: Row) => string[]) => ({
  trigger,
  confine: true,
  formatter: lines && ((points: Row | Row[]) => asMarkup(lines([points].flat()[0]))),
})

/** Between the bars of neighbouring series, in percent of a bar: wide boxes spread them. */
export const barGap = (width: number, barWidth: number) => `${width > 120 ? Math.floor(((width - 120) * 100) / 4 / barWidth) : 100}%`

function plot({ categories, series, title, unit, axes = [] }: Plot, ink: string) {
  const text = { color: ink, fontSize: 11 }
  return {
    around: {
      color: palette,
      title: { text: title, subtext: unit, left: 4, top: title ? 4 : -6, textStyle: { ...text, fontSize: 15 }, subtextStyle: text },
      legend: {
        data: series.map(({ name }) => name),
        top: 4,
        ...(title || unit ? { right: 8, width: '70%' } : { left: 'center' }),
        itemGap: 5,
        itemWidth: 16,
        itemHeight: 10,
        textStyle: { ...text, fontSize: 12 },
      },
      grid: {
        left: '3%',
        right: '4%',
        top: axes.length && !title && !unit ? 14 : 52,
        bottom: 6,
        outerBoundsMode: 'same',
        outerBoundsContain: 'all',
      },
    },
    text,
    categoryAxis: { type: 'category', data: categories.map((name) => textOf(name)), axisLine: { lineStyle: { color: faint, width: 2 } } },
    valueAxis: (place: number) => ({
      type: 'value',
      name: axes[place],
      nameGap: 24,
      nameTextStyle: text,
      axisLabel: { ...text, hideOverlap: true },
      splitLine: { show: false },
    }),
  }
}
const points = ({ name, values, colour }: Series) => ({ name, color: colour, data: values.map((value) => textOf(value, '0')) })

/** About what each category has of the width. */
const shareOf = (width: number, { categories }: Plot) => (width * 0.93 - 25) / categories.length

/** A printed value that would run into another is left out; the tip has all. Long ones at the `ends` keep off the figures of the axes. */
const apart =
  (share: number, ends: Record<number, 'left' | 'right'>) =>
  ({ dataIndex, labelRect }: Row) => ({ hideOverlap: true, align: labelRect.width > share ? ends[dataIndex] : undefined })

const largest = (series: Series[]) => Math.max(0, ...series.flatMap(({ values }) => values.map(numberOf)))

export const barChart =
  ({ barWidth, labels, slant, across, stacked, rounded, bands, single, tip, ...data }: Bars): Drawing =>
  ({ width, ink }) => {
    const { around, text, categoryAxis, valueAxis } = plot(data, ink)
    const share = across ? Infinity : shareOf(width, data)
    const printed = labels === 'inside' && share < 20 ? 'top' : labels
    // Long names take a second line before they run into each other, and slanted ones stand upright.
    const names = {
      ...categoryAxis,
      axisLabel: {
        ...text,
        fontSize: across ? 12 : Math.min(11, share),
        interval: 0,
        rotate: slant && (share < 26 ? 90 : slant),
        width: across || slant ? undefined : share,
        overflow: 'break',
      },
    }
    const values = { ...valueAxis(0), splitArea: { show: bands } }
    const lying = { ...values, position: 'top', max: largest(data.series) * 1.01 || 1, axisLabel: { ...text, showMaxLabel: false } }
    return {
      ...around,
      ...(across && { grid: { ...around.grid, top: 36, right: 32 } }),
      tooltip: { ...tooltip(single ? 'item' : 'axis', tip && (({ dataIndex }) => tip(dataIndex))), axisPointer: { type: 'shadow' } },
      xAxis: across ? lying : names,
      yAxis: across ? names : values,
      series: data.series.map((one) => ({
        ...points(one),
        labelLayout: apart(share, { 0: 'left' }),
        type: 'bar',
        barMaxWidth: barWidth,
        barGap: barWidth ? barGap(width, barWidth) : '20%',
        stack: stacked ? '总量' : undefined,
        itemStyle: { borderRadius: rounded ? 4 : 0 },
        label: { ...text, show: !!labels, position: printed, color: printed === 'inside' ? '#fff' : ink },
      })),
    }
  }

/** Values stand above their points; of two points that are close, the lower one's steps aside. Heights are shares of the plot. */
function labelPosition(height: number, others: number[]) {
  if (!others.some((other) => other > height && other - height < 0.2)) return 'top'
  return height < 0.15 ? 'right' : 'bottom'
}

/** Smoothed lines with their values. Those on the right axis keep to the lower half, clear of the others. */
export const lineChart =
  (data: Plot): Drawing =>
  ({ width, ink, ground }) => {
    const { around, text, categoryAxis, valueAxis } = plot(data, ink)
    const share = shareOf(width, data)
    const right = data.series.filter(({ right }) => right)
    // The library rounds the left axis up, by about a tenth.
    const [leftEnd, rightEnd] = [largest(data.series.filter(({ right }) => !right)) * 1.1 || 1, largest(right) * 2 || 1]
    const heightOf = (one: Series, place: number) => numberOf(one.values[place]) / (one.right ? rightEnd : leftEnd)
    const heightsAt = (place: number) => data.series.map((one) => heightOf(one, place))
    return {
      ...around,
      tooltip: { ...tooltip('axis'), axisPointer: { type: 'line', label: { show: true } } },
      xAxis: { ...categoryAxis, axisLabel: text },
      yAxis: [valueAxis(0), ...(right.length ? [{ ...valueAxis(1), max: rightEnd, axisLabel: { ...text, showMaxLabel: false } }] : [])],
      series: data.series.map((one) => ({
        ...points(one),
        labelLayout: apart(share, { 0: 'left', [data.categories.length - 1]: 'right' }),
        data: points(one).data.map((value, place) => ({
          value,
          label: { position: labelPosition(heightOf(one, place), heightsAt(place)) },
        })),
        type: 'line',
        smooth: true,
        yAxisIndex: one.right ? 1 : 0,
        // The border keeps lines from striking through the values.
        label: {
          ...text,
          show: true,
          color: data.series.length > 1 ? (one.text ?? 'inherit') : ink,
          textBorderColor: ground,
          textBorderWidth: 4,
        },
      })),
    }
  }

interface Ring {
  /** Stands in the centre. */
  title: string
  titleColour?: string
  /** The first line of a slice's tip. */
  name: string
  slices: { name: string; value: unknown; colour?: string }[]
}

export const ring =
  ({ title, titleColour, name, slices }: Ring): Drawing =>
  ({ ink }) => ({
    color: palette,
    title: { text: title, left: 'center', top: 'middle', textStyle: { color: titleColour ?? ink, fontSize: 30, fontWeight: 'normal' } },
    tooltip: tooltip('item', (slice) => [name, `${slice.name}: ${slice.value} (${slice.percent}%)`]),
    series: {
      type: 'pie',
      name,
      radius: ['50%', '60%'],
      showEmptyCircle: false,
      label: { color: ink, overflow: 'break', formatter: (slice: Row) => `${slice.name}: ${slice.value}` },
      labelLine: { length: 4, length2: 4 },
      data: slices.map(({ name, value, colour }) => ({ name, value: numberOf(value), itemStyle: { color: colour } })),
    },
  })

interface Gauge {
  value: unknown
  /** The end of the dial, 100 unless given. */
  max?: unknown
  name: string
  /** Stands under the needle. */
  text: string
  /** Colours along the dial, each up to a share of it. */
  stretches: [upTo: number, colour: string][]
  tip: string[]
  /** Only coloured marks, with its name above them; otherwise the dial has a coloured band and numbers. */
  small?: boolean
}

export const gauge =
  ({ value, max = 100, name, text, stretches, tip, small }: Gauge): Drawing =>
  ({ ink }) => {
    const marks = { lineStyle: { color: 'auto', width: small ? 2 : 1 }, distance: small ? 0 : 5 }
    const dial = {
      type: 'gauge',
      name,
      max: numberOf(max) || 1,
      startAngle: 200,
      endAngle: -20,
      center: ['50%', small ? '70%' : '61%'],
      radius: small ? '80%' : '116%',
      axisLine: { show: !small, lineStyle: { color: stretches, width: small ? 0 : 10 } },
      axisTick: { ...marks, splitNumber: small ? 2 : 5, length: small ? 6 : 4 },
      splitLine: { ...marks, length: small ? 12 : 9 },
      axisLabel: { show: !small, color: ink, fontSize: 11, distance: 16 },
      pointer: { length: '60%', width: 5, itemStyle: { color: 'auto' } },
      anchor: { show: !small, showAbove: true, size: 12, itemStyle: { color: '#fff', borderColor: ink, borderWidth: 3 } },
      title: { show: !small, color: ink, fontSize: 13, offsetCenter: [0, '56%'] },
      detail: { formatter: () => text, color: ink, fontSize: small ? 15 : 28, offsetCenter: [0, small ? '50%' : '33%'] },
      data: [{ name, value: numberOf(max) ? numberOf(value) : 0 }],
    }
    return {
      title: { show: !!small, text: name, left: 'center', top: '5%', textStyle: { color: ink, fontSize: 15, fontWeight: 'normal' } },
      tooltip: tooltip('item', () => tip),
      series: dial,
    }
  }
