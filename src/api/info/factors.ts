/** Factors: indicators with dated values that bear on the beef market. */
import { get, postRead } from '../endpoint'
import type { Id, PageRequest, PageResult } from '../envelope'

/** Values of `factorType`. */
export const FactorKind = { demand: 10, supply: 20, macro: 30 } as const
export type FactorType = (typeof FactorKind)[keyof typeof FactorKind]

/** Values of `pupilDirection` and `isPupilDirection`. */
export const Direction = { long: 1, short: 2, flat: 3 } as const
export const directionWords: Record<number, string> = { 1: '看多', 2: '看空', 3: '看平' }

export interface FactorValue {
  factorName: string
  latestRecordValueDesc: string
  measureUnit: string
}

export interface FactorListItem extends FactorValue {
  id: Id
  adRatioDesc: string
  isAdValue: number
  remindDescription?: string | null
}

/** What a factor says under a user's setting. */
export interface FactorReading {
  isPupilDirection: number
  isPupilDirectionDesc: string
  pupilDirectionCoefficientDesc: string
  /** 1 to 5. */
  weightLevelDesc: string | number
}

export interface AppFactorDetail extends FactorListItem, FactorReading {
  factorType: FactorType
  definition?: string | null
  resource: string
  latestRecordValue: number | null
  latestMarketDate: string
  highestRecordValueMonthlyDesc: string
  lowestRecordValueMonthlyDesc: string
  highestRecordValueYearlyDesc: string
  lowestRecordValueYearlyDesc: string
  /** The range of the chart and of the balance point. */
  valueMin: number
  valueMinDesc: string
  valueMaxDesc: string
  /** The value at which the factor says neither long nor short. */
  balancePointValue?: number | null
  balancePointValueDesc?: string | null
  /** Ten times the level. */
  weightLevel: number
  pupilDirection: number | null
  /** What a value below the balance point says, unless the user reverses it. */
  defaultPupilDirection: number
  isReverse: boolean
  isReverseDesc: string
  remindConfigId?: Id | null
}

export interface FactorChart {
  xaxis: string[]
  yaxis: (string | number)[]
}

export interface FactorRecord {
  marketDate: string
  recordValueDesc: string
}

export const list = postRead<[{ factorType: FactorType } & PageRequest], PageResult<FactorListItem>>(
  '/info/infoAppFm/queryAppFactorListWithPage',
)

/** With `planId` the record carries that plan's setting. */
export const load = postRead<[{ factorId: Id; planId?: Id }], AppFactorDetail>(
  '/info/infoAppFm/queryAppFactorDetail',
)

export const chart = get<[id: Id], FactorChart | null>(
  '/info/infoAppFm/InfoAppFmFactorRecordPriceChartList/:id',
)

export const history = postRead<[{ id: Id } & PageRequest], PageResult<FactorRecord>>(
  '/info/infoAppFm/queryAppInfoFmFactorRecordList',
)
