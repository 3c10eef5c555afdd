/** The two comparisons of sales departments, which are reports and widgets alike. */
import { captioned } from '@/logic/formats'
import { usePage, useReport } from '@/kit'
import { salesDepartments } from './conditions'

type Figure = [caption: string, member: string]

/**
 * Both reports show the same eight figures in this order except the seventh, `counterpart`, so
 * each can show the other's main amount beside its own. `satisfies` checks every pair without
 * loosening the returned type.
 */
const comparison = (title: string, operation: string, counterpart: Figure) => ({
  title,
  operation,
  figures: [
    ['本期金额', 'BQJE'],
    ['本期占比', 'BQZB'],
    ['同期金额', 'TQJE'],
    ['同期占比', 'TQZB'],
    ['上期金额', 'SQJE'],
    ['上期占比', 'SQZB'],
    counterpart,
    ['本年总金额', 'BNZJE'],
  ] satisfies Figure[],
})
export type Comparison = ReturnType<typeof comparison>

export const signings = comparison('销售部门签约情况', 'SO_XSBMQYQK_RUN', ['本期收款金额', 'BQSKJE'])
export const receipts = comparison('销售部门收款情况', 'SC_XSBMSKQK_RUN', ['本期合同金额', 'BQHTJE'])

export function useComparison({ operation, figures }: Comparison) {
  // Only the figure at place 0, 本期金额, gets 'money'; the rest pass undefined.
  const report = useReport({
    operation,
    shape: 'conList',
    silent: 'always',
    query: [{ name: 'YF', label: '', hidden: true, value: 'BY' }, salesDepartments],
    heading: captioned('销售部门', 'BM_MC'),
    facts: figures.map(([caption, member], place) => [caption, member, place ? undefined : 'money']),
  })
  // 1 and "1" both give 'BY', which is also the starting value of the hidden `YF`; anything else
  // gives 'QY'.
  usePage().expose({ changeYF: (month) => report.list.run({ YF: String(month) === '1' ? 'BY' : 'QY' }) })
  return report
}
