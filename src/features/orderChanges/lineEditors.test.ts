/*
 * Checks the arithmetic and the access rules of both line editors. Every case starts from one base
 * line, handed over as JSON in WLXX beside the page's parameters; extras lays a case's own values
 * over both. The cases then compare the line that is answered, the fields left open, or whether
 * the editor refuses to close.
 */
import { beforeEach, expect, test } from 'vitest'
import { logIn, pickFrom, visit } from '@/testing/client'
import type { Row } from '@/logic/values'

const [standard, quotation] = ['html/SO/SO_SOBG/sobg_editwl', 'html/CC/CC_SOBG/sobg_editwl']
const line = { XH: '1', WLID: 'A', BJSL: '10', BJJE: '1000.00', BGSL: '0', ZZSL: '10', BGDJ: '100', YJJG: '7', BGYJJG: '5', BGSPJSJG: '8' }
const extras = (more: Row = {}, own: Row = {}) => ({
  ...{ ZWTU037: 'Y', ZWTU032: 'N', OQ00000649: 'NNY', SOGQ: '3,1', ...more },
  WLXX: JSON.stringify([{ ...line, GQ: '1', ...own }]),
})

beforeEach(() => void logIn())

// BGJE is the changed quantity times the unrounded price: 1000 × 2990 / 3000 = 996.67, although
// BGDJ shows 0.3333. With -10 nothing is left, so the prices become 0, except BGYJJG, which falls
// back to the 7 of YJJG.
test.each([
  [standard, { BGSL: '-3' }, { BGZJE: '700', BGJE: '-300', BGYJJE: '35', BGSPJSJ: '56' }],
  [standard, { BGDJ: '90' }, { BGZJE: '900', BGJE: '0' }],
  [standard, { BGSL: '2990', BGZJE: '1000' }, { BGDJ: '0.3333', BGJE: '996.67' }],
  [standard, { BGYJJE: '25', BGSPJSJ: '95' }, { BGYJJG: '2.5', BGSPJSJG: '9.5' }],
  [standard, { BGSL: '-10', BGZJE: '50', BGYJJE: '9', BGSPJSJ: '9' }, { BGDJ: '0', BGJE: '0', BGYJJG: '7', BGSPJSJG: '0' }],
  [quotation, { BGSL: '2' }, { ZZSL: '12', BGZJE: '1200', BGJE: '200', BGSPJSJ: '96' }],
  [quotation, { ZZSL: '8.1' }, { BGSL: '-1.9', BGZJE: '810', BGJE: '-190', BGSPJSJ: '64.8' }],
])('in %s typing %j answers %j', async (path, typed, answered) => {
  // OQ00000698 decides which quantity can be typed: ZZSL with '2', BGSL with '1'. The other
  // follows from it, as 8.1 - 10 = -1.9.
  const answer = await pickFrom(path, extras({ OQ00000698: 'ZZSL' in typed ? '2' : '1' }), async (editor) => {
    await editor.fill(typed)
    await editor.tap('确定')
  })
  expect(JSON.parse(answer.editXH)).toMatchObject([answered])
})

test.each([
  [standard, { ZWTU037: '' }, { YFHBZ: 'Y' }, 'BGSL BGAZSL BGYJJG BGYJJE BZ'],
  [standard, { ZWTU049: 'N' }, {}, 'BGSL BGDJ BGZJE BGAZSL BGYJJG BGYJJE BZ'],
  [quotation, { OQ00000649: 'Y' }, { XZWLBZ: 'Y', ZPBZ: 'N' }, 'BGSL GQ BZ'],
  [quotation, { OQ00000698: '2' }, { XZWLBZ: 'N', ZPBZ: '' }, 'ZZSL BGSPJSJG BGSPJSJ ZPBZ BZ'],
])('%s with %j lets a line with %j change %s', async (path, parameters, own, fields) => {
  const { element } = await visit(path, extras(parameters, own))
  // The names are joined in page order, so moving a field changes the expected text too.
  const open = [...element.querySelectorAll('input:not([readonly]), select:not([disabled])')]
  expect(open.map((input) => input.closest<HTMLElement>('[data-field]')!.dataset.field).join(' ')).toBe(fields)
})

// The base line passes with ZWTU032 'N' and with GQ '1', which is among the offered '3,1'. A blank
// ZWTU032 or GQ '2' breaks one condition at a time.
test.each([
  [standard, { ZWTU032: '' }, {}],
  [quotation, {}, { GQ: '2' }],
])('%s stays open for a line without its class or an offered phase', async (path, parameters, own) => {
  const editor = await visit(path, extras(parameters, own))
  await editor.tap('确定')
  expect(editor.window.closed).toBe(false)
})
