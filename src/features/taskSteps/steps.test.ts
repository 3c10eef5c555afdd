/*
 * Opens the dialogs and editors of a task order on a test server made anew for each test, types
 * into them, saves, and compares the stored rows or the members that were sent. `open` visits a
 * page with its extras and then fills in the typed values; `save` taps the button in its header.
 * `orderOf` and `lastLine` look up the stored row at each call, so they show what the latest save
 * has changed.
 */
import { beforeEach, expect, test } from 'vitest'
import { today, type Row } from '@/logic/values'
import {
  answer,
  answerPicker,
  lastSent,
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

const head = { RWDID: 'RW260001', KJDWID: '01' }
const lineOrder = { RWDID: 'RW260042', KJDWID: '01' }
/**
 * Some pages read the order's key under these other names, as `useBooking` does.
 */
const listed = ({ RWDID, KJDWID }: Row) => ({ sRWDID: RWDID, sKJDWIDLIST: KJDWID })
const worker = { ID: 'DINGQ', MSG: '丁强', RYDH: '13801230012' }
let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn()))

async function open(name: string, extras: Row, typed: Row = {}) {
  const page = await visit(`html/DC/DC_PUB/${name}`, extras)
  await page.fill(typed)
  return page
}
const save = (page: Visit) => page.tapOn('.header-actions button')
const orderOf = ({ RWDID }: Row) => server.find('U_GCRWD', 'U_GCRWD_ID', RWDID)!
const lastLine = () =>
  server
    .table('GCRWDMX')
    .filter(({ GCRWDMX_RWDID }) => GCRWDMX_RWDID === lineOrder.RWDID)
    .at(-1)!
const report = () => ({ GCRWDID: lineOrder.RWDID, KJDWID: '01', GCRWDMXID: lastLine().GCRWDMX_RWDMXID })

// Extras are starting values and the typed ones join them, so `gcdzpsm` stores both the text it
// was given and the new one. `BZ` keeps its spaces, quotes and line break, while `WGCS` loses its
// outer spaces.
test.each([
  ['GCD_BZ', {}, { BZ: ' "急"\n单 ' }, { U_GCRWD_BZ: ' "急"\n单 ' }],
  ['GCD_FWRQ', { FWRQ: '2026-05-02', FWRQE: '2026-05-01' }, {}, { U_GCRWD_FWRQ: '2026-05-02', U_GCRWD_FWRQE: '2026-05-01' }],
  ['GCD_TDR', { TDR: '王工' }, { TDRDH: '139' }, { U_GCRWD_TDR: '王工', U_GCRWD_TDRDH: '139' }],
  ['SHDQGD_CQGD', {}, { CQGD: '等货' }, { U_GCRWD_CQGD: '等货' }],
  ['SHDQGD_SK', { OQ00000855: 'N' }, { SKJE: '12.5' }, { U_GCRWD_SFJE: '12.50' }],
  ['SHDQGD_WGCS', { WGCS: ' 换阀 ' }, { BGBZ: 'Y' }, { U_GCRWD_WGCS: '换阀', U_GCRWD_BGBZ: 'Y' }],
  ['gcdzpsm', { RWDBZ2: '已查' }, { RWDBZ5: ' 补保温 ' }, { U_GCRWD_BZ2: '已查', U_GCRWD_BZ5: '补保温' }],
])('%s changes its part of the order', async (name, extras, typed, stored) => {
  const page = await open(name, { ...head, ...extras }, typed)
  await save(page)
  expect(orderOf(head)).toMatchObject(stored)
  expect([page.window.closed, ...toasts()]).toEqual([true, expect.stringContaining('成功！')])
})

/**
 * `useBooking` reads the columns of `OLDINF` with the table's name in front, but `RQ` without it.
 * The task line and the day are given so that the amount is what fails.
 */
