/*
 * Covers the sales order from the arithmetic of a single line up to whole journeys through list,
 * editor and view, and also the date, amount and parameter dialogs around it. Two helpers carry
 * most journeys: newOrder fills a head that can be saved, and addMaterials then puts lines into
 * it. The lines can only be added once the head passes its checks, so the helpers are called in
 * that order. The tests then look at the requests, the messages and the pages.
 */
import { expect, test, vi } from 'vitest'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  lastSent,
  lastSentTo,
  late,
  logIn,
  pick,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'
import { getCurUser, saveCurUser } from '@/logic/records'
import { keptLine, pricedLine, visible } from '@/logic/SO/SO_SO/SO'

/**
 * The starting point hides nothing; the tests change one right at a time. OQ00000064 lists fields
 * to hide, while the other two hide their value when set to N.
 */
const rights = { OQ00000064: '', OQ00000141: 'Y', ZWTU013: 'Y' }

test('picked materials are priced, and packages share their quantity among their members', () => {
  // Two packages TC1 turn a member's 1.5 into 3.000 and its 300 into 600.00, hence a price of
  // 200.0000. The member with quantity 0 gets price 0 rather than a division by zero. W1 belongs
  // to no package, so it takes its own 3 pieces: 3 times 99.99 is 299.97.
  const quantities = { TC1: '2', W1: '3' }
  const member = { SOMX_WLID: 'A', SOMX_TCWLID: 'TC1', SOMX_JE: '300' }
  const rows = [
    { ...member, SOMX_XQSL: '1.5' },
    { ...member, SOMX_XQSL: '0' },
    { SOMX_WLID: 'W1', SOMX_TCWLID: '', SOMX_JG: '99.99' },
  ]
  expect(rows.map((row) => pricedLine(row, quantities, rights)).map(({ XSSL, XSJG, XSJE }) => [XSSL, XSJG, XSJE])).toEqual([
    ['3.000', '200.0000', '600.00'],
    ['0.000', '0.0000', '600.00'],
    ['3.000', '99.9900', '299.97'],
  ])
})

// The second row guards against comparing parts of names: hiding SOMX_JGBJG must not hide SOMX_JG,
// although the one begins with the other.
test.each([
  [{ OQ00000064: 'SOMX_JG,SOMX_JE' }, 'SOMX_JG', '0'],
  [{ OQ00000064: 'SOMX_JGBJG' }, 'SOMX_JG', '5'],
  [{ OQ00000141: 'N' }, 'SOMX_XSXJ', '0'],
  [{ ZWTU013: 'N' }, 'SOMX_YSCB', '0'],
  [{}, 'SOMX_YSCB', '5'],
])('with %o the value of %s shows as %s', (changed, field, shown) => {
  expect(visible({ ...rights, ...changed }, field, '5')).toBe(shown)
})

/** A new order with its customer taken from an intention, as far as the save lets it pass. */
async function newOrder() {
  // The warehouse is not chosen here, which the test of the checks before saving relies on. The
  // order has no lines yet either.
  const { editor } = await addIn('html/SO/SO_SO/solist')
  await editor.tapOn('[data-field=LLDID] button')
  const picker = await top()
  await picker.tapOn('input[type=radio]')
  await picker.tap('确认')
  await editor.tapOn('[data-field=XTXX] button')
  const systems = await top()
  await systems.tapOn('input[type=radio]')
  await systems.tap('确定')
  return editor
}

async function addMaterials(editor: Visit, ...rows: number[]) {
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label="添加明细"]')
  const picker = await top()
  await picker.tick(...rows)
  await picker.tap('确认')
}

