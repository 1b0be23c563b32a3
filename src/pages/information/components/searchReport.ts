export interface SortOption {
  type: number
  name: string
  /** A grey part after the name, such as "（由近到远）". */
  Subtitle?: string
}

/** What the search bar tells its page. */
export interface SearchReport {
  /** What the user typed last; a text that the page set is not in here. */
  searchValue: string
  /** The sort that the user chose last. */
  sort: SortOption | null
}
