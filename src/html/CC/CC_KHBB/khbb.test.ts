/*
 * Drives customer registration from entry to follow-up, with users of differing roles: closers,
 * expanders, administrators and customer service. A registration goes from the editor through a
 * check for an address already held to the save, and the tests interrupt that path with refusals,
 * lost answers and late parameters. Expectations look at what was sent, at the simulated server's
 * rows and at the page left on top. Rows returned by `find` and `table` are the server's live
 * ones, so a change made to them counts from the next request on.
 */
import { expect, test } from 'vitest'
import { ask, askReply, con, pack } from '@/logic/ask'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  late,
  logIn,
  openPaths,
  pick,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

const folder = 'html/CC/CC_KHBB'
const isLocked = (page: Visit, name: string) => page.find(`[data-field=${name}]`).classList.contains('locked')
/**
 * Opens the editor from the list and fills it with everything but a save. House and room are left
 * to the caller, as they decide whether the address is already held by another customer.
 */
async function entering(NO: string, ROOM: string, community = { ID: 'XQ08', MSG: '东方曼哈顿', KHDQ: '3101' }) {
  const { editor } = await addIn(`${folder}/khbblist`)
  await editor.fill({ MC: '许安然', MOBILE: '13700001111', NO, ROOM, FWLX: 'P', PDLX: '03' })
  await pick(editor, 'XQ', community)
  await pick(editor, 'XXLY', { ID: '01', MSG: '门店自然到访' })
  return editor
}
/**
 * Returns the view together with whatever lies on top after the menu entry was run, which is the
 * opened page if the entry was allowed.
 */
async function fromView(KHID: string, entry: string) {
  const view = await visit(`${folder}/khbbview`, { KHID })
  await view.run(entry)
  return [view, await top()]
}

test('a closer registers for himself; bad input stops at its message, and the list shows the new row', async () => {
  // A server may send any code as a number.
  for (const type of logIn('SALES').table('PDLX')) type.PDLX_PDFS = Number(type.PDLX_PDFS)
  const editor = await entering('60', '901')
  expect(editor.find('[data-field=PDLX]').textContent).not.toContain('轮单')
  // Each field is corrected before the next one is spoiled, so that one message shows at a time.
  // The good values still need tidying: the mobile number has invisible direction marks, a country
  // code and blanks, and 060 must end up as 60 in the address.
  for (const [name, bad, good, message] of [
    ['MOBILE', '1370000111', '\u202d+86 137 0000 1111\u202c', '手机号只能为11位全数字！'],
    ['TEL', '021-1', '0211', '手机号(二)只能为全数字！'],
    ['NO', '12A', '060', '幢只能为全英文或者全数字！'],
  ]) {
    await editor.type(name, bad)
    await editor.tap('保存')
    expect(toasts()).toEqual([message])
    await editor.type(name, good)
  }
  // The first click is not awaited, so the second tap comes while the save is running. Just one
  // request may result.
  editor.button('保存').click()
  await editor.tap('保存')
  const [sent, ...more] = sentTo('CC_KHBB_SAVE')
  expect(more).toEqual([])
  // Closer, branch, grade and department were not entered; the editor has to supply them.
  expect(sent.BDO).toMatchObject({ KHID: '', DZ: '上海市徐汇区东方曼哈顿60栋901号', TXY: '张伟', FBID: '01', KHDJ: 'B', BMID: '100101' })
  expect(sentTo('CC_VFZDXX_SAVE')).toEqual([])
  expect(childOf(await top()).text).toContain('许安然')
})

