/** What the lists and the views of visits, work logs and outings do alike. */
import { daysFromToday } from '@/logic/values'
import { useDocument, useList, usePage, type Field } from '@/kit'

/** The conditions of a list, which starts with the last thirty days. */
export const customer: Field = { name: 'KHXX', label: '客户信息' }
export const period = (): Field[] => [
  { name: 'BFRQS', label: '拜访日期(起)', kind: 'date', value: daysFromToday(-30) },
  { name: 'BFRQE', label: '拜访日期(止)', kind: 'date' },
]

export const useVisitList = (ownCondition: Field) =>
  useList({ operation: 'BS_KHBF_RUN', shape: 'con', key: 'KHBF_ID', query: [customer, ownCondition, ...period()] })

/** The record and its menu "操作". Nobody's rights are asked for here: the server decides. */
export function useVisitView(options: Parameters<typeof useDocument>[0], editor: string, removal: string) {
  const page = usePage()
  const record = useDocument(options)
  const menu = record.menu(() => [
    { caption: '编辑', run: async () => (await record.fresh()) && page.open(editor, { TYPE: 'EDIT', KHBFID: record.reply }) },
    { caption: '删除', run: () => record.remove(removal, { record: { BFID: record.id } }) },
  ])
  return { record, menu }
}
