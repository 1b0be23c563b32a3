/** So long after a touch, a key or a scroll the user rests, and a long task makes nothing stutter. */
const REST_MS = 500

let lastInput = -REST_MS
for (const type of ['pointerdown', 'keydown', 'scroll'])
  addEventListener(type, () => (lastInput = performance.now()), { capture: true, passive: true })

/** Runs work once the user rests and the phone has nothing else to do, or has been busy for a second. */
export function whenIdle(work: () => unknown) {
  const start = () => (performance.now() - lastInput < REST_MS ? setTimeout(ask, REST_MS) : void work())
  const ask = () =>
    'requestIdleCallback' in window ? requestIdleCallback(start, { timeout: 1000 }) : setTimeout(start, 100)
  ask()
}
