import type { Page } from '@playwright/test'
import * as homepage from '../src/api/erp/homepage.ts'
import type { SaleInfo } from '../src/api/erp/operationReport.ts'
import type { SalesOrder, SalesOrderList } from '../src/api/erp/salesOrder.ts'
import { giveRole, remove, reviewJoin } from '../src/api/uac/groupMembers.ts'
import {
  callGatewayAs,
  dragFinger,
  expect,
  expectRoute,
  LIN,
  openTab,
  refuseCall,
  screen,
  SHEN,
  signIn,
  test,
  turnWheelTo,
  ZHOU,
} from './fixtures.ts'
import { expectNoBarriers } from './helpers/barriers.ts'

const OWNER = '20001'

const card = (page: Page, title: string) => screen(page).getByRole('region', { name: title, exact: true })

test('the owner reads the figures of the day, and they follow the documents', async ({ page, sandbox }) => {
  const call = callGatewayAs(sandbox, OWNER)
  const listSales = (salesOrderStatus: number[]) =>
    call<SalesOrderList>('/erp/erpSalesOrder/querySpotGoodsPageList', { salesOrderStatus, ...today })
  const day = new Date().toLocaleDateString('sv')
  const today = { businessDateStart: day, businessDateEnd: day }
  const amount = screen(page).locator('.amount')

  await signIn(page, SHEN)
  await openTab(page, '经营')
  await expect(amount).toHaveText((await listSales([20, 30])).totalAmountDesc!)

  await test.step('a colleague posts a sale', async () => {
    const draft = (await listSales([10])).pageInfo!.list[0]!
    const order = await call<SalesOrder>(`/erp/erpSalesOrder/querySpotGoodsDetailById/${draft.id}`)
    await call('/erp/erpSalesOrder/saveOrEditSpotGoods', { ...order, scenes: 4 })
    const before = await amount.textContent()
    await openTab(page, '社交')
    await openTab(page, '经营')
    await expect(amount).not.toHaveText(before!)
    await expect(amount).toHaveText((await listSales([20, 30])).totalAmountDesc!)
  })

  await test.step('the amount can be hidden from those who look on', async () => {
    await page.getByRole('button', { name: '隐藏金额' }).click()
    await expect(amount).toHaveText('*****')
  })

  await test.step('a card shows another period', async () => {
    const sales = card(page, '销售')
    await expect(sales).toContainText('日环比')
    await sales.getByText('本日').click()
    await turnWheelTo(page, '本月')
    const month = await call<SaleInfo>('/erp/report/operation/getSaleInfo', { dayType: 2 })
    await expect(sales).toContainText(`月环比 ${month.weightDayContrastDesc}`)
    await expect(sales).toContainText(month.weightDesc!)
  })
})

test('the owner arranges the cards, and finds them so after a restart', async ({ page }) => {
  const titles = screen(page).getByRole('region').getByRole('heading')
  const slot = (number: number) => screen(page).getByRole('group', { name: `数据${number}` })

  await signIn(page, SHEN)
  await openTab(page, '经营')
  await expect(titles).toHaveText(['销售', '盈亏分析', '库存', '资金', '经营'])

  await test.step('nothing can be saved before the saved order is there', async () => {
    const recover = await refuseCall(page, '/erp/home/homePage/inquireConfig')
    await page.getByRole('button', { name: '首页配置' }).click()
    await expect(page.getByText('服务繁忙')).toBeVisible()
    await expect(page.getByRole('button', { name: '保存' })).toBeDisabled()
    recover()
    await page.getByRole('button', { name: '重试' }).click()
  })

  await expect(slot(3)).toContainText('库存')
  await slot(1).getByText('销售').click()
  await turnWheelTo(page, '库存')
  await expect(slot(3)).toContainText('请选择')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(titles).toHaveText(['库存', '盈亏分析', '资金', '经营'])

  await page.reload()
  await openTab(page, '经营')
  await expect(titles).toHaveText(['库存', '盈亏分析', '资金', '经营'])
})

