/** Runs work while the phone has nothing else to do, or after a second if that never happens. */
export function whenIdle(work: () => unknown) {
  if ('requestIdleCallback' in window) requestIdleCallback(() => void work(), { timeout: 1000 })
  else setTimeout(work, 100)
}
