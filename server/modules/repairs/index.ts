/** Customers' requests for repairs, in the engineering edition and in the client's. Both work on the same requests. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, documents, equals, from, oneOf, until, userNamed, type Kind } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { companyName, departmentName, ownCompany, userName } from '../../names'
import { byScope } from '../../rights'
import { columns, mustBeFilled, parametersFor, required } from '../../values'
import { defineProcess, dropProcess, taskOf } from '../../workflow'
import { typeName } from '../taskOrders/order'
import { keptOrSent, mustKeepEarlierDays, resent, type FilesAfter } from './files'
import { seed } from './rows'

/**
 * Requests show data of their maintenance orders, which are rows of the task orders' table.
 */
export const needs = ['taskOrders']

/**
 * Both the view and the defaults of a new request send these, so a form knows its switches in
 * either case.
 */
const switches = 'OQ00000319 OQ00000320 OQ00000323'
const captions = { KJDWID: '公司', RQ: '报修日期', KHMC: '客户名称', KHDZ: '客户地址', LXFS: '联系方式', WTMS: '问题描述', BXRID: '报修人' }

/**
 * One `kind` describes the requests for both editions. `requests` is built from it for viewing,
 * handling and seeding, while `edition` derives narrower variants with a save of their own.
 */
export default function repairs(app: Application) {
  const roles = ['XSGW', 'XSJL', 'AZDZ', 'KF', 'ZJL']
  addMenu(app, '工程服务', { name: '工程报修', url: 'html/DC/DC_GCBX/gcbxlist', icon: 'repair.svg', roles, rank: 60 })
  addMenu(app, '工程服务', {
    name: '售后报修',
    url: 'html/CC/CC_UYGCBX/gcbxlist',
    icon: 'repair.svg',
    roles: ['KF', 'ZJL'],
    folder: clientEditions,
  })
  // A key with `@` and a post holds the value for that post. `handle` reads OQ00000323, and the
  // save reads OQ00000320 to decide whether photos of earlier days may go.
  app.setParameters({ OQ00000319: 'Y', OQ00000320: 'N', OQ00000323: 'Y', 'OQ00000323@XSGW': 'N' })
  defineProcess(app, {
    id: 'DC_GCBX',
    name: '工程报修',
    view: 'DC/DC_GCBX/gcbxview',
    steps: [
      { id: '0010', name: '登记报修' },
      { id: '0020', name: '经理受理', roles: ['XSJL', 'ZJL'] },
    ],
  })

  /** The maintenance order that the back office has dispatched for a request. */
  function workOrder({ GCBX_RWDID }: Row): Row {
    // An empty id skips the lookup. That and an id without an order both end in an empty `GCWBD`,
    // with none of the other columns.
    const order = GCBX_RWDID && app.find('U_GCRWD', 'U_GCRWD_ID', GCBX_RWDID)
    if (!order) return { GCWBD: '' }
    return {
      GCWBD: order.U_GCRWD_ID,
      WBDRWLXMC: typeName(app, order.U_GCRWD_RWLX),
      ...columns(
        'WBD',
        'FWNR=U_GCRWD_FWNR FWR=U_GCRWD_DQFWR FWRDH=U_GCRWD_FWRYDH FWRQ=U_GCRWD_FWRQ FWRQE=U_GCRWD_FWRQE SFJE=U_GCRWD_SFJE',
        order,
      ),
    }
  }
  const shown = (row: Row): Row => ({ ...row, ...workOrder(row), BXRMC: userName(app, row.GCBX_BXRID) })
  // Used when a process starts and again after an edit, so the task's text has the same form both
  // times.
  const summary = ({ GCBX_KHMC, GCBX_WTMS }: Row) => `${GCBX_KHMC} ${GCBX_WTMS}`

  const kind: Kind = {
    title: '报修单',
    table: 'GCBX',
    key: 'GCBX_ID',
    id: 'ID',
    prefix: 'WX',
    menu: ['html/DC/DC_GCBX/', 'html/CC/CC_UYGCBX/'],
    company: 'GCBX_KJDWID',
    approval: {
      process: 'DC_GCBX',
      columns: ['GCBX_OFID', 'GCBX_OFINST'],
      summary,
    },
    filters: {
      SWLX: byScope(app, 'GCBX_OFINST'),
      KJDWID: oneOf('GCBX_KJDWID'),
      WTMS: contains('GCBX_WTMS'),
      KHXX: contains('GCBX_KHMC', 'GCBX_KHDZ', 'GCBX_LXFS'),
      RQB: from('GCBX_RQ'),
      RQE: until('GCBX_RQ'),
      BXRMC: userNamed(app, 'GCBX_BXRID'),
      CLZT: oneOf('GCBX_CLZT'),
      SJLY: equals('GCBX_SJLY'),
    },
    show: shown,
    // The switches depend on who is asking, so they are added for each view and not stored with
    // the row.
    view: (row, { user }) => ({
      ...shown(row),
      ...parametersFor(app, user, switches),
      KJDW_JC: companyName(app, row.GCBX_KJDWID),
      KJDW_FXS: app.name('KJDW', 'KJDW_KJDWID', row.GCBX_KJDWID, 'KJDW_FXS'),
      BM_MC: departmentName(app, row.GCBX_BMID),
      DOWNPATH: row.GCBX_IMAGE,
    }),
    defaults: ({ user }) => ({ ...ownCompany(app, user), ...parametersFor(app, user, switches) }),
  }
  // Its menu covers the pages of both editions, which is why they can share the view and the
  // handling.
  const requests = documents(app, kind)

  // All checks come before the assignment, so a refused call leaves the request as it was.
  function handle(members: Row, caller: Caller) {
    const request = requests.find(members, caller)
    // A call without `BDO` gets an empty object here, and is then refused for its missing date
    // instead of failing on the destructuring.
    const { CLRQ, CLZT, CLYJ = '' } = members.BDO ?? {}
    if (app.parameter('OQ00000323', caller.user) !== 'Y') refuse('没有处理的权限，不允许操作')
    required(CLRQ, '处理日期')
    // Only N and Y can be set by hand. Setting N again also lifts the client edition's bar on
    // changes.
    if (!['N', 'Y'].includes(CLZT)) refuse('处理状态不允许为空！')
    Object.assign(request, { GCBX_CLRQ: CLRQ, GCBX_CLZT: CLZT, GCBX_CLYJ: CLYJ, GCBX_CLR: caller.user.USRNAME })
  }

  /** `bars` tells why a request may not be changed or deleted: its handling state decides that, not its task. */
  function edition(name: string, upload: string, filesAfter: FilesAfter, bars: (row: Row, action: '修改' | '删除') => string | false) {
    // Overrides the menu with the edition's own pages and adds the save; the rest is shared.
    const own: Kind = {
      ...kind,
      menu: `/${name}/`,
      // `stored` is undefined for a new request, so the bar on changes applies only to existing
      // ones.
      save(head, { IMG }, caller, stored) {
        mustBeFilled(head, captions)
        if (stored) mustAllow(stored, '修改')
        // A new request has no stored photos, so this check can only stop an edit.
        if (app.parameter('OQ00000320', caller.user) !== 'Y') mustKeepEarlierDays(stored?.GCBX_IMAGE, IMG)
        // The state is set only at creation and is not among the copied columns, so an edit never
        // alters how far the handling has come.
        return {
          ...(!stored && { GCBX_CLZT: 'N' }),
          ...columns('GCBX_', 'KJDWID RQ WTMS KHMC KHDZ LXFS SJLY BXRID BMID KHKJBZ BYBZ', head),
          GCBX_IMAGE: filesAfter(app, stored?.GCBX_IMAGE, IMG, caller),
        }
      },
    }
    function mustAllow(row: Row, action: '修改' | '删除') {
      const reason = bars(row, action)
      if (reason) refuse(reason)
    }
    // The second variant has no `approval`, so edits and deletions through it leave the workflow
    // aside. The actions below must then look after the process themselves.
    const [withTask, withoutTask] = [documents(app, own), documents(app, { ...own, approval: undefined })]

    app.define({
      [`${name}_RUN`]: withTask.list(),
      [`${name}_VIEW`]: requests.view,
      [`${name}_ADD`]: withTask.defaults,
      [`${name}_CL`]: handle,
      // The row is fetched and checked first, because its `GCBX_OFINST` is still needed after the
      // removal to drop the process.
      [`${name}_DEL`](members, caller) {
        const request = withoutTask.find(members, caller)
        mustAllow(request, '删除')
        withoutTask.remove(members, caller)
        dropProcess(app, request.GCBX_OFINST)
      },
      // Anything but an edit goes through the variant with a task, which brings the request into
      // the workflow.
      [upload](members, caller) {
        caller.message = '保存成功！'
        if (members.TYPE !== 'EDIT') return withTask.save(members, caller)
        const saved = withoutTask.save(members, caller)
        const request = withoutTask.byKey(saved.ID)!
        // The edit bypassed the workflow, so a changed customer name or problem would otherwise
        // leave the old text on the task.
        taskOf(app, request.GCBX_OFINST).summary = summary(request)
        return saved
      },
    })
  }
  // Changes are never barred here; only the deletion of a handled request is.
  edition('DC_GCBX', 'SAVEGCBX', resent, ({ GCBX_CLZT }, action) => action === '删除' && GCBX_CLZT === 'Y' && '已处理，不允许删除！')
  // Any state other than N, such as W or S, bars both changing and deleting.
  edition('CC_UYGCBX', 'SAVEUYGCBX', keptOrSent, ({ GCBX_CLZT }, action) => GCBX_CLZT !== 'N' && `处理状态不为未处理，不允许${action}！`)
  // Comes last, because the demo requests are created through `requests` and pass through the
  // process defined above.
  seed(app, requests)
}
