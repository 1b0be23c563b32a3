/** What users keep in the intelligence service. The news and the prices themselves are read-only tables. */
import { RemindKind, type UrlKey } from '../../src/api/info/reminders.ts'
import { HOUR_MS } from '../durations.ts'
import type { Stored } from '../records.ts'
import { futuresProducts, spotProducts, type Product } from './sample/products.ts'
import { dayNumber, latestOf } from './series.ts'

/** A user has collected an item, or opened it. */
export interface Mark {
  userId: string
  nrId: number
  time: number
}

export interface Comment extends Stored {
  nrId: number
  userId: string
  content: string
  likedBy: string[]
  isDeleted?: boolean
  /** Of a reply: the top-level comment, and whom it answers. */
  reply?: { under: string; toUserId: string }
}

export interface Limit {
  value: number | null
  isActive: boolean
  /** The user has been told; he hears again only after the value has gone back. */
  isReached: boolean
}

export interface Reminder extends Stored {
  userId: string
  kind: UrlKey
  /** A product's code or a factor's id. */
  subjectId: string
  max: Limit
  min: Limit
}

/** How a user reads one factor. */
export interface Setting {
  factorId: number
  /** The value at which it says neither long nor short. */
  balance: number
  /** Its weight, 1 to 5. */
  level: number
  isReverse: boolean
}

export interface Plan extends Stored {
  userId: string
  planName: string
  settings: Setting[]
}

const [SHEN, LIN, ZHOU, MA, CHEN] = ['20001', '20002', '20003', '20005', '20007']

export function createInfo(now: () => number) {
  const startedAt = now()
  const stored = (id: number, hoursAgo: number): Stored => {
    const time = startedAt - hoursAgo * HOUR_MS
    return { id: String(id), version: 1, createdAt: time, updatedAt: time }
  }
  const marks = (...items: [nrId: number, hoursAgo: number][]) =>
    items.map(([nrId, hoursAgo]): Mark => ({ userId: SHEN, nrId, time: startedAt - hoursAgo * HOUR_MS }))

  function reminder(id: number, kind: UrlKey, { skuCode, series }: Product): Reminder {
    const { value } = latestOf(series, startedAt)
    const limit = (share: number) => ({ value: Math.round(value * share), isActive: true, isReached: false })
    return { ...stored(id, 72), userId: SHEN, kind, subjectId: skuCode, max: limit(1.05), min: limit(0.95) }
  }

  const comments: Comment[] = [
    {
      ...stored(1, 0.5),
      nrId: 7001,
      userId: MA,
      content: '天津这边也是有价无市，客户都在等。',
      likedBy: [ZHOU, CHEN],
    },
    {
      ...stored(2, 0.4),
      nrId: 7001,
      userId: ZHOU,
      content: '马总，下月船期的报价出来了吗？',
      likedBy: [],
      reply: { under: '1', toUserId: MA },
    },
    {
      ...stored(3, 0.2),
      nrId: 7001,
      userId: CHEN,
      content: '华南火锅店已经开始备货了，倒挂撑不了太久。',
      likedBy: [LIN],
    },
    { ...stored(4, 5), nrId: 7003, userId: LIN, content: '讲得清楚，转给新同事了。', likedBy: [SHEN] },
  ]

  const plans: Plan[] = [
    {
      ...stored(21, 48),
      userId: SHEN,
      planName: '巴西牛前四季度',
      settings: [
        { factorId: 3001, balance: 7.1, level: 4, isReverse: false },
        { factorId: 2001, balance: 11.5, level: 5, isReverse: false },
        { factorId: 2003, balance: 36, level: 4, isReverse: false },
        { factorId: 2004, balance: 290, level: 3, isReverse: false },
        { factorId: 1007, balance: 108, level: 2, isReverse: false },
      ],
    },
  ]

  return {
    /** The news count their age from here. */
    startedAt,
    lastId: 100,
    /** Readings since then, by item. */
    reads: {} as Record<number, number>,
    /** Both the newest first. */
    collected: marks([7004, 2], [7003, 5], [8001, 0.3], [8008, 20], [8009, 30]),
    browsed: marks([7004, 2], [7003, 5], [7010, 26], [7011, 27], [7014, 75]),
    comments,
    /** Product codes by user, the newest first. */
    watched: { [SHEN]: ['XH1001', 'XH1005', 'XH1004'] } as Record<string, string[]>,
    reminders: [
      reminder(11, RemindKind.spot, spotProducts[4]!),
      reminder(12, RemindKind.futures, futuresProducts[1]!),
    ],
    /** The one that was saved last comes first. */
    plans,
    /** The last day whose values the reminders have seen. */
    remindedDay: dayNumber(startedAt),
  }
}

export type Info = ReturnType<typeof createInfo>

export const createStored = (info: Info, now: number): Stored => ({
  id: String(++info.lastId),
  version: 1,
  createdAt: now,
  updatedAt: now,
})
