import { JobStatus, type JobFields } from '@/api/social/recruitment'
import type { Id } from '@/api/envelope'
import { demand, isBlank, type Check } from '@/utils/checks'

export const educationArr = ['不限制', '高中', '大专', '本科', '硕士', '博士']
export const companySizeArr = ['50人以内', '50-99人', '100-499人', '500-1000人', '1000人以上']
export const workingYearsArr = ['无经验', '1-3年', '3-5年', '5-10年', '10年及以上']

/** Typed, it is a text; loaded, a number. */
type Salary = string | number

interface JobForm extends JobFields {
  id?: Id
  version: number | null
}

export const emptyJob = (): JobForm => ({
  positionName: '',
  education: '',
  companySize: '',
  workingYears: '',
  salaryMin: '',
  salaryMax: '',
  addressProvince: '',
  addressProvince_id: '',
  addressCity: '',
  addressCityId: '',
  positionRequirements: '',
  companyInfo: '',
  status: JobStatus.open,
  version: null,
})

const hasTwoDigits = (salary: Salary) => /^\d{1,2}(\.\d{1,2})?$/.test(String(salary))

export function checkSalary(least: Salary, most: Salary) {
  if (isBlank(least) && isBlank(most)) return '请输入薪资范围'
  if (isBlank(least) || isBlank(most) || Number(most) < Number(least)) return '请输入正确的薪资范围'
  if ([least, most].map(Number).some(salary => salary <= 0 || salary >= 100)) return '薪资范围应在0-100之间'
  if (!hasTwoDigits(least)) return '最低薪资整数位或小数位应为2位'
  if (!hasTwoDigits(most)) return '最高薪资整数位或小数位应为2位'
}

export const formRule: Check<JobForm>[] = [
  demand('positionName', '请输入职位名称'),
  demand('education', '请选择学历要求'),
  demand('companySize', '请选择公司规模'),
  demand('workingYears', '请选择工作经验'),
  demand('addressCity', '请选择工作地点'),
  job => checkSalary(job.salaryMin, job.salaryMax),
  demand('positionRequirements', '请输入职位要求'),
  demand('companyInfo', '请输入公司介绍'),
]
