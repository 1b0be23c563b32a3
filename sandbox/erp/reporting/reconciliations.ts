/** What each customer or supplier began a period with, how the debt changed in it, and where it ended. */
import * as purchaseApi from '../../../src/api/erp/purchaseReport.ts'
import * as salesApi from '../../../src/api/erp/salesReport.ts'
import type { DebtPeriod, Sorted } from '../../../src/api/erp/reportQueries.ts'
import type { BooksContext, BooksRouter } from '../context.ts'
import type { PartnerKind } from '../documentKinds.ts'
import { minus, showMoney } from '../figures.ts'
import { down, matches } from '../../lists.ts'
import { debtMovesOf, sumAmounts, type DebtMove } from '../money.ts'
import { partnersOf } from '../partners.ts'
import { daysOf, groupBy, movesUntil, sortByField } from './rows.ts'

/** The largest debt comes first. */
function reconcile(
  { books, now }: BooksContext,
  kind: PartnerKind,
  period: DebtPeriod = 1,
  keyword?: string,
) {
  // This report's periods have no code for today, so each is one less than in the others.
  const [from = ''] = daysOf(now, Number(period) + 1)
  // Each period ends with today's balance.
  const byPartner = groupBy(movesUntil(now, debtMovesOf(books)), ({ partnerId }) => partnerId)
  const show = (moves: DebtMove[]) => {
    const opening = sumAmounts(moves.filter(({ date }) => !date || date < from))
    const closing = sumAmounts(moves)
    return {
      opening: showMoney(opening),
      added: showMoney(minus(closing, opening)),
      closing: showMoney(closing),
    }
  }
  const partners = partnersOf(books, kind)
    .filter(({ name }) => matches(keyword, name))
    .map(({ id, name }) => ({ name, moves: byPartner.get(id) ?? [] }))
    .toSorted(down(({ moves }) => sumAmounts(moves)))
  return {
    rows: partners.map(({ name, moves }) => ({ name, ...show(moves) })),
    total: show(partners.flatMap(({ moves }) => moves)),
  }
}

function reconcileCustomers(
  context: BooksContext,
  query: Sorted & { dataType?: DebtPeriod; keyword?: string },
) {
  const { rows, total } = reconcile(context, 'customer', query.dataType, query.keyword)
  const customers = rows.map(({ name, opening, added, closing }) => ({
    customerName: name,
    initialInfundDesc: opening,
    addInfundDesc: added,
    endInfundDesc: closing,
  }))
  return {
    initialInfundTotalDesc: total.opening,
    addInfundTotalDesc: total.added,
    endInfundTotalDesc: total.closing,
    customerReconciliationVos: sortByField(customers, query),
  }
}

function reconcileSuppliers(
  context: BooksContext,
  query: Sorted & { dayType?: DebtPeriod; supplierName?: string },
) {
  const { rows, total } = reconcile(context, 'supplier', query.dayType, query.supplierName)
  const toDebts = ({ opening, added, closing }: typeof total) => ({
    beginShouldPayDesc: opening,
    addShouldPayDesc: added,
    endShouldPayDesc: closing,
  })
  const suppliers = rows.map(row => ({ supplierName: row.name, ...toDebts(row) }))
  return { ...toDebts(total), supplierReconciliationDetailVos: sortByField(suppliers, query) }
}

export function serveReconciliations({ serve }: BooksRouter) {
  serve(salesApi.reconciliation, reconcileCustomers)
  serve(purchaseApi.reconciliation, reconcileSuppliers)
}
