/** The factor library. Figures that are counted by the month stand here as rolling sums, so each day has one. */
import { Direction, FactorKind, type FactorType } from '../../../src/api/info/factors.ts'
import type { Series } from '../series.ts'

export interface Factor {
  /**
   * Made from the kind and the place in its list, so the third row of a kind ends in 03. A row put
   * in the middle renumbers those after it; add new ones at the end. More than 100 rows in one
   * kind could run into the ids of the next.
   */
  id: number
  factorType: FactorType
  factorName: string
  measureUnit: string
  resource: string
  definition: string
  /** What a value below the balance point says. */
  defaultPupilDirection: number
  /**
   * Seeded with the factor's name: a new name means a new past, and two factors of one name would
   * move in step. No market is set, so nothing wider pulls it along, and values are rounded to the
   * default tick of 0.01.
   */
  series: Series
}

/** Whether more of it makes beef in China dearer or cheaper. */
const [DEARER, CHEAPER] = [Direction.short, Direction.long]

/**
 * level, swing and sense are all plain numbers, so the type check does not notice when they are
 * swapped. swing is a share of the level, not an amount in the unit. sense tells what a low value
 * means: for a factor that makes beef dearer as it rises, a low value speaks for short.
 */
type Row = [name: string, unit: string, level: number, swing: number, sense: number, definition: string]

/**
 * Kind and resource are given once for the whole list, and the rest comes from each row by
 * position.
 */
const kind = (factorType: FactorType, resource: string, rows: Row[]) =>
  rows.map(([factorName, measureUnit, level, swing, defaultPupilDirection, definition], index): Factor => ({
    id: factorType * 100 + index + 1,
    factorType,
    factorName,
    measureUnit,
    resource,
    definition,
    defaultPupilDirection,
    series: { seed: factorName, level, swing },
  }))

// prettier-ignore
export const factors = [
  ...kind(FactorKind.macro, '柯素宏观数据', [
    ['美元兑人民币', '元', 7.15, 0.04, DEARER, '一美元折合的人民币。进口牛肉以美元结算，汇率走高则到岸成本上升。'],
    ['全球肉类价格指数', '点', 118, 0.1, DEARER, '主要出口国牛、羊、猪、禽报价按贸易量加权，反映国际肉价的整体水位。'],
    ['南美冷柜海运费', '美元/柜', 5200, 0.3, DEARER, '桑托斯至上海四十尺冷藏柜的即期运价，直接计入到岸成本。'],
    ['美元兑雷亚尔', '雷亚尔', 5.4, 0.1, CHEAPER, '雷亚尔贬值时，巴西工厂有余地下调美元报价。'],
    ['澳元兑人民币', '元', 4.7, 0.06, DEARER, '一澳元折合的人民币，影响澳洲谷饲与草饲牛肉的进口成本。'],
    ['国际原油价格', '美元/桶', 78, 0.22, DEARER, '油价经由船用燃油和冷链运输传导到肉价。'],
    ['玉米现货价', '元/吨', 2380, 0.12, DEARER, '玉米是育肥饲料的主体，决定国产牛的养殖成本。'],
    ['豆粕现货价', '元/吨', 3250, 0.18, DEARER, '蛋白饲料的基准价，与玉米共同构成饲料成本。'],
    ['食品价格指数', '点', 101.5, 0.03, DEARER, '居民食品消费价格，以上年同期为一百。'],
    ['贸易融资利率', '%', 3.6, 0.12, CHEAPER, '进口押汇的平均年利率。资金越贵，贸易商越急于出货。'],
    ['冷库仓储费', '元/吨·天', 3.2, 0.1, CHEAPER, '主要港口冷库的日租金。持货成本高时，现货更容易让价。'],
    ['纽元兑人民币', '元', 4.3, 0.06, DEARER, '一新西兰元折合的人民币，影响新西兰牛羊肉的进口成本。'],
  ]),
  ...kind(FactorKind.supply, '柯素产地调研', [
    ['巴西对华出口量', '万吨', 10.8, 0.3, CHEAPER, '近三十天巴西发往中国的冻牛肉装船量，约四十五天后到港。'],
    ['阿根廷对华出口量', '万吨', 4.6, 0.3, CHEAPER, '近三十天阿根廷发往中国的冻牛肉装船量，以母牛肉为主。'],
    ['港口冷库库存', '万吨', 38, 0.2, CHEAPER, '天津、上海、青岛、深圳四港样本冷库的进口牛肉存量。'],
    ['巴西活牛价格', '雷亚尔/15kg', 295, 0.18, DEARER, '圣保罗州育肥公牛的收购价，是工厂报价的底线。'],
    ['乌拉圭对华出口量', '万吨', 1.9, 0.3, CHEAPER, '近三十天乌拉圭发往中国的冻牛肉装船量，含带骨产品。'],
    ['澳洲对华出口量', '万吨', 1.8, 0.28, CHEAPER, '近三十天澳大利亚发往中国的冰鲜与冷冻牛肉。'],
    ['新西兰对华出口量', '万吨', 1.4, 0.32, CHEAPER, '近三十天新西兰发往中国的牛肉，随奶牛淘汰季起伏。'],
    ['巴西屠宰量', '万头', 310, 0.14, CHEAPER, '近三十天巴西有出口资质的工厂的屠宰头数。'],
    ['国内活牛出栏价', '元/kg', 26.5, 0.14, DEARER, '主产区育肥牛的出栏均价，国产牛肉与进口牛肉互为替代。'],
  ]),
  ...kind(FactorKind.demand, '柯素市场调研', [
    ['中国牛肉到岸量', '万吨', 23, 0.2, DEARER, '近三十天各口岸进口牛肉的到岸总量，反映进口商的采购意愿。'],
    ['批发市场成交量', '吨', 1850, 0.25, DEARER, '十二家样本批发市场进口牛肉的日成交量。'],
    ['餐饮景气指数', '点', 104, 0.08, DEARER, '样本连锁餐饮的客流与翻台率，一百以上为扩张。'],
    ['牛肉批发均价', '元/kg', 64, 0.1, DEARER, '全国批发市场鲜牛肉均价，走高时买家转向冻品。'],
    ['加工厂开工率', '%', 68, 0.12, DEARER, '卤制品与调理牛排工厂的产能利用率。'],
    ['猪肉批发均价', '元/kg', 22, 0.22, DEARER, '猪肉越贵，转向牛肉的消费越多。'],
    ['火锅门店采购指数', '点', 112, 0.2, DEARER, '样本火锅门店肥牛、牛腱等原料的采购量，秋冬为旺季。'],
    ['冷库日出库量', '吨', 7600, 0.22, DEARER, '四港样本冷库每天提走的进口牛肉。'],
    ['贸易商库存天数', '天', 46, 0.25, CHEAPER, '贸易商手中的现货按当前走货速度可售的天数。'],
  ]),
]
