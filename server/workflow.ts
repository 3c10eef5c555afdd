/** The workflow engine: processes of steps, and the task that takes each document through one of them. */
import { refuse, type Application, type Row } from './app'
import { now, timeAgo } from './dates'

export interface Step {
  id: string
  name: string
  /** Who may handle the step; a step without roles belongs to the document's creator. */
  roles?: string[]
  /** The steps that may follow, in place of the next one. */
  next?: string[]
  /** Everyone chosen has to submit before the document goes on. */
  all?: boolean
  /** Submitting needs an opinion. */
  opinion?: boolean
  /** Its handlers may change the document, as its writer could. */
  edits?: boolean
  /** The page that its tasks lead to, in place of the process's. */
  view?: string
}
export interface Process {
  id: string
  name: string
  /** A further id under which its view asks for rights. */
  alias?: string
  /** Path below `html` of the document's view page. */
  view?: string
  /** The first step is where the creator writes the document. */
  steps: Step[]
  /** The process has ended: approved or rejected, with the last opinion. */
  ended?: (instance: string, approved: boolean, opinion: string) => void
}

const requiredRight = {
  submit: 'CanSubmit',
  return: 'CanReturn',
  reject: 'CanReject',
  deliver: 'CanDeliver',
  pullback: 'CanPullback',
  myhande: 'CanHandle',
  suspend: 'CanSuspend',
} as const
export type Action = keyof typeof requiredRight

interface Passed {
  step: string
  action: Action
  user: string
  opinion: string
  begin: string
  end: string
}
export interface Task {
  instance: string
  process: string
  title: string
  summary: string
  creator: string
  started: string
  step: string
  /** When the current step began. */
  begin: string
  awaiters: string[]
  /** Who awaited the task before one of them took it over. */
  released: string[]
  passed: Passed[]
  approved?: boolean
}

/** The step id that stands for the end of a process. */
export const end = 'ZZZZ'

export const processes = (app: Application) => app.table('WFDEF') as Process[]
export const tasks = (app: Application) => app.table('WFTASK') as Task[]
export const processOf = (app: Application, id: string) =>
  processes(app).find((process) => process.id === id) ?? refuse(`流程 ${id} 不存在！`)
export const taskOf = (app: Application, instance: unknown) =>
  tasks(app).find((task) => task.instance === String(instance)) ?? refuse('流程实例不存在！')
export const stepOf = (app: Application, { process }: Task, id: string) => processOf(app, process).steps.find((step) => step.id === id)

/** What users read as the state of a task, or of one of its steps. */
export const stepName = (app: Application, task: Task, id = task.step) =>
  stepOf(app, task, id)?.name ?? (task.approved === false ? '已否决' : '结束')

export function defineProcess(app: Application, process: Process) {
  app.once('process', process.id)
  processes(app).push(process)
}

interface Start {
  title: string
  summary?: string
  /** For the demo world: when the document was written, and how many times it has been submitted since. */
  daysAgo?: number
  submitted?: number
  /** In place of `submitted`: the step that it has reached, `end` when it is approved. */
  step?: string
}
/** Starts an instance for a new document and gives its number. */
export function startProcess(
  app: Application,
  process: string,
  { USRID }: Row,
  { title, summary = '', daysAgo = 0, step: reached, submitted = reached ? 10 : 0 }: Start,
) {
  const started = daysAgo ? timeAgo(daysAgo, '09:20') : now()
  const [{ id: step }] = processOf(app, process).steps
  const task: Task = {
    instance: app.next('WFINST'),
    process,
    title,
    summary,
    creator: USRID,
    started,
    step,
    begin: started,
    awaiters: [USRID],
    released: [],
    passed: [],
  }
  tasks(app).unshift(task)
  for (let count = 0; count < submitted && task.step !== end && task.step !== reached; count++) {
    const next = targets(app, task, 'submit')
    const to = next.find((id) => id === reached) ?? next[0]
    const awaiters = preselected(candidates(app, task, 'submit', to))
    move(app, task, 'submit', task.awaiters[0], to, awaiters, count ? '同意' : '', timeAgo(daysAgo - count, `1${count}:40`))
  }
  if (reached && task.step !== reached) throw new Error(`${process} doesn't reach the step ${reached}`)
  return task.instance
}
/** The instance goes with its document. */
export function dropProcess(app: Application, instance: string) {
  app.remove('WFTASK', taskOf(app, instance))
}

/** Whether a document belongs to a scope of the user's tasks: "W" awaits the user, "H" was handled, "M" is the user's own, "A" any. */
export function inScope(app: Application, instance: unknown, scope: string, { USRID }: Row) {
  const task = tasks(app).find((task) => task.instance === String(instance))
  if (scope === 'W') return !!task?.awaiters.includes(USRID)
  if (scope === 'H') return !!task?.passed.some(({ user }) => user === USRID)
  return scope !== 'M' || task?.creator === USRID
}

/** Whether the user has written, has handled or is to handle the instance. */
export const takesPart = (app: Application, user: Row, instance: unknown) =>
  ['W', 'H', 'M'].some((scope) => inScope(app, instance, scope, user))

