import { once } from 'node:events'
import { request } from 'node:http'
import { expect, test } from 'vitest'
import { createApplication } from './create'
import { listen, serve, serveFolder } from './http'

test.each([
  ['GET', '/%'],
  ['GET', '/TAVOWebServer/WXFTP/%'],
  ['POST', '/TAVOWebServer/api'],
  ['POST', '/ERPService/dd.asmx/SendMsg'],
])('%s %s that cannot be read is refused, and the server goes on', async (method, path) => {
  const { port, close } = await listen(serve(createApplication(), serveFolder('public')), 0)
  const [response] = await once(request({ port, method, path }).end(), 'response')
  expect(response.statusCode).toBe(400)
  await close()
})