test('a new order travels from intention to save', async () => {
  logIn()
  const editor = await newOrder()
  expect(editor.value('KHID')).toMatch(/^KH/)
  const LLDID = editor.value('LLDID')
  await pick(editor, 'YWLX', { ID: 'JZ02', MSG: '家装零售' })
  // Choosing an intention fills in the head, so the same one is picked again to show that it does
  // not overwrite the kind chosen just before.
  await pick(editor, 'LLDID', { ID: LLDID, MSG: LLDID })
  expect(editor.find('[data-field=YWLX] button'), 'chosen before the intention is chosen again').toHaveProperty('value', 'JZ02')
  await addMaterials(editor, 3, 4)
  await editor.type('BZ', '周末"在家"\\')
  await editor.tap('保存')

  const [saved] = sentTo('SO_SO_SAVE')
  expect(saved).toMatchObject({ TYPE: 'ADD', BDO: { SOID: '', BZ: '周末"在家"\\' } })
  // The joined keys fix the order of the fields as well as their number.
  expect(Object.keys(saved.BDO).join(' ')).toBe(
    'SOID LLDID KHDZ KHDH DDRQ XQRQ YJKGRQ YJPSRQ YWLX PPID XTXX CKID BZ FDJE TCFFJE DKBL KGDKBL ZBDQR ZBJ HTBH FKFS BBXMBM LXR RCJH BXKH YXHD TSPSYQ SGYQ BZ5',
  )
  // Numbering starts at 2, and a picked material comes with quantity 1 in three decimals.
  expect(JSON.parse(saved.SOMX).map(({ SOXH, XQSL }: any) => [SOXH, XQSL])).toEqual([
    ['2', '1.000'],
    ['3', '1.000'],
  ])
  expect(lastSent()!.operation, 'the list loads again').toBe('SO_SO_RUN')
  expect((await top()).window.path).toBe('html/SO/SO_SO/solist')
})

test('lines added below the others are brought into view', async () => {
  logIn()
  const editor = await newOrder()
  // The spy sits on the prototype and so catches the call on whichever element the page scrolls
  // to.
  const shown = vi.spyOn(Element.prototype, 'scrollIntoView')
  await addMaterials(editor, 3, 4)
  expect(shown).not.toHaveBeenCalled()
  await addMaterials(editor, 5, 6)
  const third = editor.element.querySelectorAll('.card')[2]
  // A single true means exactly one call, for an element that holds the third card, the first of
  // the new ones. An element contains itself, so both the card and a wrapper around it would do.
  expect(shown.mock.contexts.map((place) => (place as Element).contains(third))).toEqual([true])
})

test('materials that were picked are not lost when their prices fail to come once', async () => {
  logIn()
  const editor = await newOrder()
  // The request being answered is already counted, so only the first is refused. Both picks must
  // still end up as cards.
  answer('SO_SO_SELWL', () => (sentTo('SO_SO_SELWL').length === 1 ? refused('系统繁忙') : undefined))
  await addMaterials(editor, 3, 4)
  expect(editor.element.querySelectorAll('.card')).toHaveLength(2)
})

test('the head is checked in order, before lines are added and before saving', async () => {
  const server = logIn()
  server.parameters.OQ00000091 = 'NY'
  const editor = await visit('html/SO/SO_SO/SO')
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label="添加明细"]')
  expect(toasts()).toEqual(['意向单号不允许为空！'])
  // The top window is still the editor: no picker may open while the head is incomplete.
  expect((await top()).window).toBe(editor.window)

  editor.window.close()
  const filled = await newOrder()
  await filled.tap('保存')
  // With OQ00000091 at NY the warehouse is demanded, and newOrder leaves it empty; the same head
  // is saved without it in the other tests.
  expect(toasts()).toEqual(['仓库不允许为空！'])
  expect(sentTo('SO_SO_SAVE')).toEqual([])
})

test('a refused save keeps everything typed and can be repeated', async () => {
  logIn()
  const editor = await newOrder()
  await editor.type('HTBH', 'HT-1')
  answer('SO_SO_SAVE', refused('库存不足'))
  await editor.tap('保存')
  expect(toasts()).toEqual(['库存不足'])
  expect(editor.value('HTBH')).toBe('HT-1')
  await editor.tap('保存')
  expect(sentTo('SO_SO_SAVE')).toHaveLength(2)
})

test('a stored figure that is no number holds up no save until somebody types there', async () => {
  logIn()
  const required = { U_SO_LLDID: 'YX1', SO_BMID: '1', DDRQ: '2025-03-01', XQRQ: '2025-03-02', U_SO_XTXX: '1', U_SO_YWLX: '1' }
  // The stored 30% cannot be read as a number, yet it goes back to the server as it is because
  // nobody touched the field.
  const editor = await visit('html/SO/SO_SO/SO', { TYPE: 'EDIT', SO: answered({ ...required, SO_DKBL: '30%' }) })
  answer('SO_SO_SAVE', refused('忙'))
  await editor.tap('保存')
  expect(lastSentTo('SO_SO_SAVE').BDO.DKBL).toBe('30%')
  await editor.type('DKBL', '40%')
  await editor.tap('保存')
  // The count is still 1 from the first save: once 40% has been typed, the field is checked and
  // the second save is stopped before anything is sent.
  expect([toasts(), sentTo('SO_SO_SAVE').length]).toEqual([['到款比例(%)不是有效的数字！'], 1])
})

