import type { Page } from '@playwright/test'
import { SMS_CODE } from '../sandbox/people.ts'

/** From the login page to the social tab, as a user does it. */
export async function signIn(page: Page, mobile: string) {
  await page.goto('/')
  await page.getByText('已阅读并同意').click()
  await page.getByText('手机号登录').click()
  await page.getByPlaceholder('输入手机号').fill(mobile)
  await page.getByText('获取验证码').click()
  await page.getByPlaceholder('输入验证码').fill(SMS_CODE)
  await page.getByRole('button', { name: '登录', exact: true }).click()
}
