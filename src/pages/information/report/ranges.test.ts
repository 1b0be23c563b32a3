import { expect, it, vi } from 'vitest'
import { openApp } from '@/pages/testing'
import '../statement/accountBalance.vue'
import '../statement/businessCircumstance.vue'
import '../statement/profitAnalysis.vue'
import './clientReconciliation.vue'
import './components/profitLossAnalysis.vue'
import './components/supplierAccount.vue'

it.each([
  '/pages/information/report/components/profitLossAnalysis',
  '/pages/information/statement/accountBalance',
  '/pages/information/statement/businessCircumstance',
  '/pages/information/statement/profitAnalysis',
] as const)('%s counts the days that stand above its figures', async route => {
  const { tap, read } = await openApp('20001', route)
  await tap('全部时间')
  const fetch = vi.fn(globalThis.fetch)
  vi.stubGlobal('fetch', fetch)
  const days = () => document.querySelectorAll<HTMLElement>('.page--top .van-calendar__day')
  await expect.poll(days).not.toHaveLength(0)
  for (const place of [10, 14]) days()[place]!.click()
  await tap('确定')
  await expect.poll(read).toMatch(/-11-.*-15/)
  const [, first, last] = /(\d{4}-\d\d-11)-(\d{4}-\d\d-15)/.exec(read()!)!
  await expect.poll(() => fetch.mock.lastCall?.[1]?.body).toMatch(new RegExp(`"${first}".*"${last}"`))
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
