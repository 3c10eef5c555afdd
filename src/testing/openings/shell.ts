/*
 * Opens `main-list` on the menu's first entry with that `MDURL`, passing its id as a string.
 */
import { ask } from '@/logic/ask'
import type { Openings } from '../openings'

async function menuFolder() {
  const folder = (await ask('SYS_GETUSERMENU', { MACID: 'MA' }))!.find(({ MDURL }) => MDURL === 'main-list')!
  return { mdid: String(folder.ORMDID), mdname: folder.AMNAME }
}

export default { 'main-list': { extras: menuFolder } } satisfies Openings
