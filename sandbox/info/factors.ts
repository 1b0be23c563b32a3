/** The factor library: lists, one factor with its figures, its chart and its history. */
import * as api from '../../src/api/info/factors.ts'
import { RemindKind } from '../../src/api/info/reminders.ts'
import { pageOf } from '../http.ts'
import type { Router, UserContext } from '../router.ts'
import { describeValue, findSetting } from './factorPlans.ts'
import { defaultSetting, demandFactor, readingOf, valuesOf } from './factorReadings.ts'
import { findReminder } from './reminders.ts'
import { factors, type Factor } from './sample/factors.ts'
import { dateOf, historyOf, latestOf, showValue } from './series.ts'

/**
 * Replaces a falsy isAdValue, so a row carries a truthy mark even when latestOf reports no
 * direction.
 */
const UNCHANGED = 3
/**
 * Counted in entries of a history, not in calendar days.
 */
const WEEK = 5

const reminderOn = ({ state, userId }: UserContext, { id }: Factor) =>
  findReminder(state, userId, RemindKind.factor, String(id))

/**
 * Gives the list its rows and the factor page its base. It reads the isReached flags as notify
 * left them and compares no values itself, so a row is as fresh as the last check of the
 * reminders.
 */
function rowOf(context: UserContext, factor: Factor): api.FactorListItem {
  const { max, min } = reminderOn(context, factor) ?? {}
  // notify sets isReached only on a limit that has a value, which is what the two ! rely on.
  // Without a reminder both sides are undefined and the description ends up empty.
  const notices = [
    max?.isReached && `已涨至${showValue(max.value!)}`,
    min?.isReached && `已跌至${showValue(min.value!)}`,
  ]
  return {
    id: factor.id,
    ...describeValue(factor, context.now),
    isAdValue: latestOf(factor.series, context.now).isAdValue || UNCHANGED,
    remindDescription: notices.filter(Boolean).join('，'),
  }
}

/** Round ends around the values, with five round intervals between them. */
function rangeAround(values: number[]) {
  const [lowest, highest] = [Math.min(...values), Math.max(...values)]
  // The step is the power of ten at or below a fifth of the spread: values from 12 to 47 give 35 /
  // 5 = 7, so a unit of 1. Equal values give log10(0) = -Infinity and a power of 0, which the
  // floor of 0.01 replaces, so the divisions below stay possible.
  const unit = Math.max(0.01, 10 ** Math.floor(Math.log10((highest - lowest) / 5)))
  // Rounding up and stepping back one unit keeps the lower end strictly below the lowest value,
  // even when that is itself a multiple of the unit: 12 gives 11.
  const min = (Math.ceil(lowest / unit) - 1) * unit
  // The upper end is a multiple of five units above the lower one: from 11 to 47 is 36, 36 / 5 =
  // 7.2 rounds up to 8, and 11 + 8 * 5 = 51.
  const max = min + Math.ceil((highest - min) / 5 / unit) * 5 * unit
  return { valueMin: Number(min.toFixed(2)), valueMinDesc: showValue(min), valueMaxDesc: showValue(max) }
}

export function serveFactors({ serve }: Router<UserContext>) {
  serve(api.list, (context, { factorType, ...page }) => {
    const rows = factors
      .filter(factor => factor.factorType === factorType)
      .map(factor => rowOf(context, factor))
    return pageOf(rows, page)
  })

  serve(api.load, (context, { factorId, planId }) => {
    const { now } = context
    const factor = demandFactor(factorId)
    const { factorType, definition, resource, defaultPupilDirection } = factor
    // A plan's own setting goes first. Without a planId, or when the plan has none for this
    // factor, the default applies.
    const setting = (planId && findSetting(context, planId, factorId)) || defaultSetting(factor)
    const reading = readingOf(setting, now)
    const latest = latestOf(factor.series, now)
    const [month, year] = [valuesOf(factor, now, 30), valuesOf(factor, now, 365)]
    // On a shared key the later spread wins, so their order matters. The balance joins the year's
    // values in rangeAround, so the balance point lies inside the range even if the factor stayed
    // far from it.
    return {
      ...rowOf(context, factor),
      ...reading,
      ...rangeAround([...year, setting.balance]),
      factorType,
      definition,
      resource,
      defaultPupilDirection,
      latestRecordValue: latest.value,
      latestMarketDate: dateOf(latest.day),
      highestRecordValueMonthlyDesc: showValue(Math.max(...month)),
      lowestRecordValueMonthlyDesc: showValue(Math.min(...month)),
      highestRecordValueYearlyDesc: showValue(Math.max(...year)),
      lowestRecordValueYearlyDesc: showValue(Math.min(...year)),
      balancePointValue: setting.balance,
      balancePointValueDesc: showValue(setting.balance),
      weightLevel: setting.level * 10,
      pupilDirection: reading.isPupilDirection,
      isReverse: setting.isReverse,
      isReverseDesc: setting.isReverse ? '是' : '否',
      remindConfigId: reminderOn(context, factor)?.id ?? null,
    }
  })

  // Half a year, a point a week, ending with the latest value.
  serve(api.chart, ({ now }, id) => {
    const days = historyOf(demandFactor(id).series, now, 182)
    // Counting back from the end keeps the latest entry whatever the length: of 12 entries, those
    // at 1, 6 and 11 stay.
    const points = days.filter((_, index) => (days.length - 1 - index) % WEEK === 0)
    return { xaxis: points.map(({ day }) => dateOf(day).slice(5)), yaxis: points.map(({ value }) => value) }
  })

  serve(api.history, ({ now }, { id, ...page }) => {
    // Reversed before paging, so that the first page opens with the latest day.
    const { list, ...rest } = pageOf(historyOf(demandFactor(id).series, now, 730).reverse(), page)
    return {
      ...rest,
      list: list.map(({ day, value }) => ({ marketDate: dateOf(day), recordValueDesc: showValue(value) })),
    }
  })
}
