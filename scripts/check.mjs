/**
 * Checks what is being worked on: formats and lints the named files and folders, checks their types, and runs the tests
 * and opens the pages of all that uses them.
 * npm run check -- src/html/SO/SO_SO src/logic/SO server/modules/orders
 */
import { mkdirSync, statSync, writeFileSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import { dirname } from 'node:path/posix'
import { mustPass, run } from './run.mjs'
import { usersOf } from './users.mjs'

const paths = process.argv.slice(2).map((path) => relative('', path).replaceAll('\\', '/'))
if (!paths.length) throw new Error('Name the folders or files to check.')
const isFolder = (path) => statSync(path).isDirectory()
const quoted = paths.map((path) => JSON.stringify(path)).join(' ')

const parts = paths.map((path) => ({ path, ...usersOf(path) }))
/** What so many pages use is left to `npm test`; here only the tests beside it run, and the pages of one module stand for all. */
const isCommon = ({ pages }) => pages.length > 250
const sample = 'html/SO/SO_SO/'
const common = parts.filter(isCommon)
const others = parts.filter((part) => !isCommon(part))
const pages = [...others.flatMap((part) => part.pages), ...(common.length ? [sample] : [])]
const tests = [
  ...common.map(({ path }) => (isFolder(path) ? path : dirname(path))),
  ...others.flatMap((part) => part.tests),
  'src/columns.test.ts',
  'src/reach.test.ts',
  ...(pages.length ? ['pages', 'edits', 'saves', 'records', 'companies'].map((name) => `src/${name}.test.ts`) : []),
]
const include = common.length
  ? ['src', 'server']
  : [...paths.filter((path) => isFolder(path) || /\.(ts|vue)$/.test(path)), ...others.flatMap(({ files }) => files)]

mkdirSync('.cache', { recursive: true })
writeFileSync(
  '.cache/tsconfig.json',
  JSON.stringify({
    extends: '../tsconfig.json',
    compilerOptions: { tsBuildInfoFile: 'some-types' },
    include: include.map((path) => resolve(path)),
  }),
)

await mustPass(run('format', `npx prettier --write --ignore-unknown --log-level warn ${quoted}`))
await mustPass(
  run(
    'lint',
    `npx eslint --max-warnings 0 --no-warn-ignored --no-error-on-unmatched-pattern --cache --cache-location .cache/lint ${quoted}`,
  ),
  run('types', 'npx vue-tsc --noEmit --project .cache/tsconfig.json'),
  run('tests', `npx vitest run --project pages --maxWorkers 2 --reporter dot ${[...new Set(tests)].join(' ')}`, {
    PAGES: pages.join(',') || 'none',
  }),
)
for (const { path, pages } of common)
  console.log(`${path} has a part in ${pages.length} pages. Only those of ${sample} were opened: run \`npm test\` too.`)
