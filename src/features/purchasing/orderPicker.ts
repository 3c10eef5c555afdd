/** The sales orders that a purchase request is made from. `Multi` "Y" asks for a single one. */
import { askYesOrNo } from '@/platform/dialogs'
import { captioned, rate } from '@/logic/formats'
import { headOfOrders } from '@/logic/PO/PO_PLCGSQ/request'
import { today } from '@/logic/values'
import { definePicker, live } from '@/kit'
import { requestingDepartments } from './fields'

/**
 * `extra` reads what the opener passed: the request editor gives the company's id and name and
 * `Multi` "N", so several orders may be ticked. The company is only shown, and the departments
 * offered are those of that company. The required date starts at today until the user changes it.
 */
export default definePicker(({ extra }) => ({
  title: '按销售订单开',
  type: 'selSO',
  many: extra('Multi') !== 'Y',
  operation: 'PO_PLCGSQSO_RUN',
  shape: 'con',
  size: 10,
  query: live([
    { name: 'KJDWID', label: '公司', kind: 'read', value: { ID: extra('KJDWID'), MSG: extra('KJDWMC') } },
    { name: 'BMID', label: '申请部门', pick: requestingDepartments(extra('KJDWID')) },
    { name: 'SOID', label: '销售订单号' },
    { name: 'HKBLB', label: '回款比例(%)(起)', decimal: true },
    { name: 'HKBLE', label: '回款比例(%)(止)', decimal: true },
    { name: 'KHXX', label: '客户信息' },
    { name: 'DDRQB', label: '订单日期(起)', kind: 'date' },
    { name: 'DDRQE', label: '订单日期(止)', kind: 'date' },
    { name: 'XMXX', label: '项目信息' },
    { name: 'XSGW', label: '销售顾问' },
    { name: 'XQRQB', label: '需求日期(起)', kind: 'date', value: today() },
    { name: 'XQRQE', label: '需求日期(止)', kind: 'date' },
    { name: 'BHYSQ', label: '包含已申请销售订单', kind: 'switch' },
  ]),
  key: 'SO_SOID',
  text: captioned('销售订单号', 'SO_SOID'),
  facts: [
    ['客户编码', 'SO_KHID'],
    ['客户名称', 'KH_MC'],
    ['系统名称', 'U_GCXTFL_NAME'],
    ['销售顾问', 'BM_MC'],
    ['订单金额', 'SO_ZJE', 'strong'],
    ['回款金额', 'HKJE'],
    ['订单日期', 'SO_DDRQ'],
    ['需求日期', 'SO_XQRQ'],
    ['回款比例', rate('HKBL')],
    ['客户地址', 'U_SO_KHDZ'],
    ['项目编码', 'SO_BBXMBM'],
    ['项目名称', 'SO_BBXMMC'],
    ['项目地址', 'SO_BBXMDZ', 'wide'],
  ],
  // The ticked orders are folded into one head, from which the request editor takes order numbers,
  // department, date and project. Without differences the head is given at once; with them the
  // user is asked, and a no gives false instead of a head. The editor finds no `SOID` in that and
  // adds nothing.
  async answer(orders) {
    const { head, differ } = headOfOrders(orders)
    return (!differ || (await askYesOrNo('存在报备项目信息或销售部门不同的销售订单，是否继续? '))) && head
  },
}))
