/** Expense claims in both versions and from the office entry, with their claim types and expense items. */
import type { Application, Caller, Row } from '../../app'
import { contains, declare, equals, list, oneOf, type Documents } from '../../declare'
import { addMenu } from '../../menu'
import { anyModule, defineFor } from '../../rights'
import { sentRows } from '../../values'
import { defineProcess } from '../../workflow'
import { firstKind, secondKind } from './claims'
import { seedClaims, seedItems } from './rows'

/**
 * Connects expense claims with the application: parameters, menus, two approval processes, the
 * declared documents, further commands and the demo rows. Both versions take the same three steps,
 * but under separate process ids, and these ids tell their claims apart in the shared table. The
 * office entry has no documents of its own and saves through the first version. Seeding stands
 * last because it creates its claims through both declared documents.
 */
export const needs = ['orders']

const steps = [
  { id: '0010', name: '填写报销单' },
  { id: '0020', name: '部门经理审批', roles: ['XSJL'] },
  { id: '0030', name: '财务审核', roles: ['CW'] },
]

export default function expenses(app: Application) {
  app.setParameters({ OQ00000631: 'Y', OQ00000134: '' })
  // Takes the value that ZWTU026 has at this moment, so that entry must be set before this
  // function runs.
  app.permissions.OQ00000134 = app.permissions.ZWTU026
  const roles = ['XSJL', 'CW', 'ZJL', 'KF']
  addMenu(
    app,
    '财务管理',
    { name: '费用报销', url: 'html/ER/ER_FYBXWHNEW/feiyongbaoxiao', icon: 'expense.svg' },
    { name: '分类报销', url: 'html/ER/ER_FYBXWH/feiyongbaoxiao', icon: 'categories.svg', roles },
  )
  addMenu(app, '办公协同', { name: '快速报销', url: 'html/oa/feiyongbaoxiaoadd', icon: 'wallet.svg', roles, rank: 60 })
  defineProcess(app, { id: 'FY_BXD', name: '分类报销审批', view: 'ER/ER_FYBXWH/feiyongbaoxiaoview', steps })
  defineProcess(app, { id: 'ER_FYBXD', name: '费用报销审批', view: 'ER/ER_FYBXWHNEW/feiyongbaoxiaoview', steps })

  const first = declare(app, 'ER_FYBXWH', firstKind(app), 'RUN ADD SAVE DEL')
  const second = declare(app, 'ER_FYBXWHNEW', secondKind(app), 'RUN ADD SAVE DEL')
  // The clients send the claim's id as BXID, while the declared documents know it as FYBXDID. One
  // function translates for both versions.
  const viewOf =
    (claims: Documents) =>
    ({ BXID, WFINST }: Row, caller: Caller) =>
      claims.view({ FYBXDID: BXID, WFINST }, caller)

  app.open('BXDDY', 'BXDDY_BXDID BXDDY_BXDMC BXDDY_KJDWID BXDDY_TYBZ')
  app.open('KH', 'KH_KHID KH_MC KH_TYBZ')
  app.define({
    ER_FYBXWH_VIEW: viewOf(first),
    ER_FYBXWHNEW_VIEW: viewOf(second),
    /** Makes a claim of the first version, which then waits among the user's tasks. */
    OA_ADDFYBX(members, caller) {
      // The office form names the payee once, but the first version keeps it in the lines, so it
      // is copied into each of them.
      const { ZFDX, ZFDXID, ZFDXMC } = members
      const FYBXDMX = sentRows(members.DETAIL).map((item, index) => ({
        XH: index + 1,
        FYXMID: item.FYXMID,
        FFYRQ: item.FFYMXRQ,
        LFYRQ: item.LFYMXRQ,
        YBFYJE: item.FYMXJE,
        BZ: item.MXBZ,
        ...{ ZFDX, ZFDXID, ZFDXMC },
      }))
      // SQBM also fills CDBM and replaces a CDBM that was sent. Going through `save` applies the
      // same checks as the full form: filled company, department and date, a type of that company,
      // known items and valid amounts.
      return first.save({ BDO: { ...members, CDBM: members.SQBM }, FYBXDMX }, caller)
    },
  })
  defineFor(app, anyModule, {
    OA_GETFYXM: list({
      // The filter FYXM compares the claim type's id, not the item's. It can do so because every
      // seeded item carries the columns of its type.
      rows: () => app.table('FYXM'),
      filters: { KJDWID: equals('FYXM_KJDWID'), FYXM: equals('BXDDY_BXDID') },
      // Repeats two columns under a second name and leaves the original ones in the reply.
      show: (item) => ({ ...item, BXDDYXM_FYXMID: item.FYXM_FYXMID, BXDDY_SFKZWL: item.FYXM_SFKZWL }),
    }),
    DLG_BXDDY_RUN: list({
      rows: () => app.table('BXDDY'),
      filters: { KJDWID: equals('BXDDY_KJDWID'), ID: contains('BXDDY_BXDID'), MC: contains('BXDDY_BXDMC') },
    }),
    DLG_FYXM_RUN: list({
      // LXID narrows the items to claim types and FYXMLIST to the items themselves.
      rows: () => app.table('FYXM'),
      filters: { KJDWID: equals('FYXM_KJDWID'), LXID: oneOf('BXDDY_BXDID'), FYXMLIST: oneOf('FYXM_FYXMID') },
    }),
  })

  seedItems(app)
  seedClaims(app, first, second)
}
