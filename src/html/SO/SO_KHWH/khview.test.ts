/*
 * Tests the customer view and the windows that open from it: further conditions, status,
 * follow-ups, address, brand registration and assignment. The view is opened with a customer and
 * list conditions, and its arrows walk the selection that the server returns with each customer.
 * Actions take their customer from what is on screen and refresh the view once they have written.
 * Many tests replace a single answer to imitate a busy server or a selection that changes
 * meanwhile. The address tests also open the adjustment page directly, in its different modes.
 */
import { expect, test } from 'vitest'
import type { Row } from '@/logic/values'
import { shownDialogs } from '@/platform/dialogs'
import { answer, answered, childOf, choose, logIn, pick, refused, sentTo, settle, toasts, top, visit, type Visit } from '@/testing/client'

const view = (KHID: string, extras: Row = {}) => visit('html/SO/SO_KHWH/khview-father', { KHID, KJDWID: '01', ...extras })
/**
 * Reads the customer number from the visible text, so it tells what the user sees and not what was
 * last requested.
 */
const shownId = (page: Visit) => /客户编码(KH\d+)/.exec(page.text)![1]
const [previous, next] = ['[aria-label=上一个客户]', '[aria-label=下一个客户]']

test('further conditions start with the usual states, count from the next load, and go on to the view', async () => {
  // The first parameter presets states by ID, the second lists the names on offer. Of the three
  // presets only 意向 counts: 失败 is not on offer, and 有效信息 is a name and no ID.
  Object.assign(logIn('BOSS').parameters, { OQ00000563: '意向,失败,有效信息', OQ00000572: '初步意向,有效信息,合同签约' })
  const rows = childOf(await visit('html/SO/SO_KHWH/khlist'))
  await rows.tap('查询')
  await rows.tap('更多')
  const further = await top()
  expect(further.value('CXKHZT')).toBe('初步意向')
  await further.type('CXPPZT', '')
  await further.type('CXGZZT', '无')
  await further.tap('确定')
  // Confirming the further conditions sends nothing yet; the one request is still that from
  // opening the list.
  expect(sentTo('SO_KHWH_RUN')).toMatchObject([{ KHZT: '', PPZT: 'ALL', PAGEINDEX: '1', PAGESIZE: '10' }])

  await rows.tap('更多')
  const again = await top()
  expect([again.value('CXPPZT'), again.value('CXGZZT')]).toEqual(['', '无'])
  const picker = await pick(again, 'CXKHZT', { ID: ['意向', '有效'], MSG: ['初步意向', '有效信息'] })
  // The names from the parameter are translated into IDs here, in the same order, for the picker.
  expect(picker.extras).toMatchObject({ sID: '意向,有效,成功', sMSG: '初步意向,有效信息,合同签约' })
  await again.tap('确定')
  await rows.tapOn('.panel .main')
  const cards = rows.element.querySelectorAll('.card')
  await rows.tapOn('.card')
  // The conditions that the list was loaded with go on to the view, so that its arrows walk the
  // same customers.
  expect(sentTo('SO_KHWH_VIEW')).toMatchObject([{ KHZT: '意向,有效', GZZT: '无', PPZT: '', KHXX: '' }])

  const page = await top()
  await page.tapOn(previous)
  expect(toasts()).toEqual(['已经是第一个了！！'])
  expect(cards.length).toBeGreaterThan(1)
  // Walks the cards and the view side by side; the step after the last card must find the end.
  for (const card of cards) {
    expect(card.textContent).toContain(page.find('.customer-head h2').textContent)
    await page.tapOn(next)
  }
  expect(toasts()).toEqual(['已经是最后一个了！！'])
})

