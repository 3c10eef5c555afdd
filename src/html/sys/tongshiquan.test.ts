/*
 * Exercises the feed of colleagues' posts: how its texts are parsed, how posts load from both
 * ends, what a user can do with a post, and what the server permits. Each test starts with a fresh
 * server and a logged-in user. Some tests script the replies for the list to control ids and
 * timing, while others let the server answer, so that what was written can be read back. The
 * helpers work on the feed inside the frame, not on the frame.
 */
import { beforeEach, expect, test } from 'vitest'
import { ask, send } from '@/logic/ask'
import { commentsOf, likesOf } from '@/logic/project/tongshiquan'
import { answer, answered, childOf, choose, late, logIn, refused, sentTo, settle, toasts, top, visit, type Visit } from '@/testing/client'

/**
 * Shared with the tests, so that another user can log in on the same server and its tables can be
 * changed directly.
 */
let server: ReturnType<typeof logIn>
// `void` keeps the assigned value from being returned, as vitest takes a function returned by this
// hook for a cleanup.
beforeEach(() => void (server = logIn()))

/**
 * Each call visits the page anew, which makes it a check of what the server has stored.
 */
const open = async () => childOf(await visit('html/sys/tongshiquanmain'))
const texts = (feed: Visit) => [...feed.element.querySelectorAll('.post-text')].map(({ textContent }) => textContent)
/**
 * Runs of white space shrink to one blank, so that patterns don't depend on the markup.
 */
const firstPost = (feed: Visit) => feed.find('.post').textContent!.replace(/\s+/g, ' ')
async function act(feed: Visit, caption: string) {
  await feed.tapOn('.post-handler')
  await feed.tap(caption)
}
async function write(page: Visit, text: string, button: string) {
  await page.typeInto('#content', text)
  await page.tap(button)
}
/**
 * The row with MOREDATA leads the reply, and each post has its id as text, so that texts() tells
 * which posts show.
 */
const posts = (MOREDATA: string, ...ids: number[]) => answered({ MOREDATA }, ...ids.map((id) => ({ TSQ_ID: id, TSQ_ZT: id })))

test('likes and comments are read by position, whatever the ids are', () => {
  // JSON.parse would put the keys that look like integers first and give 丙, 乙, 甲; the order of the
  // text has to stay.
  expect(likesOf('{"A":"甲","20":"乙","3":"丙"}').map(({ name }) => name)).toEqual(['甲', '乙', '丙'])
  // JSON.parse can't do this: the objects stand in no array, the key "7" occurs twice and the
  // second text holds a raw line break. Braces and escaped quotes inside a text must not end an
  // entry, and an empty key means that nobody is addressed.
  expect(commentsOf(' {"XH":1,"7":"甲","7":"甲","NR":"a \\"{b}\\",\\n"},{"XH":"2","9":"乙","":"","NR":"x\ny \\"z\\""}')).toEqual([
    { XH: '1', from: { id: '7', name: '甲' }, to: { id: '7', name: '甲' }, text: 'a "{b}",\n' },
    { XH: '2', from: { id: '9', name: '乙' }, to: { id: '', name: '' }, text: 'x\ny "z"' },
  ])
})

test('older posts come below; a pull-down and a range begin anew', async () => {
  // Used up in the order of the requests: opening, pull-up, pull-down, chosen range, and a last
  // pull-up that is refused.
  const replies = [posts('Y', 9, 8), posts('N', 7), posts('Y', 40, 39), posts('N', 5), refused('没有更多数据！')]
  answer('SYS_GETTSQLIST', () => replies.shift())
  const feed = await open()
  await feed.pullUp()
  expect(texts(feed).join()).toBe('9,8,7')
  await feed.pullDown()
  expect(texts(feed).join()).toBe('40,39')

  feed.window.call('OpenPOPOVER')
  await settle()
  // PL is ticked before SC, yet the request says "SC,PL", so the order of the taps doesn't count.
  for (const box of ['#checkPL', '#checkSC', '#btnCXQD']) await feed.tapOn(box)
  await feed.pullUp()
  expect([texts(feed), toasts()]).toEqual([['5'], ['没有更多数据！']])
  // Each line holds direction, range, start id and count. A new beginning asks for 20 from 0,
  // while a pull-up asks for 10 below the last post shown, which is 8 after the posts 9 and 8.
  expect(sentTo('SYS_GETTSQLIST').map((sent) => Object.values(sent).join(' '))).toEqual([
    'TOP ALL 0 20',
    'BOTTOM ALL 8 10',
    'TOP ALL 0 20',
    'TOP SC,PL 0 20',
    'BOTTOM SC,PL 5 10',
  ])
})

