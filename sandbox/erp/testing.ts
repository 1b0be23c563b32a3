/** For tests of the books: a company that starts with empty ones, and its documents as the forms send them. */
import { onTestFinished } from 'vitest'
import * as account from '@/api/erp/account'
import * as adjustment from '@/api/erp/adjustment'
import * as customer from '@/api/erp/customer'
import type { DrawnLine } from '@/api/erp/documents'
import * as futures from '@/api/erp/futures'
import * as futuresPurchase from '@/api/erp/futuresPurchase'
import * as goods from '@/api/erp/goods'
import * as settlement from '@/api/erp/settlement'
import * as storage from '@/api/erp/storage'
import * as supplier from '@/api/erp/supplier'
import type { ApiEnvelope } from '@/api/envelope'
import type { DocumentReply, RecordKey } from '@/api/erp/shared'
import { AdjustmentStatus } from '../../src/api/erp/adjustment.ts'
import { SaveScenes } from '../../src/api/erp/documents.ts'
import { SettlementStatus } from '../../src/api/erp/settlement.ts'
import { done, startSandbox } from '../testing.ts'
import { booksOf } from './state.ts'
import type { SaveRequest } from './trades.ts'

const USER = '20010'
const DAY = '2025-06-18'

const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id) as [string, string]

/** The id of a document that must be saved. */
export async function saved(answer: Promise<ApiEnvelope<DocumentReply | null>>) {
  const reply = await done(answer)
  if (!reply?.id) throw new Error(`not saved: ${JSON.stringify(reply)}`)
  return reply.id
}

