/** The phone's synchronous key-value storage. Values keep their type. */

export function setStorage(key: string, value: unknown) {
  localStorage.setItem(key, JSON.stringify(value ?? null))
}

/** What is stored under the key; the empty text when nothing is. */
export function getStorage<T = unknown>(key: string): T | '' {
  const text = localStorage.getItem(key)
  if (text === null) return ''
  try {
    return JSON.parse(text) as T
  } catch {
    return ''
  }
}

export const removeStorage = (key: string) => localStorage.removeItem(key)

export const clearStorage = () => localStorage.clear()

const prefixed = (key: string) => `KESU_${key}`

export const setItem = (key: string, value: unknown) => setStorage(prefixed(key), value)
export const getItem = <T = unknown>(key: string) => getStorage<T>(prefixed(key))
export const delItem = (key: string) => removeStorage(prefixed(key))
