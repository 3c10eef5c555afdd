/** What only the view of the line form does: claiming, completion as a whole, and the buttons of its panes. */
import { askYesOrNo, toast } from '@/platform/dialogs'
import { ask, pack } from '@/logic/ask'
import { closedRefusal, settlementRefusal } from '@/logic/DC/taskOrder'
import { parameters } from '@/logic/tavopub'
import { commaList, rowsOf, textOf, type Row } from '@/logic/values'
import { usePage, type DocumentView, type MenuEntry } from '@/kit'
import { guarded, removal, type TaskActions } from './actions'

/**
 * TYPE stands beside the packed record here, whereas `change` packs it together with the record.
 */
const deleting = (record: Row) => ({ ...pack(record, 'bdo'), TYPE: 'DEL' })

export function useLineActions(order: DocumentView, { keys, record, step, report }: TaskActions) {
  const page = usePage()
  const change = (TYPE: 'Y' | 'N') => pack({ ...record(), TYPE }, 'bdo')
  // Compared as text, so a state that comes as the number 3 counts too.
  const completed = () => textOf(order.row.U_GCRWD_ZT) === '3'
  const claimed = () => order.row.U_GCRWD_QDRID !== ''

  async function claim(type: 'Y' | 'N') {
    // The right is checked before anything is posted, and the order is loaded again only if the
    // server has answered.
    if ((await order.may('CanEdit')) && (await report('DC_GCRNEW_UPTQD', change(type)))) await order.renew()
  }
  async function reopen() {
    // A declined question sends nothing, and a failed request leaves out both the success message
    // and the reload.
    if (!(await askYesOrNo('是否取消整单完工？')) || !(await ask('DC_GCRNEW_UPTZDWG', change('N')))) return
    toast('成功取消整单完工！')
    await order.renew()
  }

  /** The pages of collections and hand-ins. */
  const booking = (name: string, OLDINF?: Row) =>
    page.open(`html/DC/DC_PUB/${name}`, { TYPE: OLDINF ? 'EDIT' : 'ADD', sKJDWIDLIST: keys().KJDWID, sRWDID: keys().RWDID, OLDINF })
  // Gives a function, so that the refusal is judged by the order at the time of the tap and not
  // when the view is set up.
  const addBooking = (name: string) => () => guarded([closedRefusal(order.row)], () => booking(name))
  /** Corrects a row of the order's `list` as it is now; `keys` are the columns that tell it from the others. */
  async function correct(name: string, list: string, keys: string[], row: Row) {
    // The row on the screen may be out of date, so its counterpart is looked up in the freshly
    // loaded order. If loading fails or the row has gone meanwhile, no page opens. The parameter
    // `keys` hides the outer function of that name here; `booking` still uses the outer one.
    const stored =
      (await order.fresh()) && rowsOf(order.row[list]).find((now) => keys.every((key) => textOf(now[key]) === textOf(row[key])))
    if (stored) booking(name, stored)
  }

  return {
    // A function like the other menus, so that `hidden` and `refusal` follow the order as it is at
    // each call.
    completion: (): MenuEntry[] => [
      {
        caption: '整单完工',
        hidden: completed(),
        refusal: closedRefusal(order.row, '该任务单已完工或已作废，不能操作！'),
        run: () => step('gcdnew_zdwg'),
      },
      { caption: '取消整单完工', hidden: !completed(), run: reopen },
    ],
    claims: (): MenuEntry[] => [
      { caption: '抢单', hidden: claimed(), run: () => claim('Y') },
      { caption: '取消抢单', hidden: !claimed(), run: async () => (await askYesOrNo('是否取消抢单？')) && claim('N') },
    ],

    dispatch: () =>
      guarded([closedRefusal(order.row)], async () => {
        // The right is asked for at each tap. The user may leave the view while waiting, hence the
        // test of `inView` before a message or a page appears.
        const values = await parameters('OQ00000206')
        if (values && page.window.inView)
          guarded([values.OQ00000206 === 'N' && '没有派工权限，不能操作！'], () => step('gcrwpgnew', { SOID: order.row.U_GCRWD_BJLLID }))
      }),
    ofLine({ GCRWDMX_RWDMXID }: Row, drop: () => void): MenuEntry[] {
      const line = { ...keys(), RWDMXID: textOf(GCRWDMX_RWDMXID) }
      // The server decides whether the line may still be edited; without its consent the page
      // stays closed.
      const edit = async () =>
        (await ask('DC_GCRWPG_CANEDIT', pack(line, 'bdo'))) && step('gcrwpgnew', { TYPE: 'EDIT', ...line, SOID: order.row.U_GCRWD_BJLLID })
      return [
        { caption: '编辑', run: () => guarded([closedRefusal(order.row, '该任务单已完工或者已作废，不允许操作！')], edit) },
        removal('取消派工', '确认取消派工吗？', 'DC_GCRWPG_DEL', deleting(line), drop),
      ]
    },

    collect: addBooking('gcrwsknew'),
    ofCollection: (row: Row, drop: () => void): MenuEntry[] => [
      { caption: '修改', run: () => correct('gcrwsknew', 'GCSK', ['U_GCRWSK_XH'], row) },
      removal('删除', '确认删除该收款记录？', 'DC_GCRWSK_DEL', deleting({ XH: textOf(row.U_GCRWSK_XH) }), drop),
    ],

    handIn: addBooking('gcrwjdnew'),
    ofHandIn(row: Row, drop: () => void): MenuEntry[] {
      // A hand-in is told apart by its number together with its line, so both go into the
      // deletion, just as `correct` compares both columns.
      const handIn = { ...record(), XH: textOf(row.U_GCRWJD_XH), RWDMXID: textOf(row.U_GCRWJD_RWDMXID) }
      return [
        { caption: '修改', run: () => correct('gcrwjdnew', 'GCRWJD', ['U_GCRWJD_XH', 'U_GCRWJD_RWDMXID'], row) },
        removal('删除', '确认删除该交单记录？', 'DC_GCRWJD_DEL', deleting(handIn), drop),
      ]
    },

    settle: () => guarded([settlementRefusal(order.row)], () => step('gcrwjsnew', { TYPE: 'ADD' })),
    ofWage: ({ U_GCRWDJSMX_RWDMXID: RWDMXID }: Row): MenuEntry[] => [
      { caption: '编辑', run: () => step('gcrwjsnew', { TYPE: 'EDIT', RWDMXID }) },
    ],

    // `more` is spread last, so a caller can replace the blanks, for example IMG.
    photos(more: Row = {}) {
      const { U_GCRWD_XTMC: XTMC, OQ00000224, OQ00000270 } = order.row
      return step('gcdnewimg', { optTYPE: 'GCDNEW', XTJDXH: '', XTJDMC: '', XTMC, IMG: '', OQ00000224, OQ00000270, ...more })
    },
    async approveSteps() {
      if (!(await order.asSeen()) || !(await askYesOrNo('是否审核所有未审核的进度？'))) return
      const open = rowsOf(order.row.IMG).filter(({ GCRWDJD_ZT }) => GCRWDJD_ZT === 'I')
      if (open.length && (await report('DC_GCDNEW_RWDJDSH', { RWDJDIDLIST: commaList(open, 'GCRWDJD_RWDJDID'), ...keys() })))
        await order.renew()
    },
  }
}
