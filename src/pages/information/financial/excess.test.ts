import { expect, it, vi } from 'vitest'
import { setTransport } from '@/api/endpoint'
import { acceptedWith } from '@/api/envelope'
import { SettlementStatus } from '@/api/erp/settlement'
import { onPage, settled } from '@/hooks/testing'
import { collection, payment } from './kinds'
import { useSettlementForm } from './useSettlementForm'

const confirm = vi.hoisted(() => vi.fn(async () => false))
vi.mock('@/hooks/useConfirm', () => ({ useConfirm: () => confirm }))

const advance = {
  id: '9',
  version: 1,
  settlementStatus: SettlementStatus.posted,
  settlementDate: '2026-03-01',
  isOrderRel: false,
  isCustomer: true,
  partnerId: '7',
  partnerName: '陈记',
  businessUserId: '2',
}

it.each([
  ['a customer pays his debt', collection, '', 5000, 5000, false],
  ['a customer pays too much', collection, '', 5000, 5000.01, true],
  ['his payment, which the debt has counted, is saved again', collection, '9', 0, 5000, false],
  ['his payment is raised above what he owed', collection, '9', 0, 5000.01, true],
  ['a customer gets back what he has paid ahead', payment, '', -800, 800, false],
  ['a customer gets back more than that', payment, '', -800, 801, true],
  ['a customer who owes gets money back', payment, '', 800, 1, true],
])('%s', async (_, kind, id, owed, totalAmount, isAsked) => {
  confirm.mockClear()
  setTransport(async ({ method, path }) => {
    if (/getCustomerDetails/.test(path)) return acceptedWith({ amount: owed })
    const saved = { ...advance, totalAmount: 5000, loadedOrders: [], accountVos: [] }
    return method === 'GET' ? acceptedWith(saved) : { code: 500, message: '', result: null }
  })
  const [{ form, change }] = onPage(() => useSettlementForm(kind), id ? { id } : {})
  await form.load()
  change({ ...advance, totalAmount, accountDtos: [{ accountId: '1', amount: totalAmount }] })
  void form.submit()
  await settled()
  expect(confirm).toHaveBeenCalledTimes(Number(isAsked))
})
