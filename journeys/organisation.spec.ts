import { load as loadCertification, submit as submitPapers } from '../src/api/uac/certification.ts'
import { loadMine, save as saveGroup } from '../src/api/uac/group.ts'
import { list as listMembers, reviewQuit } from '../src/api/uac/groupMembers.ts'
import { list as listRoles, loadMenus } from '../src/api/uac/roles.ts'
import { loginAfter, renewTokens } from '../src/api/uac/user.ts'
import {
  answer,
  asksBeforeReload,
  booksIn,
  button,
  chooseFromMenu,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  expectToast,
  field,
  LIN,
  loseAnswer,
  openPage,
  openTab,
  refuseCall,
  row,
  rows,
  screen,
  sheet,
  SHEN,
  signIn,
  tab,
  test,
  turnWheelTo,
  ZHOU,
} from './fixtures.ts'
import { menuRow, openFromMyTab, pickPicture } from './helpers/myTab.ts'

const [UNCERTIFIED, WU, ZHENG] = ['13800000010', '13800000011', '13800000012']

test('one founds, one is let in as a clerk, and the menus follow the role', async ({
  page: founder,
  openPhone,
}) => {
  const [clerk] = await Promise.all([openPhone(ZHENG), signIn(founder, WU)])

  // The founding stands, also when the new tokens never come.
  await dropCall(founder, renewTokens)
  await openTab(founder, '经营')
  await button(founder, '销售').click()
  await button(founder, '创建组织').click()
  await field(founder, '组织名称').getByRole('textbox').fill('钱塘冻品')
  await button(founder, '提交').click()
  await expectRoute(founder, '/pages/information/index')
  await button(founder, '销售').click()
  await screen(founder).getByText('现货销售单').click()
  await expect(screen(founder).getByText('暂无数据')).toBeVisible()

  await openFromMyTab(clerk, '我的组织')
  await screen(clerk).getByPlaceholder('请输入组织名称、创始人名称').fill('吴倩')
  await expect(rows(clerk)).toHaveCount(1)
  await button(clerk, '申请加入').click()
  await answer(clerk, '确定')
  await expect(screen(clerk).getByText('加入组织审核中')).toBeVisible()

  await openPage(founder, '/pages/my/myOrg/myOrganiz')
  await button(founder, /^角色配置/).click()
  await button(founder, '新增 +').click()
  await sheet(founder).getByRole('textbox').fill('文员')
  await answer(founder, '确定')
  const recover = await refuseCall(founder, loadMenus)
  await chooseFromMenu(row(founder, '文员'), '配置权限')
  await expect(button(founder, '重试')).toBeVisible()
  await expect(button(founder, '保存修改')).toBeHidden()
  recover()
  await button(founder, '重试').click()
  await screen(founder).getByRole('checkbox', { name: '销售退货单' }).click()
  await button(founder, '保存修改').click()
  await expectToast(founder, '保存成功')

  await openPage(founder, '/pages/my/myOrg/peopleManagement/index')
  await tab(founder, '加入审核').click()
  await button(founder, '审核').click()
  await field(founder, '角色').getByText('请选择').first().click()
  await turnWheelTo(founder, '文员')
  await button(founder, '审核通过').click()
  await expect(screen(founder).getByText('暂无数据')).toBeVisible()

  async function expectSalesMenu(entries: string[]) {
    await openTab(clerk, '经营')
    await button(clerk, '销售').click()
    await expectRoute(clerk, '/pages/information/sale/index')
    await expect(screen(clerk).getByText(/^(现货销售|期货销售|销售退货)单$/)).toHaveText(entries)
  }
  await button(clerk, '取消审核').click()
  await expect(screen(clerk).getByText('您已加入钱塘冻品')).toBeVisible()
  // He has the app open: his own page tells it that he is a member now.
  const reload = clerk.waitForResponse(/loginAfter/)
  await clerk.goBack()
  await reload
  await expectSalesMenu(['销售退货单'])

  await tab(founder, '人员管理').click()
  await chooseFromMenu(row(founder, '郑海涛'), '人员角色配置')
  await turnWheelTo(founder, '采购员')
  await expect(row(founder, '郑海涛')).toContainText('采购员')
  await chooseFromMenu(row(founder, '郑海涛'), '加为好友')
  await expectToast(founder, '等待对方验证')
  await clerk.goto('/')
  await expectSalesMenu([])
  await clerk.goBack()
  await button(clerk, '采购').click()
  await expect(screen(clerk).getByText('现货进货单')).toBeVisible()
})

