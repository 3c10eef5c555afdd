/*
 * Checks that the texts in which photo lists are stored yield the right pair of addresses, picture
 * and small copy, and that a preview just opened survives the tap that follows at once. The
 * address cases run after a login and compare only what comes after "/WXFTP/"; the preview case
 * works on the real page in the document.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { logIn } from '@/testing/client'
import { officePhotos, storedPhotos, type Photo } from './photos'
import { previewPictures } from './preview'

beforeEach(() => void logIn())
const addresses = (photos: Photo[]) => photos.map(({ full, thumb }) => [full, thumb].map((address) => address.split('/WXFTP/')[1]))

// Each case holds a function, not its result: the table is built before `beforeEach` has logged
// in, so the reading must wait until the test runs.
test.each<[string, () => Photo[], string[][]]>([
  [
    'small copies beside the pictures',
    () => storedPhotos('{"retData":[{"url":"GCD\\\\17\\\\a.jpg"}]}'),
    [['GCD/17/a.jpg', 'GCD/17/thumb/a.jpg']],
  ],
  ['a list within its text', () => storedPhotos('{"retData":"[{\\"url\\":\\"a/b.jpg\\"}]"}'), [['a/b.jpg', 'a/thumb/b.jpg']]],
  ['a server without small copies', () => storedPhotos('{"retData":[{"url":"a/b.jpg"}]}', false), [['a/b.jpg', 'a/b.jpg']]],
  [
    'names that would end an address',
    () => storedPhotos('{"retData":[{"url":"a/1#2?50%.jpg"}]}', false),
    [['a/1%232%3F50%25.jpg', 'a/1%232%3F50%25.jpg']],
  ],
  [
    'a "%" that only looks like an encoded sign',
    () => storedPhotos('{"retData":[{"url":"a/50%de.jpg"},{"url":"a/b%20c.jpg"}]}', false),
    [
      ['a/50%25de.jpg', 'a/50%25de.jpg'],
      ['a/b%20c.jpg', 'a/b%20c.jpg'],
    ],
  ],
  [
    'office photos',
    () => officePhotos('{"URL":"oa/thumb/1.jpg"},{"URL":"oa/thumb/2.jpg"}'),
    [
      ['oa/img/1.jpg', 'oa/thumb/1.jpg'],
      ['oa/img/2.jpg', 'oa/thumb/2.jpg'],
    ],
  ],
  ['no photos', () => [...officePhotos(' '), ...storedPhotos(''), ...storedPhotos('null'), ...storedPhotos(undefined)], []],
])('finds %s', (_, read, expected) => {
  expect(addresses(read())).toEqual(expected)
})

test('the second half of a double tap on a tile leaves the large picture open', async () => {
  await previewPictures(['a.jpg'])
  const picture = await vi.waitUntil(() => document.querySelector('.van-image-preview__swipe-item'))
  for (const type of ['touchstart', 'touchend'])
    picture.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches: [{ clientX: 0, clientY: 0 }] }))
  // The closing of a tap may come with a delay, so the picture is looked at only after 600 ms. Had
  // the preview ended, its host would have left the document and `isConnected` would be false.
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(picture.isConnected).toBe(true)
})
