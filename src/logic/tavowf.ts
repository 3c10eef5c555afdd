/** The client's side of the server's workflow engine. */
import { toast } from '@/platform/dialogs'
import { callingWindow, stack } from '@/platform/windows'
import { ask, con, isYes, refusal } from './ask'
import { getCurUser, getServerRootURL } from './records'
import { exchange } from './request'
import { parameters } from './tavopub'
import { textOf, type Row } from './values'

type Texts<Names extends string[]> = { [Index in keyof Names]: unknown }

/** An operation whose members are all sent as texts. Gives the reply's row, or undefined after a refusal, which the user has seen. */
const operation =
  <Names extends string[]>(name: string, members: [...Names], { box = false, prefix = '获取数据失败:' } = {}) =>
  async (...values: Texts<Names>): Promise<Row | undefined> => {
    const sent = Object.fromEntries(members.map((member, index) => [member, String(values[index] ?? '')]))
    const rows = await ask(name, sent, { box, prefix })
    return rows && (rows[0] ?? {})
  }

/** The step that stands for the end of a process. */
export const lastStep = 'ZZZZ'

const instance: ['WFID', 'WFINST'] = ['WFID', 'WFINST']
const paging: ['PAGEINDEX', 'PAGESIZE', 'WFID'] = ['PAGEINDEX', 'PAGESIZE', 'WFID']

/** The view of a task, for documents without a page of their own. */
export const taskView = 'html/wf/wfview'

export const tavowf = {
  /** Shows the workflow bar on a page, or renews it. `fjbz` "Y" offers attachments; `param` goes to the submit page. */
  InitWorkFlow(WFID: unknown, WFINST: unknown, fjbz = 'N', param: Row = {}, host = callingWindow()) {
    if (!host) return
    // Each notice of a document opens its page once more; what is done on one of them counts for all.
    const isOfSame = ({ path, subject }: typeof host) => path === host.path && subject === host.subject
    if (!host.workflow.value) host.on('pagereload', () => new Set([host, ...stack.filter(isOfSame)]).forEach((window) => window.reload()))
    host.subject = `${WFID} ${WFINST}`
    host.workflow.value = { workflow: textOf(WFID), instance: textOf(WFINST), attachments: fjbz === 'Y', param }
  },
  /** Makes the task's view load anew when it opened the page. */
  RefreshWFView(host = callingWindow()) {
    if (host?.opener?.path === taskView) host.opener.fire('pagereload')
  },

  GetWDSWList: operation('WF_GETWDSWLIST', [...paging, 'SWZT']),
  GetWDSWView: operation('WF_GETWDSWVIEW', instance),
  GetWFSWList: operation('WF_GETWFSWLIST', [...paging, 'SWLX', 'SWZT', 'WFMC', 'GYXX', 'KSSJS', 'KSSJE'], { box: true }),
  GetDBSWList: operation('WF_GETDBSWLIST', paging),
  GetDBSWView: operation('WF_GETDBSWVIEW', instance),
  /** What the user may do with a document's workflow instance. */
  GetWFMenuRight: operation('WF_GETWFMENURIGHT', instance, { prefix: '获取权限失败:' }),
  GetWFTraceList: operation('WF_GETWFTRACELIST', instance),
  /** What an action's page needs to know; "myhande" and "suspend" are carried out at once. */
  WFHandlerInit: (WFLX: string, WFID: string, WFINST: string, prefix = '') =>
    operation('WF_WFHANDLERINIT', ['WFLX', ...instance], { prefix })(WFLX, WFID, WFINST),
  WFNextWPChange: operation('WF_WFNEXTWPCHANGE', ['WFLX', ...instance, 'NEXTWPID'], { box: true }),
  QRWFHandler: operation('WF_QRWFHANDLER', ['WFLX', ...instance, 'NEXTWPID', 'WFAWAITERLIST', 'OPTION'], {
    box: true,
    prefix: '处理失败:',
  }),
}

/** The to-do lists' tabs go by their numbers. */
export const taskTabs: [number: string, caption: string][] = [
  ['1', '待我处理'],
  ['2', '我已处理'],
  ['3', '我发起的'],
]
/** What a user has to do with a task, in the order of the tabs. */
export const taskStates = ['W', 'H', 'M']

export interface ApprovalNotice {
  /** Ids of the chosen handlers, joined by ",". */
  handlers: string
  /** What has been done: "提交", "退回" or "转交". */
  action: string
  /** The name of the process. */
  process: string
  /** Opens the document in the messenger. */
  link: string
}

/** The messenger's address of a document's page. */
export const noticeLink = ({ PATH, FILENAME, NAME, WFID, WFINST }: Row) =>
  FILENAME === 'wfview'
    ? `eapp://pages/wfview/wfview?WFID=${WFID}&WFINST=${WFINST}&NAME=${NAME}&GZTZ=1&PATH=wfview`
    : `eapp://pages/${PATH}/${FILENAME}/${FILENAME}?WFID=${WFID}&WFINST=${WFINST}&NAME=${NAME}&GZTZ=1&PATH=${PATH}`

const notice = (agent: string, recipients: string, { action, process, link }: ApprovalNotice, now = new Date()) => ({
  agent_id: agent,
  userid_list: recipients,
  msg: {
    msgtype: 'oa',
    oa: {
      message_url: link,
      head: { bgcolor: 'FFFF9D1F', text: `流程${action}` },
      body: {
        title: process,
        form: [
          { key: '', value: `流程${action}` },
          { key: '上步处理人：', value: getCurUser().username },
          { key: '处理时间：', value: `${now.getMonth() + 1}月${now.getDate()}号${now.getHours()}时${now.getMinutes()}分` },
        ],
      },
    },
  },
})

/** Tells the next handlers in the company's messenger, where the company has one. A failure changes nothing of the action. */
export async function sendApprovalNotice(about: ApprovalNotice) {
  if ((await parameters('OQ00000566'))?.OQ00000566 !== 'Y') return
  const settings = await parameters('OQ00000567;OQ00000568;OQ00000569')
  const users = settings && (await ask('WF_GETDDUSERID', con({ USERID: about.handlers })))
  if (!users) return

  const chooseIDs = users.flatMap(({ DDUSERID }) => textOf(DDUSERID) || []).join(',')
  const { OQ00000567: appkey, OQ00000568: appsecret, OQ00000569: agent } = settings
  const xdata = JSON.stringify(notice(textOf(agent), chooseIDs, about))
  const body = new URLSearchParams({ xdata, chooseIDs, appkey: textOf(appkey), appsecret: textOf(appsecret) })
  const { reply, failure } = await exchange(`${getServerRootURL()}ERPService/dd.asmx/SendMsg`, body, 5000)
  if (failure) toast(`消息推送失败：错误类型${failure.kind}`)
  else if (isYes(reply)) toast('钉钉通知成功')
  else if (reply) toast(`钉钉通知异常：${refusal(reply)}`, 5000)
}
