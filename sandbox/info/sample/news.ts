/** The editors' desk. Every event, figure and source in it is made up. */
import { NewsKind } from '../../../src/api/info/news.ts'
import type { Scene } from './covers.ts'

/** The lists that an item stands in. */
export type Shelf = 'selected' | 'important' | 'top' | 'analysis' | 'library'

/**
 * An item as it is served from, built by publish() out of a Written one. It holds no date, only an
 * age measured from the sandbox's first day, so the texts do not grow old with the calendar.
 */
export interface NewsItem {
  /**
   * News count up from 7001 and reports from 8001, so the news must stay at 1000 items or fewer to
   * keep ids unique. drawReport() also chooses the products it charts by this number.
   */
  id: number
  nrType: number
  title: string
  nrSource: string
  tag: string[]
  /**
   * The same codes as a product's category. For a report there has to be at least one spot product
   * of that category, since drawReport() takes its charts and quotes from those.
   */
  category: string
  /** How long before the sandbox's first day it came out. */
  hoursAgo: number
  /**
   * Worked out from the id, so it is the same at each start. It lies between 180 and 3279.
   */
  reads: number
  /**
   * An item can stand on several shelves at once; it is still one item with one id.
   */
  shelves: Shelf[]
  /**
   * Left out where an item has no picture, as with the news on customs checks and the reports that
   * are not on the analysis shelf.
   */
  scene?: Scene
  /**
   * For a report the order has a meaning: drawReport() prints the first as the finding and the
   * second as the advice, and ignores further ones.
   */
  paragraphs: string[]
}

/**
 * What is written by hand. Kind and category may be left out, as publish() has defaults for them;
 * id, age and reads cannot be given here, because they follow from the place in the list.
 */
type Written = Pick<NewsItem, 'title' | 'nrSource' | 'tag' | 'shelves' | 'scene' | 'paragraphs'> &
  Partial<Pick<NewsItem, 'nrType' | 'category'>>

/**
 * Articles are not named here, since publish() takes that kind when an item gives none.
 */
const { video, report } = NewsKind

/**
 * The order counts: the first item is the newest, and the gaps widen down the list. The second is
 * about 4 hours old, the twentieth about 199. An item put in at the top shifts the id, age and
 * reads of those below it.
 */
