/** The query of a list of posts is one record. The chips, the popup and the drop-downs only draw it. */
import type { Id } from '@/api/envelope'
import { OrderRule, type BusinessPostQuery } from '@/api/social/business'
import type { MarketPath, ReadQuery } from '@/queries'

export interface Option {
  dictKey: Id
  dictValue: string
}

export const sortOptions: Option[] = [
  { dictKey: OrderRule.standard, dictValue: '综合排序' },
  { dictKey: OrderRule.priceUp, dictValue: '价格升序' },
  { dictKey: OrderRule.priceDown, dictValue: '价格降序' },
]

export const updateTimeOptions: Option[] = [
  { dictKey: 1, dictValue: '今天' },
  { dictKey: 2, dictValue: '2天内' },
  { dictKey: 3, dictValue: '3天内' },
]

export const nameOf = (options: readonly Option[], key: Id | undefined) =>
  options.find(({ dictKey }) => String(dictKey) === String(key))?.dictValue

/** Without any filter. */
export const emptyQuery = (queryType: number): BusinessPostQuery => ({
  businessCategory: [],
  country: [],
  goodsCategory: 0,
  keyword: '',
  orderBy: '',
  orderRuleType: String(OrderRule.standard),
  queryType,
  tag: [],
  updateTimeType: 0,
  addressProvinceIds: [],
})

/** Of "5,7" as of "[1,3]". */
const numbersIn = (text = '') => (text.match(/\d+/g) ?? []).map(Number)

export const readQuery = (queryType: number, route: ReadQuery<MarketPath<'list'>>): BusinessPostQuery => ({
  ...emptyQuery(queryType),
  businessCategory: numbersIn(route.business),
  country: numbersIn(route.country),
  goodsCategory: route.category ?? 0,
  keyword: route.keyword ?? '',
  tag: numbersIn(route.tag),
  updateTimeType: 3,
})

/** The filters of a query, each as a list of keys: what the popup shows as selected. */
export type Selection = Record<
  'category' | 'type' | 'country' | 'tag' | 'addressProvince' | 'updateTime',
  Id[]
>

export const selectionOf = (query: BusinessPostQuery): Selection => ({
  category: [Number(query.goodsCategory)].filter(Boolean),
  type: query.businessCategory,
  country: query.country,
  tag: query.tag,
  addressProvince: query.addressProvinceIds ?? [],
  updateTime: [query.updateTimeType].filter(Boolean),
})

export const filtersOf = (selection: Selection) => ({
  goodsCategory: Number(selection.category[0] ?? 0),
  businessCategory: selection.type.map(Number),
  country: selection.country.map(Number),
  tag: selection.tag.map(Number),
  addressProvinceIds: selection.addressProvince,
  updateTimeType: Number(selection.updateTime[0] ?? 0),
})

/** Countries and places get no chip. */
const CHIP_TYPES = ['type', 'category', 'tag', 'updateTime'] as const
export type ChipOptions = Record<(typeof CHIP_TYPES)[number], readonly Option[]>

export interface Chip {
  label: string
  value: Id
  type: keyof ChipOptions
}

export const chipsOf = (query: BusinessPostQuery, options: ChipOptions): Chip[] =>
  CHIP_TYPES.flatMap(type =>
    selectionOf(query)[type].flatMap(value => {
      const label = nameOf(options[type], value)
      return label ? { label, value, type } : []
    }),
  )

export function withoutChip(query: BusinessPostQuery, { type, value }: Chip): BusinessPostQuery {
  const selection = selectionOf(query)
  return { ...query, ...filtersOf({ ...selection, [type]: selection[type].filter(key => key !== value) }) }
}
