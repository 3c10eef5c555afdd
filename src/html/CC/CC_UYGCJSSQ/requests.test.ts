/*
 * Follows a settlement request through picker, editor, view, list and photos, and checks the
 * server's own rules by asking it directly. A task line supplies the head, its type supplies the
 * ratio, and prices, quantities and ratio give the amounts that are shared among the crew. Each
 * test starts as the installer on a newly made server, whose rows and parameters it may change.
 * Many tests let a request fail once and check that nothing already entered is lost.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { stack } from '@/platform/windows'
import { askReply, con } from '@/logic/ask'
import { daysFromToday, rowsOf } from '@/logic/values'
import {
  addIn,
  answer,
  answered,
  answerPicker,
  childOf,
  choose,
  lastSentTo,
  logIn,
  pick,
  pickFrom,
  refused,
  sentTo,
} from '@/testing/client'
import { toasts, top, visit } from '@/testing/client'

const folder = 'html/CC/CC_UYGCJSSQ'
/** A draft of the installer's, for the completion; its first line comes from the concealed work. */
const draft = 'JS260009'
let server: ReturnType<typeof logIn>
// void keeps the hook from returning the server to the test runner.
beforeEach(() => void (server = logIn('INSTALL')))

/**
 * Takes the last line of the task order. The test about another line of the same order relies on
 * there being more than one.
 */
const taskLine = (ID: string) => ({ ID, RWDXH: server.table('GCRWDMX').findLast((line) => line.GCRWDMX_RWDID === ID)!.GCRWDMX_RWDMXID })
const lastSave = () => lastSentTo('CC_UYGCJSSQ_SAVE')
/**
 * Answers the picker on top and returns the extras it was opened with, so that one step checks
 * both directions.
 */
const answerOnTop = async (choice: object) => (await answerPicker(choice)).extras

const editDraft = async () => (await visit(`${folder}/uygcjssqview`, { ID: draft })).run('编辑')

test('a new request takes its task line, is priced and shared, and is shown over its editor', async () => {
  const { frame: list, editor } = await addIn(`${folder}/uygcjssq`)
  await editor.tap('保存')
  expect(toasts()).toEqual(['请选择任务单号'])
  await pick(editor, 'RWDID', taskLine('RW260048'))
  // The second task replaces the first, so the values checked next must all be its own.
  await pick(editor, 'RWDID', taskLine('RW260046'))
  expect([editor.value('JSLX'), editor.value('JSBL'), editor.value('KHMC')]).toEqual(['增项结算', '100', '罗杰'])
  expect(editor.texts('[aria-label=清空结算类型]')).toEqual([])

  await editor.tap('明细')
  answer('CC_UYGCJSSQ_GETWLXX', answered({ WL_WLID: 'QF.HC01', GCJSJGMX_BZGYJSJ: '35.5', GCJSJGMX_JGGYJSJ: '40' }))
  await editor.tapOn('[aria-label=添加明细]')
  // The returned extras show which kinds of material the picker was limited to.
  expect(await answerOnTop({ ID: 'QF.HC01', SL: { 'QF.HC01': '3' } })).toEqual({ WLZL: '2,3,4,5' })
  expect(editor.text).not.toContain('35.5')
  // Once there are lines, the task they were priced for can't be changed any more.
  expect(editor.find('[data-field=RWDID] button')).toHaveProperty('disabled', true)
  await editor.tapOn('[data-field=JSLX] button')
  // Changes the ratio after the line was priced, so the line has to be worked out again from 100
  // to 50.
  await answerOnTop({ ID: '010', MSG: '隐蔽结算', jsonobj: answered({ ID: '010', U_JSLX_JSBL: '50' }) })
  // Quotes, a backslash and a line break must survive the packing into the request; the note isn't
  // trimmed either.
  await editor.type('BZ', ' "甲"\\\n')
  await editor.tap('保存')

  expect(lastSave().BDO).toMatchObject({ ID: '', KJDWID: '01', RWDID: 'RW260046', JSLX: '010', SOID: 'XS260016', BZ: ' "甲"\\\n' })
  // 3 × 35.5 is 106.50, of which 50% is 53.25. The crew shares that sum: 31.95 and 21.30 add up to
  // it exactly.
  expect(rowsOf(lastSave().GCJSSQMX)).toMatchObject([{ XH: '1', SFZX: 'Y', JSJE: '106.50', JSBL: '50', BCJE: '53.25', YBJSID: '' }])
  expect(rowsOf(lastSave().GCRWDJSMX)).toMatchObject([
    { FWRID: 'INSTALL', JSLX: '030', JSBL: '100', JSJG: '106.5', JSJE: '53.25', RYJSJE: '31.95' },
    { FWRID: 'DINGQ', RYJSJE: '21.30' },
  ])
  const view = await top()
  expect(view.text).toContain('隐蔽结算')
  await view.window.back()
  // Going back from the view leads to the list, so the editor under it is gone.
  expect((await top()).window).toBe(list.window)
})

