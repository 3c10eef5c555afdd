/*
 * Drives the pages for the password, device binding, switches and head picture as a user would,
 * against a test server whose replies can be overridden. Each test logs in before it opens a page.
 * Camera and position are replaced by assigning to their source objects. Reading toasts() yields
 * only what was told since the last reading, so the order of the expectations matters.
 */
import { expect, test, vi } from 'vitest'
import { pictureSource, type SizeRule } from '@/platform/camera'
import { positionSource } from '@/platform/position'
import { shownDialogs } from '@/platform/dialogs'
import { readFile } from '@/platform/files'
import { getCurUser, store } from '@/logic/records'
import { passwordText } from '@/logic/tavopub'
import { answer, choose, lastSent, lastSentTo, logIn, refused, sentTo, toasts, top, visit, Visit, windowOf } from '@/testing/client'

// Spaces alone count as empty, and that check comes before the comparison. The second pair differs
// by one trailing space, so the two entries are compared untrimmed.
test.each([
  ['  ', '  ', '新密码不能为空!'],
  ['new ', 'new', '两次密码输入不一致!'],
])('the new password %j, repeated as %j, is not sent', async (first, second, message) => {
  logIn()
  const page = await visit('html/sys/changepwd')
  await page.type('edtNewPwd', first)
  await page.type('edtNewPwd2', second)
  await page.tap('确定')
  expect(toasts()).toEqual([message])
  expect(sentTo('SYS_CHANGEUSERPWD')).toEqual([])
})

test('a changed password is sent as typed and leads to the login', async () => {
  logIn()
  const page = await visit('html/sys/changepwd')
  // The refused attempt must leave the fields filled, because only the old password is typed again
  // before the second tap.
  await page.fill({ edtOldPwd: 'wrong', edtNewPwd: ' new ', edtNewPwd2: ' new ' })
  await page.tap('确定')
  expect(toasts()).toEqual(['修改失败:密码错误！'])
  await page.type('edtOldPwd', 'demo')
  await page.tap('确定')
  // The expected texts are built from the user id and the password together, and the new password
  // keeps its outer spaces.
  expect(lastSentTo('SYS_CHANGEUSERPWD')).toEqual({
    USERID: 'SALES',
    OLDPASSWORD: passwordText('SALES', 'demo'),
    NEWPASSWORD: passwordText('SALES', ' new '),
  })
  expect((await top()).window.path).toBe('login')
})

// The question comes before the check of the password, so even the attempt without one has to be
// confirmed. After the release the button for binding is back.
test('a device is bound and released with the password', async () => {
  logIn()
  const page = await visit('html/sys/binddevice')
  await page.tap('绑定此设备')
  expect(shownDialogs.dialogs[0].title).toBe('确定只允许此设备登录当前用户(张伟)吗？')
  await choose('确定')
  expect(toasts()).toEqual(['请输入当前用户的密码!'])
  await page.type('edtUserPwd', 'demo')
  await page.tap('绑定此设备')
  await choose('确定')
  expect(toasts()).toEqual(['绑定设备成功！'])
  await page.tap('解除绑定')
  await choose('确定')
  expect(toasts()).toEqual(['解除设备绑定成功！'])
  expect(page.find('#btnBind')).toBeTruthy()
})

test('without knowing the binding neither button shows', async () => {
  logIn()
  // Has to be set before the visit, since the page asks for the binding while it opens.
  answer('SYS_GETBINDDEVICE', refused('不允许'))
  const page = await visit('html/sys/binddevice')
  expect(toasts()).toEqual(['获取绑定信息失败:不允许'])
  expect(page.element.querySelector('#btnBind, #btnUnBind')).toBeNull()
})

test('messages are on and positions off until switched, and each switch is stored at once', async () => {
  logIn()
  const page = await visit('html/sys/msgswitch')
  const [messages, position] = page.element.querySelectorAll<HTMLInputElement>('[role=switch]')
  expect([messages.checked, position.checked]).toEqual([true, false])
  messages.click()
  position.click()
  expect([store.getItem('tavomsgswitch'), store.getItem('tavouserposition')]).toEqual(['false', 'true'])
})

test('a switch that is on says when the browser withholds what it needs', async () => {
  logIn()
  const notices = { permission: 'denied' }
  vi.stubGlobal('Notification', notices)
  // Positions are withheld from the start, yet no warning shows for them until their switch is
  // turned on.
  Object.assign(positionSource, { locate: async () => undefined, withheld: async () => true })
  const page = await visit('html/sys/msgswitch')
  // Takes the two characters after 未允许 as well, which tells the warning for notices from the one
  // for positions.
  const warnings = () => page.text.match(/未允许../g)
  expect(warnings()).toEqual(['未允许通知'])
  // Changing the same object later acts like a permission granted in the browser; the next tap has
  // to make the page look at it again.
  notices.permission = 'granted'
  await page.tapOn('[data-field=toguserposition] [role=switch]')
  expect(warnings()).toEqual(['未允许定位'])
})

/**
 * Goes from the user's page to the head picture page and picks a fake file from the album. The
 * given `resize` decides how compression ends, and both pages are returned for comparison.
 */
async function changeHead(resize: typeof pictureSource.resize) {
  // A window that is already open is reused, since a second one would not show whether the first
  // gets renewed.
  const my = windowOf('main-my') ? new Visit(windowOf('main-my')!) : await visit('main-my')
  await my.tapOn('#btnuser')
  const mine = await top()
  Object.assign(pictureSource, { resize, choose: async () => [new File(['large'], 'me.png')] })
  await mine.tapOn('#head')
  await choose('从手机相册选择')
  return { my, mine }
}

test('a new head picture is uploaded small and shows on both pages', async () => {
  logIn()
  // The fake compression writes its arguments into the picture, so the stored file tells them: a
  // source of 2560 by 1920 is halved to 1280 by 960, at quality 40.
  const { my, mine } = await changeHead(
    async (_path, size: SizeRule, quality) => new Blob([`${typeof size === 'function' && size(2560, 1920)} ${quality}`]),
  )
  expect(await readFile('_doc/userheadzip/SALES.jpg')!.text()).toBe('1280,960 40')
  expect(lastSent()).toMatchObject({ operation: 'ADDUSERHEAD', files: ['image_1'], members: { SERVERZIP: true, THUMBWIDTH: '100' } })
  expect(toasts()).toEqual(['图像设置成功！'])
  // The version in the address changes the source, so a picture cached under the plain address is
  // not shown again.
  const shown = mine.find('#imghead').getAttribute('src')
  expect(shown).toContain(`/${getCurUser().headimgurl}?version=`)
  expect(my.find('#imghead').getAttribute('src')).toBe(shown)
})

test('a picture that cannot be compressed is not uploaded', async () => {
  logIn()
  // The failure comes from `resize` itself, before there is a small picture to send.
  await changeHead(() => Promise.reject(new Error('unreadable')))
  expect(toasts()).toEqual(['压缩图片失败！'])
  expect(sentTo('ADDUSERHEAD')).toEqual([])
})
