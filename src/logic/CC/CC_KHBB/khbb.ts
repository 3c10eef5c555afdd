/** A registration's codes, how its address is typed and written, and whom its pickers offer. */
import { allOf, condition, containing } from '../../conditions'
import { nestedRows, textOf, type Row } from '../../values'

const setting: string = import.meta.env.VITE_BRANCHES || '01 上海分部, 02 浦东分部, 03 苏州分部, 04 杭州分部'
/** The branches of the company that runs this client. */
export const branches = Array.from(setting.matchAll(/([^\s,，]+)\s+([^,，]+)/g), ([, code, name]): [string, string] => [code, name.trim()])
export const houseKinds: Record<string, string> = { P: '平层', D: '大宅' }
export const closingKinds: Record<string, string> = { G: '个人', T: '他人' }
/** Unlike `yesNo`, these say nothing about a flag that isn't set. */
export const flags: Record<string, string> = { N: '否', Y: '是' }

export const isVoid = ({ KH_KHDJ, KH_TZKHDJ }: Row) => KH_KHDJ === 'D' && KH_TZKHDJ === 'D'

/** The row of a reply within a view's reply. */
export const firstRow = (member: unknown): Row | undefined => nestedRows(member)[0]

/** Hours from a server's local time until now; 0 for what is no time. */
export const hoursSince = (time: unknown, now: number) =>
  (now - Date.parse(textOf(time).replaceAll('-', '/').replace('T', ' '))) / 3_600_000 || 0

/** The last two names of a region's path, which the picker joins with "/" and the server with ",". */
export const shortRegion = (path: string) => path.split(/[/,]/).slice(-2).join('')
export const typedBuilding = (text: string) => text.replace(/^[0/]+/, '')
export const typedRoom = (text: string) => typedBuilding(text.replace(/[^A-Za-z0-9/]/g, ''))
export const addressText = (place: string[], building: string, room: string) =>
  place.join('') + (building && `${building}栋`) + (room && `${room}号`)

/** The saved head, in the server's order. */
export const headMembers = `KHID MC FL TZRYID PDLX TXYID TXY DDYX FBID BMID TZBMID XXLY XXLYSM TDR KJDWID TZKHDJ KHDJ YXHD WX YXJE YJQYRQ XTXX
  MOBILE TEL TEL2 DZ BZ DQ FWLX TYKHXH ZDBZ TZZDBZ CJZDBZ VFZDXXID WHSJOLD`

export const staffOf = (branch: string) => condition`XSYXX_FBID = ${branch}`
/** Big houses go to those who are trained for them, and an expander may have barred some colleagues. */
export const closersOf = (branch: string, bigHouse: boolean, expander: string) =>
  allOf(
    staffOf(branch),
    bigHouse && "XSYXX_FWLX = 'D'",
    condition`CHARINDEX(XSYXX_XSYID, ISNULL((SELECT XSYXX_PTCJ FROM XSYXX WHERE XSYXX_XSYID = ${expander}), '')) = 0`,
  )
export const brokersOf = (user: string | false) => allOf("U_SJSWH_TYBZ <> 'Y'", user && condition`U_SJSWH_XSYID LIKE ${containing(user)}`)
export const customersOf = (user: string) =>
  condition`(KH_CJRID = ${user} OR KH_TXYID = ${user} OR KH_TZRYID = ${user} OR EXISTS (SELECT 1 FROM VFHT
    LEFT JOIN VFHTFD ON VFHTFD_HTID = VFHT_ID WHERE VFHT_KHID = KH_KHID AND VFHT_KJDWID = KH_KJDWID
    AND ${user} IN (VFHT_KFRYID, VFHT_DDRYID, VFHTFD_XSYID)))`
