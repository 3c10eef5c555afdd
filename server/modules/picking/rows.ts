/** The demo’s classes of the knowledge base, claim types and expense items. */
import type { Application } from '../../app'
import { rowsFrom } from '../../rows'

/** Claim type | its items | other party | work log needed */
const expenses = `
差旅费|长途交通费,住宿费,出差补贴,市内交通费||Y
业务招待费|餐费,礼品费|K|N
市场推广费|展会费,小区推广费,广告制作费|K|N
办公费|办公用品,快递费,通讯费,书报资料费||N
车辆费|燃油费,停车过路费,维修保养费,保险费||N
工程费用|外协安装费,零星材料费,垃圾清运费,现场水电费|G|Y
培训费|厂家培训费,讲师费|G|N`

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

  const types = app.seed('BXDDY')
  const items = app.seed('FYXM')
  for (const { KJDW_KJDWID: company } of app.table('KJDW'))
    rowsFrom('name items partner log', expenses).forEach((type, index) => {
      const id = `BX${company}${index + 1}`
      types.push({
        BXDDY_BXDID: id,
        BXDDY_BXDMC: type.name,
        BXDDY_KJDWID: company,
        BXDDY_TYBZ: 'N',
        BXDDY_SFKZWL: type.partner,
      })
      type.items.split(',').forEach((name: string, position: number) =>
        items.push({
          FYXM_FYXMID: `${company}${index + 1}${position + 1}`,
          FYXM_FYXMMC: name,
          FYXM_KJDWID: company,
          FYXM_SFKZBM: 'Y',
          FYXM_SFKZGZRZ: type.log,
          FYXM_SFKZWL: type.partner,
          BXDDY_BXDID: id,
          BXDDY_BXDMC: type.name,
        }),
      )
    })
}
