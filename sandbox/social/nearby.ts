import type { Position } from '../../src/api/map.ts'
import * as api from '../../src/api/social/nearby.ts'
import { pageOf } from '../http.ts'
import { metresBetween, nearestFirst, readPosition } from '../map/geometry.ts'
import { demandText, findEntry } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { newPost, posterOf } from './posts.ts'

function wordDistance(metres: number) {
  return metres < 995 ? `${Math.round(metres / 10) * 10}m` : `${(metres / 1000).toFixed(1)}km`
}

const describe = <Item extends Position & { userId: string }>(
  context: UserContext,
  item: Item,
  from: Position | undefined,
) => ({
  ...item,
  distance: from ? wordDistance(metresBetween(from, item)) : '',
  baseSocialUserVO: posterOf(context, item.userId),
})

/** The nearest items. Whoever asks for them also tells where he is, and can then be found there. */
function findNear<Item extends Position & { userId: string }>(
  context: UserContext,
  items: Item[],
  query: Partial<api.NearbyQuery>,
) {
  const from = readPosition(query)
  context.state.social.positions.set(context.userId, from)
  const rows = nearestFirst(items, from).map(item => describe(context, item, from))
  return pageOf(
    rows.filter(row => row.baseSocialUserVO),
    query,
  )
}

export function serveNearby({ serve }: Router<UserContext>) {
  serve(api.queryPeople, (context, query) => {
    const others = [...context.state.social.positions]
      .map(([userId, position]) => ({ userId, ...position }))
      .filter(({ userId }) => userId !== context.userId)
    return findNear(context, others, query)
  })

  serve(api.queryActivities, (context, query) => findNear(context, context.state.social.activities, query))

  serve(api.loadActivity, (context, id) => {
    const { activities, positions } = context.state.social
    return describe(context, findEntry(activities, id), positions.get(context.userId))
  })

  serve(api.saveActivity, (context, draft) => {
    const fields = {
      ...readPosition(draft),
      activitiesStartDate: demandText(draft.activitiesStartDate, '请选择日期'),
      activitiesEndDate: demandText(draft.activitiesEndDate, '请选择日期'),
      content: demandText(draft.content, '请输入活动简介'),
      location: demandText(draft.location, '请输入详细活动地址'),
    }
    if (fields.activitiesEndDate < fields.activitiesStartDate) throw new Refusal('结束时间不能早于开始时间')
    context.state.social.activities.unshift({ ...newPost(context), ...fields })
    return null
  })
}
