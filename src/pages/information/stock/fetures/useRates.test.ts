import { expect, it } from 'vitest'
import { reactive } from 'vue'
import { setTransport } from '@/api/endpoint'
import { acceptedWith, noResult } from '@/api/envelope'
import { noticeText, settled } from '../../../../../testing/page'
import { createContract, setRate, type Contract } from './contract'
import { useRates } from './useRates'

it("proposes the day's rates, and leaves what was typed or agreed", async () => {
  let dollar: number | null = null
  let taxes: object | undefined
  setTransport(async ({ path }) => {
    if (path.endsWith('USD')) return dollar ? acceptedWith({ rate: dollar }) : noResult
    if (path.includes('/tax/')) return taxes ? acceptedWith(taxes) : noResult
    return acceptedWith([{ dictKey: 3, dictValue: '巴西' }])
  })
  const contract: Contract = reactive({ ...createContract(), country: 3 })
  let isAgreed = false
  const fetchRates = useRates(contract, () => isAgreed)
  const fetched = async (options?: { isNewCountry: boolean }) => {
    fetchRates(options)
    await settled()
    return [contract.currentRate, contract.tariffRate]
  }

  expect(await fetched()).toEqual([null, 12])
  expect(noticeText()).toBe('未取到实时汇率，请手动填写')
  dollar = 7.12
  taxes = { tariffRate: 5, vatRate: 9 }
  expect(await fetched({ isNewCountry: false }), 'after a lost answer').toEqual([7.12, 5])
  // A draft of another day.
  Object.assign(contract, { currentRate: 6.9, tariffRate: 7 })
  isAgreed = true
  expect(await fetched()).toEqual([6.9, 7])
  isAgreed = false
  expect(await fetched()).toEqual([7.12, 5])
  setRate(contract, 'currentRate', '7.05', true)
  setRate(contract, 'tariffRate', '3', true)
  expect(await fetched()).toEqual(['7.05', '3'])
  isAgreed = true
  taxes = undefined
  expect(await fetched({ isNewCountry: true })).toEqual(['7.05', '3'])
  taxes = { tariffRate: 5, vatRate: 9 }
  expect(await fetched({ isNewCountry: false }), 'once they come').toEqual(['7.05', 5])
  taxes = undefined
  await fetched({ isNewCountry: true })
  setRate(contract, 'tariffRate', '4', true)
  taxes = { tariffRate: 6, vatRate: 9 }
  expect(await fetched(), 'typed since').toEqual(['7.05', '4'])
})