test('a refused take-over can be tried again, and a corrected address is still a new registration', async () => {
  const app = logIn('SALES')
  // This home already belongs to KH11004, so saving brings up the question of a take-over.
  const editor = await entering('45', '601')
  answer('CC_KHBB_SAVE', refused('忙'))
  // The first round tries the take-over and is refused. The second save must ask the same question
  // again, and giving up there sends nothing.
  for (const button of ['设置为A类,跟进拓展[方杰]', '放弃报备']) {
    await editor.tap('保存')
    await choose(button)
  }
  // A take-over edits the existing customer: its number and name are sent, not the name just
  // typed, and the user becomes its closer.
  expect(sentTo('CC_KHBB_SAVE')).toMatchObject([
    { TYPE: 'EDIT', BDO: { KHID: 'KH11004', MC: '姚佩兰', TXYID: 'SALES', VFZDXXID: '000001' } },
  ])
  expect(app.table('VFZDXX')[1]).toMatchObject({ VFZDXX_KHMC: '姚佩兰', VFZDXX_ZDKHMC: '许安然', VFZDXX_ZDTZRY: '张伟' })
  await editor.type('ROOM', '602')
  await editor.tap('保存')
  // No trace of the attempted take-over may remain. With KH11004 still in place, this save would
  // overwrite that customer.
  expect(sentTo('CC_KHBB_SAVE')[1]).toMatchObject({ TYPE: 'ADD', BDO: { KHID: '', MC: '许安然' } })
})

test('a save whose answer was lost is asked about before it could be taken for a clash with itself', async () => {
  logIn('SALES')
  const editor = await entering('77', '901')
  // A rejected promise is no refusal: the page can't know whether the server has saved.
  const lost = () => Promise.reject(new Error('lost'))
  answer('CC_KHBB_SAVE', lost)
  await editor.tap('保存')
  answer('CC_KHBB_SAVE', () => undefined)
  answer('CC_KHBB_ZDPD', lost)
  await editor.tap('保存')
  // Still the one check from the first save. A second check now could find the customer's own row
  // and report it as a clash, so the question has to come first.
  expect(sentTo('CC_KHBB_ZDPD')).toHaveLength(1)
  await choose('再次提交')
  // Nothing has been sent again yet, so the question still stands.
  answer('CC_KHBB_ZDPD', () => undefined)
  await editor.tap('保存')
  await choose('再次提交')
  // Two saves in all, the lost one and the final one; the attempt in between broke off at the
  // clash check. The editor has closed.
  expect([openPaths(), sentTo('CC_KHBB_SAVE').length]).toEqual([[`${folder}/khbblist`], 2])
})

test('an expander: branch first, pickers that the server understands, grades that couple and uncouple, and rotation', async () => {
  const app = logIn('MANAGER')
  const editor = await entering('61', '101')
  await editor.tapOn('[data-field=TXYID] button')
  expect(toasts()).toEqual(['分部不允许为空!'])
  app.find('XSYXX', 'XSYXX_XSYID', 'MANAGER')!.XSYXX_PTCJ = 'CAILI'
  await editor.fill({ FBID: '01', PDLX: '01', FWLX: 'D' })
  await editor.tapOn('[data-field=TXYID] button')
  const closers = await top()
  expect(['张伟', '蔡丽', '方杰'].filter((name) => closers.text.includes(name))).toEqual(['张伟'])
  closers.window.close()

  // This referrer is chosen under the former source. The next source demands a customer, so he
  // must be dropped, which the save below proves by missing a referrer.
  await pick(editor, 'TDR', { ID: 'HY0005', MSG: '贺敏之' })
  // The rows in jsonobj follow a leading entry, as in a server reply. The editor finds the flags
  // of the chosen source there by its ID.
  await pick(editor, 'XXLY', { ID: '02', MSG: '老客户介绍', jsonobj: [{}, { ID: '02', KHBZ: 'Y', ZDTDR: 'Y' }] })
  // Grade D for the expander forces D on the closing grade as well. Raising it to A releases the
  // pair, and the stored closing grade is B again.
  await editor.fill({ PDLX: '02', TZKHDJ: 'D' })
  expect([editor.value('KHDJ'), isLocked(editor, 'TXYID')]).toEqual(['D', true])
  await editor.type('TZKHDJ', 'A')
  await editor.tap('保存')
  expect(toasts()).toEqual(['推单人不允许为空！'])
  await editor.tapOn('[data-field=TDR] button')
  const customers = await top()
  expect(['蒋文轩', '宋雅琴'].filter((name) => customers.text.includes(name))).toEqual(['蒋文轩'])
  // Closes the picker with a result, as choosing a row in it would.
  customers.window.answer({ type: 'KH', KHID: 'KH11001', KHDZ: '翠湖天地' })
  await top()
  await editor.tap('保存')
  expect(app.find('KH', 'KH_MC', '许安然')).toMatchObject({ KH_TZKHDJ: 'A', KH_KHDJ: 'B', KH_TDR: 'KH11001', KH_TXYID: 'CAILI' })
})

