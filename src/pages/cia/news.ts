/** What every row and page of the news does with an item. */
import { isAccepted, isSameId, type Id } from '@/api/envelope'
import * as news from '@/api/info/news'
import { NewsKind, type NewsReport } from '@/api/info/news'
import { textEllipsis } from '@/mixins/commonMixins'
import { Handled } from '@/shell/expected'
import { buildRoute } from '@/shell/routes'
import { jump } from '@/utils/navigate'
import { accepted } from '@/utils/refusals'

export const isReport = ({ nrType }: NewsReport) => nrType === NewsKind.report

export const kindNames: Record<number, string> = {
  [NewsKind.article]: '新闻',
  [NewsKind.video]: '视频',
  [NewsKind.report]: '研报',
}

export const showShortSource = ({ nrSource }: NewsReport) => textEllipsis(nrSource, 4)

function pageOf(nrType: number) {
  if (nrType === NewsKind.article) return '/pages/cia/subPackage/articleDetail/index'
  if (nrType === NewsKind.report) return '/pages/cia/subPackage/reportDetail/index'
  return '/pages/cia/subPackage/videoDetail/index'
}

export const goToDetail = ({ id, nrType }: NewsReport, kind = nrType) =>
  jump(buildRoute(pageOf(kind), { id }))

/** The item of this id, by its title: a search answers without a report's pages, which are large. */
export async function findItem({ id, title }: { id: Id; title: string }) {
  const answer = await news.search.quietly({ goodsCategory: [], keyword: title, queryType: 1 })
  if (!isAccepted(answer)) throw new Handled(answer.message)
  const { selectedList, importantList, researchReportList } = answer.result
  return [selectedList, importantList, researchReportList]
    .flatMap(page => page?.list ?? [])
    .find(item => isSameId(item.id, id))
}

/** Answers whether the gateway did it. */
export async function toggleCollected(id: Id, item: Pick<NewsReport, 'isCollect'>) {
  async function readAgain() {
    const answer = await accepted(news.load(id), { isSilent: true })
    if (answer?.result) item.isCollect = answer.result.isCollect
  }
  const answer = await accepted(news.toggleCollected(id), { readAgain })
  if (answer) item.isCollect = !item.isCollect
  return Boolean(answer)
}
