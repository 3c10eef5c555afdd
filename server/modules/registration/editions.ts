/** The editions QVR and PRUL: smaller forms over the same retail customers. QVR adds the states "logged in" and "audited". */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { documents, nested, whether, type Documents } from '../../declare'
import { ownCompany, ownDepartment } from '../../names'
import { mustHaveModule } from '../../rights'
import { columns, parametersFor, sentRows, text } from '../../values'
import { addressesOf, customerFilters, customerKind, headColumns } from '../customers'
import { newestFirst, saved, shownHead, store, touched, viewOf } from './customer'

const flag = (column: string) => whether((row) => row[column] === 'Y')

/** `settled` tells the customers whose address may no longer be edited. */
function defineEdition(app: Application, name: string, shown: (row: Row) => Row, settled: (stored: Row) => boolean): Documents {
  // Both editions work on the same customer records; only the menu differs.
  const customers = documents(app, { ...customerKind(app), menu: `CC/${name}/` })
  app.define({
    [`${name}_RUN`]: customers.list({
      // Rows are completed before the filters run, so the filters can use derived columns; show
      // then passes them on unchanged.
      rows: (_, caller) => newestFirst(customers.visible(caller)).map(shown),
      show: (row) => row,
      filters: { ...customerFilters, DLZT: flag('KH_DLZT'), SHZT: flag('KH_SHZT') },
    }),
    [`${name}_VIEW`]: (members, caller) => ({
      ...viewOf(app, shown(customers.find(members, caller)), nested),
      ...parametersFor(app, caller.user, 'OQ00000551'),
    }),
    // Department and consultant must exist even on an edit, although the stored ones are then
    // kept.
    [`${name}_SAVE`](members, caller) {
      const [head, stored] = saved(app, customers, members, caller)
      if (!app.find('BM', 'BM_BMID', head.BMID)) refuse('销售部门不允许为空！')
      if (!app.find('USERS', 'USRID', head.TXYID)) refuse('销售顾问不允许为空！')
      const [[address = {}], [phones = {}]] = [sentRows(members.U_KHDZ), sentRows(members.U_KHDH)]
      // A new customer can always set its address. For a stored one the edition decides through
      // settled.
      const moves = !stored || !settled(stored)
      // Later spreads win, so the stored consultant, department and fixed address override what
      // the form sent. A spread of false or undefined adds nothing. Once the address is settled,
      // only HX and MJ of the address row can change.
      const row = store(app, customers, caller.user, stored, {
        head: {
          ...headColumns(head),
          ...(moves && columns('KH_', 'DZ', head)),
          // Only an assignment changes these, and it may have come since the editor opened.
          ...(stored && { KH_TXYID: stored.KH_TXYID, U_KH_BMID: stored.U_KH_BMID }),
          ...(!moves && { KH_DZ: stored.KH_DZ }),
        },
        address: columns('U_KHDZ_', moves ? 'DZ HX MJ QY XQ NO UNIT ROOM' : 'HX MJ', address),
        phones: columns('U_KHDH_', 'TEL TEL1', phones),
      })
      return { KHID: row.KH_KHID }
    },
  })
  return customers
}

export function defineEditions(app: Application) {
  const withProgress = (row: Row) => {
    const head = shownHead(app, row)
    return { ...head, KHGZZT: head.U_KHZT_ZTMC }
  }
  // Since store gives a customer an address row when it has none, the address is fixed from the
  // second save on.
  defineEdition(app, 'CC_KHBBPRUL', withProgress, ({ KH_KHID }) => addressesOf(app, KH_KHID).length > 0)

  const withPlace = (row: Row) => ({ ...shownHead(app, row), DLZT: row.KH_DLZT === 'Y' ? `第${row.KH_DLXH}位` : '' })
  // Here the address stays open until the customer is logged in, and opens again when the login is
  // cancelled.
  const qvr = defineEdition(app, 'CC_KHBBQVR', withPlace, ({ KH_DLZT }) => KH_DLZT === 'Y')

  /** `positions` are the places in `OQ00000708` that allow each state. */
  function changing(members: Row, caller: Caller, state: string, positions: Record<string, number>) {
    // Positions count from 1. With YYNNN, logging in (1) is allowed and auditing (3) is refused,
    // while YYYYY allows both. A state missing from positions gives no valid index and is refused
    // as well, so only the listed states are ever stored.
    const customer = qvr.find(members, caller)
    if (app.parameter('OQ00000708', caller.user)[positions[state] - 1] !== 'Y') refuse('没有此操作的权限！')
    return customer.U_KH_GDZT === '失败' ? refuse('客户已死单，不允许操作！') : customer
  }

  app.define({
    // This serves both editions, which is why both menus are passed.
    CC_KHBBQVR_ADD(_, { user }) {
      mustHaveModule(app, user, ['CC/CC_KHBBQVR/', 'CC/CC_KHBBPRUL/'])
      return { ...ownCompany(app, user), ...ownDepartment(app, user) }
    },
    CC_KHBBQVR_DL(members, caller) {
      const state = text(members.BDO?.DLZT)
      const customer = changing(members, caller, state, { Y: 1, N: 2 })
      // The audit has to be undone before the login can be cancelled.
      if (state === 'N' && customer.KH_SHZT === 'Y') refuse('已审核，不允许取消登录!')
      // A number is drawn only on the change to logged in, so repeating the request keeps the
      // place. Cancelling leaves the old number stored, and the next login draws a new one.
      if (state === 'Y' && customer.KH_DLZT !== 'Y') customer.KH_DLXH = app.next('KH_DLXH')
      Object.assign(customer, { KH_DLZT: state }, touched(caller.user))
    },
    CC_KHBBQVR_SH(members, caller) {
      const state = text(members.BDO?.SHZT)
      const customer = changing(members, caller, state, { Y: 3, N: 4, B: 5 })
      // An audited customer cannot go straight to B; the audit must first be set back to N.
      if (state === 'B' && customer.KH_SHZT === 'Y') refuse('已审核，不允许驳回!')
      Object.assign(customer, { KH_SHZT: state }, touched(caller.user))
    },
  })
}
