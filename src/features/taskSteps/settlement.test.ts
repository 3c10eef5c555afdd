/*
 * Runs the settlement pages on a test server made anew for each test and judges them by the rows
 * they hand back, the toasts they show and what they send or store. `reply` gives the order as the
 * server has it, with a test's columns laid over it; a page takes that as `RWDXX`. `fill` then
 * carries a line from picking its standard to the save. A line's amount is quantity × price × the
 * line's share, and each person gets a percentage of it.
 */
import { beforeEach, expect, test } from 'vitest'
import { askReply } from '@/logic/ask'
import { keyOf } from '@/logic/DC/DC_PUB/settlement'
import { today, type Row } from '@/logic/values'
import {
  answer,
  answered,
  choose,
  late,
  logIn,
  pick,
  pickDate,
  pickFrom,
  refused,
  sentTo,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

const folder = 'html/DC/DC_PUB'
let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn()))

/** Two workers share this order 60 to 40. */
const reply = async (columns: Row = {}) => {
  const [status, order] = (await askReply('DC_GCD_VIEW', { RWDID: 'RW260001' }))!
  return [status, { ...order, ...columns }]
}
const save = (page: Visit) => page.tapOn('.header-actions button')
async function fill(page: Visit, typed: Row, ID = '2') {
  // The standard brings its price of 120, so it is picked before the typing: a `JSJG` in `typed`
  // must have the last word. An empty `ID` skips the pick, for lines that already have a standard
  // and for the refusal of a missing one.
  if (ID) await pick(page, 'JSBZ', { ID, MC: `标准${ID}`, JG: '120' })
  await page.fill({ JSSL: '1', ...typed })
  await save(page)
}
async function addLine(page: Visit, ID: string) {
  await page.tapOn('[aria-label=添加明细]')
  await fill(await top(), {}, ID)
}

// First row: 2.5 × 120 × 80% = 240, which 60 to 40 splits into 144 and 96. Persons' amounts are
// rounded one by one, so the halves of 10.01 are 5.01 each and make 10.02. In the last row 12 is a
// tenth of 120, and one person gets it all.
test.each([
  [{ JSSL: '2.50', JSBL: '80' }, ['2.5', '240', '144', '96']],
  [{ JSJG: '10.01', RYJSBL0: '50.0', RYJSBL1: '50' }, ['1', '10.01', '5.01', '5.01']],
  [{ JSJG: '82.5', JSBL: '35', RYJSBL0: '100', RYJSBL1: '0' }, ['1', '28.88', '28.88', '0']],
  [{ JSSL: '7', JSJG: '13.33', JSBL: '55', RYJSBL0: '50', RYJSBL1: '50' }, ['7', '51.32', '25.66', '25.66']],
  [{ JSJG: '' }, ['1', '0', '0', '0']],
  [{ JSLX: '03', JSDX: '2' }, ['1', '12', '12']],
])('amounts of %j', async (typed, expected) => {
  const { AddJSMX } = await pickFrom(`${folder}/GCRWDJSMX-ADD`, { RWDXX: await reply() }, (page) => fill(page, typed))
  const rows: Row[] = JSON.parse(AddJSMX)
  expect([rows[0].U_GCRWDJSMX_JSSL, rows[0].U_GCRWDJSMX_JSJE, ...rows.map(({ RYJSJE }) => RYJSJE)]).toEqual(expected)
})

// Each row expects exactly one toast. `0x10` is refused although JavaScript's `Number` reads it as
// 16, and 59.99 with the other worker's 40 makes 99.99, not 100.
test.each([
  ['', {}, '结算标准与物料编码不允许同时为空！'],
  ['2', { JSBL: '八十' }, '任务结算比例非数值型，请重新输入！'],
  ['2', { JSBL: '' }, '任务结算比例不能小于0！'],
  ['2', { JSJG: '0x10' }, '结算价格非数值型，请重新输入！'],
  ['2', { JSSL: '1台' }, '结算数量非数值型，请重新输入！'],
  ['2', { JSSL: '0' }, '结算数量不能小于0！'],
  ['9', {}, '结算标准 或物料编码 已存在，请重新选择！'],
  ['2', { RYJSBL0: '100', RYJSBL1: 'abc' }, '人员结算比例非数值型，请重新输入！'],
  ['2', { RYJSBL0: '59.99' }, '总人员结算比例不等于100,请重新分配！'],
])('standard %j with %j is refused', async (ID, typed, message) => {
  // Standard 9 is already on the order under the type and object that a new line starts with, so
  // picking it is enough to repeat a key.
  const JSMX = [{ U_GCRWDJSMX_JSBZ: '9', U_GCRWDJSMX_JSLX: '01', U_GCRWDJSMX_JSDX: '1' }]
  await fill(await visit(`${folder}/GCRWDJSMX-ADD`, { RWDXX: await reply({ JSMX }) }), typed, ID)
  expect(toasts()).toEqual([message])
})