test('until its parameters come the editor keeps its rules; an edit keeps company and addresses, and skips locked checks', async () => {
  const app = logIn('HUANGL')
  // Values an edit must put up with: the empty house type may not stop the save, and branch 09 has
  // to be sent back unchanged.
  const stored = Object.assign(app.find('KH', 'KH_KHID', 'KH10001')!, { KH_FWLX: '', KH_FBID: '09' })
  // Copied before the edit, because `stored` is the live row that the save writes to.
  const { KH_DZ } = stored
  answer('PUB_ROLECSBYID', refused('忙'))
  const [view, editor] = await fromView('KH10001', '编辑')
  // Without parameters the stricter rules hold: these fields are closed, while the name stays
  // open.
  expect(['PDLX', 'KHDJ', 'NO', 'MC'].map((name) => isLocked(editor, name))).toEqual([true, true, true, false])
  await editor.type('TEL2', '0215555')
  // The editor can now get its parameters, and the save goes through.
  answer('PUB_ROLECSBYID', () => undefined)
  await editor.tap('保存')
  expect(sentTo('CC_KHBB_SAVE')[0].BDO).toMatchObject({ KJDWID: '01', FBID: '09' })
  expect(view.text).toContain('0215555')
  expect([stored.KH_DZ, app.table('U_KHDZ').filter((row) => row.U_KHDZ_KHID === 'KH10001').length]).toEqual([KH_DZ, 2])
})

// Leading zeros and separators go, letters stay: 00/1a-2 becomes 1a2, and a lone 0 becomes empty.
test.each([
  ['ROOM', '0', ''],
  ['ROOM', '12-', '12'],
  ['ROOM', '00/1a-2', '1a2'],
  ['NO', '/', ''],
])('%s keeps of %j only %j', async (name, text, kept) => {
  logIn('SALES')
  const editor = await visit(`${folder}/khbbedit`)
  await editor.type(name, text)
  // The tidying waits for the change event, so it is raised by hand.
  editor.find(`[data-field=${name}] input`).dispatchEvent(new Event('change', { bubbles: true }))
  await settle()
  expect(editor.value(name)).toBe(kept)
})

test('an edit keeps the text of an address that has no parts', async () => {
  const app = logIn('SALES')
  const addresses = app.table('U_KHDZ')
  // Takes the customer's address row away, leaving the text in the customer row as the only form
  // of the address.
  addresses.splice(addresses.indexOf(app.find('U_KHDZ', 'U_KHDZ_KHID', 'KH11001')!), 1)
  const stored = Object.assign(app.find('KH', 'KH_KHID', 'KH11001')!, { KH_DZ: '联星村3组18号' })
  const [, editor] = await fromView('KH11001', '编辑')
  await editor.tap('保存')
  expect([sentTo('CC_KHBB_SAVE')[0].BDO.DZ, stored.KH_DZ]).toEqual(['联星村3组18号', '联星村3组18号'])
})

/**
 * Parts that contradict the address text used below. An edit that composed the address anew would
 * send 翠湖天地 in place of 联星村.
 */
