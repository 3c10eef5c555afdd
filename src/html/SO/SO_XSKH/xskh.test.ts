/*
 * Drives the prospect pages through a simulated client and server: the tests tap, type and pick as
 * a user would, then look at the requests sent, the messages shown and the server's tables. Every
 * test starts from a fresh login as SALES, so changes to the tables don't leak into the next one.
 * toasts() hands over only what has appeared since it was last called, which is why each step can
 * expect exactly its own message.
 */
import { beforeEach, expect, test } from 'vitest'
import { addIn, answer, answered, childOf, choose, lastSentTo, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'

let server: ReturnType<typeof logIn>
// The void matters: vitest takes a function returned from beforeEach for a cleanup, so nothing is
// returned.
beforeEach(() => void (server = logIn('SALES')))

/**
 * Returns the list as well, so that a test can check what a change in the view does to the page
 * beneath it.
 */
async function openProspect(name = '柳静怡') {
  const list = await visit('html/SO/SO_XSKH/xskhlist')
  await childOf(list).tap(name)
  return { list, view: await top() }
}

test('a new prospect is checked in order, takes its region from its community, and shows in the list', async () => {
  Object.assign(server.parameters, { OQ00000547: 'Y', OQ00000548: 'N' })
  const { frame: list, editor } = await addIn('html/SO/SO_XSKH/xskhlist')
  // Each pair holds the message expected first and then the input that cures it, so the order of
  // the pairs is the order of the checks. The address message comes twice because number and unit
  // without a room are still incomplete.
  const steps: [string, () => Promise<unknown>][] = [
    ['客户名称不允许为空！', () => editor.type('KHMC', ' 顾清和 ')],
    ['区域不允许为空！', () => pick(editor, 'QY', { ID: '3102', MSG: '静安区' })],
    ['小区不允许为空！', () => pick(editor, 'XQ', { ID: 'XQ01', MSG: '翠湖天地' })],
    ['单元、幢、室不允许为空！', () => Promise.all([editor.type('NO', '3'), editor.type('UNIT', '1')])],
    ['单元、幢、室不允许为空！', () => editor.type('ROOM', '502')],
    ['信息状态不允许为空！', () => editor.type('XXZT', 'K')],
  ]
  for (const [message, mend] of steps) {
    await editor.tap('保存')
    expect(toasts()).toEqual([message])
    await mend()
  }
  await editor.tap('保存')
  // QY is 3101 although 3102 was picked: the community XQ01, chosen afterwards, brought its own
  // region. The name has lost its surrounding spaces.
  expect(sentTo('SO_XSKH_SAVE')).toMatchObject([
    {
      TYPE: 'ADD',
      BDO: { ID: '', KJDWID: '01', TXYID: 'SALES', XXSJR: '张伟', KHMC: '顾清和', KHFL: 'JZ01', QY: '3101', HX: '1', KHZY: '' },
    },
  ])
  expect(list.text).toContain('顾清和')
})

test('an edit keeps stored codes whose look-ups fail, and another region drops the community', async () => {
  const { view } = await openProspect()
  // With the look-ups refused, HX, MJ and KHZY in the saved record can only come from the stored
  // prospect.
  answer('SYS_DOOPENDATA', refused('忙'))
  await view.run('编辑')
  const editor = await top()
  await pick(editor, 'QY', { ID: '3102', MSG: '静安区' })
  await editor.tap('保存')
  expect(toasts()).toEqual(['小区不允许为空！'])
  const picker = await pick(editor, 'XQ', { ID: 'XQ02', MSG: '静安府' })
  // The community picker must be limited to the region just picked, not to the stored one.
  expect(picker.extras.sWHERE).toBe('{"U_XQWH_TYBZ":"N","U_XQWH_KHDQ":"3102"}')
  await editor.tap('保存')
  expect(sentTo('SO_XSKH_SAVE')[0].BDO).toMatchObject({ ID: 'XK260014', HX: '4', MJ: '2', KHZY: '07' })
  expect(view.text).toContain('静安区静安府43-2-1602')
})

test('a prospect without a size of flat stays without, and is found again in the company that it was moved to', async () => {
  // Emptied in the server's table before the view opens, because the editor starts from what is
  // read then.
  Object.assign(server.find('ZXXQXX', 'ZXXQXX_ID', 'XK260014')!, { ZXXQXX_HX: '', ZXXQXX_MJ: '' })
  answer('SO_XSKH_SAVE', answered())
  const { view } = await openProspect()
  const editor = await view.run('编辑')
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  await pick(editor, 'BMID', { ID: '1003', MSG: '浦东门店' })
  await editor.tap('保存')
  expect(sentTo('SO_XSKH_SAVE')).toMatchObject([{ BDO: { HX: '', MJ: '' } }])
  // The view has to ask with the new company 02; the one it was opened with would no longer fit
  // the prospect.
  expect(lastSentTo('SO_XSKH_VIEW')).toMatchObject({ ID: 'XK260014', KJDWID: '02' })
})

test('a prospect becomes a customer as it is now, whoever has corrected it', async () => {
  const { view } = await openProspect()
  // Altered behind the open view, so the customer form passes only if it reads the prospect again.
  server.find('ZXXQXX', 'ZXXQXX_ID', 'XK260014')!.ZXXQXX_TEL1 = '13900004444'
  const editor = await view.run('生成客户信息')
  await editor.tap('电话信息')
  expect(editor.value('TEL')).toBe('13900004444')
  await editor.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  expect(view.text).toContain('已生成客户')
})

test('a follow-up is deleted through the customers’ operation, and the prospect only after a question', async () => {
  const { list, view } = await openProspect()
  await view.tap('客户跟踪')
  await view.swipe('.follow-up', -120)
  await view.tap('删除')
  await choose('确认')
  // The prospect's ID travels as KHID, and XH picks out the one follow-up to delete.
  expect(sentTo('SO_KHWH_UPTKHGZ')).toMatchObject([{ KHID: 'XK260014', TYPE: 'DEL', XH: '2' }])
  expect(view.element.querySelectorAll('.follow-up')).toHaveLength(1)

  await view.tap('操作')
  await view.tapOn('.menu .danger')
  await choose('删除')
  expect(list.text).not.toContain('柳静怡')
  // Deleting the prospect takes its remaining follow-up along.
  expect(server.find('KHGZ', 'KHGZ_KHID', 'XK260014')).toBeUndefined()
})

test('a follow-up whose state is no longer offered needs a new one', async () => {
  // Only state 03 is offered, so the stored 01 counts as empty and the first attempt is stopped.
  answer('SYS_DOOPENDATA', answered({ U_KHZT_ZTBM: '03', U_KHZT_ZTMC: '方案设计' }))
  const stored = { KHID: 'XK260014', KJDWID: '01', XH: '1', BZ: ' 再约 ', GZRQ: '2026-01-05', XCGZRQ: '' }
  const editor = await visit('html/SO/SO_XSKH/KHGZ', { ...stored, TYPE: 'EDIT', ZTBM: '01' })
  await editor.tap('确定')
  expect(toasts()).toEqual(['状态不允许为空！'])
  await editor.type('GZZT', '03')
  await editor.tap('确定')
  // The comparison is exact: the remark keeps its spaces, and ZTBM is replaced by GZZT.
  expect(sentTo('SO_XSKH_UPTXSKHGZ')).toEqual([{ ...stored, TYPE: 'EDIT', GZZT: '03' }])
  expect(editor.window.closed).toBe(true)
})
