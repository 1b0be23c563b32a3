/** What was bought, sold and is in stock of one goods or combination. */
import { postRead } from '../endpoint'

export interface ProductKey {
  id: string
  /** 0 goods, 1 combination. */
  type: 0 | 1
}

export interface PeriodQuery extends ProductKey {
  /** 1 today, 2 this month, 3 this quarter, 4 this year; a text once the user has chosen. */
  dayType: number | string
  /** Empty for all warehouses. */
  storageIds: string[]
}

export interface TableQuery extends PeriodQuery {
  /** By the first figure 1 down 2 up, by the second 3 down 4 up, by the third 5 down 6 up. */
  sortFlag: number | null
}

export interface PurchaseTotals {
  purchaseWeightDesc: string
  /** The amount, in spite of its name. */
  purchaseUnitAmountDesc: string
}

interface PurchaseFigures extends PurchaseTotals {
  /** The average price. */
  orderOriginMeanDesc: string
}

export interface SalesTotals {
  actualSaleNumTotalDesc: string
  actualSaleAmountTotalDesc: string
  profitAmountTotalDesc: string
}

interface SalesmanFigures {
  orderBusinessUserName: string
  actualSaleNumDesc: string
  actualSaleAmountDesc: string
  profitAmountDesc: string
}

interface StockTotals {
  currentWeightDesc: string
  /** What the stock has cost. */
  purchaseGoodsAmountDesc: string
  currentUnitAmountDesc: string
}

export const purchaseTotals = postRead<[PeriodQuery], PurchaseTotals | null>(
  '/erp/goods/getGoodsStatisticsInfo',
)

export const purchasesBySupplier = postRead<[TableQuery], (PurchaseFigures & { supplierName: string })[]>(
  '/erp/goods/getGoodsReceiveInfo',
)

export const purchasesBySalesman = postRead<
  [TableQuery],
  (PurchaseFigures & { orderBusinessUserName: string })[]
>('/erp/goods/getBusinessUserGoodsReceivInfo')

export const salesTotals = postRead<[PeriodQuery], SalesTotals | null>(
  '/erp/goods/getGoodsMarketStatisticsInfo',
)

export const salesByCustomer = postRead<[TableQuery], (SalesTotals & { customerName: string })[]>(
  '/erp/goods/getGoodsClientStatisticsInfo',
)

export const salesBySalesman = postRead<[TableQuery], SalesmanFigures[]>(
  '/erp/goods/getGoodsSalesmanStatisticsInfo',
)

export const stockTotals = postRead<[ProductKey], StockTotals | null>('/erp/goods/goodsInventory')
