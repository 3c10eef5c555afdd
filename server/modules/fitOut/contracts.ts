/** Fit-out contracts: the rows of `SO` of the kind "D", each with its collection plan in `SOSKTJ`. */
import { refuse, type Application, type Row } from '../../app'
import { daysAfter } from '../../dates'
import { contains, declare, from, oneOf, until, type Documents } from '../../declare'
import { userName } from '../../names'
import { rowsFrom } from '../../rows'
import { columns, money, number, sum, text } from '../../values'
import { defineProcess } from '../../workflow'
import { customerOf } from '../customers'
import { endApproval, headColumns, inOrderScope, mustBeOpen, orderKind, orderLines, shown, shownLine, total } from '../orders'
import { balance } from '../wholesale/dealers'
import { bothManagers } from './approval'
import { peopleNames, projectOf } from './projects'

/**
 * Declares fit-out contracts on top of the orders module, whose kind, lines and head columns they
 * reuse, and adds the project, the approval and the collection plan. A save first stores head and
 * lines and then works out the plan from the resulting total, so the plan always follows the
 * contract and is not taken from the client. What stands against deleting a contract also stands
 * against moving it to another project.
 */
const terms = rowsFrom(
  'name share days note',
  `
预付款|0.3|7|合同签订后7日内支付
进度款|0.4|60|主设备到场验收后支付
竣工款|0.25|150|竣工验收合格后支付
质保金|0.05|880|质保期满后无息退还`,
)

/** The company's usual terms for a contract's total. What has been collected pays them off in their order. */
export function collectionPlan(amount: number, { DDRQ, SO_YDKJE }: Row): Row[] {
  // The sum of the instalments before the current one. It serves both the remainder for the last
  // instalment and the share of the money already collected.
  let planned = 0
  return terms.map(({ name, share, days, note }, index) => {
    // Each instalment is rounded before it is added, and the last takes what is left, so the plan
    // adds up to the total whatever the rounding does. The last share is therefore not used in the
    // calculation: 10000 gives 3000, 4000, 2500 and the remaining 500.
    const due = number(money(index < terms.length - 1 ? amount * share : amount - planned))
    // With 5000 collected on a total of 10000, the first instalment is paid in full and the second
    // gets 2000. For the third, 5000 - 7000 is negative and becomes 0.
    const collected = Math.max(0, Math.min(due, number(SO_YDKJE) - planned))
    planned += due
    return {
      SOSKTJ_SKXH: String(index + 1),
      SKTJ_MC: name,
      SOSKTJ_YSJE: money(due),
      SOSKTJ_HKJE: money(collected),
      SOSKTJ_YJSKRQ: daysAfter(DDRQ, days),
      SOSKTJ_BZ: note,
    }
  })
}

/** What a contract takes over from its project. */
export const projectColumns = (app: Application, project: Row): Row => ({
  SO_XMID: project.GCXM_XMID,
  SO_XMMC: project.GCXM_XMMC,
  SO_KJDWID: project.GCXM_KJDWID,
  SO_KHID: project.GCXM_KHID,
  SO_KHDQ: project.GCXM_DQ,
  U_SO_KHMC: customerOf(app, project.GCXM_KHID).KH_MC,
  SO_CBLX: project.GCXM_CBLX,
})

/** Why a contract may not be deleted, or moved to another project. */
function obstacle(app: Application, id: string, action: string) {
  // Gives the reason as text and does not refuse by itself, because `inUse` hands a reason on
  // while `save` refuses with it. Nothing is returned when the contract is free.
  if (app.find('GCJDB', 'GCJDB_SOID', id)) return `该合同已有进度确认表，不允许${action}！`
  if (app.find('XSSK', 'XSSK_SOID', id)) return `该合同已有收款单，不允许${action}！`
}