test('a changed material line stays one, with its creator, and shares add up as on paper', async () => {
  const line = { U_GCRWDJSMX_JSBZ: 'WL1', U_GCRWDJSMX_JSLX: '02', U_GCRWDJSMX_JSDX: '1', U_GCRWDJSMX_QSLY: 'SO', WLXX: '铜管' }
  const kept = { ...line, U_RWJSJGB_BBID: '', U_GCRWDJSMX_JSBL: '70', U_GCRWDJSMX_CJRID: 'BOSS' }
  // Three rows with the same key are one line for three persons. Their shares make exactly 100 in
  // decimals, which a sum of binary fractions can miss.
  const JSMX = ['16.1', '48.2', '35.7'].map((U_GCRWDJSMX_RYJSBL) => ({ ...kept, U_GCRWDJSMX_RYJSBL }))
  const changed = await pickFrom(`${folder}/GCRWDJSMX-EDIT`, { RWDXX: await reply({ JSMX }), ...keyOf(line) }, (page) => fill(page, {}, ''))
  // `JSMX` holds the lines that were not edited. It is empty because all three rows belong to the
  // edited one.
  expect(changed).toMatchObject({ type: 'EDITJSMX', JSMX: [], JSBZ_EDIT: 'WL1' })
  expect(JSON.parse(changed.EditJSMX)).toMatchObject(JSMX)
})

test('a look at a line leaves all that the office has stored in its rows', async () => {
  const line = { U_GCRWDJSMX_JSBZ: '1', U_GCRWDJSMX_JSLX: '01', U_GCRWDJSMX_JSDX: '1', U_GCRWDJSMX_JSBL: '100', U_GCRWDJSMX_JSSL: '1' }
  const JSMX = ['60', '40'].map((U_GCRWDJSMX_RYJSBL) => ({ ...line, U_GCRWDJSMX_RYJSBL, U_GCRWDJSMX_JCJE: '38' }))
  const page = await visit(`${folder}/GCRWDJSMX`, { RWDXX: await reply({ JSMX }) })
  await page.tapOn('.settlement-row')
  await save(await top())
  await save(page)
  // Nothing was typed, so the rows must go out as they came in, `U_GCRWDJSMX_JCJE` included.
  expect(sentTo('NT_UPTGCRWDJSMX')).toMatchObject([{ WGJSMX: JSMX }])
})

test('another price version asks for another standard, with its price', async () => {
  const page = await visit(`${folder}/GCRWDJSMX-ADD`, { RWDXX: await reply() })
  await fill(page, { BBID: '02' })
  expect([toasts(), page.value('JSJG')]).toEqual([['结算标准与物料编码不允许同时为空！'], ''])
})

test('a crew that was lost once is paid all the same, and settlement types that come late leave a typed share', async () => {
  const lost = ['NT_GETPGRY', 'NT_GETJSLX']
  lost.forEach((operation) => answer(operation, refused('系统繁忙')))
  const page = await visit(`${folder}/GCRWDJSMX-ADD`, { RWDXX: await reply() })
  const rows = page.window.answered() as Promise<Row>
  // Both operations reply normally from here on. The test taps no retry, so the page has to ask
  // again by itself.
  lost.forEach((operation) => answer(operation, () => undefined))
  await fill(page, { JSBL: '50' })
  // 1 × 120 × 50% = 60, so the typed 50 has outlived the late types. The `{}` only demands a
  // second person's row.
  expect(JSON.parse((await rows).AddJSMX)).toMatchObject([{ U_GCRWDJSMX_JSJE: '60' }, {}])
})

