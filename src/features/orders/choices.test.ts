/** What an order's head takes over from a choice changes with it, or not at all. */
import { expect, test } from 'vitest'
import { addIn, answer, answered, lastSentTo, logIn, pick, refused, settle, toasts, visit } from '@/testing/client'
import type { Row } from '@/logic/values'

const own = { RESULT: 'Y', KJDWID: '01', KJDWJC: '上海暖通' }

// The operation is what the page reads after a choice, and the follower is a field filled from its
// answer. The second read is refused, and then both must still show the first choice.
test.each<[path: string, extras: Row, field: string, operation: string, first: Row, follower: string]>([
  ['html/SO/SO_SO/SO', { jSONDEF: answered(own) }, 'LLDID', 'NT_GETKHYXDJBYID', { U_KHYXDJ_KHDZ: '天钥桥路' }, 'KHDZ'],
  ['html/SO/SO_PFSO/pfsoedit', {}, 'KHID', 'SO_PFSO_GETKHBYID', { KH_KHID: 'A', KH_DZ: '天钥桥路' }, 'KHDZ'],
  ['html/CC/CC_FXSO/fxsoedit', {}, 'KHID', 'NT_GETKHXX', { KH_DDLXR: '汪立新' }, 'LXR'],
  ['html/SO/SO_SOBG/sobgedit', {}, 'SOID', 'NT_GETCXSOBYID', { U_SO_KHMC: '王芳' }, 'KHMC'],
])('%s keeps its choice when the next one can’t be read', async (path, extras, field, operation, first, follower) => {
  logIn('BOSS')
  const editor = await visit(path, extras)
  answer(operation, answered(first))
  // The pickers answer under different names, so the choice carries its value under each of them.
  await pick(editor, field, { ID: 'A', MSG: 'A', KHID: 'A', KHMC: 'A' })
  const before = [field, follower].map((name) => editor.value(name))
  // The follower is compared with the last member of the first answer, so a new case has to put
  // that member last.
  expect(before).toEqual(['A', Object.values(first).at(-1)])
  answer(operation, refused('系统繁忙'))
  await pick(editor, field, { ID: 'B', MSG: 'B', KHID: 'B', KHMC: 'B' })
  expect([toasts(), [field, follower].map((name) => editor.value(name))]).toEqual([['系统繁忙'], before])
})

// Each case moves from company 01 to 02. In the first the choice itself is the company, so nothing
// more is found; in the others the company comes with the customer or project that is read.
test.each<[path: string, extras: Row, field: string, choice: Row, operation: string, found: Row]>([
  ['html/SO/SO_SO/SO', { jSONDEF: answered(own) }, 'KJDWID', { ID: '02' }, 'NT_GETKHYXDJBYID', {}],
  ['html/SO/SO_PFSO/pfsoedit', { OQ00000091: 'Y' }, 'KHID', { ID: 'KH9' }, 'SO_PFSO_GETKHBYID', { BM_KJDWID: '02' }],
  ['html/SO/SO_GZSO/gzsoedit', {}, 'XMID', { sXMID: 'XM9' }, 'SO_GCSO_GETGCMXBYID', { GCXM_KJDWID: '02' }],
])('%s draws on no warehouse of the former company', async (path, extras, field, choice, operation, found) => {
  logIn('BOSS').parameters.OQ00000091 = 'YY'
  const editor = await visit(path, extras)
  answer(operation, answered({ KH_KHID: 'KH1', GCXM_XMID: 'XM1', BM_KJDWID: '01', GCXM_KJDWID: '01' }))
  // The first page already has company 01 from its extras, while the other two get it from this
  // choice.
  if (path !== 'html/SO/SO_SO/SO') await pick(editor, field, { ID: 'KH1', sXMID: 'XM1' })
  await pick(editor, 'CKID', { ID: 'CK01', MSG: '一仓' })
  // Shows that the warehouse was really taken, without which the placeholder at the end would
  // prove nothing.
  expect(editor.value('CKID')).toBe('一仓')
  answer(operation, answered({ KH_KHID: 'KH9', GCXM_XMID: 'XM9', ...found }))
  await pick(editor, field, choice)
  expect(editor.value('CKID')).toBe('请选择')
})

test.each([
  ['html/SO/SO_SO/SO', 'LLDID', 'NT_GETKHYXDJBYID', 'LXR'],
  ['html/SO/SO_PFSO/pfsoedit', 'KHID', 'SO_PFSO_GETKHBYID', 'LXR'],
  ['html/SO/SO_GZSO/gzsoedit', 'XMID', 'SO_GCSO_GETGCMXBYID', 'KHDH'],
])('%s keeps no contact of the former customer', async (path, field, operation, contact) => {
  logIn('BOSS')
  const editor = await visit(path, { jSONDEF: answered(own) })
  const choose = async (id: string) => {
    // Each operation names the customer in a column of its own, so one answer with all three
    // serves every case.
    answer(operation, answered({ U_KHYXDJ_KHID: id, KH_KHID: id, GCXM_KHID: id }))
    await pick(editor, field, { ID: id, sXMID: id })
  }
  await choose('A')
  await editor.type(contact, '13800000000')
  // Choosing the same customer again must keep what was typed. Only a different one, B, empties
  // the contact.
  await choose('A')
  expect(editor.value(contact)).toBe('13800000000')
  await choose('B')
  expect(editor.value(contact)).toBe('')
})

// The picker may leave the company out, and the request must name 04 all the same, not the company
// of the user's own order.
test.each([{ KJDWID: '04' }, {}])(
  'a dealer’s contact comes from the dealer’s own company, of which the picker says %j',
  async (company) => {
    logIn('BOSS')
    const editor = await visit('html/CC/CC_FXSO/fxsoedit')
    await pick(editor, 'KHID', { KHID: 'KH20103', ...company, KHMC: '杭州恒温', BMID: '4001', BMMC: '分销一部' })
    expect(lastSentTo('NT_GETKHXX')).toEqual({ KHID: 'KH20103', KJDWID: '04' })
  },
)

test('a retail order of another company names no account of the former; without its customer it forgets who that was', async () => {
  logIn('BOSS')
  const { editor } = await addIn('html/CC/CC_LSDD_NOBALU/lsddlist')
  await editor.tap('收款明细')
  ;[...editor.element.querySelectorAll<HTMLElement>('[aria-label=添加明细]')].at(-1)!.click()
  // The click above goes straight to the last add button on the page, so the test itself has to
  // wait for what it sets off.
  await settle()
  await pick(editor, 'YHZH', { ID: '7001', MSG: '工商银行 基本户' })
  const company = editor.value('KJDWID')
  // Picking the company that is already set is no change and keeps the account; 02 is one and
  // clears it.
  await pick(editor, 'KJDWID', { ID: '01', MSG: company })
  expect(editor.value('YHZH')).toBe('工商银行 基本户')
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  expect(editor.value('YHZH')).toBe('请选择')

  await pick(editor, 'KHID', { KHID: 'KH1', KHMC: '王芳', MOBILE: '13800000000', KHDZ: '天钥桥路' })
  // Clearing the code has to take the name, phone and address along, or the order would still
  // describe a customer it no longer names.
  await editor.tapOn('[aria-label=清空客户编码]')
  expect(['KHID', 'KHMC', 'KHDH', 'KHXXDZ'].map((name) => editor.value(name))).toEqual(['请选择', '', '', ''])
})
