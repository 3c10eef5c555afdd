/** Purchase requests, `DLXQCG`. Both editions keep the same records. */
import { refuse, type Application, type Row } from '../../app'
import { day, dayOf, daysSince } from '../../dates'
import { asShown, contains, declare, equals, from, oneOf, until, type Filter } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { companyName, companyOfDepartment, departmentName, ownCompany, ownDepartment, userName } from '../../names'
import { byScope } from '../../rights'
import { columns, money, mustBeFilled, number, parametersFor, sum, text } from '../../values'
import { defineProcess, stepName, taskOf } from '../../workflow'
import { quantity } from '../deliveries'
import { knownMaterial } from '../materials'
import { defineSources, menu, requestable, soldLine, stock } from './sources'

/**
 * Checks one line as the editor sends it and turns it into stored columns. `stored` is the request
 * as it was before, and is absent for a new one. The seeds pass their lines through here too, so
 * they must meet the same rules.
 */
export function lineColumns(app: Application, line: Row, stored?: Row): Row {
  // The standard editor sends no names, and a line that was typed in the other one has no material to ask.
  const before = app.table('DLXQCGMX').find((old) => old.DLXQCGMX_ID === stored?.DLXQCG_ID && old.DLXQCGMX_XH === line.XH)
  // With a material, its own record gives the names and whatever was sent is ignored. Without one,
  // the sent name counts, then the one stored under the same line number. A name sent empty isn't
  // replaced by the stored one, and is refused below.
  const { WL_MC, WL_GG } = line.WLID
    ? knownMaterial(app, line.WLID)
    : { WL_MC: line.WLMC ?? before?.DLXQCGMX_WLMC, WL_GG: line.WLGG ?? before?.DLXQCGMX_WLGG }
  if (!WL_MC) refuse('物料名称不允许为空！')
  // Written as "not above zero" so that a quantity that is not a number is refused along with zero
  // and negative ones.
  if (!(number(line.XQSL) > 0)) refuse(`${WL_MC}的需求数量必须大于0！`)
  if (number(line.JG) < 0) refuse(`${WL_MC}的单价不允许小于0！`)
  // Only a line that names a sales order is checked. `soldLine` compares line numbers strictly as
  // text, so `SOXH` has to arrive as text.
  if (line.SOID && !soldLine(app, line.SOID, line.SOXH)) refuse(`销售订单 ${line.SOID} 中没有${WL_MC}！`)
  // The unit price keeps four decimals, so 12.5 is stored as "12.5000". The amount is taken as
  // sent.
  const figures = { SL: quantity(line.XQSL), DJ: number(line.JG).toFixed(4), JE: money(line.JE), WLMC: WL_MC, WLGG: text(WL_GG) }
  const names = 'XH WLID WLMC WLGG SL DJ JE TC TCWLID SOID SOXH XSLX KJDWID_ZD=KJDWIDZD KHID_ZD=KHIDZD SOID_ZD=SOIDZD'
  // Later spreads win: the checked figures replace the raw ones from the line, and the empty
  // `SOID` only serves a line that has none. `KHID_ZD=KHIDZD` stores the sent `KHIDZD` as
  // `DLXQCGMX_KHID_ZD`.
  return columns('DLXQCGMX_', names, { SOID: '', ...line, ...figures })
}

function shownLine(app: Application, line: Row): Row {
  const { DLXQCGMX_ID: id, DLXQCGMX_WLID: material, DLXQCGMX_SOID: SOID } = line
  // Undefined for a line without a sales order, and `KSQSL` is then empty. Otherwise this request
  // is left out of the count: if 10 were sold and only this request asks for 4, it shows 10 and
  // not 6, so the writer can still raise the quantity.
  const sold = soldLine(app, SOID, line.DLXQCGMX_SOXH)
  const { U_SO_KHMC = '', U_SO_KHDZ = '' } = app.find('SO', 'SO_SOID', SOID) ?? {}
  const bought = app.table('POMX').filter(({ POMX_SQID, POMX_WLID }) => POMX_SQID === id && POMX_WLID === material)
  return {
    ...line,
    ...columns('DLXQCGMX_', 'KCSL KYKCSL KMSL', stock(app, material, app.name('DLXQCG', 'DLXQCG_ID', id, 'DLXQCG_KJDWID'))),
    DLXQCGMX_CGSL: quantity(sum(bought, 'POMX_XQSL')),
    WL_MC: line.DLXQCGMX_WLMC,
    WL_GG: line.DLXQCGMX_WLGG,
    KSQSL: sold ? quantity(requestable(app, sold, id)) : '',
    KHMC_ZD: U_SO_KHMC,
    U_SO_KHDZ,
  }
}

