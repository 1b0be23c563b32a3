import {
  answer,
  button,
  chooseRow,
  expect,
  field,
  input,
  openTab,
  row,
  rows,
  screen,
  searchBox,
  sheet,
  signInByHand,
  test,
  turnWheelTo,
} from './fixtures.ts'

test('from empty books to a sale that is paid, by what each empty place offers', async ({ page }) => {
  await signInByHand(page, '13800000010')
  await openTab(page, '经营')
  await expect(button(page, '选择数据')).toBeVisible()
  await button(page, '销售').click()
  await button(page, '新增现货销售单').click()

  await test.step('a customer who is not found is made, under the name that was searched for', async () => {
    await field(page, '客户名称').getByText('请选择').click()
    await searchBox(page).fill('江湾路烤肉店')
    await button(page, '新增客户').click()
    await expect(input(page, '客户名称')).toHaveValue('江湾路烤肉店')
    await field(page, '客户分类').getByText('请选择').click()
    await turnWheelTo(page, '默认分类')
    await button(page, '保存').click()
    await expect(screen(page).getByRole('radio', { name: '江湾路烤肉店' })).toBeChecked()
    await button(page, '确认').click()
    await expect(field(page, '客户名称')).toContainText('江湾路烤肉店')
  })

  await test.step('so are the first goods', async () => {
    await field(page, '出库店仓').click()
    await chooseRow(page, '默认店仓')
    await button(page, '添加商品').click()
    await button(page, '新增商品').click()
    await input(page, '商品名称').fill('牛腱子')
    await field(page, '商品分类').getByText('请选择').click()
    await turnWheelTo(page, '牛肉')
    await field(page, '原产国').getByText('请选择').click()
    await answer(page, '中国')
    await answer(page)
    await field(page, '规格').getByText('请选择').click()
    await expect(sheet(page)).toContainText('该原产国的商品没有规格可选')
    await answer(page)
    await button(page, '保存').click()
    await expect(screen(page).getByRole('radio', { name: '牛腱子' })).toBeChecked()
    await button(page, '确认').click()
  })

  await test.step('without a purchase, they are in stock from the start', async () => {
    await expect(button(page, '新增进货单')).toBeVisible()
    await button(page, '填写初始库存').click()
    await input(page, '初始库存（kg）').fill('1,000.00')
    await input(page, '初始成本（￥/kg）').fill('41.5')
    await button(page, '保存').click()
    await answer(page)
    await input(page, '初始库存调用（kg）').fill('100')
    await button(page, '确认').click()
    await screen(page).getByLabel('销售单价').fill('60')
  })

  await test.step('the sale is posted, and paid in cash', async () => {
    await button(page, '结算').click()
    await answer(page)
    await field(page, '收款账户').click()
    await input(page, '现金(￥)').click()
    await button(page, '确认').click()
    await button(page, '过账').click()
    await expect(row(page, '江湾路烤肉店')).toContainText('已结算')
    await expect(rows(page)).toContainText('6,000.00')
  })
})
