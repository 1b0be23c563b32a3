/** What the queries of the reports have in common. */

export const Grouping = { byCategory: 1, byGoods: 2, byOrigin: 3 } as const
export type Grouping = (typeof Grouping)[keyof typeof Grouping]

/** What one row of a daily report covers. */
export const RowSpan = { day: 1, month: 2, quarter: 3, year: 4 } as const
export type RowSpan = (typeof RowSpan)[keyof typeof RowSpan]

/** 1 today, 2 this month, 3 this quarter, 4 this year, 5 all time. */
export type AnalysisPeriod = 1 | 2 | 3 | 4 | 5

/** 1 this month, 2 this quarter, 3 this year, 4 all time. */
export type DebtPeriod = 1 | 2 | 3 | 4

/** The gateway sorts by the value behind a field of the rows. */
export interface Sorted {
  sortName?: string
  sortType?: 'asc' | 'desc' | ''
}

/** Both days count; without them it is all time. */
export interface DayRange {
  startDate?: string
  endDate?: string
}

export interface DailyQuery extends Sorted {
  /** The last day of the purchases. */
  createDate: string | null
  /** The last day of the sales. */
  endDate?: string
  dayType: RowSpan
  type: 0
  sortFlag: null
}

export interface AnalysisQuery extends Sorted {
  dayType: AnalysisPeriod
  /** None: all warehouses. */
  storageIds: string[]
}

/** Fields that arrive ready for display. */
export type Texts<Field extends string> = Partial<Record<Field, string>>
