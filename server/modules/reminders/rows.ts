/** The templates of reminders, and the checklists of the demo's task orders that are under way or done. */
import type { Application } from '../../app'
import { timeAgo } from '../../dates'
import { idsOf, rowsFrom } from '../../rows'
import { yesNo } from '../../values'

/** An item with a `SYSTEM` is only for that group of systems. */
const template = rowsFrom(
  'SYSTEM GCTKLX_YJFL GCTKLX_EJFL GCSGTK_NR',
  `
|进场准备|现场交底|与业主和装修方核对图纸、设备位置和标高
|进场准备|成品保护|入户门、电梯和已完工地面铺设保护膜
10|隐蔽工程|地暖盘管|盘管间距均匀，弯曲处加密卡钉，地面下不留接头
10|隐蔽工程|水压试验|0.6MPa 保压 1 小时，压降不超过 0.05MPa，拍照留存
20|隐蔽工程|冷媒管|充氮焊接，保温套管接缝处包扎严密
20|隐蔽工程|冷凝水管|坡度不小于 1%，封板前做排水试验
30|隐蔽工程|风管|管口封堵防尘，室外进风口与排风口相距 1.5 米以上
40|隐蔽工程|给水管|冷热水管做好标识，试压合格后再封槽
|安全文明|施工安全|高处作业系安全带，临时用电接漏电保护器
|安全文明|收工清场|关闭水电和门窗，带走施工垃圾`,
)

/**
 * An item without a `SYSTEM` passes for any order; the others need an id that begins with their
 * code. The id 1001 keeps the two items of 10 and the four general ones. Numbering follows the
 * filter, so these six get `ROWS` 1 to 6 without gaps, and `SYSTEM` itself is dropped.
 */
export const templateFor = (systems: unknown) =>
  template
    .filter(({ SYSTEM }) => !SYSTEM || idsOf(systems).some((id) => id.startsWith(SYSTEM)))
    .map(({ SYSTEM: _, ...item }, index): Record<string, string> => ({ ...item, ROWS: String(index + 1) }))

export function seed(app: Application) {
  // Only orders that are flagged Y in `U_GCRWD_JDBZ` and not marked as new get a checklist.
  const begun = app.table('U_GCRWD').filter(({ U_GCRWD_NEW, U_GCRWD_JDBZ }) => U_GCRWD_NEW !== 'Y' && U_GCRWD_JDBZ === 'Y')
  // Renames the template's columns to those of the stored items, with `ROWS` as the item number.
  // The first two items are ticked in each list, and all of them where the order's state is '3'.
  // Only the first item carries a remark.
  app.seed(
    'GCTK',
    begun.flatMap((order) =>
      templateFor(order.U_GCRWD_XTMC).map(({ ROWS, GCTKLX_YJFL, GCTKLX_EJFL, GCSGTK_NR }, index) => ({
        ...{ GCTK_RWDID: order.U_GCRWD_ID, GCTK_KJDWID: order.U_GCRWD_KJDWID },
        ...{ GCTK_XH: ROWS, GCTK_YJFL: GCTKLX_YJFL, GCTK_EJFL: GCTKLX_EJFL, GCTK_NR: GCSGTK_NR },
        GCTK_WCBZ: yesNo(index < 2 || order.U_GCRWD_ZT === '3'),
        GCTK_MS: index ? '' : '业主已确认',
        GCTK_WHR: order.U_GCRWD_DQFWR.split(',')[0],
        WHSJ: timeAgo(1, '16:30'),
      })),
    ),
  )
}
