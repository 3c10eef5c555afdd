// @vitest-environment node
import { once } from 'node:events'
import { request } from 'node:http'
import { readFileSync } from 'node:fs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApplication } from './create'
import { listen, serve, serveFolder } from './http'
import { reachedAs, start } from './start'

// A lone `%` gets through `new URL` but makes `decodeURIComponent` throw. The two posts carry no
// Content-Type, so busboy throws inside `readForm`. Either way the promise of `answer` rejects,
// and `serve` turns that into a 400.
test.each([
  ['GET', '/%'],
  ['GET', '/TAVOWebServer/WXFTP/%'],
  ['POST', '/TAVOWebServer/api'],
  ['POST', '/ERPService/dd.asmx/SendMsg'],
])('%s %s that cannot be read is refused, and the server goes on', async (method, path) => {
  // Port 0 lets the system pick a free port, and `listen` resolves with the real one.
  const { port, close } = await listen(serve(createApplication(), serveFolder('public')), 0)
  // `once` rejects when the request emits an error first, so a server that drops the connection
  // fails the test.
  const [response] = await once(request({ port, method, path }).end(), 'response')
  expect(response.statusCode).toBe(400)
  await close()
})

/**
 * Must be called while a test runs, since `onTestFinished` binds the closing to that test. Each
 * call has an application of its own, so tests share no stored data.
 */
async function started() {
  const { port, close } = await listen(serve(createApplication(), serveFolder('public')), 0)
  onTestFinished(close)
  return `http://127.0.0.1:${port}`
}

test('a post that ends inside a file is refused, and the server goes on', async () => {
  const address = await started()
  // The closing `--end--` is missing, so busboy reports an error instead of finishing, and
  // `readForm` rejects.
  const body = '--end\r\nContent-Disposition: form-data; name="file"; filename="a.jpg"\r\n\r\nhalf a pict'
  const headers = { 'Content-Type': 'multipart/form-data; boundary=end' }
  expect((await fetch(`${address}/TAVOWebServer/upload`, { method: 'POST', headers, body })).status).toBe(400)
  expect((await fetch(`${address}/manifest.webmanifest`)).status).toBe(200)
})

test('a client from another origin may upload with a progress bar', async () => {
  const asked = await fetch(`${await started()}/TAVOWebServer/upload`, { method: 'OPTIONS' })
  expect([asked.ok, asked.headers.get('Access-Control-Allow-Origin')]).toEqual([true, '*'])
})

/**
 * The extra byte takes 50 megabytes just past the limit for one file.
 */
const megabytes = (count: number) => new Blob([new Uint8Array(count * 1024 * 1024 + 1)])
// A Blob is sent as a file and a string as a field, which have separate limits. Three files of 40
// MB each pass alone, but their 120 MB exceed the 100 MB allowed for one post. `%#` puts only the
// case's index in the title, not its huge content.
test.each([
  [[megabytes(50)], '文件过大，不能超过50MB！'],
  [Array(3).fill(megabytes(40)), '文件过大，一次不能超过100MB！'],
  [['x'.repeat(2 * 1024 * 1024 + 1)], '提交的内容过大！'],
])('what is over its limit is refused, not cut (%#)', async (contents, ERRINFO) => {
  const body = new FormData()
  for (const content of contents) body.append('content', content)
  const response = await fetch(`${await started()}/TAVOWebServer/upload`, { method: 'POST', body })
  // The refusal is in the body and the status stays 200, so the status would prove nothing here.
  expect(await response.json()).toMatchObject([{ RESULT: 'N' }, { ERRINFO }])
})

test('built files travel compressed where that is understood, and not again while they are the same', async () => {
  const file = `${await started()}/manifest.webmanifest`
  // Node's `fetch` accepts gzip unless told otherwise, and `text()` unpacks it, so both bodies can
  // be compared with the file on disk.
  const [packed, plain] = [await fetch(file), await fetch(file, { headers: { 'Accept-Encoding': 'identity' } })]
  expect([packed, plain].map(({ headers }) => headers.get('Content-Encoding'))).toEqual(['gzip', null])
  for (const response of [packed, plain]) expect(await response.text()).toBe(readFileSync('public/manifest.webmanifest', 'utf8'))
  expect((await fetch(file, { headers: { 'If-None-Match': packed.headers.get('ETag')! } })).status).toBe(304)
})

// The file has six bytes, so its last position is 5: an open end and 99 are both cut to 5. A start
// of 9 lies beyond that, so the whole file comes with a plain 200 and no Content-Range.
test.each([
  ['bytes=0-1', 206, 'bytes 0-1/6', 'ab'],
  ['bytes=4-', 206, 'bytes 4-5/6', 'ef'],
  ['bytes=2-99', 206, 'bytes 2-5/6', 'cdef'],
  ['bytes=9-', 200, null, 'abcdef'],
])('a player that asks for %s of a video gets %i', async (Range, ...expected) => {
  const app = createApplication()
  // The key has no `WXFTP/`, because `serve` strips that folder before it looks the file up.
  app.files.set('GCBX/1.mp4', { type: 'video/mp4', bytes: Buffer.from('abcdef') })
  const { port, close } = await listen(serve(app, serveFolder('public')), 0)
  onTestFinished(close)
  const response = await fetch(`http://127.0.0.1:${port}/TAVOWebServer/WXFTP/GCBX/1.mp4`, { headers: { Range } })
  expect([response.status, response.headers.get('Content-Range'), await response.text()]).toEqual(expected)
})

test('a port in use ends the start with one line that says what to do', async () => {
  // This first server keeps its port until the test finishes, which makes the second start
  // collide.
  const { port } = new URL(await started())
  vi.stubEnv('PORT', port)
  onTestFinished(() => void vi.unstubAllEnvs())
  const [exit, said] = [vi.spyOn(process, 'exit').mockReturnValue(undefined as never), vi.spyOn(console, 'error').mockReturnValue()]
  await start(() => {})
  // The dot matches no line break, so the advice about `PORT=` has to be in the message's first
  // line.
  expect([said.mock.calls, exit.mock.calls]).toEqual([[[expect.stringMatching(`^Port ${port} is in use.*PORT=`)]], [[1]]])
})

// An IPv6 address needs brackets before a port can follow it in a URL.
test.each([
  [undefined, 'localhost'],
  ['0.0.0.0', 'localhost'],
  ['192.0.2.7', '192.0.2.7'],
  ['fd00::7', '[fd00::7]'],
])('on the host %s the client is opened at %s', (host, name) => expect(reachedAs(host)[0]).toBe(name))

test('a stored page acts for nobody, and nobody frames the client; the guide to a real server names the same policies', async () => {
  const app = createApplication()
  app.files.set('FJ1/a.html', { type: 'text/html', bytes: Buffer.from('<form action="https://other">') })
  const { port, close } = await listen(serve(app, serveFolder('.')), 0)
  onTestFinished(close)
  const policyOf = async (path: string) => (await fetch(`http://127.0.0.1:${port}${path}`)).headers.get('Content-Security-Policy')
  const [stored, client] = [await policyOf('/TAVOWebServer/WXFTP/FJ1/a.html'), await policyOf('/')]
  expect(stored).toBe("script-src 'none'; form-action 'none'")
  expect(client).toMatch(/script-src 'self' 'wasm-unsafe-eval';.*frame-ancestors 'none'/)
  const guide = readFileSync('docs/real-server.md', 'utf8')
  // The line break after the policy makes the guide's header end there too, so a directive added
  // on one side alone fails.
  for (const policy of [stored, client]) expect(guide).toContain(`Content-Security-Policy: ${policy}\n`)
})