test('a stored line for whom others are chosen lists them, though they come late', async () => {
  const JSMX = [{ U_GCRWDJSMX_JSBZ: '1', U_GCRWDJSMX_JSLX: '01', U_GCRWDJSMX_JSDX: '1', U_GCRWDJSMX_RYJSBL: '100' }]
  const crew = late(answered({ U_GCRWPG_ID: '1', U_GCRWPG_JLID: 'ZHENGK', U_GCRWPG_JLMC: '郑凯' }))
  answer('NT_GETPGRY', crew)
  const page = await visit(`${folder}/GCRWDJSMX-EDIT`, { RWDXX: await reply({ JSMX }), ...keyOf(JSMX[0]) })
  await page.type('JSDX', '2')
  await crew.arrive()
  expect(page.text).toContain('郑凯-结算比例')
})

test('an order is settled and completed: lines change and go as a whole, and its serial numbers stay', async () => {
  const page = await visit(`${folder}/GCRWDJSMX`, { RWDXX: await reply({ OQ00000029: 'Y', U_GCRWD_RWLX: '1002', U_GCRWD_WLSN: 'SN1' }) })
  await page.tapOn('[data-field=WG] input')
  await save(page)
  expect(toasts()).toEqual(['结算明细不允许为空！'])

  for (const ID of ['1', '2', '3']) await addLine(page, ID)
  await page.tapOn('.settlement-row')
  await fill(await top(), { JSSL: '2' }, '')
  await page.tap('删除')
  await choose('确认')
  await save(page)
  expect(toasts()).toEqual(['完工日期不允许为空！'])

  await pickDate(page, 'WGRQ', today())
  await save(page)
  const [, order] = await reply()
  expect(order).toMatchObject({ U_GCRWD_ZT: '3', U_GCRWD_WLSN: 'SN1' })
  expect(order.JSMX.map((row: Row) => `${row.U_GCRWDJSMX_JSBZ}:${row.RYJSJE}`)).toEqual(['3:72', '3:48', '1:144', '1:96'])
})

test("wages: another line drops the gathered rows, a settled line isn't settled twice, and its edit starts with what is stored", async () => {
  const order = { RWDID: 'RW260042', KJDWID: '01' }
  const [settled, open] = server.table('GCRWDMX').flatMap((line) => (line.GCRWDMX_RWDID === order.RWDID ? [line.GCRWDMX_RWDMXID] : []))
  const page = await visit(`${folder}/gcrwjsnew`, order)
  await pick(page, 'RWDMXID', { RWDMXID: open, RWLXMC: '安装', FWRQB: '2026-05-01', FWRQE: '2026-05-03' })
  await page.tap('结算明细')
  await page.tapOn('[aria-label=添加明细]')
  const editor = await top()
  await editor.tapOn('[data-field=JSBZ] button')
  const picker = await top()
  expect(sentTo('NT_GETCXRWJSJGB')).toMatchObject([{ PAGESIZE: '5', JGBB: '01', FWRQ: '2026-05-01', RYID: 'DINGQ', KJDWID: '01' }])
  await picker.tapOn('input[type=radio]')
  await picker.tap('确认')
  await fill(editor, {}, '')
  expect(page.text).toContain('设备安装(每台)')

  await pick(page, 'RWDMXID', { RWDMXID: settled, RWLXMC: '测量' })
  await save(page)
  // The row gathered for the open line must not be booked on the settled one, so the save sends
  // none.
  expect(sentTo('DC_GCRWJS_SAVE')[0].GCRWJS).toEqual([])
  expect(toasts()).toEqual(['该任务已有结算记录，请在结算明细中编辑！'])

  const edit = await visit(`${folder}/gcrwjsnew`, { ...order, TYPE: 'EDIT', RWDMXID: settled })
  expect(edit.value('JSSM')).toBe('按标准工价结算')
  await edit.type('SN', 'A1')
  await save(edit)
  // `toMatchObject` compares the length of arrays too, so the edit may leave no more than two
  // rows.
  expect(server.table('U_GCRWDJSMX').filter((row) => row.U_GCRWDJSMX_RWDMXID === settled)).toMatchObject([{ U_GCRWDJSMX_WLSN: 'A1' }, {}])
})
