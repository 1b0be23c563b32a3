/** Rejections that are part of using the app: a dialog cancelled, a chooser left, a request refused. */

const EXPECTED_TEXTS = new Set(['navigate back', 'err', 'error'])

/** Errors that already told the user what he needs to know. */
export class Handled extends Error {}

export const isExpected = (reason: unknown) =>
  reason === undefined ||
  reason instanceof Handled ||
  (typeof reason === 'string' && EXPECTED_TEXTS.has(reason)) ||
  (Array.isArray(reason) && reason.length === 0)

/** For an error that ends here: only what is unexpected reaches the console. */
export function reportUnexpected(error: unknown) {
  if (!isExpected(error)) reportError(error)
}

/** Keeps them out of the console. Everything else stays an error. */
export function takeExpectedRejections() {
  addEventListener('unhandledrejection', event => {
    if (!isExpected(event.reason)) return
    event.preventDefault()
    if (import.meta.env.DEV && event.reason instanceof Handled) console.debug(event.reason.message)
  })
}