const typedHome = {
  U_KHDZ_QY: '3101',
  KHDQ_DQMC: '徐汇区',
  U_KHDZ_XQ: 'XQ01',
  U_XQWH_MC: '翠湖天地',
  U_KHDZ_NO: '3',
  U_KHDZ_ROOM: '18',
  U_KHDZ_XH: '2',
}
// With an address row its own number 2 and district go back; without one, the address counts as
// number 1 and no district is sent.
test.each([
  ['a typed address', [typedHome], '2', '3101'],
  ['no address row', [], '1', undefined],
])('an unchanged edit of a customer with %s changes nothing about the home', async (_, rows, XH, DQ) => {
  logIn('SALES')
  answer('CC_KHBB_SAVE', answered())
  const KH_DZ = '联星村3组18号'
  const head = { RYSX: 'CJ', KH_KHID: 'K1', KH_MC: '温先生', KH_DZ, KH_MOBILE: '13700001111', KH_FL: '010', KH_XXLY: '01' }
  // Both customer and addresses are JSON texts inside the outer reply.
  const KHDZ = JSON.stringify(answered(...rows))
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH: answered({ KH: JSON.stringify(answered(head)), KHDZ }) })
  await editor.tap('保存')
  const [{ BDO, U_KHDZ }] = sentTo('CC_KHBB_SAVE')
  expect([BDO.DZ, BDO.DQ]).toEqual([KH_DZ, DQ])
  expect(JSON.parse(U_KHDZ)[0]).toMatchObject({ XH, DZ: KH_DZ, HX: '' })
})

test.each([
  ['MOBILE', '55556666', '手机号只能为11位全数字！'],
  ['TEL', '021-5555', '手机号(二)只能为全数字！'],
  ['KHDJ', 'D', '拓展等级为A、B时，成交等级不允许为D！'],
])('a stored %s %s stops an edit only once it is touched', async (name, value, message) => {
  logIn('BOSS')
  answer('CC_KHBB_SAVE', answered())
  const head = { RYSX: 'KF', KH_KHID: 'K1', KH_MC: '温先生', KH_TZKHDJ: 'B', [`KH_${name}`]: value }
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH: answered({ KH: JSON.stringify(answered(head)) }) })
  // Changing the remark alone must let the old value pass, although the same value would be
  // refused if entered now.
  await editor.type('BZ', '改过')
  await editor.tap('保存')
  expect(sentTo('CC_KHBB_SAVE')[0].BDO).toMatchObject({ [name]: value, BZ: '改过' })

  const again = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH: answered({ KH: JSON.stringify(answered(head)) }) })
  // The grade rule spans two fields, so changing the expander's grade from B to A counts as
  // touching it. For the numbers an added dash is enough.
  await again.fill(name === 'KHDJ' ? { TZKHDJ: 'A' } : { [name]: `${value}-` })
  await again.tap('保存')
  expect(toasts()).toEqual([message])
})

test('an administrator chooses among the departments of the registration’s own company', async () => {
  logIn('BOSS')
  const [, editor] = await fromView('KH10004', '编辑')
  // `pick` returns the picker, whose extras show the company it was opened with: 02, that of the
  // registration.
  for (const name of ['TZBMID', 'BMID']) expect((await pick(editor, name, { ID: '', MSG: '' })).extras.KJDWID).toBe('02')
})

test('a referrer stays until the source is of another kind, whatever the record tells about its source', async () => {
  logIn('SALES')
  const head = { RYSX: 'KF', KH_KHID: 'K1', KH_XXLY: '02', U_XXLY_MC: '老客户介绍', KH_TDR: 'K9', TDRMC: '翠湖天地' }
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH: answered({ KH: JSON.stringify(answered(head)) }) })
  // Sources 02 and 03 both call for a customer, so going from one to the other keeps the referrer.
  // Source 01 does not, and the field falls back to its placeholder.
  const jsonobj = answered({ ID: '01', KHBZ: 'N' }, { ID: '02', KHBZ: 'Y' }, { ID: '03', KHBZ: 'Y' })
  for (const [ID, referrer] of [
    ['02', '翠湖天地'],
    ['03', '翠湖天地'],
    ['01', '请选择'],
  ]) {
    await pick(editor, 'XXLY', { ID, MSG: ID, jsonobj })
    expect(editor.value('TDR')).toBe(referrer)
  }
})

test('a customer without an address who has referred another is shown by name', async () => {
  logIn('MANAGER')
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'ADD', jSONDEF: answered({ RYSX: 'TZ' }) })
  await pick(editor, 'XXLY', { ID: '02', MSG: '老客户介绍', jsonobj: [{}, { ID: '02', KHBZ: 'Y' }] })
  // The empty address leaves the name as the text to show.
  await pick(editor, 'TDR', { type: 'KH', KHID: 'KH11001', KHMC: '蒋文轩', KHDZ: '' })
  expect(editor.value('TDR')).toBe('蒋文轩')
})

