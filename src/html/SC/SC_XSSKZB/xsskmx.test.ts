/*
 * Checks the page for one receipt line, the compact text made of such lines, and the picker for
 * deductions from advances. Login and a default account reply are set up before each test; a test
 * that needs other amounts scripts the same operation again, and the later reply counts. Most page
 * tests go through one helper that opens a stored line, lets the test act on it and confirms.
 */
import { beforeEach, expect, test } from 'vitest'
import { compactList } from '@/logic/SC/SC_XSSKZB/receiptLines'
import type { Row } from '@/logic/values'
import { answer, answered, lastSentTo, logIn, pick, pickFrom, refused, settle, toasts, type Visit } from '../../../testing/client'

/**
 * The open amount of 1.63 is the limit the cases below play against. The last four sums serve the
 * split of the part collected on behalf: 1000 − 600 = 400 for one side, of which 100 is paid, and
 * 600 for the other, of which 200 is paid.
 */
const account = { XSJE: 200, YSJE: 1.63, YHKJE: 0, KHDZ: '虹桥路', DFDS_READONLY: 'Y', SOZJE: 1000, ZSBJE: 600, DFDSJE: 100, FDFDSJE: 200 }
const deduction = { YSCJJE: '1.62', CJBMID: '10', CJYWXH: '7', CJMXXH: '1' }
beforeEach(() => {
  logIn()
  answer('SC_XSSKZB_SELYWDH', answered(account))
})

/** The line that the page answers, if it does. */
async function editLine(YWXZ: string, line: Row, act: (page: Visit) => Promise<unknown> = async () => {}) {
  // The receipt's header and the line are handed over as JSON text, each in an array of one. When
  // the page refuses to confirm, there is no answer and the result is undefined.
  const extras = { TYPE: 'EDIT', XH: '2', ZBXX: JSON.stringify([{ SKYT: 'B', YWXZ }]), MXXX: JSON.stringify([line]) }
  const detail = await pickFrom('html/SC/SC_XSSKZB/xsskmx', extras, async (page) => {
    await act(page)
    await page.tap('确定')
  })
  return detail && JSON.parse(detail.CON)[0]
}

// The limit applies to money and deduction together: 0.01 + 1.62 = 1.63 just fits, 0.02 + 1.62 =
// 1.64 does not, and −1.62 + 1.62 = 0 is refused. Binary fractions cannot hold these values
// exactly, so a raw comparison could misjudge the edge.
test.each([
  ['家装', { SKJE: '1' }, '业务单号不允许为空！'],
  ['分销', { SKJE: '9' }, undefined],
  ['家装', { SOID: 'A', SKJE: '0.01', ...deduction }, undefined],
  ['家装', { SOID: 'A', SKJE: '0.02', ...deduction }, '收款金额不允许大于应收金额！'],
  ['分销', deduction, '预收冲减时，业务单号不允许为空!'],
  ['家装', { SOID: 'A', SKJE: '-1.62', ...deduction }, '收款金额 +预收冲减总金额 等于0，不允许保存！'],
])('%s %j: %s', async (nature, line, message) => {
  // A line must come back exactly when no message is expected. The toasts are read after the page
  // has finished, since array elements are evaluated in order.
  expect([!!(await editLine(nature, line)), toasts()[0]]).toEqual([!message, message])
})

test('an edit keeps payment term and deduction; another document drops them, and without its amounts nothing is changed', async () => {
  // The quotes, the line break and the trailing space in the remark must come through the JSON
  // text unchanged.
  const line = { SOID: 'A', SOSKXH: '2', SKJE: '0.01', BZ: '"甲"\n乙 ', ...deduction }
  expect(await editLine('工装', line)).toMatchObject({ ...line, YSJE: '1.63', DZ: '虹桥路' })
  const dropped = { YSCJJE: '', CJBMID: '', CJYWXH: '', CJMXXH: '' }
  expect(await editLine('工装', line, (page) => page.tapOn('[aria-label=清空预收冲减金额]'))).toMatchObject({ ...line, ...dropped })
  // Choosing the same document again is no change and keeps the deduction; document B, below, also
  // resets the payment term to 0.
  expect(await editLine('工装', line, (page) => pick(page, 'SOID', { ID: 'A', MSG: 'A' }))).toMatchObject(deduction)
  const other = await editLine('工装', line, (page) => pick(page, 'SOID', { ID: 'B', MSG: '' }))
  expect(other).toMatchObject({ SOID: 'B', SOSKXH: '0', ...dropped })
  answer('SC_XSSKZB_SELYWDH', refused('系统繁忙'))
  answer('PUB_ROLECSBYID', answered({ OQ00000729: 'Y' }))
  expect([await editLine('工装', line), toasts()]).toEqual([undefined, ['系统繁忙']])
})

