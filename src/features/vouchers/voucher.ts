/** What the pages of other payments and other receipts share. */
import { coded, grouped } from '@/logic/formats'
import type { Fact, Form, PickerCall } from '@/kit'
import { ofCompany } from '../receipts/receipt'

export const partyKinds: Record<string, string> = { K: '客户', G: '供应商', R: '人员', Q: '其他' }

export const paymentType: PickerCall = ['html/pub/selSFLX', { LB: 'QTFK', TITLE: '选择付款类型' }]
export const paymentMethod = (form: Form): PickerCall => ['html/pub/selCGFKLX', ofCompany(form)]

export const voucherWorkflow = (id: string) => ({
  id,
  parameter: 'OQ00000012',
  columns: ['QTSFK_WFID', 'QTSFK_WFINST'] as [string, string],
  attachments: true,
})

/** The first facts of both views; `type` is the caption of the voucher's type. */
export const voucherFacts = (type: string): Fact[] => [
  ['单号', 'QTSFK_ID'],
  ['公司', 'KJDW_JC'],
  ['结算对象类型', coded('QTSFK_JSDXLX', partyKinds)],
  ['结算对象名称', 'QTSFK_JSDXMC'],
  ['工装项目', 'QTSFK_GZXM'],
  [type, 'SFLX_MC'],
  ['实付金额', grouped('QTSFK_BBJE'), 'money'],
  ['手续费', grouped('QTSFK_FYBBJE')],
  ['业务日期', 'YWRQ'],
]
/** `method` is the column of the settlement method's name. */
export const settlementFacts = (method: string): Fact[] => [
  ['结算方式', method],
  ['票据号', 'QTSFK_PJBH'],
  ['银行账号', 'XM_MC'],
  ['业务员', 'QTSFK_TXY'],
  ['业务部门', 'BM_MC'],
]