test('a crew that was lost once is paid all the same, and a ratio is understood as it is typed', async () => {
  server.parameters.OQ00000867 = 'YYYY'
  const { editor, list } = await addIn(`${folder}/uygcjssq`)
  const crew = 'CC_UYGCJSSQ_GETGCRWDJSMX'
  answer(crew, refused('系统繁忙'))
  await pick(editor, 'RWDID', taskLine('RW260046'))
  // The crew was refused when the task was chosen, so its two members can be in the save only if
  // they were asked for again.
  answer(crew, () => undefined)
  // Full-width digits, which are to be stored as a plain 50.
  await editor.type('JSBL', '５０')
  await editor.tap('明细')
  await editor.tapOn('[aria-label=添加明细]')
  await answerOnTop({ ID: 'QF.HC01', SL: { 'QF.HC01': '3' } })
  await editor.tap('保存')
  expect(lastSave().BDO.JSBL).toBe('50')
  expect(Number(rowsOf(lastSave().GCJSSQMX)[0].BCJE)).toBeGreaterThan(0)
  expect(rowsOf(lastSave().GCRWDJSMX).map(({ FWRID }) => FWRID)).toEqual(['INSTALL', 'DINGQ'])
  await (await top()).back()
  expect(list.text).toContain(server.table('GCJSSQ')[0].GCJSSQ_ID)
})

test('a task takes over neither type nor room type of the one before; a room type that its address lacks is chosen', async () => {
  server.parameters.OQ00000867 = 'NNNN'
  const { editor } = await addIn(`${folder}/uygcjssq`)
  const locked = () => editor.find('[data-field=FWHX] button').matches(':disabled')
  await pick(editor, 'RWDID', taskLine('RW260046'))
  expect([editor.value('JSBL'), locked()]).toEqual(['100', true])
  // This reply has neither a type nor a room type. Both must be emptied rather than kept from the
  // first task, and the room type opens for a choice by hand.
  answer('CC_UYGCJSSQ_RWDID', answered({ JSLX: [] }))
  await pick(editor, 'RWDID', taskLine('RW260048'))
  expect([editor.value('JSLX'), editor.value('JSBL'), locked()]).toEqual(['请选择', '', false])
  await pick(editor, 'FWHX', { ID: '1', MSG: '两室一厅' })
  await editor.tap('保存')
  expect(lastSave().BDO).toMatchObject({ RWDID: 'RW260048', JSLX: '', JSBL: '', FWHX: '1' })
})

test('the same task line, chosen again, leaves type and room type as they were entered; another line of the order does not', async () => {
  const { editor } = await addIn(`${folder}/uygcjssq`)
  const task = taskLine('RW260046')
  const entered = () => ['JSLX', 'JSBL', 'FWHX'].map((name) => editor.value(name))
  await pick(editor, 'RWDID', task)
  await pick(editor, 'JSLX', { ID: '020', MSG: '竣工结算', jsonobj: answered({ ID: '020', U_JSLX_JSBL: '60' }) })
  await pick(editor, 'FWHX', { ID: '1', MSG: '两室一厅' })
  // Choosing the same line again must not put back the ratio and room type that were changed by
  // hand.
  await pick(editor, 'RWDID', task)
  expect(entered()).toEqual(['竣工结算', '60', '两室一厅'])
  const [other] = server.table('GCRWDMX').filter((line) => line.GCRWDMX_RWDID === task.ID && line.GCRWDMX_RWDMXID !== task.RWDXH)
  // Same order number but another line, so everything is taken from the new line.
  await pick(editor, 'RWDID', { ID: task.ID, RWDXH: other.GCRWDMX_RWDMXID })
  expect(entered()).toEqual(['隐蔽结算', '40', '别墅'])
})

