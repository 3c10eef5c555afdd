import { spawn } from 'node:child_process'

/** Runs one check and prints its output in one piece, so that checks can run side by side. Tells whether it passed. */
export const run = (name, command, settings = {}) =>
  new Promise((resolve) => {
    const started = Date.now()
    const child = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'], env: { ...process.env, NO_COLOR: '1', ...settings } })
    let output = ''
    child.stdout.on('data', (text) => (output += text))
    child.stderr.on('data', (text) => (output += text))
    child.on('close', (code) => {
      const passed = code === 0
      console.log(`== ${name}: ${passed ? 'passed' : 'failed'} in ${Math.round((Date.now() - started) / 1000)} s\n${output.trim()}\n`)
      resolve(passed)
    })
  })

/** Waits for checks that run side by side, and ends the program when one of them has failed. */
export async function mustPass(...checks) {
  if ((await Promise.all(checks)).includes(false)) process.exit(1)
}
