/*
 * Plays through quotations: the set-up of system, brands and rooms, the editor with its sections
 * of lines, then the view and the list. Typing a room's area requests a default unit for it, and
 * touching the host's name matches a host to the rooms, so many tests act while such a request is
 * still under way, refused or lost. `answer` and `late` control what the server replies and when,
 * `lose` breaks the network, and `typeArea` deliberately does not wait. Reading `toasts()` also
 * empties it, which is why some tests call it just to start afresh.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { stack } from '@/platform/windows'
import { network } from '@/platform/http'
import {
  answer,
  answered,
  answerPicker,
  childOf,
  choose,
  late,
  logIn,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

// `void` drops the server that logIn returns, since Vitest gives meaning to what a hook returns.
beforeEach(() => void logIn())

const host = '[data-section="999999990001"]'
/**
 * FJ01 is the living room: the message about a lost default calls it 客厅.
 */
const room = '[data-section="FJ01"]'
/**
 * The text of a line does not include what stands in its input, so a typed quantity has to be read
 * from the input itself.
 */
const linesIn = (page: Visit, section: string) =>
  [...page.element.querySelectorAll(`${section} .quoted-line`)].map((line) => line.textContent)
const total = (page: Visit) => page.find('#edtZJE').textContent

async function chooseSystem(system: string) {
  await (await visit('html/BJ/BJ_BJ/BJlist')).tap('新增')
  await (await top()).tap(system)
  return top()
}
/**
 * Takes the first brand in each group, however many the system has, then two rooms. Each tap asks
 * for the top page anew, because the pages change in between. Not for a system without rooms,
 * where the room captions would not be found.
 */
async function configure(system = '中央空调') {
  const brands = await chooseSystem(system)
  for (const brand of brands.element.querySelectorAll<HTMLElement>('.brands button:first-child')) brand.click()
  await brands.tap('确定')
  for (const caption of ['主卧', '客厅', '确定']) await (await top()).tap(caption)
  return top()
}
/**
 * The next `requests` calls get status 0 and no text, whatever they ask for; later ones reach the
 * real `send` again. A default is asked for a second time after one loss, so it takes two to lose
 * it for good.
 */
function lose(requests: number) {
  const send = vi.spyOn(network, 'send')
  for (; requests; requests--) send.mockResolvedValueOnce({ status: 0, text: '' })
}
/**
 * Setting `value` from a script fires no events, so both are sent by hand. Nothing is awaited: the
 * caller chooses whether to let the default arrive with `settle` or to act before it does.
 */
function typeArea(page: Visit, area: string) {
  const box = page.find(`${room} [data-area]`) as HTMLInputElement
  box.focus()
  box.value = area
  for (const event of ['input', 'change']) box.dispatchEvent(new Event(event))
}
test('the set-up asks for every brand and for a room; a system without rooms skips them', async () => {
  const brands = await chooseSystem('水地暖')
  await brands.tap('确定')
  expect(toasts()).toEqual(['请选择品牌！'])
  await brands.tapOn('.brands button')
  await brands.tap('确定')
  // Underfloor heating has a second group of brands, for the manifold, and a brand in the first
  // group does not satisfy it.
  expect(toasts()).toEqual(['请选择分水器品牌！'])
  await brands.tapOn('section:nth-of-type(2) .brands button')
  await brands.tap('确定')
  await (await top()).tap('确定')
  expect(toasts()).toEqual(['请选择房间！'])

  const single = await chooseSystem('新风系统')
  await single.tapOn('.brands button')
  await single.tap('确定')
  // The ventilation system goes from its brands straight to the quotation. The second brand and
  // the series are passed on as empty strings.
  expect((await top()).window.extras).toMatchObject({ BJXTMC: '新风系统', BJPPID1: 'QQ', BJPPID2: '', CPXLID: '' })
  expect((await top()).text).toContain('设备')
})

test.each(['中央空调', '水地暖', '散热片'])(
  '%s: the host waits for the room being typed, and the save closes the set-up',
  async (system) => {
    const page = await configure(system)
    await page.tap('保存')
    expect(toasts()).toEqual(['客户名称不允许为空！'])
    await page.type('KHMC', '周"先生')
    await page.type('MOBILE', '13700000001')
    await page.tap('保存')
    expect(toasts()).toEqual(['物料信息不允许为空！'])

    // The area is not settled before the host is touched, so the two requests prove the order: the
    // room's unit (B) first, and only then the host (A), whose load depends on it. For underfloor
    // heating the host is asked for without a load.
    typeArea(page, '25')
    await page.tapOn(`${host} .quoted-name`)
    expect(sentTo('DLG_SELTCWL_RUN').map(({ KTZL, ZLL }) => [KTZL, Number(ZLL) > 0])).toEqual([
      ['B', false],
      ['A', system !== '水地暖'],
    ])
    expect([linesIn(page, room).length, linesIn(page, host).length]).toEqual([1, 1])

    const amount = total(page)
    await page.tap('保存')
    // Only the list is left on the stack, so the save has closed the quotation and the set-up
    // pages beneath it.
    expect([stack.map(({ id }) => id), toasts()]).toEqual([['BJlist'], ['保存成功！']])
    expect(childOf(await top()).find('.card').textContent).toMatch(new RegExp(`周"先生-13700000001.*${amount}`))
  },
)

