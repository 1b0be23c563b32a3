/** The jobs that organisations offer. */
import { post } from '../endpoint'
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
  version: number
  userId: string
  isSelf: boolean
  /** In lists. */
  baseSocialUserVO?: SocialUser | null
}

type Jobs = PageResult<Recruitment> | Recruitment[] | null

/** A page of jobs; for a `groupId` the organisation's whole list instead. `jobsOf` reads both. */
export const query = post<[PageRequest & { keyword?: string; myPost?: 0 | 1; groupId?: Id }], Jobs>(
  '/social/Resources/queryRecruitment',
)
export const jobsOf = (result: Jobs) => (Array.isArray(result) ? result : (result?.list ?? []))

export const load = post<[id: Id], Recruitment | null>('/social/Resources/queryRecruitment/:id')
export const save = post<
  [JobFields & { id?: Id; version: number | null; salary: (number | string)[] }],
  null
>('/social/Resources/saveRecruitment')
export const setStatus = post<[{ id: Id; status: number; version: number }], null>(
  '/social/Resources/closeRecruitment',
)
