/** The people who live in the sandbox: traders, their companies, and the accounts of the system. */
import { timeOf } from './lists.ts'

export interface Company {
  groupId: string
  groupName: string
  /** 10 to 60, the certification grade; 0 is not certified. */
  groupGrade: number
  groupGradeDesc: string
}

export interface Person {
  userId: string
  mobileNo: string
  nickName: string
  groupId: string
  groupPosition: string
  /** Keys of the dictionaries `user_tag` and `focus_goods_category`. */
  tags: number[]
  goodsCategory: number[]
  addressProvince: string
  addressCity: string
  selfSignature: string
  isIdentification: boolean
  isFinishBootstrap: boolean
  addressProvinceId: string | number
  addressCityId: string | number
  isShowMobile: boolean
  /** 0: anybody may add the person as a friend; 1: the person decides. */
  allowType: number
  /** Of those who are new here. */
  createdTime?: string
}

/** Somebody who has just registered. */
export const emptyPerson = (userId: string, mobileNo: string): Person => ({
  userId,
  mobileNo,
  nickName: '',
  groupId: '',
  groupPosition: '',
  tags: [],
  goodsCategory: [],
  addressProvince: '',
  addressProvinceId: '',
  addressCity: '',
  addressCityId: '',
  selfSignature: '',
  isIdentification: false,
  isFinishBootstrap: false,
  isShowMobile: true,
  allowType: 1,
})

/** Every sample account signs in with this code. */
export const SMS_CODE = '246810'
export const SERVICE_USER_ID = '10001'
export const SYSTEM_ACCOUNTS: Record<string, string> = {
  [SERVICE_USER_ID]: '柯素客服',
  10002: '话题回复',
  10003: '提报审批',
  10004: '价格提醒',
}

/** Nobody else bears the name of a system account, whatever stands around or between its signs. */
export const isOfficialName = (name: string) => {
  const signs = name.normalize('NFKC').replace(/[^\p{L}\p{N}]/gu, '')
  return Object.values(SYSTEM_ACCOUNTS).some(official => signs.includes(official))
}

export const companies: Company[] = [
  { groupId: '601', groupName: '沪东冻品贸易有限公司', groupGrade: 50, groupGradeDesc: 'AA' },
  { groupId: '602', groupName: '津港牛羊肉进出口有限公司', groupGrade: 60, groupGradeDesc: 'AAA' },
  { groupId: '603', groupName: '粤鲜源食品供应链有限公司', groupGrade: 40, groupGradeDesc: 'A' },
  { groupId: '604', groupName: '草原红清真肉业有限公司', groupGrade: 30, groupGradeDesc: 'BBB' },
  { groupId: '605', groupName: '鲁中冷链物流有限公司', groupGrade: 0, groupGradeDesc: '' },
  // Its certification is under review.
  { groupId: '606', groupName: '蜀味坊火锅食材有限公司', groupGrade: 0, groupGradeDesc: '' },
]

const person = (
  userId: string,
  mobileNo: string,
  nickName: string,
  groupId: string,
  groupPosition: string,
  [addressProvince, addressCity]: [string, string],
  selfSignature: string,
  rest: Partial<Person> = {},
): Person => ({
  ...emptyPerson(userId, mobileNo),
  nickName,
  groupId,
  groupPosition,
  addressProvince,
  addressCity,
  selfSignature,
  tags: [1],
  goodsCategory: [1],
  isIdentification: true,
  isFinishBootstrap: true,
  ...rest,
})

export const people: Person[] = [
  person(
    '20001',
    '13800000001',
    '沈国梁',
    '601',
    '总经理',
    ['上海市', '浦东新区'],
    '专做南美牛肉，现货期货都有',
    { tags: [1, 5] },
  ),
  person('20002', '13800000002', '林晓燕', '601', '销售专员', ['上海市', '浦东新区'], '洋山港现货，随时提货'),
  person(
    '20003',
    '13800000003',
    '周文博',
    '601',
    '采购经理',
    ['上海市', '宝山区'],
    '巴西、乌拉圭厂号长期采购',
    {
      tags: [2],
    },
  ),
  person('20004', '13800000004', '顾雅琴', '601', '财务主管', ['上海市', '浦东新区'], '对账请找我'),
  person('20005', '13800000005', '马建军', '602', '总经理', ['天津市', '滨海新区'], '天津港清关二十年', {
    tags: [1, 5],
    goodsCategory: [1, 2],
  }),
  person('20006', '13800000006', '赵敏', '602', '期货销售', ['天津市', '滨海新区'], '阿根廷工厂直供期货', {
    tags: [5],
    goodsCategory: [1, 2],
  }),
  person(
    '20007',
    '13800000007',
    '陈嘉豪',
    '603',
    '采购总监',
    ['广东省', '广州市'],
    '火锅、烤肉食材一站式采购',
    {
      tags: [2],
      goodsCategory: [1, 3],
    },
  ),
  person('20008', '13800000008', '黄丽珍', '603', '业务员', ['广东省', '深圳市'], '盐田港现货，量大从优'),
  person(
    '20009',
    '13800000009',
    '哈斯巴根',
    '604',
    '厂长',
    ['内蒙古自治区', '呼和浩特市'],
    '清真分割，自有冷库',
    {
      tags: [1, 3],
      goodsCategory: [1, 2],
    },
  ),
  person('20010', '13800000010', '孙立强', '605', '调度主管', ['山东省', '青岛市'], '青岛、烟台冷链车队', {
    tags: [4],
  }),
  person('20011', '13800000011', '吴倩', '', '', ['浙江省', '杭州市'], '自由经纪，撮合冻品现货', {
    isIdentification: false,
    tags: [4],
  }),
  person('20012', '13800000012', '郑海涛', '', '', ['福建省', '厦门市'], '', { isIdentification: false }),
  // Has an account, and has not filled in the first profile yet.
  { ...emptyPerson('20013', '13800000013'), createdTime: timeOf(Date.now()) },
  // Has asked to join 601.
  person(
    '20014',
    '13800000014',
    '许志远',
    '',
    '',
    ['江苏省', '苏州市'],
    '做过三年冻品销售，熟悉苏南餐饮渠道',
  ),
  // Has asked to quit.
  person('20015', '13800000015', '韩雪', '602', '单证员', ['天津市', '滨海新区'], '报关、报检单证'),
  person('20016', '13800000016', '唐明辉', '606', '总经理', ['四川省', '成都市'], '火锅食材，川渝当日达', {
    tags: [2, 7],
  }),
]
