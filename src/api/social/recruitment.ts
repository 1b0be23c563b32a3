/** The jobs that organisations offer. */
import { post, postRead, type Translation } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'
import type { SocialUser } from './shared'

export const JobStatus = { open: 1, closed: 2 } as const

export interface JobFields {
  positionName: string
  education: string
  companySize: string
  workingYears: string
  /** In thousands. */
  salaryMin: number | string
  salaryMax: number | string
  addressProvince: string
  addressProvince_id: string
  addressCity: string
  addressCityId: string
  positionRequirements: string
  companyInfo: string
  status: number
}

export interface Recruitment extends JobFields {
  id: Id
  version: number | null
  userId: string
  isSelf: boolean
  /** In lists. */
  baseSocialUserVO?: SocialUser | null
}

interface Jobs extends PageResult<Recruitment> {
  /** The gateway sends a bare list in place of a page. */
  isWhole?: boolean
}

const bareListAsPage: Translation = {
  fromGateway: sent => (Array.isArray(sent) ? { list: sent, hasNextPage: false, isWhole: true } : sent),
  toGateway: record => ((record as Jobs | undefined)?.isWhole ? (record as Jobs).list : record),
}

/** A page of jobs; for a `groupId` all jobs of the organisation. */
export const query = postRead<[PageRequest & { keyword?: string; myPost?: 0 | 1; groupId?: Id }], Jobs>(
  '/social/Resources/queryRecruitment',
  { translation: bareListAsPage },
)
export const load = postRead<[id: Id], Recruitment>('/social/Resources/queryRecruitment/:id')
export const save = post<
  [JobFields & { id?: Id; version: number | null; salary: (number | string)[] }],
  null
>('/social/Resources/saveRecruitment')
export const setStatus = post<[{ id: Id; status: number; version: number | null }], null>(
  '/social/Resources/closeRecruitment',
)
