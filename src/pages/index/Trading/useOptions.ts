import { shallowRef, watch } from 'vue'
import { CHINA, type Country } from '@/api/dictionaries'
import type { Code } from '@/api/erp/shared'
import { getConsCache, getPlatNoByCategoryAndCountry } from '@/utils/dictionaries'
import { createLatest } from '@/utils/latest'

export const SPOT = 2

/** The options of a picker, loaded anew when what they depend on changes. Where `load` asks nothing, they stay. */
export function useOptions<Source, Option>(
  source: () => Source,
  load: (source: Source) => Promise<Option[]> | Option[] | undefined,
) {
  const options = shallowRef<Option[]>([])
  const latest = createLatest()
  async function reload() {
    const isLatest = latest.start()
    const loaded = await load(source())
    if (loaded && isLatest()) options.value = loaded
  }
  watch(() => JSON.stringify([source()]), reload, { immediate: true })
  return options
}

export const useDictionary = (key: string) => useOptions(() => key, getConsCache)

/** The plant numbers of one country as tags, the chosen ones among them; none without a country. */
export const usePlants = (origin: () => { category: Code; country?: Code; chosen: string[] }) =>
  useOptions(
    () => [origin().category, origin().country] as const,
    async ([category, country]) => {
      const known = country ? await getPlatNoByCategoryAndCountry(category, String(country)) : []
      return [...new Set([...known, ...origin().chosen])].map(text => ({ dictKey: text, dictValue: text }))
    },
  )

/** China stays among the options while it is chosen, so that the field shows what will be saved. */
export function withChosenChina(countries: Country[], chosen: Code[]): Country[] {
  const isChina = (key: Code) => Number(key) === CHINA
  const isMissing = chosen.some(isChina) && !countries.some(({ country }) => isChina(country))
  return isMissing ? [...countries, { country: String(CHINA), countryName: '中国' }] : countries
}
