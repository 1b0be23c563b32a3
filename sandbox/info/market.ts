/** Quotes, indexes and charts, and each user's watch-list. */
import * as api from '../../src/api/info/market.ts'
import {
  Entrance,
  type MarketProduct,
  type PriceChartData,
  type ProductQuery,
} from '../../src/api/info/market.ts'
import { RemindKind } from '../../src/api/info/reminders.ts'
import { nameOf } from '../dictionaries.ts'
import { isOneOf, matches } from '../lists.ts'
import { pageOf } from '../http.ts'
import { Refusal, type OpenContext, type Router, type UserContext } from '../router.ts'
import { findReminder, isActive } from './reminders.ts'
import {
  futuresIndexes,
  futuresProducts,
  principalProducts,
  spotIndexes,
  spotProducts,
  type Product,
} from './sample/products.ts'
import { candlesOf, dateOf, historyOf, latestOf, showValue, type Series } from './series.ts'

/**
 * The codes a user watches, latest addition first. The empty fallback is not stored, so callers
 * that change the list assign a new array.
 */
const watchedBy = ({ state, userId }: UserContext) => state.info.watched[userId] ?? []

/**
 * Stops the request with a Refusal when the code is unknown, so callers can use the result without
 * a check.
 */
function findProduct(products: Product[], skuCode: unknown) {
  const product = products.find(product => product.skuCode === skuCode)
  if (!product) throw new Refusal('产品不存在或已下架')
  return product
}

/**
 * Goes through a month and a year of history for a single row, which is why listProducts calls it
 * only for the page it returns.
 */
function rowOf(context: UserContext, product: Product, entrance: number): MarketProduct {
  const { state, userId, now } = context
  const { skuCode, productName, plantNo, standard, series } = product
  const { value, day, adValueDesc, adRatioDesc, isAdValue } = latestOf(series, now)
  const valuesOf = (days: number) => historyOf(series, now, days).map(({ value }) => value)
  const [month, year] = [valuesOf(30), valuesOf(365)]
  // Reminders distinguish only spot from futures here, so principal and watched rows look theirs
  // up among the spot ones.
  const kind = entrance === Entrance.futures ? RemindKind.futures : RemindKind.spot
  const reminder = findReminder(state, userId, kind, skuCode)
  // isRemind needs an active limit, while remindId is given for a switched-off reminder too, so
  // that one can still be reached from the row.
  return {
    skuCode,
    productName,
    plantNo,
    standard,
    entrance,
    category: Number(product.category),
    countryDesc: nameOf('goods_country', product.country),
    leanRatioDesc: nameOf('lean_ratio', product.leanRatio),
    latestMarketPriceDesc: showValue(value),
    latestMarketDate: dateOf(day),
    adValueDesc,
    adRatioDesc,
    isAdValue,
    highestMarketPriceMonthlyDesc: showValue(Math.max(...month)),
    lowestMarketPriceMonthlyDesc: showValue(Math.min(...month)),
    highestMarketPriceYearlyDesc: showValue(Math.max(...year)),
    lowestMarketPriceYearlyDesc: showValue(Math.min(...year)),
    isSelect: Number(watchedBy(context).includes(skuCode)),
    isRemind: Boolean(reminder && isActive(reminder)),
    remindId: reminder?.id ?? null,
  }
}

/**
 * The order is filter, sort, page, then build rows: sorting has to see everything found, not just
 * one page.
 */
function listProducts(context: UserContext, products: Product[], entrance: number, query: ProductQuery) {
  // A criterion left out of the query lets everything through. The separator added to both sides
  // of the standard makes the prefix match whole levels: 谷饲 finds 谷饲、150天 but would not find a
  // longer word that merely begins with 谷饲.
  const found = products.filter(
    ({ skuCode, productName, category, country, standard }) =>
      (query.skuCode === undefined || skuCode === query.skuCode) &&
      matches(query.productName, productName) &&
      isOneOf(query.goodsCategory, category) &&
      isOneOf(query.country, country) &&
      (!query.standard || `${standard}、`.startsWith(`${query.standard}、`)),
  )
  // Sort 2 puts the smallest change ratio first and 3 the largest. Anything else gives 0, and as
  // the sort is stable, the products keep the order they came in.
  const direction = { 2: 1, 3: -1 }[query.sort ?? 1] ?? 0
  const ratioOf = ({ series }: Product) => latestOf(series, context.now).ratio
  const page = pageOf(
    found.toSorted((a, b) => direction * (ratioOf(a) - ratioOf(b))),
    query,
  )
  return { ...page, list: page.list.map(product => rowOf(context, product, entrance)) }
}

