/** The offer sheet: what may be offered, at what price, and how much of it is left. */
import { ReportStatus } from '../../src/api/erp/offerReport.ts'
import * as api from '../../src/api/erp/offerSheet.ts'
import { OfferRight } from '../../src/api/erp/offerSheet.ts'
import { nameOf } from '../dictionaries.ts'
import { claimEntry, findEntry, touch } from '../records.ts'
import { Refusal } from '../router.ts'
import { demandMenu, demandRight } from '../uac/rights.ts'
import { stamp, type Books, type SheetRow } from './books.ts'
import type { BooksContext, BooksRouter } from './context.ts'
import { describeProduct } from './descriptions.ts'
import { isFigure, showMoney, showWeight, sumOf, times } from './figures.ts'
import { matches } from '../lists.ts'

/**
 * A row's goodsId may point to single goods or to a combination, so both are searched.
 */
const findProduct = ({ goods, packages }: Books, id: string) =>
  [...goods, ...packages].find(product => product.id === id)

/** Goods that were deleted have left the sheet. */
export const sheetRowsOf = (books: Books) =>
  books.offerSheet.rows.filter(row => findProduct(books, row.goodsId))

/**
 * Renames the product's fields to those of the sheet. A combination is not found among the goods
 * and so has no lean ratio; the trim removes the blank that a missing plant number or country
 * would leave.
 */
export function describeOffered(books: Books, goodsId: string) {
  const { isPackage, goodsPhoto, goodsCategoryDesc, ...product } = describeProduct(books, goodsId)
  const leanRatio = books.goods.find(({ id }) => id === goodsId)?.leanRatio ?? null
  return {
    ...product,
    goodsType: isPackage,
    goodsPhotoUrl: goodsPhoto?.url ?? '',
    country: findProduct(books, goodsId)?.country ?? null,
    countryPlantNo: `${product.countryDesc} ${product.plantNo}`.trim(),
    leanRatio,
    leanRatioDesc: nameOf('lean_ratio', leanRatio),
  }
}

/**
 * Returns a number even for text, so '60' becomes 60 and callers can calculate with it. Zero is
 * refused along with negative values.
 */
export function demandPositive(value: unknown, message: string) {
  if (!isFigure(value) || !(Number(value) > 0)) throw new Refusal(message)
  return Number(value)
}

/**
 * The goods name narrows the rows and with them both totals, but offerRecordCount still counts all
 * pending reports.
 */
function load(context: BooksContext, { goodsName }: { goodsName?: string }): api.OfferSheet {
  demandMenu(context, '/pages/information/offer/index')
  const { books } = context
  const pending = books.offerReports.filter(({ status }) => status === ReportStatus.pending)
  // Rows named by at least one pending report. They get 0 in isHaveRecord and the others 1, the
  // reverse of what the name suggests.
  const askedFor = new Set(pending.flatMap(({ lines }) => lines.map(({ rowId }) => rowId)))
  const offerList = sheetRowsOf(books)
    .map(({ id, version, goodsId, guidePrice, weight }) => ({
      ...describeOffered(books, goodsId),
      id,
      version,
      guidePrice,
      guidePriceDesc: showMoney(guidePrice),
      offerFormGoodsAmount: weight,
      offerFormGoodsAmountDesc: showWeight(weight),
      isHaveRecord: askedFor.has(id) ? (0 as const) : (1 as const),
    }))
    .filter(row => matches(goodsName, row.goodsName))
  return {
    offerId: books.offerSheet.id,
    version: books.offerSheet.version,
    offerList,
    offerRecordCount: pending.length,
    totalGuideAmount: sumOf(offerList, row => times(row.guidePrice, row.offerFormGoodsAmount)),
    totalOfferFormGoodsAmount: sumOf(offerList, row => row.offerFormGoodsAmount),
  }
}

/**
 * Builds a new object and leaves the stored row alone, so that a refusal of a later row does not
 * leave the sheet half changed. An existing row keeps its goods whatever goodsId is sent; only a
 * new one has its product checked.
 */
function readRow({ books, now }: BooksContext, row: api.EditRow): SheetRow {
  const figures = {
    guidePrice: demandPositive(row.guidePrice, '指导价需要大于0'),
    weight: demandPositive(row.offerFormGoodsAmount, '数量需要大于0'),
  }
  if (row.id) {
    const old = findEntry(books.offerSheet.rows, row.id)
    return { ...old, ...figures, version: old.version + 1, updatedAt: now }
  }
  if (!findProduct(books, row.goodsId)) throw new Refusal('商品不存在或已被删除')
  return { ...stamp(books, now), goodsId: row.goodsId, ...figures }
}

export function serveOfferSheet({ serve }: BooksRouter) {
  serve(api.load, load)

  // Rows that a change does not name stay as they are.
  serve(api.save, (context, { offerId, version, dto = [], ids = [] }) => {
    demandRight(context, OfferRight.editSheet)
    // One version guards the whole sheet. An approved report touches it as well, so an edit begun
    // before the approval is refused here.
    const sheet = claimEntry([context.books.offerSheet], { id: offerId, version })
    // A Map keeps the place of a key that is set again: edited rows stay where they were and new
    // ones go to the end. Deletion comes last, so a row named in both dto and ids is removed.
    const rows = new Map([...sheet.rows, ...dto.map(row => readRow(context, row))].map(row => [row.id, row]))
    sheet.rows = [...rows.values()].filter(({ id }) => !ids.includes(id))
    touch(sheet, context.now)
    return null
  })
}
