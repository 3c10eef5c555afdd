/*
 * Takes the records of fit-out projects through their pages: customers, projects, contracts, work
 * logs, progress and assessments, and finally the rights and refusals of the answering side. Most
 * tests log in, open an editor, answer its pickers with pick and then look at the fields, the
 * messages or the last request sent. A recurring question is what a newly chosen customer, project
 * or company may overwrite and what the user has entered himself. Rows and parameters of the
 * server that logIn returns are altered before the page that reads them is opened.
 */
import { expect, test } from 'vitest'
import { askReply, con } from '@/logic/ask'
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
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
} from '@/testing/client'
import { extrasOf } from '@/testing/openings'
import { addMaterials } from '@/testing/orders'

/**
 * Goes through the view as a user does, so the editor gets the record that the view has read.
 * Whatever page is on top afterwards is returned.
 */
async function editorOf(view: string, extras: Record<string, string>) {
  await (await visit(view, extras)).run('编辑')
  return top()
}

// Each place in a parameter's text switches the demand for one field: the first is the bank, the
// fourth the contact, the fifth the phone. Only the name is typed, so the first demand that isn't
// met gives the message; the phone is asked for before the second phone.
test.each([
  [{ OQ00000354: 'Y' }, '请填写开户行！'],
  [{ OQ00000354: 'NNNY' }, '请填写联系人！'],
  [{ OQ00000354: 'NNNNY', OQ00000287: 'Y' }, '请填写电话！'],
  [{ OQ00000526: 'NY', OQ00000619: 'Y' }, '请填写系统信息！'],
  [{ OQ00000287: 'Y' }, '电话2不允许为空！'],
])('the parameters %j demand more of a new customer', async (parameters, message) => {
  Object.assign(logIn('LINF').parameters, parameters)
  const { editor } = await addIn('html/SO/SO_GZKH/gzkhlist')
  await editor.type('MC', '东岸置地')
  await editor.tap('保存')
  expect([toasts(), sentTo('SO_GZKH_SAVE')]).toEqual([[message], []])
})

test('a customer with projects is edited but not deleted', async () => {
  logIn('LINF')
  const editor = await editorOf('html/SO/SO_GZKH/gzkhview', { KHID: 'KH20201', KJDWID: '01' })
  await editor.type('TEL2', '021-58880000')
  await editor.tap('保存')
  const view = await top()
  expect(view.text).toContain('电话2021-58880000')
  await view.run('删除')
  await choose('删除')
  // Whether a customer has projects is known to the server, so the refusal comes only after the
  // user has confirmed.
  expect(toasts()).toEqual(['该客户已有工装项目，不允许删除！'])
})

test('a project keeps a category that is gone, and its customer when another one can’t be read', async () => {
  logIn('LINF')
  // The only category on offer is "01", while the project has "03". Saving below has to send "03"
  // all the same.
  answer('SO_GZXM_SELKHFL', answered({ GCXMLB_LBID: '01', GCXMLB_LBMC: '住宅精装' }))
  const editor = await editorOf('html/SO/SO_GZXM/gzxmview', { XMID: 'XM260010' })
  // This customer can't be read, so number and name both have to stay those of the former one.
  await pick(editor, 'KHID', { ID: 'KH20007', MSG: '星湖湾开发有限公司' })
  expect([toasts(), editor.value('KHID'), editor.value('KHMC')]).toEqual([['没有此客户的权限！'], 'KH20006', '申江置业有限公司'])
  await pick(editor, 'KHID', { ID: 'KH20201' })
  await editor.tap('保存')
  expect(lastSentTo('SO_GZXM_SAVE').BDO).toMatchObject({ XMID: 'XM260010', XMLB: '03', KHID: 'KH20201', JFFZR: '顾晓岚', XMFZR: 'GAOX' })
  expect((await top()).text).toContain('顾晓岚')
})

test.each([
  ['SO_GZXM/gzxmedit', 'KHID', { ID: 'KH20006', MSG: '申江置业有限公司' }, 'JFFZR'],
  ['SO_GZSO/gzsoedit', 'XMID', { sXMID: 'XM260001' }, 'LXR'],
])('%s keeps the contact that is entered when %s is chosen again', async (path, field, choice, contact) => {
  logIn('LINF')
  const editor = await visit(`html/SO/${path}`)
  await pick(editor, field, choice)
  // The first choice must have filled in a contact, or the rest would prove nothing.
  expect(editor.value(contact)).not.toBe('')
  await editor.type(contact, '王工')
  // Choosing the same record again is no change, so the typed contact is not replaced.
  await pick(editor, field, choice)
  expect(editor.value(contact)).toBe('王工')
})

