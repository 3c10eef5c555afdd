/** The project `GCXM`, which all other fit-out documents name. */
import { refuse, type Application, type Row } from '../../app'
import { asShown, contains, declare, documentsOf, equals, from, oneOf, until, type Filter } from '../../declare'
import {
  accountName,
  brandName,
  businessTypeName,
  companyName,
  departmentName,
  paymentKindName,
  regionName,
  userName,
  userNames,
} from '../../names'
import { byScope } from '../../rights'
import { idsOf } from '../../rows'
import { columns, isNumber, mustBeFilled, text } from '../../values'
import { defineProcess, taskOf } from '../../workflow'
import { attachmentsOf } from '../attachments'
import { customerOf, shownCustomer } from '../customers'
import { bothManagers, submitter } from './approval'

/**
 * An unknown id gives an empty row instead of undefined, so callers read columns without a check
 * and get undefined for each. Test a column, not the row, to learn whether the project exists.
 */
export const projectOf = (app: Application, id: unknown): Row => app.find('GCXM', 'GCXM_XMID', id) ?? {}

/** A head may leave these members empty, but holds nothing else than numbers in them. */
export function mustBeNumbers(head: Row, captions: Record<string, string>) {
  // The first member that fails ends the check, and its caption opens the message, as in
  // 项目工期必须是数字！
  for (const [member, caption] of Object.entries(captions))
    if (text(head[member]) && !isNumber(head[member])) refuse(`${caption}必须是数字！`)
}

/** The view's own names of some columns. */
const viewNames =
  'XMID XMMC XMJC KHID TXYID XMJLID=XMFZR LXRQ=XMRQ XMGQ XMZJ YJZJXQ=YSJE YJMLL=YGMLL JFFZR FZRDH XMDZ JHKSRQ=JHKGSJ JHJSRQ=JHWGSJ XMNR=XMSM BZ BZJ BZJZFRQ BZJHSRQ'
/**
 * 'XMJLID=XMFZR' becomes the pair XMJLID and XMFZR, so the view's XMJLID is read from GCXM_XMFZR.
 * 'XMID' has no second part, and shownProject then takes the name itself as the column.
 */
const renamed = viewNames.split(' ').map((name) => name.split('='))

/** A project with the names behind its ids. */
export function shownProject(app: Application, row: Row): Row {
  const customer = shownCustomer(app, customerOf(app, row.GCXM_KHID))
  // When several brand rows name the project, the last one added counts. With none, `brand` is
  // undefined and the optional reads below cope with that.
  const brand = app.table('PPDL').findLast(({ PPDL_GCXMID }) => PPDL_GCXMID === row.GCXM_XMID)
  return {
    ...row,
    ...Object.fromEntries(renamed.map(([name, column = name]) => [name, text(row[`GCXM_${column}`])])),
    KHMC: customer.KH_MC,
    KH_FL: customer.KH_FL,
    U_XXLY_MC: customer.U_XXLY_MC,
    XTMC: customer.XTXX,
    GCXM_XXLYSM: text(customer.KH_XXLYSM),
    KJDW_JC: companyName(app, row.GCXM_KJDWID),
    KJDW_QC: app.name('KJDW', 'KJDW_KJDWID', row.GCXM_KJDWID, 'KJDW_QC'),
    ZRBMMC: departmentName(app, row.GCXM_ZRBM),
    TXY: userName(app, row.GCXM_TXYID),
    XMJL: userName(app, row.GCXM_XMFZR),
    KHDQ_DQMC: regionName(app, row.GCXM_DQ),
    GCXMLB_LBMC: app.name('GCXMLB', 'GCXMLB_LBID', row.GCXM_XMLB, 'GCXMLB_LBMC'),
    PPDLZT: text(brand?.PPDL_SHBZ),
    PP: brandName(app, brand?.PPDL_PPID),
    BZJZFFSMC: paymentKindName(app, row.GCXM_BZJZFFS),
    GCXM_BMFFKFSMC: paymentKindName(app, row.GCXM_BMFFKFS),
    GCXM_LYFKFSMC: paymentKindName(app, row.GCXM_LYFKFS),
    GCXM_BMFFKYHMC: accountName(app, row.GCXM_BMFFKYH),
    GCXM_LYFKYHMC: accountName(app, row.GCXM_LYFKYH),
    FJS: String(attachmentsOf(app, { WFID: row.GCXM_WFID, WFINST: row.GCXM_WFINST }).length),
  }
}

