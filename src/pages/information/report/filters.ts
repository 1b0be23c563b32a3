/** The choices of the reports' filters, and how a choice reads. */
export interface FilterOption<Code extends number = number> {
  name: string
  type: Code
}

/** The codes count from 1. */
export const toOptions = (...names: string[]): FilterOption[] =>
  names.map((name, index) => ({ name, type: index + 1 }))

export const groupings = toOptions('按大类统计', '按商品统计', '按国家厂号')

/** Two names at most. */
export const joinNames = (names: string[]) => names.slice(0, 2).join('、') + (names.length > 2 ? '等' : '')

export interface Chosen {
  id: string
  name?: string
}

/** A chooser answers only the id of what was ticked before and never came in sight. */
export const keepNames = (chosen: Chosen[], before: Chosen[]) =>
  chosen.map(({ id, name }) => ({ id, name: name ?? before.find(old => old.id === id)?.name }))