test.each([
  ['MANAGER', 'FANGJ', false],
  ['BOSS', 'SALES', true],
])('the server holds %s to the rules for an old registration', async (user, closer, moves) => {
  const stored = logIn(user).find('KH', 'KH_KHID', 'KH11003')!
  // Asks the server directly, without the editor's own locks. WHSJOLD has to match the stored time
  // of change, or the save would be refused as outdated.
  await ask('CC_KHBB_SAVE', pack({ KHID: 'KH11003', MC: '魏先生', TXYID: 'SALES', WHSJOLD: stored.KH_WHSJ }, 'bdo'))
  await ask('CC_TZDZ_SAVE', pack({ KHID: 'KH11003', XH: '1', DZ: '新址' }, 'bdo'))
  // The name is saved for both users. Closer and address change for BOSS alone; for MANAGER they
  // stay without a message.
  expect([stored.KH_MC, stored.KH_TXYID, stored.KH_DZ === '新址']).toEqual(['魏先生', closer, moves])
})

test('an edit over somebody else’s newer one is refused', async () => {
  const app = logIn('SALES')
  const [, editor] = await fromView('KH11001', '编辑')
  // The editor opened with the earlier time, so the stored row now counts as changed by somebody
  // else.
  app.find('KH', 'KH_KHID', 'KH11001')!.KH_WHSJ = '2099-01-01 00:00:00'
  await editor.tap('保存')
  expect(toasts()).toEqual(['该客户已被他人修改，请返回刷新后重试！'])
})

test('an address moves unless it is held, and a follow-up carries the user’s side', async () => {
  logIn('MANAGER')
  const [view, page] = await fromView('KH11001', '调整地址')
  // These tidy to 47 and 2201, which together with the community is a home already held. The page
  // stops before any request.
  await page.fill({ NO: '047', ROOM: '0/2201-' })
  await page.tap('确定')
  expect([toasts(), sentTo('CC_TZDZ_SAVE')]).toEqual([['该客户的地址已报备过!'], []])
  // Refuses one district only, so that the field can be seen to keep its old district before
  // another is chosen.
  answer('DLG_WZKHDQ_RUN', ({ DQID }) => (DQID === '3103' ? refused('忙') : undefined))
  await pick(page, 'QY', { ID: '3103', MSG: '闵行区' })
  expect(page.value('QY')).toBe('上海市徐汇区')
  await pick(page, 'QY', { ID: '3102', MSG: '静安区' })
  // The community belonged to the former district and has left the address text.
  expect(page.value('DZ')).toBe('上海市静安区47栋2201号')
  await pick(page, 'XQ', { ID: 'XQ02', MSG: '静安府' })
  await page.tapOn('[data-field=XH] button')
  const addresses = await top()
  await addresses.tick(0)
  await addresses.tap('确认')
  await page.tap('确定')
  expect(view.text).toContain('上海市静安区平型关路1083弄静安府47栋2201号')

  await view.tap('跟踪')
  await view.tapOn('.line-bar button')
  const followUp = await top()
  await followUp.fill({ GZZT: '02', BZ: '已量房' })
  await followUp.tap('确定')
  // A new follow-up has no number yet, so XH is empty.
  expect(sentTo('SO_KHWH_UPTKHGZ')).toMatchObject([{ KHID: 'KH11001', TYPE: 'ADD', XSSX: 'T', XH: '' }])
  expect(view.text).toContain('已量房')
})

test('further conditions count from the next query; a void registration has no actions', async () => {
  logIn('BOSS')
  const list = childOf(await visit(`${folder}/khbblist`))
  await list.tap('查询')
  await list.tap('更多')
  const further = await top()
  await further.fill({ CJKHDJ: 'D', CJXZ: 'G' })
  await further.tap('确定')
  await list.type('ZFBZ', 'Y')
  await list.tapOn('.panel .main')
  // Just one registration meets the further conditions and the void flag together.
  expect(list.element.querySelectorAll('.card').length).toBe(1)
  await list.tap('邹启明')
  expect((await top()).text).not.toContain('操作')
})

