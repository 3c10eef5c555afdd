/*
 * Drives the purchasing pages through a test client and checks what they show and send. A test
 * opens a page, scripts the server's reply to a named operation with answer, works the fields,
 * buttons and pickers, and then compares toasts, field values and the recorded requests.
 * Operations that are not scripted are served by the application held in the shared variable,
 * which is assigned before each test, so its tables can be compared with the pages. Steps are
 * awaited one after another, because a picker or dialog must be on top before it can be answered.
 * The later tests switch that same application to another user and work on records it already
 * holds.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Application } from '../../../server/app'
import { processOf, tasks } from '../../../server/workflow'
import { shownDialogs } from '@/platform/dialogs'
import { daysFromToday, today, type Row } from '@/logic/values'
import {
  addIn,
  answer,
  answered,
  answerPicker,
  choose,
  lastSentTo,
  logIn,
  pick,
  pickDate,
  pickFrom,
  refused,
  sentTo,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

let server: Application
// The void keeps the application from being returned, since vitest takes a function returned from
// beforeEach as a cleanup to call after the test.
beforeEach(() => void (server = logIn('STORE')))

/**
 * Returns the list as well as the editor, because a save is also checked in the list behind it.
 * The editor is left on the tab of the lines, where the add and edit buttons used by the tests
 * are.
 */
async function adding(path = 'html/PO/PO_PLCGSQ/plcgsqlist') {
  const { list, editor } = await addIn(path)
  await editor.tap('申请明细')
  return { list, editor }
}
/**
 * The clicks are dispatched one after the other without waiting; only the confirmation is awaited.
 * A caller that expects a question must therefore answer it after this returns.
 */
async function tickAll(picker: Visit) {
  picker.element.querySelectorAll<HTMLElement>('.tick').forEach((box) => box.click())
  await picker.tap('确认')
}
/**
 * The lines travel as JSON text inside the request, so they are parsed before comparison. Only the
 * latest request of the operation is read; a test that saves twice must look between the saves or
 * index sentTo itself.
 */
const savedLines = (operation = 'PO_PLCGSQ_SAVE'): Row[] => JSON.parse(lastSentTo(operation).DLXQCGMX)

test('materials and packages are priced, changed and saved, and shut out sales orders', async () => {
  const { list, editor } = await adding()
  // A part of package P: 3 pieces costing 150 per package. Two packages give 2 × 3 = 6 pieces, a
  // price of 150 / 3 = 50 and an amount of 300. The copy with a quantity of 0 has nothing to
  // divide by, so its price is expected to be 0 while its amount stays 2 × 150 = 300.
  const component = { WL_WLID: 'QF.HC01', TCWLID: 'P', TC: 'Y', CGMBSL: '3', CGMBJE: '150' }
  const prices = answered({ WL_WLID: 'BG.HN02', WLCW_BZCB: '10.5', TCWLID: '' }, component, { ...component, CGMBSL: '0' })
  // The request being answered is already counted, so a length of 1 means the first attempt. That
  // one is refused and a later one gets the prices, which shows that the picked materials survive
  // a refusal.
  answer('PO_PLCGSQ_SELWL', () => (sentTo('PO_PLCGSQ_SELWL').length === 1 ? refused('系统繁忙') : prices))
  await editor.tapOn('[aria-label=添加明细]')
  await answerPicker({ ID: 'BG.HN02,P', SL: { 'BG.HN02': '2', P: '2' } })
  await editor.tap('按销售订单开')
  // The list is compared as a whole, so the refused price request must have left no toast either.
  expect(toasts()).toEqual(['申请明细不为空，不允许按销售订单开！'])
  await editor.tap('保存')
  // The line with quantity 0 does not hold the request back: the message is there, and yet the
  // sent lines can be read below. The editor stays open for the corrections that follow.
  expect(toasts()[0]).toContain('需求数量必须大于0')
  expect(savedLines().map(({ XH, XQSL, JG, JE }) => [XH, XQSL, JG, JE])).toEqual([
    ['2', '2.000', '10.5000', '21.00'],
    ['3', '6.000', '50.0000', '300.00'],
    ['4', '0.000', '0.0000', '300.00'],
  ])

  await editor.tapOn('[aria-label=编辑明细]')
  const lines = await top()
  // Typing an amount works backwards to the price: 100 / 3 is kept with four decimals as 33.3333.
  // The quantity is typed first, as the price is derived from both.
  await lines.type('XQSL', '3')
  await lines.type('JE', '100')
  // Removes the line with quantity 0, which would otherwise be turned down again. The two that
  // remain keep their numbers 2 and 3.
  await lines.tapOn('.line-block:last-child .remove')
  await lines.tap('确定')
  await pickDate(editor, 'XQRQ', daysFromToday(-1))
  await editor.tap('保存')
  expect(toasts()).toEqual(['需求日期不允许小于当前日期！'])
  await pickDate(editor, 'XQRQ', today())
  await editor.tap('保存')
  // Matching an array also compares its length, so this proves that the removed line is gone.
  expect(savedLines()).toMatchObject([{ XQSL: '3', JG: '33.3333', JE: '100.00' }, { XH: '3' }])
  // The list was opened before the editor and is not visited again, so it has to pick up the saved
  // request by itself.
  expect(list.find('.card').textContent).toContain(server.table('DLXQCG')[0].DLXQCG_ID)
})

