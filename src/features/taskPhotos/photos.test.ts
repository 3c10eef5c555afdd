/*
 * Takes three photo pages through adding, uploading and deleting, with the camera, the compression
 * and the server simulated. Before each test a new login gives a new `server`, and `resize` is
 * replaced by one that returns the file unchanged and notes the progress text in `progress`. `add`
 * puts pictures on a page the way a user does; the tests then read the last request, the toasts or
 * the server's rows. `pictureSource` is shared by all tests, so a test that replaces `resize`
 * relies on `beforeEach` to set it again.
 */
import { beforeEach, expect, test } from 'vitest'
import { pictureSource } from '@/platform/camera'
import { shownDialogs } from '@/platform/dialogs'
import { readFile } from '@/platform/files'
import { askReply } from '@/logic/ask'
import { daysFromToday, today, type Row } from '@/logic/values'
import { answer, answered, choose, lastSent, late, logIn, pick, refused, sentTo, toasts, top, visit, type Visit } from '@/testing/client'

const [byCategory, byStep, byStage] = ['html/DC/DC_PUB/gcdimg', 'html/DC/DC_PUB/gcdnewimg', 'html/CC/CC_MYWORK2/gcdimg']
const RWDID = 'RW260001'
let server: ReturnType<typeof logIn>
let progress: string[]

beforeEach(() => {
  server = logIn()
  progress = []
  pictureSource.resize = async (path) => {
    // Needs a waiting notice on screen whenever a picture is compressed; without one this throws.
    progress.push(shownDialogs.waiting.at(-1)!.text)
    return readFile(path)!
  }
})

async function add(page: Visit, count: number, source = '从手机相册选择') {
  // Must be set before the tap, because choosing the source calls it.
  pictureSource.choose = async () => Array.from({ length: count }, (_, place) => new File(['picture'], `${place}.jpg`))
  await page.tapOn('#btnaddimage')
  await choose(source)
}
const count = (page: Visit, selector: string) => page.element.querySelectorAll(selector).length
const list = (...photos: [XH: string, CJSJ: string][]) =>
  JSON.stringify({ retData: photos.map(([XH, CJSJ], place) => ({ url: `GCD\\${XH}-${place}.jpg`, XH, CJSJ })) })
const [now, yesterday] = [`${today()} 09:00:00`, `${daysFromToday(-1)} 09:00:00`]

test('many photos are compressed one after the other, outlast a failed upload, and can be deleted on their day', async () => {
  const extras = { RWDID, RWDLX: '1001', RWDBZ2: '合格', OQ00000266: 'Y' }
  const page = await visit(byCategory, extras)
  await page.tap('确定')
  expect(toasts()).toEqual(['请添加图片！'])

  await add(page, 30)
  await page.tapOn('.photo-category')
  ;(await top()).window.answer({ type: 'IMGFL', ID: '01', MSG: '主机铭牌' })
  await page.type('ZPSM', ' 二楼 ')
  expect(page.text).toContain('主机铭牌')
  answer('ADDGCD', refused('磁盘已满'))
  await page.tap('确定')
  expect(toasts()).toEqual(['上传工程进度照片失败:磁盘已满'])
  // Each picture is compressed twice, on being added and on the first upload: entries 0 to 29
  // belong to the adding, and entry 30 begins the upload.
  expect(progress.slice(29, 32)).toEqual(['正在处理... 30/30', '正在上传中... 1/30', '正在上传中... 2/30'])

  answer('ADDGCD', () => undefined)
  await page.tap('确定')
  expect(lastSent()!.files).toHaveLength(30)
  expect(progress, 'the second try compresses nothing').toHaveLength(60)
  expect(lastSent()!.members).toMatchObject({ ZPSM: '二楼', RWDBZ2: '合格' })
  // Only the first photo was given a category, so the second goes without.
  expect(lastSent()!.members.IMG.slice(0, 2)).toMatchObject([{ name: 'image_1', XH: '1', IMGFLID: '01' }, { IMGFLID: '' }])
  expect(page.window.closed).toBe(true)

  const stored = async () => (await askReply('DC_GCD_VIEW', { RWDID }))![1]
  const deleting = await visit(byCategory, { ...extras, ...(await stored()), optTYPE: 'DEL' })
  expect(count(deleting, '.photo')).toBeGreaterThan(30)
  // More than thirty are shown, but only the thirty uploaded just now carry today's date; the
  // older ones are locked.
  expect(count(deleting, '.photo-remove')).toBe(30)
  expect([deleting.text.includes('主机铭牌'), count(deleting, '.photo-category')], 'a delete stores no category').toEqual([true, 0])
  await deleting.tapOn('.photo-remove')
  await deleting.tap('确定')
  expect(shownDialogs.dialogs[0].text).toBe('保存此次编辑？')
  await choose('退出')
  expect(count(await visit(byCategory, { ...extras, ...(await stored()), optTYPE: 'DEL' }), '.photo-remove')).toBe(29)
})

