/*
 * Covers tow requests from assigning drivers and filtering the list to deleting a request from its
 * view. The tests use the server's own row objects, both to play a colleague who changes one and
 * to see what a save or deletion did. Pages are driven by taps, and the sent requests are compared
 * member by member.
 */
import { expect, test } from 'vitest'
import { answer, childOf, choose, logIn, refused, sentTo, toasts, top, visit, type Visit } from '@/testing/client'

async function pick(page: Visit, field: string, ...rows: number[]) {
  await page.tapOn(`[data-field=${field}] button`)
  const picker = await top()
  await picker.tick(...rows)
  await picker.tap('确认')
}

test('a request is assigned once, and keeps its requester’s remark', async () => {
  // Relies on the first stored request being the first card and not yet assigned.
  const [request] = logIn('CAR').table('CAR_TCGL')
  const list = childOf(await visit('html/car/qcso/tc/tclist'))
  await list.tapOn('.card')
  const editor = await top()
  await editor.tap('提交')
  expect(toasts()).toEqual(['拖车人不允许为空！'])
  await pick(editor, 'TCRID', 0, 1)
  await editor.tap('提交')
  // Several drivers go out as two comma-joined texts, ids and names in the same order. BZ is sent
  // along although nobody touched it, and the stored remark stays as it was.
  expect(sentTo('CAR_TCGL_SAVE')).toEqual([
    { TYPE: 'EDIT', BDO: { TCID: request.TCGL_TCID, TCRID: 'T01,T02', TCR: '顾建军,陆海峰', BZ: '客户次日看车，请在中午前送到。' } },
  ])
  expect(request.TCGL_BZ).toBe('客户次日看车，请在中午前送到。')
  await list.tapOn('.card')
  expect(toasts()).toEqual(['已经分配拖车，无需再分配'])
})

test('a request that a colleague has assigned meanwhile stays his; who may edit it can assign it anew', async () => {
  const [request] = logIn('CAR').table('CAR_TCGL')
  const list = childOf(await visit('html/car/qcso/tc/tclist'))
  // Changes the row behind the list's back. The list learns of it on the tap, which opens no
  // editor but brings the new driver onto the card.
  Object.assign(request, { TCGL_TCRID: 'T03', TCGL_TCR: '施卫东' })
  await list.tapOn('.card')
  expect([(await top()).window, toasts()]).toEqual([list.window.root, ['已经分配拖车，无需再分配']])
  expect(list.find('.card').textContent).toContain('施卫东')
  // Opened directly with the request in its extras, the editor stays open although a driver is
  // already assigned.
  const editor = await visit('html/car/qcso/tc/tcgledit', { TCID: request.TCGL_TCID, TCGL: [{ RESULT: 'Y' }, request] })
  expect(editor.window.closed).toBe(false)
})

test('the list asks by the ids of companies, and by the words of the other choices', async () => {
  logIn('CAR')
  const list = childOf(await visit('html/car/qcso/tc/tclist'))
  await list.tapOn('.search')
  await pick(list, 'GS', 0, 1)
  await pick(list, 'FPQK', 0)
  await pick(list, 'TCR', 0, 2)
  await list.type('SQR', '罗 ')
  await list.tapOn('.panel .main')
  // GS goes by ids, FPQK and TCR by words, and SQR keeps its trailing blank. As JSON text is
  // compared, the order of the members counts too.
  const members = { PAGEINDEX: '1', PAGESIZE: '5', GS: '02,11', SQR: '罗 ', FPQK: '是', TCR: '顾建军,施卫东', TCRQS: '', TCRQE: '' }
  expect(sentTo('CAR_TCGL_RUN')[1].CON).toBe(JSON.stringify([members]))
})

test('opened by its task, a request is deleted by the key of its reply, and not before there is one', async () => {
  const server = logIn('CAR')
  const own = server.find('CAR_TCGL', 'TCGL_SQR', '孙浩')!
  async function remove(WFINST: string) {
    const view = await visit('html/car/qcso/tc/tcglview', { WFID: 'TCSQ', WFINST })
    await view.run('删除')
    return toasts()
  }
  expect(await remove(server.find('CAR_TCGL', 'TCGL_SQR', '罗颖')!.TCGL_WFINST)).toEqual(['没有删除权限！'])
  // The first load shows the request of 罗颖, which CAR may not delete. The second is refused, so
  // there is nothing to delete yet, and the third succeeds.
  answer('CAR_TCGL_VIEW', () => (sentTo('CAR_TCGL_VIEW').length === 2 ? refused('忙') : undefined))
  expect(await remove(own.TCGL_WFINST)).toEqual(['单据尚未加载，请稍后重试！'])
  await remove(own.TCGL_WFINST)
  await choose('删除')
  // The view was asked without a TCID, so the one in the deletion can only come from its reply.
  expect(sentTo('CAR_TCGL_VIEW')[2]).not.toHaveProperty('TCID')
  expect(sentTo('CAR_TCGL_DEL')).toEqual([{ WFINST: own.TCGL_WFINST, BDO: { TCID: own.TCGL_TCID } }])
  expect(server.table('CAR_TCGL')).not.toContain(own)
})
