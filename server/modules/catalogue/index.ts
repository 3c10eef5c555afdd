/** Code tables that many documents name: brands and series, systems, kinds of business and of tasks, regions, warehouses. */
import type { Application, Row } from '../../app'
import { anyOf, contains, equals, list, oneOf, type Filter } from '../../declare'
import { brandName, companyName } from '../../names'
import { processes } from '../../workflow'
import { permitted, withBranches } from '../organisation'
import { seed } from './rows'

export const needs = ['workflow', 'staff']

export default function catalogue(app: Application) {
  seed(app)
  // The ids are read at each call, so warehouses added later are included.
  app.permissions.OQ00000090 = () => app.table('CK').map(({ CK_CKID }) => CK_CKID)

  // Kept apart from the operations because NT_GETCKLIST passes its result on, together with the
  // whole CK table, to withBranches.
  const warehouses = list({
    rows: () => app.table('CK'),
    filters: { KJDWID: permitted(app, 'CK_KJDWID'), CKCS: permitted(app, 'CK_CKID') },
  })
  // Builds a filter that lets a row with an empty column through whatever is asked, and leaves
  // filled ones to anyOf. In IMGFL, 02 has no RWLX and suits each task type, while 07 is compared
  // by its 1002.
  const serves =
    (column: string): Filter =>
    (row, ...asked) =>
      !row[column] || anyOf(column)(row, ...asked)

  app.define({
    NT_GETCXYXHD: list({
      rows: () => app.table('U_SCHDSQ'),
      filters: {
        KJDWID: permitted(app, 'KJDWID'),
        // Both ends count: a campaign is found on its first day and on its last.
        DDRQ: (row, wanted) => row.from <= wanted && wanted <= row.until,
        YXHDXX: contains('U_SCHDSQ_HDBM', 'U_SCHDSQ_HDMC'),
      },
      // The two dates and the company id are taken out of the row and sent only as the joined
      // period and the company's name.
      show: ({ from, until, KJDWID, ...row }) => ({
        ...row,
        HDRQ: `${from} 至 ${until}`,
        KJDW_JC: companyName(app, KJDWID),
      }),
    }),
    NT_GETCXKJDW: ({ WHERE }, { user }) => app.where('KJDW', WHERE, user),
    NT_GETCKLIST: (members, caller) => withBranches(warehouses(members, caller) as Row[], app.table('CK'), 'CK_CKID', 'CK_SJCKID'),
    DLG_SELRWLX_RUN: list({ rows: () => app.table('U_RWLX'), filters: { RWLXFL: equals('RWLXFL') } }),
    // An unknown OFID gives an empty list, not a refusal.
    DLG_SELOFPROC_RUN: ({ OFID }) =>
      processes(app)
        .filter((process) => process.id === OFID)
        .flatMap(({ steps }) => steps.map(({ id, name }) => ({ OFP_OPID: id, OFP_NAME: name }))),
    OA_GETTYSPLXLIST: () => app.table('TYSPLX'),
    DLG_SELCPXL_RUN: list({
      rows: () => app.table('CPXL'),
      filters: { CPXLXX: contains('CPXL_CPXLID', 'CPXL_CPXLMC'), PPID: oneOf('CPXL_PPID') },
      show: (row) => ({ ...row, U_PPWH_NAME: brandName(app, row.CPXL_PPID) }),
    }),
    DLG_SELIMGFL_RUN: list({
      rows: () => app.table('IMGFL'),
      filters: { FLXX: contains('IMGFL_MC', 'PL_MC'), RWLX: serves('RWLX'), XTID: serves('XTID') },
    }),
  })
}