test('photos can be taken before the server has told its day', async () => {
  const day = late(answered({ NOW: yesterday }))
  answer('BS_GETDATE', day)
  await visit(byCategory, { RWDID })
  expect(shownDialogs.waiting).toEqual([])
  // Lets the held reply through, so that no request is still open when the test ends.
  await day.arrive()
})

test('a picture that cannot be compressed stops the upload, says why, and can be taken out', async () => {
  const page = await visit(byCategory, { RWDID, OQ00000224: 'N' })
  await add(page, 1, '拍照')
  // Replaced after the picture has been added, so the failure strikes during the upload.
  pictureSource.resize = () => Promise.reject(new Error('坏图'))
  await page.tap('确定')
  expect(shownDialogs.toasts.map(({ text }) => text)).toEqual(['图片压缩失败！坏图', '压缩图片失败！'])
  expect([sentTo('ADDGCD').length, count(page, '.photo')]).toEqual([0, 1])
  await page.tapOn('.photo-remove')
  expect(count(page, '.photo')).toBe(0)
})

test("a delete goes by the server's day, keeps the note of the order's own type, and gives no two photos one number", async () => {
  answer('BS_GETDATE', answered({ NOW: yesterday }))
  const IMG = [
    { MIMAGE_RWDID: RWDID, MIMAGE_RWLXID: '1001', MIMAGE_BZ: '本类型', MIMAGE_IMAGE: list(['', yesterday], ['1', yesterday], ['5', now]) },
    { MIMAGE_RWDID: RWDID, MIMAGE_RWLXID: '1002', MIMAGE_BZ: '其他类型' },
    { MIMAGE_RWDID: 'RW260002', MIMAGE_IMAGE: list(['9', yesterday]) },
  ]
  const page = await visit(byCategory, { RWDID, RWDLX: '1001', IMG, optTYPE: 'DEL' })
  // The server's day is yesterday, so its two photos can go and the one dated today is locked. The
  // photo of RW260002 isn't shown at all.
  expect([count(page, '.photo'), count(page, '.photo-remove')]).toEqual([3, 2])
  await page.tapOn('.photo-remove')
  await page.tapOn('.photo-remove')
  await page.tap('确定')
  // The first photo has no number of its own and gets 2, as 1 is taken by its neighbour; they are
  // listed in the order of removal.
  expect(lastSent()!.members.BDO).toMatchObject({ BZ: '本类型', DELXH: '2,1' })
  expect(toasts()).toEqual(['只能删除当天上传的照片！'])
  expect((await visit(byCategory, { RWDID, RWDLX: '1001', IMG })).value('ZPSM'), 'new photos keep the note too').toBe('本类型')
})

test('photos go to a step, which must be chosen, and await approval there; another step forgets the removals', async () => {
  const order = { RWDID: 'RW260042', KJDWID: '01', optTYPE: 'GCDNEW' }
  const [first, second] = server.table('GCRWDJD').filter(({ GCRWDJD_RWDID }) => GCRWDJD_RWDID === order.RWDID)
  const choice = (INF: Row) => ({ ID: INF.GCRWDJD_RWDJDID, MC: INF.GCRWDJD_XTJDMC, INF })
  const page = await visit(byStep, order)
  await add(page, 1, '拍照')
  await page.tap('确定')
  expect(toasts()).toEqual(['工程进度不允许为空!'])
  // The note is put only into the picker's answer, not into the server's row, so finding it in the
  // row after the upload proves that the page has sent it along.
  await pick(page, 'XTJDXH', choice({ ...first, GCRWDJD_BZ: '已交底' }))
  await page.tap('确定')
  expect(first).toMatchObject({ GCRWDJD_ZT: 'I', GCRWDJD_BZ: '已交底' })

  const deleting = await visit(byStep, { ...order, optCZTYPE: 'DEL' })
  await pick(deleting, 'XTJDXH', choice(first))
  await deleting.tapOn('.photo-remove')
  await pick(deleting, 'XTJDXH', choice(second))
  await deleting.tap('确定')
  // Compared as a whole: the photo removed under the first step must not be deleted under the
  // second, and no note goes with it.
  expect(lastSent()!.members.BDO).toEqual({ RWDID: order.RWDID, RWDJDID: second.GCRWDJD_RWDJDID, KJDWID: '01', DELXH: '' })
})

