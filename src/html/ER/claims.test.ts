/*
 * Tests expense claims in their two versions and in the office entry, against a simulated server
 * that is set up again before each test. Most steps go through the pages: a claim is added or
 * opened, its type, payee, department and company are picked, and its lines get amounts. The
 * results are read from the save requests, from the server's tables or from the view that opens
 * afterwards. Several tests queue a refusal or a lost answer first, to see that what the user
 * entered survives it.
 */
import { beforeEach, expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { askReply } from '@/logic/ask'
import { today } from '@/logic/values'
import {
  addIn,
  answer,
  answered,
  answerPicker,
  childOf,
  choose,
  logIn,
  pick,
  pickDate,
  refused,
  sentTo,
  toasts,
  top,
  visit,
} from '@/testing/client'

const [first, second] = ['html/ER/ER_FYBXWH/', 'html/ER/ER_FYBXWHNEW/']
let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn('FINANCE')))

const add = (folder: string) => addIn(`${folder}feiyongbaoxiao`)
/**
 * Brings a claim of the first version to the point where its proposed lines are shown. The start
 * date has to come first, since the type cannot be picked without it; the toast checks this on the
 * way.
 */
async function travelClaim() {
  const { list, editor } = await add(first)
  await editor.tapOn('[data-field=BXDID] button')
  expect(toasts()).toEqual(['发生日期(起)不允许为空!'])
  await pickDate(editor, 'FFYRQ', '2026-03-02')
  await pick(editor, 'BXDID', { ID: 'BX011', MSG: 'BX011' })
  await editor.tap('费用详情')
  return { list, editor }
}
/**
 * Types into whichever window is on top, so the caller must have opened a line editor before.
 */
async function enterAmount(amount: string) {
  const lines = await top()
  await lines.type('FYMXJE', amount)
  await lines.tap('确定')
}

test('a claim type proposes lines, of which those with an amount are saved with the payee', async () => {
  const { list, editor } = await travelClaim()
  await editor.tapOn('[aria-label=编辑明细]')
  // This button opens no window here; tapping the line itself does.
  expect((await top()).window).toBe(editor.window)
  await editor.tap('住宿费')
  // The refused text leaves the line editor open, which is why the next call can type into the
  // same window without opening it again.
  await enterAmount('一百')
  expect(toasts()).toEqual(['原币金额为非数值型，请重新输入！'])
  await enterAmount('0150.10')
  await editor.tapOn('[aria-label=添加明细]')
  await enterAmount('80.2')
  // 150.10 + 80.2, shown with two decimals; the leading zero of '0150.10' is gone, and the save
  // below carries '150.1'.
  expect(editor.value('BXJE')).toBe('230.30')

  await editor.type('ZFDX', 'GYS')
  expect(editor.value('ZFDXID')).toBe('请选择')
  await editor.type('ZFDX', 'QT')
  await editor.tap('保存')
  expect(toasts()).toEqual(['请选择支付对象'])
  await editor.type('ZFDXMC', '马先生')
  await editor.type('ZY', '去"杭州"')
  await editor.tap('保存')
  // Only the start date was picked, so the end date is the current day.
  const line = { FFYRQ: '2026-03-02', LFYRQ: today(), ZFDX: 'QT', ZFDXID: '', ZFDXMC: '马先生', BZ: '' }
  // Proposed lines without an amount are left out, and the others keep their numbers 2 and 5
  // instead of being counted anew.
  expect(JSON.parse(sentTo('ER_FYBXWH_SAVE')[0].FYBXDMX)).toEqual([
    { ...line, XH: '2', FYXMID: '0112', YBFYJE: '150.1' },
    { ...line, XH: '5', FYXMID: '0114', YBFYJE: '80.2' },
  ])
  // The quotation marks in the reason have to come back from the server unchanged for this text to
  // be found.
  await list.tap('去"杭州"')
  expect((await top()).text).toMatch(/报销金额230.30\*支付类型其他\*支付对象马先生/)
})

