/** Starts a server on the port and host of the settings, and says where to open the client, or in one line why it can't start. */
import type { RequestListener } from 'node:http'
import { isIPv6 } from 'node:net'
import { networkInterfaces } from 'node:os'
import { listen } from './http'

/** The names under which this machine is reached when it listens on a host: with "0.0.0.0" each of its own. */
export function reachedAs(host = '127.0.0.1') {
  if (host === '127.0.0.1') return ['localhost']
  if (!['0.0.0.0', '::'].includes(host)) return [isIPv6(host) ? `[${host}]` : host]
  const others = Object.values(networkInterfaces()).flatMap((addresses = []) => addresses.filter(({ internal }) => !internal))
  return ['localhost', ...others.filter(({ family }) => family === 'IPv4').map(({ address }) => address)]
}

export async function start(handler: RequestListener) {
  // Container tools hand on a setting that nobody has filled in as an empty text.
  const PORT = process.env.PORT || '7500'
  const { HOST } = process.env
  try {
    const { port } = await listen(handler, Number(PORT), HOST)
    for (const name of reachedAs(HOST || undefined)) console.log(`http://${name}:${port}`)
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException
    const inUse = `Port ${PORT} is in use. End the program that has it, or set another port, such as PORT=${Number(PORT) + 1}.`
    console.error(code === 'EADDRINUSE' ? inUse : message)
    process.exit(1)
  }
}
