import * as moments from '../src/api/social/friendCircle.ts'
import {
  button,
  callGatewayAs,
  chooseFromMenu,
  dropCall,
  expect,
  hold,
  LIN,
  loseAnswer,
  pickFiles,
  playsVideos,
  rows,
  screen,
  sheet,
  SHEN,
  test,
  watchCall,
} from './fixtures.ts'

test.use({ user: SHEN })

test('a moment with a picture and a place is published, commented on by a friend, and deleted', async ({
  page,
  openPhone,
}) => {
  await button(page, '冻友圈').click()
  await button(page, '发布').click()
  const text = screen(page).getByPlaceholder('这一刻的想法~')
  await text.fill('看货日见')
  await button(page, '图片或视频').click()
  await pickFiles(page.getByText('选择图片'), 'sandbox/social/samples/media/cartons.jpg')
  await button(page, '位置').click()
  await sheet(page).getByPlaceholder('搜索地点').fill('交易市场')
  await expect(sheet(page).getByText('沪东商务中心')).toBeHidden()
  await sheet(page).getByText('港城冻品交易市场').click()
  await button(page, '确定').click()
  // Its draft bears this name.
  await expect(page.getByRole('main', { name: '发布内容' })).toBeVisible()

  const saves = watchCall(page, moments.save)
  const recover = await dropCall(page, '/oss/minio/upload')
  await button(page, '提交').click()
  await expect(page.getByText('发布失败！')).toBeVisible()
  await expect(text).toHaveValue('看货日见')
  expect(saves).toEqual([])
  recover()
  await button(page, '提交').click()
  const own = rows(page).filter({ hasText: '看货日见' })
  await expect(own).toContainText('上海市浦东新区港城冻品交易市场')
  await expect(own.getByAltText('图片')).toHaveJSProperty('naturalWidth', 900)

  const lin = await openPhone(LIN)
  await button(lin, '冻友圈').click()
  const seen = rows(lin).filter({ hasText: '看货日见' })
  await chooseFromMenu(seen, '评论')
  await screen(lin).getByPlaceholder('评论').fill('几点开始？')
  const reconnect = await dropCall(lin, moments.comment)
  await lin.keyboard.press('Enter')
  await expect(lin.getByText('内容可能已经保存')).toBeVisible()
  reconnect()
  await lin.keyboard.press('Enter')
  await sheet(lin).getByRole('button', { name: '再次提交' }).click()
  await expect(seen).toContainText('林晓燕: 几点开始？')

  // It toggles: shown as not given, the next tap would take it back.
  await loseAnswer(page, moments.toggleLike)
  await chooseFromMenu(own, '赞')
  await expect(own.locator('.moment__likes')).toContainText('沈国梁')
  await own.getByText('几点开始？').click()
  await screen(page).getByPlaceholder('评论').fill('九点')
  await page.keyboard.press('Enter')
  await expect(own).toContainText('沈国梁回复林晓燕: 九点')
  await hold(page, own.getByText('几点开始？'), button(page, '删除'))
  await button(page, '删除').click()
  await expect(own).not.toContainText('几点开始？')

  await chooseFromMenu(own, '删除')
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await expect(own).toBeHidden()
})

test('a video is published, plays in the feed, and stops when its section is left', async ({ page }) => {
  test.skip(!(await playsVideos(page)), 'This browser plays no H.264.')
  await button(page, '冻友圈').click()
  await button(page, '发布').click()
  await button(page, '图片或视频').click()
  await pickFiles(page.getByText('选择视频'), 'journeys/media/clip.mp4')
  const saves = watchCall(page, moments.save)
  await button(page, '提交').click()

  const video = screen(page).locator('.feed-row').first().locator('video')
  await expect(video).toHaveJSProperty('videoWidth', 320)
  expect(saves[0]!.postDataJSON()).toMatchObject({ isVideo: 1, attachmentVOS: [{ fileType: 3 }] })
  await video.evaluate((player: HTMLVideoElement) => Object.assign(player, { loop: true }).play())
  await button(page, /^聊天/).click()
  await expect(video).toHaveJSProperty('paused', true)
})

test('the feed costs the start nothing, and a like far down leaves the reader where he is', async ({
  page,
  sandbox,
}) => {
  const queries = watchCall(page, moments.query)
  await page.reload()
  await expect(screen(page).locator('.conversation').first()).toBeVisible()
  expect(queries).toEqual([])

  await button(page, '冻友圈').click()
  const places = screen(page).locator('.feed-row')
  await places.nth(9).scrollIntoViewIfNeeded()
  const moment = places.nth(17)
  await moment.scrollIntoViewIfNeeded()
  const firstPages = () => queries.filter(query => query.postDataJSON().pageNum === 1)
  await chooseFromMenu(moment, '赞')
  await expect(moment.locator('.moment__likes')).toContainText('沈国梁')
  expect(firstPages()).toHaveLength(1)

  await test.step('also when new moments have pushed it on to the next page', async () => {
    const draft = { content: '今日到货', location: '', attachmentVOS: [], isVideo: null }
    const call = callGatewayAs(sandbox, '20001')
    for (let count = 0; count < 5; count++) await call(moments.save.declaration.path, draft)
    await chooseFromMenu(moment, '取消')
    await expect(moment.locator('.moment__likes', { hasText: '沈国梁' })).toHaveCount(0)
    expect(firstPages()).toHaveLength(1)
  })
  await expect(places.first()).toBeEmpty()
  await button(page, /^聊天/).click()
  await button(page, '冻友圈').click()
  await expect(moment).toBeInViewport()

  await button(page, '搜索').click()
  await screen(page).getByPlaceholder('请输入搜索内容').fill('六家工厂')
  await expect(rows(page)).toHaveText([/从乌拉圭回来了/])
  await button(page, '清空').click()
  await expect(rows(page)).toHaveCount(0)
  await button(page, '取消').click()
  await expect(moment.getByRole('article')).toBeInViewport()
})
