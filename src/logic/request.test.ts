/*
 * Runs requests and uploads through the calls that pages use and checks what is sent, what the
 * user is told and which callback runs. Each test starts logged in. Some replace `network.send`
 * and read the form from its last call; others let the server set up by `logIn` reply, with
 * `answer` fixing the reply to one operation. Effects on the page are read from the shown dialogs
 * and the window stack.
 */
import { md5 } from 'js-md5'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HttpFailure, network } from '@/platform/http'
import { shownDialogs, toast } from '@/platform/dialogs'
import { writeFile } from '@/platform/files'
import { openWindow, stack } from '@/platform/windows'
import { answer, logIn, refused, toasts, visit } from '../testing/client'
import { ask, endOfData, send } from './ask'
import { getCurUser, saveCurUser } from './records'
import { parameters, tavopub } from './tavopub'
import { tavosys } from './tavosys'

/**
 * The reply goes in as text, so that `exchange` has to parse it as it does a real one.
 */
const replies = (reply: unknown) => ({ status: 200, text: JSON.stringify(reply) })
const waitings = () => shownDialogs.waiting.map(({ text }) => text)
const opened = () => stack.map(({ path }) => path)

beforeEach(() => void logIn())
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
  // A plain assignment is not undone by `restoreAllMocks`, so the flag is put back by hand;
  // otherwise later tests would send nothing.
  Object.assign(navigator, { onLine: true })
})

test('a request is signed over the very text that is sent, for the stored user or for nobody', async () => {
  const post = vi.spyOn(network, 'send').mockResolvedValue(replies([{ RESULT: 'Y' }]))
  const sign = async () => {
    await tavosys.post('SO_SO_RUN', [{ NAME: '张三 & "李四"', SIZE: 10 }])
    const { url, body, timeout } = post.mock.lastCall![0]
    expect([url, timeout]).toEqual(['http://test:7500/TAVOWebServer/api', 15000])
    return [...body.entries()] as [string, string][]
  }
  const { userid, usertokenid, mackey } = getCurUser()
  const params = '[{"NAME":"张三 & \\"李四\\"","SIZE":10}]'
  // Computes the signature apart from `envelope`. For nobody, key and user are empty and the
  // signed text begins "&&SO_SO_RUN&"; the client id stays, as it belongs to the device and not to
  // the user.
  const auth = (USERID: string, TOKENID: string, key: string) =>
    JSON.stringify([{ USERID, CLIENTID: 'device', TOKENID, MACID: md5(`${key}&${USERID}&SO_SO_RUN&${params}`) }])

  // `Object.entries` keeps the order of writing, so the comparison also fixes the order of the
  // form fields.
  const sent = (AUTHINFO: string) => Object.entries({ AUTHINFO, APINAME: 'SO_SO_RUN', APIPARAM: params })
  expect(await sign()).toEqual(sent(auth(userid, usertokenid, mackey)))
  tavosys.clearCurUser()
  expect(await sign()).toEqual(sent(auth('', '', '')))
})

const timeOut = '服务器连接超时，请联系检查网络是否正常、服务器是否正确，或者联系管理员！'
test.each<[failure: string, response: object, toast: string, kind: string]>([
  ['time-out', new HttpFailure('timeout', '超时'), timeOut, 'timeout'],
  ['abort', new HttpFailure('abort', '中断'), timeOut, 'abort'],
  ['unreachable', new HttpFailure('error', '无法连接服务器'), '请求失败，请联系管理员！失败信息:error:无法连接服务器', 'error'],
  ['server error', { status: 500, text: '' }, '请求失败，请联系管理员！失败信息:error:500', 'error'],
  ['not JSON', { status: 200, text: '<html>' }, '请求失败，请联系管理员！失败信息:parsererror:服务器返回的内容无法识别', 'parsererror'],
])('%s: the user is told, the failure callback runs, and the page is free again', async (_, response, text, kind) => {
  vi.spyOn(network, 'send').mockImplementation(async () => {
    // Checked while the request is under way. `exchange` would catch a failure of this line and
    // report it as a failed request, which then shows as a wrong toast below.
    expect(waitings()).toEqual(['请等待'])
    if (response instanceof Error) throw response
    return response as never
  })
  const success = vi.fn()
  const fail = vi.fn()
  await tavosys.post('X', [{}], success, fail, true, '请等待')
  expect([toasts(), waitings(), success.mock.calls.length, fail.mock.lastCall?.[1]]).toEqual([[text], [], 0, kind])
})