const collected = { ...listed(lineOrder), TYPE: 'EDIT', OLDINF: { U_GCRWSK_RWDMXID: '1', RQ: '2026-05-01' } }
// Where several rules are broken, the row also fixes which one speaks first: an amount of -1 is
// reported only once `XSSKLX_SKLXID` is given. With `OQ00000855` as N no such type is asked for.
// Blanks alone count as empty, even in an amount that is sent untrimmed.
test.each([
  ['GCD_BZ', { KJDWID: '01' }, {}, '公司或任务单号不允许为空！'],
  ['gcdzpsm', {}, {}, '公司或任务单号不允许为空！'],
  ['GCD_FWRQ', { ...head, FWRQ: '2026-05-02' }, {}, '服务日期(止)不允许为空！'],
  ['GCD_WLSN', head, { WLSN: '  ' }, 'SN不允许为空！'],
  ['SHDQGD_SK', head, { SKJE: '-1' }, '结算方式不允许为空！'],
  ['SHDQGD_SK', { ...head, XSSKLX_SKLXID: '01' }, { SKJE: '-1' }, '收款金额不允许小于0！'],
  ['SHDQGD_SK', { ...head, OQ00000855: 'N' }, { SKJE: '两百' }, '收款金额非数值型数据！'],
  ['SHDQGD_WGCS', head, {}, '是否变更不允许为空！'],
  ['GCDNEW_GCRWWG', { RWWGBZ: 'Y' }, {}, '此单据已完工，只可操作取消完工！'],
  ['gcrwjdnew', { TYPE: 'EDIT' }, {}, '请选择任务类型！'],
  ['gcrwsknew', collected, { YSFJE: '  ' }, '收款金额不允许为空！'],
  ['gcrwsknew', collected, { YSFJE: '200元' }, '收款金额非数值型数据！'],
  ['gcrwpg', listed(head), {}, '请选择项目人员或工程监理！'],
  ['gcrwpgnew', lineOrder, {}, '请选择特殊开工单或任务类型！'],
  ['gcrwpgnew_editmx', { TYPE: 'ADD' }, {}, '工程人员与监理人员不允许同时为空！'],
  ['gcrwdjdedit', lineOrder, {}, '完工比例(%)合计应等于 100%，现为[ 0% ]！'],
  ['gcrwdjdedit', { GCRWDJD: [{ GCXTJDMX_WGBL: '100' }] }, {}, '工程进度名称不允许为空!'],
  ['gcrwdjdedit', { GCRWDJD: [{ GCXTJDMX_XTJDMC: '打压', GCXTJDMX_WGBL: '半' }] }, {}, '打压的完工比例不合法!'],
])('%s refuses %j with %j', async (name, extras, typed, message) => {
  const page = await open(name, extras, typed)
  // Taken after the page has opened, since opening may itself ask the server. The same object
  // afterwards means that the refused save sent nothing.
  const before = lastSent()
  await save(page)
  expect(toasts()).toEqual([message])
  expect(lastSent()).toBe(before)
})

test('a scanned serial number joins those in the box', async () => {
  const page = await open('GCD_WLSN', { ...head, WLSN: ' A1 ' })
  await page.tap('扫一扫')
  await answerPicker({ type: 'BARCODE', ID: 'B2' })
  await save(page)
  expect(orderOf(head).U_GCRWD_WLSN).toBe('A1,B2')
})

test('an installer completes a line, takes that back, and collects money, which the office corrects', async () => {
  // Each string is taken apart into its two letters: the state that the page is told and the state
  // that the save must leave. The second round undoes the first.
  for (const [RWWGBZ, after] of ['NY', 'YN']) {
    const page = await open('GCDNEW_GCRWWG', { ...report(), RWWGBZ })
    await page.tapOn('[data-field=WG] input')
    await save(page)
    expect(lastLine().GCRWDMX_RWWGBZ).toBe(after)
  }
  await save(await open('GCDNEW_GCRWSK', report(), { YSFJE: '80' }))
  // This is the server's own row, so the check after the correction sees what the save wrote into
  // it.
  const OLDINF = server.table('U_GCRWSK').at(-1)!
  await save(await open('gcrwsknew', { ...listed(lineOrder), TYPE: 'EDIT', OLDINF }, { BZ: '现金' }))
  expect(OLDINF).toMatchObject({ U_GCRWSK_YSFJE: '80.00', U_GCRWSK_BZ: '现金', RQ: today() })
})

