import { reactive } from 'vue'
import { getStorage, setStorage } from '@/shell/storage'
import { getItem, setItem } from '@/utils/storage'

interface Settings {
  /** The oldest word goes when there are more. */
  limit?: number
  /** Every search is added at the end, also a repeated one. Otherwise a word stands once, the newest first. */
  keepsRepeats?: boolean
  /** False for a key without the storage's prefix. */
  isPrefixed?: boolean
}

/** The words that were searched for on a page, kept on the phone. `SearchWords` draws them. */
export function useSearchHistory(
  key: string,
  { limit = Infinity, keepsRepeats = false, isPrefixed = true }: Settings = {},
) {
  const [read, write] = isPrefixed ? [getItem, setItem] : [getStorage, setStorage]
  const stored = read(key)

  function keep(words: string[]) {
    history.words = words
    write(key, words)
  }
  const without = (word: string): string[] => history.words.filter(other => other !== word)

  const history = reactive({
    words: Array.isArray(stored) ? stored.map(String) : [],
    add(word: string) {
      if (!word) return
      keep(keepsRepeats ? [...history.words, word].slice(-limit) : [word, ...without(word)].slice(0, limit))
    },
    remove: (word: string) => keep(without(word)),
    clear: () => keep([]),
  })
  return history
}
