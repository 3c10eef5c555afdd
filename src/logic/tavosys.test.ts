/*
 * Runs the required-field check, root windows and notices, the picker openers and parameter
 * reading against pages opened by `visit`, with a login before each test. Server replies are set
 * per operation through `answer`. What the code did is read back from the window stack, from the
 * toasts and from mock callbacks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { stack } from '@/platform/windows'
import { answer, answered, logIn, refused, settle, toasts, visit } from '../testing/client'
import { parameters, tavopub } from './tavopub'
import { tavosys } from './tavosys'

beforeEach(() => void logIn())

// Each row gives the inputs and the toast expected; without a toast the check must pass. The
// unnamed empty input is skipped, the text "null" counts as empty, and "0" fails only in a number
// field. With two empty fields only the first is named.
test.each<[fields: [name: string, value: string, type?: string][], toast?: string]>([
  [
    [
      ['', ''],
      ['客户', '张三'],
      ['数量', '1', 'number'],
    ],
  ],
  [
    [
      ['客户', ''],
      ['电话', ''],
    ],
    '客户 不允许为空！',
  ],
  [[['客户', 'null']], '客户 不允许为空！'],
  [
    [
      ['', '0', 'number'],
      ['数量', '0', 'number'],
    ],
    '数量 不允许为空！',
  ],
  [[['数量', '0']]],
])('the required fields %j: %s', async (fields, text) => {
  const page = await visit('html/pub/selBM')
  for (const [name, value, type = 'text'] of fields) {
    const field = Object.assign(document.createElement('input'), { type, value })
    if (name) field.setAttribute('requiredname', name)
    page.element.append(field)
  }
  // The array is evaluated from left to right, so the check has run before its toasts are read.
  expect([tavosys.DataVaild(), toasts()]).toEqual([!text, text ? [text] : []])
})

test('root windows open once; notices reach the windows they name', async () => {
  tavosys.openmainwindow('main')
  await settle()
  tavosys.openmainwindow('main', true, { A: 1 })
  const page = await visit('html/pub/selBM')
  const heard: unknown[] = []
  stack[0].on('news', (detail) => heard.push(['root', detail]))
  page.window.on('news', (detail) => heard.push(['selBM', detail]))
  tavosys.sendNotice(['root', 'selBM', 'gone'], 'news', { A: 1 })
  await settle()
  // Two windows: "main", opened once because it was already on top at the second call, and selBM.
  // The unknown id "gone" is passed over.
  expect([stack.length, heard]).toEqual([
    2,
    [
      ['root', { A: 1 }],
      ['selBM', { A: 1 }],
    ],
  ])
})

test('the openers of generic pickers name window, event and type; the answer comes as that event', async () => {
  const page = await visit('html/pub/selBM')
  const heard = vi.fn()
  page.window.on('reevent', heard)
  tavopub.selData('html/pub/selwebdatamui', 'reevent', 'XXLY', '信息来源', 'U_XXLY', 'A as ID, B as MSG', { _TYBZ: 'N' }, 'A')
  const picker = stack.at(-1)!
  // The id stays "selwebdata" although the path is another page, because `selData` is bound to
  // that id.
  expect([picker.id, picker.path, picker.extras]).toEqual([
    'selwebdata',
    'html/pub/selwebdatamui',
    {
      sTitle: '信息来源',
      sReEvent: 'reevent',
      sType: 'XXLY',
      sTABLENAME: 'U_XXLY',
      sFIELDNAME: 'A as ID, B as MSG',
      sWHERE: '{"_TYBZ":"N"}',
      sORDER: 'A',
    },
  ])
  picker.answer({ type: 'XXLY', ID: '1' })
  await settle()
  expect(heard).toBeCalledWith({ type: 'XXLY', ID: '1' })
})

test('parameters: a refusal leaves the page’s defaults, a failure calls back', async () => {
  const success = vi.fn()
  const fail = vi.fn()
  answer('PUB_ROLECSBYID', ({ CSID }) => (CSID === 'A;' ? answered({ A: 'Y' }) : refused('无此参数')))
  await tavopub.getParamValue('A;', success, fail)
  await tavopub.getParamValue('B', success, fail)
  // A refusal is still a reply, so it ends in a toast and `fail` stays uncalled.
  expect([success.mock.calls, fail.mock.calls, toasts()]).toEqual([[[answered({ A: 'Y' })]], [], ['获取参数失败:无此参数']])
})

test('pages read parameters as texts, however the server writes them', async () => {
  answer('PUB_ROLECSBYID', answered({ A: 5, B: 'null', C: null, D: 'Y' }))
  expect(await parameters('A;B;C;D')).toEqual({ A: '5', B: '', C: '', D: 'Y' })
})