/** A quarter by day, a year by two weeks, or two years by month. */
function chartOf(series: Series, source: number, now: number): PriceChartData {
  // The daily chart has no candles, only dates and values.
  if (source === 1) {
    const points = historyOf(series, now, 92)
    return { xaxis: points.map(({ day }) => dateOf(day).slice(5)), yaxis: points.map(({ value }) => value) }
  }
  const monthOf = (day: number) => dateOf(day).slice(0, 7)
  // Day 0 is a Thursday: three more make a fortnight begin on a Monday.
  const fortnightOf = (day: number) => Math.floor((day + 3) / 14)
  // A source other than 1 or 2 falls through to the months.
  const candles =
    source === 2
      ? candlesOf(historyOf(series, now, 365), fortnightOf)
      : candlesOf(historyOf(series, now, 730), monthOf)
  return {
    xaxis: candles.map(({ day }) => (source === 2 ? dateOf(day).slice(5) : monthOf(day))),
    yaxis: candles.map(({ mean }) => mean),
    infoAppPriceCandleArrayToList: candles.map(({ candle }) => candle),
  }
}

export function serveMarket({ serve }: Router<UserContext>) {
  const lists = [
    [api.listSpot, spotProducts, Entrance.spot],
    [api.listFutures, futuresProducts, Entrance.futures],
    [api.listPrincipal, principalProducts, Entrance.principal],
  ] as const
  for (const [endpoint, products, entrance] of lists)
    serve(endpoint, (context, query) => listProducts(context, products, entrance, query))

  const markets = [
    [api.listSpotIndexes, spotIndexes, api.loadSpotChart, spotProducts],
    [api.listFuturesIndexes, futuresIndexes, api.loadFuturesChart, futuresProducts],
  ] as const
  // Pairs each index list with the chart of its own products, so a futures code asked of the spot
  // chart is refused.
  for (const [listIndexes, indexes, loadChart, products] of markets) {
    serve(listIndexes, ({ now }, { goodsCategory }) =>
      indexes
        .filter(({ category }) => isOneOf(goodsCategory, category))
        .map(({ plateName, series }) => {
          const { value, adRatioDesc, isAdValue } = latestOf(series, now)
          return { plateName, latestPriceIndexDesc: showValue(value), adRatioDesc, isAdValue }
        }),
    )
    // skuCodes is looked up as a single code, despite its plural name.
    serve(loadChart, ({ now }, { skuCodes, source = 1 }) =>
      chartOf(findProduct(products, skuCodes).series, source, now),
    )
  }

  serve(api.listWatched, (context, query) => {
    // Follows the order of the watch-list, so without a sort the latest addition comes first. One
    // code outside the spot products would refuse the whole list.
    const products = watchedBy(context).map(skuCode => findProduct(spotProducts, skuCode))
    return listProducts(context, products, Entrance.watched, query)
  })
  serve(api.listUnwatched, (context, query) => {
    // What is left after the watch-list is shown as ordinary spot goods, hence the spot entrance.
    const products = spotProducts.filter(({ skuCode }) => !watchedBy(context).includes(skuCode))
    return listProducts(context, products, Entrance.spot, query)
  })
  serve(api.watch, (context, { skuCodes = [] }) => {
    // Checks every code before anything is stored, so one unknown code leaves the watch-list as it
    // was.
    for (const skuCode of skuCodes) findProduct(spotProducts, skuCode)
    // A Set keeps the first of equal codes, so watching B and D on top of A and B gives B, D, A: a
    // code watched again moves to the front.
    context.state.info.watched[context.userId] = [...new Set([...skuCodes, ...watchedBy(context)])]
    return null
  })
  serve(api.unwatch, (context, { skuCode }) => {
    // A code that is not on the list changes nothing and is not refused.
    context.state.info.watched[context.userId] = watchedBy(context).filter(code => code !== skuCode)
    return null
  })
}

/** The specifications in which a country's spot goods are quoted. */
export function serveStandards({ serve }: Router<OpenContext>) {
  serve(api.listStandards, (_, { country }) => {
    // Splits each specification into its levels: 谷饲、150天 becomes 谷饲 and 150天. Goods without a
    // specification are left out.
    const levels = spotProducts
      .filter(product => product.country === String(country) && product.standard)
      .map(({ standard }) => standard.split('、'))
    // One entry for each distinct first level, with the deeper levels seen under it, both without
    // repeats. Joined again by the separator, a pair is a prefix that the filter in listProducts
    // understands.
    return [...new Set(levels.map(([first]) => first!))].map(standard1 => ({
      standard1,
      standard2: [...new Set(levels.flatMap(([first, ...second]) => (first === standard1 ? second : [])))],
    }))
  })
}
