/*
 * Checks the figures on the order list's cards, and that a switch read by the list reaches the
 * editor opened from it.
 */
import { expect, test } from 'vitest'
import { answer, answered, logIn, top, visit } from '@/testing/client'

// 574 of 1000 is 57%, with 426 open. A total of zero counts as fully paid instead of dividing by
// it. 905.1 of 1000 rounds to 91%, and the 签 after 904.9 makes sure that no stray decimals follow.
test.each([
  [{ SO_ZJE: '1000', SO_YDKJE: '574', JGBZJG: '0' }, ['回款比例57%', '应收金额426', '签单折扣0%']],
  [{ SO_ZJE: '0', SO_YDKJE: '0', JGBZJG: '10' }, ['回款比例100%']],
  [{ SO_ZJE: '905.1', SO_YDKJE: '0.2', JGBZJG: '1000' }, ['应收金额904.9签', '签单折扣91%']],
])('%o shows %j', async (row, texts) => {
  logIn('BOSS')
  answer('SO_SO_RUN', answered({ SO_SOID: 'XS1', ...row }))
  const { text } = await visit('html/CC/CC_SO_FAUD/solist_sub')
  for (const expected of texts) expect(text).toContain(expected)
})

test("the editor of a new order obeys the list's switches", async () => {
  logIn('BOSS')
  answer('PUB_ROLECSBYID', answered({ ZWTU053: 'Y' }))
  await (await visit('html/CC/CC_SO_FAUD/solist')).tap('新增')
  expect((await top()).find('[data-field=KHDZ]').classList.contains('locked')).toBe(false)
})
