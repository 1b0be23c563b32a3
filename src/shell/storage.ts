/** The phone's synchronous key-value storage. Values keep their type. */
import { showModal } from './feedback'

/** What a full or denied storage did not take: it lasts until the app is closed. */
const unsaved = new Map<string, string>()
let hasWarned = false

function warnOnce(error: unknown) {
  if (hasWarned) return
  hasWarned = true
  void ((error as Error).name === 'QuotaExceededError'
    ? showModal('本机存储空间已满', '可以继续使用。请清理存储空间，否则下次打开可能需要重新登录')
    : showModal(
        '浏览器禁止了本机存储',
        '可以继续使用。请在浏览器设置中允许本站保存数据，否则每次打开都需要重新登录',
      ))
}

function withStorage<T>(use: (storage: Storage) => T) {
  try {
    return use(localStorage)
  } catch (error) {
    return void warnOnce(error)
  }
}

export function setStorage(key: string, value: unknown) {
  const text = JSON.stringify(value ?? null)
  unsaved.set(key, text)
  withStorage(storage => {
    storage.setItem(key, text)
    unsaved.delete(key)
  })
}

/** For a value that may be too large for the storage: false, and no warning, when it does not fit. */
export function tryStorage(key: string, value: unknown) {
  try {
    localStorage.setItem(key, JSON.stringify(value))
    return true
  } catch {
    return false
  }
}

export const keysOfStorage = () => withStorage(storage => Object.keys(storage)) ?? []

/** What is stored under the key; the empty text when nothing is. */
export function getStorage<T = unknown>(key: string): T | '' {
  const text = unsaved.get(key) ?? withStorage(storage => storage.getItem(key))
  if (!text) return ''
  try {
    return JSON.parse(text) as T
  } catch {
    return ''
  }
}

export function removeStorage(key: string) {
  unsaved.delete(key)
  withStorage(storage => storage.removeItem(key))
}

/** The phone's own, whoever uses it. */
export const DEVICE = 'device'

/** At a logout. */
export function clearStorage() {
  const device = getStorage(DEVICE)
  unsaved.clear()
  withStorage(storage => storage.clear())
  if (device) setStorage(DEVICE, device)
}

/** Another browser tab of the app has changed the storage. */
export const onStorageChange = (listener: () => unknown) => addEventListener('storage', () => listener())

const prefixed = (key: string) => `KESU_${key}`

export const setItem = (key: string, value: unknown) => setStorage(prefixed(key), value)
export const getItem = <T = unknown>(key: string) => getStorage<T>(prefixed(key))
/** All values whose keys begin with this. */
export const findItems = <T>(start: string) =>
  keysOfStorage()
    .filter(key => key.startsWith(prefixed(start)))
    .map(key => getStorage<T>(key) as T)
export const delItem = (key: string) => removeStorage(prefixed(key))
