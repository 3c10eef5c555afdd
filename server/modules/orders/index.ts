/** Sales orders: heads, priced lines, approval, adjustments and the sales statistics. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, declare, equals, filtered, from, kindsOf, list, oneOf, until } from '../../declare'
import { addMenu } from '../../menu'
import { ownCompany, userName } from '../../names'
import { anyModule, byScope, mustHaveModule, ownRows } from '../../rights'
import { isNumber, money, number, parametersFor, percent, sum } from '../../values'
import { defineProcess, inScope } from '../../workflow'
import { expand } from '../materials'
import { endApproval } from './kinds'
import { linesOf, orderKind, pricedRows, shown, shownLine, total } from './order'
import { seedOrders, seedParameters } from './rows'
import { spread } from './spread'

export * from './kinds'
export * from './order'

/** Parameters that come with each order, for the user who asks. */
const orderParameters = 'ZWTU053 ZWTU013 OQ00000141 OQ00000064 OQ00000577 OQ00000230'

export const needs = ['intentions', 'messages']

/**
 * Registers the menu, the approval process and the order kind, then seeds the data and adds the
 * calls that go beyond the declared kind. The order matters: the process and the kind must exist
 * before seedOrders, which receives the kind. Most adjustments find their order through orders
 * with the caller, then check whether it may still be changed, then write.
 */
