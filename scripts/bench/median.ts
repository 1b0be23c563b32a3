export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

/** The median of each figure that was taken several times. */
export function medians<Figures extends Record<string, number>>(runs: Figures[]) {
  const names = Object.keys(runs[0]!) as (keyof Figures)[]
  return Object.fromEntries(names.map(name => [name, median(runs.map(run => run[name]))])) as Figures
}