const news: Written[] = [
  {
    title: '巴西牛前报价连涨三周，港口现货跟涨乏力',
    nrSource: '柯素资讯',
    tag: ['巴西', '行情'],
    shelves: ['selected', 'important', 'top'],
    scene: 'ship',
    paragraphs: [
      '本周巴西主流工厂的牛前八块报价再涨每吨八十美元，已是连续第三周上调。工厂方面的理由是旱季活牛出栏减少，屠宰排期从十二天缩短到七天。',
      '国内港口的反应要平淡得多。上海、天津两地现货每公斤只跟涨了三到五角，成交以十吨以内的小单为主。按当前汇率折算，新订期货到港即倒挂约一元二角。',
      '几位进口商表示，眼下只补长期客户必需的厂号，其余等下月船期的报价出来再定。若节前加工厂集中补货，倒挂有望在六周内收窄。',
    ],
  },
  {
    title: '洋山港冷库库容降至七成，出库速度创年内新高',
    nrSource: '港口冷链观察',
    tag: ['库存'],
    shelves: ['selected', 'important', 'top'],
    scene: 'store',
    paragraphs: [
      '对洋山周边十四家冷库的走访显示，牛肉平均库容率已从上月的八成一降到七成，日均出库量比上月多出近两成。',
      '走得最快的是牛腱和肥牛，前者被卤味厂提走，后者进了火锅供应链。库龄超过九个月的老货仍占一成半，货主多愿意让价一元左右清仓。',
      '冷库方面预计，下月到港量回升之后，库容会重新回到七成五上下。',
    ],
  },
  {
    nrType: video,
    title: '十秒看懂：一柜牛肉从装船到入库',
    nrSource: '柯素视频',
    tag: ['物流'],
    shelves: ['selected', 'top'],
    scene: 'ship',
    paragraphs: [
      '一只四十尺冷柜装二十七吨牛肉，从南美港口出发，在零下十八度里走完四十五天海路。到港之后还有换单、报关、查验、消毒四道手续，顺利的话五个工作日可以入库。每多压港一天，电费和滞箱费就多出六七百元，算成本时别漏掉这一笔。',
    ],
  },
  {
    title: '阿根廷母牛出栏进入淡季，牛腱供应或将收紧',
    nrSource: '南美肉讯',
    tag: ['阿根廷', '供应'],
    shelves: ['selected', 'important'],
    scene: 'pasture',
    paragraphs: [
      '随着草场返青，阿根廷牧场开始留养母牛，上周活牛市场的到场量比四周均值少了一成四。',
      '母牛是对华出口牛腱和牛霖的主要来源。两家工厂已通知客户，下月的牛腱配额减半，并要求搭配采购牛前。',
      '国内现货还有约两个月的库存可卖，短期影响有限，但远月船期已经有人加价询盘。',
    ],
  },
  {
    title: '火锅旺季提前，肥牛原料询盘明显增多',
    nrSource: '餐饮供应链',
    tag: ['需求'],
    shelves: ['selected'],
    scene: 'steak',
    paragraphs: [
      '北方降温比往年早了十天，几家肥牛加工厂已经开了夜班。胸肉和腹肉的询盘量比上月多出三成。',
      '与去年不同，今年连锁门店更愿意签三个月的锁价单，而不是随用随买。加工厂因此更看重货源稳定，对厂号的要求反而放宽了。',
    ],
  },
  {
    title: '人民币汇率小幅走强，进口成本每吨下降约三百元',
    nrSource: '柯素资讯',
    tag: ['汇率'],
    shelves: ['selected', 'important'],
    scene: 'chart',
    paragraphs: [
      '本周人民币对美元累计升值约百分之零点七。以每吨五千二百美元的牛肉计，连同关税和增值税，到岸成本下降约三百元。',
      '尾款尚未支付的进口商是直接受益者。财务人士提醒，从订货到付尾款通常隔着两个月，与其猜方向，不如把一半敞口先锁定。',
    ],
  },
  {
    title: '口岸查验提速，冷柜平均通关时间缩短至三天',
    nrSource: '港口冷链观察',
    tag: ['通关'],
    shelves: ['important'],
    paragraphs: [
      '多家报关行反映，查验平台增开夜间班次后，肉类冷柜从靠港到放行平均只要三天，比上季度少了一天半。',
      '被退回补正的单证里，六成是卫生证书与外箱标签的生产日期不一致。装船前请工厂发来标签照片核对，是最省钱的办法。',
    ],
  },
  {
    title: '澳洲谷饲牛存栏创新高，板腱、眼肉价格松动',
    nrSource: '大洋洲牧业',
    tag: ['澳洲', '供应'],
    shelves: ['selected', 'important'],
    scene: 'pasture',
    paragraphs: [
      '饲料价格回落，澳洲育肥场的存栏量连续第三个季度上升。一百天谷饲板腱的报价比月初低了每吨一百五十美元。',
      '两百天以上的长期谷饲产品依旧紧俏，日韩买家已经订到了下个季度。国内烤肉店的需求平稳，贸易商多按单采购。',
    ],
  },
  {
    nrType: video,
    title: '海运冷柜的四十五天：温度记录怎么看',
    nrSource: '柯素视频',
    tag: ['物流'],
    shelves: ['selected'],
    scene: 'truck',
    paragraphs: [
      '提柜时先要温度记录。每天几次短暂的回升是机组在化霜，连续数小时高于零下十二度才需要向船公司提出异议。',
    ],
  },
  {
    title: '乌拉圭两家工厂停产检修，船期顺延两周',
    nrSource: '南美肉讯',
    tag: ['乌拉圭', '供应'],
    shelves: ['selected', 'important'],
    scene: 'store',
    paragraphs: [
      '两家对华出口的乌拉圭工厂宣布年度检修，已签合同的装船日期顺延两周，涉及约六十个柜。',
      '受影响的主要是牛腩和带骨产品。已经预售的贸易商宜尽早通知下家，或在现货市场补齐。',
    ],
  },
  {
    title: '冷链运价节前上调，上海至成都每吨涨六十元',
    nrSource: '冷链运价周刊',
    tag: ['物流'],
    shelves: ['selected', 'important'],
    scene: 'truck',
    paragraphs: [
      '水果和肉类同时进入发运高峰，十五米冷藏车一车难求。上海至成都的整车运价每吨上调六十元，零担涨幅更大。',
      '车队建议提前三天订车，并尽量凑整车发运。往华南方向回程货多，运价暂时没有变化。',
    ],
  },
  {
    title: '国产育肥牛价格止跌，与进口牛肉价差拉大',
    nrSource: '柯素资讯',
    tag: ['国产', '行情'],
    shelves: ['selected', 'important'],
    scene: 'chart',
    paragraphs: [
      '主产区育肥公牛的收购价连续两周持平，养殖户惜售情绪渐浓。国产四分体与进口同类产品的价差回到每公斤九元。',
      '价差在八元以上时，加工厂通常会提高进口原料的比例，这对港口去库存是个好消息。',
    ],
  },
  {
    title: '卤味工厂改配方，龟腱成了新宠',
    nrSource: '餐饮供应链',
    tag: ['需求'],
    shelves: ['selected'],
    scene: 'steak',
    paragraphs: [
      '龟腱个头匀称，切片出成率比混合腱高出四个百分点。几家卤味厂试产之后，把它的用量提到了一半。',
      '两者的价差因此从每公斤两元缩到了五角。工厂的采购说，再涨就改回去。',
    ],
  },
  {
    title: '签期货合同前，先看清这三条',
    nrSource: '柯素学堂',
    tag: ['实务'],
    shelves: ['selected', 'important'],
    paragraphs: [
      '一是装船期的宽限：写“某月装船”的合同，工厂往往还有十五天余地。二是溢短装：上下百分之十，意味着货款也会差一成。',
      '三是工厂被暂停资格时定金怎么退。这一条平时没人看，出事时却最值钱。',
    ],
  },
  {
    title: '上月牛肉到港量环比回落，巴西份额仍近一半',
    nrSource: '柯素数据',
    tag: ['进口', '巴西'],
    shelves: ['selected', 'important'],
    scene: 'ship',
    paragraphs: [
      '按船期统计，上月到港牛肉约二十一万吨，环比减少百分之六。巴西占四成七，阿根廷占两成一。',
      '在途货量显示，本月到港将小幅回升，增量主要在天津和青岛。',
    ],
  },
  {
    title: '批发市场周记：档口走货平稳，碎肉最抢手',
    nrSource: '市场一线',
    tag: ['行情'],
    shelves: ['important'],
    scene: 'store',
    paragraphs: [
      '做肉饼和牛肉丸的工厂在找高瘦肉率的碎肉，到一柜走一柜。部位肉则不温不火，档口的存货普遍只留一周的量。',
    ],
  },
  {
    category: '2',
    title: '新西兰羔羊新季开宰，羊腩报价高开',
    nrSource: '大洋洲牧业',
    tag: ['羊肉', '供应'],
    shelves: ['selected', 'important', 'top'],
    scene: 'pasture',
    paragraphs: [
      '新季羔羊数量比去年少了百分之四，羊腩首轮报价高开每吨两百美元。羊肉卷工厂手里还有旧季库存，多数选择再等一轮。',
    ],
  },
  {
    category: '3',
    title: '进口猪副产品到港减少，前排价格企稳',
    nrSource: '柯素资讯',
    tag: ['猪肉', '行情'],
    shelves: ['selected', 'important'],
    scene: 'chart',
    paragraphs: ['国内猪价低迷了半年，进口商订货谨慎，前排的港口库存降到了两年来的低点，价格率先企稳。'],
  },
  {
    category: '4',
    title: '鸡爪库存偏高，贸易商让价出货',
    nrSource: '市场一线',
    tag: ['禽肉', '库存'],
    shelves: ['selected', 'important'],
    scene: 'store',
    paragraphs: ['前期集中到港的鸡爪还压在库里，大规格每吨让价五百元才有成交。翅中货少，价格坚挺。'],
  },
  {
    category: '5',
    title: '红虾捕捞季收尾，大规格货源紧张',
    nrSource: '南美肉讯',
    tag: ['水产', '供应'],
    shelves: ['selected', 'important'],
    scene: 'ship',
    paragraphs: ['今年船冻红虾的个头普遍偏小，一号虾只占两成。宴席订单已经在提前锁货。'],
  },
]

