/*
 * Drives the editor and the view of payment requests through a test client and compares the
 * fields, the messages and the requests sent. The tests start with logIn, which returns the app
 * with its tables; rows changed there before a page is opened are what that page then loads. Most
 * then pick or type in the editor, save, and read the sent BDO back. Where a look-up has to fail,
 * answer replaces the reply of one operation, and must be called before the pick that asks for it.
 */
import { expect, test } from 'vitest'
import { answer, choose, logIn, pick, pickDate, refused, sentTo, toasts, top, visit } from '@/testing/client'

const folder = 'html/DC/DC_GCFYSQ'
const newRequest = () => visit(`${folder}/gcfysqedit`, { TYPE: 'ADD' })

test.each([
  ['HSFKJE=100 FKJE=90.1', '90.1', '9.9'],
  ['HSFKJE=100 FKJE=90.1 SFJE=10', '90', '10'],
  ['HSFKJE=100 SFJE=10 HSFKJE=120', '120', ''],
  ['HSFKJE=100 SFJE=10 SFJE=', '', ''],
  ['FKJE=90', '90', ''],
])('typing %s gives the net "%s" and the tax "%s"', async (typed, net, tax) => {
  logIn()
  const editor = await newRequest()
  for (const [name, text] of typed.split(' ').map((step) => step.split('='))) await editor.type(name, text)
  expect([editor.value('FKJE'), editor.value('SFJE')]).toEqual([net, tax])
})

test('a request is checked in order, takes customer and bank from its choices, and shows its tax without noise', async () => {
  const app = logIn()
  const editor = await newRequest()
  // Pairs the caption a save complains about with the action that fills it in. The order is that
  // of the editor's checks, so moving an entry breaks the loop below.
  const steps: [string, () => Promise<unknown>][] = [
    ['销售单号', () => pick(editor, 'SOID', { ID: 'XS260010' })],
    ['付款类型', () => editor.type('SFLX', 'G02')],
    ['结算对象', () => editor.type('JSDXLX', 'G').then(() => pick(editor, 'GYSID', { ID: 'G011', MSG: '远通物流' }))],
    ['含税金额', () => editor.type('HSFKJE', '1100').then(() => editor.type('FKJE', '1090.1'))],
    ['付款事由', () => editor.type('ZY', '吊装')],
  ]
  for (const [missing, fill] of steps) {
    await editor.tap('保存')
    // Exactly one message is expected in every round, so toasts() must hand out only those that
    // came since it was last called.
    expect(toasts()).toEqual([`${missing}不允许为空！`])
    await fill()
  }
  await editor.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  // The customer was never picked and comes with the order. The payee's name is longer than the
  // one in the choice, so it comes from the supplier's record, as does the bank.
  expect(sentTo('DC_GCFYSQ_SAVE')).toMatchObject([
    { TYPE: 'ADD', BDO: { YWXH: '', KHID: 'KH10014', JKDW: '上海远通物流有限公司', GYSID: 'G011', FKYH: '浦发银行上海分行', JG: 'Y' } },
  ])

  // The view is opened by its workflow alone, so the number that the deletion sends must come from
  // the loaded request.
  const [{ SFXJ_WFINST: WFINST, SFXJ_YWXH: YWXH }] = app.table('SFXJ')
  const view = await visit(`${folder}/gcfysqview`, { WFID: 'DC_GCFYSQ', WFINST })
  // 元 has to follow the 9.9 at once, so leftover digits from 1100 - 1090.1 would fail the match.
  expect(view.text).toMatch(/1,090\.1元\s*税额\s*9\.9元/)
  await view.run('删除')
  await choose('删除')
  expect(sentTo('DC_GCFYSQ_DEL')).toEqual([{ WFINST, BDO: { KJDWID: '01', FGH: '1', YWXH, MXXH: '1', SF: 'F' } }])
})

