/** The demo’s code tables; all their columns are open to look-ups. */
import type { Application } from '../../app'
import { day } from '../../dates'
import { rowsFrom } from '../../rows'

/**
 * The codes helper uses one column list both to seed a table and to open it, so a column added
 * there is at once readable by look-ups. The columns have to stand in the order of the fields
 * between the bars.
 */
export function seed(app: Application) {
  const codes = (table: string, columns: string, text: string) => {
    app.seed(table, rowsFrom(columns, text))
    app.open(table, columns)
  }

  codes(
    'U_PPWH',
    'U_PPWH_ID U_PPWH_NAME U_PPWH_TYBZ U_PPWH_BBBZ',
    `
HN|恒暖|N|Y
ST|森拓|N|Y
BET|博尔特|N|Y
QQ|清泉|N|N
HC|海川|N|N
BC|北辰|N|N
LJ|蓝净|N|Y
TM|天木(停产)|Y|Y`,
  )
  // U_GCXTFL_FID names the parent, with ROOT at the top. U_GCXTFL_MJBZ is Y exactly where no other
  // row names this one as its parent, so 30 has Y at the top level. Giving it a child means
  // changing it to N.
  codes(
    'U_GCXTFL',
    'U_GCXTFL_ID U_GCXTFL_FID U_GCXTFL_MJBZ U_GCXTFL_NAME',
    `
10|ROOT|N|采暖系统
1001|10|Y|地暖系统
1002|10|Y|散热器系统
1003|10|Y|燃气壁挂炉
20|ROOT|N|空调系统
2001|20|Y|家用中央空调
2002|20|Y|多联机
2003|20|Y|风管机
30|ROOT|Y|新风系统
40|ROOT|N|水系统
4001|40|Y|全屋净水
4002|40|Y|热水循环`,
  )
  codes(
    'U_YWLXWH',
    'U_YWLXWH_ID U_YWLXWH_MC U_YWLXWH_FXFZ',
    `
JZ01|家装零售|家装
JZ02|家装设计师渠道|家装
JZ03|老客户加装|家装
GC01|工程项目|工装
WB01|维修保养|维保
FX01|分销批发|分销`,
  )
  codes(
    'U_XXLY',
    'U_XXLY_ID U_XXLY_MC U_XXLY_TYBZ U_XXLY_MJBZ U_XXLY_KH U_XXLY_ZDTDR',
    `
01|门店自然到访|N|Y|N|N
02|老客户介绍|N|Y|Y|Y
03|小区推广|N|Y|N|N
04|设计师推荐|N|Y|N|Y
05|网络咨询|N|Y|N|N
06|展会|Y|Y|N|N
9999|历史成交客户|N|Y|N|N`,
  )
  // The depth varies: 3101 lies directly under 31, but 320501 goes through 3205 to 32. The top
  // level has 0 as its parent here, not ROOT.
  codes(
    'KHDQ',
    'KHDQ_DQID KHDQ_DQMC KHDQ_MJBZ KHDQ_FDQID',
    `
31|上海市|N|0
3101|徐汇区|Y|31
3102|静安区|Y|31
3103|闵行区|Y|31
3104|浦东新区|Y|31
3105|长宁区|Y|31
32|江苏省|N|0
3205|苏州市|N|32
320501|姑苏区|Y|3205
320502|工业园区|Y|3205
320503|虎丘区|Y|3205
33|浙江省|N|0
3301|杭州市|N|33
330101|西湖区|Y|3301
330102|滨江区|Y|3301`,
  )
  // The picture categories in IMGFL further down repeat these names, not the ids, in their own
  // PL_MC. Renaming a row here means renaming it there too.
  codes(
    'PL',
    'PL_PIID PL_SJPLID PL_MJ PL_MC',
    `
1|0|N|主机
101|1|Y|燃气壁挂炉
102|1|Y|空调外机
103|1|Y|空调内机
104|1|Y|新风主机
105|1|Y|净水主机
2|0|N|辅材
201|2|Y|管材管件
202|2|Y|阀门
203|2|Y|保温材料
3|0|Y|工程费用
4|0|Y|控制器
5|0|Y|散热器`,
  )
  // A top warehouse has an empty parent. SH03 belongs to company 02 though its parent SH belongs
  // to 01, so a filter on 02 alone finds the branch without its parent.
  codes(
    'CK',
    'CK_CKID CK_SJCKID CK_MJBZ CK_MC CK_KJDWID',
    `
SH||N|上海仓库|01
SH01|SH|Y|闵行中心仓|01
SH02|SH|Y|徐汇门店仓|01
SH03|SH|Y|浦东周转仓|02
SZ01||Y|苏州园区仓|03
HZ01||Y|杭州仓|04`,
  )
  // CPXL_PPID must be an id from U_PPWH. The discontinued TM has no series.
  codes(
    'CPXL',
    'CPXL_CPXLID CPXL_CPXLMC CPXL_PPID',
    `
HN1|恒暖 冷凝系列|HN
HN2|恒暖 经典系列|HN
HN3|恒暖 零冷水系列|HN
ST1|森拓 别墅多联系列|ST
ST2|森拓 公寓风管系列|ST
BET1|博尔特 静音系列|BET
BET2|博尔特 变频系列|BET
QQ1|清泉 舒适家系列|QQ
HC1|海川 标准系列|HC
BC1|北辰 精工系列|BC
LJ1|蓝净 全屋净水系列|LJ`,
  )
  /** `RWLXFL` "工程" are kinds of tasks, "工程进度" the stages of a site. */
  codes(
    'U_RWLX',
    'U_RWLX_ID U_RWLX_FID U_RWLX_MJBZ U_RWLX_NAME U_RWLX_YCFWSJ RWLXFL',
    `
10|ROOT|N|安装|0|工程
1001|10|Y|地暖安装|24|工程
1002|10|Y|空调安装|24|工程
1003|10|Y|新风安装|24|工程
1004|10|Y|净水安装|12|工程
20|ROOT|N|服务|0|工程
2001|20|Y|上门维修|4|工程
2002|20|Y|年度保养|12|工程
2003|20|Y|移机改管|24|工程
30|ROOT|Y|现场测量|4|工程
9001|ROOT|Y|进场交底|0|工程进度
9002|ROOT|Y|管线预埋|0|工程进度
9003|ROOT|Y|打压测试|0|工程进度
9004|ROOT|Y|主机安装|0|工程进度
9005|ROOT|Y|调试验收|0|工程进度`,
  )
  /** A category without a task type or system serves all. */
  codes(
    'IMGFL',
    'IMGFL_ID IMGFL_MC PL_MC IMGFL_UPBZ RWLX XTID',
    `
01|主机铭牌|主机|Y||
02|安装前现场||N||
03|完工全景||Y||
04|地暖盘管|管材管件|Y|1001|1001
05|分水器接口|阀门|Y|1001|1001
06|压力表读数|管材管件|Y|1001,1002|
07|外机支架|空调外机|N|1002|
08|室内风口|空调内机|N|1002,1003|
09|滤芯安装|净水主机|Y|1004|4001`,
  )
  // 03 and 05 end in a bare bar, which leaves TYSPLX_KZ empty.
  codes(
    'TYSPLX',
    'TYSPLX_ID TYSPLX_MC TYSPLX_KZ',
    `
01|订单折扣特批|订单编号
02|合同条款变更|订单编号
03|办公用品申领|
04|车辆使用|车牌号码
05|其他事项|`,
  )

  // The periods move with today, so that all five campaigns are always running: the first goes
  // from 40 days ago to 20 days ahead, the fifth from 20 days ago to 80 days ahead.
  app.seed('U_SCHDSQ', [
    ...rowsFrom(
      'U_SCHDSQ_HDBM U_SCHDSQ_HDMC KJDWID',
      `
HD2601|新春暖居节|01
HD2602|老客户答谢周|01
HD2603|小区团购专场|02
HD2604|舒适家居体验月|03
HD2605|以旧换新|01`,
    ).map((row, index) => ({ ...row, from: day(-40 + index * 5), until: day(20 + index * 15) })),
  ])
}