test('order lines that are taken again stay as they are, and none may ask for more than is left', async () => {
  const { editor } = await adding()
  // Scripts the order lines first and then picks order S, since confirming the picker sets off the
  // request for them. Each line may ask for at most 5, its KSQSL. The date carries a time, which
  // the saved request must not have.
  async function take(...numbers: string[]) {
    answer(
      'PO_PLCGSQSOMX_RUN',
      answered(...numbers.map((SOMX_SOXH) => ({ SOMX_SOID: 'S', SOMX_SOXH, SOMX_WLID: `M${SOMX_SOXH}`, KSQSL: '5' }))),
    )
    await editor.tap('按销售订单开')
    await answerPicker({ SOID: 'S', KJDWID: '01', XQRQ: `${today()}T00:00:00`, BMID: '1002', BMMC: '工程销售部' })
  }
  await editor.type('BZ', '急用')
  await take('1', '10')
  await take('10', '2')
  await take('2')
  expect(toasts()).toEqual(['所选销售订单的明细都已在申请中！'])
  await editor.tapOn('[aria-label=添加明细]')
  expect(toasts()).toEqual(['销售订单生成的采购申请单，不允许新增！'])
  await editor.tap('保存')
  // The remark typed beforehand is kept in front, and the order number is appended once although
  // order S was picked three times.
  expect(sentTo('PO_PLCGSQ_SAVE')[0].BDO).toMatchObject({
    LY: 'X',
    XQRQ: today(),
    SQBMID: '1002',
    BZ: '急用；按销售订单开，订单号:S',
  })
  expect(savedLines()).toMatchObject([
    { XH: '2', SOXH: '1', KJDWIDZD: '01' },
    { XH: '3', SOXH: '10' },
    { XH: '4', SOXH: '2' },
  ])

  await editor.tapOn('[aria-label=编辑明细]')
  const lines = await top()
  // 5.5 exceeds the 5 that are left for M1. The refusal leaves the dialog of lines open, so the
  // removals below can go on in it.
  await lines.type('XQSL', '5.5')
  await lines.tap('确定')
  expect(toasts()).toEqual(['物料编码[M1]的需求数量不允许大于可申请数量！'])
  // The selector is looked up anew each time and the taps are awaited, so the lines go one by one
  // as the next moves up.
  for (let line = 0; line < 3; line++) await lines.tapOn('.remove')
  await lines.tap('确定')
  await editor.tap('保存')
  // With its order lines gone, the request no longer counts as made from sales orders: LY goes
  // from X to Z.
  expect(sentTo('PO_PLCGSQ_SAVE')[1]).toMatchObject({ BDO: { LY: 'Z' }, DLXQCGMX: '' })
})

test('sales orders that were picked are not lost to a busy moment of the server', async () => {
  const { editor } = await adding()
  const line = { SOMX_SOID: 'S', SOMX_SOXH: '1', SOMX_WLID: 'M1', KSQSL: '5' }
  answer('PO_PLCGSQSOMX_RUN', () => (sentTo('PO_PLCGSQSOMX_RUN').length === 1 ? refused('系统繁忙') : answered(line)))
  await editor.tap('按销售订单开')
  await answerPicker({ SOID: 'S', KJDWID: '01', XQRQ: today(), BMID: '1002', BMMC: '工程销售部' })
  // No toast and one line: the refused first request was repeated without the user having to pick
  // the order again.
  expect([toasts(), editor.texts('.card').length]).toEqual([[], 1])
})