test('actions write to the customer on the screen, also after a failed step and in another company', async () => {
  logIn()
  const page = await view('KH10005', { KHZT: '有效,意向', KHXX: 'KH1000' })
  answer('SO_KHWH_VIEW', refused('暂时无法读取'))
  await page.tapOn(next)
  const status = await page.run('客户状态')
  // The failed step leaves KH10005 on screen, so the action has to be aimed at it and not at the
  // customer that could not be read.
  expect([shownId(page), status.window.extras]).toEqual(['KH10005', { KHID: 'KH10005', KJDWID: '01' }])
  status.window.close()

  answer('SO_KHWH_VIEW', () => undefined)
  // The failed step still counts for the arrows: the next one goes past KH10006, and the previous
  // one then returns to it.
  await page.tapOn(next)
  await page.tapOn(previous)
  const another = await page.run('客户状态')
  // The company is that of the customer shown, although the view was opened with 01.
  expect([shownId(page), another.window.extras]).toEqual(['KH10006', { KHID: 'KH10006', KJDWID: '02' }])

  answer('SO_KHWH_VIEW', refused('暂时无法读取'))
  another.window.close()
  page.window.fire('refresh1', {})
  await settle()
  answer('SO_KHWH_VIEW', () => undefined)
  // After a refused refresh, loading again must ask for the customer last shown, not for the one
  // the page was opened with.
  await page.tap('重新加载')
  expect(shownId(page)).toBe('KH10006')
})

test('the arrows pass over nobody when a customer leaves the selection, and go on behind one that may not be read', async () => {
  logIn()
  let listed = 'KH1,KH2,KH3,KH4'
  answer('SO_KHWH_VIEW', ({ KHID }) => (KHID === 'KH3' ? refused('客户不存在！') : answered({ KH_KHID: KHID, KHID: listed })))
  const page = await view('KH1')
  // KH1 drops out of the selection while it is on screen, which moves the others up by one.
  listed = 'KH2,KH3,KH4'
  page.window.fire('refresh1', {})
  const met = []
  for (const arrow of [next, next, next, next, previous, previous]) {
    await page.tapOn(arrow)
    met.push(shownId(page))
  }
  // KH2 comes first and is not skipped. The step to KH3 is refused and leaves KH2 showing, the
  // next reaches KH4, and the one after meets the end. Going back, KH3 is refused again before KH2
  // appears.
  expect(met).toEqual(['KH2', 'KH2', 'KH4', 'KH4', 'KH4', 'KH2'])
})

test('whoever follows comes next, also when colleagues have added and taken customers above', async () => {
  logIn()
  let listed = 'KH1,KH2,KH3,KH4,KH5'
  answer('SO_KHWH_VIEW', ({ KHID }) => answered({ KH_KHID: KHID, KHID: listed }))
  const page = await view('KH3')
  // The customer on screen is missing from each new selection. Where someone who followed before
  // is still listed, that one comes next: KH5 after KH4, despite KH7 and KH6 above. When nobody is
  // left of those, the place in the list decides, which gives KH8.
  for (const [now, shown] of [
    ['KH4,KH5', 'KH4'],
    ['KH7,KH6,KH5', 'KH5'],
    ['KH7,KH6,KH8', 'KH8'],
  ]) {
    listed = now
    page.window.fire('refresh1', {})
    await settle()
    await page.tapOn(next)
    expect(shownId(page)).toBe(shown)
  }
})

test('the arrows meet everybody where companies number their customers alike', async () => {
  logIn()
  // KH2 occurs twice, so a position can't be found again by number alone. Looking up the first KH2
  // each time would lead back to KH3 for good and never reach KH4.
  answer('SO_KHWH_VIEW', ({ KHID }) => answered({ KH_KHID: KHID, KHID: 'KH1,KH2,KH3,KH2,KH4' }))
  const page = await view('KH1')
  const met = []
  for (const arrow of [next, next, next, next, previous, previous, previous, previous]) {
    await page.tapOn(arrow)
    met.push(shownId(page))
  }
  expect(met.join(' ')).toBe('KH2 KH3 KH2 KH4 KH2 KH3 KH2 KH1')
})

