/** The demo's knowledge entries, and two requests to change one. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { demoPicture } from '../../pictures'
import { rowsFrom } from '../../rows'
import { columns } from '../../values'

/** What an entry says, and what a request may change. */
export const content = 'MC FL GZDM PPID CPXLID KHID WLID WTMS JJFA'

/** Each sentence of a solution is one of its steps. */
const problems = `
净水机出水量变小|2003||LJ|LJ1|JS|使用半年后出水明显变小，前置过滤器可见泥沙。|确认进水阀全开，进水压力不低于0.15MPa。冲洗前置过滤器。手动反冲洗一次。仍无改善时更换滤料。
新风主机噪声偏大|1003||QQ|QQ1|XF|夜间低档运行仍有明显嗡嗡声，卧室风口有哨音。|清洗或更换滤网。检查吊杆减震垫，主机不得贴顶。主机进出口加软连接。重新调节各风口风量。
地暖个别房间不热|1001||HN||FS|其他房间正常，一个房间地面不热，对应回水管是凉的。|确认该回路阀门和电热执行器已打开。关闭其他回路，单独冲洗排气。清洗过滤器。调小短回路的流量，使各路回水温度接近。
室内机漏水|1002|A3|ST|ST2|FG|制冷时室内机下方吊顶滴水，随后停机报警。|断电后检查接水盘和浮子开关。疏通冷凝水管，坡度不小于1%。灌水试验排水泵。补齐接口处的保温。
内外机通讯故障|2002|U4|ST|ST1|WJ|上电后线控器报警，外机不启动。|确认内外机都已供电。断电检查通讯线有无松脱、接错。通讯线用屏蔽双绞线，与电源线分管敷设。检查地址有无重复，再重新上电。
空调高压保护|2002|E3|ST|ST1|WJ|夏季午后制冷十几分钟后外机停机。|清除出风口遮挡，百叶通风率应在80%以上。清洗冷凝器。确认截止阀全开、风机正常。核对冷媒追加量。
壁挂炉过热保护|2001|E2|BET|BET2|BG|点火后出水温度迅速升高，随即停机。|确认采暖阀门已打开。给水泵和系统排气。清洗回水过滤器。检查水泵是否卡滞，冷却后复位。
壁挂炉水压过低|2001|E4|HN|HN2|BG|压力表低于0.5bar，机器不启动，补水后几天又下降。|冷态补水到1.0至1.5bar后关紧补水阀。检查接头和安全阀有无滴水。泄压后测量膨胀水箱预充压力，按铭牌补气。仍掉压时分路保压查漏。
壁挂炉点火失败|2001|E1|HN|HN1|BG|有打火声但点不着，三次后锁定。|闻到燃气味时先关阀开窗，不得点火。确认燃气阀已开、燃气表有余量。断电后清洁点火针和感应针。测量燃气动压，天然气应在2000Pa左右。复位后试机。`

/**
 * The lookbehind splits after each "。" and keeps it with its sentence, so "冲洗前置过滤器。手动反冲洗一次。"
 * becomes "1. 冲洗前置过滤器。" and "2. 手动反冲洗一次。" on two lines.
 */
const numbered = (solution: string) =>
  solution
    .split(/(?<=。)/)
    .map((step, index) => `${index + 1}. ${step}`)
    .join('\n')

export function seed(app: Application, entries: Documents, requests: Documents) {
  for (const table of ['ZSK', 'ZSKFJ', 'ZSKBG']) app.seed(table)
  const installer = app.user('INSTALL')

  // Stores a photo and a text file for an entry and returns the lines that describe them. The text
  // file holds `row.JJFA`, which the caller has already numbered.
  function attachments(row: Row, index: number, date: string) {
    const files = {
      '现场照片.png': demoPicture(row.product === 'BG' ? 'boiler' : row.product === 'WJ' ? 'outdoorUnit' : 'indoorUnit', index),
      '检修步骤.txt': { type: 'text/plain; charset=utf-8', bytes: Buffer.from(row.JJFA) },
    }
    return Object.entries(files).map(([FJ_NAME, file], place) => {
      app.files.set(`ZSK/${index}/${FJ_NAME}`, file)
      // DOWNPATH repeats the storage path of the line above with backslashes, so the two have to
      // change together.
      return { FJ_XH: String(place + 1), FJ_NAME, FJ_DEL: 'N', FJ_WHSJ: `${date} 10:30:00`, DOWNPATH: `ZSK\\${index}\\${FJ_NAME}` }
    })
  }

  const rows = rowsFrom('MC FL GZDM PPID CPXLID product WTMS JJFA', problems)
  for (const [index, problem] of rows.entries()) {
    // Takes the first material whose id starts with product and brand, such as "JS.LJ". The
    // catalogue in materials/rows.ts has no "FS.HN", so the floor heating entry gets an empty
    // WLID.
    const material = app.table('WL').find(({ WL_WLID }) => WL_WLID.startsWith(`${problem.product}.${problem.PPID}`))
    // `product` stays in the row for choosing the picture, but is not in `content` and so is not
    // among the columns asked for below. Rows at even positions get a customer: KH10001, KH10003
    // and so on.
    const row: Row = {
      ...problem,
      JJFA: numbered(problem.JJFA),
      WLID: material?.WL_WLID ?? '',
      KHID: index % 2 ? '' : `KH1000${index + 1}`,
    }
    // With nine rows the argument runs from -99 for the first to -11 for the last.
    const ZSK_WHSJ = day((index - rows.length) * 11)
    const FJ = row.GZDM ? attachments(row, index, ZSK_WHSJ) : []
    const { ZSK_ID } = entries.create({ ...columns('ZSK_', content, row), ZSK_WHSJ }, installer, { lines: { FJ } })

    // The numbers 6 and 5 are written by hand to continue solutions of five and four sentences.
    // Adding a step to one of those solutions means changing its number here too.
    const addition = ({ E1: '6. 冬季还应检查冷凝水管是否冻堵。', E2: '5. 使用三年以上的机器应清洗主换热器。' } as Row)[row.GZDM]
    if (!addition) continue
    // A request carries the full content of its entry, since approval copies all the fields back.
    // Here just the solution differs, by one line more.
    const proposed = columns('ZSKBG_', content, { ...row, JJFA: `${row.JJFA}\n${addition}` })
    // ZSK_ID ties the request to the entry just created. The E1 request is placed at the general
    // manager's approval, the E2 request still at the filling-in step.
    requests.create({ ...proposed, ZSKBG_ZSKID: ZSK_ID }, installer, { daysAgo: 2, step: row.GZDM === 'E1' ? '0020' : '0010' })
  }
}
