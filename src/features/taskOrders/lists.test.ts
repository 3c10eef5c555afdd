/*
 * Opens the task order lists and the picker pages in the test client and checks the requests they
 * send, the marks on their cards and the choices they give back. A list has a first load of its
 * own and later ones started from its search panel, and since `sentTo` keeps the requests in
 * order, the tests can tell the two apart. Server parameters and prepared replies have to be set
 * before the page is visited, because the first load already depends on them.
 */
import { expect, test } from 'vitest'
import { daysFromToday } from '@/logic/values'
import { answer, answered, childOf, choose, lastSentTo, logIn, pickFrom, sentTo, toasts, top, visit, type Visit } from '@/testing/client'

/**
 * The rows sit one level deeper than usual: GCD is itself a whole reply, written as JSON text
 * inside the only row of the outer one.
 */
const nestedReply = (...rows: object[]) => answered({ ZTXX: '[]', GCD: JSON.stringify(answered(...rows)) })
const pickFirst = async (picker: Visit) => (await picker.tapOn('.list-row input'), picker.tap('确认'))

test.each([
  ['html/DC/DC_GCD/gcdlist', {}, '2', 'html/DC/DC_GCD/gcdview'],
  ['html/CC/CC_GCDKUVF/gcdlist', { OQ00000348: 'Y' }, '1', 'html/CC/CC_GCDKUVF/gcdview'],
])('%s starts on its tab with what waits, and the preferred scope counts from "查询"', async (path, extras, ZT, view) => {
  // The first load still sends scope W in spite of this preference; A appears only in the search
  // that follows.
  logIn('BOSS').parameters.OQ00000342 = 'A'
  const frame = await visit(path, extras)
  const list = childOf(frame)
  // Takes the leading zeros away, since the list sends 2026-03-02 as 2026-3-2.
  const FWRQS = daysFromToday(-122).split('-').map(Number).join('-')
  const empty = { KHID: '', KHXX: '', RWDID: '', FWRQE: '', JDZT: '', GCJD: '' }
  // `toEqual` on the whole array also proves that opening the page sends exactly one request.
  expect(sentTo('DC_GCD_RUN')).toEqual([{ ...empty, PAGEINDEX: '1', PAGESIZE: '10', SWLX: 'W', FWRQS, ZT, TYPE: 'X', FIRST: 'Y' }])

  await list.tap('查询')
  await list.tapOn('.panel .main')
  expect(lastSentTo('DC_GCD_RUN')).toMatchObject({ SWLX: 'A', FIRST: 'N' })
  await frame.tap('未派工')
  expect(frame.text).toContain(`未派工(${list.element.querySelectorAll('.card').length})`)
  await list.tapOn('.card')
  expect((await top()).window.path).toBe(view)
  expect((await top()).text).toContain('客户信息')
})

// With the rights "NY" the user stays on the list and gets a message; with none set the editor
// opens.
test.each([
  ['NY', 'gcdlist'],
  ['', 'gcdedit'],
])('with the rights "%s" adding leads to %s', async (rights, page) => {
  logIn().parameters.OQ00000239 = rights
  await (await visit('html/DC/DC_GCD/gcdlist')).tap('新增')
  expect((await top()).window.id).toBe(page)
  if (rights) expect(toasts()).toEqual(['当前用户没有新增权限！'])
})

test.each([
  ['DC/DC_GCDNEW', 'DC_GCDNEW_RUN', ['tag amber', 'tag green', undefined]],
  ['CC/CC_GCDNEWQVR', 'CC_GCDNEWQVR_RUN', ['tag green', 'tag amber', undefined]],
])('%s marks approval by its own rule', async (folder, operation, marks) => {
  logIn('BOSS')
  const rows = [
    { SHZT: 'I', GCRWDJD_ZT: 'F', GCRWDJD_XTJDMC: '打压' },
    { SHZT: '', GCRWDJD_ZT: 'I', GCRWDJD_XTJDMC: '打压' },
    { SHZT: '', GCRWDJD_ZT: '', GCRWDJD_XTJDMC: '' },
  ]
  answer(operation, nestedReply(...rows.map((row, U_GCRWD_ID) => ({ ...row, U_GCRWD_ID }))))
  const { element } = await visit(`html/${folder}/gcdnewlist`)
  expect([...element.querySelectorAll('.card')].map((card) => card.querySelector('.tag')?.className)).toEqual(marks)
})

