/** Dictionaries, countries, plants and specifications: the same for every organisation, and open to everybody. */
import type { Country, DictEntry } from '../../src/api/dictionaries.ts'
import type { StandardEntry } from '../../src/api/erp/standard.ts'
import { bodyOf, ok, type Gateway } from '../http.ts'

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
const CHINA = '6'

const dictionaries: Record<string, Record<string, string>> = {
  goods_category: { [BEEF]: '牛肉', 2: '羊肉', 3: '猪肉', 4: '禽肉', 5: '水产' },
  goods_country: countryNames,
  lean_ratio: { 1: '65VL', 2: '80VL', 3: '85VL', 4: '90VL', 5: '95VL' },
  homepage_module_type: { 10: '盈亏分析', 20: '经营', 30: '资金', 40: '销售', 50: '采购', 60: '库存' },
}

const plants: Record<string, string[]> = {
  1: ['SIF 337', 'SIF 42', 'SIF 385', 'SIF 2015', 'SIF 4507', 'SIF 3225'],
  2: ['EST 13', 'EST 1970', 'EST 2067', 'EST 2082', 'EST 4294'],
  3: ['EST 2', 'EST 7', 'EST 12', 'EST 14', 'EST 224'],
  4: ['EST 235', 'EST 243', 'EST 517', 'EST 558', 'EST 712'],
  5: ['ME 23', 'ME 42', 'ME 56', 'ME 70'],
}

const southAmerican = [
  { standard1: '草饲', standard2: ['去骨', '带骨'] },
  { standard1: '谷饲', standard2: ['去骨'] },
  { standard1: '碎修', standard2: [] },
]
const standards: Record<string, StandardEntry[]> = {
  1: southAmerican,
  2: southAmerican,
  3: southAmerican,
  4: [
    { standard1: '草饲', standard2: ['A级', 'S级', 'PR级'] },
    { standard1: '谷饲', standard2: ['100天', '150天', '200天'] },
  ],
  5: [{ standard1: '草饲', standard2: ['PS级', 'M级', 'CM级'] }],
}

export const nameOf = (dictionary: string, key: unknown) => dictionaries[dictionary]?.[String(key)] ?? ''

export function serveCodes(gateway: Gateway) {
  gateway.get('/erp/simple/getDictInCache', c => {
    const entries = Object.entries(dictionaries[c.req.query('key') ?? ''] ?? {})
    return ok<DictEntry[]>(
      c,
      entries.map(([dictKey, dictValue]) => ({ dictKey, dictValue })),
    )
  })
  gateway.post('/erp/approval/noAuth/queryCountry', async c => {
    const { isAddChina } = await bodyOf<{ isAddChina: boolean }>(c)
    const countries = Object.entries(countryNames).filter(([country]) => isAddChina || country !== CHINA)
    return ok<Country[]>(
      c,
      countries.map(([country, countryName]) => ({ country, countryName })),
    )
  })
  gateway.post('/erp/approval/noAuth/queryPlantNo', async c => {
    const { country } = await bodyOf<{ country: string }>(c)
    return ok<string[]>(c, plants[String(country)] ?? [])
  })
  gateway.post('/erp/approval/noAuth/queryStandardByCountry', async c => {
    const { country } = await bodyOf<{ country: string }>(c)
    return ok<StandardEntry[]>(c, standards[String(country)] ?? [])
  })
}
