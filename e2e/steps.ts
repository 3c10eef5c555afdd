/** What users do on many pages. Each step takes the page that it is done on, as `on` gives it. */
import type { Locator, Page } from 'playwright-core'
import { demoPicture } from '../server/pictures'
import { on, openModule } from './client'

export const button = (place: Locator | Page, name: string) => place.getByRole('button', { name, exact: true })
export const tap = (place: Locator | Page, name: string) => button(place, name).click()
export const openTab = (page: Locator, name: string) => page.getByRole('tab', { name }).click()
/** The control of a form's field. */
export const field = (page: Locator, name: string) => page.locator(`[data-field=${name}] :is(input, textarea, select, button)`).first()

/** Runs an entry of a view's "操作". */
export async function choose(view: Locator, entry: string) {
  await tap(view, '操作')
  await tap(view, entry)
}

/** Runs the header's action, and waits until the page has closed. */
export async function finish(page: Locator) {
  await page.locator('.header-actions .header-action').last().click()
  await page.waitFor({ state: 'detached' })
}

/** Goes back from these pages, the topmost first. */
export async function leave(...pages: Locator[]) {
  for (const page of pages) {
    await tap(page, '返回')
    await page.waitFor({ state: 'detached' })
  }
}

/** Fills a field from its picker in `html/pub`, with the first entry that shows this text. */
export async function pick(page: Locator, name: string, picker: string, entry: string) {
  await field(page, name).click()
  const choices = on(page.page(), `html/pub/${picker}`)
  await choices.getByText(entry).first().click()
  await finish(choices)
}

/** Asks a list anew under these conditions of its query panel; a select takes its code. */
export async function search(list: Locator, conditions: Record<string, string>) {
  await list.locator('.search').first().click()
  const panel = list.locator('.panel')
  for (const [name, value] of Object.entries(conditions)) {
    const control = field(panel, name)
    if (await control.evaluate(({ tagName }) => tagName === 'SELECT')) await control.selectOption(value)
    else await control.fill(value)
  }
  await panel.locator('.main').click()
}

/** The card of a sales order in its list, whoever handles it. */
export async function findOrder(phone: Page, SOID: string) {
  await openModule(phone, '销售订单')
  const list = on(phone, 'html/SO/SO_SO/solist_sub')
  await search(list, { SWLX: 'A', SOID })
  return list.locator('.card', { hasText: SOID })
}

/** Adds the material in this place of its picker to a settlement request, and saves it. */
export async function settleMaterial(editor: Locator, place: number) {
  await editor.getByText('隐蔽结算').waitFor()
  await openTab(editor, '明细')
  await tap(editor, '添加明细')
  const materials = on(editor.page(), 'html/pub/selmultiWL')
  await materials.locator('.tick').nth(place).check()
  await finish(materials)
  await editor.getByText('是否增项').waitFor()
  await tap(editor, '保存')
}

/** Hands a view's document on to the next step of its process. */
export async function submit(view: Locator, opinion = '') {
  await view.locator('#btnSUBMIT:not(.refused)').click()
  const action = on(view.page(), 'html/wf/wfsubmit')
  if (opinion) await action.locator('textarea').fill(opinion)
  await action.locator('#btnSUBMIT').click()
  await action.waitFor({ state: 'detached' })
}

/** Answers the open question where a photo comes from with one of the demo's pictures. */
export async function fromAlbum(phone: Page, scene: Parameters<typeof demoPicture>[0], name = `${scene}.png`) {
  const [chooser] = await Promise.all([phone.waitForEvent('filechooser'), phone.getByText('从手机相册选择').click()])
  await chooser.setFiles({ name, mimeType: 'image/png', buffer: demoPicture(scene).bytes })
}

/** Adds a photo to a page's strip, where it takes this place. */
export async function addPhoto(page: Locator, scene: Parameters<typeof demoPicture>[0], place = 0) {
  await tap(page, '添加照片')
  await fromAlbum(page.page(), scene)
  await page.locator('.photo').nth(place).waitFor()
}

/** Gives a new line of a task order to these workers, each with a share of the pay where one is named. */
export async function dispatch(view: Locator, work: string, crew: [worker: string, share?: string][]) {
  const [line, member] = ['gcrwpgnew', 'gcrwpgnew_editmx'].map((name) => on(view.page(), `html/DC/DC_PUB/${name}`))
  await openTab(view, '派工')
  await tap(view, '新增派工')
  await pick(line, 'RWLX', 'selRWLX', work)
  await openTab(line, '派工明细')
  for (const [worker, share] of crew) {
    await tap(line, '添加明细')
    await pick(member, 'RYID', 'selRYJBXX', worker)
    if (share) await field(member, 'RYJSBL').fill(share)
    await finish(member)
  }
  await finish(line)
}
