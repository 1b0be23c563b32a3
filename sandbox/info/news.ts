/** Lists, search and reading pages of the news, with each reader's collection and history. */
import type { Id } from '../../src/api/envelope.ts'
import * as api from '../../src/api/info/news.ts'
import { NewsKind, type NewsDetail, type NewsFilter, type NewsReport } from '../../src/api/info/news.ts'
import type { CategoryQuery } from '../../src/api/info/shared.ts'
import { HOUR_MS } from '../durations.ts'
import { dayOf, isBetween, isOneOf, matches } from '../lists.ts'
import { pageOf } from '../http.ts'
import { findEntry, removeEntry } from '../records.ts'
import type { Router, UserContext } from '../router.ts'
import { coverUrlOf, renderReport, VIDEO_URL } from './media.ts'
import { hotKeywords, newsItems, type NewsItem, type Shelf } from './sample/news.ts'
import { dayNumber } from './series.ts'
import type { Info, Mark } from './state.ts'

const HOT_COUNT = 8
const RELATED_COUNT = 3

/**
 * Counted back from the sandbox's start, not from the current time, so publish times stand still
 * while the clock moves. Rounding keeps them whole when hoursAgo is a fraction.
 */
const publishTimeOf = (info: Info, item: NewsItem) => Math.round(info.startedAt - item.hoursAgo * HOUR_MS)
/**
 * The sample's figure plus the readings recorded since; the sample itself is not changed.
 */
const readsOf = (info: Info, item: NewsItem) => item.reads + (info.reads[item.id] ?? 0)
/**
 * The marks of different users share one array, so both the user and the item have to match.
 */
const findMark = (marks: Mark[], userId: string, item: NewsItem) =>
  marks.find(mark => mark.userId === userId && mark.nrId === item.id)

const isOn = (shelf: Shelf) => (item: NewsItem) => item.shelves.includes(shelf)
const isReport = (item: NewsItem) => item.nrType === NewsKind.report
/** Selected, important, reports: how the search and the collection divide the items. */
const groups = [(item: NewsItem) => isOn('selected')(item) && !isReport(item), isOn('important'), isReport]

function rowOf({ state: { info }, userId }: UserContext, item: NewsItem): NewsReport {
  const { id, nrType, title, nrSource, tag } = item
  return {
    id,
    nrType,
    title,
    nrSource,
    tag,
    coverUrl: coverUrlOf(item),
    publishTime: publishTimeOf(info, item),
    readCountDesc: String(readsOf(info, item)),
    isCollect: Boolean(findMark(info.collected, userId, item)),
    isSelected: isOn('selected')(item),
  }
}

/**
 * A video's paragraphs are joined as they are into contentVideo; other items get one HTML
 * paragraph for each.
 */
const textOf = ({ nrType, paragraphs }: NewsItem) =>
  nrType === NewsKind.video
    ? { contentVideo: paragraphs.join('') }
    : { contentChn: paragraphs.map(paragraph => `<p>${paragraph}</p>`).join('') }

/**
 * Only the reading page asks for attachments, so lists do not wait for report pages to be drawn.
 */
async function attachmentsOf(info: Info, item: NewsItem): Promise<NewsDetail['newsReportAttachmentVo']> {
  if (isReport(item)) return [{ baseValueList: await renderReport(item, publishTimeOf(info, item)) }]
  return item.nrType === NewsKind.video ? [{ url: VIDEO_URL }] : []
}

const followed = (categories?: Id[]) => newsItems.filter(({ category }) => isOneOf(categories, category))

/**
 * Rows are built before the last filter because the publish time exists only there. An nrType that
 * is absent, empty or 0 sets no limit, and the date limits are compared with the day of
 * publishing, not the moment.
 */
function findRows(context: UserContext, shelf: Shelf, query: Partial<CategoryQuery & NewsFilter>) {
  return followed(query.goodsCategory)
    .filter(isOn(shelf))
    .map(item => rowOf(context, item))
    .filter(
      ({ nrType, publishTime }) =>
        (!Number(query.nrType) || nrType === Number(query.nrType)) &&
        isBetween(dayOf(publishTime!), query.publishTimeStartDate, query.publishTimeEndDate),
    )
}

/**
 * The difference in day numbers is the index: 0 is today and 1 is yesterday. Any other difference
 * finds nothing in the array and falls back to the date.
 */
const showDay = (time: number, now: number) =>
  ['今天', '昨天'][dayNumber(now) - dayNumber(time)] ?? dayOf(time)

