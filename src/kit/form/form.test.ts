/*
 * Tests the forms that `useForm` builds from tables of fields, on their own and inside pages.
 * Rules about values alone are checked on a bare form by comparing `form.values`. Whatever
 * concerns boxes, messages, questions or requests goes through `dialog`, which opens a step page
 * over an opener and hands back the page, its form and a spy on the opener's refresh. Replies are
 * laid down with `answer` before the request that needs them, `sentTo` tells what was sent, and
 * `settle` lets the page catch up before it is read.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { goBack } from '@/platform/back'
import { shownDialogs } from '@/platform/dialogs'
import { HttpFailure, network } from '@/platform/http'
import { openWindow, registerPages } from '@/platform/windows'
import { ask, send } from '@/logic/ask'
import { isWrite } from '@/logic/lostWrites'
import { tavosys } from '@/logic/tavosys'
import { readNumber } from '@/logic/values'
import { answer, answered, choose, late, logIn, pick, pickDate, refused, sentTo, settle, toasts, visit, Visit } from '@/testing/client'
import { missingPage, pages } from '../../pages'
import AdjustPage from './AdjustPage.vue'
import Fields from './Fields.vue'
import { useForm, type Field, type Form } from './form'

beforeEach(() => {
  // Some tests spy on `network.send` or the clock; a spy left standing would reach into the next
  // test.
  vi.restoreAllMocks()
  logIn()
  answer('STEP', answered())
})

/** A step dialog of these fields, over a page that counts how often it is told to load anew. */
async function dialog(fields: Field[], props: object = {}) {
  // Assigned in `setup`, which runs when the page is mounted, so it can't be read before the
  // `settle` below.
  let form!: Form
  // Names every field as a member, so that a test sees in `sentTo('STEP')` whatever its table
  // would send.
  const members = fields.map(({ name }) => name).join(' ')
  function setup() {
    form = useForm(fields)
    // `props` comes last: a test may add `type` or `checks`, or replace the operation and members
    // set here.
    return () => h(AdjustPage, { title: '步骤', form, operation: 'STEP', members, ...props })
  }
  // The real pages stay registered beside `step`, because the opener and the pickers are opened by
  // their paths.
  registerPages({ ...pages, step: async () => ({ default: { setup } }) }, missingPage)
  const opener = (await visit('html/pub/selBM')).window
  const reloaded = vi.fn()
  opener.on('refresh1', reloaded)
  const page = new Visit(openWindow('step', {}, { opener })!)
  await settle()
  return { page, form, reloaded }
}

// A comma counts where it parts thousands: "1,000" is 1000, but "99,5" and "0,500" are no numbers.
// Empty text gives an empty text rather than `undefined`, which is why `passes` lets an emptied
// number box through.
test.each([
  ['99。5', '99.5'],
  ['－３．５０', '-3.50'],
  [' 1,000 ', '1000'],
  ['1，234,567.8', '1234567.8'],
  ['.5', '0.5'],
  ['05.', '5'],
  ['', ''],
  ...['99,5', '0,500', '1.2.3', '-', '.', '1 000', '1e3', '12元', '5²'].map((text) => [text, undefined]),
])('%j is read as %j', (typed, meant) => expect(readNumber(typed!)).toBe(meant))

// `members` reads BZ without trouble, since `reset` gives each field of the table a value at the
// start; BEIZHU has no entry in `values`, and `text` throws.
test('a misspelt field is an error, not an empty text that a save would send', () =>
  expect(() => useForm([{ name: 'BZ', label: '备注' }]).members('BZ BEIZHU')).toThrow('no field BEIZHU'))

test('a text loses nothing while it is corrected, and what it must not keep is never sent', async () => {
  // `text` applies `kept` to edited fields alone, so the stored "0101" reads unchanged although
  // `kept` would make it "101".
  const { page, form } = await dialog([{ name: 'ROOM', label: '室', value: '0101', kept: (text) => text.replace(/^0+/, '') }])
  expect(form.text('ROOM')).toBe('0101')
  await page.type('ROOM', '001')
  // The value holds the raw "001" and `kept` works when it is read. Were the box cut at each key,
  // "001" would shrink to "1" before the user could put the 2 in front.
  expect([page.value('ROOM'), form.text('ROOM')]).toEqual(['001', '1'])
  page.find('[data-field=ROOM] input').dispatchEvent(new Event('change', { bubbles: true }))
  await settle()
  expect(page.value('ROOM')).toBe('1')
})

