import { askReply } from '@/logic/ask'
import type { Row } from '@/logic/values'
import type { Openings } from '../openings'

const folder = 'html/DC/DC_PUB'
const head = { RWDID: 'RW260001', KJDWID: '01' }
const line = { RWDID: 'RW260042', KJDWID: '01' }
const headReply = async () => (await askReply('DC_GCD_VIEW', head))!

async function photoExtras(): Promise<Row> {
  const { IMG, IMGFL, U_GCRWD_RWLX } = (await headReply())[1]
  return { ...head, IMG, IMGFL, RWDLX: U_GCRWD_RWLX, OQ00000266: 'Y', OQ00000270: 'Y', optTYPE: 'DEL' }
}

export default {
  [`${folder}/gcdimg`]: { extras: photoExtras },
  [`${folder}/gcdnewimg`]: { extras: { ...line, optTYPE: 'GCDNEW' } },
  'html/CC/CC_MYWORK2/gcdimg': { extras: { ...head, RWLX: '0101' } },
} satisfies Openings
