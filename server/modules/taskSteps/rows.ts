/** The demo world's price table for installation work, and its standards of acceptance. */
import type { Application } from '../../app'
import { rowsFrom } from '../../rows'
import { money } from '../../values'

const versions = `
01|现行工价
02|旺季工价`

const types = `
01|安装费|100
02|预结算|80
03|监理费|10
04|维修费|100`

/** At the prices of the first version. */
const prices = `
1|设备安装(每台)|380|安装|
2|地暖盘管铺设(每㎡)|18.5|安装|1001
3|分集水器安装(每组)|160|安装|1001
4|壁挂炉挂装(每台)|420|安装|1003
5|室内机吊装(每台)|260|安装|2001
6|铜管敷设(每米)|22.5|安装|2001
7|外机就位(每台)|300|安装|2001
8|新风管敷设(每米)|16|安装|30
9|净水设备安装(每台)|150|安装|4001
10|墙体开孔(每个)|45|辅助|
11|现场测量(每次)|100|服务|
12|上门维修(每次)|120|服务|`

/**
 * The last field is the task type. Where it is empty, `DC_GCYS_VIEW` shows the standard for every
 * type.
 */
const standards = `
设备固定|主机安装水平、牢固，留有检修空间|
成品保护|现场清理干净，管口封堵，标识齐全|
盘管间距|间距均匀，误差不大于 10mm，弯曲处无死折|1001
水压试验|0.6MPa 保压 1 小时，压降 < 0.05MPa|1001
冷媒管保压|氮气 4.0MPa 保压 24 小时无压降|1002
冷凝水排水|坡度不小于 1%，灌水试验无渗漏|1002
风管密封|接口无漏风，各风口风量达到设计值|1003
通水试验|各接口无渗漏，滤芯冲洗到位|1004`

/**
 * The order matters: the price table is built from the versions, so `BBWH` has to be filled before
 * it.
 */
export function seed(app: Application) {
  app.setParameters({ OQ00000690: 'Y', OQ00000691: '请在光线充足处拍摄，<b>铭牌和压力表读数须清晰可辨</b>。' })
  app.seed('BBWH', rowsFrom('BBWH_BBID BBWH_NAME', versions))
  app.seed('U_JSLX', rowsFrom('U_JSLX_ID U_JSLX_MC U_JSLX_JSBL', types))
  // Repeats the price list for each version, 20% dearer per place: 380 stays 380 in the first and
  // becomes 456 in the second. The base `price` is taken out of the row, so just the computed one
  // is stored.
  app.seed(
    'U_RWJSJGB',
    app.table('BBWH').flatMap(({ BBWH_BBID }, place) =>
      rowsFrom('U_RWJSJGB_XH U_RWJSJGB_WRJSLXMC price U_RWJSMC_MC XTID', prices).map(({ price, ...row }) => ({
        ...row,
        U_RWJSJGB_BBID: BBWH_BBID,
        U_RWJSJGB_RWJSJG: money(price * (1 + place * 0.2)),
        U_JSLX_MC: row.U_RWJSMC_MC === '服务' ? '维修费' : '安装费',
        U_RWJSJGB_JCBL: '5',
        U_RWJSJGB_YCFFBL: '95',
      })),
    ),
  )
  app.seed('GCYSBZ', rowsFrom('YSBZ YSBZMS RWLX', standards))
  // No rows are given; reviews come in through `DC_GCYS_SAVE`.
  app.seed('GCYS')
}
