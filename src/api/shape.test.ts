/** Through real declarations, so that the types' way into the build is tried as well. */
import { expect, test } from 'vitest'
import { setTransport } from './endpoint'
import { acceptedWith, isAccepted, type ApiEnvelope } from './envelope'
import * as salesOrder from './erp/salesOrder'
import { payment } from './erp/settlement'
import * as storage from './erp/storage'
import * as supplier from './erp/supplier'
import { toShape, type Shape } from './shape'
import { loginAfter } from './uac/user'

const answerWith = (result: unknown) => setTransport(async () => acceptedWith(result))

test.each<[Shape, given: unknown, shaped: unknown]>([
  ['text', 10001, '10001'],
  ['text', { a: 1 }, ''],
  ['number', '12.50', 12.5],
  ['number', '5,200', '5,200'],
  ['number', '90071992547409931', '90071992547409931'],
  [['nullable', 'number'], '', null],
  [['nullable', 'number'], 0, 0],
  [['nullable', 'scalar'], undefined, null],
  [['optional', 'text'], null, undefined],
  [['optional', ['nullable', 'text']], null, null],
  ['flag', 1, true],
  ['flag', '0', false],
  [['list', 'text'], 'none', []],
  [
    ['list', ['nullable', 'number']],
    [1, null, 3],
    [1, null, 3],
  ],
  [['list', { name: 'text' }], [null, { more: null }], [{ name: '', more: null }]],
  [{ user: { tags: ['list', 'text'] } }, { user: null }, { user: { tags: [] } }],
])('as %j, %j is %j', (shape, given, shaped) => {
  expect(toShape(given, shape)).toEqual(shaped)
})

test('a tree is shaped at every depth', async () => {
  answerWith({
    loginAuthDto: { serviceUserId: 10001 },
    menuList: [{ url: '/a', subMenu: [{ url: '/b', subMenu: [null, { url: null }] }] }],
    authCodeSet: null,
  })
  expect((await loginAfter()).result).toMatchObject({
    loginAuthDto: { serviceUserId: '10001', nickName: '' },
    menuList: [{ subMenu: [{ subMenu: [{ url: '' }] }] }],
    authCodeSet: [],
  })
})

test('translated fields are shaped under our names', async () => {
  answerWith({ paymentVos: { list: [{ payeeName: null, paymentOrderNo: 7 }] } })
  const { result } = await payment.list({})
  expect(result?.settlementPage?.list).toMatchObject([{ partnerName: '', settlementNo: '7' }])
})

test('a switch that comes as a text is off when it says 0', async () => {
  answerWith({ isActive: '0' })
  expect((await supplier.load('1')).result?.isActive).toBe(0)
})

test.each<[string, () => Promise<ApiEnvelope>, boolean]>([
  ['a list is empty', () => salesOrder.settlements('1'), true],
  ['a page with totals is empty', () => salesOrder.list({}), true],
  ['an action is done', () => storage.remove({ id: '1' }), true],
  ['a record is not known', () => storage.load('1'), false],
])('without a result, %s', async (_, call, isTaken) => {
  answerWith(null)
  expect(isAccepted(await call())).toBe(isTaken)
})
