/*
 * Follows a push message from its form to the view and the list, checking the order of the
 * required fields, what is sent on saving and the limits on a sent message. Each test logs in for
 * itself, and `write` opens a new message from the list.
 */
import { expect, test } from 'vitest'
import { daysFromToday } from '@/logic/values'
import { addIn, choose, logIn, pick, sentTo, toasts, top, visit } from '@/testing/client'

const write = () => addIn('html/BS/BS_PUSHMSG/PUSHMSGlist')

test('the first missing field stops a save', async () => {
  logIn()
  const { editor } = await write()
  // Tries to save and gives the first toast, so each call shows which field the check has moved on
  // to.
  const missing = async () => {
    await editor.tap('保存')
    return toasts()[0]
  }
  expect(await missing()).toBe('消息类型不允许为空!')
  await pick(editor, 'LXID', { ID: '9999', MSG: '其他消息' })
  expect(await missing()).toBe('推送对象不允许为空!')
  await pick(editor, 'USERIDLIST', { ID: 'BOSS', MSG: '王建国' })
  expect(await missing()).toBe('标题不允许为空!')
  await editor.type('TITLE', '通知')
  // Blanks alone do not count as a text, so the field is still missing.
  await editor.type('TEXT', '  ')
  expect(await missing()).toBe('内容不允许为空!')
  expect(sentTo('BS_PUSHMSG_SAVE')).toEqual([])
})

test('a message is written, corrected and taken back', async () => {
  logIn()
  const { list, editor } = await write()
  // The list opens with messages from the last seven days and an open end.
  expect(sentTo('BS_PUSHMSG_RUN')[0]).toMatchObject({ PAGEINDEX: '1', WHSJS: daysFromToday(-7), WHSJE: '' })
  await pick(editor, 'LXID', { ID: '9999', MSG: '其他消息' })
  const { extras } = await pick(editor, 'USERIDLIST', { ID: 'BOSS,MANAGER', MSG: '王建国,李敏' })
  expect(extras).toEqual({ MULTI: 'Y', LX: 'Y' })
  await editor.type('TITLE', ' 通知 ')
  // Quotes, a backslash and a line break must reach the server unchanged, while the blanks around
  // the title are cut off.
  await editor.type('TEXT', '说 "好" \\\n再见')
  await editor.tap('保存')
  const written = { ID: '', LXID: '9999', USERIDLIST: 'BOSS,MANAGER', NOUSERIDLIST: '', TITLE: '通知', TEXT: '说 "好" \\\n再见' }
  expect(sentTo('BS_PUSHMSG_SAVE')[0]).toEqual({ TYPE: 'ADD', BDO: written })

  await list.tap('通知')
  const view = await top()
  expect(view.text).toContain('王建国,李敏')
  await view.run('编辑')
  const again = await top()
  expect(again.window.title.value).toBe('编辑消息')
  await again.type('TITLE', '更正')
  await again.tap('保存')
  // The correction sends the whole message again, now with the id that was empty when it was
  // added.
  expect(sentTo('BS_PUSHMSG_SAVE')[1]).toEqual({ TYPE: 'EDIT', BDO: { ...written, ID: expect.stringMatching(/\d/), TITLE: '更正' } })
  expect(view.text).toContain('更正')

  await view.tap('删除')
  await choose('删除')
  expect(toasts()).toEqual(['删除成功!'])
  expect(list.text).not.toContain('再见')
})

test('a sent message stays as it is', async () => {
  const server = logIn()
  // Relies on the first message of the simulated server being one already sent.
  const view = await visit('html/BS/BS_PUSHMSG/PUSHMSGview', { ID: server.table('PUSHMSG')[0].PUSHMSG_ID })
  await view.run('编辑')
  expect(toasts()).toEqual(['该消息已发送，不允许编辑！'])
  await view.tap('删除')
  expect(toasts()).toEqual(['该消息已发送，不允许删除！'])
  // The view is still on top: neither an editor nor a question has opened.
  expect((await top()).window).toBe(view.window)
})
