import { expect, it } from 'vitest'
import { useMenu } from '@/store/modules/menu'
import { customers, suppliers } from './registers'

const payments = '/pages/information/financial/payment/list'
const collections = '/pages/information/financial/collection/list'

it.each([
  [[], 0, 0],
  [[payments], 1, 0],
  [[collections], 0, 1],
])('whose menu holds %j sees what customers owe: %i, what suppliers get: %i', (menu, owed, due) => {
  useMenu().setMenuList(menu.map(url => ({ url, subMenu: [] })))
  const row = { id: '1', customerId: '1', version: 1, amountDesc: '12,000.00' }
  const names = { customerName: '陈记', customerNo: '', supplierName: '南星', supplierNo: '' }
  expect(customers.toCard({ ...row, ...names }).lines).toHaveLength(owed)
  expect(customers.totalsOf!({ customerDisplayVos: { list: [] } })).toHaveLength(2 + owed)
  expect(suppliers.toCard({ ...row, ...names }).lines).toHaveLength(due)
  expect(suppliers.totalsOf!({ supplierDisplayVos: { list: [] } })).toHaveLength(2 + due)
})
