import type { Page } from '@playwright/test'
import { entries } from '../src/api/dictionaries.ts'
import * as jobs from '../src/api/social/recruitment.ts'
import { byTags } from '../src/api/uac/findPeople.ts'
import { loadProfile } from '../src/api/uac/user.ts'
import {
  button,
  expect,
  expectToast,
  field,
  openPage,
  refuseCall,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

async function openResource(page: Page, name: string) {
  await button(page, '行业资源').click()
  await button(page, name).click()
}

test('a job is published, edited and closed; only members of an organisation may', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openResource(page, '招聘职位')
  await button(page, '发布招聘职位').click()
  await field(page, '职位名称').getByRole('textbox').fill('仓库主管')
  for (const [label, choice] of Object.entries({
    学历要求: '高中',
    公司规模: '50-99人',
    工作经验: '1-3年',
  })) {
    await field(page, label).getByText('请选择').first().click()
    await turnWheelTo(page, choice)
  }
  await field(page, '工作地点').getByText('请选择').click()
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await screen(page).getByPlaceholder('请输入最小值').fill('8。5')
  await screen(page).getByPlaceholder('请输入最大值').fill('12')
  await screen(page).getByPlaceholder('请填写职位要求').fill('管过冷库')
  await screen(page).getByPlaceholder('请填写公司介绍').fill('做南美牛肉')
  const saves = watchCall(page, jobs.save)
  await button(page, '发布').dblclick()

  const job = rows(page).filter({ hasText: '仓库主管' })
  await expect(job).toContainText('8.5k-12k')
  expect(saves).toHaveLength(1)
  await job.getByRole('button', { name: '查看详情' }).click()
  await button(page, '修改职位').click()
  await screen(page).getByPlaceholder('请填写职位要求').fill('管过万吨冷库')
  await button(page, '保存').click()
  await button(page, '关闭职位').waitFor()
  await expect(screen(page).getByText('管过万吨冷库')).toBeVisible()
  // Changed on another phone meanwhile: the second tap is about the job as it is now.
  sandbox.state.social.jobs.find(({ positionName }) => positionName === '仓库主管')!.version++
  await button(page, '关闭职位').click()
  await expect(page.getByText('数据已被他人修改')).toBeVisible()
  await button(page, '关闭职位').click()
  await expect(job).toContainText('已关闭')

  const wu = await openPhone('13800000011')
  await openResource(wu, '招聘职位')
  await button(wu, '发布招聘职位').click()
  await sheet(wu).getByRole('button', { name: '否' }).click()
  await refuseCall(wu, loadProfile, '用户不存在')
  await button(wu, '查看详情').first().click()
  await expect(wu.getByText('用户不存在')).toBeVisible()
  await expect(rows(wu)).toContainText('仓库主管')
})

test('people are found by tags and in the address book, where a search keeps the ticks', async ({ page }) => {
  const recover = await refuseCall(page, entries.uac)
  await openResource(page, '标签搜索')
  await expect(button(page, '重试')).toHaveCount(2)
  recover()
  await button(page, '重试').first().click()
  await expect(button(page, '搜索资源')).toBeDisabled()
  await button(page, '加工厂').click()
  await button(page, '公司已通过组织认证').click()
  const searches = watchCall(page, byTags)
  await button(page, '搜索资源').click()
  await expect(rows(page).first()).toContainText('职位：厂长')
  expect(searches[0]!.postDataJSON()).toEqual({ userTags: [3], goodsCategorys: [], isIdentification: 2 })

  await openPage(page, '/pages/index/Resources/findFriend/findFriend')
  await page.evaluate(() => (window.__phone = { contacts: null }))
  await button(page, '从通讯录导入').click()
  await expect(screen(page).getByText('无法读取通讯录')).toBeVisible()
  await page.goBack()
  await page.evaluate(() => (window.__phone = {}))
  await button(page, '从通讯录导入').click()
  await screen(page).getByRole('checkbox', { name: '赵敏' }).click()
  await screen(page).getByPlaceholder('请输入姓名、手机号').fill('0010')
  await expect(screen(page).getByRole('checkbox')).toHaveCount(1)
  await screen(page).getByRole('checkbox').click()
  await button(page, '确认').click()
  await expect(rows(page)).toHaveText([/赵敏/, /孙立强/])
})

test('the map shows who and what is near, and an activity is created from its list', async ({ page }) => {
  await page.evaluate(() => (window.__phone = { location: null }))
  await openResource(page, '附近的人')
  await expect(button(page, '重试')).toBeVisible()
  await button(page, '查看列表').click()
  await expect(screen(page).getByText('加载失败')).toBeVisible()
  await page.evaluate(() => (window.__phone = {}))
  await button(page, '重试').click()
  await expect(rows(page).first()).toContainText('离我110m')

  await button(page, '查看地图').click()
  const tiles = screen(page).locator('.leaflet-tile-loaded')
  await expect(tiles.first()).toHaveAttribute('src', /tiles\/16\//)
  for (let taps = 0; taps < 3; taps++) await button(page, '放大').click()
  await expect(tiles.first()).toHaveAttribute('src', /tiles\/18\//)
  await button(page, '缩小').click()
  await screen(page).getByAltText('林晓燕').click()
  await expect(rows(page)).toContainText('职位：销售专员')
  await expect(button(page, '放大')).toBeHidden()
  await screen(page)
    .locator('.map-view')
    .click({ position: { x: 60, y: 30 } })
  await expect(rows(page)).toBeHidden()

  // As a browser tells a position: without an address.
  await page.evaluate(async () => {
    const { location } = await (await fetch('/oss/phone')).json()
    window.__phone = {
      location: { ...location, address: { province: '', city: '', district: '', street: '' } },
    }
  })
  await screen(page).getByRole('tab', { name: '附近活动' }).click()
  await expect(screen(page).getByText('上海市浦东新区世纪大道88号')).toBeVisible()
  await screen(page).getByAltText('陈嘉豪').click()
  await rows(page).getByText('活动时间').click()
  await button(page, '收起').click()
  await expect(button(page, '展开')).toBeVisible()

  await button(page, '查看列表').click()
  await button(page, '创建附近活动').click()
  await expect(screen(page).getByPlaceholder('请输入详细地址')).toBeDisabled()
  await screen(page).getByText('请选活动时间').click()
  const today = sheet(page).locator('.van-calendar__day:not(.van-calendar__day--disabled)').first()
  await today.click()
  await today.click()
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await screen(page).getByPlaceholder('请输入活动简介').fill('牛腱品鉴')
  await button(page, '请选择位置').click()
  await sheet(page).getByText('沪东商务中心').click()
  await button(page, '确定').click()
  await screen(page).getByPlaceholder('请输入详细地址').fill('沪东商务中心8楼')
  await button(page, '确认').click()
  await expectToast(page, '发布成功！')
  await expect(rows(page).first()).toContainText(/离我40m.*牛腱品鉴.*上海市浦东新区沪东商务中心8楼/)
})
