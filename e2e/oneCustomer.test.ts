/** One customer passes through all departments. Nothing is prepared on the server: each finds only what the one before has saved. */
import { expect, test } from 'vitest'
import type { Locator, Page } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { addPhoto, choose, dispatch, field, finish, leave, openTab, pick, settleMaterial, submit, tap } from './steps'

/**
 * These values belong together: register() enters 静安府, 77 and 901 separately, and the address here
 * is how the app writes them out. Change one and the other must follow, or cardIn() finds no card
 * by its address.
 */
const customer = '闻书远'
const address = '静安府77栋901号'
const mobile = '13700004321'
/**
 * Milliseconds that a single Playwright action may wait. It is set on each phone in as();
 * expect.poll has its own limit and does not follow it.
 */
const patience = 60_000

/** Only one phone is on at a time: that spares the machine, and no push opens a page in the middle of a step. */
async function as<Result>(user: string, work: (phone: Page) => Promise<Result>) {
  const phone = await client.phone(user)
  phone.setDefaultTimeout(patience)
  const result = await work(phone)
  // With the context the page is gone, so a result must be plain data, like the dashboard's
  // numbers. A locator returned from here could no longer be used.
  await phone.context().close()
  return result
}
/** Some cards name the customer, others only the site. */
const cardIn = (list: Locator) => list.locator('.card', { hasText: new RegExp(`${customer}|${address}`) })
/**
 * Looks again until the text matches. Labels and values stand in the text content without gaps,
 * which is why the patterns join them with .* or nothing.
 */
const shows = (place: Locator, text: RegExp) => expect.poll(() => place.textContent()).toMatch(text)

/** Opens the customer's document from a module's list. */
async function openDocument(phone: Page, module: string, folder: string, list: string, view: string) {
  // The click needs a single matching card. A second document of this customer in the same list
  // would make it fail.
  await openModule(phone, module)
  await cardIn(on(phone, `html/${folder}/${list}`)).click()
  return on(phone, `html/${folder}/${view}`)
}
const openCustomer = (phone: Page) => openDocument(phone, '客户档案', 'SO/SO_KHWH', 'khlist', 'khview-father')
const openOrder = (phone: Page) => openDocument(phone, '销售订单', 'SO/SO_SO', 'solist', 'soview')
const openTask = (phone: Page) => openDocument(phone, '工程施工单', 'DC/DC_GCDNEW', 'gcdnewlist', 'gcdnewview')
const openRequest = (phone: Page) => openDocument(phone, '工程结算申请', 'CC/CC_UYGCJSSQ', 'uygcjssq', 'uygcjssqview')

/** Opens the editor of a module's new document. */
async function begin(phone: Page, module: string, editor: string) {
  // The editor's locator is returned without waiting for the page; the first action on it does
  // that.
  await openModule(phone, module)
  await tap(phone, '新增')
  return on(phone, `html/${editor}`)
}

/**
 * Everything later picks this customer by name, so registration has to come first. It ends by
 * marking the customer as valid.
 */
async function register(phone: Page) {
  const editor = await begin(phone, '客户报备', 'CC/CC_KHBB/khbbedit')
  // The region is not typed here. It appears once the estate is chosen, and the wait below keeps
  // the remaining fields until then.
  await pick(editor, 'XQ', 'selXQWH', '静安府')
  await editor.getByText('上海市静安区').waitFor()
  await pick(editor, 'XXLY', 'selwebdata', '小区推广')
  for (const [name, text] of Object.entries({ MC: customer, MOBILE: mobile, NO: '77', ROOM: '901' })) await field(editor, name).fill(text)
  await field(editor, 'FWLX').selectOption('平层')
  await field(editor, 'PDLX').selectOption('自拓自成')
  await finish(editor)
  await leave(on(phone, 'html/CC/CC_KHBB/khbblist'))

  // Intentions and receipts are only taken from customers who have been found valid.
  const view = await openCustomer(phone)
  await choose(view, '客户状态')
  const status = on(phone, 'html/SO/SO_KHWH/KHWH_GD')
  await pick(status, 'KHZT', 'selconditionradio', '有效信息')
  await finish(status)
}

