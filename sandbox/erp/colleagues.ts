/** Who can be named on a document, and who did what to it. */
import * as businessUsersApi from '../../src/api/uac/businessUsers.ts'
import * as operationRecordsApi from '../../src/api/erp/operationRecords.ts'
import { pageOf } from '../http.ts'
import type { BooksRouter } from './context.ts'
import { matches } from './lists.ts'

export function serveColleagues({ serve }: BooksRouter) {
  serve(operationRecordsApi.list, ({ books }, { id, pageNo, pageSize }) =>
    pageOf(
      books.operations.filter(({ documentId }) => documentId === id),
      { pageNum: pageNo, pageSize },
    ),
  )
  serve(businessUsersApi.list, ({ colleagues }, { keyword, userId }) =>
    colleagues
      .filter(person => person.userId !== userId && matches(keyword, person.nickName, person.mobileNo))
      .map(({ userId, nickName, mobileNo, groupPosition, faceUrl }) => ({
        userId,
        nickName,
        mobileNo,
        roleName: groupPosition,
        faceUrl,
      })),
  )
}
