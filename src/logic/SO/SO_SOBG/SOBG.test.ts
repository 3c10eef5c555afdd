/*
 * Checks with tables how both editions price a new material, which line fault is reported first,
 * and when a change's net amount asks or refuses. Plain rows go straight into the rule functions,
 * so no server is involved. Materials are compared with `toMatchObject`: a field missing from the
 * table is not checked.
 */
import { expect, test } from 'vitest'
import { lineFault, quotationMaterial, thresholdCheck } from './quotationChange'
import { standardMaterial } from './SOBG'

const single = { SOBGMX_WLID: 'A', SOBGMX_BGDJ: '10.125', SOBGMX_XSXJ: '9', SOBGMX_BGSPJSJG: '8', U_CGMB_TCWLID: '' }
/**
 * Four packages of 1.5 give 6 units, and 6 × 12.34567 = 74.07402: four decimals in the standard
 * edition, two in the other.
 */
const member = { ...single, SOBGMX_BGDJ: '12.34567', U_CGMB_TCWLID: 'P', U_CGMBMX_SL: '1.5' }

test.each([
  [
    standardMaterial,
    single,
    { BGSL: '2.000', BGDJ: '10.1250', BGZJE: '20.2500', BGJE: '20.2500', BGSPJSJ: '8', TC: 'N', TCWLID: '', SOXH: '-1' },
  ],
  [standardMaterial, member, { BGSL: '6.000', BGDJ: '12.3457', BGZJE: '74.0740', TC: 'Y', TCWLID: 'P' }],
  [quotationMaterial, single, { BGSL: '2.000', ZZSL: '2.000', BGDJ: '9.0000', BGZJE: '18.00', BGJE: '18.00', TC: 'N', GQ: '3', BGFS: 'X' }],
  [quotationMaterial, member, { BGSL: '6.000', BGDJ: '12.3457', BGZJE: '74.07', TC: 'Y', TCWLID: 'P' }],
])('each edition prices and rounds a new material in its own way: %#', (priced, row, line) => {
  expect(priced(row, { A: '2', P: '4' }, '3')).toMatchObject(line)
})

// Lines are checked in order, so in the fourth row the zero quantity of A is reported before the
// mixed phases.
test.each([
  [[{ GQ: '1' }, { GQ: '2' }], '一期和非一期需要分开变更！'],
  [[{ GQ: '2' }, { GQ: '1', BGFS: 'X' }], '一期和非一期需要分开变更！'],
  [[{ GQ: '1' }, { GQ: '', WLID: 'B' }], '物料[B]工期不允许为空！'],
  [[{ GQ: '1', WLID: 'A', BGFS: 'X', BGSL: '0.000' }, { GQ: '2' }], '物料[A]变更数量不允许为空！'],
  [[{ GQ: '2', BGFS: 'B', BGSL: '0' }, { GQ: '3' }, { GQ: '4' }], undefined],
])('lines %j give %s', (lines, fault) => expect(lineFault(lines)).toBe(fault))

// Both limits are exclusive: 1324.14 − 1024.14 is exactly 300 and passes, while 0.01 more asks.
test.each([
  ['300,800', '1324.14', {}],
  ['300,800', '1324.15', { question: '金额超过300,是否保存' }],
  ['300,800', '1824.14', { question: '金额超过300,是否保存' }],
  ['300,800', '1824.15', { refusal: '差额大于800,不允许保存！' }],
  ['300,800', '0', {}],
  ['300', '9000', { question: '金额超过300,是否保存' }],
  ['300,', '9000', { question: '金额超过300,是否保存' }],
  [',800', '1500', {}],
  ['', '9000', {}],
])('thresholds "%s" and a line of 1024.14 that becomes %s', (thresholds, BGZJE, verdict) => {
  expect(thresholdCheck([{ BJJE: '1024.14', BGZJE }], thresholds)).toEqual(verdict)
})
