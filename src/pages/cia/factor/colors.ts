const colors: Record<number, string> = { 1: 'var(--rise)', 2: 'var(--fall)', 3: 'var(--text-soft)' }

/** For a factor's direction: long is red, short green, flat grey. The change of its value is coloured by `trendStyle`. */
export const factorColor = (code: number | null | undefined) => colors[code ?? 0]
