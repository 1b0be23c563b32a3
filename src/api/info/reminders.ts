/** A user's two limits on a product's price or a factor's value. The gateway watches them and writes in the chat. */
import { post, postRead } from '../endpoint'
import type { Id, PageResult } from '../envelope'
import type { CategoryQuery } from './shared'

/** Values of `urlKey`. */
export const RemindKind = { spot: 0, futures: 1, factor: 2 } as const
export type UrlKey = (typeof RemindKind)[keyof typeof RemindKind]

export interface RemindLimits {
  /** Tells when the value has risen to it. */
  valueMax?: string | number | null
  isValueMaxActive: boolean
  /** Tells when the value has fallen to it. */
  valueMin?: string | number | null
  isValueMinActive: boolean
}

/** A product or a factor, as a reminder shows it. */
export interface RemindSubject {
  skuCode?: string
  productName?: string
  latestMarketPriceDesc?: string
  countryDesc?: string
  plantNo?: string
  factorId?: Id
  factorName?: string
  latestRecordValueDesc?: string
  adRatioDesc: string
  isAdValue: number
}

export interface RemindKey {
  id: Id
  version: number | null
}

export interface MyRemind extends RemindKey, RemindLimits, RemindSubject {
  valueMaxDesc?: string
  valueMinDesc?: string
}

export type RemindChange = RemindLimits & Partial<RemindKey> & Pick<RemindSubject, 'skuCode' | 'factorId'>

/** The calls of each kind, by `urlKey`. */
export const reminders = [
  {
    load: postRead<[{ id: Id }], MyRemind>('/info/infoAppMtm/queryInfoAppMySpotRemind'),
    list: postRead<[Partial<CategoryQuery>], PageResult<MyRemind>>(
      '/info/infoAppMtm/queryInfoAppMySpotRemindListWithPage',
    ),
    save: post<[RemindChange], null>('/info/infoAppMtm/addOrUpdateInfoAppMySpotRemind'),
    remove: post<[RemindKey], null>('/info/infoAppMtm/deleteInfoAppMySpotRemind'),
  },
  {
    load: postRead<[{ id: Id }], MyRemind>('/info/infoAppMtm/queryInfoAppMyFuturesRemind'),
    list: postRead<[Partial<CategoryQuery>], PageResult<MyRemind>>(
      '/info/infoAppMtm/queryInfoAppMyFuturesRemindListWithPage',
    ),
    save: post<[RemindChange], null>('/info/infoAppMtm/addOrUpdateInfoAppMyFuturesRemind'),
    remove: post<[RemindKey], null>('/info/infoAppMtm/deleteInfoAppMyFuturesRemind'),
  },
  {
    load: postRead<[{ id: Id }], MyRemind>('/info/infoAppFm/queryInfoAppMyFactorRemind'),
    list: postRead<[Partial<CategoryQuery>], PageResult<MyRemind>>(
      '/info/infoAppFm/queryInfoAppMyFactorRemindListWithPage',
    ),
    save: post<[RemindChange], null>('/info/infoAppFm/addOrUpdateInfoAppMyFactorRemind'),
    remove: post<[RemindKey], null>('/info/infoAppFm/deleteInfoAppMyFactorRemind'),
  },
] as const
