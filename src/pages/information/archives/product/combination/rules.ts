import type { PackagePart, PackageRecord } from '@/api/erp/package'
import { isSameId } from '@/api/envelope'
import { demand, type Check } from '@/utils/checks'
import { isEqual, isGreater, sum } from '@/utils/decimal'
import { demandNumber } from '../../form/rules'
import { hasPlants } from '../origin'

export const originOf = ({ packageCategory, country }: PackageRecord) => ({
  category: packageCategory,
  country,
})

export const partsOf = (record: PackageRecord) => record.erpArchivesPackageGoodsDtoList ?? []

export const needsPlant = (record: PackageRecord, plantNumbers: string[]) =>
  hasPlants(originOf(record), plantNumbers) && !record.plantNo

function checkShares(record: PackageRecord) {
  const shares = partsOf(record).map(({ percent }) => percent)
  if (!shares.every(share => isGreater(share, 0))) return '商品比例不能为0%'
  return !isEqual(sum(shares), 100) && '商品比例相加要等于100%'
}

/** What must hold, in the order of the fields. */
export const findChecks = (isNumbered: boolean, plantNumbers: string[]): Check<PackageRecord>[] => [
  demand('packageName', '请输入组合名称'),
  demandNumber(isNumbered, 'packageNo', '请输入组合货号或编号'),
  demand('packageCategory', '请选择组合分类'),
  record => needsPlant(record, plantNumbers) && '请输入厂号',
  checkShares,
]

/** Documents count on what the combination was made of when it was loaded. */
export function isRecomposed(record: PackageRecord) {
  const wasLoaded = ({ id, percent }: PackagePart) =>
    record.erpArchivesPackageGoodsVos?.some(part => isSameId(part.id, id) && isEqual(part.percent, percent))
  return !partsOf(record).every(wasLoaded)
}

export const toRequest = (record: PackageRecord): PackageRecord => ({
  ...record,
  type: 1,
  erpArchivesPackageGoodsDtoList: partsOf(record).map(part => ({ ...part, percent: Number(part.percent) })),
})
