/** Pool customers: prospects in `ZXXQXX`. Their follow-ups lie with those of the customers, so no code may be a customer's too. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, equals, userNamed } from '../../declare'
import { companyName, companyOfDepartment, departmentName, sourceName, userName } from '../../names'
import { columns, mustBeFilled, parametersFor, text } from '../../values'
import { editorParameters, followUpsOf, shownAddress, writeFollowUp } from '../customers'

/**
 * Codes separated by spaces, as parametersFor takes them. A new form gets just these; view appends
 * the editor's codes.
 */
const ownParameters = 'OQ00000547 OQ00000548 OQ00000549'
const informationStates: Record<string, string> = {
  G: '挂机、柜机',
  K: '中央空调',
  F: '风管机',
  Z: '中央空调+地暖',
  Q: '全系统',
  T: '其他',
}
/**
 * Gives ZXXQXX_TEL1 to ZXXQXX_TEL5, used for the search by phone and for recognising a converted
 * prospect.
 */
const phoneColumns = [1, 2, 3, 4, 5].map((place) => `ZXXQXX_TEL${place}`)

/**
 * The prospect's place is renamed to the columns of a customer address, so that shownAddress can
 * supply the captions for both.
 */
function shown(app: Application, row: Row): Row {
  const place = { U_KHDZ_QY: row.ZXXQXX_QY, U_KHDZ_XQ: row.ZXXQXX_XQ, U_KHDZ_HX: row.ZXXQXX_HX, U_KHDZ_MJ: row.ZXXQXX_MJ }
  const { KHDQ_DQMC, U_XQWH_MC, U_FWHX_NAME, U_FWMJ_NAME } = shownAddress(app, place)
  const KHGZ = followUpsOf(app, row.ZXXQXX_ID)
  // Nothing tells the server of a conversion; a customer with the same name and phone shows it.
  const phones = phoneColumns.map((column) => row[column]).filter(Boolean)
  // Name and phone must both match. KH_MOBILE is searched for the phone as a part, so it may hold
  // several numbers. Empty phones have to be filtered out beforehand: an empty text is contained
  // in every text, and the name alone would then count as a match.
  const converted = app
    .table('KH')
    .some(({ KH_MC, KH_MOBILE }) => KH_MC === row.ZXXQXX_KHMC && phones.some((phone) => KH_MOBILE?.includes(phone)))
  // Conversion outranks follow-ups in ZTMC. In DZ the empty parts are dropped before joining, so
  // 30, 1 and 302 give 30-1-302, and without a unit 30-302, with no stray hyphen.
  return {
    ...row,
    KHDQ_DQMC,
    U_XQWH_MC,
    U_FWHX_NAME,
    U_FWMJ_NAME,
    KHGZ,
    KJDW_JC: companyName(app, row.ZXXQXX_KJDWID),
    BM_MC: departmentName(app, row.ZXXQXX_BMID),
    TXYMC: userName(app, row.ZXXQXX_TXYID),
    U_XXLY_MC: sourceName(app, row.ZXXQXX_XXLY),
    KHFL_FLMC: app.name('KHFL', 'KHFL_FLID', row.ZXXQXX_KHFL, 'KHFL_FLMC'),
    KHZYMC: app.name('U_KHZY', 'U_KHZY_ZYBM', row.ZXXQXX_KHZY, 'U_KHZY_ZYMC'),
    XXZTMC: text(informationStates[row.ZXXQXX_XXZT]),
    ZTMC: converted ? '已生成客户' : KHGZ.length ? '跟踪中' : '未跟踪',
    DZ: KHDQ_DQMC + U_XQWH_MC + [row.ZXXQXX_NO, row.ZXXQXX_UNIT, row.ZXXQXX_ROOM].filter(Boolean).join('-'),
  }
}

export function defineProspects(app: Application) {
  const prospects = declare(app, 'SO_XSKH', {
    title: '蓄水客户',
    table: 'ZXXQXX',
    key: 'ZXXQXX_ID',
    id: 'ID',
    prefix: 'XK',
    menu: 'SO/SO_XSKH/',
    company: 'ZXXQXX_KJDWID',
    lines: { KHGZ: { table: 'KHGZ', parent: 'KHGZ_KHID' } },
    filters: {
      KJDWID: equals('ZXXQXX_KJDWID'),
      KHXX: contains('ZXXQXX_ID', 'ZXXQXX_KHMC', ...phoneColumns),
      TXY: userNamed(app, 'ZXXQXX_TXYID'),
    },
    defaults: ({ user }) => parametersFor(app, user, ownParameters),
    view: (row, { user }) => ({ ...shown(app, row), ...parametersFor(app, user, `${ownParameters} ${editorParameters}`) }),
    save(head) {
      mustBeFilled(head, { KHMC: '客户名称' })
      // Company and department arrive separately in the request, so they are checked against each
      // other before both are stored.
      if (companyOfDepartment(app, head.BMID) !== head.KJDWID) refuse('销售部门不属于该公司！')
      if (!app.find('USERS', 'USRID', head.TXYID)) refuse('销售顾问不允许为空！')
      // JHZXRQ is a column without the table's prefix, hence the separate call.
      return {
        ...columns('ZXXQXX_', 'KJDWID BMID TXYID XXLY XXSJR KHFL KHMC XXZT KHZY KHGS BZ', head),
        ...columns('ZXXQXX_', 'QY XQ NO UNIT ROOM HX MJ TEL1 TEL2 TEL3 TEL4 TEL5', head),
        ...columns('', 'JHZXRQ', head),
      }
    },
  })

  // The request names the prospect KHID, while the declared id is ID. The prospect is looked up
  // for this caller first, and the follow-up is written under the stored code.
  app.define({
    SO_XSKH_UPTXSKHGZ: (members, caller) =>
      writeFollowUp(app, prospects.find({ ID: members.KHID }, caller).ZXXQXX_ID, members, caller.user),
  })
  // The caller passes these documents on to seed, which creates the sample prospects through them.
  return prospects
}