test('who saves the rights of one tab is told of those that he has ticked on the other', async ({ page }) => {
  await signIn(page, SHEN)
  await openPage(page, '/pages/my/myOrg/roleaAlocation/index')
  await chooseFromMenu(row(page, '采购员'), '配置权限')
  const right = screen(page).getByRole('checkbox', { name: '销售', exact: true }).filter({ visible: true })
  await right.click()
  await tab(page, '功能权限').click()
  await right.click()
  await button(page, '保存修改').click()
  await expectToast(page, '保存成功')
  await page.goBack()
  await expect(sheet(page)).toContainText('需要分别保存')
  await answer(page, '取消')
  await tab(page, '页面权限').click()
  await expect(right).toBeChecked()
  await button(page, '保存修改').click()
  await expectToast(page, '保存成功')
  await page.goBack()
  await expectRoute(page, '/pages/my/myOrg/roleaAlocation/index')
})

test('a founding whose answer is lost reaches the business tab, also when the user is not read at once', async ({
  page,
}) => {
  await signIn(page, WU)
  await loseAnswer(page, saveGroup)
  const recover = await dropCall(page, loginAfter)
  await openTab(page, '经营')
  await button(page, '销售').click()
  await button(page, '创建组织').click()
  await field(page, '组织名称').getByRole('textbox').fill('钱塘冻品')
  const failedReload = page.waitForEvent('requestfailed', request => request.url().includes('loginAfter'))
  await button(page, '提交').click()
  await failedReload
  const reload = page.waitForResponse(/loginAfter/)
  recover()
  await reload
  await page.goBack()
  await expectRoute(page, '/pages/my/myOrg/joinOrganiz')
  await page.goBack()
  await button(page, '销售').click()
  await expectRoute(page, '/pages/information/sale/index')
})

test('a member quits with a hand-over; the organisation changes hands and is dissolved', async ({
  page: owner,
  openPhone,
  sandbox,
}) => {
  const [leaver] = await Promise.all([openPhone(LIN), signIn(owner, SHEN)])
  async function chooseColleague(label: string, name: string, notOffered: string) {
    await field(owner, label).click()
    await row(owner, name).getByRole('radio').click()
    await expect(row(owner, notOffered)).toBeHidden()
    await button(owner, /确[定认]/).click()
    await expect(field(owner, label)).toContainText(name)
  }

  await openFromMyTab(leaver, '我的组织')
  await expect(button(leaver, /^组织资料/)).toBeVisible()
  await expect(button(leaver, /^人员管理/)).toBeHidden()
  const release = await delayCall(leaver, loadMine)
  await button(leaver, /^设置/).click()
  await expectRoute(leaver, '/pages/my/myOrg/setting/index')
  await expect(field(leaver, '解散组织')).toBeHidden()
  release()
  await field(leaver, '退出组织').click()
  await answer(leaver, '提交申请')
  await expectToast(leaver, '提交申请成功!')

  await openFromMyTab(owner, '我的组织')
  const recoverRoles = await refuseCall(owner, listRoles)
  await button(owner, /^人员管理/).click()
  await chooseFromMenu(row(owner, '林晓燕'), '人员角色配置')
  await expect(sheet(owner)).toContainText('加载失败')
  recoverRoles()
  await answer(owner, '重试')
  await expect(sheet(owner)).toContainText('财务')
  await answer(owner, '关闭')

  // The second role is given while the list is still being read after the first.
  const sendMembers = await delayCall(owner, listMembers)
  for (const name of ['林晓燕', '周文博']) {
    await chooseFromMenu(row(owner, name), '人员角色配置')
    await turnWheelTo(owner, '财务')
    await expectToast(owner, '操作成功')
  }
  sendMembers()
  await expect(row(owner, '周文博')).toContainText('财务')

  await tab(owner, '退出审核').click()
  await button(owner, '审核').click()
  await chooseColleague('交接人', '周文博', '林晓燕')
  // The decision arrives, and its answer is lost: nothing is left to decide.
  await loseAnswer(owner, reviewQuit)
  await button(owner, '审核通过').click()
  await expect(screen(owner).getByText('暂无数据')).toBeVisible()
  expect(booksIn(sandbox).trades.filter(({ businessUserName }) => businessUserName === '林晓燕')).toEqual([])

  await openPage(leaver, '/pages/my/myOrg/checkOrganiz')
  await expect(screen(leaver).getByText('暂无待审核的加入申请')).toBeVisible()

  await owner.goBack()
  await button(owner, /^设置/).click()
  await field(owner, '创建者转移').click()
  await chooseColleague('请选择被转移人', '周文博', '沈国梁')
  await button(owner, '确定').click()
  await expect(field(owner, '退出组织')).toBeVisible()

  const heir = await openPhone(ZHOU)
  await openFromMyTab(heir, '我的组织')
  await button(heir, /^设置/).click()
  await field(heir, '解散组织').click()
  await answer(heir, '确定')
  await expectRoute(heir, '/pages/my/index')
  await expect(screen(heir).getByText('沪东冻品')).toBeHidden()
  await menuRow(heir, '我的组织').click()
  await expectRoute(heir, '/pages/my/myOrg/joinOrganiz')
})

