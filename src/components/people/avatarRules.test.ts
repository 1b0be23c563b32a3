import { describe, expect, it } from 'vitest'
import { personToOpen, resolveAvatar } from './avatarRules'

const face = 'https://oss/face/7.png'

describe('the face of a record', () => {
  it.each([
    [
      'contact',
      { friendRemark: 'lin 晓燕', userId: '7', userFullInfo: { userName: '林晓燕', userAvatar: face } },
      { nickName: 'L', showName: 'lin 晓燕', isImg: true, avatarImg: face },
    ],
    [
      'contact',
      { friendRemark: '', userId: '7', userFullInfo: { userName: '林晓燕', userAvatar: '' } },
      { nickName: '林', showName: '林晓燕', isImg: false },
    ],
    ['conversation', { avatar: 'face.png' }, { nickName: 'T', showName: '', isImg: false }],
    ['conversation', { showName: '' }, { nickName: '', isImg: false }],
    ['conversation', { showName: '🐂 牛肉群' }, { nickName: '🐂' }],
    ['chat', { sender: '@TIM#SYSTEM' }, { nickName: '系', showName: '系统消息' }],
    ['invite', { fromUser: '7', fromUserAvatar: face }, { avatarImg: face, isImg: true, showName: '7' }],
    ['userInfo', { faceUrl: '/static/face.png', nickName: '顾雅琴' }, { isImg: false, nickName: '顾' }],
  ])('%s %j', (type, record, expected) => {
    expect(resolveAvatar(type, record)).toMatchObject(expected)
  })

  it('is nothing for another kind of record', () => {
    expect(resolveAvatar('', { nickName: '顾雅琴' })).toBeUndefined()
    expect(resolveAvatar('constructor', {})).toBeUndefined()
  })
})

it.each([
  ['detail', { userId: '7', friendId: '8' }, '7'],
  ['friendDetail', { userId: '7', friendId: '8' }, '8'],
  ['chat', { userId: '7', sender: '9' }, '9'],
  ['chat', { userId: 7 }, '7'],
  ['detail', { userId: '10002' }, undefined],
  ['detail', { userId: 10003 }, undefined],
  ['chat', { sender: 'service' }, undefined],
  ['detail', { userId: 10004 }, '10004'],
  ['detail', {}, undefined],
  ['none', { userId: '7' }, undefined],
])('a tap of the kind %s on %j opens %s', (handleType, record, id) => {
  expect(personToOpen(handleType, record, 'service')).toBe(id)
})
