import type { Id } from '../envelope'
import type { UserProfile } from '../uac/user'

/** Who posted, as the user card draws him: `baseSocialUserVO`. */
export type SocialUser = Pick<
  UserProfile,
  | 'userId'
  | 'nickName'
  | 'faceUrl'
  | 'isIdentification'
  | 'isSpecialGuest'
  | 'groupName'
  | 'groupPosition'
  | 'groupGrade'
  | 'groupGradeDesc'
  | 'isOverThreeDay'
>

/** A picture or the video of a post. It has an `id` once it is stored. */
export interface Attachment {
  id?: Id
  /** 1 picture, 3 video. */
  fileType: number
  url: string
  name?: string
  fileSize?: number
}

export const DO = 1
export const UNDO = 2
export type OperateType = typeof DO | typeof UNDO

/** What a tap on a like, a collect or a follow asks for. */
export const toggleFrom = (isSet: boolean | undefined): OperateType => (isSet ? UNDO : DO)
