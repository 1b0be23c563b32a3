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
import { expectNoBarriers } from './helpers/barriers.ts'

test('from the first login to a sale that is paid, by what each empty place offers', async ({ page }) => {
  await test.step('a new user founds a company', async () => {
    await signInByHand(page, '13911112222', 'KS2024')
    await screen(page).getByPlaceholder('请填写').fill('阿卜杜热合曼·买买提')
    await button(page, '贸易商').click()
    await button(page, '羊肉').click()
    await button(page, '下一步').click()
    await button(page, '进入').click()
    await openTab(page, '经营')
    await button(page, '加入组织').click()
    await button(page, '创建组织').click()
    await input(page, '组织名称').fill('内蒙古呼伦贝尔草原牛羊肉食品进出口贸易有限责任公司')
    await button(page, '提交').click()
    await expect(button(page, '选择数据')).toBeVisible()
    await expectNoBarriers(page)
  })

  await button(page, '销售').click()
  await button(page, '新增现货销售单').click()

  await test.step('a customer who is not found is made, under the name that was searched for', async () => {
    await field(page, '客户名称').getByText('请选择').click()
    await searchBox(page).fill('江湾路烤肉店')
    await expect(button(page, '新增客户')).toBeVisible()
    await expectNoBarriers(page)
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

  await test.step('they are bought on the way', async () => {
    await expect(button(page, '填写初始库存')).toBeVisible()
    await button(page, '新增进货单').click()
    await expect(screen(page)).toContainText('选择入库店仓后，在这里添加商品')
    await field(page, '供应商名称').getByText('请选择').click()
    await button(page, '新增供应商').click()
    await input(page, '供应商名称').fill('蒙羊供货')
    await button(page, '保存').click()
    await expect(screen(page).getByRole('radio', { name: '蒙羊供货' })).toBeChecked()
    await button(page, '确认').click()
    await field(page, '入库店仓').click()
    await chooseRow(page, '默认店仓')
    await button(page, '添加商品').click()
    await row(page, '牛腱子').click()
    await button(page, '确认').click()
    await input(page, '进货数量（kg）').fill('1,000.00 kg')
    await input(page, '进货单价（￥/kg）').fill('41.5元/kg')
    await button(page, '过账').click()
    await answer(page)
    await row(page, '蒙羊供货').getByRole('textbox').fill('100')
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
