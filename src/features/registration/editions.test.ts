/*
 * Drives the pages of the editions CC_KHBBQVR and CC_KHBBPRUL through a simulated client, from the
 * list or the view to the editor and its save, and checks what is posted, stored, shown and
 * refused. Each test logs in first, and some then set parameters or stored records through what
 * `logIn` returns. `answer` prepares the reply to an operation, and `sentTo` gives what was posted
 * to it.
 */
import { expect, test } from 'vitest'
import { addIn, answer, answered, childOf, choose, logIn, pick, refused, sentTo, toasts, top, visit, type Visit } from '@/testing/client'

/**
 * The given values come last and so can replace the common ones. TEL may hold two numbers because
 * its check allows commas, while TEL1 takes digits only. Nothing is saved yet: the tests still
 * have to pick a community.
 */
async function adding(edition: string, values: Record<string, string>) {
  const { editor } = await addIn(`html/CC/${edition}/khbblist`)
  await editor.fill({ MC: '温如玉', TEL: '137,138', BZ: '周末联系', ...values })
  await pick(editor, 'XXLY', { ID: '01', MSG: '门店自然到访' })
  return editor
}
/**
 * Drops everything up to 附件, the last entry that `useEditionView` gives to both editions, so that
 * only the edition's own entries remain.
 */
async function stateEntries(view: Visit) {
  const captions = await view.entries()
  return captions.slice(captions.indexOf('附件') + 1)
}

// The community brings its region along, so 闵行区 is in the form even though the first save is
// refused. MOBILE joins TEL `137,138` and TEL1 `021` with a comma. The later edit changes only the
// name, so `made` sends the address back as it is stored.
test('QVR: a self-built house is saved with its free address and remark, logged in, and keeps both through an edit', async () => {
  const app = logIn('BOSS')
  const editor = await adding('CC_KHBBQVR', { NO: '5', TEL1: '021' })
  await pick(editor, 'XQ', { ID: 'XQ09', MSG: '联星村自建房', jsonobj: [{}, { ID: 'XQ09', ZJFBZ: 'Y', KHDQ: '3103' }] })
  await editor.tap('保存')
  expect([toasts(), editor.value('DQ')]).toEqual([['地址不允许为空！'], '闵行区'])
  await editor.type('free', '联星村3组18号')
  await editor.tap('保存')
  await choose('是')
  expect(sentTo('CC_KHBBQVR_SAVE')[0].BDO).toMatchObject({ FL: '010', MOBILE: '137,138,021', DZ: '联星村3组18号', BZ: '周末联系' })

  await childOf(await top()).tap('温如玉')
  const again = await (await top()).run('编辑')
  expect(again.value('free')).toBe('联星村3组18号')
  await again.type('MC', '温如月')
  await again.tap('保存')
  expect(app.find('KH', 'KH_MC', '温如月')).toMatchObject({ KH_DLZT: 'Y', KH_DZ: '联星村3组18号', KH_BZ: '周末联系' })
})

test('QVR: the menu follows the flags and the states, and refusals post nothing', async () => {
  const app = logIn('BOSS')
  const view = await visit('html/CC/CC_KHBBQVR/khbbview', { KHID: 'KH10004' })
  expect(await stateEntries(view)).toEqual(['取消登录', '驳回', '审核'])
  await view.run('审核')
  expect(await stateEntries(view)).toEqual(['取消登录', '驳回', '取消审核'])
  await view.run('取消登录')
  expect([toasts(), sentTo('CC_KHBBQVR_DL')]).toEqual([['已审核，不允许取消登录!'], []])

  app.parameters['OQ00000708@ZJL'] = 'YY'
  app.find('KH', 'KH_KHID', 'KH10003')!.U_KH_GDZT = '失败'
  const dead = await visit('html/CC/CC_KHBBQVR/khbbview', { KHID: 'KH10003' })
  expect(await stateEntries(dead)).toEqual(['登录'])
  await dead.run('登录')
  expect(toasts()).toEqual(['客户已死单，不允许登录！'])
})

// The empty unit tells the two addresses apart: the doors 5, nothing and 302 become `5-302` in the
// head but `5--302` in the address row, which keeps both dashes. The brand registration starts
// with the row's form.
test('PRUL: parameters shape the address, and the list leads on to the brand registration, once', async () => {
  Object.assign(logIn('BOSS').parameters, { OQ00000541: 'Y', OQ00000792: '2' })
  const editor = await adding('CC_KHBBPRUL', { NO: '005栋', ROOM: '302' })
  await pick(editor, 'XQ', { ID: 'XQ01', MSG: '翠湖天地', KHDQ: '3101' })
  await editor.tap('保存')
  const [{ BDO, U_KHDZ }] = sentTo('CC_KHBBPRUL_SAVE')
  expect([BDO.DZ, JSON.parse(U_KHDZ)[0].DZ]).toEqual(['上海市,徐汇区翠湖天地5-302', '上海市,徐汇区翠湖天地5--302'])
  await choose('是')
  const brand = await top()
  expect(brand.value('DZ')).toBe('上海市,徐汇区翠湖天地5--302')
  await pick(brand, 'PPID', { ID: 'HN', MSG: '恒暖' })
  await brand.tap('保存')
  expect((await top()).text).toContain('品牌登录状态未审核')
})

