import * as goodsApi from '@/api/erp/goods'
import { OperateSource, OperateType, type GoodsList, type GoodsRow, type ProductQuery } from '@/api/erp/goods'
import { GoodsType } from '@/api/erp/inventory'
import * as packageApi from '@/api/erp/package'
import type { PackageRow } from '@/api/erp/package'
import { entries } from '@/api/dictionaries'
import { reshape, type PageResult } from '@/api/envelope'
import type { RouteCode } from '@/queries'
import { buildRoute } from '@/shell/routes'
import type { Question } from '../../choosers'
import type { Filter, Register } from '../../lists/register'
import { PRODUCT_PICTURE } from '../pictures'
import { standardLine, stockLines } from './texts'

const toQuery = (filter: Filter): ProductQuery => ({
  goodsCategoryIds: filter.category ? [filter.category] : [],
  storageIds: filter.warehouse ? [filter.warehouse] : [],
  onSale: filter.state ? ((filter.state - 1) as 0 | 1) : null,
  sortFlag: filter.sort,
  currentWeight: filter.isZero ? 1 : 0,
  goodsDateStart: filter.createTime[0] ?? null,
  goodsDateEnd: filter.createTime[1] ?? null,
  supplierId: null,
})

/** What goods and combinations show alike. */
const toLines = (row: GoodsRow | PackageRow, category: string, number: string) => [
  { label: '', value: `${category || '-'}/${number || '-'}` },
  ...stockLines(row),
]

const checkDelete = (id: string, operateSource: goodsApi.ProductRelationQuery['operateSource']) =>
  reshape(goodsApi.checkRelations({ id, operateType: OperateType.remove, operateSource }), result => ({
    isCheck: result.isCheck,
    forcedEditResultDetailVOS: result.erpDeleteDisplayVos,
  }))

const GOODS = '/pages/information/archives/product/goods'
const COMBINATION = '/pages/information/archives/product/combination'

export const newGoodsRoute = (
  name?: string,
  jumpType?: RouteCode<'GoodsJumpType'>,
  origin?: Question['origin'],
) => buildRoute(`${GOODS}/form`, { title: '新增商品', jumpType, name, ...origin })

const loadCategories = () =>
  reshape(entries.erp({ key: 'goods_category' }), list =>
    list.map(({ dictKey, dictValue }) => ({ label: dictValue, value: dictKey })),
  )
const chooserFilterBar = { category: { all: '全部品类', load: loadCategories }, sort: 'goodsStore' }
const filterBar = { ...chooserFilterBar, hasWarehouse: true }

export const goods: Register<GoodsRow, GoodsList> = {
  name: '商品',
  idField: 'id',
  keywordField: 'keyword',
  hint: '请输入商品名称、商品编码',
  chooserHint: '请输入商品名称',
  filterBar: { ...filterBar, date: '创建商品日期', state: '商品状态', zero: '零库存商品' },
  chooserFilterBar,
  load: goodsApi.list,
  rowsOf: result => result.erpArchivesGoodsCenterVoList.list,
  totalsOf: result => [
    { label: '库存总数：', value: result.currentWeightSumDesc || 0 },
    { label: '库存总金额：', value: result.currentUnitAmountSumDesc || 0, isPrice: true },
  ],
  toQuery: filter => ({ ...toQuery(filter), country: null, plantNo: null }),
  chooserQuery: { onSale: 1 },
  unusable: '未上架',
  toCard: row => ({
    picture: row.url || PRODUCT_PICTURE,
    name: row.goodsName,
    lines: [...toLines(row, row.goodsCategoryDesc, row.goodsNo), standardLine(row)],
  }),
  newRoute: name => newGoodsRoute(name),
  editRoute: ({ id }) => buildRoute(`${GOODS}/form`, { title: '编辑商品', id }),
  viewRoute: ({ id }) => buildRoute(`${GOODS}/view`, { id }),
  checkDelete: ({ id }) => checkDelete(id, OperateSource.goods),
  remove: ({ id, version }) => goodsApi.remove({ id, version, type: GoodsType.goods }),
}

export const combinations: Register<PackageRow, PageResult<PackageRow>> = {
  name: '组合',
  idField: 'id',
  keywordField: 'keyword',
  hint: '请输入商品名称、编码，组合名称、编码',
  chooserHint: '请输入组合名称',
  filterBar: { ...filterBar, date: '创建组合日期', state: '组合状态', zero: '零库存组合' },
  chooserFilterBar,
  load: packageApi.list,
  rowsOf: result => result.list,
  toQuery,
  chooserQuery: goods.chooserQuery,
  unusable: goods.unusable,
  toCard: row => ({
    picture: row.url || PRODUCT_PICTURE,
    name: row.packageName,
    lines: toLines(row, row.packageCategoryDesc, row.packageNo),
  }),
  newRoute: name => buildRoute(`${COMBINATION}/form`, { title: '新增组合', name }),
  editRoute: ({ id }) => buildRoute(`${COMBINATION}/form`, { title: '编辑组合', id }),
  viewRoute: ({ id }) => buildRoute(`${COMBINATION}/view`, { id }),
  checkDelete: ({ id }) => checkDelete(id, OperateSource.combination),
  remove: ({ id, version }) => goodsApi.remove({ id, version, type: GoodsType.combination }),
}
