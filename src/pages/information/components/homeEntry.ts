import type { Route, RouteBelow } from '@/pages'
import { hasPermission } from '@/mixins/commonMixins'

/** A card of an area's home, and what opens behind it. */
export interface HomeListEntry {
  title: string
  desc: string
  icon?: string
  isImage?: boolean
  imageUrl?: string
  size?: number
  /** Behind the glyph. */
  backColor?: string
  /** The route that a tap opens, and the menu entry that the card needs. */
  pagePath: Route
  /** Shown to everybody. */
  noAuth?: boolean
  /** The card has a button that opens `addPath`. */
  isAdd?: boolean
  addPath?: Route
}

export interface HomeListGroup {
  title: string
  list: HomeListEntry[]
}

export type BusinessRoute = RouteBelow<'/pages/information/'>

/** The form opens for whoever holds the permission. */
export const homeEntry = (
  title: string,
  desc: string,
  picture: string | Partial<HomeListEntry>,
  page: BusinessRoute,
  add?: { form: BusinessRoute; permission?: string },
): HomeListEntry => ({
  title,
  desc,
  ...(typeof picture === 'string' ? { icon: picture } : picture),
  pagePath: `/pages/information/${page}`,
  ...(add && { isAdd: hasPermission(add.permission), addPath: `/pages/information/${add.form}` }),
})
