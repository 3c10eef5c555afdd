/*
 * Runs office work that passes between colleagues: an expense claim, a post with photos and a
 * bulletin. In each journey several phones are on at once, one user saves or submits, and the next
 * step waits on another user's phone for the result. The steps therefore run strictly in turn,
 * although the phones are started together. They share the client that the journey hooks renew
 * before each test.
 */
import { expect, test } from 'vitest'
import type { Page } from 'playwright-core'
import { demoPicture } from '../server/pictures'
import { on, openModule } from './client'
import { client } from './journey'
import { leave, search, submit, tap } from './steps'

/**
 * Promise.all keeps the order of the names, so the results can be destructured in the order asked
 * for, whichever phone is ready first.
 */
const phones = (...users: string[]) => Promise.all(users.map((user) => client.phone(user)))

test('a claim with two lines is approved', async () => {
  const [sales, manager, finance] = await phones('SALES', 'MANAGER', 'FINANCE')
  const [list, editor, view] = ['feiyongbaoxiao', 'FYBXWH', 'feiyongbaoxiaoview'].map((page) => `html/ER/ER_FYBXWHNEW/${page}`)
  await openModule(sales, '费用报销')
  await tap(on(sales, list), '新增')
  // Two ticked items become the two lines that get their amounts below.
  for (const item of [0, 1]) await on(sales, 'html/pub/selmultiFYXM').locator('input.tick').nth(item).check()
  await tap(on(sales, 'html/pub/selmultiFYXM'), '确认')
  for (const [line, amount] of ['292', '680.5'].entries())
    await on(sales, editor).locator('[data-field=YBFYJE] input').nth(line).fill(amount)
  await on(sales, editor).getByRole('tab', { name: '报销信息' }).click()
  await on(sales, editor).locator('[data-field=ZY] textarea').fill('南京看工地')
  await tap(on(sales, editor), '保存')

  // Each push opens the claim on the next handler's phone.
  for (const phone of [sales, manager, finance]) {
    // The sum shows that both lines were saved. It also holds back the submission until the claim
    // is open on this phone.
    await on(phone, view).getByText('972.50').waitFor()
    await submit(on(phone, view))
    await leave(on(phone, view))
  }
  await search(on(sales, list), { WFLX: 'H' })
  await on(sales, list).locator('.card', { hasText: '南京看工地' }).getByText('结束').waitFor()
  await leave(on(sales, list))
})

test('a post with photos is liked and commented on by a colleague', async () => {
  const [sales, finance] = await phones('SALES', 'FINANCE')
  // The empty string gives the feed's own path, html/sys/tongshiquan; the others add their ending
  // to it.
  const [feed, editor, comment] = ['', 'add', 'pl'].map((page) => `html/sys/tongshiquan${page}`)
  const postOn = (phone: Page) => on(phone, feed).locator('.post', { hasText: '今天交付' })
  async function loadAnew(phone: Page) {
    for (const button of ['#btnTSQ', '#btnMenu', '#btnCXQD']) await phone.click(button)
  }

  await sales.click('#btnTSQ')
  await sales.click('#btnAdd')
  await on(sales, editor).locator('#content').fill('今天交付')
  await sales.click('#btnaddimage')
  // The wait for the file chooser must be set up before the click, or the event could pass
  // unheard. Promise.all starts them in that order.
  const [gallery] = await Promise.all([sales.waitForEvent('filechooser'), sales.getByText('从手机相册选择').click()])
  await gallery.setFiles([0, 1].map((shot) => ({ name: `${shot}.png`, mimeType: 'image/png', buffer: demoPicture('boiler', shot).bytes })))
  // nth(1) is the second photo, so publishing waits for both.
  await on(sales, editor).locator('.photo').nth(1).waitFor()
  await tap(on(sales, editor), '发布')
  await on(sales, editor).waitFor({ state: 'detached' })

  await loadAnew(finance)
  const photo = postOn(finance).locator('.photo img').nth(1)
  // naturalWidth stays 0 while a picture is loading or when it is broken, so this proves that the
  // image itself arrived and not just its element.
  await expect.poll(() => photo.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
  // The menu is opened afresh for each action.
  for (const action of ['点赞', '评论']) {
    await postOn(finance).getByLabel('更多操作').click()
    await postOn(finance).getByRole('button', { name: action }).click()
  }
  await on(finance, comment).locator('#content').fill('记得催尾款')
  await tap(on(finance, comment), '发送')
  await postOn(finance).getByText('记得催尾款').waitFor()

  await loadAnew(sales)
  // The text content runs together without separators: first the name of the one who liked, then
  // name and comment. The exact match also rules out a second like or comment.
  await expect.poll(() => postOn(sales).locator('.post-echo').textContent()).toBe('赵静赵静:记得催尾款')
})

test('a bulletin is published after approval, pushed, read, and shows in the reading record', async () => {
  const [sales, manager, boss] = await phones('SALES', 'MANAGER', 'BOSS')
  const [list, editor, view, reading] = ['ggfblist', 'ggfbedit', 'ggfbview', 'dzggview'].map((page) => `html/oa/${page}`)
  await openModule(manager, '公告发布')
  await tap(on(manager, list), '新增')
  await on(manager, editor).locator('[data-field=GGLX] button').click()
  await on(manager, 'html/pub/selwebdata').getByText('行政通知').click()
  await on(manager, 'html/pub/selwebdata').locator('.header-action').click()
  await on(manager, editor).locator('[data-field=GGBT] textarea').fill('周一早会改期')
  await on(manager, editor).locator('[data-field=GGNR] textarea').fill('改到周二九点。')
  await tap(on(manager, editor), '保存')
  await on(manager, list).getByText('周一早会改期').click()
  await submit(on(manager, view))
  await on(boss, view).getByText('改到周二九点。').waitFor()
  await submit(on(boss, view))

  await on(sales, reading).getByText('改到周二九点。').waitFor()
  await tap(on(sales, reading), '浏览记录')
  const [readers, others] = [0, 1].map((row) => on(sales, 'html/oa/dzgglljl').locator('.wide dd').nth(row))
  await expect.poll(() => readers.textContent()).toContain('张伟')
  // The lookahead at the start refuses 张伟 anywhere in the row, and the rest demands 陈刚. A reader
  // must have left this row, not merely been added to the one above.
  await expect.poll(() => others.textContent()).toMatch(/^(?!.*张伟).*陈刚/)
})
