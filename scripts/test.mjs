/** Everything that CI runs. Checks that need nothing of each other run side by side; the first failure ends it. */
import { spawn } from 'node:child_process'

const run = (name, command) =>
  new Promise((resolve, reject) => {
    const started = Date.now()
    const child = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
    let output = ''
    child.stdout.on('data', (text) => (output += text))
    child.stderr.on('data', (text) => (output += text))
    child.on('close', (code) => {
      console.log(`\n== ${name}: ${code ? 'failed' : 'passed'} in ${Math.round((Date.now() - started) / 1000)} s\n${output.trim()}`)
      if (code) reject(new Error(name))
      else resolve()
    })
  })

try {
  await Promise.all([
    run('format', 'npx prettier --check --log-level warn .'),
    run('lint', 'npm run --silent lint'),
    run('types', 'npm run --silent types'),
    run('build', 'npm run --silent build'),
  ])
  await run('unit and page tests', 'npm run --silent unit')
  await run('journeys', 'npm run --silent journeys')
} catch ({ message }) {
  console.log(`\nfailed: ${message}`)
  process.exit(1)
}
