/** Workflow operations: rights, actions, to-do lists and traces; and the notices that the company's messenger gets. */
import { endOfData, parse, refuse, type Application, type Caller, type Operation, type Reply, type Row } from '../../app'
import { dayLength, dayOf, daysAfter } from '../../dates'
import { filtered, from, pageOf, until } from '../../declare'
import { addMenu } from '../../menu'
import { userNames } from '../../names'
import { number, yesNo } from '../../values'
import {
  act,
  candidates,
  defineProcess,
  end,
  inScope,
  mustBeAble,
  needsOpinion,
  processes,
  processOf,
  rightsOf,
  stepName,
  stepOf,
  targets,
  taskOf,
  tasks,
  type Action,
  type Task,
} from '../../workflow'
import { idsOf } from '../../rows'
import { seed } from './rows'

const results: Record<Action, string> = {
  submit: '提交',
  return: '退回',
  reject: '否决',
  deliver: '转交',
  pullback: '撤回',
  myhande: '我来处理',
  suspend: '暂不处理',
}
const scopes = ['W', 'H', 'M']
const pageSize = 15
const daysToHandle = 2

/**
 * A step that begins on the 1st is due on the 3rd at 18:00, whatever the hour it began.
 */
const dueAt = (begin: string) => `${daysAfter(dayOf(begin), daysToHandle)} 18:00:00`
/**
 * Counts whole days past the due time and never goes below zero. Due on the 3rd at 18:00 and
 * finished on the 5th at noon is 42 hours late, which gives 1. Without `finished` the step is
 * still running and is measured against now.
 */
const overdue = (begin: string, finished = new Date()) =>
  Math.max(0, Math.floor((finished.getTime() - new Date(dueAt(begin)).getTime()) / dayLength))

export const needs = ['system']

/**
 * Most operations below start with `named`, which finds the task and checks that it belongs to the
 * process in the request. `readable` adds the right to see it, and `mustBeAble` the right to one
 * action. Lists go through `found` instead, which keeps only tasks in the user's scope.
 */
