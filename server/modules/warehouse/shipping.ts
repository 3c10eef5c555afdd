/** Single products that are shipped to a dealer by their barcode, `W_CK`. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare } from '../../declare'
import { warehouseName } from '../../names'
import { mustHaveModule } from '../../rights'
import { idsOf, turn } from '../../rows'
import { columns, number, text } from '../../values'
import { moveStock, warehouseOf } from '../deliveries'
import { materialBy, moveSerials } from './serials'

const menu = 'html/VMS/VMS_SMFH/'

export function defineShipping(app: Application) {
  // Finds the material whose prefix occurs in the barcode. An empty barcode matches none either,
  // so the refusal tells the two cases apart.
  const product = (barcode: unknown) =>
    materialBy(app, text(barcode)) ?? refuse(text(barcode) ? '未找到该条码对应的产品！' : '请输入或扫描产品条码！')

  // Checks a sent head and turns it into the stored columns. It serves as the save of the declared
  // kind and also builds the seeded rows, so both obey the same rules.
  function shipment(head: Row): Row {
    const { WL_WLID, WL_MC, WL_GG } = product(head.WLTM)
    if (WL_WLID !== head.WLID) refuse('产品条码与产品编码不一致！')
    // Several warehouses may be given and each must exist. The first decides the company here and
    // is the one from which the saved shipment takes its stock.
    const warehouses = idsOf(head.FHCK).map((id) => app.find('CK', 'CK_CKID', id) ?? refuse('发货仓库不存在！'))
    const { CK_KJDWID } = warehouses[0] ?? refuse('发货仓库不允许为空！')
    const { KH_MC } = app.find('KH', 'KH_KHID', head.JXSID) ?? refuse('客户不存在！')
    const FHSL = text(head.FHSL) || '1'
    // An empty quantity has become "1" before this. The negated comparison also refuses NaN, which
    // a plain test for zero or less would let through.
    if (!(number(FHSL) > 0)) refuse('发货数量必须是大于0的数字！')
    const own = { FHSL, WLMC: `${WL_MC} ${WL_GG}`, JXS: KH_MC, KJDWID: CK_KJDWID }
    // own comes after head, so names and company found here replace whatever was sent for them.
    return columns('W_CK_', 'WLTM WLID WLMC LXDH FHCK FHSL JXS JXSID KJDWID', { ...head, ...own })
  }

  const shipments = declare(
    app,
    'SD_DZSMFH',
    {
      title: '发货单',
      table: 'W_CK',
      key: 'W_CK_ID',
      id: 'ID',
      prefix: 'SM',
      menu,
      company: 'W_CK_KJDWID',
      filters: { WLXX: contains('W_CK_WLTM', 'W_CK_WLID', 'W_CK_WLMC'), JXSXX: contains('W_CK_JXSID', 'W_CK_JXS') },
      defaults({ user }) {
        const CKID = warehouseOf(app, user.KJDW)
        return { CKID, CKMC: warehouseName(app, CKID) }
      },
      save: shipment,
    },
    'RUN ADD',
  )
  app.define({
    SD_SELWL_RUN({ WLTM }, { user }) {
      mustHaveModule(app, user, menu)
      return columns('', 'WL_WLID WL_MC WL_GG', product(WLTM))
    },
    // Defined apart from the declared actions because saving must also move stock and serial. Only
    // BDO is handed on; an ID sent beside it doesn't reach save. The saved row is then read back,
    // so the movements use the checked values and the defaulted quantity.
    SD_DZSMFH_SAVE(members, caller) {
      const { W_CK_ID, W_CK_WLID, W_CK_WLTM, W_CK_FHCK, W_CK_FHSL } = shipments.byKey(shipments.save({ BDO: members.BDO }, caller).ID)!
      moveStock(app, W_CK_WLID, idsOf(W_CK_FHCK)[0], -W_CK_FHSL)
      // With "" as its warehouse the barcode counts as gone, and an issue by delivery note will
      // refuse it.
      moveSerials(app, [{ WLID: W_CK_WLID, WLSN: W_CK_WLTM }], '')
      caller.message = `发货成功，发货单号：${W_CK_ID}`
    },
  })

  app.seed('W_CK')
  const dealers = app.table('KH').filter(({ KH_KHLX }) => KH_KHLX === 'F')
  for (let place = 0; place < 12; place++) {
    const WLID = turn(['BG.HN02', 'XF.QQ01', 'JS.HC01', 'BG.BET03', 'RS.BC01'], place)
    // The code without its dot is the prefix by which product finds the material again: "BG.HN02"
    // at place 0 becomes "BGHN02-260101".
    const head = { WLID, WLTM: `${WLID.replace('.', '')}-${260_101 + place * 7}`, FHCK: 'SH01', JXSID: turn(dealers, place).KH_KHID }
    // Creates the row directly and not through the save above, so seeded shipments leave stock and
    // serials alone.
    shipments.create(shipment(head), {})
  }
}