test('amounts are exact and grouped, and a masked phone is dialled in full', async () => {
  logIn()
  const KHSO = [{ SO_SOID: 'XS1', SO_ZJE: '1234567.3', SO_YDKJE: '1235567.4' }]
  // In floating point 0.3 less 0.1 gives 0.19999999999999998, yet 0.2 must be shown; the empty
  // amount reads as 0.
  const KHSK = [{ XSSK_SKJE: '', SOZJE: '0.3', SOYDKJE: '0.1' }]
  const KHDH = [{ U_KHDH_TEL: '1' }, { U_KHDH_TEL: '13812345678' }]
  answer(
    'SO_KHWH_VIEW',
    answered({ KH_KHID: 'KH1', KHSO, KHSK, KHDH, OQ00000536: 'Y', OQ00000356: 'N', PPDLZTXX: 'V,重复', U_KH_CJSJ: '2020-01-02' }),
  )
  const page = await view('KH1')
  await page.tap('订单')
  await page.tap('收款')
  // The outstanding sum is 1,234,567.3 less 1,235,567.4 and may be negative.
  for (const text of ['订单金额1,234,567.3', '未回款金额-1,000.1', '收款金额0', '应收金额0.2', '失败重复', '最后跟踪时间2020-01-02'])
    expect(page.text).toContain(text)
  expect(page.text).not.toContain('13812345678')
  // The phone '1' is too short to be dialled, so only the second entry gets a button.
  expect(page.element.querySelectorAll('.dial')).toHaveLength(1)
  await page.tap('138****5678')
  expect(shownDialogs.dialogs[0].text).toBe('是否拨打 13812345678 电话？')
})

test('a follow-up is added, changed and deleted; the head follows', async () => {
  const server = logIn()
  const page = await view('KH10069')
  await page.tapOn('[role=tab]:nth-child(2)')
  await page.tapOn('.line-bar button')
  const editor = await top()
  await editor.tap('确定')
  expect(toasts()).toEqual(['状态不允许为空！'])
  await pick(editor, 'GZZT', { ID: '04', MSG: '已报价' })
  await editor.type('BZ', ' 等回复 ')
  await editor.tap('确定')
  // Unlike names in the customer editor, the remark is sent with its spaces.
  expect(sentTo('SO_KHWH_UPTKHGZ')).toMatchObject([{ KHID: 'KH10069', TYPE: 'ADD', GZZT: '04', BZ: ' 等回复 ', XH: '', XCGZRQ: '' }])
  expect(page.text).toContain('跟踪状态已报价')
  const hint = '左滑记录可编辑或删除'
  expect(page.text).toContain(hint)

  // The remark is changed on the server behind the open page, to show that editing starts from the
  // current record and not from the drawn list.
  server.find('KHGZ', 'KHGZ_KHID', 'KH10069')!.KHGZ_BZ = ' 等回复，下周 '
  await page.tapOn('.swipe-actions button')
  await choose('确认')
  await (await top()).tap('确定')
  expect(sentTo('SO_KHWH_UPTKHGZ')[1]).toMatchObject({ TYPE: 'EDIT', GZZT: '04', XH: '1', BZ: ' 等回复，下周 ' })
  await page.tapOn('.swipe-actions button:last-child')
  await choose('确认')
  expect(page.text).not.toContain('等回复')

  // Under this parameter follow-ups can't be changed, so the actions go, and the hint about
  // swiping must go with them.
  server.parameters.OQ00000551 = 'N'
  const fixed = await view('KH10001')
  await fixed.tapOn('[role=tab]:nth-child(2)')
  expect([!!fixed.element.querySelector('.follow-up'), !!fixed.element.querySelector('.swipe-actions')]).toEqual([true, false])
  expect(fixed.text, 'a hint at what is not there').not.toContain(hint)
})

