/** The demo’s fitters and salespeople. */
import { type Application, type Row } from '../../app'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'

/** Fitters of other firms, beside the users who install. */
const outside = `
WB.101|施建平(外协)|15901234001|5001|2
WB.102|陆国强(外协)|15901234002|5002|2
WB.103|顾永明(外协)|15901234003|5001|2
WB.104|钟海波(外协)|15901234004|5002|1
WB.105|俞志刚(外协)|15901234005|5001|1`

export function seed(app: Application) {
  const people = (...roles: string[]) => app.table('USERS').filter(({ ROLEID }) => roles.includes(ROLEID))
  const department = (id: string): Row => app.find('BM', 'BM_BMID', id) ?? {}

  /** `RYLX` "1" is service staff, "2" installation staff; fitters are both. */
  app.seed('U_RYJBXX', [
    ...people('AZG', 'AZDZ', 'KF').map((user) => ({
      U_RYJBXX_RYID: user.USRID,
      U_RYJBXX_XM: user.USRNAME,
      U_RYJBXX_LXFS: user.USRMOBIL,
      U_RYJBXX_BMID: user.BM,
      RYLX: user.ROLEID === 'KF' ? '1' : user.ROLEID === 'AZG' ? '1,2' : '2',
      JLBZ: yesNo(user.ROLEID === 'AZDZ'),
    })),
    ...rowsFrom('U_RYJBXX_RYID U_RYJBXX_XM U_RYJBXX_LXFS U_RYJBXX_BMID RYLX', outside),
  ])
  for (const person of app.table('U_RYJBXX'))
    Object.assign(person, { U_RYJBXX_KJDWID: department(person.U_RYJBXX_BMID).BM_KJDWID, TYBZ: 'N' })

  /** `RYSX`: finds customers ("TZ"), closes sales ("CJ") or heads customer service ("KFZJ"). */
  app.seed(
    'XSYXX',
    people('XSGW', 'XSJL', 'GCXS', 'FXS').map((user, index) => ({
      XSYXX_XSYID: user.USRID,
      XSYXX_XSYMC: user.USRNAME,
      XSYXX_BMID: user.BM,
      XSYXX_FBID: user.KJDW,
      XSYXX_FWLX: turn(['D', ''], index),
      XSYXX_PTCJ: '',
      RYSX: turn(['CJ', 'TZ', 'KFZJ'], index),
    })),
  )
}
