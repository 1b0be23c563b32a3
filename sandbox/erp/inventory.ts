/** What is in stock: by goods, by the purchases that hold it, and how its value is spread. */
import { DocumentStatus } from '../../src/api/erp/documents.ts'
import * as inventoryApi from '../../src/api/erp/inventory.ts'
import {
  HeldStatus,
  type GoodsOrderQuery,
  type InventoryList,
  type InventoryQuery,
  type ShareQuery,
  type StockShare,
} from '../../src/api/erp/inventory.ts'
import { isSameId } from '../../src/api/envelope.ts'
import { nameOf } from '../dictionaries.ts'
import { pageOf } from '../http.ts'
import { isPosted, tradesOf, type Books, type Trade } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import { describeProduct, storageNameOf } from './descriptions.ts'
import { meanOf, showWeight, showYuan } from './figures.ts'
import { searchGoods, searchPackages } from './goods.ts'
import { bothWays, down, isBetween, isOneOf, matches, sortBy } from '../lists.ts'
import { statusOf } from './money.ts'
import { partnerNameOf } from './partners.ts'
import { groupBy, groupByGoods, sortByField, toSlices } from './reporting/rows.ts'
import { dateOrders } from './search.ts'
import { isOnTheWay } from './stages.ts'
import { holdingsOf, stockMovesOf, stockValue, stockWeight, weightIn, type Holding } from './stock.ts'

/** A product under the names that the screens of the stock read. */
export function describeStocked(books: Books, id: string) {
  const { isPackage, goodsPhoto, ...product } = describeProduct(books, id)
  return {
    ...product,
    goodsType: isPackage,
    attachmentUrl: goodsPhoto?.url ?? '',
    leanRatioDesc: nameOf('lean_ratio', books.goods.find(goods => goods.id === id)?.leanRatio),
  }
}

/** A combination is found by its parts, too. */
function namesOf(books: Books, id: string) {
  const parts = books.packages.find(row => row.id === id)?.erpArchivesPackageGoodsVos ?? []
  return [id, ...parts.map(part => part.id)]
    .map(goodsId => describeProduct(books, goodsId))
    .flatMap(({ goodsName, goodsNo }) => [goodsName, goodsNo])
}

function listInventory(context: BooksContext, query: Partial<InventoryQuery>): InventoryList {
  const { books } = context
  const search = Number(query.goodsType) === inventoryApi.GoodsType.combination ? searchPackages : searchGoods
  const ids = search(context, {
    goodsCategoryIds: query.goodsCategorys,
    storageIds: query.storageIds?.map(String),
    sortFlag: query.sortFlag,
    onSale: query.onSale,
    currentWeight: query.isZero,
    goodsDateStart: query.createTimeStart,
    goodsDateEnd: query.createTimeEnd,
  })
    .map(({ id }) => id)
    .filter(
      id => (!query.goodsId || isSameId(id, query.goodsId)) && matches(query.keyWord, ...namesOf(books, id)),
    )
  const holdings = holdingsOf(books).filter(
    ({ goodsId, storageId }) => ids.includes(goodsId) && isOneOf(query.storageIds, storageId),
  )
  const rows = ids.map(id => {
    const own = holdings.filter(({ goodsId }) => goodsId === id)
    const weight = stockWeight(own)
    return {
      ...describeStocked(books, id),
      inStoreWeightDesc: showWeight(stockWeight(own.filter(({ storageId }) => storageId))),
      outStoreWeightDesc: showWeight(weightIn(own, { storageId: null })),
      totalWeightDesc: showWeight(weight),
      currentWeightDesc: showWeight(stockWeight(own.filter(({ purchaseId }) => purchaseId))),
      purchaseGoodsAverageDesc: showYuan(meanOf(stockValue(own), weight)),
      totalAmountDesc: showYuan(stockValue(own)),
    }
  })
  return {
    goodsDetailVoList: pageOf(rows, query),
    weightDesc: showWeight(stockWeight(holdings)),
    totalAmountDesc: showYuan(stockValue(holdings)),
  }
}

