import type { DictEntry } from '@/api/dictionaries'
import { Verified, type TagSearch } from '@/api/uac/findPeople'
import { getStorage, setStorage } from '@/shell/storage'

export type TagSelection = Record<'userTags' | 'goodsCategorys' | 'verifyArr', DictEntry[]>

const VERIFICATIONS: Record<string, number> = {
  个人已通过实名认证: Verified.person,
  公司已通过组织认证: Verified.company,
}
export const verifyOptions = Object.keys(VERIFICATIONS).map((text): DictEntry => ({
  dictKey: text,
  dictValue: text,
}))

export const emptySelection = (): TagSelection => ({ userTags: [], goodsCategorys: [], verifyArr: [] })

/** The search page hands its selection to the result page through storage. */
export const keepSelection = (selection: TagSelection) => setStorage('selTagArr', selection)
export const readSelection = () => getStorage<TagSelection>('selTagArr') || emptySelection()

export const entriesOf = ({ userTags, goodsCategorys, verifyArr }: TagSelection) => [
  ...userTags,
  ...goodsCategorys,
  ...verifyArr,
]

export const toSearch = ({ userTags, goodsCategorys, verifyArr }: TagSelection): TagSearch => ({
  userTags: userTags.map(({ dictKey }) => dictKey),
  goodsCategorys: goodsCategorys.map(({ dictKey }) => dictKey),
  isIdentification: verifyArr.reduce((sum, { dictKey }) => sum + (VERIFICATIONS[dictKey] ?? 0), 0),
})