test('a project that was typed or stored outlasts sales orders without one, unlike that of former orders', async () => {
  const { editor } = await adding()
  const line = { SOMX_SOID: 'S', SOMX_WLID: 'M1', KSQSL: '5' }
  // Uses the number of requests so far as the line number, so every picking brings a new line.
  // With a repeated number the lines would count as already taken, and the project would not be
  // put to the test.
  answer('PO_PLCGSQSOMX_RUN', () => answered({ ...line, SOMX_SOXH: `${sentTo('PO_PLCGSQSOMX_RUN').length}` }))
  // The project is spread last and replaces the blank defaults, so an empty argument stands for an
  // order without a project.
  async function take(project: Row, request = editor) {
    await request.tap('按销售订单开')
    await answerPicker({ SOID: 'S', KJDWID: '01', XQRQ: today(), BMID: '1002', BMMC: '工程销售部', BBXMBM: '', BBXMMC: '', ...project })
    return ['BBXMBM', 'BBXMMC'].map((name) => request.value(name))
  }
  await editor.type('BBXMMC', '滨江')
  // The awaits in the array run from left to right, so the second order builds on the first. The
  // typed name survives an order without a project, BB1 replaces it, and the next order without
  // one clears BB1, because that came from an order.
  expect([await take({}), await take({ BBXMBM: 'BB1', BBXMMC: '云锦' }), await take({})]).toEqual([
    ['', '滨江'],
    ['BB1', '云锦'],
    ['', ''],
  ])
  // A project that was loaded with the request counts like a typed one: the order without a
  // project leaves it in place.
  const DLXQCG = answered({ DLXQCG_KJDWID: '01', DLXQCG_BBXMMC: '滨江' })
  const stored = await visit('html/PO/PO_PLCGSQ/plcgsqedit', { TYPE: 'EDIT', DLXQCG })
  await stored.tap('申请明细')
  expect(await take({}, stored)).toEqual(['', '滨江'])
})

test('lines of sales orders go with the company whose orders they are; materials stay', async () => {
  const { editor } = await adding()
  const lines = () => editor.texts('.card').length
  answer('PO_PLCGSQSOMX_RUN', answered({ SOMX_SOID: 'S', SOMX_SOXH: '1', SOMX_WLID: 'M1', KSQSL: '5' }))
  await editor.tap('按销售订单开')
  await answerPicker({ SOID: 'S', KJDWID: '01', XQRQ: today(), BMID: '1002', BMMC: '工程销售部' })
  // Choosing the present company again must raise no question; the first one expected belongs to
  // the change to 02.
  await pick(editor, 'KJDWID', { ID: '01', MSG: '01' })
  await pick(editor, 'KJDWID', { ID: '02', MSG: '02' })
  // Declining puts the company back to 01 and keeps the line; accepting, below, takes the company
  // over and drops the line.
  await choose('否')
  expect([editor.value('KJDWID'), lines()]).toEqual(['01', 1])
  await pick(editor, 'KJDWID', { ID: '02', MSG: '02' })
  await choose('是')
  expect([editor.value('KJDWID'), lines()]).toEqual(['02', 0])

  await pick(editor, 'SQBMID', { ID: '2001', MSG: '2001' })
  answer('PO_PLCGSQ_SELWL', answered({ WL_WLID: 'BG.HN02', WLCW_BZCB: '10.5', TCWLID: '' }))
  await editor.tapOn('[aria-label=添加明细]')
  await answerPicker({ ID: 'BG.HN02', SL: { 'BG.HN02': '2' } })
  // No question is answered here: with only a material line, the company changes at once and the
  // line stays.
  await pick(editor, 'KJDWID', { ID: '01', MSG: '01' })
  expect(lines()).toBe(1)
})

test('a stored request loses no lines when its own company is chosen again', async () => {
  // The line's own company 02 differs from the request's 01. Choosing 01 must be compared with the
  // request, or this would be taken for a change and cost the line.
  const line = { DLXQCGMX_XH: '2', DLXQCGMX_SOID: 'S', DLXQCGMX_SOXH: '1', DLXQCGMX_KJDWID_ZD: '02' }
  const DLXQCG = answered({ DLXQCG_KJDWID: '01', DLXQCG_LY: 'X', DLXQCGMX: [line] })
  const editor = await visit('html/PO/PO_PLCGSQ/plcgsqedit', { TYPE: 'EDIT', DLXQCG })
  await pick(editor, 'KJDWID', { ID: '01', MSG: '01' })
  await editor.tap('申请明细')
  expect([shownDialogs.dialogs, editor.texts('.card').length]).toEqual([[], 1])
})

