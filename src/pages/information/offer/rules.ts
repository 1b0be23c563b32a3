/** The rules of the offer sheet's edit page. */
import type { EditRow, OfferSheet, OfferSheetRow, SheetChange } from '@/api/erp/offerSheet'
import type { Code, Figure } from '@/api/erp/shared'
import { isGreater, multiply, round, sum } from '@/utils/decimal'

/** Specification and lean ratio, as every screen of the sheet and its reports writes them. */
export const specOf = ({ standard, leanRatioDesc }: Pick<EditRow, 'standard' | 'leanRatioDesc'>) =>
  [standard, leanRatioDesc].filter(Boolean).join(' ') || '-'

export const plantOf = ({ countryDesc, plantNo }: Pick<EditRow, 'countryDesc' | 'plantNo'>, separator = '') =>
  [countryDesc, plantNo].filter(Boolean).join(separator) || '-'

/** To three decimals, without zeros at its end. What could not be worked out stays missing. */
export const roundTotal = (total: string | undefined) => total && sum([round(total, 3)])

const originOf = ({ country, countryDesc, plantNo, standard, leanRatioDesc }: Product) => ({
  country,
  countryDesc,
  plantNo,
  standard,
  leanRatioDesc,
})

export function toEditRow(row: OfferSheetRow): EditRow {
  const { id, goodsId, goodsName, goodsType, guidePrice, offerFormGoodsAmount } = row
  return { id, goodsId, goodsName, goodsType, ...originOf(row), guidePrice, offerFormGoodsAmount }
}

/** The sheet while it is edited. */
export interface SheetDraft extends SheetChange {
  /** Of the saved rows. */
  savedIds: string[]
}

export const openSheet = ({ offerId, version, offerList }: OfferSheet): Omit<SheetDraft, 'ids'> => ({
  offerId,
  version,
  dto: offerList.map(toEditRow),
  savedIds: offerList.map(({ id }) => id),
})

/** The saved rows that are to go. */
export function deriveRemoved(sheet: SheetDraft) {
  sheet.ids = sheet.savedIds.filter(id => !sheet.dto.some(row => row.id === id))
}

/** Goods or a combination, from the library or fresh from its form. */
export interface Product extends Pick<EditRow, 'countryDesc' | 'plantNo' | 'standard' | 'leanRatioDesc'> {
  id?: string
  goodsName?: string | null
  packageName?: string | null
  goodsNo?: string | null
  country?: Code | null
  avgAmount?: Figure
  currentWeight?: Figure
}

export const toAddedRow = (product: Product): EditRow => ({
  id: '',
  goodsId: product.id ?? '',
  goodsName: product.goodsName || product.packageName || '',
  goodsType: product.goodsNo ? 0 : 1,
  ...originOf(product),
  guidePrice: product.avgAmount ?? '',
  offerFormGoodsAmount: product.currentWeight ?? '',
})

/** Each is missing while a field that it needs holds no number. */
export function totalsOf(rows: EditRow[]) {
  const amounts = rows.map(row => multiply(row.guidePrice, row.offerFormGoodsAmount))
  return {
    amount: amounts.includes(undefined) ? undefined : roundTotal(sum(amounts)),
    weight: roundTotal(sum(rows.map(row => row.offerFormGoodsAmount))),
  }
}

/** The last check that fails gives the reason. */
export const findSheetFault = (rows: EditRow[]) =>
  rows
    .flatMap(row => [
      !isGreater(row.offerFormGoodsAmount, 0) && '您好，填写数量需要大于0，请核验后重新提交。',
      !isGreater(row.guidePrice, 0) && '您好，填写的指导价需要大于0，请核验后重新提交。',
    ])
    .findLast(Boolean)

const looksOf = (row: EditRow) => [row.goodsName, row.country, row.plantNo, row.standard].join('\n')

/** Rows that look like a row of other goods: the first of each name. */
export const findLookAlikes = (rows: EditRow[]) =>
  rows
    .filter(row => rows.some(other => other.goodsId !== row.goodsId && looksOf(other) === looksOf(row)))
    .filter((row, index, found) => found.findIndex(other => other.goodsName === row.goodsName) === index)