async function noteIntention(phone: Page) {
  const editor = await begin(phone, '客户意向', 'SO/SO_KHYXSJ/khyxedit')
  await pick(editor, 'KHID', 'selkh', customer)
  await pick(editor, 'SJS', 'selUSERS', '杜颖')
  await pick(editor, 'XTXX', 'selxtxx', '新风系统')
  await finish(editor)
  // The intention was entered without an address, so finding it on the card shows that the link to
  // the customer record holds.
  await shows(cardIn(on(phone, 'html/SO/SO_KHYXSJ/khyxlist')), new RegExp(address))
}

async function quote(phone: Page) {
  await openModule(phone, '报价配置')
  // Buttons to press on each page of the wizard. String keys like these keep the order they are
  // written in, so the pages are passed from BJlist to BJADD_PZ, and the names on each page from
  // left to right.
  const setUp = { BJlist: ['新增'], BJADD_XT: ['中央空调'], BJADD_PP: ['森拓', '确定'], BJADD_PZ: ['客厅', '确定'] }
  for (const [page, names] of Object.entries(setUp))
    for (const name of names) await on(phone, `html/BJ/BJ_BJ/${page}`).getByRole('button', { name }).first().click()
  const editor = on(phone, 'html/BJ/BJ_BJ/BJADD_WLPZ')
  await pick(editor, 'KHID', 'selALLKHXX', customer)
  // Waits until the choice has brought in the customer's number, before more is entered.
  await shows(field(editor, 'KHID'), /KH\d+/)
  await editor.getByLabel('客厅面积').fill('32')
  await finish(editor)
  // The mobile number was typed only at registration, so the quote must have taken it from there.
  await shows(cardIn(on(phone, 'html/BJ/BJ_BJ/BJlist')), new RegExp(mobile))
}

async function order(phone: Page) {
  const editor = await begin(phone, '销售订单', 'SO/SO_SO/SO')
  // Choosing the intention noted earlier also fills in the customer, which the next line waits
  // for.
  await pick(editor, 'LLDID', 'selkhyxdj', customer)
  await shows(editor.locator('[data-field=KHID]'), /KH\d+/)
  await pick(editor, 'XTXX', 'selxtxx', '新风系统')
  await openTab(editor, '订单明细')
  await tap(editor, '添加明细')
  const materials = on(phone, 'html/pub/selmultiWL')
  // One click on the fifth material makes a quantity of one, so the price of 40000 below is also
  // the order's total. The receipt, the customer's tabs and the dashboard rely on that amount.
  await materials.getByLabel('增加').nth(4).click()
  await finish(materials)
  await editor.locator('.card').first().click()
  const line = on(phone, 'html/SO/SO_SO/soadd-subpage-editwl')
  await field(line, 'XSJG').fill('40000')
  await finish(line)
  await finish(editor)
  await cardIn(on(phone, 'html/SO/SO_SO/solist')).click()
  await submit(on(phone, 'html/SO/SO_SO/soview'))
}

async function receive(phone: Page) {
  const editor = await begin(phone, '销售收款', 'SC/SC_XSSKZB/xsskzbedit')
  await pick(editor, 'KHID', 'selkh', customer)
  await pick(editor, 'SKLXID', 'selXSSKLX', '微信支付')
  // The same 30000 is entered here for the whole receipt and below for its single line.
  await field(editor, 'SKJE').fill('30000')
  await openTab(editor, '收款明细')
  await tap(editor, '添加明细')
  const line = on(phone, 'html/SC/SC_XSSKZB/xsskmx')
  await pick(line, 'SOID', 'SelSO', 'XS')
  // The amount due comes from the chosen order: 40,000.00, with or without the comma. Waiting for
  // it makes sure the order is loaded before the line is filled.
  await shows(line.locator('[data-field=YSJE]'), /40,?000\.00/)
  await field(line, 'SKJE').fill('30000')
  await finish(line)
  await finish(editor)
  await cardIn(on(phone, 'html/SC/SC_XSSKZB/xsskzblist')).click()
  const view = on(phone, 'html/SC/SC_XSSKZB/xsskzbview')
  await view.getByText('未审核').waitFor()
  await choose(view, '审核')
  // The confirmation is looked up on the whole phone, not inside the view.
  await tap(phone, '确定')
  await view.getByText('未审核').waitFor({ state: 'detached' })
}

