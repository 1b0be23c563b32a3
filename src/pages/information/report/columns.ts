/** The columns of the analyses, and the totals under them. */
import type { TableColumn } from '../components/tableRows'

/** A cell of the totals row, under one of the columns after the first. */
export interface TotalOption {
  /** The field of the totals that it shows. */
  prop?: string
  align?: 'left' | 'right' | 'center'
  /** Keeps the place of a column without a total. */
  isNotTotal?: boolean
}

export const column = (
  align: TableColumn['textAlign'],
  title: string,
  dataIndex: string,
  rest?: Pick<TableColumn, 'width' | 'sort' | 'isLink'>,
): TableColumn => ({ title, dataIndex, textAlign: align, titleTextAlign: align, ...rest })

const text = (title: string, dataIndex: string) => column('left', title, dataIndex)

/** A column of figures, by which the table can be sorted. */
export const figure = (title: string, dataIndex: string, width?: number) =>
  column('right', title, dataIndex, { width, sort: true })

const toTotals = (...props: string[]): TotalOption[] => props.map(prop => ({ prop, align: 'right' }))
const byGrouping = (totals: TotalOption[]) => ({
  1: totals,
  2: [{ isNotTotal: true }, { isNotTotal: true }, ...totals],
  3: totals,
})

function createSalesSets() {
  const figures = (weightWidth: number, amountWidth: number) => [
    figure('实际销售数量(kg)', 'actualSaleWeightDesc', weightWidth),
    figure('实际销售金额(¥)', 'actualSaleAmountDesc', amountWidth),
    figure('毛利(¥)', 'profitAmountDesc', amountWidth),
  ]
  const origin = text('国家厂号', 'nationalFactory')
  const totals = toTotals('actualSaleWeightTotalDesc', 'actualSaleAmountTotalDesc', 'profitAmountTotalDesc')
  const people = {
    table: [
      text('业务员', 'operator'),
      column('right', '实际销售数量', 'actualSaleWeightDesc', { width: 110 }),
      column('right', '实际销售金额(元)', 'actualSaleAmountDesc'),
      column('right', '毛利(元)', 'profitAmountDesc'),
    ],
    total: totals,
  }
  const table = {
    1: [text('商品分类', 'goodsCategoryDesc'), ...figures(130, 130)],
    2: [text('商品名称', 'goodsName'), origin, text('规格', 'standard'), ...figures(170, 150)],
    3: [origin, ...figures(170, 150)],
  }
  return { product: { table, total: byGrouping(totals) }, customer: people, people }
}

function createPurchaseSets() {
  const figures = (width: number, lastTitle: string, firstTitle = '实际采购数量(kg)') => [
    figure(firstTitle, 'weightDesc', width),
    figure('实际采购金额(¥)', 'purchaseAmountDesc', width),
    figure(lastTitle, 'purchaseAveragePriceDesc', width),
  ]
  const origin = text('国家厂号', 'countryPlantNo')
  const total = toTotals('weightDesc', 'purchaseAmountDesc', 'purchaseAveragePriceDesc')
  const table = {
    1: [text('商品分类', 'goodsCategoryDesc'), ...figures(125, '采购均价(￥/kg)')],
    2: [text('商品名称', 'goodsName'), origin, text('规格', 'standard'), ...figures(150, '采购均价(¥)')],
    3: [origin, ...figures(150, '采购均价(¥)')],
  }
  const suppliers = [text('供应商', 'supplierName'), ...figures(150, '应付欠款(¥)', '实际采购数量')]
  return { product: { table, total: byGrouping(total) }, supplier: { table: suppliers, total } }
}

/** New lists at each call, so a caller may change its own. Those of `product` come by grouping. */
export const saleAnalysisColumns = <Key extends 'product' | 'customer' | 'people'>(key: Key) =>
  createSalesSets()[key]

export const purchaseAnalysisColumns = <Key extends 'product' | 'supplier'>(key: Key) =>
  createPurchaseSets()[key]
