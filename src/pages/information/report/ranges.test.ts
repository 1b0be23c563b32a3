import { beforeEach, describe, expect, it, vi } from 'vitest'
import { openApp } from '../../../../testing/app'
import { NOON } from '../../../../sandbox/testing'
import '../statement/accountBalance.vue'
import '../statement/assetsLiabilities.vue'
import '../statement/businessCircumstance.vue'
import '../statement/businessDetails.vue'
import '../statement/profitAnalysis.vue'
import './clientReconciliation.vue'
import './components/profitLossAnalysis.vue'
import './components/supplierAccount.vue'

// The tests' canvas draws nothing.
vi.mock('../statement/components/managementPieEcharts.vue', () => ({ default: { render: () => null } }))

async function pickDays(tap: (name: string) => Promise<void>, shown: string, ...places: number[]) {
  await tap(shown)
  const days = () => document.querySelectorAll<HTMLElement>('.page--top .van-calendar__day')
  await expect.poll(days).not.toHaveLength(0)
  for (const place of places) days()[place]!.click()
  await tap('确定')
}

function watchRequests() {
  const fetch = vi.fn(globalThis.fetch)
  vi.stubGlobal('fetch', fetch)
  return () => fetch.mock.lastCall?.[1]?.body
}

it.each([
  '/pages/information/report/components/profitLossAnalysis',
  '/pages/information/statement/accountBalance',
  '/pages/information/statement/businessCircumstance',
  '/pages/information/statement/profitAnalysis',
] as const)('%s counts the days that stand above its figures', async route => {
  const { tap, read } = await openApp('20001', route)
  const lastRequest = watchRequests()
  await pickDays(tap, '全部时间', 10, 14)
  await expect.poll(read).toMatch(/-11-.*-15/)
  const [, first, last] = /(\d{4}-\d\d-11)-(\d{4}-\d\d-15)/.exec(read()!)!
  await expect.poll(lastRequest).toMatch(new RegExp(`"${first}".*"${last}"`))
})

describe('on a day with trade', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: NOON }))

  it('what the business owns is that of the day above it', async () => {
    const { tap, read } = await openApp('20001', '/pages/information/statement/assetsLiabilities')
    await expect.poll(read).toContain('资产合计')
    const lastRequest = watchRequests()
    await pickDays(tap, '2025-06-18', 0)
    await expect.poll(read).toContain('2025-06-01')
    await expect.poll(lastRequest).toContain('"2025-06-01"')
  })

  it('a figure leads to the documents of its days', async () => {
    const { tap, read } = await openApp('20001', '/pages/information/statement/businessCircumstance')
    await pickDays(tap, '全部时间', 1, 16)
    await expect.poll(read).toContain('2025-06-02-2025-06-17')
    const lastRequest = watchRequests()
    await vi.waitFor(() => document.querySelector<HTMLElement>('.page--top .entry')!.click())
    await expect.poll(lastRequest).toMatch(/"dataType".*"2025-06-02".*"2025-06-17"/)
  })
})

it.each([
  '/pages/information/report/clientReconciliation',
  '/pages/information/report/components/supplierAccount',
] as const)('%s counts the period that stands above its figures', async route => {
  const { tap, read } = await openApp('20001', route)
  const readAdded = () => Number(/本期增加应.\(￥）\s*([\d,.]+)/.exec(read()!)?.[1]!.replaceAll(',', ''))
  await expect.poll(readAdded).toBeGreaterThan(0)
  const ofMonth = readAdded()
  await tap('本月')
  await tap('全部时间')
  await tap('确定')
  await expect.poll(readAdded).toBeGreaterThan(ofMonth)
})
