/** How far a project has come (`GCJDB`), and how well it was done (`XMKH`). */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { asShown, contains, declare, equals, from, list, until, type Documents, type Filter } from '../../declare'
import { companyName } from '../../names'
import { byScope, mustHaveModule } from '../../rights'
import { columns, isNumber, number, sum, text } from '../../values'
import { defineProcess, end, targets, taskOf } from '../../workflow'
import { customerOf } from '../customers'
import { knownMaterial, materialOf } from '../materials'
import { oneManager } from './approval'
import { mustBeNumbers, peopleNames, projectOf } from './projects'

/**
 * Progress sheets and assessments get their shared settings from `common` and their shared head
 * check from mustFitProject. Each then adds its own lines, view and save.
 */
export function defineReviews(app: Application, projects: Documents) {
  /** What the two kinds have in common; `name` is their process and the folder of their pages. */
  function common(name: string, table: string, key: string) {
    // Builds a column of the kind at hand: column('KHID') is GCJDB_KHID for progress and XMKH_KHID
    // for assessments.
    const column = (ending: string) => `${table}_${ending}`
    // Adds the customer, the project's short name and the company to a row. The list, the KHXX
    // filter, the approval summary and both views rely on it.
    const names = (row: Row): Row => {
      const { KH_MC, KH_MOBILE, KH_DZ } = customerOf(app, row[column('KHID')])
      const GCXM_XMJC = text(projectOf(app, row[column('XMID')]).GCXM_XMJC)
      return { ...row, KH_MC, KH_MOBILE, KH_DZ, GCXM_XMJC, KJDW_JC: companyName(app, row[column('KJDWID')]) }
    }
    // The row stores the customer's id alone, so the search has to run on the row after `names`
    // has added name, phone and address.
    const KHXX: Filter = asShown(names, contains('KH_MC', 'KH_MOBILE', 'KH_DZ'))
    return {
      table,
      key,
      menu: `html/CC/${name}/`,
      company: column('KJDWID'),
      approval: {
        process: name,
        columns: [column('OFID'), column('OFINST')] as [string, string],
        // A document may lack a project. Its short name is then an empty text, which is falsy, and
        // the customer's name takes its place.
        summary: (row: Row) => names(row).GCXM_XMJC || names(row).KH_MC,
      },
      filters: { SWLX: byScope(app, column('OFINST')), ID: contains(key), KHXX },
      show: names,
    }
  }
  /** Editors keep what was picked before, so the parts of a head may have come to disagree. */
  function mustFitProject(head: Row, caller: Caller) {
    // The customer is checked first, because the project is optional and an empty XMID ends the
    // check right after. A named project must be offered to the caller and share both company and
    // customer with the head.
    if (!customerOf(app, head.KHID).KH_KHID) refuse('客户不存在！')
    if (!head.XMID) return
    const project = projects.findOffered({ XMID: head.XMID }, caller)
    if (project.GCXM_KJDWID !== head.KJDWID) refuse('项目不属于该公司！')
    if (project.GCXM_KHID !== head.KHID) refuse('项目不属于该客户！')
  }

  defineProcess(app, { id: 'CC_XMJDB', name: '工程完成进度确认', view: 'CC/CC_XMJDB/xmjdbview', steps: oneManager('填写进度') })
  // Spread into the declaration before its own members. `filters` replaces the shared object as a
  // whole, which is why it spreads ofProgress.filters again.
  const ofProgress = common('CC_XMJDB', 'GCJDB', 'GCJDB_JDBID')
  const progress = declare(
    app,
    'CC_XMJDB',
    {
      ...ofProgress,
      title: '进度确认表',
      id: 'JDBID',
      prefix: 'JD',
      filters: { ...ofProgress.filters, SGRQS: from('SGSJ'), SGRQE: until('SGSJ') },
      lines: {
        GCJDBMX: {
          table: 'GCJDBMX',
          parent: 'GCJDBMX_JDBID',
          // knownMaterial is called for its check alone, as its result is not used. The material's
          // name and size are not stored; `show` looks them up by id.
          save(line) {
            knownMaterial(app, line.WLID)
            return isNumber(line.SJFHSL) ? columns('GCJDBMX_', 'XH WLID FL SJFHSL', line) : refuse('本次数量必须是数字！')
          },
          show: (line) => ({ ...line, ...columns('', 'WL_MC WL_GG', materialOf(app, line.GCJDBMX_WLID)) }),
        },
      },
      view(row) {
        // NOPID lists who the sheet can be submitted to, joined by commas. A finished task has
        // nobody next and gets an empty text.
        const task = taskOf(app, row.GCJDB_OFINST)
        return {
          ...ofProgress.show(row),
          ...peopleNames(app, row, 'GCJDB_', ['XBCLR', 'XMJL', 'SJS', 'ZLY']),
          XMJD_MC: app.name('XMJD', 'XMJD_ID', row.GCJDB_GCJD, 'XMJD_MC'),
          XMJDMX_MC: app.name('XMJDMX', 'XMJDMX_KEY', row.GCJDB_AZJD, 'XMJDMX_MC'),
          NOPID: task.step === end ? '' : targets(app, task, 'submit').join(','),
        }
      },
      save(head, _members, caller) {
        mustFitProject(head, caller)
        // An empty order id skips this test; a filled one must belong to the head's project.
        if (head.SOID && app.find('SO', 'SO_SOID', head.SOID)?.SO_XMID !== head.XMID) refuse('销售订单不属于该项目！')
        // The detail row carries the id of its stage: key '2-3' belongs to stage '2', so GCJD must
        // be '2'. An unknown AZJD finds no row, and undefined never equals a text, so it is
        // refused as well.
        if (app.find('XMJDMX', 'XMJDMX_KEY', head.AZJD)?.XMJDMX_ID !== text(head.GCJD)) refuse('进度细分不属于该工程进度！')
        mustBeNumbers(head, { JDJE: '进度金额' })
        return {
          ...columns('GCJDB_', 'KJDWID KHID XMID JDJE SOID GCJD AZJD XBCLRID XMJLID SJSID ZLYID QT BZ', head),
          SGSJ: text(head.SGSJ),
        }
      },
    },
    'RUN SAVE DEL',
  )

  defineProcess(app, { id: 'CC_XMKH', name: '项目考核', view: 'CC/CC_XMKH/xmkhview', steps: oneManager('考核评分') })
  const ofAssessments = common('CC_XMKH', 'XMKH', 'XMKH_ID')
  // The type is written out because `view` uses `assessments` inside its own initializer, where
  // TypeScript cannot infer it.
  const assessments: Documents = declare(
    app,
    'CC_XMKH',
    {
      ...ofAssessments,
      title: '项目考核',
      id: 'ID',
      prefix: 'XMKH',
      filters: { ...ofAssessments.filters, RQS: from('XMKH_RQ'), RQE: until('XMKH_RQ') },
      lines: {
        XMKHMX: {
          table: 'XMKHMX',
          parent: 'XMKHMX_ID',
          // The row number goes into the message, as in 第3行的实际分值必须是数字！ A score equal to the
          // standard passes: 20 of 20 is accepted, 21 is refused.
          save(line) {
            mustBeNumbers(line, { SJFZ: `第${line.XH}行的实际分值` })
            if (number(line.SJFZ) > Number.parseFloat(line.BZFZ)) refuse('不允许大于标准分值！')
            return columns('XMKHMX_', 'XH KHNR BZFZ JFBF SJFZ KHNRJB', line)
          },
        },
      },
      // Lines with XMKHMX_KHNRJB '1' stay out of the total. Rounding to two places removes the
      // noise of binary fractions, and Number then drops trailing zeros, so 57.50 is shown as
      // "57.5".
      view(row) {
        const scored = assessments.linesOf(row).filter(({ XMKHMX_KHNRJB }) => XMKHMX_KHNRJB !== '1')
        return {
          ...ofAssessments.show(row),
          RQ: row.XMKH_RQ,
          XMKHBZ_MC: app.name('XMKHBZ', 'XMKHBZ_ID', row.XMKH_BZID, 'XMKHBZ_MC'),
          XMKH_SJFZ: String(Number(sum(scored, 'XMKHMX_SJFZ').toFixed(2))),
        }
      },
      save(head, _members, caller) {
        mustFitProject(head, caller)
        if (!app.find('XMKHBZ', 'XMKHBZ_ID', head.BZID)) refuse('考核标准不存在！')
        return columns('XMKH_', 'KJDWID RQ KHID XMID BZID', head)
      },
    },
    'RUN VIEW SAVE DEL',
  )

  app.define({
    // The request calls the sheet's key ID, while the declaration expects JDBID. That is why VIEW
    // is absent from the actions declared above and is built here.
    CC_XMJDB_VIEW: (members, caller) => progress.view({ ...members, JDBID: members.ID }, caller),
    CC_XMKHBZMX_VIEW: list({
      // These rows are no documents and have no offered set, so the right to the assessment pages
      // is checked here, before the table is returned.
      rows(_, { user }) {
        mustHaveModule(app, user, ofAssessments.menu)
        return app.table('XMKHBZMX')
      },
      filters: { ID: equals('XMKHBZMX_ID') },
    }),
  })
  return { progress, assessments }
}