function shownRequest(app: Application, request: Row): Row {
  // The head stores no customer, so the sales order named by a line leads to it, and one order
  // stands for the whole request.
  const SOID = app.name('DLXQCGMX', 'DLXQCGMX_ID', request.DLXQCG_ID, 'DLXQCGMX_SOID')
  const { U_SO_KHMC = '', U_SO_KHDZ = '' } = app.find('SO', 'SO_SOID', SOID) ?? {}
  // `DQTS` is a count of days only when there is a due date; otherwise the empty value is passed
  // on.
  const due = dayOf(request.DLXQCG_TDDQR)
  return {
    ...request,
    KJDW_JC: companyName(app, request.DLXQCG_KJDWID),
    BM_MC: departmentName(app, request.DLXQCG_SQBMID),
    OFP_NAME: stepName(app, taskOf(app, request.DLXQCG_WFINST)),
    LY: request.DLXQCG_LY === 'X' ? '销售订单' : '直接维护',
    DQTS: due && String(daysSince(day(), due)),
    U_SO_KHMC,
    U_SO_KHDZ,
  }
}

export function defineRequests(app: Application) {
  const entry = { icon: 'purchase-request.svg', roles: ['CKGLY', 'XSJL', 'GCXS', 'ZJL'] }
  addMenu(
    app,
    '库存采购',
    { ...entry, name: '采购申请', url: 'html/PO/PO_PLCGSQ/plcgsqlist', rank: 45 },
    { ...entry, name: '采购申请(专版)', url: 'html/CC/CC_CGSQDROK/cgsqlist', roles: ['CKGLY', 'ZJL'], folder: clientEditions },
  )
  defineProcess(app, {
    id: 'CG_CGSQ',
    name: '采购申请审批',
    view: 'PO/PO_PLCGSQ/plcgsqview',
    steps: [
      { id: '0010', name: '填写申请' },
      { id: '0020', name: '总经理审批', roles: ['ZJL'] },
    ],
    // Approval stamps the approver and the date. Rejection sets `REJECTED`, which makes
    // `requestable` give the quantities back to the sales order. The last passed step is read in
    // both cases, so a process must have passed at least one step before it ends.
    ended(instance, approved) {
      const approval = { DLXQCG_PZR: userName(app, taskOf(app, instance).passed.at(-1)!.user), DLXQCG_PZRQ: day() }
      Object.assign(app.find('DLXQCG', 'DLXQCG_WFINST', instance) ?? {}, approved ? approval : { REJECTED: true })
    },
  })

  // Customer name and address aren't columns of the request, so this filter has to search the row
  // as `shownRequest` builds it.
  const byCustomer: Filter = asShown((row) => shownRequest(app, row), contains('U_SO_KHMC', 'U_SO_KHDZ'))
  const requests = declare(app, 'PO_PLCGSQ', {
    title: '采购申请',
    table: 'DLXQCG',
    key: 'DLXQCG_ID',
    id: 'ID',
    prefix: 'SQ',
    menu,
    company: 'DLXQCG_KJDWID',
    approval: { process: 'CG_CGSQ', summary: (row) => `${departmentName(app, row.DLXQCG_SQBMID)} ${text(row.DLXQCG_BZ)}`.trim() },
    filters: {
      SWLX: byScope(app, 'DLXQCG_WFINST'),
      // "ALL" switches the filter off; any other value must equal the step where the request's
      // task stands.
      SQZT: (row, step) => step === 'ALL' || taskOf(app, row.DLXQCG_WFINST).step === step,
      KJDWID: equals('DLXQCG_KJDWID'),
      BMID: oneOf('DLXQCG_SQBMID'),
      SQRQS: from('DLXQCG_SQRQ'),
      SQRQE: until('DLXQCG_SQRQ'),
      SQDH: contains('DLXQCG_ID'),
      KHXX: byCustomer,
      BBXMXX: contains('DLXQCG_BBXMBM', 'DLXQCG_BBXMMC', 'DLXQCG_BBXMDZ'),
    },
    lines: {
      DLXQCGMX: {
        table: 'DLXQCGMX',
        parent: 'DLXQCGMX_ID',
        save: (line, _, stored) => lineColumns(app, line, stored),
        show: (line) => shownLine(app, line),
      },
    },
    show: (row, { user }) => ({ ...shownRequest(app, row), ...parametersFor(app, user, 'OQ00000118') }),
    defaults: ({ user }) => ({
      ...ownCompany(app, user),
      ...ownDepartment(app, user),
      ...parametersFor(app, user, 'OQ00000118'),
    }),
    // Only the listed columns are taken from the head. Approver and approval date aren't among
    // them, so a save can't set them; `ended` does.
    save(head) {
      mustBeFilled(head, { KJDWID: '公司' })
      if (companyOfDepartment(app, head.SQBMID) !== head.KJDWID) refuse('申请部门不属于所选公司！')
      return columns('DLXQCG_', 'KJDWID SQBMID XQRQ LY BBXMBM BBXMMC BBXMDZ SQR SQRQ TDDQR BZ', head)
    },
  })
  // A second call name for the same function, so a save under either name goes through the same
  // checks.
  app.define({ CC_CGSQPRUL_SAVE: requests.save })
  defineSources(app)
  return requests
}
