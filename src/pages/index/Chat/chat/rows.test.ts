import { describe, expect, it } from 'vitest'
import { ElemType, MessageStatus, type TimMessage } from '@/plugins/im/types'
import { quoteOf } from '@/plugins/im/quotes'
import { textOf } from '@/utils/messages/text'
import { addNewest, addOlder, joinNewest, removeRows, replaceRow, revokeRow } from './rows'

/** `a1@20`: message a1 of sender a, 20 seconds after the start. */
function message(text: string, rest: Partial<TimMessage> = {}): TimMessage {
  const [msgId = '', time = '0'] = text.split('@')
  return {
    msgId,
    sender: msgId.charAt(0),
    time: Number(time),
    elemType: ElemType.text,
    status: MessageStatus.sent,
    textElem: { msg: msgId },
    userName: '',
    friendRemark: '',
    userAvatar: '',
    isSelf: false,
    ...rest,
  }
}
const tip = (text: string) => message(text, { elemType: ElemType.groupTips })
const list = (text: string) => text.split(' ').map(part => message(part))
/** Newest first, as the service answers. */
const page = (text: string) => list(text).toReversed()

/** `+` continues the row before; `_` is followed by a continuation. */
const draw = (rows: TimMessage[] | undefined) =>
  rows?.map(row => (row.isMerge ? '+' : '') + row.msgId + (row.noPadding ? '_' : '')).join(' ')

describe('rows that join', () => {
  it.each<[string, TimMessage[], string]>([
    ['30 seconds apart', page('a1@0 a2@30 a3@61'), 'a1_ +a2 a3'],
    ['another sender', page('a1 b1 a2'), 'a1 b1 a2'],
    ['a group tip, and what follows it', [message('a3'), tip('a2'), message('a1')], 'a1 a2 a3'],
    [
      'a deleted message between',
      [message('a2'), message('b1', { isDeleted: true }), message('a1')],
      'a1_ +a2',
    ],
  ])('%s', (_name, answered, drawn) => {
    expect(draw(addOlder([], answered))).toBe(drawn)
  })

  it('a new message joins the newest row only', () => {
    const rows = addOlder([], page('a1 b1'))
    expect(draw(addNewest(rows, message('a2')))).toBe('a1 b1 a2')
    expect(draw(addNewest(rows, message('b2')))).toBe('a1 b1_ +b2')
    expect(draw(addNewest([], message('a1')))).toBe('a1')
  })
})

describe('older pages', () => {
  it('leave the rows as they are, and bring no doubles', () => {
    const rows = addOlder([], page('a3 a4'))
    const more = addOlder(rows, page('a1 a2 a3'))
    expect(draw(more)).toBe('a1_ +a2 a3_ +a4')
    expect(more.slice(2)).toEqual(rows)
    expect(more[2]).toBe(rows[0])
  })
})

describe('the life of an own message', () => {
  const echo = message('e1', { createMessageId: 'e1', status: MessageStatus.sending })
  const sent = message('a9', { createMessageId: 'e1' })

  it('the record takes the place of its echo, with its marks', () => {
    const rows = addNewest(addNewest(addNewest([], echo), message('e2')), message('b1'))
    const after = replaceRow(rows, 'e1', sent)
    expect(draw(after)).toBe('a9_ +e2 b1')
    expect(after[0]!.status).toBe(MessageStatus.sent)
  })

  it('stands once, whichever way it comes', () => {
    expect(draw(addNewest(addNewest([], echo), sent))).toBe('a9')
    expect(draw(joinNewest([echo], [sent], [echo]))).toBe('a9')
    expect(draw(joinNewest([sent], [echo], [echo])), 'sent before the page came').toBe('a9')
  })

  it('an answer for a row that is gone changes nothing', () => {
    const rows = list('a1')
    expect(replaceRow(rows, 'e1', sent)).toBe(rows)
  })
})

describe('removing and revoking', () => {
  const rows = addOlder([], page('a1 a2 b1 a3 a4'))

  it.each([
    ['the first of a pair', ['a1'], 'a2 b1 a3_ +a4'],
    ['the second of a pair', ['a2'], 'a1 b1 a3_ +a4'],
    ['what stood between two', ['b1'], 'a1_ +a2_ +a3_ +a4'],
    ['the newest', ['a4'], 'a1_ +a2 b1 a3'],
    ['several', ['a1', 'a2', 'a3'], 'b1 a4'],
    ['none that is loaded', ['x'], 'a1_ +a2 b1 a3_ +a4'],
  ])('%s', (_name, ids, drawn) => expect(draw(removeRows(rows, ids))).toBe(drawn))

  it('the newest message, and the only one, can be revoked', () => {
    expect(draw(revokeRow(rows, 'a4'))).toBe('a1_ +a2 b1 a3 a4')
    expect(revokeRow(list('a1'), 'a1')).toMatchObject([
      { status: MessageStatus.revoked, textElem: undefined },
    ])
  })

  it('a revoked message is gone, and the next one shows its own name', () => {
    const after = revokeRow(rows, 'a3')
    expect(draw(after)).toBe('a1_ +a2 b1 a3 a4')
    expect(after[3]).toMatchObject({ status: MessageStatus.revoked, elemType: ElemType.text })
    expect(after[3]!.textElem).toBeUndefined()
    const record = message('a1', { mergerElem: { title: '底价', abstractList: ['沈国梁: 52 元'] } })
    expect(JSON.stringify(revokeRow([record], 'a1'))).not.toMatch(/底价|52/)
    expect(revokeRow(rows, 'x')).toBe(rows)
  })

  it('its words go from the answers to it, also where it is not loaded itself', () => {
    const quote = { ...message('a1'), textElem: { msg: '38元给你' } }
    const answer = message('b1', { textElem: [{ msg: '行' }, { data: JSON.stringify({ quote }) }] })
    for (const rows of [[answer], [quote, answer]]) {
      const after = revokeRow(rows, 'a1')
      expect(JSON.stringify(after)).not.toContain('38元给你')
      expect(textOf(after.at(-1)!)).toBe('行')
      expect(quoteOf(after.at(-1)!)).toMatchObject({ msgId: 'a1', status: MessageStatus.revoked })
    }
  })
})

describe('after a lost connection', () => {
  it.each<[string, string, string, string | undefined, string?, boolean?]>([
    ['what was missed is added', 'a1 b1', 'a1 b1 a2 a3', 'a1 b1 a2_ +a3'],
    ['what another phone has deleted goes', 'a1 b1 a2', 'a1 b1', 'a1 b1'],
    ['also the oldest one, when that is all', 'a1 b1 a2', 'b1 a2', 'b1 a2', 'a1 b1 a2', true],
    ['what has come since the page was asked stays', 'a1 b1 a2', 'a1 b1', 'a1 b1 a2', 'a1 b1'],
    ['also between rows that came live', 'a1 a9', 'a1 b1 b2 a9', 'a1 b1_ +b2 a9'],
    ['an empty chat takes the page', '', 'a1 b1', 'a1 b1'],
    ['too much was missed to join', 'a1', 'b1 b2', undefined],
    ['also when an own message has gone out since', 'a1 a9', 'b1 b2 a9', undefined],
  ])('%s', (_name, rows, newest, drawn, asked = rows, isWhole = false) => {
    const all = rows ? addOlder([], page(rows)) : []
    expect(draw(joinNewest(all, page(newest), page(asked), isWhole))).toBe(drawn)
  })
})