test('further conditions count from the next load and come back when reopened; a deleted order leaves', async () => {
  logIn()
  const list = childOf(await visit('html/DC/DC_GCDNEW/gcdnewlist'))
  await list.tap('查询')
  await list.tap('更多')
  const conditions = await top()
  expect(conditions.value('CXSGZT')).toBe('开单,施工,完工')
  await conditions.tapOn('[data-field=CXGCRWDJDMC] button')
  await (await top()).tapOn('input[aria-label="管线预埋"]')
  await (await top()).tap('确认')
  await conditions.type('CXSHZT', 'WSH')
  await conditions.tap('确定')
  // Confirming the conditions sends nothing by itself: there is still only the first request, with
  // SHZT empty.
  expect(sentTo('DC_GCDNEW_RUN')).toMatchObject([{ ZT: '1', SWLX: 'W', SGZT: '1,2,3', SHZT: '', FIRST: 'Y' }])
  await list.tap('更多')
  expect((await top()).value('CXGCRWDJDMC')).toBe('管线预埋')
  // Leaves the page without confirming, and the conditions confirmed earlier have to stay in force
  // for the next load.
  await (await top()).window.back()
  await list.tapOn('.panel .main')
  expect(sentTo('DC_GCDNEW_RUN')[1]).toMatchObject({ GCRWDJDMC: '管线预埋', SHZT: 'WSH', SGZT: '1,2,3' })

  const before = list.element.querySelectorAll('.card').length
  await list.tapOn('.card')
  const view = await top()
  await view.run('删除')
  await choose('删除')
  // The list behind the view has to lose the card without a new search.
  expect(list.element.querySelectorAll('.card')).toHaveLength(before - 1)
})

/**
 * Serves both as the extras and as the expected request, so these pickers must pass the two values
 * on unchanged.
 */
const line = { RWDID: 'RW260042', KJDWID: '01' }
/**
 * Matches a string with at least one character, for values that depend on the test data.
 */
const some = expect.stringMatching(/./)
test.each([
  ['pub/SelGCRWD', { curKJDWID: '01' }, 'DC_GCD_RUN', { PAGEINDEX: 1, SWLX: 'ALL', ZT: '', KJDWID: '01' }, { type: 'GCRWD', ID: some }],
  ['pub/SelGCRWDMX', line, 'DLG_SELGCRWDMX_RUN', line, { RWDMXID: some, RWLX: some, RWLXMC: some, FWRQB: some, FWRQE: some }],
  ['pub/SELGCTSD', {}, 'DLG_SELGCTSD_RUN', { KJDWID: '', bFilterKJDW: 'Y' }, { type: 'GCTSD', KHID: some, KHDZ: some, KHDH: some }],
  ['pub/selGCKGD', { SOID: 'XS' }, 'DLG_SELGCKGD_RUN', { SOID: 'XS' }, { type: 'GCKGD', RWLX: some, RWLXMC: some }],
  ['pub/selGCRWDJDBYID', line, 'DLG_SELGCRWDJDBYID_RUN', line, { MC: '进场交底', INF: { GCRWDJD_IMAGE: some } }],
  [
    'CC/CC_PUBKUVF/selVFHT',
    { GDKJDWID: '01' },
    'DLG_VFHT_RUN',
    { PAGESIZE: '10', KJDWID: '01', HTRQS: daysFromToday(-30), conditions: '' },
    { type: 'selVFHT', ID: 'HT260001' },
  ],
])('%s asks for its rows and answers the choice', async (path, extras, operation, sent, choice) => {
  logIn()
  expect(await pickFrom(`html/${path}`, extras, pickFirst)).toMatchObject(choice)
  // One expected element means exactly one request, though it may carry further members than those
  // listed.
  expect(sentTo(operation)).toMatchObject([sent])
})