test('a date that the field refuses is told and not taken', async () => {
  // Texts in the order year, month, day compare like the dates themselves. The 25th gives the
  // message; the 28th gives `false`, which lets it through.
  const refuses = (date: string) => date < '2026-12-26' && '不能早于今天！'
  const { page, form } = await dialog([{ name: 'BFRQ', label: '拜访日期', kind: 'date', value: '2026-12-27', refuses }])
  await pickDate(page, 'BFRQ', '2026-12-25')
  expect([toasts(), form.values.BFRQ]).toEqual([['不能早于今天！'], '2026-12-27'])
  await pickDate(page, 'BFRQ', '2026-12-28')
  expect(form.values.BFRQ).toBe('2026-12-28')
})

// Once edited, a number field is checked by `passes` ahead of the page's own checks, so "99,5"
// stops the save with nothing sent. The box keeps the full-width text as typed, while 1099.5 goes
// out.
test.each(['number', 'stepper'] as const)('a %s field sends what was meant, and nothing while it holds no number', async (kind) => {
  const { page, form } = await dialog([{ name: 'JG', label: '单价', kind }])
  await page.type('JG', '99,5')
  await page.tap('确定')
  expect([sentTo('STEP'), toasts().at(-1), form.passes()]).toEqual([[], '单价不是有效的数字！', false])
  await page.type('JG', '１,099。5')
  expect(page.value('JG')).toBe('１,099。5')
  await page.tap('确定')
  expect(sentTo('STEP')).toEqual([{ JG: '1099.5' }])
})

// Deleting the 1 of 1000 leaves "000". If the box tidied that to "0" at once, the next key would
// make 20 instead of 2000.
test.each([
  ['1000', '000', '2000'],
  ['1050.5', '050.5', '2050.5'],
  ['100', '00', '200'],
])('whoever changes the first figure of %s keeps the others', async (before, without, after) => {
  const { page } = await dialog([{ name: 'JE', label: '金额', kind: 'number' }])
  for (const text of [before, without]) await page.type('JE', text)
  // The next key goes in front of what the box shows.
  await page.type('JE', `2${page.value('JE')}`)
  expect(page.value('JE')).toBe(after)
})

test('a number that the user leaves shows as it is sent', async () => {
  const { page, form } = await dialog([{ name: 'JE', label: '金额', kind: 'number' }])
  await page.type('JE', '005')
  page.find('[data-field=JE] input').dispatchEvent(new Event('change', { bubbles: true }))
  await settle()
  expect([page.value('JE'), form.text('JE')]).toEqual(['5', '5'])
})

test.each<Partial<Field>>([{ kind: 'number' }, { decimal: true }])(
  'what is typed into the box of a figure replaces it (%j)',
  async (more) => {
    const { page } = await dialog([{ name: 'SL', label: '数量', value: '120', ...more }])
    const box = page.find('[data-field=SL] input') as HTMLInputElement
    box.focus()
    // From 0 to 3 is the whole of "120", so the next key replaces it. `decimal` earns this for a
    // field whose kind is still text.
    expect([box.selectionStart, box.selectionEnd]).toEqual([0, 3])
  },
)

test('the tap that enters a box beside its text places the cursor behind it; the next one may place it before', async () => {
  const { page } = await dialog([{ name: 'KHMC', label: '客户名称', value: '钱多多' }])
  const box = page.find('[data-field=KHMC] input') as HTMLInputElement
  box.focus()
  const cursors = [1, 2].map(() => {
    // Stands in for a browser that puts the cursor at the start. The first click after the focus
    // moves it to 3, behind the three characters; the second leaves it at 0.
    box.setSelectionRange(0, 0)
    box.click()
    return box.selectionStart
  })
  expect(cursors).toEqual([3, 0])
})

test('only the tap that enters the box of a figure keeps all selected; a later click places the cursor', async () => {
  const { page } = await dialog([{ name: 'SL', label: '数量', kind: 'number', value: '120' }])
  const box = page.find('[data-field=SL] input') as HTMLInputElement
  // `dispatchEvent` gives `false` when a listener has prevented the default, so `true` means that
  // the browser may place the cursor itself.
  const letsBrowser = (type: string) => box.dispatchEvent(new Event(type, { cancelable: true }))
  letsBrowser('mousedown')
  box.focus()
  expect(letsBrowser('mouseup')).toBe(false)
  box.blur()
  // By the Tab key.
  box.focus()
  // The box already has the focus when this press begins, so it isn't the tap that enters.
  letsBrowser('mousedown')
  expect(letsBrowser('mouseup')).toBe(true)
})