test('a claim type whose items are refused is not taken, and can be chosen again', async () => {
  const { editor } = await travelClaim()
  answer('OA_GETFYXM', refused('忙'))
  await pick(editor, 'BXDID', { ID: 'BX012', MSG: 'BX012' })
  // Type and lines change together: as the new items did not arrive, the former type stays along
  // with its lines.
  expect([editor.value('BXDID'), editor.text.includes('住宿费')]).toEqual(['BX011', true])

  // Answering undefined lifts the refusal and lets the simulated server reply by itself.
  answer('OA_GETFYXM', () => undefined)
  await pick(editor, 'BXDID', { ID: 'BX012', MSG: 'BX012' })
  expect(editor.text).toContain('礼品费')
  await editor.tapOn('[data-field=CDWLDW] button')
  expect((await top()).text).toContain(server.find('KH', 'KH_TYBZ', 'N')!.KH_MC)
})

test('another claim type takes lines that have an amount only when the user says so', async () => {
  const { editor } = await travelClaim()
  await editor.tap('住宿费')
  await enterAmount('150')
  // The order matters: '否' leaves type and total untouched, so the second round starts from the
  // same claim, and '是' then drops the 150.
  for (const [said, type, total] of [
    ['否', 'BX011', '150.00'],
    ['是', 'BX012', '0.00'],
  ]) {
    await pick(editor, 'BXDID', { ID: 'BX012', MSG: 'BX012' })
    await choose(said)
    expect([editor.value('BXDID'), editor.value('BXJE')]).toEqual([type, total])
  }
})

test.each([
  [first, 'ER_FYBXWH', 'FY_BXD'],
  [second, 'ER_FYBXWHNEW', 'ER_FYBXD'],
])('%s opened by its task is edited without loss and deleted by its own number', async (folder, version, WFID) => {
  // Handing over the existing server changes the user but keeps the data.
  logIn('BOSS', server)
  // Index 0 of a reply holds its result, so the first claim stands at index 1.
  const { FYBXD_FYBXDID: BXID, FYBXD_WFINST: WFINST } = (await askReply(`${version}_RUN`, { WFLX: 'W' }))![1]
  const before = await askReply(`${version}_VIEW`, { BXID })
  const view = await visit(`${folder}feiyongbaoxiaoview`, { WFID, WFINST })
  await view.run('编辑')
  await (await top()).tap('保存')
  expect((await top()).window).toBe(view.window)
  // An edit saved without a change must give the same claim back, whatever the editor does not
  // show included.
  expect(await askReply(`${version}_VIEW`, { BXID })).toMatchObject(before!)

  await view.tap('删除')
  await choose('删除')
  // The view was opened with the task's WFID and WFINST only, so the claim's own number must have
  // come from the loaded data.
  expect(sentTo(`${version}_DEL`)).toEqual([{ WFINST, BDO: { FYBXDID: BXID } }])
  expect(server.find('FYBXD', 'FYBXD_FYBXDID', BXID)).toBeUndefined()
})

test('a claim that pays two parties still does after an edit, unless another payee is chosen', async () => {
  logIn('BOSS', server)
  const { FYBXD_FYBXDID: BXID } = (await askReply('ER_FYBXWH_RUN', { WFLX: 'W' }))![1]
  // A function and not a list, because the rows have to be read again after each save.
  const payees = () =>
    server
      .table('FYBXDMX')
      .filter(({ FYBXDMX_FYBXDID }) => FYBXDMX_FYBXDID === BXID)
      .map(({ FYBXDMX_ZFDXID }) => FYBXDMX_ZFDXID)
  // The last line gets a payee of its own, which makes two for the claim; the size 2 checked below
  // confirms that the data really starts out that way.
  const line = server.table('FYBXDMX').findLast(({ FYBXDMX_FYBXDID }) => FYBXDMX_FYBXDID === BXID)!
  Object.assign(line, { FYBXDMX_ZFDX: 'GYS', FYBXDMX_ZFDXID: 'G002', FYBXDMX_ZFDXMC: '森拓空调' })
  const before = payees()
  const view = await visit(`${first}feiyongbaoxiaoview`, { sBXID: BXID })
  await view.run('编辑')
  await (await top()).tap('保存')
  expect([payees(), new Set(before).size]).toEqual([before, 2])

  const editor = await view.run('编辑')
  await pick(editor, 'ZFDXID', { ID: 'W001', MSG: '马先生' })
  await editor.tap('保存')
  // Choosing a payee in the head puts him on all lines, the one with a different payee included.
  expect(new Set(payees())).toEqual(new Set(['W001']))
})

