/** The codes in routes, by name. They are texts, as a page reads them; `queries.ts` says which page takes which. */

/** `editType` of the forms of sales and their returns. Only a futures sale is supplemented. */
export const SalesEditType = { draft: '4', posted: '5', supplement: '6' } as const
/** `editType` of the forms of purchases and their returns. */
export const PurchaseEditType = { draft: '3', posted: '5' } as const
/** `editType` of the adjustment's form; a draft is opened without one. */
export const AdjustmentEditType = { posted: '20' } as const

/** `jumpType` says where a form leads when it is saved. All forms know these two. */
export const JumpType = { back: '1', toList: '2' } as const
/** The other two close the product chooser below as well, and answer it with the new goods. */
export const GoodsJumpType = { ...JumpType, answerChooser: '3', answerLinesChooser: '4' } as const
export const CollectionJumpType = { ...JumpType, toSpotSales: '3', toFuturesSales: '4' } as const
export const PaymentJumpType = { ...JumpType, toSalesReturns: '3' } as const

/** Of the customers' and suppliers' page: `type` is the tab shown first, `listType` the only one. Also `customerType`. */
export const MemberTab = { both: '0', customers: '1', suppliers: '2' } as const
/** The same of the products' page. */
export const ProductTab = { goods: '1', combinations: '2', both: '3' } as const

/** `type` of the warehouse's and the account's form, and of the attachments. */
export const Access = { view: '1', edit: '2' } as const
/** `type` of a customer's addresses: the other way round. */
export const AddressAccess = { edit: '1', view: '2' } as const
/** `type` of the page that splits a total over the accounts. */
export const SplitType = { payment: '1', collection: '2' } as const
/** `operateSource` of the document picker: the form that the documents are picked for. */
export const BillPurpose = { futuresSale: '1', adjustment: '3' } as const
/** `listType` of a sales report: whose eyes it is seen with. */
export const ReportViewer = { submitter: '1', approver: '2' } as const

/** `index` of the social tab. */
export const SocialSection = {
  chats: '0',
  moments: '1',
  market: '2',
  forum: '3',
  contacts: '4',
  resources: '5',
} as const
/** `type` of the page that edits one field of a chat group; without it, who may join. */
export const GroupField = { introduction: '1', notification: '2', name: '3' } as const
/** `type` of the page that edits one field at the messaging service. */
export const ProfileField = {
  name: '1',
  signature: '2',
  gender: '3',
  allowType: '4',
  friendRemark: '5',
} as const
/** `type` of a friend group's page. */
export const FriendGroupMode = { create: '1', edit: '2' } as const
