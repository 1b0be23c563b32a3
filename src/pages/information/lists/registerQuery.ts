import type { Query } from '@/shell/routes'

/** What the openers of a page with two registers ask for. */
export const readTabs = ({ type, listType, pageName, isCheckList, isCheckbox }: Query) => ({
  /** The register that is shown first. */
  first: type === '2' ? 1 : 0,
  /** In place of the tabs: the other register can't be reached. */
  title: listType === '1' || listType === '2' ? (pageName ?? '') : '',
  isChooser: isCheckList === 'true',
  isMany: isCheckbox !== 'false',
})