test('an edit keeps "竣工" whatever new requests start with; maintenance needs no order, and another party no id', async () => {
  // With this parameter at N the box starts unticked in a new request, while the stored one must
  // still send JG as Y below.
  logIn().parameters.OQ00000393 = 'N'
  expect(((await newRequest()).find('[data-field=JG] input') as HTMLInputElement).checked).toBe(false)
  await (await visit(`${folder}/gcfysqview`, { YWXH: 'GF260019' })).run('编辑')
  const editor = await top()
  await editor.type('TYPE', 'W')
  await editor.type('JSDXLX', 'Q')
  await editor.type('JKDW', ' 老周 ')
  await editor.tap('保存')
  // For type W the missing order is passed over, and the customer is the first thing found
  // lacking.
  expect(toasts()).toEqual(['客户不允许为空！'])
  await pick(editor, 'KHID', { KHID: 'KH10002', KHMC: '李丽' })
  await editor.tap('保存')
  expect(sentTo('DC_GCFYSQ_SAVE')[0].BDO).toMatchObject({ YWXH: 'GF260019', SOID: '', JKDW: '老周', GYSID: '', JG: 'Y', SFLX: 'G04' })
  expect((await top()).text).toContain('老周')
})

test('a stored request without a payment date gets one', async () => {
  logIn().find('SFXJ', 'SFXJ_YWXH', 'GF260019')!.SFXJ_YWRQ = null
  await (await visit(`${folder}/gcfysqview`, { YWXH: 'GF260019' })).run('编辑')
  const editor = await top()
  await pickDate(editor, 'YWRQ', '2026-12-01')
  await editor.tap('保存')
  expect([toasts(), sentTo('DC_GCFYSQ_SAVE')[0]?.BDO.YWRQ]).toEqual([['保存成功！'], '2026-12-01'])
})

// G05 is a payment type of the first company only, so it must leave both the field and its
// options. A refused look-up leaves just the blank option, not the types of the company before.
test("another company brings its own payment types in place of the former's", async () => {
  logIn()
  const editor = await newRequest()
  await editor.type('SFLX', 'G05')
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  expect(editor.value('SFLX')).toBe('')
  expect(editor.text).not.toContain('物业管理费')
  answer('DC_GCFYSQFKLX_RUN', refused('没有更多数据！'))
  await pick(editor, 'KJDWID', { ID: '03', MSG: '苏州暖通' })
  expect(editor.texts('[data-field=SFLX] option')).toEqual([''])
})

test("nobody is paid to another payee's account", async () => {
  logIn()
  const editor = await newRequest()
  const account = () => ['GYSID', 'FKYH', 'YKEZH'].map((name) => editor.value(name))
  await editor.type('JSDXLX', 'G')
  await pick(editor, 'GYSID', { ID: 'G011', MSG: '远通物流' })
  const supplier = account()
  // Without an account to begin with, the comparison after the refused look-up would prove little.
  expect(supplier[2]).not.toBe('')
  // When the new payee's record is refused, the whole choice is dropped: name, bank and account
  // all stay those of the former one.
  answer('SYS_DOOPENDATA', refused('系统繁忙'))
  await pick(editor, 'GYSID', { ID: 'G012', MSG: '别家' })
  expect(account()).toEqual(supplier)
  // Now no answer comes at all. The payee is the same one as before, so the account typed by hand
  // is kept.
  answer('SYS_DOOPENDATA', () => undefined)
  await editor.type('YKEZH', '6222')
  await pick(editor, 'GYSID', { ID: 'G011', MSG: '远通物流' })
  expect(editor.value('YKEZH'), 'entered before he is chosen again').toBe('6222')
  await editor.type('JSDXLX', 'R')
  await pick(editor, 'GYSID', { ID: 'CHENG', MSG: '陈刚' })
  expect(account()).toEqual(['陈刚', '', ''])
})

test('an order stays when its customer is chosen again, and goes with him', async () => {
  const customers = logIn().table('KH')
  const editor = await newRequest()
  await pick(editor, 'SOID', { ID: 'XS260010' })
  // The first customer is the one the order belongs to, so the order stays. The second is another,
  // and the order field falls back to its prompt.
  for (const [id, order] of [
    ['KH10014', 'XS260010'],
    ['KH10001', '请选择'],
  ]) {
    const { KH_KHID: KHID, KH_MC: KHMC } = customers.find(({ KH_KHID }) => KH_KHID === id)!
    await pick(editor, 'KHID', { ID: KHID, MSG: KHMC, KHID, KHMC })
    expect([editor.value('KHID'), editor.value('SOID')]).toEqual([KHMC, order])
  }
})