/** The conditions of the project list, for any document whose column `project` names one. */
export function projectFilters(app: Application, project: string): Record<string, Filter> {
  // The keys are what a request sends, the arguments are columns as shownProject returns them.
  // They do not always match: XSGW is tested against TXY, and TXY against XMJL. Renaming a shown
  // column therefore has to be followed here.
  const filters = {
    KJDWID: equals('GCXM_KJDWID'),
    XMID: equals('XMID'),
    XMMC: contains('XMMC'),
    KHID: equals('KHID'),
    KHMC: contains('KHMC'),
    BMID: oneOf('GCXM_ZRBM'),
    TXY: contains('XMJL'),
    XSGW: contains('TXY'),
  }
  // Leads from any document to its project and its shown form, so one set of conditions serves
  // projects and budgets alike.
  const named = (row: Row) => shownProject(app, projectOf(app, row[project]))
  return Object.fromEntries(Object.entries(filters).map(([member, fits]) => [member, asShown(named, fits)]))
}

/**
 * Each table with the column in which it names a project. A new kind of document has to be entered
 * here, or projects it names could be deleted and could change their customer.
 */
const namedBy = { SO: 'SO_XMID', GZRZ: 'GZRZ_XMID', GCJDB: 'GCJDB_XMID', XMKH: 'XMKH_XMID', U_XMZJJH: 'XMID', BZJZF: 'BZJZF_XMID' }
const hasDocuments = (app: Application, { GCXM_XMID }: Row) =>
  Object.entries(namedBy).some(([table, column]) => app.find(table, column, GCXM_XMID))

