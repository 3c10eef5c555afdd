/*
 * Defines the dialog for choosing a sales order, with conditions and facts partly shared with
 * other order pickers. The caller's company goes with each request, and a parameter decides
 * whether order amounts are visible.
 */
import { definePicker } from '@/kit'
import { companies, company } from '@/logic/choices'
import { coded } from '@/logic/formats'
import { orderStates } from '@/logic/SO/orderStates'
import { useParameters } from '@/logic/tavopub'
import { listHolds } from '@/logic/values'
import { orderFacts, orderWithCustomer, stateAndDates } from '@/features/orders/orderPicker'

/** Sales orders. */
export default definePicker(({ extra }) => {
  // Used twice: it is sent as CURKJDWID, and it is handed to the company picker. Without it the
  // general company picker is offered.
  const ownCompany = extra('curKJDWID')
  // The value may arrive after the list is drawn, so amountsShown reads it at each call. Until
  // then, and whenever the list in it holds SO_ZJE, the amount appears as "0".
  const settings = useParameters('OQ00000064')
  /** Until the parameter is known nobody sees an amount. */
  const amountsShown = () => settings.OQ00000064 !== undefined && !listHolds(settings.OQ00000064, 'SO_ZJE')

  return {
    title: '选择销售订单',
    type: 'SelSODD',
    operation: 'NT_GETCXSO',
    order: 'PAGEINDEX PAGESIZE KJDWID SOID LLDID KHID KHXX XMXX XTXX ZDKH SOZT CJRQS CJRQE CURKJDWID',
    members: { CURKJDWID: ownCompany },
    query: [
      { name: 'KHXX', label: '客户信息' },
      { name: 'SOID', label: '销售订单号' },
      ...stateAndDates(extra),
      { name: 'KJDWID', label: '公司', pick: ownCompany ? companies(ownCompany) : company },
      { name: 'XTXX', label: '系统信息', pick: ['html/pub/selxtxx', { sMulti: 'N' }] },
      { name: 'LLDID', label: '意向单号' },
      { name: 'KHID', label: '客户编码' },
      { name: 'XMXX', label: '项目信息' },
      { name: 'ZDKH', label: '终端客户' },
    ],
    key: 'SO_SOID',
    text: 'U_SO_KHMC-U_SO_KHDZ',
    facts: [
      ...orderFacts,
      ['订单金额', ({ SO_ZJE }) => (amountsShown() ? SO_ZJE : '0'), 'strong'],
      ['订单状态', coded('SOZT', orderStates)],
      ['系统信息', 'U_GCXTFL_NAME', 'wide'],
      ['安装地址', 'SO_AZDZ', 'wide'],
    ],
    answer: orderWithCustomer,
  }
})
