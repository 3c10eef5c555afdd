/*
 * Plays whole sessions with order changes against a fake server: adding, editing, signing and
 * deleting them in the standard edition under SO_SOBG and the quotation edition under CC_SOBG.
 * Each test logs in anew and keeps the server, so it can compare the pages with the stored tables
 * or alter a row behind a page's back. The helpers act on whichever page is on top, so their order
 * matters: add opens a source of lines, and chooseFirst then confirms a row in the picker that has
 * appeared.
 */
import { beforeEach, expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { addIn, answer, answered, childOf, choose, logIn, refused, sentTo, toasts, top, visit, type Visit } from '@/testing/client'
import { sign } from '@/testing/devices'

let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn()))

async function chooseFirst() {
  const picker = await top()
  await picker.tapOn('.tick')
  await picker.tapOn('.header-action')
}
async function add(editor: Visit, source: string) {
  await editor.tap('变更明细')
  await editor.tapOn('[aria-label=添加明细]')
  await choose(source)
}

test('a standard change takes lines of its order and a package, survives a refusal, and shows in the list', async () => {
  const { editor, list } = await addIn('html/SO/SO_SOBG/sobglist')
  await add(editor, '选择物料')
  // Reading the toasts also empties them, so the later check sees its own message alone.
  expect(toasts()).toEqual(['报价单号 不允许为空！'])
  await editor.tapOn('[data-field=SOID] button')
  await chooseFirst()
  // The outer blanks are trimmed before sending, while the quotation marks must survive.
  await editor.type('BZ', ' 加"装" ')
  await add(editor, '选择已报价物料')
  await chooseFirst()
  await add(editor, '选择物料')
  await chooseFirst()
  await editor.tapOn('[data-field=SOID] button')
  expect(toasts()).toEqual(['明细不为空，报价单号不可变更！'])
  expect(editor.text).toContain('最新进价0')

  answer('SO_SOBG_SAVE', refused('库存不足'))
  await editor.tap('保存')
  // A handler that returns undefined leaves the request to the fake server, whose table holds the
  // new change at the end.
  answer('SO_SOBG_SAVE', () => undefined)
  await editor.tap('保存')
  const [first, { BDO, SOBGMX }] = sentTo('SO_SOBG_SAVE')
  const lines = JSON.parse(SOBGMX)
  // A refused save must leave the lines as they were, so both attempts send the same text.
  expect(first.SOBGMX).toBe(SOBGMX)
  expect(BDO).toEqual({ SOBGID: '', SOID: expect.stringMatching(/^XS/), BZ: '加"装"' })
  expect(Object.keys(lines[0]).join(' ')).toBe('WLID BGSL BGDJ BGAZSL BGYJJG BGSPJSJG BGGCCLFL BZ XH SOXH TC TCWLID')
  // SOXH '2' points to a line of the order, while '-1' stands on one that the order does not have.
  // toMatchObject wants arrays of equal length, hence the slice, as a package may bring further
  // lines.
  expect(lines.slice(0, 2)).toMatchObject([
    { XH: '1', SOXH: '2', BGSL: '0', TC: '' },
    { XH: '2', SOXH: '-1', BGSL: '1.000', TC: 'Y', TCWLID: 'TC03' },
  ])
  expect(editor.window.closed).toBe(true)
  expect(list.text).toContain(server.table('SOBG')[0].U_SOBG_ID)
})

test('a handed order fills the head, and one that is refused leaves it empty', async () => {
  const { U_SOBG_SOID, U_SOBG_KHMC } = server.find('SOBG', 'U_SOBG_KJDWID', '01')!
  const editor = await visit('html/SO/SO_SOBG/sobgedit', { TYPE: 'ADD', SOID: U_SOBG_SOID })
  expect([editor.value('SOID'), editor.value('KHMC')]).toEqual([U_SOBG_SOID, U_SOBG_KHMC])
  // TYPE is left out and counts as ADD. loadOrder sets SOID only after the order has been read, so
  // the placeholder stays.
  expect((await visit('html/SO/SO_SOBG/sobgedit', { SOID: 'none' })).value('SOID')).toBe('请选择')
})

test('a change is edited in its own edition, signed and deleted from its view', async () => {
  // Blank values become the text 'null', which must still lead to the standard editor below.
  for (const line of server.table('SOBGMX')) line.U_SOBGMX_BGFS ||= 'null'
  const list = childOf(await visit('html/SO/SO_SOBG/sobglist'))
  const id = /BG\d+/.exec(list.text)![0]
  await list.tapOn('.card')
  const view = await top()
  const editor = await view.run('编辑')
  expect(editor.window.path).toBe('html/SO/SO_SOBG/sobgedit')
  await editor.back()
  // The row changes after the view has read it. The first 签名 therefore stays on the view with a
  // warning, and only the second opens the pad.
  server.find('SOBG', 'U_SOBG_ID', id)!.U_SOBG_BZ = '一位同事的更正'
  expect([(await view.run('签名')).window, toasts()]).toEqual([view.window, ['单据内容已改变，请核对后再操作！']])
  const pad = await view.run('签名')
  await sign()
  await pad.tap('完成')
  expect(view.find('.signatures img').getAttribute('src')).toMatch(/WXFTP\/DZQM\/\d+\.png$/)
  await view.run('删除')
  await choose('删除')
  expect(list.text).not.toContain(id)
})

