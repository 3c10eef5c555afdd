/*
 * Drives four pickers from opening to answer, each with one tick and a confirmation. A row of the
 * table gives the page, the opener's extras, the operation, the request's member names and the
 * expected choice.
 */
import { expect, test } from 'vitest'
import { logIn, pickFrom, sentTo } from '../../testing/client'

const term = { SOSKTJ_SOID: 'XS260010', SOSKTJ_SKXH: '2', SKTJ_MC: '进度款', SOSKTJ_YSJE: '800.00', SOSKTJ_HKJE: '50.00' }
/**
 * The prefix is used as a pattern, so '[A-Z]+' takes any capitals before the digits.
 */
const id = (prefix: string) => expect.stringMatching(new RegExp(`^${prefix}\\d+$`))

test.each([
  ['SelSOBG', { WHERE: "AND U_SOBG_WPID = 'ZZZZ'" }, 'DLG_SOBG_RUN', 'KHXX SOID WHERE', { type: 'SOBG', ID: id('BG') }],
  ['SelSOTH', {}, 'DLG_SELSOTH_RUN', 'THDID BMID KHXX TDRQS TDRQE SOID', { type: 'SelSOTH', ID: id('[A-Z]+') }],
  ['SelSOSKTJ', { SOID: 'XS260010' }, 'DLG_SELSOSKTJ_RUN', 'SOID SKXH SKLX', { ID: '2', MSG: '进度款', YSJE: '800.00', HKJE: '50.00' }],
  [
    'selRWDandSO',
    { KJDWID: '01', KHID: 'KH10002' },
    'DLG_SELRWDANDSO_RUN',
    'KJDWID_PASS KHID_PASS KJDWID DJLX YWDH KHID KHXX CJRQB CJRQE XTXX RWLX',
    { type: 'selRWDandSO', ID: id('RW') },
  ],
])('%s asks with its members and answers the choice', async (page, extras, operation, members, choice) => {
  // The third case reads its 2, 进度款, 800.00 and 50.00 from this row.
  logIn().table('SOSKTJ').push(term)
  const answer = await pickFrom(`html/pub/${page}`, extras, async (picker) => {
    await picker.tapOn('.tick')
    await picker.tap('确认')
  })
  const [sent] = JSON.parse(sentTo(operation)[0].CON)
  // Comparing the joined keys checks their order too, not just their presence.
  expect(Object.keys(sent).join(' ')).toBe(`PAGEINDEX PAGESIZE ${members}`)
  expect([sent, answer]).toMatchObject([extras, choice])
})
