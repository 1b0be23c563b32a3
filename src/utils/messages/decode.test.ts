import { describe, expect, it } from 'vitest'
import { ElemType, type TimMessage } from '@/plugins/im/types'
import { parseCustom } from './decode'
import { JOIN_ROW } from './key'

const json = JSON.stringify
const message = (customMsg: string, rest: Partial<TimMessage> = {}) =>
  ({ elemType: ElemType.custom, customElem: { customMsg, extension: '' }, ...rest }) as TimMessage
const card = (data: unknown, extension?: unknown) => message(json({ data, extension }))
const word = (customMsg: string, extension: string) => message('', { customElem: { customMsg, extension } })
const notice = (userId: string, record: unknown, rest: Partial<TimMessage> = {}) =>
  message('not read', { userId, cloudCustomData: json(record), ...rest })
const call = (actionType: number, signal: object, outer: object = {}) =>
  message(
    json({
      businessID: 1,
      actionType,
      data: json({ businessID: 'av_call', call_type: 2, ...signal }),
      ...outer,
    }),
  )

const problem = { type: 'notSupport', text: '[问题消息]' }
const unknown = { type: 'notSupport', text: '[自定义消息]' }

describe('parseCustom', () => {
  const link = { id: '7', title: '牛腱', content: '' }
  const person = { userId: '1', nickName: '沈国梁', groupName: '沪东冻品', groupPosition: '' }
  const request = {
    index: 0,
    groupId: 'g',
    handleStatus: 0,
    fromUser: '2',
    fromUserName: '',
    fromUserAvatar: '',
  }
  const post = json({ goodsName: '牛腩' })
  const policy = { offerId: '9', auditStatus: 30, goodsInfo: '牛腱', msgContent: json({ Text: '已通过' }) }

  it.each<[string, TimMessage, object]>([
    [
      'a user card without its portrait, which could be on any host',
      card('usercard', json({ ...person, faceUrl: 'https://theirs/1.jpg' })),
      { type: 'usercard', text: '[用户名片]', info: person },
    ],
    [
      'a shared link without its picture',
      card('news', { ...link, image: 'https://theirs/1.jpg' }),
      { type: 'news', text: '[新闻]', info: link },
    ],
    [
      'a link with fields of other types',
      card('videos', { id: 7, title: { toString: 1 } }),
      { type: 'videos', text: '[视频]', info: { id: '7', title: '', content: '' } },
    ],
    [
      'a post keeps its JSON text',
      card('product', post),
      { type: 'product', text: '[求购/报盘]', info: post },
    ],
    [
      'a reply notice',
      notice('10002', { topicId: '5', topicTile: '行情' }),
      { type: 'topic', text: '行情', info: { topicId: '5', topicTile: '行情' } },
    ],
    ['an audit notice', notice('10003', policy), { type: 'policy', text: '已通过', info: policy }],
    [
      'a reminder, named by its sender',
      notice('10004', { ndsInfo: '涨了' }, { userName: '价格提醒' }),
      { type: 'remind', text: '价格提醒', info: { ndsInfo: '涨了' } },
    ],
    ['a new group', word('group_create', '沈国梁创建群聊'), { type: 'group_create', text: '沈国梁创建群聊' }],
    [
      'join requests',
      { ...word('joinMember', json({ joinList: [request, request, request] })), msgId: JOIN_ROW },
      { type: 'joinMember', text: '有3人想要加入', joinList: [request, request, request] },
    ],
    [
      'an order',
      message(json({ data: 'order' }), {
        payload: { extension: json({ title: '牛腩' }), description: '两柜' },
      }),
      { type: 'order', name: 'custom', title: '牛腩', imageUrl: '', price: 0, description: '两柜' },
    ],
  ])('reads %s', (_name, sent, decoded) => {
    expect(parseCustom(sent)).toEqual([decoded])
  })

  it.each<[string, TimMessage, object]>([
    ['a text that is no JSON', message('hello'), problem],
    ['null', message('null'), problem],
    ['no custom element', message('', { customElem: undefined }), problem],
    [
      'a card sent to a system account, without a notice',
      { ...card('usercard', json({ userId: '1' })), userId: '10004' },
      problem,
    ],
    ['a notice without its text', notice('10003', { ...policy, msgContent: undefined }), problem],
    ['join requests without a list', { ...word('joinMember', '{}'), msgId: JOIN_ROW }, problem],
    ['join requests that a peer has written', word('joinMember', json({ joinList: [] })), problem],
    ['a user card that is no record', card('usercard', 'null'), problem],
    ['a link without its record', card('news', null), problem],
    ['an order without its payload', card('order'), problem],
    ['a key that nobody writes any more', card('notice', '{}'), problem],
    ['a name that every object has', card('constructor'), problem],
    ['a payload without a key', message('{}'), unknown],
    ['a number for a key', card('12'), unknown],
    [
      'a call whose data is a record',
      message(json({ businessID: 1, actionType: 1, data: { businessID: 'av_call' } })),
      problem,
    ],
  ])('survives %s', (_name, sent, decoded) => {
    expect(parseCustom(sent)).toEqual([decoded])
  })

  it.each<[string, TimMessage, object]>([
    ['an ended call', call(1, { call_end: 3725 }), { status: 'end', text: '已结束', time: '01:02:05' }],
    [
      'a call that ended at once',
      call(1, { call_end: 0 }),
      { status: 'end', text: '已结束', time: '00:00:00' },
    ],
    ['an invitation', call(1, {}), { status: 'send', text: '发起通话' }],
    [
      'a switch to audio',
      call(1, { data: { cmd: 'switchToAudio' } }),
      { status: 'change', text: '切换语音通话' },
    ],
    ['a cancelled call', call(2, {}), { status: 'cancel', text: '取消通话' }],
    ['an accepted call', call(3, {}), { status: 'call', text: '已接听' }],
    [
      'an accepted switch',
      call(3, { data: { cmd: 'switchToVideo' } }),
      { status: 'change', text: '切换视频通话' },
    ],
    ['a refused call', call(4, {}), { status: 'reject', text: '拒绝通话' }],
    ['a call that nobody took', call(5, {}), { status: 'not', text: '无应答' }],
    ['an event of later versions', call(6, {}), { text: '' }],
  ])('reads %s', (_name, sent, decoded) => {
    expect(parseCustom(sent)).toEqual([{ type: 'c2cCalling', callType: 2, ...decoded }])
  })

  it('tells group calls, which have no length, and records of other services', () => {
    expect(parseCustom(call(1, { call_end: 60 }, { groupID: 'g' }))).toEqual([
      { type: 'groupCalling', callType: 2, status: 'end', text: '结束群聊' },
    ])
    expect(parseCustom(call(1, {}, { businessID: 2 }))).toEqual([{ type: 'c2cCalling' }])
  })
})
