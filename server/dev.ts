/** The client from its sources, renewed while one edits, with the demo server on the same port. */
import { createServer } from 'vite'
import { createApplication } from './create'
import { listen, serve } from './http'

const port = Number(process.env.PORT ?? 7500)
const host = process.env.HOST
const vite = await createServer({ server: { middlewareMode: true, hmr: host ? true : { host: 'localhost' } } })
await listen(
  serve(createApplication(), (request, response) => vite.middlewares(request, response)),
  port,
  host,
)
console.log(`http://localhost:${port}`)
