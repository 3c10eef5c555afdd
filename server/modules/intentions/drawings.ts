/** Drawings are files of any kind. `U_KHTZ_YXID` files one under an intention, or under a project for all of its intentions. */
import { refuse, type Application, type Caller, type Row, type UploadedFile } from '../../app'
import { appended } from '../../conditions'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { sentStrip } from '../../photos'
import { anyModule, reaches } from '../../rights'
import { text } from '../../values'
import { stateOf } from './intention'

type Content = Pick<UploadedFile, 'type' | 'bytes'>

const filedUnder = (app: Application, ids: unknown[]) => app.table('U_KHTZ').filter(({ U_KHTZ_YXID }) => ids.includes(U_KHTZ_YXID))
/**
 * Includes the drawings filed under the intention's project, which its other intentions share.
 */
export const drawingsOf = (app: Application, intention: Row) => filedUnder(app, [intention.U_KHYXDJ_ID, intention.U_KHYXDJ_XMID])
/**
 * The original comes first and the small picture second. Callers rely on that order: `slice` drops
 * the second for files that are no pictures, and `[0]` reads the original.
 */
const pathsOf = ({ U_KHTZ_ID, U_KHTZ_FJNAME }: Row) => ['', 'thumb/'].map((small) => `SO/KHTZ/${U_KHTZ_ID}/${small}${U_KHTZ_FJNAME}`)

/** Each drawing has a folder of its own, so that equal names don't meet. */
export function addDrawing(app: Application, owner: string, name: string, content: Content, more: Row) {
  // The extension decides, in either case, and not the content type: `plan.PNG` is a picture,
  // `plan.pdf` is not.
  const picture = /\.(jpe?g|png|gif|bmp|webp)$/i.test(name) ? 'Y' : 'N'
  const serial = app.next('U_KHTZ')
  // Serial 7 gives the id `TZ000007`, while `U_KHTZ_XH` keeps the plain 7 by which clients name a
  // drawing. Slashes in the name become underscores, because the name is one segment of the
  // storage path. `more` comes last and may replace any default, as the seeding does with the
  // date.
  const row = {
    U_KHTZ_ID: `TZ${serial.padStart(6, '0')}`,
    U_KHTZ_XH: serial,
    U_KHTZ_YXID: owner,
    U_KHTZ_DIR: 'SO\\KHTZ',
    U_KHTZ_FJNAME: name.replace(/[\\/]/g, '_'),
    U_KHTZ_CJRQ: day(),
    ISPIC: picture,
    thumb: picture,
    ...more,
  }
  // The small picture is stored with the same content as the original; nothing is scaled.
  for (const path of pathsOf(row).slice(0, picture === 'Y' ? 2 : 1)) app.files.set(path, content)
  app.table('U_KHTZ').push(row)
}

function takeOut(app: Application, row: Row) {
  app.remove('U_KHTZ', row)
  return row
}
/**
 * `filter` collects the rows before the first is removed, so the loop doesn't skip rows as the
 * table shrinks. Both paths are deleted, though a file that is no picture only ever had the first.
 */
export function dropDrawings(app: Application, goes: (row: Row) => boolean) {
  for (const row of app.table('U_KHTZ').filter(goes)) for (const path of pathsOf(takeOut(app, row))) app.files.delete(path)
}

/** The strip replaces the drawings. One that comes back unchanged keeps its name, category and date. */
export function replaceDrawings(app: Application, intention: Row, strip: ReturnType<typeof sentStrip>) {
  // Holds the drawings not yet matched by the strip. Whatever remains at the end is dropped, and
  // that can include drawings of the project.
  const left = new Set(drawingsOf(app, intention))
  for (const { entry, file } of strip) {
    // The serial and the bytes must both agree. A changed file under an old serial is therefore
    // stored as a new drawing and the old one goes. Searching only `left` lets each stored drawing
    // match once.
    const same = [...left].find((row) => row.U_KHTZ_XH === text(entry.XH) && app.files.get(pathsOf(row)[0])?.bytes.equals(file.bytes))
    if (same) {
      left.delete(same)
      // Taking the row out and adding it again moves it to the end of the table. New drawings are
      // added there too, so the table ends up in the order of the strip.
      app.table('U_KHTZ').push(takeOut(app, same))
    } else addDrawing(app, intention.U_KHYXDJ_ID, file.name, file, { U_KHTZ_TZFL: intention.U_KHYXDJ_TZFL, U_KHTZ_SM: text(entry.SM) })
  }
  dropDrawings(app, (row) => left.has(row))
}

export function defineDrawings(app: Application, intentions: Documents) {
  app.open('U_KHYXDJ', 'U_KHYXDJ_WPID')

  /** Installers reach drawings from their tasks, without having the module. */
  function mayUseProject(id: string, caller: Caller) {
    const project = app.find('GCXM', 'GCXM_XMID', id)
    // A known project is judged by the caller's reach over its company alone. Only an id without
    // such a record is looked for among the projects of the intentions offered to the caller.
    if (project) return reaches(app, caller.user, { menu: anyModule, company: 'GCXM_KJDWID' })(project)
    return intentions.offered(caller).some(({ U_KHYXDJ_XMID }) => U_KHYXDJ_XMID === id)
  }

  app.define({
    ADDYXDJTZ({ YXID, TZFL, TZSM }, caller) {
      // `YXID` can name a project or an intention. The project is tried first, and the file is
      // then filed under whichever id was found.
      const owner = mayUseProject(text(YXID), caller) ? text(YXID) : intentions.findOffered({ YXID }, caller).U_KHYXDJ_ID
      if (!caller.files.length) refuse('没有收到文件！')
      for (const file of caller.files) addDrawing(app, owner, file.name, file, { U_KHTZ_TZFL: text(TZFL), U_KHTZ_SM: text(TZSM) })
    },
    SO_SCKHTZ_RUN({ ID, XH }, caller) {
      // The search covers only drawings that belong to the named intention or its project, so a
      // serial from elsewhere counts as not found.
      const drawing =
        drawingsOf(app, intentions.find({ YXID: ID }, caller)).find(({ U_KHTZ_XH }) => U_KHTZ_XH === text(XH)) ??
        refuse('图纸不存在或已删除！')
      dropDrawings(app, (row) => row === drawing)
      caller.message = '图纸删除成功！'
    },
    /** Those of the named intention, else of all the customer's; and those of the project. */
    DLG_SELKHTZ_RUN({ KHID, YXID, XMID, WHERE }, caller) {
      // The state is merged in because it is computed and not stored, and the client's `WHERE`
      // condition is applied to these rows next.
      const named = intentions
        .offered(caller)
        .filter((row) => (text(YXID) ? row.U_KHYXDJ_ID === YXID : row.U_KHYXDJ_KHID === KHID))
        .map((row) => ({ ...row, ...stateOf(app, row) }))
      const owners = app.where('U_KHYXDJ', appended(WHERE), caller.user, named).flatMap((row) => [row.U_KHYXDJ_ID, row.U_KHYXDJ_XMID])
      // The project asked for is added only if the caller may use it; otherwise it is left out
      // without a refusal.
      if (mayUseProject(text(XMID), caller)) owners.push(XMID)
      return filedUnder(app, owners).map((row) => ({
        ...row,
        U_TZFL_NAME: app.name('U_TZFL', 'U_TZFL_ID', row.U_KHTZ_TZFL, 'U_TZFL_NAME'),
      }))
    },
  })
}