test('a project whose company was changed gets no department of another one when its customer is chosen again', async () => {
  logIn('LINF')
  const editor = await visit('html/SO/SO_GZXM/gzxmedit')
  const customer = { ID: 'KH20006', MSG: '申江置业有限公司' }
  const owner = () => ['KJDWID', 'ZRBM'].map((name) => editor.value(name))
  await pick(editor, 'KHID', customer)
  const before = owner()
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  // The department belongs to the former company, so it is emptied with the change.
  expect(owner()).toEqual(['浦东分公司', '请选择'])
  await pick(editor, 'KHID', customer)
  // Company and department are taken from the customer together; the department alone would end up
  // under the wrong company.
  expect(owner()).toEqual(before)
})

test('a contract takes its head from the project and its lines from a package; its plan adds up to its total', async () => {
  const server = logIn('LINF')
  const editor = await visit('html/SO/SO_GZSO/gzsoedit')
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label=添加明细]')
  // Without a customer no line can be added, which is why the project is picked only after this
  // attempt.
  expect(toasts()).toEqual(['客户编码不允许为空！'])
  await pick(editor, 'XMID', { sXMID: 'XM260001' })
  await pick(editor, 'XTXX', { ID: '2001', MSG: '家用中央空调' })
  await addMaterials(editor, { TC03: '2' })
  await editor.tapOn('.card')
  const line = await top()
  // Quantity and amount are typed and the price follows from them: 100 / 3 gives 33.3333, rounded
  // to four places.
  await line.type('XSSL', '3')
  await line.type('XSJE', '100')
  await line.tap('确定')
  await editor.tap('保存')

  const { BDO, SOMX } = lastSentTo('SO_GCSO_SAVE')
  expect(BDO).toMatchObject({ SOID: '', XMID: 'XM260001', KHID: 'KH20006', BMID: '1002', TXY: '林峰', YWLX: 'GC01' })
  // The lines are sent as JSON text. The first is the one edited above; the second keeps the
  // quantity that the package gave it.
  const [first, second] = JSON.parse(SOMX)
  expect(first).toEqual({ WLID: 'WJ.ST02', XQSL: '3', JG: '33.3333', SOXH: '2', TC: 'Y', TCWLID: 'TC03', ZPBZ: 'N', MDZT: 'N' })
  expect(second.XQSL).toBe('8.000')
  const [, stored] = (await askReply('SO_GZSO_VIEW', { SOID: server.table('SO')[0].SO_SOID }))!
  // The terms are added as floating-point numbers, so the sum is brought to two places before it
  // is compared with the total.
  const planned = stored.SOSKTJ.reduce((sum: number, term: { SOSKTJ_YSJE: string }) => sum + Number(term.SOSKTJ_YSJE), 0)
  expect([planned.toFixed(2), stored.SO_HTLX]).toEqual([stored.SO_ZJE, '2'])
})

test.each([
  ['Y', 'W'],
  ['N', ''],
])('with the scopes switched to %s, a query of contracts sends the scope "%s"', async (OQ00000018, scope) => {
  Object.assign(logIn('MANAGER').parameters, { OQ00000018 })
  const list = childOf(await visit('html/SO/SO_GZSO/gzsolist'))
  await list.tap('查询')
  await list.tapOn('button.main')
  // The first request is the one made on opening and has the scope "W" either way; only the query
  // sent by the user depends on the parameter.
  expect(sentTo('SO_GZSO_RUN').map(({ SWLX }) => SWLX)).toEqual(['W', scope])
})

