import { expect, it } from 'vitest'
import { isMobile } from './mobile'

it.each([
  ['13800000001', true],
  ['19912345678', true],
  ['12800000001', false],
  ['1380000000', false],
  ['138000000012', false],
  ['1,800000001', false],
  ['', false],
])('takes "%s" for a mobile number: %s', (text, isAccepted) => expect(isMobile(text)).toBe(isAccepted))
