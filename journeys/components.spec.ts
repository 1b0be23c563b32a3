import type { Page, Route } from '@playwright/test'
import sharp from 'sharp'
import { expect, field, pickFiles, screen, sheet, test } from './fixtures.ts'
import { expectNoBarriers } from './helpers/barriers.ts'

const openSection = (page: Page, name: string) => page.goto(`/#/pages/dev/components?section=${name}`)

test('a list reads on, keeps its place and recovers', async ({ page }) => {
  await openSection(page, 'Lists')
  const list = screen(page).locator('.paging-list')
  const scrollToEnd = () => list.evaluate(element => element.scrollTo(0, element.scrollHeight))
  await expect(list.getByText('牛腱子 1级')).toBeVisible()
  await expect(async () => {
    await scrollToEnd()
    await expect(list.getByText('没有更多了')).toBeVisible({ timeout: 100 })
  }).toPass()

  const place = await list.evaluate(element => element.scrollTop)
  // Tapped and watched inside the page: the sign is gone again sooner than a busy test looks twice.
  await page.getByRole('button', { name: '刷新' }).evaluate(async (button: HTMLElement) => {
    button.click()
    while (!document.querySelector('.paging-list')!.textContent!.includes('加载中'))
      await new Promise(resolve => setTimeout(resolve))
  })
  await expect(list.getByText('没有更多了')).toBeVisible()
  expect(await list.evaluate(element => element.scrollTop)).toBe(place)

  await page.getByRole('button', { name: '加载失败' }).click()
  await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
  await page.getByRole('button', { name: '有数据' }).click()
  await expect(list.getByText('牛腱子 1级')).toBeInViewport()
  await page.getByRole('button', { name: '无数据' }).click()
  await expect(list.getByText('暂无数据')).toBeVisible()
})

test('fields take what fits, and report it', async ({ page }) => {
  await page.goto('/#/pages/dev/start')
  await screen(page).getByRole('button', { name: '/pages/dev/components' }).click()
  await expectNoBarriers(page)
  const weight = field(page, '净重（kg）').getByRole('textbox')
  await weight.fill('约 12.5 kg')
  await expect(weight).toHaveValue('12.5')
  // A thumb lands before the amount: what it types takes its place.
  await weight.blur()
  await weight.click({ position: { x: 2, y: 10 } })
  await weight.pressSequentially('60')
  await expect(weight).toHaveValue('60')
  // What is corrected keeps its other digits.
  await weight.fill('12345')
  await weight.blur()
  await expect(weight).toHaveValue('12,345')
  const { width } = (await weight.boundingBox())!
  await weight.click({ position: { x: width - 1, y: 10 } })
  await weight.pressSequentially('7')
  await expect(weight).toHaveValue('123457')
  await weight.fill('12.3456')
  await weight.blur()
  await expect(page.getByText('请输入12位整数，3位小数')).toBeVisible()
  await expect(weight).toHaveValue('0')

  await test.step('a wheel that was never moved gives its first option', async () => {
    await field(page, '单位').getByRole('button').click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(field(page, '单位')).toContainText('箱')
  })

  await test.step('a sheet that is closed reports nothing, and the back key closes it', async () => {
    const category = field(page, '商品大类')
    await category.getByRole('button').click()
    await sheet(page).getByText('猪产品').click()
    await page.goBack()
    await expect(sheet(page)).toHaveCount(0)
    await expect(category).toContainText('羊产品')
    await category.getByRole('button').click()
    await sheet(page).getByText('猪产品').click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(category).toContainText('猪产品')
  })

  await test.step('a range of days', async () => {
    await field(page, '账期').getByRole('button').click()
    await expectNoBarriers(page)
    for (const day of ['8', '12']) await sheet(page).getByText(day, { exact: true }).click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(field(page, '账期')).toContainText('2024-04-08 - 2024-04-12')
  })

  await test.step('pictures: too large ones stay out, the others come in order', async () => {
    const files = field(page, '附件')
    const picture = (name: string, megabytes: number) => ({
      name,
      mimeType: 'image/png',
      buffer: Buffer.alloc(megabytes * 1_048_576, 1),
    })
    const choose = async (...pictures: ReturnType<typeof picture>[]) => {
      await pickFiles(files.getByRole('button', { name: '添加图片' }), pictures)
    }
    await choose(picture('a.png', 6), picture('b.png', 5))
    await expect(page.getByText('文件最大只能传10M')).toBeVisible()
    await expect(files.locator('img')).toHaveCount(1)
    await files.getByRole('button', { name: '删除图片' }).click()
    await choose(picture('c.png', 8))
    await expect(files.locator('img')).toHaveCount(1)

    const noise = { type: 'gaussian' as const, mean: 128, sigma: 40 }
    const photo = sharp({ create: { width: 3200, height: 320, channels: 3, background: '#fff', noise } })
    await choose({
      name: 'p.jpg',
      mimeType: 'image/jpeg',
      buffer: await photo.jpeg({ quality: 95 }).toBuffer(),
    })
    const widthOf = (image: HTMLImageElement) => image.naturalWidth
    await expect.poll(() => files.locator('img').last().evaluate(widthOf)).toBe(2400)

    // One of two fails at once, the other is slow: nobody can leave the form without it.
    let answer = () => {}
    const isAnswered = new Promise<void>(resolve => (answer = resolve))
    const failure = page.waitForEvent('requestfailed')
    await page.route('**/oss/**', route => isAnswered.then(() => route.continue()))
    await page.route('**/oss/**', route => route.abort(), { times: 1 })
    await choose(picture('d.png', 0.25), picture('e.png', 0.25))
    await failure
    await expect(page.getByText('上传中')).toBeVisible()
    answer()
    await expect(page.getByText('文件上传失败')).toBeVisible()
    await expect(files.locator('img')).toHaveCount(3)
  })
})