test('a work log is saved with its position; opened by its task alone, it is deleted by its key', async () => {
  const server = logIn('LINF')
  server.parameters.OQ00000511 = 'N'
  const editor = await visit('html/SO/SO_GZRZ/gzrzedit')
  expect(editor.find('[data-field=QSRQ] button')).toHaveProperty('disabled', true)
  await editor.tapOn('[data-field=XMID] button')
  const picker = await top()
  expect(picker.text).not.toContain('申江中心售楼处')
  // The picker is already open, because its list was checked first, so it is answered by hand and
  // the editor is given time to take the choice.
  picker.window.answer({ sXMID: 'XM260001', sXMMC: '申江府一期精装地暖工程' })
  await settle()
  await editor.tap('保存')
  expect(toasts()).toEqual(['请选择部门'])
  await pick(editor, 'BMID', { ID: '1002', MSG: '工程销售部' })
  // The place comes with numbers for its coordinates, and they are sent as text.
  await pick(editor, 'DWDZ', { MAPDZ: '龙腾大道2600号', MAPJD: 121.46, MAPWD: 31.17 })
  await editor.fill({ GS: '4', ZY: '巡场', GZNR: '检查保温' })
  await editor.tap('保存')
  expect(lastSentTo('SO_GZRZ_SAVE').BDO).toMatchObject({ RZRYMC: '林峰', SFWQ: 'N', DWDZ: '龙腾大道2600号', JD: '121.46', WD: '31.17' })

  const [{ GZRZ_RZBH: RZBH, GZRZ_WFINST: WFINST }] = server.table('GZRZ')
  // Opened as from a task, the view knows only the workflow and its instance. The key that the
  // deletion needs has to come from the record that was read.
  const view = await visit('html/SO/SO_GZRZ/gzrzview', { WFID: 'XM_GZRZ', WFINST })
  expect(view.text).toContain('检查保温')
  await view.tap('删除')
  await choose('删除')
  expect([lastSentTo('SO_GZRZ_DEL'), toasts()]).toEqual([{ WFINST, BDO: { RZBH } }, ['删除成功!']])
})

test('progress: a step belongs to its stage, a contract counts once it is read, and line numbers are not given twice', async () => {
  logIn('LINF')
  const editor = await editorOf('html/CC/CC_XMJDB/xmjdbview', { ID: 'JD260007' })
  // This stage brings its step along. The next one leaves the step open, and saving asks for it,
  // so the step of the former stage must have been cleared.
  await pick(editor, 'GCJD', { ID: '2', MSG: '隐蔽工程' })
  expect(editor.value('AZJD')).toBe('隐蔽验收')
  await pick(editor, 'GCJD', { ID: '3', MSG: '设备安装' })
  await editor.tap('保存')
  expect(toasts()).toEqual(['进度细分不允许为空！'])
  await pick(editor, 'AZJD', { ID: '3-1', MSG: '主机就位' })
  await pick(editor, 'XMID', { sXMID: editor.value('XMID') })
  // No such contract can be read, so the field keeps the one that was there.
  await pick(editor, 'SOID', { ID: 'GZ269999' })
  expect(editor.value('SOID')).toBe('GZ260003')

  await editor.tap('明细详情')
  await editor.tapOn('.line-block:last-child .remove')
  await addMaterials(editor, { 'WK.BET02': '5' })
  await editor.tap('保存')
  const lines = JSON.parse(lastSentTo('CC_XMJDB_SAVE').GCJDBMX)
  // One of three lines is removed and one added, so the new line is the third, yet it is numbered
  // 4. Counting the remaining lines would have given 3, a number that was already in use.
  expect(lines.slice(2)).toEqual([{ XH: '4', WLID: 'WK.BET02', FL: '5', SJFHSL: '5' }])
  expect((await top()).text).toContain('主机就位')
})

test('a contract that brings its project leaves the people who were chosen before it; an emptied project takes them along', async () => {
  logIn('LINF')
  const editor = await visit('html/CC/CC_XMJDB/xmjdbedit')
  await pick(editor, 'XMJLID', { ID: 'GAOX', MSG: '高翔' })
  await pick(editor, 'SOID', { ID: 'GZ260003' })
  // The contract fills in its project, but the manager was chosen by the user before and is left
  // alone.
  expect([editor.value('XMID'), editor.value('XMJLID')]).toEqual(['XM260003', '高翔'])
  await editor.tapOn('[aria-label=清空项目编码]')
  // Emptying the project is stronger: the contract and the manager go too, even though the manager
  // was entered by hand.
  expect([editor.value('SOID'), editor.value('XMJLID')]).toEqual(['请选择', '请选择'])
})

test('a project without people and notes leaves those that were entered before it; taken out, it takes the notes along', async () => {
  // The row is stripped before the page reads it, so the project has neither a manager nor a note
  // to offer.
  Object.assign(logIn('LINF').find('GCXM', 'GCXM_XMID', 'XM260003')!, { GCXM_XMJLID: '', GCXM_QT: '' })
  const editor = await visit('html/CC/CC_XMJDB/xmjdbedit')
  await pick(editor, 'XMJLID', { ID: 'SALES', MSG: '张伟' })
  await editor.type('QT', '现场缺电')
  const entered = () => [editor.value('XMJLID'), editor.value('QT')]
  await pick(editor, 'XMID', { sXMID: 'XM260003' })
  // The designer comes from the project; where the project has nothing, what was entered stays.
  expect([editor.value('SJSID'), ...entered()]).toEqual(['杜颖', '张伟', '现场缺电'])
  await editor.tapOn('[aria-label=清空项目编码]')
  expect(entered()).toEqual(['请选择', ''])
})

