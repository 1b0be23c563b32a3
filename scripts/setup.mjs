/** What every command of the project needs before it starts. Runs on a machine with nothing but Node and npm. */
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'

export function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  })
  if (error || status) {
    console.error(`\n${command} ${args.join(' ')} failed${error ? `: ${error.message}` : ''}`)
    process.exit(status || 1)
  }
}

export const runTool = (tool, args, env = {}) =>
  run('npx', ['--no-install', tool, ...args], { env: { ...process.env, ...env } })

/** Runs a TypeScript program in this process, so that ending this one leaves nothing behind. */
export async function runHere(file) {
  const { tsImport } = await import('tsx/esm/api')
  await tsImport(file, import.meta.url).catch(error => {
    console.error(error)
    process.exit(1)
  })
}

/** Installs the packages when they are missing or older than the lock file. */
export function installPackages() {
  const mark = 'node_modules/.package-lock.json'
  if (existsSync(mark) && statSync(mark).mtimeMs >= statSync('package-lock.json').mtimeMs) return
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node ${JSON.parse(readFileSync('package.json', 'utf8')).engines.node} is needed.`)
    process.exit(1)
  }
  run('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund'])
}

export function findBrowser() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
  return (
    process.env.CHROMIUM ||
    (process.env.PATH ?? '')
      .split(delimiter)
      .flatMap(folder => names.map(name => join(folder, name)))
      .find(existsSync)
  )
}

/** The journeys drive a real Chromium. It comes from the system's packages. */
export function installBrowser() {
  if (findBrowser()) return findBrowser()
  const isRoot = process.getuid?.() === 0
  if (isRoot && existsSync('/usr/bin/apt-get')) {
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-wqy-microhei'])
  }
  const browser = findBrowser()
  if (!browser) {
    console.error('The journeys need Chromium: install it, or name it in the variable CHROMIUM.')
    process.exit(1)
  }
  return browser
}