test('stored lines of sales orders that name no company go with that of their request', async () => {
  // The first line has an order but no company, so it belongs to the request's company 01 and goes
  // when that changes. The second has no order and is the card that remains.
  const DLXQCGMX = [{ DLXQCGMX_XH: '2', DLXQCGMX_SOID: 'S', DLXQCGMX_SOXH: '1' }, { DLXQCGMX_XH: '3' }]
  const DLXQCG = answered({ DLXQCG_KJDWID: '01', DLXQCG_LY: 'X', DLXQCGMX })
  const editor = await visit('html/PO/PO_PLCGSQ/plcgsqedit', { TYPE: 'EDIT', DLXQCG })
  await pick(editor, 'KJDWID', { ID: '02', MSG: '02' })
  await choose('是')
  await editor.tap('申请明细')
  expect(editor.texts('.card').length).toBe(1)
})

test('orders without requestable lines change nothing, and a look at the lines keeps their amounts', async () => {
  const { editor } = await adding()
  await editor.type('BZ', '我的备注')
  answer('PO_PLCGSQSOMX_RUN', answered())
  await editor.tap('按销售订单开')
  await answerPicker({ SOID: 'S', KJDWID: '01', XQRQ: '2026-01-01', BMID: '1002', BMMC: '工程销售部' })
  expect([toasts(), editor.value('BZ')]).toEqual([['所选销售订单没有可申请的明细！'], '我的备注'])

  // The price is 100 / 3000, rounded to 0.0333. Multiplying back would give 99.90, so confirming
  // the lines untouched must not recalculate the amount of 100.00.
  answer('PO_PLCGSQ_SELWL', answered({ WL_WLID: 'K', TCWLID: 'P', TC: 'Y', CGMBSL: '3000', CGMBJE: '100' }))
  await editor.tapOn('[aria-label=添加明细]')
  await answerPicker({ ID: 'P', SL: { P: '1' } })
  await editor.tapOn('[aria-label=编辑明细]')
  await (await top()).tap('确定')
  expect(editor.text).toContain('金额100.00')
})

test('orders of different departments need a yes, and the department that turned up last counts', async () => {
  // The date is a mere marker built from the order's id, so the result shows which order it came
  // from.
  const order = (SO_SOID: string, SO_BMID: string) => ({ SO_SOID, SO_BMID, BM_MC: `部${SO_BMID}`, SO_XQRQ: `d${SO_SOID}` })
  answer('PO_PLCGSQSO_RUN', answered(order('A', '1'), order('B', '2'), order('C', '1')))
  const choice = await pickFrom('html/PO/PO_PLCGSQ/plcgsqsolist', { KJDWID: '01' }, async (picker) => {
    await tickAll(picker)
    // Declining leaves the picker open with its ticks, so confirming again raises the same
    // question.
    await choose('否')
    await picker.tap('确认')
    await choose('是')
  })
  // The date comes from the last order, C, but the department does not: 1 turns up with A, 2 with
  // B, and C repeats 1, so the last new one is 2.
  expect(choice).toMatchObject({ type: 'selSO', SOID: 'A,B,C', XQRQ: 'dC', BMID: '2', BMMC: '部2', BBXMBM: '' })
  expect(sentTo('PO_PLCGSQSO_RUN')).toMatchObject([{ KJDWID: '01', XQRQB: today(), BHYSQ: 'N', PAGESIZE: '10' }])
})

test('the client edition saves a typed line; it keeps its name through the other editor, and goes with its request', async () => {
  const { list, editor } = await adding('html/CC/CC_CGSQDROK/cgsqlist')
  await editor.tapOn('[aria-label=添加明细]')
  await choose('输入物料')
  await editor.type('WLMC', '定制风口')
  await editor.type('JG', '80')
  // One tap on the plus raises the quantity to 1, so the amount is 1 × 80 = 80.00. A typed
  // material has a name but an empty WLID.
  await editor.tapOn('[data-field=XQSL] [aria-label=增加]')
  await editor.tap('保存')
  expect(savedLines('CC_CGSQPRUL_SAVE')).toMatchObject([{ XH: '1', WLID: '', WLMC: '定制风口', JE: '80.00', TC: 'N', SOXH: '0' }])
  expect(sentTo('CC_CGSQPRUL_SAVE')[0].BDO).not.toHaveProperty('TDDQR')

  const [{ DLXQCG_ID }] = server.table('DLXQCG')
  // The request saved by one edition is opened in the view of the other and saved there unchanged,
  // to show that a name without a material number survives.
  const view = await visit('html/PO/PO_PLCGSQ/plcgsqview', { DLXQCGID: DLXQCG_ID })
  await view.run('编辑')
  await (await top()).tap('保存')
  await view.tap('申请明细')
  expect([view.text.includes('定制风口'), (await top()).window]).toEqual([true, view.window])
  await view.back()

  await list.tapOn('.card')
  await (await top()).run('删除')
  await choose('删除')
  expect(list.text).not.toContain(DLXQCG_ID)
})