test('a reason goes only with a lost sale, and only a lead can be deleted', async () => {
  const server = logIn('BOSS')
  const page = await view('KH10071')
  const status = await page.run('客户状态')
  await pick(status, 'KHZT', { ID: ['失败'], MSG: ['死单'] })
  await pick(status, 'SDYY', { ID: '01', MSG: '价格偏高' })
  // Choosing another state after the reason leaves a reason without a lost sale; it has to be sent
  // empty.
  await pick(status, 'KHZT', { ID: ['有效'], MSG: ['有效信息'] })
  await status.tap('确定')
  expect(sentTo('SO_KHWH_UPTKHGDZT')).toMatchObject([{ KHZT: '有效', SDYY: '' }])
  await page.tap('操作')
  expect(page.text).toContain('客户状态有效信息')
  // A customer in the state 有效 offers no deletion, whereas the lead opened next does.
  expect(page.text).not.toContain('删除')

  const lead = await view('KH10076')
  await lead.run('删除')
  await choose('删除')
  expect([lead.window.closed, server.find('KH', 'KH_KHID', 'KH10076')]).toEqual([true, undefined])
})

test('an adjusted address follows its parts, and takes no position from another', async () => {
  logIn()
  const page = await view('KH10001')
  const adjust = await page.run('调整地址')
  // The window starts with the stored address and position, before anything is composed.
  expect([adjust.value('DZ'), adjust.value('MAPDZ')]).toEqual(['徐汇区天钥桥路188弄1号101室', '徐汇区天钥桥路188弄1号'])
  await adjust.type('NO', '无')
  // 无 stands for no building number and is left out, so only the room 101 follows the community.
  expect(adjust.value('DZ')).toBe('徐汇区天钥桥路188弄翠湖天地101')
  // A position belongs to its community: XQ02 shows none, and returning to XQ01 brings the stored
  // one back.
  for (const [ID, place] of [
    ['XQ02', '请选择'],
    ['XQ01', '徐汇区天钥桥路188弄1号'],
  ]) {
    await pick(adjust, 'XQ', { ID, MSG: ID })
    expect(adjust.value('MAPDZ')).toBe(place)
  }
  await pick(adjust, 'QY', { ID: '3103', MSG: '闵行区' })
  expect([adjust.value('XQ'), adjust.value('MAPDZ')]).toEqual(['请选择', '请选择'])

  await adjust.tapOn('[data-field=XH] button')
  const picker = await top()
  await picker.tapOn('.list-row:nth-child(2) input')
  await picker.tap('确认')
  await pick(adjust, 'QY', { ID: '3103', MSG: '闵行区' })
  // The second address keeps its door 2-102 when the region changes, but loses the community and
  // street.
  expect([adjust.value('XQ'), adjust.value('DZ')]).toEqual(['请选择', '闵行区2-102'])
  await pick(adjust, 'XQ', { ID: 'XQ09', MSG: '联星村自建房' })
  await adjust.type('DZ', '联星村8组21号')
  await adjust.tap('确定')
  // The position of the former place must not be saved with the new one, so JD and MAPDZ are sent
  // empty.
  expect(sentTo('SO_TZDZ_SAVE')).toMatchObject([{ TYPE: 'EDIT', BDO: { XH: '2', QY: '3103', XQ: 'XQ09', JD: '', MAPDZ: '' } }])
  expect(page.text).toContain('联星村8组21号')
})

test('an address that is picked again keeps what the picker does not tell', async () => {
  logIn()
  const adjust = await (await view('KH10001')).run('调整地址')
  const home = adjust.window.extras.KHDZ[0]
  // The picker tells just the number, text and region. The unit and position have to come from the
  // full record that the window was opened with.
  const INFO = { U_KHDZ_XH: home.U_KHDZ_XH, U_KHDZ_DZ: home.U_KHDZ_DZ, U_KHDZ_QY: home.U_KHDZ_QY }
  await pick(adjust, 'XH', { ID: '2', MSG: '别处' })
  await pick(adjust, 'XH', { ID: home.U_KHDZ_XH, MSG: home.U_KHDZ_DZ, INFO })
  await adjust.tap('确定')
  const { U_KHDZ_UNIT: UNIT, U_KHDZ_JD: JD, U_KHDZ_MAPDZ: MAPDZ } = home
  // Guards the check below, which would prove little if the stored position were empty.
  expect(JD).toBeTruthy()
  expect(sentTo('SO_TZDZ_SAVE')).toMatchObject([{ BDO: { UNIT, JD, MAPDZ } }])
})

