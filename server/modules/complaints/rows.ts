/** The demo's complaints, the newest first, each as far as its step has brought it. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'

/**
 * The step comes first, then type, kind, complaint, plan, result and measures. Later fields are
 * left off where the complaint hasn't got that far. The one with an empty step is of the kind that
 * needs no approval.
 */
const complaints = `
0010|1003|施工质量|新风管道穿墙处没有封堵，下雨时墙面渗水
0020|1001|施工质量|地暖开了两天，主卧地面仍然不热
0020|1002|施工质量|客厅室内机出风口滴水，吊顶有水渍
0030|2001|响应不及时|报修三天没有人上门|向客户致歉，24小时内上门，免收本次上门费。
0030|1003|产品噪声|新风主机夜间噪声大，影响休息|夜间上门测噪，加装减震吊架和消音管。
0040|1004|施工质量|净水机接头渗水，橱柜底板受潮|更换接头并保压，由公司承担底板更换费用。|接头已更换，保压30分钟无渗漏；底板已换新。
|2002|服务态度|保养人员迟到，且没有清理现场|电话致歉，赠送一次保养。|客户接受。|上门前一小时电话确认，完工后拍照留档。
0040|1001|产品故障|壁挂炉反复显示故障代码后停机|联系厂家共同上门检测。|更换风压开关，连续运行三天正常。
ZZZZ|1002|工期延误|外机安装比约定晚了一周|本周内优先安排吊装，延保半年。|外机已安装调试，客户签字验收。|需要吊装的工地提前五天向物业报备。`

export function seed(app: Application, documents: Documents) {
  for (const table of ['GCTSD', 'SHDQGDGZ', 'LDJL']) app.seed(table)
  // The customer's company becomes the company of the complaint, so this filter also decides in
  // which companies demo complaints appear.
  const customers = app.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && ['01', '02'].includes(KH_KJDWID))
  const desk = app.user('HEMIN')
  const rows = rowsFrom('step GCTSD_RWLX U_TSBFXLX_BMYLX GCTSD_NR GCTSD_CLFA GCTSD_CLJG GCTSD_GSCS', complaints)

  // `step` is split off because it steers the workflow and isn't a column of the complaint.
  function add({ step, ...complaint }: Row, index: number, writer: Row, daysAgo: number) {
    // Steps of three spread the complaints over different customers: index 0 asks for place 20,
    // index 1 for 23.
    const customer = turn(customers, 20 + index * 3)
    const calls = [`客户来电：${complaint.GCTSD_NR}。`, '客户再次来电，询问何时上门。', '客户来电，要求负责人回电说明。']
    // Plan and result add an entry only if they are filled; the empty ones are dropped before
    // numbering, so the numbers have no gaps.
    const log = [
      '已回电核实情况，客户希望尽快解决。',
      complaint.GCTSD_CLFA && '已告知处理方案，客户同意。',
      complaint.GCTSD_CLJG && '电话回访，问题没有再出现。',
    ]
    // There are one to three calls, by `index % 3`: index 4 gives two. Log entries lie two days
    // apart. For a complaint 12 days old, the second has `GZRQ` at 1 + 2 - 12 = -9 and `XCGZRQ` at
    // -7, so nine and seven days ago.
    const lines = {
      LDJL: calls.slice(0, 1 + (index % 3)).map((LDJL_NR, place) => ({ LDJL_XH: String(place + 1), LDJL_NR })),
      SHDQGDGZ: log.filter(Boolean).map((SHDQGDGZ_GZNR, place) => ({
        SHDQGDGZ_XH: String(place + 1),
        SHDQGDGZ_GZNR,
        GZRQ: day(1 + place * 2 - daysAgo),
        XCGZRQ: day(3 + place * 2 - daysAgo),
      })),
    }
    const values = {
      ...complaint,
      GCTSD_KJDWID: customer.KH_KJDWID,
      GCTSD_KHID: customer.KH_KHID,
      GCTSD_KHMC: customer.KH_MC,
      GCTSD_KHDZ: customer.KH_DZ,
      GCTSD_KHDH: customer.KH_MOBILE,
      GCTSD_BMID: turn(['5001', '5002'], index),
      GCTSD_SGR: turn(['丁强', '蒋涛', '马军', '蒋涛'], index),
      GCTSD_JLR: turn(['郑凯', '高翔'], index),
      GCTSD_BZ: index % 3 ? '' : '客户只有周末在家。',
      TSRQ: day(-daysAgo),
      CJRQ: day(-daysAgo),
    }
    documents.create(values, writer, { lines, daysAgo, step })
  }
  // The list has the newest on top but is created from the bottom, oldest first. Its nine rows
  // range from 8 * 5 + 2 = 42 days ago down to 2.
  for (const [index, row] of [...rows.entries()].reverse()) add(row, index, desk, index * 5 + 2)
  // A copy of the first complaint with another type and text, entered by a different user. It is a
  // day old and so is added last, and `rows.length` gives it an index that no other row has.
  const heardOnSite = { ...rows[0], GCTSD_RWLX: '1002', GCTSD_NR: '外机支架运行时有异响，楼下邻居有意见' }
  add(heardOnSite, rows.length, app.user('GAOX'), 1)
}
