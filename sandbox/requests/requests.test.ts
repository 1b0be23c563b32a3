import { expect, test, vi } from 'vitest'
import type { Declaration } from '@/api/endpoint'
import * as customer from '@/api/erp/customer'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as futuresSale from '@/api/erp/futuresSale'
import * as goods from '@/api/erp/goods'
import * as purchaseOrder from '@/api/erp/purchaseOrder'
import * as purchaseReturn from '@/api/erp/purchaseReturn'
import * as salesOrder from '@/api/erp/salesOrder'
import * as salesReturn from '@/api/erp/salesReturn'
import { collection } from '@/api/erp/settlement'
import * as supplier from '@/api/erp/supplier'
import * as market from '@/api/social/business'
import * as focusGoods from '@/api/social/focusGoods'
import * as moments from '@/api/social/friendCircle'
import * as topics from '@/api/social/topic'
import * as account from '@/api/uac/account'
import * as user from '@/api/uac/user'
import { getItem } from '@/shell/storage'
import { NO_ROW } from '../erp/access.ts'
import { openCompany, saved } from '../erp/testing.ts'
import { connectInMemory } from '../im/memorySocket.ts'
import { signUser } from '../im/signature.ts'
import { connectIm } from '../im/socket.ts'
import { WRONG_SHAPE } from '../router.ts'
import type { State } from '../state.ts'
import { encodeState } from '../stateFile.ts'
import { done, startSandbox } from '../testing.ts'
import { requestShapes, type RequestShape } from './shapes.ts'

type Call = { declaration: Declaration }

function callsIn(value: unknown): Call[] {
  if (typeof value === 'function') return 'declaration' in value ? [value as unknown as Call] : []
  return value && typeof value === 'object' ? Object.values(value).flatMap(callsIn) : []
}
const calls = callsIn(
  import.meta.glob(['@/api/**/*.ts', '!@/api/**/*.test.ts', '!@/api/http.ts'], { eager: true }),
)

const firstOf = <Value>(choices: true | Value[], any: Value) => (choices === true ? any : choices[0])

/** A text that the field takes: the sandbox shows pictures of its own store alone. */
const textFor = (name: string) => (/url$/i.test(name) ? '/oss/files/1.jpg' : '1')

/** With every field. */
function exampleOf({ fields, rows, texts, numbers, isFlag }: RequestShape, text = '1'): unknown {
  if (fields)
    return Object.fromEntries(
      Object.entries(fields).map(([name, field]) => [name, exampleOf(field, textFor(name))]),
    )
  if (rows) return [exampleOf(rows, text)]
  return numbers ? firstOf(numbers, 1) : texts ? firstOf(texts, text) : isFlag ? true : null
}

type Spoil = (value: unknown, shape: RequestShape) => unknown[]

/** Each is the value with one thing replaced, and the way to that. */
function* variantsOf(value: unknown, shape: RequestShape, spoil: Spoil): Generator<[string, unknown]> {
  for (const other of spoil(value, shape)) yield [` = ${JSON.stringify(other)}`, other]
  for (const [name, field] of typeof value === 'object' ? Object.entries(value ?? {}) : []) {
    const inner = Array.isArray(value) ? shape.rows : shape.fields?.[name]
    for (const [way, other] of inner ? variantsOf(field, inner, spoil) : [])
      yield [`.${name}${way}`, Object.assign(Array.isArray(value) ? [] : {}, value, { [name]: other })]
  }
}

const wrongKind: Spoil = (_, { isAny, fields, texts, numbers }) =>
  isAny ? [] : [fields ? 'text' : { a: 1 }, ...(texts && !numbers ? [7] : [])]

const oddValue: Spoil = value => [undefined, null, ...(typeof value === 'object' ? [] : ['constructor', -1])]

/** Past the app's client, which would not send it. */
async function send({ declaration: { method, path, place } }: Call, record: unknown, inPath = '1') {
  const query = place === 'query' ? `?${new URLSearchParams(JSON.parse(JSON.stringify(record ?? {})))}` : ''
  const answer = await fetch(new URL(path.replaceAll(/:\w+/g, inPath) + query, 'http://sandbox'), {
    method,
    headers: { Authorization: `Bearer ${getItem('access_token')}` },
    body: place === 'body' ? JSON.stringify(record) : undefined,
  })
  return answer.ok ? await answer.json() : { crash: answer.status }
}

const shapeOf = ({ declaration }: Call) => requestShapes.calls[declaration.path]

