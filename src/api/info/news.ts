/** Articles, videos and research reports: their lists, the search, and what a reader keeps of them. */
import { get, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { CategoryQuery } from './shared'

/** Values of `nrType`. */
export const NewsKind = { article: 10, video: 20, report: 30 } as const

export interface NewsReport {
  id: Id
  nrType: number
  title: string
  coverUrl?: string | null
  nrSource: string
  /** In milliseconds. */
  publishTime?: number | null
  readCountDesc?: string
  tag: string[]
  isCollect?: boolean
  /** A report that also stands among the selected items. */
  isSelected?: boolean
  /** An article's body, as HTML. The search and the detail carry it. */
  contentChn?: string | null
  /** A video's description. */
  contentVideo?: string | null
}

export interface NewsDetail extends NewsReport {
  category?: Id | null
  tagList?: string[] | null
  /** The first entry holds a video's `url`, or a report's pages, each a PNG in base64. */
  newsReportAttachmentVo: { url?: string; baseValueList?: string[] }[]
}

export interface BrowsedNews extends NewsReport {
  /** The day on which it was opened, in the gateway's words. */
  timeDesc: string
}

export interface NewsFilter {
  /** Empty for no choice, 0 for both kinds. */
  nrType: Id
  publishTimeStartDate?: string
  publishTimeEndDate?: string
}

export interface SearchQuery extends CategoryQuery {
  keyword: string
  /** 1 all, 2 selected, 3 important news, 4 reports. */
  queryType: number
}

type NewsPage = PageResult<NewsReport>

export interface SearchResult {
  selectedList?: NewsPage
  importantList?: NewsPage
  researchReportList?: NewsPage
}

type SelectedQuery = CategoryQuery & NewsFilter

export const listSelected = postRead<[SelectedQuery], NewsPage>(
  '/info/infoAppId/queryInfoAppSelectedNewsReportWithPage',
)

export const listTop = postRead<[SelectedQuery], NewsReport[]>(
  '/info/infoAppId/queryInfoAppTopNewsReportWithPage',
)

export const listHot = postRead<[SelectedQuery], NewsReport[]>(
  '/info/infoAppId/queryInfoHotAppNewsReportWithPage',
)

export const listImportant = postRead<[CategoryQuery], NewsPage>(
  '/info/infoAppId/queryNewsImportantListWithPage',
)

export const listAnalyses = postRead<[CategoryQuery], NewsPage>(
  '/info/infoAppId/queryAppNewsReportResearchReportListWithPage',
)

export const listLibrary = postRead<[CategoryQuery], NewsPage>(
  '/info/infoAppId/queryAppNewsReportReportListWithPage',
)

export const listRelated = postRead<
  [{ goodsCategory?: Id | null; tag?: string[] | null; nrId?: Id }],
  NewsReport[]
>('/info/infoAppId/queryAppRelatedNewsReport')

export const load = get<[id: Id], NewsDetail>('/info/infoAppId/queryAppNewsReportDetail/:id')

export const loadReadCount = get<[id: Id], string | null>('/info/infoAppId/getNewsReportCount/:id')

export const search = postRead<[SearchQuery], SearchResult>(
  '/info/infoAppId/queryAppNewsReportByKeyWordListWithPage',
)

export const listHotKeywords = get<[], string[]>('/info/infoAppId/queryAppInfoHotNewsKeyWord')

export const toggleCollected = get<[id: Id], null>('/info/infoAppId/saveInfoAppMyNewsReportCollect/:id', {
  isWrite: true,
})

export const CollectedType = { selected: 1, importantNews: 2, reports: 3 } as const

/** `type` is a `CollectedType`. */
export const listCollected = postRead<[PageRequest & { type: number }], NewsPage>(
  '/info/infoAppId/queryInfoAppMyNewsReportCollectListWithPage',
)

export const recordBrowse = get<[id: Id], null>('/info/infoAppId/saveAppInfoMyBrowse/:id', { isWrite: true })

export const listBrowsed = postRead<[PageRequest], PageResult<BrowsedNews>>(
  '/info/infoAppId/queryInfoAppMyBrowseListWithPage',
)

export const clearBrowsed = get<[], null>('/info/infoAppId/deleteInfoAppMyBrowse', { isWrite: true })
