/** Who can be named on a document, and who did what to it. */
import type { PageResult } from '../../src/api/envelope.ts'
import type { OperationRecord } from '../../src/api/erp/operationRecords.ts'
import type { BusinessUser, BusinessUserQuery } from '../../src/api/uac/businessUsers.ts'
import { pageOf } from '../http.ts'
import type { Counter } from './desk.ts'
import { matches } from './lists.ts'

export function serveColleagues({ post }: Counter) {
  post<{ id: string; pageNo: number; pageSize: number }, PageResult<OperationRecord>>(
    '/erp/oper/getOperHisListWithPage',
    ({ books }, { id, pageNo, pageSize }) =>
      pageOf(
        books.operations.filter(({ documentId }) => documentId === id),
        { pageNum: pageNo, pageSize },
      ),
  )
  post<BusinessUserQuery, BusinessUser[]>('/uac/queryBusiness', ({ colleagues }, { keyword, userId }) =>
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
