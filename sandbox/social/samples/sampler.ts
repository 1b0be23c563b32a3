/*
 * Hands out the user ids of the sample people and builds the sampler that the other sample modules
 * share. One counter serves posts, attachments and comments, so their ids never clash within one
 * state.
 */
import type { Attachment } from '../../../src/api/social/shared.ts'
import { HOUR_MS } from '../../durations.ts'
import type { Post } from '../state.ts'
import { sampleAddress, type SampleFile } from './media.ts'

export const [shen, lin, zhou, gu, ma, zhao, chen, huang, hasi, sun, wu, zheng] = [
  '20001',
  '20002',
  '20003',
  '20004',
  '20005',
  '20006',
  '20007',
  '20008',
  '20009',
  '20010',
  '20011',
  '20012',
] as const

/** Gives the sample posts their ids and their times. */
export function createSampler(now: number) {
  // The methods refer to this constant and not to "this", so they also work when passed on alone.
  const sampler = {
    now,
    lastId: 8000,
    // Counts up before it reads, so the first id is 8001.
    takeId: (): string => String(++sampler.lastId),
    post(userId: string, hoursAgo: number): Post {
      // Fractions of an hour may give broken milliseconds, hence the rounding.
      const time = Math.round(now - hoursAgo * HOUR_MS)
      return { id: sampler.takeId(), version: 0, createdAt: time, updatedAt: time, userId }
    },
    attach: (files: SampleFile[] = []): Attachment[] =>
      files.map(file => ({
        id: sampler.takeId(),
        fileType: file.endsWith('.mp4') ? 3 : 1,
        url: sampleAddress(file),
      })),
  }
  return sampler
}

export type Sampler = ReturnType<typeof createSampler>
