/** Delivery notes for auxiliary materials, maintenance and sales, and their sign-off. */
import type { Application } from '../../app'
import { declare, documents, documentsOf, type Documents } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { anyModule, mustHaveModule } from '../../rights'
import { money } from '../../values'
import { defineProcess, type Step } from '../../workflow'
import { expand } from '../materials'
import { defineClientEdition } from './clientEdition'
import { anyNote, contactOf, nestedView, noteKind, noteTypes } from './note'
import { seed } from './rows'
import { defineSignOff } from './signOff'
import { issue, quantity, stockOf } from './stock'

export * from './note'
export * from './stock'

export const needs = ['taskOrders', 'catalogue', 'attachments', 'wholesale', 'fitOut']

const crew = ['AZG', 'AZDZ', 'CKGLY', 'ZJL']
const writing: Step = { id: '0010', name: '填写发货单' }
/**
 * `approval` recognises this step by identity, not by its id. A process that is to issue goods at
 * its end must list this very object; a copy with the same members wouldn't do.
 */
const issuing: Step = { id: '0020', name: '仓库审核出库', roles: ['CKGLY'], edits: true }

export default function deliveries(app: Application) {
  addMenu(
    app,
    '库存采购',
    { name: '辅材发货', url: 'html/SD/SD_FCSOTH/FCSOTHlist', icon: 'delivery.svg', roles: crew, rank: 25 },
    { name: '维保发货', url: 'html/SD/SD_RWDTH/RWDTHlist', icon: 'repair.svg', roles: [...crew, 'KF'], rank: 25 },
    { name: '销售发货', url: 'html/SD/SD_XSSOTH/XSSOTHlist', icon: 'warehouse.svg', roles: ['XSGW', 'XSJL', 'CKGLY', 'ZJL'], rank: 20 },
    { name: '商品签收', url: 'html/SD/SD_SPQS/spqslist', icon: 'acceptance.svg', roles: crew, rank: 35 },
    {
      name: '辅材发货(专版)',
      url: 'html/CC/CC_FCSOTHPIWE/FCSOTHlist',
      icon: 'delivery.svg',
      roles: ['CKGLY', 'ZJL'],
      folder: clientEditions,
    },
  )

  // Defines the process and hands back its id, so that each kind below can name its process and
  // define it in one expression.
  function approval(id: string, name: string, view: string, steps: Step[]) {
    // Runs with the outcome of an approval and finds the note by its workflow instance. A rejected
    // note is marked REJECTED, which makes `stockOf` ignore its demand. An approved one is issued
    // if its process has the warehouse step and it has no issue date yet; without that last check
    // its goods would be added to the order's delivered quantity twice.
    function ended(instance: string, approved: boolean) {
      const note = app.find('SOTH', 'SOTH_WFINST', instance)
      if (note && !approved) note.REJECTED = true
      else if (note && !note.SOTH_SJRQ && steps.includes(issuing)) issue(app, note)
    }
    defineProcess(app, { id, name, view, steps, ended })
    return id
  }

  // This kind comes first, so that other modules find the notes of every type.
  const signed = documents(app, anyNote(app, 'html/SD/SD_SPQS/'))
  // The same notes once more, now keyed by the number of their outbound document, under which
  // attachments of KC are kept. A note has such a number only after `issue`.
  documents(app, { ...signed.kind, key: 'KC_KCBH', attachments: 'KC' })

  // Three menu entries lead to these notes, as the client's edition below works on the same
  // documents through its own pages.
  const auxiliary = declare(
    app,
    'SD_FCSOTH',
    noteKind(app, {
      type: noteTypes.auxiliary,
      title: '辅材发货单',
      prefix: 'FC',
      process: approval('SD_FCSOTH', '辅材发货审批', 'SD/SD_FCSOTH/FCSOTHview', [writing, issuing]),
      menu: ['html/SD/SD_FCSOTH/', 'html/CC/CC_FCSOTHPIWE/', 'html/CC/CC_SFLI/'],
    }),
  )
  const maintenance = declare(
    app,
    'SD_RWDTH',
    noteKind(app, {
      type: noteTypes.maintenance,
      title: '维保发货单',
      prefix: 'WF',
      process: approval('SD_RWDTH', '维保发货审批', 'SD/SD_RWDTH/RWDTHview', [writing, issuing]),
      menu: 'html/SD/SD_RWDTH/',
    }),
    'RUN ADD SAVE DEL',
  )
  // An approved sales note stays open until its goods are scanned out.
  const sales = declare(
    app,
    'SD_XSSOTH',
    noteKind(app, {
      type: noteTypes.sales,
      title: '销售发货单',
      prefix: 'TH',
      process: approval('XS_SOTHSP', '销售发货审批', 'SD/SD_XSSOTH/XSSOTHview', [
        writing,
        { id: '0020', name: '销售经理审批', roles: ['XSJL'] },
      ]),
      menu: 'html/SD/SD_XSSOTH/',
    }),
    'RUN',
  )

  // The declarations of these two kinds don't list VIEW; it is defined here because their pages
  // expect head and lines nested. The page sends the note's id as ID, while the documents know it
  // as THDID.
  const view = (name: string, notes: Documents) =>
    app.define({ [name]: ({ ID, WFINST }, caller) => nestedView(notes.view({ THDID: ID, WFINST }, caller)) })
  view('SD_RWDTH_VIEW', maintenance)
  view('SD_XSSOTH_VIEW', sales)

  app.define({
    // Picks an order for a note: `findOffered` looks it up for this caller, and the reply adds the
    // customer's contact, from which the editor fills its head.
    SD_FCSOTH_SELSO(members, caller) {
      const { SO_KHID, U_SO_KHDZ } = documentsOf(app, 'SO').findOffered(members, caller)
      return { SO_KHID, U_SO_KHDZ, ...contactOf(app, SO_KHID) }
    },
    // The same for a task order. Its id arrives as RWDID but is looked up as ID.
    SD_FCSOTH_SELGCRWD({ RWDID }, caller) {
      const { U_GCRWD_KHID, U_GCRWD_KHDZ } = documentsOf(app, 'U_GCRWD').findOffered({ ID: RWDID }, caller)
      return { U_GCRWD_KHID, U_GCRWD_KHDZ, ...contactOf(app, U_GCRWD_KHID) }
    },
    SD_FCSOTH_SELWL({ CKID, WLID, ISQYTC }, { user }) {
      mustHaveModule(app, user, anyModule)
      // One chosen package can give several rows. Each part carries the package's id in TCWLID and
      // its quantity in XQSL; for a material chosen by itself both are empty. Figures are those of
      // the warehouse CKID.
      return expand(app, WLID, ISQYTC === 'Y').map(({ material: { WL_WLID, WL_MC, WL_GG, WL_JLDW, PRICE }, package: part }) => {
        const { stock, available } = stockOf(app, WL_WLID, CKID)
        const figures = { KCSL: quantity(stock), YFSL: quantity(available), WLXSJG_AZFXJG: money(PRICE) }
        return { WL_WLID, WL_MC, WL_GG, WL_JLDW, ...figures, BZ: '', TCWLID: part?.id ?? '', XQSL: String(part?.quantity ?? '') }
      })
    },
  })
  defineClientEdition(app, auxiliary)
  defineSignOff(app, signed)
  // A note is open to whoever may read it as one of the three kinds. Asking the general kind
  // instead would lose the limits of the single types.
  app.open('SOTH', 'SOTH_THDID SOTH_WFID SOTH_WFINST', (note, caller) =>
    [auxiliary, maintenance, sales].some((kind) => kind.mayRead(note, caller)),
  )
  // Comes last, because the demo notes are created through the three kinds and pass through the
  // processes defined above.
  seed(app, { auxiliary, maintenance, sales })
}