test('a figure typed behind the "0" of an emptied box stands without it', async () => {
  // Puts "0" back as soon as the text is empty. The next key then makes "03", which has to show as
  // "3".
  const { page } = await dialog([{ name: 'SL', label: '数量', kind: 'number', typed: (form) => form.text('SL') || form.set('SL', '0') }])
  await page.type('SL', '')
  await page.type('SL', `${page.value('SL')}3`)
  expect(page.value('SL')).toBe('3')
})

test.each(['text', 'number', 'stepper'] as const)('a %s field shows the value that a rule puts back, however often', async (kind) => {
  const { page } = await dialog([{ name: 'JE', label: '金额', kind, value: '40', typed: (form) => form.set('JE', '40') }])
  // The second 400 is the telling one: the value is 40 before the key and 40 again after the rule,
  // so Vue sees no change to render and the box would keep 400.
  for (const key of ['400', '400', '4']) {
    await page.type('JE', key)
    expect(page.value('JE')).toBe('40')
  }
})

test('a query panel empties what was typed or picked, unless it stays or began with something', async () => {
  const pick: Field['pick'] = ['html/pub/selBM']
  const form = useForm([
    { name: 'KHXX', label: '客户' },
    { name: 'KJDWID', label: '公司', pick },
    { name: 'XTXX', label: '系统', pick, stays: true },
    { name: 'USERID', label: '人员', pick, value: { ID: 'SALES', MSG: '张伟' } },
    { name: 'SOID', label: '订单', locked: true },
  ])
  registerPages({ ...pages, panel: async () => ({ default: () => h(Fields, { form, query: true }) }) }, missingPage)
  const panel = await visit('panel')
  const buttons = () => [...panel.element.querySelectorAll('.field-clear')].map((button) => button.getAttribute('aria-label'))
  expect(buttons()).toEqual([])
  // `set` fills even the locked field, so that a missing button is due to the field's own
  // description and not to an empty value.
  for (const { name } of form.fields) form.set(name, { ID: '1', MSG: '一' })
  await settle()
  expect(buttons()).toEqual(['清空客户', '清空公司'])
  for (const label of buttons()) await panel.tapOn(`[aria-label=${label}]`)
  // The first two were emptied by their buttons. The other three keep their 1: one stays, one
  // began with a person, one is locked.
  expect(Object.values(form.values)).toEqual(['', '', '1', '1', '1'])
})

test('a stepper goes down to 0 and no further, and others follow it', async () => {
  const seen: string[] = []
  const { page } = await dialog([{ name: 'SL', label: '数量', kind: 'stepper', value: '0.1', typed: ({ values }) => seen.push(values.SL) }])
  for (const button of ['增加', '减少', '减少', '减少']) await page.tapOn(`[aria-label=${button}]`)
  // 1.1 less 1 must read 0.1 without the tail of binary fractions. The next step would be -0.9 and
  // stops at 0; the last changes nothing, yet `typed` runs again.
  expect(seen).toEqual(['1.1', '0.1', '0', '0'])
})

const grades = answered({ ID: 'A', MC: '甲' }, { ID: 'B', MC: '乙' })
// With no code and no `blank`, `set` takes the first row. A stored C finds no row, so it keeps its
// own text 丙 and is offered ahead of the others. After a refusal `takeRows` sets nothing, and B
// stands with its code as caption.
test.each<[string, Partial<Field>, typeof grades, string, string[]]>([
  ['stands on its first row', {}, grades, 'A', ['甲', '乙']],
  ['stands on its blank entry', { blank: '全部' }, grades, '', ['全部', '甲', '乙']],
  ['selects the stored code', { value: 'B' }, grades, 'B', ['甲', '乙']],
  ['keeps a code that is no longer offered', { value: { ID: 'C', MSG: '丙' } }, grades, 'C', ['丙', '甲', '乙']],
  ['keeps the code when it is refused', { value: 'B', blank: '' }, refused('不行'), 'B', ['', 'B']],
])('a look-up %s', async (_, field, reply, DJ, captions) => {
  answer('GETDJ', reply)
  const { page } = await dialog([{ name: 'DJ', label: '等级', lookUp: [() => ask('GETDJ'), 'ID', 'MC'], ...field }])
  expect([...page.element.querySelectorAll('option')].map((option) => option.textContent)).toEqual(captions)
  await page.tap('确定')
  expect(sentTo('STEP')).toEqual([{ DJ }])
})

