/**
 * Tries the vendor's live messaging service with two test accounts, in two browsers, before a company relies on it:
 *   npm run check-service -- SDKAPPID USER SIGNATURE USER SIGNATURE
 */
import { readFileSync } from 'node:fs'
import process from 'node:process'
import { chromium, type Browser } from '@playwright/test'
import { build } from 'vite'
import { appFiles } from '../../sandbox/appFiles.ts'
import { serve } from '../../sandbox/serve.ts'
import { TimCode, type TimKit } from '../../src/plugins/im/types.ts'
import { findBrowser } from '../setup.mjs'
import { walkService, type Caller } from './walk.ts'

const FOLDER = '.cache/check-service'

declare global {
  interface Window {
    loadMessaging: () => Promise<{ timKit: TimKit }>
  }
}

const [appId = '', ...accounts] = process.argv.slice(2)
if (!/^\d+$/.test(appId) || accounts.length !== 4) {
  console.error('npm run check-service -- SDKAPPID USER SIGNATURE USER SIGNATURE')
  process.exit(1)
}

const [asked, heard] = [new Set<string>(), new Set<string>()]
const hostOf = (source: { url: () => string }) => new URL(source.url()).hostname

/** The hosts that never answered: a firewall may hold them back, and say nothing either. */
const listUnreached = () =>
  [...asked]
    .filter(host => host && !heard.has(host))
    .map(host => `\n  ${host}`)
    .join('')

async function signIn(
  browser: Browser,
  address: string,
  [userId = '', userSig = '']: string[],
): Promise<Caller> {
  const page = await (await browser.newContext()).newPage()
  page.on('request', request => void asked.add(hostOf(request)))
  page.on('response', response => void heard.add(hostOf(response)))
  page.on('websocket', socket => {
    asked.add(hostOf(socket))
    socket.on('framereceived', () => void heard.add(hostOf(socket)))
  })
  await page.goto(address)
  await page.waitForFunction(() => 'loadMessaging' in window)
  const events: Awaited<ReturnType<Caller['events']>> = []
  await page.exposeFunction('hear', (event: (typeof events)[number]) => void events.push(event))
  const answer = await page.evaluate(
    async ([id, signature, sdkAppID]) => {
      const { timKit } = await window.loadMessaging()
      const hear = (window as unknown as { hear: (event: unknown) => void }).hear
      timKit.onMessage(hear)
      timKit.onGroup(hear)
      await timKit.initSDK({ sdkAppID, logLevel: 3 })
      return timKit.login({ sdkAppID, userId: id, userSig: signature })
    },
    [userId, userSig, appId] as const,
  )
  if (answer.code === TimCode.noConnection)
    throw new Error(`No line to the messaging service. A firewall must open these hosts:${listUnreached()}`)
  if (answer.code !== TimCode.ok)
    throw new Error(`${userId} can't sign in: code ${answer.code} ${answer.errMsg ?? ''}`)
  const call = (op: string, args: unknown[]) =>
    page.evaluate(
      async ([name, given]) => {
        const { timKit } = await window.loadMessaging()
        return (timKit as unknown as Record<string, (...all: unknown[]) => unknown>)[name]!(...given)
      },
      [op, args] as const,
    )
  const kit = new Proxy({} as Caller['kit'], {
    get:
      (_, op) =>
      (...args: unknown[]) =>
        call(String(op), args),
  })
  return { userId, kit, events: async () => events }
}

Object.assign(process.env, { DEV_PAGES: '1', VITE_IM_SERVICE: 'tencent', VITE_SDKAPPID: appId })
await build({ logLevel: 'warn', build: { outDir: FOLDER, emptyOutDir: true } })
const sandbox = await serve(appFiles(FOLDER), 0)
const browser = await chromium.launch({ executablePath: findBrowser() })
try {
  const one = await signIn(browser, sandbox.url, accounts.slice(0, 2))
  const other = await signIn(browser, sandbox.url, accounts.slice(2))
  const sample = (file: string, type: string) =>
    `data:${type};base64,${readFileSync(file).toString('base64')}`
  const samples = {
    picture: sample('sandbox/im/samples/media/cold.jpg', 'image/jpeg'),
    voice: sample('sandbox/im/samples/media/voice-truck.mp3', 'audio/mpeg'),
    video: sample('journeys/media/clip.mp4', 'video/mp4'),
  }
  const faults = await walkService(one, other, samples, (name, fault) =>
    console.log(fault ? `✘ ${name}: ${fault}` : `✓ ${name}`),
  )
  console.log(
    faults.length ? `\n${faults.length} of these need a look.` : '\nThe service does all that the app asks.',
  )
  if (faults.length && listUnreached()) console.log(`These hosts were not reached:${listUnreached()}`)
  process.exitCode = faults.length ? 1 : 0
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
} finally {
  await browser.close()
  sandbox.close()
}
