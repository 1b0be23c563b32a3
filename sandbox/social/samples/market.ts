/** A lively market: most posts are of the last days, some are closed, some old. The same ones at every start. */
import { PostStatus } from '../../../src/api/social/business.ts'
import { BEEF } from '../../dictionaries.ts'
import { plants, standards } from '../../erp/codes.ts'
import { standardProducts } from '../../products.ts'
import { createRandom } from '../../random.ts'
import type { StoredBusiness, StoredFocus } from '../state.ts'
import type { SampleFile } from './media.ts'
import { chen, hasi, huang, lin, ma, shen, wu, zhao, zheng, zhou, type Sampler } from './sampler.ts'

/**
 * The age and status rules below split at index 160, so the last 60 posts are the old ones. With a
 * count of 160 or less there would be none.
 */
const POSTS = 220
const SPOT = 2

/** Province and city, each with its id in the place picker. */
const places = [
  ['上海市', '368100120014495744', '浦东新区', '368100120060633088'],
  ['天津市', '368100109792976896', '滨海新区', '368100109847502848'],
  ['山东省', '368100122350723072', '青岛市', '368100122401054720'],
  ['广东省', '368100124804390912', '广州市', '368100124808585216'],
  ['广东省', '368100124804390912', '深圳市', '368100124905054208'],
  ['河南省', '368100123000840192', '郑州市', '368100123005034496'],
  ['辽宁省', '368100118642958336', '大连市', '368100118705872896'],
] as const

/**
 * A repeated entry is a weight: ma fills two of the nine offer slots, and three empty lists out of
 * six leave about half of the offers without pictures. Buy requests have one empty picture list,
 * so they get no attachments.
 */
const sides = {
  offer: {
    traders: [shen, lin, ma, ma, zhao, zhao, huang, hasi, wu],
    tags: [[], [], [10], [20], [30], [20, 30], [10, 30]],
    spotMemos: ['', '整柜优先，可看货', '三证齐全，当天可提', '一吨起订，可代叫冷链车', '日期新，包装完好'],
    futuresMemos: ['', '定金三成，到港付清', '含税含清关，船期可查', '合同已签，可转单'],
    pictures: [
      [],
      [],
      [],
      ['cartons.jpg'],
      ['cold.jpg', 'label.jpg'],
      ['slices.jpg', 'cartons.jpg', 'label.jpg', 'truck.jpg'],
    ],
  },
  buy: {
    traders: [zhou, chen, chen, hasi, wu, zheng, shen],
    tags: [[], [], [10], [20], [21], [10, 21]],
    spotMemos: ['', '长期要货，价好可月结', '要半年内的日期', '本周提货，自己有车'],
    futuresMemos: ['', '下月到港的也可以', '接整柜，定金当天到'],
    pictures: [[]],
  },
}

/** Countries that ship each category. */
const origins: Record<string, number[]> = { 1: [1, 1, 2, 3, 4, 5], 2: [4, 5], 3: [1], 4: [1, 2], 5: [2] }

export function sampleMarket(sampler: Sampler): StoredBusiness[] {
  // With a fixed seed, the order of the draws decides the data: adding, dropping or moving a call
  // of next or choose changes the posts after it. Some draws are conditional, such as the
  // standards, which are taken for beef alone.
  const { next, choose } = createRandom(20_240_318)

  return Array.from({ length: POSTS }, (_, index) => {
    const isOffer = index % 3 !== 2
    const side = isOffer ? sides.offer : sides.buy
    const goodsCategory = choose([1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 3, 4, 5])
    // The order of the entries matters, because the pick below leans to the front: a draw of 0.25
    // becomes 0.125, which takes index 2 of 16 products instead of index 4.
    const products = Object.entries(standardProducts[goodsCategory]!)
    // The first cuts of each table are those that are traded most.
    const [goodsName, price] = products[Math.floor(next() ** 1.5 * products.length)]!
    const country = choose(origins[goodsCategory]!)
    const standard = String(goodsCategory) === BEEF ? choose(standards[country]!.slice(0, 2)) : undefined
    const businessCategory = choose([SPOT, SPOT, SPOT, 1, 3])
    const [addressProvince, addressProvinceId, addressCity, addressCityId] = choose(places)
    // The first 160 posts lie 0.29 hours apart, up to about 46.3 hours ago. Then the age jumps to
    // 80 hours and grows by 14, up to 906 for index 219. It rises with the index, which keeps the
    // list newest first.
    const hoursAgo = index < 160 ? 0.2 + index * 0.29 : 80 + (index - 160) * 14
    // For a table price of 40, an offer asks 38.8 to 41.6 and a request bids 36.8 to 39.6, rounded
    // to one decimal, while about one in eight has null. One or two plants are drawn, and the Set
    // folds a double draw into one.
    return {
      ...sampler.post(choose(side.traders), hoursAgo),
      goodId: sampler.takeId(),
      goodVersion: 0,
      isOffer,
      goodsCategory,
      businessCategory,
      addressProvince,
      addressProvinceId,
      addressCity,
      addressCityId,
      memo: choose(businessCategory === SPOT ? side.spotMemos : side.futuresMemos),
      tags: [...choose(side.tags)],
      goodsName,
      country,
      plantNos: [...new Set(choose([[0], [0], [0, 0]]).map(() => choose(plants[country]!)))],
      weight: businessCategory === SPOT ? choose([2, 3.5, 5, 8, 12.6, 26.8]) : choose([25, 27, 54]),
      amount: next() < 0.12 ? null : Math.round(price * (isOffer ? 9.7 : 9.2) + price * 0.7 * next()) / 10,
      leanRatio: goodsName === '碎肉' ? choose([2, 3, 4]) : null,
      firstStandard: standard?.standard1 ?? '',
      secondaryStandard: standard ? choose(standard.standard2) : '',
      attachments: sampler.attach(choose<string[]>(side.pictures) as SampleFile[]),
      status: next() < (index < 160 ? 0.08 : 0.5) ? PostStatus.closed : PostStatus.open,
    }
  })
}

const followed: [userId: string, isOffer: 0 | 1, goodsName: string, country: number[]][] = [
  [shen, 1, '牛腱子', [1, 2]],
  [shen, 1, '牛前八块', [1]],
  [shen, 1, '肥牛', []],
  [shen, 0, '牛腱子', []],
  [shen, 0, '牛腩', []],
  [lin, 0, '牛腱子', []],
  [zhou, 1, '牛前八块', [1, 3]],
  [chen, 1, '肥牛', []],
  [chen, 1, '牛腱子', [1]],
  [ma, 0, '肥牛', []],
]

/**
 * Each entry is dated 30 days back. The country list is copied, so that a change to the state
 * cannot reach the constant above.
 */
export const sampleFocusGoods = (sampler: Sampler): StoredFocus[] =>
  followed.map(([userId, isOffer, goodsName, country]) => ({
    ...sampler.post(userId, 24 * 30),
    isOffer,
    goodsCategory: Number(BEEF),
    goodsName,
    businessCategory: [],
    country: [...country],
    plantNo: [],
  }))