export function defineContracts(app: Application, projects: Documents) {
  defineProcess(app, {
    id: 'ZWT_DGSO',
    name: '工装合同审批',
    view: 'SO/SO_GZSO/gzsoview',
    steps: bothManagers('填写合同'),
    // The arrow function puts off reading `contracts`, which is declared only further down; using
    // it directly here would fail at start.
    ended: (instance, approved) => endApproval(app, contracts)(instance, approved),
  })

  // The tax rate is not read from the line but derived from the item's kind each time the line is
  // shown.
  function shownLineWithTax(stored: Row) {
    const line = shownLine(app, stored)
    return { ...line, SOMX_JLDW: line.WL_JLDW, SOMX_ZZSL: line.U_WL_WLZL === '3' ? '9' : '13' }
  }

  const contracts: Documents = declare(
    app,
    'SO_GZSO',
    {
      ...orderKind(app),
      title: '工装合同',
      prefix: 'GZ',
      // `SO` also holds orders of other kinds. This keeps them out, and `save` writes the same "D"
      // through `headColumns`, so a new contract is found again.
      only: ({ SO_LX }) => SO_LX === 'D',
      menu: 'html/SO/SO_GZSO/',
      approval: { process: 'ZWT_DGSO', summary: ({ SO_XMMC }) => SO_XMMC },
      guard: mustBeOpen,
      // Replaces the check that `orderKind` brings along, so that one has to be called explicitly
      // once the contract's own reasons are ruled out.
      inUse: (row) => obstacle(app, row.SO_SOID, '删除') ?? orderKind(app).inUse!(row),
      filters: {
        SWLX: inOrderScope(app),
        ZT: oneOf('SO_ZT'),
        CJRQS: from('DDRQ'),
        CJRQE: until('DDRQ'),
        KHID: contains('SO_KHID'),
        KHXX: contains('U_SO_KHMC', 'U_SO_KHDZ', 'U_SO_KHDH'),
        SOID: contains('SO_SOID'),
      },
      lines: {
        SOMX: { ...orderLines(app), show: shownLineWithTax },
        SOSKTJ: { table: 'SOSKTJ', parent: 'SOSKTJ_SOID', show: (term) => ({ ...term, SFKJD_JDMC: term.SKTJ_MC }) },
      },
      // The customer's balance is added for the list only; `view` starts from `shown` and does
      // without it.
      show: (row) => ({ ...shown(app, row), KHYE: balance(app, row.SO_KHID) }),
      view(row) {
        const [head, project] = [shown(app, row), projectOf(app, row.SO_XMID)]
        // Contracts in state "V" count neither for the project's total nor for SO_HTLX. That
        // column is "2" when a remaining contract of the project has a lower id, and "1"
        // otherwise.
        const ofProject = contracts.all().filter(({ SO_XMID, SO_ZT }) => SO_XMID === row.SO_XMID && SO_ZT !== 'V')
        // Relies on the retention being the last of `terms`. A contract without a plan leaves both
        // retention columns undefined.
        const retention = contracts.linesOf(row, 'SOSKTJ').at(-1) ?? {}
        return {
          ...head,
          ...peopleNames(app, project, 'GCXM_', ['SJS']),
          GCXM_XMMC: project.GCXM_XMMC,
          XMJLMC: userName(app, project.GCXM_XMFZR),
          XTXXMC: head.U_GCXTFL_NAME,
          SO_FJS: String(head.FJS),
          SO_XMYSSR: project.GCXM_XMZJ,
          SO_XMZJE: money(sum(ofProject, ({ SO_SOID }) => total(app, SO_SOID))),
          SO_HTLX: ofProject.some(({ SO_SOID }) => SO_SOID < row.SO_SOID) ? '2' : '1',
          SO_TBBZJ: text(project.GCXM_BZJ),
          YJHSRQ: text(project.GCXM_BZJHSRQ),
          U_SO_ZBJ: retention.SOSKTJ_YSJE,
          ZBJYJHKRQ: retention.SOSKTJ_YJSKRQ,
        }
      },
      save(head, _members, caller, stored) {
        // The due dates of the plan are counted from this date, so an invalid one must not get
        // through.
        if (Number.isNaN(Date.parse(head.DDRQ))) refuse('报价日期无效！')
        // Applies only to a stored contract whose project changes; a new one has nothing that
        // could stand in the way.
        const reason = stored && stored.SO_XMID !== head.XMID && obstacle(app, stored.SO_SOID, '更换项目')
        if (reason) refuse(reason)
        // The project's columns come last and win, so company and customer are those of the
        // project even if the client sent others.
        return {
          ...headColumns(head, 'D', stored),
          ...columns('SO_', 'BMID TXYID LXRDH', head),
          ...projectColumns(app, projects.findOffered({ XMID: head.XMID }, caller)),
        }
      },
    },
    'RUN VIEW',
  )

  app.define({
    SO_GCSO_SAVE(members, caller) {
      // The plan can be made only after the save, because `total` needs the stored lines. Every
      // later save works it out again with the new total and the amount collected so far.
      const contract = contracts.byKey(contracts.save(members, caller).SOID)!
      contracts.setLines(contract, { SOSKTJ: collectionPlan(number(total(app, contract.SO_SOID)), contract) })
      return { SOID: contract.SO_SOID }
    },
    SO_GCSO_DEL: contracts.remove,
  })
  return contracts
}
