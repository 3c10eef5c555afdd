/** The contract edition: installations of contracts and service tasks, which are passed on, interrupted and handed in. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { list, whether } from '../../declare'
import { referrerName, userName } from '../../names'
import { photosOf } from '../../photos'
import { idsOf } from '../../rows'
import { columns, number, required, text, yesNo } from '../../values'
import { saleOfContract } from '../contracts'
import { drawingsOf } from '../intentions/drawings'
import { addPart, announce, crewOf, dropParts, followCrew, isLineForm, mustBeOpen, shown } from '../taskOrders/order'
import { groupsOf, headFilters, headTabs, headWork, isAccepted, saleOf, workIn } from './access'

/** A task is settled within so many days of its hand-in. */
const settlementDays = 30

const isService = ({ U_GCRWD_TYPE }: Row) => U_GCRWD_TYPE === 'W'
/**
 * Line forms and cartridge tasks are ruled out first; then either the contract workflow or the
 * service type is enough.
 */
export const inContractEdition = (order: Row) =>
  !isLineForm(order) && !order.cartridges && (order.U_GCRWD_WFID === 'CC_VFGCD' || isService(order))
const isInterrupted = ({ U_GCRWD_FWZDBZ }: Row) => U_GCRWD_FWZDBZ === 'Y'

