/** A sample company offers what it has in stock, and its salesperson has reported some of it. */
import { ReportStatus } from '../../../src/api/erp/offerReport.ts'
import { HOUR_MS } from '../../durations.ts'
import { people } from '../../people.ts'
import { stamp, type Books } from '../books.ts'
import { round } from '../figures.ts'
import { describeOffered } from '../offerSheet.ts'
import { holdingsOf, stockValue, stockWeight } from '../stock.ts'

const MARGIN = 1.06

/** The newest first. `rows` are places on the sheet. */
const reports = [
  { hoursAgo: 2, rows: [1, 2], status: ReportStatus.pending, memo: '客户要求周五前送到', remark: '' },
  { hoursAgo: 27, rows: [3], status: ReportStatus.approved, memo: '', remark: '同意，款到发货' },
  {
    hoursAgo: 75,
    rows: [0],
    status: ReportStatus.rejected,
    memo: '老客户，想再让一点',
    remark: '低于指导价',
  },
  { hoursAgo: 150, rows: [0, 4, 5], status: ReportStatus.approved, memo: '', remark: '' },
]

export function writeSampleOffers(books: Books, now: number) {
  const stored = holdingsOf(books).filter(({ storageId }) => storageId)
  const sheet = [...books.goods, ...books.packages].flatMap(({ id: goodsId }) => {
    const own = stored.filter(holding => holding.goodsId === goodsId)
    const weight = stockWeight(own)
    if (weight < 100) return []
    const guidePrice = round((stockValue(own) / weight) * MARGIN, 1)
    return { ...stamp(books, now), goodsId, guidePrice, weight: Math.floor(weight) }
  })
  books.offerSheet.rows = sheet

  // The founder comes first among a company's people, its salesperson next.
  const [founder, seller = founder] = people.filter(({ groupId }) => groupId === books.groupId)
  books.offerReports = reports.flatMap(({ hoursAgo, rows, ...fields }, index) => {
    const lines = sheet
      .filter((_, place) => rows.includes(place))
      .map(({ id, goodsId, weight, guidePrice }) => ({
        rowId: id,
        goods: describeOffered(books, goodsId),
        weight: Math.ceil(weight / 50) * 10,
        price: round(guidePrice - (fields.status === ReportStatus.rejected ? 2.5 : 0), 1),
      }))
    const customer = books.customers[index]
    if (!seller || !customer || !lines.length) return []
    const at = now - hoursAgo * HOUR_MS
    return {
      ...stamp(books, at),
      ...fields,
      lines,
      userId: seller.userId,
      userName: seller.nickName,
      customerId: customer.id,
      customerName: customer.customerName,
      decidedAt: fields.status === ReportStatus.pending ? null : at + HOUR_MS,
    }
  })
}
