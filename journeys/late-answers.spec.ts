/** What comes late finds its place empty: a thumb hits what it aimed at. And it knows what was done meanwhile. */
import type { Page } from '@playwright/test'
import { manage } from '../src/api/erp/operationReport.ts'
import { shares } from '../src/api/erp/purchaseReport.ts'
import { candidates } from '../src/api/info/factorPlans.ts'
import { list as listRoles } from '../src/api/uac/roles.ts'
import {
  answer,
  button,
  delayAnswer,
  delayCall,
  expect,
  expectToast,
  openPage,
  region,
  row,
  screen,
  sheet,
  SHEN,
  test,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

for (const { what, route, call, comingIn, below } of [
  {
    what: 'the figures of a card',
    route: '/pages/information/report/statementOfOperations',
    call: manage,
    comingIn: (page: Page) => region(page, '经营').getByText(/\d\.\d\d$/),
    below: '资金',
  },
  {
    what: 'the ring of an analysis',
    route: '/pages/information/report/buyAnalyse',
    call: shares,
    comingIn: (page: Page) => screen(page).getByRole('group', { name: '图例' }).getByRole('button'),
    below: '商品分类',
  },
  {
    what: 'the factors of a plan',
    route: '/pages/cia/factorAdd/index',
    call: candidates,
    comingIn: (page: Page) => screen(page).getByRole('group', { name: '宏观因子' }).getByRole('link'),
    below: '供给因子',
  },
])
  test(`what comes late moves nothing below it: ${what}`, async ({ page }) => {
    const bring = await delayCall(page, call)
    await openPage(page, route)
    const place = screen(page).getByText(below, { exact: true }).first()
    await expect(place).toBeVisible()
    await expect(comingIn(page)).toHaveCount(0)
    const { y } = (await place.boundingBox())!
    bring()
    await expect(comingIn(page)).not.toHaveCount(0)
    expect((await place.boundingBox())!.y).toBeCloseTo(y, 0)
  })

test('what is added before a list has come stands in it', async ({ page }) => {
  const requests = watchCall(page, listRoles)
  const bring = await delayAnswer(page, listRoles)
  await openPage(page, '/pages/my/myOrg/roleaAlocation/index')
  await button(page, '新增 +').click()
  expect(requests).toHaveLength(1)
  await sheet(page).getByRole('textbox').fill('仓库管理员')
  await answer(page, '确定')
  await expectToast(page, '操作成功')
  bring()
  await expect(row(page, '仓库管理员')).toBeVisible()
})
