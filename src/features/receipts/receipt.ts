/** What the list, the editor and the view of sales receipts share. */
import { companies, departments } from '@/logic/choices'
import { textOf, type Row } from '@/logic/values'
import type { Form, State } from '@/kit'

export const customerLine = ({ KH_MC, XSSKZB_KHDZ }: Row) => textOf(KH_MC) + (textOf(XSSKZB_KHDZ) && `-${XSSKZB_KHDZ}`)

/** "审核" means approved here; as the name of a workflow's step it is still under way. */
export const receiptState = ({ XSSKZB_ZT }: Row): State => (XSSKZB_ZT === 'Y' ? ['审核', 'green'] : XSSKZB_ZT === 'N' ? '未审核' : '作废')

export const receiptCompany = companies('ZZU001')
/** Where the parameter `OQ00000135` has a value, it says which departments may take money. */
export const receiptDepartment = (company: string, OQ00000135: unknown, extras?: Row) =>
  departments({ ...extras, KJDWID: company || 'ZWTU026', BMCS: textOf(OQ00000135) ? 'OQ00000135' : 'HJU006' })

/** The extras of pickers that start with the form's company. */
export const ofCompany = (form: Form) => ({ KJDWID: form.text('KJDWID'), KJDWMC: form.shown('KJDWID') })
export const bankAccount = (form: Form): [string, Row] => ['html/pub/selXM', { ...ofCompany(form), LB: '7', TITLE: '选择银行账号' }]