test('the line editor recomputes, deletes, and its answer changes the order', async () => {
  logIn()
  const editor = await newOrder()
  await addMaterials(editor, 3, 4)
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label="编辑明细"]')
  const lines = await top()
  await lines.type('XSSL', '3')
  await lines.type('XSJE', '100')
  expect(lines.value('XSJG')).toBe('33.3333')
  // The second line goes, the one numbered 3. The button is clicked directly because a particular
  // one among several is needed.
  lines.element.querySelectorAll<HTMLElement>('[aria-label="删除"]')[1].click()
  await lines.tap('确定')
  expect(editor.text).toContain('销售金额100.00')
  await addMaterials(editor, 3)
  await editor.tap('保存')
  expect(
    JSON.parse(sentTo('SO_SO_SAVE')[0].SOMX).map(({ SOXH }: any) => SOXH),
    'numbers are not given again',
  ).toEqual(['2', '4'])
})

test('a new line is no gift and not collected, whatever its priced row says', () => {
  expect(pricedLine({ SOMX_ZPBZ: 'Y', SOMX_MDZT: 'Y' }, {}, rights)).toMatchObject({ ZPBZ: 'N', MDZT: 'N' })
})

test('a hidden price limit stays hidden when a later reply says nothing of it', async () => {
  logIn()
  const reply = (OQ00000141: string) => answer('SO_SO_VIEW', answered({ OQ00000141, SOMX: [{ SOMX_SOXH: '1', U_SOMX_XSXJ: '77' }] }))
  reply('N')
  const view = await visit('html/SO/SO_SO/soview', { sSOID: '1' })
  await view.tap('订单明细')
  // The order of the cases matters: the empty value comes straight after the N and must leave the
  // limit hidden, and only an explicit Y brings 77 back.
  for (const [value, shown] of [
    ['', '销售限价0'],
    ['Y', '销售限价77'],
  ]) {
    reply(value)
    // The reply is laid in first, since this event makes the view load its order again.
    view.window.fire('refresh1')
    await settle()
    expect(view.text).toContain(shown)
  }
})

test('stored lines keep their numbers and hidden limits', () => {
  // Unlike a newly priced line, a stored one keeps its price as it stands, and its number 5
  // becomes text. The limit 7 turns into 0 because the right is N.
  const stored = keptLine({ SOMX_SOXH: 5, SOMX_JG: '8', U_SOMX_XSXJ: '7' }, { ...rights, OQ00000141: 'N' })
  expect(stored).toMatchObject({ XH: '5', XSJG: '8', XSXJ: '0' })
})

test('the view finds its order by workflow instance alone, and goes on with its number', async () => {
  const [order] = logIn('MANAGER').table('SO')
  const view = await visit('html/SO/SO_SO/soview', { WFID: 'ZWT_SOSQ', WFINST: order.SO_WFINST })
  expect(sentTo('SO_SO_VIEW')).toEqual([{ SOID: '', WFID: 'ZWT_SOSQ', WFINST: order.SO_WFINST }])
  await view.run('库存刷新')
  // The order's number was not known when the view was opened; it must have been taken from the
  // reply.
  expect(sentTo('SO_PUB_SOKCSX')).toEqual([{ SOID: order.SO_SOID }])
})

test('the list follows what its view did: what was edited or deleted there shows on the way back', async () => {
  logIn()
  const list = childOf(await visit('html/SO/SO_SO/solist'))
  await list.tapOn('.card')
  const view = await top()
  await view.run('编辑')
  const editor = await top()
  expect(editor.text).toContain('销售顾问张伟')
  await editor.type('LXR', '王先生')
  await editor.tap('保存')
  const [{ TYPE, BDO }] = sentTo('SO_SO_SAVE')
  expect(TYPE).toBe('EDIT')
  expect(view.text).toContain('联系人王先生')
  // The view shows the change at once, but the list has still run a single query. It loads again
  // only on the way back, when the count rises to 2.
  expect(sentTo('SO_SO_RUN')).toHaveLength(1)
  await view.tapOn('[aria-label="返回"]')
  expect(sentTo('SO_SO_RUN')).toHaveLength(2)

  await list.tapOn('.card')
  await (await top()).run('删除')
  await choose('删除')
  expect(toasts()).toEqual(['删除成功!'])
  // This expects the edited order to be the first card again, the one that was opened and deleted.
  expect(list.text).not.toContain(BDO.SOID)
})

