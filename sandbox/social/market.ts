/** Offers and buy requests: how they are found, described and changed. */
import dayjs from 'dayjs'
import * as api from '../../src/api/social/business.ts'
import { OrderRule, PostStatus, QueryType } from '../../src/api/social/business.ts'
import { CHINA, demandKey, nameOf, namesOf } from '../dictionaries.ts'
import { matches } from '../lists.ts'
import { pageOf } from '../http.ts'
import { claimEntry, demandText, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { demandOwn, keepAttachments, newPost, posterOf, takeId } from './posts.ts'
import type { StoredBusiness } from './state.ts'

type Filter = Partial<api.BusinessPostQuery>

const tagDictionaryOf = (isOffer: boolean) => (isOffer ? 'business_tag_sale' : 'business_tag_buy')

function describe(context: UserContext, post: StoredBusiness): api.BusinessPost {
  const { tags, plantNos, userId, createdAt, ...fields } = post
  const words = [
    nameOf('business_category', post.businessCategory),
    post.addressCity,
    post.firstStandard + post.secondaryStandard,
    nameOf('lean_ratio', post.leanRatio),
    ...namesOf(tagDictionaryOf(post.isOffer), tags),
  ]
  return {
    ...fields,
    tag: tags.map(businessTag => ({ businessTag })),
    countryDesc: nameOf('goods_country', post.country),
    plantNo: plantNos.map((plantNo, index) => ({ id: `${post.goodId}-${index}`, plantNo })),
    plantNosDesc: plantNos.join('/'),
    weightDesc: `${post.weight}吨`,
    amountDesc: post.amount ? `¥${post.amount.toFixed(2)}/kg` : '',
    briefIntroduction: words.filter(Boolean).join(' '),
    statusDesc: post.status === PostStatus.open ? '进行中' : '已关闭',
    createdTime: createdAt,
    baseSocialUserVO: posterOf(context, userId),
  }
}

/** An empty list lets everything pass. */
export const allows = (wanted: unknown[] | null | undefined, ...own: unknown[]) =>
  !wanted?.length || own.some(key => wanted.map(String).includes(String(key)))

const hasKeyword = (post: StoredBusiness, keyword: string | undefined) =>
  matches(keyword, post.goodsName, nameOf('goods_country', post.country), ...post.plantNos)

export function findPosts({ state, now }: UserContext, isOffer: boolean, filter: Filter) {
  const days = Number(filter.updateTimeType) || 0
  const since =
    days &&
    +dayjs(now)
      .startOf('day')
      .subtract(days - 1, 'day')
  return state.social.market.filter(
    post =>
      post.isOffer === isOffer &&
      post.updatedAt >= since &&
      [0, post.goodsCategory].includes(Number(filter.goodsCategory ?? 0)) &&
      allows(filter.businessCategory, post.businessCategory) &&
      allows(filter.country, post.country) &&
      allows(filter.tag, ...post.tags) &&
      allows(filter.addressProvinceIds, post.addressCityId) &&
      hasKeyword(post, filter.keyword),
  )
}

type Order = (one: StoredBusiness, other: StoredBusiness) => number

/** Posts without a price come last, whichever way. */
const byPrice =
  (sign: number): Order =>
  (one, other) =>
    Number(!one.amount) - Number(!other.amount) || sign * ((one.amount ?? 0) - (other.amount ?? 0))

const openFirst: Order = (one, other) => one.status - other.status || other.updatedAt - one.updatedAt
const priceOrders: Record<string, Order> = {
  [OrderRule.priceUp]: byPrice(1),
  [OrderRule.priceDown]: byPrice(-1),
}

/** The user's own posts keep their places, and show however old they are. */
function list(context: UserContext, query: Filter) {
  const posts =
    query.queryType === QueryType.mine
      ? context.state.social.market.filter(
          post => post.userId === context.userId && hasKeyword(post, query.keyword),
        )
      : findPosts(context, query.queryType === QueryType.offers, query).sort(
          priceOrders[String(query.orderRuleType)] ?? openFirst,
        )
  const page = pageOf(posts, query)
  return { ...page, list: page.list.map(post => describe(context, post)) }
}

function readFigure(value: unknown, message: string) {
  if (!(Number(value) > 0 && Number(value) < 10_000)) throw new Refusal(message)
  return Number(value)
}

function readPost(draft: Partial<api.PostDraft>) {
  const isOffer = Boolean(draft.isOffer)
  return {
    isOffer,
    goodsCategory: demandKey('focus_goods_category', draft.goodsCategory, '请选择大类'),
    businessCategory: demandKey('business_category', draft.businessCategory, '请选择类型'),
    addressProvince: demandText(draft.addressProvince, '请选择地点'),
    addressProvinceId: String(draft.addressProvinceId),
    addressCity: demandText(draft.addressCity, '请选择地点'),
    addressCityId: String(draft.addressCityId),
    memo: String(draft.memo ?? '').slice(0, 100),
    tags: (draft.businessTags ?? []).map(({ businessTag }) =>
      demandKey(tagDictionaryOf(isOffer), businessTag, '标签不存在'),
    ),
  }
}

function readGoods(context: UserContext, goods: api.BusinessGoods) {
  const country = demandKey('goods_country', goods.country, '请选择国家')
  const plantNos = (goods.plantNo ?? []).map(({ plantNo }) => demandText(plantNo, '请选择厂号'))
  if (!plantNos.length && String(country) !== CHINA) throw new Refusal('请选择厂号')
  const pictures = (goods.attachmentDTOS ?? []).map(picture => ({ ...picture, fileType: 1 }))
  return {
    goodsName: demandText(goods.goodsName, '请输入产品'),
    country,
    plantNos,
    weight: readFigure(goods.weight, '重量不正确'),
    amount: goods.amount ? readFigure(goods.amount, '价格不正确') : null,
    leanRatio: goods.leanRatio ? demandKey('lean_ratio', goods.leanRatio, '瘦肉率不存在') : null,
    firstStandard: goods.firstStandard ?? '',
    secondaryStandard: goods.secondaryStandard ?? '',
    attachments: keepAttachments(context, pictures),
  }
}

function claimOwn(context: UserContext, key: Partial<Pick<api.BusinessPost, 'id' | 'version'>>) {
  const post = claimEntry(context.state.social.market, key)
  demandOwn(context, post)
  return post
}

export function serveMarket({ serve }: Router<UserContext>) {
  serve(api.search, list)
  serve(api.browse, list)
  serve(api.loadPost, (context, id) => describe(context, findEntry(context.state.social.market, id)))

  serve(api.postsOfUser, (context, userId) =>
    context.state.social.market
      .filter(post => post.userId === userId)
      .sort(openFirst)
      .map(post => describe(context, post)),
  )

  serve(api.cities, (context, isOffer) => {
    const posts = findPosts(context, isOffer === '1', {})
    const names = new Map(posts.map(post => [post.addressCityId, post.addressCity]))
    return [...names].map(([addressCityId, addressCity]) => ({ addressCityId, addressCity }))
  })

  serve(api.products, (context, { isOffer, goodsCategory }) => {
    const recent = findPosts(context, Boolean(isOffer), { goodsCategory, updateTimeType: 3 })
    return [...new Set(recent.map(post => post.goodsName))]
      .map(goodsName => ({
        goodsName,
        businessCount: recent.filter(post => hasKeyword(post, goodsName)).length,
      }))
      .sort((one, other) => other.businessCount - one.businessCount)
  })

  serve(api.save, (context, draft) => {
    const { social } = context.state
    const fields = readPost(draft)
    const rows = (draft.businessGoodsDTOS ?? []).map(goods => readGoods(context, goods))
    if (!rows.length) throw new Refusal('请添加产品')
    if (draft.id) {
      const post = claimOwn(context, draft)
      const [row, ...more] = draft.businessGoodsDTOS ?? []
      if (more.length) throw new Refusal('一次只能修改一个产品')
      claimEntry([{ ...post, id: post.goodId, version: post.goodVersion }], row ?? {})
      touch(Object.assign(post, fields, rows[0], { goodVersion: post.goodVersion + 1 }), context.now)
      return null
    }
    const start = () => ({
      ...newPost(context),
      goodId: takeId(social),
      goodVersion: 0,
      status: PostStatus.open,
    })
    social.market.unshift(...rows.map(row => ({ ...start(), ...fields, ...row })))
    return null
  })

  for (const [endpoint, status] of [
    [api.close, PostStatus.closed],
    [api.recover, PostStatus.open],
  ] as const)
    serve(endpoint, (context, key) => {
      touch(Object.assign(claimOwn(context, key), { status }), context.now)
      return null
    })

  serve(api.remove, (context, key) => {
    removeEntry(context.state.social.market, claimOwn(context, key))
    return null
  })
}
