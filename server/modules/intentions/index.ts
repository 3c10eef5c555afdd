/** The intentions that open a sale, with their drawings. Presales keeps the same records as "customer drawings". */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { asShown, contains, documents, equals, from, list, oneOf, until } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { sentStrip } from '../../photos'
import { byScope } from '../../rights'
import { idsOf } from '../../rows'
import { columns, isNumber, text } from '../../values'
import { defineProcess, end } from '../../workflow'
import { defineDrawings, drawingsOf, dropDrawings, replaceDrawings } from './drawings'
import { customerColumns, shown, stateOf, viewed } from './intention'
import { seed } from './rows'

export const needs = ['customers']

export default function intentions(app: Application) {
  const roles = ['XSGW', 'GCXS', 'XSJL', 'ZJL', 'SJS']
  addMenu(
    app,
    '销售管理',
    { name: '客户意向', url: 'html/SO/SO_KHYXSJ/khyxlist', icon: 'intention.svg', roles, rank: 20 },
    { name: '客户图纸', url: 'html/CC/CC_KHTZ/khtzlist', icon: 'drawing.svg', roles, folder: clientEditions },
  )
  defineProcess(app, {
    id: 'ZWT_KHYXSJ',
    name: '客户意向设计',
    view: 'SO/SO_KHYXSJ/khyxview',
    steps: [
      { id: '0010', name: '登记意向' },
      { id: '0020', name: '方案设计', roles: ['SJS'] },
      { id: '0030', name: '方案审核', roles: ['XSJL', 'ZJL'] },
    ],
    // `all` is declared further down. That works because this runs only when a process ends, after
    // the whole function has finished. A rejected intention is voided, an approved one is left as
    // it is.
    ended(instance, approved) {
      const intention = all.byInstance(instance)
      if (intention && !approved) intention.U_KHYXDJ_ZF = 'Y'
    },
  })

  const all = documents(app, {
    title: '意向单',
    table: 'U_KHYXDJ',
    key: 'U_KHYXDJ_ID',
    id: 'YXID',
    prefix: 'YX',
    menu: ['html/SO/SO_KHYXSJ/', 'html/CC/CC_KHTZ/'],
    company: 'U_KHYXDJ_KJDWID',
    approval: { process: 'ZWT_KHYXSJ', summary: ({ KH_MC, U_KHYXDJ_KHDZ }) => `${KH_MC} ${U_KHYXDJ_KHDZ}` },
    show: (row) => shown(app, row),
    view: (row) => ({ ...viewed(app, row), KHTZXX: JSON.stringify(drawingsOf(app, row)) }),
    // A sales order that names the intention as its source blocks the deletion with this text; a
    // falsy result allows it.
    inUse: ({ U_KHYXDJ_ID }) => app.find('SO', 'U_SO_LLDID', U_KHYXDJ_ID) && '该意向单已有销售订单，不能删除！',
    /** Each of the two editors sends only its own members. */
    save(head, _members, _caller, stored) {
      const customer = app.find('KH', 'KH_KHID', head.KHID) ?? refuse('客户不存在！')
      // An empty or missing estimate passes; only a text that is no number is refused.
      if (text(head.YGJG) && !isNumber(head.YGJG)) refuse('预估价必须是数字！')
      // Later spreads win. The defaults apply to a new intention only. The customer's columns are
      // taken over when the intention is new or its customer changes, so saving again doesn't undo
      // an address edited before. An address sent in `head` replaces the customer's. The systems
      // may arrive as `XTXX` or `GMYX` and are stored joined by ";".
      return {
        ...(!stored && { CJRQ: day(), U_KHYXDJ_ZF: 'N', U_KHYXDJ_JJCD: '0' }),
        ...(stored?.U_KHYXDJ_KHID !== customer.KH_KHID && customerColumns(customer)),
        ...columns('U_KHYXDJ_', 'BMID KHDZ SJS SJS=SJSID PP JJCD YGJG WTR FZX TCBJ KHYQ BZ TZFL', head),
        ...columns('', 'FASJ KCSJ YJSJ', head),
        U_KHYXDJ_XTXX: idsOf(head.XTXX ?? head.GMYX).join(';'),
      }
    },
  })
  seed(app, all)
  defineDrawings(app, all)

  // The editors send the key as `BDO.ID`, while `all` looks for it under `YXID`.
  const keyed = (members: Row) => ({ ...members, YXID: members.BDO?.ID })
  const scope = byScope(app, 'U_KHYXDJ_WFINST')
  const customer = contains('U_KHYXDJ_KHID', 'KH_MC', 'U_KHYXDJ_KHDZ', 'U_KHYXDJ_KHDH')
  // Voided wins over whatever the process says: `C` for voided, `F` once the process has ended,
  // `I` for everything between.
  const state = (row: Row) => (row.U_KHYXDJ_ZF === 'Y' ? 'C' : stateOf(app, row).U_KHYXDJ_WPID === end ? 'F' : 'I')

  app.define({
    SO_KHYXSJ_RUN: all.list({
      filters: {
        WFLX: scope,
        KHXX: customer,
        TXYXX: asShown((row) => shown(app, row), contains('U_KHYXDJ_TXYID', 'U_KHYXDJ_XSGW')),
      },
    }),
    SO_KHYXSJ_VIEW: all.view,
    SO_KHYXSJ_SAVE: (members, caller) => all.save(keyed(members), caller),
    SO_KHYXSJ_DEL(members, caller) {
      // The row is fetched first, because its id is still needed after the removal to drop its
      // drawings. Drawings filed under the project have another owner id and stay.
      const row = all.find(keyed(members), caller)
      all.remove(keyed(members), caller)
      dropDrawings(app, ({ U_KHTZ_YXID }) => U_KHTZ_YXID === row.U_KHYXDJ_ID)
    },

    CC_KHTZ_RUN: all.list({
      // Newest first. `toSorted` returns a copy, so the order of the source rows is left alone.
      rows: (_, caller) => all.visible(caller).toSorted((a, b) => b.CJRQ.localeCompare(a.CJRQ)),
      filters: {
        ID: contains('U_KHYXDJ_ID'),
        SWLX: scope,
        KHXX: customer,
        // Several states can be asked for at once; a row passes when its own is among them.
        ZF: (row, wanted) => idsOf(wanted).includes(state(row)),
        RQS: from('CJRQ'),
        RQE: until('CJRQ'),
        // Compares whole ids: a row with `2001;30` is found by 30 but not by 3. One common id is
        // enough.
        GMYX: (row, wanted) => idsOf(wanted).some((id) => row.U_KHYXDJ_XTXX.split(';').includes(id)),
        TZFL: equals('U_KHYXDJ_TZFL'),
      },
    }),
    CC_KHTZ_KHXX({ KHID }, caller) {
      // The customer is turned into the columns of an intention that is never stored, so that
      // `mayRead` can apply the same rights as for real intentions.
      const taken = customerColumns(app.find('KH', 'KH_KHID', KHID) ?? refuse('客户不存在！'))
      if (!all.mayRead(taken, caller)) refuse('没有此客户的权限！')
      // The designer is suggested from the first intention found for this customer, and is empty
      // if there is none.
      const row = shown(app, { ...taken, U_KHYXDJ_SJS: app.find('U_KHYXDJ', 'U_KHYXDJ_KHID', KHID)?.U_KHYXDJ_SJS ?? '' })
      // Each pair reads as new name, then source: the intention's columns go back to the client
      // under the names of customer columns.
      return columns(
        '',
        'KH_KHID=U_KHYXDJ_KHID KH_MC KH_DZ=U_KHYXDJ_KHDZ BM_MC U_KH_BMID=U_KHYXDJ_BMID KH_TXY=U_KHYXDJ_XSGW KH_TXYID=U_KHYXDJ_TXYID SJSMC KSBJ_SJSID=U_KHYXDJ_SJS',
        row,
      )
    },
    SAVEKHTZ(members, caller) {
      // The strip is read before anything is saved, so one that is refused leaves the intention
      // untouched.
      const strip = sentStrip(members.IMG, caller.files, '图纸')
      // The key comes from the result of the save, since a new intention has none before it.
      const { YXID } = all.save(keyed(members), caller)
      replaceDrawings(app, all.byKey(YXID)!, strip)
      // Clients read the key from the eleventh character on.
      caller.message = `图纸保存成功，单号：${YXID}`
    },

    NT_GETCXKHYXDJ: list({
      // Voided intentions are left out, as this list serves to choose one and not to look them up.
      rows: (_, caller) => all.offered(caller).filter(({ U_KHYXDJ_ZF }) => U_KHYXDJ_ZF !== 'Y'),
      filters: {
        LLDID: contains('U_KHYXDJ_ID'),
        KHID: contains('U_KHYXDJ_KHID'),
        KHXX: customer,
        BMID: oneOf('U_KHYXDJ_BMID'),
        KJDWID: equals('U_KHYXDJ_KJDWID'),
      },
      show: (row) => shown(app, row),
    }),
    NT_GETKHYXDJBYID: (members, caller) => shown(app, all.findOffered(members, caller)),
  })
}