export function rightsOf(app: Application, task: Task, user: Row) {
  const awaits = task.awaiters.includes(user.USRID)
  const last = task.passed.at(-1)
  const writing = task.step === processOf(app, task.process).steps[0].id
  return {
    CanSubmit: awaits,
    CanPullback: task.step !== end && !awaits && last?.user === user.USRID && last?.action === 'submit',
    CanTrace: takesPart(app, user, task.instance) || String(user.WFSWLX).includes('A'),
    CanHandle: awaits && task.awaiters.length > 1 && !stepOf(app, task, task.step)?.all,
    CanSuspend: awaits && task.released.length > 0,
    CanReturn: awaits && !writing,
    CanReject: awaits && !writing,
    CanDeliver: awaits && !writing,
    CanEdit: awaits && (writing || !!stepOf(app, task, task.step)?.edits),
    CanDelete: awaits && writing,
  }
}
/** Documents change and go only while the workflow leaves them to the user. */
export function mustBeAllowed(app: Application, instance: string, user: Row, right: 'CanEdit' | 'CanDelete') {
  if (!rightsOf(app, taskOf(app, instance), user)[right]) refuse(right === 'CanEdit' ? '没有编辑权限！' : '没有删除权限！')
}

/** The steps that an action may lead to, the likeliest first. */
export function targets(app: Application, task: Task, action: Action): string[] {
  const { steps } = processOf(app, task.process)
  const index = steps.findIndex(({ id }) => id === task.step)
  if (action === 'submit') return steps[index].next ?? [steps[index + 1]?.id ?? end]
  if (action === 'pullback') return [task.passed.at(-1)!.step]
  if (action === 'deliver') return [task.step]
  if (action !== 'return') return []
  const before = steps.slice(0, index).map(({ id }) => id)
  return before.filter((id) => task.passed.some(({ step }) => step === id)).reverse()
}

export interface Candidate {
  ID: string
  NAME: string
  /** 2 is chosen beforehand, 3 is chosen for good. */
  SELMODE: number
}
const preselected = (list: Candidate[]) => list.filter(({ SELMODE }) => SELMODE > 1).map(({ ID }) => ID)

/** Who may handle the step that an action leads to. */
export function candidates(app: Application, task: Task, action: Action, to: string): Candidate[] {
  const users = app.table('USERS')
  const creator = app.user(task.creator)
  const offer = (user: Row, SELMODE: number) => ({ ID: user.USRID, NAME: user.USRNAME, SELMODE })
  if (action === 'deliver') {
    const colleagues = users.filter(
      ({ USRID, KJDW, ROLEID }) => KJDW === creator.KJDW && ROLEID !== 'SXS' && !task.awaiters.includes(USRID),
    )
    return colleagues.map((user) => offer(user, 1))
  }
  const step = action === 'pullback' ? undefined : stepOf(app, task, to)
  if (!step) return []
  if (!step.roles) return [offer(creator, 3)]
  const able = users.filter(({ ROLEID }) => step.roles!.includes(ROLEID))
  const near = able.filter(({ KJDW }) => KJDW === creator.KJDW)
  const likely = near.length ? near : able.slice(0, 1)
  return able.map((user) => offer(user, !likely.includes(user) ? 1 : step.all ? 3 : 2))
}

export const needsOpinion = (app: Application, task: Task, action: Action) =>
  action === 'return' || action === 'reject' || (action === 'submit' && !!stepOf(app, task, task.step)?.opinion)

export function mustBeAble(app: Application, task: Task, user: Row, action: Action) {
  if (!rightsOf(app, task, user)[requiredRight[action]]) refuse('当前用户没有此操作权限！')
}

function move(app: Application, task: Task, action: Action, user: string, to: string, awaiters: string[], opinion: string, time = now()) {
  const step = stepOf(app, task, task.step)
  task.passed.push({ step: task.step, action, user, opinion, begin: task.begin, end: time })
  const others = task.awaiters.filter((id) => id !== user)
  if (action === 'submit' && step?.all && others.length) return void (task.awaiters = others)
  // A countersigner who pulls back, and whoever hands over, leave the others waiting.
  const stay = to === task.step ? others : []
  Object.assign(task, { step: to, begin: time, awaiters: [...new Set([...stay, ...awaiters])], released: [] })
  if (to !== end) return
  task.awaiters = []
  task.approved = action === 'submit'
  processOf(app, task.process).ended?.(task.instance, task.approved, opinion)
}

/** Carries an action out, and tells those who are next. */
export function act(app: Application, task: Task, user: Row, action: Action, { to = '', chosen = [] as string[], opinion = '' } = {}) {
  mustBeAble(app, task, user, action)
  if (action === 'myhande') return void Object.assign(task, { released: task.awaiters, awaiters: [user.USRID] })
  if (action === 'suspend') return void Object.assign(task, { awaiters: task.released, released: [] })
  if (needsOpinion(app, task, action) && !opinion.trim()) refuse('要求填写处理意见！')

  const target = action === 'reject' ? end : to
  if (action !== 'reject' && !targets(app, task, action).includes(to)) refuse('流程状态已改变，请重新打开！')
  const offered = candidates(app, task, action, target).map(({ ID }) => ID)
  const awaiters = action === 'pullback' ? [user.USRID] : chosen.filter((id) => offered.includes(id))
  if (target !== end && !awaiters.length) refuse('请选择待处理人！')

  const before = { ...task }
  move(app, task, action, user.USRID, target, awaiters, opinion)
  const known = task.step === before.step ? before.awaiters : [user.USRID]
  app.push(
    task.awaiters.filter((id) => !known.includes(id)),
    { type: '1010', kind: 'N', title: `待审批：${task.title}`, text: `${task.title} ${task.summary}`.trim() },
    { WFID: task.process, WFINST: task.instance },
  )
}
