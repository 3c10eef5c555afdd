/** A list that has everything: a frame with counted tabs, a nested reply, a sort bar, swipe rows and a conditions page. */
import { expect, test, vi } from 'vitest'
import { defineComponent, h, type VNode } from 'vue'
import { answer, answered, childOf, lastSentTo, logIn, refused, sentTo, settle, toasts, top, visit } from '@/testing/client'
import { ConditionsPage, ListFrame, PagedList, Screen, SwipeRow, useForm, useList, usePage } from '@/kit'
import { registerPages } from '@/platform/windows'
import { noteWrite } from '@/logic/writes'
import type { Row } from '@/logic/values'

/**
 * Shared by the tests of this file, so `openFrame` clears their calls before each use.
 */
const [edit, open] = [vi.fn(), vi.fn()]
const tabs = Object.entries({ 1: '进行中', 2: '完成', 3: '作废' })
const setups: Record<string, () => () => VNode | null> = {
  frame() {
    const { hideZero } = usePage().extras
    return () => h(ListFrame, { title: '任务', path: 'rows', tabs, hideZero })
  },
  // The first request shows how this adds up: `CXPPZT` goes as `PPZT: 'ALL'`, while `KHXX`, `BMID`
  // and `JDMC`, which have no value yet, are still sent as "" because `order` names them.
  rows() {
    const list = useList({
      operation: 'GETTASKS',
      key: 'ID',
      tab: 'ZT',
      nested: 'GCD',
      order: 'PAGEINDEX ZT KHXX BMID PPZT JDMC',
      query: [{ name: 'KHXX', label: '客户信息' }],
      further: ['conditions', { CXPPZT: 'ALL' }],
      sort: Object.entries({ 小区: 'XQ', 金额: 'JE' }),
    })
    // Row c gets `false` in place of actions, which makes it the plain row that hands a swipe on.
    const card = ({ row }: { row: Row }) =>
      h(SwipeRow, { id: row.ID, actions: row.ID !== 'c' && [{ caption: '编辑', run: () => edit(row.ID) }] }, () =>
        h('b', { onClick: () => open(row.ID) }, row.ID),
      )
    return () => h(PagedList, { list }, { default: card })
  },
  // The empty value is a choice of its own beside `ALL`; a form that took it for missing would
  // send `ALL` again.
  conditions() {
    const form = useForm([
      { name: 'CXBMID', label: '部门', pick: ['picker'] },
      { name: 'CXJDMC', label: '进度', pick: ['picker'] },
      { name: 'CXPPZT', label: '品牌', kind: 'select', value: 'ALL', options: Object.entries({ ALL: '全部', '': '未登录' }) },
    ])
    return () => h(ConditionsPage, { type: 'TASKSGDTJ', form })
  },
  picker: () => () => null,
  tabbed: () => () => h(Screen, { title: '详情', tabs: { a: '详情', b: '跟踪' } }, { a: () => h('p'), b: () => h('p') }),
}

/**
 * As text "900" would rank above "1000", so amounts must compare as numbers, whether they come as
 * text or not. Row c has no `XQ` and ranks lowest there.
 */
const tasks = [
  { ID: 'a', XQ: 'm', JE: '900' },
  { ID: 'b', XQ: 'x', JE: '1000' },
  { ID: 'c', JE: 20 },
]
/**
 * Both members are JSON texts inside a successful outer reply. `inner` is a whole reply itself, so
 * it can be a refusal while the counts still arrive.
 */
const nested = (inner: Row[], counts: Row = { ZT1: 3, ZT2: 0 }) => answered({ ZTXX: JSON.stringify([counts]), GCD: JSON.stringify(inner) })

/**
 * The reply must be set before the visit, since the list asks as soon as it is shown: one request
 * has been sent when this returns. `ids` reads the rows afresh at each call, in the order drawn.
 */
async function openFrame(reply = nested(answered(...tasks)), extras = {}) {
  logIn()
  vi.clearAllMocks()
  const pages = Object.fromEntries(Object.entries(setups).map(([path, setup]) => [path, async () => ({ default: defineComponent(setup) })]))
  registerPages(pages, pages.picker)
  answer('GETTASKS', reply)
  const frame = await visit('frame', extras)
  const list = childOf(frame)
  const ids = () => [...list.element.querySelectorAll('b')].map((row) => row.textContent).join('')
  return { frame, list, ids }
}

