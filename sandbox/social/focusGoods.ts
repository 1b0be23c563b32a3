/** The products that people follow. Each user's stand in the order that he gave them. */
import * as api from '../../src/api/social/focusGoods.ts'
import { demandKey, namesOf } from '../dictionaries.ts'
import { claimEntry, demandText, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { allows, findPosts } from './market.ts'
import { newPost } from './posts.ts'
import type { StoredFocus } from './state.ts'

const ownOf = ({ state, userId }: UserContext) => state.social.focusGoods.filter(row => row.userId === userId)

function describe(context: UserContext, row: StoredFocus): api.FocusGoods {
  const { id, version, goodsName, goodsCategory, businessCategory, country, plantNo } = row
  const filter = { keyword: goodsName, goodsCategory, businessCategory, country, updateTimeType: 3 }
  const posts = findPosts(context, row.isOffer === 1, filter).filter(post =>
    allows(plantNo, ...post.plantNos),
  )
  const countries = namesOf('goods_country', country).join('/') || '不限国家'
  return {
    id,
    version,
    goodsName,
    goodsCategory,
    country: country.join(),
    countryPlant: `${countries} ${plantNo.join('/')}`.trim(),
    businessCount: posts.length,
  }
}

function readFields({ goodsCategory, goodsName, ...lists }: Partial<api.FocusDraft>) {
  const country = (lists.country ?? []).map(key => demandKey('goods_country', key, '国家不存在'))
  return {
    goodsCategory: demandKey('focus_goods_category', goodsCategory, '请选择大类'),
    goodsName: demandText(goodsName, '请输入名称'),
    businessCategory: (lists.businessCategory ?? []).map(key =>
      demandKey('business_category', key, '类型不存在'),
    ),
    country,
    plantNo: country.length === 1 ? (lists.plantNo ?? []) : [],
  }
}

export function serveFocusGoods({ serve }: Router<UserContext>) {
  serve(api.list, (context, isOffer) =>
    ownOf(context)
      .filter(row => row.isOffer === Number(isOffer))
      .map(row => describe(context, row)),
  )

  serve(api.load, (context, id) => {
    const { businessCategory, country, plantNo, ...fields } = findEntry(ownOf(context), id)
    return {
      ...fields,
      businessCategorys: businessCategory.join(),
      countrys: country.join(),
      plantNos: plantNo.join(),
    }
  })

  serve(api.save, (context, draft) => {
    const fields = readFields(draft)
    if (draft.id) touch(Object.assign(claimEntry(ownOf(context), draft), fields), context.now)
    else
      context.state.social.focusGoods.push({ ...newPost(context), ...fields, isOffer: draft.isOffer ? 1 : 0 })
    return null
  })

  serve(api.remove, (context, key) => {
    removeEntry(context.state.social.focusGoods, claimEntry(ownOf(context), key))
    return null
  })

  serve(api.reorder, (context, keys) => {
    if (!Array.isArray(keys)) throw new Refusal('参数不正确')
    const { social } = context.state
    const moved = new Set(keys.map(key => claimEntry(ownOf(context), key)))
    social.focusGoods = [...moved, ...social.focusGoods.filter(row => !moved.has(row))]
    return null
  })
}
