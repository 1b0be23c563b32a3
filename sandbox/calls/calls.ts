import type { TrtAnswer, TrtCallEvent } from '../../src/plugins/calling/types.ts'
import type { Order } from '../../src/plugins/calling/webrtc/protocol.ts'
import { refuseSending } from '../im/chats.ts'
import type { State } from '../state.ts'
import { postCallRecord } from './record.ts'
import { RING_MS, type Call, type Person, type Phone } from './state.ts'

type Leaving = Exclude<TrtCallEvent['type'], 'onInvited' | 'onUserEnter'>

const done: TrtAnswer = { code: 0 }
const refusal = (errMsg: string): TrtAnswer => ({ code: 20_100, errMsg })

const phonesOf = ({ calls: { phones } }: State, { userId, phone }: Person) =>
  phone ? [phone] : [...phones].filter(other => other.userId === userId)

function tell(state: State, { callId }: Call, person: Person, event: TrtCallEvent) {
  for (const phone of phonesOf(state, person)) phone.send({ is: 'event', callId, event })
}

const invite = ({ callId, type, groupId, inviter, invitees }: Call, phone: Phone) =>
  phone.send({
    is: 'event',
    callId,
    event: { type: 'onInvited', calltype: type, userId: inviter, userIds: invitees, groupId },
  })

/** Takes somebody out of the call, tells everybody, and ends the call when nobody is left to talk to. */
function remove(state: State, call: Call, userId: string, type: Leaving) {
  const { people, inviter } = call
  const person = people.get(userId)
  if (!person) return
  // Nobody joins a call whose caller has gone.
  const withdrawn = userId === inviter ? [...people.values()].filter(({ phone }) => !phone) : []
  const gone = [person, ...withdrawn]
  for (const { userId: id, deadline } of gone) {
    clearTimeout(deadline)
    people.delete(id)
  }
  for (const other of gone)
    if (!other.phone)
      tell(state, call, other, { type: type === 'onTimeOut' ? type : 'onCancel', userId: inviter })
  for (const other of people.values())
    for (const { userId: id } of gone)
      tell(state, call, other, { type: id === userId ? type : 'onCancel', userId: id })

  if (people.size > 1) return
  state.calls.calls.delete(call.callId)
  for (const { phone } of people.values()) phone?.send({ is: 'over', callId: call.callId })
  postCallRecord(state, call, type)
}

const isBusy = ({ calls: { calls } }: State, userId: string) =>
  [...calls.values()].some(({ people }) => people.has(userId))

/** Who may write to somebody may call him; in a group, its members. */
function refuseCall(state: State, userId: string, { userIdList, type, groupId }: Order & { is: 'call' }) {
  const account = state.im.accounts.get(userId)
  if (!account || !userIdList.length || ![1, 2].includes(type)) return refusal('通话请求无效')
  if (!groupId) return refuseSending(state.im, account, { userId: userIdList[0]! })
  const members = state.im.groups.get(groupId)?.members
  if (!userIdList.every(id => members?.has(id))) return refusal('对方不是该群成员')
  return refuseSending(state.im, account, { groupId })
}

function place(state: State, phone: Phone, order: Order & { is: 'call' }): TrtAnswer {
  const { callId, type, groupId } = order
  const { calls } = state.calls
  const inviter = phone.userId
  const invitees = [...new Set(order.userIdList)].filter(id => id !== inviter)
  if (!groupId) invitees.splice(1)
  const refused = refuseCall(state, inviter, { ...order, userIdList: invitees })
  if (refused) return refused
  if (calls.has(callId) || isBusy(state, inviter)) return refusal('你正在通话中')

  const call: Call = {
    callId,
    type,
    groupId,
    inviter,
    invitees,
    invitedAt: state.now(),
    reached: new Set(),
    people: new Map([[inviter, { userId: inviter, phone }]]),
  }
  const free = invitees.filter(userId => !isBusy(state, userId))
  if (!free.length) {
    // They find it as a missed call.
    postCallRecord(state, call, 'onTimeOut')
    return refusal('对方忙线中')
  }
  calls.set(callId, call)
  for (const userId of free) {
    const deadline = setTimeout(() => remove(state, call, userId, 'onTimeOut'), RING_MS)
    call.people.set(userId, { userId, deadline })
  }
  for (const userId of free) for (const ringing of phonesOf(state, { userId })) invite(call, ringing)
  for (const userId of invitees)
    if (!free.includes(userId)) tell(state, call, { userId: inviter, phone }, { type: 'onReject', userId })
  return done
}

function accept(state: State, phone: Phone, call: Call | undefined): TrtAnswer {
  const me = call?.people.get(phone.userId)
  if (!call || !me || me.phone) return refusal('通话已结束')
  clearTimeout(me.deadline)
  const others = phonesOf(state, me).filter(other => other !== phone)
  me.phone = phone
  call.answeredAt ??= state.now()
  call.reached.add(me.userId)
  for (const other of others)
    other.send({ is: 'event', callId: call.callId, event: { type: 'onCancel', userId: call.inviter } })
  for (const other of call.people.values())
    if (other.phone && other !== me) {
      tell(state, call, other, { type: 'onUserEnter', userId: me.userId })
      tell(state, call, me, { type: 'onUserEnter', userId: other.userId })
    }
  return done
}

function leave(state: State, phone: Phone, call: Call | undefined) {
  const me = call?.people.get(phone.userId)
  if (!call || !me) return
  if (!me.phone) {
    call.reached.add(me.userId)
    remove(state, call, me.userId, 'onReject')
  } else if (me.phone === phone)
    remove(state, call, me.userId, call.answeredAt === undefined ? 'onCancel' : 'onUserLeave')
}

/** Does what a phone asks for. */
export function handleOrder(state: State, phone: Phone, order: Order) {
  const { callId } = order
  const call = state.calls.calls.get(callId)
  const answer = (result: TrtAnswer) => phone.send({ is: 'answer', callId, ...result })
  if (order.is === 'call') answer(place(state, phone, order))
  if (order.is === 'accept') answer(accept(state, phone, call))
  if (order.is === 'leave') leave(state, phone, call)
  if (order.is === 'signal' && call?.people.get(phone.userId)?.phone === phone)
    call.people.get(order.to)?.phone?.send({ is: 'signal', callId, from: phone.userId, signal: order.signal })
}

/** A phone is there: what is ringing for its user rings on it, too. */
export function addPhone(state: State, phone: Phone) {
  state.calls.phones.add(phone)
  for (const call of state.calls.calls.values()) {
    const me = call.people.get(phone.userId)
    if (me && !me.phone) invite(call, phone)
  }
}

/** A phone is gone for good. */
export function removePhone(state: State, phone: Phone) {
  state.calls.phones.delete(phone)
  for (const call of state.calls.calls.values())
    if (call.people.get(phone.userId)?.phone === phone) leave(state, phone, call)
}
