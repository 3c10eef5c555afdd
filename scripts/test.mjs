/** Everything that CI runs. */
import { mustPass, run } from './run.mjs'

await mustPass(run('browser', 'npx tsx scripts/browser.ts'))
await mustPass(
  run('format', 'npx prettier --check --log-level warn .'),
  run('lint', 'npm run --silent lint'),
  run('types', 'npm run --silent types'),
  run('build and its sizes', 'npx tsx scripts/sizes.ts'),
)
// The table of all pages is by far the longest file, so it doesn't wait its turn.
await mustPass(
  run('every page', 'npm run --silent unit -- src/pages.test.ts --reporter dot'),
  run('unit and page tests', 'npm run --silent unit -- --exclude src/pages.test.ts --reporter dot'),
)
await mustPass(run('journeys', 'npm run --silent journeys'))
