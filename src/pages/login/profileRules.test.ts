import { expect, it } from 'vitest'
import { isName } from './profileRules'

it.each([
  ['王虎', true],
  ['欧阳小老虎', true],
  ['王', false],
  ['阿卜杜热合曼', true],
  ['买买提·艾力', true],
  ['买买提•艾力', true],
  ['买买提·', false],
  ['王'.repeat(21), false],
  ['Anna Maria', true],
  ['a'.repeat(20), true],
  ['a'.repeat(21), false],
  ['王Anna', false],
  ['Anna_1', false],
  ['', false],
])('takes "%s" for a name: %s', (name, isAccepted) => expect(isName(name)).toBe(isAccepted))
