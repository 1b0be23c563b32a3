import type { Identity } from '../../src/api/uac/account.ts'
import { companies, people } from '../people.ts'
import { createSampleCompanies, sampleIdCard } from './samples.ts'

export interface Session {
  userId: string
  access_token: string
  refresh_token: string
  /** When it was traded for another one. */
  tradedAt?: number
}

export function createUac(now: () => number) {
  return {
    companies: createSampleCompanies(now()),
    /** No id is given twice: a new organisation must not find the books of a dissolved one. */
    lastGroupId: Number(companies.at(-1)!.groupId),
    people: structuredClone(people),
    /** Who each verified user is, and for whom each user has last opened a face check. */
    identities: new Map<string, Identity>(
      people
        .filter(person => person.isIdentification)
        .map(({ userId, nickName }) => [userId, { name: nickName, idCard: sampleIdCard(userId) }]),
    ),
    faceChecks: new Map<string, Identity>(),
    sessions: [] as Session[],
    /** The last code sent to a number, with the device that asked for it. */
    smsCodes: new Map<string, { code: string; deviceId: string; sentAt: number }>(),
    /** User ids by the open id of their WeChat account. */
    wechatAccounts: new Map<string, string>(),
    startedAt: now(),
  }
}
