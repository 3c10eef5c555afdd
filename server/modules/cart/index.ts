/** The installers' catalogue of auxiliary materials, their carts, and the delivery notes that they order from them. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { kindsOf, list } from '../../declare'
import { addMenu } from '../../menu'
import { defineFor } from '../../rights'
import { number, sum, text } from '../../values'
import { linesOf, quantity, shownNote, stockOf, warehouseOf } from '../deliveries'
import { knownMaterial, materialOf } from '../materials'
import { seed } from './rows'

export const needs = ['deliveries']

export default function cart(app: Application) {
  addMenu(app, '库存采购', {
    name: '师傅领料',
    url: 'html/CC/CC_SFLI/sfliedit',
    icon: 'stock.svg',
    roles: ['AZG', 'AZDZ', 'ZJL'],
    rank: 40,
  })
  // The kind is found by its approval process, so it must be declared before cart runs. Otherwise
  // notes is undefined and the seeding fails at once.
  const notes = kindsOf(app).find(({ kind }) => kind.approval?.process === 'SD_FCSOTH')!
  seed(app, notes)
  const carts = app.table('FCGWC')
  app.open('APPFCFL', 'APPFCFL_ID APPFCFL_MC APPFCFL_SX APPFCFL_SJID APPFCFL_TPLJ')
  // The condition limits look-ups in the carts to lines that the asking user created.
  app.open('FCGWC', 'FCGWC_ID FCGWC_WLID FCGWC_SL FCGWC_THDID FCGWC_CJRID', (line, { user }) => line.FCGWC_CJRID === user.USRID)

  /** The user's own lines: those of an order, or without one the open cart. */
  const cartOf = ({ user }: Caller, THDID: unknown = '') =>
    carts.filter(({ FCGWC_CJRID, FCGWC_THDID }) => FCGWC_CJRID === user.USRID && FCGWC_THDID === text(THDID))
  // Calling cartOf without an order leaves only open lines, so a line that is already on a note,
  // or belongs to somebody else, is refused here for both saving and deleting.
  const openLine = ({ BDO }: Row, caller: Caller) =>
    cartOf(caller).find(({ FCGWC_ID }) => FCGWC_ID === text(BDO?.ID)) ?? refuse('该物料已下单或已不在购物车中！')

  // The stock is that of the warehouse belonging to the caller's KJDW, so two users may see
  // different figures for one material.
  function shownMaterial({ WL_WLID, WL_MC, WL_GG, WL_JLDW, WL_TPLJ = '' }: Row, { user }: Caller) {
    return { WL_WLID, WL_MC, WL_GG, WL_JLDW, WL_TPLJ, KCSL: quantity(stockOf(app, WL_WLID, warehouseOf(app, user.KJDW)).stock) }
  }
  // A material has at most one open line per user: adding it again returns the existing line. A
  // new line starts at 0 because the save adds CHANGENUM afterwards, and it is read back from the
  // table so that the save changes the stored row.
  function lineToAdd(WLID: string, caller: Caller) {
    knownMaterial(app, WLID)
    const open = cartOf(caller).find(({ FCGWC_WLID }) => FCGWC_WLID === WLID)
    if (open) return open
    carts.push({ FCGWC_ID: app.next('FCGWC', 6), FCGWC_WLID: WLID, FCGWC_SL: '0', FCGWC_THDID: '', FCGWC_CJRID: caller.user.USRID })
    return carts.at(-1)!
  }

  defineFor(app, 'html/CC/CC_SFLI/', {
    CC_SFLI_WL: list({
      // The category must match exactly, so a parent category does not gather the materials of
      // those below it.
      rows: ({ APPFCFLID }) => app.table('WL').filter(({ WL_APPFCFLID, WL_TYBZ }) => WL_APPFCFLID === text(APPFCFLID) && WL_TYBZ !== 'Y'),
      show: shownMaterial,
    }),
    CC_SFLI_RUN: list({
      rows: ({ THDID }, caller) => cartOf(caller, THDID),
      show(line, caller) {
        // A material can stand on several lines of the note, so their SOTHMX_SFSL are summed.
        const onNote = linesOf(app, { SOTH_THDID: line.FCGWC_THDID }).filter(({ SOTHMX_WLID }) => SOTHMX_WLID === line.FCGWC_WLID)
        return { ...line, ...shownMaterial(materialOf(app, line.FCGWC_WLID), caller), SOTHMX_SFSL: quantity(sum(onNote, 'SOTHMX_SFSL')) }
      },
    }),
    CC_SFLI_SAVE(members, caller) {
      const { WLID, OPERATION, CHANGENUM } = members.BDO ?? {}
      // This comes before lineToAdd, which would otherwise leave a line of 0 in the cart after a
      // refusal. Comparing with a negated > also refuses NaN.
      if (!(number(quantity(CHANGENUM)) > 0)) refuse('数量必须大于0！')
      const line = OPERATION === 'ADD' ? lineToAdd(WLID, caller) : openLine(members, caller)
      // With 5 in the cart, MINUS 2 gives 5 + 2 × -1 = 3. MINUS 5 gives 0 and is refused, with the
      // line keeping its 5; emptying a line is left to CC_SFLI_DEL.
      const left = quantity(number(line.FCGWC_SL) + number(CHANGENUM) * (OPERATION === 'MINUS' ? -1 : 1))
      line.FCGWC_SL = number(left) > 0 ? left : refuse('数量必须大于0！')
      return { ID: line.FCGWC_ID }
    },
    CC_SFLI_DEL: (members, caller) => app.remove('FCGWC', openLine(members, caller)),

    CC_SFLI_FCSOTHADD: notes.defaults,
    /** The lines leave the cart with the note, so a repeated request finds nothing to order. */
    CC_SFLI_FCSOTH({ BDO }, caller) {
      const open = cartOf(caller)
      if (!open.length) refuse('购物车中没有物料！')
      const SOTHMX = open.map(({ FCGWC_WLID, FCGWC_SL }, index) => ({ WLID: FCGWC_WLID, YFSL: FCGWC_SL, THDXH: index + 1 }))
      // The note is saved before the lines are marked, so if the save is refused, they stay in the
      // cart.
      const { THDID } = notes.save({ TYPE: 'ADD', BDO, SOTHMX }, caller)
      for (const line of open) line.FCGWC_THDID = THDID
      return { THDID }
    },
    CC_SFLI_FCSOTHRUN: list({
      // A note is listed when at least one of its cart lines is the caller's.
      rows: (_, caller) => notes.all().filter(({ SOTH_THDID }) => cartOf(caller, SOTH_THDID).length),
      // XDSL counts what the caller ordered through the cart, while SFSL sums the note's own
      // lines.
      show: (note, caller) => ({
        SOTH_THDID: note.SOTH_THDID,
        KH_MC: shownNote(app, note).KH_MC,
        KH_DZ: note.SOTH_SHDD,
        CJSJ: note.CJSJ,
        XDSL: quantity(sum(cartOf(caller, note.SOTH_THDID), 'FCGWC_SL')),
        SFSL: quantity(sum(linesOf(app, note), 'SOTHMX_SFSL')),
      }),
    }),
  })
}