export function defineContractEdition(app: Application) {
  const work = workIn(app, '/CC_MYWORK/', inContractEdition)
  // `toRead` is not passed, so someone who has handed a task on can open it but no longer change
  // it, unless still in its crew.
  const openTask = (members: Row, caller: Caller) => mustBeOpen(work.find(members, caller))

  const attributesOf = (order: Row) => app.name('U_RWLX', 'U_RWLX_ID', order.U_GCRWD_RWLX, 'RWLXSX')
  const isBriefing = (order: Row) => attributesOf(order).includes('交底')
  const hasReceipt = (order: Row) => !!app.find('VFHZD', 'VFHZD_RWDID', order.U_GCRWD_ID)
  // Drawings are looked up by customer, so those of any of the customer's intentions count for the
  // task. Categories may repeat, and the view removes the duplicates.
  const drawingCategories = ({ U_GCRWD_KHID }: Row): string[] =>
    app
      .table('U_KHYXDJ')
      .filter(({ U_KHYXDJ_KHID }) => U_KHYXDJ_KHID === U_GCRWD_KHID)
      .flatMap((intention) => drawingsOf(app, intention).map(({ U_KHTZ_TZFL }) => U_KHTZ_TZFL))

  function ofContract(order: Row) {
    const { VFHT_XMJLMC = '', VFHT_XMJLDH = '' } = app.find('VFHT', 'VFHT_ID', order.U_GCRWD_BJLLID) ?? {}
    return { VFHT_XMJLMC, VFHT_XMJLDH }
  }

  function mustBeDocumented(order: Row) {
    // A service task needs its visit date and a receipt, and returns before the rules on drawings
    // and photos.
    if (isService(order)) {
      required(order.JHSMRQ, '计划上门日期')
      return void (hasReceipt(order) || refuse('回执单不允许为空！'))
    }
    const own = groupsOf(app, order).filter(({ MIMAGE_RWLXID }) => MIMAGE_RWLXID === order.U_GCRWD_RWLX)
    // Type 04 needs a drawing of category 000006, a briefing one of either category, and other
    // types none.
    const needed = order.U_GCRWD_RWLX === '04' ? ['000006'] : isBriefing(order) ? ['000006', '000007'] : undefined
    const drawn = !needed || drawingCategories(order).some((category) => needed.includes(category))
    // A photo is needed in each case, and only groups of the task's own type count. A briefing
    // with a 000007 drawing but no photo is refused.
    if (!drawn || !own.some(({ MIMAGE_IMAGE }) => photosOf(MIMAGE_IMAGE).length)) refuse('图纸或照片未上传，不允许交单！')
  }

  app.define({
    CC_MYWORK_RUM: list({
      rows: work.rows,
      filters: { ...headFilters(app), FWZD: whether(isInterrupted) },
      tabs: headTabs,
      show: (order) => ({ U_GCRWD_FWZDYY: '', ...shown(app, order), ...ofContract(order) }),
    }),

    CC_MYWORK_VIEW(members, caller) {
      const order = work.find(members, caller, { toRead: true })
      // Kept in a variable because two of its fields are used again below, where later keys
      // replace those of the spread. JSZT turns to '2' only after more than 30 days: a hand-in 30
      // days ago still gives '1', one 31 days ago '2'.
      const view = headWork(app, order, caller)
      return {
        ...view,
        ...ofContract(order),
        // The bar names the standard process, through which a contract's tasks don't pass.
        OQ00000253: order.U_GCRWD_WFID === 'DC_GCD' ? view.OQ00000253 : 'N',
        U_GCRWD_ZHFWR: order.U_GCRWD_DQFWR,
        U_GCRWD_PGCS: order.U_GCRWD_PGCS ?? '1',
        U_GCRWD_JSZT: order.WGRQ && order.WGRQ < day(-settlementDays) ? '2' : '1',
        XTXXMC: view.U_GCXTFL_NAME,
        RWLXSX: attributesOf(order),
        KHTZLX: [...new Set(drawingCategories(order))].join(','),
        Isvfhzd: yesNo(hasReceipt(order)),
        JSDID: app.name('VFJSD', 'VFJSD_RWDID', order.U_GCRWD_ID, 'VFJSD_ID'),
        SO_SOID: (saleOf(app, order) ?? saleOfContract(app, order.U_GCRWD_BJLLID))?.SO_SOID ?? '',
        ZXSJSMC: referrerName(app, order.U_GCRWD_ZXSJSID),
        ZJWYMC: userName(app, order.U_GCRWD_ZJWYID),
        CCWYMC: userName(app, order.U_GCRWD_CCWYID),
      }
    },

    CC_MYWORK_JD(members, caller) {
      const order = openTask(members, caller)
      const { JDBZ, JHSMRQ, JHSMSJ, XTR }: Row = members.BDO ?? {}
      // The visit is kept only for an accepted service task. Other cases blank the fields, so
      // withdrawing an acceptance also removes the old appointment.
      const visit =
        JDBZ === 'Y' && isService(order)
          ? { JHSMRQ: required(JHSMRQ, '计划上门日期'), U_GCRWD_JHSMSJ: required(JHSMSJ, '计划上门时间'), U_GCRWD_XTR: text(XTR) }
          : { JHSMRQ: '', U_GCRWD_JHSMSJ: '', U_GCRWD_XTR: '' }
      Object.assign(order, visit, { U_GCRWD_JDBZ: yesNo(JDBZ === 'Y') })
    },

    /** The new workers share the pay equally; the first also gets what is left over, and the supervisor. */
    CC_MYWORK_PGZD(members, caller) {
      const order = openTask(members, caller)
      if (isAccepted(order)) refuse('已经接单，不允许操作！')
      if (isBriefing(order)) refuse('存在交底属性任务类型，不允许操作！')
      // Repeated ids are removed first, or one worker would take two shares. An unknown id is
      // refused here, before the old crew is dropped.
      const workers = [...new Set(idsOf(members.FWRYID))].map((id) => app.find('U_RYJBXX', 'U_RYJBXX_RYID', id) ?? refuse('人员不存在！'))
      if (!workers.length) refuse('请选择项目人员！')

      // The old crew has to be read before `dropParts`, since the supervisor is carried over from
      // it.
      const before = crewOf(app, order)
      const supervised = before.find(({ U_GCRWPG_JLID }) => U_GCRWPG_JLID)
      // Three workers get 33 each, and the first 100 - 66 = 34, so the shares always add up to
      // 100.
      const share = Math.floor(100 / workers.length)
      dropParts(app, 'GCPG', before)
      const crew = workers.map(({ U_RYJBXX_RYID: RYID, U_RYJBXX_XM: RYMC, U_RYJBXX_LXFS: RYDH }, place) => {
        const RYJSBL = place ? share : 100 - share * (workers.length - 1)
        const row = { XH: place + 1, KJDWID: order.U_GCRWD_KJDWID, RWDMXID: '', RYID, RYMC, RYDH, RYJSBL, BZ: `${caller.user.USRNAME}转单` }
        // The first worker starts from the whole old row that had a supervisor, and the new
        // columns then overwrite the worker's own data. For the others the spread adds nothing.
        return addPart(app, order, 'GCPG', { ...(!place && supervised), ...columns('U_GCRWPG_', Object.keys(row).join(' '), row) })
      })
      // A missing count stands for 1, as in the view, so the first handover stores '2'.
      order.U_GCRWD_PGCS = String((number(order.U_GCRWD_PGCS) || 1) + 1)
      // This is what lets the caller still open the task through `toRead` once the crew has been
      // replaced.
      order.passedOnBy = caller.user.USRID
      followCrew(app, order)
      announce(app, order, crew)
    },

    CC_MYWORK_UPTFWZD(members, caller) {
      const interrupts = members.BDO?.FWZDBZ === 'Y'
      // Ending an interruption also clears its reason. As long as the flag is set, the hand-in
      // below is refused.
      const U_GCRWD_FWZDYY = interrupts ? text(members.BDO.FWZDYY) : ''
      Object.assign(openTask(members, caller), { U_GCRWD_FWZDBZ: yesNo(interrupts), U_GCRWD_FWZDYY })
    },

    CC_MYWORK_WGJD(members, caller) {
      const order = openTask(members, caller)
      if (isInterrupted(order)) refuse('任务中断，不允许操作！')
      mustBeDocumented(order)
      const told = columns('U_GCRWD_', 'ZXSJSID ZXSJSDH YJXCJCSJ SFBG ZJWYID CCWYID WGBZ', members.BDO ?? {})
      if (!isService(order)) {
        // The clerk is waived for every type beginning with 04, while the drawing rule above looks
        // for exactly 04.
        if (!order.U_GCRWD_RWLX.startsWith('04')) required(told.U_GCRWD_ZJWYID, '质检文员')
        if (isBriefing(order)) required(told.U_GCRWD_ZXSJSID, '装修设计师')
      }
      // State 3 moves the task to the third tab, and WGRQ starts the days that the view counts
      // towards settlement.
      Object.assign(order, told, { U_GCRWD_ZT: '3', WGRQ: day(), U_GCRWD_WGWHR: caller.user.USRNAME })
    },
  })
}
