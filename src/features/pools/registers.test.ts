/*
 * Drives the register pages of communities, brokers and maintenance customers through the test
 * client. A test logs in first, since `logIn` gives the server whose tables some tests change
 * before a page loads them. It then opens a list, works in the editor on top of it, and compares
 * refusals, the request sent or the text of the pages left underneath.
 */
import { expect, test } from 'vitest'
import { childOf, choose, logIn, pick, refusedWith, sentTo, toasts, top, visit } from '@/testing/client'

/**
 * `button` is whatever text is tapped in the list: "新增" opens an empty editor, a broker's name
 * opens his. The list comes back too, so that a test can read it after the editor has saved.
 */
async function open(path: string, button: string) {
  const list = await visit(`html/SO/${path}`)
  await list.tap(button)
  return [list, await top()]
}
// A name of blanks counts as empty, yet a leading blank before real text is kept: " 云锦东方" is sent
// as typed. The second half checks that the pages underneath follow a change: the view shows the
// new address after the save, and the list loses the row after the deletion.
test('a community is added, edited and deleted', async () => {
  logIn('MANAGER')
  const [list, editor] = await open('SO_XQWH/xqwhlist', '新增')
  await editor.type('MC', '  ')
  await refusedWith(editor, '小区名称不允许为空！')
  await editor.type('MC', ' 云锦东方')
  await refusedWith(editor, '所属地区不允许为空！')
  await pick(editor, 'KHDQ', { ID: '3101', MSG: '徐汇区' })
  await editor.tap('保存')
  expect(sentTo('SO_XQWH_SAVE')).toEqual([{ TYPE: 'ADD', BDO: { ID: '', MC: ' 云锦东方', KHDQ: '3101', DZ: '', ZJFBZ: 'N' } }])

  await childOf(list).tap('云锦东方')
  const view = await top()
  await view.run('编辑')
  await (await top()).type('DZ', '龙兰路398弄')
  await (await top()).tap('保存')
  expect(view.text).toContain('龙兰路398弄')
  await view.run('删除')
  await choose('删除')
  expect(list.text).not.toContain('云锦东方')
})

// The question comes before the refusal, so the deletion has to be confirmed before the toast
// appears. XQ01 must be a community that an address in the test data uses.
test('a community that addresses refer to stays', async () => {
  logIn('MANAGER')
  await (await visit('html/SO/SO_XQWH/xqwhview', { XQID: 'XQ01' })).run('删除')
  await choose('删除')
  expect(toasts()).toEqual(['该小区已被客户地址使用，不允许删除！'])
})

// Each step fills just the field that the last refusal named, so the test fixes the order of the
// checks: type, name, department, phone.
test('a new broker is checked in order and keeps the user as adviser', async () => {
  logIn('SALES')
  const [list, editor] = await open('SO_JJR/jjrlist', '新增')
  expect(editor.find('[data-field=XSYID] button')).toHaveProperty('disabled', true)
  await refusedWith(editor, '类型不允许为空！')
  await editor.type('LX', '02')
  await refusedWith(editor, '经纪人名称不允许为空！')
  await editor.type('SJSMC', '鲁大年')
  await refusedWith(editor, '经纪人部门不允许为空！')
  await pick(editor, 'JJRBM', { ID: '100102', MSG: '静安门店' })
  await refusedWith(editor, '电话不允许为空！')
  await editor.type('TEL', '13900001111')
  await editor.tap('保存')
  // HY0011 was never typed: the editor brings the code itself, and the value hangs on the brokers
  // in the test data. HYH1 is empty because a new broker has no former code.
  expect(sentTo('SO_JJR_SAVE')).toMatchObject([{ BDO: { HYH: 'HY0011', HYH1: '', XSYID: 'SALES', XSYMC: '张伟', JJRBM: '100102' } }])
  expect(list.text).toContain('HY0011-13900001111')
})

// The last column is the expected refusal; empty means that the save goes through and the list
// shows the new code.
test.each([
  ['SO_JJR/jjrlist', '冯一新', 'HYH', 'HY0500', ''],
  ['SO_JJR/jjrlist', '冯一新', 'HYH', '', '经纪人编码不允许为空！'],
  ['SO_JJR/jjrlist', '冯一新', 'HYH', 'HY0002', '经纪人 HY0002 已存在！'],
  ['SO_JJR/jjrlist', '沈嘉文', 'HYH', 'HY0500', '该经纪人已有业务记录，不允许修改编码！'],
  ['SO_WBKH/wbkhlist', '尤佳慧', 'KHID', 'WB-YJH', ''],
  ['SO_WBKH/wbkhlist', '尤佳慧', 'KHID', 'KH10001', '客户 KH10001 已存在！'],
])('in %s the code of %s (%s) becomes "%s" %s', async (path, name, field, code, refusal) => {
  // The copy gives the first three cases a broker with a name and code of his own. It must be in
  // the table before `open` loads the list.
  const brokers = logIn('MANAGER').table('U_SJSWH')
  brokers.push({ ...brokers[0], U_SJSWH_HYH: 'HY0400', U_SJSWH_SJSMC: '冯一新' })
  const [list, editor] = await open(path, name)
  await editor.type(field, code)
  if (refusal) return refusedWith(editor, refusal)
  await editor.tap('保存')
  expect(list.text).toContain(code)
})

// The adviser is blanked on the server before the page loads. SALES can't fill him in, so the save
// must pass without him.
test('a broker without an adviser can be corrected by whoever may not choose one', async () => {
  logIn('SALES').find('U_SJSWH', 'U_SJSWH_SJSMC', '沈嘉文')!.U_SJSWH_XSYID = ''
  const [list, editor] = await open('SO_JJR/jjrlist', '沈嘉文')
  await editor.type('TEL', '13900003333')
  await editor.tap('保存')
  expect(list.text).toContain('HY0001-13900003333')
})

// The code goes out empty and the adviser is the user. The picker at the end is a fresh visit, so
// it finds the customer in what the server stored.
test('a maintenance customer needs an address but no code, and can then be picked', async () => {
  logIn('HEMIN')
  const [, editor] = await open('SO_WBKH/wbkhlist', '新增')
  await editor.type('MC', '蓝湾咖啡')
  await refusedWith(editor, '电话不允许为空！')
  await editor.type('MOBILE', '13900002222')
  await refusedWith(editor, '地址不允许为空！')
  await editor.type('DZ', '武康路12号')
  await editor.tap('保存')
  expect(sentTo('SO_WBKH_SAVE')).toMatchObject([{ BDO: { KHID: '', KHID1: '', TXYID: 'HEMIN', TXY: '何敏' } }])
  expect((await visit('html/pub/selkh', { GN: 'GCBX' })).text).toContain('蓝湾咖啡')
})

// The same change to WB-YJH passes in the table of cases above; the one row pushed into KHFWD
// makes the difference.
test('a maintenance customer keeps its code once any document names it', async () => {
  const server = logIn('MANAGER')
  server.table('KHFWD').push({ KHFWD_KHID: server.find('KH', 'KH_MC', '尤佳慧')!.KH_KHID })
  const [, editor] = await open('SO_WBKH/wbkhlist', '尤佳慧')
  await editor.type('KHID', 'WB-YJH')
  await refusedWith(editor, '该客户已有业务记录，不允许修改编码！')
})
