/*
 * Defines the editor of one changed order line, whose amounts follow each other while the user
 * types. A new quantity renews every derived amount, a new price renews the two amounts, and a
 * typed total works back to the price. The handlers share nothing but the form's values and take
 * the resulting quantity from quantityAfter each time, so none depends on an earlier run.
 */
import { changeLineEditor, quotedFields, settlementAmount, settlementFields } from '@/features/orderChanges/lineEditor'
import { defineLineEditor, type Form } from '@/kit'
import { tableChoice } from '@/logic/choices'
import { amountOf, priceOf } from '@/logic/lines'
import { quantityAfter } from '@/logic/SO/SO_SOBG/SOBG'
import { numberOf } from '@/logic/values'

/** The adjustment is that of the changed quantity alone, whatever a new price does to the rest. */
function amounts({ values }: Form) {
  // BGZJE covers the whole quantity after the change, BGJE the difference alone: 12 units after a
  // change of 2, at 50 each, give 600 and 100.
  values.BGZJE = amountOf(quantityAfter(values), values.BGDJ)
  values.BGJE = amountOf(values.BGSL, values.BGDJ)
}
function price({ values }: Form) {
  const quantity = quantityAfter(values)
  values.BGDJ = priceOf(values.BGZJE, quantity)
  // Uses the quotient itself instead of BGDJ, so whatever priceOf does to the price stays out of
  // the adjustment. A quantity of 0 yields 0 here and is never divided by.
  values.BGJE = amountOf(values.BGSL, quantity && numberOf(values.BGZJE) / quantity)
}
const deposit = ({ values }: Form) => (values.BGYJJE = amountOf(quantityAfter(values), values.BGYJJG))
/**
 * With no quantity left there is nothing to divide by, so the price falls back to YJJG.
 */
const depositPrice = ({ values }: Form) =>
  (values.BGYJJG = quantityAfter(values) ? priceOf(values.BGYJJE, quantityAfter(values)) : values.YJJG)
const allAmounts = (form: Form) => [amounts, deposit, settlementAmount].forEach((recompute) => recompute(form))
const shipped = ({ values }: Form) => values.YFHBZ === 'Y'

/**
 * Goes into both members and numbers below, so a figure added here reaches both.
 */
const numbers = 'BGSL BGDJ BGZJE BGJE BGAZSL BGYJJG BGYJJE BGSPJSJG BGSPJSJ'

export default defineLineEditor(({ extra }) => ({
  ...changeLineEditor,
  members: `WLID ${numbers} BGGCCLFL BGGCCLFLMC BZ XH`,
  numbers,
  // Only an exact 'N' lifts this check; any other value, also a missing one, keeps it.
  checks: () => (extra('ZWTU032') === 'N' ? [] : [['BGGCCLFL', '变更工程材料分类不允许为空！']]),
  fields: [
    { name: 'WLMC', label: '物料名称', kind: 'read' },
    { name: 'WLGG', label: '物料规格', kind: 'read' },
    { name: 'BGSL', label: '变更数量', kind: 'number', signed: true, typed: allAmounts },
    { name: 'BGDJ', label: '变更单价', kind: 'number', locked: shipped, typed: amounts },
    { name: 'BGZJE', label: '变更后金额', kind: 'number', locked: shipped, typed: price },
    { name: 'BGJE', label: '变更金额', kind: 'read' },
    { name: 'BGAZSL', label: '变更安装数量', kind: 'number' },
    { name: 'BGYJJG', label: '变更后保证金单价', kind: 'number', typed: deposit },
    { name: 'BGYJJE', label: '变更后保证金', kind: 'number', typed: depositPrice },
    ...settlementFields({ hidden: extra('ZWTU049') === 'N', locked: extra('ZWTU037') !== 'Y' }),
    {
      name: 'BGGCCLFL',
      label: '变更工程材料分类',
      star: extra('ZWTU032') === 'Y',
      from: ['BGGCCLFL', 'BGGCCLFLMC'],
      pick: tableChoice('选择工程材料分类', 'U_GCCLFL', 'U_GCCLFL_FLXH as ID, U_GCCLFL_FLMC as MSG', '', 'U_GCCLFL_FLXH'),
    },
    { name: 'BZ', label: '备注', untrimmed: true },
    ...quotedFields,
    { name: 'YFHSL', label: '已发货数量', kind: 'read' },
    { name: 'YSCB', label: '最新进价', kind: 'read' },
    { name: 'XSXJ', label: '销售限价', kind: 'read' },
    { name: 'AZSL', label: '安装数量', kind: 'read' },
  ],
}))
