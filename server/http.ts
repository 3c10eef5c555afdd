/** Carries the application over HTTP: signed posts, uploads, files and the push connection. */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import busboy from 'busboy'
import type { Application, UploadedFile } from './app'
import { relayNotice } from './modules/workflow'

export { serveFolder } from './built'

type Handler = (request: IncomingMessage, response: ServerResponse) => void
const root = '/TAVOWebServer'
const megabyte = 1024 * 1024
const limits = { fieldSize: 2 * megabyte, fileSize: 50 * megabyte }
/** Clients send their files before they say who they are, so this much anyone can make the server hold. */
const postSize = 2 * limits.fileSize
const tooMuch = `文件过大，一次不能超过${postSize / megabyte}MB！`

interface Form {
  fields: Record<string, string>
  files: UploadedFile[]
  /** Says what was over its limit, and therefore has come only in part. */
  cut?: string
}

function readForm(request: IncomingMessage): Promise<Form> {
  return new Promise((resolve, reject) => {
    const form: Form = { fields: {}, files: [] }
    const reader = busboy({ headers: request.headers, defParamCharset: 'utf8', limits })
    reader.on('field', (name, value, { valueTruncated }) => {
      form.fields[name] = value
      if (valueTruncated) form.cut = '提交的内容过大！'
    })
    reader.on('file', (part, stream, { filename, mimeType }) => {
      const chunks: Buffer[] = []
      stream.on('data', (chunk) => chunks.push(chunk))
      stream.on('limit', () => (form.cut = `文件过大，不能超过${limits.fileSize / megabyte}MB！`))
      stream.on('end', () => form.files.push({ part: part ?? '', name: filename ?? '', type: mimeType, bytes: Buffer.concat(chunks) }))
      stream.on('error', reject)
    })
    reader.on('close', () => resolve(form))
    reader.on('error', reject)
    let received = 0
    request.on('data', (chunk) => {
      received += chunk.length
      if (received <= postSize || form.cut === tooMuch) return
      Object.assign(form, { files: [], cut: tooMuch })
      request
        .unpipe(reader)
        .on('end', () => resolve(form))
        .resume()
    })
    request.on('error', reject).pipe(reader)
  })
}

/** Players ask for a video piece by piece, and can't wind in one that only comes whole. A range of another form gets the whole file. */
function askedPart(range: string | undefined, whole: Buffer) {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  const [first, last] = [Number(from), Math.min(to ? Number(to) : Infinity, whole.length - 1)]
  return first <= last ? { range: `bytes ${first}-${last}/${whole.length}`, bytes: whole.subarray(first, last + 1) } : undefined
}

/** Answers what belongs to the application server; everything else goes to `next`. */
export function serve(app: Application, next: Handler): Handler {
  async function answer(request: IncomingMessage, response: ServerResponse) {
    const url = new URL(request.url ?? '/', 'http://server')
    // The client may come from another origin, such as a native shell.
    response.setHeader('Access-Control-Allow-Origin', '*')
    // Browsers ask for leave before an upload that shows its progress.
    if (request.method === 'OPTIONS') return response.writeHead(204).end()
    if (request.method === 'POST' && url.pathname === '/ERPService/dd.asmx/SendMsg')
      return response.end(JSON.stringify(relayNotice(app, (await readForm(request)).fields)))
    const served = app.fetch(url)
    if (served) return response.writeHead(200, { 'Content-Type': served.type, 'X-Content-Type-Options': 'nosniff' }).end(served.bytes)
    if (!url.pathname.startsWith(root)) return next(request, response)
    const path = url.pathname.slice(root.length)

    if (request.method === 'POST' && (path === '/api' || path === '/upload')) {
      const { fields, files, cut } = await readForm(request)
      response.setHeader('Content-Type', 'application/json; charset=utf-8')
      return response.end(JSON.stringify(cut ? [{ RESULT: 'N' }, { ERRINFO: cut, ERRCODE: '' }] : app.answer(fields, files)))
    }
    if (path === '/push') {
      response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' }).write(': connected\n\n')
      const stop = app.listen(url.searchParams.get('clientid') ?? '', (payload) => response.write(`data: ${payload}\n\n`))
      return request.on('close', stop)
    }
    const file = app.files.get(decodeURIComponent(path).replace(/^\/(WXFTP|SHOPFTP|TAVOFTP)\//, ''))
    if (!file) return response.writeHead(404).end()
    const part = askedPart(request.headers.range, file.bytes)
    // Stored files are shown or downloaded, never run as pages of this address, nor taken for its login.
    response
      .writeHead(part ? 206 : 200, {
        ...(part && { 'Content-Range': part.range }),
        'Accept-Ranges': 'bytes',
        'Content-Type': file.type || 'application/octet-stream',
        'Content-Security-Policy': "script-src 'none'; form-action 'none'",
        'X-Content-Type-Options': 'nosniff',
      })
      .end((part ?? file).bytes)
  }
  // An address or a form that can't be read is answered as such, and ends nothing else.
  return (request, response) =>
    void answer(request, response).catch(() => (response.headersSent ? response.destroy() : response.writeHead(400).end()))
}

/** The demo's password is no secret, so other machines reach the server only when a host is named. */
export function listen(handler: Handler, port: number, host?: string) {
  const server = createServer(handler)
  return new Promise<{ port: number; close: () => Promise<void> }>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host || '127.0.0.1', () => {
      const address = server.address()
      const close = () => new Promise<void>((closed) => (server.close(() => closed()), server.closeAllConnections()))
      resolve({ port: typeof address === 'object' && address ? address.port : port, close })
    })
  })
}