test('a settlement type brings its ratio, whatever its number', async () => {
  const editor = await editDraft()
  // The number 0 is falsy and arrives as a number in the row but as text in the choice, so neither
  // a truth test nor a strict comparison may decide here.
  for (const [ID, ratio] of [
    [0, '50'],
    [10, '60'],
  ]) {
    await pick(editor, 'JSLX', { ID: String(ID), MSG: '隐蔽结算', jsonobj: answered({ ID, U_JSLX_JSBL: ratio }) })
    expect(editor.value('JSBL')).toBe(ratio)
  }
})

test.each([
  ['materials', 'CC_UYGCJSSQ_GETWLXX', '[aria-label=添加明细]', { ID: 'QF.HC01', SL: { 'QF.HC01': '3' } }],
  ['lines of the quotation', 'CC_UYGCJSSQ_GETSOWLXX', '.line-bar button', { ID: '1' }],
])('%s that were picked are not lost when their prices fail to come once', async (_, operation, button, choice) => {
  const editor = await visit(`${folder}/uygcjssqedit`)
  await pick(editor, 'RWDID', taskLine('RW260046'))
  await editor.tap('明细')
  // Refuses the first request and answers from the second on. The picked line must appear without
  // a message, so the editor has to ask again by itself.
  answer(operation, () => (sentTo(operation).length === 1 ? refused('系统繁忙') : answered({ WL_WLID: 'QF.HC01' })))
  await editor.tapOn(button)
  await answerPicker(choice)
  expect([editor.element.querySelectorAll('.card').length, toasts()]).toEqual([1, []])
})

test('a refused task line leaves the head as it was', async () => {
  const editor = await visit(`${folder}/uygcjssqedit`)
  await pick(editor, 'RWDID', taskLine('RW260046'))
  answer('CC_UYGCJSSQ_RWDID', refused('任务已锁定'))
  await pick(editor, 'RWDID', taskLine('RW260048'))
  expect(toasts()).toEqual(['任务已锁定'])
  await editor.tap('保存')
  // Number, line and customer stay together: none of them may come from the refused task.
  expect(lastSave().BDO).toMatchObject({ RWDID: 'RW260046', RWDXH: taskLine('RW260046').RWDXH, KHMC: '罗杰' })
})

test('a refused re-pricing takes the choice back; an accepted one prices every line anew', async () => {
  const editor = await editDraft()
  const roomType = editor.value('FWHX')
  // Both choices below need new prices, so each must fall back to its former value when these are
  // refused.
  answer('CC_UYGCJSSQ_GETGCJSJG', refused('价格表未审核'))
  await editor.type('SGGY', 'JGGY')
  await pick(editor, 'FWHX', { ID: '1', MSG: '两室一厅' })
  expect([editor.value('SGGY'), editor.value('FWHX'), ...toasts()]).toEqual(['BZGY', roomType, '价格表未审核'])

  answer('CC_UYGCJSSQ_GETGCJSJG', answered({ GCJSJGMX_WLID: 'WJ.QQ03', GCJSJGMX_JGGYJSJ: '1000' }))
  await editor.type('SGGY', 'JGGY')
  await editor.tap('保存')
  // The second line is the one priced anew: 1000 at 60% gives 600.00.
  expect(rowsOf(lastSave().GCJSSQMX)[1]).toMatchObject({ ID: draft, JSJG: '1000', BCJE: '600.00' })
  expect((await top()).text).toContain('精工工艺')
})

