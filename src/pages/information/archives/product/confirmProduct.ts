import type { ApiEnvelope } from '@/api/envelope'
import * as goods from '@/api/erp/goods'
import { OperateSource, OperateType } from '@/api/erp/goods'
import type { Submitter } from '@/hooks/useSubmit'
import { changeConfirmation, changeRefusal } from '../form/rules'

const KINDS = {
  商品: { operateSource: OperateSource.goods, sameFields: '名称、国家、厂号、规格' },
  组合: { operateSource: OperateSource.combination, sameFields: '名称、国家、厂号' },
} as const

interface ProductChange {
  noun: keyof typeof KINDS
  id?: string
  /** Something has changed that documents count on. */
  affectsDocuments: boolean
  checkDuplicate: () => Promise<ApiEnvelope<{ isCheck: boolean }>>
}

/** Before goods or a combination is saved: are documents in the way, is there one like it, is the edit meant? */
export async function confirmProduct(
  { noun, id, affectsDocuments, checkDuplicate }: ProductChange,
  { confirm, send }: Submitter,
) {
  const { operateSource, sameFields } = KINDS[noun]
  if (id && affectsDocuments) {
    const relations = await send(() =>
      goods.checkRelations({ id, operateType: OperateType.edit, operateSource }),
    )
    if (!relations) return false
    const { isCheck, forcedEditResultDetailVOS, erpDeleteDisplayVos } = relations.result
    const inTheWay = noun === '商品' ? forcedEditResultDetailVOS : erpDeleteDisplayVos
    if (!isCheck) return confirm({ ...changeRefusal, inTheWay }).then(() => false)
  }
  const duplicate = await send(checkDuplicate)
  if (!duplicate) return false
  if (duplicate.result.isCheck) return !id || confirm(changeConfirmation(noun))
  return confirm({
    title: `商品库中存在重复${noun}`,
    desc: `${noun}列表中存在与该${noun}${sameFields}均相同的${noun}，可能会导致报表、报盘表等页面显示信息重复，是否确认新增${noun}？`,
  })
}
