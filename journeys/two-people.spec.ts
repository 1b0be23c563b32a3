/** Two people and one document: what the second of them sees, is asked, and ends on. */
import { tradesOf } from '../sandbox/erp/books.ts'
import { isOnTheWay } from '../sandbox/erp/stages.ts'
import { removeEntry } from '../sandbox/records.ts'
import * as futures from '../src/api/erp/futures.ts'
import {
  answer,
  booksIn,
  button,
  callGatewayAs,
  expect,
  expectRoute,
  field,
  findDocument,
  input,
  LIN,
  openPage,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  type Sandbox,
} from './fixtures.ts'
import { choose } from './helpers/documents.ts'

const BUSINESS = '/pages/information'

/** The newest purchase, as it was before it was posted. */
const findDraft = (sandbox: Sandbox) =>
  Object.assign(findDocument(booksIn(sandbox), 'purchase', 20), { postedAt: null })

test('a colleague’s weight, fee and picture stay, and make the amount with my price', async ({
  openPhone,
  sandbox,
}) => {
  const page = await openPhone(SHEN)
  const purchase = findDraft(sandbox)
  purchase.lines.length = 1
  await openPage(page, `${BUSINESS}/stock/invoice/form?id=${purchase.id}&editType=3`)
  await input(page, '进货单价（￥/kg）').fill('60')
  Object.assign(purchase, {
    version: purchase.version + 1,
    lines: [{ ...purchase.lines[0]!, weight: 80 }],
    fees: [{ feeType: '运费', fee: 300 }],
    attachments: [{ url: '/static/logo.svg', name: '磅单' }],
    discount: null,
    amountOff: null,
  })
  await button(page, '过账').click()
  await answer(page)
  await expect(sheet(page)).toContainText('有变化的地方已经标出')
  const changed = screen(page).locator('[data-changed]')
  await expect(changed.filter({ hasText: '进货数量' })).toHaveCount(1)
  await expect(changed.filter({ hasText: '已添加1种' })).toHaveCount(1)
  await expect(changed.filter({ has: page.locator('img[src*="logo"]') })).toHaveCount(1)
  await expect(field(page, '应付金额')).toContainText('￥5,100.00')
  await answer(page, '再次提交')
  await expect.poll(() => purchase.postedAt).toBeTruthy()
  expect(purchase).toMatchObject({
    amountDue: 5100,
    lines: [{ weight: 80, unitAmount: 60 }],
    attachments: [{ name: '磅单' }],
  })
})

test('a draft that a colleague has posted is not changed by force unasked, nor in vain', async ({
  openPhone,
  sandbox,
}) => {
  const sale = findDocument(booksIn(sandbox), 'sale', 10)
  const change = async (phone: string) => {
    sale.postedAt = null
    const page = await openPhone(phone)
    await openPage(page, `${BUSINESS}/sale/invoice/form?id=${sale.id}&editType=4`)
    await field(page, '单据备注').getByRole('textbox').fill('周五前送到')
    Object.assign(sale, { postedAt: Date.now(), version: sale.version + 1 })
    return page
  }

  await test.step('by the owner', async () => {
    const page = await change(SHEN)
    await page.goBack()
    await expect(sheet(page)).toContainText('是否保存为草稿')
    await answer(page)
    await answer(page, '再次提交')
    await expect(sheet(page)).toContainText('您确认要强制修改吗')
    await answer(page, '取消')
    await expect(button(page, '保存')).toBeVisible()
    expect(sale.memo).not.toBe('周五前送到')
  })

  await test.step('by a seller', async () => {
    const page = await change(LIN)
    await button(page, '过账').click()
    await answer(page)
    await expect(sheet(page)).toContainText('单据已过账，您没有修改权限')
    await answer(page)
    await expect(button(page, '保存')).toHaveCount(0)
  })
})

