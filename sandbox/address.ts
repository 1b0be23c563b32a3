import { once } from 'node:events'
import { connect, createServer } from 'node:net'
import { networkInterfaces } from 'node:os'
import { parseArgs } from 'node:util'

/** Everybody knows the sandbox's sign-in code, so other machines reach it only after `--lan`. */
export const LOCAL_HOST = '127.0.0.1'

const isFree = (port: number, host: string) =>
  new Promise<boolean>((resolve, reject) => {
    const probe = createServer()
    probe.once('error', (error: NodeJS.ErrnoException) =>
      // The second is how Windows refuses the ranges of ports that it keeps for itself.
      error.code === 'EADDRINUSE' || error.code === 'EACCES'
        ? resolve(false)
        : reject(`Can't listen on ${host}:${port} (${error.code}).`),
    )
    probe.listen(port, host, () => probe.close(() => resolve(true)))
  })

/** Browsers ask for `localhost` by IPv6 first, where another project may answer. */
async function isAnswered(port: number) {
  const probe = connect(port, '::1')
  const answer = once(probe, 'connect', { signal: AbortSignal.timeout(1000) })
  const isTaken = await answer.then(() => true).catch(() => false)
  probe.destroy()
  return isTaken
}

const LAST_PORT = 65_535
const isPort = (text: string) => /^[1-9]\d*$/.test(text) && Number(text) <= LAST_PORT

/** What stands behind `npm start --`. */
export function readFlags() {
  const options = { port: { type: 'string' }, lan: { type: 'boolean' }, fresh: { type: 'boolean' } } as const
  try {
    return parseArgs({ options }).values
  } catch {
    throw 'The flags are --port NUMBER, --lan and --fresh.'
  }
}

/** What `--lan` and `--port` ask for; without them this machine, and the first free port from `usualPort` on. */
export async function chooseAddress(usualPort: number) {
  const { port: wanted, lan } = readFlags()
  if (wanted !== undefined && !isPort(wanted)) throw `--port takes a number from 1 to 65535, not "${wanted}".`
  const host = lan ? '0.0.0.0' : LOCAL_HOST
  for (let port = Number(wanted ?? usualPort); port <= LAST_PORT; port++) {
    if ((await isFree(port, host)) && !(await isAnswered(port))) return { port, host }
    if (wanted) throw `Port ${wanted} can't be used: name another one.`
  }
  throw `Can't listen on ${host}, on any port from ${usualPort} on.`
}

/** Where a phone in the same network finds this machine. */
export const listLanAddresses = (port: number) =>
  Object.values(networkInterfaces())
    .flatMap(addresses => addresses ?? [])
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => `http://${address}:${port}`)
