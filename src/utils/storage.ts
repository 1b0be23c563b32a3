import { getStorage, removeStorage, setStorage } from '@/shell/storage'

const prefixed = (key: string) => `KESU_${key}`

export const setItem = (key: string, value: unknown) => setStorage(prefixed(key), value)
export const getItem = <T = unknown>(key: string) => getStorage<T>(prefixed(key))
export const delItem = (key: string) => removeStorage(prefixed(key))