/** The calls with their examples, and requests that are accepted as they stand, and so reach the end of a handler. */
async function openRequests() {
  const us = await openCompany()
  const purchase = await saved(purchaseOrder.save(us.purchase(9000, 50)))
  const contract = await saved(futuresPurchase.save(us.contract(9000, 5)))
  const sale = await saved(salesOrder.save(us.toCustomer(us.drawn(60, [[purchase, 4000]]))))
  const onExample = (call: Call, fields: object) => ({ ...(exampleOf(shapeOf(call)!) as object), ...fields })
  const extras = { cntrNo: 'MNBU1234567', memo: '急', feeInfo: [{ feeType: '运费', fee: 1 }] }
  const noKey = { id: undefined, version: undefined }
  const { nickName } = await done(user.loadProfile('20010'))
  const valid: [Call, object][] = [
    [purchaseOrder.save, { ...us.purchase(1, 50), ...extras }],
    [futuresPurchase.save, us.contract(1, 5)],
    [futuresSale.save, us.saleAhead(contract, 1, 55)],
    [salesOrder.save, { ...us.toCustomer(us.drawn(60, [[purchase, 1]])), ...extras }],
    [salesReturn.save, us.toCustomer(us.drawn(60, [[sale, 1]]))],
    [purchaseReturn.save, us.toSupplier(us.drawn(50, [[purchase, 1]]))],
    [collection.save, us.settlement(us.customerIds[0], 1, { [sale]: 1 })],
    [goods.save, onExample(goods.save, { ...noKey, goodsNo: '', supplierId: null })],
    [
      customer.save,
      onExample(customer.save, {
        ...noKey,
        customerNo: '',
        customerCategory: us.books.categories[0]!.id,
        defaultBusinessUserId: null,
      }),
    ],
    [supplier.save, onExample(supplier.save, { ...noKey, supplierNo: '' })],
    [market.save, onExample(market.save, { ...noKey, businessTags: [{ businessTag: 10 }] })],
    [focusGoods.save, onExample(focusGoods.save, noKey)],
    [topics.save, onExample(topics.save, noKey)],
    [moments.save, onExample(moments.save, {})],
    [account.modify, onExample(account.modify, { nickName })],
    [user.finishBootstrap, onExample(user.finishBootstrap, { nickName })],
  ]
  for (const [call, body] of valid)
    expect(await send(call, body), call.declaration.path).toMatchObject({ message: '操作成功' })
  const examples = calls.filter(shapeOf).map((call): [Call, unknown] => [call, exampleOf(shapeOf(call)!)])
  return { state: us.state, valid, examples }
}

const isUnchanged = (state: State, before: Buffer) => encodeState(state).equals(before)

test('a body with one field of the wrong kind is refused by every call, and changes nothing', async () => {
  const { state, valid, examples } = await openRequests()
  const before = encodeState(state)
  const taken: string[] = []
  for (const [call, body] of [...valid, ...examples].filter(([call]) => call.declaration.place === 'body'))
    for (const [way, variant] of variantsOf(body, shapeOf(call)!, wrongKind))
      if ((await send(call, variant)).code !== WRONG_SHAPE) taken.push(call.declaration.path + way)
  expect(taken).toEqual([])
  expect(isUnchanged(state, before)).toBe(true)
}, 120_000)

test('every call is served, and outlives a field that is missing, null or odd; what it stores breaks no other', async () => {
  const { valid, examples } = await openRequests()
  vi.spyOn(console, 'error').mockReturnValue()
  const broken: string[] = []
  async function attempt(call: Call, way: string, ...request: [record: unknown, inPath?: string]) {
    const { crash, message } = await send(call, ...request)
    if (crash || message === NO_ROW) broken.push(`${call.declaration.path}${way}: ${crash ?? message}`)
  }
  for (const [call, body] of [...examples, ...valid])
    for (const [way, variant] of variantsOf(body, shapeOf(call)!, oddValue)) await attempt(call, way, variant)
  for (const [call, body] of examples) await attempt(call, ' afterwards', body)
  for (const call of calls.filter(call => !shapeOf(call)))
    for (const inPath of ['1', 'constructor']) await attempt(call, ` with ${inPath}`, undefined, inPath)
  expect(broken).toEqual([])
}, 120_000)

test('what a declaration does not name is not stored, and a number may come as a text', async () => {
  const { books, purchase } = await openCompany()
  const attachmentInfo = [{ url: '/a.jpg', fileSize: '12', secret: { a: 1 } }]
  await saved(
    purchaseOrder.save({ ...purchase(1, 50), customerName: 7, scenes: '2', attachmentInfo } as never),
  )
  expect(books.trades[0]!.attachments).toEqual([{ url: '/a.jpg', fileSize: 12 }])
  expect(await account.modify({ type: 1, nickName: 7 } as never)).toMatchObject({
    message: '请求参数不正确 nickName',
  })
  await done(account.modify({ type: 1, selfSignature: null } as never))
})

test('messaging refuses every operation with one argument of the wrong kind, and changes nothing', async () => {
  const { state } = startSandbox('20001')
  const { phone, service } = connectInMemory()
  connectIm(service, state.im)
  let take = (_answer: { code: number; errMsg?: string }) => {}
  phone.addEventListener('message', ({ data }) => {
    const { answer } = JSON.parse(String(data))
    if (answer) take(answer)
  })
  const ask = (op: string, args: unknown) =>
    new Promise<Parameters<typeof take>[0]>(resolve => {
      take = resolve
      phone.send(JSON.stringify({ id: 1, op, args }))
    })
  const signIn = { userId: '20001', userSig: signUser(state.im, '20001'), device: 'd', epoch: '', seq: 0 }
  expect(await ask('login', signIn)).toMatchObject({ code: 0 })

  const before = encodeState(state)
  const taken: string[] = []
  for (const [op, shape] of Object.entries(requestShapes.frames.im.fields!).filter(
    ([, { fields }]) => fields,
  ))
    for (const [way, variant] of variantsOf(exampleOf(shape), shape, wrongKind))
      if ((await ask(op, variant)).errMsg !== '请求无效') taken.push(op + way)
  expect(taken).toEqual([])
  expect(isUnchanged(state, before)).toBe(true)
})
