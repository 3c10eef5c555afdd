/** Engineering task orders: the head form with its edition for contracts, and the line form with its client edition. See `order.ts`. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { documents, type Documents, type Kind } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { ownCompany } from '../../names'
import { mustHaveModule } from '../../rights'
import { parametersFor, text } from '../../values'
import { defineProcess } from '../../workflow'
import { defineActions, rectify } from './actions'
import { orderFilters } from './filters'
import { addStandardSteps, contractColumns, headColumns, sourceColumns } from './heads'
import { headView, isClosed, isLineForm, lineView, mustBeOpen, parts, shown } from './order'
import { definePickers } from './pickers'
import { seed } from './rows'

/**
 * Builds four forms over the one table of task orders. All start from the description `any` and
 * replace its menu, approval, tabs and save, and narrow it to their own rows with `only`. `all`
 * has no such limit and serves where the form isn't known yet: when a process ends, and when a
 * request must first be led to its edition of the line form. The actions and pickers are defined
 * beside the forms, and `seed` is handed the finished forms.
 */
export const needs = ['orders', 'catalogue', 'contracts', 'complaints']

/** A view asks for rights under its own process, also when it shows an order of its form's other edition: that is the alias. */
const processes = [
  ['DC_GCD', 'CC_VFGCD', '工程任务单审批', 'DC/DC_GCD/gcdview'],
  ['CC_VFGCD', 'DC_GCD', '合同任务单审批', 'CC/CC_GCDKUVF/gcdview'],
  ['DC_GCD_NEW', 'DC_GCD_QVR', '工程施工单审批', 'DC/DC_GCDNEW/gcdnewview'],
  ['DC_GCD_QVR', 'DC_GCD_NEW', '专版施工单审批', 'CC/CC_GCDNEWQVR/gcdnewview'],
]
/** The folders of the four lists. */
const ownMenus = ['/DC_GCD', '/CC_GCD']

/**
 * Tabs 0 to 2 divide the open orders without overlap. A new order has "N" in both marks and falls
 * under 0; `PGBZ` "Y" moves it to 1, and `JDBZ` "Y" as well moves it to 2. Tab 3 tests the state
 * itself and not `isClosed`, so an order voided with "4" isn't in it.
 */
const headTabs = {
  0: (order: Row) => !isClosed(order) && order.U_GCRWD_PGBZ !== 'Y',
  1: (order: Row) => !isClosed(order) && order.U_GCRWD_PGBZ === 'Y' && order.U_GCRWD_JDBZ !== 'Y',
  2: (order: Row) => !isClosed(order) && order.U_GCRWD_PGBZ === 'Y' && order.U_GCRWD_JDBZ === 'Y',
  3: (order: Row) => order.U_GCRWD_ZT === '3',
}
/**
 * The two tests are opposites, so each order is in exactly one tab.
 */
const lineTabs = { 1: (order: Row) => !isClosed(order), 2: isClosed }

