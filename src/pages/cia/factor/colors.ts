const colors: Record<number, string> = { 1: 'var(--rise)', 2: 'var(--fall)', 3: 'var(--text-soft)' }

/** For a direction, and for a factor's `isAdValue`, where it is the reverse of the market's: 1 red, 2 green, 3 grey. */
export const factorColor = (code: number | null | undefined) => colors[code ?? 0]