test('without network nothing is sent and no callback runs, but a waiting page goes on', async () => {
  Object.assign(navigator, { onLine: false })
  const post = vi.spyOn(network, 'send')
  const callback = vi.fn()
  await tavosys.post('X', [{}], callback, callback)
  // `ask` must settle even though nothing was sent, or a page awaiting it would hang.
  expect(await ask('X')).toBeUndefined()
  expect([post.mock.calls, callback.mock.calls, toasts(), waitings()]).toEqual([[], [], ['当前网络不给力，请检查网络是否通畅！'], []])
})

test('parameters that cannot be written out are told, and nothing is sent', async () => {
  const post = vi.spyOn(network, 'send')
  // An object that holds itself makes `JSON.stringify` throw while the form is being built, before
  // `network.send` is reached.
  const endless: Record<string, unknown> = {}
  endless.self = endless
  await tavosys.post('X', [endless])
  expect(toasts()[0]).toMatch(/^请求异常，请联系管理员！异常信息:/)
  expect(post).not.toBeCalled()
})

test.each([
  [{}, { ERRINFO: '库存不足' }, '库存不足', '库存不足'],
  [{ ERRINFO: '库存不足' }, {}, '库存不足', '库存不足'],
  [{ MSG: '库存不足' }, { ERRINFO: '' }, '库存不足', '库存不足'],
  [{ MSG: '查询失败' }, { ERRINFO: endOfData }, endOfData, '查询失败'],
  [{}, {}, '服务器未能处理该请求！', '服务器未能处理该请求！'],
])('the refusal %j with %j says "%s", and as that of a view whose texts lie in MSG "%s"', async (status, error, ...texts) => {
  // The order of the operations matches the two text columns, since each round shifts one off. In
  // the fourth row X_RUN tells `ERRINFO`, while the view has it replaced by `MSG` and tells 查询失败.
  for (const operation of ['X_RUN', 'CC_VFHZD_VIEW']) {
    answer(operation, [{ RESULT: 'N', ...status }, error])
    await ask(operation)
    expect(toasts()).toEqual([texts.shift()])
  }
})

test('a refusal reaches the page; a throwing page leaves no waiting box', async () => {
  answer('X', refused('库存不足'))
  const success = vi.fn(() => {
    throw new Error('page')
  })
  await expect(tavosys.post('X', [{}], success)).rejects.toThrow('page')
  expect([success.mock.lastCall, waitings()]).toEqual([[refused('库存不足')], []])
  // `post` hands a refusal to its callback without a toast; `ask` tells it, here behind the
  // prefix, and gives the page undefined.
  expect(await ask('X', {}, { prefix: '修改失败:' })).toBeUndefined()
  expect(toasts()).toEqual(['修改失败:库存不足'])
})

test('a page that has closed hears no callback and opens nothing', async () => {
  const { window } = await visit('html/sys/about')
  const callback = vi.fn()
  // Both must start while the window is open; it closes before their answers are handled, which is
  // the case tested.
  const running = [tavosys.post('SYS_GETUSERMENU', [{}], callback, callback), tavopub.getParamValue('OQ00000760', callback)]
  window.close()
  await Promise.all(running)
  openWindow('html/sys/mine', {}, { opener: window })
  expect([callback.mock.calls, waitings(), opened()]).toEqual([[], [], []])
})

test('what one tap says stands together, each text once, until the next tap brings its own', async () => {
  const shown = () => shownDialogs.toasts.map(({ text }) => text)
  vi.spyOn(network, 'send').mockRejectedValue(new HttpFailure('error', '断开'))
  await Promise.all([parameters('A'), parameters('B')])
  expect(shown()).toEqual(['请求失败，请联系管理员！失败信息:error:断开', '获取参数异常:断开'])
  document.body.click()
  // The tap alone removes nothing; it only lets the next toast replace what stands there.
  expect(shown()).toHaveLength(2)
  toast('保存成功')
  expect(shown()).toEqual(['保存成功'])
})

