/*
 * Opens the views of task orders in a simulated client, taps their controls and checks the toasts,
 * the requests and the page that is in front afterwards. Most tests go through `open`, which
 * changes the simulated server's row and parameters before the visit, so that the view's first
 * reading already finds them. `act` then does the tapping. Replies set by `answer` after that
 * visit meet only what the view asks later, which is how the tests tell a fresh reading from what
 * the view already holds.
 */
import { expect, test } from 'vitest'
import { settlementRefusal } from '@/logic/DC/taskOrder'
import type { Row } from '@/logic/values'
import { answer, answered, choose, dismiss, late, logIn, refused, sentTo, toasts, top, visit, type Visit } from '@/testing/client'
import { extrasOf, userOf } from '@/testing/openings'

const [headView, lineView, clientView] = ['DC/DC_GCD/gcdview', 'DC/DC_GCDNEW/gcdnewview', 'CC/CC_GCDNEWQVR/gcdnewview']
/** Orders under way that wait for their writer. */
const ids: Row = { [headView]: 'RW260001', [lineView]: 'RW260042', [clientView]: 'RW260070' }

/** Opens an order as an approval message does. */
async function open(path: string, columns: Row = {}, parameters: Row = {}) {
  const server = logIn()
  // The server's own row is changed, not a copy: the `order` that is returned later shows what an
  // operation has stored.
  const order = Object.assign(server.find('U_GCRWD', 'U_GCRWD_ID', ids[path])!, columns)
  Object.assign(server.parameters, parameters)
  // Read after `columns` has been applied, so a test can take the instance away; the order is then
  // named by its number instead.
  const { U_GCRWD_WFID: WFID, U_GCRWD_WFINST: WFINST } = order
  return { order, view: await visit(`html/${path}`, WFINST ? { WFID, WFINST } : { sRWDID: ids[path] }) }
}
/** Taps a menu entry, or a tab and there a button by its name. */
async function act(view: Visit, ...[first, button]: string[]) {
  // `['编辑']` taps "操作" and then the entry; `['派工', '新增派工']` taps the tab and then the button with
  // that label.
  await view.tap(button ? first : '操作')
  if (!button) return view.tap(first)
  await view.tapOn(`[aria-label="${button}"]`)
}
const paneRows = (view: Visit) => view.element.querySelectorAll('.fact-card').length
const closed = '该任务单已完工或者已作废，不能操作！'

test.each([
  [headView, ['编辑'], { U_GCRWD_ZT: '3' }, {}, closed],
  [headView, ['编辑'], {}, { OQ00000239: 'YN' }, '该用户没有修改权限！'],
  [headView, ['删除'], { U_GCRWD_WFINST: '' }, {}, '没有删除权限！'],
  [headView, ['派工', '新增派工'], { U_GCRWD_ZT: '4' }, { OQ00000206: 'N' }, '不允许派工，不能操作！'],
  [headView, ['完工结算', '去结算'], { U_GCRWD_PGBZ: 'N' }, {}, '还未进行派工操作！'],
  [lineView, ['整单完工'], { U_GCRWD_ZT: '4' }, {}, '该任务单已完工或已作废，不能操作！'],
  [lineView, ['派工', '新增派工'], {}, { OQ00000206: 'N' }, '没有派工权限，不能操作！'],
  [lineView, ['收款', '新增收款'], { U_GCRWD_ZT: '3' }, {}, closed],
  [lineView, ['工资结算', '新增结算'], { U_GCRWD_ZT: '3' }, { OQ00000029: '' }, closed],
])('%s refuses %s with %o %o', async (path, control, columns, parameters, text) => {
  const { view } = await open(path, columns, parameters)
  await act(view, ...control)
  expect(toasts()).toEqual([text])
  // A refusal is a single toast and no page: the window in front is still the view's.
  expect((await top()).window).toBe(view.window)
})

// The free types must be compared as whole entries: "01" occurs inside "0101" but isn't in the
// list, so it is refused, while "02" is an entry and passes.
test.each([
  ['01', '0101,02', true],
  ['', '', true],
  ['02', '0101,02', false],
])('before dispatch, the type "%s" with the free types "%s" is refused: %s', (U_GCRWD_RWLX, ZWTX099, isRefused) => {
  expect(!!settlementRefusal({ U_GCRWD_RWLX, ZWTX099 })).toBe(isRefused)
})

