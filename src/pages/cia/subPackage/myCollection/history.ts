export interface DayGroup<Row> {
  timeDesc: string
  itemList: Row[]
}

/** The groups with one more page of rows. Only the page's first day may continue the last group. */
export function addPage<Row extends { timeDesc: string }>(groups: DayGroup<Row>[], rows: Row[]) {
  const days = [...new Set(rows.map(({ timeDesc }) => timeDesc))].map(timeDesc => ({
    timeDesc,
    itemList: rows.filter(row => row.timeDesc === timeDesc),
  }))
  const [last, first] = [groups.at(-1), days[0]]
  if (!last || last.timeDesc !== first?.timeDesc) return [...groups, ...days]
  return [
    ...groups.slice(0, -1),
    { ...last, itemList: [...last.itemList, ...first.itemList] },
    ...days.slice(1),
  ]
}
