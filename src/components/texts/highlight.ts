export interface TextPart {
  text: string
  isKey: boolean
}

/** Cuts a text at every occurrence of the keyword, which is taken letter by letter. */
export function splitByKey(content: string, key: string): TextPart[] {
  if (!key) return [{ text: content, isKey: false }]
  return content
    .split(key)
    .flatMap((text, index) => [...(index ? [{ text: key, isKey: true }] : []), { text, isKey: false }])
    .filter(({ text }) => text)
}
