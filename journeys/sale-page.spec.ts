import type { Page } from '@playwright/test'
import { findTrade, tradesOf, type Trade } from '../sandbox/erp/books.ts'
import * as salesOrder from '../src/api/erp/salesOrder.ts'
import {
  answer,
  booksIn,
  cell,
  expect,
  findDocument,
  loseAnswer,
  openTab,
  pickFiles,
  rows,
  screen,
  sheet,
  SHEN,
  signIn,
  test,
  type Sandbox,
} from './fixtures.ts'

const button = (page: Page, name: string | RegExp) => screen(page).getByRole('button', { name })
const step = (page: Page) => screen(page).locator('[aria-current]')

const salesOf = (sandbox: Sandbox) => tradesOf(booksIn(sandbox), 'sale')

async function openSale(page: Page, mobile: string, { orderNo }: Trade) {
  await signIn(page, mobile)
  await openTab(page, '经营')
  await button(page, '销售').click()
  await screen(page).getByText('现货销售单').click()
  await screen(page).getByRole('searchbox').fill(orderNo)
  await rows(page).filter({ hasText: orderNo }).click()
  await expect(cell(page, '单据编号')).toContainText(orderNo)
}

test('the owner reads a settled sale, and can’t delete it', async ({ page, sandbox }) => {
  const books = booksIn(sandbox)
  const sale = findDocument(books, 'sale', 30, ({ fees, attachments }) => fees.length && attachments.length)
  const purchase = findTrade(books, sale.lines[0]!.draws[0]!.purchaseId)!
  await openSale(page, SHEN, sale)
  await expect(step(page)).toHaveText('已结清')
  await expect(screen(page).getByLabel('销售数量（kg）').first()).toHaveValue(
    sale.lines[0]!.weight!.toLocaleString('en'),
  )
  await expect(cell(page, sale.fees[0]!.feeType!)).toContainText('¥260.00')
  await expect(cell(page, '收款单1')).toContainText('SK')
  await expect(cell(page, '待结算')).toContainText('¥0.00')

  await button(page, '查看关联单据明细(1)').first().click()
  await expect(screen(page).getByRole('table')).toContainText(purchase.orderNo)
  await expect(screen(page).getByRole('table')).toContainText(purchase.partnerName)

  await screen(page).getByText('单据附件').click()
  await expect(screen(page).getByText('已上传2个附件')).toBeVisible()
  await expect(button(page, '删除')).toHaveCount(0)
  const download = page.waitForEvent('download')
  await button(page, '下载').first().click()
  await download
  await expect(page.getByText('图片已下载到相册中')).toBeVisible()
  await page.goBack()

  await button(page, '更多').click()
  await button(page, '强制删除').click()
  await answer(page, '确定')
  await expect(sheet(page)).toContainText('无法强制删除')
  await expect(sheet(page).getByRole('listitem').first()).toContainText('收款单SK')
  await answer(page, '确定')
  await expect(sheet(page)).toHaveCount(0)
  expect(salesOf(sandbox)).toContain(sale)
})

test('the owner corrects a posted sale, copies it and deletes the draft', async ({ page, sandbox }) => {
  const sale = findDocument(booksIn(sandbox), 'sale', 20)
  await openSale(page, SHEN, sale)
  await expect(step(page)).toHaveText('过账')

  await test.step('corrects it', async () => {
    await button(page, '强制修改').click()
    await answer(page, '确定')
    await screen(page).getByPlaceholder('请输入备注信息').fill('周五前送到')
    await screen(page).getByRole('group', { name: '业务员' }).click()
    await expect(screen(page).getByRole('radio', { name: sale.businessUserName })).toBeChecked()
    await screen(page).getByRole('searchbox').fill('顾')
    await expect(rows(page)).toHaveCount(1)
    await screen(page).getByRole('radio', { name: '顾雅琴' }).click()
    await button(page, '确认').click()
    await button(page, '保存').click()
    await answer(page, '确定')
    await expect(cell(page, '单据备注')).toContainText('周五前送到')
    await expect(cell(page, '业务员')).toContainText('顾雅琴')
    await screen(page).getByText('操作记录').click()
    await expect(rows(page).first()).toContainText('强制修改操作人：沈国梁')
    await page.goBack()
  })

  await test.step('copies it', async () => {
    await button(page, '更多').click()
    await button(page, '复制单据').click()
    await answer(page, '确定')
    await rows(page).filter({ hasText: '草稿' }).first().click()
    await expect(step(page)).toHaveText('草稿')
    await expect(cell(page, '单据编号')).not.toContainText(sale.orderNo)
    await expect(cell(page, '客户名称')).toContainText(sale.partnerName)
    await expect(screen(page).getByText('待结算')).toHaveCount(0)
  })

  await test.step('deletes the draft, once he has read what a colleague changed', async () => {
    const draft = salesOf(sandbox).at(-1)!
    draft.version++
    await button(page, '删除').click()
    await answer(page, '确定')
    await expect(page.getByText('数据已被他人修改，请刷新后重试')).toBeVisible()
    await screen(page).getByText('操作记录').click()
    await Promise.all([page.waitForResponse(/querySpotGoodsDetailById/), page.goBack()])
    await button(page, '删除').click()
    await answer(page, '确定')
    await expect(page.getByText('删除成功')).toBeVisible()
    await expect(rows(page).first()).toBeVisible()
    await expect(rows(page).filter({ hasText: draft.orderNo })).toHaveCount(0)
    expect(salesOf(sandbox)).not.toContain(draft)
  })

  await test.step('reads that the sale is gone when the answer to its deletion is lost', async () => {
    await rows(page).filter({ hasText: sale.orderNo }).click()
    await loseAnswer(page, salesOrder.remove)
    await button(page, '更多').click()
    await button(page, '强制删除').click()
    await answer(page, '确定')
    await expect(page.getByText('记录不存在或已被删除')).toBeVisible()
  })
})

test('the clerk may copy a posted sale, and nothing else', async ({ page, sandbox }) => {
  await openSale(page, '13800000002', findDocument(booksIn(sandbox), 'sale', 20))
  await button(page, '更多').click()
  await expect(button(page, '复制单据')).toBeVisible()
  await expect(button(page, '强制')).toHaveCount(0)
})

test('pictures are added to a document together or not at all', async ({ page }) => {
  const upload = async (...sizes: number[]) => {
    const files = sizes.map((size, index) => ({
      name: `照片${index}.png`,
      mimeType: 'image/png',
      buffer: Buffer.alloc(size, 1),
    }))
    await pickFiles(button(page, '上传'), files)
  }
  await page.goto('/#/pages/common/attachment?type=2&fileLen=2')
  await expect(screen(page).getByText('还未上传附件')).toBeVisible()

  await upload(10_485_761, 10)
  await expect(page.getByText('文件最大只能传10M')).toBeVisible()
  await expect(rows(page)).toHaveText(/照片1/)
  await button(page, '删除').click()

  let count = 0
  await page.route('**/oss/minio/upload', route => (count++ ? route.abort() : route.continue()))
  await upload(10, 10)
  await expect(page.getByText('文件上传失败')).toBeVisible()
  await expect(rows(page)).toHaveCount(0)
  await page.unroute('**/oss/minio/upload')
  await upload(10, 10)
  await expect(rows(page)).toHaveText([/照片0/, /照片1/])

  await button(page, /^上传$/).click()
  await expect(page.getByText('最多上传2个文件')).toBeVisible()
})
