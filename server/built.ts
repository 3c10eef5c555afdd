/** Serves the files of the built client: compressed, and kept by the browser for as long as they can't change. */
import { readFileSync, statSync } from 'node:fs'
import type { RequestListener } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { gzipSync } from 'node:zlib'

const compressible: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
}
const types: Record<string, string> = {
  ...compressible,
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.mp3': 'audio/mpeg',
  '.woff2': 'font/woff2',
}

/** Assets carry their version in their name; pictures seldom change; the document itself is always asked about. */
function caching(path: string) {
  if (path.startsWith('/assets/')) return 'public, max-age=31536000, immutable'
  return path.startsWith('/img/') ? 'public, max-age=86400' : 'no-cache'
}

/** Only the client's own scripts run, and no other page frames it. Users may type any server, so addresses of requests and pictures stay open. */
const policy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  'connect-src *',
  'img-src * data: blob:',
  'media-src * blob:',
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
  "frame-ancestors 'none'",
].join('; ')

export function serveFolder(folder: string): RequestListener {
  const compressed = new Map<string, { version: string; bytes: Buffer }>()
  function compress(file: string, version: string) {
    if (compressed.get(file)?.version !== version) compressed.set(file, { version, bytes: gzipSync(readFileSync(file), { level: 9 }) })
    return compressed.get(file)!.bytes
  }

  return (request, response) => {
    const path = decodeURIComponent(new URL(request.url ?? '/', 'http://server').pathname)
    const file = join(folder, path === '/' ? 'index.html' : normalize(path))
    const found = statSync(file, { throwIfNoEntry: false })
    if (!found?.isFile()) return void response.writeHead(404).end()

    const version = `W/"${found.size}-${found.mtimeMs}"`
    const headers = {
      'Cache-Control': caching(path),
      ETag: version,
      Vary: 'Accept-Encoding',
      'Content-Security-Policy': policy,
      'X-Content-Type-Options': 'nosniff',
    }
    if (request.headers['if-none-match'] === version) return void response.writeHead(304, headers).end()
    const gzip = extname(file) in compressible && /\bgzip\b/.test(String(request.headers['accept-encoding']))
    const bytes = gzip ? compress(file, version) : readFileSync(file)
    response
      .writeHead(200, {
        ...headers,
        'Content-Type': types[extname(file)] ?? 'application/octet-stream',
        'Content-Length': bytes.length,
        ...(gzip && { 'Content-Encoding': 'gzip' }),
      })
      .end(bytes)
  }
}
