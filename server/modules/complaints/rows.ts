/** The demo's complaints. */
import { day, type Application } from '../../app'
import { rowsFrom, turn } from '../../rows'

const complaints = `
1001|施工质量|地暖开了两天，主卧地面仍然不热
1002|施工质量|客厅室内机出风口滴水，吊顶有水渍
2001|响应不及时|报修三天没有人上门
1003|产品噪声|新风主机夜间噪声大，影响休息
1004|施工质量|净水机接头渗水，橱柜底板受潮
2002|服务态度|保养人员迟到，且没有清理现场
1001|产品故障|壁挂炉反复显示故障代码后停机
1002|工期延误|外机安装比约定晚了一周`

export function seed(app: Application) {
  const customers = app.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && ['01', '02'].includes(KH_KJDWID))
  app.seed(
    'GCTSD',
    rowsFrom('GCTSD_RWLX U_TSBFXLX_BMYLX GCTSD_NR', complaints).map((complaint, index) => {
      const customer = turn(customers, 20 + index * 3)
      return {
        ...complaint,
        GCTSD_ID: `TS26${app.next('document-TS', 4)}`,
        GCTSD_KJDWID: customer.KH_KJDWID,
        GCTSD_KHID: customer.KH_KHID,
        GCTSD_KHMC: customer.KH_MC,
        GCTSD_KHDZ: customer.KH_DZ,
        GCTSD_KHDH: customer.KH_MOBILE,
        GCTSD_WFID: '',
        GCTSD_WFINST: '0',
        TSRQ: day(-index * 5 - 2),
        CJRQ: day(-index * 5 - 1),
      }
    }),
  )
}
