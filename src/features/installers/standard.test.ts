/*
 * Opens the installer's pages against a test server and compares what they send, show and store.
 * Two helpers first bring one order into a known state and then open its view. The rows they hand
 * back are the server's own, so a test can change them after the page has loaded to play a
 * colleague, or read the outcome from them. Where a test needs a special reply, it sets the answer
 * to an operation, which counts for the loads that follow. The step, cost and review functions are
 * also checked directly with small tables, without a page.
 */
import { expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { costsOf, reviewNote, reviewRefusal } from '@/logic/DC/DC_MYWORK/mygcdview'
import { nextStep, sameStep, stepsOf } from '@/logic/DC/DC_MYWORKNEW/myworkview'
import type { Row } from '@/logic/values'
import { noteWrite } from '@/logic/writes'
import { answer, answered, childOf, choose, logIn, refused, sentTo, settle, toasts, top, visit, type Visit } from '@/testing/client'

/** Two of its five steps have photos, and the second awaits approval. */
const RWDID = 'RW260048'

/**
 * Resets the line and its steps so that tests don't depend on the stored state, and opens the view
 * last, so its first load already has everything. Defaults give an uncompleted line whose third
 * step is the current one.
 */
async function openLine(user = 'INSTALL', change: (line: Row, steps: Row[]) => unknown = () => {}) {
  const server = logIn(user)
  const line = server.table('GCRWDMX').findLast(({ GCRWDMX_RWDID }) => GCRWDMX_RWDID === RWDID)!
  const steps = server.table('GCRWDJD').filter(({ GCRWDJD_RWDID }) => GCRWDJD_RWDID === RWDID)
  // The first two steps keep their photos, and only the first is approved. That makes the first
  // step "Y", the second "N" and the others "I", which is what the expected buttons further down
  // rest on.
  steps.forEach((step, place) =>
    Object.assign(step, { GCRWDJD_IMAGE: place < 2 ? steps[place].GCRWDJD_IMAGE : '', GCRWDJD_ZT: place ? 'I' : 'F' }),
  )
  // A completed line could not be given back, and its report would cancel the completion instead.
  Object.assign(line, { GCRWDMX_RWWGBZ: 'N' })
  const order = Object.assign(server.find('U_GCRWD', 'U_GCRWD_ID', RWDID)!, { U_GCRWD_ZT: '2' })
  // Runs after the resets, so a test's own columns win over them.
  change(line, steps)
  return {
    order,
    line,
    steps,
    view: await visit('html/DC/DC_MYWORKNEW/myworkview', { sRWDID: RWDID, sKJDWID: '01', sRWDMXID: line.GCRWDMX_RWDMXID }),
  }
}
/**
 * The captions are read from aria-label and in the order on the page, so comparing the whole list
 * also checks the order.
 */
const paneButtons = (view: Visit) =>
  [...view.element.querySelectorAll('.line-bar button')].map((button) => button.getAttribute('aria-label'))
/**
 * nth-child counts from 1, so place 2 taps steps[1].
 */
const tapStep = (view: Visit, place: number) => view.tapOn(`.timeline button:nth-child(${place})`)

test('the list of lines takes the further conditions at its next load, and opens a line', async () => {
  logIn('INSTALL')
  const list = childOf(await visit('html/DC/DC_MYWORKNEW/myworklist'))
  await list.tap('更多')
  const further = await top()
  await further.type('CXJDBZ', 'N')
  await further.tap('确定')
  // "确定" alone sends nothing. Only this reload carries the new condition, hence exactly two
  // requests below.
  await list.pullDown()
  expect(sentTo('DC_MYWORKNEW_RUN').map(({ SWLX, ZT, JDBZ }) => [SWLX, ZT, JDBZ].join())).toEqual(['W,1,', 'W,1,N'])
  // The set folds the cards into one value. An empty list would give an empty set and fail as
  // well, so the check can't pass for lack of cards.
  expect(new Set(list.texts('.card').map((text) => text.includes('未接单')))).toEqual(new Set([true]))

  // The filter has left only unaccepted lines, so whichever card is opened, its photos are refused
  // until it is accepted.
  await list.tapOn('.card')
  const view = await top()
  await view.tapOn('[aria-label=编辑照片]')
  expect(toasts()).toEqual(['未接单，不允许上传照片！'])
  await view.run('接单')
  await view.tap('取消接单')
  expect(sentTo('DC_MYWORKNEW_UPTJDBZ').map(({ BDO }) => BDO.JDBZ)).toEqual(['Y', 'N'])
  expect(toasts()).toEqual(['取消接单成功！'])
})

// In the first case both columns are "Y" and the photo text is expected, so photos are checked
// before completion.
test.each([
  [{ GCRWDMX_TPSC: 'Y', GCRWDMX_RWWGBZ: 'Y' }, '已上传照片，不允许取消接单！'],
  [{ GCRWDMX_TPSC: 'N', GCRWDMX_RWWGBZ: 'Y' }, '已完工，不允许取消接单！'],
])('a line with %o is not given back', async (columns, text) => {
  const { view } = await openLine('INSTALL', (line) => Object.assign(line, columns))
  await view.run('取消接单')
  expect([toasts(), sentTo('DC_MYWORKNEW_UPTJDBZ')]).toEqual([[text], []])
})

test.each([
  ['GAOX', '审核成功！', 'F'],
  ['INSTALL', '没有审核权限！', 'I'],
])('%s approves a tapped step: %s', async (user, text, state) => {
  const { view, steps } = await openLine(user)
  // Untapped, the view selects the third step, the first one without photos. Approval is offered
  // only for a tapped step, so the test has to tap even where a step is selected already.
  expect(view.find('.timeline [aria-pressed=true]').textContent).toBe('打压测试')
  await tapStep(view, 1)
  expect(paneButtons(view)).toEqual(['取消审核', '编辑照片', '删除照片'])
  await tapStep(view, 2)
  await view.tapOn('[aria-label=审核]')
  await choose('是')
  expect([toasts(), steps[1].GCRWDJD_ZT]).toEqual([[text], state])
  // A refusal ends before the order is renewed, so the tap survives and "审核" is still offered.
  // After a success the step is no longer one that awaits approval.
  expect(paneButtons(view).includes('审核')).toBe(state === 'I')
})

test('a step of another task type offers nothing, swipes shift the timeline, and a delete gets the whole step', async () => {
  // The first step gets a type that differs from its line's, which empties the whole button list,
  // photo buttons included.
  const { view, steps } = await openLine('INSTALL', (_, [first]) => (first.GCRWDJD_RWLX = '2003'))
  await tapStep(view, 1)
  expect(paneButtons(view)).toEqual([])
  // Negative means to the left. Two swipes left and one back leave a single shift of 15%.
  for (const right of [-100, -100, 100]) await view.swipe('.timeline', right)
  expect(view.find('.timeline button').style.left).toBe('-15%')

  await tapStep(view, 2)
  await view.tapOn('[aria-label=删除照片]')
  const { extras } = (await top()).window
  expect(extras).toMatchObject({ optTYPE: 'MYWORK', optCZTYPE: 'DEL', XTJDXH: steps[1].GCRWDJD_RWDJDID, IMG: steps[1] })
  // For a deletion the members of the button take the place of RWDMXID, which only an upload
  // carries.
  expect(extras).not.toHaveProperty('RWDMXID')
})

// Where both steps have photos the last is current, and where neither has, the first. An order
// number of "3" gives place 2, while a ROWXH that is no number leaves the step at place 0.
test.each([
  [
    [
      { GCRWDJD_RWDJDID: 'a', GCRWDJD_IMAGE: 'x' },
      { GCRWDJD_RWDJDID: 'b', GCRWDJD_PXXH: '3', GCRWDJD_IMAGE: 'x' },
    ],
    { key: 'b', place: 2, state: 'N' },
  ],
  [[{ GCXTJDMX_XTJDID: 't', GCXTJDMX_XTJDXH: 'a', ROWXH: 'x' }, { GCXTJDMX_XTJDXH: 'b' }], { key: 'a', place: 0, state: 'I' }],
])('of the steps %j the current one is %o', (IMG, current) => {
  expect(nextStep(stepsOf({ IMG }))).toMatchObject(current)
})

// Each word is a step, its key followed by its name. A match on key and name goes first, so "bB"
// beats "zB". Failing that, the name decides if just one step has it. A key alone is not enough:
// "bC" has the key of the shown step but another name, and is taken for a different step.
test.each([
  ['others have come before it', 'aA zB bB', 'b'],
  ['it has got a key of its own', 'xA yB', 'y'],
  ['two have its name, and neither its key', 'xB yB', undefined],
  ['it is gone', 'aA bC', undefined],
])('a step is found again when %s', (_, steps, key) => {
  // The first two words are the timeline as it was, of which the second step is the shown one. The
  // rest is the timeline after the reload, with places that go on from 2, so that no match can
  // come from an equal place.
  const [, shown, ...now] = `aA bB ${steps}`.split(' ').map(([key, name], place) => ({ key, name, place, type: '', state: 'I' as const }))
  expect(sameStep(now, shown)?.key).toBe(key)
})

/**
 * A text that isn't empty but holds no photo, so testing the column for being filled would count
 * it wrongly.
 */
const emptied = '{"retData":[]}'
test('no step hides another, and photos count wherever they lie', () => {
  const IMG = [
    { GCRWDJD_PXXH: '0' },
    { GCRWDJD_PXXH: '1', GCRWDJD_IMAGE: emptied, GCRWDJD_IMAGE2: 'x' },
    { GCRWDJD_PXXH: '1', GCRWDJD_IMAGE: emptied },
    { GCRWDJD_PXXH: '2', GCRWDJD_IMAGE: 'x', GCRWDJD_ZT: 'F' },
  ]
  // The two steps numbered "1" get places 1 and 2, and the one numbered "2" moves on to 3. Its
  // photo in the second column alone makes the second step "N", while the third has only the
  // emptied text and stays "I".
  expect(stepsOf({ IMG }).map(({ place, state }) => place + state)).toEqual(['0I', '1N', '2I', '3Y'])
})

test('of two standard steps with one key the tapped one is selected', async () => {
  logIn('INSTALL')
  // Key, number and row are the same for both, so only the place can tell which was tapped, and
  // only the name can find it again after the reload.
  const step = (GCXTJDMX_XTJDMC: string) => ({ GCXTJDMX_XTJDID: 't', GCXTJDMX_XTJDXH: '1', ROWXH: '1', GCXTJDMX_XTJDMC })
  answer('DC_MYWORKNEW_VIEW', answered({ U_GCRWD_ID: RWDID, IMG: [step('空调交底'), step('地暖交底')] }))
  const view = await visit('html/DC/DC_MYWORKNEW/myworkview', { sRWDID: RWDID })
  await tapStep(view, 2)
  expect(view.texts('.timeline [aria-pressed=true]')).toEqual(['地暖交底'])
  await view.tapOn('[aria-label=编辑照片]')
  expect((await top()).text).toContain('地暖交底')
})

test.each(['DC/DC_MYWORKNEW/myworkview', 'DC/DC_MYWORK/mygcdview', 'CC/CC_MYWORK/mygcdview', 'CC/CC_MYWORK2/mygcdview'])(
  'where there is no network, %s lets photos be taken, but deletes none',
  async (path) => {
    logIn('INSTALL')
    // The operation is named after the folder: "DC/DC_MYWORK/mygcdview" gives DC_MYWORK_VIEW.
    const operation = `${path.split('/')[1]}_VIEW`
    answer(operation, answered({ U_GCRWD_ID: RWDID }))
    const view = await visit(`html/${path}`, { sRWDID: RWDID })
    // The view has loaded by now, so only the reload before a photo action fails. An upload may
    // then go on with the order shown, but a deletion needs a fresh one.
    answer(operation, refused('无法连接'))
    await view.tapOn('[aria-label=删除照片]')
    // The view is still the top window, so no page has opened for the deletion.
    expect((await top()).window).toBe(view.window)
    await view.tapOn('[aria-label=编辑照片]')
    // The photo pages of the four forms have different ids, which share only their ending.
    expect((await top()).window).toMatchObject({ id: expect.stringMatching(/img$/), extras: { RWDID } })
  },
)

test.each(['编辑照片', '删除照片'])('%s is about the step that is shown, though a colleague has reported it meanwhile', async (button) => {
  const { view, steps } = await openLine()
  expect(view.texts('.timeline [aria-pressed=true]')).toEqual([steps[2].GCRWDJD_XTJDMC])
  // With photos this step is no longer the next one. A view that simply took the current step
  // after its reload would open the fourth, and the photos would land on the wrong step.
  steps[2].GCRWDJD_IMAGE = steps[0].GCRWDJD_IMAGE
  await view.tapOn(`[aria-label=${button}]`)
  expect((await top()).window.extras).toMatchObject({ XTJDXH: steps[2].GCRWDJD_RWDJDID, IMG: steps[2] })
})

test('a line that a colleague has completed meanwhile is not reported over theirs', async () => {
  const { view, line } = await openLine()
  // Set after the view has loaded, so the page still believes that the line is open.
  Object.assign(line, { GCRWDMX_RWWGBZ: 'Y', GCRWDMXWG_WGBZ: 'Y', GCRWDMXWG_BZ: '缺一个面板' })
  const page = await view.run('任务反馈')
  await page.tap('保存')
  // The note is compared too, since a refusal shown after the write would still have lost the
  // colleague's text.
  expect([toasts(), line.GCRWDMXWG_BZ]).toEqual([['此单据已完工，只可操作取消完工！'], '缺一个面板'])
})

test('a further report on a line starts with the note that it has, unless it cancels the completion', async () => {
  const { view, line } = await openLine('INSTALL', (line) => Object.assign(line, { GCRWDMXWG_BZ: '缺一个面板' }))
  const page = await view.run('任务反馈')
  await page.tapOn('[data-field=WG] input')
  await page.tap('保存')
  expect(line).toMatchObject({ GCRWDMX_RWWGBZ: 'Y', GCRWDMXWG_BZ: '缺一个面板' })
  // The line is completed now, so this report would cancel that, and the old note must not be
  // carried over as its reason.
  expect((await view.run('任务反馈')).value('BZ')).toBe('')
})

test('a remark is left alone when the question about it is', async () => {
  const { view, order } = await openLine()
  Object.assign(order, { U_GCRWD_YWLX: 'B', U_GCRWD_BJLLID: 'XS260001', U_GCRWD_BZ: '带梯子' })
  // The order was changed behind the open view, which has to load it again before its details can
  // be used.
  view.window.fire('refresh1')
  await view.tap('详情')
  await view.tap('报价明细')
  // -1 is the answer of a dialog closed without a choice. It must not count as a "no" that is sent
  // to the server.
  shownDialogs.dialogs.at(-1)!.choose(-1)
  await settle()
  expect(sentTo('DC_GCD_UPTBZBYSOMXINF')).toEqual([])
  await view.tap('报价明细')
  await choose('是')
  // The remark from before has to stay in front of the quotation lines that are added.
  expect(view.text).toMatch(/带梯子 .+×/)
})

/**
 * The columns are set before the visit, so the first load has them. `act` opens the menu of
 * actions and picks an entry by its caption.
 */
async function openHead(columns: Row = {}) {
  const order = Object.assign(logIn('INSTALL').find('U_GCRWD', 'U_GCRWD_ID', 'RW260001')!, columns)
  const view = await visit('html/DC/DC_MYWORK/mygcdview', { sRWDID: 'RW260001', sKJDWID: '01' })
  const act = (entry: string) => view.tap('<操作>').then(() => choose(entry))
  return { order, view, act }
}

test.each([
  ['取消接单', { U_GCRWD_NBYSZT: '待设计师验收' }, '此单据已审核,不允许取消接单！'],
  ['报价单', { U_GCRWD_YWLX: 'T' }, '业务来源不是销售单据！'],
  ['辅材发货单', { U_GCRWD_YWLX: 'T' }, '业务来源不是销售单据！'],
  ['审核', {}, '此单据不需要当前用户审核！'],
])('%s is refused with %o', async (entry, columns, text) => {
  const { view, act } = await openHead(columns)
  await act(entry)
  expect(toasts()).toEqual([text])
  // No page may open behind the message.
  expect((await top()).window).toBe(view.window)
})

// The two delivery notes check that the defaults of the server survive next to the added key: CKID
// comes from the reply, SOID from the order. Both elements of jSONDEF must be there, as
// toMatchObject compares the length of arrays.
test.each([
  ['SN', 'GCD_WLSN', { WLSN: 'A1,A2' }],
  ['完工措施', 'SHDQGD_WGCS', { WGCS: '已复位' }],
  ['辅材发货单', 'FCSOTHEdit', { jSONDEF: [{ RESULT: 'Y' }, { SOID: expect.stringMatching(/^XS/), CKID: expect.anything() }] }],
  ['维保发货单', 'RWDTHEdit', { jSONDEF: [{ RESULT: 'Y' }, { RWDID: 'RW260001' }] }],
])('%s opens %s with what is stored', async (entry, id, extras) => {
  await (await openHead({ U_GCRWD_WLSN: 'A1,A2', U_GCRWD_WGCS: '已复位' })).act(entry)
  expect((await top()).window).toMatchObject({ id, extras })
})

// The first two rows differ only in the last column, which decides whether the same state counts
// as reviewed already. The phone has to equal one whole number of the list, so "1380000" is
// refused although both numbers start with it. An empty GCSHPZ_SHJS means that nobody reviews.
test.each([
  ['DUY', '', '待监理验收', 'DUY', '此单据已审核！'],
  ['DUY', '', '待监理验收', 'OTHER', false],
  ['JL', '13800000002', '待设计师验收', 'DUY', '此单据已审核！'],
  ['JL', '13800000002', '整改', 'DUY', false],
  ['JL', '1380000', '未验收', 'DUY', '此单据不需要当前用户审核！'],
  ['DUY', '', '未验收', '', '此单据不需要当前用户审核！'],
])('%s with the phone "%s" reviews at %s under "%s": %s', (userid, usertel, U_GCRWD_NBYSZT, GCSHPZ_SHJS, refusal) => {
  const order = { U_GCRWD_SJS: 'DUY', U_GCRWD_DQJLRDH: '13800000001,13800000002', U_GCRWD_NBYSZT, GCSHPZ_SHJS }
  expect(reviewRefusal(order, { userid, usertel })).toBe(refusal)
})

test('costs add up as on paper, and review notes end as sentences', () => {
  // Plain addition of 0.1 and 0.2 gives 0.30000000000000004, so the sum has to be rounded to equal
  // 0.3. Amounts may come as text, and an empty one counts as 0.
  expect(costsOf({ GCFY: [{ SFXJ_FKJE: 0.1, FKJE: '' }, { SFXJ_FKJE: '0.2' }] })).toEqual({ state: '未付款', payable: 0.3, paid: 0 })
  // An empty note is left out altogether, without a full stop of its own.
  expect(reviewNote({ GCYS: [{ GCYS_YSSM: '甲' }, { GCYS_YSSM: '' }, { GCYS_YSSM: '丙' }] })).toBe('甲。丙。')
})

test('texts keep their formatting and nothing else, and each phone number is offered by itself', async () => {
  // The phone field mixes both separators, "/" and ",", and has to yield three numbers.
  const { view } = await openHead({ U_GCRWD_BZ: '<b onclick="x()">小心</b><img src=x>', U_GCRWD_KHDH: '1/2,3' })
  await view.tap('详细信息')
  expect(view.element.innerHTML).not.toMatch(/onclick|<img src="x"/)
  expect(view.text).toContain('小心')
  await view.tapOn('[aria-label=拨打客户电话]')
  expect(shownDialogs.dialogs.at(-1)!.buttons).toEqual(['1', '2', '3'])
})

test('a checklist that a colleague has made meanwhile is shown, not made again', async () => {
  const server = logIn('INSTALL')
  const items = server.table('GCTK').filter(({ GCTK_RWDID }) => GCTK_RWDID === 'RW260001')
  // The view loads without a checklist. Putting the rows back after the visit makes them a
  // colleague's, and the tap must then lead to the page that shows them, not to the editor.
  server.remove('GCTK', ...items)
  const view = await visit('html/DC/DC_MYWORK/mygcdview', { sRWDID: 'RW260001', sKJDWID: '01' })
  server.table('GCTK').push(...items)
  await view.tap('任务提醒')
  expect((await top()).window.id).toBe('sgtxsview')
})

test('work is reviewed on what the order shows now', async () => {
  logIn('DUY')
  const order = { U_GCRWD_ID: 'RW260001', U_GCRWD_KJDWID: '01', U_GCRWD_SJS: 'DUY', GCSHPZ_SHJS: '监理' }
  answer('DC_MYWORK_VIEW', answered({ ...order, U_GCRWD_NBYSZT: '未验收' }))
  const view = await visit('html/DC/DC_MYWORK/mygcdview', { sRWDID: 'RW260001' })
  answer('DC_MYWORK_VIEW', answered({ ...order, U_GCRWD_NBYSZT: '整改' }))
  const review = () =>
    view
      .tap('<操作>')
      .then(() => choose('审核'))
      .then(top)
  // The elements are evaluated from left to right, so the messages are read only once the review
  // has ended. This first try stops because the state has changed since it was shown.
  expect([(await review()).window, toasts()]).toEqual([view.window, ['单据内容已改变，请核对后再操作！']])
  // The second try finds the order as it is now shown, and passes on the new state rather than the
  // first one.
  expect((await review()).window).toMatchObject({ id: 'GCD_SH', extras: { NBYSZT: '整改' } })
})

test('a reported stage shows in the view, and a completed order only shows it', async () => {
  const { view, order } = await openHead()
  await view.tap('工程进度')
  expect(view.button('调试验收').textContent).toContain('未施工')
  await view.tap('调试验收')
  const report = await top()
  await report.type('JDZT', '3')
  await report.type('BZ', '已通水')
  // Completed while the report is open, so the save goes through and only the next opening lacks
  // its button.
  order.U_GCRWD_WGJD = 'Y'
  await report.tap('确定')
  expect(view.button('调试验收').textContent).toContain('结束施工')

  await view.tap('调试验收')
  const shown = await top()
  expect([shown.value('BZ'), shown.text.includes('确定')]).toEqual(['已通水', false])
})

test('a report with an unknown state waits for one', async () => {
  logIn('INSTALL')
  // The state "0" is no choice of the field, so it has to count as empty instead of being sent
  // back.
  await (await visit('html/CC/CC_MYWORK/mygcd-gcjd', { sRWMC: '打压测试', sJDZT: '0' })).tap('确定')
  expect(toasts()).toEqual(['节点反馈不允许为空！'])
})

test('the list starts where the menu says, and only some conditions count without "查询"', async () => {
  logIn('INSTALL')
  // The counts come as JSON within the reply. The 2 is shown behind its tab, while a count of 0
  // adds no "(0)".
  answer('DC_MYWORK_RUN', answered({ ZTXX: '[{"ZT1":2,"ZT2":0}]', GCRWD: '[{"RESULT":"Y"}]' }))
  const frame = await visit('html/DC/DC_MYWORK/mygcdlist', { OQ00000348: 'Y' })
  expect(frame.text).toMatch(/未接单\(2\) ?进行中 ?已完成/)
  const list = childOf(frame)
  await list.type('SHZT', '整改')
  await list.type('KHXX', '张')
  await list.pullDown()
  // SHZT applies at once, whereas KHXX was typed without "查询" and is still sent empty. The pattern
  // for the date demands that it is filled and that month and day have no leading zero.
  expect(sentTo('DC_MYWORK_RUN')[1]).toMatchObject({
    JDZT: '1',
    SHZT: '整改',
    KHXX: '',
    TYPE: '',
    FWRQS: expect.not.stringMatching(/-0|^$/),
  })
})

test('the first reminders are saved from the view, which then shows them', async () => {
  const server = logIn('INSTALL')
  const items = server.table('GCTK')
  // Emptied in place, so the server itself has no reminders left and the first tap opens the
  // editor.
  items.splice(0)
  const view = await visit('html/DC/DC_MYWORK/mygcdview', { sRWDID: 'RW260001', sKJDWID: '01' })
  await view.tap('任务提醒')
  const editor = await top()
  await editor.tapOn('.tick')
  await editor.tap('保存')
  await view.tap('任务提醒')
  const shown = await top()
  expect([shown.window.id, shown.element.querySelectorAll('.tick:checked').length]).toEqual(['sgtxsview', 1])
})

test('an order that was deleted elsewhere takes all its lines out of the list', async () => {
  logIn('INSTALL')
  // The address repeats the order's id because the heading of a card shows it, which lets the last
  // check tell the orders apart.
  const line = (U_GCRWD_ID: string, GCRWDMX_RWDMXID: string) => ({ U_GCRWD_ID, GCRWDMX_RWDMXID, U_GCRWD_KHDZ: U_GCRWD_ID })
  answer('DC_MYWORKNEW_RUN', answered({ GCD: answered(line('A', '1'), line('A', '2'), line('B', '3')) }))
  const list = childOf(await visit('html/DC/DC_MYWORKNEW/myworklist'))
  answer('DC_MYWORKNEW_RUN', answered({ GCD: answered(line('B', '3')) }))
  await list.tapOn('.card')
  // Reports a write, so that the list looks at the order again on the way back. Both lines of A
  // must go, not just the one that was opened.
  noteWrite()
  await (await top()).back()
  expect([...list.element.querySelectorAll('.card h2')].map(({ textContent }) => textContent)).toEqual(['B'])
})
