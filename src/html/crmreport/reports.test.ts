/*
 * Drives five report screens through the test client and checks both the requests sent and the
 * text shown. Each test logs in first, opens a frame with report and works on the list inside it.
 * Requests are read back as the last one of an operation or, where their order matters, as the
 * whole series, so an index or a list in an expectation depends on every request made before it.
 */
import { expect, test } from 'vitest'
import { daysFromToday, today } from '@/logic/values'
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
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

/**
 * The frame holds the tabs and the list holds rows and search panel, so tests tap tabs on one and
 * conditions on the other.
 */
async function report(path: string) {
  const frame = await visit(`html/crmreport/${path}`)
  return { frame, list: childOf(frame) }
}
const asked = (operation: string) => lastSentTo(operation)
const run = (list: Visit) => list.tapOn('.panel .main')

test('stock: materials show their codes, texts go as typed, and "重置" alone changes nothing', async () => {
  logIn('STORE')
  const { list } = await report('RF_CXWLKC/kccx')
  // Compared as a string, so the order of the members and the paging numbers sent as text count
  // too.
  expect(asked('RF_CXWLKC_RUN').CON).toBe(
    '[{"PAGEINDEX":"1","PAGESIZE":"10","CKID":"","WLID":"","WLMC":"","WLGG":"","WLPP":"","WLLB":"","WXKC":""}]',
  )
  await list.tapOn('.search')
  await pick(list, 'WLID', { ID: 'BG.HN01,X', MSG: '壁挂炉,其他' })
  await list.type('WLMC', ' 壁挂炉 ')
  expect(list.value('WLID')).toBe('BG.HN01,X')
  await run(list)
  expect(list.text).toContain('恒暖燃气壁挂炉 18kW')
  await list.tapOn('.search')
  await list.tap('重置')
  await list.tapOn('.search')
  await list.pullDown()
  // Request 0 came from opening, 1 from the run and 2 from pulling down. The reset only changed
  // the form, so the reload still carries the conditions of the last run, with the spaces as
  // typed.
  expect(sentTo('RF_CXWLKC_RUN')[2]).toMatchObject({ WLID: 'BG.HN01,X', WLMC: ' 壁挂炉 ', WXKC: 'N' })
})

