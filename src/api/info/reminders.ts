/** A user's two limits on a product's price or a factor's value. The gateway watches them and writes in the chat. */
import { post } from '../endpoint'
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
  version: number
}

export interface MyRemind extends RemindKey, RemindLimits, RemindSubject {
  valueMaxDesc?: string
  valueMinDesc?: string
}

export type RemindChange = RemindLimits & Partial<RemindKey> & Pick<RemindSubject, 'skuCode' | 'factorId'>

const declare = (paths: Record<'load' | 'list' | 'save' | 'remove', string>) => ({
  load: post<[{ id: Id }], MyRemind | null>(paths.load),
  list: post<[Partial<CategoryQuery>], PageResult<MyRemind> | null>(paths.list),
  save: post<[RemindChange], null>(paths.save),
  remove: post<[RemindKey], null>(paths.remove),
})

/** The calls of each kind, by `urlKey`. */
export const reminders = [
  declare({
    load: '/info/infoAppMtm/queryInfoAppMySpotRemind',
    list: '/info/infoAppMtm/queryInfoAppMySpotRemindListWithPage',
    save: '/info/infoAppMtm/addOrUpdateInfoAppMySpotRemind',
    remove: '/info/infoAppMtm/deleteInfoAppMySpotRemind',
  }),
  declare({
    load: '/info/infoAppMtm/queryInfoAppMyFuturesRemind',
    list: '/info/infoAppMtm/queryInfoAppMyFuturesRemindListWithPage',
    save: '/info/infoAppMtm/addOrUpdateInfoAppMyFuturesRemind',
    remove: '/info/infoAppMtm/deleteInfoAppMyFuturesRemind',
  }),
  declare({
    load: '/info/infoAppFm/queryInfoAppMyFactorRemind',
    list: '/info/infoAppFm/queryInfoAppMyFactorRemindListWithPage',
    save: '/info/infoAppFm/addOrUpdateInfoAppMyFactorRemind',
    remove: '/info/infoAppFm/deleteInfoAppMyFactorRemind',
  }),
] as const