test('a code can be asked for once a minute, and each has an id of its own', async ({ page }) => {
  await page.clock.install()
  const ids: (string | null)[] = []
  await page.route('**/uac/auth/code/sms?mobile=13800000001', async route => {
    ids.push(await route.request().headerValue('deviceId'))
    await route.continue()
  })
  await openSection(page, 'Pickers')
  const send = field(page, '验证码').getByRole('button')
  await send.click()
  await expect(page.getByText('发送验证码成功')).toBeVisible()
  await page.clock.runFor(59_000)
  await expect(send).toHaveText('1s后获取')
  await send.click()
  await page.clock.runFor(1000)
  await expect(send).toHaveText('获取验证码')
  await send.click()
  await expect.poll(() => ids.length).toBe(2)
  expect(ids[0]).not.toBe(ids[1])
})

test('places, tags and specifications', async ({ page }) => {
  await openSection(page, 'Pickers')

  await test.step('another province starts with its first city', async () => {
    const place = field(page, '所在地')
    await place.getByRole('button').click()
    await expectNoBarriers(page)
    await sheet(page).getByText('山西省').click()
    await expect(sheet(page).getByText('太原市')).toBeVisible()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(place).toContainText('山西省/太原市')
  })

  await test.step('tags are shown in the order of the options; an unconfirmed tap is forgotten', async () => {
    const countries = field(page, '多个国家')
    await countries.getByRole('button').first().click()
    await expectNoBarriers(page)
    await sheet(page).getByRole('button', { name: '巴西' }).click()
    await sheet(page).getByRole('button', { name: '关闭' }).click()
    await expect(countries).toContainText('阿根廷/乌拉圭')
    await countries.getByRole('button').first().click()
    await sheet(page).getByRole('button', { name: '阿根廷' }).click()
    await sheet(page).getByRole('button', { name: '巴西' }).click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(countries).toContainText('巴西/乌拉圭')
  })

  await test.step('a specification in two steps', async () => {
    const spec = field(page, '规格')
    await spec.getByRole('button').click()
    await sheet(page).getByText('谷饲').click()
    await sheet(page).getByRole('button', { name: '确定' }).click()
    await expect(spec).toContainText('谷饲 - 去骨')
  })

  await test.step('a late answer for the country chosen before changes nothing', async () => {
    const late: Route[] = []
    await page.route('**/queryStandardByCountry', route =>
      route.request().postDataJSON().country === 1 ? void late.push(route) : route.continue(),
    )
    for (const country of ['阿根廷', '澳大利亚']) {
      await field(page, '国家').getByRole('button').first().click()
      await sheet(page).getByRole('button', { name: country }).click()
      await sheet(page).getByRole('button', { name: '确定' }).click()
      await expect(field(page, '国家')).toContainText(country)
    }
    // Australia has no such specification, but it is the one that would be saved.
    await expect(field(page, '规格')).toContainText('谷饲 - 去骨')
    const answer = page.waitForResponse('**/queryStandardByCountry')
    await late[0]!.continue()
    await (await answer).finished()
    await field(page, '规格').getByRole('button').click()
    await expect(sheet(page).getByText('150天')).toBeVisible()
  })
})
