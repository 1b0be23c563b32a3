/** What every command of the project needs before it starts. Runs on a machine with nothing but Node and npm. */
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import process from 'node:process'

/** `nextStep`: what helps where it fails. */
export function run(command, args, { nextStep = '', ...options } = {}) {
  const { status, error } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  })
  // A tool that is ended by a signal has no status.
  if (error || status !== 0) {
    console.error(`\n${command} ${args.join(' ')} failed${error ? `: ${error.message}` : ''}${nextStep}`)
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
  // Each tool chooses its own. With a shell's "production", npm leaves out what builds the app, and the tests fail.
  delete process.env.NODE_ENV
  const mark = 'node_modules/.package-lock.json'
  // An installation for "production" has the mark, but no tools.
  const isWhole = [mark, 'node_modules/vite'].every(existsSync)
  if (isWhole && statSync(mark).mtimeMs >= statSync('package-lock.json').mtimeMs) return
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node ${JSON.parse(readFileSync('package.json', 'utf8')).engines.node} is needed.`)
    process.exit(1)
  }
  run('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund'])
}

/** Chromium without a window around its pages: it does the same with half the work. */
const SHELL = 'chromium-headless-shell'

const findProgram = names =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap(folder => names.map(name => join(folder, name)))
    .find(existsSync)

export const findBrowser = () =>
  process.env.CHROMIUM ||
  findProgram([SHELL]) ||
  findProgram(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'])

/** The journeys drive a real Chromium: the system's or, where `findBrowser` finds none, the one that Playwright fetches. */
export async function installBrowser() {
  const hasApt = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  if (hasApt && !process.env.CHROMIUM && !findProgram([SHELL])) {
    const apt = (...args) => !spawnSync('apt-get', [...args, '-qq'], { stdio: 'ignore' }).status
    const install = () => apt('install', '-y', '--no-install-recommends', SHELL, 'fonts-wqy-microhei')
    // A machine without a line goes on with the browser that it has.
    if (!install() && !findBrowser()) {
      apt('update')
      install()
    }
  }
  const executablePath = findBrowser()
  if (!executablePath) {
    const playwright = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium']
    // Ubuntu's package `chromium` only asks for a snap.
    spawnSync(process.execPath, hasApt ? [...playwright, '--with-deps'] : playwright, { stdio: 'inherit' })
  }
  // What can't start here is said now, and not after the minutes until the journeys.
  const { chromium } = await import('@playwright/test')
  await chromium.launch({ executablePath }).then(
    browser => browser.close(),
    ({ message }) => {
      const [reason] = message.split('\nCall log')
      console.error(reason.match(/(?<=\[err\] ).+/g)?.join('\n') ?? reason.split('\n')[0])
      const nextStep = executablePath
        ? 'name another one'
        : 'run "npx playwright install --with-deps chromium", or name one'
      console.error(`The journeys need a Chromium that starts: ${nextStep} in the variable CHROMIUM.`)
      process.exit(1)
    },
  )
}
