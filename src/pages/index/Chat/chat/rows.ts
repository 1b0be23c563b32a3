/**
 * The rows of a chat, oldest first. Rows are never changed, only replaced: a row that stays the same record
 * is not drawn again.
 */
import { hideRevoked } from '@/plugins/im/quotes'
import { asRevoked } from '@/plugins/im/records'
import { ElemType, MessageStatus, type TimMessage } from '@/plugins/im/types'
import { JOIN_ROW, keyOf } from '@/utils/messages/key'

const MERGE_SECONDS = 30

/** A centred line without portrait and sender: a revoked message, a group tip, join requests. */
export const isSystemLine = ({ status, elemType, msgId }: TimMessage) =>
  status === MessageStatus.revoked || elemType === ElemType.groupTips || msgId === JOIN_ROW

/** Whether a row goes on where the one before it stopped: it then shows no portrait and no name. */
const continues = (older: TimMessage | undefined, row: TimMessage) =>
  !!older &&
  older.sender === row.sender &&
  !isSystemLine(older) &&
  !isSystemLine(row) &&
  Math.abs(row.time - older.time) <= MERGE_SECONDS

/** The service has it. */
const isSaid = ({ status }: TimMessage) => status === MessageStatus.sent || status === MessageStatus.revoked

const withRow = (rows: TimMessage[], place: number, row: TimMessage) =>
  rows.map((other, index) => (index === place ? row : other))

/** Sets `isMerge` from `start` up to `end`, and `noPadding` of each row's older neighbour. */
function markMerges(rows: TimMessage[], start = 0, end = rows.length) {
  for (let place = Math.max(0, start); place < Math.min(end, rows.length); place++) {
    const row = rows[place]!
    const older = rows[place - 1]
    const isMerge = continues(older, row)
    if (!!row.isMerge !== isMerge) rows[place] = { ...row, isMerge }
    if (older && !!older.noPadding !== isMerge) rows[place - 1] = { ...older, noPadding: isMerge }
  }
  const last = rows[rows.length - 1]
  if (end >= rows.length && last?.noPadding) rows[rows.length - 1] = { ...last, noPadding: false }
  return rows
}

/** Puts a page of the history, which comes newest first, before the rows. These stay as they are drawn. */
export function addOlder(rows: TimMessage[], page: TimMessage[]) {
  const known = new Set(rows.map(keyOf))
  const older = page.filter(message => !message.isDeleted && !known.has(keyOf(message))).reverse()
  return [...markMerges(older), ...rows]
}

/** Adds a message at the newest end; one that is there already is replaced. */
export function addNewest(rows: TimMessage[], message: TimMessage) {
  const key = keyOf(message)
  if (rows.some(row => keyOf(row) === key)) return replaceRow(rows, key, message)
  return markMerges([...rows, message], rows.length)
}

/** The echo's row takes the record of the service. */
export function replaceRow(rows: TimMessage[], key: string, message: TimMessage) {
  const place = rows.findLastIndex(row => keyOf(row) === key)
  if (place < 0) return rows
  const { isMerge, noPadding } = rows[place]!
  return withRow(rows, place, { ...message, isMerge, noPadding })
}

/** The service has it: what others have said before stands above it. What still waits may be overtaken. */
export function placeSent(rows: TimMessage[], key: string, message: TimMessage) {
  const place = rows.findLastIndex(row => keyOf(row) === key)
  const lastSaid = rows.findLastIndex(isSaid)
  if (place < 0 || lastSaid <= place) return replaceRow(rows, key, message)
  const others = removeRows(rows, [rows[place]!.msgId])
  return markMerges(
    [...others.slice(0, lastSaid), message, ...others.slice(lastSaid)],
    lastSaid,
    lastSaid + 2,
  )
}

/** What was taken back can be read no longer, in the answers that quote it neither. */
export function revokeRow(rows: TimMessage[], msgId: string) {
  const hidden = rows.map(row => hideRevoked(row, id => id === msgId))
  const left = hidden.some((row, place) => row !== rows[place]) ? hidden : rows
  const place = left.findLastIndex(row => row.msgId === msgId)
  if (place < 0) return left
  return markMerges(withRow(left, place, asRevoked(left[place]!)), place, place + 2)
}

/** The row after a removed one may need its portrait and name again. */
export function removeRows(rows: TimMessage[], msgIds: string[]) {
  const gone = new Set(msgIds)
  const left: TimMessage[] = []
  const reopened: number[] = []
  for (const row of rows)
    if (gone.has(row.msgId)) reopened.push(left.length)
    else left.push(row)
  for (const place of new Set(reopened)) markMerges(left, place, place + 1)
  return left
}

/**
 * After a lost connection: the newest page again, as the service has it, and below it what has come since it was asked and what
 * still waits. `asked`: the rows at that time. `isWhole`: nothing is older than the page. Undefined when it does not overlap
 * the rows.
 */
export function joinNewest(rows: TimMessage[], page: TimMessage[], asked: TimMessage[], isWhole = false) {
  // What was still to go out when the page was put together may have been sent since.
  const sent = new Map(rows.filter(isSaid).map(row => [keyOf(row), row]))
  const newest = page
    .filter(message => !message.isDeleted)
    .map(message => (isSaid(message) ? message : (sent.get(keyOf(message)) ?? message)))
    .reverse()
  const keys = new Set(newest.map(keyOf))
  const isNew = (row: TimMessage) => !keys.has(keyOf(row))
  const start = rows.findIndex(row => isSaid(row) && !isNew(row))
  if (start < 0 && !isWhole && rows.some(isSaid)) return undefined
  const from = isWhole ? 0 : Math.max(start, 0)
  const older = rows.slice(0, from).filter(isNew)
  // A message that was sent since is no proof that nothing is missing before it.
  const first = newest.find(isSaid)
  if (older.some(isSaid) && first && keyOf(first) !== keyOf(rows[start]!)) return undefined
  const known = new Set(asked.map(keyOf))
  const since = rows.slice(from).filter(row => isNew(row) && (!isSaid(row) || !known.has(keyOf(row))))
  return markMerges([...older, ...newest, ...since], older.length)
}