test('an organisation is certified step by step, and no papers stay on the phone', async ({
  page,
  sandbox,
}) => {
  await signIn(page, UNCERTIFIED)
  const STATUS = '/pages/my/myOrg/orgApprove/startApprove'
  const certification = () =>
    sandbox.state.uac.companies.find(({ groupId }) => groupId === '605')!.certification!

  async function upload(name: string) {
    await pickPicture(button(page, name))
    await expect(button(page, `删除${name}`)).toBeVisible()
  }
  async function leaveSlowStep(route: string) {
    await expect(page.getByText('正在提交')).toBeVisible()
    await page.clock.fastForward(6000)
    await page.goBack()
    await answer(page, '离开')
    await expectRoute(page, route)
  }
  async function submitAndEarn(grade: string, meanwhile?: () => Promise<void>) {
    await button(page, '提交资料').click()
    await meanwhile?.()
    await expectRoute(page, STATUS)
    await expect(button(page, '取消审核')).toBeVisible()
    expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/legalData|groupAttachment/)
    certification().reviewedAt = 0
    await page.goBack()
    await expect(button(page, /^组织认证/).getByRole('img', { name: grade, exact: true })).toBeVisible()
    await button(page, /^组织认证/).click()
  }

  await openFromMyTab(page, '我的组织')
  const recover = await refuseCall(page, loadCertification)
  await button(page, /^组织认证/).click()
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '开始认证')).toBeDisabled()
  recover()
  await button(page, '重试').click()
  await button(page, '开始认证').click()
  await screen(page).getByRole('radio', { name: '民营企业（未上市）' }).click()
  await button(page, '我已知晓，开始认证').click()
  await upload('营业执照正面')
  await upload('法人身份证人像面')
  await button(page, '提交资料').click()
  await expectToast(page, '请上传完整相关证件')
  await upload('法人身份证国徽面')
  // The user leaves the wizard during a slow submission.
  const sendPapers = await delayCall(page, submitPapers)
  await page.clock.install()
  await submitAndEarn('B', async () => {
    await leaveSlowStep('/pages/my/myOrg/orgApprove/submitApprove')
    await page.goBack()
    await expectRoute(page, STATUS)
    await expect(button(page, '开始认证')).toBeEnabled()
    sendPapers()
  })

  // The second step now stands right above the status page. A passed check outlives the choice of the letter.
  await button(page, '继续认证').click()
  await field(page, '法人姓名').getByRole('textbox').fill('孙立强')
  await field(page, '法人身份证号码').getByRole('textbox').fill('37020219750101001X')
  expect(await asksBeforeReload(page)).toBe(true)
  await button(page, '点击开始人脸识别认证').click()
  await page.getByRole('button', { name: '模拟通过' }).click()
  await expect(field(page, '法人姓名').getByRole('textbox')).toBeDisabled()
  await screen(page).getByRole('radio', { name: '上传加盖企业公章授权函' }).click()
  await upload('加盖企业公章授权函正面')
  await button(page, '继续认证').click()
  const taxes = screen(page).getByRole('region', { name: '近6月纳税申报证明' })
  await pickPicture(taxes.getByRole('button', { name: '添加图片' }))
  await expect(taxes).toContainText('已上传1个附件')

  // Now during a slow upload, and only to the step before.
  const finishUpload = await delayCall(page, '/oss/minio/upload')
  await submitAndEarn('A', async () => {
    await expectToast(page, '正在提交~')
    await leaveSlowStep('/pages/my/myOrg/orgApprove/scanFace')
    finishUpload()
  })
  expect(certification().legalIdentify).toBe(true)
  expect(certification().attachments.map(({ attachmentType }) => attachmentType)).toEqual([
    130, 10, 20, 30, 100,
  ])
})
