import { collection } from '../src/api/erp/settlement.ts'
import {
  button,
  expect,
  expectRoute,
  field,
  openPage,
  rows,
  screen,
  sheet,
  SHEN,
  signIn,
  tapTwice,
  test,
  watchCall,
} from './fixtures.ts'

test('the page stack is exact', async ({ page }) => {
  const button = (name: string) => screen(page).getByRole('button', { name, exact: true })
  const heard = (text: string) => expect(screen(page).getByText('heard:')).toHaveText(`heard: ${text}`)
  const scrolled = () =>
    screen(page)
      .locator('.page__body')
      .evaluate(element => element.scrollTop)

  await page.goto('/#/pages/dev/start')
  await button('/pages/dev/stack').click()
  await heard('load show')

  await test.step('a value arrives whole, and back means back', async () => {
    await button('A&B=1#').scrollIntoViewIfNeeded()
    const place = await scrolled()
    expect(place).toBeGreaterThan(100)
    await button('A&B=1#').click()
    await expect(screen(page).getByText('name: A&B=1#')).toBeVisible()
    await page.goBack()
    await heard('load show hide show')
    expect(await scrolled()).toBe(place)
  })

  await test.step('a page can refuse to close, and tells who asked', async () => {
    await screen(page).getByText('留在此页').click()
    await page.goBack()
    await heard('load show hide show backbutton')
    await screen(page).getByText('留在此页').click()
  })

  await test.step('calls that arrive together wait for each other', async () => {
    await button('同时打开两页').click()
    await expect(screen(page).getByText('name: 乙')).toBeVisible()
    await button('返回').click()
    await expect(screen(page).getByText('name: 甲')).toBeVisible()
  })

  await test.step('an unknown route leaves the page as it is', async () => {
    await button('不存在的页面').click()
    await button('改标题').click()
    await expect(screen(page).getByRole('heading')).toHaveText('新标题')
  })

  await test.step('replace, go back by two, open anew', async () => {
    await button('替换').click()
    await expect(screen(page).getByText('name: 替换')).toBeVisible()
    await button('返回两页').click()
    await expect(button('/pages/dev/stack')).toBeVisible()
    await button('/pages/dev/stack').click()
    await button('重开').click()
    await expect(screen(page).getByText('name: 重开')).toBeVisible()
    await expect(page.locator('.page')).toHaveCount(1)
  })
})

test('two quick taps open one page; a notification opens it anew, and back leads home', async ({ page }) => {
  await signIn(page, SHEN)
  await screen(page).getByText('马建军').dblclick()
  const title = screen(page).getByRole('heading', { name: '马建军' })
  await expect(title).toBeVisible()
  await expect(page.locator('.page')).toHaveCount(2)

  await page.evaluate(() => dispatchEvent(new CustomEvent('push-tap', { detail: { payload: '"chat"' } })))
  await expect(page.locator('.page')).toHaveCount(1)
  await expect(title).toBeVisible()
  await page.goBack()
  await expectRoute(page, '/pages/index/index')
})

test('a slow double tap ends at what its first tap has opened or uncovered', async ({ page }) => {
  const collections = '/pages/information/financial/collection/list'
  await signIn(page, SHEN)

  await test.step('a list behind its filter opens nothing', async () => {
    await openPage(page, collections)
    await button(page, '筛选').click()
    await tapTwice(button(page, '确定'), rows(page).first())
    await expectRoute(page, collections)
  })

  await test.step('money is not booked back', async () => {
    const reversals = watchCall(page, collection.reverse)
    await rows(page).filter({ hasText: '已过账' }).first().click()
    await tapTwice(button(page, /红冲/), sheet(page))
    expect(reversals).toEqual([])
    // After the back key one means it.
    await page.goBack()
    await button(page, /红冲/).tap()
    await expect(sheet(page)).toBeVisible()
    await page.goBack()
  })

  await test.step('a picker stays open', async () => {
    await openPage(page, '/pages/dev/components')
    await tapTwice(field(page, '单位').getByRole('button'), sheet(page))
    await page.goBack()
  })

  await test.step('but the arrow goes back each time', async () => {
    const arrow = button(page, '返回').first()
    await arrow.tap()
    await expectRoute(page, '/pages/information/financial/collection/detail')
    await page.waitForTimeout(250)
    await arrow.tap()
    await expectRoute(page, collections)
  })
})
