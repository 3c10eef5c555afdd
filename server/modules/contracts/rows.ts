/** The demo's contracts: most are approved, some never entered a process, one still waits and one is void. */
import type { Application } from '../../app'
import { day } from '../../dates'
import { systemName } from '../../names'
import { turn } from '../../rows'
import { end } from '../../workflow'

export function seed(app: Application) {
  // At most eighteen of these customers get a contract, one each.
  const customers = app.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && KH_KJDWID === '01')
  app.seed(
    'VFHT',
    customers.slice(0, 18).map((customer, index) => {
      const system = turn(['2001', '1001', '30', '1003'], index)
      // Index 4 waits at step 0020, while 5, 11 and 17 have an empty step; the rest have ended.
      // The empty step also empties VFHT_OFID through `&&`. VFHT_ZT follows from the step: "F"
      // when ended, otherwise "I", except index 7, which is "V" although its step has ended.
      // Eighteen customers thus give 13 "F", 4 "I" and one "V".
      const step = index === 4 ? '0020' : index % 6 === 5 ? '' : end
      return {
        VFHT_ID: `HT26${app.next('VFHT', 4)}`,
        VFHT_HTH: `SH-NT-${3101 + index}`,
        VFHT_HTHMC: `${systemName(app, system)}销售安装合同`,
        VFHT_HTRQ: day(-index * 2),
        VFHT_KJDWID: customer.KH_KJDWID,
        VFHT_KHID: customer.KH_KHID,
        VFHT_XTXX: system,
        VFHT_TXYID: customer.KH_TXYID,
        VFHT_BMID: app.name('USERS', 'USRID', customer.KH_TXYID, 'BM'),
        VFHT_TZRYID: turn(['CAILI', 'FANGJ'], index),
        VFHT_TZBMID: turn(['100102', '100103'], index),
        VFHT_DDRYID: 'XIEH',
        VFHT_KFRYID: 'HEMIN',
        U_SO_SJS: 'DUY',
        VFHT_XMJLMC: '郑凯',
        VFHT_XMJLDH: '13801230029',
        VFHT_ZJAZFS: turn(['主机+系统安装', '仅主机安装', '主机+系统安装'], index),
        VFHT_OFID: step && 'CC_VFHT',
        VFHT_OPID: step,
        VFHT_ZT: index === 7 ? 'V' : step === end ? 'F' : 'I',
      }
    }),
  )
}
