/** A busy group, long enough to try how fast ten thousand messages scroll. */
import { goodsSamples } from '../../erp/sample/catalog.ts'
import { createRandom, type Random } from '../../random.ts'
import { addMessage } from '../chats.ts'
import type { Chat, ImState } from '../state.ts'

const MESSAGES = 10_000
const DAYS = 120
const COUNTRIES = ['', '巴西', '阿根廷', '乌拉圭', '澳洲', '新西兰']
const PORTS = ['洋山', '东疆', '前湾港', '盐田', '南沙', '大连']

function writeTalk({ below, choose }: Random): string[] {
  const [name, , , country, plant, , , price] = choose(goodsSamples)
  const goods = `${COUNTRIES[Number(country)]}${name}`
  const port = choose(PORTS)
  const tons = 2 + below(26)
  const ask = (price + below(30) / 10 - 1.5).toFixed(1)
  const bid = (Number(ask) - 0.3 - below(5) / 10).toFixed(1)
  return choose<() => string[]>([
    () => [
      `${port}现货 ${goods} ${plant}，${tons} 吨，${ask}，要的私聊`,
      '还有吗？',
      `有，${ask} 自提`,
      `${bid} 能走吗`,
      choose(['整单可以', '不行，成本就在这', '给你让一毛']),
    ],
    () => [
      `求购 ${goods}，${tons} 吨，${port}提货，现款`,
      `我有，${plant}，${ask}`,
      choose(['私你了', '日期多新？', '发个外箱标签看看']),
    ],
    () => [`${port}今天查验多不多？`, choose(['三柜抽一柜', '还行，当天放行', '排到后天了']), '谢谢'],
    () => [
      `${goods} ${plant} 这周又涨了 ${below(8) + 2} 毛`,
      choose(['工厂在抬价', '库存见底了', '先观望，别追高']),
    ],
    () => [`${port}到杭州，${tons} 吨，谁家有冷藏车`, `有，${1800 + below(18) * 100}，含高速`, '电话发我'],
    () => [
      choose(['早上好，各位老板', '大家早', '新的一周，多多出货']),
      choose(['早', '早上好', '生意兴隆']),
    ],
  ])()
}

/** Writes the talk when somebody first reads the chat. */
export function fillOnDemand(im: ImState, chat: Chat, members: string[]) {
  const endsAt = Math.floor(im.now() / 1000) - 15 * 60
  Object.defineProperty(chat, 'messages', {
    configurable: true,
    get() {
      Object.defineProperty(chat, 'messages', { value: [] })
      const random = createRandom(7)
      while (chat.messages.length < MESSAGES) {
        const asker = random.choose(members)
        const people = [asker, random.choose(members.filter(id => id !== asker))]
        for (const [line, msg] of writeTalk(random).entries()) {
          const left = MESSAGES - chat.messages.length
          if (!left) break
          addMessage(im, chat, {
            sender: people[line % 2]!,
            time: endsAt - Math.floor((left * DAYS * 86_400) / MESSAGES),
            content: { elemType: 1, textElem: { msg } },
          })
        }
      }
      return chat.messages
    },
  })
  return MESSAGES
}
