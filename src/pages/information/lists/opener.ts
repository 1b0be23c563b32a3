/** What the openers of a register's page ask for. */
import { onUnload } from '@/shell/page'
import type { Query } from '@/shell/routes'
import { useArchives } from '@/store/modules/archives'

/** Of a page with two registers. */
export const readTabs = ({ type, listType, pageName, isCheckList, isCheckbox }: Query) => ({
  /** The register that is shown first. */
  first: type === '2' ? 1 : 0,
  /** In place of the tabs: the other register can't be reached. */
  title: listType === '1' || listType === '2' ? (pageName ?? '') : '',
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
