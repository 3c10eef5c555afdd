/** Serves the built client and the demo server on one port. */
import { createApplication } from './create'
import { listen, serve, serveFolder } from './http'

const port = Number(process.env.PORT ?? 7500)
await listen(serve(createApplication(), serveFolder('dist')), port, process.env.HOST)
console.log(`http://localhost:${port}`)
