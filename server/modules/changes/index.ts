/** Changes to saved sales orders, in the standard edition and in the one made against detailed quotations. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day, now } from '../../dates'
import { contains, declare, documents, documentsOf, from, until, type Documents, type Kind } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { byScope, mustHaveModule } from '../../rights'
import { money, parametersFor, sentRows, sum, text } from '../../values'
import { defineProcess, end, stepName, taskOf } from '../../workflow'
import { expand } from '../materials'
import { signaturesOf } from '../signatures'
import { headColumns } from './head'
import { adjustment, applyLine, emptyLine, newMaterial, savedLine, shownLine } from './lines'
import { seedChanges, seedSettings } from './rows'

/**
 * Orders supply the documents a change starts from and writes back to; signatures supply the
 * `DZQM` part of the view.
 */
export const needs = ['orders', 'signatures']

const roles = ['XSGW', 'XSJL', 'ZJL']
/** A construction change starts a change of its order too. */
const standardPages = ['html/SO/SO_SOBG/', 'html/CC/CC_SGGCBG/']
const quotationPages = ['html/CC/CC_SOBG/']
const changeParameters = 'ZWTU037 ZWTU032 ZWTU013 OQ00000141 ZWTU049 OQ00000649 OQ00000698'

export default function orderChanges(app: Application) {
  addMenu(app, '销售管理', {
    name: '订单变更',
    url: 'html/SO/SO_SOBG/sobglist',
    icon: 'order-change.svg',
    roles: [...roles, 'GCXS'],
    rank: 35,
  })
  addMenu(app, '销售管理', { name: '报价变更', url: 'html/CC/CC_SOBG/sobglist', icon: 'order-change.svg', roles, folder: clientEditions })
  const orders = documentsOf(app, 'SO')

  defineProcess(app, {
    id: 'ZWT_SOBG',
    name: '订单变更审批',
    view: 'SO/SO_SOBG/sobgview',
    steps: [
      { id: '0010', name: '填写变更' },
      { id: '0020', name: '经理审批', roles: ['XSJL', 'ZJL'] },
    ],
    // Approval and rejection both end here, and both move the stored step to `end`. Approval alone
    // carries the lines into the order, and then only if the order can still be found.
    ended(instance, approved) {
      const change = changes.byInstance(instance)
      if (!change) return
      change.U_SOBG_WPID = end
      if (approved && orders.byKey(change.U_SOBG_SOID)) for (const line of changes.linesOf(change)) applyLine(app, change.U_SOBG_SOID, line)
    },
  })

  // The step shown comes from the workflow task and hides the stored `U_SOBG_WPID`. `BGJE` is
  // worked out from the lines on each reading: one line going from 1000 to 1200 and another from
  // 500 to 400 give 200 - 100 = 100.
  function shown(change: Row): Row {
    const task = taskOf(app, change.U_SOBG_WFINST)
    return {
      ...change,
      U_SOBG_WPID: task.step,
      OFSTATE: task.approved ? '已通过' : stepName(app, task),
      BGJE: money(sum(changes.linesOf(change), adjustment)),
    }
  }

  const kind: Kind = {
    title: '订单变更',
    table: 'SOBG',
    key: 'U_SOBG_ID',
    id: 'SOBGID',
    prefix: 'BG',
    menu: [...standardPages, ...quotationPages],
    company: 'U_SOBG_KJDWID',
    approval: {
      process: 'ZWT_SOBG',
      columns: ['U_SOBG_WFID', 'U_SOBG_WFINST'],
      summary: ({ U_SOBG_KHMC, U_SOBG_KHDZ }) => `${U_SOBG_KHMC} ${U_SOBG_KHDZ}`,
    },
    filters: {
      SWLX: byScope(app, 'U_SOBG_WFINST'),
      KHID: contains('U_SOBG_KHID'),
      KHXX: contains('U_SOBG_KHMC', 'U_SOBG_KHDZ', 'U_SOBG_KHDH'),
      SOID: contains('U_SOBG_SOID'),
      SOBGID: contains('U_SOBG_ID'),
      CJRQS: from('U_SOBG_CJRQ'),
      CJRQE: until('U_SOBG_CJRQ'),
    },
    lines: {
      SOBGMX: { table: 'SOBGMX', parent: 'U_SOBGMX_ID', save: (line) => savedLine(app, line), show: (line) => shownLine(app, line) },
    },
    show: shown,
    view: (row, { user }) => ({
      ...shown(row),
      ...parametersFor(app, user, changeParameters),
      DZQM: signaturesOf(app, 'SOBG', row.U_SOBG_ID),
    }),
  }
  // This declaration spans both editions, so the workflow can find a change by its instance
  // whichever edition wrote it. It has no `save` of its own; saving goes through the two editions
  // below, which spread the same `kind` and so share its table, key and process.
  const changes = declare(app, 'SO_SOBG', kind, 'VIEW DEL')

  /** Each edition lists and saves only its own changes, since a save would lose the other's columns. */
  const edition = (EDITION: 'SO' | 'CC', menu: string[]) =>
    documents(app, {
      ...kind,
      menu,
      only: (row) => row.EDITION === EDITION,
      // The order's columns are read afresh at each save, so a draft follows an order that was
      // edited meanwhile. The `!` relies on `saveIn` having found the order first. Edition, first
      // step and creation date are set on the first save alone; an edit must not reset them.
      save: (head, _members, _caller, stored) => ({
        ...headColumns(app, orders.byKey(head.SOID)!),
        ...(!stored && { EDITION, U_SOBG_WPID: '0010', U_SOBG_CJRQ: day() }),
        BGRQ: now(),
        U_SOBG_BZ: text(head.BZ),
      }),
    })
  const [standard, quotation] = [edition('SO', standardPages), edition('CC', quotationPages)]

  // Builds the save operation of one edition. The checks that concern the whole change stand here,
  // before anything is written; those on a single line are in `savedLine`, which runs as the lines
  // are saved.
  const saveIn = (own: Documents) => (members: Row, caller: Caller) => {
    mustHaveModule(app, caller.user, own.kind.menu)
    // The order number is taken from the order that was found, not from what was sent, and the
    // caller must be one to whom that order is offered.
    const { SO_SOID: SOID, SO_ZT } = orders.findOffered({ SOID: members.BDO?.SOID }, caller)
    if (SO_ZT === 'V') refuse('订单已作废，不能变更！')
    const lines = sentRows(members.SOBGMX)
    // New materials all carry `-1`, so they are left out of the duplicate check: 1, 2, -1, -1
    // passes, while 1, 1 leaves a set of one for two numbers and is refused. `savedLine` checks a
    // line on its own against the order. With 10 ordered and 6 shipped, two cuts of 4 to the same
    // line would each pass, though together they leave 2.
    const changed = lines.map(({ SOXH }) => text(SOXH)).filter((SOXH) => SOXH !== newMaterial)
    if (new Set(changed).size < changed.length) refuse('同一订单明细不能重复变更！')
    // `savedLine` needs `SOID` on the line to look up the order line. It is not among the columns
    // that are stored.
    return own.save({ ...members, SOBGMX: lines.map((line) => ({ ...line, SOID })) }, caller)
  }

  // Serves both editions, hence the check against the pages of both. Nothing is stored: the rows
  // are suggestions for new lines of the change.
  function pricedMaterials({ SOID, WLIDLIST, ISQYTC }: Row, caller: Caller) {
    mustHaveModule(app, caller.user, kind.menu)
    orders.findOffered({ SOID }, caller)
    // A material that comes as part of a package is priced from its share of the package: an
    // amount of 100 for a quantity of 3 gives 33.3333. Otherwise its own `PRICE` counts. The cost
    // and price limits come from an empty order line, the same source `savedLine` uses for a new
    // material, so the form and the saved line start from the same figures.
    const rows = expand(app, WLIDLIST, ISQYTC === 'Y').map(({ material, package: part }) => {
      const line = emptyLine(app, material.WL_WLID)
      return {
        SOBGMX_WLID: material.WL_WLID,
        WL_MC: material.WL_MC,
        WL_GG: material.WL_GG,
        SOBGMX_BGDJ: (part ? part.amount / part.quantity : material.PRICE).toFixed(4),
        SOBGMX_YSCB: line.SOMX_YSCB,
        SOBGMX_XSXJ: line.U_SOMX_XSXJ,
        SOBGMX_BGSPJSJG: line.U_SOMX_SPJSJG,
        SOBGMX_BGGCCLFL: line.SOMX_GCCLFL,
        BGGCCLFLMC: line.GCCLFLMC,
        SOBGMX_XSJLNBJSJ: line.SOMX_XSJLNBJSJ,
        SOBGMX_XSZJNBJSJ: line.SOMX_XSZJNBJSJ,
        SOBGMX_JGBJG: line.SOMX_JGBJG,
        SOBGMX_BGNWJSJG: line.U_SOMX_NWJSJG,
        SOBGMX_DLJSJG: line.SOMX_DLJSJG,
        U_CGMB_TCWLID: part?.id ?? '',
        U_CGMBMX_SL: String(part?.quantity ?? ''),
      }
    })
    return [rows]
  }

  app.define({
    SO_SOBG_RUN: standard.list(),
    SO_SOBG_SAVE: saveIn(standard),
    SO_SOBG_WLIDCHANGE: pricedMaterials,
    CC_SOBGKUVF_RUN: quotation.list(),
    CC_SOBGKUVF_SAVE: saveIn(quotation),
    CC_SOBGKUVF_GETWLXX: pricedMaterials,
  })
  seedSettings(app)
  // Seeding comes last because the demo changes are created through `changes`, with the process
  // and lines declared above.
  seedChanges(app, changes)
}
