/** Puts the first arguments in the place of the path's `:names`, one segment a value; `rest` is what was left. */
export function fillPath(pattern: string, args: unknown[]) {
  const rest = [...args]
  return { path: pattern.replace(/\/:\w+/g, () => `/${toSegment(rest.shift())}`), rest }
}

// An empty segment, or one of dots alone (also when it is escaped), would lead to another path.
function toSegment(value: unknown) {
  const text = String(value ?? '')
  return /^\.*$/.test(text) ? '_' : encodeURIComponent(text)
}
