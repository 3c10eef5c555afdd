/** What happens when another registration holds the address: the decision, the record of the clash, and the take-over. */
import { askEither, con, isYes } from '../../ask'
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

/** Members of a stored registration; "MEMBER=COLUMN" names one whose column isn't `KH_MEMBER`. */
const stored = (holder: Row, members: string): Row =>
  Object.fromEntries(
    members
      .split(/\s+/)
      .map((name) => name.split('='))
      .map(([member, column = `KH_${member}`]) => [member, textOf(holder[column])]),
  )

/** The clash: first the holder, then with "ZD" what the user has `entered` (the head, with the names `TZRY` and `TDRMC`). */
export function GETBDO2(holder: Row, entered: Row) {
  const own = stored(
    entered,
    `ZDKHMC=MC ZDMOBILE=MOBILE ZDTEL=TEL ZDKHDZ=DZ ZDBMID=BMID ZDTZBMID=TZBMID ZDTXYID=TXYID ZDTXY=TXY ZDTZRYID=TZRYID ZDTZRY=TZRY
    ZDTDRID=TDR ZDTDR=TDRMC ZDKHDJ=KHDJ ZDTZKHDJ=TZKHDJ ZDXXLY=XXLY ZDXXLYSM=XXLYSM ZDPDLX=PDLX ZDKJDWID=KJDWID ZDFBID=FBID`,
  )
  const other = stored(
    holder,
    `MOBILE TEL KHDZ=KH_DZ BMID=U_KH_BMID TZBMID TXYID TXY TZRYID TZRY=TZRYMC TDRID=KH_TDR KHDJ TZKHDJ XXLY XXLYSM
    KHCJRID=KH_CJRID KHCJR=U_KH_CJR KHCJSJ=U_KH_CJSJ PDLX KJDWID FBID`,
  )
  return JSON.stringify([{ ...stored(holder, 'KHID KHMC=KH_MC'), BBZT: 'N', ...other, ...own }])
}

/** The holder with the user's side from the form, at grade A. One who held both sides loses both to a closer. */
export function GETBDOZD(holder: Row, { TXYID, TXY, BMID, TZRYID, TZBMID }: Row, RYSX: string, VFZDXXID: string) {
  const head = stored(
    holder,
    `KHID MC FL PDLX KHDJ TXYID TXY BMID=U_KH_BMID CJZDBZ=KH_ZDBZ_CJ TZKHDJ TZRYID TZBMID TZZDBZ=KH_ZDBZ_TZ DDYX FBID XXLY XXLYSM TDR
    KJDWID YXHD WX YXJE YJQYRQ XTXX MOBILE TEL TEL2 DZ BZ DQ FWLX`,
  )
  const expansion = { TZKHDJ: 'A', TZRYID, TZBMID }
  const side =
    RYSX === 'CJ'
      ? { KHDJ: 'A', TXYID, TXY, BMID, CJZDBZ: 'Y', ...(head.TZRYID === head.TXYID && expansion) }
      : { ...expansion, TZZDBZ: 'Y' }
  return JSON.stringify([{ ...head, ...side, ZDBZ: 'Y', VFZDXXID }])
}
export const GETDZZD = (holder: Row) => JSON.stringify([{ ...stored(holder, 'KHID KJDWID'), XH: '1' }])