/**
 * Finds a change in the quotation list but opens it in the standard view with nothing but its
 * workflow keys, as a task does. The edition of the editor must then follow from the change
 * itself.
 */
async function editQuotationChange() {
  const id = /BG\d+/.exec(childOf(await visit('html/CC/CC_SOBG/sobglist')).text)![0]
  const { U_SOBG_WFID: WFID, U_SOBG_WFINST: WFINST } = server.find('SOBG', 'U_SOBG_ID', id)!
  return (await visit('html/SO/SO_SOBG/sobgview', { WFID, WFINST })).run('编辑')
}

test('a quotation change that a task has opened is edited in its own edition, and loses nothing', async () => {
  // Sorted by ID because a save may store the lines in another order, and cloned below because the
  // server may alter its rows in place.
  const stored = () => server.table('SOBGMX').toSorted((a, b) => a.U_SOBGMX_ID.localeCompare(b.U_SOBGMX_ID))
  const before = structuredClone(stored())
  const editor = await editQuotationChange()
  expect(editor.window.path).toBe('html/CC/CC_SOBG/sobgedit')
  await editor.tap('保存')
  expect([toasts(), editor.window.closed]).toEqual([['成功！'], true])
  expect(stored()).toMatchObject(before)
})

test('a line of the order is offered only while the change does not hold it', async () => {
  const editor = await editQuotationChange()
  await editor.tap('变更明细')
  // The code stands between two captions in the card's text. It identifies the line in the picker,
  // which leaves out what REMOVESOXHLIST names.
  const material = /物料编码(\S+?)报价数量/.exec(editor.text)![1]
  async function offered() {
    await add(editor, '选择已报价物料')
    const { text, window } = await top()
    // Leaves the picker without a choice, so that the editor is on top again for the next step.
    await window.back()
    return text
  }
  expect(await offered()).not.toContain(material)
  await editor.tapOn('.card')
  const lineEditor = await top()
  await lineEditor.tapOn('[aria-label=删除]')
  await lineEditor.tap('确定')
  expect(await offered()).toContain(material)
})

test('thresholds and phases that could not be read are asked for again when they are needed', async () => {
  answer('PUB_ROLECSBYID', refused('忙'))
  answer('CC_XXBJ_VIEW', refused('忙'))
  const editor = await editQuotationChange()
  await editor.tap('保存')
  // Without the thresholds nothing may be sent. The next save asks for them again, and its dialog
  // names the first of the two, 1.
  expect(sentTo('CC_SOBGKUVF_SAVE')).toEqual([])

  answer('PUB_ROLECSBYID', answered({ OQ00000699: '1,99999' }))
  await editor.tap('保存')
  expect(shownDialogs.dialogs[0].text).toBe('金额超过1,是否保存')
  await choose('取消')
  expect(sentTo('CC_SOBGKUVF_SAVE')).toEqual([])

  // The phases 3, blank and 1 are offered as 一期 and 三期: sorted, with the blank dropped.
  answer('CC_XXBJ_VIEW', answered({ SOMX: JSON.stringify([{ SOMX_GQ: '3' }, { SOMX_GQ: '' }, { SOMX_GQ: '1' }]) }))
  await add(editor, '选择物料')
  expect((await top()).text).toMatch(/一期\s*三期/)
})

test('a new quotation change opens its view, and leaving that closes the editor too', async () => {
  answer('PUB_ROLECSBYID', answered({}))
  const { editor } = await addIn('html/CC/CC_SOBG/sobglist')
  await editor.tapOn('[data-field=SOID] button')
  await chooseFirst()
  await editor.tap('保存')
  // An order without lines is not sent, so the request read further down is the first one.
  expect(sentTo('CC_SOBGKUVF_SAVE')).toEqual([])
  await add(editor, '选择物料')
  // Two pickers follow each other here, since adding material in this edition asks for the phase
  // first.
  await chooseFirst()
  await chooseFirst()
  await editor.tap('保存')
  const [line] = JSON.parse(sentTo('CC_SOBGKUVF_SAVE')[0].SOBGMX)
  expect(line).toMatchObject({ XH: '1', BGFS: 'X', GQ: expect.stringMatching(/^[1-4]$/) })

  const view = await top()
  expect(view.text).toContain(server.table('SOBG')[0].U_SOBG_ID)
  // One step back must lead past the editor to the list; otherwise a saved new change could be
  // saved again as new.
  await view.window.back()
  expect((await top()).window.path).toBe('html/CC/CC_SOBG/sobglist')
})

test('only the quotation view leaves when its change is not found', async () => {
  expect((await visit('html/CC/CC_SOBG/sobgview')).window.closed).toBe(true)
  expect((await visit('html/SO/SO_SOBG/sobgview')).window.closed).toBe(false)
})
