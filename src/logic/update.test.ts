/*
 * Drives the update check and the upgrade through `tavopub`, with download, installer and restart
 * replaced by mocks. `offers` sets the server's answer, `questions` reads the texts of the open
 * dialogs, and `choose` presses a button by its caption. A check may stay pending while its dialog
 * is open, so the tests start it, answer the dialogs and only then await it. Fake timers let them
 * step over the waits in between.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as device from '@/platform/device'
import { shownDialogs } from '@/platform/dialogs'
import { packageInstaller } from '@/platform/packages'
import { answer, answered, choose, logIn, refused, toasts } from '../testing/client'
import { tavopub } from './tavopub'

const addresses = { URL: 'http://erp/new.wgt', APKURL: 'http://erp/whole.apk' }
const download = vi.fn()
const install = vi.fn()
const restart = vi.spyOn(device, 'restart').mockReturnValue()
const questions = () => shownDialogs.dialogs.map(({ text }) => text)
/**
 * Polls until the expectation holds, for at most 15 seconds.
 */
const soon = (check: () => void) => vi.waitFor(check, 15_000)
/**
 * The given members come last and override the defaults, so `offers({ QZSJ: 'Y' })` still offers a
 * wgt package with both addresses.
 */
const offers = (offer: object) => answer('SYS_APPUPDATE', answered({ UPGRADE: 'Y', QZSJ: 'N', SJFS: 'wgt', ...addresses, ...offer }))

beforeEach(() => {
  logIn()
  vi.clearAllMocks()
  // The fake clock also runs along with real time, so short waits pass without being stepped.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  vi.stubGlobal(
    'fetch',
    download.mockImplementation(async () => new Response('package')),
  )
  // Set anew each time, because one test deletes the installer and another makes it answer with an
  // error.
  packageInstaller.install = install.mockResolvedValue(undefined)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('only "立即更新" installs, and there is one question at a time', async () => {
  offers({})
  // `undefined` stands for closing the dialog without pressing a button, which gives index -1.
  for (const leave of ['取消', undefined]) {
    // Two checks run at once, one silent and one asked for; a single answer must finish both.
    const checks = Promise.all([tavopub.checkUpdate(false), tavopub.checkUpdate(true, '正在检查更新...')])
    await soon(() => expect(questions()).toEqual(['检测到有新版本!']))
    if (leave) await choose(leave)
    else shownDialogs.dialogs[0].choose(-1)
    await checks
  }
  expect([download.mock.calls, questions()]).toEqual([[], []])

  const check = tavopub.checkUpdate(false)
  await soon(() => expect(questions()).toHaveLength(1))
  await choose('立即更新')
  await vi.advanceTimersByTimeAsync(2100)
  await soon(() => expect(questions()).toEqual(['恭喜您,更新完成！']))
  // The package is already installed here, but the restart count stays 0 until the user confirms.
  expect([download.mock.calls, install.mock.calls, restart.mock.calls.length]).toEqual([[[addresses.URL]], [['_doc/update/new.wgt']], 0])
  await choose('确定')
  await check
  expect(restart).toBeCalledTimes(1)
})

test('a forced update starts by itself; when its package fails, the complete one follows', async () => {
  offers({ QZSJ: 'Y' })
  // The installer reports this failure by resolving with a code and a message, not by rejecting;
  // both show up in the final text as "-3-签名不符".
  install.mockResolvedValue({ code: -3, message: '签名不符' })
  const check = tavopub.checkUpdate(false)
  await soon(() => expect(questions()).toEqual(['检测到有新版本需要更新！']))
  expect(download).not.toBeCalled()
  // No button is pressed before this step, so only the passing of time can start the update.
  await vi.advanceTimersByTimeAsync(7100)
  // The first dialog is still open at index 0, so the later ones are read at index 1.
  await soon(() => expect(questions()[1]).toBe('更新失败，将下载安装包重新安装！'))
  await choose('确定')
  await vi.advanceTimersByTimeAsync(2100)
  await soon(() => expect(questions()[1]).toBe('更新失败，请联系管理员：-3-签名不符'))
  expect(download.mock.calls).toEqual([[addresses.URL], [addresses.APKURL]])
  await choose('确定')
  await check
})

test('without an installer nothing is downloaded, and only who asks hears of it', async () => {
  delete packageInstaller.install
  offers({ QZSJ: 'Y' })
  const told: number[] = []
  for (const show of [false, true]) {
    const check = tavopub.checkUpdate(show)
    await vi.advanceTimersByTimeAsync(8000)
    told.push(questions().length)
    if (questions().length) await choose('确定')
    await check
  }
  // The silent check shows no dialog and the requested one shows one, hence [0, 1].
  expect([told, download.mock.calls]).toEqual([[0, 1], []])
})

// The columns are title, whether the user asked, the server's answer, the toasts and the dialogs.
// A refusal is toasted even in a silent check.
test.each<[string, boolean, () => void, string[], string[]]>([
  ['no update, silent', false, () => offers({ UPGRADE: 'N' }), [], []],
  ['no update, asked', true, () => offers({ UPGRADE: 'N' }), [], ['已经是最新版本！']],
  ['refused', false, () => answer('SYS_APPUPDATE', refused('服务停用')), ['检测更新失败:服务停用'], []],
])('%s', async (_, show, given, told, asked) => {
  given()
  const check = tavopub.checkUpdate(show)
  await vi.advanceTimersByTimeAsync(20)
  expect([toasts(), questions()]).toEqual([told, asked])
  if (asked.length) await choose('确定')
  await check
})

test('a download that fails is told; a complete package on Apple devices opens outside', async () => {
  // `fetch` resolves on a 404 too, so the failure shows only in the response's status.
  download.mockImplementation(async () => new Response('', { status: 404 }))
  const upgrade = tavopub.upgradeWgt('ANDROID', 'wgt', addresses.URL, addresses.APKURL)
  await soon(() => expect(questions()).toEqual(['下载更新资源失败！']))
  await choose('确定')
  await upgrade
  const outside = vi.spyOn(device, 'openOutside').mockReturnValue()
  await tavopub.upgradeWgt('IOS', 'apk', addresses.APKURL, '')
  // The download count of 1 comes from the failed attempt above; the second upgrade adds none.
  expect([outside.mock.lastCall, download.mock.calls.length, install.mock.calls]).toEqual([[addresses.APKURL], 1, []])
})
