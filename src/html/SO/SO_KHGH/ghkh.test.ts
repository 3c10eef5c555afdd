/*
 * Checks the pool of customers that salespeople can claim: what the list asks for, what it hides,
 * and how a claim ends when a rival was faster. The tests work on the list inside the visited
 * frame and read the customer's adviser back from the server's tables. The last one covers paging
 * after the list has shrunk.
 */
import { expect, test } from 'vitest'
import { childOf, choose, logIn, sentTo, toasts, top, visit } from '@/testing/client'

const openPool = async () => childOf(await visit('html/SO/SO_KHGH/ghkhlist'))

test('the pool masks phones, and hands the view the conditions that count', async () => {
  logIn('SALES')
  const pool = await openPool()
  expect(sentTo('SO_KHGH_RUN')).toMatchObject([{ KHZT: '无效,失败', PPZT: 'ALL', GZZT: '', PAGEINDEX: '1', PAGESIZE: '10' }])
  // A masked number such as 138****5678 must appear, and no eleven digits in a row starting with 1
  // may remain.
  expect(pool.text).toMatch(/\d{3}\*{4}\d{4}/)
  expect(pool.text).not.toMatch(/1\d{10}/)
  await pool.tap('查询')
  // The state is typed but the query is not submitted, so the view must still receive the
  // conditions of the list on screen, not the half-entered ones.
  await pool.type('KHZT', '失败')
  await pool.tap('详情')
  expect((await top()).window.extras).toMatchObject({ KHID: expect.stringMatching(/^KH/), KHZT: '无效,失败', PPZT: 'ALL' })
})

test.each([
  ['', '领取成功！', 'SALES'],
  ['CAILI', '该客户已被蔡丽领取！', 'CAILI'],
])('a claim after that of "%s" is answered %s', async (rival, message, adviser) => {
  // The details are opened just to learn which customer the first card stands for. In the second
  // row CAILI then claims that customer behind the open list, which still offers it.
  const server = logIn('SALES')
  const pool = await openPool()
  await pool.tap('详情')
  const view = (await top()).window
  const { KHID } = view.extras
  view.close()
  // Whom a request names makes no difference.
  if (rival) server.run('SO_LQKH_RUN', { KHID, XXSGWID: 'BOSS' }, { user: server.find('USERS', 'USRID', rival)!, clientId: '', files: [] })

  await pool.tap('领取')
  await choose('确认')
  expect(toasts()).toEqual([message])
  expect(pool.text.includes('已领取')).toBe(!rival)
  // The request named BOSS, yet CAILI is stored: the claimant is taken from the login.
  expect(server.find('KH', 'KH_KHID', KHID)!.KH_TXYID).toBe(adviser)
})

test('pulling up after a claim skips nobody', async () => {
  const server = logIn('SALES')
  const retail = server.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && KH_KJDWID === '01')
  // Fifteen rows make one full page of ten and a rest, and the other retail customers are set to a
  // state outside the pool's conditions.
  const givenUp = retail.slice(0, 15)
  for (const row of retail) row.U_KH_GDZT = givenUp.includes(row) ? '失败' : '有效'
  const pool = await openPool()
  await pool.tap('领取')
  await choose('确认')
  // After the claim 14 customers are left on the server. Asking for rows 11 to 20 of those would
  // start at the former twelfth and lose the eleventh, so the paging has to allow for the claimed
  // one.
  await pool.pullUp()
  await pool.pullUp()
  expect(givenUp.filter(({ KH_MC }) => !pool.text.includes(KH_MC))).toEqual([])
})