test('an administrator can’t save an edit without a closer, whatever has emptied the row', async () => {
  logIn('BOSS')
  const reply = (await askReply('CC_KHBB_VIEW', con({ KHID: 'KH11001' })))!
  // The first entry of a reply is its head, so the data is in the second. KH is JSON text, hence
  // the replacement within the text.
  reply[1].KH = reply[1].KH.replace(/"RYSX":"\w*"/, '"RYSX":"TZ"')
  answer('CC_KHBB_SAVE', answered())
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH: reply })
  await editor.type('PDLX', '03')
  await pick(editor, 'BMID', { ID: '100101', MSG: '徐汇门店' })
  // A filled department must not hide the missing closer: the save stops with the message and
  // sends nothing.
  await editor.tap('保存')
  expect([toasts(), sentTo('CC_KHBB_SAVE')]).toEqual([['销售顾问不允许为空！'], []])
})

test('customer service closes its own registration, also when the branch is chosen after the type', async () => {
  logIn('CAILI')
  const { editor } = await addIn(`${folder}/khbblist`)
  // The closer depends on both type and branch, so he has to be filled in when the later of the
  // two arrives.
  await editor.fill({ PDLX: '03', FBID: '01' })
  expect([editor.value('TXYID'), editor.value('BMID')]).toEqual(['蔡丽', '静安门店'])
})

test('a closer brings a department; chosen again, the one that was chosen since stays', async () => {
  logIn('CAILI')
  const { editor } = await addIn(`${folder}/khbblist`)
  await editor.fill({ FBID: '01', PDLX: '01' })
  const closer = { type: 'XSYXX', ID: 'FANGJ', MSG: '方杰', BMID: '100103', BMMC: '闵行门店' }
  await pick(editor, 'TXYID', closer)
  expect(editor.value('BMID')).toBe('闵行门店')
  await pick(editor, 'BMID', { ID: '100101', MSG: '徐汇门店' })
  // The same closer again is no change, so his own department must not replace the one picked by
  // hand.
  await pick(editor, 'TXYID', closer)
  expect(editor.value('BMID')).toBe('徐汇门店')
})

test('a referral without an expander leaves the user in that row', async () => {
  // Switched off before the view opens, so the view and the editor it leads to both run under this
  // setting.
  logIn('MANAGER').parameters.OQ00000638 = 'N'
  const view = await visit('html/CC/CC_JTKH/jtkhview', { ID: 'TY260005' })
  const editor = await view.run('生成客户报备')
  expect([editor.value('TZRYID'), editor.value('MC')]).toEqual(['李敏', '夏若曦'])
})

test('another branch makes no administrator the closer of a stored registration', async () => {
  logIn('BOSS').find('KH', 'KH_KHID', 'KH11001')!.KH_PDLX = '03'
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH: await askReply('CC_KHBB_VIEW', con({ KHID: 'KH11001' })) })
  // A change of branch empties the closer. With type 03 a new registration would take the user,
  // but this one is stored.
  await editor.type('FBID', '02')
  expect(editor.value('TXYID')).toBe('请选择')
})

test('what a late parameter closes has its stored value again', async () => {
  logIn('HUANGL')
  const KH = await askReply('CC_KHBB_VIEW', con({ KHID: 'KH11001' }))
  // This reply is held back until `arrive` is called, so the edits below are made before the
  // parameters are known.
  const settings = late(answered({ OQ00000687: '1' }))
  answer('PUB_ROLECSBYID', settings)
  const editor = await visit(`${folder}/khbbedit`, { TYPE: 'EDIT', KH })
  const before = editor.value('XXLYSM')
  await editor.fill({ XXLYSM: '改过', MC: '新名', TZKHDJ: 'D' })
  await settings.arrive()
  // The late parameter closes XXLYSM, which drops the typed text for the stored one. The name
  // stays open and keeps its edit, and the two grades remain coupled at D.
  expect(['XXLYSM', 'MC', 'TZKHDJ', 'KHDJ'].map((name) => editor.value(name))).toEqual([before, '新名', 'D', 'D'])
})