test('a look-up that a later one has overtaken is dropped', async () => {
  const first = late(grades)
  answer('GETDJ', first)
  const { page, form } = await dialog([{ name: 'DJ', label: '等级', lookUp: [() => ask('GETDJ'), 'ID', 'MC'] }])
  answer('GETDJ', answered({ ID: 'Z', MC: '末' }))
  await form.lookUp('DJ')
  // The older rows come last. `takeRows` finds another request noted in `asked` and drops them;
  // otherwise 甲 and 乙 would take the place of 末.
  await first.arrive()
  expect([page.texts('option'), form.values.DJ]).toEqual([['末'], 'Z'])
})

test('a step that adds sends its note as typed, after a failed check has shown its field', async () => {
  const fields: Field[] = [
    { name: 'RY', label: '人员' },
    { name: 'BZ', label: '备注', kind: 'area', untrimmed: true },
  ]
  // The check is a function and names no field, so `passes` finds BZ by the label 备注 inside the
  // message.
  const { page, form, reloaded } = await dialog(fields, { type: 'ADD', checks: [[() => !form.text('BZ'), '请输入备注！']] })
  const scrolled = vi.spyOn(page.find('[data-field=BZ]'), 'scrollIntoView')
  await page.tap('确定')
  expect(scrolled).toHaveBeenCalled()
  await page.type('RY', ' 张三 ')
  await page.type('BZ', ' 好 ')
  await page.tap('确定')
  // RY loses its blanks through `text`; `untrimmed` lets BZ keep them.
  expect(sentTo('STEP')).toEqual([{ TYPE: 'ADD', BDO: { RY: '张三', BZ: ' 好 ' } }])
  expect(reloaded).toHaveBeenCalledOnce()
})

test('a choice that cannot be read goes back with what has changed with it, but for what was entered or chosen since', async () => {
  // Holds the open reads by id, so that the test decides when each ends and in which order.
  const reads: Record<string, (found: boolean) => void> = {}
  // `false` fails the choice. After a successful read the result is that of `set`, which is
  // `undefined`, and `choose` takes that as read.
  const picked: Field['picked'] = async ({ ID }, { set }) =>
    (await new Promise<boolean>((resolve) => (reads[ID] = resolve))) && set('KHDZ', `${ID}路`)
  const form = useForm([
    { name: 'SOID', label: '订单', picked, empties: 'KHDZ KHDH' },
    { name: 'KHDZ', label: '地址', value: '一路' },
    { name: 'KHDH', label: '电话', value: '138' },
    { name: 'BZ', label: '备注' },
  ])
  const choose = (ID: string) => form.choose('SOID', { ID, MSG: ID })
  const first = choose('二')
  // Entered after the choice, so it is in `since` and survives the undoing below.
  form.enter('BZ', '急')
  expect(form.values).toEqual({ SOID: '二', KHDZ: '', KHDH: '', BZ: '急' })
  reads.二(false)
  await first
  expect(form.values).toEqual({ SOID: '', KHDZ: '一路', KHDH: '138', BZ: '急' })

  // Both are under way at once, and 四 is now the last one noted in `chosen`. The failure of 三
  // therefore undoes nothing, though its own former state was an empty field.
  const [slow, quick] = [choose('三'), choose('四')]
  reads.四(true)
  await quick
  reads.三(false)
  await slow
  expect(form.values).toEqual({ SOID: '四', KHDZ: '四路', KHDH: '', BZ: '急' })
})

test('a text that was typed before the first choice stays with it, and goes with the next', async () => {
  const form = useForm([
    { name: 'KHID', label: '客户', pick: ['html/pub/selkh'], empties: 'LXR CKID' },
    { name: 'LXR', label: '联系人' },
    { name: 'CKID', label: '仓库', pick: ['html/pub/selCK'] },
  ])
  form.enter('LXR', '王阿姨')
  form.enter('CKID', 'SH01')
  await form.choose('KHID', { ID: '1', MSG: '甲' })
  // Before this choice KHID was empty, so the typed LXR belonged to no customer and stays. CKID is
  // a picked field, which `isTyped` doesn't count, so it goes. At the next choice KHID held 1, and
  // both are emptied.
  expect(form.values).toEqual({ KHID: '1', LXR: '王阿姨', CKID: '' })
  await form.choose('KHID', { ID: '2', MSG: '乙' })
  expect(form.values).toEqual({ KHID: '2', LXR: '', CKID: '' })
})

