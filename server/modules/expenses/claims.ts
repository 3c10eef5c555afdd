/** Expense claims. Both versions share their tables and differ in their process and in what belongs to head and lines. */
import { refuse, type Application, type Row } from '../../app'
import { anyOf, contains, from, until, type Kind } from '../../declare'
import { campaignName, companyName, customerName, departmentName, ownCompany, ownDepartment, supplierName } from '../../names'
import { byScope } from '../../rights'
import { idsOf } from '../../rows'
import { columns, isNumber, money, mustBeFilled, sum, text } from '../../values'
import { stepName, taskOf } from '../../workflow'
import { attachmentsOf } from '../attachments/store'

/**
 * Builds the two kinds of claim that the module declares. `claimKind` holds what they have in
 * common and takes a function for the head columns in which they differ. Saving turns the client's
 * short member names into prefixed columns, and reading adds names from other tables. The total of
 * a claim is not among the saved columns but is summed from its lines whenever the claim is shown.
 */
const linesOf = (app: Application, { FYBXD_FYBXDID }: Row) => app.table('FYBXDMX').filter((line) => line.FYBXDMX_FYBXDID === FYBXD_FYBXDID)
/**
 * The id may come from any of three tables, and the first name found wins: `QTWL`, then suppliers,
 * then customers.
 */
const partyName = (app: Application, id: unknown) =>
  app.name('QTWL', 'QTWL_ID', id, 'QTWL_MC') || supplierName(app, id) || customerName(app, id)

/**
 * Works on a copy, so the looked-up names never reach the stored row. A claim of the second kind
 * saves no type in its head, which is why a type that is not found gives empty texts.
 */
function shown(app: Application, claim: Row): Row {
  const type = app.find('BXDDY', 'BXDDY_BXDID', claim.FYBXD_BXDID)
  return {
    ...claim,
    BXDDY_BXDMC: type?.BXDDY_BXDMC ?? '',
    BXDDY_SFKZWL: type?.BXDDY_SFKZWL ?? '',
    FYBXD_BXJE: money(sum(linesOf(app, claim), 'FYBXDMX_YBFYJE')),
    BM_MC: departmentName(app, claim.FYBXD_SQBM),
    JJCDMC: claim.FYBXD_JJCD === 'J' ? '紧急' : '正常',
    WFSTATE: stepName(app, taskOf(app, claim.FYBXD_WFINST)),
    FJSL: attachmentsOf(app, { WFID: claim.FYBXD_WFID, WFINST: claim.FYBXD_WFINST }).length,
  }
}

/**
 * Extends what the list shows, so a column added to `shown` appears here as well. A claim without
 * an order gets empty customer columns.
 */
function viewed(app: Application, claim: Row): Row {
  const order = app.find('SO', 'SO_SOID', claim.FYBXD_SOID)
  // The column can hold several ids: "02,05" becomes two names joined by a comma.
  const invoices = idsOf(claim.FYBXD_FPFL).map((id) => app.name('FPFL', 'FPFL_FLID', id, 'FPFL_MC'))
  return {
    ...shown(app, claim),
    KJDW_JC: companyName(app, claim.FYBXD_KJDWID),
    SQBMMC: departmentName(app, claim.FYBXD_SQBM),
    CDBMMC: departmentName(app, claim.FYBXD_CDBM),
    CDWLDWMC: partyName(app, claim.FYBXD_CDWLDW),
    U_SO_KHMC: order?.U_SO_KHMC ?? '',
    U_SO_KHDZ: order?.U_SO_KHDZ ?? '',
    FPFLMC: invoices.join(','),
    FPFL_MC: invoices.join(','),
    GZRZ_ZY: app.name('GZRZ', 'GZRZ_RZBH', claim.FYBXD_GZRZ, 'GZRZ_ZY'),
    U_SCHDSQ_HDMC: campaignName(app, claim.FYBXD_YXHD),
  }
}

/**
 * Refuses an unknown expense item first, because the message about a bad amount needs the item's
 * name. An empty amount skips the number check and goes straight to `money`. The two dates are
 * stored without the table's prefix, and `shownLine` reads them under those names.
 */
