/*
 * Defines the records that the social part of the sandbox keeps and builds their first state from
 * the samples. The record types extend a common post with owner, id, version and times. One
 * sampler passes through the sample builders, so all of them share a clock and an id counter, and
 * the counter's final value goes into the state.
 */
import type { ActivityFields } from '../../src/api/social/nearby.ts'
import type { JobFields } from '../../src/api/social/recruitment.ts'
import type { Attachment } from '../../src/api/social/shared.ts'
import type { TopicType } from '../../src/api/social/topic.ts'
import type { Stored } from '../records.ts'
import { sampleJobs } from './samples/jobs.ts'
import { sampleFocusGoods, sampleMarket } from './samples/market.ts'
import { sampleMoments } from './samples/moments.ts'
import { sampleActivities, samplePositions } from './samples/nearby.ts'
import { createSampler } from './samples/sampler.ts'
import { sampleFollows, sampleTopics } from './samples/topics.ts'

export interface Post extends Stored {
  userId: string
}

/**
 * Comments of both levels lie in one flat list and are told apart by stairId: without it a comment
 * is first-level, with it a reply.
 */
export interface StoredComment extends Post {
  content: string
  likes: string[]
  /**
   * A deleted comment keeps its row, so readers of the list have to look at this flag.
   */
  isDeleted: boolean
  /** Of a reply: the first-level comment that it stands under, and the writer of the reply that it answers. */
  stairId?: string
  refUserId?: string
}

export interface StoredTopic extends Post {
  title: string
  content: string
  contentPlain: string
  topicType: TopicType
  source: number
  goodsCategory: number
  attachments: Attachment[]
  likes: string[]
  collectors: string[]
  /** Both levels, the oldest first. */
  comments: StoredComment[]
}

export interface StoredMoment extends Post {
  content: string
  location: string
  attachments: Attachment[]
  likes: string[]
  /**
   * These are simpler than topic comments: one level, no version or time, and toUserId only where
   * somebody is answered.
   */
  comments: { id: string; userId: string; toUserId?: string; content: string }[]
}

export interface StoredJob extends Post, JobFields {
  groupId: string
}

export interface StoredActivity extends Post, ActivityFields {}

/** One product row of an offer or a buy request. */
export interface StoredBusiness extends Post {
  goodId: string
  goodVersion: number
  isOffer: boolean
  status: number
  goodsCategory: number
  businessCategory: number
  addressProvince: string
  /**
   * Place ids are strings because values such as 368100120014495744 are beyond the integers that a
   * number holds exactly.
   */
  addressProvinceId: string
  addressCity: string
  addressCityId: string
  memo: string
  tags: number[]
  goodsName: string
  country: number
  plantNos: string[]
  weight: number
  /**
   * Null means that no price is given, so it must not be treated as 0.
   */
  amount: number | null
  leanRatio: number | null
  firstStandard: string
  secondaryStandard: string
  attachments: Attachment[]
}

export interface StoredFocus extends Post {
  isOffer: 0 | 1
  goodsCategory: number
  goodsName: string
  businessCategory: number[]
  country: number[]
  plantNo: string[]
}

/** Posts stand the newest first. */
export function createSocial(now: () => number) {
  // The clock is read once, so all sample ages count from the same instant.
  const sampler = createSampler(now())
  // Properties are evaluated from top to bottom. That fixes which ids each builder draws, and
  // lastId has to stay below all builders that use the sampler: read earlier, it would miss ids
  // already given out.
  return {
    topics: sampleTopics(sampler),
    /** By user: whom he follows. */
    follows: sampleFollows(),
    moments: sampleMoments(sampler),
    jobs: sampleJobs(sampler),
    activities: sampleActivities(sampler),
    /** By user: where he was seen last. */
    positions: samplePositions(),
    market: sampleMarket(sampler),
    focusGoods: sampleFocusGoods(sampler),
    lastId: sampler.lastId,
  }
}

export type SocialState = ReturnType<typeof createSocial>
