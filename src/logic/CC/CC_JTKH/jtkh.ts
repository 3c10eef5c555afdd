/** External referrals. */
import { textOf, type Row } from '../../values'

/** `TYKH_TYBZ` is a flag for "disabled", so "N" is the success. */
export const referralStates: Record<string, string> = { N: '成功', Y: '失败' }

export const canRegister = ({ TYKH_TYBZ, TYKH_KHID }: Row) => TYKH_TYBZ === 'N' && !textOf(TYKH_KHID)

/** The saved record, in the server's order. */
export const referralMembers = 'TYXH MC DZ TEL TEL1 DQID XTXX XQ NO UNIT ROOM FWLX TDR TXY TXYID TZRYID XXLY TYBZ BZ'