test("a project's contact gets no phone number that was typed for another", async () => {
  logIn('LINF').find('GCXM', 'GCXM_XMID', 'XM260003')!.GCXM_FZRDH = ''
  const editor = await visit('html/SO/SO_GZSO/gzsoedit')
  await editor.fill({ LXR: '王工', LXRDH: '13800000000' })
  await pick(editor, 'XMID', { sXMID: 'XM260003' })
  // The contact is replaced by that of the project. The typed number belonged to the former one,
  // so an empty field is right and the old number would be wrong.
  expect([editor.value('LXR'), editor.value('LXRDH')]).toEqual(['方国栋', ''])
})

test('what is noted of a project stays when it is chosen again, and goes with it', async () => {
  logIn('LINF')
  const editor = await visit('html/CC/CC_XMJDB/xmjdbedit')
  const notes: string[] = []
  // The note is read after each choice and typed anew. The same project again keeps it, and a
  // different one clears it, hence the empty third entry.
  for (const sXMID of ['XM260003', 'XM260003', 'XM260001']) {
    await pick(editor, 'XMID', { sXMID })
    notes.push(editor.value('QT'))
    await editor.type('QT', '现场缺电')
  }
  expect(notes).toEqual(['', '现场缺电', ''])
})

test("another company takes a project's note away with it", async () => {
  logIn('BOSS').find('GCXM', 'GCXM_XMID', 'XM260001')!.GCXM_QT = '一期的备注'
  const editor = await visit('html/CC/CC_XMJDB/xmjdbedit')
  await pick(editor, 'XMID', { sXMID: 'XM260001' })
  expect(editor.value('QT')).toBe('一期的备注')
  // The project goes with the company, and the note that came from it must not stay behind.
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  expect(editor.value('QT')).toBe('')
})

test('materials that were picked for progress are not lost to a busy moment of the server', async () => {
  logIn('LINF')
  const editor = await visit('html/CC/CC_XMJDB/xmjdbedit')
  await editor.tap('明细详情')
  const asked = () => sentTo('SYS_DOOPENDATA').filter(({ TABLENAME }) => TABLENAME === 'WL').length
  // The request is already counted when it is answered, so 1 means the first one for materials.
  // That one is refused, and later ones are left to the server.
  answer('SYS_DOOPENDATA', () => (asked() === 1 ? refused('系统繁忙') : undefined))
  await addMaterials(editor, { 'WK.BET02': '5' })
  // The quantity is there and no message was shown, so the page has asked again by itself.
  expect([editor.value('SJFHSL'), toasts()]).toEqual(['5', []])
})

// NOPID holds the steps that may follow, separated by commas. Before "0020" somebody has to be
// named as the next handler; with the second list saving goes through without one.
test.each([
  ['0020', ['下步处理人不允许为空！']],
  ['ZZZZ,0030', ['保存成功！']],
])('before the steps %s, progress without a next handler says %j', async (NOPID, said) => {
  logIn('LINF')
  const [status, row] = (await askReply('CC_XMJDB_VIEW', con({ ID: 'JD260007' })))!
  // The editor takes the reply in the form in which it was read, status first. The handler is
  // emptied here so that saving has to judge by NOPID.
  const editor = await visit('html/CC/CC_XMJDB/xmjdbedit', { TYPE: 'EDIT', GCJDB: [status, { ...row, NOPID, GCJDB_XBCLRID: '' }] })
  await editor.tap('保存')
  expect(toasts()).toEqual(said)
})

