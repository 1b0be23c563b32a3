import { openWith } from '@/utils/choosers'

export interface ProductKey {
  skuCode: string
  /** 2 is a futures product. */
  entrance: number
}

export const openProduct = ({ skuCode, entrance }: ProductKey) =>
  openWith<ProductKey>('/pages/cia/subPackage/marketDetail/index', { skuCode, entrance })
