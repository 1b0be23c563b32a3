import type { Page } from '@playwright/test'
import * as plans from '../src/api/info/factorPlans.ts'
import * as factors from '../src/api/info/factors.ts'
import {
  answerCall,
  button,
  delayCall,
  dropCall,
  expect,
  expectRoute,
  field,
  loseAnswer,
  openPage,
  openTab,
  refuseCall,
  row,
  rows,
  screen,
  sheet,
  SHEN,
  tab,
  test,
  watchCall,
} from './fixtures.ts'

const TAB = '/pages/cia/index'
const BUILDING = '/pages/cia/factorAdd/index'
const SETTING = '/pages/cia/factorConfig/index'

test.use({ user: SHEN })

const choose = (page: Page, name: string) => tab(page, name).click()
const dropDown = (page: Page, name: string) => screen(page).getByRole('combobox', { name, exact: true })
const result = (page: Page) => screen(page).getByRole('status').filter({ hasText: '结果：' })
const balance = (page: Page) => screen(page).getByLabel('配置您认为的平衡点')

async function pick(page: Page, list: string, name: string) {
  await dropDown(page, list).click()
  await screen(page).getByRole('option', { name }).click()
}

async function agree(page: Page) {
  await sheet(page).getByRole('button', { name: '确认' }).click()
  await expect(sheet(page)).toBeHidden()
}

async function openPlans(page: Page) {
  await openTab(page, '情报')
  await choose(page, '因子')
  await choose(page, '我的方案')
  await expect(dropDown(page, '方案')).toHaveText('巴西牛前四季度')
}

test('reads a factor and sets a reminder on it, while the plans are slow to come', async ({ page }) => {
  await delayCall(page, plans.list)
  const asked = watchCall(page, plans.list)
  await openTab(page, '情报')
  await expect.poll(() => asked.length).toBe(1)
  await choose(page, '因子')
  await choose(page, '供给因子')
  await row(page, '港口冷库库存').click()
  await expect(screen(page).locator('canvas')).toBeVisible()
  await expect(screen(page).getByText('平衡点', { exact: true })).toBeVisible()
  await expect(screen(page).getByText('我的配置')).toBeHidden()

  const dates = screen(page).locator('time')
  await expect(dates).toHaveCount(10)
  await dates.last().scrollIntoViewIfNeeded()
  await expect(dates).toHaveCount(20)

  await button(page, '提醒').click()
  await expect(screen(page)).toContainText('港口冷库库存')
  const rise = field(page, '数值涨到：')
  await rise.getByRole('textbox').fill('1')
  await rise.getByRole('switch').click()
  const release = await delayCall(page, factors.load)
  await button(page, '完成').click()
  await expectRoute(page, '/pages/cia/factorDetail/index')

  // The bell waits for the read that knows the new reminder.
  await button(page, '提醒').click()
  await expect(screen(page).getByRole('status')).toContainText('加载中')
  release()
  await expect(rise.getByRole('textbox')).toHaveValue('1')
  await button(page, '返回').click()
  await expectRoute(page, '/pages/cia/factorDetail/index')
  await button(page, '返回').click()
  await openPage(page, '/pages/cia/subPackage/allRemind/index')
  await choose(page, '因子')
  await expect(rows(page)).toHaveText([/港口冷库库存/])
})

test('plans that did not come say so in their own block, and a lost copy is found in the list', async ({
  page,
}) => {
  const recover = await refuseCall(page, plans.load)
  const refused = page.waitForResponse(/queryAppFactorPlanDetail/)
  await openTab(page, '情报')
  await refused
  // Drawn behind the news by now.
  await expect(screen(page).locator('.factor-use').getByText('加载失败')).toBeAttached()
  expect(await page.getByText('获取因子方案详情失败').count()).toBe(0)
  await choose(page, '因子')
  await choose(page, '我的方案')
  recover()
  await button(page, '重试').click()
  await expect(dropDown(page, '方案')).toHaveText('巴西牛前四季度')

  await pick(page, '方案', '演示配置方案')
  await loseAnswer(page, plans.copyDemo)
  await button(page, '复制方案').click()
  await sheet(page).getByRole('textbox').fill('羊肉')
  await agree(page)
  await expect(page.getByText('内容可能已经保存')).toBeVisible()
  await pick(page, '方案', '羊肉')
  await expect(button(page, '编辑方案')).toBeVisible()
})

