/** Reminders of every kind: kept, listed, and held against the day's values. */
import {
  reminders,
  RemindKind,
  type MyRemind,
  type RemindSubject,
  type UrlKey,
} from '../../src/api/info/reminders.ts'
import { nameOf } from '../dictionaries.ts'
import { isOneOf } from '../lists.ts'
import { pageOf } from '../http.ts'
import { sendReminder } from '../im/notices.ts'
import { claimEntry, findEntry, removeEntry, touch } from '../records.ts'
import { Refusal, type Router, type UserContext } from '../router.ts'
import type { State } from '../state.ts'
import { findFactor } from './factorReadings.ts'
import { futuresProducts, spotProducts, type Product } from './sample/products.ts'
import { dayNumber, latestOf, showValue } from './series.ts'
import { createStored, type Limit, type Reminder } from './state.ts'

/** What a reminder watches, as it stands now. */
export interface Subject {
  /** In the notice: its name, and a value with its unit. */
  name: string
  show: (value: number) => string
  value: number
  category?: string
  fields: RemindSubject
}

/**
 * Gives undefined for an unknown id; turning that into a refusal is left to subjectOf.
 */
type FindSubject = (id: string, now: number) => Subject | undefined

/**
 * Binds a product list, a currency and a unit, and returns the lookup for that kind of reminder.
 */
const productIn =
  (products: Product[], currency: string, unit: string): FindSubject =>
  (id, now) => {
    const product = products.find(({ skuCode }) => skuCode === id)
    if (!product) return undefined
    const { skuCode, productName, plantNo, category } = product
    const countryDesc = nameOf('goods_country', product.country)
    const { value, adRatioDesc, isAdValue } = latestOf(product.series, now)
    return {
      name: `${productName} ${countryDesc} ${plantNo}`,
      // Takes its value as an argument because a notice shows two in the same form: the current
      // price and the limit set by the user.
      show: value => `${currency}${showValue(value)}/${unit}`,
      value,
      category,
      fields: {
        skuCode,
        productName,
        plantNo,
        countryDesc,
        latestMarketPriceDesc: showValue(value),
        adRatioDesc,
        isAdValue,
      },
    }
  }

/**
 * A factor has its own unit and no category, so the list's category filter sees null for it.
 */
const factorById: FindSubject = (id, now) => {
  const factor = findFactor(id)
  if (!factor) return undefined
  const { factorName, measureUnit } = factor
  const { value, adRatioDesc, isAdValue } = latestOf(factor.series, now)
  return {
    name: factorName,
    show: value => `${showValue(value)}${measureUnit}`,
    value,
    fields: {
      factorId: factor.id,
      factorName,
      latestRecordValueDesc: showValue(value),
      adRatioDesc,
      isAdValue,
    },
  }
}

/**
 * The Record type makes a kind without a lookup a type error.
 */
const subjects: Record<UrlKey, FindSubject> = {
  [RemindKind.spot]: productIn(spotProducts, '¥', 'kg'),
  [RemindKind.futures]: productIn(futuresProducts, '$', '吨'),
  [RemindKind.factor]: factorById,
}

/**
 * Needs only the kind and the id, so save can test a subject before a reminder for it exists.
 */
function subjectOf({ kind, subjectId }: Pick<Reminder, 'kind' | 'subjectId'>, now: number) {
  const subject = subjects[kind](subjectId, now)
  if (!subject) throw new Refusal('提醒的对象不存在')
  return subject
}

const remindersOf = ({ info }: State, userId: string, kind: UrlKey) =>
  info.reminders.filter(reminder => reminder.userId === userId && reminder.kind === kind)

/**
 * Subject ids are kept as strings and compared strictly, so a numeric factor id must be converted
 * first.
 */
export const findReminder = (state: State, userId: string, kind: UrlKey, subjectId: string) =>
  remindersOf(state, userId, kind).find(reminder => reminder.subjectId === subjectId)

export const isActive = ({ max, min }: Reminder) => max.isActive || min.isActive

