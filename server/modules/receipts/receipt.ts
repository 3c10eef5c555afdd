/** The sales receipt: how it is shown, and what a save must keep to. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { asShown, contains, documentsOf, equals, from, oneOf, until, userNamed, type Kind } from '../../declare'
import { accountName, businessTypeName, companyName, customerName, departmentName, ownCompany, receiptKindName } from '../../names'
import { byScope } from '../../rights'
import { columns, mustBeFilled, number, parametersFor, sentRows, sum, text, yesNo } from '../../values'
import { accountOf, advancesOf, amountsOf, booked, cents, deductedFrom, linesIn, mustTakeMoney, sentAmount, termOf } from './ledger'

/**
 * Sent along with a viewed receipt and with the defaults of a new one. ZWTU028 is also read in
 * `save`, where it decides whether a typed JZRQ counts.
 */
const editorSettings = 'OQ00000135 ZWTU028 OQ00000120'

/** The head of a receipt or a refund with the names behind its ids. */
export const shown = (app: Application, head: Row): Row => ({
  ...head,
  KJDW_JC: companyName(app, head.XSSKZB_KJDWID),
  BM_MC: departmentName(app, head.XSSKZB_BMID),
  KH_MC: customerName(app, head.XSSKZB_KHID),
  KH_KJDWID: app.name('KH', 'KH_KHID', head.XSSKZB_KHID, 'KH_KJDWID'),
  U_YWLXWH_MC: businessTypeName(app, head.XSSKZB_YWLX),
  XSSKLX_SKLXMC: receiptKindName(app, head.XSSKZB_SKLXID),
  XSSKLX_LB: app.name('XSSKLX', 'XSSKLX_SKLXID', head.XSSKZB_SKLXID, 'XSSKLX_LB'),
  XM_MC: accountName(app, head.XSSKZB_XMID),
  POS_YH: app.name('POS', 'POS_ZDH', head.XSSKZB_POS, 'POS_YH'),
})
export const summaryOf = (app: Application) => (head: Row) => `${customerName(app, head.XSSKZB_KHID)} ${head.XSSKZB_SKJE}元`

/** Views call the columns of a line `XSSKMX_…`. */
export const asViewed = (line: Row): Row =>
  Object.fromEntries(Object.entries(line).map(([column, value]) => [column.replace('XSSK_', 'XSSKMX_'), value]))

/**
 * Turns a typed line into stored columns. `save` runs its checks on this result, so they see
 * amounts already normalised by sentAmount rather than the raw input.
 */
export function lineColumns(line: Row): Row {
  const deduction = sentAmount(line.YSCJJE, '预收冲减金额')
  // A line that deducts nothing must not name an advance: with YSCJJE "0" the three CJ columns
  // stay blank, whatever the form sent.
  const source = number(deduction) ? line : {}
  return {
    XSSK_ZBMXXH: text(line.ZBMXXH),
    XSSK_SOID: text(line.SOID),
    XSSK_SOSKXH: text(line.SOSKXH) || '0',
    XSSK_DFDS: yesNo(line.DFDS === 'Y'),
    XSSK_SKJE: sentAmount(line.SKJE, '本次金额'),
    XSSK_YSCJJE: deduction,
    XSSK_CJBMID: text(source.CJBMID),
    XSSK_CJYWXH: text(source.CJYWXH),
    XSSK_CJMXXH: text(source.CJMXXH),
    XSSK_BZ: text(line.BZ),
  }
}

/**
 * JZRQ is taken as typed here; `save` replaces it unless the user's ZWTU028 is "Y".
 */
export const headColumns = (head: Row): Row => ({
  ...columns('XSSKZB_', 'KJDWID SKLXID XMID PJBH KHID YWYID YWY BMID YWLX BZ YWXZ SKYT YHZH POSDKH POS KHDZ', head),
  ...columns('', 'JZRQ SKRQ', head),
  XSSKZB_SKJE: sentAmount(head.SKJE, '收款金额'),
  XSSKZB_SXF: sentAmount(head.SXF, '手续费'),
})
/**
 * A receipt starts as waiting, so its amounts are not booked yet. Deduction lines refer to the
 * serial number drawn here, not to the receipt's key.
 */
export const newReceipt = (app: Application, { USRID }: Row): Row => ({
  XSSKZB_ZT: 'N',
  XSSKZB_YWXH: app.next('receipt-serial'),
  XSSKZB_WHR: USRID,
})

