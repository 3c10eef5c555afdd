/** Photos of task orders: in groups by task type or by category (head form), or on progress steps (line form). */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { addPhotos, removePhotos } from '../../photos'
import { columns, text } from '../../values'
import { addPart, findLine, findOrder, partsOf } from '../taskOrders/order'

const listsOf = (row: Row) => Object.keys(row).filter((column) => /_IMAGE\d*$/.test(column))

/** Takes numbered photos out of all lists of some rows. Those of earlier days stay unless `OQ00000270` frees them. */
export function deletePhotos(app: Application, rows: Row[], numbers: unknown, { user }: Caller) {
  function guard({ CJSJ }: Row) {
    if (app.parameter('OQ00000270', user) !== 'Y' && !text(CJSJ).startsWith(day())) refuse('只能删除当天上传的照片！')
  }
  const kept = rows.map((row) => Object.fromEntries(listsOf(row).map((list) => [list, removePhotos(row[list], numbers, guard)])))
  rows.forEach((row, index) => Object.assign(row, kept[index]))
}

export const inspectionColumns = (sent: Row) => columns('U_GCRWD_', 'BZ2=RWDBZ2 BZ3=RWDBZ3 BZ4=RWDBZ4 BZ5=RWDBZ5', sent)

export function definePhotos(app: Application) {
  /** A delete names no group, so numbers are unique within the order. */
  function addToGroup(order: Row, MIMAGE_RWLXID: string, MIMAGE_FL: string, { IMG, ZPSM }: Row, { files }: Caller) {
    const groups = partsOf(app, order, 'MIMAGE')
    const known = groups.find((group) => group.MIMAGE_RWLXID === MIMAGE_RWLXID && text(group.MIMAGE_FL) === MIMAGE_FL)
    const beside = groups.flatMap((group) => listsOf(group).map((list) => group[list]))
    const MIMAGE_IMAGE = addPhotos(app, known?.MIMAGE_IMAGE, { folder: 'GCD', IMG, files, beside })
    const group = known ?? addPart(app, order, 'MIMAGE', { MIMAGE_ID: app.next('MIMAGE'), MIMAGE_RWLXID, MIMAGE_FL, MIMAGE_IMAGE1: '' })
    Object.assign(group, { MIMAGE_IMAGE, MIMAGE_BZ: text(ZPSM) })
  }
  /** A page whose opener has handed it no inspection texts sends all four empty. */
  function takeInspection(order: Row, sent: Row) {
    const texts = inspectionColumns(sent)
    if (Object.values(texts).some(Boolean)) Object.assign(order, texts)
  }
  const findStep = (order: Row, id: unknown) =>
    partsOf(app, order, 'GCRWDJD').find(({ GCRWDJD_RWDJDID }) => GCRWDJD_RWDJDID === text(id)) ?? refuse('请先选择工程进度！')

  app.define({
    BS_GETDATE: () => ({ NOW: day() }),

    ADDGCD(members, caller) {
      const order = findOrder(app, members, caller)
      addToGroup(order, text(members.RWDLX), '', members, caller)
      takeInspection(order, members)
    },
    DC_GCD_DELIMG(members, caller) {
      const order = findOrder(app, members, caller)
      const { DELXH, RWLXID, BZ } = members.BDO ?? {}
      const groups = partsOf(app, order, 'MIMAGE')
      deletePhotos(app, groups, DELXH, caller)
      const noted = groups.findLast(({ MIMAGE_RWLXID }) => MIMAGE_RWLXID === RWLXID)
      if (noted) noted.MIMAGE_BZ = text(BZ)
      takeInspection(order, members.BDO ?? {})
    },

    ADDGCDNEWTWO(members, caller) {
      const order = findOrder(app, members, caller)
      // Photos end the arranging of a visit, so earlier ones would leave the task unarranged for good.
      if (order.cartridges && order.U_GCRWD_JDZT !== '3' && app.parameter('OQ00000348', caller.user) === 'Y')
        refuse('未接单已安排，不允许上传照片！')
      addToGroup(order, text(members.RWLX), text(members.ZPFL), members, caller)
    },
    CC_MYWORK2_DELIMG(members, caller) {
      const { FL, DELXH } = members.BDO ?? {}
      const groups = partsOf(app, findOrder(app, members, caller), 'MIMAGE').filter(({ MIMAGE_FL }) => MIMAGE_FL === FL)
      deletePhotos(app, groups, DELXH, caller)
    },

    ADDGCDNEW(members, caller) {
      const order = findOrder(app, members, caller)
      const step = findStep(order, members.XTJDXH)
      const line = text(members.RWDMXID) && findLine(app, order, members.RWDMXID)
      if (line && line.GCRWDMX_JDBZ !== 'Y' && app.parameter('OQ00000348', caller.user) === 'Y') refuse('未接单，不允许上传照片！')
      const beside = listsOf(step).map((list) => step[list])
      step.GCRWDJD_IMAGE = addPhotos(app, step.GCRWDJD_IMAGE, { folder: 'GCDNEW', IMG: members.IMG, files: caller.files, beside })
      step.GCRWDJD_BZ = text(members.ZPSM)
      if (!caller.files.length) return
      // New photos await approval, also on a step that has had it.
      step.GCRWDJD_ZT = 'I'
      if (line) line.GCRWDMX_TPSC = 'Y'
    },
    DC_GCDNEW_DELIMG: (members, caller) =>
      deletePhotos(app, [findStep(findOrder(app, members, caller), members.BDO?.RWDJDID)], members.BDO?.DELXH, caller),
  })
}