// Mode 1 takes the address as typed text, mode 2 composes it from its parts, so the test types
// into DZ or ROOM.
test.each(['1', '2'])('a new address that is entered before the former one is chosen stays, in the mode %s', async (ZWTX152) => {
  logIn()
  const adjust = await visit('html/SO/SO_KHWH/KHWH_TZDZ', { KHID: 'KH10001', KJDWID: '01', ZWTX152 })
  await pick(adjust, 'QY', { ID: '3102', MSG: '静安区' })
  await pick(adjust, 'XQ', { ID: 'XQ02', MSG: '静安府' })
  await adjust.type(ZWTX152 === '1' ? 'DZ' : 'ROOM', '静安府501')
  const DZ = adjust.value('DZ')
  // Choosing the former address fills a form that is already filled. It may supply the number XH,
  // but not overwrite the new region, community and text.
  await adjust.tapOn('[data-field=XH] button')
  const picker = await top()
  await picker.tapOn('.list-row input')
  await picker.tap('确认')
  await adjust.tap('确定')
  expect(sentTo('SO_TZDZ_SAVE')).toMatchObject([{ BDO: { XH: '1', QY: '3102', XQ: 'XQ02', DZ, JD: '', MAPDZ: '' } }])
  expect(DZ).toContain('静安府501')
})

// The mode decides how much of the region's name is used: the district alone, city and district
// with a comma, or the full name from the province down.
test.each([
  ['QJ', '工业园区'],
  ['DJQJ', '苏州市,工业园区'],
  ['ALL', '江苏省苏州市工业园区'],
])('in the mode %s a region reads %s', async (DQMS, name) => {
  logIn()
  const adjust = await visit('html/SO/SO_KHWH/KHWH_TZDZ', { KHID: 'KH10001', DQMS })
  await adjust.tapOn('[data-field=XQ] button')
  // Communities are offered per region, so the picker must not open without one.
  expect(toasts()).toEqual(['请先选择区域'])
  await pick(adjust, 'QY', { ID: '320502', MSG: '工业园区' })
  expect(adjust.value('DZ')).toBe(name)

  // The stored record names just the district. The name for the mode has to be there as well once
  // the address is composed from it.
  const KHDZ = [{ U_KHDZ_XH: '1', U_KHDZ_ZY: 'Y', U_KHDZ_QY: '320502', KHDQ_DQMC: '工业园区' }]
  const stored = await visit('html/SO/SO_KHWH/KHWH_TZDZ', { KHID: 'KH10001', DQMS, ZWTX152: '2', KHDZ })
  await stored.type('NO', '5')
  expect(stored.value('DZ')).toBe(`${name}5`)
})

/**
 * The estate lies in region 3102, while the stored address still has the abolished 3199.
 */
const estate = { U_KHDZ_XQ: 'XQ02', U_XQWH_MC: '静安府', U_XQWH_DZ: '平型关路1083弄', U_XQWH_KHDQ: '3102' }
const abolished = { U_KHDZ_XH: '1', U_KHDZ_ZY: 'Y', U_KHDZ_DZ: '闸北区静安府', U_KHDZ_QY: '3199', KHDQ_DQMC: '闸北区', ...estate }
test.each([
  ['html/SO/SO_KHWH/KHWH_TZDZ', { DQMS: 'ALL', KHDZ: [abolished] }],
  ['html/CC/CC_KHBB/khbb_tzdz', { KHDZ: abolished }],
])('%s moves an address whose region is no more, and keeps the estate that lies in the new one', async (path, extras) => {
  logIn()
  const adjust = await visit(path, extras)
  // The old text stays visible, but the region reads as not chosen, because its code can no longer
  // be resolved.
  expect(['XH', 'QY', 'DZ'].map((name) => adjust.value(name))).toEqual(['闸北区静安府', '请选择', '闸北区静安府'])
  // Had the server only been busy, choosing the address again would bring its region.
  answer('DLG_WZKHDQ_RUN', ({ DQID }) => (DQID === '3199' ? answered({ KHDQMC: '上海市,闸北区' }) : undefined))
  await pick(adjust, 'XH', { ID: '1', MSG: '闸北区静安府', INFO: abolished })
  expect(adjust.value('QY')).toBe('上海市闸北区')
  // Region 3102 is where the estate lies, so it stays and the address is composed anew; 3103
  // isn't, so the estate is dropped.
  await pick(adjust, 'QY', { ID: '3102', MSG: '静安区' })
  expect(adjust.value('DZ')).toContain('静安区平型关路1083弄静安府')
  await pick(adjust, 'QY', { ID: '3103', MSG: '闵行区' })
  expect(adjust.value('XQ')).toBe('请选择')
})