test('the list starts with what waits for the user, also where the panel offers other scopes', async () => {
  logIn()
  saveCurUser(Object.assign(getCurUser(), { wfswlx: 'A' }))
  const list = childOf(await visit('html/SO/SO_SO/solist'))
  // The panel shows the user's stored scope A although the first query went out with W; A is used
  // only when the panel is searched. The blanks around the typed text are sent along.
  expect(list.value('SWLX')).toBe('A')
  await list.type('KHXX', ' 王 ')
  await list.tapOn('.panel .main')
  expect(sentTo('SO_SO_RUN')[1].KHXX).toBe(' 王 ')
  expect(sentTo('SO_SO_RUN').map(({ SWLX }) => SWLX)).toEqual(['W', 'A'])
})

test('a view without its order does nothing but say so', async () => {
  logIn()
  const view = await visit('html/SO/SO_SO/soview', { sSOID: 'gone' })
  expect(toasts()).toEqual(['销售订单不存在！'])
  await view.run('删除')
  // With no order loaded, the action stops at this message instead of sending a request.
  expect(toasts()).toEqual(['单据尚未加载，请稍后重试！'])
})

test.each([
  ['html/SO/SO_SO/soview', 'SO_SO_VIEW'],
  ['html/SO/SO_GZSO/gzsoview', 'SO_GZSO_VIEW'],
])('%s hands over its dates of delivery and of installation, each to its own field', async (path, operation) => {
  logIn('BOSS')
  answer(operation, answered({ SO_SOID: 'XS1', YJPSRQ: '2025-03-01', YJKGRQ: '2025-04-02' }))
  answer('SO_PUB_YJPSRQTZ', answered())
  const dates = await (await visit(path, { sSOID: 'XS1' })).run('配送日期变更')
  expect(dates.text).toMatch(/预计配送日期 ?2025-03-01.*预计安装日期 ?2025-04-02/)
  await dates.tap('确定')
  // The view shows them far down, if at all.
  expect(toasts()).toEqual(['保存成功！'])
  // Installation arrives as YJKGRQ and leaves as YJAZRQ, so 2025-04-02 must change its name but
  // not its place with the delivery date.
  expect(sentTo('SO_PUB_YJPSRQTZ')).toEqual([{ SOID: 'XS1', YJPSRQ: '2025-03-01', YJAZRQ: '2025-04-02' }])
})

test('late parameters leave the basis and the kinds that the user has chosen', async () => {
  logIn()
  // The parameters are held back until arrive is called, after the user has already chosen. Their
  // presets 3 and 1 must then not replace the chosen 2 and 2.
  const reply = late(answered({ OQ00000503: '3', OQ00000504: '1' }))
  answer('PUB_ROLECSBYID', reply)
  const page = await visit('html/SO/SO_PUB/JEFT', { SOID: 'XS260001', SOJE: '100' })
  await page.type('YJ', '2')
  await pick(page, 'WLZL', { ID: ['2'], MSG: ['辅材'] })
  await reply.arrive()
  await page.tap('确定')
  expect(lastSentTo('SO_PUB_JEFT')).toMatchObject({ YJ: '2', WLZL: '2' })
})

test('amounts are spread with the preset kinds in order', async () => {
  const server = logIn()
  // The kinds are preset out of order, as 5,1, and must be sent sorted as 1,5.
  Object.assign(server.parameters, { OQ00000504: '5,1' })
  const page = await visit('html/SO/SO_PUB/JEFT', { SOID: server.table('SO')[0].SO_SOID, SOJE: '9000' })
  expect(page.value('WLZL')).toBe('主设备,控制')
  page.find('[data-field=QZ] input').click()
  await settle()
  await page.tap('确定')
  // Only QZ was touched here; the remaining values come from the page's arguments and presets.
  expect(sentTo('SO_PUB_JEFT')).toEqual([{ SOID: server.table('SO')[0].SO_SOID, JE: '9000', YJ: '3', WLZL: '1,5', QZ: 'Y', QWFS: '1' }])
})