test('a payee that is typed over a stored one does not keep his id', async () => {
  const stored = { FYBXD_ZFDX: 'QT', FYBXD_ZFDXID: 'W001', FYBXD_ZFDXMC: '马先生', FYBXD_ZY: '房租' }
  const editor = await visit(`${second}FYBXWH`, { TYPE: 'EDIT', FYBX: answered(stored) })
  await editor.tap('报销信息')
  await editor.type('ZFDXMC', '牛先生')
  await editor.tap('保存')
  // The stored id W001 belongs to the old name, so typing another name has to send an empty id
  // with it.
  expect(sentTo('ER_FYBXWHNEW_SAVE')).toMatchObject([{ BDO: { ZFDXID: '', ZFDXMC: '牛先生' } }])
})

test('the lines of a claim follow its head: the department that bears them, and the company that their items belong to', async () => {
  await add(second)
  // Adding in the second version opens the item picker first; the editor is on top only once that
  // is answered.
  await answerPicker({ ID: '0111' })
  const editor = await top()
  const department = () => editor.find('.line-block [data-field=CDBM] .field-value').textContent
  expect(department()).not.toBe('请选择')
  await editor.tap('报销信息')
  await editor.tapOn('[aria-label=清空承担部门]')
  expect(department()).toBe('请选择')
  const lines = () => editor.texts('.line-block').length
  const company = editor.value('KJDWID')
  await pick(editor, 'KJDWID', { ID: '02', MSG: '苏州' })
  // Refusing the question undoes the pick itself: company, department and line are as before.
  await choose('否')
  expect([editor.value('KJDWID'), editor.value('SQBM'), lines()]).toEqual([company, '财务部', 1])
  await pick(editor, 'KJDWID', { ID: '02', MSG: '苏州' })
  await choose('是')
  // Agreeing empties the department and removes the lines, as both belonged to the former company.
  expect([editor.value('KJDWID'), editor.value('SQBM'), lines()]).toEqual(['苏州', '请选择', 0])
})

test('a department that is chosen again leaves those that were chosen since to bear the costs', async () => {
  // Gives the ids '1003' for finance and '1004' for the store.
  const [finance, store] = ['财务部', '仓储部'].map((MSG, place) => ({ ID: `${1003 + place}`, MSG }))
  const { editor: former } = await add(first)
  // SQBM is picked before CDBM, so that the bearing department is the later choice, which picking
  // the same SQBM again must not overwrite.
  for (const [field, choice] of Object.entries({ SQBM: finance, CDBM: store })) await pick(former, field, choice)
  await pick(former, 'SQBM', finance)
  expect(former.value('CDBM')).toBe('仓储部')

  await add(second)
  await answerPicker({ ID: '0111' })
  const editor = await top()
  await editor.tap('报销信息')
  await pick(editor, 'CDBM', finance)
  // The line now departs from the head, and picking the head's unchanged department once more has
  // to leave it so.
  await editor.tapOn('.line-block [data-field=CDBM] button')
  await answerPicker(store)
  await pick(editor, 'CDBM', finance)
  expect(editor.find('.line-block [data-field=CDBM]').textContent).toContain('仓储部')
})

test('a claim without a company takes one, and keeps its lines', async () => {
  const stored = { FYBXD_KJDWID: null, BXMX: [{ FYBXDMX_XH: '1', FYBXDMX_FYXMID: '0111', FYBXDMX_YBFYJE: '80' }] }
  const editor = await visit(`${second}FYBXWH`, { TYPE: 'EDIT', FYBX: answered(stored) })
  await editor.tap('报销信息')
  await pick(editor, 'KJDWID', { ID: '02', MSG: '苏州' })
  // With no company before, there is nothing for the lines to conflict with, so no question is
  // asked and the line stays.
  expect([shownDialogs.dialogs, editor.texts('.line-block').length]).toEqual([[], 1])
})