test('a note that was typed before the step was chosen comes behind the one that the step has', async () => {
  const order = { RWDID: 'RW260042', KJDWID: '01', optTYPE: 'GCDNEW' }
  const [first, second] = server.table('GCRWDJD').filter(({ GCRWDJD_RWDID }) => GCRWDJD_RWDID === order.RWDID)
  Object.assign(first, { GCRWDJD_BZ: '阀门待换' })
  Object.assign(second, { GCRWDJD_BZ: '水压不足' })
  const page = await visit(byStep, order)
  const chooseStep = (INF: Row) => pick(page, 'XTJDXH', { ID: INF.GCRWDJD_RWDJDID, MC: INF.GCRWDJD_XTJDMC, INF })
  await page.type('ZPSM', '已打压')
  await chooseStep(first)
  await chooseStep(second)
  // "阀门待换" came from the first step and is cut off before the second step's note is put in front;
  // only "已打压" was typed.
  expect(page.value('ZPSM')).toBe('水压不足\n已打压')
  await page.type('ZPSM', '水压正常\n已打压')
  // Choosing the same step again brings the same stored note, so the user's correction to "水压正常"
  // must survive.
  await chooseStep(second)
  await page.tap('确定')
  expect([first.GCRWDJD_BZ, second.GCRWDJD_BZ]).toEqual(['阀门待换', '水压正常\n已打压'])
})

test('a note that was typed for one stage of work comes behind the one that the chosen stage has', async () => {
  const stage = (MIMAGE_FL: string, MIMAGE_BZ: string) => ({ MIMAGE_RWDID: RWDID, MIMAGE_FL, MIMAGE_BZ })
  const page = await visit(byStage, { RWDID, RWLX: '0103', IMG: [stage('复核', '一楼已复核'), stage('整改', '阀门待换')] })
  // The page starts with "复核" and its note, so only the second line counts as typed and moves on
  // to "整改".
  await page.type('ZPSM', '一楼已复核\n二楼缺支架')
  await page.type('FL', '整改')
  await page.tap('确定')
  expect(lastSent()!.members).toMatchObject({ ZPFL: '整改', ZPSM: '阀门待换\n二楼缺支架' })
})

test('by stage of work: a new photo can be taken back, and a deleted one neither returns nor is sent again', async () => {
  const page = await visit(byStage, { RWDID, RWLX: '0103', OQ00000224: 'Y' })
  await add(page, 3)
  await page.tapOn('.photo-remove')
  await page.tap('确定')
  // The names are counted anew for each upload, but the numbers stay as given on adding: with 1
  // removed, `image_1` carries 2.
  expect(lastSent()!.members).toMatchObject({ ZPFL: '复核', IMG: [{ name: 'image_1', XH: '2' }, { XH: '3' }] })

  const deleting = await visit(byStage, { RWDID, RWLX: '0103', optTYPE: 'DEL', IMG: server.table('MIMAGE') })
  await deleting.tapOn('.photo-remove')
  await deleting.tap('确定')
  await choose('取消')
  // Going to another stage and back offers the opener's photos again, and these still include the
  // deleted one; the page has to remember what it has deleted.
  await deleting.type('FL', '整改')
  await deleting.type('FL', '复核')
  expect(count(deleting, '.photo')).toBe(1)
  await deleting.tap('确定')
  // The second request carries no numbers, since the removals are forgotten once they have been
  // sent.
  expect(sentTo('CC_MYWORK2_DELIMG').map(({ BDO }) => BDO.DELXH)).toEqual([expect.stringMatching(/^\d+$/), ''])
})
