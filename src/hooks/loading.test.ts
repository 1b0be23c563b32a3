import { describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { ApiEnvelope, PageResult } from '@/api/envelope'
import { hideLoading, showLoading } from '@/shell/feedback'
import { onVisit } from '@/shell/page'
import { withTexts } from '@/utils/refusals'
import { heldGateway, noticeText, onPage, settled } from '../../testing/page'
import { useLoading } from './useLoading'
import { usePaging } from './usePaging'
import { useRecord } from './useRecord'
import { useShownRecord } from './useShownRecord'
import { useStatistic } from './useStatistic'

describe('a record', () => {
  function start() {
    const { asked, request } = heldGateway<string | null>()
    const taken: string[] = []
    const [record] = onPage(() => useRecord(request, result => taken.push(result)))
    void record.load()
    return { asked, taken, ...record }
  }

  it('takes the newest answer only, and an older failure changes nothing', async () => {
    const { asked, taken, load, state } = start()
    void load()
    void load()
    await asked[0]!.refuse()
    expect([state.value, noticeText()]).toEqual(['loading', undefined])
    await asked[2]!.accept('new')
    await asked[1]!.accept('old')
    expect([taken, state.value]).toEqual([['new'], 'ready'])
  })

  it('is read anew when the phone comes out of the pocket', async () => {
    const { asked, request } = heldGateway<string>()
    const [, page] = onPage(() => useShownRecord(request))
    await asked[0]!.accept('last night')
    for (const read of page.hooks.return) read()
    expect(asked).toHaveLength(2)
  })

  it('has failed without a result, loads again, and then stays when it can’t be read anew', async () => {
    const { asked, load, state } = start()
    await asked[0]!.accept(null)
    expect([state.value, noticeText()]).toEqual(['failed', '获取信息失败'])
    void load()
    expect(state.value).toBe('loading')
    await asked[1]!.accept('record')
    void load()
    await asked[2]!.refuse()
    expect(state.value).toBe('ready')
  })
})

it('a record that went with an action says so, over the screen’s own words', async () => {
  const { asked, request } = heldGateway<string>()
  const [record] = onPage(() => useRecord(() => withTexts(request(), '获取信息失败'), String))
  void record.load()
  await asked[0]!.refuse('记录不存在')
  expect(noticeText()).toBe('获取信息失败')
  void record.readAgain()
  await asked[1]!.refuse('记录不存在')
  expect(noticeText()).toBe('记录不存在')
})

describe('a statistic', () => {
  it('is ready only with the answer to the present query', async () => {
    const { asked, request } = heldGateway<string>()
    const month = ref(1)
    const [statistic] = onPage(() =>
      useStatistic(
        (_: { month: number }) => request(),
        () => ({ month: month.value }),
      ),
    )
    month.value = 2
    await settled()
    await asked[0]!.accept('January')
    expect(statistic).toMatchObject({ state: 'loading', result: null })
    await asked[1]!.accept('February')
    expect(statistic).toMatchObject({ state: 'ready', result: 'February' })
  })

  it.each([
    ['the app comes back', 'return'],
    ['the user comes back from a document', 'show'],
  ] as const)('is read anew when %s, and stays when that fails', async (_, occasion) => {
    const { asked, request } = heldGateway<string>()
    const [statistic, page] = onPage(() => useStatistic(request, Object))
    const comeBack = () => page.hooks[occasion].forEach(hook => hook())
    await asked[0]!.accept('yesterday')
    comeBack()
    await asked[1]!.fail()
    expect(statistic).toMatchObject({ state: 'ready', result: 'yesterday', isStale: true })
    comeBack()
    await asked[2]!.accept('today')
    expect(statistic).toMatchObject({ state: 'ready', result: 'today', isStale: false })
  })

  it('reports a fault of the app, but no lost connection', async () => {
    const reportError = vi.fn()
    vi.stubGlobal('reportError', reportError)
    const { asked, request } = heldGateway()
    const fault = new TypeError('rows is null')
    const [statistic] = onPage(() => useStatistic(() => request().then(() => Promise.reject(fault)), Object))
    await asked[0]!.fail()
    expect(reportError).not.toHaveBeenCalled()
    void statistic.load()
    await asked[1]!.accept({})
    expect([statistic.state, reportError.mock.calls]).toEqual(['failed', [[fault]]])
  })
})

type Refused = () => Promise<{ code: number; message: string; result: null }>

describe.each<[string, (request: Refused, options?: { isSilent: true }) => unknown]>([
  ['record', (request, options) => useRecord(request, () => {}, options).load()],
  ['list', (request, options) => usePaging(request, options).loadNext()],
  ['statistic', (request, options) => useStatistic(request, Object, options)],
])('a refused %s', (_, load) => {
  it.each([
    [undefined, '没有权限'],
    [{ isSilent: true } as const, undefined],
  ])('with %o says %s', async (options, said) => {
    onPage(() => load(async () => ({ code: 403, message: '没有权限', result: null }), options))
    await settled()
    expect(noticeText()).toBe(said)
  })
})

type Role = { id: number }

it.each<[string, (request: () => Promise<ApiEnvelope<PageResult<Role>>>) => () => Role[] | undefined]>([
  [
    'list',
    request => {
      const list = usePaging(request)
      void list.loadNext()
      onVisit(list.refresh)
      return () => list.rows
    },
  ],
  [
    'statistic',
    request => {
      const statistic = useStatistic(request, Object)
      return () => statistic.result?.list
    },
  ],
])('a page asks for its %s once, and anew for the user who comes back before the answer', async (_, open) => {
  const { asked, request } = heldGateway<PageResult<Role>>()
  const [shown, page] = onPage(() => open(request))
  await settled()
  expect(asked).toHaveLength(1)
  for (const visit of page.hooks.show) visit()
  await asked[0]!.accept({ list: [] })
  await asked[1]!.accept({ list: [{ id: 1 }] })
  expect(shown()).toEqual([{ id: 1 }])
})

it('a silent list tells why it is refused to the user who tries it again', async () => {
  const { asked, request } = heldGateway<never>()
  const [list] = onPage(() => usePaging(request, { isSilent: true }))
  void list.loadNext()
  await asked[0]!.refuse('您还未加入组织')
  void list.retry()
  expect(noticeText()).toBeUndefined()
  await asked[1]!.refuse('您还未加入组织')
  expect(noticeText()).toBe('您还未加入组织')
  void list.refresh()
  await asked[2]!.refuse('服务繁忙')
  expect(noticeText()).toBe('您还未加入组织')
})

it.each<[string, (request: () => Promise<never>) => unknown]>([
  ['record', request => useRecord(request, () => {}, { isReadOnly: true }).load()],
  ['list', request => usePaging(request).loadNext()],
  ['statistic', request => useStatistic(request, Object)],
])('an open page asks again for a %s that did not come, once the phone has a line', async (_, load) => {
  const { asked, request } = heldGateway<never>()
  const [, , app] = onPage(
    () => void Promise.resolve(load(request as () => Promise<never>)).catch(() => undefined),
  )
  await asked[0]!.fail()
  dispatchEvent(new Event('online'))
  await asked[1]!.fail()
  app.unmount()
  dispatchEvent(new Event('online'))
  expect(asked).toHaveLength(2)
})

it('a page’s mask outlasts other answers, and neither covers another page nor takes that one’s away', async () => {
  const { asked, request } = heldGateway()
  const [whileLoading, page] = onPage(useLoading)
  void whileLoading('上传中', request)
  hideLoading()
  expect(noticeText()).toBe('上传中')
  page.isShown = false
  showLoading('正在加载')
  await whileLoading('视频压缩中', async () => expect(noticeText()).toBe('正在加载'))
  await asked[0]!.accept(null)
  expect(noticeText()).toBe('正在加载')
})
