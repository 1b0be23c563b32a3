import { expect, type Page } from '@playwright/test'
import axe from 'axe-core'

/** What keeps people with weak eyes, a keyboard or a screen reader out of what the screen shows. */
export async function findBarriers(page: Page) {
  const isThere = await page.evaluate(() => 'axe' in window)
  if (!isThere) await page.evaluate(axe.source)
  return page.evaluate(async () => {
    // The shell's own questions stand beside the pages.
    const shown = { include: ['.phone'], exclude: ['[inert]'] }
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run(shown, {
      resultTypes: ['violations'],
    })
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html.slice(0, 200)).join('\n    ')}`)
  })
}

/** For what the tour does not open: dialogs and menus, and the screens of who has little. */
export async function expectNoBarriers(page: Page) {
  // A text that fades in is pale.
  await page.evaluate(() =>
    Promise.allSettled(
      document
        .getAnimations()
        .filter(
          ({ effect, playState }) =>
            playState === 'running' && effect?.getComputedTiming().endTime !== Infinity,
        )
        .map(({ finished }) => finished),
    ),
  )
  expect(await findBarriers(page)).toEqual([])
}
