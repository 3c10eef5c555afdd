/*
 * Leads one existing task order through dispatch, photos, hand-in and settlement on a single
 * phone. The steps build on each other: the line created by the dispatch is the one picked for
 * hand-in and settlement, and its crew's shares return in the pay. After most steps the server's
 * rows for this order are read through `rows`, so other orders don't disturb the counts.
 */
import { expect, test } from 'vitest'
import { photosOf } from '../server/photos'
import { on, openModule } from './client'
import { client } from './journey'
import { addPhoto, dispatch, finish, pick, search } from './steps'

test('a task line is dispatched, gets photos in two steps of which one is deleted, is handed in and settled', async () => {
  const RWDID = 'RW260043'
  // Relies on the naming of the columns, which repeat their table: `GCRWDJD` is filtered by
  // `GCRWDJD_RWDID`.
  const rows = (table: string) => client.app.table(table).filter((row) => row[`${table}_RWDID`] === RWDID)
  const phone = await client.phone('SALES')
  const step = (name: string) => on(phone, `html/DC/DC_PUB/${name}`)

  await openModule(phone, '工程施工单')
  const list = on(phone, 'html/DC/DC_GCDNEW/gcdnewlist')
  await search(list, { SWLX: 'A', RWDID })
  await expect.poll(() => list.locator('.card').count()).toBe(1)
  await list.locator('.card').click()
  const view = on(phone, 'html/DC/DC_GCDNEW/gcdnewview')
  async function begin(tab: string, button: string) {
    await view.getByRole('tab', { name: tab }).click()
    await view.getByRole('button', { name: button }).click()
  }

  // One worker has a share of 66.7, the other none. The settlement at the end shows the remainder
  // for him: 100 − 66.7 = 33.3.
  await dispatch(view, '现场测量', [['丁强', '66.7'], ['陈刚']])

  for (const stage of ['进场交底', '管线预埋']) {
    await begin('照片', '编辑照片')
    await pick(step('gcdnewimg'), 'XTJDXH', 'selGCRWDJDBYID', stage)
    await addPhoto(step('gcdnewimg'), 'boiler')
    await finish(step('gcdnewimg'))
  }
  await begin('照片', '删除照片')
  await pick(step('gcdnewimg'), 'XTJDXH', 'selGCRWDJDBYID', '管线预埋')
  await step('gcdnewimg').getByRole('button', { name: '删除照片' }).click()
  await step('gcdnewimg').getByRole('button', { name: '确定' }).click()
  // Unlike the steps before, deleting leaves its page open, so it is left by hand.
  await phone.getByRole('button', { name: '退出', exact: true }).click()
  // The order has five stages. Both of the first two got a photo, and the second lost it again,
  // which leaves 1 and 0; the other three were never touched.
  expect(rows('GCRWDJD').map(({ GCRWDJD_IMAGE }) => photosOf(GCRWDJD_IMAGE).length)).toEqual([1, 0, 0, 0, 0])

  await begin('交单', '新增交单')
  await pick(step('gcrwjdnew'), 'RWDMXID', 'SelGCRWDMX', '现场测量')
  await finish(step('gcrwjdnew'))
  expect(rows('U_GCRWJD')).toHaveLength(1)

  await begin('工资结算', '新增结算')
  await pick(step('gcrwjsnew'), 'RWDMXID', 'SelGCRWDMX', '现场测量')
  await step('gcrwjsnew').getByRole('tab', { name: '结算明细' }).click()
  await step('gcrwjsnew').getByRole('button', { name: '添加明细' }).click()
  await pick(step('gcrwjsnew_editmx'), 'JSBZ', 'SelRWJSJGB', '设备安装')
  await step('gcrwjsnew_editmx').locator('[data-field=JSSL] input').fill('2')
  // The inner page has to be finished first, as it hands its line to the settlement page below,
  // which is finished next.
  await finish(step('gcrwjsnew_editmx'))
  await finish(step('gcrwjsnew'))
  await view.getByText('253.08').waitFor()
  expect(rows('U_GCRWDJSMX').map(({ U_GCRWDJSMX_RYJSBL }) => U_GCRWDJSMX_RYJSBL)).toEqual(['66.7', '33.3'])
})
