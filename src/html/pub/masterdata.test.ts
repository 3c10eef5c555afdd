/*
 * Checks the master data pickers: what each asks the server for, and what its opener gets back. A
 * large table runs most of them through the same steps, with rows found by their visible text so
 * that flat lists and trees can share one helper. The tests after it cover what the table cannot
 * show: when typed conditions take effect, moving up and down a tree, pickers opened from a query
 * panel, choices handed in by the opener, and taps that arrive while the list is changing.
 */
import { beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import { answer, answered, lastSentTo, logIn, pickFrom, refused, sentTo, settle, toasts, top, visit, type Visit } from '@/testing/client'
import { communitiesInUse, departmentsInUse, where } from '@/logic/conditions'
import { goBack } from '@/platform/back'

beforeEach(() => void logIn())

/**
 * Lists and trees mark their rows differently, so both forms are looked for. The rows are read
 * afresh at each call.
 */
const rowsOf = (page: Visit) => [...page.element.querySelectorAll<HTMLElement>('.list-row, .rows > li')]
/** Ticks a row, or enters it when it is a branch. */
async function choose(page: Visit, ...names: string[]) {
  // The order of the names matters in a tree, since entering one branch brings up the rows for the
  // next name. The first row containing the name wins, so a name must be distinctive on its level.
  for (const name of names) {
    // Fails with the text of the page, which tells more than an error about a null row.
    const row = rowsOf(page).find(({ textContent }) => textContent!.includes(name)) ?? expect.fail(`no row ${name} in ${page.text}`)
    row.querySelector<HTMLElement>('input, button')!.click()
    await settle()
  }
}
const done = (page: Visit) => page.tapOn('.header-action')
/**
 * Runs a picker from opening to done and returns its answer. Without names, done is tapped
 * straight away, which shows what the picker answers from the opener's values alone.
 */
const pick = (path: string, extras: object, ...names: string[]) =>
  pickFrom(`html/pub/${path}`, extras, async (page) => {
    await choose(page, ...names)
    await done(page)
  })

/**
 * The page numbers travel as text, like the other members.
 */
const page20 = { PAGEINDEX: '1', PAGESIZE: '20' }
/**
 * Number and name go together because the number alone may be ignored: with both, selTDR sends 01,
 * but with only a number it sends an empty KJDWID.
 */
const company = { KJDWID: '01', KJDWMC: '上海暖通' }

/** Picker, what its opener hands over, the rows tapped, the request, and the answer. */
test.each<[string, object, string[], string, object, object]>([
  [
    'selXSSKLX',
    company,
    ['刷卡'],
    'DLG_SELXSSKLX_RUN',
    { ID: '', MC: '', KJDWID: '01', ...page20 },
    { type: 'XSSKLX', ID: '03', MSG: '刷卡', LB: '银行' },
  ],
  [
    'selCGFKLX',
    company,
    ['返利抵扣'],
    'DLG_SELCGFKLX_RUN',
    { ID: '', MC: '', KJDWID: '01', ...page20 },
    { type: 'CGFKLX', ID: '05', MSG: '返利抵扣' },
  ],
  [
    'selSFLX',
    { LB: 'QTFK', TITLE: '选择付款类型' },
    ['房租'],
    'DLG_SELSFLX_RUN',
    { ID: '', MC: '', LB: 'QTFK', ...page20 },
    { type: 'SFLX', ID: 'F01', MSG: '房租' },
  ],
  [
    'selXM',
    { ...company, LB: '7' },
    ['招商银行'],
    'DLG_SELXM_RUN',
    { ID: '', MC: '', KJDWID: '01', LB: '7', ...page20 },
    { type: 'XM', ID: '7002', MSG: '招商银行 一般户 2276' },
  ],
  ['selFPLB', {}, ['定额发票', '增值税专用'], 'DLG_FPLB_VIEW', {}, { type: 'FPLB', ID: '01,04', MSG: '增值税专用发票,定额发票' }],
  [
    'selQTWL',
    { KJDWID: '02', LX: 'CDWLDW' },
    ['市电力公司'],
    'SYS_GETQTWLLIST',
    { ...page20, KJDWID: '', QTWLXX: '', QTWLTYZT: '' },
    { type: 'QTWL', ID: 'W004', MSG: '市电力公司', LX: 'CDWLDW' },
  ],
  ['selGYS', {}, ['远通物流'], 'SYS_GETGYSLIST', { ...page20, GYSXX: '', GYSTYZT: '' }, { type: 'GYS', ID: 'G011', MSG: '远通物流' }],
  [
    'selGZRZ',
    { GN: 'FYBXD', ZJBZ: 'Y' },
    ['小区团购'],
    'DLG_GZRZ_RUN',
    { ...page20, ZYXX: '', GN: 'FYBXD', ZJBZ: 'Y' },
    { type: 'GZRZ', ID: expect.stringMatching(/^RZ\d+$/), MSG: '参加小区团购专场布展', LX: '' },
  ],
  [
    'selYXHD',
    { KJDWID: 'ZWTU026' },
    ['老客户答谢周'],
    'NT_GETCXYXHD',
    { ...page20, KJDWID: '', DDRQ: '', YXHDXX: '' },
    { type: 'YXHD', ID: 'HD2602', MSG: '老客户答谢周' },
  ],
  [
    'selCPXL',
    { PPID: 'HN,ST', PPMC: '恒暖,森拓' },
    ['别墅多联'],
    'DLG_SELCPXL_RUN',
    { CPXLXX: '', PPID: 'HN,ST', ...page20 },
    { type: 'selCPXL', ID: 'ST1', MSG: '森拓 别墅多联系列' },
  ],
  [
    'selIMGFL',
    { RWLX: '1001', XTID: '1001' },
    ['地暖盘管'],
    'DLG_SELIMGFL_RUN',
    { ...page20, RWLX: '1001', FLXX: '', XTID: '1001' },
    { type: 'IMGFL', ID: '04', MSG: '地暖盘管' },
  ],
  [
    'selBM',
    { KJDWID: 'ZWTU026', BMCS: 'HJU006', LX: 'XS' },
    ['上海暖通', '零售中心', '闵行门店', '徐汇门店'],
    'NT_GETBMLIST',
    { BMID: '', BMMC: '', KJDWID: 'ZWTU026', BMCS: 'HJU006', CON: '' },
    { type: 'BM', ID: '100103,100101', MSG: '闵行门店,徐汇门店', LX: 'XS' },
  ],
  [
    'selJJRBM',
    { sMulti: 'N', KJDWID: '02' },
    ['上海暖通', '零售中心', '闵行门店', '徐汇门店'],
    'NT_GETJJRBMLIST',
    { BMID: '', BMMC: '', KJDWID: '', BMCS: '', CON: '' },
    { type: 'JJRBM', ID: '100101', MSG: '徐汇门店' },
  ],
  [
    'selBM1',
    {},
    ['财务部', '仓储部'],
    'DLG_BM_VIEW',
    { BMMC: '', ...page20, KJDWID: '', BMCS: '', CON: '' },
    { type: 'selBM1', ID: '1004', MSG: '仓储部', LX: '' },
  ],
  [
    'selCK',
    { CKCS: 'OQ00000090', BMCS: 'HJU006' },
    ['苏州园区仓', '上海仓库', '闵行中心仓'],
    'NT_GETCKLIST',
    { CKID: '', CKMC: '', KJDWID: '', CKCS: 'OQ00000090' },
    { type: 'CK', ID: 'SZ01,SH01', MSG: '苏州园区仓,闵行中心仓' },
  ],
  [
    'selPL',
    { sMulti: 'N' },
    ['辅材', '阀门'],
    'SYS_DOOPENDATA',
    { TYPE: 'OPEN', TABLENAME: 'PL', FIELDNAME: 'PL_PIID, PL_SJPLID, PL_MJ, PL_MC', WHERE: '', ORDER: 'PL_PIID' },
    { type: 'WLLB', ID: '202', MSG: '阀门' },
  ],
  [
    'selRWLX',
    { RWLXFL: '工程' },
    ['现场测量'],
    'DLG_SELRWLX_RUN',
    { RWLXFL: '工程', FILTER: '', ZT: '', RWDID: '', KJDWID: '' },
    { type: 'RWLX', ID: '30', MSG: '现场测量' },
  ],
  [
    'selOFPROC',
    { OFID: 'ZWT_SOSQ' },
    ['填写订单'],
    'DLG_SELOFPROC_RUN',
    { OFID: 'ZWT_SOSQ' },
    { type: 'SELOFPROC', ID: '0010', MSG: '填写订单' },
  ],
  ['selTYSPLX', {}, ['车辆使用'], 'OA_GETTYSPLXLIST', {}, { type: 'SELTYSPLX', ID: '04', MSG: '车辆使用', KZMC: '车牌号码' }],
  [
    'selKJDW',
    { sWHERE: where({ KJDW_KJDWID: 'ZWTU026' }), TYPE: 'NBGS' },
    ['浦东分公司'],
    'NT_GETCXKJDW',
    { WHERE: where({ KJDW_KJDWID: 'ZWTU026' }) },
    { type: 'KJDW', ID: '02', MSG: '浦东分公司', FXS: 'N', AZGSID: '05', TYPE: 'NBGS' },
  ],
  [
    'seldq',
    {},
    ['江苏省', '苏州市', '姑苏区'],
    'SYS_DOOPENDATA',
    { TYPE: 'OPEN', TABLENAME: 'KHDQ', FIELDNAME: 'KHDQ_DQID, KHDQ_DQMC, KHDQ_MJBZ, KHDQ_FDQID', WHERE: '', ORDER: 'KHDQ_DQID' },
    { type: 'DQ', ID: '320501', MSG: '姑苏区' },
  ],
  [
    'selUSERS',
    { MULTI: 'Y', LX: 'SQR' },
    ['杜颖', '李敏'],
    'SYS_GETUSERSLIST',
    { ...page20, KJDWID: '', USERXX: '', USERTYZT: '', ROCLASS: '', ROID: '' },
    { type: 'USERS', ID: 'MANAGER,DUY', MSG: '李敏,杜颖', LX: 'SQR', ROCLASS: '' },
  ],
  [
    'selRYJBXX',
    { MULTI: 'Y', sRYLX: '2', sKJDWIDLIST: '05' },
    ['丁强', '陈刚'],
    'NT_GETCXRYJBXX',
    { PAGEINDEX: '1', PAGESIZE: '5', KJDWID: '', RYXX: '', RYLX: '2', JLBZ: 'N', TYBZ: 'N', KJDWIDLIST: '05' },
    { type: 'RYJBXX', ID: 'INSTALL,DINGQ', MSG: '陈刚,丁强', RYKJDWID: '05,05', RYDH: '13701234570,13801230012', LX: '1' },
  ],
  [
    'selXSYXX',
    { MULTI: 'Y', LX: 'TZ', RYSX: 'CJ+KFZJ', WHERE: "XSYXX_FBID = '01'" },
    ['方杰', '张伟'],
    'DLG_XSYXX_RUN',
    { ...page20, USERXX: '', RYSX: 'CJ+KFZJ', WHERE: "XSYXX_FBID = '01'" },
    { type: 'XSYXX', ID: 'SALES,FANGJ', MSG: '张伟,方杰', LX: 'TZ', BMID: '100101,100103', BMMC: '徐汇门店,闵行门店' },
  ],
  [
    'selTDR',
    company,
    ['陶然'],
    'NT_GETCXTDR',
    { ...page20, KJDWID: '01', JJRXX: '', WHERE: '' },
    { type: 'TDR', ID: 'HY0002', MSG: '陶然', TDRDH: '13912340002' },
  ],
  [
    'selALLKHXX',
    { KHLX: 'F', FILTERTY: 'Y' },
    ['嘉兴恒温'],
    'DLG_SELALLKHXX_RUN',
    { PAGEINDEX: '1', PAGESIZE: '10', KHXX: '', KJDWID: '', KHLX: 'F', ALLKH: 'N', FILTERTY: 'Y' },
    { type: 'selALLKHXX', ID: 'KH20002', MSG: '嘉兴恒温机电有限公司' },
  ],
  [
    'selKHDZ',
    { KHID: 'KH10001', KJDWID: '01' },
    ['静安区'],
    'DLG_SELKHDZ_RUN',
    { KHID: 'KH10001', KJDWID: '01', DZXX: '' },
    {
      type: 'KHDZ',
      ID: '2',
      MSG: expect.stringContaining('平型关路'),
      INFO: expect.objectContaining({ U_KHDZ_QY: '3102', U_KHDZ_XQ: 'XQ02', U_XQWH_KHDQ: '3102', U_XQWH_ZJFBZ: 'N' }),
    },
  ],
  [
    'selXQWH',
    { WHERE: communitiesInUse('3101') },
    ['东方曼哈顿'],
    'SO_XQWH_RUN',
    { ...page20, XQXX: '', WHERE: communitiesInUse('3101') },
    { type: 'XQWH', ID: 'XQ08', MSG: '东方曼哈顿', KHDQ: '3101' },
  ],
])('%s asks for its rows and answers what was chosen', async (path, extras, names, operation, members, reply) => {
  // The whole answer is compared, so an extra member fails too. The order of several IDs depends
  // on the picker: selFPLB answers 01,04 although 04 was tapped first, while selBM keeps the order
  // of tapping and answers 100103,100101.
  expect(await pick(path, extras, ...names)).toEqual(reply)
  const { CON: condition, ...sent } = lastSentTo(operation)
  // CON is checked only where the table states it, as for the department pickers; elsewhere it is
  // left out of the comparison.
  expect('CON' in members ? { ...sent, CON: condition } : sent).toEqual(members)
})

test('done with nothing chosen says so and stays open', async () => {
  for (const [path, told] of [
    ['selGYS', '你没选择任何数据!'],
    ['selOFPROC', '你没选择任何数据'],
    ['seldq', '你没选择任何数据'],
    ['selCK', '你没选择任何数据'],
  ] as const) {
    // The hook runs once for the whole loop, so the login is repeated for each picker.
    logIn()
    const page = await visit(`html/pub/${path}`)
    await done(page)
    // The path is compared along with the rest so that a failure names its picker. The messages
    // differ in their final exclamation mark, and the test holds each to its own.
    expect([path, toasts().at(-1), page.window.closed]).toEqual([path, told, false])
  }
})

test('what is typed counts at once in some pickers and after 查询 in others', async () => {
  const kinds = await visit('html/pub/selXSSKLX')
  await kinds.type('MC', ' 银行 ')
  // Pulling down repeats the request without applying a panel, so it shows whether the typed text
  // already counts. It does here, with the blanks around it removed.
  await kinds.pullDown()
  expect(lastSentTo('DLG_SELXSSKLX_RUN').MC).toBe('银行')

  const suppliers = await visit('html/pub/selGYS')
  await suppliers.type('GYSXX', '物流')
  await suppliers.pullDown()
  // In this picker the typed text is only a draft until the panel is applied, so the reload still
  // sends an empty condition.
  expect(lastSentTo('SYS_GETGYSLIST').GYSXX).toBe('')
  await suppliers.tap('查询')
  await suppliers.tapOn('.panel .main')
  expect(rowsOf(suppliers)).toHaveLength(1)
})

test('users of every status come first, those in use after a query; the opener’s companies hold throughout', async () => {
  const page = await visit('html/pub/selUSERS', { KJDWID: 'ZWTU026' })
  // Applying the panel untouched is enough to turn the status from empty to N, as the first two
  // requests below show.
  await page.tapOn('.panel .main')
  await page.tapOn('[data-field=KJDWID] button')
  const companies = await top()
  // The picker opened from the field is bounded by the opener's companies too, so no other company
  // can be picked there.
  expect(lastSentTo('NT_GETCXKJDW').WHERE).toBe(where({ KJDW_KJDWID: 'ZWTU026' }))
  await choose(companies, '浦东分公司')
  await done(companies)
  await page.tapOn('.panel .main')
  // The company stays the opener's in the first two requests and gives way to the chosen 02 in the
  // third, while the status N holds.
  expect(sentTo('SYS_GETUSERSLIST').map(({ KJDWID, USERTYZT }) => [KJDWID, USERTYZT])).toEqual([
    ['ZWTU026', ''],
    ['ZWTU026', 'N'],
    ['02', 'N'],
  ])
})

test('back leaves a picker that a query panel opened, and the panel stays for the next condition', async () => {
  const page = await visit('html/pub/selQTWL')
  await page.tapOn('button.search')
  await page.tapOn('[data-field=KJDWID] button')
  // Acts on the page on top, which is the company picker, and must close that one alone.
  await goBack()
  // An empty display style means that the shade is not hidden, so the panel is still open over the
  // first picker.
  expect([(await top()).window.path, page.find('.popover-shade').style.display]).toEqual(['html/pub/selQTWL', ''])
})

test('a referrer’s company bounds the list only when it came with its name', async () => {
  const page = await visit('html/pub/selTDR', { KJDWID: '02' })
  // The opener gave a number without KJDWMC, so the list is asked for without a company.
  expect(lastSentTo('NT_GETCXTDR').KJDWID).toBe('')
  // Maps the HY number of each row to whether the phone label is shown. A row without such a
  // number would make the match null and end the test.
  const phones = Object.fromEntries(
    rowsOf(page).map(({ textContent }) => [/HY\d+/.exec(textContent!)![0], textContent!.includes('联系电话')]),
  )
  // The label appears for one referrer and not for the other, so it depends on the row.
  expect([phones.HY0003, phones.HY0004]).toEqual([true, false])
})

// SELBMID and SELBMMC are comma lists paired by position. Two numbers with one name cannot be
// paired, so both are dropped. In single choice only the last pair is kept, here 1004.
test.each<[string, object, object]>([
  ['nothing chosen clears the field', { LX: 'CDBM' }, { ID: '', MSG: '', LX: 'CDBM' }],
  ['what was chosen before stays', { SELBMID: '1003,999', SELBMMC: '财务部,旧部门' }, { ID: '1003,999', MSG: '财务部,旧部门' }],
  ['one choice keeps the last', { sMulti: 'N', SELBMID: '1003,1004', SELBMMC: '财务部,仓储部' }, { ID: '1004', MSG: '仓储部' }],
  ['lists of different length are left out', { SELBMID: '1003,1004', SELBMMC: '财务部' }, { ID: '', MSG: '' }],
])('departments: %s, even when the tree is refused', async (_, extras, reply) => {
  expect(await pick('selBM', extras)).toEqual({ type: 'BM', ...reply })
  // The same answer must come without a tree, so an earlier choice cannot depend on being found
  // among the loaded departments.
  answer('NT_GETBMLIST', refused('没有部门权限！'))
  expect(await pick('selBM', extras)).toEqual({ type: 'BM', ...reply })
})

test('a tree is walked up as it was walked down, and a condition keeps the branches to what fits', async () => {
  // The condition leaves two rows on the first level.
  const page = await visit('html/pub/selBM', { CON: departmentsInUse.distribution })
  expect(rowsOf(page).map(({ textContent }) => textContent)).toEqual(['上海暖通', '杭州经销商'])
  page.window.close()

  const all = await visit('html/pub/selBM')
  const names = () => rowsOf(all).map(({ textContent }) => textContent)
  const start = names()
  // Enters two branches and ticks a department in the second. Each step up then leaves one level:
  // first to the one that lists 财务部, then to the start.
  await choose(all, '上海暖通', '零售中心', '徐汇门店')
  await all.tap('上级')
  expect(names()).toContain('财务部')
  await all.tap('上级')
  expect(names()).toEqual(start)
})

test('a region that the server sends twice leaves nothing behind after a search', async () => {
  // The name doubles as the ID, so sending 静安 twice makes two rows with the same key. In a Vue
  // list, repeated keys can leave a stale row behind when the rows change.
  const region = (KHDQ_DQMC: string) => ({ KHDQ_DQID: KHDQ_DQMC, KHDQ_DQMC, KHDQ_FDQID: '0', KHDQ_MJBZ: 'Y' })
  answer('SYS_DOOPENDATA', answered(...['徐汇', '静安', '静安', '闵行'].map(region)))
  const page = await visit('html/pub/seldq')
  // The first search leaves the doubled region and the second leaves none of it, so a leftover 静安
  // would show up beside 闵行.
  for (const name of ['静安', '闵行']) await page.typeInto('.search input', name)
  expect(page.texts('.rows li')).toEqual(['闵行'])
})

test('a tap on a row, which also ends the word that is being composed, takes the row that was under the finger', async () => {
  const page = await visit('html/pub/selKJDW')
  const search = page.find('.search input') as HTMLInputElement
  // Taken before the typing, as the finger already rests on the second row of the full list.
  const company = page.find('.rows li:nth-child(2) label')
  search.value = 'pudong'
  search.dispatchEvent(new Event('input'))
  // Lets Vue draw whatever the unfinished word brings about before the tap arrives. The held row
  // must still take the click after that.
  await nextTick()
  company.click()
  await settle()
  // The search is emptied by the tap, and the company chosen is the one held beforehand.
  expect([search.value, page.texts('.rows li:has(:checked)')]).toEqual(['', ['浦东分公司']])
})

test('regions: the whole path, and only the regions that the opener allows', async () => {
  // JSON text of parent and region pairs: under the root 0 only 32 and 33 are allowed. Deeper
  // levels are not listed, yet they can be entered, as the path through 苏州市 shows.
  const DQJOSN = JSON.stringify([
    { FDQID: '0', DQID: '32' },
    { FDQID: '0', DQID: '33' },
  ])
  const reply = await pickFrom('html/pub/seldq', { WZDQ: 'Y', DQJOSN }, async (page) => {
    expect(rowsOf(page).map(({ textContent }) => textContent)).toEqual(['江苏省', '浙江省'])
    await choose(page, '江苏省', '苏州市')
    await page.typeInto('.search input', '工业')
    expect(rowsOf(page)).toHaveLength(1)
    await choose(page, '工业园区')
    await done(page)
  })
  // WZDQ 'Y' turns MSG into the whole path; the seldq case in the table leaves it out and gets the
  // region's name alone.
  expect(reply).toEqual({ type: 'DQ', ID: '320502', MSG: '江苏省/苏州市/工业园区' })
})

// Numbers and names are paired by position, so the trailing comma in the first case gives 全部 an
// empty ID. The answer follows the offered list, with 甲 ahead of 全部 although it was tapped later.
// The radio form answers lists as well, even for its single choice.
test.each<[string, object, string[], object]>([
  ['selcondition', { sID: 'A,B,', sMSG: '甲,乙,全部,多余' }, ['全部', '甲'], { ID: ['A', ''], MSG: ['甲', '全部'] }],
  ['selcondition', { sID: 'A', sMSG: '甲' }, [], { ID: [], MSG: [] }],
  ['selconditionradio', { sID: 'A,B', sMSG: '甲' }, ['甲'], { ID: ['A'], MSG: ['甲'] }],
])('%s offers a fixed list and answers lists', async (path, extras, names, reply) => {
  expect(await pick(path, { sTitle: '选择状态', sType: 'ZT', ...extras }, ...names)).toEqual({ type: 'ZT', ...reply })
})

// Ticking the row brings a bar under the finger, and the second tap of a double tap would land on
// its button and remove the choice just made.
test('a second quick tick near the end of a tree drops nothing from the bar that has come under it', async () => {
  const page = await visit('html/pub/selPL')
  async function tapOnBar(timeStamp: number) {
    // The timeStamp of an event is read-only, so a property of its own covers it. That sets the
    // time between two taps without real waiting.
    const tap = Object.defineProperty(new MouseEvent('click', { detail: 1, bubbles: true }), 'timeStamp', { value: timeStamp })
    page.find('.chosen-bar button').dispatchEvent(tap)
    await settle()
    return page.texts('.rows li:has(:checked)')
  }
  // Read before the tick, so 200 ms later counts as a quick second tap.
  const before = performance.now()
  await choose(page, '散热器')
  // The quick tap is ignored and the row stays ticked; the tap set a full second later takes it
  // off.
  expect(await tapOnBar(before + 200)).toEqual(['散热器'])
  expect(await tapOnBar(performance.now() + 1000)).toEqual([])
})
