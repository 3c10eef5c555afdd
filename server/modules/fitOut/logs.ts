/** Work logs on projects. Expense claims name them too. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { asShown, contains, declare, from, oneOf, until, userNamed, type Documents } from '../../declare'
import { departmentName, userName } from '../../names'
import { byScope } from '../../rights'
import { columns, text } from '../../values'
import { defineProcess, stepName, taskOf } from '../../workflow'
import { attachmentsOf } from '../attachments'
import { oneManager } from './approval'
import { mustBeNumbers, projectOf } from './projects'

/** Replies name these columns without their table. */
const plainNames = 'RZBH XMID ZYBM BMID RZRYGH QSRQ JSRQ SFWQ GS ZY GZRY RWBM RWMC'.split(' ')

/**
 * Declares the log documents on top of their approval process and returns them, so that the demo
 * rows can be created through the same rules. `projects` is needed because a log takes its company
 * from its project.
 */
export function defineLogs(app: Application, projects: Documents) {
  defineProcess(app, { id: 'XM_GZRZ', name: '项目工作日志', view: 'SO/SO_GZRZ/gzrzview', steps: oneManager('填写日志') })

  // Adds to the stored row a text copy of each plain name, so GZRZ_RZBH also appears as RZBH, and
  // then the names behind the ids. The list, the view and the XMJC filter share it, so a change
  // here reaches all three.
  function shownLog(row: Row): Row {
    const task = taskOf(app, row.GZRZ_WFINST)
    return {
      ...row,
      ...Object.fromEntries(plainNames.map((name) => [name, text(row[`GZRZ_${name}`])])),
      XMJC: projectOf(app, row.GZRZ_XMID).GCXM_XMJC,
      BMMC: departmentName(app, row.GZRZ_BMID),
      RZRYMC: userName(app, row.GZRZ_RZRYGH),
      RZZTMC: task.approved ? '已审核' : stepName(app, task),
    }
  }

  const logs = declare(
    app,
    'SO_GZRZ',
    {
      title: '工作日志',
      table: 'GZRZ',
      key: 'GZRZ_RZBH',
      id: 'RZBH',
      prefix: 'RZ',
      menu: 'html/SO/SO_GZRZ/',
      company: 'GZRZ_KJDWID',
      approval: { process: 'XM_GZRZ', summary: ({ GZRZ_ZY }) => GZRZ_ZY },
      filters: {
        SWLX: byScope(app, 'GZRZ_WFINST'),
        XMBM: contains('GZRZ_XMID'),
        XMJC: asShown(shownLog, contains('XMJC')),
        RZRY: userNamed(app, 'GZRZ_RZRYGH'),
        BMID: oneOf('GZRZ_BMID'),
        CJRQS: from('GZRZ_CJRQ'),
        CJRQE: until('GZRZ_CJRQ'),
      },
      show: shownLog,
      // Attachments are found by the two workflow columns of the row. FJS is the count of FJ as a
      // string.
      view(row) {
        const files = attachmentsOf(app, { WFID: row.GZRZ_WFID, WFINST: row.GZRZ_WFINST })
        const FJ = files.map((file) => ({ ...columns('FJ_', 'XH NAME WHSJ DEL PATH', file), DOWNPATH: file.PATH }))
        return { ...shownLog(row), FJ, FJS: String(FJ.length) }
      },
      // Equal dates pass, so a log of one day is accepted. Creator and creation date are set on
      // the first save alone: with a stored row the spread adds nothing and the old values stay.
      // The company comes from the project and not from the head, which keeps log and project in
      // agreement.
      save(head, _members, caller, stored) {
        const project = projects.findOffered({ XMID: head.XMID }, caller)
        mustBeNumbers(head, { GS: '工时' })
        if (head.JSRQ < head.QSRQ) refuse('结束日期不能早于起始日期！')
        return {
          ...(!stored && { GZRZ_CJRID: caller.user.USRID, GZRZ_CJRQ: day() }),
          ...columns('GZRZ_', 'XMID BMID SFWQ ZYBM=ZYBH QSRQ JSRQ GS ZY GZRY=GZNR RZRYGH DWDZ JD WD', head),
          GZRZ_KJDWID: project.GCXM_KJDWID,
        }
      },
    },
    'RUN VIEW SAVE DEL',
  )

  app.define({
    DLG_GZRZ_RUN: logs.list({
      // With ZJBZ 'Y' the picker narrows the offered logs to those whose RZRYGH is the caller;
      // with another value it keeps the logs of colleagues too.
      rows: ({ ZJBZ }, caller) => logs.offered(caller).filter(({ GZRZ_RZRYGH }) => ZJBZ !== 'Y' || GZRZ_RZRYGH === caller.user.USRID),
      filters: { ZYXX: contains('GZRZ_RZBH', 'GZRZ_ZY') },
      show: ({ GZRZ_RZBH, GZRZ_ZY }) => ({ GZRZ_RZBH, GZRZ_ZY }),
    }),
  })
  return logs
}
