/** Checklists of what has been found out about a customer, filled from templates and approved by a manager. */
import { noData, refuse, type Application, type Row } from '../../app'
import { now } from '../../dates'
import { asShown, contains, declare, equals, list, nested } from '../../declare'
import { addMenu } from '../../menu'
import { departmentName, userName } from '../../names'
import { byScope } from '../../rights'
import { columns } from '../../values'
import { defineProcess, taskOf } from '../../workflow'
import { seed, templateOf } from './rows'

/**
 * A checklist stores the customer's number alone; name and address are read from `KH`.
 */
export const needs = ['customers']

export default function checklists(app: Application) {
  addMenu(app, '客户管理', {
    name: '信息采集表',
    url: 'html/CC/CC_KHXXCJB/khxxcjblist',
    icon: 'acceptance.svg',
    roles: ['XSGW', 'XSJL', 'ZJL', 'SJS'],
  })
  defineProcess(app, {
    id: 'CC_KHXXCJB',
    name: '客户信息采集表',
    view: 'CC/CC_KHXXCJB/khxxcjbview',
    steps: [
      { id: '0010', name: '填写' },
      { id: '0020', name: '销售经理审核', roles: ['XSJL'] },
    ],
  })

  // Names are joined on at reading and not stored, so a renamed customer shows under the new name
  // in old checklists too. If the customer is gone, the name and address stay undefined instead of
  // failing. The two filters wrapped in `asShown` need this, as they search by names that the
  // stored row lacks.
  function shown(row: Row): Row {
    const { KH_MC, KH_DZ } = app.find('KH', 'KH_KHID', row.KHXXCJB_KHID) ?? {}
    const adviser = userName(app, row.KHXXCJB_TXYID)
    return {
      ...row,
      KH_MC,
      KH_DZ,
      BM_MC: departmentName(app, row.KHXXCJB_BMID),
      USRNAME: adviser,
      TXYMC: adviser,
      SJSMC: userName(app, row.KHXXCJB_SJSID),
    }
  }
  /** A line that is saved as it was keeps who last changed it. */
  function savedLine(sent: Row, _: number, stored?: Row): Row {
    // The new line has neither writer nor time. That absence is the signal by which
    // `CC_KHXXCJB_SAVE` knows it was changed.
    const line = columns('GCTK_', 'XH YJFL EJFL NR WCBZ MS', sent)
    // This works only while the old lines are still in the table, so it must run before they are
    // replaced. A new checklist has no `stored` and therefore nothing to match.
    const before = app.table('KHXXCJBMX').filter(({ GCTK_ID }) => GCTK_ID === stored?.KHXXCJB_ID)
    // The sent columns alone are compared, and the old row is returned whole, with its writer and
    // time. If one of six items gets a new answer, five rows come back as they were and one is
    // stamped afresh.
    return before.find((old) => Object.keys(line).every((column) => old[column] === line[column])) ?? line
  }

  const sheets = declare(
    app,
    'CC_KHXXCJB',
    {
      title: '客户信息采集表',
      table: 'KHXXCJB',
      key: 'KHXXCJB_ID',
      id: 'ID',
      prefix: 'CJ',
      menu: 'CC/CC_KHXXCJB/',
      company: 'KHXXCJB_KJDWID',
      approval: { process: 'CC_KHXXCJB', summary: (row) => `${shown(row).KH_MC} ${row.KHXXCJB_DJMC}` },
      lines: { GCTK: { table: 'KHXXCJBMX', parent: 'GCTK_ID', save: savedLine, as: nested } },
      filters: {
        SWLX: byScope(app, 'KHXXCJB_WFINST'),
        TXYID: equals('KHXXCJB_TXYID'),
        BMID: equals('KHXXCJB_BMID'),
        KHXX: asShown(shown, contains('KHXXCJB_KHID', 'KH_MC', 'KH_DZ')),
        SJSXX: asShown(shown, contains('KHXXCJB_SJSID', 'SJSMC')),
      },
      show: shown,
      view: (row) => ({ KHXXCJB: nested([{ ...shown(row), KHXXCJB_WPID: taskOf(app, row.KHXXCJB_WFINST).step }]) }),
      save(head, _, { user }, stored) {
        // Checked before any column is built, so a checklist can't be saved for an unknown
        // customer. Company, department and adviser are set on the first save alone; a manager who
        // edits the sheet doesn't take it over.
        if (!app.find('KH', 'KH_KHID', head.KHID)) refuse('客户不存在！')
        return {
          ...columns('KHXXCJB_', 'DJMC KHID SJSID', head),
          ...columns('', 'RQ', head),
          ...(!stored && { KHXXCJB_KJDWID: user.KJDW, KHXXCJB_BMID: user.BM, KHXXCJB_TXYID: user.USRID }),
        }
      },
    },
    'RUN VIEW DEL',
  )

  app.define({
    // The stamping must follow the save, since `savedLine` isn't given the caller. Lines with a
    // `WHSJ` are the unchanged ones and are passed over; the rest are completed in place.
    CC_KHXXCJB_SAVE(members, caller) {
      const saved = sheets.save(members, caller)
      for (const line of sheets.linesOf(saved)) if (!line.WHSJ) Object.assign(line, { GCTK_WHR: caller.user.USRNAME, WHSJ: now() })
      return saved
    },
    CC_DJMC_RUN: list({
      // The template table has a row for each item, so names repeat. The set reduces them to one
      // row per template, in the order of their first appearance.
      rows: () => [...new Set(app.table('KHXXCJBMB').map(({ GCTKLX_DJMC }) => GCTKLX_DJMC))].map((GCTKLX_DJMC) => ({ GCTKLX_DJMC })),
      filters: { DJMC: contains('GCTKLX_DJMC') },
    }),
    // A name without items counts as no data and is refused, so the form doesn't get an empty
    // list.
    CC_DJMCMX_RUN: ({ DJMC }) => (templateOf(app, DJMC).length ? templateOf(app, DJMC) : refuse(noData)),
  })
  seed(app, sheets)
}