/** This list has status codes of its own. */
function stockStatusOf(books: Books, purchase: Trade) {
  if (purchase.contract) return isOnTheWay(books, purchase) ? HeldStatus.onTheWay : HeldStatus.inStock
  return statusOf(books, purchase) === DocumentStatus.settled ? HeldStatus.settled : HeldStatus.posted
}

function listPurchases({ books }: BooksContext, query: Partial<GoodsOrderQuery>) {
  const { purchaseOrderStatus: status } = query
  const moves = stockMovesOf(books).filter(({ goodsId }) => isSameId(goodsId, query.goodsId))
  const boughtIn = (purchase: Trade) => stockWeight(moves.filter(({ trade }) => trade === purchase))
  const leftOf = ({ id }: Trade) => weightIn(moves, { purchaseId: id })
  const category =
    Number(query.purchaseOrderCategory) === inventoryApi.PurchaseCategory.futures
      ? 'futuresPurchase'
      : 'purchase'
  const found = tradesOf(books, category).filter(
    purchase =>
      isPosted(purchase) &&
      boughtIn(purchase) > 0 &&
      matches(query.keyWord, purchase.orderNo) &&
      isOneOf(query.storageIds, purchase.storageId) &&
      isOneOf(query.supplierIds, purchase.partnerId) &&
      isOneOf(query.orderBusinessUserIds, purchase.businessUserId) &&
      isBetween(purchase.orderDate, query.createTimeStart, query.createTimeEnd) &&
      (!status || Number(status) === stockStatusOf(books, purchase)),
  )
  const rows = sortBy(found, [...dateOrders, ...bothWays(leftOf, boughtIn)], query.sortFlag).map(
    purchase => ({
      supplierName: partnerNameOf(books, purchase),
      purchaseOrderNo: purchase.orderNo,
      businessUserName: purchase.businessUserName,
      warehouseName: storageNameOf(books, purchase.storageId),
      purchaseWeightDesc: showWeight(boughtIn(purchase)),
      currentWeightDesc: showWeight(leftOf(purchase)),
    }),
  )
  return pageOf(rows, query)
}

type Share = { name: string; fields: StockShare; holdings: Holding[] }

/** The slices of a ring, named in `nameField`, and the rows of a table: the most valuable first, unless it is sorted. */
function describeShares(shares: Share[], nameField: keyof StockShare, query: Partial<ShareQuery>) {
  const rows = shares
    .toSorted(down(({ holdings }) => stockValue(holdings)))
    .map(({ name, fields, holdings }) => ({
      ...fields,
      [nameField]: name,
      weightDesc: showWeight(stockWeight(holdings)),
      totalAmountDesc: showYuan(stockValue(holdings)),
    }))
  const slices = toSlices(shares, ({ holdings }) => stockValue(holdings))
  return {
    slices: slices.map(({ name, value }) => ({ [nameField]: name, totalAmount: value })),
    rows: sortByField(rows, query),
    totalPurchaseAmountDesc: showYuan(stockValue(shares.flatMap(({ holdings }) => holdings))),
  }
}

export function serveInventory({ serve }: BooksRouter) {
  serve(inventoryApi.list, listInventory)
  serve(inventoryApi.purchases, listPurchases)
  serve(inventoryApi.byWarehouse, ({ books }, query) => {
    // What is on the way has a share of its own, so that every screen comes to the same total.
    const shares = [...groupBy(holdingsOf(books), ({ storageId }) => storageId)].map(([id, holdings]) => ({
      name: id ? storageNameOf(books, id) : '在途',
      fields: {},
      holdings,
    }))
    const { slices, rows, ...total } = describeShares(shares, 'storageName', query)
    return { purchaseVoList: slices, storageVoList: rows, ...total }
  })
  serve(inventoryApi.byGoods, ({ books }, { type = 1, ...query }) => {
    const shares = groupByGoods(books, holdingsOf(books), type).map(({ name, names, moves }) => ({
      name,
      fields: { countryPlantNo: names.origin, standard: names.standard },
      holdings: moves,
    }))
    const nameField = ({ 1: 'goodsCategoryDesc', 2: 'goodsName', 3: 'countryPlantNo' } as const)[type]
    const { slices, rows, ...total } = describeShares(shares, nameField, query)
    return { purchaseVos: slices, storageVos: rows, ...total }
  })
}
