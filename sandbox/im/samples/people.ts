import {
  chen,
  gu,
  hasi,
  huang,
  lin,
  ma,
  shen,
  sun,
  wu,
  zhao,
  zheng,
  zhou,
  type Conversation,
} from './script.ts'

/** One-to-one conversations. */
export const talksOfTwo: Conversation[] = [
  {
    between: [shen, lin],
    unread: { [shen]: 2 },
    pinnedBy: [shen],
    talks: [
      {
        when: [16, '08:52'],
        lines: [
          [lin, '沈总早，SIF 337 牛腱昨天到洋山两柜，报关资料已经交了'],
          [shen, '单证齐不齐？上次卫生证日期写错耽误了三天'],
          [lin, '这次核过了，箱单、卫生证、产地证都对得上'],
          [shen, '好，放行了第一时间跟我说'],
        ],
      },
      {
        when: [14, '16:20'],
        lines: [
          [lin, { voice: 'voice-customs.mp3', seconds: 6 }],
          [shen, '辛苦了。陈记那边先给他留半柜'],
          [lin, '他要 12 吨，问 51.5 能不能再让两毛'],
          [shen, '现款 51.3，账期不让'],
        ],
      },
      {
        when: [6, '10:05'],
        lines: [
          [lin, { picture: 'label.jpg', size: [810, 1080] }],
          [lin, '客户要看外箱标签，8 月 14 号生产的'],
          [shen, '日期挺新，可以给他看'],
        ],
      },
      {
        when: 42,
        lines: [
          [lin, '罗老板那 5 吨牛腱今天下午来提'],
          [shen, '款到了吗？'],
          [lin, '到了，顾姐刚确认的，256,500'],
          [lin, { picture: 'delivery.jpg', size: [810, 1080] }],
          [lin, '提货单开好了，您看下没问题我就发给司机'],
        ],
      },
    ],
  },
  {
    between: [shen, ma],
    unread: { [shen]: 1 },
    talks: [
      {
        when: [19, '14:31'],
        lines: [
          [ma, '老沈，天津这边乌拉圭肥牛还有一柜，EST 12 的'],
          [shen, '什么价'],
          [ma, '47.2 自提，你要整柜 46.9'],
          [shen, '上海这边才卖 47.6，拉过来运费都不够'],
          [ma, '那你帮我问问山东有没有人要'],
        ],
      },
      {
        when: [8, '09:40'],
        lines: [
          [shen, '听说东疆查验率上来了？'],
          [ma, '对，这周十柜查三柜，开箱取样，平均多压四天'],
          [ma, '你有货走天津的话，滞箱费提前跟船公司谈好'],
          [shen, '明白，多谢提醒'],
        ],
      },
      {
        when: 95,
        lines: [
          [
            ma,
            {
              post: {
                isOffer: true,
                goodsName: '肥牛',
                countryDesc: '乌拉圭',
                plantNosDesc: 'EST 12',
                weightDesc: '26.8吨',
                amountDesc: '¥46.80/kg',
                briefIntroduction: '谷饲去骨，天津港东疆冷库现货',
                memo: '整柜优先，可看货',
              },
            },
          ],
          [ma, '最后一柜，给你留到今天下班'],
        ],
      },
    ],
  },
  {
    between: [shen, zhao],
    talks: [
      {
        when: [11, '20:15'],
        lines: [
          [zhao, '沈总，阿根廷 EST 2067 牛霖 11 月船期，工厂报 6,150 美金 CFR 上海'],
          [shen, '比上个月涨了 200？'],
          [zhao, '牛源紧，当地活牛价一直在涨。工厂说月底前定还能保这个价'],
          [shen, '我算一下到岸成本'],
        ],
      },
      {
        when: [10, '09:03'],
        lines: [
          [shen, '按 7.2 的汇率，加 12% 关税、9% 增值税，到库 54 出头，现货才 48.3'],
          [zhao, '是倒挂，不过年前这批到港正好赶上备货'],
          [shen, '先定一柜，合同发我'],
          [zhao, '好的，定金 30%，余款见提单'],
        ],
      },
      {
        when: [2, '11:26'],
        lines: [
          [zhao, '提单草稿出来了，收货人抬头您核对一下'],
          [shen, '没问题，可以出正本'],
        ],
      },
    ],
  },
  {
    between: [shen, chen],
    talks: [
      {
        when: [13, '15:10'],
        lines: [
          [chen, '沈总，我们火锅线下个月要 20 吨牛肋条，您手上有吗'],
          [shen, 'SIF 385 的有 8 吨现货，剩下 12 吨在路上，25 号左右到'],
          [chen, '规格呢？要去骨修清的'],
          [shen, '去骨草饲，修得干净，我让晓燕给你寄样'],
          [shen, { userCard: lin }],
          [chen, '好，我加她'],
        ],
      },
      {
        when: [4, '17:48'],
        lines: [
          [chen, '样品收到了，解冻出水 3.2%，厨房说可以'],
          [shen, '那按 66.5 走？'],
          [chen, { quoting: 1, text: '20 吨一起签的话 65.8，分两次提' }],
          [shen, '行，明天让财务出合同'],
        ],
      },
    ],
  },
  {
    between: [shen, gu],
    talks: [
      {
        when: [7, '16:55'],
        lines: [
          [gu, '沈总，上月应收还有三家没回：城南批发部 18.6 万、望潮酒店 4.2 万、三江口 9.9 万'],
          [shen, '城南我去催，另外两家让晓燕跟'],
          [gu, '好的，对账单我今天发出去'],
        ],
      },
      {
        when: [1, '10:12'],
        lines: [
          [gu, '城南的款到了'],
          [shen, '👍'],
        ],
      },
    ],
  },
  {
    between: [shen, sun],
    talks: [
      {
        when: [5, '07:35'],
        lines: [
          [shen, '孙师傅，明天洋山到杭州 10 吨，冷藏车有吗'],
          [sun, '有，9 米 6 的，全程 -18 度，2,600 含高速'],
          [shen, '可以，上午九点到库'],
          [sun, { voice: 'voice-truck.mp3', seconds: 7 }],
          [shen, '没事，慢慢来，到了拍个温度'],
          [sun, { picture: 'cold.jpg', size: [1080, 810] }],
        ],
      },
    ],
  },
  {
    between: [shen, hasi],
    talks: [
      {
        when: [21, '13:20'],
        lines: [
          [hasi, '沈总，咱们厂新上了一条分割线，进口前八块可以代加工'],
          [shen, '加工费怎么算'],
          [hasi, '分割加真空包装 1.8 一公斤，出成率 96 以上'],
          [shen, '下批货到了先试 5 吨'],
        ],
      },
    ],
  },
  {
    between: [lin, zhou],
    unread: { [lin]: 1 },
    talks: [
      {
        when: [3, '11:02'],
        lines: [
          [zhou, '晓燕，SIF 2015 前八块还剩多少'],
          [lin, '账上 6.4 吨，今天走了 2 吨'],
          [zhou, '那我再补一柜，工厂这周报 44 块左右到库'],
        ],
      },
      { when: 130, lines: [[zhou, '补的那柜订好舱了，下月 8 号到洋山']] },
    ],
  },
  {
    between: [lin, chen],
    unread: { [chen]: 1 },
    talks: [
      {
        when: [12, '09:18'],
        lines: [
          [chen, '林经理您好，沈总推荐我找您，想要牛肋条的样品'],
          [lin, '陈总您好！今天就寄，冷链快递明天到广州'],
          [chen, '地址发您了，谢谢'],
        ],
      },
      { when: 200, lines: [[lin, '陈总，第一批 8 吨随时可以提，司机信息发我就行']] },
    ],
  },
  {
    between: [ma, zhao],
    talks: [
      {
        when: [1, '15:44'],
        lines: [
          [ma, '小赵，EST 2067 那柜的正本提单到了吗'],
          [zhao, '今天上午到的，已经交给报关行'],
          [ma, '让他们盯紧点，这两天查验多'],
        ],
      },
    ],
  },
  {
    between: [chen, huang],
    unread: { [huang]: 2 },
    talks: [
      {
        when: [2, '14:07'],
        lines: [
          [huang, '陈总，盐田这边澳洲板腱 EST 235 到了 3 吨，73 块'],
          [chen, '先别放，烤肉店那边要'],
        ],
      },
      {
        when: 25,
        lines: [
          [chen, '烤肉店定了 1.5 吨'],
          [chen, '剩下的可以挂出去卖了'],
        ],
      },
    ],
  },
  {
    between: [wu, ma],
    talks: [
      {
        when: [9, '19:30'],
        lines: [
          [wu, '马总，杭州有个客户找新西兰羊腩，两吨，您那有吗'],
          [ma, 'ME 23 的，44 块，佣金按老规矩'],
          [wu, '好嘞，我去谈'],
        ],
      },
    ],
  },
  {
    between: [zheng, chen],
    talks: [
      {
        when: [15, '10:40'],
        lines: [
          [zheng, '陈总，厦门这边想做火锅食材，有空请教'],
          [chen, '好说，有货可以一起拼'],
        ],
      },
    ],
  },
]

