/** For `fast-check`: a test plays the same random stories each time, and with `STORIES=5000` so many new ones. */
export function storiesOf(usual: number) {
  const { STORIES } = process.env
  return STORIES ? { numRuns: Number(STORIES) } : { numRuns: usual, seed: 20_250_618 }
}
