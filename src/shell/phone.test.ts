import { expect, test } from 'vitest'
import { readDeviceId } from './phone'
import { clearStorage } from './storage'

test('a phone keeps its id when its user logs out', () => {
  const id = readDeviceId()
  clearStorage()
  expect(readDeviceId()).toBe(id)
  localStorage.clear()
  expect(readDeviceId()).not.toBe(id)
})