test("what is chosen again replaces nothing that was entered, unlike another company's record of the same number", async () => {
  const form = useForm([
    {
      name: 'KHID',
      label: '客户',
      pick: ['html/pub/selkh'],
      picked: ({ MSG, KHYE, again }, form) => form.take({ MSG, KHYE }, { KHDZ: 'MSG', LXR: 'MSG', KHYE: 'KHYE' }, again),
    },
    { name: 'KHDZ', label: '地址' },
    { name: 'LXR', label: '联系人' },
    { name: 'KHYE', label: '余额', kind: 'read' },
  ])
  // Sets id and text both to "1". `choose` accepts a former text that equals the id, so the answer
  // with the text 甲 counts as the same record.
  form.set('KHID', '1')
  form.enter('KHDZ', '后门')
  await form.choose('KHID', { ID: '1', MSG: '甲', KHYE: '5' })
  // 后门 stays because the record was chosen again; LXR was empty and is filled; KHYE is of kind
  // `read`, which no user enters, so it takes the new figure.
  expect(form.values).toEqual({ KHID: '1', KHDZ: '后门', LXR: '甲', KHYE: '5' })
  await form.choose('KHID', { ID: '1', MSG: '甲', KHYE: '6' })
  expect(form.values).toEqual({ KHID: '1', KHDZ: '后门', LXR: '甲', KHYE: '6' })
  await form.choose('KHID', { ID: '1', MSG: '乙', KHYE: '7' })
  // The id is still 1 but the text went from 甲 to 乙, so `again` is false and the entered address
  // is replaced too.
  expect(form.values).toEqual({ KHID: '1', KHDZ: '乙', LXR: '乙', KHYE: '7' })
})

test('a record that is chosen again while it is being read still replaces the former one', async () => {
  const reads: ((found: boolean) => void)[] = []
  const picked: Field['picked'] = async ({ ID, again }, { setAll }) =>
    (await new Promise<boolean>((resolve) => reads.push(resolve))) && setAll({ KHDZ: `${ID}路` }, again)
  const form = useForm([
    { name: 'KHID', label: '客户', value: '一', picked },
    { name: 'KHDZ', label: '地址', value: '一路' },
  ])
  // At the second choice the field already shows 二, but `chosen` still holds the first, so it
  // doesn't count as `again`. If it did, `setAll` would spare 一路, the address of the former
  // record.
  const choices = [1, 2].map(() => form.choose('KHID', { ID: '二', MSG: '二' }))
  // Fails the first read and lets the second succeed.
  reads.forEach((answer, place) => answer(place === 1))
  await Promise.all(choices)
  expect(form.values).toEqual({ KHID: '二', KHDZ: '二路' })
})

test('the required-field check sees typed, picked and number fields', async () => {
  const { form } = await dialog([
    { name: 'LX', label: '类型', requiredname: '公告类型', pick: ['html/pub/selBM'] },
    { name: 'NR', label: '内容', requiredname: '公告内容', kind: 'area' },
    { name: 'TS', label: '天数', requiredname: '保留天数', kind: 'number', value: '0' },
  ])
  // Each round fills one field, so the message moves on to the next. The last round shows that a
  // number preset to 0 counts as empty here.
  for (const { name, requiredname } of form.fields) {
    expect([tavosys.DataVaild(), toasts().at(-1)]).toEqual([false, `${requiredname} 不允许为空！`])
    form.set(name, '1')
    await settle()
  }
  expect(tavosys.DataVaild()).toBe(true)
})

const questions = () => shownDialogs.dialogs.map(({ text }) => text)
/** Doesn't wait for the answer to a question. */
const leave = () => (void goBack(), settle())

