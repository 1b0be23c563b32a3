import * as goodsApi from '../../src/api/erp/goods.ts'
import { OperateSource, OperateType } from '../../src/api/erp/goods.ts'
import * as packageApi from '../../src/api/erp/package.ts'
import type { GoodsList, GoodsRecord, ProductQuery, StockScope } from '../../src/api/erp/goods.ts'
import type { PackageRecord, PackageRow } from '../../src/api/erp/package.ts'
import type { PageResult } from '../../src/api/envelope.ts'
import { GoodsType } from '../../src/api/erp/inventory.ts'
import { isBlank } from '../../src/utils/checks.ts'
import { isEqual } from '../../src/utils/decimal.ts'
import { pageOf } from '../http.ts'
import { demandKey, nameOf } from '../dictionaries.ts'
import { type Stored, claimEntry, findEntry, removeEntry, demandText, pick } from '../records.ts'
import { Refusal } from '../router.ts'
import { numberEntry, type Books, type Goods } from './books.ts'
import type { BooksRouter, BooksContext } from './context.ts'
import { showMoney, showWeight, sumOf } from './figures.ts'
import { bothWays, dayOf, isBetween, isOneOf, matches, sortBy } from '../lists.ts'
import { describeParts, packages } from './packages.ts'
import { chooseNumber, demandFigures, demandNamed, saveEntry } from './registers.ts'
import { relatedTo } from './related.ts'
import { holdingsOf, stockMovesOf, stockValue, stockWeight, sumSales, weightIn } from './stock.ts'

const goodsFields = [
  'goodsEnName',
  'plantNo',
  'standard',
  'firstStandard',
  'secondaryStandard',
  'leanRatio',
  'memo',
  'supplierId',
  'supplierName',
] as const

/** What there was at the start can be corrected until some of it is sold. None is added to goods that are traded. */
const inTheWayOfStock = (books: Books, { id, initialWeight }: Goods) =>
  relatedTo[isBlank(initialWeight) ? 'product' : 'initialStock'](books, id)

const goodsRegister = {
  rows: (books: Books) => books.goods,
  accept({ books }: BooksContext, body: Partial<GoodsRecord>, old?: Goods): Omit<Goods, keyof Stored> {
    demandFigures(body.initialWeight, body.initialUnitAmount)
    if (Number(body.initialWeight) < 0 || Number(body.initialUnitAmount) < 0)
      throw new Refusal('初始库存和初始成本不能小于0')
    if (body.leanRatio) demandKey('lean_ratio', body.leanRatio, '瘦肉率不存在')
    demandNamed(books.suppliers, body.supplierId, old?.supplierId)
    const isRevalued =
      old &&
      !(
        isEqual(old.initialWeight, body.initialWeight) &&
        isEqual(old.initialUnitAmount, body.initialUnitAmount)
      )
    if (isRevalued && inTheWayOfStock(books, old).length)
      throw new Refusal('该商品存在关联单据，无法修改初始库存和成本')
    // What was emptied can be entered again.
    const none = isBlank(old?.initialWeight) ? null : 0
    return {
      ...pick(body, goodsFields),
      type: 0,
      goodsName: demandText(body.goodsName, '请输入商品名称'),
      goodsNo:
        old?.goodsNo ??
        chooseNumber(
          body.goodsNo,
          books.goods.map(({ goodsNo }) => goodsNo),
          () => numberEntry(books, 'SP'),
        ),
      goodsCategory: String(demandKey('goods_category', body.goodsCategory, '请选择商品分类')),
      country: String(demandKey('goods_country', body.country, '请选择原产国')),
      attachmentDtos: body.attachmentDtos ?? [],
      initialWeight: isBlank(body.initialWeight) ? none : body.initialWeight!,
      initialUnitAmount: isBlank(body.initialUnitAmount) ? none : body.initialUnitAmount!,
      onSale: body.onSale ? 1 : 0,
    }
  },
}

/** What goods and combinations have in common, under one set of names. */
interface Product extends Stored {
  name: string
  no: string
  category: unknown
  country: unknown
  plantNo?: string | null
  onSale: boolean
  supplierId?: string | null
}

