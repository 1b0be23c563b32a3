/** The sections of a product's statistics. */
import type { ApiEnvelope } from '@/api/envelope'
import * as api from '@/api/erp/productStatistics'
import type { PeriodQuery, TableQuery } from '@/api/erp/productStatistics'

/** Each field of an answer with its label, in the order in which they are shown. */
type Labels<Answer> = Record<keyof Answer, string>

export interface Totals<Answer = object> {
  load: (query: PeriodQuery) => Promise<ApiEnvelope<Answer | null>>
  labels: Labels<Answer>
}

export interface Table<Row = object> {
  title: string
  load: (query: TableQuery) => Promise<ApiEnvelope<Row[]>>
  /** A name, then three figures by which the gateway can sort. */
  labels: Labels<Row>
}

export interface Section {
  name: string
  totals: Totals
  /** A section without tables has no period and no warehouse either. */
  tables?: Table[]
}

const totals = <Answer extends object>(
  load: Totals<Answer>['load'],
  labels: NoInfer<Labels<Answer>>,
): Totals => ({ load, labels })

const table = <Row extends object>(
  title: string,
  load: Table<Row>['load'],
  labels: NoInfer<Labels<Row>>,
): Table => ({ title, load, labels })

const purchaseColumns = {
  purchaseWeightDesc: '实际进货',
  purchaseUnitAmountDesc: '实际进货金额',
  orderOriginMeanDesc: '进货均价',
}

export const sections: Section[] = [
  {
    name: '进货情况',
    totals: totals(api.purchaseTotals, {
      purchaseWeightDesc: '实际进货(kg)',
      purchaseUnitAmountDesc: '实际进货金额（￥）',
    }),
    tables: [
      table('供应商统计', api.purchasesBySupplier, { supplierName: '供应商', ...purchaseColumns }),
      table('业务员统计', api.purchasesBySalesman, { orderBusinessUserName: '业务员', ...purchaseColumns }),
    ],
  },
  {
    name: '销售价格',
    totals: totals(api.salesTotals, {
      actualSaleNumTotalDesc: '实际销售(kg)',
      actualSaleAmountTotalDesc: '实际销售金额(￥)',
      profitAmountTotalDesc: '毛利(￥)',
    }),
    tables: [
      table('客户统计', api.salesByCustomer, {
        customerName: '客户',
        actualSaleNumTotalDesc: '实际销售',
        actualSaleAmountTotalDesc: '实际销售金额',
        profitAmountTotalDesc: '毛利',
      }),
      table('业务员统计', api.salesBySalesman, {
        orderBusinessUserName: '业务员',
        actualSaleNumDesc: '实际销售',
        actualSaleAmountDesc: '实际销售金额',
        profitAmountDesc: '毛利',
      }),
    ],
  },
  {
    name: '库存情况',
    totals: totals(({ id, type }) => api.stockTotals({ id, type }), {
      currentWeightDesc: '库存数量（kg）',
      purchaseGoodsAmountDesc: '库存金额（￥）',
      currentUnitAmountDesc: '库存均价（￥）',
    }),
  },
]