test('a line from the concealed work can be neither opened nor deleted; a deleted one can be imported again', async () => {
  const editor = await editDraft()
  await editor.tap('明细')
  await editor.tapOn('.card')
  expect(toasts()).toEqual(['从隐蔽结算单带过来的明细不允许修改!'])
  await editor.tapOn('[aria-label=编辑明细]')
  const lines = await top()
  expect(lines.text).not.toContain('结算价格')
  await lines.tapOn('.remove')
  expect(toasts()).toEqual(['从隐蔽结算单带过来的明细不允许删除!'])
  // The last line doesn't come from the concealed work, so it can go, after a confirmation.
  await lines.tapOn('.line-block:last-child .remove')
  await lines.tap('确定')

  await editor.tap('导入报价')
  expect(await answerOnTop({ ID: '3' })).toEqual({ REMOVESOXHLIST: '2', SOID: 'XS260016', jgdisplay: 'N' })
  await editor.tap('保存')
  // The imported line gets number 3, as the deleted line's number isn't given out again.
  expect(rowsOf(lastSave().GCJSSQMX)).toMatchObject([
    { XH: '1', YBJSID: 'JS260001' },
    { XH: '3', SOXH: '3', JSBL: '60' },
  ])
})

test.each([
  ['010', 'JGRQ', 'YBRQ'],
  ['030', 'YBRQ', 'JGRQ'],
])('the type %s has no %s', async (ID, cleared, kept) => {
  // Both dates are stored beforehand, so an empty one in the save was cleared by the type and not
  // merely missing.
  Object.assign(server.find('GCJSSQ', 'GCJSSQ_ID', draft)!, { YBRQ: '2026-01-02', JGRQ: '2026-01-02' })
  const editor = await editDraft()
  await pick(editor, 'JSLX', { ID, MSG: ID })
  expect(editor.find(`[data-field=${cleared}] button`)).toHaveProperty('disabled', true)
  await editor.tap('保存')
  expect(lastSave().BDO).toMatchObject({ [cleared]: '', [kept]: '2026-01-02' })
})

test.each([
  [draft, false],
  ['JS260001', true],
])('the view of %s shows amounts: %s', async (ID, shown) => {
  const view = await visit(`${folder}/uygcjssqview`, { ID })
  await view.tap('明细')
  await view.tap('结算比例')
  expect(view.text.match(/本次结算金额/g) ?? []).toHaveLength(shown ? 4 : 0)
})

test('the list starts on the first scope of the parameter, and loses a deleted request', async () => {
  server.parameters.XTF008 = 'HW'
  const list = childOf(await visit(`${folder}/uygcjssq`))
  expect(sentTo('CC_UYGCJSSQ_RUN')).toMatchObject([{ SWLX: 'W', ZT: 'I,F', PAGESIZE: '20', KSRQ: '' }])
  await list.tap(draft)
  await (await top()).run('删除')
  await choose('删除')
  // The view closes after the deletion, which leaves the list as the only window.
  expect(stack).toHaveLength(1)
  expect(list.text).not.toContain(draft)
})

test("photos of earlier days stay, and the note is saved under the request's number", async () => {
  const view = await visit(`${folder}/uygcjssqview`, { ID: draft })
  await view.tap('照片')
  expect(view.text).toContain('完工全景')
  await view.tapOn('[aria-label=删除照片]')
  const photos = await top()
  await photos.type('ZPSM', ' 补拍 ')
  await photos.tap('确定')
  // An empty DELXH means that no photo was marked, so just the trimmed note is saved, under the
  // request's number.
  expect(sentTo('CC_UYGCJSSQ_DELIMG')[0].BDO).toEqual({ RWDID: draft, BZ: '补拍', DELXH: '' })
  // Asked past the page, to show that the server itself protects photos of earlier days.
  await askReply('CC_UYGCJSSQ_DELIMG', { BDO: JSON.stringify([{ RWDID: draft, DELXH: '1' }]) })
  expect(toasts()).toEqual(['只能删除当天上传的照片！'])
})

test('where the request can no longer be read, photos are still taken, but none is deleted', async () => {
  const view = await visit(`${folder}/uygcjssqview`, { ID: draft })
  await view.tap('照片')
  // Refused only after the view is open. Deleting needs the request read again and so opens
  // nothing, while adding photos goes on with the number alone.
  answer('CC_UYGCJSSQ_VIEW', refused('系统繁忙'))
  await view.tapOn('[aria-label=删除照片]')
  expect((await top()).window).toBe(view.window)
  await view.tapOn('[aria-label=编辑照片]')
  expect((await top()).window.extras).toMatchObject({ RWDID: draft })
})

