import { refuse, type Application, type Row } from '../../app'
import { now } from '../../dates'
import { text } from '../../values'

/** The set that a request names: by workflow instance, or by table code and key. Never by both, so that one can't vouch for the other. */
export function setOf({ SJB, UID, WFID, WFINST }: Row): Record<string, string> {
  if (Number(WFINST)) return { SJB: '', UID: '', WFID: text(WFID), WFINST: text(WFINST) }
  return ['', '0'].includes(text(UID)) ? refuse('附件无效或无附件') : { SJB: text(SJB), UID: text(UID), WFID: '', WFINST: '' }
}

export function attachmentsOf(app: Application, named: Row) {
  const set = Object.entries(setOf(named))
  return app.table('FJ').filter((row) => set.every(([key, value]) => row[key] === value))
}

/** Each attachment has a folder of its own, so that equal names don't meet. */
export function attach(app: Application, named: Row, fileName: string, file: { type: string; bytes: Buffer }, USRID: string, WHSJ = now()) {
  const set = setOf(named)
  const folder = `FJ${app.next('attachment-folder', 6)}`
  const NAME = fileName.replace(/[\\/]/g, '_')
  app.files.set(`${folder}/${NAME}`, file)
  if (file.type.startsWith('image/')) app.files.set(`${folder}/thumb/${NAME}`, file)
  const XH = app.next(`attachment-${Object.values(set)}`)
  app.table('FJ').push({ ...set, XH, NAME, PATH: `${folder}\\${NAME}`, WHSJ, DEL: 'N', USRID })
}