/** Waiting receipts count too, so that an approval never finds less than the save did. */
function checkDocuments(app: Application, head: Row, lines: Row[], caller: Caller) {
  // The stored lines of the edited receipt are left out because its new lines are added right
  // after; otherwise an edit would count its own amounts twice.
  const pending = [...linesIn(app, 'N', head.ZBXH), ...lines]
  for (const line of lines) {
    const id = line.XSSK_SOID
    if (!booked(line)) refuse('收款金额 +预收冲减总金额 等于0，不允许保存！')
    // A line may lack a document only if the head's YWXZ is "分销" and the line deducts nothing from
    // an advance.
    if (!id && (head.YWXZ !== '分销' || cents(line.XSSK_YSCJJE))) refuse('业务单号不允许为空！')
    if (!id) continue
    mustTakeMoney(app, id, caller)
    const account = accountOf(app, id)
    if (account.customer !== head.KHID) refuse(`${id} 不是该客户的业务单据！`)
    // "0" stands for no payment term and gives false here, which skips the term's limit below. Any
    // other number must exist on the document.
    const term = line.XSSK_SOSKXH !== '0' && (termOf(app, line) ?? refuse(`${id} 没有此收款类型！`))
    // The parameter lifts the two limits on amounts; the checks of customer, document and term
    // above still hold.
    if (app.parameter('OQ00000729', caller.user) === 'Y') continue
    // Goods and fees have separate limits where the document has fees. Without fees the flag makes
    // no difference, so lines with either flag count together.
    const samePart = pending.filter((other) => other.XSSK_SOID === id && (!account.fees || other.XSSK_DFDS === line.XSSK_DFDS))
    // YSJE is already reduced by what was received, so only waiting and new lines are held against
    // it. With 40.00 still due and 25.00 waiting, a line of 15.00 passes and one of 15.01 is
    // refused.
    if (sum(samePart, booked) > cents(amountsOf(account, line.XSSK_DFDS).YSJE))
      refuse(`${id} 的收款金额（含未审核的收款）不允许大于应收金额！`)
    const sameTerm = samePart.filter((other) => other.XSSK_SOSKXH === line.XSSK_SOSKXH)
    // The term has a limit of its own within the part: 21.00 due with 1.00 paid leaves 20.00 for
    // waiting and new lines together.
    if (term && sum(sameTerm, booked) > cents(term.SOSKTJ_YSJE) - cents(term.SOSKTJ_HKJE))
      refuse(`${id} ${term.SKTJ_MC}的收款金额（含未审核的收款）不允许大于应收金额！`)
  }
}

function checkDeductions(app: Application, head: Row, lines: Row[]) {
  // Finds approved advances of the same customer and company, so a serial number belonging to
  // another customer is refused as not existing.
  const advances = advancesOf(app, head)
  for (const { XSSK_CJYWXH } of lines.filter(({ XSSK_YSCJJE }) => cents(XSSK_YSCJJE))) {
    const advance = advances.find(({ head }) => head.XSSKZB_YWXH === XSSK_CJYWXH) ?? refuse('冲减的预收款不存在或未审核！')
    // Compares the sum over the receipt's lines, since two lines may share an advance: 2500 and
    // 2500.01 would each fit into 5000.00, but not together.
    if (deductedFrom(advance.head, lines) > advance.left) refuse('预收冲减金额不允许大于待冲减金额！')
  }
}

function save(app: Application, head: Row, members: Row, caller: Caller, stored?: Row): Row {
  const values = headColumns(head)
  // A missing list is refused at once, while an empty one goes on, because an advance must have no
  // lines.
  const lines = sentRows(members.XSSKMX ?? refuse('缺少收款明细！')).map(lineColumns)
  const amount = cents(values.XSSKZB_SKJE)
  mustBeFilled(head, { KJDWID: '公司' })
  documentsOf(app, 'KH').findOffered({ KHID: head.KHID }, caller)
  if (!app.find('XSSKLX', 'XSSKLX_SKLXID', head.SKLXID)) refuse('结算方式不允许为空！')
  if (head.SKYT === 'Y') {
    if (lines.length) refuse('预收款不允许有收款明细！')
    if (!amount) refuse('预收款的收款金额必须大于0！')
  } else {
    if (!lines.length) refuse('收款明细不允许为空！')
    // Deductions are not new money and stay out of this sum: a line of 0.10 that also deducts
    // 1200.20 needs a head amount of 0.10.
    if (amount !== sum(lines, (line) => cents(line.XSSK_SKJE))) refuse('收款金额必须等于明细本次金额的合计！')
    // The key comes from the stored row, not from the form. For a new receipt it is undefined, and
    // no waiting receipt is left out of the checks.
    const sent = { ...head, ZBXH: stored?.XSSKZB_ZBXH }
    checkDocuments(app, sent, lines, caller)
    checkDeductions(app, sent, lines)
  }
  if (app.parameter('ZWTU028', caller.user) !== 'Y') values.JZRQ = stored?.JZRQ ?? day()
  // State, serial number and XSSKZB_WHR are set for a new receipt alone; an edit returns none of
  // them.
  return { ...(!stored && newReceipt(app, caller.user)), ...values, WHSJ: day() }
}

