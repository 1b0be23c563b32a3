import type { Page } from '@playwright/test'
import {
  answer,
  booksIn,
  button,
  expect,
  field,
  LIN,
  openTab,
  rows,
  screen,
  searchBox,
  sheet,
  SHEN,
  signIn,
  test,
  turnWheelTo,
} from './fixtures.ts'

async function openBusiness(page: Page, mobile: string, ...path: string[]) {
  await signIn(page, mobile)
  await openTab(page, '经营')
  for (const name of path) await screen(page).getByText(name, { exact: true }).first().click()
}

test('the owner finds goods, adds one and changes it', async ({ page, sandbox }) => {
  await openBusiness(page, SHEN, '档案', '商品管理')

  await test.step('searches, and comes back to the same place', async () => {
    await searchBox(page).fill('牛腱')
    await expect(rows(page)).toHaveCount(1)
    await screen(page).getByRole('button', { name: '清除' }).click()
    await expect(rows(page)).toHaveCount(10)

    await screen(page).getByText('排序').click()
    await turnWheelTo(page, '库存（由高到低）')
    const stocks = async () =>
      (await rows(page).allInnerTexts()).map(text => Number(text.match(/库存.*：(.*)/)![1]!.replace(',', '')))
    const isFalling = (figures: number[]) =>
      figures.length > 1 && figures.every((figure, index) => index === 0 || figure <= figures[index - 1]!)
    await expect.poll(async () => isFalling(await stocks())).toBe(true)
    await rows(page).last().scrollIntoViewIfNeeded()
    await expect(rows(page).nth(12)).toBeAttached()
    const name = await rows(page).nth(12).innerText()
    await rows(page).nth(12).getByLabel('更多').click()
    await screen(page).getByRole('menuitem', { name: '编辑' }).click()
    await expect(field(page, '商品名称').getByRole('textbox')).not.toHaveValue('')
    await page.goBack()
    await expect(rows(page).nth(12)).toHaveText(name, { useInnerText: true })
    await expect(rows(page).nth(12)).toBeInViewport()
  })

  const name = field(page, '商品名称').getByRole('textbox')

  await test.step('is asked before goods of the same kind are added', async () => {
    const category = screen(page)
      .getByText(/^(全部品类|羊肉)$/)
      .first()
    await category.click()
    await turnWheelTo(page, '羊肉')
    await expect(rows(page).first()).toContainText('羊')
    const lamb = await rows(page).allTextContents()
    await button(page, '新增').click()
    await button(page, '保存').click()
    await expect(page.getByText('请输入商品名称')).toBeVisible()
    await name.fill('牛腱子')
    await field(page, '商品分类').getByText('请选择').click()
    await turnWheelTo(page, '牛肉')
    await field(page, '原产国').getByText('请选择').click()
    await sheet(page).getByRole('button', { name: '巴西' }).click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await field(page, '厂号').getByText('请选择').click()
    await turnWheelTo(page, 'SIF 337')
    await field(page, '规格').getByText('请选择').click()
    await turnWheelTo(page, '去骨')
    await button(page, '保存').click()
    await expect(sheet(page)).toContainText('商品库中存在重复商品')
    await sheet(page).getByRole('button', { name: '取消' }).click()
    await name.fill('牛腱子（小包装）')
    await button(page, '保存').dblclick()
    await expect(page.getByText('提交成功')).toBeVisible()
    // What was filtered before stays so.
    await expect(rows(page)).toHaveText(lamb)
    await category.click()
    await turnWheelTo(page, '全部品类')
    await searchBox(page).fill('小包装')
    await expect(rows(page)).toHaveCount(1)
    await expect(rows(page)).toContainText('巴西 SIF 337')
  })

  await test.step('reads that a colleague was faster, and keeps what he typed', async () => {
    await rows(page).getByLabel('更多').click()
    await screen(page).getByRole('menuitem', { name: '编辑' }).click()
    await expect(name).toHaveValue('牛腱子（小包装）')
    booksIn(sandbox).goods.at(-1)!.version++
    await name.fill('牛腱子 10kg')
    await button(page, '保存').click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('数据已被他人修改，请刷新后重试')).toBeVisible()
    await expect(name).toHaveValue('牛腱子 10kg')
    await answer(page, '先看一看')
  })

  await test.step('deletes what no document needs', async () => {
    const remove = async (goods: string) => {
      await searchBox(page).fill(goods)
      await expect(rows(page)).toHaveCount(1)
      await rows(page).getByLabel('更多').click()
      await screen(page).getByRole('menuitem', { name: '删除' }).click()
    }
    await page.goBack()
    await remove('牛霖')
    await expect(sheet(page)).toContainText('无法删除')
    await expect(sheet(page)).toContainText('现货进货单')
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await remove('小包装')
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('删除成功')).toBeVisible()
    await expect(rows(page)).toHaveCount(0)
  })

  await test.step('what a colleague has deleted goes after the refusal', async () => {
    const { goods } = booksIn(sandbox)
    goods.push({ ...goods.at(-1)!, id: 'sample', goodsName: '牛腱子（样品）' })
    await searchBox(page).fill('样品')
    await expect(rows(page)).toHaveCount(1)
    goods.pop()
    await rows(page).getByLabel('更多').click()
    await screen(page).getByRole('menuitem', { name: '删除' }).click()
    await answer(page, '确定')
    await expect(rows(page)).toHaveCount(0)
  })
})