export default function taskOrders(app: Application) {
  const any: Kind = {
    title: '工程任务单',
    table: 'U_GCRWD',
    key: 'U_GCRWD_ID',
    id: 'ID',
    prefix: 'RW',
    menu: [...ownMenus, 'MYWORK'],
    company: 'U_GCRWD_KJDWID',
    approval: { process: 'DC_GCD' },
    lines: parts,
    filters: orderFilters(app),
    show: (order) => shown(app, order),
    // A text is the reason for refusing the deletion; without a receipt of payment the result is
    // undefined.
    inUse: ({ U_GCRWD_ID }) => app.find('XSSK', 'XSSK_SOID', U_GCRWD_ID) && '该任务单已有收款单，不允许删除！',
  }
  const all = documents(app, any)

  for (const [id, alias, name, view] of processes)
    defineProcess(app, {
      id,
      alias,
      name,
      view,
      steps: [
        { id: '0010', name: '开单' },
        { id: '0020', name: '经理派工', roles: ['XSJL'], edits: true },
        { id: '0030', name: '工程部确认', roles: ['AZG'], edits: true },
        { id: '0040', name: '总经理审批', roles: ['ZJL'] },
      ],
      // Shared by the four processes. A rejected order is voided, while approval leaves its state
      // alone. An instance without an order is ignored.
      ended(instance, approved) {
        const order = all.byInstance(instance)
        if (order && !approved) order.U_GCRWD_ZT = '4'
      },
    })

  /** The first letter of the parameter allows adding, the second editing. */
  function saving(form: Row, source = sourceColumns): Kind['save'] {
    return (head, _, { user }, stored) => {
      // With "YN" a user may add but not edit. Only an "N" refuses, so a value with no second
      // letter lets edits through.
      if (app.parameter('OQ00000239', user)[stored ? 1 : 0] === 'N') refuse(stored ? '该用户没有修改权限！' : '当前用户没有新增权限！')
      // `form` is spread last because `headColumns` sets `U_GCRWD_NEW` to "N" on new orders, and
      // the line form has to turn that into "Y". A stored order must still be open, while a new
      // one has nothing to check.
      return { ...headColumns(app, head, user, stored && mustBeOpen(stored), source), ...form }
    }
  }
  const passing = (process: string) => ({ process, summary: ({ U_GCRWD_KHMC, U_GCRWD_KHDZ }: Row) => `${U_GCRWD_KHMC} ${U_GCRWD_KHDZ}` })

  // Both editions of the head form ask one list, so each view has to show the other's orders too.
  const headForm = (process: string, source = sourceColumns) =>
    documents(app, {
      ...any,
      menu: ['/DC_GCD/', '/CC_GCDKUVF/'],
      only: (order) => !isLineForm(order),
      approval: passing(process),
      tabs: { member: 'ZT', inner: 'GCD', codes: headTabs },
      save: saving({}, source),
    })
  const lineForm = (process: string, menu: string) =>
    documents(app, {
      ...any,
      menu,
      // Unlike the head form, each edition of the line form covers only the orders of its own
      // process.
      only: (order) => order.U_GCRWD_WFID === process,
      approval: passing(process),
      tabs: { member: 'ZT', inner: 'GCD', codes: lineTabs },
      save: saving({ U_GCRWD_NEW: 'Y' }),
    })
  const forms = {
    head: headForm('DC_GCD'),
    contract: headForm('CC_VFGCD', contractColumns),
    line: lineForm('DC_GCD_NEW', '/DC_GCDNEW/'),
    clientLine: lineForm('DC_GCD_QVR', '/CC_GCDNEWQVR/'),
  }

  const saveWithSteps = (form: Documents) => (members: Row, caller: Caller) => {
    const saved = form.save(members, caller)
    // An edit must not get here, or the order would have its standard stages twice. The saved
    // order is read back by key because the steps hang on the stored row.
    if (members.TYPE !== 'EDIT') addStandardSteps(app, form.byKey(saved.ID)!)
    return saved
  }
  /** Both editions of the line form share view and delete. */
  const editionOf = (members: Row, caller: Caller) =>
    all.find(members, caller).U_GCRWD_WFID === 'DC_GCD_QVR' ? forms.clientLine : forms.line

  app.define({
    DC_GCD_ADD(_, { user }) {
      mustHaveModule(app, user, ownMenus)
      const AZGSID = app.name('KJDW', 'KJDW_KJDWID', user.KJDW, 'KJDW_AZGSID')
      return { ...ownCompany(app, user), AZGSID, ...parametersFor(app, user, 'OQ00000167 OQ00000239') }
    },
    // The scope "ALL" is the picker's, which serves other modules too.
    DC_GCD_RUN: forms.head.list({ rows: ({ SWLX }, caller) => (SWLX === 'ALL' ? forms.head.offered : forms.head.visible)(caller) }),
    DC_GCD_VIEW({ RWDID, KJDWID, WFINST }, caller) {
      const order = forms.head.find({ ID: RWDID, WFINST }, caller)
      // Numbers may repeat across companies.
      if (text(KJDWID) && KJDWID !== order.U_GCRWD_KJDWID) refuse('工程任务单不存在！')
      return headView(app, order, caller)
    },
    // A request with `ZG` goes to `rectify` alone, so other head columns sent with it are not
    // saved.
    DC_GCD_SAVE: (members, caller) => (members.BDO?.ZG ? rectify(app, members, caller) : forms.head.save(members, caller)),
    DC_GCD_DEL: forms.head.remove,
    CC_GCDKUVF_VIEW: (members, caller) => headView(app, forms.contract.find(members, caller), caller),
    CC_GCDKUVF_SAVE: forms.contract.save,

    DC_GCDNEW_RUN: forms.line.list(),
    DC_GCDNEW_SAVE: saveWithSteps(forms.line),
    CC_GCDNEWQVR_RUN: forms.clientLine.list(),
    CC_GCDNEWQVR_SAVE: saveWithSteps(forms.clientLine),
    // The order is looked up twice: `all` tells the edition, then that edition's own `find`
    // decides whether the caller gets it.
    DC_GCDNEW_VIEW: (members, caller) => lineView(app, editionOf(members, caller).find(members, caller), caller),
    DC_GCDNEW_DEL: (members, caller) => editionOf(members, caller).remove(members, caller),
  })
  defineActions(app)
  definePickers(app)
  // Needs the finished forms, so it can't move above them.
  seed(app, forms)

  const roles = ['XSGW', 'GCXS', 'XSJL', 'AZDZ', 'KF', 'ZJL']
  // Spread into both client entries, which therefore share a folder and name one role, where the
  // ordinary entries name six.
  const edition = { folder: clientEditions, roles: ['ZJL'] }
  addMenu(
    app,
    '工程服务',
    { name: '工程任务单', url: 'html/DC/DC_GCD/gcdlist', icon: 'task-order.svg', roles, rank: 10 },
    { name: '工程施工单', url: 'html/DC/DC_GCDNEW/gcdnewlist', icon: 'site.svg', roles, rank: 10 },
    { name: '合同任务单', url: 'html/CC/CC_GCDKUVF/gcdlist', icon: 'contract.svg', ...edition },
    { name: '施工单(专版)', url: 'html/CC/CC_GCDNEWQVR/gcdnewlist', icon: 'installation.svg', ...edition },
  )
}
