/** What the openers of a register's page ask for. */
import type { ReadQuery } from '@/queries'
import { MemberTab } from '@/routeCodes'
import { onUnload } from '@/shell/page'
import { useArchives } from '@/store/modules/archives'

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

/** What the opener has laid down in the store. It holds for this page alone. */
export function takeHandOver() {
  const archives = useArchives()
  const { checkedIds, associatedUrl, chooseGoods, chooseWarehouse } = archives
  onUnload(() => {
    archives.setCheckedIds(null)
    archives.setChooseGoods({})
    archives.setChooseWarehouse({ goodsId: null })
  })
  return { checkedIds, associatedUrl, chooseGoods, chooseWarehouse }
}