test('a warehouse is chosen from a list, once', async ({ page }) => {
  await openBusiness(page, SHEN, '档案', '商品管理')
  const total = screen(page).getByText('库存总数')
  await expect(total).toHaveText(/\d/)
  const all = await total.innerText()

  await screen(page).getByText('全部店仓').click()
  await expect(screen(page).getByRole('radio', { name: '全部店仓' })).toBeChecked()
  await screen(page).getByRole('radio', { name: '天津港东疆冷库' }).click()
  await button(page, '确认').dblclick()
  await expect(screen(page).getByRole('tab', { name: '商品' })).toBeVisible()
  await expect(total).not.toHaveText(all)
  await expect(total).toHaveText(/\d/)
  const some = await total.innerText()

  await test.step('leaving the list changes nothing', async () => {
    await screen(page).getByText('天津港东疆冷库').click()
    await expect(screen(page).getByRole('radio', { name: '天津港东疆冷库' })).toBeChecked()
    await screen(page).getByRole('radio', { name: '默认店仓' }).click()
    await page.goBack()
    await expect(total).toHaveText(some)
  })

  await test.step('all of them are a choice, too', async () => {
    await screen(page).getByText('天津港东疆冷库').click()
    await screen(page).getByRole('radio', { name: '全部店仓' }).click()
    await button(page, '确认').click()
    await expect(total).toHaveText(all)
  })
})

test('the clerk finds the sales of two customers', async ({ page }) => {
  await openBusiness(page, LIN, '销售', '现货销售单')
  const total = screen(page).getByText('销售合计')
  await expect(total).toHaveText(/\d/)
  const all = await total.innerText()

  const openFilter = () => screen(page).getByRole('button', { name: '筛选' }).click()
  await openFilter()
  await screen(page).getByText('客户', { exact: true }).click()
  await screen(page).getByRole('checkbox', { name: '望潮酒店采购部' }).click()
  await searchBox(page).fill('三江口')
  await expect(rows(page)).toHaveCount(1)
  await screen(page).getByRole('checkbox', { name: '三江口冻品商行' }).click()
  await button(page, '确认').click()
  await expect(screen(page).getByText('已选择2项')).toBeVisible()
  await expect(total).toHaveText(all)
  await button(page, '确定').click()
  await expect(total).not.toHaveText(all)
  for (const name of await rows(page).getByRole('heading').allInnerTexts())
    expect(['望潮酒店采购部', '三江口冻品商行']).toContain(name)

  await openFilter()
  await button(page, '重置').click()
  await expect(total).toHaveText(all)
})
