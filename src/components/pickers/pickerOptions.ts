/** The option lists that screens name by a key. */

const numbered = (...labels: string[]) => labels.map((label, index) => ({ value: index + 1, label }))
const keyed = (...labels: string[]) => labels.map((label, index) => ({ value: String(index + 1), label }))

const CREATED = ['创建时间（由远及近）', '创建时间（由近及远）']
const PERIODS = ['本日', '本月', '本季', '本年']
const ORDER_DATES = [
  '业务日期（由近及远）',
  '业务日期（由远及近）',
  '最后修改日期（由近及远）',
  '最后修改日期（由远及近）',
]

export const pickerOptions = {
  customerSort: numbered(
    ...CREATED,
    '应收欠款（由高到低）',
    '应收欠款（由低到高）',
    '最近下单日期（由远及近）',
    '最近下单日期（由近及远）',
  ),
  supplierSort: numbered(
    ...CREATED,
    '应付款项（由高到低）',
    '应付款项（由低到高）',
    '最近采购日期（由远及近）',
    '最近采购日期（由近及远）',
  ),
  timePeriod: keyed(...PERIODS),
  timePeriod2: numbered(...PERIODS),
  warehouseStore: keyed(...CREATED, '库存数量（由高到低）', '库存数量（由低到高）'),
  goodsStore: numbered(
    '货号（由高到低）',
    '货号（由低到高）',
    '库存（由高到低）',
    '库存（由低到高）',
    '销量（由高到低）',
    '销量（由低到高）',
  ),
  spotSaleStore: numbered(...ORDER_DATES, '数量合计（由高到低）', '数量合计（由低到高）'),
  spotStock: [
    '业务日期（由近到远）',
    '业务日期（由远到近）',
    '最后修改日期（由近到远）',
    '最后修改日期（由远到近）',
    '应收金额（由高到低）',
    '应收金额（由低到高）',
    '商品数量（由高到低）',
    '商品数量（由低到高）',
  ].map((name, index) => ({ type: index + 1, name })),
}
