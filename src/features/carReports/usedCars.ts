/** Used cars: the stock by its age, the rankings of appraisers and sellers, and trade-ins against sales. */
import { captioned } from '@/logic/formats'
import { numberOf, percentOf, sum, today, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Fact, type Field, type Level, type Page } from '@/kit'
import { date, dates, measure, monthSoFar, typed } from './parts'

/**
 * Covers three separate reports on used cars. Stock by age and the two rankings each lead from
 * counted rows to a list of vehicles, which `vehicles` builds for all of them with its own fields
 * and facts added. The appraisers and the sellers come from one function, `ranking`, which derives
 * fields, links and handed parameters from the same `ranges`. The trade-in ratio is a single level
 * without a list below it.
 */
const count = (rows: Row[]) => sum(rows.map(({ SL }) => SL))

/**
 * The search by vehicle and by customer comes before the caller's fields, and the chassis number
 * before the caller's facts.
 */
const vehicles = (operation: string, members: Row, query: Field[], facts: Fact[]): Level => ({
  operation,
  size: 10,
  members,
  query: [typed('CLXX', '车辆信息'), typed('KHMC', '客户名称'), ...query],
  heading: captioned('车型', 'E_CLJBXX_CLCX'),
  facts: [['车架号', 'E_CLJBXX_VID', 'wide'], ...facts],
})
const customer: Fact = ['客户名称', 'E_KH_KHMC', 'wide']
const appraisal: Fact[] = [
  ['评估人', 'E_PO_PGR'],
  ['评估价格', 'E_PO_PGJG'],
  ['评估日期', 'E_PO_PGRQ'],
]

export const usedStock = {
  top: defineReportFrame({ title: '二手车库存统计' }),
  buckets: defineReport(() => ({
    operation: 'CAR_ESCKC_RUN',
    query: [date('CJRQE', '日期（止）', today())],
    totals: [['总数量', count]],
    heading: 'NAME',
    facts: [measure('数量', 'SL')],
    // The row's `ID` returns as the member `INDEX` of the vehicle list. The end date goes with it,
    // so that the list is asked for the same day as the count.
    next: (row, { CJRQE }) => ['esckcview', { sID: row.ID, sNAME: row.NAME, sCJRQE: CJRQE }],
  })),

  bucket: defineReportFrame({ named: 'sNAME', title: '', keyless: '二手车库存明细', hands: 'sID sCJRQE' }),
  vehicles: defineReport(({ extra }) =>
    vehicles(
      'CAR_ESCKCMX_RUN',
      { INDEX: extra('xID'), CJRQE: extra('xCJRQE') },
      [
        typed('FWGW', '服务顾问'),
        typed('PGR', '评估人'),
        typed('SOLX', '销售类型'),
        typed('XXLY', '信息来源'),
        ...dates('PGRQ', '评估日期'),
      ],
      [
        ['车身颜色', 'E_CLJBXX_CLYS'],
        ['销售类型', 'E_PO_XSLX'],
        ['服务顾问', 'E_KH_XSGW'],
        ['信息来源', 'E_PO_XXLY'],
        customer,
        ['电话', 'E_KH_PHONE1'],
        ...appraisal,
      ],
    ),
  ),
}

interface Ranking {
  /** The report's folder, with which its pages begin. */
  name: string
  /**
   * The first operation counts by person, the second lists one person's vehicles.
   */
  operations: [ranking: string, vehicles: string]
  titles: [ranking: string, person: string]
  /** The column of a person's name; that of the id has "ID" behind it. */
  person: string
  /** What is counted, as the captions begin. */
  counted: string
  /** Ranges of dates with their labels. The last one starts with this month. */
  ranges: Record<string, string>
  facts: Fact[]
}

/**
 * Each range stands for two members: `DDRQ` and `CJRQ` become `DDRQS`, `DDRQE`, `CJRQS` and
 * `CJRQE`. The link, the frame's `hands` and the fields of the list all follow from them, so a new
 * range needs only an entry in `ranges`.
 */