test('expense items that were picked outlast a busy moment of the server', async () => {
  await add(second)
  // Counts the requests that carry a FYXMLIST and refuses while there is exactly one. The picker's
  // own requests have none and pass, and so does a second try for the picked items, which
  // therefore arrive without a toast.
  answer('DLG_FYXM_RUN', () => (sentTo('DLG_FYXM_RUN').filter(({ FYXMLIST }) => FYXMLIST).length === 1 ? refused('系统繁忙') : undefined))
  await answerPicker({ ID: '0111,0112' })
  expect([toasts(), (await top()).texts('.line-block').length]).toEqual([[], 2])
})

test('a claim of the second version starts with its items, and opens in its view once saved', async () => {
  await add(second)
  await answerPicker({ ID: '0111,0121' })
  const editor = await top()
  await editor.tapOn('.line-block:last-child [aria-label=删除]')
  await editor.tapOn('[aria-label=添加明细]')
  await answerPicker({ ID: '0112' })
  await editor.type('YBFYJE', '1,292.50')
  // Entering the field again must not disturb the thousands separator; the save further down sends
  // 1292.50 without it.
  await editor.tapOn('[data-field=YBFYJE] input')
  expect(editor.value('YBFYJE')).toBe('1,292.50')
  await editor.tap('保存')
  expect([toasts(), editor.element.querySelector('.fault')?.textContent]).toEqual([
    ['报销事由不允许为空！'],
    expect.stringContaining('报销事由'),
  ])

  await pick(editor, 'KJDWID', { ID: '01', MSG: '01' })
  // The company picked just before travels to the department picker as KJDWID.
  expect((await pick(editor, 'SQBM', { ID: '1003', MSG: '1003' })).extras).toEqual({
    sMulti: 'N',
    KJDWID: '01',
    BMCS: 'OQ00000133',
    LX: 'SQBM',
  })
  await pick(editor, 'CDBM', { ID: '1004', MSG: '仓储部' })
  await editor.type('SKRZH', '6222')
  await editor.type('ZFDX', 'KH')
  // Another payment type clears both the payee and the account number typed for the former one.
  expect([editor.value('ZFDXID'), editor.value('SKRZH')]).toEqual(['请选择', ''])
  expect((await pick(editor, 'ZFDXID', { ID: 'K1', MSG: '王先生' })).path).toBe('html/pub/selkh')
  await editor.type('ZY', '出差')
  await editor.tap('保存')

  const [sent] = sentTo('ER_FYBXWHNEW_SAVE')
  const line = { FFYRQ: '', LFYRQ: '', CDBM: '1004', CDWLDW: '', SOID: '', LXID: 'BX011', BZ: '' }
  expect(sent.BDO).toMatchObject({ FYBXDID: '', BXRRYID: 'FINANCE', BXRRYMC: '赵静', ZFDX: 'KH', ZFDXID: 'K1', ZFDXMC: '王先生' })
  // The added line is number 3, since 2 belonged to the removed one. Its amount was never typed
  // and is sent as '0', and both lines bear the head's department 1004.
  expect(JSON.parse(sent.FYBXDMX)).toEqual([
    { ...line, XH: '1', FYXMID: '0111', YBFYJE: '1292.50' },
    { ...line, XH: '3', FYXMID: '0112', YBFYJE: '0' },
  ])
  expect((await top()).text).toContain('结算对象名称王先生报销金额1292.50')
})

