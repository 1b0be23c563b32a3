const DAY = 86_400_000
const WEEKDAYS = '天一二三四五六'

/** The time label beside messages, posts and articles; `time` in milliseconds. Without one it is empty. */
export function showTimePipe(time?: number | null) {
  if (!time) return ''
  const date = new Date(time)
  const clock = `${date.getHours()}:${String(date.getMinutes()).padStart(2, '0')}`
  const today = new Date().setHours(0, 0, 0, 0)
  const monthAndDay = `${date.getMonth() + 1}月${date.getDate()}日`
  if (time >= today + DAY || time < today - 365 * DAY) return `${date.getFullYear()}年${monthAndDay} ${clock}`
  if (time >= today) return clock
  if (time >= today - DAY) return `昨天 ${clock}`
  if (time >= today - 2 * DAY) return `前天 ${clock}`
  if (time >= today - 6 * DAY) return `星期${WEEKDAYS[date.getDay()]} ${clock}`
  return `${monthAndDay} ${clock}`
}

/** When something was posted or published, from milliseconds. */
export const timeLabel = (time?: number | null) => showTimePipe(time) || '刚刚'
