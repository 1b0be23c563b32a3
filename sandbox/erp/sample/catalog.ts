/** What the sample companies trade, and with whom. Prices are yuan for a kilogram, landed. */

/** Name, English name, category, country, plant, specification, lean ratio, price. */
export type GoodsSample = [string, string, string, string, string, string, string | null, number]

export const goodsSamples: GoodsSample[] = [
  ['牛腱子', 'Shin Shank', '1', '1', 'SIF 337', '草饲 去骨', null, 51.5],
  ['牛前八块', 'Forequarter 8 Cuts', '1', '1', 'SIF 2015', '草饲 去骨', null, 44.2],
  ['板腱', 'Oyster Blade', '1', '4', 'EST 235', '谷饲 100天', null, 72.8],
  ['肥牛', 'Naval End Brisket', '1', '3', 'EST 12', '谷饲 去骨', null, 47.6],
  ['牛霖', 'Knuckle', '1', '2', 'EST 2067', '草饲 去骨', null, 48.3],
  ['眼肉', 'Ribeye', '1', '4', 'EST 517', '谷饲 150天', null, 118],
  ['牛腩', 'Flank Plate', '1', '3', 'EST 12', '草饲 去骨', null, 49.9],
  ['辣椒条', 'Chuck Tender', '1', '2', 'EST 13', '草饲 去骨', null, 54.4],
  ['牛肋条', 'Rib Finger', '1', '1', 'SIF 385', '草饲 去骨', null, 66.5],
  ['西冷', 'Striploin', '1', '3', 'EST 12', '草饲 去骨', null, 79.2],
  ['米龙', 'Outside Flat', '1', '1', 'SIF 42', '草饲 去骨', null, 47.1],
  ['小黄瓜条', 'Eye Round', '1', '2', 'EST 1970', '草饲 去骨', null, 52.7],
  ['碎肉', 'Trimmings', '1', '4', 'EST 558', '草饲 A级', '4', 41.3],
  ['牛脖肉', 'Neck Meat', '1', '3', 'EST 12', '草饲 带骨', null, 40.8],
  ['羔羊肩', 'Lamb Shoulder', '2', '5', 'ME 42', '', null, 38.6],
  ['羊腩', 'Lamb Flap', '2', '5', 'ME 23', '', null, 43.9],
  ['法式羊排', 'Lamb Rack', '2', '4', 'EST 712', '', null, 96],
  ['猪肋排', 'Pork Spare Ribs', '3', '1', 'SIF 3225', '', null, 23.2],
  ['五花肉', 'Pork Belly', '3', '1', 'SIF 4507', '', null, 21.4],
]

/** Cuts of one forequarter, sold together: each with its share in per cent. Without a price it was never bought. */
export const setSamples: {
  name: string
  country: string
  plantNo: string
  parts: Record<string, number>
  price?: number
}[] = [
  {
    name: '乌拉圭牛前分割套餐',
    country: '3',
    plantNo: 'EST 12',
    parts: { 肥牛: 35, 牛腩: 25, 西冷: 15, 牛脖肉: 25 },
    price: 52.4,
  },
  { name: '乌拉圭烤肉拼盘', country: '3', plantNo: 'EST 12', parts: { 肥牛: 60, 牛腩: 40 } },
]

/** One record of each register is out of use: no chooser offers it. */
export const closedSamples = ['巷子深涮肉馆', '长白云南岛肉业', '小黄瓜条', '乌拉圭烤肉拼盘']

/** Categories that each company trades in. Companies without an entry start with empty books. */
export const traders: Record<string, string[]> = {
  601: ['1', '2', '3'],
  602: ['1', '2'],
  603: ['1'],
  604: ['1', '2'],
}

/** Name, address, province, city. */
export const storageSamples = [
  ['洋山深水港冷库', '同汇路冷链园区3号库', '上海市', '浦东新区'],
  ['天津港东疆冷库', '东疆保税港区海铁大道旁', '天津市', '滨海新区'],
  ['青岛前湾港冷库', '前湾港路保税仓2号门', '山东省', '青岛市'],
] as const

/** With their opening balances. */
export const bankSamples = { 农业银行基本户: 16_000_000, 招商银行一般户: 9_000_000 }

export const categorySamples = ['火锅食材', '批发档口', '餐饮连锁', '加工厂']

/** Name, contact, and the index of the category. */
export const customerSamples: [string, string, number][] = [
  ['老灶台火锅食材行', '罗德明', 0],
  ['城南冻品批发部', '刘桂芳', 1],
  ['禾田生鲜配送', '谢晓东', 2],
  ['江畔炭火烤肉', '宋佳宁', 2],
  ['陈记牛羊肉批发', '陈耀华', 1],
  ['云杉团餐服务', '唐敏', 2],
  ['望潮酒店采购部', '魏国强', 2],
  ['青禾预制菜工坊', '邓丽娟', 3],
  ['三江口冻品商行', '曹志远', 1],
  ['巷子深涮肉馆', '韩冬梅', 0],
  ['远山肉制品加工厂', '彭立新', 3],
  ['小满便当食材', '蒋雯', 2],
]

export const supplierSamples: [string, string][] = [
  ['南星进口肉类贸易', '许文斌'],
  ['拉普拉塔河畔供应链', '崔颖'],
  ['澳牧源国际食品', '郭子昂'],
  ['潘帕斯牛肉代理行', '袁立群'],
  ['北纬牧场进口食品', '董海平'],
  ['长白云南岛肉业', '田小雨'],
]

/** The letters that containers are numbered with. */
export const containerOwners = ['MNBU', 'SUDU', 'TRIU', 'CXRU', 'SZLU']