export function defineProjects(app: Application) {
  // The order matters: bothManagers has to give the writing, checking and approving steps in this
  // sequence. The middle one alone gets another name and its own page.
  const [writing, checking, approving] = bothManagers('填写立项')
  const steps = [writing, { ...checking, name: '项目登录审核', view: 'CC/CC_XMDL/xmdlview' }, approving]
  defineProcess(app, { id: 'XM_GCXM', name: '工装项目立项', view: 'SO/SO_GZXM/gzxmview', steps })
  app.open('GCXM', 'GCXM_XMID GCXM_KJDWID GCXM_KHID')

  // The declared documents carry the checks of a project and are handed to the contracts, logs and
  // reviews, which look projects up through them.
  const projects = declare(
    app,
    'SO_GZXM',
    {
      title: '工装项目',
      table: 'GCXM',
      key: 'GCXM_XMID',
      id: 'XMID',
      prefix: 'XM',
      menu: 'html/SO/SO_GZXM/',
      company: 'GCXM_KJDWID',
      approval: { process: 'XM_GCXM', summary: ({ GCXM_XMMC }) => GCXM_XMMC },
      filters: {
        ...projectFilters(app, 'GCXM_XMID'),
        SWLX: byScope(app, 'GCXM_WFINST'),
        CJRQS: from('GCXM_XMRQ'),
        CJRQE: until('GCXM_XMRQ'),
      },
      show: (row) => ({ XMID: row.GCXM_XMID, XMMC: row.GCXM_XMMC, ...submitter(app, row.GCXM_WFINST) }),
      view: (row) => shownProject(app, row),
      // Gives the reason against deletion, or undefined when no document names the project.
      inUse: (row) => (hasDocuments(app, row) ? '该项目已有业务单据，不允许删除！' : undefined),
      // The checks come before the columns are built, so a refused head yields nothing to store.
      // The short name follows the full name on the first save and whenever the full name changes;
      // otherwise the stored short name is left as it is.
      save(head, _members, caller, stored) {
        mustBeFilled(head, { XMMC: '项目名称' })
        if (documentsOf(app, 'KH').findOffered({ KHID: head.KHID }, caller).KH_KHLX !== 'D') refuse('工装客户不存在！')
        // Progress sheets and assessments store the customer's id beside the project's, so a new
        // customer would leave them in disagreement with their project. Without such documents the
        // change is allowed.
        if (stored && stored.GCXM_KHID !== head.KHID && hasDocuments(app, stored)) refuse('该项目已有业务单据，不允许更换客户！')
        // Department and company are looked for in the same row, which proves both that the
        // department exists and that it belongs to this company.
        if (!app.table('BM').some((row) => row.BM_BMID === head.ZRBM && row.BM_KJDWID === head.KJDWID)) refuse('销售部门不属于该公司！')
        mustBeNumbers(head, { XMGQ: '项目工期', XMZJ: '项目总价', YSJE: '预计资金需求', YGMLL: '预估毛利率', YGFYL: '预估费用率' })
        return {
          ...columns('GCXM_', 'XMLB XMMC KHID KJDWID XMZJ XMRQ ZRBM XMFZR XMGQ JHKGSJ JHWGSJ BZ YSJE XMDZ', head),
          ...columns('GCXM_', 'SGDW JLDW XMJL CBLX DQ XMSM TXYID JFFZR FZRDH YGMLL XZ YGFYL', head),
          // Phones know no short name.
          ...(stored?.GCXM_XMMC !== head.XMMC && { GCXM_XMJC: head.XMMC }),
        }
      },
    },
    'RUN VIEW SAVE',
  )
  const approved = ({ GCXM_WFINST }: Row) => taskOf(app, GCXM_WFINST).approved
  const customerName = ({ GCXM_KHID }: Row) => text(customerOf(app, GCXM_KHID).KH_MC)

  app.define({
    SO_GZXM_SELKHFL: () => app.table('GCXMLB'),
    SO_GCXM_DEL: projects.remove,
    DLG_SELGCXM_RUN: projects.list({
      // Drops projects whose approval is exactly false. The strict comparison matters: a state
      // that is neither true nor false stays in this list, and the CS filter below decides about
      // it.
      rows: ({ WHERE }, caller) => app.where('GCXM', WHERE, caller.user, projects.offered(caller)).filter((row) => approved(row) !== false),
      filters: {
        KJDWID: equals('GCXM_KJDWID'),
        XMMC: contains('GCXM_XMMC'),
        // Id and name are joined by a space, so one search word may match either: both "KH20006"
        // and a part of the customer's name find the project.
        KHXX: (row, wanted) => `${row.GCXM_KHID} ${customerName(row)}`.includes(wanted),
        KSRQ: from('GCXM_XMRQ'),
        JSRQ: until('GCXM_XMRQ'),
        // The request sends the id of a parameter, not a value to compare. If that parameter is
        // 'Y' for the user, as OQ00000512 is set in index.ts, projects need a truthy approval;
        // otherwise the filter lets each one pass.
        CS: (row, id, { user }) => app.parameter(id, user) !== 'Y' || !!approved(row),
      },
      show: (row) => ({ GCXM_XMID: row.GCXM_XMID, GCXM_XMMC: row.GCXM_XMMC, KHMC: customerName(row) }),
    }),
    SO_GCSO_GETGCMXBYID(members, caller) {
      // Gives an order form the project together with what it copies from it. Department and user
      // come from the project's GCXM_ZRBM and GCXM_TXYID, not from the customer, though they go
      // out under customer names.
      const project = projects.findOffered(members, caller)
      const { KH_MC, KH_FL } = customerOf(app, project.GCXM_KHID)
      return {
        ...project,
        KH_MC,
        KH_FL,
        U_YWLXWH_MC: businessTypeName(app, KH_FL),
        U_KH_BMID: project.GCXM_ZRBM,
        BM_MC: departmentName(app, project.GCXM_ZRBM),
        KH_TXYID: project.GCXM_TXYID,
        KH_TXY: userName(app, project.GCXM_TXYID),
        ...peopleNames(app, project, 'GCXM_', ['XMJL', 'SJS', 'ZLY']),
      }
    },
  })
  return projects
}

/** For each post, the names `<post>MC` of the users in the column `<prefix><post>ID`. */
export const peopleNames = (app: Application, row: Row, prefix: string, posts: string[]) =>
  Object.fromEntries(posts.map((post) => [`${post}MC`, userNames(app, idsOf(row[`${prefix}${post}ID`]))]))
