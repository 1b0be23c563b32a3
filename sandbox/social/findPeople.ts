import * as api from '../../src/api/uac/findPeople.ts'
import type { Person } from '../people.ts'
import type { Router, UserContext } from '../router.ts'
import { findPerson } from '../uac/companies.ts'
import { profileOf } from '../uac/profiles.ts'

const find = ({ state, userId }: UserContext, isWanted: (person: Person) => boolean) =>
  state.uac.people
    .filter(person => person.userId !== userId && person.nickName && isWanted(person))
    .flatMap(person => profileOf(state, person.userId, userId) ?? [])

/** One of the chosen keys is enough; none chosen asks for nothing. */
const hasAny = (keys: number[], wanted: (string | number)[]) =>
  !wanted.length || wanted.some(key => keys.includes(Number(key)))

export function serveFindPeople({ serve }: Router<UserContext>) {
  serve(api.byTags, (context, { userTags = [], goodsCategorys = [], isIdentification = 0 }) =>
    find(context, person => hasAny(person.tags, userTags) && hasAny(person.goodsCategory, goodsCategorys))
      .filter(profile => !(isIdentification & api.Verified.person) || profile.isIdentification)
      .filter(profile => !(isIdentification & api.Verified.company) || profile.isGroupIdentification),
  )

  // Address books hold dashes and country prefixes.
  serve(api.byMobiles, (context, { mobileNos = [] }) => {
    const numbers = new Set(mobileNos.map(number => String(number).replace(/\D/g, '').slice(-11)))
    // Also a number that its owner hides: whoever asks by it has it.
    return find(context, person => numbers.has(person.mobileNo)).map(profile => ({
      ...profile,
      mobileNo: findPerson(context.state, profile.userId)!.mobileNo,
    }))
  })
}
