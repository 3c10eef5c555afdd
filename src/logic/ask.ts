/** The promise form of requests that pages use. It always settles, and the user has been told when there is no answer. */
import { toast } from '@/platform/dialogs'
import { request, upload, waitingBox, type Reply, type UploadFile, type UploadOptions } from './request'
import { textOf, type Row } from './values'

export interface AskOptions {
  /** The waiting box; on unless false. */
  box?: boolean
  text?: string
  /** milliseconds */
  timeout?: number
  /** Put before the text of a refusal. */
  prefix?: string
  /** Handles a refusal in place of the toast. */
  refused?: (reply: Reply) => void
}

export const isYes = (reply: Reply | undefined): reply is Reply => reply?.[0]?.RESULT === 'Y'
/** The refusal that ends a list, and what the user reads in its place. */
export const endOfData = '没有更多数据！'
export const endNotice = '没有更多数据了！'
/** The refusal that says that there is no such record. */
export const noData = '未查询到数据！'
/** A refusal's text, wherever the server has put it. */
export const refusal = (reply: Reply, none = '服务器未能处理该请求！') =>
  textOf(reply[1]?.ERRINFO, textOf(reply[0]?.ERRINFO, textOf(reply[0]?.MSG, none)))

/** Whether a refusal only says that there is nothing, as one without a reason does. That is an answer too. */
export const saysNothing = (reply: Reply) => [endOfData, noData].includes(refusal(reply, noData))

/** A refusal's text as lists and reports word it: the end of the data has a notice of its own. */
export const refusalNotice = (reply: Reply) => (refusal(reply) === endOfData ? endNotice : refusal(reply))

function accept(reply: Reply, { prefix = '', refused }: AskOptions) {
  if (isYes(reply)) return reply
  if (refused) refused(reply)
  else toast(prefix + refusal(reply))
  return undefined
}

/** The whole successful reply, status row included; undefined after a refusal or a failure. */
export async function askReply(operation: string, params: Row | Row[] = {}, options: AskOptions = {}) {
  const done = waitingBox(options.box, options.text)
  try {
    const { reply } = await request(operation, Array.isArray(params) ? params : [params], options.timeout)
    return reply && accept(reply, options)
  } finally {
    done()
  }
}

/** The rows of a successful reply, from its element 1 on; undefined after a refusal or a failure. */
export const ask = async (operation: string, params?: Row | Row[], options?: AskOptions) =>
  (await askReply(operation, params, options))?.slice(1)

/** For a question whose failure would cost the user a choice that has taken long: it is put once more. */
export const insist = async (operation: string, params: Row) =>
  (await ask(operation, params, { refused() {} })) ?? (await ask(operation, params))

/** For questions to which "N" is an answer too: the reply whatever its result, in silence; undefined after a failure. */
export async function askEither(operation: string, params?: Row, options?: AskOptions) {
  async function once() {
    let no: Reply | undefined
    return (await askReply(operation, params, { ...options, refused: (reply) => (no = reply) })) ?? no
  }
  const reply = await once()
  // A server that was busy for a moment has not said "no": what it says twice counts.
  return !reply || isYes(reply) || saysNothing(reply) ? reply : once()
}

/** Uploads files with their operation and gives the whole reply; `failed` is put before the status of a failure. */
export async function sendReply(
  operation: string,
  params: Row,
  files: UploadFile[],
  { failed = '上传失败', ...options }: AskOptions & UploadOptions & { failed?: string } = {},
) {
  const done = waitingBox(options.box, options.text ?? '正在上传中...')
  try {
    const { reply, failure } = await upload(operation, [params], files, options)
    // A lost line has no status.
    if (failure) toast(failure.status ? `${failed}[${failure.status}]` : failed)
    return reply && accept(reply, options)
  } finally {
    done()
  }
}
/** As `sendReply`, giving the rows from element 1 on. */
export const send = async (...args: Parameters<typeof sendReply>) => (await sendReply(...args))?.slice(1)

/** How members travel: plainly, or as the JSON text of a one-element list: `CON` of a question, `BDO` of a change. Dashboards want `CON` as the list itself. */
export type Shape = 'plain' | 'con' | 'conList' | 'bdo'
export function pack(members: Row, shape: Shape = 'plain'): Row {
  if (shape === 'plain') return members
  if (shape === 'conList') return { CON: [members] }
  const text = JSON.stringify([members])
  return shape === 'con' ? { CON: text } : { TYPE: 'EDIT', BDO: text }
}
export const con = (members: Row) => pack(members, 'con')