test.each([
  ['a refused default empties the room', () => answer('DLG_SELTCWL_RUN', refused('没有更多数据！')), false],
  ['a default without a row does too', () => answer('DLG_SELTCWL_RUN', answered()), false],
  ['a lost network costs no line', () => void lose(2), true],
])('%s, and the host is left alone', async (_, spoil, kept) => {
  const page = await configure()
  typeArea(page, '20')
  await page.tapOn(`${room} .quoted-add`)
  await answerPicker({ WLID: 'TC03', WLXX: '[{WLID:TC03,SL:1}]' })
  const before = [linesIn(page, room), total(page)]
  // Four lines give the room something to lose: a refusal must clear them all and bring the total
  // to 0.00, while a lost network must leave lines and total as they were.
  expect(before[0]).toHaveLength(4)

  toasts()
  spoil()
  typeArea(page, '400')
  await page.tapOn(`${host} .quoted-name`)
  expect([linesIn(page, room), total(page)]).toEqual(kept ? before : [[], '0.00'])
  expect(toasts()[0]).toContain(kept ? '请求失败' : '没有更多数据了！')
  // With no valid default for the room there is nothing to match a host to, so no request for one
  // may go out in any of the three cases.
  expect(sentTo('DLG_SELTCWL_RUN').filter(({ KTZL }) => KTZL === 'A')).toEqual([])

  // An answer of undefined hands the operation back to the simulated server. The room recovers
  // with its next area, down to a single default line.
  answer('DLG_SELTCWL_RUN', () => undefined)
  typeArea(page, '25')
  await settle()
  expect(linesIn(page, room)).toHaveLength(1)
})

test('rooms can be added even when the server has no section to begin with', async () => {
  // Only the request for the opening sections is refused; others with a different FJBZ still get
  // the server's reply.
  answer('BJ_SELPZ_RUN', ({ FJBZ }) => (FJBZ === 'A' ? refused('没有更多数据！') : undefined))
  const page = await configure()
  expect(toasts()).toEqual(['没有更多数据了！'])
  await page.tap('新增房间')
  await answerPicker({ ID: 'FJ01' })
  expect(page.find(room).textContent).toContain('需求量')
})

test('a save waits for the default of the area just typed, and stops when that is refused', async () => {
  const page = await configure()
  await page.type('KHMC', '周先生')
  await page.type('MOBILE', '13700000001')
  typeArea(page, '12')
  await settle()

  answer('DLG_SELTCWL_RUN', refused('没有更多数据！'))
  typeArea(page, '40')
  await page.tap('保存')
  // The refusal arrives during the save and must end it: one toast and no request to save.
  expect([toasts(), sentTo('BJ_BJ_SAVE')]).toEqual([['没有更多数据了！'], []])

  answer('DLG_SELTCWL_RUN', () => undefined)
  // The total before the new default arrives. If the save did not wait for the default of 41, the
  // card would show this amount.
  const small = total(page)
  typeArea(page, '41')
  await page.tap('保存')
  const saved = childOf(await top()).find('.card').textContent
  expect(saved).toContain('41.00')
  expect(saved).not.toContain(small)
})

test.each([
  [1, 'counts for what comes', '2'],
  [2, 'goes with it', '1'],
])('while the default is on its way, a quantity typed in line %i %s', async (place, _, quantity) => {
  const page = await configure()
  typeArea(page, '12')
  await page.tapOn(`${room} .quoted-add`)
  await answerPicker({ WLID: 'TC03', WLXX: '[{WLID:TC03,SL:1}]' })
  // Held back so that a quantity can be typed between the request and its reply. Afterwards one
  // line is left, the new unit: a 2 typed in the first line is carried over to it, whereas a 2
  // typed in the second disappears with that line and the unit keeps its 1.
  const unit = late(answered({ WLID: 'W1', WLMC: '大机', JG: '100' }))
  answer('DLG_SELTCWL_RUN', unit)
  typeArea(page, '60')
  await settle()
  await page.typeInto(`${room} .quoted-line:nth-of-type(${place}) input`, '2')
  await unit.arrive()
  expect([linesIn(page, room), (page.find(`${room} .quoted-line input`) as HTMLInputElement).value]).toEqual([
    [expect.stringContaining('大机')],
    quantity,
  ])
})