// A number 0 gives no count, as in the first case, but the text "0" gives "(0)" unless `hideZero`
// is set. An inner refusal leaves the counts in place; an outer one brings none.
test.each([
  ['rows', nested(answered(...tasks)), {}, 'abc', '进行中(3)完成', []],
  ['lists in place of texts', answered({ ZTXX: [{ ZT2: '0' }], GCD: answered(tasks[0]) }), {}, 'a', '进行中完成(0)', []],
  ['a hidden zero', nested(answered(tasks[0]), { ZT2: '0' }), { hideZero: true }, 'a', '进行中完成', []],
  ['an inner end', nested(refused('没有更多数据！'), { ZT2: 7 }), {}, '', '进行中完成(7)', ['没有更多数据了！']],
  ['an inner refusal', nested(refused('无权')), {}, '', '进行中(3)完成', ['无权']],
  ['an outer refusal', refused('出错'), {}, '', '进行中完成', ['出错']],
])('a nested reply with %s', async (_, reply, extras, rows, captions, said) => {
  const { frame, ids } = await openFrame(reply, extras)
  expect([ids(), frame.find('.segments').textContent, toasts()]).toEqual([rows, `${captions}作废`, said])
})

test('a tap on a tab loads its first page, also on the chosen one', async () => {
  const { frame } = await openFrame()
  // The second tap changes no value, so a list that merely watched `ZT` would miss it.
  for (const caption of ['完成', '完成']) await frame.tap(caption)
  expect(sentTo('GETTASKS').map(({ PAGEINDEX, ZT }) => `${PAGEINDEX} ${ZT}`)).toEqual(['1 1', '1 2', '1 2'])
})

test('an outer refusal keeps the rows', async () => {
  const { list, ids } = await openFrame()
  answer('GETTASKS', refused('出错'))
  await list.pullDown()
  expect([ids(), toasts()]).toEqual(['abc', ['出错']])
})

test('each column sorts descending first and keeps its own turn', async () => {
  const { list, ids } = await openFrame()
  const orders = []
  // `ids` is handed over uncalled, so it reads after the tap has settled. Descending amounts are
  // 1000, 900, 20, hence "bac"; the tap on 金额 in between doesn't reset the turn of 小区, whose
  // second tap gives "cab".
  for (const column of ['小区', '金额', '小区', '金额']) orders.push(await list.tap(column).then(ids))
  expect(orders).toEqual(['bac', 'bac', 'cab', 'cab'])
})

test('a list that renews itself stays sorted', async () => {
  const { list, ids } = await openFrame()
  await list.tap('小区')
  const other = await visit('tabbed')
  // The write is noted while another page is in front, and coming back makes the list ask a second
  // time. The reply is in the order abc, so "bac" shows that the sort was applied again.
  noteWrite()
  await other.back()
  expect([ids(), list.texts('[aria-pressed=true]'), sentTo('GETTASKS').length]).toEqual(['bac', ['小区'], 2])
})

test('rows that share a key stay as many through a sort and a pull-down', async () => {
  // Places 0, 3 and 6 get "b", the other five "a". Vue matches elements by key, so shared keys
  // could lose or double rows when the order changes.
  const twins = [...'mxabcdef'].map((XQ, place) => ({ ID: place % 3 ? 'a' : 'b', XQ }))
  const { list } = await openFrame(nested(answered(...twins)))
  for (let round = 0; round < 2; round++) {
    await list.tap('小区')
    await list.pullDown()
  }
  // A pull-down brings back the order of the reply, unlike the renewal above.
  expect(list.texts('b')).toEqual(twins.map(({ ID }) => ID))
})

