/** Customers and suppliers: one register, told twice with other names. */
import { FOR_CALLER } from '../../src/api/envelope.ts'
import * as customerApi from '../../src/api/erp/customer.ts'
import * as supplierApi from '../../src/api/erp/supplier.ts'
import type { CustomerList, CustomerQuery, CustomerRecord } from '../../src/api/erp/customer.ts'
import type { SupplierList, SupplierQuery, SupplierRecord } from '../../src/api/erp/supplier.ts'
import { pageOf } from '../http.ts'
import { type Stored, findEntry, demandText, pick } from '../records.ts'
import { Refusal } from '../router.ts'
import { numberEntry, type Books, type Customer, type Supplier } from './books.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { showMoney, sumOf } from './figures.ts'
import { dayOf, down, isBetween, isOneOf, matches, sortBy, up } from '../lists.ts'
import { debtMovesOf, debtOf, sumAmounts } from './money.ts'
import { chooseNumber, demandFigures, demandNamed, serveRegister, type Register } from './registers.ts'
import { relatedTo } from './related.ts'

/**
 * These fields are copied from the body as sent. Fields that need a check, a default or a
 * conversion are left out of the list and set one by one in accept.
 */
const customerFields = [
  'customerPic',
  'customerTelephone',
  'memo',
  'defaultBusinessUserId',
  'defaultBusinessUserName',
  'contactPersonName',
  'contactPersonWay',
  'contactPersonBirthday',
  'qq',
  'email',
  'bankCardNumber',
] as const

const supplierFields = [
  'supplierPic',
  'supplierTelephone',
  'supplierAddress',
  'memo',
  'contactPersonName',
  'legalRepresentative',
  'bankName',
  'bankCardNumber',
  'email',
  'postalCode',
  'faxNo',
] as const

/**
 * Turns a customer form into the fields to store, for a new entry as well as for an edit, where
 * old is the entry as it stands. Whatever is refused throws before the result is built up, so
 * accept itself never changes the old entry.
 */
export const customers: Register<Customer, CustomerRecord> = {
  rows: books => books.customers,
  accept({ books, colleagues }, body, old) {
    demandFigures(body.initialInfund)
    // The list is mapped because colleagues carry their key as userId, while the check looks
    // entries up by id.
    demandNamed(
      colleagues.map(({ userId }) => ({ id: userId })),
      body.defaultBusinessUserId,
      old?.defaultBusinessUserId,
    )
    // A customer keeps its number for life: on an edit old.customerNo wins and a different number
    // in the body is ignored. The next 'KH' number is passed as a function, so that none is drawn
    // from the books unless chooseNumber asks for it. The addresses are copied one by one, so that
    // the stored ones are not the very objects of the body.
    return {
      ...pick(body, customerFields),
      customerName: demandText(body.customerName, '请输入客户名称'),
      customerNo:
        old?.customerNo ??
        chooseNumber(
          body.customerNo,
          books.customers.map(({ customerNo }) => customerNo),
          () => numberEntry(books, 'KH'),
        ),
      customerCategory: findEntry(books.categories, String(body.customerCategory ?? ''), '客户分类').id,
      initialInfund: body.initialInfund ?? null,
      address: (body.address ?? []).map(address => ({ ...address })),
      isActive: body.isActive ? 1 : 0,
    }
  },
  related: relatedTo.partner,
}

/**
 * Follows the same rules as the customers, including the number that an edit cannot change, but
 * has no category, address list or responsible colleague to check.
 */
export const suppliers: Register<Supplier, SupplierRecord> = {
  rows: books => books.suppliers,
  accept({ books }, body, old) {
    demandFigures(body.initialPayment)
    return {
      ...pick(body, supplierFields),
      supplierName: demandText(body.supplierName, '请输入供应商名称'),
      supplierNo:
        old?.supplierNo ??
        chooseNumber(
          body.supplierNo,
          books.suppliers.map(({ supplierNo }) => supplierNo),
          () => numberEntry(books, 'GYS'),
        ),
      initialPayment: body.initialPayment ?? null,
      isActive: body.isActive ? 1 : 0,
    }
  },
  related: relatedTo.partner,
}

/**
 * Both values are worked out from the moves at each reading and are not stored with the member.
 */
interface MemberRow {
  debt: number
  /**
   * Empty for a member without a posted trade, which as text sorts before every date.
   */
  lastTrade: string
}

/**
 * The moves are gathered once for all entries, since debtMovesOf walks the whole books. They are
 * matched by partnerId alone, so a customer and a supplier must not share an id. A customer who
 * starts with 500 and has a posted collection of 200 gets a debt of 300.
 */
function describe<T extends Stored>(books: Books, entries: T[]): (T & MemberRow)[] {
  const all = debtMovesOf(books)
  return entries.map(entry => {
    const moves = all.filter(({ partnerId }) => partnerId === entry.id)
    // The opening debt has no document and must be dropped before the in test, which throws on
    // null. Documents without a postedAt field do not count as trade either. The latest date is
    // then found by sorting as text, so dates have to be written with the year first.
    const dates = moves.filter(({ document }) => document && 'postedAt' in document).map(({ date }) => date)
    return { ...entry, debt: sumAmounts(moves), lastTrade: dates.toSorted().at(-1) ?? '' }
  })
}

type MemberQuery = Omit<CustomerQuery, 'keyWord' | 'customerCategoryList'>

