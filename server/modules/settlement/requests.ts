/** Settlement requests: the priced work of one task line, shared among its crew. Once approved, the shares join the task order's pay. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { dayOf } from '../../dates'
import { contains, declare, from, list, nested, oneOf, until, type Documents } from '../../declare'
import { departmentName, houseTypeName, systemName } from '../../names'
import { addPhotos } from '../../photos'
import { byScope, mustHaveModule } from '../../rights'
import { idsOf } from '../../rows'
import { columns, money, parametersFor, sum, text } from '../../values'
import { takesPart, taskOf } from '../../workflow'
import { addressesOf } from '../customers/customer'
import { knownMaterial } from '../materials'
import { addPart, crewOf, findLine, shown, shownLines, taskOrders, typeName } from '../taskOrders/order'
import { deletePhotos } from '../taskSteps/photos'
import { requestMenu } from './prices'
import { byCustomer, customerOf, defineApproval, mustBeFigures, namedOrder } from './shared'
import { orderFacts, stepNameOf, withMaterial } from './shared'

/**
 * Only members named here reach the stored head. The dates are left out because requestColumns
 * handles them separately, and YBRQ, JGRQ and SQRQ are stored without the prefix.
 */
const headMembers = 'RWDID RWDXH JSLX JSBL SGGY FWHX GCXT KHID SOID RWLX BMID DQFWR DQFWRID DQFWRDH BZ'
/**
 * BCJSJE=BCJE stores the incoming BCJE under the name GCJSSQMX_BCJSJE, the column that show adds
 * up for the request's total.
 */
export const lineColumns = (line: Row) => columns('GCJSSQMX_', 'XH SFZX WLID BCSL JSJG JSJE JSBL BCJSJE=BCJE SOID SOXH YBJSID YBJSXH', line)
/**
 * Used both when a request is saved and by the demo rows, so the two have the same columns.
 */
export const shareColumns = (share: Row) => ({
  ...columns('U_GCRWDJSMX_', 'RWDMXID RWDID JSBZ JSLX RWDLX JSDX FWR FWRID RYJSBL SCFS RWLX JSBL JSSL JSJG JSJE RYJSJE', share),
  JSRQ: dayOf(share.JSRQ),
})
export const requestColumns = (head: Row) => ({
  ...columns('GCJSSQ_', headMembers, head),
  ...columns('', 'YBRQ JGRQ', head),
  SQRQ: dayOf(head.SQRQ),
})

/** A task line as a request starts from it. */
export function taskFacts(app: Application, order: Row, line: Row): Row {
  // The house type comes from the customer's address that equals the order's. Failing that the
  // first address counts, and a customer without addresses gives an empty type.
  const addresses = addressesOf(app, order.U_GCRWD_KHID)
  const { U_KHDZ_HX = '' } = addresses.find(({ U_KHDZ_DZ }) => U_KHDZ_DZ === order.U_GCRWD_KHDZ) ?? addresses[0] ?? {}
  // A line may list several workers; the first one's department stands for the line.
  const department = app.name('U_RYJBXX', 'U_RYJBXX_RYID', idsOf(line.GCRWDMX_DQFWRID)[0], 'U_RYJBXX_BMID')
  // The line is spread after the order, so its value wins where both have a member of the same
  // name.
  return {
    ...shown(app, order),
    ...line,
    // Only a sales order can serve as quotation.
    U_GCRWD_BJLLID: order.U_GCRWD_YWLX === 'B' ? order.U_GCRWD_BJLLID : '',
    U_RWLX_NAME: typeName(app, line.GCRWDMX_RWLX),
    U_KHDZ_HX,
    U_FWHX_NAME: houseTypeName(app, U_KHDZ_HX),
    U_RYJBXX_BMID: department,
    BM_MC: departmentName(app, department),
  }
}

