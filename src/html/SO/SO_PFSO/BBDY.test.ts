/*
 * Checks how an order is printed along two routes: as raw bytes over a Bluetooth connection, and
 * as numbered members handed to a printer service. Both are compared with the same expected paper,
 * so the layout is stated once. The tests swap in their own connection or service before they
 * visit the page, and wait by polling because printing goes on after the tap.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { answered, choose, logIn, settle, top, visit } from '@/testing/client'
import { bluetoothSource, printerService, type Bluetooth } from '@/platform/bluetooth'
import { shownDialogs } from '@/platform/dialogs'
import { store } from '@/logic/records'
import { printerKey } from '@/logic/tavoprinter'
import { tavosys } from '@/logic/tavosys'

// Takes back the fixed clock and the iPhone user agent. The sources assigned to bluetoothSource
// and printerService are not spies and stay as they were set.
afterEach(() => vi.restoreAllMocks())

/**
 * These 18 characters fill the line: the label takes 10 columns and the name 36, together the 46
 * of the rule, so 公司 wraps below.
 */
const name = '一二三四五六七八九十一二三四五六七八'
/**
 * Awkward on purpose: an escape character that must not reach the paper, a material named like the
 * command enter, and quantities whose plain sum 0.1 + 0.2 would be 0.30000000000000004 instead of
 * 0.3.
 */
const SOMX = JSON.stringify([
  { WL_MC: '锅炉\x1b@', WL_GG: 'A'.repeat(40), SOMX_XQSL: '0.1', SOMX_JG: '10.0000', SOMX_JE: '1.00' },
  { WL_MC: 'enter', WL_GG: '3/4"', SOMX_XQSL: '0.2', SOMX_JG: '5.0000', SOMX_JE: '1.00' },
])
const rule = '-'.repeat(46)
const paper = `客户名称：${name}
          公司
数量合计：0.3
金额合计：2.00
${rule}
物料名称：锅炉@
物料规格：${'A'.repeat(18)}
          ${'A'.repeat(22)}
需求数量：0.1
销售单价：10.0000
销售金额：1.00
${rule}
物料名称：enter
物料规格：3/4"
需求数量：0.2
销售单价：5.0000
销售金额：1.00
${rule}
签章信息
销售员：                  客户签字：
打印时间：2026-03-05 09:08:07
打印人：张伟


`

function preview(address = '') {
  logIn()
  vi.spyOn(tavosys, 'getDateTime').mockReturnValue('2026-03-05 09:08:07')
  if (address) store.setItem(printerKey, address)
  return visit('html/SO/SO_PFSO/BBDY', {
    SO: answered({ KJDW_JC: '暖通', SO_SOID: 'PF1', U_SO_KHMC: `${name}公司`, SO_ZJE: '2.00', SOMX }),
  })
}
const until = (done: () => unknown) => expect.poll(done).toBeTruthy()

test('a failed connection is told, and the next print reaches the printer byte by byte', async () => {
  const sent: number[] = []
  const close = vi.fn(async () => {})
  // Only the first call fails; the value set on the next line answers the later ones.
  const connect = vi.fn().mockRejectedValueOnce(new Error('off'))
  connect.mockResolvedValue({ write: async (bytes: Uint8Array) => void sent.push(...bytes), close })
  bluetoothSource.current = { connect } as unknown as Bluetooth
  const page = await preview('00:1B')

  await page.run('打印')
  await until(() => shownDialogs.dialogs.length)
  expect(shownDialogs.dialogs[0].text).toBe('打印机连接失败，是否重新选择打印机？')
  await choose('取消')
  await page.run('打印')
  await until(() => close.mock.calls.length && !shownDialogs.waiting.length)

  expect(connect).toHaveBeenLastCalledWith('00:1B')
  // Control bytes survive GBK decoding unchanged, so one string checks commands and text together.
  // It also shows that the failed attempt wrote nothing.
  expect(new TextDecoder('gbk').decode(new Uint8Array(sent))).toBe(
    `\x1b@\x1b2\x1ba\x01\x1bE\x01\n\n暖通分销订单\n\n\x1ba\x00\x1bE\x00\n${paper}`,
  )
})

test('whoever has left while the printer was tried is not asked for another one', async () => {
  const connect = vi.fn(() => new Promise<never>((_, fail) => setTimeout(fail, 50)))
  bluetoothSource.current = { connect } as unknown as Bluetooth
  const page = await preview('00:1B')
  await page.run('打印')
  await until(() => connect.mock.calls.length)
  await page.back()
  // The failure must have arrived and been handled before the dialogs are read; otherwise the last
  // check would pass too early.
  await connect.mock.results[0].value.catch(() => {})
  await settle()
  expect(shownDialogs.dialogs).toEqual([])
})

test('without a printer the user is led to choose one', async () => {
  bluetoothSource.current = { isOn: async () => true, search: async () => {} } as unknown as Bluetooth
  await (await preview()).run('打印')
  await until(() => shownDialogs.dialogs.length)
  expect(shownDialogs.dialogs[0].text).toBe('蓝牙打印机未设置，是否前往设置？')
  await choose('确定')
  expect((await top()).window.path).toBe('html/pub/SelPrinter')
})

test('the printer service gets numbered members, in which no text reads as a command', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  const service = vi.fn(async (_action: string, _args: unknown[]) => {})
  printerService.current = { run: service, runSync() {} }
  const page = await preview()
  await page.run('打印')
  await page.run('打印')

  const [[, [text, ...fixed]], second] = service.mock.calls
  // The second print must give the same text as the first, so numbering starts afresh with each
  // print.
  expect([fixed, second[1][0]]).toEqual([['Plus', 'AsyncFunction', 'MultiArgument!'], text])
  const members: Record<string, string> = JSON.parse(text as string)
  // Integer-like keys are listed in ascending order, so values[0] is member 1 and the paper starts
  // at values[10].
  const values = Object.values(members)
  expect([members[1], members[11], members[12]]).toEqual(['initprinter', '客户名称：', name])
  expect(values.slice(1, 10).join(' ')).toBe(
    'defaultlinespace setalignposition_center setbold enter 暖通分销订单 enter enter setalignposition_left setunbold',
  )
  const printed = values.slice(10).map((value) => (value === 'enter' ? '\n' : value))
  // The material named enter carries a trailing blank, which keeps it apart from the command that
  // becomes a line break.
  expect(printed.join('')).toBe(paper.replace('enter', 'enter '))
})
