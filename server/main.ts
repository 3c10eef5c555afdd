/** Serves the built client and the demo server on one port. */
import { createApplication } from './create'
import { serve, serveFolder } from './http'
import { start } from './start'

await start(serve(createApplication(), serveFolder('dist')))
