/*
 * Builds the feed of moments from two sources: a few handwritten scripts for the last days and 420
 * generated ones behind them. Both have the same script shape, and one mapping at the end turns
 * them into stored moments, taking ids and times from the shared sampler. Nothing is random here:
 * the generated part cycles through short lists by step number, so it comes out the same at every
 * start.
 */
import type { StoredMoment } from '../state.ts'
import type { SampleFile } from './media.ts'
import { chen, gu, hasi, huang, lin, ma, shen, sun, zhao, zhou, type Sampler } from './sampler.ts'

interface Script {
  by: string
  hoursAgo: number
  text: string
  place?: string
  files?: SampleFile[]
  likes?: string[]
  comments?: [userId: string, text: string, toUserId?: string][]
}

/**
 * Entries stand by rising hoursAgo and end at 60, below the 72 where the generated ones begin. The
 * joined list is not sorted later, so a new entry has to go in at its place.
 */
const recent: Script[] = [
  {
    by: lin,
    hoursAgo: 0.6,
    text: 'SIF337 牛腱今早入库，日期新，箱况好。一吨起提，下午四点前下单当天发车。',
    place: '上海市浦东新区洋山深水港冷库',
    files: ['cartons.jpg', 'label.jpg', 'cold.jpg'],
    likes: [zhou, ma],
    comments: [
      [chen, '给我留五吨，明天打款。'],
      [lin, '好的陈总，已经锁货。', chen],
    ],
  },
  {
    by: ma,
    hoursAgo: 3,
    text: '一早靠了两条南美船，这周有得忙了。',
    place: '天津市滨海新区东疆港',
    files: ['port.mp4'],
    likes: [shen, zhao, sun],
  },
  {
    by: shen,
    hoursAgo: 20,
    text: '从乌拉圭回来了，十天看了六家工厂。三点感受：一是活牛价格还在高位，工厂宁可减产也不降价；二是欧洲和美国的订单在抢后部肉，留给我们的配额比去年少；三是几家老厂换了新的分割线，修割比以前干净得多。下半年的货，我们会多签长单，少追现货。具体的厂号和报价，下周例会上细说。',
    files: ['port.jpg'],
    likes: [lin, zhou, gu, ma],
    comments: [[zhao, '沈总辛苦，改天聊聊长单。']],
  },
  {
    by: chen,
    hoursAgo: 28,
    text: '新到的上脑试切，花纹不错，下周上菜单。',
    place: '广东省广州市白云区中央厨房',
    files: ['slices.jpg', 'label.jpg'],
    likes: [huang],
  },
  {
    by: sun,
    hoursAgo: 33,
    text: '青岛发上海，9 米 6 冷藏车明早空一台，零下 18 度全程可查。',
    files: ['truck.jpg'],
  },
  { by: gu, hoursAgo: 47, text: '月底了，各位老板的对账单已经发出，麻烦三天内盖章回传。', likes: [shen] },
  {
    by: hasi,
    hoursAgo: 60,
    text: '今年头一批草原羔羊开宰，欢迎来厂里看货。',
    place: '内蒙古自治区清真分割厂',
  },
]

/**
 * Likers are taken 1 and 3 places after the poster and the commenter 2 places after. With seven
 * different names here, nobody likes or comments on his own generated moment.
 */
const POSTERS = [lin, ma, zhao, zhou, chen, shen, gu]
const GOODS = [
  '巴西牛腩',
  '阿根廷前部肉',
  '乌拉圭板腱',
  '澳洲谷饲上脑',
  '新西兰羊胸',
  '巴西牛霖',
  '阿根廷牛腱',
  '乌拉圭眼肉',
]
/**
 * As many pictures as the largest moment holds, six, so none shows the same picture twice.
 */
const PICTURES: SampleFile[] = ['cartons.jpg', 'label.jpg', 'slices.jpg', 'truck.jpg', 'cold.jpg', 'port.jpg']
const WORDINGS = [
  (goods: string, tons: number) => `${goods}到港 ${tons} 吨，已经放行，要的联系。`,
  (goods: string, tons: number) => `今天发走 ${tons} 吨${goods}，感谢老客户。`,
  (goods: string) => `${goods}这周走得快，下一批要等半个月。`,
  (goods: string, tons: number) => `${goods}还剩最后 ${tons} 吨，清库价，先到先得。`,
  (goods: string) => `抽检了一批${goods}，净重足，修割干净。`,
]

/** Months of everyday posts: a feed as long as a real one. */
const older = Array.from({ length: 420 }, (_, step): Script => {
  // Walks a list in circles. At step 10 the poster is index 3 (zhou), the wording index 0, the
  // goods index 2, and the tons are 3 + 70 % 24 = 25. The lists differ in length, so the
  // combinations shift from round to round.
  const nth = <T>(choices: T[], offset = 0) => choices[(step + offset) % choices.length]!
  return {
    by: nth(POSTERS),
    hoursAgo: 72 + step * 11.3,
    text: nth(WORDINGS)(nth(GOODS), 3 + ((step * 7) % 24)),
    files: Array.from({ length: nth([1, 0, 3, 0, 2, 6, 0, 4, 0]) }, (_, place) => nth(PICTURES, place)),
    likes: step % 3 ? [nth(POSTERS, 1), nth(POSTERS, 3)] : [],
    comments: step % 4 ? [] : [[nth(POSTERS, 2), nth(['什么价？', '厂号发我一下。', '生意兴隆！'])]],
  }
})

/**
 * The post takes its id first, then the attachments, then the comments, all from one counter.
 * Likes are copied so that toggling one in the state leaves the scripts as they are.
 */
export const sampleMoments = (sampler: Sampler) =>
  [...recent, ...older].map(
    ({ by, hoursAgo, text, place = '', files, likes = [], comments = [] }): StoredMoment =>
      Object.assign(sampler.post(by, hoursAgo), {
        content: text,
        location: place,
        attachments: sampler.attach(files),
        likes: [...likes],
        comments: comments.map(([userId, content, toUserId]) => ({
          id: sampler.takeId(),
          userId,
          toUserId,
          content,
        })),
      }),
  )
