/*
 * Tests the server's core without a network: each test creates its own application and calls it
 * directly, so nothing carries over from one to the next. They cover names defined twice, tables
 * read early, unknown operations, the unpacking of requests, errors in timers, and logins. Signed
 * requests are built by hand, with an MD5 over the key, the user, the operation and the
 * parameters, joined by "&".
 */
import { md5 } from 'js-md5'
import { expect, test, vi } from 'vitest'
import type { Application } from './app'
import { createApplication } from './create'
import { addMenu } from './menu'
import { unpack } from './protocol'
import { defineProcess } from './workflow'

// The first member serves both as the test's title and as the text that the error must contain.
test.each<[string, (app: Application) => unknown]>([
  ['operation SYS_USERLOGIN is defined twice', (app) => app.define({ SYS_USERLOGIN() {} })],
  ['table USERS is defined twice', (app) => app.seed('USERS')],
  ['parameter CARSYS is defined twice', (app) => app.setParameters({ CARSYS: 'Y' })],
  ['process XZ_YYSQ is defined twice', (app) => defineProcess(app, { id: 'XZ_YYSQ', name: '', steps: [] })],
  ['menu entry 办公协同/通讯录 is defined twice', (app) => addMenu(app, '办公协同', { name: '通讯录' })],
  ['table LATER is not seeded yet', (app) => app.addRows('LATER', [{}])],
])('%s', (error, module) => {
  expect(() => module(createApplication())).toThrow(error)
})

test('a table that was read before its owner came still gets its rows', () => {
  const app = createApplication()
  // The array is handed out before the table has rows. Seeding and adding must fill this same
  // array, or whoever holds it would see nothing.
  const early = app.table('LATER')
  app.seed('LATER', [{ id: 1 }])
  app.addRows('LATER', [{ id: 2 }])
  expect(early).toEqual([{ id: 1 }, { id: 2 }])
})

// Plain objects inherit these names, so a simple lookup would find something under them. The
// request is signed correctly, so that it gets as far as the lookup.
test.each(['constructor', '__proto__', 'toString'])('"%s" is no operation', (APINAME) => {
  const app = createApplication()
  const { token, key } = app.login('SALES', '')
  const AUTHINFO = JSON.stringify([{ USERID: 'SALES', TOKENID: token, MACID: md5([key, 'SALES', APINAME, '[{}]'].join('&')) }])
  expect(app.answer({ AUTHINFO, APINAME, APIPARAM: '[{}]' })[1].ERRINFO).toBe(`服务器没有此功能：${APINAME}`)
})

// The first object in CON gives the members themselves, the first in BDO goes under its own name.
// Anything else, such as a text or a list that isn't packed as JSON, adds nothing.
test.each([
  [
    { CON: '[{"ID":"1"}]', BDO: '[{"ID":"2"}]' },
    { ID: '1', BDO: { ID: '2' } },
  ],
  ['text', {}],
  [{ CON: '["text"]' }, {}],
  [{ CON: ['text'] }, {}],
  [{ BDO: 'text' }, {}],
  [{ BDO: '["text"]' }, {}],
])('a request with %j has the members %j: a text has none, or a long one would have a million', (sent, members) =>
  expect(unpack(sent)).toEqual(members),
)

test('an error in a timer is logged and ends nothing', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  createApplication().after(0, () => JSON.parse('{'))
  // The timer runs later even with a delay of 0, so the check is repeated until the log has the
  // error.
  await vi.waitFor(() => expect(logged).toHaveBeenCalledWith(expect.any(SyntaxError)))
  logged.mockRestore()
})

test('a stopped account stays out, and a new password ends the logins elsewhere', () => {
  const app = createApplication()
  const passwordText = (user: string, password: string) => Buffer.from(`${user}@&${password}`).toString('base64')
  const login = (USERID: string, CLIENTID: string) =>
    app.answer({
      APINAME: 'SYS_USERLOGIN',
      APIPARAM: JSON.stringify([{ USERID, CLIENTID, PASSWORD: passwordText(USERID, app.demoPassword) }]),
    })
  expect(login('NIUB', 'a')[1].ERRINFO).toBe('当前用户已停用！')

  // Two devices log in to one account, and both tokens hold until the password changes.
  const [mine, stolen] = ['mine', 'stolen'].map((device) => login('SALES', device)[1])
  const members = { USERID: 'SALES', OLDPASSWORD: passwordText('SALES', app.demoPassword), NEWPASSWORD: passwordText('SALES', 'new') }
  const APIPARAM = JSON.stringify([members])
  // Signed with the key from this device's login, over the very text that is sent as APIPARAM.
  const MACID = md5([mine.MACKEY, 'SALES', 'SYS_CHANGEUSERPWD', APIPARAM].join('&'))
  const AUTHINFO = JSON.stringify([{ USERID: 'SALES', CLIENTID: 'mine', TOKENID: mine.USERTOKENID, MACID }])
  expect(app.answer({ AUTHINFO, APINAME: 'SYS_CHANGEUSERPWD', APIPARAM })[0].RESULT).toBe('Y')
  // The login that made the change goes on; the other one's token is gone.
  expect([mine, stolen].map(({ USERTOKENID }) => app.sessions.has(USERTOKENID))).toEqual([true, false])
})
