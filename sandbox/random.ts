/** The same numbers for the same seed, so that every start shows the same sample data. */
export function createRandom(seed: number) {
  let state = seed
  /** From 0 to just under 1. */
  const next = () => {
    state = (state * 48_271) % 2_147_483_647
    return state / 2_147_483_647
  }
  const between = (from: number, to: number) => from + next() * (to - from)
  /** A whole number from 0, less than the limit. */
  const below = (limit: number) => Math.floor(next() * limit)
  const choose = <T>(list: readonly T[]) => list[below(list.length)]!
  return { next, between, below, choose }
}

export type Random = ReturnType<typeof createRandom>
