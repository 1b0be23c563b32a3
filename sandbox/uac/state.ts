import { companies, people } from '../people.ts'

export interface Session {
  userId: string
  access_token: string
  refresh_token: string
}

export function createUac(now: () => number) {
  return {
    companies: structuredClone(companies),
    people: structuredClone(people),
    sessions: [] as Session[],
    /** The last code sent to a number, with the device that asked for it. */
    smsCodes: new Map<string, { code: string; deviceId: string; sentAt: number }>(),
    /** User ids by the open id of their WeChat account. */
    wechatAccounts: new Map<string, string>(),
    startedAt: now(),
  }
}
