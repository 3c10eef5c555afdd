/** Service orders with their plan lines, the feedback on these, and evaluations. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { declare, equals, from, nested, oneOf, until, userNamed, type Documents, type Filter } from '../../declare'
import { departmentName, gradeName, userName } from '../../names'
import { byScope } from '../../rights'
import { columns, number, text } from '../../values'
import { defineProcess, end, taskOf } from '../../workflow'

/** The evaluating posts in the order of the switches of `OQ00000688`, each with the letters of its columns in the head. */
const posts: Record<string, string> = { 大区经理: 'DQJL', 营销总监: 'YXJL', 总经理: 'ZJL' }
/** In place of a line's number, where the whole order is evaluated. */
const wholeOrder = '0'

/**
 * `KHFWD_LX` decides which table the id belongs to. A row has the columns of one table only, so
 * each `??` picks the name and grade that exist.
 */
function customerOf(app: Application, { KHFWD_LX, KHFWD_KHID }: Row) {
  const row = KHFWD_LX === 'XKH' ? app.find('XKHXX', 'XKHXX_KHID', KHFWD_KHID) : app.find('KH', 'KH_KHID', KHFWD_KHID)
  return { KHMC: text(row?.XKHXX_KHMC ?? row?.KH_MC), DJMC: gradeName(app, row?.XKHXX_DJ ?? row?.KH_KHDJ) }
}

/**
 * Name, grade and step are worked out for each display and not stored with the order, so they
 * follow later changes of the customer or the process.
 */
export const shownOrder = (app: Application, row: Row): Row => ({
  ...row,
  ...customerOf(app, row),
  BM_MC: departmentName(app, row.KHFWD_BMID),
  TXYMC: userName(app, row.KHFWD_TXYID),
  KHFWD_WPID: taskOf(app, row.KHFWD_WFINST).step,
})

/** What the lists of orders and of agreed matters both ask of an order. */
export const orderFilters = (app: Application): Record<string, Filter> => ({
  LX: equals('KHFWD_LX'),
  BMID: oneOf('KHFWD_BMID'),
  // The customer's name is not on the order, so the search looks it up for each row and matches
  // any part of id, name or `KHFWD_DJR`.
  KHXX: (row, wanted) => [row.KHFWD_KHID, customerOf(app, row).KHMC, text(row.KHFWD_DJR)].some((value) => value.includes(wanted)),
  TXYXX: userNamed(app, 'KHFWD_TXYID'),
})

/**
 * Converts the number to text first, so 2 and '2' find the same line. The result is undefined if
 * there is none.
 */
export const lineOf = (orders: Documents, order: Row, XH: unknown) =>
  orders.linesOf(order).find(({ KHFWDMX_XH }) => KHFWDMX_XH === text(XH))
/**
 * Compares strictly, so `XH` must be text. Without it the result is the evaluations of the whole
 * order.
 */
export const evaluationsOf = (orders: Documents, order: Row, XH = wholeOrder) =>
  orders.linesOf(order, 'KHFWDPJ').filter(({ KHFWDPJ_FWDMXXH }) => KHFWDPJ_FWDMXXH === XH)

