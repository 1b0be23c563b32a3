import type { AccountRecord } from '../../src/api/erp/account.ts'
import type { CustomerRecord } from '../../src/api/erp/customer.ts'
import type { GoodsRecord } from '../../src/api/erp/goods.ts'
import type { HomepageConfig } from '../../src/api/erp/homepage.ts'
import type { ReportStatus } from '../../src/api/erp/offerReport.ts'
import type { OfferSheetRow } from '../../src/api/erp/offerSheet.ts'
import type { OperationRecord } from '../../src/api/erp/operationRecords.ts'
import type { PackageRecord } from '../../src/api/erp/package.ts'
import type { FeeLine } from '../../src/api/erp/documents.ts'
import type { AttachmentCategory, FuturesStageRecord } from '../../src/api/erp/futures.ts'
import type { LandedCost } from '../../src/api/erp/futuresPurchase.ts'
import type { SettlementStatus } from '../../src/api/erp/settlement.ts'
import type { AttachmentFile } from '../../src/api/erp/shared.ts'
import type { StorageRecord } from '../../src/api/erp/storage.ts'
import type { SupplierRecord } from '../../src/api/erp/supplier.ts'
import type { Stored } from '../records.ts'
import { documentKinds, type SettlementCategory, type TradeCategory } from './documentKinds.ts'
import { dayOf, timeOf } from '../lists.ts'

/** Entries that come with the organisation can't be deleted. */
interface BuiltIn {
  isBuiltIn?: boolean
}

export type Goods = Stored & GoodsRecord & { goodsName: string; goodsNo: string }
export type Package = Stored & PackageRecord & { packageName: string; packageNo: string }
export type Customer = Stored & CustomerRecord & { customerName: string; customerNo: string }
export type Supplier = Stored & SupplierRecord & { supplierName: string; supplierNo: string }
export type Storage = Stored & StorageRecord & BuiltIn & { storageName: string; storageCode: string }
export type Account = Stored & AccountRecord & BuiltIn & { accountName: string; accountCode: string }
export type Category = Stored & BuiltIn & { name: string }

/** Kilograms that a line takes out of a purchase, or puts back into it. */
export interface Draw {
  /** Null for the goods' initial stock. */
  purchaseId: string | null
  /** Below 0 only for what an adjustment finds missing. */
  weight: number
  /** Sales returns: the sale that had taken them. */
  saleId?: string
  /** Adjustments: what was there when it was posted. */
  weightBefore?: number
}

export interface Line {
  /** Goods or a combination. */
  goodsId: string
  weight: number | null
  /** Yuan for a kilogram; dollars in a futures purchase. */
  unitAmount: number | null
  /** None in a purchase; in every other posted document they add up to the weight. */
  draws: Draw[]
}

/** What only a futures purchase has. */
export interface Contract extends Record<Exclude<keyof LandedCost, 'isExactAmount'>, number | null> {
  isExactAmount: 0 | 1
  country: string | null
  isNeedCg: 0 | 1
  isNeedJr: 0 | 1
  /** Those reached so far; none while it is a draft. */
  stages: FuturesStageRecord[]
}

export interface DocumentHead {
  /** The customer or the supplier; null in an adjustment, and while a draft names one that is not in the register. */
  partnerId: string | null
  partnerName: string
  orderDate: string
  businessUserId: string | null
  businessUserName: string
  attachments: AttachmentFile[]
  memo: string
}

/** What the user writes into a document of goods. */
export interface TradeContent extends DocumentHead {
  /** A futures purchase gets one when it is stored; a futures sale has that of its purchase. */
  storageId: string | null
  lines: Line[]
  cntrNo: string
  discount: number | null
  amountOff: number | null
  fees: FeeLine[]
  // Below: futures only.
  produceDate?: string
  papers?: AttachmentCategory[]
  contract?: Contract
  /** The futures purchases that a futures sale sells from. */
  purchaseIds?: string[]
}

/** A document of goods: a purchase, a sale, a return or an adjustment. */
export interface Trade extends Stored, TradeContent {
  category: TradeCategory
  orderNo: string
  /** Null while it is a draft. */
  postedAt: number | null
  /** In yuan, with discount and fees. */
  amountDue: number
}