test('an assessment starts with its standard, caps scores, and keeps them when it is chosen again or another can’t be read', async () => {
  const server = logIn('LINF')
  const editor = await visit('html/CC/CC_XMKH/xmkhedit')
  // The picker for the standard opens by itself with the page, so it is answered without a tap on
  // the field.
  await answerPicker({ ID: '2', MSG: '竣工交付考核' })
  const score = editor.find('tbody tr:nth-child(2) input') as HTMLInputElement
  score.focus()
  // What is typed now replaces the "0": 3 doesn't become 30.
  expect(score.value.slice(score.selectionStart!, score.selectionEnd!)).toBe('0')
  score.value = '45'
  // Setting the value from code raises no events, so those of typing and leaving the field are
  // raised by hand.
  for (const event of ['input', 'change']) score.dispatchEvent(new Event(event))
  await settle()
  // The item allows 40 at most, so 45 is reported and cut down to 40.
  expect([toasts(), score.value]).toEqual([['不允许大于标准分值！'], '40'])

  // The same standard again changes nothing, and no question is asked that would have to be
  // answered.
  await pick(editor, 'BZID', { ID: '2', MSG: '竣工交付考核' })
  answer('CC_XMKHBZMX_VIEW', refused('标准已停用'))
  // Another standard takes the scores, so the user is asked.
  for (const said of ['否', '是']) {
    await pick(editor, 'BZID', { ID: '1', MSG: '施工过程考核' })
    await choose(said)
    // With "否" the standard isn't read at all, so there is no message. With "是" reading it fails,
    // and the old standard and its scores have to survive that, as the saved record shows.
    expect(toasts()).toEqual(said === '是' ? ['标准已停用'] : [])
  }
  const customers = await pick(editor, 'KHID', { KHID: 'KH20006', KHMC: '申江置业有限公司' })
  const projects = await pick(editor, 'XMID', { sXMID: 'XM260001' })
  // The window that a picker opened in shows its condition: customers are limited to the company,
  // projects to the company and the customer chosen just before.
  expect([customers, projects].map(({ extras }) => extras.WHERE)).toEqual([
    "AND KH_KJDWID = '01'",
    "GCXM_KJDWID = '01' AND GCXM_KHID = 'KH20006'",
  ])
  await editor.tap('保存')
  expect(lastSentTo('CC_XMKH_SAVE').BDO).toMatchObject({ BZID: '2', XMID: 'XM260001' })
  expect((await visit('html/CC/CC_XMKH/xmkhview', { ID: server.table('XMKH')[0].XMKH_ID })).text).toContain('实际分值40')
})

test('a contract whose instance reads "0.0000" is in no workflow, and anybody may edit it', async () => {
  logIn('LINF')
  // As text "0.0000" is not empty and would count as true, so the instance has to be judged by its
  // numeric value.
  answer('SO_GZSO_VIEW', answered({ SO_SOID: 'GZ1', SO_WFINST: '0.0000' }))
  const view = await visit('html/SO/SO_GZSO/gzsoview', { SOID: 'GZ1' })
  expect(view.window.workflow.value).toBeFalsy()
  expect((await view.run('编辑')).window.path).toBe('html/SO/SO_GZSO/gzsoedit')
})

test.each([
  ['html/CC/CC_XMKH/xmkhedit', '客户不允许为空！'],
  ['html/CC/CC_XMJDB/xmjdbedit', '客户信息不允许为空！'],
])('%s keeps no customer and no project of the former company', async (path, message) => {
  logIn('BOSS')
  const editor = await visit(path, await extrasOf(path))
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  await editor.tap('保存')
  // Both fields are emptied by the new company. Saving complains about the customer, so his number
  // isn't kept unseen either.
  expect([editor.value('XMID'), toasts()]).toEqual(['请选择', [message]])
})

test('the score of a heading stays when an assessment is saved again', async () => {
  const server = logIn('LINF')
  const heading = server.find('XMKHMX', 'XMKHMX_KHNRJB', '1')!
  // A heading has no score of its own making here; the test gives it one to see that saving sends
  // back even a value that wasn't entered on the page.
  heading.XMKHMX_SJFZ = '5'
  const XMKH = await askReply('CC_XMKH_VIEW', con({ ID: heading.XMKHMX_ID }))
  const editor = await visit('html/CC/CC_XMKH/xmkhedit', { TYPE: 'EDIT', XMKH })
  await editor.tap('保存')
  expect(JSON.parse(lastSentTo('CC_XMKH_SAVE').XMKHMX)).toContainEqual(expect.objectContaining({ KHNRJB: '1', SJFZ: '5' }))
})

test.each(['MANAGER', 'BOSS', 'LINF', 'QIANW'])('%s finds work waiting in every list', async (user) => {
  logIn(user)
  // The list is passed as the message of the expectation, so a failure names the list that had
  // nothing waiting.
  for (const list of ['SO_GZKH', 'SO_GZXM', 'SO_GZSO', 'SO_XMYSDJ', 'SO_GZRZ', 'CC_XMJDB', 'CC_XMKH'])
    expect(await askReply(`${list}_RUN`, con({ SWLX: 'W', PAGEINDEX: '1' })), list).toBeDefined()
})