function savedLine(app: Application, line: Row): Row {
  const item = app.find('FYXM', 'FYXM_FYXMID', line.FYXMID) ?? refuse('费用项目不存在！')
  if (text(line.YBFYJE) && !isNumber(line.YBFYJE)) refuse(`${item.FYXM_FYXMMC}的金额不是有效的数字！`)
  return {
    ...columns('FYBXDMX_', 'XH FYXMID ZFDX ZFDXID ZFDXMC CDBM CDWLDW SOID LXID BZ', line),
    ...columns('', 'FFYRQ LFYRQ', line),
    FYBXDMX_YBFYJE: money(line.YBFYJE),
  }
}

const shownLine = (app: Application, line: Row): Row => ({
  ...line,
  FYXM_FYXMMC: app.name('FYXM', 'FYXM_FYXMID', line.FYBXDMX_FYXMID, 'FYXM_FYXMMC'),
  BXDDY_BMMC: app.name('BXDDY', 'BXDDY_BXDID', line.FYBXDMX_LXID, 'BXDDY_BXDMC'),
  BM_MC: departmentName(app, line.FYBXDMX_CDBM),
  CDWLDWMC: partyName(app, line.FYBXDMX_CDWLDW),
  MXFFYRQ: line.FFYRQ,
  MXLFYRQ: line.LFYRQ,
})

/**
 * `own` runs after the shared members have been checked, and its columns are spread last, so they
 * would win over a shared column of the same name.
 */
function claimKind(app: Application, process: string, menu: string[], own: (head: Row) => Row): Kind {
  return {
    title: '费用报销单',
    table: 'FYBXD',
    key: 'FYBXD_FYBXDID',
    id: 'FYBXDID',
    prefix: 'BX',
    menu,
    company: 'FYBXD_KJDWID',
    // Both kinds read the same table. Without this test each list would also show the claims of
    // the other process.
    only: (claim) => claim.FYBXD_WFID === process,
    approval: { process, summary: (claim) => claim.FYBXD_ZY },
    filters: {
      WFLX: byScope(app, 'FYBXD_WFINST'),
      BXR: contains('FYBXD_BXR', 'FYBXD_BXRRYMC'),
      KSBXSJ: from('SQRQ'),
      JSBXSJ: until('SQRQ'),
      FPLB: anyOf('FYBXD_FPFL'),
    },
    show: (claim) => shown(app, claim),
    view: (claim) => viewed(app, claim),
    lines: {
      BXMX: {
        table: 'FYBXDMX',
        parent: 'FYBXDMX_FYBXDID',
        sent: 'FYBXDMX',
        save: (line) => savedLine(app, line),
        show: (line) => shownLine(app, line),
      },
    },
    defaults: ({ user }) => ({ ...ownCompany(app, user), ...ownDepartment(app, user) }),
    // The member FPLB is stored as FYBXD_FPFL, the column that the filter of the same name
    // searches. SQRQ keeps its bare name because the date filters look for it there.
    save(head) {
      mustBeFilled(head, { KJDWID: '公司', SQBM: '申请部门', SQRQ: '申请日期' })
      return { ...columns('FYBXD_', 'KJDWID SQBM CDBM ZY FPFL=FPLB', head), SQRQ: text(head.SQRQ), ...own(head) }
    },
  }
}

/** The head has the claim type and the period; every line carries the payee. */
export const firstKind = (app: Application) =>
  claimKind(app, 'FY_BXD', ['html/ER/ER_FYBXWH/', 'html/oa/feiyongbaoxiaoadd'], (head) => {
    // An unknown type is refused here too: its company comes back without a match, and `claimKind`
    // has already made sure that KJDWID is filled.
    if (app.name('BXDDY', 'BXDDY_BXDID', head.BXDID, 'BXDDY_KJDWID') !== head.KJDWID) refuse('报销类型不属于所选公司！')
    return { ...columns('FYBXD_', 'BXR BXDID SOID CDWLDW', head), ...columns('', 'FFYRQ LFYRQ', head) }
  })

/** The head has the payee; every line has its own claim type and period. */
export const secondKind = (app: Application) =>
  claimKind(app, 'ER_FYBXD', ['html/ER/ER_FYBXWHNEW/'], (head) => {
    // The payee is required here in the head, since the lines of this kind are not expected to
    // name one.
    mustBeFilled(head, { ZFDXMC: '结算对象名称' })
    return columns('FYBXD_', 'BXRRYMC BXRRYID ZFDX ZFDXMC ZFDXID JJCD TGFP GZRZ SKR SKRYH SKRZH YXHD', head)
  })