/** By number, by stock and by what was sold. */
export const productOrders = bothWays<{ no: string; weight: number; sold: number }>(
  row => row.no,
  row => row.weight,
  row => row.sold,
)

function search<T extends Product>({ books }: BooksContext, products: T[], query: ProductQuery) {
  const moves = stockMovesOf(books)
  const inScope = moves.filter(({ storageId }) => isOneOf(query.storageIds, storageId))
  const boughtIds = new Set(
    moves.filter(({ trade }) => trade?.partnerId === query.supplierId).map(({ goodsId }) => goodsId),
  )
  const found = products
    .filter(
      product =>
        matches(query.keyword, product.name, product.no) &&
        isOneOf(query.goodsCategoryIds, String(product.category)) &&
        (query.onSale === null || query.onSale === undefined || Boolean(query.onSale) === product.onSale) &&
        (!query.supplierId || product.supplierId === query.supplierId || boughtIds.has(product.id)) &&
        (!query.country || String(query.country) === String(product.country)) &&
        (!query.plantNo || query.plantNo === product.plantNo) &&
        isBetween(dayOf(product.createdAt), query.goodsDateStart, query.goodsDateEnd),
    )
    .map(product => {
      const own = inScope.filter(({ goodsId }) => goodsId === product.id)
      return {
        ...product,
        weight: stockWeight(own),
        value: stockValue(own),
        sold: sumSales(own).weight,
      }
    })
    .filter(({ weight }) => query.currentWeight !== 0 || weight > 0)
  return sortBy<(typeof found)[number]>(found, productOrders, query.sortFlag)
}

const stockFields = ({ weight, value }: { weight: number; value: number }) => ({
  currentWeight: weight,
  currentWeightDesc: showWeight(weight),
  avgAmount: weight ? Number((value / weight).toFixed(2)) : 0,
  checked: false,
})

export function searchGoods(context: BooksContext, query: ProductQuery) {
  const products = context.books.goods.map(goods => ({
    ...goods,
    name: goods.goodsName,
    no: goods.goodsNo,
    category: goods.goodsCategory,
    onSale: Boolean(goods.onSale),
  }))
  return search(context, products, query)
}

function listGoods(context: BooksContext, query: ProductQuery): GoodsList {
  const found = searchGoods(context, query)
  const list = found.map(row => ({
    ...pick(row, ['id', 'version', 'goodsName', 'goodsNo']),
    goodsCategory: row.goodsCategory ?? '',
    country: row.country ?? '',
    plantNo: row.plantNo ?? '',
    standard: row.standard ?? '',
    url: row.attachmentDtos?.[0]?.url ?? '',
    goodsCategoryDesc: nameOf('goods_category', row.goodsCategory),
    countryDesc: nameOf('goods_country', row.country),
    leanRatioDesc: nameOf('lean_ratio', row.leanRatio),
    ...stockFields(row),
  }))
  return {
    erpArchivesGoodsCenterVoList: pageOf(list, query),
    currentWeightSumDesc: showWeight(sumOf(found, ({ weight }) => weight)),
    currentUnitAmountSumDesc: showMoney(sumOf(found, ({ value }) => value).toFixed(2)),
  }
}

export function searchPackages(context: BooksContext, query: ProductQuery) {
  const products = context.books.packages.map(row => ({
    ...row,
    name: row.packageName,
    no: row.packageNo,
    category: row.packageCategory,
    onSale: Boolean(row.onSale),
  }))
  return search(context, products, { ...query, country: null, plantNo: null })
}

function listPackages(context: BooksContext, query: ProductQuery): PageResult<PackageRow> {
  const list = searchPackages(context, query).map(row => ({
    ...pick(row, ['id', 'version', 'packageName', 'packageNo']),
    country: row.country ?? '',
    plantNo: row.plantNo ?? '',
    url: row.attachmentDtos?.[0]?.url ?? '',
    packageCategoryDesc: nameOf('goods_category', row.packageCategory),
    countryDesc: nameOf('goods_country', row.country),
    ...stockFields(row),
  }))
  return pageOf(list, query)
}

