/*
 * Turns handwritten scripts into stored topics with their comment threads, and lists who follows
 * whom. Each thread is played line by line into a flat list of comments, where links by id and
 * user replace the nesting. The topics get fixed ids of their own, while their comments and
 * attachments draw on the sampler's counter.
 */
import { TopicSource, TopicType } from '../../../src/api/social/topic.ts'
import type { StoredComment, StoredTopic } from '../state.ts'
import { sampleAddress, type SampleFile } from './media.ts'
import { chen, gu, hasi, huang, lin, ma, shen, sun, wu, zhao, zheng, zhou, type Sampler } from './sampler.ts'

type Line = [userId: string, text: string]

/**
 * What is left out is filled in by sampleTopics: an ordinary topic of goods category 1, without
 * files, likes, collectors or comments.
 */
interface Script {
  by: string
  hoursAgo: number
  title: string
  /** With tags it was written on the PC. */
  text: string
  type?: TopicType
  category?: number
  files?: SampleFile[]
  likes?: string[]
  collectors?: string[]
  /** A comment, then the replies under it, each answering the line before. */
  threads?: Line[][]
}

/**
 * The position decides the id: the first topic is 7001, the second 7002. Tests rely on 7001 being
 * shen's, so new topics must not go in before it. The list also runs from new to old and is not
 * sorted later.
 */
const scripts: Script[] = [
  {
    by: shen,
    hoursAgo: 1.4,
    title: '巴西牛腱到港成本又涨了，大家还接期货吗？',
    text: '这周 SIF385 牛腱报到 5650 美金，按今天的汇率算，完税成本已经 46 块出头，现货才卖 46.5。\n我们打算先接两柜保住客户，剩下的等月底。各位怎么看？',
    type: TopicType.hot,
    files: ['label.jpg', 'cartons.jpg'],
    likes: [lin, zhou, ma, zhao, chen],
    collectors: [zhou],
    threads: [
      [[chen, '终端接不动，火锅店 47 以上就改用龟腱了。']],
      [
        [ma, '天津港库存比上月少了一成，我看跌不下去，两柜不多。'],
        [zhou, '马总，少的主要是腱子还是前部？'],
        [ma, '腱子和牛腩，前部肉还压着不少。'],
      ],
      [[zhao, '阿根廷厂同规格便宜 150 美金，可以配着接。']],
    ],
  },
  {
    by: ma,
    hoursAgo: 5,
    title: '港口周报：查验放缓，牛腩库存降到三个月最低',
    text: `<p>本周天津港牛肉到港 <b>412 柜</b>，环比少 8%。查验平均用时从 3 天拉长到 <b style="color: #ca0d0d">5 天</b>。</p>
<h3>主要部位库存</h3>
<table><tr><th>部位</th><th>产地</th><th>库存（吨）</th><th>环比</th><th>现货（元/公斤）</th><th>期货（美元/吨）</th></tr>
<tr><td>牛腩</td><td>巴西</td><td>3,150</td><td>-12%</td><td>41.8</td><td>4,950</td></tr>
<tr><td>牛腱</td><td>巴西</td><td>2,480</td><td>-9%</td><td>46.5</td><td>5,650</td></tr>
<tr><td>前部肉</td><td>阿根廷</td><td>6,920</td><td>+3%</td><td>39.2</td><td>4,600</td></tr></table>
<p><img src="${sampleAddress('port.jpg')}" width="900" height="675" alt="码头"></p>
<h3>清关提醒</h3>
<ul><li>卫生证上的生产日期区间要盖住箱标上的每一个日期。</li><li>免箱期只有 7 天的船公司，建议提前申请延长。</li></ul>`,
    type: TopicType.hot,
    likes: [shen, zhou, zhao, chen, huang, hasi, wu],
    collectors: [shen, zhou],
    threads: [[[sun, '查验一慢，车队就得在港外等，派车请提前一天说。']], [[wu, '每周必看，谢谢马总。']]],
  },
  {
    by: huang,
    hoursAgo: 9,
    title: '求助：到货外箱有化冻痕迹，怎么向船公司索赔？',
    text: '昨天盐田港提的一柜，靠门两排纸箱有血水印，中心温度零下 11 度。已经拍照并封存，接下来要准备哪些材料？',
    type: TopicType.help,
    files: ['cartons.jpg', 'cold.jpg', 'delivery.jpg'],
    likes: [chen],
    threads: [
      [
        [ma, '先别动货。三天内书面通知船公司，调冷柜温度记录，再约第三方公估。'],
        [huang, '好的，已经发函了。'],
      ],
      [[gu, '保险也要同时报案，别过了时效。']],
    ],
  },
  {
    by: sun,
    hoursAgo: 22,
    title: '青岛港今早的堆场，冷柜插座快满了',
    text: '这两天集中到港，提柜要排三个小时。青岛到郑州、西安还有回程车，需要的提前约。',
    files: ['port.mp4'],
    likes: [lin, ma],
  },
  {
    by: chen,
    hoursAgo: 30,
    title: '火锅店今年的采购单变了：肥牛少了，吊龙多了',
    text: '统计了我们供的两百多家门店，肥牛卷用量同比少了一成半，吊龙、匙柄这类鲜切部位涨了三成。冻品想进这张单子，得在解冻失水率上下功夫。',
    type: TopicType.hot,
    files: ['slices.jpg'],
    likes: [shen, huang, hasi, lin],
    collectors: [shen],
    threads: [[[shen, '乌拉圭草饲眼肉失水率能做到 4% 以内，改天寄样给你。']]],
  },
  {
    by: hasi,
    hoursAgo: 50,
    title: '今年羊肉出栏偏晚，年前价格怕是下不来',
    text: '牧区草好，牧民都在压栏。白条收购价比去年同期高两块，做羊肉卷的可以早点备新西兰羊胸。',
    category: 2,
    likes: [ma, zhao],
  },
  {
    by: wu,
    hoursAgo: 70,
    title: '杭州周边有能做分拣贴标的冷库吗？',
    text: '客户要 8 吨牛腩改成 2 公斤小包装，需要有分装资质，最好在萧山或余杭。',
    type: TopicType.help,
    threads: [[[lin, '嘉兴有一家我们常用的，私信你。']]],
  },
  {
    by: gu,
    hoursAgo: 98,
    title: '汇率来回跳，尾款要不要锁汇？',
    text: '上个月没锁，一柜多付了九千多。现在改成签约时锁七成，留三成随行就市。想听听各家财务的做法。',
    likes: [shen, zhao],
    threads: [[[zhao, '我们全锁。赚的是肉的钱，不赌汇率。']]],
  },
  {
    by: zhao,
    hoursAgo: 125,
    title: '阿根廷母牛季快结束了，套装报价开始收紧',
    text: '2062 厂下个月船期只剩六柜，工厂不再接受还价。要六切、八切的朋友抓紧。',
    files: ['port.jpg'],
    likes: [zhou],
  },
  {
    by: zheng,
    hoursAgo: 150,
    title: '新手请教：80VL 和 80CL 是一回事吗？',
    text: '看报盘两种写法都有，价格差一块多，不知道区别在哪里。',
    type: TopicType.help,
    threads: [[[zhou, 'VL 是目测瘦肉率，CL 是化验出来的。做肉馅、肉饼的认 CL。']]],
  },
  {
    by: ma,
    hoursAgo: 173,
    title: '清关单证最常见的五个错',
    text: '一、卫生证的柜号、封号和提单不一致。\n二、内包装漏贴中文标签。\n三、厂号不在最新准入名单里。\n四、净重和装箱单差出千分之五。\n五、原产地证晚于开船日太久。',
    likes: [shen, gu, huang, wu, zheng],
    collectors: [gu],
  },
  {
    by: lin,
    hoursAgo: 220,
    title: '冷库费怎么算才不吃亏',
    text: '按吨天算和按托天算，散货能差出两成。不满托的尾货尽量并托，出库费也记得写进合同。',
    files: ['cold.jpg'],
    likes: [gu],
  },
]

