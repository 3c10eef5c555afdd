/*
 * Tests receiving, issuing and shipping by barcode against a simulated server, from the scanner's
 * keystrokes to the booked stock. Codes arrive by scanByHand, by the camera through scan, or as
 * single timed keys through press. A test usually loads a document by its number, scans units,
 * books them and answers the question that follows, then checks the counts, messages, requests and
 * stock. The requests seen by sentTo add up over a test, whereas toasts() starts anew after each
 * call.
 */
import { beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import type { Application } from '../../../server/app'
import { stockOf } from '../../../server/modules/deliveries'
import { askReply } from '@/logic/ask'
import { shownDialogs } from '@/platform/dialogs'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  late,
  logIn,
  pick,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'
import { isScanning, played, scan, scanByHand } from '@/testing/devices'

let server: Application
beforeEach(() => {
  server = logIn('STORE')
  // The array is shared with the simulated devices, so it is emptied in place; otherwise sounds of
  // one test would count in the next.
  played.length = 0
})

/**
 * One text for each output in the scan cards, in page order, so ['1', '0'] means one unit on the
 * first line and none on the second.
 */
const counts = (page: Visit) => [...page.element.querySelectorAll('.scan-card output')].map(({ textContent }) => textContent)
/**
 * The number is scanned, not typed, so every test that uses this also exercises loading a document
 * by scan.
 */
async function opened(path: string, number: string) {
  const page = await visit(`html/VMS/${path}`)
  await scanByHand(number)
  return page
}
const receiving = (number = 'CG260001') => opened('VMS_CGRK/CGRKedit', number)
/**
 * The focus has to come first, since it decides that the code lands in the number box.
 */
const scanInNumberBox = (page: Visit, code: string) => (page.find('[data-field=POID] input').focus(), scanByHand(code))
/** A key of a scanner that types, or of the user; `time` in milliseconds. */
function press(target: HTMLElement, key: string, time: number) {
  // timeStamp is a read-only getter on the prototype, so an own property is laid over it to let a
  // test set the pace of the keys.
  target.dispatchEvent(Object.defineProperty(new KeyboardEvent('keydown', { key, bubbles: true }), 'timeStamp', { value: time }))
  // Keys outside a text box, and Enter, leave no text behind.
  if (!(target instanceof HTMLInputElement) || key === 'Enter') return
  // A synthetic keydown inserts nothing, so the character is added by hand after it, in the
  // browser's order, and the input event tells the form.
  target.value += key
  target.dispatchEvent(new Event('input', { bubbles: true }))
}
/**
 * Undefined when no dialog is open.
 */
const question = () => shownDialogs.dialogs.at(-1)?.text
async function settings(page: Visit, line: string) {
  await page.tapOn(`[data-line="${line}"] [aria-label=扫描设置]`)
  return top()
}

test('goods are booked once, on the order that was loaded', async () => {
  const { stock } = stockOf(server, 'BG.HN02', 'SH01')
  // The spaces around the number must not keep the order from loading.
  const page = await receiving(' CG260001 ')
  await scanByHand('BGHN02-1', 'BGHN02-1', 'OTHER', 'WKBET01-1')
  // Four scans, two accepted: the repeated BGHN02-1 and the unknown OTHER neither count nor play a
  // sound.
  expect([counts(page), played.length]).toEqual([['1', '1'], 2])
  await page.tap('入库')
  expect(toasts()).toEqual(['入库失败：应收数量与实收数量不一致！'])

  await scanByHand('BGHN02-2')
  // Typed but not loaded, so the booking must still go to CG260001, as the next request shows.
  await page.type('POID', 'CG260006')
  await page.tap('入库')
  expect(sentTo('VMS_CGRK_SAVE')).toMatchObject([{ TYPE: 'ADD', BDO: { POID: 'CG260001', BZ: '' } }])
  expect(JSON.parse(sentTo('VMS_CGRK_SAVE')[0].WLSN)[1]).toEqual({ POXH: '2', WLID: 'WK.BET01', WLSN: 'WKBET01-1' })
  await choose('否')
  await page.tap('入库')
  // The second tap books nothing: stock is up by the 2 units of the first, not by 4.
  expect([toasts(), stockOf(server, 'BG.HN02', 'SH01').stock]).toEqual([['该采购订单已全部入库！'], stock + 2])

  const next = await receiving('CG260006')
  await scanByHand('BGHN02-1', 'BGHN02-3', 'WKBET01-2')
  await next.tap('入库')
  // BGHN02-1 went in with the first order. The refusal leaves the counts alone, so the user can
  // clear just the line at fault.
  expect([toasts(), counts(next)]).toEqual([['条码 BGHN02-1 已入库！'], ['2', '1']])
  await next.tapOn('[data-line="1"] [aria-label=清空数量]')
  await choose('是')
  await scanByHand('BGHN02-3', 'BGHN02-4')
  await next.tap('入库')
  expect([counts(next), question()]).toEqual([['2', '1'], '入库成功,是否确定退出? '])
})

test('the settings lower what is due and spare a line its scans; the rest stays to be received', async () => {
  const page = await receiving('CG260003')
  await scanByHand('FSQQ02-1', 'FSQQ02-2')
  // Has to be set before the settings open, since they take from this reply whether NOSCAN may be
  // ticked.
  answer('PUB_ROLECSBYID', answered({ OQ00000399: 'Y' }))
  const counted = await settings(page, '2')
  expect(counted.find('[data-field=NOSCAN] input')).toMatchObject({ disabled: true, checked: false })
  // A handler that yields undefined hands the operation back to the simulated server, so NOSCAN
  // can be ticked further down.
  answer('PUB_ROLECSBYID', () => undefined)
  // The limits lie on both sides: 5 exceeds what the line is due, and 1 is less than the two codes
  // already scanned.
  for (const [due, message] of [
    ['', '应发数量不合法!'],
    ['x', '应发数量不合法!'],
    ['5', '修改后的应收数量不允许大于该物料的应收数量！'],
    ['1', '修改后的应收数量不允许小于该物料的扫描数量！'],
  ]) {
    await counted.type('DSHSL', due)
    await counted.tap('确定')
    expect(toasts()).toEqual([message])
  }
  // Written with a decimal, yet equal to the two scanned codes, so the line balances.
  await counted.type('DSHSL', '2.0')
  await counted.tap('确定')
  const pipes = await settings(page, '1')
  await pipes.tapOn('[data-field=NOSCAN] input')
  await pipes.tap('确定')
  await page.tap('入库')
  await choose('是')
  expect(page.window.closed).toBe(true)
  // The lowered figure held for that receipt only: 2 were booked, and the order still shows 2 to
  // come.
  expect((await receiving('CG260003')).text).toMatch(/FS\.QQ02.*应收数量 2/)
})

test('a part without serials is not booked twice, and the rest can be received later', async () => {
  async function receivePipes() {
    const page = await receiving('CG260003')
    for (const [line, due] of [
      ['1', '200'],
      ['2', '1'],
    ]) {
      // Every line gets a smaller due and is freed from scanning, so a receipt can be booked
      // without a single barcode.
      const options = await settings(page, line)
      await options.type('DSHSL', due)
      await options.tapOn('[data-field=NOSCAN] input')
      await options.tap('确定')
    }
    await page.tap('入库')
    await choose('否')
    // Repeats the booking on the page that stayed open; it must add nothing.
    await page.tap('入库')
    page.window.close()
  }
  const { stock } = stockOf(server, 'PE.HN01', 'SH01')
  await receivePipes()
  await receivePipes()
  // Two rounds of 200 make 400. If the repeated tap counted as well, it would be 800.
  expect(stockOf(server, 'PE.HN01', 'SH01').stock).toBe(stock + 400)
})

test('whoever receives a part and goes on books each unit once', async () => {
  // Only the manager may receive less than is due.
  logIn('BOSS', server)
  const { stock } = stockOf(server, 'BG.HN02', 'SH01')
  const page = await receiving()
  await scanByHand('BGHN02-1')
  await page.tap('入库')
  // Arrives while the question after the booking is still open, so it is turned away and not kept
  // for later.
  await scanByHand('BGHN02-2')
  expect(toasts()).toEqual(['请稍后再扫描！'])
  await choose('否')
  await scanByHand('BGHN02-1', 'BGHN02-2')
  // After the partial booking the counts start again at zero, but BGHN02-1 is still known as used,
  // so only BGHN02-2 counts.
  expect([toasts(), counts(page)]).toEqual([['不允许扫描相同条码！'], ['1', '0']])
  await page.tap('入库')
  // Each request carries only its own unit; sending the first one again would make the second
  // length 2.
  expect(sentTo('VMS_CGRK_SAVE').map(({ WLSN }) => JSON.parse(WLSN).length)).toEqual([1, 1])
  expect(stockOf(server, 'BG.HN02', 'SH01').stock).toBe(stock + 2)
})

test('Enter in the number box keeps what has been scanned', async () => {
  const page = await opened('VMS_XSCK/XSCKedit', 'TH260006')
  await scanByHand('XFQQ03-SH01-1', 'XFQQ03-SZ01-1')
  expect(toasts()).toEqual(['该条码不存在于当前仓库中！'])
  // Enter on an unchanged number must not load the document again, which would wipe the count.
  page.find('[data-field=THDID] input').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await settle()
  expect(counts(page)).toEqual(['1', '0'])
})

test('a unit scanned in the number box loses nothing, and an order given up can be scanned again', async () => {
  const page = await receiving()
  await scanByHand('BGHN02-1')
  await scanInNumberBox(page, 'BGHN02-2')
  // A code scanned into the number box raises a question; declining it brings back CG260001 and
  // keeps the first unit.
  await choose('否')
  await scanByHand('BGHN02-2')
  expect([counts(page), page.value('POID')]).toEqual([['2', '0'], 'CG260001'])
  await scanInNumberBox(page, 'CG260001')
  // Agreeing loads the order afresh, so BGHN02-1 may be scanned once more without the message
  // about equal codes.
  await choose('是')
  await scanByHand('BGHN02-1')
  expect([toasts(), counts(page)]).toEqual([[], ['1', '0']])
})

test('the camera opens again after each code until it is cancelled', async () => {
  const page = await receiving()
  await page.tap('扫一扫')
  await scan('BGHN02-1')
  // The reopened camera is SCAN1 after one code and SCAN after the next, so the two ids take
  // turns.
  expect((await top()).window.id).toBe('SCAN1')
  await scan('OTHER')
  // A hand scanner still counts while the camera is open.
  await scanByHand('BGHN02-2')
  const camera = await top()
  expect(camera.window.id).toBe('SCAN')
  // Cancelling ends the cycle: the code after it is taken from the hand scanner and no camera
  // comes back.
  await camera.tapOn('footer button')
  await scanByHand('WKBET01-1')
  expect([isScanning(), counts(page)]).toEqual([false, ['2', '1']])
})

test('500 codes from a scanner that types are all taken, in order, and none stays in a text box', async () => {
  // Due 500.000 against 500 scans, so the booking goes through only if not one code is lost.
  const SOTHMX = [{ SOTHMX_THDXH: '1', SOTHMX_WLID: 'M', WL_SNID: 'A', SOTHMX_YFSL: '500.000' }]
  answer('VMS_XSCK_GETSOTHINFO', answered({ U_SOTH_THRDH: '138', SOTHMX }))
  const page = await opened('VMS_XSCK/XSCKedit', 'TH1')
  const phone = page.find('[data-field=THRDH] input') as HTMLInputElement
  const codes = Array.from({ length: 500 }, (_, place) => `A-${place}`)
  // The first code is typed into the phone box, the others into the page body. Nothing is awaited
  // between keys, and each code follows the last after 1 ms, so the page gets no pause to catch
  // up.
  for (const [place, code] of codes.entries()) for (const key of [...code, 'Enter']) press(place ? document.body : phone, key, place)
  await settle()
  await page.tap('出库')
  const [{ WLSN, BDO }] = sentTo('VMS_XSCK_SAVE')
  expect(JSON.parse(WLSN).map((row: { WLSN: string }) => row.WLSN)).toEqual(codes)
  // The phone box is back to 138, without the characters of the first code.
  expect([BDO, phone.value]).toEqual([{ THDID: 'TH1', THR: '', THRID: '', THRDH: '138' }, '138'])
})

test('a figure that was typed before is no part of a code, and a box that loses the cursor in the middle of one gets its text back', async () => {
  const { editor } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  const amount = editor.find('[data-field=FHSL] input') as HTMLInputElement
  // Half a second before the code begins, so this 2 belongs to the user and has to stay.
  press(amount, '2', 0)
  for (const [place, key] of [...'BGHN02-1', 'Enter'].entries()) press(document.body, key, 500 + 10 * place)
  await settle()
  expect(editor.value('WLTM')).toBe('BGHN02-1')
  // The first four keys go into the amount box, the rest to the body. The code must still be read
  // whole, and the box must drop its BGHN.
  for (const [place, key] of [...'BGHN02-2', 'Enter'].entries()) press(place < 4 ? amount : document.body, key, 900 + 10 * place)
  await settle()
  // 12 is the box's initial 1 followed by the typed 2.
  expect([editor.value('WLTM'), amount.value]).toEqual(['BGHN02-2', '12'])
})

test('a code that is scanned into its own box stands there', async () => {
  const { editor } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  for (const [place, key] of [...'BGHN02-1', 'Enter'].entries()) {
    press(editor.find('[data-field=WLTM] input'), key, 10 * place)
    // Gives Vue time to render between keys, so a redraw in the middle of a code is covered too.
    await nextTick()
  }
  await settle()
  expect([editor.value('WLTM'), editor.value('WLID')]).toEqual(['BGHN02-1', 'BG.HN02'])
})

test('one late key of a scanner cuts no code in two, and what is typed fast by hand is none', async () => {
  const { editor } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  const phone = editor.find('[data-field=THRDH] input') as HTMLInputElement
  // Keys come 20 ms apart, but the sixth follows the fifth after 80 ms: 80, then 100 + 60 = 160.
  for (const [place, key] of [...'BGHN02-1', 'Enter'].entries()) press(phone, key, 20 * place + (place < 5 ? 0 : 60))
  await settle()
  expect([editor.value('WLTM'), phone.value]).toEqual(['BGHN02-1', ''])
  // The gaps alternate between 140 and 40 ms (1000, 1140, 1180, 1320), so single quick pairs must
  // not turn a phone number into a code.
  for (const [place, key] of [...'13812961260', 'Enter'].entries()) press(phone, key, 1000 + (place % 2 ? 50 : 0) + 90 * place)
  await settle()
  expect([editor.value('WLTM'), phone.value]).toEqual(['BGHN02-1', '13812961260'])
})

test('a note is issued to the chosen person; barcodes of another warehouse are refused, also without the parameter', async () => {
  // Takes a note that is approved and not yet shipped, whichever it is in the sample data.
  const note = server
    .table('SOTH')
    .find((row) => row.SOTH_LX === 'X' && !row.SOTH_SJRQ && server.find('WFTASK', 'instance', row.SOTH_WFINST)!.approved)!
  const [first, ...others] = server.table('SOTHMX').filter(({ SOTHMX_THDID }) => SOTHMX_THDID === note.SOTH_THDID)
  // Makes the first line need exactly one BG.HN02, so that known barcodes fit whatever note was
  // found.
  Object.assign(first, { SOTHMX_WLID: 'BG.HN02', SOTHMX_YFSL: '1' })
  answer('PUB_ROLECSBYID', answered({}))
  const page = await opened('VMS_XSCK/XSCKedit', note.SOTH_THDID)
  await scanByHand('BGHN02-SZ01-1')
  // The empty parameter reply must not lift the check on the warehouse, and a refused code plays
  // no sound.
  expect([toasts(), played]).toEqual([['该条码不存在于当前仓库中！'], []])

  for (const { SOTHMX_THDXH } of others) {
    const options = await settings(page, SOTHMX_THDXH)
    await options.tapOn('[data-field=SAME] input')
    await options.tapOn('[data-field=NOSCAN] input')
    // SAME was ticked just before; ticking NOSCAN takes it off again, as the two exclude each
    // other.
    expect(options.find('[data-field=SAME] input')).toHaveProperty('checked', false)
    await options.tap('确定')
    await page.tapOn(`[data-line="${SOTHMX_THDXH}"] [aria-label=清空数量]`)
    expect(toasts()).toEqual(['已设置本次不扫描，不允许清空！'])
  }
  await scanByHand('BGHN02-7')
  // Clears the first line, the only one that is scanned, so the booking has to fail on the
  // difference.
  await page.tapOn('[aria-label=清空数量]')
  await choose('是')
  await page.tap('出库')
  expect(toasts()).toEqual(['出库失败：应发数量与实发数量不一致！'])

  await scanByHand('BGHN02-7')
  await pick(page, 'THRID', { ID: 'R1', MSG: '马军', RYDH: '139' })
  await page.tap('出库')
  // note is the server's own row, so it shows the booking without being looked up again. The phone
  // number comes from the picked person's RYDH.
  expect(note).toMatchObject({ U_SOTH_THR: '马军', U_SOTH_THRDH: '139', KC_KCBH: expect.stringMatching(/^CK/) })
})

test('a shipment never pairs a barcode with the product of another', async () => {
  const { frame: list, editor: page } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  await pick(page, 'JXSID', { ID: server.find('KH', 'KH_KHLX', 'F')!.KH_KHID, MSG: '经销商' })
  await scanByHand('BGHN02-9', 'OTHER')
  await page.tap('发货')
  // The unknown code must also remove the product of BGHN02-9, or OTHER would be shipped under it.
  expect(toasts()).toEqual(['产品型号不允许为空！'])

  await scanByHand('BGHN02-9')
  // Typed over a scanned code; the product has to follow to JS.HC01 before the request goes out.
  await page.type('WLTM', 'JSHC01-9')
  await page.tap('发货')
  await choose('是')
  expect(sentTo('SD_DZSMFH_SAVE')).toMatchObject([{ BDO: { WLTM: 'JSHC01-9', WLID: 'JS.HC01', FHCK: 'SH01', FHSL: '1' } }])
  expect(childOf(list).find('.card').textContent).toContain('JSHC01-9')
})

test('a product that could not be read is asked for again by "发货"', async () => {
  const { editor } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  await pick(editor, 'JXSID', { ID: server.find('KH', 'KH_KHLX', 'F')!.KH_KHID, MSG: '经销商' })
  answer('SD_SELWL_RUN', refused('忙'))
  await scanByHand('BGHN02-9')
  // The reading works again from here, but nothing is scanned anew, so the product can only come
  // from the tap on the button.
  answer('SD_SELWL_RUN', () => undefined)
  await editor.tap('发货')
  expect(sentTo('SD_DZSMFH_SAVE')).toMatchObject([{ BDO: { WLTM: 'BGHN02-9', WLID: 'BG.HN02' } }])
})

test('a unit that is scanned while another is being shipped is the next one', async () => {
  const { editor } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  await pick(editor, 'JXSID', { ID: server.find('KH', 'KH_KHLX', 'F')!.KH_KHID, MSG: '经销商' })
  await scanByHand('BGHN02-9')
  // Holds the reply back until arrive(), which leaves a gap in which the next unit can be scanned.
  const shipped = late(answered())
  answer('SD_DZSMFH_SAVE', shipped)
  await editor.tap('发货')
  await scanByHand('JSHC01-9')
  await shipped.arrive()
  // Staying on the page must not clear the form, since it already holds the next unit.
  await choose('否')
  answer('SD_DZSMFH_SAVE', answered())
  await editor.tap('发货')
  expect(sentTo('SD_DZSMFH_SAVE').map(({ BDO }) => [BDO.WLTM, BDO.WLID])).toEqual([
    ['BGHN02-9', 'BG.HN02'],
    ['JSHC01-9', 'JS.HC01'],
  ])
})

test('a shipped unit is not shipped again, and leaving speaks of success only when all is booked', async () => {
  const { editor } = await addIn('html/VMS/VMS_SMFH/SMFHlist')
  await pick(editor, 'JXSID', { ID: server.find('KH', 'KH_KHLX', 'F')!.KH_KHID, MSG: '经销商' })
  await scanByHand('BGHN02-9')
  await editor.tap('发货')
  expect(question()).toBe('发货成功,是否确定退出? ')
  await choose('否')
  await editor.tap('发货')
  // The shipped barcode is gone from the form, so a second tap stops at the check and sends
  // nothing.
  expect(toasts()).toEqual(['产品条码不允许为空！'])
  answer('SD_DZSMFH_SAVE', refused('库存不足'))
  await scanByHand('JSHC01-9')
  await editor.tap('发货')
  // Not awaited, because leaving waits for the answer to the question that is examined next.
  void editor.window.back()
  await settle()
  // The first unit was shipped but the second was refused, so the question no longer mentions
  // success.
  expect(question()).toBe('是否确定退出? ')
  await choose('是')

  const page = await receiving()
  await scanByHand('BGHN02-1', 'BGHN02-2', 'WKBET01-1')
  await page.tap('入库')
  expect(question()).toBe('入库成功,是否确定退出? ')
  await choose('否')
  // A new order with a scan that is not booked likewise takes back the message of success.
  await scanInNumberBox(page, 'CG260006')
  await scanByHand('BGHN02-3')
  void page.window.back()
  await settle()
  expect(question()).toBe('是否确定退出? ')
})

test('only the warehouse books goods, and only those of approved orders', async () => {
  await receiving('CG260012')
  expect(toasts()).toEqual(['该采购订单尚未审批通过！'])
  // Passing the server keeps its data and changes only the user.
  logIn('FINANCE', server)
  // Sent without a page, so the refusal comes from the server and not from a check in the form.
  await askReply('VMS_CGRK_SAVE', { BDO: '[{"POID":"CG260001"}]', POMX: '[{"POXH":"1","RKSL":"1"}]' })
  expect(toasts()).toEqual(['没有此模块的权限！'])
})