test('an account typed for a payee who has none stays when he is chosen again, and goes with him', async () => {
  const suppliers = logIn().table('GYS')
  // Both an empty text and null occur as a missing bank detail, and neither may wipe what was
  // typed.
  for (const supplier of suppliers) Object.assign(supplier, { GYS_YH: '', GYS_YHZH: null })
  const editor = await newRequest()
  await editor.type('JSDXLX', 'G')
  const accounts: string[] = []
  // The first supplier is picked twice, then the second. The account is noted after each pick and
  // before the typing, so the 6222 typed in the first round shows up in the second and is gone in
  // the third.
  for (const { GYS_GYSID: ID } of [suppliers[0], suppliers[0], suppliers[1]]) {
    await pick(editor, 'GYSID', { ID })
    accounts.push(editor.value('YKEZH'))
    await editor.type('YKEZH', '6222')
  }
  expect(accounts).toEqual(['', '6222', ''])
})

test('a customer is not mistaken for one of another company who has the same number', async () => {
  // Two customers now share the number KH10002 and differ only by company. The second pick below
  // must count as a change of payee, or the account 6228-02 would stay with the wrong one.
  logIn().addRows('KH', [{ KH_KHID: 'KH10002', KH_KJDWID: '02', KH_MC: '吴江酒店', KH_YH: '农业银行', KH_YHZH: '6228-02' }])
  const editor = await newRequest()
  const account = () => ['GYSID', 'FKYH', 'YKEZH'].map((name) => editor.value(name))
  await editor.type('JSDXLX', 'K')
  await pick(editor, 'GYSID', { KHID: 'KH10002', KJDWID: '02', KHMC: '吴江酒店', LX: 'B' })
  expect(account()).toEqual(['吴江酒店', '农业银行', '6228-02'])
  await pick(editor, 'GYSID', { KHID: 'KH10002', KJDWID: '01', KHMC: '李丽', LX: 'B' })
  expect(account()).toEqual(['李丽', '', ''])
})

test('another name typed for a payee takes the number of the former one off', async () => {
  // Gives the stored request a payee number, so that there is something to lose when the name is
  // typed over.
  Object.assign(logIn().find('SFXJ', 'SFXJ_YWXH', 'GF260019')!, { SFXJ_JSDXLX: 'Q', SFXJ_GYSID: 'W7', SFXJ_JKDW: '老周' })
  await (await visit(`${folder}/gcfysqview`, { YWXH: 'GF260019' })).run('编辑')
  const editor = await top()
  await editor.type('JKDW', '小李')
  await editor.tap('保存')
  expect(sentTo('DC_GCFYSQ_SAVE')[0].BDO).toMatchObject({ JKDW: '小李', GYSID: '' })
})

test('the server takes no payment type of another company', async () => {
  const app = logIn('MANAGER')
  // The operation is run directly with a caller made by hand, because the editor clears such a
  // type when the company changes. The other members are filled in so that the payment type is
  // what gets refused.
  const caller = { user: app.find('USERS', 'USRID', 'MANAGER')!, clientId: '', files: [] }
  const BDO = { KJDWID: '02', TYPE: 'W', KHID: 'KH10002', SFLX: 'G05', JKDW: '老周', HSFKJE: '1', FKJE: '1' }
  expect(() => app.run('DC_GCFYSQ_SAVE', { TYPE: 'ADD', BDO }, caller)).toThrow('付款类型不存在！')
})

test.each([
  ['GCFYSQ', 'html/DC/DC_GCFYSQNEW/gcfysqnewview', /供应商.*1635\.00\s*税额\s*135\.00/],
  ['GCFYSF', 'html/DC/DC_GCFYSF/gcfysfview', /吊装搬运费.*室外机吊装上楼/],
])('%s opens from its task alone', async (table, path, line) => {
  // Only the workflow and its instance are handed over, without the record's number, so the page
  // has to find its record by them.
  const [row] = logIn('MANAGER').table(table)
  const view = await visit(path, { WFID: row[`${table}_OFID`], WFINST: row[`${table}_OFINST`] })
  await view.tap('付款明细')
  expect(view.text).toMatch(line)
  expect(view.window.workflow.value?.workflow).toBe(row[`${table}_OFID`])
})