export default function workflow(app: Application) {
  addMenu(app, '办公协同', { name: '待办事项', url: 'html/wf/wflist', icon: 'todo.svg', rank: 10 })
  // `relayNotice` compares each notice with `OQ00000567` and `OQ00000568`, so a sender has to use
  // the same pair.
  app.setParameters({ OQ00000566: 'N', OQ00000567: 'demokey', OQ00000568: 'demosecret', OQ00000569: '1001', OQ00000852: 'Y' })

  // A process without a view page of its own.
  defineProcess(app, {
    id: 'XZ_YYSQ',
    name: '用印申请',
    steps: [
      { id: '0010', name: '填写申请' },
      { id: '0020', name: '部门经理审批', roles: ['XSJL'], next: ['0030', '0040', end] },
      { id: '0030', name: '财务会签', roles: ['CW'], all: true, opinion: true },
      { id: '0040', name: '总经理审批', roles: ['ZJL'] },
    ],
  })
  // Has to follow `defineProcess`, because the seed starts instances of `XZ_YYSQ`.
  seed(app)

  const names = (ids: string[]) => userNames(app, ids)
  // `end` marks that a process is over and is no step with a name of its own, so its label is
  // given here.
  const stepRow = (task: Task, id: string) => ({ WPID: id, WPNAME: id === end ? '结束' : stepName(app, task, id) })

  /** The task that a request names. */
  const named = ({ WFID, WFINST }: Row) => {
    const task = taskOf(app, WFINST)
    // A request may name the process by its id or its alias. The test for `WFID` matters: without
    // it, a request that leaves it out would match a process without an alias, as both would be
    // undefined.
    return task.process === WFID || (WFID && processOf(app, task.process).alias === WFID) ? task : refuse('流程实例不存在！')
  }
  /** Whoever may see the log may see the task. */
  const readable = (members: Row, { user }: Caller) => {
    const task = named(members)
    return rightsOf(app, task, user).CanTrace ? task : refuse('当前用户没有查看权限！')
  }

  const row = (task: Task) => ({
    WFID: task.process,
    WFINST: task.instance,
    TITLE: task.title,
    WPNAME: stepName(app, task),
    MSG: task.summary,
    YQWCSJ: task.step === end ? '' : dueAt(task.begin),
  })
  // Before anyone has acted, `passed` is empty and the record reads 新建. `CLR` is filled only when
  // exactly one person is awaited; with several, only `AWAITER` names them. `YCLR` names somebody
  // who acted twice only once.
  const record: Operation = (members, caller) => {
    const task = readable(members, caller)
    const last = task.passed.at(-1)
    return {
      ...row(task),
      WPFX: last ? results[last.action] : '新建',
      KSSJ: task.started,
      AWAITER: names(task.awaiters),
      AWAITERID: task.awaiters.join(','),
      CLR: names(task.awaiters.length === 1 ? task.awaiters : []),
      YCLR: names([...new Set(task.passed.map(({ user }) => user))]),
      SBRWR: names(last ? [last.user] : []),
      CJR: names([task.creator]),
    }
  }

  /** Tasks of a scope that began in the period; "Y" wants ended processes, "N" running ones. */
  const found = (members: Row, scope: string, state: string, caller: Caller) =>
    filtered(tasks(app), { KSSJS: from('started'), KSSJE: until('started') }, members, caller).filter(
      (task) =>
        inScope(app, task.instance, scopes.includes(scope) ? scope : 'W', caller.user) &&
        (!['Y', 'N'].includes(state) || (task.step === end) === (state === 'Y')),
    )
  // A scope given here wins over the one in the request, so the two lists with a fixed scope can't
  // be widened by `SWLX`. `found` treats an unknown scope as "W".
  const taskList =
    (scope?: string): Operation =>
    (members, caller) => {
      const { WFID, SWLX, SWZT, WFMC = '', GYXX = '' } = members
      // A name or summary that is not asked for defaults to "", which every text includes, so it
      // leaves the list as it is.
      const list = found(members, scope ?? SWLX, SWZT, caller).filter(
        (task) => (!WFID || task.process === WFID) && processOf(app, task.process).name.includes(WFMC) && task.summary.includes(GYXX),
      )
      // A missing or zero size becomes 15, and the same size is passed on to `pageOf`, so that the
      // page count fits the pages: 31 tasks make 3.
      const PAGESIZE = number(members.PAGESIZE) || pageSize
      return { iTotalPage: Math.ceil(list.length / PAGESIZE), tWFSWListInfo: pageOf(list, { ...members, PAGESIZE }).map(row) }
    }

  app.define({
    WF_GETWFDEF({ WFID }) {
      const { id, name, view = '' } = processOf(app, WFID)
      return { WFID: id, WFNAME: name, MURLBZ: yesNo(view), MURL: view }
    },
    WF_GETWFMENURIGHT(members, { user }) {
      // A document without an instance grants nothing.
      if (!Number(members.WFINST)) return { YWVIEWURL: '' }
      const task = named(members)
      // The view of the current step comes first, then that of the process, then "". An ended task
      // has no current step, hence the `?.`.
      return { ...rightsOf(app, task, user), YWVIEWURL: stepOf(app, task, task.step)?.view ?? processOf(app, task.process).view ?? '' }
    },

    WF_WFHANDLERINIT(members, { user }) {
      const task = named(members)
      const action: Action = members.WFLX
      // These two are carried out at once, as they need no next step and no choice of people. For
      // the other actions this call only prepares the dialog, and `WF_QRWFHANDLER` acts later.
      if (action === 'myhande' || action === 'suspend') return act(app, task, user, action)
      mustBeAble(app, task, user, action)
      const next = targets(app, task, action)
      // The candidates belong to the first target only; when the user picks another step,
      // `WF_WFNEXTWPCHANGE` fetches those for that one.
      return {
        ...stepRow(task, task.step),
        WFNAME: processOf(app, task.process).name,
        NextWPList: next.map((id) => stepRow(task, id)),
        WFAWAITERList: next.length ? candidates(app, task, action, next[0]) : [],
        bMustOption: needsOpinion(app, task, action),
        bHQ: !!stepOf(app, task, task.step)?.all,
      }
    },
    WF_WFNEXTWPCHANGE(members, { user }) {
      const task = named(members)
      mustBeAble(app, task, user, members.WFLX)
      return { WFAWAITERList: candidates(app, task, members.WFLX, members.NEXTWPID) }
    },
    WF_QRWFHANDLER(members, { user }) {
      const { WFLX, NEXTWPID, WFAWAITERLIST, OPTION } = members
      act(app, named(members), user, WFLX, { to: NEXTWPID, chosen: idsOf(WFAWAITERLIST), opinion: OPTION })
    },

    WF_GETNEWWFSWLIST(members, caller) {
      const list = found(members, members.SWLX, members.SHZT, caller)
      const counted = processes(app).map(({ id, name }) => ({
        OFWORK_OFID: id,
        AMNAME: name,
        DBSL: list.filter(({ process }) => process === id).length,
      }))
      const page = pageOf(
        counted.filter(({ DBSL }) => DBSL),
        { PAGESIZE: pageSize, ...members },
      )
      // Processes without tasks have been dropped before paging, so an empty page means that
      // nothing is left, and the client is told so by a refusal instead of an empty list.
      return page.length ? page : refuse(endOfData)
    },
    WF_GETWFSWLIST: taskList(),
    WF_GETDBSWLIST: taskList('W'),
    WF_GETWDSWLIST: taskList('M'),
    WF_GETDBSWVIEW: record,
    WF_GETWDSWVIEW: record,
    WF_GETWFTRACELIST(members, caller) {
      const task = readable(members, caller)
      // The running step gets number 0 and no end; its delay is counted up to now.
      const current = {
        XH: '0',
        WPNAME: stepName(app, task),
        CLR: '',
        CLJG: '',
        DCLR: names(task.awaiters),
        CLYJ: '',
        PBEGIN: task.begin,
        PEND: dueAt(task.begin),
        AEND: '',
        CQTS: overdue(task.begin),
      }
      // The passed steps keep their stored order, oldest first, numbered from 1. Within this
      // callback `end` is the time at which the step was finished and hides the imported constant
      // of that name.
      const passed = task.passed.map(({ step, action, user, opinion, begin, end }, index) => ({
        XH: String(index + 1),
        WPNAME: stepName(app, task, step),
        CLR: names([user]),
        CLJG: results[action],
        DCLR: '',
        // Opinions may carry further values behind a mark of their own.
        CLYJ: opinion.replaceAll('∮€∮€', ' ').trim(),
        PBEGIN: begin,
        PEND: dueAt(begin),
        AEND: end,
        CQTS: overdue(begin, new Date(end)),
      }))
      // An ended process waits for nobody, so the row of the current step is left out.
      return { tWFTraceInfo: task.step === end ? passed : [current, ...passed] }
    },

    /** Only colleagues with a mail address use the messenger. */
    WF_GETDDUSERID: ({ USERID }) =>
      String(USERID)
        .split(',')
        .map((id) => app.find('USERS', 'USRID', id) ?? refuse(`用户 ${id} 不存在！`))
        .map(({ USRID, USRNAME, USRMAIL }) => ({ DDUSERID: USRMAIL ? `dd-${USRID.toLowerCase()}` : '', USRNAME })),
  })
}

/** Takes a notice for the messenger: a plain form post that proves itself with the application's key and secret. */
export function relayNotice(app: Application, { xdata, chooseIDs, appkey, appsecret }: Row): Reply {
  // Refusals are returned here as a reply of two objects, not raised through `refuse` as in the
  // operations above.
  const refused = (ERRINFO: string) => [{ RESULT: 'N' }, { ERRINFO }]
  // Key and secret are compared before the text is parsed, so a sender without them learns nothing
  // about the rest of the notice.
  if (appkey !== app.parameters.OQ00000567 || appsecret !== app.parameters.OQ00000568) return refused('应用标识或密钥无效')
  const notice = parse(xdata)
  if (!notice?.msg) return refused('通知内容无法识别')
  if (!chooseIDs) return refused('没有接收人')
  // The latest notice stands first.
  app.table('NOTICES').unshift(notice)
  return [{ RESULT: 'Y' }]
}