export function defineRequests(app: Application) {
  function switches({ user }: Caller) {
    // The parameter is read by position, one character per switch: 'YYNY' sets ZBJSBL, ZBFWHX and
    // MXJSBL to 'Y' and MXJSJG to 'N'. Changing the order of the names changes the meaning of
    // every stored setting.
    const [ZBJSBL, ZBFWHX, MXJSJG, MXJSBL] = text(app.parameter('OQ00000867', user))
    return { ZBJSBL, ZBFWHX, MXJSJG, MXJSBL }
  }
  const typeNameOf = (code: string) => app.name('U_JSLX', 'U_JSLX_ID', code, 'U_JSLX_MC')
  // The amount is not kept in the head but summed from the lines' BCJSJE, after their percentages.
  const show = (row: Row): Row => ({
    ...row,
    ...orderFacts(app, row.GCJSSQ_RWDID),
    GCJSSQ_OPID: taskOf(app, row.GCJSSQ_OFINST).step,
    OFP_NAME: stepNameOf(app, row.GCJSSQ_OFINST),
    GCJSSQ_JSJE: money(sum(requests.linesOf(row), 'GCJSSQMX_BCJSJE')),
    U_JSLX_MC: typeNameOf(row.GCJSSQ_JSLX),
    U_FWHX_NAME: houseTypeName(app, row.GCJSSQ_FWHX),
    U_GCXTFL_NAME: systemName(app, row.GCJSSQ_GCXT),
    U_RWLX_NAME: typeName(app, row.GCJSSQ_RWLX),
    BM_MC: departmentName(app, row.GCJSSQ_BMID),
  })

  defineApproval(app, {
    id: 'CC_GCJSSQ',
    name: '工程结算申请审批',
    view: 'CC/CC_UYGCJSSQ/uygcjssqview',
    // The status is set before the task order is looked up, so it is right even if the order is
    // gone. 'V' also takes the request out of requestsFor, which frees its type for a new request.
    ended(instance, approved) {
      const request = requests.byInstance(instance)
      if (!request) return
      request.GCJSSQ_ZT = approved ? 'F' : 'V'
      const order = taskOrders(app).byKey(request.GCJSSQ_RWDID)
      if (!approved || !order) return
      const shownAs = { U_JSLX_MC: typeNameOf(request.GCJSSQ_JSLX), U_RWJSJGB_WRJSLXMC: `结算申请 ${request.GCJSSQ_ID}` }
      // Each crew member's share becomes one pay part of the task order. The amount is passed once
      // more as RYJSJE, without its prefix, along with the type's name and a label carrying the
      // request number.
      for (const share of requests.linesOf(request, 'GCRWDJSMX'))
        addPart(app, order, 'JSMX', { ...share, ...shownAs, RYJSJE: share.U_GCRWDJSMX_RYJSJE })
    },
  })

  const requests: Documents = declare(app, 'CC_UYGCJSSQ', {
    title: '工程结算申请',
    table: 'GCJSSQ',
    key: 'GCJSSQ_ID',
    id: 'ID',
    prefix: 'JS',
    menu: requestMenu,
    company: 'GCJSSQ_KJDWID',
    approval: { process: 'CC_GCJSSQ', columns: ['GCJSSQ_OFID', 'GCJSSQ_OFINST'], summary: (row) => customerOf(app, row.GCJSSQ_RWDID) },
    filters: {
      SWLX: byScope(app, 'GCJSSQ_OFINST'),
      ZT: oneOf('GCJSSQ_ZT'),
      KHXX: byCustomer(app, 'GCJSSQ_RWDID'),
      SOID: contains('GCJSSQ_SOID'),
      RWDID: contains('GCJSSQ_RWDID'),
      DQFWRY: contains('GCJSSQ_DQFWR'),
      KSRQ: from('SQRQ'),
      JSRQ: until('SQRQ'),
    },
    lines: {
      GCJSSQMX: {
        table: 'GCJSSQMX',
        parent: 'GCJSSQMX_ID',
        save(line) {
          knownMaterial(app, line.WLID)
          mustBeFigures({ 数量: line.BCSL, 结算价格: line.JSJG, 结算比例: line.JSBL })
          return lineColumns(line)
        },
        show: withMaterial(app, 'GCJSSQMX_WLID'),
        as: nested,
      },
      GCRWDJSMX: { table: 'GCJSSQRY', parent: 'U_GCRWDJSMX_GCJSSQID', save: shareColumns, as: nested },
      IMG: {
        table: 'GCJSSQIMG',
        parent: 'MIMAGE_RWDID',
        show: (group) => ({ ...group, U_RWLX_NAME: typeName(app, group.MIMAGE_RWLXID) }),
      },
    },
    show,
    // The switches depend on who is looking, so they are added here per caller and not in show. A
    // new request gets the same ones through defaults.
    view: (row, caller) => ({
      GCJSSQ: nested([{ ...show(row), ...switches(caller), ...parametersFor(app, caller.user, 'OQ00000266 OQ00000270 OQ00000689') }]),
      IMGFL: app.table('IMGFL').map(({ IMGFL_ID, IMGFL_MC }) => ({ IMGFL_ID, IMGFL_MC })),
      Isthumb: '1',
    }),
    defaults: switches,
    save(head, _, caller, stored) {
      const order = namedOrder(app, head.RWDID, caller)
      const line = findLine(app, order, head.RWDXH)
      // Only a new request is compared with the others for its line; saving a stored one again
      // must not trip over itself.
      if (!stored) mustKnowOthers(line.GCRWDMX_RWDMXID, head.JSLX, caller)
      mustBeFigures({ 结算比例: head.JSBL })
      // Exactly 100 passes. This comparison cannot replace the figures check before it, since text
      // becomes NaN and NaN > 100 is false.
      if (Number(head.JSBL) > 100) refuse('结算比例不能大于100！')
      // An edit keeps the status the request has, a new request starts as 'I', and the head cannot
      // set it.
      return { ...requestColumns(head), GCJSSQ_KJDWID: order.U_GCRWD_KJDWID, GCJSSQ_ZT: stored?.GCJSSQ_ZT ?? 'I' }
    },
  })

  function namedLine({ RWDID, RWDXH }: Row, caller: Caller) {
    mustHaveModule(app, caller.user, requestMenu)
    const order = namedOrder(app, RWDID, caller)
    // The fixed pair lets callers destructure it or spread it straight into crewOf as order and
    // line.
    return [order, findLine(app, order, RWDXH)] as const
  }
  /** The photo page calls the request's number `RWDID`. Photos are kept by those who write or approve the request. */
  function photographed(ID: unknown, caller: Caller) {
    const request = requests.find({ ID }, caller)
    // Finding the request is not enough: the caller must also take part in its process to change
    // photos.
    return takesPart(app, caller.user, request.GCJSSQ_OFINST) ? request : refuse('没有编辑权限！')
  }
  // Requests that were turned down ('V') do not count, neither as duplicates nor as earlier
  // settlements.
  const requestsFor = (line: string) => requests.all().filter(({ GCJSSQ_RWDXH, GCJSSQ_ZT }) => GCJSSQ_RWDXH === line && GCJSSQ_ZT !== 'V')
  /** The requests for a task line that a user has been told of. */
  const told = new Map<string, Row[]>()
  // Keeps the current requests under user and line, replacing what was known before. The map lives
  // in memory only, so after a restart a user counts as not told.
  const tell = (line: string, { user }: Caller) => told.set(`${user.USRID} ${line}`, requestsFor(line))
  /** A type may be requested twice for a line, but only by who knows of the other request: it may have come meanwhile. */
  function mustKnowOthers(line: string, type: string, caller: Caller) {
    // The old knowledge is compared first, then renewed, and only then does the save fail. The
    // renewal must come before refuse, which ends the call: so the first attempt names the other
    // request and a second one goes through, unless yet another has come in between.
    const known = told.get(`${caller.user.USRID} ${line}`)
    const other = requestsFor(line).find((request) => request.GCJSSQ_JSLX === type && !known?.includes(request))
    tell(line, caller)
    if (other) refuse(`该任务已有同类型的结算申请 ${other.GCJSSQ_ID}，确需再次申请请重新保存！`)
  }
  /** Concealed work is settled first, then the completion, then extras. */
  function typesLeft({ GCRWDMX_RWDMXID }: Row) {
    const earlier = requestsFor(GCRWDMX_RWDMXID)
    // With no earlier request the choice is '010' or '040'; after '010' alone it is '020'; once
    // any other type exists only '030' remains.
    const codes = earlier.some(({ GCJSSQ_JSLX }) => GCJSSQ_JSLX !== '010') ? ['030'] : earlier.length ? ['020'] : ['010', '040']
    return codes.map((code) => app.find('U_JSLX', 'U_JSLX_ID', code))
  }

  app.define({
    DLG_SELUYGCD_RUN: list({
      rows(_, caller) {
        mustHaveModule(app, caller.user, requestMenu)
        const orders = taskOrders(app).offered(caller)
        // One row per task line, not per order. Orders in state '4' contribute no lines.
        return orders.flatMap((order) =>
          (order.U_GCRWD_ZT === '4' ? [] : shownLines(app, order)).map((line: Row) => ({
            RWDID: order.U_GCRWD_ID,
            MXID: line.GCRWDMX_RWDMXID,
            SOID: order.U_GCRWD_BJLLID,
            KHMC: order.U_GCRWD_KHMC,
            KHDZ: order.U_GCRWD_KHDZ,
            U_RWLX_NAME: line.U_RWLX_NAME,
            FWRQ: line.FWRQB,
            FWRQE: line.FWRQE,
            FWR: line.GCRWDMX_DQFWR,
            JLR: line.GCRWDMX_DQJLR,
            U_GCXTFL_NAME: systemName(app, order.U_GCRWD_XTMC),
          })),
        )
      },
      filters: {
        SOID: contains('SOID'),
        RWDID: contains('RWDID'),
        KHXX: contains('KHMC', 'KHDZ'),
        FWRQQ: from('FWRQ'),
        FWRQZ: until('FWRQ'),
      },
    }),
    CC_UYGCJSSQ_RWDID(members, caller) {
      const [order, line] = namedLine(members, caller)
      // Opening the line counts as being told of its requests, so a deliberate second request of a
      // type passes at the first save.
      tell(line.GCRWDMX_RWDMXID, caller)
      return { ...taskFacts(app, order, line), JSLX: typesLeft(line) }
    },
    // Crew entries without a person's ID are dropped, as there would be nobody to give a share to.
    CC_UYGCJSSQ_GETGCRWDJSMX: (members, caller) => crewOf(app, ...namedLine(members, caller)).filter(({ U_GCRWPG_RYID }) => U_GCRWPG_RYID),

    // A request has one group of photos.
    ADDUYGCJSSQIMG({ RWDID, IMG, ZPSM }, caller) {
      const request = photographed(RWDID, caller)
      const [group] = requests.linesOf(request, 'IMG')
      const MIMAGE_IMAGE = addPhotos(app, group?.MIMAGE_IMAGE, { folder: 'GCJSSQ', IMG, files: caller.files })
      // A blank remark keeps the one already stored, so adding a photo does not wipe it. On the
      // first upload there is no group yet and both parts fall back to empty.
      requests.setLines(request, {
        IMG: [{ MIMAGE_RWLXID: request.GCJSSQ_RWLX, MIMAGE_IMAGE, MIMAGE_BZ: text(ZPSM) || text(group?.MIMAGE_BZ) }],
      })
    },
    CC_UYGCJSSQ_DELIMG({ BDO }, caller) {
      const request = photographed(BDO?.RWDID, caller)
      // After approval only deleting is refused. A call without DELXH still gets through and can
      // change the remark.
      if (request.GCJSSQ_ZT === 'F' && text(BDO.DELXH)) refuse('审批已结束，不允许删除照片！')
      // The stand-by group lets a remark be saved before there is a photo.
      const [group = { MIMAGE_RWLXID: request.GCJSSQ_RWLX }] = requests.linesOf(request, 'IMG')
      deletePhotos(app, [group], BDO.DELXH, caller)
      // The group is copied after deletePhotos has had it, so that the copy carries its changes.
      // Unlike in the upload, a blank remark here clears the old one.
      requests.setLines(request, { IMG: [{ ...group, MIMAGE_BZ: text(BDO.BZ) }] })
    },
  })
  return requests
}
