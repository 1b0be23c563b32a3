import * as api from '../../src/api/social/recruitment.ts'
import { JobStatus, type JobFields } from '../../src/api/social/recruitment.ts'
import { matches } from '../lists.ts'
import { pageOf } from '../http.ts'
import { claimEntry, demandText, findEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import { demandOwn, newPost, posterOf } from './posts.ts'
import type { StoredJob } from './state.ts'

const describe = (context: UserContext, job: StoredJob): api.Recruitment => ({
  ...job,
  isSelf: job.userId === context.userId,
  baseSocialUserVO: posterOf(context, job.userId),
})

const readStatus = (status: unknown) => (status === JobStatus.closed ? JobStatus.closed : JobStatus.open)

/** Salaries come as typed, and go out as numbers. */
function readFields(job: Partial<JobFields>): JobFields {
  const [salaryMin, salaryMax] = [Number(job.salaryMin), Number(job.salaryMax)]
  if (!(salaryMin > 0 && salaryMin <= salaryMax && salaryMax < 100)) throw new Refusal('薪资范围不正确')
  return {
    positionName: demandText(job.positionName, '请输入职位名称'),
    education: demandText(job.education, '请选择学历要求'),
    companySize: demandText(job.companySize, '请选择公司规模'),
    workingYears: demandText(job.workingYears, '请选择工作经验'),
    addressProvince: demandText(job.addressProvince, '请选择工作地点'),
    addressCity: demandText(job.addressCity, '请选择工作地点'),
    addressProvince_id: job.addressProvince_id ?? '',
    addressCityId: job.addressCityId ?? '',
    positionRequirements: demandText(job.positionRequirements, '请输入职位要求'),
    companyInfo: demandText(job.companyInfo, '请输入公司介绍'),
    salaryMin,
    salaryMax,
    status: readStatus(job.status),
  }
}

export function serveJobs({ serve }: Router<UserContext>) {
  serve(api.query, (context, { groupId, myPost, keyword, ...page }) => {
    const { jobs } = context.state.social
    if (groupId) {
      const own = jobs.filter(job => job.groupId === String(groupId))
      return { list: own.map(job => describe(context, job)), isWhole: true }
    }
    const found = jobs
      .map(job => describe(context, job))
      .filter(({ isSelf, positionName, baseSocialUserVO: poster }) =>
        myPost
          ? isSelf && matches(keyword, positionName)
          : matches(keyword, positionName, poster?.nickName, poster?.groupName),
      )
    return pageOf(found, page)
  })

  serve(api.load, (context, id) => describe(context, findEntry(context.state.social.jobs, id)))

  serve(api.save, (context, draft) => {
    const { state, person, now } = context
    if (!person.groupId) throw new Refusal('加入企业或组织才能发布职位')
    const fields = readFields(draft)
    if (draft.id) {
      const job = claimEntry(state.social.jobs, draft)
      demandOwn(context, job)
      touch(Object.assign(job, fields), now)
    } else state.social.jobs.unshift({ ...newPost(context), ...fields, groupId: person.groupId })
    return null
  })

  serve(api.setStatus, (context, { status, ...key }) => {
    const job = claimEntry(context.state.social.jobs, key)
    demandOwn(context, job)
    job.status = readStatus(status)
    touch(job, context.now)
    return null
  })
}
