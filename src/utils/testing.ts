/**
 * For `fast-check`: how many random stories a test plays. The same ones each time, unless they are `fresh`. `STORIES=5000` plays
 * so many new ones, and `SEED=` with the seed that a failure names plays those once more.
 */
export function storiesOf(usual: number, fresh = false) {
  const { STORIES, SEED } = process.env
  const isNew = fresh || STORIES
  return { numRuns: Number(STORIES ?? usual), seed: SEED ? Number(SEED) : isNew ? undefined : 20_250_618 }
}
