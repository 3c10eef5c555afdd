/** What an installer can do with a head-form order in the standard edition. */
import { askReply } from '@/logic/ask'
import { reviewRefusal } from '@/logic/DC/DC_MYWORK/mygcdview'
import { getCurUser, getServerFTPURL } from '@/logic/records'
import type { Row } from '@/logic/values'
import { usePage, type DocumentView, type MenuEntry } from '@/kit'
import { guarded, inspectionTexts, printExtras, type TaskActions } from '../taskOrders/actions'
import { acceptance, isAccepted, saleRefusal } from './work'

/**
 * The entries are built in a function handed to order.menu, which reads order.row at each call.
 * Hidden flags, refusals and the values passed to pages thus all belong to the row of that call,
 * not to the one present when the view was set up.
 */
export function useHeadMenu(order: DocumentView, actions: TaskActions) {
  const page = usePage()
  const accept = acceptance(order, 'DC_MYWORK_UPTJDBZ')
  /** A step page that starts with what is stored. */
  const step = (caption: string, name: string, stored: (order: Row) => Row): MenuEntry => ({
    caption,
    // `stored` is handed on uncalled, so the row it picks from is the one actions.step gives it,
    // not one captured here.
    run: () => actions.step(name, stored),
  })

  /** Whoever reviews the work does it on what he has seen. */
  async function review() {
    // This has to come before the row is read, since the check may load the order anew. If the
    // content has changed, nothing opens and the user must choose the entry again.
    if (!(await order.asSeen())) return
    const { row } = order
    const { U_GCRWD_ID: GCRWDID, U_GCRWD_KJDWID: KJDWID, U_GCRWD_RWLX: RWLX, U_GCRWD_XTMC: XTXX, OQ00000451 } = row
    const { U_GCRWD_SJS: SJS, U_GCRWD_DQJLRDH: JL, U_GCRWD_NBYSZT: NBYSZT } = row
    return guarded([reviewRefusal(row, getCurUser())], () =>
      page.open('html/DC/DC_PUB/GCD_SH', { GCRWDID, KJDWID, RWLX, XTXX, SJS, JL, NBYSZT, OQ00000451 }),
    )
  }

  /** Opens the editor of a new delivery note, whose defaults name what it is for. */
  async function deliver(operation: string, editor: string, source: Row) {
    // Without a reply no editor opens.
    const defaults = await askReply(operation)
    // Only the second element of the reply is extended, and `source` is spread last so that it
    // wins over a default of the same name. From [{ RESULT: 'Y' }, { CKID }] and { RWDID } comes
    // [{ RESULT: 'Y' }, { CKID, RWDID }].
    if (defaults) page.open(editor, { jSONDEF: [defaults[0], { ...defaults[1], ...source }, ...defaults.slice(2)] })
  }

  return order.menu(() => {
    const { row } = order
    // The check runs when the entry is chosen, before `run`. An order whose U_GCRWD_YWLX is "T"
    // gets the refusal text, one with "B" gets false and goes on.
    const ofSale = (run: () => unknown) => () => guarded([saleRefusal(row)], run)
    // Either false or the text to show. Any state but "未验收" blocks, an empty one too, and this
    // holds only for giving back, not for accepting.
    const underReview = row.U_GCRWD_NBYSZT !== '未验收' && '此单据已审核,不允许取消接单！'
    return [
      { caption: '接单', hidden: isAccepted(row), run: () => accept('Y') },
      { caption: '取消接单', hidden: !isAccepted(row), run: () => guarded([underReview], () => accept('N')) },
      { caption: '报价单', run: ofSale(actions.quotation.run) },
      actions.drawings,
      actions.annotation(),
      {
        caption: '打印预览',
        run: () => page.open('html/pub/BBDY', { ...printExtras(row), SKEWMPZ: row.SKEWMPZ, ServerFTPURL: getServerFTPURL() }),
      },
      { caption: '审核', run: review },
      step('完工措施', 'SHDQGD_WGCS', ({ U_GCRWD_WGCS: WGCS }) => ({ WGCS })),
      step('超期跟单', 'SHDQGD_CQGD', ({ U_GCRWD_CQGD: CQGD }) => ({ CQGD })),
      step('收款', 'SHDQGD_SK', ({ KJDW_JC: KJDWMC, U_GCRWD_SFJE: SKJE, XSSKLX_SKLXID, XSSKLX_SKLXMC, OQ00000855 }) => ({
        KJDWMC,
        SKJE,
        XSSKLX_SKLXID,
        XSSKLX_SKLXMC,
        OQ00000855,
      })),
      { caption: '过保', run: () => page.open('html/DC/DC_PUB/wbgbxxlist', { KHID: row.U_GCRWD_KHID }) },
      step('SN', 'GCD_WLSN', ({ U_GCRWD_WLSN: WLSN }) => ({ WLSN })),
      actions.referrer,
      { caption: '辅材发货单', run: ofSale(() => deliver('SD_FCSOTH_ADD', 'html/SD/SD_FCSOTH/FCSOTHEdit', { SOID: row.U_GCRWD_BJLLID })) },
      { caption: '维保发货单', run: () => deliver('SD_RWDTH_ADD', 'html/SD/SD_RWDTH/RWDTHEdit', { RWDID: row.U_GCRWD_ID }) },
      { ...step('照片说明', 'gcdzpsm', inspectionTexts), hidden: actions.settings.OQ00000848 !== 'Y' },
    ]
  })
}
