/** Where a product comes from: its category and country decide which plants it can have. */
import { CHINA } from '@/api/dictionaries'
import type { Code } from '@/api/erp/shared'

export interface Origin {
  category: Code | null
  country: Code | null
}

export const hasPlants = ({ category, country }: Origin, plantNumbers: string[]) =>
  Boolean(category && country && Number(country) !== CHINA && plantNumbers.length)
