import { describe, expect, it } from 'vitest'
import type { TimConversation, TimMessage } from '@/plugins/im/types'
import { nameOf } from './names'
import { previewOf } from './preview'
import { quoteOf } from '@/plugins/im/quotes'
import { tipPieces } from './tips'

const lin = { userId: '2', userName: '林晓燕', friendRemark: '小林' }
const zhou = { userId: '3', userName: '周文博', friendRemark: '' }
const ma = { userId: '5', userName: '', friendRemark: '' }
const tip = (type: number) => ({ type, opMember: ma, memberList: [lin, zhou] })
const quoting = [
  { msg: '可以' },
  { data: '{"quote":{"msgId":"q","elemType":1,"textElem":{"msg":""}}}' },
] as TimMessage['textElem']

const conversation = (type: number, message: object) =>
  ({
    type,
    showName: '牛肉群',
    lastMessage: { status: 2, userName: '沈国梁', ...message },
  }) as TimConversation

describe('previewOf', () => {
  it.each<[number, object, string]>([
    [1, { elemType: 1, textElem: { msg: '有货' } }, '有货'],
    [2, { elemType: 1, textElem: quoting }, '沈国梁:可以'],
    [2, { elemType: 3 }, '沈国梁:[图片]'],
    [1, { elemType: 10 }, '[聊天记录]'],
    [1, { elemType: 99 }, ''],
    [2, { elemType: 2, customElem: { customMsg: '{"data":"quot","extension":{}}' } }, '沈国梁:[行情]'],
    [
      2,
      { elemType: 2, customElem: { customMsg: '{"data":"order"}' }, payload: { extension: '{}' } },
      '沈国梁:',
    ],
    [2, { elemType: 9, groupTipsElem: tip(2) }, '5邀请小林,周文博加入了群聊'],
    [2, { elemType: 1, status: 6, textElem: { msg: '有货' } }, '沈国梁撤回了一条消息'],
    [1, { elemType: 1, status: 6, isSelf: true }, '沈国梁撤回了一条消息'],
  ])('in a chat of type %i, %j reads %s', (type, message, preview) => {
    expect(previewOf(conversation(type, message))).toBe(preview)
  })
})

describe('tipPieces', () => {
  const join = (type: number) =>
    tipPieces(tip(type))
      .map(({ text, userId }) => (userId ? `<${text}>` : text))
      .join('')

  it.each([
    [1, '<小林>,<周文博>加入了群聊'],
    [2, '<5>邀请小林周文博'],
    [3, '<5>退出了群聊'],
    [4, '<小林>,<周文博>被<5>移出群聊'],
    [5, '<5>将<小林><周文博>设为管理员'],
    [6, '<小林>,<周文博>管理员被<5>撤销'],
    [7, '<5>修改群组资料'],
    [8, ''],
  ])('type %i reads %s', (type, line) => expect(join(type)).toBe(line))
})

describe('nameOf', () => {
  it.each([
    [{ friendRemark: '小林', userName: '林晓燕' }, '小林'],
    [{ friendRemark: '', userFullInfo: { userName: '林晓燕' }, userId: '2' }, '林晓燕'],
    [{ userName: '', userId: '2', sender: '9' }, '2'],
    [{ userName: '', sender: '9' }, '9'],
    // An own message in the chat with 2.
    [{ userName: '', userId: '2', sender: '9', isSelf: true }, '9'],
  ])('%j is called %s', (record, name) => expect(nameOf(record)).toBe(name))
})

describe('quoteOf', () => {
  it.each([
    [quoting, 'q'],
    [{ msg: 'no quote' }, undefined],
    [[{ msg: '' }, { data: 'broken' }], undefined],
    [[{ msg: '' }], undefined],
    [[{ msg: '' }, { data: '{"quote":{"msgId":"q","elemType":2,"userId":"10003"}}' }], undefined],
  ])('%j quotes %s', (textElem, id) => {
    expect(quoteOf({ textElem: textElem as TimMessage['textElem'] })?.msgId).toBe(id)
  })
})