/**
 * The analysis shelf decides both the source and the picture. A report that stands on analysis and
 * library alike counts as analysis; one without analysis gets the other institute and no scene.
 */
const study = (title: string, tag: string, shelves: Shelf[], finding: string, advice: string): Written => ({
  nrType: report,
  title,
  nrSource: shelves.includes('analysis') ? '柯素研究院' : '东港冷链研究所',
  tag: [tag],
  shelves,
  scene: shelves.includes('analysis') ? 'report' : undefined,
  paragraphs: [finding, advice],
})

/**
 * Spaced more widely than the news, from 0.6 hours for the first to about 833 hours, nearly 35
 * days, for the sixteenth. study() takes no category, so the report on mutton spreads its result
 * and adds one; the others fall to '1'.
 */
const reports: Written[] = [
  study(
    '进口牛肉月报：库存拐点已现',
    '月报',
    ['analysis', 'selected'],
    '港口库存连续六周下降，到港量低于出库量，现货价格的底部正在抬高。',
    '可以把库存从三周的销量提高到五周，优先补牛腱和肥牛。',
  ),
  study(
    '巴西牛周期与明年的出口报价',
    '巴西',
    ['analysis', 'selected'],
    '母牛屠宰比例已从高点回落，犊牛价格先行上涨，供应宽松的阶段接近尾声。',
    '远月合同宜分批签订，不必等最低点。',
  ),
  study(
    '期现倒挂还会持续多久',
    '行情',
    ['analysis'],
    '过去五次倒挂平均持续十一周，都以现货补涨而不是外盘下跌结束。',
    '倒挂超过每公斤一元五角时，买现货比订期货划算。',
  ),
  study(
    '火锅食材需求的季节规律',
    '需求',
    ['analysis'],
    '肥牛原料的采购高峰比门店旺季早七周，价格高点又比采购高峰早两周。',
    '备货应在入秋前完成六成。',
  ),
  study(
    '汇率波动对进口利润的影响',
    '汇率',
    ['analysis'],
    '汇率每变动百分之一，一柜牛肉的利润变动约一万二千元，接近平均毛利的三分之一。',
    '对已经预售的货，应在签约当天锁汇。',
  ),
  study(
    '澳洲谷饲牛肉的溢价从何而来',
    '澳洲',
    ['analysis'],
    '谷饲天数每增加五十天，眼肉的溢价约增加两成，而板腱只增加不到一成。',
    '中档烤肉店选一百天谷饲的板腱，性价比最高。',
  ),
  study(
    '阿根廷工厂厂号价差研究',
    '阿根廷',
    ['analysis'],
    '同一部位的厂号价差可达每公斤两元，主要来自修割标准和解冻失水率。',
    '按解冻后的净重比价，便宜的厂号未必便宜。',
  ),
  study(
    '全国主要港口冷库容量调查',
    '库存',
    ['library', 'selected'],
    '六大港口的肉类冷库容量三年增加了四成，仓储费每吨每天下降了六角。',
    '续签仓储合同时，可以争取更长的免费期。',
  ),
  study(
    '冻品贸易商经营状况年度调查',
    '行业',
    ['library'],
    '受访企业的平均库存周转天数为五十八天，盈利的企业比亏损的快十九天。',
    '周转比买价更能决定全年的利润。',
  ),
  study(
    '预制菜对牛肉部位需求的改变',
    '需求',
    ['library'],
    '预制菜工厂偏爱规格稳定的牛霖和米龙，用量两年翻了一番。',
    '能保证同一厂号连续供货的贸易商更容易拿到长单。',
  ),
  study(
    '南美至中国冷藏航线运力报告',
    '物流',
    ['library'],
    '新船交付使冷柜舱位增加一成，但中转港拥堵抵消了一半的增量。',
    '急用的货应指定直航船。',
  ),
  study(
    '肉类进口单证常见差错汇编',
    '通关',
    ['library'],
    '标签、证书和装箱单三者不一致，占了全部补正的八成。',
    '装船前用一张核对表逐项确认。',
  ),
  study(
    '批发市场牛肉价格传导研究',
    '行情',
    ['library'],
    '港口价格的上涨平均九天传到内陆市场，下跌则要十六天。',
    '内陆档口可以把港口价格当作先行指标。',
  ),
  study(
    '乌拉圭草饲牛肉产业概览',
    '乌拉圭',
    ['library'],
    '全程可追溯的草饲体系使其产品稳定，但产量的上限也很明显。',
    '适合作为品牌产品的原料，不适合拼价格。',
  ),
  study(
    '冻品供应链金融的成本比较',
    '资金',
    ['library'],
    '把仓储费和手续费算进去，代理开证的实际年化成本比名义利率高出三个百分点。',
    '货物预计存放超过九十天时，应重新核算。',
  ),
  {
    ...study(
      '进口羊肉季度展望',
      '羊肉',
      ['analysis', 'library'],
      '产地减产而国内库存偏高，价格上下两难。',
      '按需采购，关注羊腩与羔羊肩的价差。',
    ),
    category: '2',
  },
]

