/*
 * Covers other payments from entry to deletion, and how the workflow parameter changes the view.
 * The tests run as the finance user, with a company name written into the stored user record after
 * the login. Replies are replaced where a save has to fail or a parameter has to take a certain
 * value.
 */
import { beforeEach, expect, test } from 'vitest'
import { askReply } from '@/logic/ask'
import { getCurUser, saveCurUser } from '@/logic/records'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  lastSentTo,
  logIn,
  pick,
  refused,
  sentTo,
  toasts,
  top,
  visit,
} from '../../../testing/client'

beforeEach(() => {
  logIn('FINANCE')
  saveCurUser({ ...getCurUser(), kjdwmc: '上海暖通' })
})

test('a payment is entered, edited and deleted; list and view follow', async () => {
  const { frame, editor } = await addIn('html/CB/CB_QTFKD/qtfkdlist')
  await pick(editor, 'JSDXBM', { ID: 'KH1', KHID: 'KH1', KHMC: '李丽' })
  // Changing the kind of party drops the customer just picked: the name is asked for first below,
  // and JSDXBM is saved empty.
  await editor.type('JSDXLX', 'Q')
  await editor.type('BBJE', '1,234.50')
  expect(editor.value('capitals')).toBe('壹仟贰佰叁拾肆')
  // The entries stand in the order in which the form checks them; each round sees one refusal and
  // then fills that field, by typing for the party and by picking for the others.
  for (const [field, caption] of Object.entries({ JSDXMC: '结算对象', SKLXID: '结算方式', SFLX: '付款类型', BMID: '业务部门' })) {
    await editor.tap('保存')
    expect(toasts()).toEqual([`${caption}不允许为空！`])
    await (field === 'JSDXMC'
      ? editor.type(field, ' 搬运队 ')
      : pick(editor, field, { ID: { SFLX: 'F03', BMID: '1004' }[field] ?? '01', MSG: '名称' }))
  }
  await editor.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  // The amount is sent without its thousands separator and the name without its blanks.
  expect(sentTo('CB_QTFKD_SAVE')).toMatchObject([{ TYPE: 'ADD', BDO: { ID: '', JSDXBM: '', JSDXMC: '搬运队', XMID: '', BBJE: '1234.50' } }])

  await childOf(frame).tap('搬运队')
  const view = await top()
  await view.run('编辑')
  const again = await top()
  expect(again.value('JSDXMC')).toBe('搬运队')
  await again.type('BBJE', '20500')
  await again.tap('保存')
  expect(view.text).toMatch(/20,500\.00.*贰万零伍佰/)
  await view.run('删除')
  await choose('删除')
  // The right to delete is asked for under a workflow id of its own.
  expect(lastSentTo('WF_GETWFMENURIGHT').WFID).toBe('CB_QTFKD_DEL')
  expect([view.window.closed, frame.text.includes('搬运队')]).toEqual([true, false])
})

test('a party that is typed over a stored one does not keep its id', async () => {
  const [, payment] = (await askReply('CB_QTFKD_VIEW', { ID: 'QF260022' }))!
  // A typed party normally has no id, so W001 is put in to see when it is lost: an untouched save
  // sends it back, and typing another name empties it.
  const QTFKD = answered({ ...payment, QTSFK_JSDXLX: 'Q', QTSFK_JSDXBM: 'W001' })
  const editor = await visit('html/CB/CB_QTFKD/qtfkdedit', { TYPE: 'EDIT', QTFKD })
  answer('CB_QTFKD_SAVE', refused('忙'))
  await editor.tap('保存')
  expect(lastSentTo('CB_QTFKD_SAVE').BDO.JSDXBM).toBe('W001')
  await editor.type('JSDXMC', '静安门店房东')
  await editor.tap('保存')
  expect(lastSentTo('CB_QTFKD_SAVE').BDO).toMatchObject({ JSDXBM: '', JSDXMC: '静安门店房东' })
})

test.each([
  [answered({ OQ00000012: 'Y' }), 1, true],
  [answered({ OQ00000012: 'N' }), 1, false],
  [refused('无权限'), 0, false],
])('with the parameter %j the view loads %i times; bar: %s', async (reply, loads, bar) => {
  answer('PUB_ROLECSBYID', reply)
  const view = await visit('html/CB/CB_QTFKD/qtfkdview', { YWXH: 'QF260024' })
  expect([sentTo('CB_QTFKD_VIEW').length, !!view.window.workflow.value]).toEqual([loads, bar])
  // A refused parameter leaves the view unloaded, so there is nothing to edit.
  if (!loads) return
  await view.run('编辑')
  // Without the workflow the right is asked for with instance "0"; with it, the payment's own
  // instance is sent.
  expect(lastSentTo('WF_GETWFMENURIGHT').WFINST !== '0').toBe(bar)
})
