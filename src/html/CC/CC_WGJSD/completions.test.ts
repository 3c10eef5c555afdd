/*
 * Tests settlements of finished tasks from picking lines to the saved view, with a simulated
 * server set up afresh before each test. The helpers add the first line offered, open a stored
 * settlement for editing and read the last save; the tests then check which source the lines come
 * from, how totals are rounded and which tasks are refused.
 */
import { beforeEach, expect, test } from 'vitest'
import { openWindow } from '@/platform/windows'
import { rowsOf } from '@/logic/values'
import { answer, answered, lastSentTo, logIn, refused, sentTo, toasts, top, visit, type Visit } from '@/testing/client'

const [editorPage, viewPage] = ['html/CC/CC_WGJSD/wgjsdedit', 'html/CC/CC_WGJSD/wgjsdview']
let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn('INSTALL')))

const lastSave = () => lastSentTo('CC_WGJSD_SAVE')
/**
 * Returns the id of the picker's window, which tells whether the lines were offered from the order
 * or from the receipt.
 */
async function addFirstLine(editor: Visit) {
  await editor.tap('结算明细')
  await editor.tapOn('[aria-label=添加明细]')
  const picker = await top()
  await picker.tapOn('.tick')
  await picker.tap('确认')
  return picker.window.id
}
async function edit(ID: string) {
  const view = await visit(viewPage, { ID })
  await view.run('编辑')
  return top()
}

test("a new settlement takes a quotation's fees, and its view leads back to the task", async () => {
  // The window gets the id 'mygcdview' and counts its refresh1 events, so the end of the test can
  // see that going back lands on the task after exactly one reload.
  const task = openWindow('html/CC/CC_WGJSD/wgjsdlist', {}, { id: 'mygcdview' })!
  let reloads = 0
  await top()
  task.on('refresh1', () => reloads++)
  openWindow(editorPage, { TYPE: 'ADD', RWDID: 'RW260046', SOID: 'XS260016', JSRQ: '2026-01-05' }, { opener: task })
  const editor = await top()
  answer('SO_PUB_SOMX', answered({ SOMX_SOXH: '1', SOMX_WLID: 'AZ.HN01', SOMX_XQSL: '2', U_SOMX_NWJSJG: '150.5', SOMX_GQ: '4' }))
  await addFirstLine(editor)
  expect(sentTo('SO_PUB_SOMX')).toMatchObject([{ SOID: 'XS260016', WLZL: '3', REMOVESOXHLIST: '' }])
  await editor.tapOn('.card')
  const line = await top()
  await line.type('YJSSL', '1')
  await line.tap('确定')
  // 1 × 150.5 is due and 2 × 150.5 actual: only YJSSL was changed, while SJSSL keeps the ordered
  // 2.
  expect(editor.text).toContain('应结数量1应结金额150.50实结数量2实结金额301.00结算单价150.5工期明装')

  // The refused save leaves the editor open with its input, so the same button works again once
  // the server answers by itself.
  answer('CC_WGJSD_SAVE', refused('已过结算期'))
  await editor.tap('保存')
  answer('CC_WGJSD_SAVE', () => undefined)
  await editor.tap('保存')
  expect(rowsOf(lastSave().VFJSDMX)).toEqual([
    { JSDID: '', XH: '1', WLID: 'AZ.HN01', WLMC: '', JSJG: '150.5', DDSL: '2', YJSSL: '1', SJSSL: '2', GQ: '4', BZ: '' },
  ])
  const view = await top()
  expect(view.text).toContain('应结算总金额150.50实结算总金额301.00')
  await view.window.back()
  expect([(await top()).window, reloads]).toEqual([task, 1])
})

test('without a quotation lines keep coming from the service receipt, also when it is edited later', async () => {
  const editor = await visit(editorPage, { RWDID: 'RW260033' })
  expect([await addFirstLine(editor), await addFirstLine(editor)]).toEqual(['selmultiHZDMX', 'selmultiHZDMX'])
  await editor.tap('保存')
  expect(lastSave().BDO).toEqual({ ID: '', RWDID: 'RW260033', SOID: 'HZ260001', JSRQ: '' })
  expect(await addFirstLine(await edit(server.table('VFJSD')[0].VFJSD_ID))).toBe('selmultiHZDMX')
})

test('an edit keeps the stored actual quantity, and totals add rounded amounts', async () => {
  const ID = server.find('VFJSD', 'VFJSD_RWDID', 'RW260062')!.VFJSD_ID
  // 1.006 rounds to 1.01 on each of the two lines, which add up to 2.02; rounding the sum 2.012
  // instead would give 2.01. Likewise 7 × 1.006 = 7.042 counts as 7.04, twice 14.08.
  for (const line of server.table('VFJSDMX').filter(({ VFJSDMX_JSDID }) => VFJSDMX_JSDID === ID))
    Object.assign(line, { VFJSDMX_JSJG: '1.006', VFJSDMX_YJSSL: '1', VFJSDMX_SJSSL: '7' })
  await (await edit(ID)).tap('保存')
  expect((await top()).text).toContain('应结算总金额2.02实结算总金额14.08')
})

test.each([
  [{}, '请选择任务单'],
  [{ RWDID: 'RW260029' }, '未交单，不允许操作！'],
  [{ RWDID: 'RW260062' }, '该任务单已有完工结算单！'],
])('a settlement for %j is not saved', async (extras, message) => {
  await (await visit(editorPage, extras)).tap('保存')
  expect(toasts()).toEqual([message])
})
