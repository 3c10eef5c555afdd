/** Contracts, payments and returns. No menu leads to them, only their tasks. */
import type { Application } from '../../app'
import { documents, nested, type Kind, type Lines } from '../../declare'
import { defineProcess } from '../../workflow'
import { materialNames, steps } from './orders'

export function defineApprovals(app: Application) {
  // Registers the workflow first, then the documents that name it in `approval.process`, so the
  // two can't drift apart. `own` is typed without `menu`, because the empty one is set here.
  function kind(process: string, view: string, own: Omit<Kind, 'menu'>, more: { columns?: [string, string]; alias?: string } = {}) {
    defineProcess(app, { id: process, alias: more.alias, name: `${own.title}审批`, view, steps })
    // The summary is the supplier on contracts and returns, and `FYDJ_KSMC` on payments, whose
    // head carries no `GYS_MC`. An empty `GYS_MC` would still win, since `??` only passes over
    // null and undefined.
    return documents(app, { ...own, menu: [], approval: { process, columns: more.columns, summary: (row) => row.GYS_MC ?? row.FYDJ_KSMC } })
  }
  const lines = (table: string): Lines => ({ table, parent: `${table}_ID` })
  // Reads the material id from the table's own column, `HTXXMX_WLID` for `HTXXMX`, and lays the
  // current names over the stored line.
  const goods = (table: string): Lines => ({ ...lines(table), show: (line) => ({ ...line, ...materialNames(app, line[`${table}_WLID`]) }) })

  const installationContracts = kind(
    'PO_AZHT',
    'PO/PO_AZHT/azhtview',
    { title: '安装合同', table: 'AZHT', key: 'AZHT_HTID', id: 'HTID', prefix: 'AH', lines: { AZFKJH: lines('AZFKJH') } },
    { columns: ['AZHT_OFID', 'AZHT_OFINST'] },
  )
  const purchaseContracts = kind('HTGL_HTXX', 'PO/PO_CGHT/cghtview', {
    ...{ title: '采购合同', table: 'HTXX', key: 'HTXX_HTID', id: 'HTID', prefix: 'CH' },
    lines: { HTXXMX: goods('HTXXMX'), HTFKJH: lines('HTFKJH') },
  })
  // Both payment kinds keep their records in `CGFK` under one key and prefix. The project one
  // changes only title, process, view and alias.
  const payment = { title: '采购付款', table: 'CGFK', key: 'FYDJ_ID', id: 'FYDJID', prefix: 'CF', lines: { FYDJMX: lines('CGFKMX') } }
  const columns: [string, string] = ['FYDJ_WFID', 'FYDJ_WFINST']
  const payments = kind('PO_CGFKZB', 'PO/PO_CGFK/cgfkview', payment, { columns })
  const projectPayments = kind(
    'PO_CGFKZB_ZWT',
    'PO/PO_CGFKZWT/cgfkview',
    { ...payment, title: '采购付款(专版)' },
    { columns, alias: 'PO_CGFKZB' },
  )
  const returns = kind('CG_CGSH', 'PO/PO_CGTH/cgthview', {
    ...{ title: '采购退货', table: 'CGSH', key: 'CGSH_SHDID', id: 'ID', prefix: 'CT' },
    lines: { CGSHMX: goods('CGSHMX') },
  })

  app.define({
    PO_AZHT_VIEW: installationContracts.view,
    PO_CGHT_VIEW: purchaseContracts.view,
    PO_CGFK_VIEW: payments.view,
    // The head goes in as a list of one row, so that it has the same nested shape as the lines
    // beside it.
    PO_CGTH_VIEW(members, caller) {
      const { CGSHMX, ...head } = returns.view(members, caller)
      return { CGSH: nested([head]), CGSHMX: nested(CGSHMX) }
    },
  })
  return { installationContracts, purchaseContracts, payments, projectPayments, returns }
}