/** What the system's accounts say to everybody. */
export const greeting =
  '您好，我是柯素客服。账号认证、发布报盘或开通组织遇到问题，都可以在这里留言，我们会在工作时间回复您。'

export const notices: Conversation[] = [
  {
    between: [shen, '10002'],
    talks: [
      {
        when: [1, '16:40'],
        lines: [
          ['10002', { notice: { topicId: '7001', topicTile: '巴西牛腱到港成本又涨了，大家还接期货吗？' } }],
        ],
      },
    ],
  },
  {
    between: [shen, '10004'],
    unread: { [shen]: 1 },
    talks: [
      {
        when: [3, '09:30'],
        lines: [
          [
            '10004',
            {
              notice: {
                ndsInfo: '您关注的 牛腱子 巴西 SIF 337 最新报价 ¥51.50/kg，已涨至您设置的 ¥51.00/kg。',
              },
            },
          ],
        ],
      },
      {
        when: 180,
        lines: [
          [
            '10004',
            {
              notice: {
                ndsInfo: '您关注的 牛霖 阿根廷 EST 2067 最新报价 ¥48.30/kg，已跌至您设置的 ¥48.50/kg。',
              },
            },
          ],
        ],
      },
    ],
  },
]

/** Friends beyond the people who talk to each other above. */
export const friendships: [string, string][] = [
  [lin, gu],
  [lin, sun],
  [zhou, gu],
  [zhou, shen],
  [zhou, zhao],
  [zhou, ma],
  [huang, shen],
  [huang, lin],
  [hasi, ma],
  [sun, ma],
  [sun, chen],
]
