/** Distribution customers: the rows of `KH` of the kind "F". Their own type (internal, domestic, foreign) lies in `U_KH_KHLX`. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, equals } from '../../declare'
import { anyModule, mustHaveModule } from '../../rights'
import { columns, isNumber, money, number, parametersFor, sum, text } from '../../values'
import { customerKind, customerLists, mustHaveNoDocuments, newCustomer, regionName, shownCustomer } from '../customers'
import { total } from '../orders'
import { companyName, userName } from '../organisation'

/** What the customer has paid beyond its confirmed orders; a debt is negative. */
export function balance(app: Application, id: unknown) {
  const confirmed = app.table('SO').filter(({ SO_KHID, SO_ZT }) => SO_KHID === id && SO_ZT === 'F')
  return money(sum(confirmed, ({ SO_SOID, SO_YDKJE }) => number(SO_YDKJE) - number(total(app, SO_SOID))))
}

export function defineDealers(app: Application) {
  const categories = () => app.table('KHFL').filter(({ KHFL_KHLX }) => KHFL_KHLX === 'F')
  const isOwnCompany = (name: unknown) => app.table('KJDW').some(({ KJDW_JC, KJDW_QC }) => [KJDW_JC, KJDW_QC].includes(text(name)))
  const activeUser = (id: unknown) => app.table('USERS').find(({ USRID, USRTYBZ }) => USRID === id && USRTYBZ !== 'Y')

  const dealers = declare(
    app,
    'SO_PFKH',
    {
      ...customerKind(app),
      only: ({ KH_KHLX }) => KH_KHLX === 'F',
      menu: 'html/SO/SO_PFKH/',
      filters: {
        KJDWID: equals('KH_KJDWID'),
        KHXX: contains('KH_KHID', 'KH_MC', 'KH_JC', 'KH_DZ', 'KH_MOBILE'),
        TXY: (row, wanted) => userName(app, row.KH_TXYID).includes(wanted),
        TYBZ: equals('KH_TYBZ'),
        FL: equals('KH_FL'),
      },
      view: (row, { user }) => ({
        ...shownCustomer(app, row),
        ...customerLists(app, row.KH_KHID),
        ...parametersFor(app, user, 'OQ00000106'),
        KH_KHLX: row.U_KH_KHLX ?? 'G',
        KJDWMC: companyName(app, row.KH_KJDWID),
        KHDQ_DQMC: regionName(app, row.KH_DQ),
        NBGSMC: companyName(app, row.KH_NBGSID),
      }),
      defaults({ user }) {
        const department = app.table('BM').find(({ BM_KJDWID, BM_FXBZ }) => BM_KJDWID === user.KJDW && BM_FXBZ === 'Y')
        return {
          KJDWID: user.KJDW,
          KJDWJC: companyName(app, user.KJDW),
          BMID: text(department?.BM_BMID),
          BMMC: text(department?.BM_MC),
          KHFLID: categories()[0].KHFL_FLID,
          ...parametersFor(app, user, 'OQ00000106'),
        }
      },
      save(head, _members, { user }, stored) {
        const company = stored?.KH_KJDWID ?? head.KJDWID
        if (!text(head.MC)) refuse('客户名称不允许为空！')
        if (app.name('BM', 'BM_BMID', head.BMID, 'BM_KJDWID') !== company) refuse('销售部门不属于该公司！')
        if (!stored && !activeUser(head.TXYID)) refuse('销售顾问不存在或已停用！')
        const same = (other: Row) => other !== stored && other.KH_KJDWID === company && text(other.KH_MC) === text(head.MC)
        if (dealers.all().some(same)) refuse('该公司已有同名的分销客户！')
        return {
          ...(!stored && { ...newCustomer('F', user), U_KH_GDZT: '有效', KH_QFJE: '', ...columns('KH_', 'KJDWID TXYID', head) }),
          ...columns('KH_', 'MC JC DZ DQ MOBILE FL FRDB ZIP NBGSID YH YHZH SH FAX EMAIL LXR BZ', head),
          ...columns('U_KH_', 'BMID KHLX', head),
          ...columns('', 'QYRQ', head),
        }
      },
    },
    'RUN VIEW ADD SAVE',
  )

  app.define({
    SO_PFKH_SELKHFL: categories,
    SO_PFKH_ISNBGS({ MC }, { user }) {
      mustHaveModule(app, user, anyModule)
      return { NBGS: isOwnCompany(MC) ? 'Y' : 'N' }
    },
    SO_PFKH_DEL(members, caller) {
      mustHaveNoDocuments(app, dealers.editable(members, caller, 'CanDelete'))
      dealers.remove(members, caller)
    },
    SO_PFKH_UPTQFJE(members, caller) {
      const dealer = dealers.editable(members, caller)
      const amount = text(members.BDO?.QFJE)
      if (amount && (!isNumber(amount) || number(amount) < 0)) refuse('赊销额度必须是不小于0的数字！')
      dealer.KH_QFJE = amount && money(amount)
    },
    SO_PFKH_UPTTXY(members, caller) {
      const dealer = dealers.editable(members, caller)
      const { USRID } = activeUser(members.BDO?.XTXYID) ?? refuse('销售顾问不存在或已停用！')
      const alike = ({ KH_TXYID, KH_KJDWID }: Row) => KH_TXYID === dealer.KH_TXYID && KH_KJDWID === dealer.KH_KJDWID
      for (const row of members.BDO.PL === 'Y' ? dealers.visible(caller).filter(alike) : [dealer]) row.KH_TXYID = USRID
    },

    SO_PFSO_GETKHBYID(members, caller) {
      const dealer = dealers.findOffered(members, caller)
      return {
        ...shownCustomer(app, dealer),
        KHYE: balance(app, dealer.KH_KHID),
        U_YWLXWH_MC: app.name('U_YWLXWH', 'U_YWLXWH_ID', dealer.KH_FL, 'U_YWLXWH_MC'),
        BM_KJDWID: app.name('BM', 'BM_BMID', dealer.U_KH_BMID, 'BM_KJDWID'),
      }
    },
    NT_GETKHXX(members, caller) {
      const { KH_LXR, KH_MOBILE } = dealers.findOffered(members, caller)
      return { KH_DDLXR: text(KH_LXR), KH_DDLXRDH: text(KH_MOBILE) }
    },
  })
}
