/** Who did what to a document, newest first. */
import type { PageResult } from '../envelope'
import { postRead } from '../endpoint'

export interface OperationRecord {
  operationTypeDesc: string
  lastOperator: string
  updateTime: string
}

/** Counts pages by `pageNo`, unlike the other lists. */
export const list = postRead<[{ id: string; pageNo: number; pageSize: number }], PageResult<OperationRecord>>(
  '/erp/oper/getOperHisListWithPage',
)
