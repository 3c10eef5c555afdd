/** Customers that are firms: dealers and builders. Their own type (internal, domestic, foreign) lies in `U_KH_KHLX`. */
import { refuse, type Application, type Row } from '../../app'
import { contains, equals, userNamed, type Kind } from '../../declare'
import { companyName, companyOfDepartment, ownCompany, regionName } from '../../names'
import { columns, mustBeFilled, parametersFor, text } from '../../values'
import { customerKind, newCustomer, shownCustomer } from './customer'
import { customerLists } from './lists'

/**
 * `firmKind` closes over one of these. `type` is the value that rows hold in `KH_KHLX`, so it
 * decides both which customers belong to the kind and what a new one is stored as.
 */
interface Firm {
  type: 'F' | 'D'
  /** What refusals call them. */
  name: string
  /** The flag of the departments that serve them. */
  department: string
  /** The columns that only this kind saves. */
  own: (head: Row) => Row
}

/**
 * In the order of the table. `defaults` takes the first without a check, so each firm type needs
 * at least one category, or opening a new firm throws.
 */
export const categoriesOf = (app: Application, type: string) => app.table('KHFL').filter(({ KHFL_KHLX }) => KHFL_KHLX === type)
/**
 * Undefined both for an unknown id and for a user marked "Y"; any other mark, a blank one
 * included, counts as active.
 */
export const activeUser = (app: Application, id: unknown) =>
  app.table('USERS').find(({ USRID, USRTYBZ }) => USRID === id && USRTYBZ !== 'Y')

/**
 * `customerKind` is spread first, so the members named here replace its own and the rest stay as
 * they are there.
 */
export function firmKind(app: Application, { type, name, department, own }: Firm): Kind {
  const only = ({ KH_KHLX }: Row) => KH_KHLX === type
  return {
    ...customerKind(app),
    only,
    filters: {
      KJDWID: equals('KH_KJDWID'),
      KHXX: contains('KH_KHID', 'KH_MC', 'KH_JC', 'KH_DZ', 'KH_MOBILE'),
      TXY: userNamed(app, 'KH_TXYID'),
      TYBZ: equals('KH_TYBZ'),
      FL: equals('KH_FL'),
    },
    // The reply's `KH_KHLX` carries the firm's own type from `U_KH_KHLX`, "G" where it has none,
    // and not the F or D of the row. It must come after `...head` to win. `save` goes the opposite
    // way and writes the member `KHLX` to `U_KH_KHLX`.
    view(row, { user }) {
      const head = shownCustomer(app, row)
      return {
        ...head,
        ...customerLists(app, row.KH_KHID),
        ...parametersFor(app, user, 'OQ00000106'),
        KH_KHLX: row.U_KH_KHLX ?? 'G',
        KJDWMC: head.KJDW_JC,
        KHDQ_DQMC: regionName(app, row.KH_DQ),
        NBGSMC: companyName(app, row.KH_NBGSID),
        XTXXMC: head.XTXX,
        XXLYMC: head.U_XXLY_MC,
      }
    },
    defaults({ user }) {
      const serving = app.table('BM').find((row) => row.BM_KJDWID === user.KJDW && row[department] === 'Y')
      return {
        ...ownCompany(app, user),
        BMID: text(serving?.BM_BMID),
        BMMC: text(serving?.BM_MC),
        KHFLID: categoriesOf(app, type)[0].KHFL_FLID,
        ...parametersFor(app, user, 'OQ00000106'),
      }
    },
    // Company and adviser are written only when the firm is new. For a stored one the company
    // comes from its row, whatever the head sends, and the adviser is not checked, so a firm whose
    // adviser has since been disabled can still be saved.
    save(head, _members, { user }, stored) {
      const company = stored?.KH_KJDWID ?? head.KJDWID
      mustBeFilled(head, { MC: '客户名称' })
      if (companyOfDepartment(app, head.BMID) !== company) refuse('销售部门不属于该公司！')
      if (!stored && !activeUser(app, head.TXYID)) refuse('销售顾问不存在或已停用！')
      // Compared by identity, so a firm is no duplicate of itself. The same name may exist in
      // another company or in the other kind.
      const same = (other: Row) => other !== stored && only(other) && other.KH_KJDWID === company && text(other.KH_MC) === text(head.MC)
      if (app.table('KH').some(same)) refuse(`该公司已有同名的${name}！`)
      return {
        ...(!stored && { ...newCustomer(type, user), U_KH_GDZT: '有效', KH_QFJE: '', ...columns('KH_', 'KJDWID TXYID', head) }),
        ...columns('KH_', 'MC JC DZ DQ FL FRDB ZIP NBGSID YH YHZH SH FAX EMAIL LXR BZ', head),
        ...columns('U_KH_', 'BMID KHLX', head),
        ...columns('', 'QYRQ', head),
        ...own(head),
      }
    },
  }
}
