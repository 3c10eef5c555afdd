/** The demo’s classes of the knowledge base. */
import type { Application } from '../../app'
import { rowsFrom } from '../../rows'

/**
 * The second field is the parent's ZSKFL_ID or ROOT. MJBZ is Y on classes without children, such
 * as 1001 and 30.
 */
export function seed(app: Application) {
  app.seed(
    'ZSKFL',
    rowsFrom(
      'ZSKFL_ID ZSKFL_SJID ZSKFL_MJBZ ZSKFL_FL',
      `
10|ROOT|N|安装工艺
1001|10|Y|地暖施工
1002|10|Y|空调施工
1003|10|Y|新风施工
20|ROOT|N|维修指引
2001|20|Y|壁挂炉故障代码
2002|20|Y|空调故障代码
2003|20|Y|净水设备
30|ROOT|Y|产品资料
40|ROOT|Y|销售话术`,
    ),
  )
}
