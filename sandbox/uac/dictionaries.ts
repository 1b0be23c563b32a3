import type { DictEntry } from '../../src/api/dictionaries.ts'

const dictionaries: Record<string, Record<number, string>> = {
  user_tag: { 1: '贸易商', 2: '采购商', 3: '加工厂', 4: '服务商', 5: '进口商', 6: '餐饮连锁', 7: '批发市场' },
  focus_goods_category: { 1: '牛肉', 2: '羊肉', 3: '猪肉', 4: '禽肉', 5: '水产' },
}

export const entriesOf = (key: string): DictEntry[] =>
  Object.entries(dictionaries[key] ?? {}).map(([dictKey, dictValue]) => ({
    dictKey: Number(dictKey),
    dictValue,
  }))

export const namesOf = (key: string, keys: number[]) => keys.map(entry => dictionaries[key]?.[entry] ?? '')
