import { expect, it, vi } from 'vitest'
import * as salesOrder from '@/api/erp/salesOrder'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as settlements from '@/api/erp/settlement'
import { SettlementStatus } from '@/api/erp/settlement'
import { onPage } from '../../../../testing/page'
import { openCompany, saved } from '../../../../sandbox/erp/testing'
import { collection } from './kinds'
import { useSettlementForm } from './useSettlementForm'

vi.mock('@/hooks/useConfirm', () => ({
  useConfirm: () => async (asked: { title?: string }) => asked.title !== '内容已有变化',
}))

it.each([SettlementStatus.draft, SettlementStatus.posted])(
  'a document that was added to a saved collection (%i) says what a colleague’s has left; its own count what it has paid',
  async settlementStatus => {
    const us = await openCompany()
    const bought = await saved(purchaseOrder.save(us.purchase(1000, 40)))
    const sell = () => saved(salesOrder.save(us.toCustomer(us.drawn(50, [[bought, 60]]))))
    const [own, added] = [await sell(), await sell()]
    const collect = (paid: Record<string, number>, status: SettlementStatus) =>
      settlements.collection.save({
        ...us.settlement(us.customerIds[0], 300, paid),
        settlementStatus: status,
      })
    await collect({ [own]: 300 }, settlementStatus)
    const { id } = us.books.settlements[0]!
    const [{ form }] = onPage(() => useSettlementForm(collection), { id })
    await expect.poll(() => form.state).toBe('ready')
    const line = { ...form.data.settledOrders[0]!, orderId: added, settledAmount: 3000 }
    form.data.settledOrders.push({ ...line, originAmount: 3000 })
    Object.assign(form.data, { totalAmount: 3300, accountDtos: [{ accountId: us.bank, amount: 3300 }] })
    await collect({ [added]: 300 }, SettlementStatus.posted)
    await form.submit()
    expect(form.data.settledOrders.map(({ originAmount }) => originAmount)).toEqual([3000, 2700])
  },
)
