/**
 * Checks one module while it is worked on: formats its files, lints them, checks their types, runs their tests, opens
 * their pages and follows all paths.
 * npm run check -- src/html/SO/SO_SO src/logic/SO server/modules/orders
 */
import { mkdirSync, statSync, writeFileSync } from 'node:fs'
import { normalize, resolve } from 'node:path'
import { mustPass, run } from './run.mjs'

const paths = process.argv.slice(2).map(normalize)
if (!paths.length) throw new Error('Name the folders or files to check.')
const quoted = paths.map((path) => JSON.stringify(path)).join(' ')
const include = paths.filter((path) => statSync(path).isDirectory() || /\.(ts|vue)$/.test(path)).map((path) => resolve(path))
const pages = paths.filter((path) => /^src\/(html|static|[^/]+\.vue)/.test(path)).map((path) => path.replace(/^src\/|\.(vue|ts)$/g, ''))

mkdirSync('.cache', { recursive: true })
writeFileSync(
  '.cache/tsconfig.json',
  JSON.stringify({ extends: '../tsconfig.json', compilerOptions: { tsBuildInfoFile: 'some-types' }, include }),
)

const tests = `npx vitest run --project pages --passWithNoTests --maxWorkers 2 --reporter dot ${quoted} src/reach.test.ts ${pages.length ? 'src/pages.test.ts' : ''}`
await mustPass(run('format', `npx prettier --write --ignore-unknown --log-level warn ${quoted}`))
await mustPass(
  run(
    'lint',
    `npx eslint --max-warnings 0 --no-warn-ignored --no-error-on-unmatched-pattern --cache --cache-location .cache/lint ${quoted}`,
  ),
  run('types', 'npx vue-tsc --noEmit --project .cache/tsconfig.json'),
  run('tests', tests, { PAGES: pages.join(',') || 'none' }),
)
