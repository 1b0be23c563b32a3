/** What all posts have in common: a poster, files, and lists of who liked them. */
import type { Attachment, SocialUser } from '../../src/api/social/shared.ts'
import { storedPath } from '../files/state.ts'
import { pick } from '../records.ts'
import { Refusal, type UserContext } from '../router.ts'
import { profileOf } from '../uac/profiles.ts'
import type { SocialState } from './state.ts'

/** `baseSocialUserVO`; `undefined` for somebody whose account is closed. */
export function posterOf({ state, userId: viewer }: UserContext, userId: string): SocialUser | undefined {
  const profile = profileOf(state, userId, viewer)
  return (
    profile &&
    pick(profile, [
      'userId',
      'nickName',
      'faceUrl',
      'isIdentification',
      'isSpecialGuest',
      'groupName',
      'groupPosition',
      'groupGrade',
      'groupGradeDesc',
      'isOverThreeDay',
    ])
  )
}

export const postersOf = (context: UserContext, userIds: string[]) =>
  userIds.flatMap(userId => posterOf(context, userId) ?? [])

export const nameOfUser = (context: UserContext, userId: string) =>
  posterOf(context, userId)?.nickName ?? '已注销用户'

export const takeId = (social: Pick<SocialState, 'lastId'>) => String(++social.lastId)

/** The fields of a record that the user makes now. */
export const newPost = ({ state, now, userId }: UserContext) => ({
  id: takeId(state.social),
  version: 0,
  createdAt: now,
  updatedAt: now,
  userId,
})

export function demandOwn({ userId }: UserContext, post: { userId: string }) {
  if (post.userId !== userId) throw new Refusal('只能操作自己发布的内容')
}

export const keepAttachments = ({ state }: UserContext, files: Attachment[] | null = []): Attachment[] =>
  (files ?? []).map(file => ({
    ...pick(file, ['fileType', 'name', 'fileSize']),
    id: file.id ?? takeId(state.social),
    url: storedPath(file.url),
  }))

export const videoFlag = ([first]: Attachment[]) => (first ? Number(first.fileType === 3) : null)

/** Puts somebody on a list of likes or followers, or takes him off. Twice is the same as once. */
export function setListed(userIds: string[], userId: string, isListed: boolean) {
  const place = userIds.indexOf(userId)
  if (isListed && place < 0) userIds.push(userId)
  if (!isListed && place >= 0) userIds.splice(place, 1)
}
