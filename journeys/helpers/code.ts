/** The app's own code on a bad line. */
import type { Page } from '@playwright/test'
import { features } from '../../scripts/features.ts'

/** The files of these features, as a call for `dropCall` or `delayCall`. Set it before the app fetches them ahead. */
export const codeOf = (...names: string[]) => `/assets/(${names.join('|')})-.*`

/** Until the app has fetched ahead all that it will. */
export const waitForAllCode = (page: Page) =>
  page.waitForFunction(
    last =>
      document.querySelector<HTMLLinkElement>(`link[href*="${last}"]`)?.sheet &&
      performance
        .getEntriesByType('resource')
        .filter(({ name }) => name.includes(last) && name.endsWith('.js'))
        // Fetched first, then imported.
        .some(entry => (entry as PerformanceResourceTiming).initiatorType !== 'fetch'),
    `/assets/${Object.keys(features).at(-1)}-`,
    { timeout: 60_000 },
  )