test('an adjusted address loses neither its street to a refusal nor the position that the user has set', async () => {
  logIn()
  const adjust = await (await view('KH10001')).run('调整地址')
  const [home] = adjust.window.extras.KHDZ
  answer('DLG_SELXQWH_RUN', refused('系统繁忙'))
  await pick(adjust, 'XQ', { ID: 'XQ02', MSG: '静安府' })
  // The community is taken over only with its details, so a refusal leaves both the old name and
  // the old address.
  expect([adjust.value('XQ'), adjust.value('DZ')]).toEqual(['翠湖天地', home.U_KHDZ_DZ])
  await pick(adjust, 'MAPDZ', { MAPJD: '121.4', MAPWD: '31.2', MAPDZ: '新址' })
  await pick(adjust, 'QY', { ID: '3103', MSG: '闵行区' })
  await adjust.type('ROOM', '201')
  // Choosing the same address again must not reset the changes. The door 1-201 is made of the
  // stored number and the typed room, without the community that the new region cleared.
  await pick(adjust, 'XH', { ID: home.U_KHDZ_XH, MSG: home.U_KHDZ_DZ, INFO: home })
  expect(['DZ', 'MAPDZ'].map((name) => adjust.value(name))).toEqual(['闵行区1-201', '新址'])
})

test('a position that the user has removed does not come back with the region', async () => {
  logIn()
  const adjust = await (await view('KH10001')).run('调整地址')
  const [home] = adjust.window.extras.KHDZ
  await adjust.tapOn('[aria-label=清空新定位]')
  // The region is the stored one, which might restore the stored position; the removal by the user
  // has to outweigh that.
  await pick(adjust, 'QY', { ID: home.U_KHDZ_QY, MSG: home.KHDQ_DQMC })
  expect(adjust.value('MAPDZ')).toBe('请选择')
})

// An empty limit means none. With a limit of 10, nine pending registrations pass and ten are too
// many. A refusal that says no data was found passes as well, while any other is shown and keeps
// the window shut.
test.each([
  [answered({ OQ00000467: '', DLSL: '99' }), ''],
  [answered({ OQ00000467: '10', DLSL: '9' }), ''],
  [answered({ OQ00000467: '10', DLSL: '10' }), '未审批报备超过允许报备数量'],
  [refused('未查询到数据！'), ''],
  [refused('不允许'), '不允许'],
])('the quota %j keeps a registration back with "%s"', async (reply, message) => {
  logIn()
  answer('DLG_PPDLBBSLKZ_RUN', reply)
  const opened = await (await view('KH10001')).run('品牌登陆')
  expect([opened.window.id === 'PPDL', toasts()[0] ?? '']).toEqual([!message, message])
})

