import type { GoodsRecord } from '@/api/erp/goods'
import { isEqual } from '@/utils/decimal'
import { demand, type Check } from '@/utils/checks'
import { isAmount } from '../../../lists/ranges'
import { demandNumber } from '../../form/rules'
import { hasPlants } from '../origin'

/** Only these come in specifications and lean ratios. */
const BEEF = '1'

export const hasStandard = ({ goodsCategory }: GoodsRecord) => String(goodsCategory) === BEEF

export const originOf = ({ goodsCategory, country }: GoodsRecord) => ({ category: goodsCategory, country })

const isEmpty = (text: unknown) => text === null || text === undefined || text === ''

const checkFigure =
  (field: 'initialWeight' | 'initialUnitAmount', name: string): Check<GoodsRecord> =>
  record =>
    isEmpty(record[field]) || isAmount(record[field]!)
      ? undefined
      : `${name}请输入整数位不大于9位，小数位不大于3位的数`

/** What must hold, in the order of the fields. */
export function findChecks(isNumbered: boolean, plantNumbers: string[]): Check<GoodsRecord>[] {
  const needsPlant = (record: GoodsRecord) => hasPlants(originOf(record), plantNumbers) && !record.plantNo
  return [
    demand('goodsName', '请输入商品名称'),
    demandNumber(isNumbered, 'goodsNo', '请输入商品货号或编号'),
    record => (record.goodsCategory ? undefined : '请选择商品分类'),
    record => (record.country ? undefined : '请选择原产国'),
    record => (needsPlant(record) ? '请输入厂号' : undefined),
    record =>
      !isEmpty(record.initialWeight) && isEmpty(record.initialUnitAmount) ? '请输入初始成本' : undefined,
    checkFigure('initialWeight', '初始库存'),
    checkFigure('initialUnitAmount', '初始成本'),
  ]
}

/** Documents count on what the stock was worth at the start. */
export const isRevalued = (record: GoodsRecord, loaded: GoodsRecord) =>
  !isEqual(record.initialWeight, loaded.initialWeight) ||
  !isEqual(record.initialUnitAmount, loaded.initialUnitAmount)

/** The two levels of a specification, when it has just two; a longer one is shown as it is. */
export function splitStandard(standard?: string | null) {
  const levels = (standard ?? '').split(' ')
  return levels.length === 2 ? levels : []
}

/** The record as the gateway wants it, for the check of duplicates and for the save. */
export function toRequest(record: GoodsRecord): GoodsRecord {
  const [firstStandard, secondaryStandard] = (record.standard ?? '').split(' ')
  return {
    ...record,
    type: 0,
    onSale: record.onSale ? 1 : 0,
    attachmentDtos: record.attachmentDtos ?? [],
    firstStandard: firstStandard || null,
    secondaryStandard: secondaryStandard || null,
  }
}
