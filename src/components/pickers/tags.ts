/** The rules of the tag pickers, for records of any shape whose field `key` tells them apart. */

const field = <Tag extends object>(tag: Tag, key: string) => (tag as Record<string, unknown>)[key]

/** What a folded grid shows and what it keeps back: its last cell is the one that unfolds it. */
export function fold<Tag>(tags: readonly Tag[], cells: number) {
  const shown = tags.length > cells ? cells - 1 : tags.length
  return { shown: tags.slice(0, shown), rest: tags.slice(shown) }
}

/** A number equals its text here: keys come from dictionaries and from stored records. */
export const isAmong = <Tag extends object>(chosen: readonly Tag[], tag: Tag, key: string) =>
  chosen.some(other => String(field(other, key)) === String(field(tag, key)))

/** The chosen tags after a tap. A single choice can't be taken back by tapping it. */
export function toggle<Tag extends object>(
  chosen: readonly Tag[],
  tag: Tag,
  key: string,
  isSingle: boolean,
): Tag[] {
  const others = isSingle ? [] : chosen.filter(other => field(other, key) !== field(tag, key))
  return !isSingle && others.length < chosen.length ? others : [...others, tag]
}

/** The tags with the given keys, in the tags' own order. */
export function withKeys<Tag extends object>(tags: readonly Tag[], keys: unknown, key: string) {
  const wanted = new Set([keys].flat().map(String))
  return tags.filter(tag => wanted.has(String(field(tag, key))))
}

/** The key of a tag; of a dictionary's entry, a code. */
export type TagKey<Tag, Field> = Field extends keyof Tag ? Tag[Field] : string | number

export const fieldsOf = <Tag extends object, Field extends string>(tags: readonly Tag[], name: Field) =>
  tags.map(tag => field(tag, name) as TagKey<Tag, Field>)

/** Whether a key is chosen that no tag has. An empty key and 0 stand for no choice. */
export const hasUnlistedKey = (tags: readonly object[], keys: unknown, key: string) =>
  [keys].flat().some(one => one && one !== '0' && !withKeys(tags, one, key).length)
