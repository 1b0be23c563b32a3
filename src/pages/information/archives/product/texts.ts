/** What the lists and the pages of goods and combinations say alike. */
import type { GoodsRecord } from '@/api/erp/goods'

type Product = Partial<GoodsRecord>

export const stockOf = (product: Pick<Product, 'currentWeight' | 'currentWeightDesc'>) =>
  (product.currentWeight && product.currentWeightDesc) || 0

export const stockLines = (
  product: Pick<Product, 'countryDesc' | 'plantNo' | 'currentWeight' | 'currentWeightDesc'>,
) => [
  { label: '国家厂号：', value: `${product.countryDesc ?? ''} ${product.plantNo ?? ''}`.trim() },
  { label: '库存(kg)：', value: stockOf(product), isFigure: true },
]

export const standardLine = ({ standard, leanRatioDesc }: Pick<Product, 'standard' | 'leanRatioDesc'>) => ({
  label: '规格：',
  value: [standard, leanRatioDesc].filter(Boolean).join(' ') || '-',
})

export const supplyRows = ({ supplierName, onSale }: Pick<Product, 'supplierName' | 'onSale'>) => ({
  默认供应商: supplierName,
  上架状态: Number(onSale) === 1 ? '已上架' : '未上架',
})
