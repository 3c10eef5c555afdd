/*
 * Defines the editor for one line of an order change. The user enters either the change or the
 * final quantity, as OQ00000698 decides; the other is worked out from it, and both ways end in the
 * same calculation of amounts. Phases, locks and hidden fields depend on the extras the editor is
 * opened with.
 */
import { changeLineEditor, quotedFields, settlementAmount, settlementFields } from '@/features/orderChanges/lineEditor'
import { defineLineEditor, type Form } from '@/kit'
import { tableChoice } from '@/logic/choices'
import { amountOf } from '@/logic/lines'
import { phasesIn } from '@/logic/SO/phases'
import { entersFinalQuantity } from '@/logic/SO/SO_SOBG/quotationChange'
import { quantityAfter } from '@/logic/SO/SO_SOBG/SOBG'
import { difference, fixed, switchAt, textOf } from '@/logic/values'

/**
 * The order matters: the change in amount needs the new total. With a quantity of 12 at 5 against
 * a quoted 50, BGZJE is 60 and BGJE 10.00. The settlement follows last.
 */
function amounts(form: Form) {
  const { values } = form
  values.BGZJE = amountOf(quantityAfter(values), values.BGDJ)
  values.BGJE = fixed(difference(values.BGZJE, values.BJJE), 2)
  settlementAmount(form)
}
function changeTyped(form: Form) {
  form.values.ZZSL = String(quantityAfter(form.values))
  amounts(form)
}
/**
 * A final 8 against a quoted 10 gives a change of -2. It must be stored before the amounts are
 * worked out.
 */
function finalTyped(form: Form) {
  form.values.BGSL = String(difference(form.values.ZZSL, form.values.BJSL))
  amounts(form)
}

const numbers = 'BGSL BGDJ ZZSL BGZJE BGJE BGSPJSJG BGSPJSJ'

export default defineLineEditor(({ extra }) => {
  const final = entersFinalQuantity(extra('OQ00000698'))
  const phases = phasesIn(extra('SOGQ'))
  return {
    ...changeLineEditor,
    members: `WLID ${numbers} BGWLLXID BGWLLXMC BZ GQ ZPBZ XH`,
    numbers,
    // A phase that isn't on offer is blanked, so the check asks for one instead of saving an
    // unknown code. giftBefore keeps the gift flag as it was on opening.
    derive: ({ WLMC, WLGG, GQ, ZPBZ }) => ({
      WLXX: `${textOf(WLMC)}_${textOf(WLGG)}`,
      GQ: phases.some(([code]) => code === GQ) ? GQ : '',
      giftBefore: ZPBZ,
    }),
    checks: () => [['GQ', '工期不允许为空！']],
    fields: [
      { name: 'WLXX', label: '物料信息', kind: 'read' },
      { name: 'BGSL', label: '变更数量', kind: 'number', signed: true, hidden: final, typed: changeTyped },
      { name: 'ZZSL', label: '最终数量', kind: 'number', hidden: !final, typed: finalTyped },
      { name: 'BGDJ', label: '变更单价', kind: 'read' },
      { name: 'BGZJE', label: '变更后金额', kind: 'read' },
      { name: 'BGJE', label: '变更金额', kind: 'read' },
      ...settlementFields({ hidden: !switchAt(extra('OQ00000649'), 3), locked: extra('ZWTU037') !== 'Y' }),
      {
        name: 'BGWLLXID',
        label: '物料类型',
        from: ['BGWLLXID', 'BGWLLXMC'],
        pick: tableChoice('选择物料类型', 'BJWLLX', 'BJWLLX_ID as ID, BJWLLX_MC as MSG', '', 'BJWLLX_ID'),
      },
      { name: 'GQ', label: '工期', kind: 'select', blank: '', options: phases, locked: ({ values }) => values.XZWLBZ !== 'Y' },
      {
        name: 'ZPBZ',
        label: '赠品',
        kind: 'select',
        blank: '',
        options: Object.entries({ N: '否', Y: '是' }),
        // Looks at the value from opening, not the current one; otherwise the first choice would
        // lock the field at once.
        locked: ({ values }) => !!values.giftBefore,
      },
      { name: 'BZ', label: '备注', untrimmed: true },
      ...quotedFields,
      { name: 'JGBJG', label: '全国统一售价', kind: 'read' },
      { name: 'XSXJ', label: '限制价格', kind: 'read' },
      { name: 'YFHSL', label: '已发货数量', kind: 'read' },
    ],
  }
})
