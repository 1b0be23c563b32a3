/** The tabs of the sales and the purchase analysis. */
import { reshape } from '@/api/envelope'
import * as purchaseReport from '@/api/erp/purchaseReport'
import type { AnalysisPeriod, AnalysisQuery, Grouping } from '@/api/erp/reportQueries'
import * as salesReport from '@/api/erp/salesReport'
import type { ChartSlice } from '@/components/charts/ringOption'
import { chooseWarehouseRows } from '../choosers'
import type { TableColumn, TableRow } from '../components/tableRows'
import { purchaseAnalysisColumns, saleAnalysisColumns, type TotalOption } from './columns'
import type { Request } from './useReport'

export type AnalysisFilters = AnalysisQuery & { grouping: Grouping }

interface Ring {
  slices: ChartSlice[]
  total?: string
}

interface Figures {
  rows: TableRow[]
  ring?: Ring
  /** For the totals row; without one, the bar's `weight`, `purchaseAmount` and `purchaseAveragePrice`. */
  totals: object
}

export interface Analysis {
  title: string
  firstPeriod: AnalysisPeriod
  chooseWarehouses: (ids: string[]) => ReturnType<typeof chooseWarehouseRows>
  /** Only the goods have a ring, and a grouping. */
  ringTitle?: string
  /** Where the ring doesn't come with the rows. */
  loadRing?: Request<AnalysisFilters, Ring>
  load: Request<AnalysisFilters, Figures>
  columnsOf: (grouping: Grouping) => TableColumn[]
  totalRow?: TotalOption[]
  /** The table sorts its rows itself. */
  autoSort?: boolean
  /** A refusal empties the table, without a toast. */
  isSilent?: boolean
}

const chooseOneOrAll = (ids: string[]) => chooseWarehouseRows(ids, false)

const SALES = { endDate: '', sortFlag: 0, userId: 0 } as const

const soldGoods: Analysis = {
  title: '商品',
  firstPeriod: 2,
  chooseWarehouses: chooseOneOrAll,
  ringTitle: '实际销售金额合计(¥)',
  load: ({ grouping, ...query }) =>
    reshape(salesReport.byGoods({ ...SALES, ...query, sourceType: grouping }), result => ({
      rows: result.goodsAnalyseVos,
      ring: {
        slices: result.goodsRateVos.map(row => ({ name: row.goodsName, value: row.actualSaleAmount })),
        total: result.actualSaleAmountTotalChartDesc,
      },
      totals: {
        weight: result.actualSaleWeightTotal,
        purchaseAmount: result.actualSaleAmountTotal,
        purchaseAveragePrice: result.profitAmountTotal,
      },
    })),
  columnsOf: grouping => saleAnalysisColumns('product').table[grouping],
}

function soldBy(title: string, request: typeof salesReport.byCustomer): Analysis {
  const { table, total } = saleAnalysisColumns('customer')
  table[0]!.title = title
  return {
    title,
    firstPeriod: 5,
    chooseWarehouses: ids => chooseWarehouseRows(ids, true),
    load: ({ dayType, storageIds }) =>
      reshape(request({ ...SALES, dayType, storageIds, sourceType: 0 }), result => ({
        rows: result.customerAnalyseVos,
        totals: result,
      })),
    columnsOf: () => table,
    totalRow: total,
  }
}

export const salesAnalyses = [
  soldGoods,
  soldBy('客户', salesReport.byCustomer),
  soldBy('业务员', salesReport.bySalesman),
]

function readPurchases(result: purchaseReport.PurchaseTable<TableRow>): Figures {
  const { tableDetailVos, weight, purchaseAmount, purchaseAveragePrice } = result
  return { rows: tableDetailVos, totals: { weight, purchaseAmount, purchaseAveragePrice } }
}

const SLICE_NAMES = { 1: 'goodsCategoryDesc', 2: 'goodsName', 3: 'countryPlantNo' } as const

export const purchaseAnalyses: Analysis[] = [
  {
    title: '商品',
    firstPeriod: 2,
    chooseWarehouses: chooseOneOrAll,
    ringTitle: '实际采购金额合计(¥)',
    loadRing: ({ grouping, ...query }) =>
      reshape(purchaseReport.shares({ ...query, type: grouping }), ({ chartDetailVoList, totalDesc }) => ({
        slices: chartDetailVoList.map(row => ({
          name: row[SLICE_NAMES[grouping]] ?? '',
          value: row.totalAmount,
        })),
        total: totalDesc,
      })),
    load: ({ grouping, ...query }) =>
      reshape(purchaseReport.byGoods({ ...query, type: grouping }), readPurchases),
    columnsOf: grouping => purchaseAnalysisColumns('product').table[grouping],
    isSilent: true,
  },
  {
    title: '供应商',
    firstPeriod: 5,
    chooseWarehouses: chooseOneOrAll,
    load: ({ dayType, storageIds }) =>
      reshape(purchaseReport.bySupplier({ dayType, storageIds }), readPurchases),
    columnsOf: () => purchaseAnalysisColumns('supplier').table,
    autoSort: true,
  },
]
