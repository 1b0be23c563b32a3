const MAX_DEPTH = 32

const isTooDeep = (value: unknown, depth = 0): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (depth >= MAX_DEPTH || Object.values(value).some(inner => isTooDeep(inner, depth + 1)))

/** A record or a list from outside; `undefined` for anything else, or nested too deeply to be written again. */
export function parseRecord(text: string): object | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return value && typeof value === 'object' && !isTooDeep(value) ? value : undefined
  } catch {
    return undefined
  }
}
