/** Who can be named on a document, and who did what to it. */
import * as businessUsersApi from '../../src/api/uac/businessUsers.ts'
import * as operationRecordsApi from '../../src/api/erp/operationRecords.ts'
import { pageOf } from '../http.ts'
import { touch } from '../records.ts'
import type { Person } from '../people.ts'
import { findCompany, roleOf } from '../uac/companies.ts'
import type { Books } from './books.ts'
import type { BooksRouter } from './context.ts'
import { matches } from '../lists.ts'

/** The documents, reports and customers of somebody who leaves go to a colleague. */
export function handOver(books: Books, leaverId: string, { userId, nickName }: Person, now: number) {
  for (const document of [...books.trades, ...books.settlements]) {
    if (document.businessUserId !== leaverId) continue
    Object.assign(document, { businessUserId: userId, businessUserName: nickName })
    touch(document, now)
  }
  for (const report of books.offerReports) {
    if (report.userId !== leaverId) continue
    Object.assign(report, { userId, userName: nickName })
    touch(report, now)
  }
  for (const customer of books.customers) {
    if (customer.defaultBusinessUserId !== leaverId) continue
    Object.assign(customer, { defaultBusinessUserId: userId, defaultBusinessUserName: nickName })
    touch(customer, now)
  }
}

export function serveColleagues({ serve }: BooksRouter) {
  serve(operationRecordsApi.list, ({ books }, { id, pageNo, pageSize }) =>
    pageOf(
      books.operations.filter(({ documentId }) => documentId === id),
      { pageNum: pageNo, pageSize },
    ),
  )
  serve(businessUsersApi.list, ({ state, colleagues }, { keyword, userId }) =>
    colleagues
      .filter(person => person.userId !== userId && matches(keyword, person.nickName, person.mobileNo))
      .map(({ userId, nickName, mobileNo, groupId, faceUrl }) => ({
        userId,
        nickName,
        mobileNo,
        roleName: roleOf(findCompany(state, groupId)!, userId)?.roleName ?? '',
        faceUrl,
      })),
  )
}
