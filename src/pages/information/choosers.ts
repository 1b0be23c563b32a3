/**
 * The choosers of the business tab. Each shows what is chosen already, opens its page and waits.
 * The answer is what the user chose; undefined when he left, or chose nothing where one thing is asked for.
 */
import type { Id } from '@/api/envelope'
import type { AdjustedPurchase } from '@/api/erp/adjustment'
import { BillCategory, BillType, type BillKind, type BillRow } from '@/api/erp/bills'
import type { AccountRow } from '@/api/erp/account'
import type { CustomerAddress, CustomerRow } from '@/api/erp/customer'
import type { DrawnLine } from '@/api/erp/documents'
import type { GoodsRow } from '@/api/erp/goods'
import type { OfferSheetRow } from '@/api/erp/offerSheet'
import type { PackageRow } from '@/api/erp/package'
import type { Settlement } from '@/api/erp/settlement'
import type { AttachmentFile, Code } from '@/api/erp/shared'
import type { DrawScenes, SourceRow } from '@/api/erp/sourceDocuments'
import type { StorageRow } from '@/api/erp/storage'
import type { SupplierRow } from '@/api/erp/supplier'
import type { BusinessUser, BusinessUserScope } from '@/api/uac/businessUsers'
import type { Route } from '@/pages'
import type { RouteCode, SentQuery } from '@/queries'
import { Access, AddressAccess, BillPurpose, GoodsJumpType, MemberTab, ProductTab } from '@/routeCodes'
import { buildRoute } from '@/shell/routes'
import { askPage, openWith } from '@/utils/choosers'
import type { Split } from './components/PayType/split'

/** What a chooser is asked beside its route. */
export interface Question {
  /** What is chosen already. */
  checkedIds?: Id | Id[] | null
  /** Only goods of this origin. */
  origin?: { category: Code | null; country: Code | null; plantNo?: string | null }
  /** The page that goes on with the chosen product, and gives the answer. */
  next?: Route
  /** To be edited. */
  addresses?: CustomerAddress[]
  /** Only warehouses that know this product. */
  goodsId?: Id
}

const PRODUCTS = '/pages/information/archives/product/index'
const MEMBERS = '/pages/information/archives/member/index'
const ADDRESSES = '/pages/information/archives/member/customer/address'
const ACCOUNTS = '/pages/information/archives/account/account'
const WAREHOUSES = '/pages/information/archives/warehouse/warehouse'
const BUSINESS_USERS = '/pages/information/stock/invoice/components/salesmanList'
const BILLS = '/pages/information/archives/bill/index'
const RECEIPTS = '/pages/common/associatedReceipts/associatedReceipts'
const ATTACHMENTS = '/pages/common/attachment'

/** Undefined when the user left. */
async function choose<Answer, Asked = Question>(question: Asked, route: Route): Promise<Answer | undefined> {
  try {
    return await askPage<Answer, Asked>(route, question)
  } catch (reason) {
    if (reason === 'navigate back') return
    throw reason
  }
}

/** What the user has saved in the form of a new record. */
export const makeRecord = <Row extends object>(form: Route) => choose<Row>({}, form)

async function chooseOne<Row extends object>(question: Question, route: Route, key: keyof Row) {
  const row = await choose<Row>(question, route)
  return row && row[key] ? row : undefined
}

/** For filters: the ids of all that is chosen then; an empty list clears the filter. */
async function chooseMany<Row extends object>(checkedIds: string[], route: Route, key: keyof Row) {
  const rows = await choose<Row[]>({ checkedIds }, route)
  return rows?.map(row => row[key] as string)
}

const customers = {
  type: MemberTab.customers,
  isCheckList: true,
  listType: MemberTab.customers,
  pageName: '选择客户',
}
const suppliers = {
  type: MemberTab.suppliers,
  isCheckList: true,
  listType: MemberTab.suppliers,
  pageName: '选择供应商',
}
const bothTabs = { type: MemberTab.customers, isCheckList: true, listType: MemberTab.both }
const warehouses = { isCheck: true, pageName: '选择店仓' }

export const chooseCustomer = (customerId?: string | null) =>
  chooseOne<CustomerRow>(
    { checkedIds: customerId },
    buildRoute(MEMBERS, { ...customers, isCheckbox: false }),
    'customerId',
  )

export const chooseCustomers = (customerIds: string[]) =>
  chooseMany<CustomerRow>(customerIds, buildRoute(MEMBERS, { ...customers, isCheckbox: true }), 'customerId')

export const chooseSupplier = (supplierId?: string | null) =>
  chooseOne<SupplierRow>(
    { checkedIds: supplierId },
    buildRoute(MEMBERS, { ...suppliers, isCheckbox: false }),
    'id',
  )

export const chooseSuppliers = (supplierIds: string[]) =>
  chooseMany<SupplierRow>(supplierIds, buildRoute(MEMBERS, { ...suppliers, isCheckbox: true }), 'id')

