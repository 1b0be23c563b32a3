/** How sales and purchases are shown: the fields that both kinds call alike. */
import { nameOf } from '../dictionaries.ts'
import type { Books, Settlement, Trade } from './books.ts'
import { isZero, showMoney, showWeight } from './figures.ts'
import { isBetween, isOneOf, matches, down, sortBy, timeOf, up } from './lists.ts'
import { amountDueOf, feesOf, originAmountOf, unsettledOf, weightOf } from './stock.ts'

type AmountKind = 'salesOrder' | 'purchaseOrder'

export function describeProduct(books: Books, goodsId: string) {
  const row = books.packages.find(({ id }) => id === goodsId)
  const goods = books.goods.find(({ id }) => id === goodsId)
  const product = row ?? goods
  return {
    goodsId,
    isPackage: row ? (1 as const) : (0 as const),
    goodsName: row?.packageName ?? goods?.goodsName ?? '',
    goodsNo: row?.packageNo ?? goods?.goodsNo ?? '',
    goodsCategoryDesc: nameOf('goods_category', row?.packageCategory ?? goods?.goodsCategory),
    countryDesc: nameOf('goods_country', product?.country),
    plantNo: product?.plantNo ?? '',
    standard: goods?.standard ?? '',
    goodsPhoto: product?.attachmentDtos?.[0] ?? null,
  }
}

const storageNameOf = (books: Books, id: string | null) =>
  books.storages.find(storage => storage.id === id)?.storageName ?? ''

export const describeRow = (books: Books, trade: Trade) => ({
  id: trade.id,
  version: trade.version,
  orderNo: trade.orderNo,
  storageName: storageNameOf(books, trade.storageId),
  cntrNo: trade.cntrNo,
  orderDate: trade.orderDate,
  orderOriginAmountDesc: showMoney(originAmountOf(trade)),
  orderWeightDesc: showWeight(weightOf(trade)),
})

export const describeTrade = (books: Books, amounts: AmountKind, trade: Trade) => ({
  ...describeRow(books, trade),
  createdTime: timeOf(trade.createdAt),
  storageId: trade.storageId,
  orderWeight: weightOf(trade),
  orderOriginAmount: originAmountOf(trade),
  orderDiscount: trade.discount,
  orderDiscountDesc: trade.discount === null ? '' : String(trade.discount),
  orderAmountOff: trade.amountOff,
  orderAmountOffDesc: trade.amountOff === null || isZero(trade.amountOff) ? '' : showMoney(trade.amountOff),
  feeDetailInfo: trade.fees.map(row => ({ ...row, feeDesc: showMoney(row.fee) })),
  totalFee: feesOf(trade),
  totalFeeDesc: showMoney(feesOf(trade)),
  amountToBeSettledDesc: showMoney(unsettledOf(books, amounts, trade)),
  orderBusinessUserId: trade.businessUserId,
  orderBusinessUserName: trade.businessUserName,
  attachmentInfo: trade.attachments,
  memo: trade.memo,
})

export interface TradeQuery {
  keyword?: string | null
  sortFlag?: number | null
  businessDateStart?: string | null
  businessDateEnd?: string | null
  orderBusinessUserIds?: (string | number)[] | null
  storageIds?: (string | number)[]
}

export function searchTrades(
  rows: Trade[],
  amounts: AmountKind,
  query: TradeQuery & { statuses?: number[]; partnerIds?: (string | number)[] | null },
) {
  const found = rows.filter(
    trade =>
      matches(query.keyword, trade.cntrNo, trade.partnerName, trade.orderNo) &&
      isOneOf(query.statuses, trade.status) &&
      isOneOf(query.partnerIds, trade.partnerId) &&
      isOneOf(query.orderBusinessUserIds, trade.businessUserId) &&
      isOneOf(query.storageIds, trade.storageId) &&
      isBetween(trade.orderDate, query.businessDateStart, query.businessDateEnd),
  )
  const due = (trade: Trade) => amountDueOf(amounts, trade)
  return sortBy(
    found,
    [
      down<Trade>(trade => trade.orderDate),
      up<Trade>(trade => trade.orderDate),
      down<Trade>(trade => trade.updatedAt),
      up<Trade>(trade => trade.updatedAt),
      down(due),
      up(due),
      down(weightOf),
      up(weightOf),
    ],
    query.sortFlag,
  )
}

export const settlementsOf = (settlements: Settlement[], id: string) =>
  settlements
    .filter(({ tradeId }) => tradeId === id)
    .map(({ orderNo, createdAt, amount }) => ({
      orderNo,
      time: timeOf(createdAt),
      amountDesc: showMoney(amount),
    }))
