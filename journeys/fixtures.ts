/** What every journey imports: the test with its fixtures, and the shared helpers. */
import { test as base, expect, type BrowserContext, type Page, type TestInfo } from '@playwright/test'
import { appFiles } from '../sandbox/appFiles.ts'
import { serve } from '../sandbox/serve.ts'
import { encodeState } from '../sandbox/stateFile.ts'
import { builtApp } from './build.ts'
import { signIn } from './helpers/session.ts'
import { explainSilence } from './helpers/silence.ts'

export * from './helpers/books.ts'
export * from './helpers/code.ts'
export * from './helpers/gateway.ts'
export * from './helpers/screen.ts'
export * from './helpers/session.ts'
export { expect }

export type Sandbox = Awaited<ReturnType<typeof serve>>

interface Fixtures {
  /** The folder of the built app. */
  app: string
  /** Each journey has a sandbox of its own, with fresh sample data. */
  sandbox: Sandbox
  /** `test.use({ user: SHEN })`: `page` starts signed in with this phone number. */
  user: string | undefined
  /** Another phone, in a window of its own; signed in when a phone number is given. */
  openPhone: (mobile?: string) => Promise<Page>
  /** Uncaught errors of all phones. The journey fails unless it ends with none. */
  errors: string[]
}

function collectErrors(context: BrowserContext, errors: string[]) {
  context.on('weberror', error => errors.push(error.error().stack ?? error.error().message))
  // A picture that is missing throws nothing.
  context.on('response', answer => {
    if (answer.status() === 404 && answer.url().includes('/static/')) errors.push(`no ${answer.url()}`)
  })
  context.on('console', message => {
    if (message.text().includes('Content Security Policy')) errors.push(message.text())
  })
}

/** The driver's own setting would also take a picture of each phone that has done well, for a third of a second. */
async function photographFailure(contexts: BrowserContext[], info: TestInfo) {
  if (info.status === info.expectedStatus) return
  for (const page of contexts.flatMap(context => context.pages())) {
    const path = info.outputPath(`phone-${info.attachments.length + 1}.png`)
    info.attachments.push({ name: 'phone', path, contentType: 'image/png' })
    await page.screenshot({ path, timeout: 5000 }).catch(async () => {
      const body = await explainSilence(page).catch(String)
      info.attachments.push({ name: 'silent phone', contentType: 'text/plain', body: Buffer.from(body) })
    })
  }
}

const MASKING_TOAST = '.notice--mask:not(:has(.notice__ring))'
declare const window: { showToast?: (text: string, duration: number, hasMask: boolean) => void }

/** Nobody watches these phones: what slides is there at once, and a toast stays to be read, but holds up no taps. */
async function hurry(page: Page) {
  const device = await page.context().newCDPSession(page)
  await device.send('Animation.enable')
  await device.send('Animation.setPlaybackRate', { playbackRate: 10 })
  const unmask = () =>
    page.evaluate(selector => {
      // It may have gone meanwhile.
      const toast = document.querySelector<HTMLElement>(selector)
      if (toast) window.showToast?.(toast.innerText, 1500, false)
    }, MASKING_TOAST)
  await page.addLocatorHandler(page.locator(MASKING_TOAST), unmask, { noWaitAfter: true })
}

export const test = base.extend<Fixtures>({
  app: [builtApp, { option: true }],
  sandbox: async ({ app }, use) => {
    const sandbox = await serve(appFiles(app), 0)
    await use(sandbox)
    sandbox.close()
    // Whatever a journey has entered must fit into the state file: this throws on what is no plain data.
    encodeState(sandbox.state)
  },
  baseURL: ({ sandbox }, use) => use(sandbox.url),
  errors: [
    async ({ context }, use, info) => {
      const errors: string[] = []
      collectErrors(context, errors)
      await use(errors)
      await photographFailure([context], info)
      expect(errors, 'errors in the page').toEqual([])
    },
    { auto: true },
  ],
  user: [undefined, { option: true }],
  page: async ({ page, user }, use) => {
    await hurry(page)
    if (user) await signIn(page, user)
    await use(page)
  },
  openPhone: async ({ browser, baseURL, errors }, use, info) => {
    const contexts: BrowserContext[] = []
    await use(async mobile => {
      const context = await browser.newContext({ baseURL })
      contexts.push(context)
      collectErrors(context, errors)
      const page = await context.newPage()
      await hurry(page)
      if (mobile) await signIn(page, mobile)
      return page
    })
    await photographFailure(contexts, info)
    await Promise.all(contexts.map(context => context.close()))
  },
})
