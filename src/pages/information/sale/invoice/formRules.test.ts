import { expect, it } from 'vitest'
import { fillContainers } from './formRules'

it.each([
  ['nothing typed yet', '', false, 'MSCU1234567', true],
  ['a number of the user’s own', 'SUDU7654321', false, 'SUDU7654321', false],
  ['the same number as the sources', 'MSCU1234567', false, 'MSCU1234567', true],
  ['numbers of earlier sources', 'SUDU7654321', true, 'MSCU1234567', true],
])('%s', (_, cntrNo, wasAutomatic, filled, isAutomatic) => {
  const containers = fillContainers({ cntrNo, isAutomatic: wasAutomatic }, 'MSCU1234567')
  expect(containers).toEqual({ cntrNo: filled, isAutomatic })
})