test('a changed form asks before it is left, and the browser before it reloads; back closes only the question', async () => {
  // The event comes back as `false` when a listener has prevented it, which is how a page makes
  // the browser ask.
  const asks = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  const { page } = await dialog([{ name: 'BZ', label: '备注' }])
  const left = vi.fn()
  page.window.onLeave(left)
  expect(asks()).toBe(false)
  await page.type('BZ', '好')
  await leave()
  // Another back at once was meant for the page as well.
  await leave()
  expect([asks(), questions()]).toEqual([true, ['退出此次编辑？']])
  // Moves the clock on by a second for one reading, so that the next back is no longer taken for a
  // repeat and closes the question.
  vi.spyOn(performance, 'now').mockReturnValueOnce(performance.now() + 1000)
  await leave()
  expect([page.window.closed, page.value('BZ'), left.mock.calls, questions()]).toEqual([false, '好', [], []])
  await leave()
  await choose('退出')
  // The leave handler ran once, after the confirmed exit, and the browser has nothing left to ask
  // about.
  expect([page.window.closed, left.mock.calls.length, asks()]).toEqual([true, 1, false])
})

test('whoever confirms what stands there already is not asked, but for what a link has filled in', async () => {
  const { page } = await dialog([
    { name: 'RQ', label: '日期', kind: 'date', value: '2026-01-02' },
    { name: 'BM', label: '部门', pick: ['html/pub/selBM'], value: { ID: '1001', MSG: '销售部' } },
    { name: 'BZ', label: '备注', link: ['报价明细', async (form) => (await settle(), form.set('BZ', '地暖'))] },
  ])
  await pickDate(page, 'RQ', '2026-01-02')
  await pick(page, 'BM', { ID: '1001', MSG: '销售部' })
  const unchanged = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(unchanged()).toBe(true)
  await page.tap('报价明细')
  expect(unchanged()).toBe(false)
})

test('a choice is not lost without a question while its look-up is on its way', async () => {
  const reply = late(answered({ BMMC: '二部' }))
  answer('LOOKUP', reply)
  const { page } = await dialog([{ name: 'BM', label: '部门', pick: ['html/pub/selBM'], picked: async () => !!(await ask('LOOKUP')) }])
  await pick(page, 'BM', { ID: '1002', MSG: '二部' })
  await leave()
  expect(questions()).toEqual(['退出此次编辑？'])
  await choose('退出')
  // Lets the open look-up finish inside this test, after its page has gone.
  await reply.arrive()
})

test.each([
  ['html/CC/CC_KHAL/khallist_gdtj', 'CXTXYXX'],
  ['html/sys/changepwd', 'edtOldPwd'],
])('%s holds nothing worth a question', async (path, field) => {
  const page = await visit(path)
  await page.type(field, '张')
  await leave()
  expect(page.window.closed).toBe(true)
})

test.each([
  ['a save', () => ask('STEP')],
  ['an upload', () => send('STEP', {}, [])],
])('%s without an answer is sent again only after a question, and the opener loads anew', async (_, write) => {
  const { page, reloaded } = await dialog([])
  // Fails the first write alone, after it has reported progress, so it stays open whether the
  // server stored it. Later writes go the usual way.
  vi.spyOn(network, 'send').mockImplementationOnce(async ({ onProgress }) => {
    onProgress?.(1)
    throw new HttpFailure('timeout', '超时')
  })
  await write()
  for (const [button, sent] of [
    ['取消', 0],
    ['再次提交', 1],
  ] as const) {
    // Not awaited yet: the write waits for the answer to the question, which the next line gives.
    const again = write()
    await choose(button)
    expect([!!(await again), sentTo('STEP').length]).toEqual([!!sent, sent])
  }
  await page.back()
  // The opener loads anew although no save of this dialog was confirmed by 确定, and the form
  // without fields closes without a question.
  expect([reloaded.mock.calls.length, shownDialogs.dialogs]).toEqual([1, []])
})

test('questions and background reports are no writes', () => {
  const writes = ['SO_SO_SAVE', 'SO_PUB_JEFT', 'WF_QRWFHANDLER', 'NT_ADDGCRWPG', 'CC_MYWORK_JD', 'SO_KHFP_RUN']
  // `filter` keeps the order, so the result equals `writes` when all of those pass and none of the
  // names added here does.
  expect(
    [...writes, 'SO_SO_ADD', 'SO_SO_RUN', 'SO_SO_SELWL', 'SO_SOBG_WLIDCHANGE', 'SYS_DOOPENDATA', 'SYS_ADDUSERPOS'].filter(isWrite),
  ).toEqual(writes)
})