export function receiptKind(app: Application): Kind {
  const usesWorkflow = (user: Row) => app.parameter('OQ00000249', user) === 'Y'
  const inScope = byScope(app, 'XSSKZB_OFINST')
  return {
    title: '销售收款',
    table: 'XSSKZB',
    key: 'XSSKZB_ZBXH',
    id: 'ZBXH',
    prefix: 'SK',
    menu: 'html/SC/SC_XSSKZB/',
    company: 'XSSKZB_KJDWID',
    attachments: 'XSSKZB',
    approval: {
      process: 'SC_XSSKZB',
      columns: ['XSSKZB_OFID', 'XSSKZB_OFINST'],
      summary: summaryOf(app),
      // Judged by the user in XSSKZB_WHR, not by whoever is calling.
      needed: ({ XSSKZB_WHR }) => usesWorkflow(app.user(XSSKZB_WHR)),
    },
    filters: {
      // The list starts with the scope "W" also for those who are offered no scopes.
      SWLX: (row, scope, caller) => !usesWorkflow(caller.user) || inScope(row, scope, caller),
      KJDWID: equals('XSSKZB_KJDWID'),
      BMID: oneOf('XSSKZB_BMID'),
      ZBXH: contains('XSSKZB_ZBXH'),
      SKRQS: from('JZRQ'),
      SKRQE: until('JZRQ'),
      WHSJS: from('WHSJ'),
      WHSJE: until('WHSJ'),
      KHXX: asShown((row) => shown(app, row), contains('XSSKZB_KHID', 'KH_MC', 'XSSKZB_KHDZ')),
      ZT: oneOf('XSSKZB_ZT'),
      WHR: userNamed(app, 'XSSKZB_WHR'),
      // Looks through the receipt's lines, so one matching document number is enough to list the
      // receipt.
      YWDH: (row, ...asked) =>
        app.table('XSSK').some((line) => line.XSSK_ZBXH === row.XSSKZB_ZBXH && contains('XSSK_SOID')(line, ...asked)),
      TXY: contains('XSSKZB_YWY'),
    },
    lines: {
      XSSKMX: {
        table: 'XSSK',
        parent: 'XSSK_ZBXH',
        save: lineColumns,
        show(line) {
          // The line's document is looked up again at each showing, so the amounts due and paid
          // are those of now, not of the save. They are added only if the line names a document.
          const account = accountOf(app, line.XSSK_SOID)
          return { ...asViewed(line), ...(line.XSSK_SOID && amountsOf(account, line.XSSK_DFDS)), U_SO_KHDZ: account.address }
        },
      },
    },
    show: (row) => shown(app, row),
    view: (row, { user }) => ({ ...shown(app, row), ...parametersFor(app, user, editorSettings) }),
    defaults: ({ user }) => ({ ...ownCompany(app, user), ...parametersFor(app, user, editorSettings) }),
    // The state is checked first: an approved or void receipt is closed to everyone. After that, a
    // receipt without an instance is refused to users who work with the workflow.
    guard({ XSSKZB_ZT, XSSKZB_OFINST }, { user }) {
      if (XSSKZB_ZT !== 'N') refuse(XSSKZB_ZT === 'Y' ? '收款单已审核，不允许修改或删除！' : '收款单已作废，不允许修改或删除！')
      // Outside the workflow no task says whose it is.
      if (!Number(XSSKZB_OFINST) && usesWorkflow(user)) refuse('该收款单由财务录入，不允许修改或删除！')
    },
    save: (...args) => save(app, ...args),
  }
}
