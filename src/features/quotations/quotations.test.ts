/*
 * Checks the lists and views of both kinds of quotation, and the two viewers of a quoted order.
 * Each test starts with a fresh login as MANAGER. Replies set with `answer` stand in for the
 * server's and must be set before the visit, because pages load as they open; `sentTo` then gives
 * the requests that were made.
 */
import { beforeEach, expect, test } from 'vitest'
import { answer, answered, childOf, logIn, refused, sentTo, top, visit } from '@/testing/client'
import { daysFromToday } from '@/logic/values'

let server: ReturnType<typeof logIn>
// `void` keeps the hook from returning the server, as vitest takes a function returned here for a
// cleanup.
beforeEach(() => void (server = logIn('MANAGER')))

// Requests are compared as JSON text, so the order of members counts: the number comes first, and
// `more` stands between `RQE` and `GMYX`. The number to open is read from the list's own text, the
// first match of KS or XS with digits.
test.each([
  ['CC_KSBJ', 'ksbjlist', { ID: '' }, {}, (ID: string) => ({ ID })],
  ['CC_XXBJ', 'xxbjlist', { SOID: '' }, { HTH: '', KSBJDH: '' }, (SOID: string) => ({ SOID, HTBH: '' })],
])('%s lists what waits of the last 30 days, and opens it by its number alone', async (name, frame, number, more, viewed) => {
  const list = childOf(await visit(`html/CC/${name}/${frame}`))
  const conditions = { ...number, SWLX: 'W', KHXX: '', ZT: '', RQS: daysFromToday(-30), RQE: '', ...more, GMYX: '' }
  expect(sentTo(`${name}_RUN`)[0].CON).toBe(JSON.stringify([{ PAGEINDEX: '1', PAGESIZE: '10', ...conditions }]))
  await list.tapOn('.card')
  expect(sentTo(`${name}_VIEW`)[0].CON).toBe(JSON.stringify([viewed(/[KX]S\d+/.exec(list.text)![0])]))
  expect((await top()).text).toContain('未审核')
})

// The first visit gives only the workflow's id and instance, the second only a contract number,
// which is written to the stored order beforehand.
test('a quotation is found by its task or its contract', async () => {
  const { KSBJ_ID, KSBJ_OFID: WFID, KSBJ_OFINST: WFINST } = server.table('KSBJ').find(({ KSBJ_KJDWID }) => KSBJ_KJDWID === '01')!
  expect((await visit('html/CC/CC_KSBJ/ksbjview', { WFID, WFINST })).text).toContain(KSBJ_ID)
  server.find('SO', 'SO_SOID', 'XS260001')!.SO_HTBH = 'HT-7'
  expect((await visit('html/CC/CC_XXBJ/xxbjview', { HTBH: 'HT-7' })).text).toContain('XS260001')
})

// One reply serves both kinds, with lines as an array for one and as JSON text for the other.
// Phase code 4 reads "工期4" in one and "工期明装" in the other. Both 0 and the text "null" count as no
// instance.
test.each([
  ['CC_KSBJ', 'ksbjview', '工期4'],
  ['CC_XXBJ', 'xxbjview', '工期明装'],
])('%s names its own phases, and shows no bar without an instance', async (name, page, phase) => {
  answer(`${name}_VIEW`, answered({ KSBJ_OFINST: 0, SO_WFINST: 'null', KSBJMX: [{ KSBJMX_GQ: '4' }], SOMX: '[{"SOMX_GQ":"4"}]' }))
  const view = await visit(`html/CC/${name}/${page}`, { sID: 'A' })
  await view.tap('报价明细')
  expect(view.text).toContain(phase)
  expect(view.text).toContain('作废')
  expect(view.window.workflow.value).toBeUndefined()
})

const line = (WL_MC: string, U_SOMX_WLZL: string, SOMX_XQSL: string) => ({ WL_MC, U_SOMX_WLZL, SOMX_XQSL, SOMX_JG: '12', SOMX_JE: '60' })
/**
 * Prices are withheld and amounts granted. The quantities 1, 5 and -1 and the kinds 1, 2 and 2 let
 * each filter leave a different pair of lines.
 */
const order = {
  SO_ZJE: '777',
  SO_YDKJE: '333',
  JG_V: 'N',
  JE_V: 'Y',
  SOMX: [line('锅炉', '1', '1'), line('管', '2', '5'), line('阀', '2', '-1')],
}

// 管 shows quantity 0 but stays listed, because the filter goes by its own 5; 阀 with -1 appears
// only after the first tap. The second tap keeps kind 2, which drops 锅炉.
test("the viewer hides what the parameters name, and filters by kind and by a line's own quantity", async () => {
  answer('DLG_XSBJD_RUN', answered(order))
  answer('PUB_ROLECSBYID', answered({ OQ00000064: 'SOMX_JGBJG,SO_ZJE', OQ00000841: 'Y' }))
  const viewer = await visit('html/pub/XSBJD', { SOID: 'A' })
  const names = () => [...viewer.element.querySelectorAll('h2')].map(({ textContent }) => textContent).join(' ')
  expect([viewer.text.includes('777'), viewer.text.includes('333')]).toEqual([false, true])
  await viewer.tap('报价明细')
  expect(viewer.text).toMatch(/锅炉.*含税价格0含税金额60.*管.*需求数量0.*含税金额0/)
  expect(names()).toBe('锅炉 管')
  await viewer.tap('点击显示数量为0的明细')
  await viewer.tap('辅材')
  expect(names()).toBe('管 阀')
})

// With the parameters refused, the order must not even be asked for.
test('the viewer loads nothing while it is unknown what to hide', async () => {
  answer('PUB_ROLECSBYID', refused('忙'))
  await visit('html/pub/XSBJD', { SOID: 'A' })
  expect(sentTo('DLG_XSBJD_RUN')).toEqual([])
})

// `JG_V` "N" takes out the price and the price limit, while `JE_V` "Y" leaves the amount of 60.
test('the line viewer leaves out the prices that the reply does not grant', async () => {
  answer('DLG_XSBJD_RUN', answered(order))
  const { text } = await visit('html/pub/XSBJDMX', { SOID: 'A', KHID: 'K' })
  expect(text).toContain('含税金额60')
  expect(text).not.toMatch(/含税价格|销售限价/)
})
