/** A real Chromium 109, as old phones have it: a new one with functions deleted still has its events and its loader. */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import process from 'node:process'
import { brotliDecompressSync } from 'node:zlib'
import { run } from './setup.mjs'

// No dependency of the project: its 58 MB would come with every installation.
const VERSION = '109.0.6'
const SHA512 = '9hTE03DXnrWTiGNpfjLfmGhIfmiVAerSPinDb+x5bBdM4KF4PMM1NZ0A+V7WKazoA+CasSX/osHK8K0MuO6uqg=='

const home = `.cache/chromium-${VERSION}`
const program = resolve(home, 'chromium')

export const findOldChromium = () => (existsSync(program) ? program : undefined)

export function installOldChromium() {
  if (findOldChromium()) return
  if (process.platform !== 'linux' || process.arch !== 'x64')
    return console.log('Left out: the journeys in Chromium 109, which comes for Linux x64 only.')

  // Unpacked beside its place, so that an interrupted run leaves no half of a browser there.
  const cwd = `${home}.part`
  rmSync(cwd, { recursive: true, force: true })
  mkdirSync(cwd, { recursive: true })
  console.log('Fetching Chromium 109, which old phones have.')
  const args = ['pack', `@sparticuz/chromium@${VERSION}`, '--loglevel=error', '--fetch-retries=1']
  run('npm', args, { cwd, nextStep: ': try again with a line, or go without it by "npm run journeys".' })
  const archive = `sparticuz-chromium-${VERSION}.tgz`
  const read = name => readFileSync(`${cwd}/${name}`)
  if (createHash('sha512').update(read(archive)).digest('base64') !== SHA512) {
    console.error(`${archive} is not the file that was expected: its checksum differs.`)
    process.exit(1)
  }
  run('tar', ['-xzf', archive, 'package/bin'], { cwd })
  for (const name of ['chromium', 'swiftshader.tar'])
    writeFileSync(`${cwd}/${name}`, brotliDecompressSync(read(`package/bin/${name}.br`)), { mode: 0o755 })
  run('tar', ['-xf', 'swiftshader.tar'], { cwd })
  for (const name of [archive, 'package', 'swiftshader.tar']) rmSync(`${cwd}/${name}`, { recursive: true })
  rmSync(home, { recursive: true, force: true })
  renameSync(cwd, home)
}
