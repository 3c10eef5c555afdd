/** The intentions that open a sale. */
import { refuse, type Application, type Row } from '../../app'
import { contains, equals, list, oneOf } from '../../declare'
import { departmentName, userName } from '../organisation'
import { seed } from './rows'

export const needs = ['customers']

export default function intentions(app: Application) {
  seed(app)
  /** What a document takes over from its customer. */
  const withNames = (row: Row) => ({
    ...row,
    BM_MC: departmentName(app, row.U_KHYXDJ_BMID),
    U_KHYXDJ_XSGW: userName(app, row.U_KHYXDJ_TXYID),
    U_XXLY_MC: app.name('U_XXLY', 'U_XXLY_ID', row.XXLY, 'U_XXLY_MC'),
    YWLXMC: app.name('U_YWLXWH', 'U_YWLXWH_ID', row.KH_FL, 'U_YWLXWH_MC'),
  })
  app.define({
    NT_GETCXKHYXDJ: list({
      rows: () => app.table('U_KHYXDJ'),
      filters: {
        LLDID: contains('U_KHYXDJ_ID'),
        KHID: contains('U_KHYXDJ_KHID'),
        KHXX: contains('KH_MC', 'U_KHYXDJ_KHDZ', 'U_KHYXDJ_KHDH'),
        BMID: oneOf('U_KHYXDJ_BMID'),
        KJDWID: equals('U_KHYXDJ_KJDWID'),
      },
      show: withNames,
    }),
    NT_GETKHYXDJBYID: ({ YXID }) => withNames(app.find('U_KHYXDJ', 'U_KHYXDJ_ID', YXID) ?? refuse('意向单不存在！')),
  })
}
