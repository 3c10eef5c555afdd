/** What happens when another registration holds the address: the decision, the record of the clash, and the take-over. */
import { askEither, con, isYes } from '../../ask'
import { membersOf } from '../../lines'
import { textOf, type Row } from '../../values'
import { hoursSince } from './khbb'

export const clashMessage = ({ OQ00000641 }: Row) => textOf(OQ00000641, '该客户的地址已报备过!')

/** The registration that holds the address, false when none does, undefined when the server could not be asked. */
export async function holderOf(KHID: string, KHDZ: string, RYSX: string): Promise<Row | false | undefined> {
  const reply = await askEither('CC_KHBB_ZDPD', con({ KHID, KHDZ, RYSX }))
  return reply && isYes(reply) && (reply[1] ?? {})
}

/** With `offer`, the caption of the take-over's button, the user is asked first; without `refusal` the take-over then goes ahead. */
interface Outcome {
  offer?: string
  refusal?: string
}
export function decideClash(holder: Row, { RYSX, editing, now }: { RYSX: string; editing: boolean; now: number }, settings: Row): Outcome {
  const refusal = clashMessage(settings)
  const grade = RYSX === 'CJ' ? holder.KH_KHDJ : holder.KH_TZKHDJ
  if (editing || ['A', 'B'].includes(grade)) return { refusal }
  if (!['C', 'D'].includes(grade)) return { refusal: '撞单客户等级不合法！' }
  if (RYSX === 'CJ') return { offer: `设置为A类,跟进拓展[${textOf(holder.TZRYMC)}]` }

  const offer = `设置为A类,跟进成交[${textOf(holder.KH_TXY)}]`
  const contractHours = textOf(holder.VFHTHTRQ) ? hoursSince(holder.VFHTHTRQ, now) : now / 3_600_000
  return contractHours / 24 >= (Number(settings.OQ00000640) || 0) ? { offer } : { offer, refusal }
}

/** The clash: first the holder, then with "ZD" what the user has `entered` (the head, with the names `TZRY` and `TDRMC`). */
export function GETBDO2(holder: Row, entered: Row) {
  const own = membersOf(
    entered,
    `ZDKHMC=MC ZDMOBILE=MOBILE ZDTEL=TEL ZDKHDZ=DZ ZDBMID=BMID ZDTZBMID=TZBMID ZDTXYID=TXYID ZDTXY=TXY ZDTZRYID=TZRYID ZDTZRY=TZRY
    ZDTDRID=TDR ZDTDR=TDRMC ZDKHDJ=KHDJ ZDTZKHDJ=TZKHDJ ZDXXLY=XXLY ZDXXLYSM=XXLYSM ZDPDLX=PDLX ZDKJDWID=KJDWID ZDFBID=FBID`,
  )
  const other = membersOf(
    holder,
    `MOBILE=KH_MOBILE TEL=KH_TEL KHDZ=KH_DZ BMID=U_KH_BMID TZBMID=KH_TZBMID TXYID=KH_TXYID TXY=KH_TXY TZRYID=KH_TZRYID TZRY=TZRYMC
    TDRID=KH_TDR KHDJ=KH_KHDJ TZKHDJ=KH_TZKHDJ XXLY=KH_XXLY XXLYSM=KH_XXLYSM KHCJRID=KH_CJRID KHCJR=U_KH_CJR KHCJSJ=U_KH_CJSJ
    PDLX=KH_PDLX KJDWID=KH_KJDWID FBID=KH_FBID`,
  )
  return JSON.stringify([{ ...membersOf(holder, 'KHID=KH_KHID KHMC=KH_MC'), BBZT: 'N', ...other, ...own }])
}

/** The holder with the user's side from the form, at grade A. One who held both sides loses both to a closer. */
export function GETBDOZD(holder: Row, { TXYID, TXY, BMID, TZRYID, TZBMID }: Row, RYSX: string, VFZDXXID: string) {
  const head = membersOf(
    holder,
    `KHID=KH_KHID MC=KH_MC FL=KH_FL PDLX=KH_PDLX KHDJ=KH_KHDJ TXYID=KH_TXYID TXY=KH_TXY BMID=U_KH_BMID CJZDBZ=KH_ZDBZ_CJ TZKHDJ=KH_TZKHDJ
    TZRYID=KH_TZRYID TZBMID=KH_TZBMID TZZDBZ=KH_ZDBZ_TZ DDYX=KH_DDYX FBID=KH_FBID XXLY=KH_XXLY XXLYSM=KH_XXLYSM TDR=KH_TDR
    KJDWID=KH_KJDWID YXHD=KH_YXHD WX=KH_WX YXJE=KH_YXJE YJQYRQ=KH_YJQYRQ XTXX=KH_XTXX MOBILE=KH_MOBILE TEL=KH_TEL TEL2=KH_TEL2 DZ=KH_DZ
    BZ=KH_BZ DQ=KH_DQ FWLX=KH_FWLX`,
  )
  const expansion = { TZKHDJ: 'A', TZRYID, TZBMID }
  const side =
    RYSX === 'CJ'
      ? { KHDJ: 'A', TXYID, TXY, BMID, CJZDBZ: 'Y', ...(head.TZRYID === head.TXYID && expansion) }
      : { ...expansion, TZZDBZ: 'Y' }
  return JSON.stringify([{ ...head, ...side, ZDBZ: 'Y', VFZDXXID }])
}
export const GETDZZD = (holder: Row) => JSON.stringify([{ ...membersOf(holder, 'KHID=KH_KHID KJDWID=KH_KJDWID'), XH: '1' }])
