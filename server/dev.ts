/** The client from its sources, renewed while one edits, with the demo server on the same port. */
import { createServer } from 'vite'
import { createApplication } from './create'
import { serve } from './http'
import { start } from './start'

const vite = await createServer({ server: { middlewareMode: true, hmr: process.env.HOST ? true : { host: 'localhost' } } })
await start(serve(createApplication(), (request, response) => vite.middlewares(request, response)))
