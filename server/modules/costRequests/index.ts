/** Requests to pay for engineering work, their newer form with a line for each payee, and the payments made on them. */
import { refuse, type Application, type Row } from '../../app'
import { now } from '../../dates'
import { asShown, contains, declare, documents, documentsOf, equals, from, nested, oneOf, until, type Kind } from '../../declare'
import { addMenu } from '../../menu'
import { companyName, paymentTypeName } from '../../names'
import { byScope, mustHaveModule } from '../../rights'
import { columns, isNumber, number, required, text } from '../../values'
import { defineProcess } from '../../workflow'
import { attachmentsOf } from '../attachments'
import { seed } from './rows'
import { paymentTypes, saleOf } from './sale'

export const needs = ['orders', 'partners']

const menu = 'html/DC/DC_GCFYSQ/'
/**
 * Id, name and view of each process. The ids return in the `approval` of the three kinds of
 * document below and must match them.
 */
const processes = [
  ['DC_GCFYSQ', '工程费用申请', 'DC/DC_GCFYSQ/gcfysqview'],
  ['GCFYSQ_NEW', '工程费用申请(新)', 'DC/DC_GCFYSQNEW/gcfysqnewview'],
  ['DC_GCFYSF', '工程费用实付', 'DC/DC_GCFYSF/gcfysfview'],
]

