/** The demo world's dispatches: new, under way and done. */
import type { Application } from '../../app'
import type { Documents } from '../../declare'
import { departmentName } from '../../names'
import { turn } from '../../rows'
import { yesNo } from '../../values'

/**
 * Seeds both dispatch tables with at most twenty dispatches, one for each of the first customers
 * that pass the filter. Errands, plates and people are picked from short lists by the customer's
 * index, so the rows vary but do not change from run to run. The rows go in through the declared
 * documents, which must therefore exist before this is called.
 */
const errands = [
  ['S', '送脚手架和开孔机到工地', '施工用具，完工后带回'],
  ['Q', '赠品配送', '签约赠送空气净化器 1 台'],
  ['S', '补送地暖管和保温板', '现场增加一个房间'],
  ['Q', '旧机回收', '以旧换新，壁挂炉 1 台'],
]
const plates = ['沪B·6K218', '沪D·31F07', '沪C·9T552']

export function seed(app: Application, dispatches: Documents) {
  app.seed('QTPSD')
  app.seed('QTPSDCL')
  const customers = app.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && KH_KJDWID === '01')

  for (const [index, customer] of customers.slice(0, 20).entries()) {
    const [QTPSD_PSLX, QTPSD_PCSY, QTPSD_GMSM] = turn(errands, index)
    const [leader, tallyman] = [app.user(turn(['ZHENGK', 'GAOX'], index)), app.user('WUB')]
    // Index 0 starts at the third crew, DINGQ alone. In a crew of two the plates are neighbours in
    // their list, so one dispatch never has the same plate twice.
    const QTPSDCL = turn([['STORE', 'MAJ'], ['STORE'], ['DINGQ']], index + 2).map((id, place) => ({
      QTPSDCL_XH: String(place + 1),
      QTPSDCL_CPH: turn(plates, index + place),
      QTPSDCL_SHR: app.user(id).USRNAME,
      QTPSDCL_SHRSJ: app.user(id).USRMOBIL,
    }))
    // Indexes 0 to 11 are accepted and handed over, 12 to 15 only accepted, 16 to 19 new. The
    // second limit must not exceed the first, or a dispatch would be handed over without
    // acceptance.
    const dispatch = {
      ...{ QTPSD_KJDWID: '01', QTPSD_PSLX, QTPSD_PCSY, QTPSD_GMSM },
      ...{ QTPSD_KHID: customer.KH_KHID, QTPSD_KHMC: customer.KH_MC, QTPSD_KHDH: customer.KH_MOBILE, QTPSD_KHDZ: customer.KH_DZ },
      ...{ LHYMC: tallyman.USRNAME, QTPSD_LHYDH: tallyman.USRMOBIL, SGDZMC: leader.USRNAME, SGDZDH: leader.USRMOBIL },
      DDRYMC: app.user('HEMIN').USRNAME,
      BM_MC: departmentName(app, customer.U_KH_BMID),
      U_XXLY_MC: app.name('U_XXLY', 'U_XXLY_ID', customer.KH_XXLY, 'U_XXLY_MC'),
      QTPSD_JIED: yesNo(index < 16),
      QTPSD_JIAOD: yesNo(index < 12),
    }
    dispatches.create(dispatch, tallyman, { lines: { QTPSDCL } })
  }
}
