/**
 * For `fast-check`: how many random stories a test plays, the same ones each time. `STORIES=5000` plays so many new ones, and
 * with the `SEED` that a failure names those once more.
 */
export function storiesOf(usual: number) {
  const { STORIES, SEED } = process.env
  if (!STORIES) return { numRuns: usual, seed: 20_250_618 }
  return { numRuns: Number(STORIES), seed: SEED ? Number(SEED) : undefined }
}
