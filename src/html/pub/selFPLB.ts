/*
 * Loads the invoice kinds as one whole list without conditions and allows several choices.
 */
import { definePicker } from '@/kit'
import { commaList } from '@/logic/values'

/** Kinds of invoices, all at once. */
export default definePicker(() => ({
  title: '选择发票类别',
  type: 'FPLB',
  many: true,
  operation: 'DLG_FPLB_VIEW',
  whole: true,
  key: 'FPFL_FLID',
  text: '发票类别：FPFL_MC',
  facts: [['编码', 'FPFL_FLID']],
  // Names of all chosen rows are joined into one text.
  answer: (chosen) => ({ MSG: commaList(chosen, 'FPFL_MC') }),
}))
