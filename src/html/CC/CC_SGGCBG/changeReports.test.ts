/*
 * Follows a change report from the choice of its task order to the saved record. The task order
 * supplies the sales order, which in turn limits the order changes that can be chosen. Most steps
 * of the first test depend on the state left by the one before.
 */
import { expect, test } from 'vitest'
import { addIn, answer, childOf, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'

const folder = 'html/CC/CC_SGGCBG'

test('a report takes its sales order from the task order, and no order change of another one', async () => {
  logIn().find('U_GCRWD', 'U_GCRWD_ID', 'RW260002')!.U_GCRWD_WGCS = '现场已清理'
  const { frame, editor } = await addIn(`${folder}/sggcbglist`)
  await editor.tapOn('[data-field=BGDID] button')
  expect(toasts()).toEqual(['请先选择销售订单号！'])

  await editor.type('BGSM', '先写的')
  await pick(editor, 'RWDID', { ID: 'RW260002' })
  // The task order's own text replaces what was typed before it was chosen.
  expect(editor.value('BGSM')).toBe('现场已清理')
  await pick(editor, 'BGDID', { ID: 'BG260012' })
  // This task order belongs to another sales order, so the order change chosen for the former one
  // is dropped.
  await pick(editor, 'RWDID', { ID: 'RW260001' })
  expect([editor.value('SOID'), editor.value('BGDID')]).toEqual(['XS260010', '请选择'])

  answer('DC_GCD_VIEW', ({ RWDID }) => (RWDID === 'RW260004' ? refused('不允许') : undefined))
  await pick(editor, 'RWDID', { ID: 'RW260004' })
  // A refused task order leaves the previous sales order in place.
  expect([toasts(), editor.value('SOID')]).toEqual([['不允许'], 'XS260010'])

  await editor.tapOn('[data-field=BGDID] button')
  const changes = await top()
  expect(changes.text).not.toContain('BG260032')
  await changes.tapOn('.card')
  await changes.tap('确认')
  await editor.type('BGSM', ' 外机移位 ')
  // The same task order again keeps both the order change and the typed text, which is trimmed
  // when saved.
  await pick(editor, 'RWDID', { ID: 'RW260001' })
  await editor.tap('保存')
  expect(sentTo('CC_SGGCBG_SAVE')).toEqual([
    { TYPE: 'ADD', BDO: { ID: '', SOID: 'XS260010', RWDID: 'RW260001', BGDID: 'BG260016', BGSM: '外机移位' } },
  ])
  expect(childOf(frame).text).toContain('外机移位')
})

test('a report finds the task order of another company', async () => {
  const server = logIn('BOSS')
  // Moves every task order to another company, so a picker limited to the user's own would have no
  // row to tick.
  for (const order of server.table('U_GCRWD')) order.U_GCRWD_KJDWID = '03'
  const editor = await visit(`${folder}/sggcbgedit`)
  await editor.tapOn('[data-field=RWDID] button')
  const picker = await top()
  await picker.tick(0)
  await picker.tap('确认')
  expect(editor.value('KHMC')).toBe(server.find('U_GCRWD', 'U_GCRWD_ID', editor.value('RWDID'))!.U_GCRWD_KHMC)
})

test('an order change started from the report shows its view once it is saved', async () => {
  const report = logIn().find('SGGCBG', 'SGGCBG_ID', 'SG260001')!
  const view = await visit(`${folder}/sggcbgview`, { ID: report.SGGCBG_ID })
  await view.run('销售订单变更')
  const editor = await top()
  expect(editor.value('SOID')).toBe(report.SGGCBG_SOID)
  await editor.tap('保存')
  expect((await top()).window.path).toBe('html/SO/SO_SOBG/sobgview')
  // The report was read once, on opening; saving the order change doesn't read it again.
  expect(sentTo('CC_SGGCBG_VIEW')).toHaveLength(1)
})