test('an expired token opens one login window over what is typed, and none once the token has changed', async () => {
  // The fake clock also runs on with real time, so that awaited steps relying on timers do not
  // hang.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const app = logIn()
  const page = await visit('html/pub/selBM')
  app.sessions.clear()
  const callback = vi.fn()
  await Promise.all([1, 2, 3].map(() => tavosys.post('SYS_GETUSERMENU', [{}], callback, callback)))
  // `openLogin` waits 2000 ms after a refused token, so the login page is not there yet.
  expect([callback.mock.calls, toasts(), opened()]).toEqual([[], ['用户认证信息过期，请重新登录！'], ['html/pub/selBM']])
  // All three refusals have set a timer. The first to fire opens the login page; the others find
  // it open and do nothing.
  await vi.advanceTimersByTimeAsync(2100)
  expect(opened()).toEqual(['html/pub/selBM', 'login'])
  expect(page.window.closed).toBe(false)

  stack.at(-1)!.close()
  await tavosys.post('SYS_GETUSERMENU', [{}])
  // The token changes before the timer fires, so it no longer equals the refused one and no login
  // page opens.
  saveCurUser({ ...getCurUser(), usertokenid: 'new' })
  await vi.advanceTimersByTimeAsync(2100)
  expect(opened()).toEqual(['html/pub/selBM'])
})

test('an upload carries the files in their order, then the signed fields, and ends the page’s own waiting box', async () => {
  const post = vi.spyOn(network, 'send').mockResolvedValue(replies([{ RESULT: 'Y' }, { PATH: 'a' }]))
  const files = ['b', 'a'].map((name) => ({ name: `image_${name}`, path: writeFile(`_doc/${name}.jpg`, new Blob([name])) }))
  tavosys.showWaiting('正在处理...')
  const success = vi.fn()
  // The last argument counts seconds: 100 reaches the network as 100000 ms.
  await tavosys.uploadfile('ADDQD', [{ SERVERZIP: true }], files, success, undefined, false, undefined, 100)
  const { url, body, timeout } = post.mock.lastCall![0]
  expect([url, timeout, waitings()]).toEqual(['http://test:7500/TAVOWebServer/upload', 100000, []])
  expect([...body.keys()]).toEqual(['image_b', 'image_a', 'AUTHINFO', 'APINAME', 'APIPARAM', 'UUID'])
  expect(success).toBeCalledWith([{ RESULT: 'Y' }, { PATH: 'a' }])

  const keys = { FJTABLENAME: 'SO', FJIDFIELDNAME: 'SO_FJID', FJTABLEKEYCONDITION: 'SO_SOID=1' }
  await tavosys.uploadstandardfile([keys], [])
  expect([...post.mock.lastCall![0].body.keys()]).toEqual(['AUTHINFO', 'APINAME', 'APIPARAM'])
  // An empty table name stops the upload before it is sent, so the count stays at the two earlier
  // calls.
  await tavosys.uploadstandardfile([{ ...keys, FJTABLENAME: '' }], [])
  expect([post.mock.calls.length, toasts()]).toEqual([2, ['缺少必要的参数，请联系管理员！']])
})

test('a failed upload tells the page its status; a missing file stops it', async () => {
  vi.spyOn(network, 'send').mockResolvedValue({ status: 413, text: '' })
  const fail = vi.fn()
  await tavosys.uploadfile('ADDQD', [{}], [], undefined, fail)
  expect(fail.mock.lastCall?.[1]).toBe(413)
  expect(await send('ADDQD', {}, [], { failed: '上传图像失败' })).toBeUndefined()
  expect(toasts()).toEqual(['上传图像失败[413]'])
  await tavosys.uploadfile('ADDQD', [{}], [{ name: 'image_1', path: 'gone' }], undefined, fail)
  expect(toasts()[0]).toMatch(/^上传异常，请联系管理员！异常信息:/)
  // A file that cannot be read ends in a toast with neither reply nor failure, so `fail` keeps its
  // single call from the 413.
  expect([fail.mock.calls.length, waitings()]).toEqual([1, []])
})