test.each([
  ['the area being typed', '[data-section="FJ03"] [data-area]', 'focus', '[data-section="FJ03"] [data-area]', 1],
  ['the fee, while the host is matched', `${host} .quoted-name`, 'click', '[data-section="999999990002"]', 2],
] as const)('lines that come above %s leave it under the finger', async (_, touched, touch, next, lines) => {
  const page = await configure()
  typeArea(page, '20')
  // There is no real layout here, so positions are made up: each line counts for 182 pixels and
  // pushes what lies below it down. The element under the finger starts at 300, inside the visible
  // 50 to 700.
  const height = () => 182 * page.element.querySelectorAll('.quoted-line').length
  page.find('.body').getBoundingClientRect = () => ({ top: 50, bottom: 700 }) as DOMRect
  page.find(next).getBoundingClientRect = () => ({ top: 300 + height() }) as DOMRect
  page.find(touched)[touch]()
  await settle()
  // The body must scroll by exactly what was inserted above. One line moves the area from 300 to
  // 482, so 182; matching the host adds a line for the room and one for the host, so 364.
  expect(page.find('.body').scrollTop).toBe(182 * lines)
})

test('lines below the area being typed leave whoever has scrolled down from there where the browser keeps them', async () => {
  const page = await configure()
  typeArea(page, '20')
  const [body, area] = [page.find('.body'), page.find('[data-section="FJ03"] [data-area]')]
  // Imitates a browser that corrects the scroll position itself: each reading moves the body by
  // 182 per line. The area lies above the visible part, at -300 and further up as the body
  // scrolls.
  body.getBoundingClientRect = () => {
    body.scrollTop = 182 * page.element.querySelectorAll('.quoted-line').length
    return { top: 50, bottom: 700 } as DOMRect
  }
  area.getBoundingClientRect = () => ({ top: -300 - body.scrollTop }) as DOMRect
  area.focus()
  await settle()
  // One line, one correction, made by the browser alone. A second one by the page would show as
  // another value.
  expect(body.scrollTop).toBe(182)
})

test('whoever has scrolled up while the host is matched reads on undisturbed', async () => {
  const page = await configure()
  page.find('.body').getBoundingClientRect = () => ({ top: 50, bottom: 700 }) as DOMRect
  // At 800 the host's name is below the visible part, which ends at 700, so the section after it
  // may move down by a line without any scrolling.
  page.find(`${host} .quoted-name`).getBoundingClientRect = () => ({ top: 800 }) as DOMRect
  page.find(`${host} + .quoted`).getBoundingClientRect = () => ({ top: 860 + 182 * linesIn(page, host).length }) as DOMRect
  await page.tapOn(`${host} .quoted-name`)
  expect([linesIn(page, host).length, page.find('.body').scrollTop]).toEqual([1, 0])
})

test('a look at an area costs its room no line when the host is matched', async () => {
  const page = await configure()
  typeArea(page, '20')
  await page.tapOn(`${room} .quoted-add`)
  await answerPicker({ WLID: 'TC03', WLXX: '[{WLID:TC03,SL:1}]' })
  const lines = linesIn(page, room)
  // The area is focused only after the focus was elsewhere, and its value stays 20. Matching the
  // host must not take this visit for a new area, which would replace the four lines by a default.
  page.find('[data-field=KHMC] input').focus()
  page.find(`${room} [data-area]`).focus()
  await page.tapOn(`${host} .quoted-name`)
  expect([linesIn(page, room), linesIn(page, host).length]).toEqual([lines, 1])
})

test.each([
  ['once is asked for again', 1, 1, '忙'],
  ['twice stops one save, which names its room', 2, 0, '客厅的物料未能更新，请核对后再保存！'],
])('a default that is lost %s', async (_, losses, saves, told) => {
  const page = await configure()
  await page.type('KHMC', '周先生')
  await page.type('MOBILE', '13700000001')
  typeArea(page, '12')
  await settle()
  const [small] = linesIn(page, room)
  lose(losses)
  typeArea(page, '60')
  await settle()
  // After one loss the repeated request succeeds and the line changes; after two the old line
  // stays, although it no longer fits the area of 60.
  expect(linesIn(page, room)[0] === small).toBe(!saves)

  toasts()
  // The refusal keeps the quotation open, so that it can be saved a second time.
  answer('BJ_BJ_SAVE', refused('忙'))
  await page.tap('保存')
  expect([sentTo('BJ_BJ_SAVE').length, toasts()]).toEqual([saves, [told]])
  await page.tap('保存')
  // The warning stops one save only. After two losses the first tap sends nothing and the second
  // sends the quotation; after one loss both taps send it.
  expect(sentTo('BJ_BJ_SAVE')).toHaveLength(saves + 1)
})

