import { nextTick } from 'vue'

const ROWS = '.page--top [role="group"], .page--top label'

const readRow = (row: Element) =>
  [
    row.textContent,
    ...Array.from(row.querySelectorAll<HTMLInputElement>('input, textarea'), field => field.value),
  ].join(' ')

/** Marks the rows of the page on top that read otherwise after `change`. Answers whether there are any. */
export async function markChanges(change: () => unknown) {
  const earlier = new Map(Array.from(document.querySelectorAll(ROWS), row => [row, readRow(row)]))
  change()
  await nextTick()
  const rows = Array.from(document.querySelectorAll(ROWS))
  for (const row of rows) row.toggleAttribute('data-changed', earlier.get(row) !== readRow(row))
  const first = rows.find(row => row.hasAttribute('data-changed'))
  first?.scrollIntoView({ block: 'center' })
  return Boolean(first)
}