test('an edited line is held to its payment term, as a new one is', async () => {
  // Term 12 stands first so that a loose match for 2 would hit the wrong row. The null counts as
  // nothing paid, which leaves 1 open: 1.01 is refused, though the account's 1.63 would allow it.
  answer(
    'DLG_SELSOSKTJ_RUN',
    answered({ SOSKTJ_SKXH: '12' }, { SOSKTJ_SKXH: '2', SKTJ_MC: '竣工款', SOSKTJ_YSJE: '1.00', SOSKTJ_HKJE: null }),
  )
  const refuses = await editLine('工装', { SOID: 'A', SOSKXH: '2', SKJE: '1.01' }, async (page) =>
    expect([page.value('SOSKXH'), page.value('YSJE')]).toEqual(['竣工款', '1']),
  )
  expect([refuses, toasts()]).toEqual([undefined, ['收款金额不允许大于应收金额！']])
})

test('the amounts follow the payment term and the part collected on behalf', async () => {
  const amounts = (page: Visit) => ['XSJE', 'YSJE', 'YHKJE'].map((name) => page.value(name))
  await editLine('工装', { SOID: 'A' }, async (page) => {
    await page.type('SKJE', '14')
    // 14 of 200 is 7.00 percent.
    expect(page.value('ratio')).toBe('7.00')
    await pick(page, 'SOSKXH', { ID: '1', MSG: '进度款', YSJE: '0.3', HKJE: '0.1' })
    // 0.3 − 0.1 is 0.19999999999999998 in floating point, so the page has to round to show 0.2.
    expect(amounts(page)).toEqual(['0.3', '0.2', '0.1'])

    answer('SC_XSSKZB_SELYWDH', answered({ ...account, DFDS_READONLY: 'N' }))
    await pick(page, 'SOID', { ID: 'B' })
    await page.tapOn('.switch')
    // The switch shows the part 1000 − 600 = 400 with 100 paid. Document C then shows the other
    // part, 600 with 200 paid, although its request went out with DFDS as Y.
    expect([amounts(page), page.text.includes('收款类型')]).toEqual([['400', '300', '100'], false])
    await pick(page, 'SOID', { ID: 'C' })
    expect([amounts(page), lastSentTo('SC_XSSKZB_SELYWDH').DFDS]).toEqual([['600', '400', '200'], 'Y'])
  })
})

// The text has no quotes or escapes, so a comma, colon or brace within a value would read as
// another member. Such a list yields undefined as a whole. Grouped amounts lose their comma, 07
// becomes 7, and an absent member stays as an empty value.
test.each([
  [{ SOID: 'A', SKJE: '1,200.50', CJYWXH: '07' }, '[{SOID:A,SKJE:1200.50,YSCJJE:,CJYWXH:7}]'],
  [{ SOID: 'A', SKJE: '5,CJBMID:x' }, undefined],
  [{ SOID: 'A},{SOID:B' }, undefined],
])('no value changes the members of the compact list: %j', (line, text) => {
  expect(compactList([line], 'SOID SKJE YSCJJE CJYWXH')).toBe(text)
})

// A step is a row index, an action and the text to type; = replaces the input and > appends to it.
// Row 2 starts with 30 deducted. 150 is capped at 100, a plus at 99.5 would pass 100 and does
// nothing, and bringing row 1 down to 0 leaves row 2's 30 as the answer. Appending 5 to 0.0 must
// give 0.05, so the typed text may not be normalised in between.
test.each([
  ['', '2:30'],
  ['0=150', '1:100'],
  ['0=99.5 0+', '1:99.5'],
  ['0=99 0+', '1:100'],
  ['0=1.5 0-', '1:0.5'],
  ['0=1 0-', '2:30'],
  ['0+ 0=x', undefined],
  ['1=-5', undefined],
  ['0=0.0 0>5', '1:0.05'],
  ['0=5 1!', '2:100'],
])('the deduction picker after "%s" answers %s', async (steps, chosen) => {
  answer('SC_XSSKZB_SELYSCJ', answered({ XH: '1', DCJJE: '100.00', CJJE: 0 }, { XH: '2', DCJJE: '100.00', CJJE: 30 }))
  const controls: Row = { '=': '.stepper input', '>': '.stepper input', '+': '[aria-label=增加]', '-': '[aria-label=减少]', '!': '.tick' }
  const choice = await pickFrom('html/SC/SC_PUB/selYSCJ', {}, async (picker) => {
    for (const [row, action, ...typed] of steps.split(' ').filter(Boolean)) {
      // Looked up again for each step, because the page may have redrawn the rows since the last
      // one.
      const control = picker.element.querySelectorAll<HTMLInputElement>(controls[action])[Number(row)]
      const value = (action === '>' ? control.value : '') + typed.join('')
      // Setting the value from code fires no event, so the input event is dispatched by hand for
      // the page to notice it.
      if ('=>'.includes(action)) Object.assign(control, { value }).dispatchEvent(new Event('input'))
      else control.click()
      await settle()
    }
    await picker.tap('确认')
  })
  expect(choice && `${choice.ID}:${choice.MSG}`).toBe(chosen)
})