test('a brand is registered with the parts of its address, after a question when the customer has it', async () => {
  logIn()
  const page = await view('KH10019')
  const brand = await page.run('品牌登陆')
  await pick(brand, 'CPXLID', { ID: 'HN01', MSG: '恒暖壁挂炉' })
  await pick(brand, 'PPID', { ID: 'HN', MSG: '恒暖' })
  // The series was picked before the brand. HN is its own brand and keeps it, while ST clears it.
  expect(brand.value('CPXLID')).toBe('恒暖壁挂炉')
  await pick(brand, 'PPID', { ID: 'ST', MSG: '森拓' })
  expect(brand.value('CPXLID')).toBe('请选择')
  await pick(brand, 'SJSID', { ID: 'HY0001', MSG: '沈嘉文' })
  // The name can be typed over after picking, so the save has to notice that it no longer fits the
  // code HY0001.
  await brand.type('SJS', '别人')
  await brand.tap('保存')
  expect(toasts()).toEqual(['经纪人编码和名称不匹配，请重新选择经纪人！'])
  await brand.type('SJS', '沈嘉文')
  await brand.type('BZ', '二期')
  await brand.tap('保存')
  expect(shownDialogs.dialogs[0].text).toBe('该客户已存在[森拓]的报备，是否继续？')
  await choose('否')
  await brand.tap('保存')
  await choose('是')
  // The no above must have sent nothing and the yes exactly one request, hence the empty rest.
  const [{ BDO }, ...again] = sentTo('DLG_PPDL_SAVE')
  expect(Object.keys(BDO).join(' ')).toBe(
    'KJDWID PPID LXR TXYID TXY KHFL KHMC GCXMMC GCXMID LXRXM TELXM DZ QY XQ NO UNIT ROOM MJ HX BZXM CPXLID GG BZCP XMZT KHID SJSID SJS',
  )
  // The single remark is sent under two names, BZXM and BZCP.
  expect([BDO, again]).toMatchObject([{ LXR: '张伟', XQ: 'XQ12', NO: '19', XMZT: '01', BZXM: '二期', BZCP: '二期', SJSID: 'HY0001' }, []])
  expect(page.text).toContain('品牌登录状态未审核')
})

test("a dealer's registration wants a typed address and contact; a project's takes its own", async () => {
  // Emptying the table keeps the question about existing registrations out of both saves.
  logIn('BOSS').table('PPDL').splice(0)
  // The contact handed over is not used for a dealer, as the message asking for one shows below.
  const dealer = await visit('html/SO/SO_PUB/PPDL', { YWLX: 'FX', KHID: 'KH20002', LXRXM: '不用' })
  await pick(dealer, 'PPID', { ID: 'HN', MSG: '恒暖' })
  // Fills one field after each refusal, so the messages also prove the order of the checks.
  for (const [field, message] of Object.entries({ DZ: '请选择项目地址', LXRXM: '请填写联系人', TELXM: '请选择联系人电话' })) {
    await dealer.tap('保存')
    expect(toasts()).toEqual([message])
    await dealer.type(field, '1')
  }
  const project = await visit('html/SO/SO_PUB/PPDL', { YWLX: 'GZ', KHID: 'KH20006', DZXX: '肇嘉浜路789号', GCXMID: 'XM1', LXRXM: '王工' })
  await pick(project, 'PPID', { ID: 'ST', MSG: '森拓' })
  await project.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  // A project has no region to send; its address, number and contact come from what the window was
  // opened with.
  expect(sentTo('DLG_PPDL_SAVE')).toMatchObject([{ BDO: { DZ: '肇嘉浜路789号', GCXMID: 'XM1', LXRXM: '王工', QY: '' } }])
})

test('a salesperson assigns only the own customers; a refusal keeps the choice open', async () => {
  logIn()
  await (await view('KH10002')).run('分配')
  expect(toasts()).toEqual(['创建人或销售顾问和当前系统账号不一致，不能分配！'])

  const page = await view('KH10001')
  const users = await page.run('分配')
  await users.tap('确认')
  expect(toasts()).toEqual(['你没选择任何数据!'])
  // 张伟 already has the customer, so that request doesn't close the list. The second round goes
  // through from the same window, which is why the request at index 1 is compared.
  for (const name of ['张伟', '蔡丽']) {
    await users.tapOn(`[aria-label=${name}]`)
    await users.tap('确认')
  }
  expect(sentTo('SO_KHFP_RUN')[1]).toEqual({ KHID: 'KH10001', YXSGWID: 'SALES', XXSGWID: 'CAILI', XXSGWMC: '蔡丽', KJDWID: '01' })
  expect([toasts()[0], users.window.closed]).toEqual(['分配成功！', true])
  expect(page.text).toContain('静安门店 - 蔡丽')
})