test('further conditions count from the next load, which is a first page, and are there again when reopened', async () => {
  const { list } = await openFrame()
  await list.tap('更多')
  const conditions = await top()
  for (const [field, choice] of Object.entries({ CXBMID: { ID: 'B1', MSG: '一部' }, CXJDMC: { ID: '打孔', MSG: '打孔' } })) {
    await conditions.tapOn(`[data-field=${field}] button`)
    ;(await top()).window.answer(choice)
    await settle()
  }
  await conditions.type('CXPPZT', '')
  await conditions.tap('确定')
  // Confirming alone sends nothing; the pull-up after it starts over at page 1 instead of adding
  // to rows found under the old conditions.
  expect(sentTo('GETTASKS')).toEqual([{ PAGEINDEX: '1', ZT: '1', KHXX: '', BMID: '', PPZT: 'ALL', JDMC: '' }])
  await list.pullUp()
  expect(sentTo('GETTASKS')[1]).toEqual({ PAGEINDEX: '1', ZT: '1', KHXX: '', BMID: 'B1', PPZT: '', JDMC: '打孔' })

  await list.tap('更多')
  const again = await top()
  // The request carries the picked `ID`; the `MSG` is kept as `CXBMMC`, so the reopened field can
  // show 一部.
  expect(again.window.extras).toEqual({ CXBMID: 'B1', CXBMMC: '一部', CXJDMC: '打孔', CXPPZT: '' })
  expect(['CXBMID', 'CXJDMC', 'CXPPZT'].map((field) => again.value(field))).toEqual(['一部', '打孔', ''])
})

test('Escape closes the query panel wherever the focus is, but not while a word is being composed', async () => {
  const { list } = await openFrame()
  await list.tap('查询')
  // The key goes to the body, outside the panel. The closed panel stays in the document, so its
  // `display` tells the state.
  const isOpen = async (isComposing: boolean) => {
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', isComposing, bubbles: true }))
    await settle()
    return list.find('.popover-shade').style.display !== 'none'
  }
  // The composing key must come first, as the other one closes the panel.
  expect([await isOpen(true), await isOpen(false)]).toEqual([true, false])
})

test('a swiped row shows its actions and keeps the swipe from the tabs; a plain row hands it on', async () => {
  const { list } = await openFrame()
  const uncovered = () => ['#a', '#b'].filter((row) => list.find(`${row} .swipe-actions`).style.width !== '0px')
  await list.swipe('#a b', -100)
  await list.tapOn('#a b')
  expect([uncovered(), open.mock.calls]).toEqual([['#a'], []])
  // Uncovering b covers a again, so one row at a time shows its actions.
  await list.swipe('#b b', -100)
  expect(uncovered()).toEqual(['#b'])
  // A swipe back that starts on the button covers the row without running the action. The single
  // request shows that the tabs didn't move either.
  await list.swipe('#b button', 100)
  expect([uncovered(), edit.mock.calls, sentTo('GETTASKS').length]).toEqual([[], [], 1])
  await list.swipe('#b b', -100)
  await list.tapOn('#b button')
  expect([uncovered(), edit.mock.calls, sentTo('GETTASKS').length]).toEqual([[], [['b']], 1])
  // The page is in front again, and the button gets the focus back.
  list.find('#b button').focus()
  await settle()
  expect(uncovered()).toEqual([])

  // Without actions the same swipe reaches the frame, which goes on to tab 2 and loads it.
  await list.swipe('#c b', -100)
  expect(lastSentTo('GETTASKS').ZT).toBe('2')
})

// Each pair is pixels to the right and down. 20 down on 100 across is about 11 degrees and turns
// the tab; 58 is just over 30 and doesn't. At either end a swipe changes nothing, so two to the
// left still show the second of two tabs.
test.each([
  ['to the left', [[-100, 20]], '跟踪'],
  ['too steep', [[-100, 58]], '详情'],
  ['too short', [[-30, 0]], '详情'],
  ['before the first', [[100, 0]], '详情'],
  ['beyond the last', Array(2).fill([-100, 0]), '跟踪'],
  ['there and back', [-100, 100].map((way) => [way, 0]), '详情'],
])('a swipe over tabs: %s', async (_, swipes, shown) => {
  await openFrame()
  const view = await visit('tabbed')
  for (const [right, down] of swipes) await view.swipe('p', right, down)
  expect(view.find('[aria-selected=true]').textContent).toBe(shown)
})
