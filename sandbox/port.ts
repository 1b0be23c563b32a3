import { createServer } from 'node:net'
import { parseArgs } from 'node:util'

const isFree = (port: number) =>
  new Promise<boolean>(resolve => {
    const probe = createServer()
    probe.once('error', () => resolve(false)).listen(port, () => probe.close(() => resolve(true)))
  })

/** The port that `--port` names, or else the first free one from `usual` on. */
export async function choosePort(usual: number) {
  const { port } = parseArgs({ options: { port: { type: 'string' } } }).values
  for (let candidate = Number(port ?? usual); ; candidate++) {
    if (await isFree(candidate)) return candidate
    if (port) throw `Port ${port} is in use: name another one.`
  }
}
