import type { DictEntry } from '@/api/dictionaries'

/** The chosen countries with one more or one less, in the order of their keys. */
export function toggleCountry(chosen: DictEntry[], country: DictEntry) {
  const others = chosen.filter(({ dictKey }) => dictKey !== country.dictKey)
  if (others.length < chosen.length) return others
  return [...chosen, country].sort((a, b) => (a.dictKey < b.dictKey ? -1 : 1))
}

export const showCountries = ([first, ...more]: DictEntry[]) =>
  first ? `国家(${first.dictValue}${more.length ? `+${more.length}` : ''})` : '国家'

export const showStandard = (standard: string) => (standard ? `规格(${standard.replace('、', '')})` : '规格')
