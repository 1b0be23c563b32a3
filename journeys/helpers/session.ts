import { expect, type Page } from '@playwright/test'
import { SMS_CODE } from '../../sandbox/people.ts'
import { requestTokens, sendCode } from '../../src/api/uac/user.ts'

/** Phone numbers of the company 沪东冻品: its owner 沈国梁, and 林晓燕 and 周文博. More are in `sandbox/people.ts`. */
export const [SHEN, LIN, ZHOU] = ['13800000001', '13800000002', '13800000003'] as const

/** Starts the app with a stored login, and waits for its first page. */
export async function signIn(page: Page, mobile: string) {
  const headers = { deviceId: 'journey' }
  const call = async ({ method, path }: { method: string; path: string }, params: Record<string, string>) => {
    const response = await page.request.fetch(path, { method, headers, params })
    const { code, message, result } = await response.json()
    expect(code, message).toBe(200)
    return result as Record<string, string>
  }
  await call(sendCode.declaration, { mobile })
  const tokens = await call(requestTokens.declaration, { grant_type: 'sms_code', mobile, smsCode: SMS_CODE })
  // Any small file of the app's origin gives access to its storage.
  await page.goto('/static/logo.svg')
  await page.evaluate(tokens => {
    for (const [key, value] of Object.entries(tokens))
      localStorage.setItem(`KESU_${key}`, JSON.stringify(value))
  }, tokens)
  await page.goto('/')
  await page.locator('.page--top:not([data-route="/pages/homePage/homePage"])').waitFor()
}

/** Through the login page, as a user does it. It costs seconds: for journeys about signing in. */
export async function signInByHand(page: Page, mobile: string, inviteCode = '') {
  if (!page.url().startsWith('http')) await page.goto('/')
  await page.getByText('已阅读并同意').click()
  await page.getByText('手机号登录').click()
  await page.getByPlaceholder('输入手机号').fill(mobile)
  await page.getByText('获取验证码').click()
  await page.getByPlaceholder('输入验证码').fill(SMS_CODE)
  if (inviteCode) await page.getByPlaceholder('输入邀请码').fill(inviteCode)
  await page.getByRole('button', { name: '登录', exact: true }).click()
}

/** The names of the databases that the phone keeps. */
export const databasesOf = (page: Page) =>
  page.evaluate(async () => (await indexedDB.databases()).map(({ name }) => name))
