/** Quotes: the product lists, price indexes and charts, and the user's watch-list. */
import { post, postRead } from '../endpoint'
import type { Id, PageResult } from '../envelope'
import type { StandardEntry } from '../erp/standard'
import type { CategoryQuery } from './shared'

/** Values of `entrance`: the list that a product's row came from. */
export const Entrance = { spot: 1, futures: 2, principal: 3, watched: 4 } as const

export interface MarketProduct {
  skuCode: string
  productName: string
  countryDesc: string
  plantNo: string
  entrance: number
  category?: Id | null
  /** Yuan; US dollars for futures. */
  latestMarketPriceDesc: string
  latestMarketDate: string
  adValueDesc: string
  adRatioDesc: string
  isAdValue: number
  /** The first and the second level, joined by "、". */
  standard: string
  leanRatioDesc?: string | null
  /** 1 on the watch-list. */
  isSelect?: number | null
  isRemind?: boolean
  remindId?: Id | null
  highestMarketPriceMonthlyDesc: string
  lowestMarketPriceMonthlyDesc: string
  highestMarketPriceYearlyDesc: string
  lowestMarketPriceYearlyDesc: string
}

export interface ProductQuery extends Partial<CategoryQuery> {
  /** Asks for this product alone. */
  skuCode?: string
  productName?: string
  country?: Id[]
  standard?: string
  /** 1 the gateway's order; by the change 2 up, 3 down. */
  sort?: number
}

export interface PriceIndexItem {
  plateName: string
  latestPriceIndexDesc: string
  adRatioDesc: string
  isAdValue: number
}

export interface ChartQuery {
  /** One code. */
  skuCodes: string
  /** 1 by day, 2 by two weeks, 3 by month. */
  source: number
}

export interface PriceChartData {
  xaxis: string[]
  yaxis: (number | string | null)[]
  /** For each label: open, close, lowest, highest. */
  infoAppPriceCandleArrayToList?: (number | string | null)[][] | null
}

type ProductPage = PageResult<MarketProduct>

export const listSpot = postRead<[ProductQuery], ProductPage>(
  '/info/infoAppMtm/queryInfoAppSpotProductListWithPage',
)

export const listFutures = postRead<[ProductQuery], ProductPage>(
  '/info/infoAppMtm/queryInfoAppFuturesProductListWithPage',
)

export const listPrincipal = postRead<[ProductQuery], ProductPage>(
  '/info/infoAppPm/queryInfoAppPmPrincipalProductList',
)

export const listWatched = postRead<[ProductQuery], ProductPage>(
  '/info/infoAppMtm/queryInfoAppSpotMarketUserSelectListWithPage',
)

/** `flag`: 1 a search, 2 suggestions. */
export const listUnwatched = postRead<[ProductQuery & { flag: 1 | 2 }], ProductPage>(
  '/info/infoAppMtm/queryInfoAppNotSpotMarketUserSelectList',
)

export const watch = post<[{ skuCodes: string[] }], null>('/info/infoAppMtm/saveInfoAppSpotMarketUserSelect')

export const unwatch = post<[{ skuCode: string }], null>('/info/infoAppMtm/deleteInfoAppSpotMarketUserSelect')

export const listSpotIndexes = postRead<[CategoryQuery], PriceIndexItem[]>(
  '/info/infoAppMm/queryInfoAppSpotPriceIndex',
)

export const listFuturesIndexes = postRead<[CategoryQuery], PriceIndexItem[]>(
  '/info/infoAppMm/queryInfoAppFuturesPriceIndex',
)

// The gateway's two chart paths are crossed: each bears the name of the other market.
export const loadSpotChart = postRead<[ChartQuery], PriceChartData | null>(
  '/info/infoAppMm/queryInfoAppFuturesPriceChart',
)

export const loadFuturesChart = postRead<[ChartQuery], PriceChartData | null>(
  '/info/infoAppMm/queryInfoAppMmSpotPriceChart',
)

export const listStandards = postRead<[{ country: Id; standard1: ''; type: 0 }], StandardEntry[]>(
  '/info/standard/noAuth/queryStandardByCountry',
)