/** Stores an evaluation; the head keeps each post's latest one of the whole order. */
export function evaluate(app: Application, order: Row, { FWDMXXH = wholeOrder, PJGW, PJ, PJMS = '' }: Row, user: Row, date = day()) {
  // Adds to the history and never replaces an entry. The sequence number comes from a counter of
  // this order alone.
  app.table('KHFWDPJ').push({
    ...columns('KHFWDPJ_', 'FWDMXXH PJGW PJ PJMS', { FWDMXXH, PJGW, PJ, PJMS }),
    KHFWDPJ_ID: order.KHFWD_ID,
    KHFWDPJ_XH: app.next(`evaluation-${order.KHFWD_ID}`),
    KHFWDPJ_WHR: user.USRNAME,
    KHFWDPJ_WHSJ: date,
  })
  // An evaluation of a single line is complete here; the head only reflects those of the whole
  // order.
  if (FWDMXXH !== wholeOrder) return
  // For 大区经理 this gives DQJLPJ, and so the columns `KHFWD_DQJLPJ`, `KHFWD_DQJLPJR`,
  // `KHFWD_DQJLPJMS`, `DQJLPJRMC` and `DQJLPJRQ`. The post must be a key of `posts`.
  const post = `${posts[PJGW]}PJ`
  Object.assign(order, {
    [`KHFWD_${post}`]: PJ,
    [`KHFWD_${post}R`]: user.USRID,
    [`KHFWD_${post}MS`]: PJMS,
    [`${post}RMC`]: user.USRNAME,
    [`${post}RQ`]: date,
  })
}

/**
 * Accepts 3 and '3', but refuses '0', '03', '1.5' and an empty value. Zero has to stay free,
 * because it stands for the whole order in the evaluations.
 */
const lineNumber = (XH: unknown) => (/^[1-9]\d*$/.test(text(XH)) ? text(XH) : refuse('明细序号无效！'))

