/** Collections and payments are one form, one page and one list: this table says where they differ. */
import { BillCategory, BillType, type BillKind } from '@/api/erp/bills'
import * as settlement from '@/api/erp/settlement'
import { BusinessUserScope } from '@/api/uac/businessUsers'
import type { MenuPath, Permission } from '@/api/uac/rights'
import type { ReadQuery, RecordPagePath, RouteCode, SettlementFormPath } from '@/queries'
import { CollectionJumpType, JumpType, MemberTab, PaymentJumpType, SplitType } from '@/routeCodes'
import {
  fromCustomer,
  fromSupplier,
  fromPurchase,
  fromPurchaseReturn,
  fromSale,
  fromSalesReturn,
  type Prefill,
} from './prefills'

export interface SettlementKind {
  api: settlement.SettlementApi
  /** The word that its labels are made of. */
  word: '收款' | '付款'
  dueWord: '应收' | '应付'
  /** What the counterparty is called, and its filter in the list. */
  partner: string
  partnerFilter: string
  /** When documents are to be chosen before the counterparty. */
  noPartner: string
  isTotalRequired: boolean
  /** The chooser of the counterparty opens on the tab of the present one. */
  keepsPartnerTab: boolean
  /** What the picker offers, for a customer and for a supplier. */
  billKinds: { customer: BillKind[]; supplier: BillKind[] }
  /** The field of a chosen counterparty that an advance starts with. */
  proposalField: 'infundOriginAmount' | 'paymentOriginAmount'
  /** The split page's code for it. */
  splitType: RouteCode<'SplitType'>
  businessUsers: BusinessUserScope
  /** What a route's `invoiceId` and `customerId` stand for. */
  fromDocument: (query: ReadQuery<SettlementFormPath>) => Prefill
  fromPartner: Prefill
  /** Where the form goes when it is saved, by the route's `jumpType`; otherwise back. */
  exits: Record<string, MenuPath>
  form: SettlementFormPath
  page: RecordPagePath
  permission: Permission
  /** The detail page folds the accounts away each time it is shown. */
  foldsAccounts: boolean
  isReverseLast: boolean
}

/** Form and page stay this long after they are done, so that the toast can be read. */
export const LEAVE_MS = 1000

const BUSINESS = '/pages/information'

export const collection: SettlementKind = {
  api: settlement.collection,
  word: '收款',
  dueWord: '应收',
  partner: '付款方',
  partnerFilter: '付款主体',
  noPartner: '请添加付款方',
  isTotalRequired: false,
  keepsPartnerTab: false,
  billKinds: {
    customer: [
      [BillCategory.spot, BillType.sale],
      [BillCategory.futures, BillType.sale],
    ],
    supplier: [[BillCategory.returned, BillType.purchase]],
  },
  proposalField: 'infundOriginAmount',
  splitType: SplitType.collection,
  businessUsers: BusinessUserScope.collection,
  fromDocument: ({ customerType, jumpType }) =>
    customerType === MemberTab.customers
      ? fromSale(jumpType === CollectionJumpType.toFuturesSales ? '期货销售单' : '现货销售单')
      : fromPurchaseReturn,
  fromPartner: fromCustomer,
  exits: {
    [JumpType.toList]: `${BUSINESS}/financial/collection/list`,
    [CollectionJumpType.toSpotSales]: `${BUSINESS}/sale/invoice/index`,
    [CollectionJumpType.toFuturesSales]: `${BUSINESS}/sale/fetures/index`,
  },
  form: `${BUSINESS}/financial/collection/add`,
  page: `${BUSINESS}/financial/collection/detail`,
  permission: 'erp:infund:operateFmInfund',
  foldsAccounts: true,
  isReverseLast: true,
}

export const payment: SettlementKind = {
  api: settlement.payment,
  word: '付款',
  dueWord: '应付',
  partner: '收款方',
  partnerFilter: '收款主体',
  noPartner: '请选择收款方',
  isTotalRequired: true,
  keepsPartnerTab: true,
  billKinds: {
    customer: [[BillCategory.returned, BillType.sale]],
    supplier: [
      [BillCategory.spot, BillType.purchase],
      [BillCategory.futures, BillType.purchase],
    ],
  },
  proposalField: 'paymentOriginAmount',
  splitType: SplitType.payment,
  businessUsers: BusinessUserScope.payment,
  fromDocument: ({ isSales }) => (isSales === '1' ? fromSalesReturn : fromPurchase),
  fromPartner: fromSupplier,
  exits: {
    [JumpType.toList]: `${BUSINESS}/financial/payment/list`,
    [PaymentJumpType.toSalesReturns]: `${BUSINESS}/sale/returnPurchase/index`,
  },
  form: `${BUSINESS}/financial/payment/add`,
  page: `${BUSINESS}/financial/payment/detail`,
  permission: 'erp:payment:operateFmPayment',
  foldsAccounts: false,
  isReverseLast: false,
}
