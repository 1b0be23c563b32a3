import type { NewsReport, SearchResult } from '@/api/info/news'

/** `queryType` of the tab that shows all groups. */
export const ALL = 1
export const REPORTS = 4

export const groups = [
  { queryType: 2, title: '精选', field: 'selectedList' },
  { queryType: 3, title: '要闻', field: 'importantList' },
  { queryType: REPORTS, title: '研报', field: 'researchReportList' },
] as const

/** One page of a tab: its rows group by group, and whether any group has more. */
export function readResult(result: SearchResult, queryType: number) {
  const pages = groups.map(group => ([ALL, group.queryType].includes(queryType) ? result[group.field] : null))
  const lists: NewsReport[][] = pages.map(page => page?.list ?? [])
  const verdicts = pages.flatMap(page => page?.hasNextPage ?? [])
  return { lists, list: lists.flat(), hasNextPage: verdicts.length ? verdicts.includes(true) : undefined }
}

export const stripTags = (html: string) => html.replace(/<[^>]+>/g, '').replace(/&nbsp;/gi, '')
