import type { GoodsRecord } from '@/api/erp/goods'
import { isEqual } from '@/utils/decimal'
import { demand, type Check } from '@/utils/checks'
import { isAmount } from '../../../lists/ranges'

/** Only these come in specifications and lean ratios. */
const BEEF = '1'
/** Its goods have no plant numbers. */
const WITHOUT_PLANTS = '6'

export const hasStandard = ({ goodsCategory }: GoodsRecord) => String(goodsCategory) === BEEF

export const hasPlants = ({ goodsCategory, country }: GoodsRecord, plantNumbers: string[]) =>
  Boolean(goodsCategory && country && String(country) !== WITHOUT_PLANTS && plantNumbers.length)

const isEmpty = (text: unknown) => text === null || text === undefined || text === ''

const checkFigure =
  (field: 'initialWeight' | 'initialUnitAmount', name: string): Check<GoodsRecord> =>
  record =>
    isEmpty(record[field]) || isAmount(record[field]!)
      ? undefined
      : `${name}请输入整数位不大于9位，小数位不大于3位的数`

/** What must hold, in the order of the fields. */
export function findChecks(isNumbered: boolean, plantNumbers: string[]): Check<GoodsRecord>[] {
  const needsPlant = (record: GoodsRecord) => hasPlants(record, plantNumbers) && !record.plantNo
  return [
    demand('goodsName', '请输入商品名称'),
    record => (isNumbered || record.goodsNo?.trim() ? undefined : '请输入商品货号或编号'),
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