/**
 * Takes the settings of a list first and returns the callback for map(). Defaults stand before the
 * spread so that an item can override them, computed fields after it so that it cannot. With 3.1
 * hours between, index 2 gives 0.6 + (2 + 4 / 8) * 3.1 = 8.35 hours; the square makes older items
 * lie further apart. The first of both lists get 0.6, and as toSorted() is stable, the news then
 * comes before the report.
 */
const publish =
  (firstId: number, hoursBetween: number) =>
  (item: Written, index: number): NewsItem => ({
    nrType: NewsKind.article,
    category: '1',
    ...item,
    id: firstId + index,
    hoursAgo: 0.6 + (index + index ** 2 / 8) * hoursBetween,
    reads: 180 + (((firstId + index) * 7919) % 3100),
  })

/** The newest first. */
export const newsItems = [...news.map(publish(7001, 3.1)), ...reports.map(publish(8001, 19.3))].toSorted(
  (a, b) => a.hoursAgo - b.hoursAgo,
)

/**
 * Each of these words occurs in at least one title above, 倒挂 for example in that of the third
 * report. When a title changes, check that its word still turns up somewhere.
 */
export const hotKeywords = ['巴西', '牛腱', '库存', '汇率', '肥牛', '通关', '阿根廷', '倒挂']
