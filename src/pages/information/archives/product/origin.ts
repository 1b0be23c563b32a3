/** Where a product comes from: its category and country decide which plants it can have. */
import type { Code } from '@/api/erp/shared'

export interface Origin {
  category: Code | null
  country: Code | null
}

/** Its goods have no plant numbers. */
const WITHOUT_PLANTS = '6'

export const hasPlants = ({ category, country }: Origin, plantNumbers: string[]) =>
  Boolean(category && country && String(country) !== WITHOUT_PLANTS && plantNumbers.length)
