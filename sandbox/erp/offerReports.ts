/** Sales reports on the offer sheet, their approval, and the notices of both. */
import * as api from '../../src/api/erp/offerReport.ts'
import { ReportStatus } from '../../src/api/erp/offerReport.ts'
import { OfferRight } from '../../src/api/erp/offerSheet.ts'
import { pageOf } from '../http.ts'
import { sendReportAudit } from '../im/notices.ts'
import { claimEntry, findEntry, touch } from '../records.ts'
import { Refusal } from '../router.ts'
import { findCompany, roleOf } from '../uac/companies.ts'
import { demandRight, hasRight } from '../uac/rights.ts'
import { stamp, type Books, type OfferReport, type ReportLine } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import { minus, showMoney, showWeight, sumOf, times } from './figures.ts'
import { dayOf, isBetween, timeOf } from '../lists.ts'
import { demandPositive, describeOffered, sheetRowsOf } from './offerSheet.ts'

/**
 * Also completes the sentence of the notice that decide sends to the submitter, so the wording has
 * to fit there too.
 */
const statusNames = {
  [ReportStatus.pending]: '审核中',
  [ReportStatus.rejected]: '审核拒绝',
  [ReportStatus.approved]: '审核通过',
}
/** By the place of the list's tab; the first shows all. */
const statusOfTab = [undefined, ReportStatus.pending, ReportStatus.approved, ReportStatus.rejected]

/**
 * Undefined once the row has been taken off the sheet or its goods were deleted; both callers have
 * to allow for that.
 */
const sheetRowOf = (books: Books, { rowId }: ReportLine) => sheetRowsOf(books).find(({ id }) => id === rowId)

/**
 * Mixes two points in time: the goods are described as they were when the report was saved, while
 * the weight left is read from the sheet now, and is 0 if the row is gone.
 */
function describeLine(books: Books, line: ReportLine): api.StoredReportLine {
  const { goodsPhotoUrl, ...goods } = line.goods
  const left = sheetRowOf(books, line)?.weight ?? 0
  return {
    ...goods,
    id: line.rowId,
    attachmentUrl: goodsPhotoUrl,
    currentWeight: left,
    currentWeightDesc: showWeight(left),
    reportNumber: line.weight,
    reportNumberDesc: showWeight(line.weight),
    reportAmount: line.price,
    reportAmountDesc: showMoney(line.price),
    totalAmountDesc: showMoney(times(line.weight, line.price)),
  }
}

/**
 * The customer's present name is preferred; the one saved in the report serves once the customer
 * has been deleted. Here reportAmount is the total value, whereas in a line the same name holds
 * the unit price: 10 at 60 and 5 at 40 give a reportNumber of 15 and a reportAmount of 800.
 */
function describe(books: Books, report: OfferReport): api.ReportDetail {
  const { id, version, customerId, memo, lines, status } = report
  const reportNumber = sumOf(lines, line => line.weight)
  const reportAmount = sumOf(lines, line => times(line.weight, line.price))
  return {
    id,
    version,
    customerId,
    customerName: books.customers.find(row => row.id === customerId)?.customerName ?? report.customerName,
    memo,
    offerGoodsVoList: lines.map(line => describeLine(books, line)),
    reportNumber,
    reportNumberDesc: showWeight(reportNumber),
    reportAmount,
    reportAmountDesc: showMoney(reportAmount),
    reportDate: dayOf(report.createdAt),
    orderBusinessUserName: report.userName,
    approvalRemark: report.remark,
    reportApprovalStatus: status,
    reportApprovalStatusDesc: statusNames[status],
    auditTime: report.decidedAt ? timeOf(report.decidedAt) : null,
  }
}

const goodsNamesOf = ({ lines }: OfferReport) => lines.map(({ goods }) => goods.goodsName)

/**
 * Serves both lists; the callers decide whose reports go in and check the rights. Nothing is
 * sorted here, so the rows keep the order of the books, newest first.
 */
function list(
  { state, books, colleagues }: BooksContext,
  reports: OfferReport[],
  query: Partial<api.ReportQuery>,
) {
  // A missing tab counts as the first, and a number beyond the last tab also yields undefined,
  // which shows all.
  const status = statusOfTab[query.reportApprovalStatus ?? 0]
  const found = reports.filter(
    report =>
      (!status || report.status === status) &&
      isBetween(dayOf(report.createdAt), query.reportDateStart, query.reportDateEnd),
  )
  const page = pageOf(found, query)
  // Only the rows of the page are described, as each one searches the sheet again. A submitter who
  // has left the colleagues keeps his name, which is stored in the report, but has no picture or
  // phone.
  const rows = page.list.map((report): api.ReportRow => {
    const submitter = colleagues.find(({ userId }) => userId === report.userId)
    return {
      ...describe(books, report),
      goodsName: goodsNamesOf(report).join(),
      goodsCount: report.lines.length,
      businessUserName: report.userName,
      businessUserPicUrl: submitter?.faceUrl,
      phone: submitter?.mobileNo,
      role: roleOf(findCompany(state, books.groupId)!, report.userId)?.roleName,
    }
  })
  return { ...page, list: rows }
}

/**
 * Compares the weight with what is left at this moment but reserves nothing, so several pending
 * reports may each ask for the whole row. The goods are stored as a description, which later
 * changes to the product do not alter.
 */