/** Two of everything. The second goods has 100 kg of initial stock, the second customer owed 500 at the start. */
export async function openCompany() {
  const { state } = startSandbox(USER)
  const person = state.uac.people.find(({ userId }) => userId === USER)!
  const books = booksOf(state, person.groupId)
  const product = { goodsCategory: 1, country: 1, onSale: 1 } as const
  await done(goods.save({ ...product, goodsName: '牛腱' }))
  await done(goods.save({ ...product, goodsName: '牛腩', initialWeight: 100, initialUnitAmount: 40 }))
  await done(storage.save({ storageName: '二号库' }))
  await done(account.save({ accountName: '银行', initAmount: 100_000 }))
  for (const [index, name] of ['甲', '乙'].entries()) {
    const customerCategory = books.categories[0]!.id
    await done(
      customer.save({
        customerName: `客户${name}`,
        customerCategory,
        address: [],
        isActive: 1,
        initialInfund: index * 500,
      }),
    )
    await done(supplier.save({ supplierName: `供应商${name}`, isActive: 1 }))
  }
  const [goodsIds, storageIds, customerIds, supplierIds] = [
    idsOf(books.goods),
    idsOf(books.storages),
    idsOf(books.customers),
    idsOf(books.suppliers),
  ]
  const [cash, bank] = [books.accounts[0]!.id, books.accounts.at(-1)!.id]

  const head = {
    scenes: SaveScenes.postNew as SaveScenes,
    orderDate: DAY,
    orderBusinessUserId: USER,
    orderBusinessUserName: '',
    storageId: storageIds[0],
    storageName: '',
  }
  const toCustomer = { ...head, customerId: customerIds[0], customerName: '' }
  const fromSupplier = { ...head, supplierId: supplierIds[0], supplierName: '' }

  /** A line that takes so many kilograms from each source; null is the initial stock. */
  const drawn = (
    price: number,
    sources: [id: string | null, weight: number][],
    goodsId = goodsIds[0],
  ): DrawnLine => ({
    goodsId,
    isPackage: 0,
    changeWeight: sources.reduce((total, [, weight]) => total + weight, 0),
    changeUnitAmount: price,
    changeGoodsAmount: null,
    associatedDocumentDetails: sources.map(([originOrderId, changeWeight]) => ({
      originOrderId,
      changeWeight,
    })),
  })

  return {
    state,
    books,
    goodsIds,
    storageIds,
    customerIds,
    supplierIds,
    cash,
    bank,
    drawn,
    toCustomer: (...goodsInfo: DrawnLine[]) => ({ ...toCustomer, goodsInfo }),
    toSupplier: (...goodsInfo: DrawnLine[]) => ({ ...fromSupplier, goodsInfo }),
    purchase: (purchaseWeight: number, purchaseUnitAmount: number, goodsId = goodsIds[0]) => ({
      ...fromSupplier,
      goodsInfo: [
        { goodsId, isPackage: 0 as const, purchaseWeight, purchaseUnitAmount, purchaseGoodsAmount: null },
      ],
    }),
    contract: (
      purchaseWeight: number,
      foreignCurrencyUnitPrice: number,
      goodsId = goodsIds[0],
    ): futuresPurchase.FuturesPurchase => ({
      ...fromSupplier,
      country: 1,
      isNeedCg: 0,
      isNeedJr: 0,
      isExactAmount: 0,
      currentRate: 6.8,
      tariffRate: 12,
      vatRate: 9,
      depositAmount: null,
      finalPaymentAmount: null,
      tax: 0,
      otherFeeAmount: null,
      goodsInfo: [
        {
          goodsId,
          isPackage: 0,
          purchaseWeight,
          foreignCurrencyUnitPrice,
          foreignCurrencyPurchaseAmount: null,
        },
      ],
    }),
    saleAhead: (purchaseOrderId: string, weight: number, price: number, goodsId = goodsIds[0]) => ({
      ...toCustomer,
      purchaseOrderId,
      purchaseOrderNo: '',
      goodsInfo: [{ ...drawn(price, [], goodsId), changeWeight: weight }],
    }),
    /** With every date that the stages ask for. */
    moveTo(
      id: string,
      stageType: futures.Stage,
      storageId = storageIds[0],
      version = books.trades.find(trade => trade.id === id)?.version,
    ) {
      const list = Object.entries(futures.stageDateFields).map(([stage, field]) => ({
        stageType: Number(stage) as futures.Stage,
        [field]: DAY,
        storageId,
        attachmentInfo: [],
      }))
      return futures.changeStage({ id, version, stageType, list })
    },
    /** Posted, with all of it on the bank account. */
    settlement(
      partnerId: string,
      totalAmount: number,
      paid: Record<string, number> = {},
    ): settlement.Settlement {
      const blank = { isSales: false, orderNo: '', orderDate: '', orderCategoryDesc: '', originAmount: null }
      return {
        settlementStatus: SettlementStatus.posted,
        settlementDate: DAY,
        partnerId,
        partnerName: '',
        isCustomer: customerIds.includes(partnerId),
        isOrderRel: Object.keys(paid).length > 0,
        settledOrders: Object.entries(paid).map(([orderId, settledAmount]) => ({
          ...blank,
          orderId,
          settledAmount,
        })),
        dueAmount: 0,
        totalAmount,
        accountDtos: [{ accountId: bank, amount: totalAmount }],
        amountOff: 0,
        businessUserId: USER,
        businessUserName: '',
        attachmentDtos: [],
        memo: null,
      }
    },
    /** Changes what a purchase holds by a signed weight. */
    adjust(
      purchaseId: string,
      changeWeight: number,
      rest: SaveRequest & { goodsId?: string; storageId?: string } = {},
    ) {
      const {
        goodsId = goodsIds[0],
        storageId = storageIds[0],
        id = null,
        version = null,
        scenes = SaveScenes.postNew,
      } = rest
      const line = { id: purchaseId, goodsId, changeWeight } as adjustment.AdjustmentLine
      return adjustment.save({
        ...head,
        id,
        version,
        changeNo: '',
        inventoryChangeStatus:
          scenes === SaveScenes.newDraft || scenes === SaveScenes.editDraft
            ? AdjustmentStatus.draft
            : AdjustmentStatus.posted,
        isModify: scenes === SaveScenes.forceChange ? 1 : 0,
        warehouseId: storageId,
        warehouseName: '',
        goodDetailList: [line],
        attachments: [],
        memo: '',
      })
    },
    removeAdjustment: ({ id, version }: RecordKey) => adjustment.remove({ changeList: [{ id, version }] }),
  }
}

export type Company = Awaited<ReturnType<typeof openCompany>>

/** One company for many stories of a test, since it takes longer to make than to play one; with its gateway. */
export function shareCompany(prepare: (us: Company) => void = () => {}) {
  let shared: { us: Company; gateway: typeof fetch; visits: number } | undefined
  return async () => {
    if (!shared || ++shared.visits > 50) {
      const us = await openCompany()
      prepare(us)
      shared = { us, gateway: globalThis.fetch, visits: 0 }
      onTestFinished(() => void (shared = undefined))
    }
    return shared
  }
}
