/*
 * Runs the receipt pages against a simulated server that is set up again before each test. The
 * tests visit a page, tap and type as a user would, and then compare the toasts, the requests that
 * went out and the server's tables. Replies queued with answer must be in place before the step
 * that asks for them.
 */
import { beforeEach, expect, test } from 'vitest'
import { rowsOf } from '@/logic/values'
import {
  answer,
  answered,
  answerPicker,
  choose,
  lastSentTo,
  logIn,
  refused,
  sentTo,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'
import { sign } from '@/testing/devices'

const viewPage = 'html/CC/CC_VFHZD/vfhzdview'
let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn('INSTALL')))

const lastSave = () => lastSentTo('CC_VFHZD_SAVE')
test('a task order without a receipt gets one, with a package taken apart, and the customer signs it', async () => {
  const view = await visit(viewPage, { RWDID: 'RW260029' })
  expect(toasts()).toEqual(['该任务单还没有回执单！'])
  const editor = await view.run('新增')
  await editor.tap('保存')
  expect(toasts()).toEqual(['费用归属为空不允许保存！'])
  await editor.type('FYGS', '2')
  await editor.tap('明细')
  // A package component is counted per package: 2 packages of 3 pieces make 6, which gives 6 ×
  // 1.234 = 7.404 for sale and 6 × 1.1 = 6.6 for labour. With the other article's 10.1 the receipt
  // comes to 17.504, and the 0.5 typed into YHJE leaves 17.004.
  const component = { SOBGMX_WLID: 'PE.HN01', U_CGMB_TCWLID: 'TC01', U_CGMBMX_SL: '3', SOBGMX_BGDJ: '1.234', SOBGMX_BGNWJSJG: '1.1' }
  answer('CC_VFHZD_GETWLXX', answered([component, { SOBGMX_WLID: 'QF.HC01', SOBGMX_XSXJ: '10.1', SOBGMX_BGNWJSJG: '2' }]))
  await editor.tapOn('[aria-label=添加明细]')
  await answerPicker({ ID: 'TC01,QF.HC01', SL: { TC01: '2', 'QF.HC01': '1' } })
  await editor.type('YHJE', '0.5')
  expect([editor.value('XSJE'), editor.value('ZHJE')]).toEqual(['17.504', '17.004'])
  await editor.tap('保存')
  expect(rowsOf(lastSave().VFHZDMX)).toEqual([
    { WLID: 'PE.HN01', XH: '1', SL: '6.000', XSJG: '1.2340', XSJE: '7.4040', LWJSJG: '1.1', LWJSJE: '6.6' },
    { WLID: 'QF.HC01', XH: '2', SL: '1.000', XSJG: '10.1000', XSJE: '10.1000', LWJSJG: '2', LWJSJE: '2' },
  ])
  expect(view.text).toContain('费用归属服务部')

  // The stored amount now differs from the one the view shows, so the first try only brings the
  // toast and leaves the view on top; the second try opens the pad.
  server.table('VFHZD')[0].VFHZD_XSJE = '999'
  expect([(await view.run('签名')).window, toasts()]).toEqual([view.window, ['单据内容已改变，请核对后再操作！']])
  const pad = await view.run('签名')
  await sign()
  await pad.tap('完成')
  expect(server.table('DZQM').at(-1)).toMatchObject({ DZQM_SJB: 'VFHZD', DZQM_ID: server.table('VFHZD')[0].VFHZD_ID })
})

test("the task's view learns of a new receipt, which its hand-in waits for", async () => {
  const task = await visit('html/CC/CC_MYWORK/mygcdview', { sRWDID: 'RW260029', sKJDWID: '01' })
  await task.tap('<操作>')
  await choose('回执单')
  const editor = await (await top()).run('新增')
  await editor.type('FYGS', '1')
  await editor.tap('保存')
  // One request comes from opening the task, the other from the reload after the receipt is saved.
  expect(sentTo('CC_MYWORK_VIEW')).toHaveLength(2)
})

test('price, amount and labour follow the line editor; without lines nothing is sold', async () => {
  const view = await visit(viewPage, { ID: 'HZ260004' })
  async function changeLines(change: (lines: Visit) => Promise<unknown>) {
    const editor = await view.run('编辑')
    await editor.type('YHJE', '')
    await editor.tap('明细')
    await editor.tapOn('[aria-label=编辑明细]')
    const lines = await top()
    await change(lines)
    await lines.tap('确定')
    await editor.tap('保存')
  }
  await changeLines(async (lines) => {
    // Quantity goes first, because typing it recomputes the amount; the amount typed afterwards
    // then sets the price, 100 / 8 = 12.5.
    await lines.type('SL', '8')
    await lines.type('XSJE', '100')
  })
  const [line] = rowsOf(lastSave().VFHZDMX)
  expect(line).toMatchObject({ SL: '8', XSJG: '12.5', XSJE: '100', LWJSJE: String(8 * line.LWJSJG) })

  await changeLines(async (lines) => {
    while (lines.element.querySelector('.remove')) await lines.tapOn('.remove')
  })
  expect(lastSave()).toMatchObject({ VFHZDMX: '', BDO: { XSJE: '0' } })
})

test('an approved receipt is not edited', async () => {
  await (await visit(viewPage, { ID: 'HZ260003' })).run('编辑')
  expect(toasts()).toEqual(['没有编辑权限！'])
})

// A bare RESULT 'N' counts as an empty list, so the receipt appears without a toast; a refusal
// with a message shows that message and keeps the receipt's number off the page.
test.each([
  ['without a reason has no lines', [{ RESULT: 'N' }], []],
  ['for a reason is not shown without them', refused('系统繁忙'), ['系统繁忙']],
])('a receipt whose lines are refused %s', async (_, VFHZDMX, said) => {
  answer('CC_VFHZD_VIEW', answered({ VFHZD: answered({ VFHZD_ID: 'HZ1' }), VFHZDMX }))
  const view = await visit(viewPage, { ID: 'HZ1' })
  expect([toasts(), view.text.includes('HZ1')]).toEqual([said, !said.length])
})
