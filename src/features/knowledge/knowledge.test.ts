/*
 * Takes knowledge entries, their change requests and the repair assistant through the pages, and
 * checks the requests and the stored rows. A change request passes through three stages here:
 * saved as a copy of its entry, edited through its workflow, and written to the entry by the last
 * approval. For the approvals the tests call the server's workflow functions directly. Fixed
 * replies stand in where a case needs unusual data, such as odd file names or markup with scripts.
 */
import { expect, test, vi } from 'vitest'
import { answer, answered, choose, logIn, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { act, taskOf } from '../../../server/workflow'

const entryView = 'html/DC/DC_ZSK/zskview'

test('a change request starts as its entry, is edited through its task, and changes the entry once approved', async () => {
  const server = logIn('INSTALL')
  const entry = await visit(entryView, { ZSKID: 'ZS260009' })
  await entry.run('变更申请')
  await (await top()).type('GZDM', ' E01 ')
  await (await top()).tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  // The blanks around the typed code are gone, the fields left alone come from the entry, and the
  // empty ID marks a request that is not stored yet.
  expect(sentTo('DC_ZSKBG_SAVE')[0]).toMatchObject({ TYPE: 'ADD', BDO: { ZSKID: 'ZS260009', ID: '', GZDM: 'E01', PPID: 'HN', FL: '2001' } })

  // The view is found by its workflow rather than by its own key, so both workflow columns are
  // taken from the new row, expected first in the table.
  const [{ ZSKBG_ID, ZSKBG_OFID: WFID, ZSKBG_OFINST: WFINST }] = server.table('ZSKBG')
  const view = await visit('html/DC/DC_ZSKBG/zskbgview', { WFID, WFINST })
  expect(JSON.parse(sentTo('DC_ZSKBG_VIEW')[0].CON)).toEqual([{ WFID, WFINST }])
  await view.run('编辑')
  await (await top()).type('MC', '点火失败')
  await (await top()).tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  expect(sentTo('DC_ZSKBG_SAVE')[1]).toMatchObject({ TYPE: 'EDIT', BDO: { ZSKID: 'ZS260009', ID: ZSKBG_ID } })

  const user = (id: string) => server.find('USERS', 'USRID', id)!
  act(server, taskOf(server, WFINST), user('INSTALL'), 'submit', { to: '0020', chosen: ['BOSS'] })
  // After the first submission the entry still has its old code. Only the step to "ZZZZ" writes
  // both edits to it.
  expect(server.find('ZSK', 'ZSK_ID', 'ZS260009')!.ZSK_GZDM).toBe('E1')
  act(server, taskOf(server, WFINST), user('BOSS'), 'submit', { to: 'ZZZZ' })
  expect(server.find('ZSK', 'ZSK_ID', 'ZS260009')).toMatchObject({ ZSK_GZDM: 'E01', ZSK_MC: '点火失败' })
})

test('a change request is deleted by its own key', async () => {
  const server = logIn('INSTALL')
  const view = await visit('html/DC/DC_ZSKBG/zskbgview', { WFINST: server.find('ZSKBG', 'ZSKBG_ID', 'ZB260001')!.ZSKBG_OFINST })
  await view.run('删除')
  await choose('删除')
  // The view was opened with the workflow instance only, so the key must come from the loaded
  // record. toEqual also rules out any further member.
  expect(sentTo('DC_ZSKBG_DEL')[0].BDO).toEqual({ ID: 'ZB260001' })
  expect([view.window.closed, server.find('ZSKBG', 'ZSKBG_ID', 'ZB260001')]).toEqual([true, undefined])
})

test('a change request that is in no workflow gets no bar', async () => {
  logIn('INSTALL')
  // The empty ZSKBG_OFINST is the point here: the record is shown, but no workflow may be started
  // for it.
  answer('DC_ZSKBG_VIEW', answered({ ZSKBG_ID: '1', ZSKBG_MC: '点火失败', ZSKBG_OFINST: '' }))
  const view = await visit('html/DC/DC_ZSKBG/zskbgview')
  expect([view.text.includes('点火失败'), view.window.workflow.value]).toEqual([true, undefined])
})

test('attachments stand last first without the deleted ones, and open whatever their names hold', async () => {
  logIn('INSTALL')
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window)
  const file = (FJ_NAME: string, FJ_DEL = 'N') => ({ FJ_NAME, FJ_DEL, DOWNPATH: `ZSK\\1\\${FJ_NAME}` })
  // One name is encoded already and must not be encoded twice, the other has a bare "%" and a "#"
  // that would cut the address short. Hence "a%20b.pdf" stays and "50%x#1.pdf" becomes
  // "50%25x%231.pdf".
  answer('DC_ZSK_VIEW', answered({ ZSK_ID: '1', FJ: JSON.stringify([file('a%20b.pdf'), file('old.pdf', 'Y'), file('50%x#1.pdf')]) }))
  const view = await visit(entryView, { ZSKID: '1' })
  for (const row of view.element.querySelectorAll<HTMLElement>('.rows button')) row.click()
  expect(opened.mock.calls.map(([address]) => String(address).split('/WXFTP/')[1])).toEqual(['ZSK/1/50%25x%231.pdf', 'ZSK/1/a%20b.pdf'])
})

test('the repair assistant walks its tree, keeps its place when refused, and shows articles without their scripts', async () => {
  logIn('INSTALL')
  const page = await visit('html/DC/DC_WXZS/wxzslist')
  const path = () => page.find('nav span').textContent
  await page.tap('采暖系统')
  await page.tap('燃气壁挂炉')
  answer('DC_WXZS_RUN', refused('不允许'))
  await page.tap('点火与燃烧')
  // The refused branch must not be added to the path, or going up would start from a level that
  // was never shown.
  expect(path()).toBe('维修助手>采暖系统>燃气壁挂炉')

  // Holds the end of the src attribute and all that follows it, so that each tag below needs only
  // its beginning.
  const picture = 'uploadfile/a.png" width="550" height="400" onerror="steal()"'
  answer('DC_WXZS_RUN', answered({ WXZS_ID: '1', WXZS_XQ: `<img src="/${picture}><img src="http://office:81/${picture}>` }))
  await page.tap('点火与燃烧')
  expect(path()).toBe('维修助手>采暖系统>燃气壁挂炉>点火与燃烧')
  // The relative and the absolute source both end at the same file address. Fixed sizes give way
  // to the full width, and the onerror handler is dropped.
  expect(page.find('.rich-text').innerHTML).toBe('<img src="http://test:7500/TAVOWebServer/SHOPFTP/a.png" width="100%">'.repeat(2))
  await page.tap('上一级')
  expect(page.text).toContain('水压与循环')
})
