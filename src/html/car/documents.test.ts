/*
 * Tests the vehicle pages: sales orders, used cars and the allocation of a vehicle to an order.
 * Most tests log in as CAR, replace one reply with answer, open a page and read its text or the
 * requests it sent. The allocation tests walk through a chain of windows, from models to vehicles
 * to orders to the order's view, and check which of them are left at the end. late() holds a reply
 * back where the order of events matters.
 */
import { expect, test } from 'vitest'
import { answer, answered, childOf, choose, late, logIn, openPaths, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { ask } from '@/logic/ask'
import { monthStart, today } from '@/logic/values'

const orderView = 'html/car/qcso/sozc/sozcview'
const lineView = 'html/car/sobb/sodd/sodetail'

// The first figure is SOMX_JE less SOMX_JGBJG. The second fits U_SOMX_XSXJ2 less the larger of
// those two: 152000 - 158000 = -6000, and 158000 - 158000 = 0. Large results lose their decimals
// (-999.5 shows as -1,000), while 1000.1 - 1000 shows as 0.1 without a floating-point tail.
test.each([
  [{ SOMX_JE: '150000', SOMX_JGBJG: '158000', U_SOMX_XSXJ2: '152000' }, '优惠价格-8,000超限价-6,000'],
  [{ SOMX_JE: '158000', SOMX_JGBJG: '150000', U_SOMX_XSXJ2: '158000' }, '优惠价格8,000超限价0'],
  [{ SOMX_JE: '0.5', SOMX_JGBJG: '1000', U_SOMX_XSXJ2: '1000.1' }, '优惠价格-1,000超限价0.1'],
])('the prices of %o', async (order, shown) => {
  logIn('CAR')
  answer('CAR_SOZC_VIEW', answered(order))
  expect((await visit(orderView)).text).toContain(shown)
})

// Both views get the same reply; the last column tells whether the page shows optional parts and
// remarks.
test.each([
  [orderView, 'CAR_SOZC_VIEW', '订单类别09', ['消费类型置换', '消费类型DB'], true],
  [lineView, 'CAR_SODD_VIEW', '订单类别联系电话', ['HG | 9:00', '打包车 | 9:30销售金额1,200'], false],
])('%s has its own words for an order', async (path, operation, category, decorations, whole) => {
  logIn('CAR')
  const ZH = [
    { SOZHXM_LX: 'HG', SOZHXM_CJSJ: '9:00' },
    { SOZHXM_LX: 'DB', SOZHXM_CJSJ: '9:30', SOZHXM_XSJE: '1200' },
  ]
  // ZH arrives as JSON text inside the reply, while SOCLZG is a plain array.
  answer(operation, answered({ SO_SOLBID: '09', ZH: JSON.stringify(ZH), SOCLZG: [{ SOCLZG_VIN: 'LSV1' }] }))
  const view = await visit(path)
  expect([view.text.includes('选装件'), view.text.includes('备注')]).toEqual([whole, whole])
  await view.tap('装潢')
  await view.tap('其他')
  for (const text of [category, ...decorations, 'VINLSV1']) expect(view.text).toContain(text)
})

test.each([
  ['qcso/sozc/sozclist', 'CAR_SOZC', 'SO_WPID'],
  ['uc/escsgtj/escsglist', 'CAR_ESCSG', 'E_PO_WPID'],
  ['uc/escxstj/escxslist', 'CAR_ESCXS', 'E_SO_WPID'],
])('%s loads anew only when the document has moved on', async (path, name, step) => {
  logIn('CAR')
  const list = childOf(await visit(`html/car/${path}`))
  async function lookAtFirst() {
    await list.tapOn('.card')
    await (await top()).back()
    // Requests add up, so 1 means that the list kept its rows and 2 that it loaded them again.
    return sentTo(`${name}_RUN`).length
  }
  expect(await lookAtFirst()).toBe(1)
  // A step that differs from the one in the list's row is what makes the list load again on the
  // way back.
  answer(`${name}_VIEW`, answered({ [step]: 'ZZZZ' }))
  expect(await lookAtFirst()).toBe(2)
})

test('a task opens its order by the instance alone, and keeps its bar when the order is refused', async () => {
  const order = logIn('CAR').table('CAR_SO')[0]
  // Holds no order number, so the page has to find the order by the instance.
  const task = { WFID: 'SOZC', WFINST: order.SO_WFINST }
  expect((await visit(orderView, task)).text).toContain(order.U_SO_KHMC)
  answer('CAR_SOZC_VIEW', refused('不允许'))
  // The bar must outlast the refusal, or the task could not be handled from here.
  expect((await visit(orderView, task)).window.workflow.value?.instance).toBe(order.SO_WFINST)
  expect(toasts()).toEqual(['不允许'])
})

test('an allocation is asked for first, and leads back to the vehicles without the allocated one', async () => {
  logIn('CAR')
  await childOf(await visit('html/car/qcso/clfp/clfplist')).tapOn('.card')
  const vehicles = childOf(await top())
  await vehicles.tapOn('.card')
  await childOf(await top()).tapOn('.card')
  const view = await top()
  // Remembered now, because the view closes once the allocation succeeds.
  const vin = view.window.extras.sVIN
  expect(vehicles.text).toContain(vin)

  await view.tap('分配')
  await choose('否')
  // Declining sends nothing.
  expect([toasts(), sentTo('CAR_CLFP_UPTCLFP')]).toEqual([['你已终止分配操作！'], []])
  await view.tap('分配')
  await choose('是')
  expect((await top()).window.id).toBe('clfpcx')
  expect(vehicles.text).not.toContain(vin)
  // The windows of the orders and of the single order are closed; only models and vehicles stay
  // open.
  expect(openPaths()).toEqual(['html/car/qcso/clfp/clfplist', 'html/car/qcso/clfp/clfpcx'])

  const [{ TYPE, BDO }] = sentTo('CAR_CLFP_UPTCLFP')
  // Repeats the same allocation directly, with the object packed into an array again, to show that
  // the server refuses it as well.
  await ask('CAR_CLFP_UPTCLFP', { TYPE, BDO: JSON.stringify([BDO]) })
  expect(toasts()).toEqual(['该车辆已分配，不能重复分配！'])
})

test('whoever goes back while an allocation is under way can’t give the vehicle to the next order as well', async () => {
  logIn('CAR')
  answer('CAR_CLFPSO_RUN', answered({ SO_SOID: 'S1', SOMX_SOXH: '1' }, { SO_SOID: 'S2', SOMX_SOXH: '1' }))
  answer('CAR_SODD_VIEW', answered({}))
  await childOf(await visit('html/car/qcso/clfp/clfplist')).tapOn('.card')
  await childOf(await top()).tapOn('.card')
  const orders = childOf(await top())
  await orders.tapOn('.card')
  const reply = late(answered())
  answer('CAR_CLFP_UPTCLFP', reply)
  const first = await top()
  await first.tap('分配')
  await choose('是')
  // Leaves while the reply is outstanding; the allocation goes on without its window.
  await first.back()
  await orders.tap('S2')
  // This tap must send nothing, as S1 already has the vehicle; the last line finds a single
  // request.
  await (await top()).tap('分配')
  await reply.arrive()
  expect([toasts(), openPaths().at(-1)]).toEqual([['分配成功！'], 'html/car/qcso/clfp/clfpcx'])
  await choose('是')
  expect(sentTo('CAR_CLFP_UPTCLFP')).toMatchObject([{ BDO: { SOID: 'S1' } }])
})

test('a model without orders says so', async () => {
  logIn('CAR')
  answer('CAR_CLFPSO_RUN', refused('没有更多数据了！'))
  await visit('html/car/qcso/clfp/clfpso')
  // The list's general message about missing data is replaced by one about the model.
  expect(toasts()).toEqual(['暂无此车型的销售订单！'])
})

test('used cars start with this month, and with the scope that the panel shows', async () => {
  logIn('CAR')
  await visit('html/car/uc/escsgtj/escsglist')
  const members = { PAGEINDEX: '1', PAGESIZE: '10', SWLX: 'W', CLXX: '', DDRQS: monthStart(), DDRQE: today(), RKRQS: '', RKRQE: '' }
  // Compared as text, so the order of the members counts too.
  expect(sentTo('CAR_ESCSG_RUN')[0].CON).toBe(JSON.stringify([members]))
})

// Refunds are taken off the receipts, and a missing or empty refund counts as none. Plain
// floating-point subtraction would turn 0.3 - 0.1 into 0.19999999999999998, hence the last row.
test.each([
  [{ SKJE: '500.00', TKJE: '' }, '500.00'],
  [{ SKJE: '500.00' }, '500.00'],
  [{ SKJE: '1000.5', TKJE: '0.5' }, '1000'],
  [{ SKJE: '0.3', TKJE: '0.1' }, '0.2'],
])('the fees of a used car, %o, come to %s', async (fees, total) => {
  logIn('CAR')
  // The second row, with its 9, must not enter the total.
  answer('CAR_ESCXS_VIEW', answered({ FYMX: [fees, { SKJE: '9' }] }))
  const view = await visit('html/car/uc/escxstj/escxsview')
  await view.tap('费用明细')
  expect(view.find('.strong dd').textContent).toBe(total)
})
