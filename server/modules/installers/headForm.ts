/** The head form: an installer works on whole orders, and reports their progress by stage. */
import { refuse, type Application, type Row } from '../../app'
import { list } from '../../declare'
import { idsOf } from '../../rows'
import { money, parametersFor, required, sum, text, yesNo } from '../../values'
import { linesOf, shownLine } from '../orders/order'
import { addPart, dropParts, isLineForm, mustBeOpen, partsOf, shown } from '../taskOrders/order'
import { headFilters, headTabs, headWork, saleOf, workIn } from './access'

/** The category of indoor units. */
const indoorUnits = '103'
/**
 * States not listed here, and a missing one, are filtered as '未审核'.
 */
const reviewStates: Record<string, string> = { 验收通过: '审核', 整改: '整改' }

export function defineHeadForm(app: Application) {
  // The workflow DC_GCD divides these orders from contract tasks, and the other two conditions
  // leave out line forms and cartridge orders.
  const work = workIn(app, '/DC_MYWORK/', (order) => !isLineForm(order) && order.U_GCRWD_WFID === 'DC_GCD' && !order.cartridges)
  const stages = () => app.table('U_RWLX').filter(({ RWLXFL }) => RWLXFL === '工程进度')
  // Reports keep the order of the task's parts, so the last one found is the one added last.
  const reportsOn = (order: Row, stage: string) => partsOf(app, order, 'GCJD').filter(({ GCJD_RWLX }) => GCJD_RWLX === stage)

  /** What the sales order behind a task asks for, and how it was delivered. */
  function ofSale({ SO_SOID, SO_SGYQ = '', SO_TSPSYQ = '', YJKGRQ = '' }: Row) {
    const lines = linesOf(app, SO_SOID).map((line) => shownLine(app, line))
    const units = lines.filter(({ U_WL_WLZL }) => U_WL_WLZL === '1')
    // The category isn't read from the shown line but looked up through the material. NWJSL then
    // adds up quantities, not lines: two lines of 2 and 4 give '6'.
    const indoors = lines.filter(({ SOMX_WLID }) => app.name('WL', 'WL_WLID', SOMX_WLID, 'WL_PLID') === indoorUnits)
    const notes = app.table('SOTH').filter(({ SOTH_SOID }) => SOTH_SOID === SO_SOID)
    return {
      SO_SGYQ,
      SO_CHYQ: SO_TSPSYQ,
      YJAZRQ: YJKGRQ,
      JX: units.map(({ WL_MC, WL_GG }) => `${WL_MC} ${WL_GG}`).join('\n'),
      NWJSL: String(sum(indoors, 'SOMX_XQSL')),
      QTPSDFH: notes.map(({ U_SOTH_THR, U_SOTH_THRDH, SOTH_THDID, JHRQ }) => ({ U_SOTH_THR, U_SOTH_THRDH, SOTH_THDID, WHRQ: JHRQ })),
    }
  }
  /** Wages are paid once the work has passed its review. */
  const costsOf = (order: Row) =>
    partsOf(app, order, 'JSMX').map(({ RYJSJE }) => ({
      SFXJ_FKJE: money(RYJSJE),
      FKJE: money(order.U_GCRWD_NBYSZT === '验收通过' && RYJSJE),
    }))

  app.define({
    DC_MYWORK_RUN: list({
      rows: work.rows,
      filters: {
        ...headFilters(app),
        // One report on any of the wanted stages is enough.
        GCJD: (order, wanted) => idsOf(wanted).some((stage) => reportsOn(order, stage).length),
        SHZT: ({ U_GCRWD_NBYSZT }, wanted) => (reviewStates[U_GCRWD_NBYSZT] ?? '未审核') === wanted,
      },
      tabs: headTabs,
      show: (order) => shown(app, order),
    }),

    DC_MYWORK_VIEW(members, caller) {
      const order = work.find(members, caller)
      // A task may have no sale, and then the spread below adds none of its fields. The stages are
      // listed in full all the same: one without a report shows only its id and name.
      const sale = saleOf(app, order)
      return {
        ...headWork(app, order, caller),
        ...parametersFor(app, caller.user, 'OQ00000248 OQ00000451 OQ00000855'),
        ...(sale && ofSale(sale)),
        GCSHPZ_SHJS: order.U_GCRWD_SJS || '监理',
        GCYS: app.table('GCYS').filter(({ GCYS_GCRWDID }) => GCYS_GCRWDID === order.U_GCRWD_ID),
        GCJD: stages().map(({ U_RWLX_ID, U_RWLX_NAME }) => ({ U_RWLX_ID, U_RWLX_NAME, ...reportsOn(order, U_RWLX_ID).at(-1) })),
        GCFY: costsOf(order),
        SKEWMPZ: app.table('SKEWMPZ').filter(({ SKEWMPZ_KJDWID }) => SKEWMPZ_KJDWID === order.U_GCRWD_KJDWID),
      }
    },

    DC_MYWORK_UPTJDBZ(members, caller) {
      const order = mustBeOpen(work.find(members, caller))
      const accepts = members.BDO?.JDBZ === 'Y'
      // Withdrawing is possible only while the review state is exactly '未验收', so a missing state
      // refuses it too. Any value but 'Y' counts as withdrawing, and accepting isn't held back by
      // the state.
      if (!accepts && order.U_GCRWD_NBYSZT !== '未验收') refuse('此单据已审核,不允许取消接单！')
      order.U_GCRWD_JDBZ = yesNo(accepts)
    },

    /** The newest report stands last, where it tells the order's progress. */
    NT_UPTGCJD(members, caller) {
      const order = mustBeOpen(work.find(members, caller))
      // The stage must be one of the progress stages in U_RWLX, so an unknown code is refused just
      // like an empty one.
      const { U_RWLX_ID } = stages().find(({ U_RWLX_ID }) => U_RWLX_ID === members.RWLX) ?? refuse('当前进度不允许为空！')
      if (!['1', '2', '3'].includes(members.JDZT)) refuse('节点反馈不允许为空！')
      // The report is built before the old one is dropped, so a missing date is refused while the
      // earlier report still stands.
      const report = { GCJD_RWLX: U_RWLX_ID, GCJD_JDZT: members.JDZT, RQ: required(members.RQ, '进度日期'), GCJD_BZ: text(members.BZ) }
      // Only reports on the same stage go, which leaves one for each stage. Reporting an earlier
      // stage again moves it to the end.
      dropParts(app, 'GCJD', reportsOn(order, U_RWLX_ID))
      addPart(app, order, 'GCJD', report)
    },
  })
}
