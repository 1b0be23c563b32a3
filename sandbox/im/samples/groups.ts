import { chen, gu, huang, lin, ma, shen, sun, zhao, zhou, type Conversation } from './script.ts'

export const talksOfGroups: Conversation[] = [
  {
    group: {
      groupId: '3HDXSQUNA',
      groupName: '沪东销售每日报价',
      owner: shen,
      admins: [lin],
      members: [zhou, gu],
      notification: '每天 9:30 前更新现货价，低于底价的单子先问沈总。',
    },
    unread: { [shen]: 3, [gu]: 5 },
    pinnedBy: [lin],
    talks: [
      {
        when: [9, '09:22'],
        lines: [
          [lin, '今日现货：牛腱 SIF 337 51.5；前八块 SIF 2015 44.2；肥牛 EST 12 47.6；牛肋条 SIF 385 66.5'],
          [zhou, '前八块可以再坚持两天，下批成本 44 以上'],
          [shen, '同意，前八块不让价'],
        ],
      },
      {
        when: [3, '09:25'],
        lines: [
          [lin, '今日现货：牛腱 51.5；前八块 44.5；肥牛 47.4；牛肋条 66.5'],
          [gu, '提醒一下，青禾预制菜的账期到 28 号，新单先收款'],
          [lin, '收到'],
        ],
      },
      {
        when: 210,
        lines: [
          [lin, '今日现货：牛腱 51.8；前八块 44.6；肥牛 47.4；牛肋条 66.8'],
          [shen, '牛腱涨得有点快，老客户按昨天的价'],
          [lin, '好的，罗老板和陈记按 51.5'],
          [zhou, '工厂那边报价又抬了 80 美金，短期下不来'],
          [zhou, '建议库存留三成，月底再放'],
        ],
      },
    ],
  },
  {
    group: { groupId: '5YSTHXTAB', groupName: '洋山提货协调', owner: lin, members: [shen, zhou, sun] },
    mutedBy: [shen],
    unread: { [shen]: 4, [sun]: 1 },
    talks: [
      {
        when: [5, '08:10'],
        lines: [
          [lin, '今天三台车：9:00 杭州 10 吨，11:00 苏州 6 吨，14:00 自提 5 吨'],
          [sun, '杭州的车七点半就在门口排着了'],
          [lin, '库里今天两个月台检修，大家错开点'],
          [zhou, '苏州那台改到 13:00，客户临时有事'],
        ],
      },
      {
        when: 70,
        lines: [
          [sun, { picture: 'cold.jpg', size: [1080, 810] }],
          [sun, '装车温度拍了，-19.4'],
          [lin, '收到，回单记得带回来'],
          [sun, '放心'],
        ],
      },
    ],
  },
  {
    group: {
      groupId: '7AGTPGRPQ',
      groupName: '阿根廷牛霖拼柜',
      owner: zhao,
      admins: [ma],
      members: [shen, chen, huang, zhou],
    },
    unread: { [chen]: 2, [huang]: 2 },
    talks: [
      {
        when: [8, '20:02'],
        lines: [
          [zhao, 'EST 2067 牛霖，一柜 27 吨，6,150 美金 CFR，想拼的接龙报数量'],
          [shen, '沪东 10 吨'],
          [chen, '粤鲜源 8 吨'],
          [ma, '津港兜底，剩下的我们要'],
          [zhao, '齐了，明天跟工厂下单'],
        ],
      },
      {
        when: [1, '18:36'],
        lines: [
          [zhao, '船期定了，预计下月 12 号到上海，到港后按份额出库'],
          [zhao, '定金请大家周五前打到津港账户'],
        ],
      },
    ],
  },
]