/**
 * Lines follow each other by 0.1 hours and threads by 0.3. In a topic of 1.4 hours ago the second
 * thread starts at 0.8 and its three lines fall at 0.8, 0.7 and 0.6, before the third thread at
 * 0.5. A thread of more than three lines would run into the next one and upset the order by time.
 */
function playThread(sampler: Sampler, lines: Line[], hoursAgo: number) {
  const comments: StoredComment[] = []
  // The list is read before the push, so at place 0 it is empty and stairId stays undefined, which
  // marks a first-level comment. From place 1 on stairId is the first line's id. Only from place 2
  // on is refUserId set, to the writer of the line before: in a thread of ma, zhou, ma, the last
  // line refers to zhou. A direct answer to the first comment needs no such name.
  for (const [place, [userId, content]] of lines.entries())
    comments.push({
      ...sampler.post(userId, hoursAgo - place * 0.1),
      content,
      likes: place ? [] : [lin, zhou].filter(fan => fan !== userId),
      isDeleted: false,
      stairId: comments[0]?.id,
      refUserId: place > 1 ? comments.at(-1)!.userId : undefined,
    })
  return comments
}

/**
 * The fixed id has to come after the spread of the post, or the sampler's id would win. That drawn
 * id is spent all the same. Fixed ids start at 7001 and drawn ones at 8001, so the two ranges stay
 * apart.
 */
export const sampleTopics = (sampler: Sampler) =>
  scripts.map(({ by, hoursAgo, title, text, threads = [], ...script }, index): StoredTopic => {
    // Drops a table with everything in it, but strips only the tags elsewhere and keeps their
    // text. The s flag lets the match run over line breaks. The match is greedy and reaches to the
    // last closing table tag, so a script should hold one table at most. A text that comes through
    // unchanged had no tags, and that is how the source is told below.
    const contentPlain = text.replace(/<table>.*<\/table>|<[^>]+>/gs, '')
    return {
      ...sampler.post(by, hoursAgo),
      id: String(7001 + index),
      title,
      content: text,
      contentPlain,
      source: contentPlain === text ? TopicSource.app : TopicSource.pc,
      topicType: script.type ?? TopicType.ordinary,
      goodsCategory: script.category ?? 1,
      attachments: sampler.attach(script.files),
      likes: [...(script.likes ?? [])],
      collectors: [...(script.collectors ?? [])],
      comments: threads.flatMap((lines, place) => playThread(sampler, lines, hoursAgo - (place + 1) * 0.3)),
    }
  })

/**
 * Built anew at each call, so each state has its own arrays. The test on follows counts on chen
 * standing in three of these lists and on zheng having none.
 */
export const sampleFollows = () =>
  new Map<string, string[]>([
    [shen, [ma, zhao, hasi, sun]],
    [lin, [shen, ma, chen]],
    [zhou, [shen, ma, zhao]],
    [ma, [shen]],
    [chen, [shen, hasi]],
    [huang, [ma, chen]],
    [wu, [shen, ma, chen]],
  ])
