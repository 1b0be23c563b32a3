/** What the forms of offers and buy requests start from, and what they demand. */
import { CHINA } from '@/api/dictionaries'
import type { OfferSheetRow } from '@/api/erp/offerSheet'
import type { Figure } from '@/api/erp/shared'
import type { BusinessGoods, BusinessPost, PostDraft } from '@/api/social/business'
import { demand, findFault, isBlank, type Check } from '@/utils/checks'
import { numVerity } from '@/utils/numbers'
import type { Side } from '../sides'

export const emptyRow = (): BusinessGoods => ({
  goodsName: '',
  country: '',
  plantNo: [],
  plantNoBind: [],
  weight: '',
  amount: '',
  attachmentDTOS: [],
})

export const emptyPost = ({ isOffer }: Side): PostDraft => ({
  isOffer,
  goodsCategory: '',
  businessCategory: '',
  addressProvince: '',
  addressProvinceId: '',
  addressCity: '',
  addressCityId: '',
  memo: '',
  businessTags: [],
  businessGoodsDTOS: [emptyRow()],
})

export const plantsOf = (texts: string[]) => ({
  plantNoBind: texts,
  plantNo: texts.map(plantNo => ({ plantNo })),
})

/** What a row can't keep when its country changes: plants and specifications are those of one country. */
export const noOrigin = () => ({ country: '', ...plantsOf([]), firstStandard: '', secondaryStandard: '' })

export const hasPlants = ({ country }: BusinessGoods) => Number(country) !== CHINA

export function draftOf(post: BusinessPost): Partial<PostDraft> {
  const { id, version, goodsCategory, businessCategory } = post
  const { addressProvince, addressProvinceId, addressCity, addressCityId } = post
  const row: BusinessGoods = {
    ...post,
    id: post.goodId,
    version: post.goodVersion,
    plantNoBind: post.plantNo.map(({ plantNo }) => plantNo),
    attachmentDTOS: post.attachments,
  }
  return {
    id,
    version,
    goodsCategory,
    businessCategory,
    addressProvince,
    addressProvinceId,
    addressCity,
    addressCityId,
    memo: post.memo,
    businessTags: post.tag,
    tag: post.tag.map(({ businessTag }) => businessTag),
    businessGoodsDTOS: [row],
  }
}

/** The sheet counts in kilograms and at its guide price: weight and price are left to the user. */
export function rowFromSheet(row: OfferSheetRow): BusinessGoods {
  const [firstStandard = '', secondaryStandard = ''] = (row.standard ?? '').split(' ')
  const url = row.goodsPhotoUrl
  const attachments = url ? [{ url, name: url, fileSize: 0 }] : []
  return {
    ...emptyRow(),
    ...plantsOf(row.plantNo ? [row.plantNo] : []),
    goodsName: row.goodsName,
    country: row.country ?? '',
    leanRatio: row.leanRatio,
    firstStandard,
    secondaryStandard,
    attachments,
    attachmentDTOS: attachments,
  }
}

export const demandName =
  (reason: string): Check<{ goodsName: string }> =>
  ({ goodsName }) =>
    goodsName ? isBlank(goodsName) && '不允许只输入空格' : reason

function findFigureFault(word: string, value: Figure) {
  if (Number(value) <= 0) return `${word}不能小于等于0`
  if (!numVerity(value ?? '', 4, 2)) return `${word}请输入4位整数，两位小数`
}

export function checksOf({ placeWord, priceWord }: Side): Check<PostDraft>[] {
  const rowChecks: Check<BusinessGoods>[] = [
    demand('country', '请选择国家'),
    row => hasPlants(row) && isBlank(row.plantNo) && '请选择厂号',
    demandName('请输入产品'),
    ({ amount }) => !isBlank(amount) && findFigureFault(priceWord, amount),
    demand('weight', '重量不可为空'),
    ({ weight }) => findFigureFault('重量', weight),
  ]
  return [
    demand('goodsCategory', '请选择大类'),
    demand('businessCategory', '请选择类型'),
    demand('addressCityId', `请选择${placeWord}`),
    demand('addressProvinceId', `请选择${placeWord}`),
    post => post.businessGoodsDTOS.map(row => findFault(rowChecks, row)).find(Boolean),
  ]
}
