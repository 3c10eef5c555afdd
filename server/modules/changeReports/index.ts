/** Reports of what has changed during construction; each names its task order, and the order change once that is approved. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { contains, declare, documentsOf, from, until } from '../../declare'
import { addMenu } from '../../menu'
import { byScope } from '../../rights'
import { text } from '../../values'
import { defineProcess, end, stepName, taskOf } from '../../workflow'
import { taskOrders, typeName } from '../taskOrders/order'
import { seed } from './rows'

export const needs = ['taskOrders', 'changes']

export default function changeReports(app: Application) {
  const menu = 'html/CC/CC_SGGCBG/'
  addMenu(app, '工程服务', {
    name: '施工过程变更',
    url: `${menu}sggcbglist`,
    icon: 'order-change.svg',
    roles: ['XSGW', 'GCXS', 'XSJL', 'AZDZ', 'ZJL'],
  })
  // The kind below refers to this process by its id, and the demo rows use the step ids 0010 and
  // 0020, so these have to change together.
  defineProcess(app, {
    id: 'CC_SGGCBG',
    name: '施工过程变更',
    view: 'CC/CC_SGGCBG/sggcbgview',
    steps: [
      { id: '0010', name: '填写变更' },
      { id: '0020', name: '经理审批', roles: ['XSJL', 'ZJL'], edits: true },
    ],
  })

  // Copies the order's columns into the report, for saving and seeding alike. A later change to
  // the order reaches the report only when that is saved again.
  const ofOrder = (order: Row): Row => ({
    SGGCBG_KJDWID: order.U_GCRWD_KJDWID,
    SGGCBG_RWDID: order.U_GCRWD_ID,
    SGGCBG_SOID: order.U_GCRWD_BJLLID,
    U_SO_KHMC: order.U_GCRWD_KHMC,
    U_SO_KHDZ: order.U_GCRWD_KHDZ,
    U_RWLX_NAME: typeName(app, order.U_GCRWD_RWLX),
  })

  const reports = declare(
    app,
    'CC_SGGCBG',
    {
      title: '施工过程变更',
      table: 'SGGCBG',
      key: 'SGGCBG_ID',
      id: 'ID',
      prefix: 'SG',
      menu,
      company: 'SGGCBG_KJDWID',
      approval: {
        process: 'CC_SGGCBG',
        columns: ['SGGCBG_OFID', 'SGGCBG_OFINST'],
        summary: ({ U_SO_KHMC, SGGCBG_BGSM }) => `${U_SO_KHMC} ${SGGCBG_BGSM}`,
      },
      filters: { SWLX: byScope(app, 'SGGCBG_OFINST'), KHXX: contains('U_SO_KHMC', 'U_SO_KHDZ'), CJRQS: from('CJRQ'), CJRQE: until('CJRQ') },
      // The step's name is looked up through the approval instance at each showing, so it follows
      // the workflow without being stored.
      show: (row) => ({ ...row, OFP_NAME: stepName(app, taskOf(app, row.SGGCBG_OFINST)) }),
      save({ RWDID, BGDID, BGSM }, _, caller, stored) {
        const order = taskOrders(app).findOffered({ ID: RWDID }, caller)
        // Without a BGDID, change is an empty string and both checks below are passed over. With
        // one, the change must belong to the same sales order as the task order and its process
        // must have reached the end.
        const change = text(BGDID) && documentsOf(app, 'SOBG').findOffered({ SOBGID: BGDID }, caller)
        if (change && change.U_SOBG_SOID !== order.U_GCRWD_BJLLID) refuse('变更单不属于此销售订单！')
        if (change && change.U_SOBG_WPID !== end) refuse('变更单的流程尚未结束！')
        // An edit keeps the first CJRQ, and a new report gets today's.
        return { ...ofOrder(order), SGGCBG_BGDID: text(BGDID), SGGCBG_BGSM: text(BGSM), CJRQ: stored?.CJRQ ?? day() }
      },
    },
    'RUN VIEW SAVE DEL',
  )
  // This comes last because the demo reports are created through the declared kind, which also
  // starts their approvals.
  seed(app, reports, ofOrder)
}