test("a request hands its last sales order to the workflow bar, and shows that order's attachments", async () => {
  logIn('BOSS', server)
  // Takes the first line that names an order, so the test counts on that request naming no
  // different order further down. The line's id is also the id of its request.
  const { DLXQCGMX_ID, DLXQCGMX_SOID } = server.table('DLXQCGMX').find((line) => line.DLXQCGMX_SOID)!
  const { SO_WFINST, U_SO_KHMC } = server.find('SO', 'SO_SOID', DLXQCGMX_SOID)!
  const view = await visit('html/PO/PO_PLCGSQ/plcgsqview', { DLXQCGID: DLXQCGMX_ID })
  expect(view.window.workflow.value?.param).toMatchObject({ SOID: DLXQCGMX_SOID, KHMC: U_SO_KHMC })
  await view.run('订单附件')
  expect((await top()).window.extras).toMatchObject({ WFINST: SO_WFINST })
})

// The patterns match records that the application already holds, so a change to those records must
// be followed here.
test.each([
  ['PO_CGDD/cgddview', 'CG_POWH', '订单明细', /非直发.*风口面积\(平方米\)0\.18/],
  ['PO_CGDDZWT/cgddview', 'CG_POWH', '订单明细', /采购金额[\d,]+\.\d\d元.*税率13%/],
  ['PO_XMCGDD/xmcgddview', 'CG_POWH', '订单明细', /28,500\.00元.*直发工地.*XF\.QQ02/],
  ['PO_AZHT/azhtview', 'PO_AZHT', '付款计划', /外包施工队.*预付款安装金额25800\.00/],
  ['PO_CGHT/cghtview', 'HTGL_HTXX', '付款计划', /仅供货.*质保金采购金额[\d,.]+元/],
  ['PO_CGFK/cgfkview', 'PO_CGFKZB', '付款明细', /恒暖热能.*CG260001.*CG260006/],
  ['PO_CGFKZWT/cgfkview', 'PO_CGFKZB', '付款明细', /CG260011.*发送方式直发工地直发工地未收货否/],
  ['PO_CGTH/cgthview', 'CG_CGSH', '退货明细', /退货总金额7778\.88.*BG\.HN02/],
])('a task leads to %s, where it can be submitted', async (path, workflow, tab, shown) => {
  logIn('BOSS', server)
  // Finds a waiting task by the view its process leads to. The object is kept, as its approval is
  // read from it at the end.
  const task = tasks(server).find(({ process, awaiters }) => processOf(server, process).view === `PO/${path}` && awaiters.includes('BOSS'))!
  const view = await visit(`html/PO/${path}`, { WFID: task.process, WFINST: task.instance })
  await view.tap(tab)
  expect(view.text).toMatch(shown)
  expect(view.window.workflow.value).toMatchObject({ workflow, instance: task.instance })
  // The first button opens a page or dialog on top, which has a button of the same id that
  // completes the submission.
  await view.tapOn('#btnSUBMIT')
  await (await top()).tapOn('#btnSUBMIT')
  expect(task.approved).toBe(true)
})

test('the picker of purchase orders shows an amount only with its flag', async () => {
  answer('DLG_SELPO_RUN', answered({ PO_POID: 'P', PO_ZJE: '70', FLAG_ZJE: 1, PO_YFKJE: '30', FLAG_YFKJE: 0 }))
  const choice = await pickFrom('html/pub/SelPO', {}, (picker) => {
    // The paid amount is 30, but its flag is 0, so 0 is shown; the total of 70 has its flag set.
    expect(picker.text).toContain('订单总金额70已付款金额0')
    return tickAll(picker)
  })
  expect(choice).toMatchObject({ type: 'SelPO', ID: 'P' })
})