/** What a settlement pays of one document. It keeps the document's number, which a reversed one may outlive. */
export interface SettledLine extends Pick<Trade, 'category' | 'orderNo' | 'orderDate'> {
  tradeId: string
  /** What was open before. */
  openAmount: number
  amount: number
}

/** A collection or a payment. */
export interface Settlement extends Stored, DocumentHead {
  category: SettlementCategory
  orderNo: string
  status: SettlementStatus
  isCustomer: boolean
  /** False for an advance, which has no lines. */
  isOrderRel: boolean
  lines: SettledLine[]
  /** What was due when it was written. */
  dueAmount: number
  /** The accounts and the discount together; what exceeds the lines is an advance. */
  totalAmount: number
  accounts: { accountId: string; amount: number }[]
  amountOff: number
  reversedOn?: string
}

/** Goods on the offer sheet. Its kilograms are a promise to the staff, and no stock. */
export interface SheetRow extends Stored {
  goodsId: string
  guidePrice: number
  weight: number
}

export interface ReportLine {
  rowId: string
  /** As they were when the line was written: a report outlives its row and its goods. */
  goods: Partial<OfferSheetRow>
  weight: number
  price: number
}

/** A salesperson's request to sell goods of the offer sheet. */
export interface OfferReport extends Stored {
  userId: string
  userName: string
  customerId: string
  customerName: string
  memo: string
  lines: ReportLine[]
  status: ReportStatus
  /** The approver's. */
  remark: string
  decidedAt: number | null
}

/** Everything that one organisation has written down. */
export interface Books {
  goods: Goods[]
  packages: Package[]
  customers: Customer[]
  suppliers: Supplier[]
  storages: Storage[]
  accounts: Account[]
  categories: Category[]
  trades: Trade[]
  settlements: Settlement[]
  offerSheet: Stored & { rows: SheetRow[] }
  /** The newest first. */
  offerReports: OfferReport[]
  operations: (OperationRecord & { documentId: string })[]
  homepage: HomepageConfig | null
  /** The last number that an id or an entry got. */
  counter: number
  groupId: string
}

export const stamp = (books: Books, at: number): Stored => ({
  id: `${books.groupId}${String(++books.counter).padStart(6, '0')}`,
  version: 1,
  createdAt: at,
  updatedAt: at,
})

export const numberEntry = (books: Books, prefix: string) => prefix + String(++books.counter).padStart(5, '0')

/** The id and the number of a new document. */
export const stampDocument = (books: Books, category: TradeCategory | SettlementCategory, at: number) => ({
  ...stamp(books, at),
  orderNo:
    documentKinds[category].prefix + dayOf(at).replaceAll('-', '') + String(books.counter).padStart(4, '0'),
})

/** Adds to a document's history. */
export function recordOperation(books: Books, documentId: string, what: string, who: string, at: number) {
  books.operations.unshift({ documentId, operationTypeDesc: what, lastOperator: who, updateTime: timeOf(at) })
}

export const isPosted = ({ postedAt }: Trade) => postedAt !== null

export const tradesOf = ({ trades }: Books, ...categories: TradeCategory[]) =>
  trades.filter(({ category }) => categories.includes(category))

export const findTrade = ({ trades }: Books, id: string | null | undefined) =>
  trades.find(trade => trade.id === id)

/** What an organisation has on its first day. */
export function openBooks(groupId: string, now: number): Books {
  const books: Books = {
    goods: [],
    packages: [],
    customers: [],
    suppliers: [],
    storages: [],
    accounts: [],
    categories: [],
    trades: [],
    settlements: [],
    offerSheet: { id: groupId, version: 1, createdAt: now, updatedAt: now, rows: [] },
    offerReports: [],
    operations: [],
    homepage: null,
    counter: 0,
    groupId,
  }
  const builtIn = () => ({ ...stamp(books, now), isBuiltIn: true })
  books.categories.push({ ...builtIn(), name: '默认分类' })
  books.storages.push({ ...builtIn(), storageName: '默认店仓', storageCode: numberEntry(books, 'CK') })
  for (const accountName of ['现金', '微信', '支付宝'])
    books.accounts.push({ ...builtIn(), accountName, accountCode: numberEntry(books, 'ZH') })
  return books
}
