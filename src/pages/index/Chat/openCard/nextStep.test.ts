import { expect, test } from 'vitest'
import { findNextStep } from './nextStep'

test.each([
  [{}, 'onApprove'],
  [{ groupId: '601' }, 'onApprove'],
  [{ isIdentification: true, groupId: '605', hasApplyJoinGroup: true }, 'myOrganiz?id=605'],
  [{ isIdentification: true, groupId: '', hasApplyJoinGroup: true }, 'checkOrganiz'],
  [{ isIdentification: true }, 'joinOrganiz'],
])('%j goes on at %s', (profile, page) => expect(findNextStep(profile).split('/').pop()).toBe(page))