export default function costRequests(app: Application) {
  addMenu(app, '工程服务', {
    name: '工程费用申请',
    url: `${menu}gcfysqlist`,
    icon: 'payment.svg',
    roles: ['XSGW', 'GCXS', 'XSJL', 'AZDZ', 'CW', 'ZJL'],
    rank: 55,
  })
  app.setParameters({ OQ00000393: 'Y' })
  app.open('KH', 'KH_MC KH_YH KH_YHZH')
  app.open('GYS', 'GYS_YH GYS_YHZH')
  // All three share the same steps, so a change to these affects requests, the newer form and
  // payments alike.
  for (const [id, name, view] of processes)
    defineProcess(app, {
      id,
      name,
      view,
      steps: [
        { id: '0010', name: '填写申请' },
        { id: '0020', name: '经理审批', roles: ['XSJL', 'ZJL'] },
        { id: '0030', name: '财务审核', roles: ['CW'] },
      ],
    })

  // Joins sale, company and payment type to a stored request. SFXJ_DOCGRPID becomes the process
  // instance only if attachments exist for it, otherwise "0". The filters, the list and the
  // payment lines all go through this function.
  const shown = (row: Row): Row => ({
    ...row,
    ...saleOf(app, row.U_SFXJ_SOID, row.SFXJ_KHID),
    KJDW_JC: companyName(app, row.SFXJ_KJDWID),
    SFLX_MC: paymentTypeName(app, row.SFXJ_SFLX),
    SFXJ_DOCGRPID: attachmentsOf(app, { WFID: row.SFXJ_WFID, WFINST: row.SFXJ_WFINST }).length ? row.SFXJ_WFINST : '0',
  })

  // BMID, KH_MC and KH_DZ are not columns of SFXJ but arise in `shown`, which is why those two
  // filters are wrapped in `asShown`; the others compare stored columns directly.
  const requests = declare(
    app,
    'DC_GCFYSQ',
    {
      title: '工程费用申请',
      table: 'SFXJ',
      key: 'SFXJ_YWXH',
      id: 'YWXH',
      prefix: 'GF',
      menu,
      company: 'SFXJ_KJDWID',
      approval: { process: 'DC_GCFYSQ', summary: ({ SFXJ_JKDW, SFXJ_HSFKJE }) => `${SFXJ_JKDW} ${SFXJ_HSFKJE}元` },
      filters: {
        KJDWID: oneOf('SFXJ_KJDWID'),
        SWLX: byScope(app, 'SFXJ_WFINST'),
        BMID: asShown(shown, oneOf('BMID')),
        KHXX: asShown(shown, contains('SFXJ_KHID', 'KH_MC', 'KH_DZ')),
        FKLX: equals('SFXJ_SFLX'),
        JSDXXX: contains('SFXJ_GYSID', 'SFXJ_JKDW'),
        YWRQS: from('SFXJ_YWRQ'),
        YWRQE: until('SFXJ_YWRQ'),
      },
      show: shown,
      save(head, _, caller, stored) {
        const { KJDWID, TYPE, SOID, KHID, SFLX, JKDW, HSFKJE, FKJE, SFJE } = head
        // With TYPE "W" the request needs no order; any other type must name one that is offered
        // to the caller. The customer is checked in both cases.
        if (TYPE !== 'W') documentsOf(app, 'SO').findOffered({ SOID }, caller)
        if (!app.find('KH', 'KH_KHID', KHID)) refuse('客户不存在！')
        // Types can belong to one company, so the check uses the company that was sent with the
        // request.
        if (!paymentTypes(app, KJDWID).some(({ SFLX_SFLX }) => SFLX_SFLX === SFLX)) refuse('付款类型不存在！')
        required(JKDW, '结算对象')
        // Must precede the percentage below, which divides these two amounts.
        if (!isNumber(HSFKJE) || !isNumber(FKJE)) refuse('付款金额不是有效的数字！')
        // The percentage is derived from the two amounts: 1635 with tax and 1500 without give 100
        // * 1635 / 1500 - 100 = 9. A net amount of 0 short-circuits to "0" instead of dividing by
        // zero. The first three columns are set only on creation, whereas writer and time are
        // renewed by every save.
        return {
          ...(!stored && { SFXJ_FGH: '1', SFXJ_MXXH: '1', SFXJ_SF: 'F' }),
          ...columns('SFXJ_', 'KJDWID TYPE KHID SFLX JSDXLX JKDW GYSID FKYH YKEZH HSFKJE FKJE YWRQ ZY BZ JG', head),
          U_SFXJ_SOID: text(SOID),
          U_SFXJ_SFJE: text(SFJE),
          SFXJ_FKSL: String(number(FKJE) && Math.round((100 * HSFKJE) / FKJE - 100)),
          SFXJ_WHR: caller.user.USRNAME,
          SFXJ_WHSJ: now(),
        }
      },
    },
    'RUN VIEW SAVE DEL',
  )

  /** Written in the back office; on the phone they are only approved. */
  function approved(view: string, kind: Pick<Kind, 'title' | 'table' | 'key' | 'prefix'>, process: string, line: (row: Row) => Row) {
    // Other names are derived from the table: GCFYSQ has its lines in GCFYSQMX with parent
    // GCFYSQMX_ID, its process columns are GCFYSQ_OFID and GCFYSQ_OFINST, and the view's member is
    // called GCFYSQ.
    const { table } = kind
    const pieces = documents(app, {
      ...kind,
      id: 'ID',
      menu: [],
      approval: { process, columns: [`${table}_OFID`, `${table}_OFINST`], summary: ({ SUMMARY }) => SUMMARY },
      lines: { [`${table}MX`]: { table: `${table}MX`, parent: `${table}MX_ID`, show: line, as: nested } },
      // The row is spread after the sale, so its own columns win over the joined ones.
      view: (row) => ({ [table]: nested([{ ...saleOf(app, row.SOID, row.KHID), ...row, KJDW_JC: companyName(app, row.KJDWID) }]) }),
    })
    // Only the view is defined for clients; the documents are returned for seeding.
    app.define({ [view]: pieces.view })
    return pieces
  }
  const newForm = approved(
    'DC_GCFYSQNEW_VIEW',
    { title: '工程费用申请', table: 'GCFYSQ', key: 'GCFYSQ_SQID', prefix: 'GS' },
    'GCFYSQ_NEW',
    (line) => ({
      ...line,
      SFLX_MC: paymentTypeName(app, line.GCFYSQMX_SFLX),
    }),
  )
  const payments = approved(
    'DC_GCFYSF_VIEW',
    { title: '工程费用实付', table: 'GCFYSF', key: 'GCFYSF_ID', prefix: 'SF' },
    'DC_GCFYSF',
    (line) => {
      // A payment line is shown with the request it pays, found by GCFYSFMX_YWXH. The aliases
      // rename request columns for this view, and `line` comes last so that its stored values win.
      // An unknown number falls back to an empty request rather than failing.
      const request = shown(requests.byKey(line.GCFYSFMX_YWXH) ?? {})
      return { ...request, KHMC: request.KH_MC, KHDZ: request.KH_DZ, YFJE: request.SFXJ_HSFKJE, ...line }
    },
  )

  app.define({
    DC_GCFYSQFKLX_RUN({ KJDWID }, { user }) {
      // The types are read straight from a table without any check of their own, so access is
      // tested first.
      mustHaveModule(app, user, menu)
      return paymentTypes(app, KJDWID)
    },
  })
  // Needs all three kinds of document, and the processes defined above, to create rows at given
  // steps.
  seed(app, requests, newForm, payments)
}