const some = expect.stringMatching(/./)
// The opener gives only `WFID` and `WFINST`, so the order's number, customer and unit in these
// extras must come from the record that the view has read. Extras beyond those listed don't fail a
// row.
test.each([
  [headView, ['编辑'], 'DC/DC_GCD/gcdedit', { TYPE: 'EDIT', OQ00000167: 'N' }],
  [headView, ['图纸'], 'pub/selKHTZ', { KHID: some, YXID: some }],
  [headView, ['打印预览'], 'pub/BBDY', { RWDID: ids[headView], KJDWQC: some, DQFWR: some }],
  [headView, ['派工', '新增派工'], 'DC/DC_PUB/gcrwpg', { sRWDID: ids[headView], sKJDWIDLIST: '01' }],
  [headView, ['照片', '删除照片'], 'DC/DC_PUB/gcdimg', { RWDID: ids[headView], optTYPE: 'DEL', OQ00000689: 'N', RWDBZ2: '合格' }],
  [lineView, ['派工', '新增派工'], 'DC/DC_PUB/gcrwpgnew', { RWDID: ids[lineView], KJDWID: '01', SOID: some }],
  [lineView, ['交单', '新增交单'], 'DC/DC_PUB/gcrwjdnew', { TYPE: 'ADD', sRWDID: ids[lineView] }],
  [lineView, ['照片', '删除照片'], 'DC/DC_PUB/gcdnewimg', { optTYPE: 'GCDNEW', optCZTYPE: 'DEL', IMG: '', OQ00000224: 'Y' }],
  [clientView, ['编辑'], 'CC/CC_GCDNEWQVR/gcdnewedit', { TYPE: 'EDIT' }],
])('%s, known by its instance alone, hands %s what it needs', async (path, control, page, extras) => {
  const { view } = await open(path, { U_GCRWD_BZ2: '合格' })
  await act(view, ...control)
  const { window } = await top()
  expect([window.path, window.extras]).toMatchObject([`html/${page}`, extras])
})

test.each([
  [headView, '派工', '删除', 'NT_DELETEGCRWPG'],
  [lineView, '派工', '取消派工', 'DC_GCRWPG_DEL'],
  [lineView, '收款', '删除', 'DC_GCRWSK_DEL'],
  [lineView, '交单', '删除', 'DC_GCRWJD_DEL'],
])('%s: a row of %s goes only when the server has let it go', async (path, tab, button, operation) => {
  const { view } = await open(path)
  await view.tap(tab)
  const before = paneRows(view)
  async function remove(reply: string) {
    const buttons = [...view.element.querySelectorAll<HTMLElement>('.swipe-actions button')]
    // Several rows can have a button of this name; the last one is taken.
    buttons
      .filter(({ textContent }) => textContent?.trim() === button)
      .at(-1)!
      .click()
    await top()
    await choose(reply)
  }
  await remove('取消')
  answer(operation, refused('不行'))
  await remove('确认')
  // One request after two attempts: the cancelled question has sent nothing, and the refused
  // request has left the row where it was.
  expect([paneRows(view), sentTo(operation).length]).toEqual([before, 1])
  answer(operation, () => undefined)
  await remove('确认')
  expect(paneRows(view)).toBe(before - 1)
  // A reload must not bring the row back, so it has to be gone from the server too and not just
  // from the pane.
  view.window.fire('refresh1', {})
  expect(paneRows(await top())).toBe(before - 1)
})

test('a claim, its cancelling and the cancelled completion show at once', async () => {
  const { view, order } = await open(lineView, { U_GCRWD_ZT: '3' })
  // All three steps run in one window that is never reopened, so the menu must follow the new
  // state: `U_GCRWD_ZT` goes from 3 to 2, and the claim then writes the user into `U_GCRWD_QDRID`.
  await act(view, '取消整单完工')
  await choose('是')
  expect([order.U_GCRWD_ZT, ...toasts()]).toEqual(['2', '成功取消整单完工！'])
  await act(view, '抢单')
  expect([order.U_GCRWD_QDRID, ...toasts()]).toEqual(['SALES', '抢单成功！'])
  await act(view, '取消抢单')
  await choose('是')
  expect(order.U_GCRWD_QDRID).toBe('')
})