test('a pull-down shows what colleagues have written below a post, and drops what was deleted', async () => {
  logIn('BOSS', server)
  const feed = await open()
  // Asks as the feed does; the first row holds no post and is dropped.
  const [first, second] = (await ask('SYS_GETTSQLIST', { GETLX: 'TOP', RANGE: 'ALL', STARTID: 0, GETCOUNT: 20 }))!.slice(1)
  await ask('SYS_TSQPL', { TSQID: first.TSQ_ID, TOID: '', CONTENT: '路过看看' })
  await ask('SYS_DOEXECDATA', {
    TYPE: 'EDIT',
    TABLENAME: 'TSQ',
    FIELDVALUE: '{"TSQ_SCBZ":"Y"}',
    WHERE: JSON.stringify({ TSQ_ID: second.TSQ_ID }),
  })
  // Both changes were made past the page, so only this pull-down can bring them in.
  await feed.pullDown()
  expect(firstPost(feed)).toMatch(/:路过看看$/)
  expect(texts(feed)).not.toContain(second.TSQ_ZT)
})

test('photos that a lost line withheld come with a pull-down, and by themselves when the line is back', async () => {
  const feed = await open()
  // Counts the photo frames in posts that hold no image.
  const missing = () => feed.element.querySelectorAll('.post .photo-picture:not(:has(img))').length
  async function lose() {
    // Two rounds with a pause between them, so that an image put in place of the first failed one
    // fails as well.
    for (let copies = 0; copies < 2; copies++) {
      feed.element.querySelectorAll('.post .photo img').forEach((picture) => picture.dispatchEvent(new Event('error')))
      await settle()
    }
    return missing()
  }
  // Photos are lost anew before each way of recovery, and the loss is checked first, since
  // otherwise the recovery would prove nothing.
  for (const helps of [() => feed.pullDown(), () => dispatchEvent(new Event('online'))]) {
    expect(await lose()).toBeGreaterThan(0)
    await helps()
    await settle()
    expect(missing()).toBe(0)
  }
})

test('a refused pull-down leaves the posts that are shown', async () => {
  // The spare refusal covers a second request, should the pull-down make one; the single message
  // below shows that the user is told once.
  const replies = [posts('N', 9, 8), refused('忙'), refused('忙')]
  answer('SYS_GETTSQLIST', () => replies.shift())
  const feed = await open()
  await feed.pullDown()
  expect([texts(feed).join(), toasts()]).toEqual(['9,8', ['忙']])
})

test('a pull-down keeps no chosen range from coming', async () => {
  // Held back until arrive() is called, so that the pull-down happens while the chosen range is
  // still on its way.
  const slow = late(posts('N', 5))
  answer('SYS_GETTSQLIST', ({ RANGE }) => (RANGE === 'SC' ? slow : posts('N', 9, 8)))
  const feed = await open()
  feed.window.call('OpenPOPOVER')
  await settle()
  for (const box of ['#checkSC', '#btnCXQD']) await feed.tapOn(box)
  await feed.pullDown()
  await slow.arrive()
  // Post 5 belongs to the chosen range; 9 and 8 would mean that the pull-down had won with the old
  // one.
  expect(texts(feed)).toEqual(['5'])
})

test('a post is liked, collected and commented on in place, and shows the same after a new load', async () => {
  logIn('STORE', server)
  const feed = await open()
  await act(feed, '点赞')
  await act(feed, '收藏')
  // Only pinning is refused, so the like and the collecting before it must stay.
  answer('SYS_TSQZD', refused('不行'))
  await act(feed, '置顶')
  expect(toasts()).toEqual(['操作失败:不行'])
  await feed.tapOn('.post-comment')
  const comment = await top()
  // Tapping a comment answers its writer, not the writer of the post.
  expect(comment.find('#content').getAttribute('placeholder')).toBe('回复 张伟 :')
  await write(comment, '  ', '发送')
  expect(toasts()).toEqual(['评论内容不允许为空!'])
  await write(comment, ' <b>好</b> ', '发送')
  const shown = firstPost(feed)
  // The outer blanks are gone, and the tags appear in textContent, which shows that they were
  // rendered as text and not as markup.
  expect(shown).toMatch(/何敏, 刘洋.*刘洋 回复 张伟:<b>好<\/b>$/)

  const again = await open()
  expect(firstPost(again)).toBe(shown)
  await again.tapOn('.post-handler')
  // The captions for liking and collecting are reversed by now, while pinning, which was refused,
  // is still on offer.
  expect(again.find('#handlerPopover').textContent).toBe('取消点赞评论取消收藏置顶')
  // The last comment is the user's own, so tapping it offers deletion instead of a reply.
  await again.tapOn('.post-comment:last-child')
  await choose('删除评论')
  expect(firstPost(again)).not.toContain('<b>')
  // A new load shows that the comment is gone from the server too, not just from the page.
  expect(firstPost(await open())).not.toContain('<b>')
})

