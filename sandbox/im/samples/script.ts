/** How a sample conversation is written down. */

export const shen = '20001'
export const lin = '20002'
export const zhou = '20003'
export const gu = '20004'
export const ma = '20005'
export const zhao = '20006'
export const chen = '20007'
export const huang = '20008'
export const hasi = '20009'
export const sun = '20010'
export const wu = '20011'
export const zheng = '20012'

export type Said =
  | string
  | { picture: string; size: [width: number, height: number] }
  | { voice: string; seconds: number }
  | { userCard: string }
  /** An offer, or a buy request. */
  | { post: Record<string, string | boolean> }
  /** A notice of a system account. */
  | { notice: object }
  /** An answer to the line before the last `back` lines. */
  | { quoting: number; text: string }

export type Line = [who: string, said: Said]

/** A talk: some days ago at a time of the day, or some minutes ago; its lines follow each other within a minute or so. */
export interface Talk {
  when: [daysAgo: number, time: string] | number
  lines: Line[]
}

export interface Conversation {
  /** Two people, or a group. */
  between?: [string, string]
  group?: {
    groupId: string
    groupName: string
    owner: string
    admins?: string[]
    members: string[]
    notification?: string
  }
  /** How many of the last messages somebody has not read. */
  unread?: Record<string, number>
  pinnedBy?: string[]
  mutedBy?: string[]
  talks: Talk[]
}