test('the remark takes the quotation; only a filled one asks first, and stays when the question is left', async () => {
  const { view, order } = await open(headView, { U_GCRWD_BZ: '' })
  await view.tap('报价明细')
  const once = order.U_GCRWD_BZ
  await view.tap('报价明细')
  await dismiss()
  // Still one request: the first tap filled the empty remark without a question, and leaving the
  // question of the second tap sent nothing.
  expect(sentTo('DC_GCD_UPTBZBYSOMXINF')).toHaveLength(1)
  await view.tap('报价明细')
  await choose('是')
  // Makes sure that the first text was a real one; otherwise finding it twice below would prove
  // little.
  expect(once).toContain('×')
  expect(view.text).toContain(`${once} ${once}`)
})

test('a note is written on what a colleague has written meanwhile, and on nothing old', async () => {
  const { view, order } = await open(headView, { U_GCRWD_BZ: '' }, { OQ00000265: 'Y' })
  // Changed behind the view's back, which still shows the remark as it was on opening. Only a
  // fresh reading can make the next tap ask before it writes.
  order.U_GCRWD_BZ = '同事的批注'
  await view.tap('报价明细')
  await dismiss()
  expect(sentTo('DC_GCD_UPTBZBYSOMXINF')).toEqual([])
  await act(view, '批注')
  const dialog = await top()
  expect(dialog.value('BZ')).toBe('同事的批注')
  await dialog.back()
  // If the fresh reading fails, no dialog may open, since it would offer the old note for editing
  // and a save would overwrite the newer one.
  answer('DC_GCD_VIEW', refused('系统繁忙'))
  await act(view, '批注')
  expect((await top()).window).toBe(view.window)
})

test('where there is hardly a network, photos can be taken for an order of the head form, but not deleted', async () => {
  const { view } = await open(headView)
  // Set after the view has loaded: deleting needs the current record and stops here, while taking
  // photos manages with what the view already has.
  answer('DC_GCD_VIEW', refused('无法连接'))
  await act(view, '照片', '删除照片')
  expect((await top()).window).toBe(view.window)
  await act(view, '照片', '编辑照片')
  expect((await top()).window).toMatchObject({ id: 'gcdimg', extras: { RWDID: ids[headView] } })
})

test.each([
  ['DC/DC_GCDNEW/gcdnewview', '派工', '新增派工'],
  ['CC/CC_SGGCBG/sggcbgview', '操作', '销售订单变更'],
  ['SO/SO_SOBG/sobglist', '新增'],
])('a parameter that comes late to %s opens nothing over the page that the user has gone on to', async (path, ...taps) => {
  logIn(userOf(`html/${path}`))
  const page = await visit(`html/${path}`, await extrasOf(`html/${path}`))
  // Held back only once the page stands, so that it delays the question behind the tap and not the
  // opening. It is let through after the user has moved to another page.
  const parameter = late(answered({}))
  answer('PUB_ROLECSBYID', parameter)
  for (const caption of taps) await (caption === '新增派工' ? page.tapOn(`[aria-label=${caption}]`) : page.tap(caption))
  await visit('html/sys/about')
  await parameter.arrive()
  expect((await top()).window.id).toBe('about')
})

test('open steps are approved by whoever may', async () => {
  const { view } = await open(lineView, {}, { OQ00000313: 'Y' })
  await act(view, '照片', '审核')
  await choose('是')
  expect(toasts()).toEqual(['已审核1个进度！'])
  // `OQ00000312` set to N takes the approval away from the line view, and the client view doesn't
  // offer it even with both parameters on.
  for (const [path, OQ00000312] of [
    [lineView, 'N'],
    [clientView, 'Y'],
  ]) {
    const other = await open(path, {}, { OQ00000313: 'Y', OQ00000312 })
    await other.view.tap('照片')
    expect(other.view.text).not.toContain('审核')
  }
})

