/** Runs work while the phone has nothing else to do. */
export function whenIdle(work: () => unknown) {
  if ('requestIdleCallback' in window) requestIdleCallback(() => void work())
  else setTimeout(work, 500)
}
