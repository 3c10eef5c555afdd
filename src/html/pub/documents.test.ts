/*
 * Drives the document pickers from opening to answer and checks both ends: the request sent for
 * the rows and the object that the opener receives. A table of cases covers the common path, while
 * the later tests replace single server replies through answer() and look at what must outlive a
 * change of the list, such as ticks, quantities and the order of choosing. The helpers click
 * elements directly and then call settle(), because the page updates asynchronously and an
 * expectation made at once would see the old state.
 */
import { beforeEach, expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { openWindow } from '@/platform/windows'
import { where } from '@/logic/conditions'
import { daysFromToday, type Row } from '@/logic/values'
import { noteWrite } from '@/logic/writes'
import { answer, answered, logIn, pickFrom, refused, sentTo, settle, toasts, Visit, visit } from '../../testing/client'

beforeEach(() => void logIn())

/**
 * Taps the last of the header's actions, since other actions may stand before the confirming one.
 */
const done = async (picker: Visit) => {
  ;[...picker.element.querySelectorAll<HTMLElement>('.header-action')].at(-1)!.click()
  await settle()
}
/**
 * The position counts the ticks that are in the page now, so the same number can mean another row
 * once a query has changed the list.
 */
const tick = async (picker: Visit, position: number) => {
  picker.element.querySelectorAll<HTMLElement>('.tick')[position].click()
  await settle()
}
/** The first request of a list: what it fills, and what it leaves empty. */
const first = (empty: string, filled: object = {}) => ({
  ...{ PAGEINDEX: '1', PAGESIZE: '20' },
  ...Object.fromEntries(empty.split(' ').map((name) => [name, ''])),
  ...filled,
})

interface Case {
  page: string
  extras: object
  operation: string
  /**
   * Compared as a whole once CON is taken out, so a member that is sent but missing here fails the
   * case.
   */
  request: object
  /**
   * Zero-based positions, clicked in this order.
   */
  ticks: number[]
  /**
   * Matched as a subset, so further members of the answer go unchecked; a list in it must still
   * agree in length.
   */
  answer: object
}
/**
 * No case sets a reply of its own, so the expected rows are those that the test server holds by
 * default. The start date of selkh is computed by daysFromToday and therefore moves with the
 * calendar.
 */
const cases: Case[] = [
  {
    page: 'selkh',
    extras: { LX: 'A', ycKHDH: 'Y', bFilterGDZT: '失败,无效,成功', CSlist: 'ZWTU026' },
    operation: 'NT_GETKHLIST_SEL',
    request: first('KJDWID KHLX XSY KHID KHXX CJRQE TYBZ WHERE', {
      PAGESIZE: '10',
      CJRQS: daysFromToday(-356),
      CSlist: 'ZWTU026',
      bFilterGDZT: '失败,无效,成功',
    }),
    ticks: [0],
    answer: {
      type: 'KH',
      KHID: 'KH10004',
      KHMC: '刘霞',
      KHDZID: '1',
      XQMC: '静安府',
      MOBILE: '15810616773',
      TXYID: 'HUANGL',
      TDR: 'HY0001',
      LX: 'A',
    },
  },
  {
    page: 'selmultiWL',
    extras: { Multi: 'Y', WLZL: '2,3' },
    operation: 'NT_GETCXWL',
    request: first('WLID WLMC WLGG WLLB WHERE', { WLZL: '2,3', TC: 'N', BHTY: 'N' }),
    ticks: [0, 1],
    answer: { type: 'WL', ID: 'PE.HN02', MSG: '恒暖耐热聚乙烯地暖管', SL: {} },
  },
  {
    page: 'selmultiTCWL',
    extras: { BJPZID: '999999990003', ISQYTC: 'Y', ZMJ: 120 },
    operation: 'DLG_SELTCWL_RUN',
    request: first('WLID WLMC WLGG WLZL WLLB ISTC KTZL PP XT ISFILTERZLL BJXTID ISFILTERMJ SYMJB SYMJE CPXL', {
      ...{ ISQYTC: 'Y', ISFIRST: 'Y', ZLL: '0', ZMJ: '120', MJ: '0', BJPZID: '999999990003' },
    }),
    ticks: [0, 3],
    answer: { type: 'TCWL', WLID: 'TC03,BG.HN01', WLXX: '[{WLID:TC03,SL:1},{WLID:BG.HN01,SL:1}]', BJPZID: '999999990003' },
  },
  {
    page: 'selmultiSOMX',
    extras: { SOID: 'XS260006', REMOVESOXHLIST: '3', jgdisplay: 'N', YCSL: '0' },
    operation: 'SO_PUB_SOMX',
    request: first('WLID WLMC WLGG WLZL WLLB', { SOID: 'XS260006', REMOVESOXHLIST: '3', YCSL: '0' }),
    ticks: [0, 2],
    answer: { type: 'SOMX', ID: '2,5', SOMX: [{ RESULT: 'Y' }, { SOMX_SOXH: '2' }, { SOMX_SOXH: '4' }, { SOMX_SOXH: '5' }] },
  },
  {
    page: 'selmultiBXDDY',
    extras: { KJDWID: '01' },
    operation: 'DLG_BXDDY_RUN',
    request: first('MC ID', { KJDWID: '01' }),
    ticks: [1, 0],
    answer: { type: 'BXDDY', ID: 'BX011,BX012', MSG: '差旅费,业务招待费' },
  },
  {
    page: 'SelSODD',
    extras: { defZT: 'F', bReadonly: 'Y', curKJDWID: '01' },
    operation: 'NT_GETCXSO',
    request: first('KJDWID SOID LLDID KHID KHXX XMXX XTXX ZDKH CJRQS CJRQE', { SOZT: 'F', CURKJDWID: '01' }),
    ticks: [0],
    answer: { type: 'SelSODD', ID: 'XS260010', MSG: 'XS260010', KHID: 'KH10014', KHMC: '朱艳' },
  },
  {
    page: 'SelSO',
    extras: { KHID: 'KH10006', SOLX: 'L', KJDWID: '02' },
    operation: 'DLG_SELSODD_RUN',
    request: first('KJDWID SOID LLDID KHID KHXX XMXX GCXT ZT KSRQ JSRQ WHERE', { KJDWIDPASS: '02', KHIDPASS: 'KH10006', SOLX: 'L' }),
    ticks: [0],
    answer: { type: 'SelSO', ID: 'XS260002', KHID: 'KH10006', KHMC: '杨海燕' },
  },
  {
    page: 'selkhyxdj',
    extras: { KJDWID: '01' },
    operation: 'NT_GETCXKHYXDJ',
    request: first('LLDID KHID KHXX BMID', { PAGESIZE: '5', KJDWID: '01' }),
    ticks: [1],
    answer: { type: 'KHYXDJ', ID: 'YX260002', MSG: 'YX260002' },
  },
  {
    page: 'selzskfl',
    extras: { sMulti: 'N' },
    operation: 'SYS_DOOPENDATA',
    request: { TYPE: 'OPEN', TABLENAME: 'ZSKFL', FIELDNAME: 'ZSKFL_ID, ZSKFL_FL, ZSKFL_MJBZ,ZSKFL_SJID', WHERE: '', ORDER: 'ZSKFL_ID' },
    ticks: [0, 1],
    answer: { type: 'ZSKFL', ID: '40', MSG: '销售话术' },
  },
  {
    page: 'selwebdata',
    extras: {
      sType: 'DQ',
      sTABLENAME: 'KHDQ',
      sFIELDNAME: 'KHDQ_DQID as ID,KHDQ_DQMC as MSG,KHDQ_MJBZ',
      sWHERE: where({ KHDQ_FDQID: '33' }),
    },
    operation: 'SYS_DOOPENDATA',
    request: {
      ...{ TYPE: 'OPEN', TABLENAME: 'KHDQ', FIELDNAME: 'KHDQ_DQID as ID,KHDQ_DQMC as MSG,KHDQ_MJBZ', ORDER: '' },
      WHERE: where({ KHDQ_FDQID: '33' }),
    },
    ticks: [0],
    answer: { type: 'DQ', ID: '3301', MSG: '杭州市', jsonobj: [{ RESULT: 'Y' }, { ID: '3301', MSG: '杭州市', KHDQ_MJBZ: 'N' }] },
  },
  {
    page: 'selwebdatamui',
    extras: { sType: 'PP', sTABLENAME: 'U_PPWH', sFIELDNAME: 'U_PPWH_ID as ID, U_PPWH_NAME as MSG', sWHERE: where({ U_PPWH_TYBZ: 'Y' }) },
    operation: 'SYS_DOOPENDATA',
    request: {
      ...{ TYPE: 'OPEN', TABLENAME: 'U_PPWH', FIELDNAME: 'U_PPWH_ID as ID, U_PPWH_NAME as MSG', ORDER: '' },
      WHERE: where({ U_PPWH_TYBZ: 'Y' }),
    },
    ticks: [0],
    answer: { type: 'PP', ID: ['TM'], MSG: ['天木(停产)'] },
  },
]

// The parameter named answer is the expected reply and hides the imported function of that name
// within this test.
test.each(cases)('$page asks for its rows and answers the choice', async ({ page, extras, operation, request, ticks, answer }) => {
  const choice = await pickFrom(`html/pub/${page}`, extras, async (picker) => {
    // Done comes first with nothing ticked. The picker has to survive that, because the ticks
    // below still need its rows.
    await done(picker)
    // If the empty confirmation raised a dialog, its first option is taken; otherwise the optional
    // chaining skips the step.
    shownDialogs.dialogs.at(-1)?.choose(0)
    // One after the other, so that each position is looked up among the rows that the previous
    // tick left behind.
    for (const position of ticks) await tick(picker, position)
    await done(picker)
  })
  // Index 0 is the request made on opening. CON is set aside because the cases do not state it.
  const { CON: _, ...sent } = sentTo(operation)[0]
  expect(sent).toEqual(request)
  expect(choice).toMatchObject(answer)
})

// The outcome by row: the first is stepped up three times and down once, which gives 2; the second
// goes up and down again and drops out; the third is ticked and then typed as 3; the fourth is
// typed as 7 without a tick; the fifth is typed and emptied, so it drops out as well.
test('quantities tick and untick their material, and only numbers are answered', async () => {
  const choice = await pickFrom('html/pub/selmultiWL', { WLZL: '2' }, async (picker) => {
    // The clicks follow each other without waiting, so quick taps have to add up even before the
    // page has been drawn again.
    const press = async (button: string, position: number, times = 1) => {
      for (; times; times--) picker.element.querySelectorAll<HTMLElement>(`[aria-label="${button}"]`)[position].click()
      await settle()
    }
    // Setting value from a script raises no event, so input is dispatched by hand. The function
    // does not settle; the caller does where the result matters.
    const type = (position: number, text: string) => {
      const box = picker.element.querySelectorAll<HTMLInputElement>('[aria-label="数量"]')[position]
      box.value = text
      box.dispatchEvent(new Event('input'))
    }
    await press('增加', 0, 3)
    await press('减少', 0)
    await press('增加', 1)
    await press('减少', 1)
    await tick(picker, 2)
    // This text begins with a digit but is no number as a whole, so a check that read only its
    // beginning would let it pass. Done must report it and keep the picker open for the
    // correction.
    type(2, '3,JG:0')
    await settle()
    await done(picker)
    expect(toasts()).toEqual(['数量不是有效的数字！'])
    type(2, '3')
    type(3, '7')
    // A quantity typed and then deleted must leave no entry behind, neither 5 nor an empty one.
    for (const text of ['5', '']) type(4, text)
    await done(picker)
  })
  expect(choice.SL).toEqual({ 'PE.HN01': '2', 'PE.HN03': '3', 'PE.BET01': '7' })
})

// Typing a quantity already chooses the row, so the first tap on its tick right after that must
// not undo it. Row 0 is typed as 12 and tapped once, and keeps 12. Row 1 is typed as 5 and tapped
// twice, so it goes. Row 2 is typed as 3, stepped and tapped, so it goes too. Row 3 is typed as 0,
// which chooses nothing, and its tap therefore ticks it with quantity 1.
test('whoever taps the tick after typing a quantity keeps the material; a second tap or one after a step takes it off', async () => {
  const choice = await pickFrom('html/pub/selmultiWL', { WLZL: '2' }, async (picker) => {
    const boxes = picker.element.querySelectorAll<HTMLInputElement>('[aria-label=数量]')
    for (const [position, quantity] of ['12', '5', '3', '0'].entries()) {
      boxes[position].value = quantity
      boxes[position].dispatchEvent(new Event('input'))
    }
    // The step ends the special treatment of the typed quantity in row 2, so the next tap on its
    // tick means taking it off.
    picker.element.querySelectorAll<HTMLElement>('[aria-label=增加]')[2].click()
    await settle()
    // Position 1 appears twice to supply the second tap.
    for (const position of [0, 1, 2, 3, 1]) await tick(picker, position)
    await done(picker)
  })
  expect(choice.SL).toEqual({ 'PE.HN01': '12', 'PE.BET01': '1' })
})

/**
 * Goes through the search panel as a user would: open, fill, apply. The keys are field names of
 * the request, such as WLID.
 */
const query = async (picker: Visit, conditions: Record<string, string>) => {
  await picker.tapOn('button.search')
  await picker.fill(conditions)
  await picker.tapOn('.panel .main')
}
test('materials of several queries are answered together, each once, and those out of the list stand below it', async () => {
  const choice = await pickFrom('html/pub/selmultiWL', {}, async (picker) => {
    // The bar holds what is chosen but absent from the list as it stands, so its content changes
    // with each query.
    const kept = () => picker.texts('.chosen-bar button')
    const press = () => picker.tapOn('[aria-label=增加]')
    await query(picker, { WLID: 'PE.HN01' })
    await press()
    await press()
    await query(picker, { WLID: 'PE.HN02' })
    await press()
    await query(picker, { WLID: 'QF.HC01' })
    await press()
    expect(kept()).toEqual(['恒暖耐热聚乙烯地暖管 - DN16 ×2', '恒暖耐热聚乙烯地暖管 - DN20 ×1'])
    // The selector matches the second button, which drops the DN20 pipe and leaves the DN16 one
    // chosen.
    await picker.tapOn('.chosen-bar button + button')
    await query(picker, { WLID: 'PE.HN01' })
    expect(kept()).toEqual(['海川黄铜球阀 - DN20 ×1'])
    // Counts on from the 2 of the first query, which is why the answer has 3.
    await press()
    // A reload brings the same row again; it must neither reset the quantity nor add the material
    // a second time.
    await picker.pullDown()
    await done(picker)
  })
  expect(choice).toMatchObject({ ID: 'QF.HC01,PE.HN01', SL: { 'PE.HN01': '3', 'QF.HC01': '1' } })
})

test('a material dropped from below the list takes its button along, so that a second tap drops no other', async () => {
  await pickFrom('html/pub/selmultiWL', { WLZL: '2' }, async (picker) => {
    await tick(picker, 0)
    await tick(picker, 1)
    // A query without a match moves both ticked materials out of the list and into the bar.
    await query(picker, { WLID: 'none' })
    // Both elements are held before the click, to see which of them leaves the page. If the first
    // were reused for the remaining material, the second tap of a double tap would land on it and
    // drop that one too.
    const [first, second] = picker.element.querySelectorAll<HTMLElement>('.chosen-bar button')
    first.click()
    await settle()
    expect([first.isConnected, second.isConnected]).toEqual([false, true])
  })
})

test('an order’s lines chosen under other conditions travel whole, too, and once, though they have changed meanwhile', async () => {
  // Numbers the replies, so a line that comes twice carries a different name each time and cannot
  // be recognised by comparing whole rows.
  let replies = 0
  answer('SO_PUB_SOMX', ({ WLID }) => {
    const WL_MC = `第${++replies}版`
    return answered({ SOMX_SOXH: WLID, WL_MC }, { SOMX_SOXH: '3', WL_MC })
  })
  const choice = await pickFrom('html/pub/selmultiSOMX', { SOID: 'XS260006' }, async (picker) => {
    for (const WLID of ['1', '2']) {
      await query(picker, { WLID })
      await tick(picker, 0)
    }
    await query(picker, { WLID: '1' })
    await done(picker)
  })
  expect([choice.ID, choice.SOMX.map((row: Row) => row.SOMX_SOXH)]).toEqual(['1,2', [undefined, '1', '2', '3']])
})

test('a salesperson of two departments stays chosen in the same one when the list is pulled down', async () => {
  // The figure differs in each reply and both rows share the ID A, so neither the whole row nor
  // the ID alone finds the chosen one again. The department has to count as well.
  let figure = 0
  const rowIn = (BMMC: string) => ({ XSYXX_XSYID: 'A', XSYXX_XSYMC: '张伟', BMMC, figure: ++figure })
  answer('DLG_XSYXX_RUN', () => answered(rowIn('一部'), rowIn('二部')))
  const choice = await pickFrom('html/pub/selXSYXX', { MULTI: 'Y' }, async (picker) => {
    await tick(picker, 1)
    await picker.pullDown()
    await done(picker)
  })
  expect(choice).toMatchObject({ ID: 'A', BMMC: '二部' })
})

test.each([1, 2])('a picker in which %i materials are ticked asks before it is left only if they are several', async (ticked) => {
  const picker = await visit('html/pub/selmultiWL', { WLZL: '2' })
  for (let position = 0; position < ticked; position++) await tick(picker, position)
  // Not awaited, so that the question can be looked at while nobody has answered it yet.
  void picker.window.back()
  await settle()
  expect([picker.window.closed, shownDialogs.dialogs.map(({ text }) => text)]).toEqual(
    ticked < 2 ? [true, []] : [false, ['退出此次编辑？']],
  )
})

test('materials stay ticked while the user approves something in between', async () => {
  const choice = await pickFrom('html/pub/selmultiWL', { WLZL: '2' }, async (picker) => {
    await tick(picker, 1)
    const between = await visit('html/wf/wfview')
    // Reports a write while the picker is covered, as an approval would. Coming back must not cost
    // the tick made before.
    noteWrite()
    await between.back()
    await tick(picker, 2)
    await done(picker)
  })
  // One material was ticked before the interruption and one after it.
  expect(Object.keys(choice.SL)).toHaveLength(2)
})

/**
 * Builds a reply whose rows carry the same key value, K1, and differ in their other members, so a
 * choice looked up by key alone could come back as the wrong row.
 */
const namesakes = (key: string, ...others: Row[]) => answered(...others.map((row) => ({ [key]: 'K1', ...row })))
const [wang, li] = [{ KH_MC: '王芳' }, { KH_MC: '李强', KH_DZ: '静安府' }]
test.each([
  ['selkh', 'NT_GETKHLIST_SEL', namesakes('KH_KHID', wang, li), { ID: 'K1', MSG: '李强', KHDZ: '静安府' }],
  ['selALLKHXX', 'DLG_SELALLKHXX_RUN', namesakes('KH_KHID', wang, li), { ID: 'K1', MSG: '李强' }],
  ['selXSSKLX', 'DLG_SELXSSKLX_RUN', namesakes('XSSKLX_SKLXID', { XSSKLX_LB: '现金' }, { XSSKLX_LB: '银行' }), { ID: 'K1', LB: '银行' }],
  ['SelGCRWD', 'DC_GCD_RUN', answered({ GCD: namesakes('U_GCRWD_ID', wang, li) }), { ID: 'K1', MSG: 'K1' }],
  ['selmultiTCWL', 'DLG_SELTCWL_RUN', namesakes('WLID', { JG: 1 }, { JG: 2 }), { WLXX: '[{WLID:K1,SL:2}]' }],
])('of two rows that share a key, %s answers the chosen one', async (page, operation, rows, choice) => {
  answer(operation, rows)
  const answered = await pickFrom(`html/pub/${page}`, {}, async (picker) => {
    // In the single-choice pickers the second tick replaces the first, so the second row must be
    // answered.
    await tick(picker, 0)
    await tick(picker, 1)
    // This picker keeps several rows. The first is ticked and taken off again, and the second is
    // stepped from 1 to 2, which leaves the single entry with SL:2.
    if (page === 'selmultiTCWL') {
      await tick(picker, 0)
      picker.element.querySelectorAll<HTMLElement>('[aria-label=增加]')[1].click()
    }
    await done(picker)
  })
  expect(answered).toMatchObject(choice)
})

test('chosen expense items outlive queries and stay in the order of choosing', async () => {
  // Hides the outer query: here no condition is filled in, and the reply itself is exchanged
  // before the panel is applied. The row named shared is in both replies, the other one only in
  // its own.
  const query = async (picker: Visit, type: string) => {
    await picker.tapOn('button.search')
    answer('DLG_FYXM_RUN', answered({ FYXM_FYXMID: type, FYXM_FYXMMC: type }, { FYXM_FYXMID: 'shared', FYXM_FYXMMC: 'shared' }))
    await picker.tapOn('.panel .main')
  }
  const choice = await pickFrom('html/pub/selmultiFYXM', { KJDWID: '01' }, async (picker) => {
    await query(picker, 'first')
    // The lower row is ticked first, so the order of choosing runs against that of the list.
    await tick(picker, 1)
    await tick(picker, 0)
    await query(picker, 'second')
    // The shared row comes back ticked in the new list, while the new row above it starts
    // unticked.
    expect([...picker.element.querySelectorAll<HTMLInputElement>('.tick')].map(({ checked }) => checked)).toEqual([false, true])
    await tick(picker, 0)
    // The second list lacks this item, yet it can still be dropped by its name, which leaves
    // shared and second.
    await picker.tap('first')
    await done(picker)
  })
  expect(choice).toMatchObject({ type: 'FYXM', ID: 'shared,second' })
})

// Names in the hidden list count only when they match whole. The longer SO_ZJE_MAX and the entry
// with a blank before it hide nothing, whereas SO_ZJE directly after the comma does.
test.each([
  ['SO_ZJE_MAX, SO_ZJE', true],
  ['SOMX_JG,SO_ZJE', false],
  [undefined, false],
])('order amounts with the hidden fields %s: shown %s', async (hidden, shown) => {
  // When the lookup is refused the amount is hidden too, so it shows only after a successful
  // reply.
  answer('PUB_ROLECSBYID', hidden === undefined ? refused('无权限') : answered({ OQ00000064: hidden }))
  answer('NT_GETCXSO', answered({ SO_SOID: '1', SO_ZJE: '888.00', SOZT: 'V' }))
  const picker = await visit('html/pub/SelSODD')
  expect(picker.text.includes('888.00')).toBe(shown)
  // The status proves that the row was drawn, so a missing amount cannot come from an empty list.
  expect(picker.text).toContain('作废')
})

test('rows are shown and found also when the server leaves out a name', async () => {
  answer('NT_GETCXKHYXDJ', answered({ U_KHYXDJ_ID: 'YX1', KH_MC: '王芳', U_KHYXDJ_KHDZ: null }))
  // The missing address leaves the hyphen with nothing after it, rather than the word null.
  expect((await visit('html/pub/selkhyxdj')).find('.card h2').textContent).toBe('王芳-')
  answer('SYS_DOOPENDATA', answered({ ID: '1', MSG: null }, { ID: '2', MSG: '恒暖' }))
  expect((await visit('html/pub/selwebdata')).text).toContain('恒暖')
})

test('a list that comes at once is at its end, however long it is', async () => {
  // Thirty rows exceed the page size of 20 that paged lists ask for, but this picker gets its rows
  // in one go, so a long reply must not be read as a sign of more to come.
  answer('DLG_FPLB_VIEW', answered(...Array.from({ length: 30 }, (_, index) => ({ FPFL_FLID: index, FPFL_MC: '发票' }))))
  expect((await visit('html/pub/selFPLB')).text).toContain('已经到底了')
})

test('a package opened into its lines answers whoever opened the picker', async () => {
  // Opened by hand and not through pickFrom, because this window has to be handed to the second
  // page as its opener.
  const picker = openWindow('html/pub/selmultiTCWL', { BJPZID: '7' })!
  const choice = picker.answered()
  await settle()
  // FWLID ties a line to its package, and WL_TC 'Y' marks the package itself. M names itself there
  // with 'N', so it is a material outside a package.
  const row = (FWLID: string, WL_WLID: string, SL: string, JE: string, WL_TC = 'N') => ({ FWLID, WL_WLID, WL_MC: WL_WLID, WL_TC, SL, JE })
  answer(
    'DLG_SELTCWLMX_RUN',
    answered(row('P', 'P', '2', '0', 'Y'), row('P', 'a', '2', '100'), row('P', 'b', '1', '50'), row('M', 'M', '4', '9')),
  )
  const lines = new Visit(openWindow('html/pub/selmultiTCWLMX', { WLID: 'P,M', BJPZID: '7' }, { opener: picker })!)
  await settle()
  // The boxes in order: 2 for the package, quantity and amount of a, quantity and amount of b,
  // then the 4 of M, which has no amount box.
  expect([...lines.element.querySelectorAll('input')].map(({ value }) => value)).toEqual(['2', '2', '100', '1', '50', '4'])
  // Raises the package from 2 to 3, which multiplies its lines: a becomes 3 × 2 = 6 and b 3 × 1 =
  // 3. The unit prices stay 100 / 2 and 50 / 1, both 50.0000. M keeps its 4 and has no package
  // name.
  await lines.type('SL', '3')
  await done(lines)
  expect(await choice).toEqual({
    type: 'TCWL',
    WLID: 'a,b,M',
    WLXX: '[{WLID:a,SL:6,JG:50.0000,TCWL:P},{WLID:b,SL:3,JG:50.0000,TCWL:P},{WLID:M,SL:4,JG:0,TCWL:}]',
    BJPZID: '7',
  })
})