/**
 * A stored list as the server keeps it. The name is also the category, so photo "b" falls under
 * the "铭牌" of `groups`.
 */
const photos = (...names: string[]) => JSON.stringify({ retData: names.map((name) => ({ url: `P\\${name}`, IMGFLID: name })) })
/**
 * The line view shows the newest step first: the lists give a, b and then c, turned round to c, b,
 * a, and the broken list adds nothing. The client view leaves out b, which lies in list 9. The
 * step with an empty note must leave no gap between "一" and "二".
 */
const steps = [
  { GCRWDJD_IMAGE: photos('a'), GCRWDJD_IMAGE9: photos('b'), GCRWDJD_IMAGE2: 'broken', Isthumb: 'Y', GCRWDJD_BZ: '一' },
  { GCRWDJD_BZ: '' },
  { GCRWDJD_IMAGE: photos('c'), GCRWDJD_BZ: '二', GCRWDJD_XTJDMC: '打压' },
]
/**
 * `IMG` comes as a text here, not as rows. Only the group whose type equals `U_GCRWD_RWLX` may
 * supply the note, so "别类" must not follow the label.
 */
const groups = {
  U_GCRWD_RWLX: '1',
  Isthumb: '0',
  OQ00000266: 'Y',
  IMGFL: [{ IMGFL_ID: 'b', IMGFL_MC: '铭牌' }],
  IMG: JSON.stringify([
    { MIMAGE_IMAGE: photos('a'), MIMAGE_IMAGE9: photos('b'), MIMAGE_RWLXID: '1', MIMAGE_BZ: '本类' },
    { MIMAGE_RWLXID: '2', MIMAGE_BZ: '别类' },
  ]),
}
test.each([
  [lineView, { IMG: steps }, ['c', 'thumb/b', 'thumb/a'], /一。二/],
  [clientView, { IMG: steps }, ['thumb/c', 'thumb/a'], /打压/],
  [headView, groups, ['a', 'b'], /铭牌.*照片说明本类/],
])('%s shows its photos', async (path, record, addresses, text) => {
  logIn()
  // Both operations get the same record, so the table needn't say which of them a view reads.
  for (const operation of ['DC_GCD_VIEW', 'DC_GCDNEW_VIEW']) answer(operation, answered(record))
  const view = await visit(`html/${path}`)
  await view.tap('照片')
  expect([...view.element.querySelectorAll('.photo img')].map((image) => image.getAttribute('src')!.split('/P/')[1])).toEqual(addresses)
  expect(view.text).toMatch(text)
})

test('the view of a contract order leaves when it is refused, but not when only its edit is', async () => {
  logIn('BOSS')
  await visit('html/CC/CC_GCDKUVF/gcdlist')
  const view = await visit('html/CC/CC_GCDKUVF/gcdview', { ID: 'gone' })
  expect(sentTo('CC_GCDKUVF_VIEW')).toMatchObject([{ ID: 'gone', WFID: '', WFINST: '' }])
  expect([view.window.closed, ...toasts()]).toEqual([true, '工程任务单不存在！'])

  const known = await visit('html/CC/CC_GCDKUVF/gcdview', { ID: 'RW260034' })
  answer('WF_GETWFMENURIGHT', answered({ CanEdit: true }))
  // Refused only after the view has loaded, so it meets the reading that the edit starts with: the
  // toast appears and the view stays.
  answer('CC_GCDKUVF_VIEW', refused('系统繁忙'))
  expect([(await known.run('编辑')).window, ...toasts()]).toEqual([known.window, '系统繁忙'])
})

// The numbers are swapped on purpose: RW260034 is opened in the contract view above, and RW260001
// is the head view's own order.
test.each([
  ['DC/DC_GCD/gcdview', { sRWDID: 'RW260034' }],
  ['CC/CC_GCDKUVF/gcdview', { ID: 'RW260001' }],
])('%s has a working bar for the orders of the other edition, which its list shows too', async (path, extras) => {
  logIn('BOSS')
  const view = await visit(`html/${path}`, extras)
  await view.tap('日志')
  expect([(await top()).window.id, ...toasts()]).toEqual(['wftracelist'])
})
