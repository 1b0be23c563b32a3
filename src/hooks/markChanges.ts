import { nextTick } from 'vue'

const ROWS = '.page--top [role="group"], .page--top label'

/** What the user sees of a row: a picker that has closed stays in it, and counts for nothing. */
const readRow = (row: HTMLElement) =>
  [
    row.innerText,
    ...Array.from(row.querySelectorAll<HTMLInputElement>('input, textarea'), field => field.value),
    ...Array.from(row.querySelectorAll('img'), picture => picture.src),
  ].join(' ')

const readRows = () =>
  new Map(Array.from(document.querySelectorAll<HTMLElement>(ROWS), row => [row, readRow(row)]))

/**
 * Marks the rows of the page on top that read otherwise after one of the steps, and answers whether there are any. Where
 * two have changed the same, the first step shows what the last one takes away again.
 */
export async function markChanges(...steps: (() => unknown)[]) {
  const earlier = readRows()
  const changed = new Set<Element>()
  for (const step of steps) {
    step()
    await nextTick()
    // A row that was only drawn anew, with the same text, has not changed.
    const gone = new Set([...earlier].flatMap(([row, text]) => (row.isConnected ? [] : text)))
    for (const [row, text] of readRows())
      if (earlier.get(row) !== text && (earlier.has(row) || !gone.has(text))) changed.add(row)
  }
  const rows = Array.from(document.querySelectorAll(ROWS))
  for (const row of rows) row.toggleAttribute('data-changed', changed.has(row))
  const first = rows.find(row => changed.has(row))
  first?.scrollIntoView({ block: 'center' })
  return Boolean(first)
}
