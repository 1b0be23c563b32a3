/** What a document draws on, as it is now: others have bought and sold meanwhile. */
import { isSameId } from '@/api/envelope'
import type { DrawnLine, ProductLine } from '@/api/erp/documents'
import type { FuturesSale } from '@/api/erp/futuresSale'
import * as goods from '@/api/erp/goods'
import * as combinations from '@/api/erp/package'
import * as purchaseOrders from '@/api/erp/purchaseOrder'
import { DrawScenes, purchases, sales, type SourceQuery, type SourceRow } from '@/api/erp/sourceDocuments'
import { accepted } from '@/utils/refusals'
import { isOverdrawn, ownerOf } from '../components/lines'

type Scope = Pick<SourceQuery, 'scenes' | 'customerId' | 'storageId' | 'supplierId'>

interface DrawingDocument extends Partial<Omit<Scope, 'scenes'>> {
  goodsInfo: DrawnLine[]
}

const silent = { isSilent: true }

/** What the warehouse has left of the goods that were there at the start. */
async function readInitialRest({ goodsId, isPackage }: DrawnLine, { storageId }: Scope) {
  const { load } = isPackage ? combinations : goods
  const answer = await accepted<{ initialWeight?: unknown }>(
    load(goodsId, { storageId: storageId ?? undefined }),
    silent,
  )
  return answer && Number(answer.result.initialWeight ?? 0)
}

/** Asked by its number: a product may lie in more documents than one page lists. */
async function readRest({ goodsId }: DrawnLine, { originOrderId, ...row }: SourceRow, scope: Scope) {
  const { scenes, storageId } = scope
  const list = scenes === DrawScenes.salesReturn ? sales : purchases
  const keyword = row.orderNo || row.purchaseOrderNo || row.salesOrderNo
  // The form may name another counterparty by now.
  const { customerId = scope.customerId, supplierId = scope.supplierId } = row
  const owner = ownerOf({ scenes, customerId, supplierId })
  const query = { scenes, storageId, ...owner, goodsId, keyword, pageNum: 1, pageSize: 100 }
  const answer = await accepted(list(query), silent)
  return (
    answer && (answer.result.list.find(other => isSameId(other.orderId, originOrderId))?.currentWeight ?? 0)
  )
}

async function renewLine(line: DrawnLine, scope: Scope, saved: DrawnLine[]): Promise<DrawnLine> {
  const known = saved
    .filter(({ goodsId }) => isSameId(goodsId, line.goodsId))
    .flatMap(other => other.associatedDocumentDetails)
  /** A posted document holds some of the rest itself: only its own figure counts that. */
  const isOwn = ({ originOrderId }: SourceRow) => known.some(other => other.originOrderId === originOrderId)
  const renewRow = async (row: SourceRow): Promise<SourceRow> => {
    if (isOwn(row)) return row
    const rest = await (row.originOrderId ? readRest(line, row, scope) : readInitialRest(line, scope))
    return { ...row, currentWeight: rest ?? row.currentWeight }
  }
  const rows = await Promise.all(line.associatedDocumentDetails.map(renewRow))
  const isShort = rows.some(row => !isOwn(row) && isOverdrawn(row))
  return { ...line, ...(isShort && { isMore: true }), associatedDocumentDetails: rows }
}

export const renewDraws =
  (scenes: DrawScenes) =>
  async (
    { goodsInfo, customerId, storageId, supplierId }: DrawingDocument,
    ...saved: Pick<DrawingDocument, 'goodsInfo'>[]
  ) => {
    const scope = { scenes, customerId, storageId, supplierId }
    const known = saved.flatMap(document => document.goodsInfo)
    return { goodsInfo: await Promise.all(goodsInfo.map(line => renewLine(line, scope, known))) }
  }

/** For a sale of goods at sea: what its contracts have left. */
export async function renewRests({ purchaseOrderId, goodsInfo }: FuturesSale, ...saved: FuturesSale[]) {
  const ids = (purchaseOrderId ?? '').split(',').filter(Boolean)
  const answers = await Promise.all(ids.map(id => accepted(purchaseOrders.load(id), silent)))
  const offered = answers.flatMap(answer => answer?.result.goodsInfo ?? [])
  const known: ProductLine[] = [...saved.flatMap(document => document.goodsInfo), ...offered]
  function restOf({ goodsId, orderId, remainingWeight }: DrawnLine) {
    const rows = known.filter(line => isSameId(line.goodsId, goodsId))
    // A product that has gone from its contract has nothing left there.
    if (!rows.length && answers.every(Boolean)) return 0
    // A saved line names its sale, and not its contract.
    return (rows.find(line => isSameId(line.orderId, orderId)) ?? rows[0])?.remainingWeight ?? remainingWeight
  }
  return { goodsInfo: goodsInfo.map(line => ({ ...line, remainingWeight: restOf(line) })) }
}
