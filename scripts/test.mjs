/** Everything that CI runs. */
import { mustPass, run } from './run.mjs'

await mustPass(
  run('format', 'npx prettier --check --log-level warn .'),
  run('lint', 'npm run --silent lint'),
  run('types', 'npm run --silent types'),
  run('build', 'npm run --silent build'),
)
await mustPass(run('unit and page tests', 'npm run --silent unit'))
await mustPass(run('journeys', 'npm run --silent journeys'))
