import type { AccountRecord } from '../../src/api/erp/account.ts'
import type { CustomerRecord } from '../../src/api/erp/customer.ts'
import type { GoodsRecord } from '../../src/api/erp/goods.ts'
import type { HomepageConfig } from '../../src/api/erp/homepage.ts'
import type { OperationRecord } from '../../src/api/erp/operationRecords.ts'
import type { PackageRecord } from '../../src/api/erp/package.ts'
import type { FeeLine } from '../../src/api/erp/documents.ts'
import type { AttachmentFile, Figure } from '../../src/api/erp/shared.ts'
import type { StorageRecord } from '../../src/api/erp/storage.ts'
import type { SupplierRecord } from '../../src/api/erp/supplier.ts'
import type { Stored } from '../records.ts'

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

/** Kilograms that a sale takes out of a purchase; without a purchase, out of the goods' initial stock. */
export interface Draw {
  purchaseId: string | null
  weight: Figure
}

export interface Line {
  /** Goods or a combination. */
  goodsId: string
  weight: Figure
  unitAmount: Figure
  draws: Draw[]
}

/** 10 draft, 20 posted, 30 settled. */
export type Status = 10 | 20 | 30

/** A sale or a purchase. */
export interface Trade extends Stored {
  orderNo: string
  status: Status
  /** The customer or the supplier; null while a draft names one that is not in the register. */
  partnerId: string | null
  partnerName: string
  storageId: string | null
  lines: Line[]
  cntrNo: string
  discount: Figure
  amountOff: Figure
  fees: FeeLine[]
  orderDate: string
  businessUserId: string | null
  businessUserName: string
  attachments: AttachmentFile[]
  memo: string
}

/** Money that settled a trade: a collection from a customer or a payment to a supplier. */
export interface Settlement extends Stored {
  orderNo: string
  tradeId: string
  partnerId: string
  accountId: string
  amount: number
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
  purchases: Trade[]
  sales: Trade[]
  collections: Settlement[]
  payments: Settlement[]
  operations: (OperationRecord & { documentId: string })[]
  homepage: HomepageConfig | null
  /** Makes ids and numbers that no other organisation has. */
  next: () => number
  groupId: string
}

export const stamp = (books: Books, at: number): Stored => ({
  id: `${books.groupId}${String(books.next()).padStart(6, '0')}`,
  version: 1,
  createdAt: at,
  updatedAt: at,
})

export const numberEntry = (books: Books, prefix: string) => prefix + String(books.next()).padStart(5, '0')

/** What an organisation has on its first day. */
export function openBooks(groupId: string, now: number): Books {
  let count = 0
  const books: Books = {
    goods: [],
    packages: [],
    customers: [],
    suppliers: [],
    storages: [],
    accounts: [],
    categories: [],
    purchases: [],
    sales: [],
    collections: [],
    payments: [],
    operations: [],
    homepage: null,
    next: () => ++count,
    groupId,
  }
  const builtIn = () => ({ ...stamp(books, now), isBuiltIn: true })
  books.categories.push({ ...builtIn(), name: '默认分类' })
  books.storages.push({ ...builtIn(), storageName: '默认店仓', storageCode: numberEntry(books, 'CK') })
  for (const accountName of ['现金', '微信', '支付宝'])
    books.accounts.push({ ...builtIn(), accountName, accountCode: numberEntry(books, 'ZH') })
  return books
}
