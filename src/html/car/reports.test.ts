/*
 * Drives the car report pages against one application that is created once and shared, with a new
 * login before each test. Tests open a list, fill in its query or tap a row to go a level deeper,
 * and compare the members of the last request as one string. Others give an operation prepared
 * rows or refusals to check figures, totals and charts. The helpers open and down return the inner
 * list and not the frame around it, so titles are read from the frame.
 */
import { beforeEach, expect, test } from 'vitest'
import { createApplication } from '../../../server/create'
import { endOfData } from '@/logic/ask'
import { monthOf, monthStart, today, yearStart, type Row } from '@/logic/values'
import {
  answer,
  answered,
  childOf,
  lastSentTo,
  logIn,
  pick,
  pickDate,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

const server = createApplication({ password: 'demo' })
beforeEach(() => void logIn('CAR', server))

/**
 * A frame can hold several lists; tab chooses which of them is returned, counted from 0.
 */
const open = async (path: string, extras = {}, tab = 0) => childOf(await visit(`html/car/${path}`, extras), tab)
/** The members of an operation's last request, in their order. */
const sent = (operation: string) =>
  Object.entries(lastSentTo(operation))
    .flatMap(([name, value]) => (name === 'CON' ? [] : `${name}=${value}`))
    .join(' ')
/**
 * Totals marked as outdated are skipped, so an empty result means that no current totals are
 * shown, not that the head is empty.
 */
const totals = (list: Visit) => list.texts('.report-head dl:not(.outdated) dd')

/**
 * Checks the title on the frame that opens but returns the list inside it, so that calls can be
 * chained from level to level.
 */
async function down(list: Visit, row: string, title: string, tab = 0) {
  await list.tap(row)
  const frame = await top()
  expect(frame.window.title.value).toBe(title)
  return childOf(frame, tab)
}
/**
 * Opens the form, fills it if asked to, and submits it by event. Dispatching returns at once,
 * hence the wait for the load.
 */
async function query(list: Visit, fill?: () => Promise<unknown>) {
  await list.tap('查询')
  await fill?.()
  list.find('form').dispatchEvent(new Event('submit'))
  await settle()
}
/**
 * Only the start is picked in the test below; the end is the current month that the form begins
 * with.
 */
const period = `YFS=2020-01 YFE=${monthOf()}`

test.each([
  ['flcz', 'CAR_BXLPSG_RUN', '售后产值', '产值', '浦东奥迪店保险理赔'],
  ['jctc', 'CAR_TCBXLPSG_RUN', '进厂台次', '台次', '保险理赔'],
  ['kdj', 'CAR_KDJBXLPSG_RUN', '客单价', '客单价', '保险理赔客单价'],
])('%s leads from a brand group to the insurers, with the period in force', async (name, insurers, ofStore, ofType, last) => {
  let list = await open(`sh/${name}/${name}list`)
  await query(list, () => pickDate(list, 'YFS', '2020-01'))
  // Opens the form again and picks another start without submitting it. The lists further down
  // must still be asked from 2020-01, the last submitted value.
  await list.tap('查询')
  await pickDate(list, 'YFS', '2019-01')
  list = await down(list, '豪华品牌', `豪华品牌门店${ofStore}`)
  list = await down(list, '浦东奥迪店', `浦东奥迪店${ofStore}`)
  list = await down(list, '钣金喷漆', `浦东奥迪店钣金喷漆${ofType}`)
  expect(sent(`CAR_${name.toUpperCase()}V_RUN`)).toBe(`KJDW=02 LXID=2 ${period}`)
  // This row leads nowhere, so the frame of the list itself remains on top.
  await list.tap('客户自费')
  expect((await top()).window).toBe(list.window.root)
  list = await down(list, '保险理赔', last)
  expect(sent(insurers)).toBe(`KJDW=02 GDLX=2 ${period}`)
  expect(list.text).toContain('人保财险')
})

test('both tabs load at once and keep their rows, and a whole list has no further page', async () => {
  const frame = await visit('html/car/sh/ywml/ywmllist')
  const shown = () => frame.window.children.map(({ shown }) => shown.value)
  // The first swipe goes beyond the first tab and the last one beyond the second; neither may
  // change what is shown.
  for (const [way, tabs] of [
    [120, [true, false]],
    [-120, [false, true]],
    [-120, [false, true]],
  ] as const) {
    await frame.swipe('.pull-area', way)
    expect(shown()).toEqual(tabs)
  }
  await childOf(frame, 1).pullUp()
  await childOf(frame, 1).tap('保养')
  expect((await top()).window).toBe(frame.window)
  // Swiping to and fro and pulling up have caused no further request: one for each tab, both from
  // the opening.
  expect([sentTo('CAR_YWMLPP_RUN').length, sentTo('CAR_YWMLLX_RUN').length]).toEqual([1, 1])
})

/**
 * Makes one row with a single member for each value: each('SL', 1, 2) gives [{ SL: 1 }, { SL: 2
 * }].
 */
const each = (member: string, ...values: unknown[]) => values.map((value) => ({ [member]: value }))
// In flcz, shares are taken of the total without its fraction: 150.6 + 50.2 = 200.8 counts as 200,
// so 150.6 has 75.3%. A total of zero gives shares of 0.0%. In kcqk and dctj each amount loses its
// fraction before it is added, so 1000.80 and 2000.90 make 3,000, not 3,001.
test.each<[string, string, Row[], string, string, Row?]>([
  ['sh/flcz/flczlist', 'FLCZPP', each('REVALUE', 150.6, '50.2', '0.00'), '150.6 75.3% 50.2 25.1% 0 0.0%', '200'],
  ['sh/flcz/flczlist', 'FLCZPP', each('REVALUE', '-123456.50', 123456), '-123,456.5 0.0% 123,456 0.0%', '0'],
  ['sh/jctc/jctclist', 'JCTCPP', each('SL', '2300', '5700'), '2300 28.8% 5700 71.3%', '8000'],
  [
    'sh/kdj/kdjlist',
    'KDJPP',
    [
      { REVALUE: 9000, SL: 2 },
      { REVALUE: 250, SL: 100 },
      { REVALUE: -250, SL: 100 },
      { REVALUE: 5, SL: 0 },
    ],
    '4500 3 -2 0',
    '',
  ],
  ['sh/ywml/ywmllist', 'YWMLPP', [...each('HJJE', 1.4, 1.4, 1234.5), { HJJE: 0, CBJE: 2.5 }], '1 1 1,235 -2', '1,235'],
  ['sh/spyw/spywpp_lx', 'SPYWLX', [{ XBSL: 1, YBSL: 2, HHS: 3, BLX: 0, CZK: 5 }, { XBSL: 9 }], '1 2 3 0 5', '', { sID: '1' }],
  [
    'sobb/kcqk/kcqklist',
    'PPKC',
    [
      { RKSL: '12', ZTSL: '3', KCJE: '1000.80' },
      { RKSL: '1', ZTSL: '', KCJE: '2000.90' },
    ],
    '15 1,000.8 12 3 1 2,000.9 1 ',
    '16 3,000 13 3',
  ],
  ['sobb/dctj/dctjlist', 'DCTJ', each('DYDCJE', '1100.9', '200.9'), ' 1,100  200', '0 1,300'],
  [
    'sobb/spyw/spywview',
    'XSSPYW',
    each('LIVAL', '0.9', '', '2.7'),
    '0.9万元 25.0% 0万元 0.0% 2.7万元 75.0%',
    '3.6万元',
    { sLXID: 'CX_ZXFWF' },
  ],
  [
    'sobb/spyw/spywview',
    'XSSPYW',
    each('LIVAL2', '0.04', '0.04', '0.04'),
    ' 0.04万元  0.04万元  0.04万元',
    '0 0.1万元',
    { sLXID: 'CX_SP' },
  ],
  ['uc/esckc/esckclist', 'ESCKC', each('SL', '1.5', ''), '1.5 ', '1.5'],
  [
    'uc/zxb/zxblist',
    'ZXB',
    [
      { XSL: 16, JLS: 1 },
      { XSL: 4, JLS: 5 },
      { XSL: 0, JLS: 2 },
    ],
    '16 1 6.3% 4 5 125.0% 0 2 0%',
    '',
  ],
])('%s works out its figures and totals', async (path, operation, rows, figures, sums, extras) => {
  // The rows carry the edge cases of each formula. KDJ divides REVALUE by SL and rounds halves
  // upwards: 2.5 becomes 3, -2.5 becomes -2, and division by zero gives 0. YWMLPP shows HJJE less
  // CBJE, so 0 and 2.5 also end as -2. SPYWLX uses the first row only, and ZXB works out 5 / 4 as
  // 125.0%.
  answer(`CAR_${operation}_RUN`, answered(...rows))
  const list = await open(path, extras)
  // The figures of all cards are joined by blanks, so an empty figure shows as a leading, doubled
  // or trailing blank, as in '1.5 '.
  expect([list.texts('.card dd').join(' '), totals(list).join(' ')]).toEqual([figures, sums])
})

test('totals add up all pages, stay after a refusal but not for another query, and are 0 without rows', async () => {
  // Pages 1 and 2 bring one row each, which makes 4 + 4 = 8 for YSL and 0 for the empty RSL. Page
  // 3 is refused with the text that ends a list.
  answer('CAR_PPXSL_RUN', ({ PAGEINDEX }) => (PAGEINDEX > 2 ? refused(endOfData) : answered({ YSL: '4', RSL: '' })))
  const list = await open('sobb/xstjrb/xstjrb')
  await list.pullUp()
  await list.pullUp()
  expect([totals(list), toasts()]).toEqual([['8', '0'], ['没有更多数据了！']])

  // The query is unchanged here, so the totals of the earlier load still hold although the cards
  // are gone.
  answer('CAR_PPXSL_RUN', refused('不允许'))
  await list.pullDown()
  expect([totals(list), list.texts('.card')]).toEqual([['8', '0'], []])
  // With another start date the old totals would belong to a different query, so none may count as
  // current after the refusal.
  await query(list, () => pickDate(list, 'FPRQS', '2020-01-01'))
  expect([totals(list), toasts()]).toEqual([[], ['不允许']])
  // A reply without rows is a success and gives zeros, unlike a refusal.
  answer('CAR_PPXSL_RUN', answered())
  await list.pullDown()
  expect(totals(list)).toEqual(['0', '0'])

  const visits = await open('sobb/kll/klllist')
  answer('CAR_KLL_RUN', refused('不允许'))
  await query(visits)
  expect(totals(visits)).toEqual([])
})

test('sales volumes send the range handed down beside their own, and hand on the one in force', async () => {
  // DATES and DATEE come from the opener, FPRQS and FPRQE are the list's own query; both pairs are
  // sent side by side.
  const handed = `DATES=${yearStart()} DATEE=${today()}`
  answer('CAR_PPXSL_RUN', answered({ PL_PIID: '01', PL_MC: '奥迪' }))
  const stores = await down(await open('sobb/xstjrb/xstjrb', { sDATES: yearStart() }), '奥迪', '奥迪销售量')
  expect(sent('CAR_MDXSL_RUN')).toBe(`PAGEINDEX=1 PAGESIZE=15 PIID=01 ${handed} FPRQS= FPRQE=`)
  // Only the start is picked, and the end is then sent as today.
  await query(stores, () => pickDate(stores, 'FPRQS', '2020-01-01'))
  expect(sent('CAR_MDXSL_RUN')).toContain(`${handed} FPRQS=2020-01-01 FPRQE=${today()}`)
  expect(stores.text).toContain(`当前查询日期：2020-01-01~${today()}`)
  await down(stores, '浦东奥迪店', '浦东奥迪店销售量')
  // The list's own range is the one in force, so the next level receives it as DATES and DATEE,
  // while its own pair starts empty.
  expect(sent('CAR_CXXSL_RUN')).toBe(`PAGEINDEX=1 PAGESIZE=15 KJDWID=02 PIID=01 DATES=2020-01-01 DATEE=${today()} FPRQS= FPRQE=`)
})

test.each([
  ['sobb/xstjrb/xstjrbedit', 'CAR_CXXSL_RUN', '开票日期（起）不允许为空，请选择'],
  ['sobb/sodd/soddmd', 'CAR_MDSOMX_RUN', '查询条件不允许为空，请选择'],
])('%s without its key has no title, asks with empty members, and checks its query', async (path, operation, message) => {
  // The extras hold names, a month and a date but not the ids, and even the month and date handed
  // over do not reach the request.
  const list = await open(path, { sKJDWJC: '店', sGSMC: '店', sCXYF: monthOf(), sDATES: today() })
  // Submitting the form as it is stops at the message, so the request from the opening remains the
  // only one.
  await query(list)
  expect([list.window.root.title.value, toasts(), sentTo(operation).length]).toEqual(['', [message], 1])
  // The pattern leaves no room for a value after the page members, so each further member has to
  // be empty.
  expect(sent(operation)).toMatch(/^PAGEINDEX=1 PAGESIZE=15( \w+=)+$/)
})

test('an order list filters by what was picked, and keeps a store that was handed down', async () => {
  const series = { sPIID: '0101', sCXYF: '2024-03' }
  const list = await open('sobb/sodd/soddedit', series)
  await query(list, async () => {
    await pick(list, 'SOZT', { ID: ['I', 'V'], MSG: ['已交车', '未交车'] })
    await pick(list, 'KJDWID', { ID: ['02', '11'], MSG: ['浦东', '虹桥'] })
    await list.type('SOTXY', '孙"')
  })
  // Several choices are joined by commas, and the quotation mark in SOTXY must arrive as typed.
  expect(sent('CAR_CXDD_RUN')).toBe(
    'PAGEINDEX=1 PAGESIZE=10 SOZT=I,V KJDWID=02,11 PIID=0101 SOTXY=孙" DDRQS= DDRQE= FPRQS= FPRQE= MONTH=2024-03',
  )

  const ofStore = await open('sobb/sodd/soddedit', { ...series, sKJDWID: '11' })
  await query(ofStore, async () => expect(ofStore.text).not.toContain('销售公司'))
  // A store handed down takes the field out of the form but stays in the request. The blank after
  // 11 makes sure that the value ends there.
  expect(sent('CAR_CXDD_RUN')).toContain('KJDWID=11 ')
})

/**
 * Keeps the month and lowers the year by one: slice(4) of 2025-03 is -03, which gives 2024-03.
 */
const aYearAgo = `${new Date().getFullYear() - 1}${monthOf().slice(4)}`
// The opening request is compared in full. Extras lose their leading s, as sDDRQS becomes DDRQS,
// and query members without a value are sent empty. Paging differs as well: some lists send both
// page members, jptjedit only PAGEINDEX, and others none.
test.each<[string, Row, string, string]>([
  ['sh/shjptj/shjptjlist', {}, 'SHJPTJ', `YFS=${aYearAgo} YFE=${monthOf()}`],
  ['sh/ywml/bxlpsg', { sID: '3', sKJDWID: '02', sYFS: 'a', sYFE: 'b' }, 'YWMLBXLPSG', 'KJDW=02 YFS=a YFE=b'],
  ['sh/spyw/spywview', { sID: 'CZK', sYFS: 'a', sYFE: 'b' }, 'SPYWV', 'LXID=CZK KJDWLX= YFS=a YFE=b'],
  ['sh/ry/ryedit', { sKJDWID: '02', sFLID: '101' }, 'RYLX', 'KJDW=02 FLID=101'],
  ['sobb/jptj/jptjedit', { sKJDWID: '02', sPIID: '01' }, 'MDPPJP', 'PAGEINDEX=1 KJDWID=02 PIID=01'],
  ['sobb/kcqk/kcqkedit', { sKJDWID: '02', sPIID: '0101' }, 'KCQK', 'PAGEINDEX=1 PAGESIZE=10 PIID=0101 KJDWID=02 CLXX= RKRQS= RKRQE='],
  ['sobb/xsyxsl/xsl', {}, 'XSL', 'KJDWID= CLPP= DDRQS= DDRQE='],
  ['uc/xsyph/xsyphlist', {}, 'XSYPH', `DDRQS= DDRQE= CJRQS=${monthStart()} CJRQE=${today()}`],
  [
    'uc/xsyph/xsyphview',
    { sID: 'S01', sDDRQS: 'a', sCJRQE: 'b' },
    'XSYPHMX',
    'PAGEINDEX=1 PAGESIZE=10 INDEX=S01 CLXX= KHMC= DDRQS=a DDRQE= CJRQS= CJRQE=b',
  ],
])('%s starts with its own members', async (path, extras, operation, members) => {
  await open(path, extras)
  expect(sent(`CAR_${operation}_RUN`)).toBe(members)
})

test('where the page size is the server’s, only a refusal ends the list', async () => {
  // This operation is sent no PAGESIZE, so a short page can't be taken for the last one. After one
  // row the list still offers more, until page 3 is refused.
  answer('CAR_MDPPJP_RUN', ({ PAGEINDEX }) => (PAGEINDEX < 3 ? answered({ PL_MC: `车型${PAGEINDEX}` }) : refused(endOfData)))
  const list = await open('sobb/jptj/jptjedit', { sKJDWID: '02', sPIID: '01' })
  expect(list.text).toContain('上拉加载更多')
  await list.pullUp()
  await list.pullUp()
  expect([list.texts('h2'), list.text.includes('已经到底了')]).toEqual([['车型1', '车型2'], true])
})

test('staff categories that follow each other form a group', async () => {
  // The group's heading is the text before the bracket: 101 and 102 share 销售, while 105 stands
  // under 网销. The total is 3 + 5 + 0 + 1 = 9.
  const rows = [
    ['101', '销售(一线)', 3],
    ['102', '销售(支持)', 5],
    ['201', '售后', 0],
    ['105', '网销(兼职)', 1],
  ]
  answer('CAR_RY_RUN', answered(...rows.map(([RSGWFL_FLID, RSGWFL_FLMC, SL]) => ({ RSGWFL_FLID, RSGWFL_FLMC, SL }))))
  const list = await open('sh/ry/rylist')
  expect([list.texts('summary'), totals(list)]).toEqual([['销售', '售后', '网销'], ['9']])
  const stores = await down(list, '销售(支持)', '销售(支持)')
  await down(stores, '浦东奥迪店', '浦东奥迪店销售(支持)')
})

test('a refused monthly chart says so in its own place until a later load succeeds', async () => {
  // Refuses one chart for the current month only; for other months undefined leaves the answer to
  // the server.
  answer('CAR_GDTOP_RUN', ({ MONTH }) => (MONTH === monthOf() ? refused('尚未结账') : undefined))
  const list = await open('sh/shzhyb/shzhyblist')
  // The other two charts are drawn all the same, and the refusal appears where the third would be,
  // not as a toast.
  expect([list.element.querySelectorAll('.chart').length, toasts()]).toEqual([2, []])
  expect(list.text).toContain('本月工单量TOP10：尚未结账')
  await query(list, () => pickDate(list, 'MONTH', '2020-01'))
  // Pulling down repeats the month in force, so 2020-01 is asked for twice and the current month
  // doesn't return.
  await list.pullDown()
  expect(sentTo('CAR_CZTOP_RUN').map(({ MONTH }) => MONTH)).toEqual([monthOf(), '2020-01', '2020-01'])
  expect(list.element.querySelectorAll('.chart')).toHaveLength(3)
})

test('a chart that has never come says why and loads again; one that is there stays after a refusal, but not for another query', async () => {
  answer('CAR_XSL_RUN', refused('尚未结账'))
  const list = await open('sobb/xsyxsl/xsl')
  expect([list.texts('.list-empty p'), toasts()]).toEqual([['尚未结账'], ['尚未结账']])
  answer('CAR_XSL_RUN', answered({ TXY: '孙浩', SL: '2' }))
  await list.tap('重新加载')
  // Refused under the same query, the page keeps the chart it has and reports the refusal in a
  // toast.
  answer('CAR_XSL_RUN', refused(endOfData))
  await list.pullDown()
  expect([list.find('.chart').style.height, toasts()]).toEqual(['130px', ['没有更多数据了！']])
  // Another store makes the old chart invalid. The refusal that elsewhere ends a list then reads
  // as 暂无数据.
  await query(list, () => pick(list, 'KJDWID', { ID: ['11'], MSG: ['虹桥'] }))
  expect(list.texts('.list-empty p')).toEqual(['暂无数据'])
})
