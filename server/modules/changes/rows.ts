/** The demo world's order changes, and the settings that go with them. */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import { documentsOf, type Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { money, number, sum } from '../../values'
import { end } from '../../workflow'
import { fullLine, linesOf } from '../orders'
import { demoSignature } from '../signatures'
import { headColumns } from './head'
import { adjustment, changeColumns, emptyLine, newMaterial } from './lines'

/**
 * `shownLine` looks up the names of both lists when it shows a change line, so a number missing
 * here would have no name to show there.
 */
export function seedSettings(app: Application) {
  app.setParameters({
    ZWTU032: 'Y',
    ZWTU037: 'N',
    'ZWTU037@XSJL': 'Y',
    'ZWTU037@ZJL': 'Y',
    OQ00000649: 'NNN',
    'OQ00000649@XSJL': 'YNY',
    'OQ00000649@ZJL': 'YYY',
    OQ00000698: '1',
    OQ00000699: '20000,100000',
  })
  // Both are numbered like the kinds of material, which give a line its first value.
  app.seed('U_GCCLFL', rowsFrom('U_GCCLFL_FLXH U_GCCLFL_FLMC', '1|主机设备\n2|管材辅料\n3|安装人工\n4|其他材料\n5|控制元件'))
  app.seed('BJWLLX', rowsFrom('BJWLLX_ID BJWLLX_MC', '1|主材\n2|辅材\n3|人工\n4|其他\n5|控制系统'))
  app.open('U_GCCLFL', 'U_GCCLFL_FLXH U_GCCLFL_FLMC')
  app.open('BJWLLX', 'BJWLLX_ID BJWLLX_MC')
}

/**
 * The empty entry lets some changes have no remark.
 */
const remarks = ['现场复尺后调整用量。', '书房改为卧室，客户要求增加配置。', '吊顶方案调整，按新图纸变更。', '']

/**
 * An empty line has no `SOMX_SOXH`, so the default marks it as a new material. Its price in the
 * order is 0, which is why an added line takes `JGBJG` instead. A line already in the order keeps
 * its price, so its amount moves through the quantity alone.
 */
function demoLine(before: Row, XH: number, BGSL: number, quoted: boolean) {
  const { SOMX_SOXH: SOXH = newMaterial, SOMX_WLID: WLID, SOMX_GQ: GQ, SOMX_WLLXID: WLLXID, SOMX_JGBJG: JGBJG } = before
  const added = SOXH === newMaterial
  const own = quoted ? { GQ, WLLXID, JGBJG, ZPBZ: 'N', BGFS: added ? 'X' : 'B' } : { BGYJJG: 0, BGGCCLFL: before.SOMX_GCCLFL }
  const BGDJ = added ? JGBJG : before.SOMX_JG
  return changeColumns({ XH, SOXH, WLID, BGSL, BGDJ, BGAZSL: 0, BGSPJSJG: before.U_SOMX_SPJSJG, BZ: '', ...own }, before)
}

interface Demo {
  quoted: boolean
  step: string
  daysAgo: number
  variant: number
}
const sellerOf = (app: Application, { SO_TXYID }: Row) => app.user(SO_TXYID)

/**
 * An approved change is written backwards from the order as it stands. With 100 in the order and
 * `more` at 12, the line before the change held 88.000, and the change of 12 leads back to 100. A
 * change not yet approved starts from the order's present line.
 */
function demoChange(app: Application, changes: Documents, order: Row, { quoted, step, daysAgo, variant }: Demo) {
  const approved = step === end
  const stands = fullLine(app, linesOf(app, order.SO_SOID)[0])
  const more = stands.U_WL_WLZL === '2' ? 12 : 1
  const SOMX_XQSL = (stands.SOMX_XQSL - more).toFixed(3)
  // The order's lines already hold what was approved.
  const before = approved ? { ...stands, SOMX_XQSL, SOMX_JE: money(number(SOMX_XQSL) * stands.SOMX_JG) } : stands
  const lines = [demoLine(before, 1, more, quoted)]
  // An approved change gets no new material, since the order would already have to contain it. For
  // the others the quantity runs through 1, 2 and 3 as `variant` grows.
  if (!approved) lines.push(demoLine({ ...emptyLine(app, 'WK.BET01'), SOMX_GQ: stands.SOMX_GQ }, 2, 1 + (variant % 3), quoted))

  const head = headColumns(app, order)
  // These values are spread over `head` and override it. `YHTJE` is the order total before the
  // change, so an approved change takes its own adjustment off the present total: 10200 with an
  // adjustment of 200 was 10000.
  const own = {
    EDITION: quoted ? 'CC' : 'SO',
    YHTJE: money(head.YHTJE - (approved ? sum(lines, adjustment) : 0)),
    U_SOBG_WPID: step,
    U_SOBG_CJRQ: day(-daysAgo),
    BGRQ: timeAgo(daysAgo, '09:20'),
    U_SOBG_BZ: turn(remarks, variant),
  }
  const { U_SOBG_ID } = changes.create({ ...head, ...own }, sellerOf(app, order), { lines: { SOBGMX: lines }, daysAgo, step })
  if (step !== '0010') demoSignature(app, 'SOBG', U_SOBG_ID, daysAgo)
}

/** The newest signed orders have an approved change and one that awaits approval; each seller is writing one in each of their editions. */
export function seedChanges(app: Application, changes: Documents) {
  app.seed('SOBG')
  app.seed('SOBGMX')
  // The oldest demo change dates from 8 days ago (5 + 3), so orders at least nine days old come
  // before their changes.
  const signed = documentsOf(app, 'SO')
    .all()
    .filter(({ SO_ZT, SO_LX, DDRQ }) => SO_ZT === 'F' && SO_LX === 'L' && DDRQ <= day(-9))
  // The order itself is in the result, so `indexOf` gives its place among its seller's orders.
  const ordersBeside = (order: Row) => signed.filter(({ SO_TXYID }) => SO_TXYID === order.SO_TXYID)
  const hasBothEditions = (order: Row) => sellerOf(app, order).ROLEID === 'XSGW'
  // Reversed, so that the change with the greatest age is created first.
  const changed = signed.slice(0, 16).reverse()

  for (const step of [end, '0020'])
    for (const [variant, order] of changed.entries()) {
      // Where the seller has both editions, an order's two changes fall in different ones. At
      // `end` the odd places are quoted, at `0020` the even ones: the order at place 1 has an
      // approved quotation change and a pending standard one.
      const quoted = hasBothEditions(order) && ordersBeside(order).indexOf(order) % 2 === Number(step === end)
      // Four orders share a day. With 16 orders, variant 0 gives 5 + 3 = 8 days for an approved
      // change and 1 + 3 = 4 for a pending one; variants 12 to 15 give 5 and 1.
      const daysAgo = (step === end ? 5 : 1) + Math.floor((changed.length - 1 - variant) / 4)
      demoChange(app, changes, order, { quoted, step, daysAgo, variant })
    }
  // Drafts go to a seller's first order in the standard edition, and to the second in the
  // quotation edition if the seller has both.
  for (const [variant, order] of signed.entries()) {
    const place = ordersBeside(order).indexOf(order)
    if (place === 0 || (place === 1 && hasBothEditions(order)))
      demoChange(app, changes, order, { quoted: place === 1, step: '0010', daysAgo: 0, variant })
  }
}
