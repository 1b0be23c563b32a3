import { SMS_CODE } from '../sandbox/people.ts'
import { modify } from '../src/api/uac/account.ts'
import { loadProfile, loginAfter } from '../src/api/uac/user.ts'
import {
  answer,
  asksBeforeReload,
  button,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  expectToast,
  field,
  openPage,
  refuseCall,
  screen,
  SHEN,
  signIn,
  test,
  watchCall,
} from './fixtures.ts'
import { menuRow, openFromMyTab, pickPicture } from './helpers/myTab.ts'

/** Has no organisation, and has not proved her name. */
const WU = '13800000011'

test('a user fills in the profile and proves the name', async ({ page }) => {
  await signIn(page, WU)
  const saves = watchCall(page, modify)
  await openFromMyTab(page, '个人资料')

  await field(page, '姓名').click()
  await field(page, '姓名').getByRole('textbox').fill('吴 ')
  await button(page, '保存').click()
  await expectToast(page, '姓名应为2-20个字符')
  await page.goBack()

  await field(page, '职位').click()
  await screen(page).getByPlaceholder('修改职位').fill('采购 A&B=1#')
  const recover = await refuseCall(page, modify)
  await button(page, '保存').click()
  await expectToast(page, '服务繁忙')
  recover()
  await button(page, '保存').click()
  await field(page, '职位').getByText('采购 A&B=1#').click()
  await expect(screen(page).getByPlaceholder('修改职位')).toHaveValue('采购 A&B=1#')
  await page.goBack()

  // No tag at all is no selection, and not the key 0.
  await field(page, '身份标签').click()
  await button(page, '服务商').click()
  await button(page, '保存').click()
  await expect(field(page, '身份标签')).toHaveText('身份标签')
  await field(page, '身份标签').click()
  await button(page, '加工厂').click()
  await button(page, '保存').click()
  await expect(field(page, '身份标签')).toContainText('加工厂')
  expect(saves.at(-1)!.postDataJSON()).toEqual({ type: 2, userTags: [3] })

  // The city is saved while the profile is still being read after the switch.
  const sendProfile = await delayCall(page, loadProfile)
  await screen(page).getByRole('switch').click()
  await expectToast(page, '修改成功')
  expect(saves.at(-1)!.postDataJSON()).toMatchObject({ isShowMobile: false })
  await field(page, '所在地').click()
  await answer(page)
  await expect.poll(() => saves.at(-1)!.postDataJSON()).toHaveProperty('addressCity')
  sendProfile()

  await pickPicture(field(page, '头像'))
  await page.getByRole('dialog', { name: '裁剪图片' }).getByRole('button', { name: '完成' }).click()
  await expect(field(page, '头像').getByRole('img')).toHaveAttribute('src', /\/oss\/files\//)

  await field(page, '实名认证').click()
  await screen(page).getByPlaceholder('姓名').fill('吴晓倩')
  await screen(page).getByPlaceholder('身份证号').fill('330102 19900101 123x')
  await button(page, '开始人脸识别').click()
  await page.getByRole('button', { name: '模拟不通过' }).click()
  await expectToast(page, '用户认证信息不通过,请确认后重试')
  await page.evaluate('window.__phone = { faceCheck: false }')
  await button(page, '开始人脸识别').click()
  await expectToast(page, '认证插件初始化失败,请联系客服')
  await page.evaluate('window.__phone = {}')
  await button(page, '开始人脸识别').click()
  await page.getByRole('button', { name: '模拟通过' }).click()
  await expect(field(page, '实名认证')).toContainText('已认证')
  await expect(field(page, '姓名')).toContainText('吴晓倩')
})

test('an account is closed with a code for the number that it has just moved to', async ({ page }) => {
  await signIn(page, WU)
  async function enterCode() {
    await button(page, '获取验证码').click()
    await expectToast(page, '发送验证码成功')
    await screen(page).getByPlaceholder('请输入验证码').fill(SMS_CODE)
  }
  await openFromMyTab(page, '个人资料')
  await field(page, '关联手机').click()
  await button(page, '更换手机号').click()
  await screen(page).getByPlaceholder('请输入手机号').fill('13912345678')
  await enterCode()
  await dropCall(page, loginAfter)
  await button(page, '关联').click()
  await expect(field(page, '关联手机')).toContainText('139****5678')

  await openPage(page, '/pages/my/closeAccount/closeAccount')
  await screen(page).getByPlaceholder('请输入注销账号的原因').fill('转行了')
  await expect(button(page, '已阅读并同意注销')).toBeDisabled({ timeout: 10_000 })
  await screen(page).getByRole('region', { name: '注销账号的后果' }).press('End')
  await button(page, '已阅读并同意注销').click()
  await expect(screen(page).getByText('139****5678')).toBeVisible()
  await enterCode()
  await button(page, '确定注销').click()
  await expectRoute(page, '/pages/login/login')
  expect(await page.evaluate(() => Object.keys(localStorage))).toEqual([])
})

test('a user gives a friend a remark, changes the settings and logs out', async ({ page, sandbox }) => {
  await signIn(page, SHEN)
  const account = sandbox.state.im.accounts.get('20001')!
  await openPage(page, '/pages/my/updataInfo?type=5&userID=20005&initData=')
  await expect(button(page, '完成')).toBeDisabled()
  await screen(page).getByRole('textbox').fill('天津马总')
  expect(await asksBeforeReload(page)).toBe(true)
  await button(page, '完成').click()
  await expectRoute(page, '/pages/index/index')
  expect(account.friends.get('20005')).toBe('天津马总')

  await openFromMyTab(page, '关注的产品')
  await button(page, '羊肉').click()
  await button(page, '保存').click()
  await expect(menuRow(page, '关注的产品')).toContainText('牛肉/羊肉')

  await menuRow(page, '设置').click()
  await screen(page).getByRole('switch', { checked: true }).click()
  await expect(screen(page).getByRole('switch')).not.toBeChecked()
  expect(account.profile.allowType).toBe(0)
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('KESU_access_token')!))
  const isTokenGood = () => sandbox.state.uac.sessions.some(({ access_token }) => access_token === token)
  expect(isTokenGood()).toBe(true)
  await button(page, '退出登录').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectRoute(page, '/pages/login/login')
  await expect.poll(isTokenGood, 'the token still opens the gateway').toBe(false)
})