async function raiseTask(phone: Page) {
  const editor = await begin(phone, '工程施工单', 'DC/DC_GCDNEW/gcdnewedit')
  await pick(editor, 'RWLY', 'selwebdata', '销售签单')
  await pick(editor, 'BJLLID', 'SelSODD', customer)
  // The share received comes from the order and its receipt: 30000 of 40000 is 75 percent. Without
  // the approved receipt the task would not show it.
  await shows(editor.locator('[data-field=HKBL]'), /75/)
  await finish(editor)
  await cardIn(on(phone, 'html/DC/DC_GCDNEW/gcdnewlist')).click()
  await submit(on(phone, 'html/DC/DC_GCDNEW/gcdnewview'))
}

async function askForGoods(phone: Page) {
  const editor = await begin(phone, '辅材发货', 'SD/SD_FCSOTH/FCSOTHEdit')
  await pick(editor, 'SOID', 'SelSODD', customer)
  await shows(editor.locator('[data-field=KHID]'), /KH\d+/)
  await pick(editor, 'THRID', 'selRYJBXX', '陈刚')
  await openTab(editor, '发货明细')
  await tap(editor, '添加明细')
  const materials = on(phone, 'html/pub/selmultiWL')
  // Tests 3, 2 and 1 and stops at 0, which makes three clicks. The quantity of 3 returns in
  // askForPay() and on the customer's delivery tab.
  for (let times = 3; times--;) await materials.getByLabel('增加').first().click()
  await finish(materials)
  // The chosen material must have reached the editor before it is saved.
  await editor.locator('.card').waitFor()
  await finish(editor)
  await cardIn(on(phone, 'html/SD/SD_FCSOTH/FCSOTHlist')).click()
  await submit(on(phone, 'html/SD/SD_FCSOTH/FCSOTHview'))
}

async function signForGoods(phone: Page) {
  // The document is opened first, because the argument is awaited before choose() is called.
  await choose(await openDocument(phone, '商品签收', 'SD/SD_SPQS', 'spqslist', 'spqsview'), '签收')
  await finish(on(phone, 'html/SD/SD_SPQS/spqs_qs'))
}

async function install(phone: Page) {
  const task = await openDocument(phone, '我的施工', 'DC/DC_MYWORKNEW', 'myworklist', 'myworkview')
  await choose(task, '接单')
  await task.getByText('取消接单').waitFor({ state: 'attached' })
  await tap(task, '编辑照片')
  const photos = on(phone, 'html/DC/DC_PUB/gcdnewimg')
  await addPhoto(photos, 'boiler')
  await finish(photos)
  // Feedback follows once the task lists the photo, still unapproved.
  await task.getByRole('button', { name: '进场交底，未审核' }).waitFor()
  await choose(task, '任务反馈')
  const feedback = on(phone, 'html/DC/DC_PUB/GCDNEW_GCRWWG')
  await feedback.getByRole('switch').check()
  await finish(feedback)
}

async function complete(phone: Page) {
  const view = await openTask(phone)
  await openTab(view, '照片')
  // The manager completes the order after the installer's photo has arrived.
  await view.locator('.photo img').waitFor()
  await choose(view, '整单完工')
  const completion = on(phone, 'html/DC/DC_PUB/gcdnew_zdwg')
  await field(completion, 'WGRQ').click()
  // Takes the day the picker offers, so the test depends on no fixed date.
  await phone.locator('.date-picker .main').click()
  await finish(completion)
  await view.getByText('100%').waitFor()
}

async function askForPay(phone: Page) {
  const editor = await begin(phone, '工程结算申请', 'CC/CC_UYGCJSSQ/uygcjssqedit')
  await pick(editor, 'RWDID', 'selUYGCD', customer)
  // Matches the three pieces requested in askForGoods().
  await settleMaterial(editor, 3)
  await submit(on(phone, 'html/CC/CC_UYGCJSSQ/uygcjssqview'))
}