test('a project or customer that is taken out of the conditions takes its name along', async () => {
  logIn('LINF')
  const rows = await visit('html/SO/SO_GZXM/gzxmlist_sub')
  await pick(rows, 'XMID', { sXMID: 'XM260001', sXMMC: '申江府一期' })
  await pick(rows, 'KHID', { ID: 'KH20006', MSG: '申江置业有限公司' })
  // Code and name are two members of the query. If only the code were emptied, the name would go
  // on narrowing the list.
  for (const name of ['项目编码', '客户编码']) await rows.tapOn(`[aria-label=清空${name}]`)
  await rows.tapOn('.panel .main')
  expect(lastSentTo('SO_GZXM_RUN')).toMatchObject({ XMID: '', XMMC: '', KHID: '', KHMC: '' })
})

test('a project’s task leads to its registration while that is checked', async () => {
  const { GCXM_WFINST: WFINST } = logIn('MANAGER').find('GCXM', 'GCXM_XMID', 'XM260009')!
  // The address of the view comes from the workflow's own reply, so the test follows the way that
  // a task takes.
  const [, { YWVIEWURL }] = (await askReply('WF_GETWFMENURIGHT', { WFID: 'XM_GCXM', WFINST }))!
  expect((await visit(`html/${YWVIEWURL}`, { WFID: 'XM_GCXM', WFINST })).text).toMatch(/项目登录详情.*浦江服务式公寓/)
})

test('each term of a contract has collected what its receipts say', async () => {
  const server = logIn('LINF')
  const [, ...terms] = (await askReply('DLG_SELSOSKTJ_RUN', con({ SOID: 'GZ260001', PAGEINDEX: '1' })))!
  const paid = (term: string) => server.table('XSSK').find((line) => line.XSSK_SOID === 'GZ260001' && line.XSSK_SOSKXH === term)?.XSSK_SKJE
  // The first two terms are collected in full and the others not at all.
  const expected = [terms[0].SOSKTJ_YSJE, terms[1].SOSKTJ_YSJE, '0.00', '0.00']
  expect(terms.map(({ SOSKTJ_HKJE }) => SOSKTJ_HKJE)).toEqual(expected)
  // The same figures are reached from the receipts, so the amounts of the terms can't drift from
  // the table they are drawn from.
  expect(terms.map(({ SOSKTJ_SKXH }) => paid(SOSKTJ_SKXH) ?? '0.00')).toEqual(expected)
})

// In the last case the project is in use as well, but the missing right to the new customer is
// reported first.
test.each([
  ['SO_GCSO_DEL', { SOID: 'GZ260006' }, '该合同已有收款单，不允许删除！'],
  ['SO_GCSO_SAVE', { SOID: 'GZ260006', XMID: 'XM260001', DDRQ: '2026-01-05' }, '该合同已有收款单，不允许更换项目！'],
  ['SO_GZXM_SAVE', { XMID: 'XM260010', XMMC: '售楼处', KHID: 'KH20201' }, '该项目已有业务单据，不允许更换客户！'],
  ['SO_GZXM_SAVE', { XMID: 'XM260010', XMMC: '售楼处', KHID: 'KH20007' }, '没有此客户的权限！'],
])('%s of %j is refused: %s', async (operation, head, message) => {
  const server = logIn('LINF')
  // A receipt for the contract and a work log for the project put both in use, which the first
  // three refusals depend on.
  server.addRows('XSSK', [{ XSSK_SOID: 'GZ260006' }])
  server.addRows('GZRZ', [{ GZRZ_XMID: 'XM260010' }])
  await askReply(operation, { TYPE: 'EDIT', BDO: JSON.stringify([head]) })
  expect(toasts()).toEqual([message])
})

test('the shop’s salespeople read no project, contract or payment', async () => {
  logIn('SALES')
  // The operations are asked directly, because hidden menus alone wouldn't keep the records from
  // these users.
  const asked = { SO_GZXM_VIEW: { XMID: 'XM260001' }, SO_GZSO_VIEW: { SOID: 'GZ260001' }, SO_BZJZF_VIEW: { XMID: 'XMFK260001' } }
  for (const [operation, members] of Object.entries(asked)) {
    await askReply(operation, members)
    expect(toasts()[0]).toMatch(/^没有此.*的权限！$/)
  }
})
