/** Customers' complaints about installations and how they are handled; a task order can be raised from one. */
import { refuse, type Application, type Operation, type Row } from '../../app'
import { contains, declare, from, oneOf, until } from '../../declare'
import { addMenu } from '../../menu'
import { companyName, departmentName, taskTypeName } from '../../names'
import { byScope } from '../../rights'
import { number } from '../../values'
import { defineProcess, end, stepName, takesPart, taskOf } from '../../workflow'
import { seed } from './rows'

/**
 * Customers are needed for the demo complaints, which copy name, address and phone from `KH`.
 */
export const needs = ['customers', 'catalogue']

const menu = 'html/DC/DC_TSD/'
/**
 * Shared by the main list and the selection list, so both search a customer by the same four
 * columns.
 */
const customer = contains('GCTSD_KHID', 'GCTSD_KHMC', 'GCTSD_KHDZ', 'GCTSD_KHDH')

export default function complaints(app: Application) {
  addMenu(app, '工程服务', {
    name: '工程投诉单',
    url: `${menu}tsdlist`,
    icon: 'complaint.svg',
    roles: ['KF', 'XSJL', 'AZG', 'AZDZ', 'ZJL'],
    rank: 70,
  })
  defineProcess(app, {
    id: 'DC_TSD',
    name: '工程投诉处理',
    view: 'DC/DC_TSD/tsdview',
    steps: [
      { id: '0010', name: '登记投诉' },
      { id: '0020', name: '制定方案', roles: ['XSJL'] },
      { id: '0030', name: '上门整改', roles: ['AZG', 'AZDZ'] },
      { id: '0040', name: '总经理审核', roles: ['ZJL'] },
    ],
  })

  // A complaint that needs no approval has no workflow instance. An empty, missing or zero number
  // is falsy after `Number`, so the result is undefined and callers must allow for a complaint
  // without a task.
  const taskFor = ({ GCTSD_WFINST }: Row) => (Number(GCTSD_WFINST) ? taskOf(app, GCTSD_WFINST) : undefined)
  // Counted from the call lines at each reading, so the number shown and the `LDJLCS` filter can't
  // drift apart.
  const calls = (row: Row) => app.table('LDJL').filter(({ LDJL_ID }) => LDJL_ID === row.GCTSD_ID).length
  // A complaint without a task shows an empty step name. The task order is looked up by customer,
  // not by complaint, so two complaints of one customer show the same number.
  function show(row: Row): Row {
    const task = taskFor(row)
    return {
      ...row,
      KJDW_JC: companyName(app, row.GCTSD_KJDWID),
      BM_MC: departmentName(app, row.GCTSD_BMID),
      U_RWLX_NAME: taskTypeName(app, row.GCTSD_RWLX),
      GCTSD_GCDID: app.name('U_GCRWD', 'U_GCRWD_KHID', row.GCTSD_KHID, 'U_GCRWD_ID'),
      OFP_NAME: task ? stepName(app, task) : '',
      LDJLCS: String(calls(row)),
      CCTJRQ: row.CJRQ,
    }
  }

  const complaints = declare(
    app,
    'DC_TSD',
    {
      title: '投诉单',
      table: 'GCTSD',
      key: 'GCTSD_ID',
      id: 'ID',
      prefix: 'TS',
      menu,
      company: 'GCTSD_KJDWID',
      approval: {
        process: 'DC_TSD',
        summary: ({ GCTSD_KHMC, GCTSD_NR }) => `${GCTSD_KHMC} ${GCTSD_NR}`,
        // The service desk settles complaints about manners by itself.
        needed: ({ U_TSBFXLX_BMYLX }) => U_TSBFXLX_BMYLX !== '服务态度',
      },
      filters: {
        SWLX: byScope(app, 'GCTSD_WFINST'),
        KHXX: customer,
        TSRQS: from('TSRQ'),
        TSRQE: until('TSRQ'),
        // An exact match, not a minimum: asking for 2 leaves out a complaint with three calls.
        LDJLCS: (row, wanted) => calls(row) === number(wanted),
      },
      show,
      view: (row) => ({ GCTSD: [show(row)] }),
      lines: { SHDQGDGZ: { table: 'SHDQGDGZ', parent: 'SHDQGDGZ_ID' }, LDJL: { table: 'LDJL', parent: 'LDJL_ID' } },
    },
    'RUN VIEW',
  )

  /** The service desk writes on any complaint, others on those that have come to them; nobody on one that is closed. */
  const handling =
    (step: string): Operation =>
    (members, caller) => {
      // Makes the operation for one column: `handling('CLFA')` writes `GCTSD_CLFA` and leaves the
      // others alone. The checks come before the assignment, so a refusal changes nothing.
      const row = complaints.find(members, caller)
      // A complaint without a task is never closed by this test and can still be written on.
      if (taskFor(row)?.step === end) refuse('投诉单流程已结束！')
      // The roles `KF` and `ZJL` pass at once; anyone else must take part in the complaint's
      // workflow instance.
      if (!['KF', 'ZJL'].includes(caller.user.ROLEID) && !takesPart(app, caller.user, row.GCTSD_WFINST)) refuse('没有处理此投诉单的权限！')
      // An empty text is accepted and clears the column. Only a missing member is refused, so that
      // an incomplete request doesn't wipe what was written.
      row[`GCTSD_${step}`] = String(members.BDO?.[step] ?? refuse('缺少单据内容！'))
    }

  app.define({
    DC_TSD_CLFA: handling('CLFA'),
    DC_TSD_CLJG: handling('CLJG'),
    DC_TSD_GSCS: handling('GSCS'),
    DLG_SELGCTSD_RUN: complaints.list({
      // The selection list has its own rows, those offered to the caller, and its own filter
      // names; `CJRQB` to `TSRQE` are ranges on the two dates.
      rows: (_, caller) => complaints.offered(caller),
      filters: {
        KJDWID: oneOf('GCTSD_KJDWID'),
        TSDID: contains('GCTSD_ID'),
        CJRQB: from('CJRQ'),
        CJRQE: until('CJRQ'),
        TSRQB: from('TSRQ'),
        TSRQE: until('TSRQ'),
        KHXX: customer,
      },
    }),
  })
  seed(app, complaints)
}
