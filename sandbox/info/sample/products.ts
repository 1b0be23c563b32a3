/** What is quoted: spot goods in yuan for a kilogram, the outer market in US dollars for a tonne. */
import { goodsSamples, type GoodsSample } from '../../erp/sample/catalog.ts'
import type { Series } from '../series.ts'

export interface Product {
  skuCode: string
  productName: string
  category: string
  country: string
  plantNo: string
  standard: string
  leanRatio: string | null
  series: Series
}

/**
 * Joined on behind goodsSamples, and the codes are counted over the joined list. New goods belong
 * at the end: a row put in earlier would give those after it other codes and, as the code is the
 * seed, other prices.
 */
const moreGoods: GoodsSample[] = [
  ['牛腱子', 'Shin Shank', '1', '2', 'EST 2025', '草饲 去骨', null, 53.2],
  ['大米龙', 'Outside Flat', '1', '2', 'EST 89', '草饲 去骨', null, 48.8],
  ['龟腱', 'Heel Muscle', '1', '1', 'SIF 504', '草饲 去骨', null, 52.9],
  ['牛碎肉', 'Trimmings', '1', '1', 'SIF 2543', '碎修', '2', 36.4],
  ['上脑', 'Chuck Roll', '1', '5', 'ME 15', '草饲 PS级', null, 63.5],
  ['牛小排', 'Short Ribs', '1', '4', 'EST 640', '谷饲 200天', null, 186],
  ['带骨前胸', 'Brisket Bone-in', '1', '3', 'EST 55', '草饲 带骨', null, 33.7],
  ['育肥公牛四分体冷冻分割装', 'Quarter Carcass', '1', '6', '鲁 0231', '谷饲 带骨', null, 56.4],
  ['猪前排', 'Riblets', '3', '1', 'SIF 3548', '', null, 19.8],
  ['猪五花', 'Pork Belly', '3', '1', 'SIF 3392', '', null, 25.6],
  ['鸡翅中', 'Mid Joint Wing', '4', '1', 'SIF 530', '', null, 41.2],
  ['鸡爪', 'Chicken Paws', '4', '2', 'EST 1304', '', null, 28.9],
  ['阿根廷红虾', 'Red Shrimp', '5', '2', 'EST 4402', '', null, 62],
]

/** Dollars for a tonne afloat, for each yuan that a kilogram costs landed. */
const DOLLARS = 108

/**
 * The same sample serves both markets; the prefix settles currency, level and tick. A price of 50
 * yuan becomes a level of 5400 dollars, quoted in steps of 10.
 */
function productOf(prefix: 'XH' | 'WP', sample: GoodsSample, index: number): Product {
  const [productName, , category, country, plantNo, standard, leanRatio, price] = sample
  const skuCode = `${prefix}${1001 + index}`
  const quoted = prefix === 'XH' ? { level: price, tick: 0.05 } : { level: price * DOLLARS, tick: 10 }
  // The market text has to match the one in index() letter for letter. It is what makes the
  // products and the indexes of a category rise and fall together.
  const series = { seed: skuCode, market: `category ${category}`, swing: 0.22, ...quoted }
  // Given a string, replace() changes just the first space: '草饲 去骨' becomes '草饲、去骨'.
  return {
    skuCode,
    productName,
    category,
    country,
    plantNo,
    standard: standard.replace(' ', '、'),
    leanRatio,
    series,
  }
}

export const spotProducts = [...goodsSamples, ...moreGoods].map((sample, index) =>
  productOf('XH', sample, index),
)
/**
 * goodsSamples also leads the spot list, so WP1001 and XH1001 are the same goods. Their codes
 * differ, so each wanders on its own apart from the shared market.
 */
export const futuresProducts = goodsSamples.map((sample, index) => productOf('WP', sample, index))

/** The overview shows what is traded most: the first of each category. */
export const principalProducts = spotProducts.filter(
  product => spotProducts.filter(({ category }) => category === product.category).indexOf(product) < 12,
)

/**
 * No swing is given, so the default of 0.14 holds and an index moves more calmly than the products
 * with their 0.22.
 */
const index = (plateName: string, category: string, level: number) => ({
  plateName,
  category,
  series: { seed: plateName, market: `category ${category}`, level } satisfies Series,
})

export const spotIndexes = [
  index('牛肉综合指数', '1', 1186),
  index('巴西牛肉', '1', 1092),
  index('阿根廷牛肉', '1', 1148),
  index('乌拉圭牛肉', '1', 1063),
  index('澳新谷饲高端部位肉指数', '1', 1421),
  index('羊肉综合指数', '2', 934),
  index('猪肉综合指数', '3', 872),
  index('禽肉综合指数', '4', 1015),
  index('水产综合指数', '5', 1108),
]

export const futuresIndexes = [
  index('南美外盘指数', '1', 1124),
  index('澳洲外盘指数', '1', 1307),
  index('牛前类船期指数', '1', 1046),
  index('新西兰羊肉', '2', 968),
]
