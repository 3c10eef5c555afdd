/** What was paid, given and agreed with an order. It follows from the order's own columns. */
import type { Row } from '../../../app'
import { daysSince, timeAgo } from '../../../dates'
import { money, number } from '../../../values'
import { variety } from './variety'

export function extrasOf(order: Row): Record<string, Row[]> {
  // Seeded with the digits of the order number, "ZC" cut off, so an order shows the same extras at
  // every view. The draws below are taken in turn: one more in between changes those that follow.
  const some = variety(4, Number(order.SO_SOID.slice(2)))
  // Goes from a date to its age in days and back to a date with a time, cut after the minutes.
  const at = (date: string, time: string) => timeAgo(daysSince(date), time).slice(0, 16)
  // 10 plus 0 to 49 gives 10 to 59, so the minutes have two digits without padding.
  const time = at(order.DDRQ, `10:${10 + some.below(50)}`)
  // The rows are arguments and so are built even if they are then dropped. That is why `oldCar`
  // makes its draws for `SOCLZH` whether or not the order has one, and the `SOCLZG` car does not
  // depend on it.
  const when = (given: unknown, ...rows: Row[]) => (given ? rows : [])
  const receipt = (name: string, at: string, amount: number) => ({ SOFYXM_XMMC: name, SOSKXM_CJSJ: at, SOSKXM_SKJE: money(amount) })
  const decoration = { SOZHXM_CJSJ: time, ZHXM_XMMC: '', ZFXMMC: '', SOZHXM_ZFXSJE: '', SOZHXM_ZFJE: '', SOZHXM_BZ: '' }
  // Turns the amount back into a count of seat covers at 680 each: 2040.00 gives 3. Zero makes
  // `when` below leave the line out.
  const accessories = number(order.SO_JPJE) / 680
  const oldCar = (table: string) => ({
    [`${table}_CLXX`]: some.among(['大众速腾 1.4T', '丰田卡罗拉 1.6L', '别克英朗 1.5L']),
    [`${table}_CPH`]: some.plate(),
    [`${table}_CLN`]: String(4 + some.below(7)),
    [`${table}_BZ`]: '车况良好，全程店内保养',
  })
  // The balance is what the loan and the deposit leave: a price of 200,000 without a loan gives
  // 195,000. It appears only once `FPRQ` is filled.
  return {
    SK: [
      receipt('定金', time, 5000),
      ...when(order.FPRQ, receipt('车款', at(order.FPRQ, '15:30'), number(order.SOMX_JE) - number(order.SO_DKJE) - 5000)),
    ],
    ZH: [
      { ...decoration, SOZHXM_LX: 'ZS', ZHXM_XMMC: '全车贴膜', SOZHXM_XSJE: '2800.00' },
      ...when(some.often(60), {
        ...decoration,
        SOZHXM_LX: 'ZF',
        SOZHXM_XSJE: '3600.00',
        ZFXMMC: '全景影像',
        SOZHXM_ZFXSJE: '3200.00',
        SOZHXM_ZFJE: '400.00',
        SOZHXM_BZ: '交车前装好',
      }),
    ],
    XZJ: [{ XZJMX_XZJMC: '座椅通风加热', SOXZJ_JG: '2600.00', SOXZJ_SL: '2', SOXZJ_JE: '5200.00', SOXZJ_BZ: '前排' }],
    ZS: [{ ZRXM_MC: some.among(['基础保养两次', '加油卡', '洗车年卡']), SOZS_CJSJ: time, SOZS_ZSJE: money(500 + 500 * some.below(3)) }],
    JP: [
      { SOJP_WLID: 'JP0021', WL_MC: '脚垫', WL_GG: '全包围', SOJP_LX: 'ZS', SOJP_SL: '1', SOJP_JG: '380.00', SOJP_JE: '0.00' },
      ...when(accessories, {
        SOJP_WLID: 'JP0108',
        WL_MC: '真皮座垫',
        WL_GG: '四季通用',
        SOJP_LX: 'ZF',
        SOJP_SL: String(accessories),
        SOJP_JG: '680.00',
        SOJP_JE: order.SO_JPJE,
      }),
    ],
    SOCLZH: when(order.SO_CLZH === 'Y', oldCar('SOCLZH')),
    SOCLZG: when(order.SO_CLZG === 'Y', { ...oldCar('SOCLZG'), SOCLZG_VIN: variety(4, some.below(900_000)).vin() }),
  }
}
