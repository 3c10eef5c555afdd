/** What the pages of cost requests and their payments share. */
import { ask, con } from '@/logic/ask'
import { company, ownCompany } from '@/logic/choices'
import { coded } from '@/logic/formats'
import type { Fact, Field, Form } from '@/kit'

export const payeeKinds = { R: '人员', G: '供应商', K: '客户', Q: '其他' }
export const payeeKind = (column: string): Fact => ['结算对象类型', coded(column, payeeKinds)]

/** The company, and the select `name` of its payment types. `others` belong to the company too. */
export function companyAndPaymentType(name: string, form: () => Form, others = ''): [Field, Field] {
  const types = () => ask('DC_GCFYSQFKLX_RUN', con({ KJDWID: form().text('KJDWID') }))
  return [
    {
      name: 'KJDWID',
      label: '公司',
      pick: company,
      value: ownCompany(),
      picked: (_, { lookUp }) => void lookUp(name),
      empties: `${name} ${others}`.trim(),
    },
    { name, label: '付款类型', blank: '', lookUp: [types, 'SFLX_SFLX', 'SFLX_MC'] },
  ]
}

/** The sale that a request belongs to, and how it is paid. */
export const sale: Fact[] = [
  ['销售部门', 'BM_MC'],
  ['销售顾问', 'SO_TXY'],
  ['客户名称', 'KH_MC'],
  ['客户地址', 'KH_DZ'],
  ['工装项目名称', 'GCXM_XMJC'],
  ['终端客户名称', 'ZDKHMC'],
  ['终端客户地址', 'ZDKHDZ'],
  ['结算方式', 'CGFKLX_FKLXMC'],
  ['银行账号', 'XM_MC'],
]