test('a stored crew is changed: the next row gets the rest of the shares and the next number', async () => {
  const extras = { ...lineOrder, TYPE: 'EDIT', RWDMXID: lastLine().GCRWDMX_RWDMXID }
  answer('DC_GCRWPG_VIEW', refused('忙'))
  const page = await open('gcrwpgnew', extras)
  // While the stored crew is missing there is no save button, because saving would replace that
  // crew by nothing. The button in the body then loads it again.
  expect(page.text).not.toContain('保存')
  answer('DC_GCRWPG_VIEW', () => undefined)
  await page.tapOn('.body button')

  await page.tap('派工明细')
  await page.tapOn('[aria-label=编辑明细]')
  let editor = await top()
  await editor.type('RYJSBL', '66.7')
  await editor.tapOn('.line-block:last-child .remove')
  await save(editor)
  await page.tapOn('[aria-label=添加明细]')
  editor = await top()
  await pick(editor, 'RYID', worker)
  await pick(editor, 'JLID', worker)
  // Clearing the supervisor must also empty the name and phone that the pick brought along, or
  // they would be sent without an ID.
  await editor.tapOn('[data-field=JLID] .field-clear')
  await save(editor)
  await save(page)
  // The new row is offered what is left of 100: 33.3 after the worker's 66.7, and 0 after the
  // supervisor's 100. It gets number 3 although a row was removed, so the numbering does not close
  // up behind a removed row.
  expect(JSON.parse(sentTo('DC_GCRWPG_SAVE')[0].GCRWPG)).toMatchObject([
    { XH: '1', RYID: 'INSTALL', RYJSBL: '66.7', JLJSBL: '100' },
    { XH: '3', RYID: 'DINGQ', RYMC: '丁强', RYDH: worker.RYDH, RYJSBL: '33.3', JLID: '', JLMC: '', JLDH: '', JLJSBL: '0' },
  ])
  expect(lastLine().GCRWDMX_DQFWRID).toBe('INSTALL,DINGQ')
})

test('the one-step dispatches take the shares that the server proposes', async () => {
  const order = { RWDID: 'RW260002', KJDWID: '01' }
  const page = await open('gcrwpg', listed(order))
  await page.tapOn('[data-field=RYID] button')
  const staff = await top()
  expect(staff.text).toContain('丁强')
  staff.window.answer(worker)
  await settle()
  await pick(page, 'JLID', worker)
  await page.tapOn('[data-field=JLID] .field-clear')
  await save(page)
  expect(orderOf(order)).toMatchObject({ U_GCRWD_DQFWR: '丁强', U_GCRWD_PGBZ: 'Y' })
  expect(lastSent()!.members).toMatchObject({ RYMC: '丁强', JLID: '', JLMC: '', JLDH: '' })
  expect((await open('gcrwpg', listed(order))).value('RYJSBL')).toBe('0')

  const variant = await open('gcrwpgnew(ZF)', listed(lineOrder), { RYJSBL: '5' })
  await pick(variant, 'RWLX', { ID: '30', MSG: '现场测量' })
  // The 5 was typed before the task type was picked, so the proposed 100 replaces it. Only typing
  // that follows the question can stand, and not even that once the shares are fixed.
  expect(variant.find('[data-field=RYJSBL] input')).toMatchObject({ value: '100', readOnly: true })
  await pick(variant, 'RYID', worker)
  for (const field of ['FWRQS', 'FWRQE']) await pickDate(variant, field, today())
  await save(variant)
  expect(lastLine()).toMatchObject({ GCRWDMX_RWLX: '30', FWRQB: today(), GCRWDMX_DQFWRID: 'DINGQ' })
})