test('a room whose default was lost gets it when the host is matched from its area, also once the save has told of it', async () => {
  const page = await configure()
  await page.type('KHMC', '周先生')
  await page.type('MOBILE', '13700000001')
  typeArea(page, '12')
  await settle()
  const small = linesIn(page, room)
  lose(2)
  typeArea(page, '60')
  // Saved without settling, so the save itself runs into the lost default and tells of it. That
  // must not mark the room as done: focusing its area and touching the host still fetches the
  // default.
  await page.tap('保存')
  expect(linesIn(page, room)).toEqual(small)
  page.find(`${room} [data-area]`).focus()
  await page.tapOn(`${host} .quoted-name`)
  expect(linesIn(page, room)).not.toEqual(small)
})

test('a picked customer holds region and consultant until the name is typed; a failed look-up changes nothing', async () => {
  const page = await configure()
  const pick = async (ID: string) => (await page.tapOn('[data-field=KHID] button'), answerPicker({ ID, MSG: '某人' }))
  await pick('KH10002')
  // An unknown customer must leave the one picked before in place, with his consultant.
  await pick('KH0')
  expect([page.value('KHID'), page.value('TXYID'), toasts()]).toEqual(['KH10002', '蔡丽', ['客户不存在！']])
  await page.tapOn('[data-field=KHDQID] button')
  expect(toasts()).toEqual(['客户编码不为空时,地区不允许编辑!'])
  const customer = () => ['KHID', 'KHDQID', 'MOBILE', 'TXYID'].map((name) => page.value(name))
  const [name, before] = [page.value('KHMC'), customer()]
  await page.type('KHMC', `${name}a`)
  // Any change to the name releases the customer: code, region and phone are emptied, and the
  // consultant becomes the logged-in user again.
  expect(customer()).toEqual(['请选择', '请选择', '', '张伟'])
  await page.type('KHMC', name)
  expect(customer(), 'a letter taken away again').toEqual(before)
  await page.type('KHMC', '新客户')
  await page.type('MOBILE', '13700000001')
  await page.type('KHMC', name)
  // Typing the name again restores the customer only as long as nothing else was entered. Here a
  // phone number was, so it stays and the customer does not come back.
  expect(customer(), 'what was entered since stays').toEqual(['请选择', '请选择', '13700000001', '张伟'])
})

test('a customer without a consultant, such as one of the pool, is quoted by whoever picks him', async () => {
  const page = await configure()
  typeArea(page, '20')
  // The consultant is null, so the save must fall back on the user's own id and name.
  answer('BJ_BJ_GETKHBYID', answered({ KH_KHID: 'KH9', KH_MC: '周先生', KH_MOBILE: '13700000001', KH_TXYID: null, KH_TXY: null }))
  await page.tapOn('[data-field=KHID] button')
  await answerPicker({ ID: 'KH9', MSG: '周先生' })
  await page.tap('保存')
  expect(sentTo('BJ_BJ_SAVE')[0]?.BDO).toMatchObject({ KHID: 'KH9', TXYID: 'SALES', TXY: '张伟' })
})

test('a quotation is edited from its view and deleted; a completed one is neither', async () => {
  const frame = await visit('html/BJ/BJ_BJ/BJlist')
  const list = childOf(frame)
  expect(frame.text).toMatch(/进行中\(\d+\)完成\(\d+\)/)
  await list.tapOn('.card')
  const view = await top()
  const { BJID } = view.window.extras
  await view.run('编辑')
  const editor = await top()
  expect(total(editor)).toBe(total(view))
  await editor.tapOn('.quoted-line button')
  const amount = total(editor)
  await editor.tap('保存')
  // The view underneath follows the save without being opened again.
  expect(total(view)).toBe(amount)

  const underWay = () => Number(/进行中\((\d+)\)/.exec(frame.text)![1])
  const before = underWay()
  await view.run('删除')
  // Counted before the deletion, so that the number in the tab can be seen to fall by exactly one.
  await choose('删除')
  expect(sentTo('BJ_BJ_DEL')).toEqual([{ BDO: { ID: BJID } }])
  expect(underWay()).toBe(before - 1)

  await frame.tap('完成')
  await list.tapOn('.card')
  await (await top()).run('编辑')
  expect(toasts()).toEqual(['该报价已完成，不允许修改或删除！'])
})

// The system's id may arrive as a number or as text, and a strict comparison with either would
// hide the ratio for the other.
test.each([201803220001, '201803220001'])('a quotation for air-conditioning shows its match ratio (%j)', async (BJ_BJXTID) => {
  answer('BJ_BJ_VIEW', answered({ BJ: answered({ BJ_ID: 'B1', BJ_BJXTID }) }))
  expect((await visit('html/BJ/BJ_BJ/BJview', { BJID: 'B1' })).text).toContain('总配比')
})
