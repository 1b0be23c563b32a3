/** The places for cards on the business home, in order. */
import type { HomepageConfig, ModuleType } from '@/api/erp/homepage'

export type Slots = ModuleType[]

export const readSlots = (config: HomepageConfig): Slots => [
  config.moduleType1 ?? '',
  config.moduleType2 ?? '',
  config.moduleType3 ?? '',
  config.moduleType4 ?? '',
  config.moduleType5 ?? '',
]

export const writeSlots = ([
  moduleType1,
  moduleType2,
  moduleType3,
  moduleType4,
  moduleType5,
]: Slots): HomepageConfig => ({ moduleType1, moduleType2, moduleType3, moduleType4, moduleType5 })

/** A card stands in one place only: choosing it again moves it. */
export const placeCard = (slots: Slots, place: number, code: ModuleType): Slots =>
  slots.map((held, index) => (index === place ? code : String(held) === String(code) ? '' : held))