test('a new sale at sea reads what its contract has left, when a colleague was quicker', async ({
  openPhone,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  const page = await openPhone(SHEN)
  const contract = findDocument(books, 'futuresPurchase', 20, trade => isOnTheWay(books, trade))
  await openPage(page, `${BUSINESS}/sale/fetures/form`)
  await choose(page, '客户名称', books.customers[0]!.customerName)
  await choose(page, '关联期货采购单', contract.orderNo)
  const quantity = screen(page).getByLabel('销售数量').first()
  await quantity.fill('900')
  await screen(page).getByLabel('销售单价').first().fill('50')
  contract.lines[0]!.weight = 850
  await button(page, '创建期货销售单').click()
  await expect(sheet(page)).toContainText('剩余850kg')
  await answer(page, '先看一看')
  await expect(screen(page).locator('[data-changed]')).toHaveText('剩余数量：850kg')
  await expect(quantity).toHaveValue('900')
})

test('who records the arrival of a contract leaves in the store what a colleague has stored', async ({
  openPhone,
  sandbox,
}) => {
  const books = booksIn(sandbox)
  const contract = tradesOf(books, 'futuresPurchase').find(trade => trade.contract!.stages.length === 4)!
  const stages = () => contract.contract!.stages.map(({ stageType }) => stageType)
  const record = callGatewayAs(sandbox, '20001')
  const moveTo = (stageType: futures.Stage) =>
    record(futures.changeStage.declaration.path, {
      id: contract.id,
      version: contract.version,
      stageType,
      list: Object.entries(futures.stageDateFields).map(([stage, field]) => ({
        stageType: Number(stage),
        [field]: '2025-06-18',
        storageId: books.storages[0]!.id,
        attachmentInfo: [],
      })),
    })

  const page = await openPhone(SHEN)
  await openPage(page, `${BUSINESS}/stock/fetures/stateChange?id=${contract.id}`)
  await screen(page).getByRole('radio', { name: '已到港' }).click()
  await button(page, '确认').click()
  await button(page, '确定').click()
  await field(page, '到港日期').getByText('请选择').click()
  await answer(page)
  await expect(sheet(page)).toHaveCount(0)

  await moveTo(futures.Stage.balancePaid)
  await button(page, '确认').click()
  await expect(sheet(page)).toContainText('有变化的地方已经标出')
  await expect(field(page, '尾款收款日期')).toHaveAttribute('data-changed')
  await expect(field(page, '到港日期')).not.toHaveAttribute('data-changed')
  await answer(page, '先看一看')

  await moveTo(futures.Stage.stored)
  await button(page, '确认').click()
  await expect(screen(page).getByText('当前期货采购单状态为“已入库”')).toBeVisible()
  await answer(page, '再次提交')
  await expect.poll(() => contract.contract!.stages[5]?.arrivalDate).not.toBe('2025-06-18')
  expect(stages()).toEqual([10, 20, 30, 40, 50, 60, 70, 80])
})

test('what a colleague has decided or changed is told in the words of the gateway', async ({
  openPhone,
  sandbox,
}) => {
  const page = await openPhone(SHEN)

  await test.step('a report that is approved can’t be sent again', async () => {
    const report = booksIn(sandbox).offerReports.find(({ status }) => status === 10)!
    report.userId = '20001'
    await openPage(page, `${BUSINESS}/offer/report/form?id=${report.id}`)
    await page.getByPlaceholder('输入数量').first().fill('1')
    Object.assign(report, { status: 30, version: report.version + 1 })
    await button(page, '确认提报').click()
    await expect(sheet(page)).toContainText('该提报已审核，您填写的内容未能提交')
    await expect(sheet(page).getByRole('button')).toHaveText(['确定'])
    await answer(page)
  })

  await test.step('a plan of factors', async () => {
    const [plan] = sandbox.state.info.plans
    const query = `mode=edit&factorId=3001&appFactorPlantListCheckedId=${plan!.id}`
    await openPage(page, `/pages/cia/factorConfig/index?${query}`)
    await screen(page).getByLabel('配置您认为的平衡点').fill('7.2')
    plan!.version++
    await button(page, '完成').click()
    await expect(sheet(page)).toContainText('数据已被他人修改')
  })
})

test('a draft that a colleague has deleted goes on as a new one', async ({ openPhone, sandbox }) => {
  const page = await openPhone(SHEN)
  const books = booksIn(sandbox)
  const purchase = findDraft(sandbox)
  const count = books.trades.length
  await openPage(page, `${BUSINESS}/stock/invoice/index`)
  await rows(page).filter({ hasText: purchase.orderNo }).click()
  await button(page, '修改').click()
  await input(page, '进货单价（￥/kg）').first().fill('61')
  removeEntry(books.trades, purchase)
  await button(page, '过账').click()
  await answer(page)
  await answer(page, '作为新内容')
  await expectRoute(page, `${BUSINESS}/stock/invoice/index`)
  expect(books.trades).toHaveLength(count)
  expect(books.trades.at(-1)).toMatchObject({ partnerName: purchase.partnerName, category: 'purchase' })
  expect(books.trades.at(-1)!.lines[0]!.unitAmount).toBe(61)

  await test.step('an offer, too', async () => {
    const { market } = sandbox.state.social
    const post = market.find(({ userId, isOffer }) => userId === '20001' && isOffer)!
    await openPage(page, `/pages/index/Trading/Offer/submitForm?id=${post.id}`)
    await screen(page).getByPlaceholder('请输入备注').fill('周五前有效')
    removeEntry(market, post)
    await button(page, '保存').click()
    await answer(page, '作为新内容')
    await expect.poll(() => market[0]).toMatchObject({ memo: '周五前有效', goodsName: post.goodsName })
  })
})
