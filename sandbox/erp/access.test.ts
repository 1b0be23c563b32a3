import { expect, it } from 'vitest'
import * as customer from '@/api/erp/customer'
import * as inventory from '@/api/erp/inventory'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReport from '@/api/erp/salesReport'
import { payment } from '@/api/erp/settlement'
import { startSandbox } from '../testing.ts'
import { giveRole } from '../uac/companies.ts'
import { demandAccess, NO_ROW } from './access.ts'
import { isPosted, tradesOf } from './books.ts'
import type { BooksContext } from './context.ts'
import { booksOf } from './state.ts'

const CLERK = '20002'

it.each([
  ['普通成员', ['customers']],
  ['销售员', ['customers', 'sales', 'debts', 'onePurchase', 'deleteDraftSale']],
  ['采购员', ['customers', 'purchases', 'stock', 'onePurchase']],
  ['财务', ['customers', 'payments', 'debts', 'onePurchase']],
])('lets the role %s do only %j', async (roleName, allowed) => {
  const { state } = startSandbox(CLERK)
  const company = state.uac.companies[0]!
  giveRole(
    company,
    CLERK,
    company.roles.find(role => role.roleName === roleName),
  )
  const books = booksOf(state, company.groupId)
  const { id, version } = tradesOf(books, 'sale').find(sale => !isPosted(sale))!
  const all = {} as never
  const calls = {
    customers: customer.list(all),
    sales: salesOrder.list(all),
    purchases: purchaseOrder.list(all),
    stock: inventory.list(all),
    payments: payment.list(all),
    debts: salesReport.reconciliation({ dataType: 1, keyword: '' }),
    onePurchase: purchaseOrder.load(tradesOf(books, 'purchase')[0]!.id),
    deleteDraftSale: salesOrder.remove({ id, version, scenes: 1 }),
  }
  for (const [name, answer] of Object.entries(calls))
    expect((await answer).message, name).toBe(allowed.includes(name) ? '操作成功' : '您没有此操作的权限')
})

it('refuses a call that has no row, also to the owner', () => {
  const { state } = startSandbox('20001')
  const context = {
    state,
    person: state.uac.people.find(({ userId }) => userId === '20001'),
    path: '/erp/new',
  }
  expect(() => demandAccess(context as BooksContext)).toThrow(NO_ROW)
})
