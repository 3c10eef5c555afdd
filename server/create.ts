import { Application } from './app'
import { modules } from './modules'

/** A server with the whole demo world; each has its own. */
export function createApplication({ password = process.env.DEMO_PASSWORD ?? 'demo' } = {}) {
  const app = new Application(password)
  modules.forEach((define) => define(app))
  return app
}
