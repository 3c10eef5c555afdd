/** Every folder in `modules` is a module of the server: adding the folder adds it. */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { Application } from './app'

interface Module {
  /** Brings the module's tables, parameters, menu entries and operations. */
  default: (app: Application) => void
  /** The modules whose rows it reads while it seeds its own; they come first. */
  needs?: string[]
}

const folder = join(import.meta.dirname, 'modules')
const modules = new Map<string, Module>(
  await Promise.all(
    readdirSync(folder, { withFileTypes: true })
      .filter((entry) => entry.isDirectory())
      .map(({ name }) => name)
      .sort()
      .map(async (name) => [name, await import(/* @vite-ignore */ join(folder, name, 'index.ts'))] as const),
  ),
)

const ordered = new Set<Module>()
function place(name: string, neededBy: string[] = []) {
  const module = modules.get(name)
  if (!module || neededBy.includes(name)) throw new Error(`server module unknown or in a circle: ${[...neededBy, name].join(' needs ')}`)
  if (ordered.has(module)) return
  for (const needed of module.needs ?? []) place(needed, [...neededBy, name])
  ordered.add(module)
}
for (const name of modules.keys()) place(name)

/** A server with the whole demo world; each has its own. */
export function createApplication({ password = process.env.DEMO_PASSWORD || 'demo' } = {}) {
  const app = new Application(password)
  for (const module of ordered) module.default(app)
  return app
}
