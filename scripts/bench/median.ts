/** Of two in the middle the lower one: what disturbs a run only adds to it. */
export const median = (values: number[]) => values.toSorted((a, b) => a - b)[(values.length - 1) >> 1]

/** The median of each figure that was taken several times. */
export function medians<Figures extends Record<string, number>>(runs: Figures[]) {
  const names = Object.keys(runs[0]!) as (keyof Figures)[]
  return Object.fromEntries(names.map(name => [name, median(runs.map(run => run[name]))])) as Figures
}
