/*
 * Checks the pages that show customers' sites with photos: the list masks addresses and opens a
 * site by whether it has photos, and the view groups the photos by task.
 */
import { beforeEach, expect, test } from 'vitest'
import { answer, answered, logIn, sentTo, toasts, top, visit } from '@/testing/client'

beforeEach(() => void logIn())

test('the list hides the digits of an address; only a site with photos opens, under its real address', async () => {
  const list = await visit('html/CC/CC_KHAL/khallist_sub')
  // `\D+` up to the stars means that no digit may show.
  expect(list.find('.card h2').textContent).toMatch(/^客户地址：\D+\*+室$/)
  await list.tapOn('.card')
  const view = await top()
  // The request needs the unmasked address, or the site would not be found.
  expect(sentTo('CC_KHAL_VIEW')[0].KHDZ).toMatch(/\d室$/)
  expect(view.element.querySelectorAll('.photo').length).toBeGreaterThan(0)

  answer('CC_KHAL_RUN', answered({ KH_IMAGEBZ: 'N' }))
  await (await visit('html/CC/CC_KHAL/khallist_sub')).tapOn('.card')
  expect(toasts()).toEqual(['未上传照片！'])
})

test('groups are named by step or by task type, and need photos in their first list', async () => {
  const photos = JSON.stringify({ retData: [{ url: 'GCD\\a.jpg' }] })
  const names = { GCRWDJD_XTJDMC: '打压', U_RWLX_NAME: '安装' }
  // Row 1 has photos in two lists, so it shows two. Row 3 has one in its second list, but its
  // first is empty, so the whole group is dropped.
  answer(
    'CC_KHAL_VIEW',
    answered(
      { ...names, U_GCRWD_ID: '1', U_GCRWD_NEW: 'Y', XTXXMC: '地暖', MIMAGE: photos, MIMAGE10: photos },
      { ...names, U_GCRWD_ID: '2', MIMAGE: photos },
      { ...names, U_GCRWD_ID: '3', MIMAGE: '{"retData":[]}', MIMAGE2: photos },
    ),
  )
  const groups = [...(await visit('html/CC/CC_KHAL/khalview', { KHID: 'K' })).element.querySelectorAll('section.fields')]
  expect(groups.map((group) => [group.textContent, group.querySelectorAll('img').length])).toEqual([
    ['1-打压-地暖', 2],
    ['2-安装', 1],
  ])
})