function readLine(books: Books, line: api.SalesReportLine): ReportLine {
  const row = sheetRowsOf(books).find(({ id }) => id === line.id)
  if (!row) throw new Refusal('商品已不在报盘表中')
  const weight = demandPositive(line.reportNumber, '提报数量需要大于0')
  if (weight > row.weight) throw new Refusal('提报数量不得大于商品剩余数量')
  const price = demandPositive(line.reportAmount, '提报单价需要大于0')
  return { rowId: row.id, goods: describeOffered(books, row.goodsId), weight, price }
}

/**
 * Checks everything before it returns, so a single bad line refuses the whole report and the
 * caller has changed nothing yet.
 */
function readContent(books: Books, body: Partial<api.SalesReport>) {
  const customer = books.customers.find(({ id }) => id === body.customerId)
  if (!customer) throw new Refusal('请选择客户')
  const lines = (body.goodsListDto ?? []).map(line => readLine(books, line))
  if (!lines.length) throw new Refusal('提报商品不能为空')
  return { customerId: customer.id, customerName: customer.customerName, memo: body.memo ?? '', lines }
}

/**
 * The status is tested before the version, so that someone who comes second to a decision learns
 * that it has been made, and not merely that the entry has changed.
 */
function claimPending(books: Books, { id, version }: Partial<Pick<api.SalesReport, 'id' | 'version'>>) {
  if (findEntry(books.offerReports, id).status !== ReportStatus.pending) throw new Refusal('该提报已审核')
  return claimEntry(books.offerReports, { id, version: Number(version) })
}

const noticeOf = (report: OfferReport, text: string) => ({
  offerId: report.id,
  goodsInfo: `${report.customerName}：${goodsNamesOf(report).join('、')}`,
  text,
})

/**
 * An edit is open to the author alone, and only while the report is pending. Its content is read
 * in full before Object.assign runs, so a refused edit leaves the stored report whole. It sends no
 * new notice to those who decide.
 */
function save(context: BooksContext, body: Partial<api.SalesReport>) {
  const { state, books, colleagues, userId, person, now } = context
  demandRight(context, OfferRight.report)
  if (body.id) {
    const report = claimPending(books, body)
    if (report.userId !== userId) throw new Refusal('只能修改自己的提报')
    touch(Object.assign(report, readContent(books, body)), now)
    return null
  }
  // Content and stamp come first; a new report always starts as pending, with no remark and no
  // time of decision.
  const report: OfferReport = {
    ...readContent(books, body),
    ...stamp(books, now),
    userId,
    userName: person.nickName,
    status: ReportStatus.pending,
    remark: '',
    decidedAt: null,
  }
  // Put in front because list relies on this order to show the newest report first.
  books.offerReports.unshift(report)
  // Goes to each colleague who may decide, except the submitter, even if he has that right
  // himself.
  for (const colleague of colleagues)
    if (colleague.userId !== userId && hasRight({ state, person: colleague }, OfferRight.decide))
      sendReportAudit(
        state.im,
        colleague.userId,
        noticeOf(report, `${report.userName}提交了销售提报，请审批`),
      )
  return null
}

/**
 * Apart from the result and the remark, key keeps what is left of the body, from which
 * claimPending takes id and version. All refusals come before the first change, so a failed
 * decision touches neither the report nor the sheet.
 */
function decide(context: BooksContext, { auditStatus, approvalRemark, ...key }: Partial<api.Decision>) {
  const { state, books, colleagues, now } = context
  demandRight(context, OfferRight.decide)
  // Pending is a known status but no decision, so it is refused like any unknown value.
  if (auditStatus !== ReportStatus.approved && auditStatus !== ReportStatus.rejected)
    throw new Refusal('审核结果不正确')
  const report = claimPending(books, key)
  touch(Object.assign(report, { status: auditStatus, remark: approvalRemark ?? '', decidedAt: now }), now)
  // The weight is taken off without another look at what is left. With 100 on the row and two
  // reports of 100 each, the first approval leaves 0 and the second -100. A line whose row has
  // gone from the sheet is passed over.
  if (auditStatus === ReportStatus.approved) {
    for (const line of report.lines) {
      const row = sheetRowOf(books, line)
      if (row) touch(Object.assign(row, { weight: minus(row.weight, line.weight) }), now)
    }
    // An edit that began before would bring the old quantities back.
    touch(books.offerSheet, now)
  }
  // A submitter who is no longer among the colleagues gets no notice, but the decision stands.
  if (colleagues.some(({ userId }) => userId === report.userId)) {
    const notice = noticeOf(report, `您的销售提报${statusNames[auditStatus]}`)
    sendReportAudit(state.im, report.userId, { ...notice, auditStatus })
  }
  return null
}

/**
 * Reading one's own reports takes no special right here; the list to decide, or a report by
 * someone else, requires the right to decide.
 */
export function serveOfferReports({ serve }: BooksRouter) {
  serve(api.save, save)
  serve(api.decide, decide)

  serve(api.listOwn, (context, query) => {
    const own = context.books.offerReports.filter(({ userId }) => userId === context.userId)
    return list(context, own, query)
  })

  serve(api.listToDecide, (context, query) => {
    demandRight(context, OfferRight.decide)
    return list(context, context.books.offerReports, query)
  })

  serve(api.load, (context, id) => {
    const report = findEntry(context.books.offerReports, id)
    if (report.userId !== context.userId) demandRight(context, OfferRight.decide)
    return describe(context.books, report)
  })
}
