/*
 * Searches salespeople within the opener's `RYSX` and `WHERE`, one or several at a time.
 */
import { definePicker } from '@/kit'
import { commaList } from '@/logic/values'

/** Salespeople with an attribute `RYSX`, and their departments. */
export default definePicker(({ extra }) => ({
  title: '选择销售人员',
  type: 'XSYXX',
  many: extra('MULTI', 'N') !== 'N',
  operation: 'DLG_XSYXX_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE USERXX RYSX WHERE',
  members: { RYSX: extra('RYSX'), WHERE: extra('WHERE') },
  query: [{ name: 'USERXX', label: '人员信息' }],
  key: 'XSYXX_XSYID',
  text: 'XSYXX_XSYMC',
  facts: [['编码', 'XSYXX_XSYID']],
  // Departments are listed per chosen person, so ids and names are both drawn from the same rows.
  answer: (chosen) => ({ LX: extra('LX'), BMID: commaList(chosen, 'XSYXX_BMID'), BMMC: commaList(chosen, 'BMMC') }),
}))
