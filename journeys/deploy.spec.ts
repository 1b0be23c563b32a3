import { execFile } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { createServer, request as ask, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { promisify } from 'node:util'
import type { Page } from '@playwright/test'
import { appFiles } from '../sandbox/appFiles.ts'
import { serve } from '../sandbox/serve.ts'
import { createState } from '../sandbox/state.ts'
import { decodeState, encodeState } from '../sandbox/stateFile.ts'
import { builtApp } from './build.ts'
import { button, expect, LIN, pickFiles, screen, SHEN, signIn, signInByHand, test } from './fixtures.ts'
import { openChat } from './helpers/chat.ts'

const pictures = (page: Page) => screen(page).getByAltText('图片')

async function sendPicture(page: Page) {
  await button(page, '更多').click()
  await button(page, '照片').click()
  await pickFiles(page.getByText('图片', { exact: true }), 'sandbox/im/samples/media/cold.jpg')
}

async function expectPictureArrived(page: Page) {
  await openChat(page, '沈国梁')
  await expect(pictures(page)).toHaveCount(3)
  await expect(pictures(page).last()).toHaveJSProperty('naturalWidth', 480)
}

test('built for a gateway on another origin, the app signs in, talks and uploads there', async ({
  page,
  sandbox,
  openPhone,
}, { outputDir }) => {
  test.slow()
  const folder = join(outputDir, 'app')
  await promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--outDir', folder],
    {
      env: { ...process.env, VITE_API_ROOT: sandbox.url, DEV_PAGES: '1' },
    },
  )
  const assets = join(folder, 'assets')
  const withStandIns = readdirSync(assets).filter(name =>
    /__phone|模拟通过|\/pages\/dev\//.test(readFileSync(join(assets, name), 'utf8')),
  )
  expect(withStandIns).toEqual([])
  const licences = readFileSync(join(folder, 'licences.txt'), 'utf8')
  for (const part of ['vant', 'workbox', 'Notice of echarts']) expect(licences).toContain(`## ${part}`)

  const host = createServer(appFiles(folder))
  await new Promise<void>(resolve => host.listen(0, '127.0.0.1', resolve))
  try {
    await page.goto(`http://127.0.0.1:${(host.address() as AddressInfo).port}`)
    await signInByHand(page, SHEN)
    await openChat(page, '林晓燕')
    await sendPicture(page)
    await expectPictureArrived(await openPhone(LIN))
  } finally {
    host.close()
  }
})

/** The app's own host with the gateway behind it, as the guide's configuration for nginx sets it up. */
function hostByGuide(folder: string, gateway: string): RequestListener {
  const guide = readFileSync('docs/deploying.md', 'utf8')
  const headers = [...guide.matchAll(/add_header (\S+) "(.+)" always;/g)]
  const isGateways = new RegExp(/location ~ (\S+) \{\n +proxy_pass/.exec(guide)![1]!)
  const files = appFiles(folder)
  return (request, response) => {
    for (const [, name, value] of headers) response.setHeader(name!, value!)
    if (!isGateways.test(request.url!)) return files(request, response)
    const { method, headers: sent } = request
    const passedOn = ask(gateway + request.url, { method, headers: sent }, answer =>
      answer.pipe(response.writeHead(answer.statusCode!, answer.headers)),
    )
    request.pipe(passedOn)
  }
}

test('with the gateway on the app’s own host, a user reads the terms and signs in', async ({
  page,
  sandbox,
}) => {
  const host = createServer(hostByGuide(builtApp, sandbox.url))
  await new Promise<void>(resolve => host.listen(0, '127.0.0.1', resolve))
  try {
    await page.goto(`http://127.0.0.1:${(host.address() as AddressInfo).port}`)
    await page.getByText('隐私政策', { exact: true }).click()
    await expect(page.frameLocator('iframe').getByText('我们只收集提供服务所需要的信息')).toBeVisible()
    await page.goBack()
    await signInByHand(page, SHEN)
    await expect.poll(() => page.evaluate(() => localStorage.KESU_access_token)).toBeTruthy()
  } finally {
    host.close()
  }
})

test('what was sent, and the login, outlive a restart of the sandbox', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const lin = await openPhone(LIN)
  await signIn(page, SHEN)
  await openChat(page, '林晓燕')
  await sendPicture(page)
  await expect(screen(lin).getByText('[图片]')).toBeVisible()

  const state = decodeState(encodeState(sandbox.state), createState())
  sandbox.close()
  const restarted = await serve(appFiles(builtApp), Number(new URL(sandbox.url).port), { state })
  try {
    await lin.reload()
    await expectPictureArrived(lin)
  } finally {
    restarted.close()
  }
})
