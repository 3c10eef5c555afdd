/*
 * Holds generated codes before a phone's camera and checks what the scanner page answers. The page
 * is opened from a menu entry added for the test, first without a camera, then with a code of
 * another kind to pause and resume, and finally once per supported format. All along, the hosts
 * that the phone contacts are collected for the last check.
 */
import { expect, test } from 'vitest'
import { addMenu } from '../server/menu'
import { cameraRuns, holdCode } from './camera'
import { on, openModule } from './client'
import { client } from './journey'

/** The home menu has no use for a code, so the answer is awaited at the scanner's window, which its frame holds. */
function awaitAnswer() {
  const nodes = [(document.querySelector('#app') as any)._vnode]
  // The list grows while it is walked, so the loop gets through the whole rendered tree: a
  // component leads to its `subTree`, another node to its children. Text and empty children have
  // no `type` and are dropped.
  for (const node of nodes) nodes.push(...[node.component?.subTree ?? node.children].flat().filter((child) => child?.type))
  // The promise is wrapped in an object because `evaluateHandle` would wait for a bare one, and
  // the code is held up only afterwards.
  return { given: nodes.find(({ props }) => props?.window?.path === 'html/pub/SCAN').props.window.answered() }
}

test('the scanner reads its five kinds of code and no other, without another host, and frees the camera', async () => {
  addMenu(client.app, '库存采购', { name: '试扫', url: 'html/pub/SCAN', icon: 'scan.svg' })
  const phone = await client.phone('STORE')
  const hosts = new Set<string>()
  phone.on('request', (request) => request.url().startsWith('http') && hosts.add(new URL(request.url()).host))
  const scanner = on(phone, 'html/pub/SCAN')

  await phone.evaluate(() => void (navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotFoundError'))))
  await openModule(phone, '试扫')
  await scanner.getByText('没有找到摄像头').waitFor()

  await holdCode(phone, 'other kind', 'DataMatrix')
  await scanner.getByRole('button', { name: '重新加载' }).click()
  await scanner.locator('.scanner-frame').waitFor()
  // A code is read within a frame or two.
  await phone.waitForFunction(() => document.querySelector('video')!.currentTime > 1)
  await scanner.getByRole('button', { name: /暂/ }).click()
  await expect.poll(() => cameraRuns(phone)).toBe(false)
  await scanner.getByRole('button', { name: /开/ }).click()
  await expect.poll(() => cameraRuns(phone)).toBe(true)
  await phone.goBack()
  await expect.poll(() => cameraRuns(phone)).toBe(false)

  const codes = { QRCode: '锅炉 BG.HN01', Code128: 'CG260001', EAN13: '0012345678905', EAN8: '96385074', Code39: 'SN-2601' } as const
  for (const [format, text] of Object.entries(codes)) {
    // Starts with a kind that isn't read. With a valid code already in view, the scanner could
    // close before its answer is awaited.
    await holdCode(phone, 'other kind', 'DataMatrix')
    await openModule(phone, '试扫')
    await scanner.locator('.scanner-frame').waitFor()
    const answer = await phone.evaluateHandle(awaitAnswer)
    await holdCode(phone, text, format as keyof typeof codes)
    expect(await answer.evaluate(({ given }) => given)).toEqual({ type: 'BARCODE', ID: text, OBJ: '' })
    await expect.poll(() => cameraRuns(phone)).toBe(false)
  }
  expect([...hosts]).toEqual([client.address])
})