/** For one warehouse, the initial stock is what can still be drawn of it there. */
function describeStock(books: Books, goodsId: string, { storageId }: StockScope) {
  const holdings = holdingsOf(books)
  const weight = weightIn(holdings, storageId ? { goodsId, storageId } : { goodsId })
  const initial = weightIn(holdings, { goodsId, storageId, purchaseId: null })
  return {
    currentWeight: weight,
    currentWeightDesc: showWeight(weight),
    ...(storageId && { initialWeight: initial, initialWeightDesc: showWeight(initial) }),
  }
}

function loadGoods({ books }: BooksContext, id: string, scope: StockScope = {}): GoodsRecord {
  const goods = findEntry(books.goods, id)
  return {
    ...goods,
    goodsCategoryDesc: nameOf('goods_category', goods.goodsCategory),
    countryDesc: nameOf('goods_country', goods.country),
    leanRatioDesc: nameOf('lean_ratio', goods.leanRatio),
    initialWeightDesc: showWeight(goods.initialWeight),
    initialUnitAmountDesc: goods.initialUnitAmount ? showMoney(goods.initialUnitAmount) : '',
    ...describeStock(books, id, scope),
  }
}

function loadPackage({ books }: BooksContext, id: string, scope: StockScope): PackageRecord {
  const row = findEntry(books.packages, id)
  return {
    ...row,
    erpArchivesPackageGoodsVos: describeParts(books, row.erpArchivesPackageGoodsVos),
    packageCategoryDesc: nameOf('goods_category', row.packageCategory),
    countryDesc: nameOf('goods_country', row.country),
    ...describeStock(books, id, scope),
  }
}

/** Whether no other entry has all these fields alike. */
const isUnique = <Fields extends { id?: string }>(
  rows: Fields[],
  body: Partial<Fields>,
  keys: (keyof Fields)[],
) =>
  !rows.some(
    other =>
      other.id !== body.id &&
      keys.every(key => String(body[key] ?? '').trim() === String(other[key] ?? '').trim()),
  )

export function serveGoods({ serve }: BooksRouter) {
  serve(goodsApi.list, listGoods)
  serve(packageApi.list, listPackages)
  serve(goodsApi.load, loadGoods)
  serve(packageApi.load, loadPackage)
  serve(goodsApi.checkDuplicate, ({ books }, body) => ({
    // One path for both: it also answers `packageApi.checkDuplicate`.
    isCheck:
      Number(body.type) === GoodsType.combination
        ? isUnique<PackageRecord>(books.packages, body as Partial<PackageRecord>, [
            'packageName',
            'country',
            'plantNo',
          ])
        : isUnique<GoodsRecord>(books.goods, body, ['goodsName', 'country', 'plantNo', 'standard']),
  }))
  serve(goodsApi.save, (context, body) => loadGoods(context, saveEntry(context, goodsRegister, body).id))
  serve(packageApi.save, (context, body) => {
    saveEntry(context, packages, body)
    return null
  })
  serve(goodsApi.checkRelations, ({ books }, { id = '', operateType, operateSource }) => {
    // An edit of goods is asked about only when their initial stock changes.
    const isRevalued = operateType === OperateType.edit && operateSource === OperateSource.goods
    const documents = isRevalued
      ? inTheWayOfStock(books, findEntry(books.goods, id))
      : relatedTo.product(books, id)
    return {
      isCheck: !documents.length,
      erpDeleteDisplayVos: documents,
      forcedEditResultDetailVOS: documents,
    }
  })
  serve(goodsApi.remove, ({ books }, body) => {
    const rows: Stored[] = Number(body.type) === GoodsType.combination ? books.packages : books.goods
    const entry = claimEntry(rows, body)
    if (relatedTo.product(books, entry.id).length) throw new Refusal('该商品存在关联单据，无法删除')
    removeEntry(rows, entry)
    return null
  })
}
