/*
 * Builds a chain of records on one phone, customer, project, contract and progress, each chosen by
 * name in the next, and lets the manager approve the last. `add` does the common part of list,
 * editor and new card, and takes a function that fills in the fields; `choose` works the pickers
 * inside these. The order cannot be changed, since a picker can offer just what has been saved
 * before.
 */
import { expect, test } from 'vitest'
import type { Locator } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { submit, tap } from './steps'

test('a new fit-out customer gets a project and a contract with a package, whose progress is confirmed and approved', async () => {
  const [phone, manager] = await Promise.all([client.phone('LINF'), client.phone('MANAGER')])
  // Counts on new rows standing first in their table.
  const newest = (table: string) => client.app.table(table)[0]

  // Opens the picker of a field, taps the texts in turn, confirms and waits until the picker has
  // gone.
  async function choose(editor: Locator, field: string, picker: string, ...texts: string[]) {
    await editor.locator(`[data-field=${field}] button`).click()
    const page = on(phone, `html/pub/${picker}`)
    for (const text of texts) await page.getByText(text, { exact: true }).click()
    // The pickers word their button differently, and just the start of the label is compared, so
    // more may follow it.
    await page.getByRole('button', { name: /^(确定|确认|完成)/ }).click()
    await page.waitFor({ state: 'detached' })
  }
  /** Adds a record from the list of the pages that begin so, and waits for its row. */
  async function add(pages: string, fill: (editor: Locator) => Promise<unknown>, shown: string) {
    // List, editor and inner list share one beginning, and the card is looked for after the editor
    // has closed, which shows that the record was saved.
    await tap(on(phone, `${pages}list`), '新增')
    await fill(on(phone, `${pages}edit`))
    await tap(on(phone, `${pages}edit`), '保存')
    await on(phone, `${pages}edit`).waitFor({ state: 'detached' })
    const card = on(phone, `${pages}list_sub`).locator('.card', { hasText: shown })
    await card.waitFor()
    return card
  }
  async function leave(pages: string) {
    await tap(on(phone, `${pages}list`), '返回')
    await on(phone, `${pages}list`).waitFor({ state: 'detached' })
  }
  // GZKH/gzkh becomes html/SO/SO_GZKH/gzkh, to which `list`, `edit` or `list_sub` is added.
  const [customers, projects, contracts] = ['GZKH/gzkh', 'GZXM/gzxm', 'GZSO/gzso'].map((pages) => `html/SO/SO_${pages}`)
  const progress = 'html/CC/CC_XMJDB/xmjdb'

  await openModule(phone, '工装客户')
  await add(customers, (editor) => editor.locator('[data-field=MC] input').fill('东岸置地'), '东岸置地')
  await leave(customers)

  await openModule(phone, '工装业务')
  // Needs the module's menu list on top, which is why `leave` comes before each further `enter`.
  const enter = (name: string) => on(phone, 'main-list').getByText(name).click()
  await enter('工装项目')
  async function fillProject(editor: Locator) {
    await editor.locator('[data-field=XMMC] input').fill('东岸华庭地暖工程')
    await choose(editor, 'KHID', 'selALLKHXX', '东岸置地')
    // The department appears after the customer has been chosen; going on sooner could save the
    // project without it.
    await editor.getByText('工程销售部').waitFor()
    await editor.locator('[data-field=XMRQ] button').click()
    // Keeps the offered date; of several such buttons the last belongs to what was opened last.
    await phone.getByRole('button', { name: '确定', exact: true }).last().click()
  }
  await add(projects, fillProject, '东岸华庭地暖工程')
  await leave(projects)

  await enter('工装订单')
  async function fillContract(editor: Locator) {
    await choose(editor, 'XMID', 'selGCXM', '东岸华庭地暖工程')
    await choose(editor, 'XTXX', 'selxtxx', '采暖系统', '地暖系统')
    await editor.getByRole('tab', { name: '订单明细' }).click()
    await editor.getByLabel('添加明细').click()
    const materials = on(phone, 'html/pub/selmultiWL')
    await materials.getByRole('button', { name: '查询' }).first().click()
    await materials.locator('[data-field=TC] select').selectOption('Y')
    await materials.locator('.panel .main').click()
    await materials.locator('.list-row', { hasText: '两居室地暖套餐' }).getByLabel('增加').click()
    await tap(materials, '确认')
    // One tap on the package must bring more than one line into the contract.
    await expect.poll(() => editor.locator('.card').count()).toBeGreaterThan(1)
  }
  // Accepts 26800 with a little room for rounding: from 26799.90 up to 26800.09.
  expect(await (await add(contracts, fillContract, '东岸置地')).textContent()).toMatch(/订单金额2(6800\.0|6799\.9)/)
  await leave(contracts)

  await enter('完成进度确认')
  async function fillProgress(editor: Locator) {
    await choose(editor, 'SOID', 'SelSO', '东岸置地')
    await choose(editor, 'GCJD', 'selwebdata', '隐蔽工程')
    await choose(editor, 'AZJD', 'selwebdata', '打压试验')
    await choose(editor, 'XBCLRID', 'selUSERS', '李敏')
  }
  // The card that `add` gives back is tapped to open the record, since it is submitted from its
  // view.
  await (await add(progress, fillProgress, '东岸置地')).click()
  await submit(on(phone, `${progress}view`))

  const view = on(manager, `${progress}view`)
  // The contract is still the newest order, so its number shows that the manager sees the right
  // progress record.
  await view.getByText(newest('SO').SO_SOID).waitFor()
  await view.getByText('打压试验').waitFor()
  await submit(view)
  // The record names its workflow instance, and the task found by it must be approved; its other
  // fields are not compared.
  expect(client.app.find('WFTASK', 'instance', newest('GCJDB').GCJDB_OFINST)).toMatchObject({ approved: true })
})
