/** Who did what to a document, newest first. */
import type { PageResult } from '../envelope'
import { httpPost } from '../http'

export interface OperationRecord {
  operationTypeDesc: string
  lastOperator: string
  updateTime: string
}

/** Counts pages by `pageNo`, unlike the other lists. */
export const list = (query: { id: string; pageNo: number; pageSize: number }) =>
  httpPost<PageResult<OperationRecord>>('/erp/oper/getOperHisListWithPage', query)