// The record changes behind the open view, so the entries pass only if they read the customer
// again before they open a page.
test('a brand counts for whoever is the adviser by now, and so does the next assignment', async () => {
  const app = logIn('BOSS')
  const view = await visit('html/CC/CC_KHBBPRUL/khbbview', { KHID: 'KH11001' })
  const stored = app.find('KH', 'KH_KHID', 'KH11001')!
  Object.assign(stored, { KH_TXYID: 'BOSS', KH_TXY: '王建国' })
  const brand = await view.run('品牌登陆')
  expect(brand.window.extras).toMatchObject({ TXYID: 'BOSS', TXY: '王建国' })
  await brand.back()
  Object.assign(stored, { KH_TXYID: 'CAILI', KH_TXY: '蔡丽', KH_CJRID: 'BOSS' })
  expect((await view.run('分配')).window.extras.KH[1].KH_TXYID).toBe('CAILI')
})

// Only the remark changes, so `judged` drops the checks of the address, and DQ goes back as the
// stored 3101.
test('PRUL: neither a failed region look-up nor a locked empty unit stops an edit', async () => {
  Object.assign(logIn('BOSS').parameters, { OQ00000505: 'Y', OQ00000792: '3' })
  answer('DLG_WZKHDQ_RUN', refused('忙'))
  const view = await visit('html/CC/CC_KHBBPRUL/khbbview', { KHID: 'KH11001' })
  const editor = await view.run('编辑')
  await editor.type('BZ', '改过了')
  await editor.tap('保存')
  expect(sentTo('CC_KHBBPRUL_SAVE')[0].BDO.DQ).toBe('3101')
  expect(view.text).toContain('改过了')
})

/**
 * Without KH_MOBILE and KH_DQ, `made` finds no stored column for them and sends what the fields
 * hold, or undefined when they are empty.
 */
const head = {
  KH_KHID: 'K1',
  KH_MC: '温先生',
  KH_DZ: '浦明路99弄2号202室',
  KH_TXYID: 'SALES',
  U_KH_BMID: '100101',
  KH_XXLY: '01',
  KH_FL: '010',
}
/**
 * An address kept as one text: with no community, building or room, the parts could not rebuild
 * it, so the expected DZ must come from a stored column.
 */
const typedAddress = {
  U_KHDZ_QY: '3104',
  KHDQ_DQMC: '浦东新区',
  U_XQWH_MC: '',
  U_KHDZ_DZ: '浦明路99弄2号202室',
  U_KHDZ_NO: '',
  U_KHDZ_ROOM: '',
}
const phones = { U_KHDH_TEL: '137', U_KHDH_TEL1: '138' }
// In the last case 139 stands only in KH_MOBILE; joining the two phone fields would give `137,138`
// and lose it.
test.each([
  ['CC_KHBBQVR', { ...head, KH_DLZT: 'Y' }, typedAddress, phones, { MOBILE: '137,138', DQ: '3104' }],
  ['CC_KHBBQVR', { ...head, KH_DLZT: 'Y' }, undefined, undefined, { MOBILE: undefined, DQ: undefined }],
  ['CC_KHBBPRUL', { ...head, KH_MOBILE: '137,138,139' }, typedAddress, phones, { MOBILE: '137,138,139', DQ: '3104' }],
])('%s: an unchanged save leaves address and phones as they are stored, and gives no layout', async (edition, KH, KHDZ, KHDH, sent) => {
  logIn('BOSS')
  answer(`${edition}_SAVE`, answered({ KHID: 'K1' }))
  const lists = { KH: answered(KH), KHDZ: KHDZ ? answered(KHDZ) : [], KHDH: KHDH ? answered(KHDH) : [] }
  const editor = await visit(`html/CC/${edition}/khbbedit`, { TYPE: 'EDIT', KH: answered(lists) })
  await editor.tap('保存')
  const [{ BDO, U_KHDZ }] = sentTo(`${edition}_SAVE`)
  expect([BDO.DZ, BDO.MOBILE, BDO.DQ]).toEqual([head.KH_DZ, sent.MOBILE, sent.DQ])
  expect(JSON.parse(U_KHDZ)).toMatchObject([{ DZ: head.KH_DZ, HX: '', MJ: '' }])
})
