import { reactive } from 'vue'
import { getItem, getStorage, setItem, setStorage } from '@/shell/storage'

interface Settings {
  /** The oldest word goes when there are more. */
  limit?: number
  /** False for a key without the storage's prefix. */
  isPrefixed?: boolean
}

/** The words that were searched for on a page, each once, the newest first. `SearchWords` draws them. */
export function useSearchHistory(key: string, { limit = Infinity, isPrefixed = true }: Settings = {}) {
  const [read, write] = isPrefixed ? [getItem, setItem] : [getStorage, setStorage]
  const stored = read(key)

  function keep(words: string[]) {
    history.words = words
    write(key, words)
  }
  const without = (word: string): string[] => history.words.filter(other => other !== word)

  const history = reactive({
    words: Array.isArray(stored) ? [...new Set(stored.map(String))] : [],
    add(word: string) {
      if (word) keep([word, ...without(word)].slice(0, limit))
    },
    remove: (word: string) => keep(without(word)),
    clear: () => keep([]),
  })
  return history
}