/** Writes to the user once for each limit that the value has newly reached. */
function notify({ im }: State, reminder: Reminder, now: number) {
  const { name, show, value } = subjectOf(reminder, now)
  // The sign lets one comparison serve both sides. With a value of 62 and a limit of 60, the upper
  // side gives 2 * 1 = 2 and is reached; the lower gives 2 * -1 = -2 and is not. Equality counts
  // as reached on both.
  const sides = [
    [reminder.max, 1, '涨至'],
    [reminder.min, -1, '跌至'],
  ] as const
  for (const [limit, direction, verb] of sides) {
    // The old flag must be read before the next line replaces it, since only a change from false
    // to true sends a notice. The flag falls back when the value retreats, so a later crossing is
    // announced again.
    const wasReached = limit.isReached
    limit.isReached = limit.isActive && limit.value !== null && (value - limit.value) * direction >= 0
    if (!limit.isReached || wasReached || !im.accounts.has(reminder.userId)) continue
    const noun = reminder.kind === RemindKind.factor ? '数值' : '报价'
    const ndsInfo = `您关注的 ${name} 最新${noun} ${show(value)}，已${verb}您设置的 ${show(limit.value!)}。`
    sendReminder(im, reminder.userId, { ndsInfo })
  }
}

/** Values change with the day. */
export function remindOfNewDay(state: State) {
  const now = state.now()
  // The first call of a day does the work and later ones return here. Only the current value is
  // compared, so days that pass between two calls are not looked at.
  if (state.info.remindedDay === dayNumber(now)) return
  state.info.remindedDay = dayNumber(now)
  for (const reminder of state.info.reminders) notify(state, reminder, now)
}

function readLimit(sent: unknown, isActive: unknown, old?: Limit): Limit {
  // Undefined, null and an empty string all mean no limit, while 0 remains a real one.
  const value = (sent ?? '') === '' ? null : Number(sent)
  // The negated form also catches NaN, for which every comparison is false, so text that is not a
  // number is refused along with negative and infinite values.
  if (value !== null && !(value >= 0 && value < Infinity)) throw new Refusal('请输入正确的数值')
  // The reached mark survives only while the value stays the same: saving 999 again sends nothing
  // new, but a changed limit starts unreached and can be announced at once. A limit without a
  // value cannot be active.
  return {
    value,
    isActive: Boolean(isActive) && value !== null,
    isReached: old?.value === value && old.isReached,
  }
}

function rowOf(reminder: Reminder, now: number): MyRemind {
  const { id, version, max, min } = reminder
  return {
    ...subjectOf(reminder, now).fields,
    id,
    version,
    valueMax: max.value,
    valueMaxDesc: max.value === null ? '' : showValue(max.value),
    isValueMaxActive: max.isActive,
    valueMin: min.value,
    valueMinDesc: min.value === null ? '' : showValue(min.value),
    isValueMinActive: min.isActive,
  }
}

export function serveReminders({ serve }: Router<UserContext>) {
  for (const kind of Object.values(RemindKind)) {
    const api = reminders[kind]
    // Filters the user's reminders into a new array, so a change of membership has to be made on
    // state.info.reminders itself.
    const own = ({ state, userId }: UserContext) => remindersOf(state, userId, kind)

    serve(api.load, (context, { id }) => rowOf(findEntry(own(context), id), context.now))

    serve(api.list, (context, query) => {
      const rows = own(context)
        .filter(reminder => isOneOf(query.goodsCategory, subjectOf(reminder, context.now).category ?? null))
        .map(reminder => rowOf(reminder, context.now))
      return pageOf(rows, query)
    })

    serve(api.save, (context, body) => {
      const { state, userId, now } = context
      const subjectId = String((kind === RemindKind.factor ? body.factorId : body.skuCode) ?? '')
      // Called only for its refusal: an unknown subject stops the request before anything is
      // stored.
      subjectOf({ kind, subjectId }, now)
      // With an id, the entry must be the user's own and its version current. Without one, an
      // existing reminder for the same subject is updated, which keeps it to one for each user and
      // subject.
      const old = body.id ? claimEntry(own(context), body) : findReminder(state, userId, kind, subjectId)
      // Both limits are read before the reminder is touched, so a refused number leaves it as it
      // was.
      const limits = {
        max: readLimit(body.valueMax, body.isValueMaxActive, old?.max),
        min: readLimit(body.valueMin, body.isValueMinActive, old?.min),
      }
      // Writes into the stored object when there is one, so it keeps its place in the list;
      // otherwise a new one is made and added below.
      const reminder = Object.assign(
        old ?? { ...createStored(state.info, now), userId, kind, subjectId },
        limits,
      )
      if (old) touch(old, now)
      else state.info.reminders.unshift(reminder)
      // Comes last, when the new limits are in place: a limit that the value has already passed is
      // announced right away, not on the next day.
      notify(state, reminder, now)
      return null
    })

    serve(api.remove, (context, key) => {
      // Claims the entry among the user's own, then removes it from the shared list, as own
      // returns a copy.
      removeEntry(context.state.info.reminders, claimEntry(own(context), key))
      return null
    })
  }
}