export function defineOrders(app: Application, newCustomers: Documents) {
  defineProcess(app, {
    id: 'CC_KHFWD',
    name: '客户服务单审批',
    view: 'CC/CC_XKHFWD/xkhfwdview',
    steps: [
      { id: '0010', name: '制定服务计划' },
      { id: '0020', name: '大区经理审批', roles: ['XSJL'] },
      { id: '0030', name: '总经理审批', roles: ['ZJL'] },
    ],
  })

  // Checks the type and the customer, then returns the columns to store. The type is fixed once
  // saved, since it decides in which table the customer id is looked up.
  function savedHead(head: Row, caller: Caller, stored?: Row) {
    if (stored && head.LX !== stored.KHFWD_LX) refuse('不允许修改服务单类型！')
    // An unchanged customer is not checked again on an edit. The test for `stored` matters for a
    // new order without a customer: both sides would be undefined, and the check would be skipped.
    if (head.KHID !== stored?.KHFWD_KHID || !stored) {
      // A new customer must be one that the caller can find. Otherwise only the type JXS with a
      // customer of kind F passes, so an unknown type is refused as well.
      if (head.LX === 'XKH') newCustomers.find({ KHID: head.KHID }, caller)
      else if (head.LX !== 'JXS' || app.name('KH', 'KH_KHID', head.KHID, 'KH_KHLX') !== 'F') refuse('经销商不存在！')
    }
    return { ...columns('KHFWD_', 'LX KJDWID BMID KHID TXYID DJR', head), ...columns('', 'FWRQB FWRQE', head) }
  }

  // The explicit type is needed because the line save refers to `orders` inside its own
  // initializer. The two period filters compare crosswise to find overlaps: asked for the 10th to
  // the 20th, an order from the 5th to the 12th is found, since it ends after the 10th and begins
  // before the 20th.
  const orders: Documents = declare(
    app,
    'CC_KHFWD',
    {
      title: '服务单',
      table: 'KHFWD',
      key: 'KHFWD_ID',
      id: 'ID',
      prefix: 'FW',
      menu: ['html/CC/CC_XKHFWD/', 'html/CC/CC_JXSFWD/', 'html/CC/CC_FWDYDSW/'],
      company: 'KHFWD_KJDWID',
      approval: { process: 'CC_KHFWD', summary: (row) => customerOf(app, row).KHMC },
      filters: {
        ...orderFilters(app),
        SWLX: byScope(app, 'KHFWD_WFINST'),
        FWRQS: from('FWRQE'),
        FWRQE: until('FWRQB'),
      },
      show: (row) => shownOrder(app, row),
      lines: {
        KHFWDMX: {
          table: 'KHFWDMX',
          parent: 'KHFWDMX_ID',
          // Editors send no feedback, so a line keeps what it has.
          save: (line, _, stored) => ({
            ...(stored && lineOf(orders, stored, line.XH)),
            ...columns('KHFWDMX_', 'DCLX JHFA SWDJ', line),
            KHFWDMX_XH: lineNumber(line.XH),
          }),
        },
        KHFWDPJ: { table: 'KHFWDPJ', parent: 'KHFWDPJ_ID' },
        FWDYDFK: { table: 'FWDYDFK', parent: 'FWDYDFK_FWDID' },
      },
      save: (head, _, caller, stored) => savedHead(head, caller, stored),
    },
    'RUN DEL',
  )

  app.define({
    // Only evaluations of the whole order are sent; those of single lines belong to the view of
    // agreed matters.
    CC_KHFWD_VIEW(members, caller) {
      const order = orders.find(members, caller)
      return {
        KHFWD: nested([shownOrder(app, order)]),
        KHFWDMX: nested(orders.linesOf(order)),
        KHFWDPJ: nested(evaluationsOf(orders, order)),
      }
    },
    // The save comes first, so that `lineOf` sees the new lines when the history is sorted out.
    // Entries for the whole order stay in any case.
    CC_KHFWD_SAVE(members, caller) {
      const saved = orders.save(members, caller)
      const order = orders.byKey(saved.ID)!
      // A later line may get a deleted one's number, and must not inherit its history.
      const staying = (name: string) =>
        orders.linesOf(order, name).filter((row) => row[`${name}_FWDMXXH`] === wholeOrder || lineOf(orders, order, row[`${name}_FWDMXXH`]))
      orders.setLines(order, { KHFWDPJ: staying('KHFWDPJ'), FWDYDFK: staying('FWDYDFK') })
      return saved
    },
    // Records what came of a plan line, or adds a line that was not planned.
    CC_KHFWD_JHFK(members, caller) {
      const order = orders.find(members, caller)
      const sent: Row = members.BDO ?? {}
      // The number is validated before the lookup, so a line added below cannot get an unusable
      // one.
      const line = lineOf(orders, order, lineNumber(sent.XH))
      const feedback = { ...columns('KHFWDMX_', 'SWDJ GCMS DCZT YDSW', sent), ...columns('', 'ZXRQ YDRQ', sent) }
      // Used only if no line has the number; the empty plan text and the type 补充 mark it as an
      // addition.
      const added = { KHFWDMX_ID: order.KHFWD_ID, KHFWDMX_XH: text(sent.XH), KHFWDMX_DCLX: '补充', KHFWDMX_JHFA: '' }
      if (!line) app.table('KHFWDMX').push({ ...added, ...feedback })
      else if (taskOf(app, order.KHFWD_WFINST).step === end) refuse('任务单流程已结束！')
      else Object.assign(line, feedback)
    },
    CC_KHFWD_PJ(members, caller) {
      const order = orders.find(members, caller)
      const { PJGW, PJ, PJMS, FWDMXXH }: Row = members.BDO ?? {}
      // The position of the post in `posts` selects the letter: with YYN, 总经理 is at index 2 and
      // meets N. An unknown post gives index -1, which selects nothing and is refused too.
      if (app.parameter('OQ00000688', caller.user)[Object.keys(posts).indexOf(PJGW)] !== 'Y') refuse(`没有${text(PJGW)}评价的权限！`)
      if (!['优', '良', '合格', '不合格'].includes(PJ)) refuse('请选择评价！')
      // A number of 0 means the whole order and needs no line; any other must belong to an
      // existing one.
      if (number(FWDMXXH) && !lineOf(orders, order, FWDMXXH)) refuse('约定事务不存在！')
      // The number is turned back into text, because evaluations are stored and compared as such,
      // with '0' for the whole order.
      evaluate(app, order, { PJGW, PJ, PJMS, FWDMXXH: String(number(FWDMXXH)) }, caller.user)
    },
  })
  return orders
}
