import { writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { booksOf } from '../sandbox/erp/state.ts'
import * as categories from '../src/api/erp/category.ts'
import * as customers from '../src/api/erp/customer.ts'
import * as statistics from '../src/api/erp/productStatistics.ts'
import {
  answer,
  button,
  chooseFromMenu,
  delayCall,
  expect,
  expectRoute,
  expectToast,
  field,
  input,
  openPage,
  refuseCall,
  region,
  row,
  rows,
  screen,
  searchBox,
  sheet,
  SHEN,
  test,
  turnWheelTo,
  watchCall,
} from './fixtures.ts'

const ARCHIVES = '/pages/information/archives'

test.use({ user: SHEN })

async function choose(page: Page, label: string, option: string) {
  await field(page, label).getByText('请选择').click()
  await turnWheelTo(page, option)
}

test('a missing customer is written down in the middle of a sale', async ({ page, sandbox }) => {
  const books = booksOf(sandbox.state, '601')
  const memo = screen(page).getByPlaceholder(/备注/)
  await openPage(page, '/pages/information/sale/invoice/form')
  await memo.fill('周五前送到')
  await field(page, '客户名称').getByText('请选择').click()
  await searchBox(page).fill('江湾路')
  const recoverCategories = await refuseCall(page, categories.list)
  await button(page, '新增客户').click()

  await test.step('a picture of more than 10 MB is refused', async () => {
    const path = test.info().outputPath('shop.png')
    await writeFile(path, Buffer.alloc(10 * 1024 * 1024 + 1))
    const chooser = page.waitForEvent('filechooser')
    await button(page, '更换头像').click()
    await (await chooser).setFiles(path)
    await expect(page.getByText('文件最大只能传10M')).toBeVisible()
    await expect(screen(page).getByAltText('头像')).toHaveAttribute('src', /default-user-img/)
  })

  await test.step('with two addresses; an empty one is dropped', async () => {
    await expectRoute(page, `${ARCHIVES}/member/customer/form`)
    await input(page, '客户名称').fill('江湾路烤肉店')
    await input(page, '联系电话').fill('021-65550123')
    await field(page, '收货地址').click()
    await button(page, '添加收货地址').click()
    await button(page, '添加收货地址').click()
    await region(page, '收货地址1').getByRole('textbox').fill('东江湾路 188 号')
    await region(page, '收货地址3').getByText('请选择').click()
    await answer(page, '确定')
    await button(page, '确认').click()
    await expect(field(page, '收货地址')).toContainText('一共设置2个地址')

    await field(page, '收货地址').click()
    await region(page, '收货地址1').getByRole('textbox').fill('写错了')
    await page.goBack()
    await button(page, '保存').click()
    await expect(page.getByText('请选择客户分类')).toBeVisible()
    await field(page, '客户分类').getByText('请选择').first().click()
    await expect(sheet(page)).toContainText('加载失败')
    recoverCategories()
    await answer(page, '重试')
    await turnWheelTo(page, '默认分类')
    await button(page, /附加信息/).click()
    await field(page, '出生日期').click()
    await turnWheelTo(page, '1983')
    await expect(field(page, '出生日期')).toContainText('1983-01-01')
    const saves = watchCall(page, customers.save)
    await button(page, '保存').dblclick()
    await expect
      .poll(() => saves.map(save => save.postDataJSON()))
      .toMatchObject([{ contactPersonBirthday: '1983-01-01', memo: null, qq: null }])
  })

  await test.step('the sale goes on with all that was typed', async () => {
    await expect(rows(page)).toHaveCount(1)
    await screen(page).getByRole('radio', { name: '江湾路烤肉店' }).click()
    await button(page, '确认').click()
    await expect(field(page, '客户名称')).toContainText('江湾路烤肉店')
    await expect(memo).toHaveValue('周五前送到')
  })

  await test.step('he can’t be saved without his addresses, and takes another’s name only after a question', async () => {
    await openPage(page, `${ARCHIVES}/member/customer/view?id=${books.customers.at(-1)!.id}`)
    const recover = await refuseCall(page, customers.loadAddresses)
    await button(page, '编辑').click()
    await expect(button(page, '重试')).toBeVisible()
    await expect(button(page, '保存')).toHaveCount(0)
    recover()
    await button(page, '重试').click()
    await input(page, '客户名称').fill('望潮酒店采购部')
    await button(page, '保存').click()
    await expect(sheet(page)).toContainText('您确认要编辑此客户的信息吗？')
    await answer(page, '确定')
    await expect(sheet(page)).toContainText('客户列表中存在重名客户')
    await answer(page, '确定')
    await expectRoute(page, `${ARCHIVES}/member/customer/view`)
    await expect(screen(page).getByRole('tabpanel')).toContainText('望潮酒店采购部')
    await screen(page).getByText('已设置2个地址').click()
    await expect(region(page, '收货地址1')).toContainText('东江湾路 188 号')
  })
})

test('a combination is put together, looked at and deleted', async ({ page, sandbox }) => {
  const [first, second] = booksOf(sandbox.state, '601').packages[0]!.erpArchivesPackageGoodsVos!
  await openPage(page, `${ARCHIVES}/product/combination/form?jumpType=2`)
  await input(page, '组合名称').fill('火锅双拼')
  await choose(page, '组合分类', '牛肉')
  await field(page, '原产国').getByText('请选择').click()
  await answer(page, first!.countryDesc!)
  await answer(page, '确定')
  await choose(page, '厂号', first!.plantNo!)

  for (const { goodsName } of [first!, second!]) {
    await button(page, /添加商品/).click()
    await screen(page).getByRole('radio', { name: goodsName, exact: true }).click()
    await button(page, '确认').click()
    await rows(page).filter({ hasText: goodsName }).getByRole('textbox').fill('60')
  }
  await button(page, '保存').click()
  await expect(page.getByText('商品比例相加要等于100%')).toBeVisible()
  await rows(page).last().getByRole('textbox').fill('40')
  await button(page, '保存').click()

  await expectRoute(page, `${ARCHIVES}/product/index`)
  await rows(page).filter({ hasText: '火锅双拼' }).click()
  await expect(rows(page)).toHaveText([/60%/, /40%/])
  await button(page, /删除/).click()
  await answer(page, '确定')
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(rows(page)).toHaveCount(2)
  await expect(rows(page).filter({ hasText: '火锅双拼' })).toHaveCount(0)
})

test('the figures of goods answer the newest filter', async ({ page, sandbox }) => {
  const goods = booksOf(sandbox.state, '601').goods.find(({ goodsName }) => goodsName === '牛腩')!
  const asked = watchCall(page, statistics.salesByCustomer)
  await openPage(page, `${ARCHIVES}/product/goods/view?id=${goods.id}`)

  await test.step('a swipe turns to them', async () => {
    const pane = screen(page).getByRole('tabpanel')
    for (const [type, clientX] of [
      ['touchstart', 300],
      ['touchmove', 120],
      ['touchend', 120],
    ] as const)
      await pane.first().dispatchEvent(type, { touches: [{ identifier: 0, clientX, clientY: 300 }] })
    await expect(screen(page).getByRole('tab', { name: '数据统计' })).toHaveAttribute('aria-selected', 'true')
  })

  await test.step('a late answer for today does not replace the year', async () => {
    let release = () => {}
    const held = new Promise<void>(resolve => (release = resolve))
    const result = { actualSaleNumTotalDesc: '0.5' }
    const path = `**${statistics.salesTotals.declaration.path}`
    await page.route(path, route => held.then(() => route.fulfill({ json: { code: 200, result } })), {
      times: 1,
    })
    await screen(page).getByRole('tab', { name: '销售价格' }).click()
    await screen(page).getByText('本日').first().click()
    await turnWheelTo(page, '本年')
    const sold = screen(page).getByRole('figure', { name: '实际销售(kg)' })
    await expect(sold).toHaveText(/\d,\d{3}/)
    const late = page.waitForResponse(path)
    release()
    await late
    await region(page, '客户统计').getByRole('button', { name: '实际销售↓' }).click()
    await expect.poll(() => asked.at(-1)!.postDataJSON()).toMatchObject({ dayType: '4', sortFlag: 2 })
    await expect(sold).toHaveText(/\d,\d{3}/)
  })

  await test.step('a warehouse narrows them', async () => {
    const { id, storageName } = booksOf(sandbox.state, '601').storages[1]!
    await button(page, /选择店仓/).click()
    await screen(page).getByRole('radio', { name: storageName }).click()
    await button(page, '确认').click()
    await expect.poll(() => asked.at(-1)!.postDataJSON()).toMatchObject({ storageIds: [id], sortFlag: 2 })
  })

  await test.step('figures that could not be loaded say so', async () => {
    const recover = await refuseCall(page, statistics.stockTotals)
    await screen(page).getByRole('tab', { name: '库存情况' }).click()
    await expect(button(page, '加载失败，点击重试')).toBeVisible()
    recover()
    await button(page, '加载失败，点击重试').click()
    await expect(screen(page).getByRole('figure', { name: '库存均价（￥）' })).toHaveText(/\d\.\d\d/)
  })
})

test('each section of a supplier’s figures has a range of its own', async ({ page, sandbox }) => {
  await openPage(
    page,
    `${ARCHIVES}/member/supplier/view?id=${booksOf(sandbox.state, '601').suppliers[0]!.id}`,
  )
  await screen(page).getByRole('tab', { name: '数据统计' }).click()
  const bought = screen(page).getByRole('figure', { name: '实际进货量（kg）' })
  const paid = screen(page).getByRole('figure', { name: '付款金额（￥）' })
  for (const figure of [bought, paid]) await expect(figure).toHaveText(/\d,\d{3}/)
  const [boughtEver, paidEver] = [await bought.textContent(), await paid.textContent()]

  await region(page, '采购情况').getByText('时间筛选').click()
  await sheet(page).getByRole('button', { name: '1', exact: true }).click()
  await answer(page, '确定')
  await expect(region(page, '采购情况')).toContainText(/-01 - .*-01/)
  await expect(bought).not.toHaveText(boughtEver!)
  await expect(paid).toHaveText(paidEver!)

  await test.step('a bank account with letters and blanks is saved', async () => {
    await button(page, '编辑').click()
    await button(page, /附加信息/).click()
    await input(page, '银行账户').fill('DE89 3704 0044')
    await button(page, '保存').click()
    await answer(page, '确定')
    await expectToast(page, '提交成功')
  })
})

test('accounts and categories are kept in order', async ({ page }) => {
  await test.step('an account of one’s own is added and deleted; cash stays', async () => {
    await openPage(page, `${ARCHIVES}/account/account`)
    await button(page, '新增').click()
    await input(page, '账户名称').fill('宁波银行')
    await input(page, '初始余额').fill('25000。5')
    await screen(page).getByRole('checkbox', { name: '自动编号' }).click()
    await button(page, '确定').click()
    await expect(page.getByText('请输入账户编号')).toBeVisible()
    await input(page, '账户编号').fill('NB01')
    await button(page, '确定').click()
    await expect(rows(page).filter({ hasText: 'NB01' })).toContainText('25,000.50')
    await chooseFromMenu(row(page, '宁波银行'), '删除')
    await answer(page, '确定')
    await expect(rows(page).filter({ hasText: 'NB01' })).toHaveCount(0)
    await rows(page).filter({ hasText: '现金' }).getByLabel('更多').click()
    await expect(screen(page).getByRole('menuitem')).toHaveText(['编辑'])
  })

  await test.step('a category’s name exists once', async () => {
    await openPage(page, `${ARCHIVES}/classify/classify`)
    await button(page, '新增').click()
    await input(page, '分类名称').fill('默认分类')
    await answer(page, '确定')
    await sheet(page).filter({ hasText: '存在重复分类' }).getByRole('button', { name: '确定' }).click()
    await expect(sheet(page)).toHaveCount(1)
    await input(page, '分类名称').fill('社区团购')
    await answer(page, '确定')
    await chooseFromMenu(row(page, '社区团购'), '编辑')
    await expect(sheet(page)).toContainText('您确认要编辑分类的信息吗？')
    await answer(page, '确定')
    await input(page, '分类名称').fill('社区生鲜')
    await expect(sheet(page)).toHaveCount(1)
    await answer(page, '确定')
    await expect(rows(page).last()).toContainText('社区生鲜')
  })

  await test.step('a second one is deleted while the list is read again after the first', async () => {
    await button(page, '新增').click()
    await input(page, '分类名称').fill('学校食堂')
    await answer(page, '确定')
    await expect(row(page, '学校食堂')).toBeVisible()
    const release = await delayCall(page, categories.list)
    for (const name of ['社区生鲜', '学校食堂']) {
      await chooseFromMenu(row(page, name), '删除')
      await answer(page, '确定')
      await expectToast(page, '删除成功')
    }
    release()
    await expect(rows(page).filter({ hasText: /社区生鲜|学校食堂/ })).toHaveCount(0)
  })

  await test.step('one that holds customers leads to them', async () => {
    await rows(page).filter({ hasNotText: '分类人数：0' }).first().getByLabel('更多').click()
    await screen(page).getByRole('menuitem', { name: '编辑' }).click()
    await expect(sheet(page)).toContainText('关联客户')
    await sheet(page).getByRole('button', { name: '详情' }).first().click()
    await expectRoute(page, `${ARCHIVES}/member/customer/view`)
  })
})