test('each finds behind the menu what the own work needs, also when that has changed', async ({
  page,
  openPhone,
  sandbox,
}) => {
  const openSales = async (phone: Page) => {
    await screen(phone).getByRole('button', { name: '销售', exact: true }).click()
    await expectRoute(phone, '/pages/information/sale/index')
    return screen(phone).getByText('现货销售单', { exact: true })
  }
  const phones = [page, await openPhone()] as const
  await Promise.all([signIn(phones[0], LIN), signIn(phones[1], ZHOU)])
  for (const phone of phones) await openTab(phone, '经营')
  await expect(await openSales(phones[0])).toBeVisible()
  await expect(await openSales(phones[1])).toBeHidden()
  await expectNoBarriers(phones[1])

  const { roles } = sandbox.state.uac.companies[0]!
  const [roleId, ownRole] = ['20002', '20003'].map(
    userId => roles.find(({ memberIds }) => memberIds.includes(userId))!.id,
  )
  await callGatewayAs(sandbox, OWNER)(giveRole.declaration.path, { roleId, userId: '20003' })
  await phones[1].goBack()
  const sales = await openSales(phones[1])
  await expect(sales).toBeVisible()

  // The same while the phone is in the pocket, with the page open.
  await callGatewayAs(sandbox, OWNER)(giveRole.declaration.path, { roleId: ownRole, userId: '20003' })
  await phones[1].evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(sales).toBeHidden()
})

test('an applicant is let in, and out again, while he looks: he pulls the figures down', async ({
  page,
  sandbox,
}) => {
  const amount = screen(page).locator('.amount')
  const pull = () => dragFinger(page, [195, 200], [0, 240])
  await signIn(page, '13800000014')
  await openTab(page, '经营')
  await expect(amount).toHaveText('0')
  const callAsOwner = callGatewayAs(sandbox, OWNER)
  const roleId = sandbox.state.uac.companies[0]!.roles[2]!.id
  await callAsOwner(reviewJoin.declaration.path, { isApproved: 1, roleId, userId: '20014' })
  await pull()
  await expect(amount).not.toHaveText('0')
  await callAsOwner(remove.declaration.path, { userId: '20014' })
  // Figures that were still on their way are refused now, and the notice of that may take the finger: then he pulls again.
  await expect(async () => {
    await pull()
    await expect(amount).toHaveText('0', { timeout: 2000 })
  }).toPass()
})

test('whoever belongs to no organisation is led to join one, and sees the books only as its member', async ({
  page,
  sandbox,
}) => {
  const amount = screen(page).locator('.amount')
  await signIn(page, '13800000014')
  await openTab(page, '经营')
  await expect(amount).toHaveText('0')
  await expectNoBarriers(page)
  await screen(page).getByRole('button', { name: '档案' }).click()
  await expectRoute(page, '/pages/my/myOrg/joinOrganiz')
  await expectNoBarriers(page)

  const callAsOwner = callGatewayAs(sandbox, OWNER)
  const roleId = sandbox.state.uac.companies[0]!.roles[2]!.id
  await callAsOwner(reviewJoin.declaration.path, { isApproved: 1, roleId, userId: '20014' })
  await page.goBack()
  await expect(amount).not.toHaveText('0')
  await expect(card(page, '销售')).toBeVisible()

  // An answer to the member comes when he is none.
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  const answered = new Promise<void>(resolve =>
    page.route(`**${homepage.load.declaration.path}`, async route => {
      const response = await route.fetch()
      resolve()
      await released
      await route.fulfill({ response })
    }),
  )
  await openTab(page, '社交')
  await openTab(page, '经营')
  await answered
  await callAsOwner(remove.declaration.path, { userId: '20014' })
  await openTab(page, '社交')
  await openTab(page, '经营')
  await expect(card(page, '销售')).toBeHidden()
  await Promise.all([page.waitForResponse(/inquireConfig/), release()])
  await expect(amount).toHaveText('0')
  await expect(card(page, '销售')).toBeHidden()
})
