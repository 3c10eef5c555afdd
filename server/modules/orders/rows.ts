/** The demo world's sales orders, and the parameters that go with them. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { turn } from '../../rows'
import { money, sum } from '../../values'
import { end } from '../../workflow'
import { markSigned } from '../customers'
import { intentionColumns, lineColumns, warranty } from './order'

/**
 * Keys with `@` end in a role id as in `ROLEID` of the users. Each stands beside the same key
 * without a role and holds the opposite value.
 */
export function seedParameters(app: Application) {
  app.setParameters({
    ZWTU053: 'Y',
    ZWTU013: 'N',
    'ZWTU013@XSJL': 'Y',
    'ZWTU013@ZJL': 'Y',
    ZWTU049: 'N',
    'ZWTU049@XSJL': 'Y',
    'ZWTU049@ZJL': 'Y',
    ZWTX107: 'NN',
    OQ00000064: '',
    OQ00000091: 'YN',
    OQ00000141: 'Y',
    OQ00000230: 'N',
    'OQ00000230@XSJL': 'Y',
    OQ00000503: '',
    OQ00000504: '',
    OQ00000521: 'Y',
    OQ00000577: 'NN',
    OQ00000840: 'N',
    'OQ00000840@ZJL': 'Y',
    OQ00000860: 'N',
    'OQ00000860@XSJL': 'Y',
  })
}

/** An order for most of the demo world's intentions. */
export function seedOrders(app: Application, orders: Documents) {
  app.seed('SO')
  app.seed('SOMX')
  const systems = ['1001', '2001', '30', '4001', '1003']
  const materials = app.table('WL').filter(({ TC, WL_TYBZ }) => TC === 'N' && WL_TYBZ === 'N')
  /** Where each seller's orders stand, one after the other. */
  const steps = ['0010', end, '0020', end, '0010', '0030']
  // Counted per seller, so that each one's orders start at the first of the `steps`: the first
  // order waits at '0010', the second has reached `end`.
  const sold: Record<string, number> = {}
  // The first four intentions get no order here, and `index` is 0 for the fifth.
  for (const [index, intention] of app.table('U_KHYXDJ').slice(4, 50).entries()) {
    const seller = app.user(intention.U_KHYXDJ_TXYID)
    sold[seller.USRID] = (sold[seller.USRID] ?? -1) + 1
    const step = turn(steps, sold[seller.USRID])
    const state = step === end ? 'F' : 'I'

    // Two to four materials, spread over the list: index 4 takes three, at 44, 73 and 102. The
    // inner `step` hides the workflow step of the same name.
    const chosen = [0, 1, 2, 3].slice(0, 2 + (index % 3)).map((step) => turn(materials, index * 11 + step * 29))
    const lines = chosen.map((material, position) => {
      // Kind '2' is sold in larger numbers, from 60 to 149, the others by one to three. At index 4
      // that makes 88 or 2.
      const quantity = material.U_WL_WLZL === '2' ? 60 + ((index * 7) % 90) : 1 + (index % 3)
      const line = { WLID: material.WL_WLID, SOXH: position + 2, XQSL: quantity.toFixed(3), JG: (material.PRICE * 0.95).toFixed(4) }
      // `lineColumns` works out `SOMX_JE` from quantity and price, so the total below is known
      // before the order is stored.
      return lineColumns({ ...line, ZPBZ: 'N', MDZT: 'N', ZBQ: warranty(material) })
    })
    const total = sum(lines, 'SOMX_JE')

    // All dates move back three days per order. At index 10 the order is 30 days old, was due for
    // delivery six days ago and is wanted tomorrow; if confirmed, that happened two days after it
    // was placed.
    const head = {
      ...intentionColumns(intention),
      SO_LX: 'L',
      SO_ZT: state,
      U_SO_KHDZ: intention.U_KHYXDJ_KHDZ,
      U_SO_KHDH: intention.U_KHYXDJ_KHDH,
      U_SO_SJS: turn(['杜颖', '邱琳', ''], index),
      U_SO_LLDID: intention.U_KHYXDJ_ID,
      U_SO_YWLX: intention.KH_FL,
      U_SO_XTXX: turn(systems, index),
      SO_PPID: chosen[0].U_PPWH_ID,
      SO_CKID: 'SH01',
      DDRQ: day(-index * 3),
      XQRQ: day(31 - index * 3),
      YJPSRQ: day(24 - index * 3),
      YJKGRQ: day(28 - index * 3),
      QRRQ: state === 'F' ? day(2 - index * 3) : '',
      SO_QRR: state === 'F' ? '王建国' : '',
      SO_YDKJE: money(state === 'F' ? total * turn([0.3, 0.5, 1, 0.7], index) : 0),
      U_SO_FDJE: index % 4 ? '' : '500.00',
      SO_DKBL: '30',
      SO_KGDKBL: '60',
      SO_LXR: intention.KH_MC,
      SO_FKFS: '签约30%，开工30%，完工40%',
      SO_SGYQ: turn(['开槽前与水电工核对点位，隐蔽前拍照留档。', '管线沿墙走，避开衣柜和吊灯位置。'], index),
      SO_TSPSYQ: turn(['走地下车库卸货，提前一天预约货梯。', '主机待油漆完工后再送。', ''], index),
      SO_BZ: index % 5 ? '' : '客户周末在家，安装前一天电话联系。',
    }
    // `daysAgo` has to match the offset of `DDRQ`, and `step` the state in the head, or the
    // workflow and the order would tell different stories.
    orders.create(head, seller, { lines: { SOMX: lines }, daysAgo: index * 3, step })
    if (state === 'F') markSigned(app, intention.U_KHYXDJ_KHID, head.DDRQ)
  }
  // They were written from today backwards, and lists show the newest first.
  app.table('SO').reverse()
}
