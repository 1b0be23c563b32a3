import { test as base, expect, type Browser, type Page } from '@playwright/test'
import { appFiles } from '../sandbox/appFiles.ts'
import { serve } from '../sandbox/serve.ts'
import { builtApp } from './build.ts'

export { signIn } from './signIn.ts'
export { expect }

export type Sandbox = Awaited<ReturnType<typeof serve>>

/** Each journey has a sandbox of its own, on the same first day, and fails when a page reports an error. */
export const test = base.extend<{ sandbox: Sandbox; errors: string[] }>({
  sandbox: async ({}, use) => {
    const sandbox = await serve(appFiles(builtApp), 0)
    await use(sandbox)
    sandbox.close()
  },
  baseURL: ({ sandbox }, use) => use(sandbox.url),
  errors: [
    async ({ context }, use) => {
      const errors: string[] = []
      context.on('weberror', error => errors.push(error.error().stack ?? error.error().message))
      await use(errors)
      expect(errors, 'errors in the page').toEqual([])
    },
    { auto: true },
  ],
})

/** The page on top of the stack; the ones below are still in the document. */
export const screen = (page: Page) => page.locator('.page--top')

/** A second phone, in a window of its own. */
export async function openPhone(browser: Browser, sandbox: Sandbox) {
  const context = await browser.newContext({ baseURL: sandbox.url })
  return context.newPage()
}
