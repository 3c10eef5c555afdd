/*
 * Runs the photo list functions against a fresh application in each test, so its stored files
 * start out empty. Demo photos stand for what a record already holds, and uploads built in memory
 * are added to them or replace them. The results are read back from the list text.
 */
import { expect, test } from 'vitest'
import { refuse, type Row } from './app'
import { createApplication } from './create'
import { day } from './dates'
import { addPhotos, demoPhotos, photosOf, removePhotos, replacePhotos } from './photos'

const upload = (...IMG: Row[]) => ({
  folder: 'GCD',
  IMG,
  files: IMG.map(({ name }) => ({ part: name, name: 'a.jpg', type: 'image/jpeg', bytes: Buffer.from(name) })),
})
const numbers = (list: string) => photosOf(list).map(({ XH }) => XH)

// The strip order puts image_2 before image_10. Its number 1 is taken, as is 3 in the list beside,
// so the two count on from 3 and get 4 and 5.
test('added photos follow the strip, get free numbers, and are served with their small copies', () => {
  const app = createApplication()
  const stored = demoPhotos(app, 'GCD', ['boiler', 'cartons'])
  const beside = [demoPhotos(app, 'GCD', ['receipt'], { beside: [stored] })]
  const sent = upload({ name: 'image_10', XH: '3', path: '_doc/10.jpg' }, { name: 'image_2', XH: '1', IMGFLID: '7' })
  const list = addPhotos(app, stored, { ...sent, beside })
  expect(numbers(list)).toEqual(['1', '2', '4', '5'])
  const [demo, , added, last] = photosOf(list)
  expect([added.IMGFLID, last.path]).toEqual(['7', undefined])
  expect(String(app.files.get(added.url.replace('\\', '/thumb/'))!.bytes)).toBe('image_2')
  expect(app.files.get(demo.url.replace('\\', '/'))!.bytes.toString('latin1', 1, 4)).toBe('PNG')
  expect(() => addPhotos(app, stored, { ...sent, files: [] })).toThrow('没有收到照片')
})

// Number 2 keeps its time of three days ago, so the guard throws before anything is removed.
test('a photo that is sent again keeps its time, and with it its lock', () => {
  const app = createApplication()
  const stored = demoPhotos(app, 'QS', ['cartons', 'receipt'], { daysAgo: 3 })
  const list = replacePhotos(app, stored, upload({ name: 'image_1', XH: '2' }, { name: 'image_2', XH: '3' }))
  const ofToday = ({ CJSJ }: Row) => void (CJSJ.startsWith(day()) || refuse('locked'))
  expect(() => removePhotos(list, '3,2', ofToday)).toThrow('locked')
  expect(numbers(removePhotos(list, '3', ofToday))).toEqual(['2'])
})

// Backtracking from each digit would take quadratic time.
test('a photo with an endless name keeps nobody waiting', { timeout: 10_000 }, () => {
  const app = createApplication()
  expect(numbers(addPhotos(app, '', upload({ name: `${'1'.repeat(200_000)}x`, XH: '1' })))).toEqual(['1'])
})
