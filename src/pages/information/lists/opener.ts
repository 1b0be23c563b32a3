/** What the route of a register's page asks for. */
import type { ReadQuery } from '@/queries'
import { MemberTab } from '@/routeCodes'

/** Of a page with two registers. The products' page numbers its tabs as the members' does. */
export const readTabs = ({
  type,
  listType,
  pageName,
  isCheckList,
  isCheckbox,
}: ReadQuery<`/pages/information/archives/${'member' | 'product'}/index`>) => ({
  /** The register that is shown first. */
  first: type === MemberTab.suppliers ? 1 : 0,
  /** In place of the tabs: the other register can't be reached. */
  title: listType === MemberTab.customers || listType === MemberTab.suppliers ? (pageName ?? '') : '',
  isChooser: isCheckList === 'true',
  isMany: isCheckbox !== 'false',
})
