import { shallowReactive } from 'vue'

type Row = Record<string, unknown>

/** What the user of a chooser has chosen: it outlives new pages, searches and filters. */
export interface Choice {
  readonly isMany: boolean
  has: (row: object) => boolean
  /** Rows have arrived: those chosen already are known from now on. */
  meet: (rows: object[]) => void
  tap: (row: object) => void
  /** One row or nothing; or a list, in the order of `rows`. Of what never came in sight it holds the id alone. */
  answer: (rows: object[]) => object | object[] | null
}

export function createChoice(
  idField: string,
  isMany: boolean,
  checkedIds: unknown[] | string | number | null | undefined,
): Choice {
  const idOf = (row: object) => String((row as Row)[idField])
  const first = [checkedIds ?? []].flat().map(String)
  const chosen = shallowReactive(new Map<string, object | undefined>(first.map(id => [id, undefined])))
  const rowOf = ([id, row]: [string, object | undefined]) => row ?? { [idField]: id }

  return {
    isMany,
    has: row => chosen.has(idOf(row)),
    meet(rows) {
      for (const row of rows) if (chosen.has(idOf(row))) chosen.set(idOf(row), row)
    },
    tap(row) {
      const id = idOf(row)
      if (isMany && chosen.delete(id)) return
      if (!isMany) chosen.clear()
      chosen.set(id, row)
    },
    answer(rows) {
      if (!isMany) return [...chosen.values()][0] ?? null
      const shown = new Set(rows.map(idOf))
      return [
        ...rows.filter(row => chosen.has(idOf(row))),
        ...[...chosen].filter(([id]) => !shown.has(id)).map(rowOf),
      ]
    },
  }
}