/** The rows that a search finds, in its order, with what they owe together. */
function search<T extends Stored & MemberRow & { isActive: unknown }>(rows: T[], query: MemberQuery) {
  // An empty form field must not reach Number, which makes 0 of it: as an upper bound that would
  // hide everyone with a debt.
  const toBound = (bound: MemberQuery['amountOwedMin']) =>
    bound === undefined || bound === null || bound === '' ? null : Number(bound)
  const found = rows.filter(
    ({ createdAt, debt, isActive }) =>
      isOneOf(query.isActive, isActive ? 1 : 0) &&
      isBetween(dayOf(createdAt), query.createTimeStart, query.createTimeEnd) &&
      isBetween(debt, toBound(query.amountOwedMin), toBound(query.amountOwedMax)),
  )
  // The place in this array is what a sortFlag refers to, so new orders belong at the end and the
  // existing ones must not be moved.
  const orders = [
    up<T>(row => row.createdAt),
    down<T>(row => row.createdAt),
    down<T>(row => row.debt),
    up<T>(row => row.debt),
    up<T>(row => row.lastTrade),
    down<T>(row => row.lastTrade),
  ]
  // The figures cover all rows found, not just the page that the callers cut out later. Members
  // with a negative debt are not counted as debtors but do lower the sum: debts of 100, 50 and -30
  // give 2 debtors and 120.
  return {
    rows: sortBy(found, orders, query.sortFlag),
    total: found.length,
    debtors: found.filter(({ debt }) => debt > 0).length,
    debt: showMoney(sumOf(found, ({ debt }) => debt)),
  }
}

/**
 * Category and keyword are applied before search, so that the totals match the filtered list.
 * Paging comes last for the same reason.
 */
function listCustomers({ books }: BooksContext, query: CustomerQuery): CustomerList {
  const all = describe(books, books.customers).filter(
    row =>
      isOneOf(query.customerCategoryList, row.customerCategory) &&
      matches(query.keyWord, row.customerName, row.customerNo, row.customerTelephone, row.contactPersonName),
  )
  const { rows, total, debtors, debt } = search(all, query)
  const list = rows.map(row => ({
    customerId: row.id,
    ...pick(row, ['version', 'customerPic', 'customerName', 'customerNo']),
    amountDesc: showMoney(row.debt),
    checked: false,
  }))
  return {
    customerTotal: total,
    debtCustomerTotal: debtors,
    debtAmountTotalDesc: debt,
    customerDisplayVos: pageOf(list, query),
  }
}

/**
 * Suppliers send keyword where customers send keyWord. Each list therefore matches the text
 * itself, and search sees only the filters that both share.
 */
function listSuppliers({ books }: BooksContext, query: SupplierQuery): SupplierList {
  const all = describe(books, books.suppliers).filter(row =>
    matches(query.keyword, row.supplierName, row.supplierNo, row.supplierTelephone, row.contactPersonName),
  )
  const { rows, total, debtors, debt } = search(all, query)
  const list = rows.map(row => ({
    ...pick(row, ['id', 'version', 'supplierPic', 'supplierName', 'supplierNo']),
    amountDesc: showMoney(row.debt),
    checked: false,
  }))
  return {
    supplierTotal: total,
    debtSupplierTotal: debtors,
    debtAmountTotalDesc: debt,
    supplierDisplayVos: pageOf(list, query),
  }
}

/**
 * Leaves out the entry's own id, so that saving under an unchanged name passes; without an id the
 * name is compared with all entries. Only the name sent is trimmed, the stored ones are compared
 * as they are.
 */
function refuseSameName(names: { id: string; name: string }[], id: string | undefined, name: unknown) {
  if (names.some(other => other.id !== id && other.name === String(name ?? '').trim()))
    throw new Refusal('名称已存在', FOR_CALLER)
  return null
}

/**
 * The steps that both registers share go through serveRegister; the routes below differ in the
 * names of their fields.
 */
export function serveMembers(router: BooksRouter) {
  const { serve } = router
  serveRegister(router, customers, customerApi)
  serveRegister(router, suppliers, supplierApi)
  serve(customerApi.list, listCustomers)
  serve(supplierApi.list, listSuppliers)
  serve(customerApi.checkName, ({ books }, body) =>
    refuseSameName(
      books.customers.map(({ id, customerName }) => ({ id, name: customerName })),
      body.id,
      body.customerName,
    ),
  )
  serve(supplierApi.checkName, ({ books }, body) =>
    refuseSameName(
      books.suppliers.map(({ id, supplierName }) => ({ id, name: supplierName })),
      body.id,
      body.supplierName,
    ),
  )
  // The debt is summed afresh from the moves, so it follows each newly posted document. An opening
  // amount of 0 or null is described by an empty text, whereas the debt is shown even when it is
  // zero. A category that no longer exists leaves its name undefined instead of refusing the
  // customer.
  serve(customerApi.load, ({ books }, id) => {
    const customer = findEntry(books.customers, id)
    const amount = debtOf(books, id)
    return {
      ...customer,
      customerCategoryDesc: books.categories.find(({ id }) => id === customer.customerCategory)?.name,
      initialInfundDesc: customer.initialInfund ? showMoney(customer.initialInfund) : '',
      amount,
      amountDesc: showMoney(amount),
      addressCount: customer.address.length,
    }
  })
  serve(customerApi.loadAddresses, ({ books }, id) => ({
    erpArchivesCustomerAddressList: findEntry(books.customers, id).address,
  }))
  serve(supplierApi.load, ({ books }, id) => {
    const supplier = findEntry(books.suppliers, id)
    const amount = debtOf(books, id)
    return {
      ...supplier,
      initialPaymentDesc: supplier.initialPayment ? showMoney(supplier.initialPayment) : '',
      amount,
      amountDesc: showMoney(amount),
    }
  })
}