test('a pinned post on top doubles no posts', async () => {
  // The pinned post 3 stands before newer ones. A request for posts above 3, the first id shown,
  // would bring 8 to 4 a second time.
  const ids = [3, 8, 7, 6, 5, 4, 2, 1]
  answer('SYS_GETTSQLIST', ({ GETLX, STARTID }) => {
    const found = ids.filter((id) => (GETLX === 'TOP' ? id > STARTID : id < STARTID))
    return found.length ? posts('N', ...found) : refused('没有更多数据！')
  })
  const feed = await open()
  await feed.pullDown()
  await feed.pullUp()
  expect(texts(feed)).toEqual(ids.map(String))
})

test('a new post shows at once, though the server was busy for a moment, and its author deletes it', async () => {
  const frame = await visit('html/sys/tongshiquanmain')
  const feed = childOf(frame)
  const asked = sentTo('SYS_GETTSQLIST').length
  // Refuses a single request, picked by its number; undefined leaves the other ones to the
  // server's own reply.
  answer('SYS_GETTSQLIST', () => (sentTo('SYS_GETTSQLIST').length === asked + 1 ? refused('忙') : undefined))
  await frame.tap('发布')
  const editor = await top()
  // All three texts go into the same editor, so a refused one must leave it open and usable.
  for (const [text, told] of [
    ['', '请填写内容或者添加图片！'],
    ['长'.repeat(1001), '内容超长!'],
    ['签单了', '发布成功！'],
  ]) {
    await write(editor, text, '发布')
    expect(toasts()).toEqual([told])
  }
  expect(texts(feed)[0]).toBe('签单了')
  await act(feed, '删除')
  await choose('确定')
  expect([...texts(feed), ...texts(await open())]).not.toContain('签单了')
})

test('a muted user gets no editor from the frame, and the server takes nothing from them', async () => {
  // Set in the server's table before the visit, as if an administrator had muted the user.
  server.find('USERS', 'USRID', 'SALES')!.USERS_TSQJYBZ = 'Y'
  const frame = await visit('html/sys/tongshiquanmain')
  await frame.tap('发布')
  // The frame is still on top, so no editor was opened.
  expect([(await top()).window, toasts()]).toEqual([frame.window, ['当前用户已被禁言']])
  // Asked past the pages, the server has to refuse by itself; undefined is what a refusal yields.
  expect([await send('ADDTSQ', { CONTENT: '话' }, []), await ask('SYS_TSQPL', { TSQID: '1', CONTENT: '话' })]).toEqual([
    undefined,
    undefined,
  ])
})

/**
 * Two requests that are allowed for the right user; the cases below change the user, the column,
 * the table or the condition. A comment needs both parts of its key, since the post's number alone
 * would hit all comments below it.
 */
const post = { TYPE: 'EDIT', TABLENAME: 'TSQ', FIELDVALUE: '{"TSQ_SCBZ":"Y"}', WHERE: '{"TSQ_ID":"1"}' }
const comment = { TYPE: 'DEL', TABLENAME: 'TSQPL', FIELDVALUE: '', WHERE: '{"TSQPL_TSQID":1,"TSQPL_XH":1}' }
test.each([
  ['an administrator deletes a post', 'MANAGER', post, true],
  ['a colleague does not', 'SALES', post, false],
  ['a writer deletes their comment', 'MANAGER', comment, true],
  ['even an administrator deletes no other comment', 'BOSS', comment, false],
  ['no other column is written', 'BOSS', { ...post, FIELDVALUE: '{"TSQ_SCBZ":"Y","TSQ_ZT":""}' }, false],
  ['no other table is written', 'BOSS', { ...post, TABLENAME: 'USERS' }, false],
  ['no rows are hit in bulk', 'MANAGER', { ...comment, WHERE: '{"TSQPL_TSQID":1}' }, false],
])('%s', async (_, user, members, done) => {
  logIn(user, server)
  // A refusal gives undefined, which the double negation turns into false.
  expect(!!(await ask('SYS_DOEXECDATA', members))).toBe(done)
})