test('debts: pickers follow the company, the switch counts at once, and "重置" returns to the defaults but for the switch', async () => {
  logIn('BOSS')
  const { list } = await report('RF_CXXSZHHZB/CXXSZHHZB')
  const first = asked('RF_CXXSZHHZB_RUN')
  expect(first).toMatchObject({ KJDWID: '01', HZFS: 'KH', AKHTXY: 'Y', MONTHB: String(new Date().getMonth() + 1) })
  await list.pullUp()
  expect(asked('RF_CXXSZHHZB_RUN').PAGEINDEX).toBe('2')

  await list.tapOn('.search')
  await pick(list, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  expect((await pick(list, 'KHID', { KHID: 'KH10002', KHMC: '李丽' })).extras).toEqual({ KJDWID: '02' })
  await list.type('MONTHB', '13')
  await run(list)
  // The customer was picked after the earlier requests, so KH10002 shows that the run with month
  // 13 did go out, and one toast tells of the month.
  expect([asked('RF_CXXSZHHZB_RUN').KHID, toasts()]).toEqual(['KH10002', ['月份必须是1到12的整数！']])

  await list.tapOn('.search')
  await list.tapOn('.switch')
  await list.tap('重置')
  await list.tapOn('.search')
  await list.pullDown()
  // Nothing was run since the reset, so company 02 of the last run still holds, while the switch,
  // tapped from Y to N, is already in the reload.
  expect(asked('RF_CXXSZHHZB_RUN')).toMatchObject({ KJDWID: '02', AKHTXY: 'N' })
  await list.tapOn('.search')
  await run(list)
  // Running after the reset must repeat the very first request. A string pattern in replace
  // changes only the first match, here the switch, so any other condition left over would fail the
  // test.
  expect(asked('RF_CXXSZHHZB_RUN').CON).toBe(first.CON.replace('"Y"', '"N"'))
})

test('debts start without a company when the server names none', async () => {
  logIn('BOSS')
  // Has to be set before the visit, because the defaults are asked for while the report opens. The
  // refusal must not raise a toast either.
  answer('RF_CXXSZHHZB_ADD', refused('没有默认公司'))
  await report('RF_CXXSZHHZB/CXXSZHHZB')
  expect([asked('RF_CXXSZHHZB_RUN').KJDWID, toasts()]).toEqual(['', []])
})

test('follow-ups: a tab chooses type and address, later pages keep the conditions of the first, and a row opens its customer', async () => {
  logIn('MANAGER')
  // Two different addresses in one row let the test see which of them a tab displays.
  const customer = { KH_KHID: 'KH10001', KH_KJDWID: '01', KH_DZ: '客户的地址', U_KHDZ_DZ: '房屋的地址', OQ00000357: 'Y' }
  answer('RF_KHGZFX_RUN', answered(customer))
  const { frame, list } = await report('RF_KHGZFX/khgzfxlist')
  expect(list.text).toMatch(/客户的地址.*客户状态意向/)
  await list.tapOn('.search')
  await list.type('FWHX', '2')
  await list.tapOn('.search')
  await list.pullUp()
  // The 2 was typed but never run, so page 2 goes out with FWHX empty like page 1; otherwise the
  // pages would come from different selections.
  expect(asked('RF_KHGZFX_RUN')).toMatchObject({ PAGEINDEX: '2', TYPE: 'KHYX', FWHX: '', CJRQS: daysFromToday(-7) })
  await frame.tap('房屋户型')
  // Changing the tab starts again at page 1 and does take up the value typed in the panel.
  expect(asked('RF_KHGZFX_RUN')).toMatchObject({ PAGEINDEX: '1', TYPE: 'FWHX', FWHX: '2' })
  await list.tap('房屋的地址')
  expect((await top()).window).toMatchObject({ id: 'khview-father', extras: { KHID: 'KH10001', KJDWID: '01' } })
})

test('new customers: each tab has its count and its own dates', async () => {
  logIn('MANAGER')
  const { frame, list } = await report('RF_XZKHQKFX/xzkhqkfxlist')
  // The pattern asks for a number without a leading zero, so a count of 0 would fail.
  expect(frame.text).toMatch(/新增客户\([1-9]\d*\).*跟踪情况\([1-9]\d*\).*超期未跟进\([1-9]\d*\)/)
  await list.tapOn('.search')
  await pickDate(list, 'CJRQE', today())
  // All four dates are expected empty unless the tab names one, since its members are spread last.
  // The end date picked above must therefore not show up under any of the tabs.
  const none = { CJRQS: '', CJRQE: '', XCGZRQS: '', XCGZRQE: '' }
  for (const [tab, members] of Object.entries({
    跟踪情况: { TYPE: 'GZQK', XCGZRQS: today() },
    超期未跟进: { TYPE: 'CQWGJ' },
    '新增客户(': { TYPE: 'XZKH', CJRQS: today() },
  })) {
    await frame.tap(tab)
    expect(asked('RF_XZKHQKFX_RUN')).toMatchObject({ ...none, ...members })
  }
})

test('departments: the month changes at once, chosen departments only with "查询"', async () => {
  logIn('MANAGER')
  const { frame, list } = await report('RF_XSBMQYQK/xsbmqyqklist')
  await list.tapOn('.search')
  await pick(list, 'BMID', { ID: '100101', MSG: '徐汇门店' })
  await frame.tap('上月')
  await list.tapOn('.search')
  await run(list)
  await frame.tap('本月')
  // Four requests in order: opening, 上月 without the department that was picked but not run, the
  // run that adds 100101, and 本月, which keeps it.
  expect(sentTo('SO_XSBMQYQK_RUN').map(({ CON: [{ YF, BMID }] }) => YF + BMID)).toEqual(['BY', 'QY', 'QY100101', 'BY100101'])
  // The global match returns every department caption with four characters after it, so exactly
  // one row may be listed.
  expect(list.text.match(/销售部门：..../g)).toEqual(['销售部门：徐汇门店'])
})