/** A customer or a supplier. Where both are offered, first those that `isCustomer` says. */
export async function chooseMember(id: Id | null, listType: RouteCode<'MemberTab'>, isCustomer?: boolean) {
  const list = {
    [MemberTab.both]: { ...bothTabs, pageName: '' },
    [MemberTab.customers]: customers,
    [MemberTab.suppliers]: suppliers,
  }[listType]
  const row = await choose<CustomerRow | SupplierRow>(
    { checkedIds: id },
    buildRoute(MEMBERS, { ...list, isCheckbox: false, isCustomer }),
  )
  return row && ('customerId' in row || row.id) ? row : undefined
}

/** Lets the user edit a customer's delivery addresses; answers those that are filled in. */
export const editAddresses = (addresses: CustomerAddress[]) =>
  choose<CustomerAddress[]>({ addresses }, buildRoute(ADDRESSES, { type: AddressAccess.edit }))

/** Goods for a combination, among those of its origin; `partIds` are those that it holds already. */
export function choosePart(partIds: string[], origin: Question['origin']) {
  const query = {
    type: ProductTab.goods,
    isCheckList: true,
    isCheckbox: false,
    listType: ProductTab.goods,
    pageName: '选择商品',
  }
  return chooseOne<GoodsRow>(
    { checkedIds: partIds, origin },
    buildRoute(PRODUCTS, { ...query, hasClassify: false, hideAdd: true }),
    'id',
  )
}

export const chooseWarehouse = (storageId?: string | null) =>
  chooseOne<StorageRow>({ checkedIds: storageId }, buildRoute(WAREHOUSES, warehouses), 'id')

export const chooseWarehouses = (storageIds: string[]) =>
  chooseMany<StorageRow>(
    storageIds,
    buildRoute(WAREHOUSES, { ...warehouses, isScreen: true, isCheckbox: true }),
    'id',
  )

/** One warehouse, or a row with an empty id that stands for all. */
export async function chooseWarehouseOrAll(
  storageId?: string | null,
  goodsId?: Id,
): Promise<StorageRow | undefined> {
  const row = await choose<Partial<StorageRow>>(
    { checkedIds: storageId, goodsId },
    buildRoute(WAREHOUSES, { ...warehouses, isScreen: true }),
  )
  return row && { ...row, id: row.id ?? '', storageName: row.storageName ?? '全部店仓' }
}

export const chooseBusinessUser = (userId: string | null | undefined, scope?: BusinessUserScope) =>
  chooseOne<BusinessUser>(
    { checkedIds: userId },
    buildRoute(BUSINESS_USERS, { checkShow: true, type: scope }),
    'userId',
  )

/** Any one colleague but this one. */
export const chooseColleague = (filterUserId: string | number) =>
  chooseOne<BusinessUser>({}, buildRoute(BUSINESS_USERS, { filterUserId }), 'userId')

export const chooseBusinessUsers = (userIds: string[], scope?: BusinessUserScope) =>
  chooseMany<BusinessUser>(
    userIds,
    buildRoute(BUSINESS_USERS, { checkShow: true, type: scope, isCheckbox: true }),
    'userId',
  )

// For filters that show the names of what is chosen: the rows themselves. An empty list clears the filter.

/** Several; or one, from a list that begins with a row for all of them. */
export async function chooseWarehouseRows(storageIds: string[], isMany: boolean) {
  const query = { ...warehouses, isCheckbox: isMany, isScreen: !isMany }
  const answer = await choose<StorageRow | StorageRow[]>(
    { checkedIds: storageIds },
    buildRoute(WAREHOUSES, query),
  )
  return answer && [answer].flat().filter(({ id }) => id)
}

export const chooseAccountRows = (accountIds: string[]) =>
  choose<AccountRow[]>(
    { checkedIds: accountIds },
    buildRoute(ACCOUNTS, { isCheck: true, isCheckbox: true, pageName: '选择账户' }),
  )

export const chooseBusinessUserRows = (userIds: string[]) =>
  choose<BusinessUser[]>(
    { checkedIds: userIds },
    buildRoute(BUSINESS_USERS, { isCheckbox: true, checkShow: true }),
  )

/** For one filter: customers or suppliers, by the tab on which the user confirms. */
export function createMemberChooser() {
  let wereCustomers = false
  return async (ids: string[]) => {
    const rows = await choose<(CustomerRow | SupplierRow)[]>(
      { checkedIds: ids },
      buildRoute(MEMBERS, { ...bothTabs, isCheckbox: true }),
    )
    if (!rows) return
    const members = rows.map(row =>
      'customerId' in row
        ? { id: row.customerId, name: row.customerName, isCustomer: true }
        : { id: row.id, name: row.supplierName, isCustomer: false },
    )
    // An id that no row has shown comes back without a name: it counts only on the tab where it was chosen.
    const chosen = members.filter(
      ({ name, isCustomer }) => name !== undefined || isCustomer === wereCustomers,
    )
    wereCustomers = chosen[0]?.isCustomer ?? false
    return chosen
  }
}

export type ProductRow = GoodsRow | PackageRow