export default function salesOrders(app: Application) {
  const roles = ['XSGW', 'GCXS', 'XSJL', 'SJS', 'CW', 'ZJL']
  addMenu(
    app,
    '销售管理',
    { name: '销售订单', url: 'html/SO/SO_SO/solist', icon: 'sales-order.svg', roles, rank: 30 },
    { name: '销量统计', url: 'html/SO/SO_XLTJ/xltjlist', icon: 'sales-stats.svg', roles, rank: 70 },
  )

  defineProcess(app, {
    id: 'ZWT_SOSQ',
    name: '销售订单审批',
    view: 'SO/SO_SO/soview',
    steps: [
      { id: '0010', name: '填写订单' },
      { id: '0020', name: '销售经理审批', roles: ['XSJL'] },
      { id: '0030', name: '总经理审批', roles: ['ZJL'] },
    ],
    // The kind is declared further down, so it is read only when an approval ends. Calling
    // endApproval with it directly here would fail, because the constant has no value yet.
    ended: (instance, approved) => endApproval(app, orders)(instance, approved),
  })

  /** What an order's materials are worth by one of their prices. */
  const worth = ({ SO_SOID }: Row, price: 'COST' | 'PRICE') =>
    sum(linesOf(app, SO_SOID), ({ SOMX_WLID, SOMX_XQSL }) => number(app.name('WL', 'WL_WLID', SOMX_WLID, price)) * number(SOMX_XQSL))

  const orders = declare(app, 'SO_SO', {
    ...orderKind(app),
    filters: {
      SWLX: byScope(app, 'SO_WFINST'),
      KHID: contains('SO_KHID'),
      KHXX: contains('U_SO_KHMC', 'U_SO_KHDZ', 'U_SO_KHDH'),
      SOID: contains('SO_SOID'),
      SOLX: equals('SO_LX'),
      SOZT: oneOf('SO_ZT'),
      CJRQS: from('DDRQ'),
      CJRQE: until('DDRQ'),
    },
    show(row, { user }) {
      const head = shown(app, row)
      // Sales total less the cost of the materials: 950 against 600 gives 350.
      const gain = number(head.SO_ZJE) - worth(row, 'COST')
      const margin = { JSML: money(gain), JSMLL: percent(gain, head.SO_ZJE), SJZK: percent(head.SO_ZJE, worth(row, 'PRICE')) }
      return { ...head, FJSL: head.FJS, JGBZJG: money(worth(row, 'PRICE')), ...parametersFor(app, user, 'ZWTU049 OQ00000860'), ...margin }
    },
    view: (row, { user }) => ({ ...shown(app, row), ...parametersFor(app, user, orderParameters) }),
    defaults: ({ user }) => ({
      ...ownCompany(app, user),
      ...parametersFor(app, user, `${orderParameters} OQ00000521`),
    }),
  })
  seedParameters(app)
  // Needs both the process and the declared kind, so it cannot move above them.
  seedOrders(app, orders)

  /** What is signed keeps its price and rebate, and so does what others are deciding on or have refused. */
  function mustBeInHand({ SO_ZT, SO_WFINST }: Row, { user }: Caller) {
    // Comes first so that a signed order gets its own message and not the general one about
    // rights.
    if (SO_ZT === 'F') refuse('当前订单已签订')
    // Passes only when the order's process is in scope W for this user.
    if (!inScope(app, SO_WFINST, 'W', user)) refuse('没有编辑权限！')
  }

  app.define({
    NT_GETCXSOBYID(members, caller) {
      const head = shown(app, orders.findOffered(members, caller))
      // The empty U_SO_SJS and the copied address are defaults, which the head overrides if it has
      // those columns. HKBL stands last, so the computed paid share wins.
      return { U_SO_SJS: '', SO_AZDZ: head.U_SO_KHDZ, ...head, HKBL: number(percent(head.SO_YDKJE, head.SO_ZJE)) }
    },
    SO_SO_SELWL: (members, { user }) => {
      mustHaveModule(app, user, anyModule)
      return [pricedRows(app, members, expand(app, members.WLIDLIST, members.ISQYTC === 'Y'))]
    },

    SO_PUB_FDJETZ(members, caller) {
      const order = orders.find(members, caller)
      // Whoever has this parameter adjusts rebates at any time.
      if (app.parameter('OQ00000230', caller.user) !== 'Y') mustBeInHand(order, caller)
      // The value is checked before it is stored, so a refusal leaves the old rebate in place.
      if (!isNumber(members.FDJE)) refuse('佣金必须是数字！')
      order.U_SO_FDJE = members.FDJE
    },
    SO_PUB_YJPSRQTZ: (members, caller) =>
      void Object.assign(orders.find(members, caller), { YJPSRQ: members.YJPSRQ, YJKGRQ: members.YJAZRQ }),
    SO_PUB_JEFT(members, caller) {
      const order = orders.findOffered(members, caller)
      // An order of another kind is repriced only by those who may edit it there.
      const own = order.SO_LX !== 'L' && kindsOf(app).find(({ kind }) => kind.table === 'SO' && kind.only?.(order))
      // Orders of type L skip the search for another kind and must be in the caller's hand. For
      // another type, the first SO kind whose only test accepts the order decides.
      if (own) own.editable(members, caller)
      else mustBeInHand(orders.find(members, caller), caller)
      // The checks above must come first, since this step reprices the lines.
      spread(
        orders.linesOf(order).map((line) => [line, shownLine(app, line)]),
        members,
      )
    },
    SO_PUB_SOKCSX: (members, caller) => void orders.find(members, caller),
    SO_SO_UPDATEGQJSJE: (members, caller) => void orders.find(members, caller),

    SO_XLTJ_RUN: list({
      rows(members, caller) {
        // Starts from the rows the caller may see under this page, then keeps the signed ones, so
        // the figures differ by caller.
        const confirmed = ownRows(app, caller, 'SO', 'html/SO/SO_XLTJ/').filter(({ SO_ZT }) => SO_ZT === 'F')
        const signed = filtered(confirmed, { KJDWID: equals('SO_KJDWID'), KSRQ: from('DDRQ'), JSRQ: until('DDRQ') }, members, caller)
        // One row per seller with signed orders. The amounts are text, so the sort turns them into
        // numbers; as text, 900.00 would rank above 1000.00.
        return [...new Set(signed.map(({ SO_TXYID }) => SO_TXYID))]
          .map((seller) => {
            const sold = signed.filter(({ SO_TXYID }) => SO_TXYID === seller)
            return {
              TXYMC: userName(app, seller),
              QDJE: money(sum(sold, ({ SO_SOID }) => total(app, SO_SOID))),
            }
          })
          .sort((a, b) => number(b.QDJE) - number(a.QDJE))
      },
      filters: { XSY: contains('TXYMC') },
    }),
  })
}
