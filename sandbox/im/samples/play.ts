/** Turns the written conversations into what the service remembers. */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { ElemType } from '../../../src/plugins/im/types.ts'
import type { TimContent } from '../../../src/plugins/im/protocol.ts'
import type { createFiles } from '../../files/state.ts'
import { pick } from '../../records.ts'
import { companies, people, SERVICE_USER_ID, SYSTEM_ACCOUNTS } from '../../people.ts'
import { addMessage, conversationOf, quoteFor, viewOf } from '../chats.ts'
import { makeFriends, requestFriend } from '../friends.ts'
import { createGroup } from '../groups.ts'
import { noticeContent } from '../notices.ts'
import type { Chat, ImState } from '../state.ts'
import { fillOnDemand } from './chatter.ts'
import { talksOfGroups } from './groups.ts'
import { friendships, greeting, notices, talksOfTwo } from './people.ts'
import { lin, zhou, ma, shen, wu, zheng, type Conversation, type Said, type Talk } from './script.ts'

const SECONDS_BETWEEN_LINES = 47
const TYPES: Record<string, string> = { jpg: 'image/jpeg', mp3: 'audio/mpeg' }

const folder = join(import.meta.dirname, 'media')
const media = readdirSync(folder).map(name => ({
  name,
  bytes: new Uint8Array(readFileSync(join(folder, name))),
}))

type Files = ReturnType<typeof createFiles>

function userCard(im: ImState, userId: string) {
  const person = people.find(other => other.userId === userId)!
  const company = companies.find(({ groupId }) => groupId === person.groupId)
  return {
    ...pick(person, ['userId', 'nickName', 'groupPosition']),
    ...company,
    faceUrl: im.accounts.get(userId)!.profile.userAvatar,
  }
}

export function playSamples(im: ImState, files: Files) {
  const urls = new Map(
    media.map(({ name, bytes }) => {
      const ending = name.replace(/^.*\./, '')
      return [name, files.keep({ type: TYPES[ending]!, bytes }, ending)]
    }),
  )

  const card = (data: string, extension: object): TimContent => ({
    elemType: ElemType.custom,
    customElem: { customMsg: JSON.stringify({ data, extension: JSON.stringify(extension) }), extension: '' },
  })

  function contentOf(said: Said, quoted: (back: number) => string): TimContent {
    if (typeof said === 'string') return { elemType: ElemType.text, textElem: { msg: said } }
    if ('picture' in said) {
      const [width, height] = said.size
      const picture = { url: urls.get(said.picture)!, width, height }
      return { elemType: ElemType.image, imageElem: { path: '', imageList: [picture, picture, picture] } }
    }
    if ('voice' in said)
      return {
        elemType: ElemType.sound,
        soundElem: { path: '', duration: said.seconds * 1000, url: urls.get(said.voice) },
      }
    if ('userCard' in said) return card('usercard', userCard(im, said.userCard))
    if ('post' in said) return card('product', said.post)
    if ('notice' in said) return noticeContent(said.notice)
    return { elemType: ElemType.text, textElem: [{ msg: said.text }, { data: quoted(said.quoting) }] }
  }

  function startOf(when: Talk['when']) {
    if (typeof when === 'number') return im.now() - when * 60_000
    const [daysAgo, time] = when
    const [hours, minutes] = time.split(':').map(Number)
    const day = new Date(im.now())
    day.setDate(day.getDate() - daysAgo)
    return day.setHours(hours!, minutes!, 0, 0)
  }

  function play(chat: Chat, { talks }: Conversation) {
    for (const { when, lines } of talks)
      for (const [place, [sender, said]] of lines.entries()) {
        const reader = im.accounts.get(sender)!
        const quoted = (back: number) => quoteFor(im, reader, chat.messages.at(-back)!)
        const time = Math.floor(startOf(when) / 1000) + place * SECONDS_BETWEEN_LINES
        addMessage(im, chat, { sender, time, content: contentOf(said, quoted) })
      }
  }

  /** Everybody has read the chat, but for the last messages. */
  function open(chat: Chat, userIds: string[], length: number, conversation: Partial<Conversation> = {}) {
    const { unread = {}, pinnedBy = [], mutedBy = [] } = conversation
    for (const userId of userIds) {
      const view = viewOf(im, im.accounts.get(userId)!, conversationOf(chat, userId))!
      view.readTo = length - (unread[userId] ?? 0)
      view.isPinned = pinnedBy.includes(userId)
      view.recvOpt = mutedBy.includes(userId) ? 2 : 0
    }
  }

  for (const conversation of [...talksOfTwo, ...notices]) {
    const users = conversation.between!
    if (!(users[1] in SYSTEM_ACCOUNTS)) makeFriends(im, ...users)
    const { chat } = viewOf(im, im.accounts.get(users[0])!, `c2c_${users[1]}`)!
    play(chat, conversation)
    open(chat, users, chat.messages.length, conversation)
  }
  for (const pair of friendships) makeFriends(im, ...pair)
  im.accounts.get(shen)!.friendGroups = new Map([
    ['同事', new Set([lin, zhou])],
    ['供应商', new Set([ma])],
  ])

  for (const conversation of talksOfGroups) {
    const { owner, admins = [], members, ...info } = conversation.group!
    const list = [
      ...admins.map(userId => ({ userId, role: 300 })),
      ...members.map(userId => ({ userId, role: 200 })),
    ]
    const { chat } = createGroup(im, owner, info, list)
    play(chat, conversation)
    open(chat, [owner, ...admins, ...members], chat.messages.length, conversation)
  }

  const traders = people.filter(({ isFinishBootstrap }) => isFinishBootstrap).map(({ userId }) => userId)
  const market = createGroup(
    im,
    ma,
    { groupId: '8NRHQJLQZ', groupName: '华东牛肉行情交流', notification: '只聊冻品，广告请先问群主。' },
    traders.map(userId => ({ userId, role: 200 })),
  )
  open(market.chat, traders, fillOnDemand(im, market.chat, traders), {
    mutedBy: traders,
    unread: Object.fromEntries(traders.map(userId => [userId, 12])),
  })

  for (const { userId } of people) {
    const { chat } = viewOf(im, im.accounts.get(userId)!, `c2c_${SERVICE_USER_ID}`)!
    play(chat, { talks: [{ when: [24, '10:00'], lines: [[SERVICE_USER_ID, greeting]] }] })
    open(chat, [userId], 1)
  }

  requestFriend(im, wu, shen, {
    wording: '沈总您好，杭州客户想看牛腱现货',
    source: { sourceType: 1, sourceValue: '报盘 巴西牛腱子' },
  })
  requestFriend(im, zheng, ma, { wording: '想了解天津港清关' })
}
