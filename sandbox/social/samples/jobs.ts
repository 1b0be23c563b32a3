import { JobStatus } from '../../../src/api/social/recruitment.ts'
import type { StoredJob } from '../state.ts'
import { chen, hasi, ma, shen, sun, type Sampler } from './sampler.ts'

type Employer = [groupId: string, province: string, city: string, size: string, about: string]

const employers: Record<string, Employer> = {
  [shen]: [
    '601',
    '上海市',
    '浦东新区',
    '50人以内',
    '沪东冻品专做南美牛肉进口，年进口六百余柜，客户遍及华东的加工厂和批发市场。',
  ],
  [ma]: ['602', '天津市', '滨海新区', '50-99人', '津港牛羊肉扎根天津港二十年，自有报关团队和两万吨冷库。'],
  [chen]: ['603', '广东省', '广州市', '100-499人', '粤鲜源为华南两百多家火锅、烤肉门店提供食材和冷链配送。'],
  [hasi]: [
    '604',
    '内蒙古自治区',
    '呼和浩特市',
    '100-499人',
    '草原红是集屠宰、分割、冷藏于一体的清真肉业工厂，包吃住。',
  ],
  [sun]: ['605', '山东省', '青岛市', '50-99人', '鲁中冷链有冷藏车八十台，专跑青岛港到华东、华中的干线。'],
}

type Opening = [
  by: string,
  name: string,
  salary: [number, number],
  years: string,
  education: string,
  needs: string,
]

const openings: Opening[] = [
  [
    ma,
    '进口报关专员',
    [8, 12],
    '3-5年',
    '大专',
    '1. 独立完成肉类报关、报检和查验跟进。\n2. 能看懂英文卫生证和提单。\n3. 有天津港经验者优先。',
  ],
  [
    shen,
    '冻品销售经理',
    [10, 20.5],
    '3-5年',
    '大专',
    '1. 开发并维护华东的加工厂和批发商。\n2. 熟悉牛肉部位和主流厂号。\n3. 能适应短途出差，底薪加提成。',
  ],
  [
    chen,
    '牛肉采购主管',
    [12, 18],
    '5-10年',
    '本科',
    '1. 制定月度采购计划，跟踪现货和期货行情。\n2. 负责供应商评审和到货验收。',
  ],
  [sun, '冷藏车司机', [9, 13], '1-3年', '不限制', '持 A2 驾照和从业资格证，会操作冷机，无重大事故记录。'],
  [hasi, '分割车间班长', [7, 9], '3-5年', '高中', '熟悉牛羊分割标准，带过二十人以上的班组，持健康证。'],
  [shen, '单证员', [6, 8], '无经验', '本科', '核对合同、发票和装箱单，跟进船期。英语四级，做事细心。'],
]

export const sampleJobs = (sampler: Sampler) =>
  openings.map(
    ([by, positionName, [salaryMin, salaryMax], workingYears, education, needs], index): StoredJob => {
      const [groupId, addressProvince, addressCity, companySize, companyInfo] = employers[by]!
      return {
        ...sampler.post(by, 6 + index * 40),
        groupId,
        positionName,
        salaryMin,
        salaryMax,
        workingYears,
        education,
        companySize,
        addressProvince,
        addressProvince_id: '',
        addressCity,
        addressCityId: '',
        positionRequirements: needs,
        companyInfo,
        status: index === openings.length - 1 ? JobStatus.closed : JobStatus.open,
      }
    },
  )
