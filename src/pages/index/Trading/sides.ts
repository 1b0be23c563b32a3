/** Offers and buy requests are twins: this is where they differ. */
import { QueryType, type BusinessPost, type SideFlag } from '@/api/social/business'
import { SourceType } from '@/components/people/openPerson'
import type { MarketPath } from '@/queries'

/** A way into the list: by the type of business, or by a tag. */
export type SectionEntry = { title: string; image: string } & (
  { type: 'business'; dictKey: number[] } | { type: 'tag'; dictKey: number }
)

export interface Side {
  /** The start of the names of its built-in menus. */
  name: 'offer' | 'buy'
  isOffer: boolean
  flag: SideFlag
  word: string
  priceWord: string
  placeWord: string
  icon: string
  queryType: number
  sourceType: number
  tagDictionary: string
  entries: SectionEntry[]
  routes: {
    list: MarketPath<'list'>
    search: MarketPath<'search'>
    form: MarketPath<'submitForm'>
    followed: MarketPath<'attention/list'>
    follow: MarketPath<'attention/add'>
  }
}

const spotAndFutures: SectionEntry[] = [
  { title: '现货', type: 'business', dictKey: [2], image: '/static/icon/trading/spotGoods.png' },
  { title: '期货', type: 'business', dictKey: [1, 3], image: '/static/icon/trading/futures.png' },
]
const fixedPrice: SectionEntry = {
  title: '一口价',
  type: 'tag',
  dictKey: 20,
  image: '/static/icon/trading/buyItNow.png',
}

export const offer: Side = {
  name: 'offer',
  isOffer: true,
  flag: 1,
  word: '报盘',
  priceWord: '报价',
  placeWord: '货物地',
  icon: 'icon-daibaojiaorder',
  queryType: QueryType.offers,
  sourceType: SourceType.offer,
  tagDictionary: 'business_tag_sale',
  entries: [
    ...spotAndFutures,
    { title: '急售区', type: 'tag', dictKey: 10, image: '/static/icon/trading/urgentSale.png' },
    fixedPrice,
    { title: '可拆柜', type: 'tag', dictKey: 30, image: '/static/icon/trading/dismantle.png' },
  ],
  routes: {
    list: '/pages/index/Trading/Offer/list',
    search: '/pages/index/Trading/Offer/search',
    form: '/pages/index/Trading/Offer/submitForm',
    followed: '/pages/index/Trading/Offer/attention/list',
    follow: '/pages/index/Trading/Offer/attention/add',
  },
}

export const buy: Side = {
  name: 'buy',
  isOffer: false,
  flag: 0,
  word: '求购',
  priceWord: '求购价',
  placeWord: '接货地',
  icon: 'icon-gouwu',
  queryType: QueryType.buyRequests,
  sourceType: SourceType.buyRequest,
  tagDictionary: 'business_tag_buy',
  entries: [
    ...spotAndFutures,
    { title: '急求区', type: 'tag', dictKey: 10, image: '/static/icon/trading/urgently.png' },
    fixedPrice,
    { title: '散货', type: 'tag', dictKey: 21, image: '/static/icon/trading/bulkCargo.png' },
  ],
  routes: {
    list: '/pages/index/Trading/Buy/list',
    search: '/pages/index/Trading/Buy/search',
    form: '/pages/index/Trading/Buy/submitForm',
    followed: '/pages/index/Trading/Buy/attention/list',
    follow: '/pages/index/Trading/Buy/attention/add',
  },
}

export const sideOf = ({ isOffer }: { isOffer: boolean }) => (isOffer ? offer : buy)

/** What a friend request or a chat learns of the post that it started from. */
export function sourceInfoOf(post: BusinessPost) {
  const { word, sourceType } = sideOf(post)
  const origin = [post.countryDesc, post.plantNosDesc].join('')
  return { sourceType, sourceId: post.id, sourceValue: `${word}-${post.goodsName}-${origin}` }
}
