/** Countries, plants and specifications: the same for every organisation, and open to everybody. */
import { countries, plantNumbers } from '../../src/api/dictionaries.ts'
import * as standardApi from '../../src/api/erp/standard.ts'
import type { StandardEntry } from '../../src/api/erp/standard.ts'
import { CHINA, entriesOf } from '../dictionaries.ts'
import type { OpenContext, Router } from '../router.ts'

export const plants: Record<string, string[]> = {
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
export const standards: Record<string, StandardEntry[]> = {
  1: southAmerican,
  2: southAmerican,
  3: southAmerican,
  4: [
    { standard1: '草饲', standard2: ['A级', 'S级', 'PR级'] },
    { standard1: '谷饲', standard2: ['100天', '150天', '200天'] },
  ],
  5: [{ standard1: '草饲', standard2: ['PS级', 'M级', 'CM级'] }],
}

export function serveCodes({ serve }: Router<OpenContext>) {
  serve(countries, (_, { isAddChina }) =>
    entriesOf('goods_country')
      .filter(({ dictKey }) => isAddChina || dictKey !== CHINA)
      .map(({ dictKey, dictValue }) => ({ country: dictKey, countryName: dictValue })),
  )
  serve(plantNumbers, (_, { country }) => plants[String(country)] ?? [])
  serve(standardApi.list, (_, { country }) => standards[String(country)] ?? [])
}