function serveLists({ serve }: Router<UserContext>) {
  const shelves = [
    [api.listImportant, 'important'],
    [api.listAnalyses, 'analysis'],
    [api.listLibrary, 'library'],
  ] as const
  for (const [endpoint, shelf] of shelves)
    serve(endpoint, (context, query) => pageOf(findRows(context, shelf, query), query))
  serve(api.listSelected, (context, query) => pageOf(findRows(context, 'selected', query), query))
  // Unlike the shelves above, the top and hot lists go out whole, without paging.
  serve(api.listTop, (context, query) => findRows(context, 'top', query))
  // The counts are text in a row, so they are turned back into numbers: compared as text, 9 would
  // rank above 10.
  serve(api.listHot, (context, query) =>
    findRows(context, 'selected', query)
      .toSorted((a, b) => Number(b.readCountDesc) - Number(a.readCountDesc))
      .slice(0, HOT_COUNT),
  )

  serve(api.listRelated, (context, { goodsCategory, tag, nrId }) => {
    // Counts how many of an item's tags the request names; without a tag in the request every item
    // scores 0.
    const sharedTags = (item: NewsItem) => item.tag.filter(word => tag?.includes(word)).length
    // Shared tags only rank the items and exclude none, so the list is filled with unrelated ones
    // when too few match. The item being read is taken out first, as it would otherwise be likely
    // to lead.
    return followed(goodsCategory ? [goodsCategory] : [])
      .filter(({ id }) => id !== Number(nrId))
      .toSorted((a, b) => sharedTags(b) - sharedTags(a))
      .slice(0, RELATED_COUNT)
      .map(item => rowOf(context, item))
  })

  serve(api.listHotKeywords, () => hotKeywords)
  serve(api.search, (context, { keyword, queryType = 1, ...query }) => {
    const found = followed(query.goodsCategory).filter(({ title, tag, paragraphs }) =>
      matches(keyword, title, ...tag, ...paragraphs),
    )
    // queryType 1 fills all three lists, while 3 equals index + 2 only at index 1 and so fills the
    // important one. The others are still paged, as empty lists, so the answer keeps its shape.
    const [selectedList, importantList, researchReportList] = groups.map((isInGroup, index) => {
      const items = queryType === 1 || queryType === index + 2 ? found.filter(isInGroup) : []
      return pageOf(
        items.map(item => ({ ...rowOf(context, item), ...textOf(item) })),
        query,
      )
    })
    return { selectedList, importantList, researchReportList }
  })
}

export function serveNews(router: Router<UserContext>) {
  const { serve } = router
  serveLists(router)

  // Loading an item does not count as a reading; that takes a separate call to recordBrowse.
  serve(api.load, async (context, id) => {
    const item = findEntry(newsItems, id)
    return {
      ...rowOf(context, item),
      ...textOf(item),
      category: Number(item.category),
      tagList: item.tag,
      newsReportAttachmentVo: await attachmentsOf(context.state.info, item),
    }
  })
  serve(api.loadReadCount, ({ state }, id) => String(readsOf(state.info, findEntry(newsItems, id))))

  serve(api.toggleCollected, ({ state: { info }, userId, now }, id) => {
    const item = findEntry(newsItems, id)
    // The same call collects and releases: an existing mark is removed, otherwise a new one goes
    // to the front, which keeps the latest first.
    const mark = findMark(info.collected, userId, item)
    if (mark) removeEntry(info.collected, mark)
    else info.collected.unshift({ userId, nrId: item.id, time: now })
    return null
  })
  serve(api.listCollected, (context, { type = 1, ...page }) => {
    // The marks keep their order through these steps, so the page needs no sorting. A type outside
    // 1 to 3 finds no group and gives an empty list.
    const items = context.state.info.collected
      .filter(({ userId }) => userId === context.userId)
      .map(({ nrId }) => findEntry(newsItems, nrId))
      .filter(item => groups[type - 1]?.(item))
    return pageOf(
      items.map(item => rowOf(context, item)),
      page,
    )
  })

  serve(api.recordBrowse, ({ state: { info }, userId, now }, id) => {
    const item = findEntry(newsItems, id)
    // Removing the earlier mark first keeps one entry for each reader and item, and moves a
    // repeated reading to the front.
    const earlier = findMark(info.browsed, userId, item)
    if (earlier) removeEntry(info.browsed, earlier)
    info.browsed.unshift({ userId, nrId: item.id, time: now })
    // This count is kept by item alone, so the readings of all users add up, repeated ones
    // included.
    info.reads[item.id] = (info.reads[item.id] ?? 0) + 1
    return null
  })
  serve(api.listBrowsed, (context, page) => {
    const rows = context.state.info.browsed
      .filter(({ userId }) => userId === context.userId)
      .map(({ nrId, time }) => ({
        ...rowOf(context, findEntry(newsItems, nrId)),
        timeDesc: showDay(time, context.now),
      }))
    return pageOf(rows, page)
  })
  serve(api.clearBrowsed, ({ state: { info }, userId }) => {
    // Drops this reader's marks only. The read counts stay, since they are kept apart from the
    // history.
    info.browsed = info.browsed.filter(mark => mark.userId !== userId)
    return null
  })
}
