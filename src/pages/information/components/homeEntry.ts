import type { BusinessMenu, MenuPath, Permission } from '@/api/uac/rights'
import type { PathBelow, Route } from '@/pages'
import { hasPermission } from '@/mixins/commonMixins'
import type { PathTaking } from '@/queries'
import { JumpType } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'

/** A card of an area's home, and what opens behind it. */
interface Card {
  title: string
  desc: string
  icon?: string
  isImage?: boolean
  imageUrl?: string
  size?: number
  /** Behind the glyph. */
  backColor?: string
  /** The card has a button that opens `addPath`. */
  isAdd?: boolean
  addPath?: Route
}

/** `pagePath` is what a tap opens, and the menu entry that the card needs; with `noAuth` everybody sees it. */
export type HomeListEntry = Card &
  ({ pagePath: MenuPath; noAuth?: false } | { pagePath: Route; noAuth: true })

export interface HomeListGroup {
  title: string
  list: HomeListEntry[]
}

/** A form that gives way to its list when it is saved. */
export const formThenList = (
  form: PathBelow<'/pages/information/', PathTaking<{ jumpType: typeof JumpType.toList }>>,
) => buildRoute(`/pages/information/${form}`, { jumpType: JumpType.toList })

/** The form opens for whoever holds the permission. */
export const homeEntry = (
  title: string,
  desc: string,
  picture: string | Partial<Card>,
  page: BusinessMenu,
  add?: { form: Route; permission?: Permission },
): HomeListEntry => ({
  title,
  desc,
  ...(typeof picture === 'string' ? { icon: picture } : picture),
  pagePath: `/pages/information/${page}`,
  ...(add && { addPath: add.form }),
  /** Asked at each drawing: the rights may come after the page. */
  get isAdd() {
    return hasPermission(add?.permission)
  },
})