async function checkPay(phone: Page) {
  await openModule(phone, '工程施工单')
  const list = on(phone, 'html/DC/DC_GCDNEW/gcdnewlist')
  // A completed order is looked for under its own tab, so openTask(), which takes the list as it
  // opens, is not used here.
  await openTab(list, '施工结束')
  await cardIn(list).click()
  const view = on(phone, 'html/DC/DC_GCDNEW/gcdnewview')
  await openTab(view, '工资结算')
  // Cards of hidden tabs are left out. The pay has to start with a digit from 1 to 9: 120.00
  // passes, 0.00 does not.
  await shows(view.locator('.card:visible'), /陈刚.*[1-9]\d*\.\d\d/)
}

/** The month's counts, and its orders and receipts in ten thousands. */
async function readDashboard(phone: Page) {
  await openModule(phone, '本月指标')
  const board = on(phone, 'html/crm/crm')
  // Just texts that are wholly a number with two decimals, which keeps out other labels in the
  // drawing.
  const amounts = board.locator('#divtoparea svg text', { hasText: /^\d+\.\d\d$/ })
  // Three amounts are needed; reading sooner could catch a chart that is half drawn.
  await amounts.nth(2).waitFor()
  // The first amount is skipped, the second is what was sold and the third what was received.
  const [, sold, received] = (await amounts.allTextContents()).map(Number)
  const count = async (hasText: string) => Number(await board.locator('.sales-brief li', { hasText }).locator('b').textContent())
  return { sold, received, customers: await count('新增客户数'), signed: await count('签单客户数'), orders: await count('签约订单数') }
}

test('a customer goes from registration to settlement, as tabs and dashboard show', { timeout: 900_000 }, async () => {
  // The counts include whatever the server already holds, so the end is compared with this reading
  // and not with fixed numbers.
  const before = await as('BOSS', readDashboard)

  // One after the other, never in parallel: each step looks up what the one before has saved.
  for (const step of [register, noteIntention, quote, order]) await as('SALES', step)
  for (const approver of ['MANAGER', 'BOSS']) await as(approver, async (phone) => submit(await openOrder(phone), '同意'))
  await as('FINANCE', receive)

  await as('SALES', raiseTask)
  // Until this dispatch the installer has no task to accept, so it must come before install().
  await as('MANAGER', async (phone) => dispatch(await openTask(phone), '现场测量', [['陈刚']]))
  await as('INSTALL', askForGoods)
  // The store's submission must come before the installer signs for the goods.
  await as('STORE', async (phone) => submit(await openDocument(phone, '辅材发货', 'SD/SD_FCSOTH', 'FCSOTHlist', 'FCSOTHview')))
  for (const step of [signForGoods, install]) await as('INSTALL', step)
  await as('MANAGER', complete)

  await as('INSTALL', askForPay)
  for (const approver of ['ZHENGK', 'BOSS']) await as(approver, async (phone) => submit(await openRequest(phone), '同意'))
  await as('MANAGER', checkPay)

  await as('SALES', async (phone) => {
    const view = await openCustomer(phone)
    // The figures follow from the steps above: 40,000 ordered less 30,000 received leaves 10,000
    // open. The $ lets nothing follow the last amount.
    const tabs = {
      订单: /XS\d+.*新风系统.*订单金额40,000\.00.*已回款金额30,000\.00.*未回款金额10,000\.00$/,
      收款: /微信支付.*收款金额30,000\.00.*合同金额40,000\.00.*应收金额10,000\.00$/,
      发货: /FC\d+.*发货数量3.*发货人陈刚/,
      工程: /现场测量.*完工.*当前服务人员陈刚/,
    }
    for (const [tab, text] of Object.entries(tabs)) {
      await openTab(view, tab)
      await shows(view.locator('.card:visible'), text)
    }
  })
  // In ten thousands the order adds 4 and the receipt 3. closeTo allows for the rounding of
  // decimal fractions; the counts are whole and must match exactly.
  expect(await as('BOSS', readDashboard)).toEqual({
    sold: expect.closeTo(before.sold + 4),
    received: expect.closeTo(before.received + 3),
    customers: before.customers + 1,
    signed: before.signed + 1,
    orders: before.orders + 1,
  })
})
