import { expect, it } from 'vitest'
import { openAmountOf, paidOf } from '../../../../sandbox/erp/money'
import { booksOf } from '../../../../sandbox/erp/state'
import { done, startSandbox } from '../../../../sandbox/testing'
import { fromSale } from './prefills'

it('the rest of a sale that is paid in part is collected, not the whole again', async () => {
  const books = booksOf(startSandbox('20001').state, '601')
  const sale = books.trades.find(
    trade => trade.category === 'sale' && paidOf(books, trade) > 0 && openAmountOf(books, trade) > 0,
  )!
  const open = openAmountOf(books, sale)
  expect(await done(fromSale('现货销售单')(sale.id))).toMatchObject({
    settledOrders: [{ orderId: sale.id, originAmount: open, settledAmount: open }],
  })
})
