/** What the views of all forms do with their order, the installers' too. The order is a `useDocument` whose row holds the head. */
import { reactive, watch } from 'vue'
import { confirm, toast } from '@/platform/dialogs'
import { ask, askReply, pack } from '@/logic/ask'
import { closedRefusal, editRefusal, isFromSale } from '@/logic/DC/taskOrder'
import { useParameters } from '@/logic/tavopub'
import { textOf, type Row } from '@/logic/values'
import { usePage, type DocumentView, type MenuEntry } from '@/kit'
import { decidesOnRemark } from './remark'

/** The columns behind the extras of the print preview. */
const printed = {
  KJDWJC: 'KJDW_JC',
  RWDID: 'U_GCRWD_ID',
  KHMC: 'U_GCRWD_KHMC',
  KHDZ: 'U_GCRWD_KHDZ',
  CJRQ: 'U_GCRWD_CJRQ',
  FWRQ: 'U_GCRWD_FWRQ',
  DQFWR: 'U_GCRWD_DQFWR',
  FWNR: 'U_GCRWD_FWNR',
  WLSN: 'U_GCRWD_WLSN',
  SFJE: 'U_GCRWD_SFJE',
  KJDWZH: 'KJDW_ZH',
  KJDWTEL: 'KJDW_TEL',
  KJDWQC: 'KJDW_QC',
}

export const printExtras = (order: Row) => Object.fromEntries(Object.entries(printed).map(([extra, column]) => [extra, order[column]]))

/** Runs an action unless one of the refusals holds; the first that does is shown. */
export function guarded(refusals: (string | false)[], action: () => unknown) {
  const refusal = refusals.find(Boolean)
  return refusal ? toast(refusal) : action()
}

/** A swipe row's button that asks, has the server take the row away, and then drops it. */
export const removal = (caption: string, question: string, operation: string, members: Row, drop: () => void): MenuEntry => ({
  caption,
  run: async () => (await confirm(question, { ok: '确认' })) && (await ask(operation, members)) && drop(),
})

/** `asked` are the parameters that the view reads at its start; they come as `settings`, where what isn't set keeps its default. */
export function useTaskActions(order: DocumentView, asked: string) {
  const page = usePage()
  const settings = reactive<Row>({ OQ00000665: 'Y', OQ00000689: 'N', OQ00000239: 'YY' })
  const take = (values: Row = {}) => Object.entries(values).forEach(([id, value]) => textOf(value) && (settings[id] = value))
  useParameters(asked, take)
  watch(
    () => order.row.OQ00000239,
    (OQ00000239) => take({ OQ00000239 }),
  )

  /** The order as the step pages want it named, and as `BDO` does. */
  const keys = () => ({ RWDID: order.row.U_GCRWD_ID, KJDWID: order.row.U_GCRWD_KJDWID })
  const record = () => ({ ID: order.row.U_GCRWD_ID, KJDWID: order.row.U_GCRWD_KJDWID })
  /**
   * Opens one of the step pages for this order. Extras from a function are what the page starts with and replaces:
   * it gets them from the order as it is now, or with `orShown` at least from the one that is shown.
   */
  async function step(name: string, extras: Row | ((order: Row) => Row) = {}, options?: { orShown: boolean }) {
    const given = typeof extras === 'function' ? (await order.fresh(options)) && extras(order.row) : extras
    if (given) page.open(`html/DC/DC_PUB/${name}`, { ...keys(), ...given })
  }
  /** Posts an operation that answers with a message for the user. */
  async function report(operation: string, members: Row) {
    const reply = await askReply(operation, members)
    if (textOf(reply?.[0].MSG)) toast(reply![0].MSG)
    return !!reply
  }

  return {
    settings,
    keys,
    record,
    step,
    report,

    edit: (editor: string): MenuEntry => ({
      caption: '编辑',
      run: () =>
        guarded(
          [closedRefusal(order.row), editRefusal(settings.OQ00000239)],
          async () =>
            (await order.may('CanEdit')) && page.open(editor, { TYPE: 'EDIT', RWDXX: order.reply, OQ00000167: order.row.OQ00000167 }),
        ),
    }),
    remove: (operation: string): MenuEntry => ({
      caption: '删除',
      run: async () => (await order.may('CanDelete')) && order.remove(operation, { record: record() }),
    }),
    quotation: { caption: '报价单', run: () => page.open('html/pub/XSBJD', { SOID: order.row.U_GCRWD_BJLLID }) },
    drawings: {
      caption: '图纸',
      run() {
        const { U_GCRWD_KHID: KHID, U_SO_LLDID: YXID, SO_XMID: XMID } = order.row
        page.open('html/pub/selKHTZ', settings.OQ00000665 === 'Y' ? { KHID, YXID, XMID } : { KHID, XMID })
      },
    },
    annotation: (): MenuEntry => ({
      caption: '批注',
      hidden: order.row.OQ00000265 !== 'Y',
      run: () => step('GCD_BZ', ({ U_GCRWD_BZ: BZ }) => ({ BZ })),
    }),
    referrer: {
      caption: '推单人',
      run: () =>
        step('GCD_TDR', ({ KJDW_JC: KJDWMC, U_GCRWD_TDRMC, KHTDR, U_GCRWD_TDRDH: TDRDH }) => ({
          KJDWMC,
          TDR: textOf(U_GCRWD_TDRMC) || KHTDR,
          TDRDH,
        })),
    },
    print: { caption: '打印预览', run: () => page.open('html/pub/BBDY', printExtras(order.row)) },
    refreshCollection: { caption: '刷新回款', run: () => report('DC_SXHK_RUN', { SOID: order.row.U_GCRWD_BJLLID, ...keys() }) },

    /** The link "报价明细": the server writes the quotation's lines into the remark, unless its question is left open. */
    async fillRemark() {
      if (!isFromSale(order.row.U_GCRWD_YWLX, order.row.U_GCRWD_BJLLID)) return
      // Somebody may have written a remark since, and an empty one is replaced unasked.
      if (!(await order.fresh())) return
      const kept = (order.row.BZ !== '' || !!textOf(order.row.U_GCRWD_BZ)) && (await decidesOnRemark())
      if (kept === undefined) return
      const BZ = kept ? 'Y' : 'N'
      if (await ask('DC_GCD_UPTBZBYSOMXINF', pack({ ...record(), BZ }, 'bdo'))) await order.renew()
    },
  }
}
export type TaskActions = ReturnType<typeof useTaskActions>

/** The buttons of a photo pane: `open` opens the photo page, to delete with these further extras. */
export const photoButtons = (open: (extras?: Row) => unknown, deleting: Row) => [
  { caption: '编辑照片', icon: 'edit' as const, run: () => open() },
  { caption: '删除照片', icon: 'trash' as const, run: () => open(deleting) },
]

/** The four texts of the inspection, as the photo pages take them. */
export const inspectionTexts = (order: Row) =>
  Object.fromEntries([2, 3, 4, 5].map((place) => [`RWDBZ${place}`, order[`U_GCRWD_BZ${place}`]]))

/** The extras of the head form's photo page. It sends the inspection's texts back with a delete too, so it always gets them. */
export function photoExtras(order: Row) {
  const { U_GCRWD_KHID: KHID, U_GCRWD_BJLLID: SOID, U_GCRWD_XTMC: XTID, U_GCRWD_RWLX: RWDLX } = order
  const { Isthumb, IMG, OQ00000266, IMGFL, OQ00000270 } = order
  return { KHID, SOID, XTID, RWDLX, ...inspectionTexts(order), Isthumb, IMG, OQ00000266, IMGFL, OQ00000270 }
}
