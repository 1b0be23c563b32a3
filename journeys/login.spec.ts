import { SMS_CODE } from '../sandbox/people.ts'
import { finishBootstrap, loadConstant, loginAfter } from '../src/api/uac/user.ts'
import {
  button,
  delayCall,
  expect,
  expectRoute,
  LIN,
  refuseCall,
  screen,
  SHEN,
  signIn,
  signInByHand,
  test,
  watchCall,
} from './fixtures.ts'
import { pickPicture } from './helpers/myTab.ts'

test('the terms can be read before signing in', async ({ page }) => {
  await page.goto('/')
  await page.getByText('隐私政策', { exact: true }).click()
  await expect(page.frameLocator('iframe').getByText('我们只收集提供服务所需要的信息')).toBeVisible()
  await page.goBack()
  await expect(page.locator('iframe')).toHaveCount(0)

  // The operator's own page may keep something in its storage.
  const script = "localStorage.visits = 1; document.write('本条款自发布之日起生效')"
  const body = `<script>${script}</script><p><a href="?part=2">下一章</a>`
  await page.route(/userAgreement/, route => route.fulfill({ contentType: 'text/html; charset=utf-8', body }))
  const terms = page.frameLocator('iframe')
  await page.getByText('服务条款', { exact: true }).click()
  await expect(terms.getByText('本条款自发布之日起生效')).toBeVisible()

  // Its links leave traces in the browser's history.
  await Promise.all([page.waitForResponse(/part=2/), terms.getByText('下一章').click()])
  await screen(page).getByRole('button', { name: '返回' }).click()
  await expect(page.locator('iframe')).toHaveCount(0)
  await page.getByText('隐私政策', { exact: true }).click()
  await expect(page.locator('iframe')).toBeVisible()
  await page.goBack()
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(screen(page).getByRole('button', { name: '手机号登录' })).toBeVisible()
})

test('a new user signs in, completes the profile and meets people', async ({ page }) => {
  await page.goto('/')
  const phoneLogin = page.getByRole('button', { name: '手机号登录' })
  await phoneLogin.click()
  await expect(page.getByText('请阅读并同意服务条款和隐私政策')).toBeVisible()

  await page.getByText('已阅读并同意').click()
  await phoneLogin.click()
  const getCode = page.getByRole('button', { name: '获取验证码' })
  await page.getByPlaceholder('输入手机号').fill('1291234567')
  await expect(getCode).toBeDisabled()
  await page.getByPlaceholder('输入手机号').fill('13912345678')
  await getCode.click()

  const enter = page.getByRole('button', { name: '登录', exact: true })
  await expect(page.getByPlaceholder('输入验证码')).toBeFocused()
  await expect(page.getByText('s后获取')).toBeVisible()
  await page.getByPlaceholder('输入验证码').fill('000000')
  await expect(enter).toBeDisabled()
  await page.getByPlaceholder('输入邀请码').fill('KS2024')
  await enter.click()
  await expect(page.getByText('验证码错误')).toBeVisible()
  await page.getByPlaceholder('输入验证码').fill(SMS_CODE)
  await enter.click()

  // The code is spent, and its session still stands.
  const next = page.getByRole('button', { name: '下一步' })
  await expect(next).toBeVisible()
  await page.goBack()
  await expect(next).toHaveCount(0)
  await enter.click()
  await page.getByPlaceholder('请填写').fill('王小虎2')
  await page.getByRole('button', { name: '采购商' }).click()
  await expect(next).toBeDisabled()
  await page.getByRole('button', { name: '牛肉' }).click()
  await next.click()
  await expect(page.getByText('请输入2-20个汉字，或20个以内的英文字母')).toBeVisible()
  await page.getByPlaceholder('请填写').fill('王小虎')
  await next.click()

  await expect(screen(page).getByText('您可能感兴趣的人')).toBeVisible()
  await expect(screen(page).getByText('沈国梁')).toBeVisible()
  await expect(screen(page).getByText('职位: 总经理').first()).toBeVisible()
  await page.getByRole('button', { name: '进入' }).click()
  await expectRoute(page, '/pages/index/index')
  await expect(page.getByRole('button', { name: '找行业资源，拓展人脉' })).toBeVisible()
})

test('after a restart the first profile can still be left, and keeps its portrait on a slow line', async ({
  page,
}) => {
  const newcomer = '13800000013'
  await signIn(page, newcomer)
  await expectRoute(page, '/pages/login/registerInfo')
  await button(page, '返回').click()
  await expectRoute(page, '/pages/login/login')

  const release = await delayCall(page, loadConstant)
  await signInByHand(page, newcomer)
  await pickPicture(button(page, '头像'))
  await button(page, '完成').click()
  await expect(screen(page).getByAltText('头像')).toHaveAttribute('src', /\/oss\/files\//)
  const late = page.waitForResponse(/app_default_face_url/)
  release()
  await late
  await page.getByPlaceholder('请填写').fill('王小虎')
  await button(page, '采购商').click()
  await button(page, '牛肉').click()
  const saves = watchCall(page, finishBootstrap)
  await button(page, '下一步').click()
  await expectRoute(page, '/pages/login/recommend')
  expect(saves[0]!.postDataJSON().faceUrl).toContain('/oss/files/')
})

test(
  'a known user lands on the social tab, also after a restart',
  { tag: '@old-phones' },
  async ({ page }) => {
    await signInByHand(page, SHEN)
    await expectRoute(page, '/pages/index/index')
    await page.reload()
    await expectRoute(page, '/pages/index/index')

    const recover = await refuseCall(page, loginAfter, '账号已停用', 403)
    await page.reload()
    await expect(page.getByText('用户信息获取失败，请重新登录')).toBeVisible()
    await expect(page.getByRole('button', { name: '手机号登录' })).toBeVisible()
    recover()
    await page.reload()
    await expectRoute(page, '/pages/index/index')
  },
)

test('a WeChat account is bound to a number once, then signs in alone', async ({ page }) => {
  await page.goto('/')
  await page.getByText('已阅读并同意').click()
  await page.getByRole('button', { name: '微信号登录' }).click()
  await page.getByPlaceholder('输入手机号').fill('13800000002')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await page.getByPlaceholder('输入验证码').fill(SMS_CODE)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expectRoute(page, '/pages/index/index')

  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await page.getByText('已阅读并同意').click()
  await page.getByRole('button', { name: '微信号登录' }).click()
  await expectRoute(page, '/pages/index/index')
})

test('a login that hangs keeps no second one out, and opens nothing later', async ({ page }) => {
  await page.goto('/')
  await page.getByText('已阅读并同意').click()
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route('**/uac/oauth/token*', route => released.then(() => route.continue()), { times: 1 })
  for (const mobile of [SHEN, LIN]) {
    await page.getByRole('button', { name: '手机号登录' }).click()
    await page.getByPlaceholder('输入手机号').fill(mobile)
    const sent = page.waitForRequest(`**/uac/auth/code/sms?mobile=${mobile}`)
    await page.getByRole('button', { name: '获取验证码' }).click()
    await sent
    await page.getByPlaceholder('输入验证码').fill(SMS_CODE)
    await page.getByRole('button', { name: '登录', exact: true }).click()
    if (mobile === SHEN) await page.goBack()
  }
  await expectRoute(page, '/pages/index/index')
  const late = page.waitForResponse(/oauth.token/)
  release()
  await late
  await page.reload()
  await expect(screen(page).getByText('沈国梁', { exact: true })).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('KESU_userId'))).toBe('"20002"')
})
