/** How purchase documents show their values. */
import { captioned, coded, flag, rate, yuan } from '@/logic/formats'
import type { Fact } from '@/kit'

export const materialCode = (column: string) => captioned('物料编码', column)
export const materialNames: Fact[] = [
  ['物料名称', 'WL_MC', 'wide'],
  ['物料规格', 'WL_GG', 'wide'],
]

/** Where a project stands with its money, and how its goods are sent. */
export const projectMoney: Fact[] = [
  ['项目实际回款', yuan('PO_XMYDKJE')],
  ['项目实际付款', yuan('PO_XMYFKJE')],
  ['项目垫资金额', yuan('XMDZJE')],
  ['设备预算成本', yuan('PO_XMZSBCB')],
]
export const projectDelivery: Fact[] = [
  ['发送方式', coded('U_PO_ZFBZ', { Y: '直发工地', N: '配送' })],
  ['直发工地未收货', coded('PO_XMZFWSH', { Y: '是', N: '否' })],
]
export const projectOrderLine: Fact[] = [
  ...materialNames,
  ['含税金额', yuan('POMX_YBHSJE'), 'wide'],
  ['需求数量', 'POMX_XQSL', 'strong'],
  ['计量单位', 'POMX_JLDW'],
  ['含税单价', yuan('POMX_YBHSJG')],
  ['税率', rate('POMX_ZZSL')],
]

/** The terms that both kinds of contract have, by the prefix of their columns. */
export const contractTerms = (prefix: string): Fact[] => [
  ['付款方式', 'CGFKLX_FKLXMC'],
  ['合同性质', `${prefix}_HTXZ`],
  ['合同类型', `${prefix}_HTLX`],
  ['是否用印', flag(`${prefix}_YYBZ`)],
  ['用印类型', `${prefix}_YYLX`],
]
export const contractTexts = (prefix: string): Fact[] => [
  ['合同主要条款', `${prefix}_WYTK`, 'wide'],
  ['其他事项', `${prefix}_QTSX`, 'wide'],
]
export const paymentStage = captioned('付款计划', 'SFKJD_JDMC')

export const paymentHead = (amount: Fact[1]): Fact[] => [
  ['公司', 'KJDW_JC'],
  ['供应商', 'FYDJ_KSMC'],
  ['申请日期', 'ZFRQ'],
  ['本次付款', amount, 'money'],
  ['结算方式', 'CGFKLX_FKLXMC'],
  ['银行账号', 'FKYHZH'],
  ['收款银行', 'FYDJ_KHYH'],
  ['收款账号', 'FYDJ_YHZH'],
  ['备注', 'FYDJ_BZ', 'wide'],
]
