/** Where the two daily reports differ. */
import { reshape } from '@/api/envelope'
import * as purchaseReport from '@/api/erp/purchaseReport'
import { RowSpan, type DailyQuery } from '@/api/erp/reportQueries'
import * as salesReport from '@/api/erp/salesReport'
import { numToMyriad } from '@/utils/numbers'
import type { TableColumn, TableRow } from '../components/tableRows'
import type { DocumentKind } from '../lists/documents'
import { spotPurchases } from '../lists/purchases'
import { spotSales } from '../lists/sales'
import { column, figure } from './columns'
import type { Request } from './useReport'

export interface DailyKind {
  /** The documents that it counts. */
  source: DocumentKind
  /** The field of the query that takes the picked day. */
  dateField: 'createDate' | 'endDate'
  /** The two that the chart can show: the text of the switch, and the name of the line. */
  measures: [label: string, name: string][]
  showAxisValue?: (value: number) => string
  loadChart: Request<DailyQuery, { labels: string[]; values: (number | null)[][] }>
  columns: TableColumn[]
  loadRows: Request<DailyQuery, TableRow[]>
}

/** Periods longer than a day unfold. The label is the key, so that what is unfolded stays so after a sort. */
const toRows = <Row extends TableRow>(
  rows: Row[],
  { dayType }: DailyQuery,
  label: keyof Row,
  children: keyof Row,
) =>
  dayType === RowSpan.day
    ? rows
    : rows.map(row => ({ ...row, key: String(row[label]), children: (row[children] ?? []) as TableRow[] }))

export const salesDaily: DailyKind = {
  source: spotSales,
  dateField: 'endDate',
  measures: [
    ['毛利', '毛利'],
    ['销售金额', '销售金额'],
  ],
  showAxisValue: value => numToMyriad(value, 2),
  loadChart: query =>
    reshape(salesReport.dailyChart(query), chart => ({
      labels: chart.xaxisArray,
      values: [chart.profitAxisArray, chart.actualYAxisArray],
    })),
  columns: [
    column('left', '时间', 'date', { sort: true }),
    figure('实际销售数量', 'actualWeightTotalDesc'),
    figure('实际销售金额', 'actualAmountTotalDesc'),
    figure('毛利', 'profitAmountTotalDesc'),
  ],
  loadRows: query => reshape(salesReport.dailyRows(query), rows => toRows(rows, query, 'date', 'logListVos')),
}

export const purchaseDaily: DailyKind = {
  source: spotPurchases,
  dateField: 'createDate',
  measures: [
    ['实际采购金额(¥)', '实际采购金额'],
    ['实际采购数量(kg)', '实际采购数量'],
  ],
  loadChart: query =>
    reshape(purchaseReport.dailyChart(query), chart => ({
      labels: chart.xaxisArray,
      values: [chart.actualAmountYAxisArray, chart.actualWeightAxisArray],
    })),
  columns: [
    column('left', '时间', 'createDateDesc', { sort: true }),
    figure('实际采购数量(kg)', 'weightDesc', 120),
    figure('实际采购金额(¥)', 'totalAmountDesc'),
  ],
  loadRows: query =>
    reshape(purchaseReport.dailyRows(query), rows =>
      toRows(rows, query, 'createDateDesc', 'tableDetailVoList'),
    ),
}
