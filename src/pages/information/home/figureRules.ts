/** Two figures share a row as long as both are short. */
export const isWide = (text = '') => text.length > 9

/** How a figure moved since the period before. */
export function trendOf(change: unknown) {
  const value = Number(change)
  return value > 0 ? 'up' : value < 0 ? 'down' : 'level'
}
