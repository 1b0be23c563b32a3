/** What screens repeat: how values are shown, and what the user may see. */
import dayjs from 'dayjs'
import type { MenuPath, Permission } from '@/api/uac/rights'
import type { MenuNode } from '@/api/uac/user'
import { useMenu } from '@/store/modules/menu'

type Shown = string | number | boolean | null | undefined

export const showPrice = (value: Shown, empty: string | number = '-') => (value ? `¥${value}` : empty)
/** The same with the full-width sign, which forms and the pages of money write. */
export const showYuan = (value: Shown, empty = '-') => (value ? `￥${value}` : empty)
export const showWeight = (value: Shown, empty: string | number = '-') => (value ? `${value}kg` : empty)
export const formatNull = <T>(value: T) => value || '-'

/** The day, as YYYY-MM-DD; the empty text when there is none to read. */
export function formatTime(date: string | number | Date | null | undefined) {
  const day = dayjs(date || null)
  return day.isValid() ? day.format('YYYY-MM-DD') : ''
}

export function _formatFloat(value: number, digits = 2) {
  const scale = 10 ** digits
  return Math.round(value * scale) / scale
}

export const textEllipsis = (text: string, length: number) =>
  text.length > length ? `${text.slice(0, length)}...` : text

const GRADES = new Set(['AAA', 'AA', 'A', 'BBB', 'BB', 'B', 'CCC', 'CC', 'C', 'No'])

export const getCompanyLevelImage = (grade: string | null = 'No') =>
  grade && GRADES.has(grade) ? `/static/icon/level/companyLevel${grade}.png` : undefined

const holds = (menu: MenuNode[], url: string): boolean =>
  menu.some(node => node.url === url || holds(node.subMenu ?? [], url))

/** Whether the user's menu has the page, at any depth. */
export const hasMenu = (url: MenuPath) => holds(useMenu().menuList, url)

/** Whether the user holds the code; a decision already made passes through. */
export function hasPermission(code?: Permission | boolean | null) {
  if (typeof code === 'string') return useMenu().permissionList.includes(code)
  return code !== false
}