// The requests bypass the pages, so these refusals are the server's. The first is about the user,
// the second about a request whose approval has ended.
test.each([
  ['FINANCE', draft, '没有编辑权限！'],
  ['INSTALL', 'JS260001', '审批已结束，不允许删除照片！'],
])('%s deletes no photo of %s', async (user, RWDID, message) => {
  logIn(user)
  await askReply('CC_UYGCJSSQ_DELIMG', { BDO: JSON.stringify([{ RWDID, DELXH: '1' }]) })
  expect(toasts()).toEqual([message])
})

test("today's date travels without leading zeros and is stored with them", async () => {
  // The clock stands still only while it is read: a stopped one swallows taps.
  vi.setSystemTime(new Date(2024, 2, 5))
  const editor = await visit(`${folder}/uygcjssqedit`)
  vi.useRealTimers()
  await pick(editor, 'RWDID', taskLine('RW260046'))
  await editor.tap('保存')
  expect([lastSave().BDO.SQRQ, server.table('GCJSSQ')[0].SQRQ]).toEqual(['2024-3-5', '2024-03-05'])
})

test('the picker tells two lines of one task order apart', async () => {
  // Both rows share their order number, so only the line number tells them apart. It comes back as
  // RWDXH, and a member the picker doesn't know is still handed on in FORM.
  answer('DLG_SELUYGCD_RUN', answered({ RWDID: 'R1', MXID: '1' }, { RWDID: 'R1', MXID: '2', FWR: '乙', MORE: 'x' }))
  const choice = await pickFrom('html/pub/selUYGCD', {}, async (picker) => {
    await picker.tick(1)
    await picker.tap('确认')
  })
  expect(choice).toMatchObject({ type: 'selUYGCD', ID: 'R1', RWDXH: '2', FORM: { MORE: 'x' } })
  expect(sentTo('DLG_SELUYGCD_RUN')).toMatchObject([{ PAGESIZE: '20', FWRQQ: daysFromToday(-60), FWRQZ: '' }])
})

test.each([
  ['CC_UYGCJSSQ_VIEW', { ID: draft }],
  ['CC_UYGCJSSQ_GETGCJSJG', { FWHX: '1' }],
  ['CC_UYGCJSSQ_RWDID', { RWDID: 'RW260046', RWDXH: '6' }],
  ['CC_WGJSD_VIEW', { ID: 'WG260001' }],
  ['CC_VFHZD_VIEW', { RWDID: 'RW260033' }],
])('%s is closed to a salesman', async (operation, members) => {
  logIn('SALES')
  // Asked directly, so the refusal doesn't depend on which menus a salesman sees.
  expect(await askReply(operation, con(members))).toBeUndefined()
  expect(toasts()[0]).toContain('权限')
})

// Runs operations on the server without a client, since two users have to alternate within one
// test.
test('two who settle the same work at once request it once, unless the second one means it', () => {
  const caller = (userId: string) => ({ user: server.user(userId), clientId: '', files: [] })
  const ask = (RWDID: string, RWDXH: string, userId: string) => server.run('CC_UYGCJSSQ_RWDID', { RWDID, RWDXH }, caller(userId))[0]
  // Looks for a task line that is still offered the type 010 first, so that no earlier request
  // disturbs the count.
  const { RWDID, MXID } = server.run('DLG_SELUYGCD_RUN', {}, caller('INSTALL')).find(({ RWDID, MXID }) => {
    return ask(RWDID, MXID, 'INSTALL').JSLX[0].U_JSLX_ID === '010'
  })!
  // The second user must ask before the first one saves; his save then rests on an outdated
  // answer, which brings the warning.
  ask(RWDID, MXID, 'GAOX')
  const BDO = { KJDWID: '01', RWDID, RWDXH: MXID, JSLX: '010', JSBL: '40' }
  const save = (userId: string) => server.run('CC_UYGCJSSQ_SAVE', { TYPE: 'ADD', BDO, GCJSSQMX: '[]', GCRWDJSMX: '[]' }, caller(userId))
  const [{ ID }] = save('INSTALL')
  expect(() => save('GAOX')).toThrow(`该任务已有同类型的结算申请 ${ID}，确需再次申请请重新保存！`)
  // The same save once more counts as confirmation and is stored.
  expect(save('GAOX')).toHaveLength(1)
})
