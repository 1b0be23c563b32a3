import type { ApiEnvelope } from '@/api/envelope'
import * as dictionaries from '@/api/dictionaries'
import { loadProfile, type UserProfile } from '@/api/uac/user'
import { checkAnswer, withTexts } from './refusals'

export type { DictEntry } from '@/api/dictionaries'

/** The empty list that stands for a refusal: `useOptions` tells it from one that has no entries. */
export const REFUSED_LIST: never[] = []

/** The list of the answer; a refusal tells the user why and gives an empty one. */
async function listOf<T>(request: Promise<ApiEnvelope<T[]>>) {
  const answer = await request
  return checkAnswer(answer) ? answer.result : REFUSED_LIST
}

export const getUacConsCache = (key: string) => listOf(dictionaries.entries.uac({ key }))
export const getConsCache = (key: string) => listOf(dictionaries.entries.social({ key }))
export const getErpDictInCache = (key: string) => listOf(dictionaries.entries.erp({ key }))

export const getCountryByCategory = (category: string | number, isAddChina?: boolean) =>
  listOf(dictionaries.countries({ category, isAddChina }))

export const getPlatNoByCategoryAndCountry = (category: string | number, country: string) =>
  listOf(dictionaries.plantNumbers({ category, country }))

export async function getUserInfoById(userId: string | number): Promise<Partial<UserProfile>> {
  const answer = await withTexts(loadProfile(userId), '获取用户信息失败')
  return checkAnswer(answer) ? answer.result : {}
}