function ranking({ name, operations, titles, person, counted, ranges, facts }: Ranking) {
  const entries = Object.entries(ranges)
  const members = entries.flatMap(([range]) => [`${range}S`, `${range}E`])
  // Fields of the earlier ranges are made anew without a value, which also lets the user empty
  // them again. For the sellers, the order dates start empty and the closing dates run from the
  // first of this month until today. The order of the keys in `ranges` decides this.
  const startFields = ([range, label]: [string, string], place: number) =>
    monthSoFar(range, `${label}（起）`, `${label}（止）`).map((field) =>
      place < entries.length - 1 ? date(field.name, field.label) : field,
    )
  // Reads the dates back under "x" names, such as `xPGRQS`. A range left empty above stays empty
  // here.
  const handedFields = (page: Page) => entries.flatMap(([range, label]) => dates(range, label, page))

  // Joining with " s" puts the prefix before each member after the first, which is why `sID` is
  // written with its own: the result is "sID sPGRQS sPGRQE".
  return {
    top: defineReportFrame({ title: titles[0] }),
    persons: defineReport(() => ({
      operation: operations[0],
      query: entries.flatMap(startFields),
      totals: [[`${counted}总数量`, count]],
      heading: person,
      facts: [measure(`${counted}数量`, 'SL')],
      // For the appraisers the id is read from `E_PO_PGRID` and the name from `E_PO_PGR`. The
      // dates asked for are copied with an "s" in front, matching the names in `hands`.
      next: (row, asked) => [
        `${name}view`,
        { sID: row[`${person}ID`], sNAME: row[person], ...Object.fromEntries(members.map((member) => [`s${member}`, asked[member]])) },
      ],
    })),

    person: defineReportFrame({ named: 'sNAME', title: titles[1], hands: ['sID', ...members].join(' s') }),
    vehicles: defineReport((page) =>
      vehicles(operations[1], { INDEX: page.extra('xID') }, handedFields(page), [
        customer,
        ['车辆颜色', 'E_CLJBXX_CLYS'],
        ['车牌号', 'E_CLJBXX_CPH'],
        ...facts,
      ]),
    ),
  }
}

export const appraisers = ranking({
  name: 'pgsph',
  operations: ['CAR_PGSPH_RUN', 'CAR_PGSPHMX_RUN'],
  titles: ['评估师排行榜', '评估明细'],
  person: 'E_PO_PGR',
  counted: '评估',
  ranges: { PGRQ: '评估日期' },
  facts: appraisal,
})

/**
 * With `counted` empty the captions are just 总数量 and 数量.
 */
export const sellers = ranking({
  name: 'xsyph',
  operations: ['CAR_XSYPH_RUN', 'CAR_XSYPHMX_RUN'],
  titles: ['销售员排行榜', '销售明细'],
  person: 'E_SO_XSGW',
  counted: '',
  ranges: { DDRQ: '订单日期', CJRQ: '成交日期' },
  facts: [
    ['销售顾问', 'E_SO_XSGW'],
    ['订单日期', 'E_SO_DDRQ'],
    ['成交日期', 'E_SO_QRRQ'],
    ['成交价格', 'E_SO_ZJE'],
  ],
})

/**
 * An `XSL` of 200 and a `JLS` of 30 give 15.0%. If either is zero the result is 0% without a
 * decimal, which also keeps a zero `XSL` from being the divisor.
 */
const tradeInRatio = ({ XSL, JLS }: Row) => (numberOf(XSL) && numberOf(JLS) ? `${percentOf(JLS, XSL).toFixed(1)}%` : '0%')

export const tradeIns = {
  top: defineReportFrame({ title: '置销比' }),
  stores: defineReport(() => ({
    operation: 'CAR_ZXB_RUN',
    size: 15,
    query: monthSoFar('FPRQ', '日期（起）', '日期（止）'),
    heading: 'KJDW_JC',
    facts: [['销售量', 'XSL'], ['置换量', 'JLS'], measure('置换比', tradeInRatio)],
    arrow: () => true,
  })),
}