test('the office entry forgets the payee of another payment type, and files a claim that waits for its writer', async () => {
  const head = await visit('html/oa/feiyongbaoxiaoadd')
  await pick(head, 'sBXDLX', { ID: 'BX012', MSG: 'BX012' })
  await pickDate(head, 'sFSKSRQ', '2026-03-02')
  await head.type('sZY', '请客')
  await head.type('sZFDXLX', 'GYS')
  await head.tap('下一步')
  expect(toasts()).toEqual(['请选择支付对象'])
  expect((await pick(head, 'sDXID', { ID: 'G001', MSG: '恒暖' })).path).toBe('html/pub/selGYS')
  expect((await pick(head, 'sBMID', { ID: '1004', MSG: '1004' })).path).toBe('html/pub/selBM')
  await head.tap('下一步')

  const items = await top()
  await items.type('FYMXJE', '88.5')
  // Another proposed line still has no amount, which blocks the whole claim until that line is
  // removed.
  await items.tap('提交')
  expect(toasts()).toEqual(['请输入金额'])
  await items.tapOn('.line-block:last-child [aria-label=删除]')
  await items.tap('提交')
  expect(sentTo('OA_ADDFYBX')).toMatchObject([
    { BXJE: 88.5, SQBM: '1004', ZFDX: 'GYS', ZFDXID: 'G001', ZFDXMC: '恒暖', FFYRQ: '2026-03-02', LFYRQ: today() },
  ])
  // A successful filing closes the second page and the first one behind it.
  expect([head.window.closed, items.window.closed, toasts()]).toEqual([true, true, ['保存成功！']])
  expect((await visit(`${first}feiyongbaoxiao`)).text).toContain('报销金额88.50报销状态填写报销单报销事由请客')
})

test('an office claim whose answer was lost is not filed again without a question', async () => {
  const head = await visit('html/oa/feiyongbaoxiaoadd')
  await pick(head, 'sBXDLX', { ID: 'BX012', MSG: 'BX012' })
  await pickDate(head, 'sFSKSRQ', '2026-03-02')
  await head.type('sZY', '请客')
  await head.tap('下一步')
  const items = await top()
  // Setting a value by script raises no event, so input is dispatched by hand for the page to
  // notice the amounts.
  for (const box of items.element.querySelectorAll('[data-field=FYMXJE] input'))
    Object.assign(box, { value: '5' }).dispatchEvent(new Event('input'))
  // The request fails without a reply, so the page cannot know whether the claim was filed.
  answer('OA_ADDFYBX', () => Promise.reject(new Error('lost')))
  await items.tap('提交')
  // Not awaited, because going back first raises a question that the next step answers.
  void items.back()
  await choose('退出')
  await head.tap('下一步')
  await choose('取消')
  // The warning appears on the way to the second page, and cancelling it stays on the first.
  expect((await top()).window).toBe(head.window)
})

test('the total of an office claim is that of its amounts on paper', async () => {
  answer('OA_GETFYXM', answered({ BXDDYXM_FYXMID: '1' }, { BXDDYXM_FYXMID: '2' }))
  const items = await visit('html/oa/feiyongbaoxiaoadd2', { sFSKSRQ: today(), sFSJSRQ: today() })
  await items.type('FYMXJE', '0.1')
  Object.assign(items.find('.line-block:last-child [data-field=FYMXJE] input'), { value: '0.2' }).dispatchEvent(new Event('input'))
  await items.tap('提交')
  // Plain floating point would make 0.1 + 0.2 into 0.30000000000000004; the exact 0.3 shows that
  // the total is rounded.
  expect(sentTo('OA_ADDFYBX')).toMatchObject([{ BXJE: 0.3 }])
})

test('the list starts with what waits, and pages by the last claim shown', async () => {
  // Numbers run down from BX30 to BX21, so BX21 is the last one shown and the point from which the
  // next page is asked.
  const claims = Array.from({ length: 10 }, (_, index) => ({ FYBXD_FYBXDID: `BX${30 - index}` }))
  answer('ER_FYBXWHNEW_RUN', ({ GETLX }) => (GETLX === 'TOP' ? answered({}, ...claims) : refused('没有更多数据！')))
  const list = childOf(await visit(`${second}feiyongbaoxiao`))
  await list.pullUp()
  expect(sentTo('ER_FYBXWHNEW_RUN')).toMatchObject([
    { STARTID: -1, GETLX: 'TOP', WFLX: 'W', GETCOUNT: 10 },
    { STARTID: 'BX21', GETLX: 'BOTTOM' },
  ])
  // A refused next page brings its message but leaves the ten loaded claims in place.
  expect([list.element.querySelectorAll('.card').length, toasts()]).toEqual([10, ['没有更多数据！']])
})
