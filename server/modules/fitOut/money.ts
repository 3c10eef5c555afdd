/** A project's budget and its other payments. Both are written at the desk; phones show and approve them. */
import type { Application } from '../../app'
import { declare, from, until } from '../../declare'
import { accountName, paymentKindName } from '../../names'
import { byScope } from '../../rights'
import { defineProcess } from '../../workflow'
import { bothManagers, submitter } from './approval'
import { projectFilters, projectOf, shownProject } from './projects'

/**
 * Each process is defined before the documents that name it in `approval`. The two ids differ in
 * kind: a budget names its project in XMID, a payment in BZJZF_XMID.
 */
export function defineMoney(app: Application) {
  defineProcess(app, { id: 'ZWT_XMZJ', name: '项目预算登记', view: 'SO/SO_XMYSDJ/xmysdjview', steps: bothManagers('登记预算') })
  defineProcess(app, {
    id: 'SO_BZJZF',
    name: '项目其他付款',
    view: 'SO/SO_XMQTFK/xmqtfkview',
    steps: [
      { id: '0010', name: '申请付款' },
      { id: '0020', name: '财务审核', roles: ['CW'] },
      { id: '0030', name: '总经理审批', roles: ['ZJL'] },
    ],
  })

  // Budget columns carry no table prefix, so projectFilters gets plain 'XMID' and tests the
  // project behind it, while SWLX and the two dates test the budget's own row. The lines lie in
  // two tables, both tied to the budget by XH.
  const budgets = declare(
    app,
    'SO_XMYSDJ',
    {
      title: '项目预算',
      table: 'U_XMZJJH',
      key: 'XH',
      id: 'XH',
      prefix: 'XMYS',
      menu: 'html/SO/SO_XMYSDJ/',
      company: 'KJDWID',
      approval: { process: 'ZWT_XMZJ', summary: ({ XMID }) => projectOf(app, XMID).GCXM_XMMC },
      filters: { ...projectFilters(app, 'XMID'), SWLX: byScope(app, 'U_XMZJJH_WFINST'), CJRQS: from('CJRQ'), CJRQE: until('CJRQ') },
      lines: { XMZJJHMX: { table: 'XMZJJHMX', parent: 'XH' }, XMZJJHHK: { table: 'XMZJJHHK', parent: 'XH' } },
      show: ({ XH, U_XMZJJH_WFINST }) => ({ XH, ...submitter(app, U_XMZJJH_WFINST) }),
      view: (row) => ({ ...row, XMMC: projectOf(app, row.XMID).GCXM_XMMC }),
    },
    'RUN VIEW',
  )

  // Since a request's XMID holds the payment's key here, the project has to be read from
  // BZJZF_XMID of the found row, never from the request.
  const payments = declare(
    app,
    'SO_BZJZF',
    {
      title: '项目付款',
      table: 'BZJZF',
      key: 'BZJZF_YWXH',
      // Requests name the payment's own key so.
      id: 'XMID',
      prefix: 'XMFK',
      menu: [],
      approval: {
        process: 'SO_BZJZF',
        columns: ['BZJZF_OFID', 'BZJZF_OFINST'],
        summary: (row) => `${projectOf(app, row.BZJZF_XMID).GCXM_XMJC} ${row.BZJZF_FKLXMC} ${row.BZJZF_BZJJE}元`,
      },
      // The project goes through shownProject first, because the page wants names and not ids.
      // These are then handed on under other names: XMFZRMC is the project's XMJL, which
      // shownProject reads from GCXM_XMFZR. An unknown project becomes an empty row, so the
      // payment's own columns are still returned.
      view(row) {
        const project = shownProject(app, projectOf(app, row.BZJZF_XMID))
        const { GCXM_XMMC, GCXM_XMRQ, GCXM_XMGQ, GCXM_XMZJ, GCXM_YGMLL } = project
        return {
          ...row,
          ...{ GCXM_XMMC, GCXM_XMRQ, GCXM_XMGQ, GCXM_XMZJ, GCXM_YGMLL },
          KH_KHID: project.KHID,
          KH_MC: project.KHMC,
          TXYMC: project.TXY,
          BM_MC: project.ZRBMMC,
          XMFZRMC: project.XMJL,
          CGFKLX_FKLXMC: paymentKindName(app, row.BZJZF_FKFS),
          XM_MC: accountName(app, row.BZJZF_FKYH),
        }
      },
    },
    'VIEW',
  )
  return { budgets, payments }
}
