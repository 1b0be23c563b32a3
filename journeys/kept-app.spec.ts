/** The app on the phone: it opens without a line, and a new build replaces it without a word. */
import { readFileSync, writeFileSync } from 'node:fs'
import type { RequestListener } from 'node:http'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { appFiles } from '../sandbox/appFiles.ts'
import { serve } from '../sandbox/serve.ts'
import { button, expect, LIN, openTab, screen, sheet, SHEN, test as base } from './fixtures.ts'
import { conversation, openChat } from './helpers/chat.ts'
import { buildOf, deploy } from './helpers/deployments.ts'

interface Host {
  folder: string
  answer: RequestListener
}

/** A deployment lacks a file, or has another in its place, until the returned function is called. */
function loseFile(host: Host, name: string, other?: string) {
  const whole = host.answer
  host.answer = (request, response) => {
    if (!request.url!.includes(name)) return whole(request, response)
    response.writeHead(other ? 200 : 404, { 'Content-Type': 'text/html' }).end(other)
  }
  return () => void (host.answer = whole)
}

const test = base.extend<{ host: Host }>({
  host: async ({}, use, { outputDir }) => {
    const folder = join(outputDir, 'app')
    deploy(folder, 'A')
    await use({ folder, answer: appFiles(folder) })
  },
  sandbox: async ({ host }, use) => {
    const sandbox = await serve((request, response) => host.answer(request, response), 0)
    await use(sandbox)
    sandbox.close()
  },
})
test.use({ serviceWorkers: 'allow', user: SHEN })

/** Until the phone has all files. */
const waitUntilKept = (page: Page) => page.evaluate(() => navigator.serviceWorker.ready.then(() => {}))

/** What the app does each hour. */
const lookForUpdate = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready
    // The first may join a look that began before this deployment.
    await registration.update()
    await registration.update()
    while (registration.installing || registration.waiting)
      await new Promise(resolve => setTimeout(resolve, 100))
  })

test('after one visit the app opens without a line, and what is written then goes out later', async ({
  page,
  context,
  openPhone,
}) => {
  const lin = await openPhone(LIN)
  await openChat(lin, '沈国梁')
  await openChat(page, '林晓燕')
  await waitUntilKept(page)

  await context.setOffline(true)
  await page.reload()
  await openTab(page, '情报')
  await expect(button(page, '重试').first()).toBeVisible()
  await expect(screen(page).locator('.tab-bar .is-selected img')).not.toHaveJSProperty('naturalWidth', 0)
  await openTab(page, '社交')
  await openChat(page, '林晓燕')
  await expect(screen(page).getByAltText('图片').first()).toBeVisible()
  await screen(page).getByPlaceholder('说几句吧').fill('冷库里没有信号')
  await button(page, '发送').click()
  await expect(screen(page).getByText('冷库里没有信号')).toBeVisible()
  await context.setOffline(false)
  await expect(screen(lin).getByText('冷库里没有信号')).toBeVisible({ timeout: 30_000 })
})

test('a login that was renewed while the user closed the app is still there', async ({ page, sandbox }) => {
  await waitUntilKept(page)
  const kept = await page.evaluate(() => ({ ...localStorage }))
  for (const session of sandbox.state.uac.sessions) session.access_token += '-expired'
  await page.reload()
  await expect(conversation(page, '林晓燕')).toBeVisible()
  await expect
    .poll(() => page.evaluate(() => localStorage.KESU_access_token))
    .not.toBe(kept.KESU_access_token)

  // As if the answer had found no page to keep it.
  await page.evaluate(tokens => Object.assign(localStorage, tokens), kept)
  await page.reload()
  await openTab(page, '经营')
  await expect(screen(page).locator('.amount')).toHaveText(/\d{3}/)
})

test('a new build counts from the next start, and pages of older ones keep their files', async ({
  page,
  context,
  host,
}) => {
  // Each deployment is fetched whole.
  test.slow()
  await waitUntilKept(page)
  const next = await context.newPage()
  const expectNextStart = async (build: string) => {
    await next.goto('/')
    expect(await buildOf(next)).toBe(build)
  }

  deploy(host.folder, 'B')
  await lookForUpdate(page)
  await expectNextStart('B')

  deploy(host.folder, 'C')
  await lookForUpdate(page)
  await expectNextStart('C')

  // Two builds later, the first page still finds code that it had not needed before.
  expect(await buildOf(page)).toBe('A')
  await page.bringToFront()
  await button(page, '冻友圈').click()
  await button(page, '发布').click()
  await button(page, '位置').click()
  await expect(sheet(page).getByText('港城冻品交易市场')).toBeVisible()
  const countStarts = () =>
    next.evaluate(async () => {
      const kept = await (await caches.open('kesu-app')).keys()
      return kept.filter(({ url }) => /index-.*js$/.test(url)).length
    })
  // The browser's own cache may have helped out.
  expect(await countStarts()).toBe(3)

  deploy(host.folder, 'A')
  await lookForUpdate(page)
  await expectNextStart('A')

  await page.close()
  await next.reload()
  await expect.poll(countStarts, { timeout: 30_000 }).toBe(1)

  // What the operator serves in place of a broken worker.
  const [, remedy] = /```js\n([^`]+)```/.exec(readFileSync('docs/deploying.md', 'utf8'))!
  writeFileSync(join(host.folder, 'sw.js'), remedy!)
  await lookForUpdate(next)
  const countLeft = () =>
    next.evaluate(
      async () => [...(await navigator.serviceWorker.getRegistrations()), ...(await caches.keys())].length,
    )
  await expect.poll(countLeft).toBe(0)
})

test('half a build is not taken, and another project at the same address is seen there', async ({
  page,
  host,
}) => {
  await waitUntilKept(page)
  deploy(host.folder, 'C')
  const newerPage = readFileSync(join(host.folder, 'index.html'), 'utf8')
  deploy(host.folder, 'B')
  const restorePage = loseFile(host, '/index.html', newerPage)
  await lookForUpdate(page)
  restorePage()
  deploy(host.folder, 'C')
  loseFile(host, '/charts-')
  await lookForUpdate(page)
  // Nothing is updated after this: with the driver attached, Chromium may keep the old worker for five minutes more.
  await page.reload()
  expect(await buildOf(page)).toBe('A')

  host.answer = (_, response) =>
    response.setHeader('Content-Type', 'text/html').end('<h1>Another project</h1>')
  await page.reload()
  await expect(page.getByText('Another project')).toBeVisible()
})
