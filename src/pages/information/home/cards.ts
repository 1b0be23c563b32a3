/** The statistic cards that are a title over a few figures. */
import type { ApiEnvelope } from '@/api/envelope'
import * as report from '@/api/erp/operationReport'
import { loadSaleInfo } from './saleInfo'

/** The part of the gateway's field names that a figure's text, its change and the change's sign share. */
type FigureName<Figures> = keyof Figures extends infer Field
  ? Field extends `${infer Name}Desc`
    ? Name
    : never
  : never

export interface CardKind<Figures extends object = Record<string, string | number>> {
  title: string
  picture: string
  load: (period: report.DayType) => Promise<ApiEnvelope<Figures>>
  /** The user chooses the period, and each figure shows how it has changed since the one before. */
  hasPeriods?: boolean
  rows: [name: FigureName<Figures>, label: string][][]
}

const card = <Figures extends object>(kind: CardKind<Figures>) => kind as unknown as CardKind

export const manageMentRun = card({
  title: '经营',
  picture: 'item-icon3',
  load: (dayType: report.DayType) => report.manage({ dayType }),
  hasPeriods: true,
  rows: [
    [
      ['profit', '利润(¥)'],
      ['earn', '收入(¥)'],
    ],
    [
      ['cost', '销售成本(¥)'],
      ['totalAmount', '费用(¥)'],
    ],
  ],
})

export const capital = card({
  title: '资金',
  picture: 'item-icon4',
  load: report.fund,
  rows: [
    [
      ['shouldReceive', '应收款项（¥）'],
      ['shouldPay', '应付款项（¥）'],
    ],
  ],
})

export const manageMentSale = card({
  title: '销售',
  picture: 'item-icon5',
  load: loadSaleInfo,
  hasPeriods: true,
  rows: [
    [
      ['weight', '实际销售数量（kg）'],
      ['totalAmount', '实际销售金额(¥)'],
    ],
    [
      ['grossProfit', '毛利(¥)'],
      ['debtAmount', '客户欠款(¥)'],
    ],
  ],
})

export const manageMentPurchase = card({
  title: '采购',
  picture: 'item-icon6',
  load: (dayType: report.DayType) => report.purchase({ dayType }),
  hasPeriods: true,
  rows: [
    [['totalAmount', '实际采购(¥)']],
    [
      // The gateway sends the kilograms bought under this name.
      ['grossProfit', '实际采购数量(kg)'],
      ['shouldPay', '应付欠款(¥)'],
    ],
  ],
})

export const stock = card({
  title: '库存',
  picture: 'item-icon2',
  load: report.inventory,
  rows: [
    [
      ['inventoryWeight', '库存总数量(kg)'],
      ['inventoryAmount', '库存总金额（¥）'],
    ],
  ],
})
