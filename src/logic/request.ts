/** Signed requests and uploads: everything that goes to the application server passes here. */
import { md5 } from 'js-md5'
import { HttpFailure, network } from '@/platform/http'
import { readFile } from '@/platform/files'
import { toast, wait } from '@/platform/dialogs'
import { callingWindow } from '@/platform/windows'
import { guardWrite, isWrite } from './lostWrites'
import { getCurApp, getCurUser } from './records'
import { openLogin } from './session'
import { readJson, textOf, type Row } from './values'
import { noteWrite } from './writes'

/** Element 0 is the status row; rows follow from element 1 on. */
export type Reply = Row[]
export interface UploadFile {
  name: string
  path: string
  [member: string]: unknown
}
export interface Failure {
  kind: string
  text: string
  status: number
}
/** What became of a request. With neither member the user has been told, and no caller needs to act. */
export type Outcome =
  { reply: Reply; failure?: undefined } | { failure: Failure; reply?: undefined } | { reply?: undefined; failure?: undefined }

export const oqapiurl = '/TAVOWebServer/api'
export const oquploadfileurl = '/TAVOWebServer/upload'
type Progress = (share: number) => void

function drop(told: string): Outcome {
  toast(told)
  return {}
}

/** The form fields of a signed request, in their order. The text that is signed is the text that is sent. */
export function envelope(operation: string, params: unknown): [string, string][] {
  const user = getCurUser()
  const text = JSON.stringify(params)
  const MACID = md5([user.mackey, user.userid, operation, text].join('&'))
  const auth = { USERID: user.userid, CLIENTID: textOf(getCurApp().clientid), TOKENID: user.usertokenid, MACID }
  return [
    ['AUTHINFO', JSON.stringify([auth])],
    ['APINAME', operation],
    ['APIPARAM', text],
  ]
}

/** Posts a form and reads its reply. */
export async function exchange(url: string, body: URLSearchParams | FormData, timeout: number, onProgress?: Progress): Promise<Outcome> {
  let response
  try {
    response = await network.send({ url, body, timeout, onProgress })
  } catch (error) {
    const { kind, message } = error instanceof HttpFailure ? error : { kind: 'error', message: String(error) }
    return { failure: { kind, text: message, status: 0 } }
  }
  const { status, text } = response
  if (status !== 200) return { failure: { kind: 'error', text: String(status), status } }
  try {
    return { reply: readJson(text) || [] }
  } catch {
    return { failure: { kind: 'parsererror', text: '服务器返回的内容无法识别', status } }
  }
}

/** An exchange with the application server; when it no longer knows the user, the login page opens. */
async function exchangeSigned(path: string, body: URLSearchParams | FormData, timeout: number, onProgress?: Progress) {
  const { usertokenid } = getCurUser()
  const outcome = await exchange(getCurApp().apiurl + path, body, timeout, onProgress)
  const { reply } = outcome
  if (reply?.[0]?.RESULT !== 'N' || !['UNLOGIN', 'MACUNVALID'].includes(reply[1]?.ERRCODE)) return outcome
  openLogin(usertokenid)
  return drop('用户认证信息过期，请重新登录！')
}

/** These views say why they refuse in `MSG`, whatever stands in `ERRINFO`. */
const toldInMSG = new Set(
  'BJ_BJ_VIEW CC_KHAL_VIEW CC_KHXXCJB_VIEW CC_LSDD_NOBALU_VIEW CC_UYGCJSSQ_VIEW CC_VFHZD_VIEW SC_XSTKZB_VIEW'.split(' '),
)
function withText(operation: string, outcome: Outcome): Outcome {
  const status = outcome.reply?.[0]
  if (!toldInMSG.has(operation) || status?.RESULT !== 'N' || !status.MSG) return outcome
  return { reply: [status, { ...outcome.reply![1], ERRINFO: status.MSG }] }
}

/** Sends what may change records. When its page has been left before the answer, the one that the user is back on loads anew. */
function write(...sending: Parameters<typeof guardWrite>) {
  const page = callingWindow()?.root
  return guardWrite(...sending).finally(() => {
    noteWrite()
    let remaining = page
    while (remaining?.closed) remaining = remaining.opener
    if (remaining !== page && remaining?.inView) remaining.fire('refresh')
  })
}

/** Posts one operation. Signs before it first waits, so that the user may be removed right after the call. */
export async function request(operation: string, params: unknown, timeout = 15000): Promise<Outcome> {
  if (!network.online()) return drop('当前网络不给力，请检查网络是否通畅！')
  if (!getCurApp().apiip) {
    openLogin()
    return {}
  }
  let body: URLSearchParams
  try {
    body = new URLSearchParams(envelope(operation, params))
  } catch (error) {
    return drop(`请求异常，请联系管理员！异常信息:${(error as Error).message}`)
  }
  const post = () => exchangeSigned(oqapiurl, body, timeout < 0 ? 15000 : timeout)
  const outcome = await (isWrite(operation) ? write(operation, post) : post())
  if (outcome.failure) {
    const { kind, text } = outcome.failure
    if (kind === 'timeout' || kind === 'abort') toast('服务器连接超时，请联系检查网络是否正常、服务器是否正确，或者联系管理员！')
    else toast(`请求失败，请联系管理员！失败信息:${kind}:${text}`)
  }
  return withText(operation, outcome)
}

export interface UploadOptions {
  /** Milliseconds; by default enough for photos in their own size, sent from a cellar. */
  timeout?: number
  uuid?: boolean
  onProgress?: Progress
}

/** Posts one operation with files. The caller tells the user of a failure. */
export async function upload(
  operation: string,
  params: unknown,
  files: UploadFile[],
  { timeout = -1, uuid = true, onProgress }: UploadOptions = {},
): Promise<Outcome> {
  const body = new FormData()
  try {
    for (const { name, path } of files) {
      const file = readFile(path)
      if (!file) throw new Error(`找不到文件 ${path}`)
      body.append(name, file, path.split('/').at(-1))
    }
    envelope(operation, params).forEach(([name, value]) => body.append(name, value))
    if (uuid) body.append('UUID', md5(`${Date.now()}${Math.random()}`))
  } catch (error) {
    return drop(`上传异常，请联系管理员！异常信息:${(error as Error).message}`)
  }
  let arrived = false
  function progress(share: number) {
    // Some browsers send a request again by themselves, and begin to count anew.
    arrived ||= share === 1
    onProgress?.(share)
  }
  const patience = timeout < 0 ? Math.max(120_000, 100_000 * files.length) : timeout
  const post = () => exchangeSigned(oquploadfileurl, body, patience, progress)
  // Without a network nothing has left the phone.
  return network.online() ? write(operation, post, () => arrived) : post()
}

/** Requests open a waiting box unless they are told not to. */
export const waitingBox = (show: unknown, text?: string) => (show === true || show === undefined ? wait(text) : () => {})
