/** External referrals: prospects passed on by brokers and customers. A successful one becomes a registration. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { contains, declare, equals, oneOf, whether } from '../../declare'
import { addMenu } from '../../menu'
import { communityName, namesOf, referrerName, regionName, systemName, userName } from '../../names'
import { byScope } from '../../rights'
import { columns, mustBeFilled, text, yesNo } from '../../values'
import { defineProcess, end, stepOf, tasks } from '../../workflow'
import { holderOf } from '../registration/clash'
import { seed } from './rows'

export const needs = ['registration']

export default function referrals(app: Application) {
  addMenu(
    app,
    '客户管理',
    { name: '外部推单', url: 'html/CC/CC_JTKH/jtkhlist', icon: 'referral.svg', roles: ['XSGW', 'XSJL', 'ZJL', 'KF'], rank: 21 },
    { name: '推单登记', url: 'html/CC/CC_JTKH/jtkhedit', icon: 'intention.svg', roles: ['XSGW', 'ZJL', 'KF'], rank: 21 },
  )
  app.setParameters({ OQ00000642: 'Y' })
  // The parameter is read at each call, so switching it takes effect at once for both the approval
  // and the SWLX filter.
  const inWorkflow = () => app.parameters.OQ00000642 === 'Y'
  defineProcess(app, {
    id: 'CC_TYKH',
    name: '外部推单分配',
    view: 'CC/CC_JTKH/jtkhview',
    steps: [
      { id: '0010', name: '登记推单' },
      { id: '0020', name: '经理分配', roles: ['XSJL', 'ZJL'], edits: true },
    ],
  })

  // A finished task reads 已结束, a running one shows the name of its current step, and an instance
  // without a task has no step name to show.
  function flowState(instance: string) {
    const task = tasks(app).find((task) => task.instance === instance)
    return task?.step === end ? '已结束' : text(task && stepOf(app, task, task.step)?.name)
  }
  // The referrer in TYKH_TDR may be a customer or an external one. The customer table is asked
  // first and referrerName is the fallback; an address is shown for customers only.
  function show(row: Row): Row {
    // The defaults also apply when the source is not found, which then counts as N with an empty
    // name.
    const { U_XXLY_MC = '', U_XXLY_KH = 'N' } = app.find('U_XXLY', 'U_XXLY_ID', row.TYKH_XXLY) ?? {}
    const customer = app.find('KH', 'KH_KHID', row.TYKH_TDR)
    return {
      ...row,
      U_XXLY_MC,
      U_XXLY_KH,
      KHDQ_DQMC: regionName(app, row.TYKH_DQID),
      U_XQWH_MC: communityName(app, row.TYKH_XQ),
      XTMC: namesOf(app, systemName, row.TYKH_XTXX),
      TZRYMC: userName(app, row.TYKH_TZRYID),
      TYKH_TXY: userName(app, row.TYKH_TXYID),
      TDRMC: customer?.KH_MC ?? referrerName(app, row.TYKH_TDR),
      TDRDZ: text(customer?.KH_DZ),
      OFSTATE: flowState(row.TYKH_OFINST),
    }
  }

  app.seed('TYKH')
  const kind = declare(
    app,
    'CC_JTKH',
    {
      title: '外部推单',
      table: 'TYKH',
      key: 'TYKH_TYXH',
      id: 'TYXH',
      prefix: 'TY',
      menu: 'CC/CC_JTKH/',
      company: 'TYKH_KJDWID',
      approval: {
        process: 'CC_TYKH',
        columns: ['TYKH_OFID', 'TYKH_OFINST'],
        summary: (row) => `${row.TYKH_MC} ${row.TYKH_DZ}`,
        needed: inWorkflow,
      },
      filters: {
        // With the workflow switched off there are no tasks to tell rows apart, so the condition
        // lets all of them pass.
        SWLX: (row, ...asked) => !inWorkflow() || byScope(app, 'TYKH_OFINST')(row, ...asked),
        TDR: equals('TYKH_TDR'),
        TZRY: equals('TYKH_TZRYID'),
        FPZT: whether((row) => row.TYKH_TZRYID),
        XXLY: oneOf('TYKH_XXLY'),
        KHXX: contains('TYKH_MC', 'TYKH_DZ', 'TYKH_TEL', 'TYKH_TEL1'),
      },
      show,
      // A new referral takes its full set of columns, but a stored one changes only in TXYID,
      // TZRYID and TYBZ. Whatever else an edit sends is dropped. The TYBZ check comes first
      // because it holds for both.
      save(head, _, { user }, stored) {
        if (!['N', 'Y'].includes(head.TYBZ)) refuse('报备状态不允许为空！')
        const handling = columns('TYKH_', 'TXYID TZRYID TYBZ', head)
        if (stored) return handling
        mustBeFilled(head, { MC: '姓名' })
        // The address is put together in the ending that holderOf compares: community, then for
        // example 47栋2201号. The search covers all customers, not just those the user may see, and
        // a hit does not refuse the referral; it only sets TYKH_ZDBZ to Y.
        const held = holderOf(app, app.table('KH'), `${communityName(app, head.XQ)}${head.NO}栋${head.ROOM}号`)
        // TYKH_KHID starts empty and is filled when a registration is saved from this referral,
        // which also stops it from being used twice.
        return {
          ...columns('TYKH_', 'MC DZ TEL TEL1 DQID XTXX XQ NO UNIT ROOM FWLX TDR XXLY BZ', head),
          ...handling,
          TYKH_KJDWID: user.KJDW,
          TYKH_KHID: '',
          TYKH_ZDBZ: yesNo(held),
          CJRQ: day(),
        }
      },
    },
    'RUN VIEW SAVE DEL',
  )
  // The samples come last because they are created through the declared kind.
  seed(app, kind)
}
