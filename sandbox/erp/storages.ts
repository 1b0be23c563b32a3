/** The small registers: warehouses and money accounts. */
import * as accountApi from '../../src/api/erp/account.ts'
import * as storageApi from '../../src/api/erp/storage.ts'
import type { AccountRecord, AccountRow } from '../../src/api/erp/account.ts'
import type { StorageList, StorageQuery, StorageRecord } from '../../src/api/erp/storage.ts'
import type { PageRequest, PageResult } from '../../src/api/envelope.ts'
import { pageOf } from '../http.ts'
import { findEntry, demandText, pick } from '../records.ts'
import { numberEntry, type Account, type Storage } from './books.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { showMoney, showWeight, sumOf } from './figures.ts'
import { dayOf, down, isBetween, matches, sortBy, up } from '../lists.ts'
import { balanceOf } from './money.ts'
import { chooseNumber, demandFigures, serveRegister, type Register } from './registers.ts'
import { relatedTo } from './related.ts'
import { holdingsOf, stockWeight } from './stock.ts'

type Search = PageRequest & { keyword?: string | null }

const placeFields = [
  'storageFullName',
  'addressProvince',
  'addressProvinceId',
  'addressCity',
  'addressCityId',
  'addressDetail',
] as const

const storages: Register<Storage, StorageRecord> = {
  rows: books => books.storages,
  accept: ({ books }, body, old) => ({
    ...pick(body, placeFields),
    storageName: demandText(body.storageName, '请输入店仓名称'),
    storageCode:
      old?.storageCode ??
      chooseNumber(
        body.storageCode,
        books.storages.map(({ storageCode }) => storageCode),
        () => numberEntry(books, 'CK'),
      ),
  }),
  related: relatedTo.storage,
}

const accounts: Register<Account, AccountRecord> = {
  rows: books => books.accounts,
  accept({ books }, body, old) {
    demandFigures(body.initAmount)
    return {
      accountName: demandText(body.accountName, '请输入账户名称'),
      initAmount: body.initAmount ?? null,
      accountCode:
        old?.accountCode ??
        chooseNumber(
          body.accountCode,
          books.accounts.map(({ accountCode }) => accountCode),
          () => numberEntry(books, 'ZH'),
        ),
    }
  },
  related: relatedTo.account,
}

function listStorages({ books }: BooksContext, query: StorageQuery): StorageList {
  const holdings = holdingsOf(books).filter(({ goodsId }) => !query.goodsId || goodsId === query.goodsId)
  const toBound = (bound: StorageQuery['inventoryWeightMin']) => (bound ? Number(bound) : null)
  const found = books.storages
    .map(storage => ({
      ...storage,
      weight: stockWeight(holdings.filter(({ storageId }) => storageId === storage.id)),
    }))
    .filter(
      ({ storageName, storageCode, createdAt, weight }) =>
        matches(query.keyWord, storageName, storageCode) &&
        isBetween(dayOf(createdAt), query.createTimeStart, query.createTimeEnd) &&
        isBetween(weight, toBound(query.inventoryWeightMin), toBound(query.inventoryWeightMax)),
    )
  type Row = (typeof found)[number]
  const orders = [
    up<Row>(row => row.createdAt),
    down<Row>(row => row.createdAt),
    down<Row>(row => row.weight),
    up<Row>(row => row.weight),
  ]
  const list = sortBy(found, orders, query.sortFlag).map(row => ({
    ...pick(row, ['id', 'version', 'storageName', 'storageCode']),
    inventoryQuantityDesc: showWeight(row.weight),
    isDeletable: row.isBuiltIn ? (0 as const) : (1 as const),
    checked: false,
  }))
  return {
    storageTotal: found.length,
    totalInventoryQuantityDesc: showWeight(sumOf(found, ({ weight }) => weight)),
    displayVoPageInfo: pageOf(list, query),
  }
}

const listAccounts = ({ books }: BooksContext, query: Search): PageResult<AccountRow> =>
  pageOf(
    books.accounts
      .filter(({ accountName, accountCode }) => matches(query.keyword, accountName, accountCode))
      .map(account => ({
        ...pick(account, ['id', 'version', 'accountName', 'accountCode']),
        accountDesc: showMoney(balanceOf(books, account.id)),
        isDeletable: account.isBuiltIn ? 0 : 1,
        checked: false,
      })),
    query,
  )

export function serveStorages(router: BooksRouter) {
  const { serve } = router
  serveRegister(router, storages, storageApi)
  serveRegister(router, accounts, accountApi)
  serve(storageApi.list, listStorages)
  serve(accountApi.list, listAccounts)
  serve(storageApi.load, ({ books }, id) => findEntry(books.storages, id))
  serve(accountApi.load, ({ books }, id) => findEntry(books.accounts, id))
}
