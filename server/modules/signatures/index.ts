/** Handwritten signatures on documents. */
import { refuse, type Application, type Row } from '../../app'
import { timeAgo } from '../../dates'
import { kindsOf } from '../../declare'
import { addPhotos, photoList } from '../../photos'
import { text } from '../../values'

/** The documents that customers sign, by the columns of their keys. */
const signable = ['U_SOBG_ID', 'VFHZD_ID']
/**
 * The label `image/png` isn't enough: the data must also begin as a PNG does. The group holds the
 * base64 part alone, ready for decoding.
 */
const pngAddress = /^data:image\/png;base64,(iVBORw0KGgo[\w+/]+=*)$/

/** A document's signatures, oldest first; each has its photo list in `DZQM_MIMAGE`. */
export const signaturesOf = (app: Application, table: string, id: unknown) =>
  app.table('DZQM').filter(({ DZQM_SJB, DZQM_ID }) => DZQM_SJB === table && DZQM_ID === id)

const scribble = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 300" width="600" height="300"><path fill="#16A085" d="M0 0h600v300H0z"/>
<path fill="none" stroke="#000" stroke-width="5" stroke-linecap="round" d="M110 105q70-25 120-18-75 50-95 78 50-22 82-12-25-95-40-85-12 80-2 160
q50-20 125-140-18 90-14 125 14-85 70-115 30 5-28 70 40-15 70-8-25 40-62 48 90 10 170-30"/></svg>`

/** For the demo world. */
export function demoSignature(app: Application, table: string, id: string, daysAgo: number) {
  // Each call sets the same file again; only the rows differ.
  app.files.set('DZQM/demo.svg', { type: 'image/svg+xml', bytes: Buffer.from(scribble) })
  const picture = { url: 'DZQM\\demo.svg', CJSJ: timeAgo(daysAgo, '10:05') }
  app.addRows('DZQM', [{ DZQM_SJB: table, DZQM_ID: id, DZQM_MIMAGE: photoList([picture]) }])
}

/**
 * `CC_DZQM_VIEW` stores a signature, whatever its name suggests, and returns nothing.
 */
export default function signatures(app: Application) {
  const stored = app.seed('DZQM')
  app.define({
    CC_DZQM_VIEW({ ID, KHID, WPID, QM }: Row, caller) {
      // The request gives a key but not the kind of document, so each signable kind that has such
      // a row is a candidate.
      const holding = kindsOf(app).filter(({ kind, byKey }) => signable.includes(kind.key) && byKey(ID))
      if (!holding.length) refuse('单据不存在！')
      // The first candidate that the caller may read wins. Rows that exist but can't be read give
      // a different refusal from a key found nowhere.
      const { kind } = holding.find(({ mayRead, byKey }) => mayRead(byKey(ID)!, caller)) ?? refuse('没有此单据的权限！')
      // A blank `QM` fails the pattern too, and is refused before anything is stored.
      const [, picture] = pngAddress.exec(text(QM)) ?? refuse('签名图片无法识别！')

      const file = { part: 'QM', name: 'signature.png', type: 'image/png', bytes: Buffer.from(picture, 'base64') }
      const DZQM_MIMAGE = addPhotos(app, '', { folder: 'DZQM', IMG: [{ name: 'QM' }], files: [file] })
      // Adding at the end is what keeps `signaturesOf` oldest first.
      stored.push({ DZQM_SJB: kind.table, DZQM_ID: text(ID), DZQM_KHID: text(KHID), DZQM_WPID: text(WPID), DZQM_MIMAGE })
    },
  })
}
