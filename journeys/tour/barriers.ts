import type { Page } from '@playwright/test'
import axe from 'axe-core'

/** What keeps people with weak eyes, a keyboard or a screen reader out of the page on top. */
export async function findBarriers(page: Page) {
  const isThere = await page.evaluate(() => 'axe' in window)
  if (!isThere) await page.evaluate(axe.source)
  return page.evaluate(async () => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run('.page--top', {
      resultTypes: ['violations'],
      // It takes counts and notes inside a button for its label.
      rules: { 'label-content-name-mismatch': { enabled: false } },
    })
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html.slice(0, 200)).join('\n    ')}`)
  })
}