const products = {
  type: ProductTab.goods,
  isCheckList: true,
  listType: ProductTab.both,
  pageName: '选择商品',
}

/** Several goods or combinations, those of `goodsIds` among them; new goods can be made on the way. */
export const chooseProducts = (goodsIds: string[]) =>
  choose<ProductRow[]>(
    { checkedIds: goodsIds },
    buildRoute(PRODUCTS, { ...products, jumpType: GoodsJumpType.answerLinesChooser }),
  )

/** The same with nothing ticked, and new goods are not chosen by being made. */
export const chooseMoreProducts = () => choose<ProductRow[]>({}, buildRoute(PRODUCTS, products))

/** The futures purchase to sell from; an empty list when the user confirmed none. */
export const chooseFuturesPurchase = () =>
  choose<BillRow[]>(
    {},
    buildRoute(BILLS, {
      type: JSON.stringify([[BillCategory.futures, BillType.purchase]]),
      operateSource: BillPurpose.futuresSale,
      isEnd: 0,
    }),
  )

/** Further documents of a counterparty to settle; `heldIds` are those that the form has already. */
export const chooseBills = (kinds: BillKind[], ownerId: Id, heldIds: Id[]) =>
  choose<BillRow[]>(
    {},
    buildRoute(BILLS, {
      type: JSON.stringify(kinds),
      hasNext: 0,
      isselect: 1,
      chooseList: heldIds.join(','),
      ownerId,
    }),
  )

/** How the goods of one purchase are adjusted; null when the user confirmed no change. */
export interface Adjustment {
  purchase: AdjustedPurchase | null
}

export const chooseAdjustment = (id: Id) =>
  choose<Adjustment>({}, buildRoute('/pages/information/archives/bill/linkGoods', { id }))

/** One more purchase of a warehouse, and then the changes to its goods. */
export const chooseAdjustedPurchase = (warehouseId: Id, heldIds: Id[]) =>
  choose<AdjustedPurchase>(
    {},
    buildRoute(BILLS, {
      type: JSON.stringify([
        [BillCategory.spot, BillType.purchase],
        [BillCategory.futures, BillType.purchase],
      ]),
      hasNext: 1,
      chooseList: heldIds.join(','),
      warehouseId,
      isEnd: 0,
      operateSource: BillPurpose.adjustment,
    }),
  )

/** The accounts that a total is paid from or collected into. */
export const chooseSplit = (
  { totalAmount, accountDtos, amountOff }: Settlement,
  type: RouteCode<'SplitType'>,
) =>
  choose<Split>(
    {},
    buildRoute('/pages/information/components/PayType/PayType', {
      count: totalAmount,
      countList: accountDtos.length ? JSON.stringify(accountDtos) : '',
      discount: amountOff,
      type,
    }),
  )

/** A product and the documents that its kilograms are drawn from. */
export interface ReceiptsResult {
  goods: Omit<
    DrawnLine,
    'changeWeight' | 'changeUnitAmount' | 'changeGoodsAmount' | 'associatedDocumentDetails'
  >
  documents: SourceRow[]
  /** Kilograms drawn in all. */
  allInventory: string
}

/** What the sources of a document are looked up by. */
export interface ReceiptsScope {
  scenes: DrawScenes
  storageId: string | null
  customerId?: string | null
  supplierId?: string | null
}

/** A product for a new line, and then its sources; `lineIds` are the products that the document holds already. */
export function chooseProductWithReceipts(lineIds: string[], scope: ReceiptsScope) {
  return choose<ReceiptsResult>(
    { checkedIds: lineIds, next: buildRoute(RECEIPTS, scope) },
    buildRoute(PRODUCTS, {
      type: ProductTab.goods,
      isCheckList: true,
      listType: ProductTab.both,
      isCheckbox: false,
      storageId: scope.storageId,
      supplierId: scope.supplierId,
      hideAdd: true,
    }),
  )
}

/** Writes a sales report on goods of the offer sheet; done once its form is left. */
export const reportGoods = (rows: OfferSheetRow[]) =>
  askPage<true, OfferSheetRow[]>('/pages/information/offer/report/form', rows)

/** The sources of a line that stands already. */
export const chooseReceipts = (product: { id: string; isPackage: 0 | 1 }, scope: ReceiptsScope) =>
  choose<ReceiptsResult>({}, buildRoute(RECEIPTS, { ...product, ...scope }))

/** What the attachment page shows; further fields travel with it and come back. */
export interface AttachmentList {
  name?: string
  attachmentInfo: AttachmentFile[]
  len?: number | string | null
}

export const viewAttachments = (list: AttachmentList, query: SentQuery<typeof ATTACHMENTS> = {}) =>
  openWith(buildRoute(ATTACHMENTS, query), list)

/** Lets the user add and remove pictures; answers the whole record. */
export const editAttachments = <List extends AttachmentList>(list: List, fileLen = 9) =>
  choose<List, List>(list, buildRoute(ATTACHMENTS, { type: Access.edit, pageName: '上传附件', fileLen }))
