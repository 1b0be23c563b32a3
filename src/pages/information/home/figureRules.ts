/** How a figure moved since the period before. */
export function trendOf(change: unknown) {
  const value = Number(change)
  return value > 0 ? 'up' : value < 0 ? 'down' : 'level'
}