test('a setting is saved as it came, or with the one digit that the user changed', async ({ page }) => {
  const saves = watchCall(page, plans.save)
  await answerCall(page, plans.save, null)
  for (const [balancePointValueDesc, balancePointValue, keys, saved] of [
    ['5,200', 5200, undefined, 5200],
    ['5,200', 5200, ['End', 'Backspace', '7'], 5207],
    ['-1.50', -1.5, [], -1.5],
    [null, 12, [], 12],
  ] as const) {
    const range = { valueMinDesc: '-10', valueMaxDesc: '9,000' }
    await answerCall(page, factors.load, { id: 1, ...range, balancePointValue, balancePointValueDesc })
    await openPage(page, `${SETTING}?mode=edit&factorId=1`)
    await expect(balance(page)).toHaveValue(balancePointValueDesc ?? String(balancePointValue))
    if (keys) await balance(page).click()
    for (const key of keys ?? []) await page.keyboard.press(key)
    await button(page, '完成').click()
    await expect(screen(page)).not.toHaveAttribute('data-route', SETTING)
    const [setting] = saves.at(-1)!.postDataJSON().infoFmFactorPlanDetailSaveList
    expect(setting).toMatchObject({ balancePointValue: saved, defaultWeightLevel: 10 })
  }
})

test('builds a plan, changes a factor in it, and has it calculated', async ({ page }) => {
  await openPlans(page)
  const reconnect = await dropCall(page, plans.candidates)
  await button(page, '新增方案').click()
  await expect(button(page, '加载失败，点击重试')).toHaveCount(3)
  await reconnect()
  const supply = field(page, '供给因子')
  await supply.getByRole('button').click()
  await expect(supply.locator('article')).toHaveCount(7)
  await supply
    .locator('article')
    .last()
    .evaluate(last => last.scrollIntoView())
  await expect(button(page, '确认创建')).toBeDisabled()

  await row(page, '巴西屠宰量').click()
  await balance(page).fill('99999。12')
  await expect(balance(page)).toHaveValue('99999.12')
  const recover = await refuseCall(page, plans.coefficient, '服务繁忙')
  await button(page, '完成').click()
  await expect(page.getByText('服务繁忙')).toBeVisible()
  await expectRoute(page, SETTING)
  await expect(balance(page)).toHaveValue(/^\d{3}$/)
  const preview = (await screen(page).locator('output').innerText()).replace(' ', '')
  expect(preview).toMatch(/^看多\d+\.\d{4}%$/)
  await recover()
  await button(page, '完成').click()
  await expectRoute(page, BUILDING)
  await expect(row(page, '巴西屠宰量')).toContainText(preview)
  await expect(screen(page)).toContainText('已选：1个')

  const name = screen(page).getByPlaceholder('请输入方案名称')
  await name.fill(' 巴西牛前四季度 ')
  await button(page, '确认创建').click()
  await expect(page.getByText('该方案名称已存在')).toBeVisible()
  await name.fill('牛腱&牛腩 100%')
  await button(page, '确认创建').click()
  await expectRoute(page, TAB)
  await expect(screen(page)).toContainText('1个因子参与运算/1多/0空')
  await button(page, '开始计算').click()
  await expect(result(page)).toHaveText(`结果：${preview}`)

  await button(page, '编辑方案').click()
  await button(page, '删除因子').click()
  await agree(page)
  await expect(page.getByText('因子数不能为0')).toBeVisible()
  await row(page, '巴西屠宰量').click()
  await screen(page).getByRole('switch').click()
  await button(page, '完成').click()
  await expectRoute(page, TAB)
  await expect(dropDown(page, '方案')).toHaveText('牛腱&牛腩 100%')
  await expect(result(page)).toHaveText('结果：')
  await pick(page, '计算方法', '加权平均')
  await expect(result(page)).toHaveText(`结果：${preview.replace('看多', '看空')}`)
})

test('copies the demo plan, trims and extends the copy, and deletes the last plan', async ({ page }) => {
  await openPlans(page)
  await pick(page, '方案', '演示配置方案')
  await button(page, '复制方案').click()
  await sheet(page).getByRole('textbox').fill(' 演示配置方案 ')
  await sheet(page).getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('请先修改方案名称')).toBeVisible()
  await sheet(page).getByRole('textbox').fill('../期货/现货?')
  await agree(page)
  await expect(dropDown(page, '方案')).toHaveText('../期货/现货?')

  await button(page, '编辑方案').click()
  await row(page, '美元兑人民币').getByRole('button').click()
  await agree(page)
  await expect(rows(page)).toHaveCount(5)
  await button(page, '开始计算').click()
  await expect(page.getByText('请完成编辑后计算')).toBeVisible()
  await button(page, '添加新因子').click()
  await expectRoute(page, BUILDING)
  await row(page, '玉米现货价').click()
  await expect(balance(page)).toHaveValue('2,380.00')
  await button(page, '完成').click()
  await button(page, '确认').click()
  await expectRoute(page, TAB)
  await expect(rows(page)).toHaveCount(6)
  await row(page, '玉米现货价').click()
  await expect(screen(page)).toContainText('平衡点：2,380.00')
  await button(page, '返回').click()

  await answerCall(page, plans.list, [])
  await button(page, '删除方案').click()
  await agree(page)
  await expect(rows(page)).toHaveCount(0)
  await expect(dropDown(page, '方案')).toHaveText('')
})
