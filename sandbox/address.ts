import { createServer } from 'node:net'
import { parseArgs } from 'node:util'

/** Everybody knows the sandbox's sign-in code, so other machines reach it only after `--host 0.0.0.0`. */
export const LOCAL_HOST = '127.0.0.1'

const isFree = (port: number, host: string) =>
  new Promise<boolean>((resolve, reject) => {
    const probe = createServer()
    probe.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE'
        ? resolve(false)
        : reject(`Can't listen on ${host}:${port} (${error.code}).`),
    )
    probe.listen(port, host, () => probe.close(() => resolve(true)))
  })

/** What `--host` and `--port` name; without them this machine, and the first free port from `usualPort` on. */
export async function chooseAddress(usualPort: number) {
  const options = { port: { type: 'string' }, host: { type: 'string' } } as const
  const { port: wanted, host = LOCAL_HOST } = parseArgs({ options }).values
  for (let port = Number(wanted ?? usualPort); ; port++) {
    if (await isFree(port, host)) return { port, host }
    if (wanted) throw `Port ${wanted} is in use: name another one.`
  }
}
