/** The dictionaries of all services, by key. */
import { entries } from '../src/api/dictionaries.ts'
import { Refusal } from './router.ts'
import type { Area } from './sandbox.ts'

/** Beef, the one category with specifications and lean ratios. */
export const BEEF = '1'

const countryNames: Record<string, string> = {
  1: '巴西',
  2: '阿根廷',
  3: '乌拉圭',
  4: '澳大利亚',
  5: '新西兰',
  6: '中国',
}
export const CHINA = '6'

const dictionaries: Record<string, Record<string, string>> = {
  user_tag: { 1: '贸易商', 2: '采购商', 3: '加工厂', 4: '服务商', 5: '进口商', 6: '餐饮连锁', 7: '批发市场' },
  focus_goods_category: { 1: '牛肉', 2: '羊肉', 3: '猪肉', 4: '禽肉', 5: '水产' },
  goods_category: { [BEEF]: '牛肉', 2: '羊肉', 3: '猪肉', 4: '禽肉', 5: '水产' },
  business_category: { 1: '期货', 2: '现货', 3: '半期货' },
  business_tag_sale: { 10: '急售', 20: '一口价', 30: '可拆柜' },
  business_tag_buy: { 10: '急求', 20: '一口价', 21: '散货' },
  goods_country: countryNames,
  factor_compute_mode: { 10: '加权平均', 20: '多空转向', 30: '操盘均线' },
  nr_type: { 10: '新闻', 20: '视频', 30: '研报' },
  lean_ratio: { 1: '65VL', 2: '80VL', 3: '85VL', 4: '90VL', 5: '95VL' },
  homepage_module_type: { 10: '盈亏分析', 20: '经营', 30: '资金', 40: '销售', 50: '采购', 60: '库存' },
}

export const entriesOf = (key: string) =>
  Object.entries(dictionaries[key] ?? {}).map(([dictKey, dictValue]) => ({ dictKey, dictValue }))

export function nameOf(dictionary: string, key: unknown) {
  const names = dictionaries[dictionary] ?? {}
  return Object.hasOwn(names, String(key)) ? names[String(key)]! : ''
}

export function demandKey(dictionary: string, key: unknown, message: string) {
  if (!nameOf(dictionary, key)) throw new Refusal(message)
  return Number(key)
}

export const namesOf = (dictionary: string, keys: unknown[]) => keys.map(key => nameOf(dictionary, key))

/** The business service writes keys as texts, the others as numbers: the app must read both. */
export const serveDictionaries: Area = ({ user }) => {
  user.serve(entries.erp, (_, { key = '' }) => entriesOf(key))
  for (const endpoint of [entries.uac, entries.social, entries.info])
    user.serve(endpoint, (_, { key = '' }) =>
      entriesOf(key).map(entry =>
        /^\d+$/.test(entry.dictKey) ? { ...entry, dictKey: Number(entry.dictKey) } : entry,
      ),
    )
}
