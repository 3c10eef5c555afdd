/** Carries the application over HTTP: signed posts, uploads, files, the push connection, and the built client. */
import { createReadStream, existsSync, statSync } from 'node:fs'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import busboy from 'busboy'
import type { Application, UploadedFile } from './app'
import { relayNotice } from './modules/workflow'

type Handler = (request: IncomingMessage, response: ServerResponse) => void
const root = '/TAVOWebServer'
const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webmanifest': 'application/manifest+json',
  '.woff2': 'font/woff2',
}
const megabyte = 1024 * 1024

function readForm(request: IncomingMessage): Promise<{ fields: Record<string, string>; files: UploadedFile[] }> {
  return new Promise((resolve, reject) => {
    const fields: Record<string, string> = {}
    const files: UploadedFile[] = []
    const form = busboy({ headers: request.headers, defParamCharset: 'utf8', limits: { fieldSize: 8 * megabyte, fileSize: 50 * megabyte } })
    form.on('field', (name, value) => (fields[name] = value))
    form.on('file', (part, stream, { filename, mimeType }) => {
      const chunks: Buffer[] = []
      stream.on('data', (chunk) => chunks.push(chunk))
      stream.on('end', () => files.push({ part: part ?? '', name: filename ?? '', type: mimeType, bytes: Buffer.concat(chunks) }))
    })
    form.on('close', () => resolve({ fields, files }))
    form.on('error', reject)
    request.pipe(form)
  })
}

/** Answers what belongs to the application server; everything else goes to `next`. */
export function serve(app: Application, next: Handler): Handler {
  async function answer(request: IncomingMessage, response: ServerResponse) {
    const url = new URL(request.url ?? '/', 'http://server')
    // The client may come from another origin, such as a native shell.
    response.setHeader('Access-Control-Allow-Origin', '*')
    if (request.method === 'POST' && url.pathname === '/ERPService/dd.asmx/SendMsg')
      return response.end(JSON.stringify(relayNotice(app, (await readForm(request)).fields)))
    if (!url.pathname.startsWith(root)) return next(request, response)
    const path = url.pathname.slice(root.length)

    if (request.method === 'POST' && (path === '/api' || path === '/upload')) {
      const { fields, files } = await readForm(request)
      response.setHeader('Content-Type', 'application/json; charset=utf-8')
      return response.end(JSON.stringify(app.answer(fields, files)))
    }
    if (path === '/push') {
      response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' }).write(': connected\n\n')
      const stop = app.listen(url.searchParams.get('clientid') ?? '', (payload) => response.write(`data: ${payload}\n\n`))
      return request.on('close', stop)
    }
    const file = app.files.get(decodeURIComponent(path).replace(/^\/(WXFTP|SHOPFTP|TAVOFTP)\//, ''))
    if (!file) return response.writeHead(404).end()
    // Stored files are shown or downloaded, never run as pages of this address.
    response
      .writeHead(200, {
        'Content-Type': file.type || 'application/octet-stream',
        'Content-Security-Policy': "script-src 'none'",
        'X-Content-Type-Options': 'nosniff',
      })
      .end(file.bytes)
  }
  // An address or a form that can't be read is answered as such, and ends nothing else.
  return (request, response) => void answer(request, response).catch(() => response.writeHead(400).end())
}

export const serveFolder =
  (folder: string): Handler =>
  (request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://server').pathname))
    const wanted = join(folder, path)
    const file = existsSync(wanted) && statSync(wanted).isFile() ? wanted : path === '/' ? join(folder, 'index.html') : undefined
    if (!file) return void response.writeHead(404).end()
    const cache = path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache'
    response.writeHead(200, { 'Content-Type': types[extname(file)] ?? 'application/octet-stream', 'Cache-Control': cache })
    createReadStream(file).pipe(response)
  }

export function listen(handler: Handler, port: number) {
  const server = createServer(handler)
  return new Promise<{ port: number; close: () => Promise<void> }>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, () => {
      const address = server.address()
      const close = () => new Promise<void>((closed) => (server.close(() => closed()), server.closeAllConnections()))
      resolve({ port: typeof address === 'object' && address ? address.port : port, close })
    })
  })
}