test('progress steps are numbered as they count, and a new one repeats no key', async () => {
  const GCRWDJD = ['0.1', '64.1', '50', '35.8'].map((share, place) => ({
    GCXTJDMX_XTJDID: place + 1,
    GCXTJDMX_XTJDMC: `第${place}步`,
    GCXTJDMX_WGBL: share,
  }))
  const page = await open('gcrwdjdedit', { RWDID: 'RW260043', KJDWID: '01', GCRWDJD })
  await page.tap('添加')
  // Without the third step the shares are 0.1 + 64.1 + 35.8 = 100. The added fifth step has no
  // name yet, and goes through because it is unticked.
  for (const place of [3, 5]) await page.tapOn(`li:nth-child(${place}) .tick`)
  await save(page)
  // Each text is key, tick and number. An unticked step repeats the number reached so far, so step
  // 3 gets 2 and step 4 goes on with 3.
  const sent = JSON.parse(lastSent()!.members.GCRWDJD).map(({ RWDJDID, PXXH, TYPE }: Row) => RWDJDID + TYPE + PXXH)
  expect(sent).toEqual(['1Y1', '2Y2', '3N2', '4Y3', '5N3'])
  expect(page.window.closed).toBe(true)
})

test('only a supervisor by their whole number reviews; a passed standard stays passed', async () => {
  logIn('ZHENGK', server)
  const extras = { GCRWDID: head.RWDID, KJDWID: '01', RWLX: '1001', JL: '021-1,13801230029', OQ00000451: 'Y' }
  // This number is the supervisor's with one more digit, so a search for a part of the text would
  // wrongly let them review.
  await save(await open('GCD_SH', { ...extras, JL: '138012300290' }))
  expect(toasts()).toEqual(['验收角色不允许为空！'])

  const page = await open('GCD_SH', extras)
  await page.tapOn('.standard [value=验收通过]')
  await page.tapOn('.standard:last-of-type [value=整改]')
  await page.typeInto('.standard:last-of-type textarea', '补保温')
  await save(page)
  // The key stands without quotes, so this text is not JSON and is compared as it is.
  expect(lastSent()!.members.BDO).toBe('[{RWDID:"RW260001"}]')
  expect(JSON.parse(lastSent()!.members.GCYS)[3]).toMatchObject({ YSXH: '4', YSJS: '监理', YSBZMS: expect.stringContaining('压降 < 0.05') })
  expect(orderOf(head).U_GCRWD_NBYSZT).toBe('整改')
  const again = await open('GCD_SH', extras)
  expect(again.element.querySelectorAll('input:disabled')).toHaveLength(3)
  await save(again)
  // Joining the notes of all rows shows that the one note is still there and was not stored twice.
  expect(
    server
      .table('GCYS')
      .map(({ GCYS_YSSM }) => GCYS_YSSM)
      .join(''),
    'the notes outlast the next review',
  ).toBe('补保温')

  orderOf(head).U_GCRWD_SJS = 'SALES'
  await save(await open('GCD_SH', { ...extras, OQ00000451: 'N', NBYSZT: '整改' }, { YSZT: '验收通过' }))
  expect(orderOf(head).U_GCRWD_NBYSZT).toBe('待设计师验收')

  answer('DC_GCYS_VIEW', refused('未查询到数据！'))
  // Earlier visits have asked this too, so only the increase counts: one question, whose refusal
  // is taken as an empty list and not repeated.
  const asked = sentTo('DC_GCYS_VIEW').length
  const whole = await open('GCD_SH', { ...extras, OQ00000451: 'N' })
  await save(whole)
  expect([whole.window.closed, sentTo('DC_GCYS_VIEW').length - asked], 'an order without standards').toEqual([true, 1])
})
