import { CHINA, type Country } from '@/api/dictionaries'
import type { Code } from '@/api/erp/shared'
import { useOptions } from '@/hooks/useOptions'
import { getConsCache, getPlatNoByCategoryAndCountry } from '@/utils/dictionaries'

export const SPOT = 2

export const useDictionary = (key: string) => useOptions(() => key, getConsCache)

/** The plant numbers of one country; none without a country. */
export const usePlants = (origin: () => { category: Code; country?: Code }) =>
  useOptions(origin, ({ category, country }) =>
    country ? getPlatNoByCategoryAndCountry(category, String(country)) : [],
  )

/** Plant numbers as tags, the chosen ones among them. */
export const plantTags = (known: readonly string[], chosen: string[]) =>
  [...new Set([...known, ...chosen])].map(text => ({ dictKey: text, dictValue: text }))

/** China stays among the options while it is chosen, so that the field shows what will be saved. */
export function withChosenChina(countries: readonly Country[], chosen: Code[]) {
  const isChina = (key: Code) => Number(key) === CHINA
  const isMissing = chosen.some(isChina) && !countries.some(({ country }) => isChina(country))
  return isMissing ? [...countries, { country: String(CHINA), countryName: '中国' }] : countries
}
