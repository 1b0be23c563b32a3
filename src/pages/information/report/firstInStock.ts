import { isAccepted, reshape, type ApiEnvelope } from '@/api/envelope'
import * as inventory from '@/api/erp/inventory'
import { GoodsType, PurchaseCategory } from '@/api/erp/inventory'
import type { Page } from '@/hooks/usePaging'
import type { Filter } from '../lists/register'

interface GoodsWithPurchases {
  goods?: inventory.GoodsInventoryRow
  list: (inventory.GoodsOrderRow & { kind: string })[]
  hasNextPage: boolean
}

/** Of the purchases: what is left of them, the most first. */
const BY_REMAINDER = 5
const KINDS = ['现货进货单', '期货进货单']

/**
 * The first goods with stock that the search finds, or else its first of all, and a page of its purchases:
 * one of the spot goods and one of the futures.
 */
export async function loadFirstInStock(
  keyWord: string,
  filter: Filter,
  page: Page,
): Promise<ApiEnvelope<GoodsWithPurchases>> {
  const storageIds = filter.warehouse ? [filter.warehouse] : []
  const search = (isZero: 0 | 1) =>
    reshape(
      inventory.list({
        goodsType: GoodsType.goods,
        keyWord,
        storageIds,
        sortFlag: filter.sort,
        onSale: filter.state ? ((filter.state - 1) as 0 | 1) : null,
        createTimeStart: filter.createTime[0],
        createTimeEnd: filter.createTime[1],
        isZero,
        pageNum: 1,
        pageSize: 1,
      }),
      result => result.goodsDetailVoList.list[0],
    )
  let found = await search(0)
  if (isAccepted(found) && !found.result && filter.isZero) found = await search(1)
  const goods = found.result
  if (!goods) return { ...found, result: { list: [], hasNextPage: false } }

  const query = {
    goodsId: goods.goodsId,
    goodsType: GoodsType.goods,
    storageIds,
    sortFlag: BY_REMAINDER,
    ...page,
  } as const
  const answers = await Promise.all([
    inventory.purchases({ ...query, purchaseOrderCategory: PurchaseCategory.spot }),
    inventory.purchases({ ...query, purchaseOrderCategory: PurchaseCategory.futures }),
  ])
  return {
    ...(answers.find(answer => !isAccepted(answer)) ?? found),
    result: {
      goods,
      list: answers.flatMap(({ result }, index) =>
        (result?.list ?? []).map(row => ({ ...row, kind: KINDS[index]! })),
      ),
      hasNextPage: answers.some(({ result }) => result?.hasNextPage),
    },
  }
}
