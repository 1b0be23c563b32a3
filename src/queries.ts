/**
 * What each route is opened with; a route that is not named here takes nothing. Types only: `buildRoute` holds the
 * opener to them, and `usePage<Path>()` the page.
 */
import type { Id } from './api/envelope'
import type { GoodsType } from './api/erp/inventory'
import type { HoldingScope } from './api/erp/operationReport'
import type { Grouping } from './api/erp/reportQueries'
import type { Figure } from './api/erp/shared'
import type { DrawScenes } from './api/erp/sourceDocuments'
import type { BusinessUserScope } from './api/uac/businessUsers'
import type { RoutePath } from './pages'
import type { CallType } from './plugins/calling/types'
import type { ConversationType } from './plugins/im/types'
import type * as codes from './routeCodes'
import type { CallParams } from './shell/events'

/** One of the values of a table in `routeCodes.ts`. */
export type RouteCode<Table extends keyof typeof codes> = (typeof codes)[Table][keyof (typeof codes)[Table]]

type Flag = 0 | 1

/** Puts the folder before each name. */
type Pages<Folder extends string, Queries> = {
  [Name in keyof Queries & string as `${Folder}${Name}`]: Queries[Name]
}

interface Shown {
  id: Id
}

/** A new record without `id`. */
interface Edited {
  id?: Id
}

interface RecordForm extends Edited {
  title?: string
  jumpType?: RouteCode<'JumpType'>
}

/** A new record of a register starts with the name that a search did not find. */
interface RegisterForm extends RecordForm {
  name?: string
}

interface SalesForm extends RecordForm {
  editType?: Exclude<RouteCode<'SalesEditType'>, typeof codes.SalesEditType.supplement>
}

interface PurchaseForm extends RecordForm {
  editType?: RouteCode<'PurchaseEditType'>
}

/** A new sale can start with its customer. */
interface ForCustomer {
  customerId?: Id
  customerName?: string
}

interface FromSupplier {
  supplierId?: Id
  supplierName?: string
}

/** The folder of the order that a new return is made from; `id` is that order's then. */
type ReturnedOrder = 'invoice' | 'fetures'

/** A saved one (`id`), one for a document (`invoiceId`), or one for a customer or a supplier (both as `customerId`). */
interface SettlementForm extends Edited {
  invoiceId?: Id
  isSales?: Flag
  customerId?: Id
  customerType?: RouteCode<'MemberTab'>
}

/** A register is a chooser with `isCheck`, and one of several rows with `isCheckbox`. */
interface Register {
  pageName?: string
  isCheck?: boolean
  isCheckbox?: boolean
}

/** Two registers on one page. It is a chooser with `isCheckList`, of several rows unless `isCheckbox` is false. */
interface TwoRegisters<Tab> {
  type?: Tab
  listType?: Tab
  pageName?: string
  isCheckList?: boolean
  isCheckbox?: boolean
}

/** Empty texts for a new plan. */
interface InPlan {
  appFactorPlantListCheckedId?: Id
  appFactorPlantListCheckedPlanName?: string
}

interface PostList {
  category?: Id
  categoryDesc?: string
  keyword?: string
  /** 1 searches for the keyword. */
  isLike?: Flag
  /** Keys of dictionaries, as "5,7" or "[1,3]". */
  business?: string
  country?: Id
  tag?: string
}

interface PostForm extends Edited {
  productId?: Id
}

interface Upgrade {
  /** Where the new version's record is stored. */
  local_storage_key: string
}

type Common = Pages<
  '/pages/common/',
  {
    selectUser: { pageName: string; selectType: 'multiple' | 'radio'; showType?: 'contact' | 'chat' }
    /** `user` is a list of ids as JSON. */
    'conversation/conversation': Omit<CallParams, 'user' | 'calltype'> & { user: string; calltype: CallType }
    attachment: { id?: Id; pageName?: string; type?: RouteCode<'Access'>; fileLen?: number }
    operationRecords: Shown
    /** The product chooser adds `id` and `isPackage` on its way here. */
    'associatedReceipts/associatedReceipts': {
      id?: Id
      isPackage?: GoodsType
      scenes: DrawScenes
      storageId?: Id
      customerId?: Id
      supplierId?: Id
    }
    userDetail: Shown & { isShowAccessBtn?: Flag; sourceType?: Id; sourceValue?: string; sourceId?: Id }
    playVideoMedia: { url: string }
  }
>

type Social = Pages<
  '/pages/index/',
  {
    index: { index?: RouteCode<'SocialSection'> }
    'Chat/detail/index': { type: ConversationType; conversationId: string; userId?: Id; groupId?: string }
    'Chat/detail/updateGroup': { groupID: string; type?: RouteCode<'GroupField'> }
    'Chat/detail/record/index': { conversationId?: string; type?: 'group' | 'home'; groupId?: string }
    'Chat/detail/groupManage': { groupID: string; role?: number }
    'Chat/detail/groupManageSetting': { groupId: string }
    'Chat/openCard/openCard': { userId: Id }
    'Chat/mergeRecord': Shown
    'Contact/subPage/userInfo': { userID: Id; source?: 'applyList'; wording?: string }
    'Contact/subPage/addFriend': { userID: Id; allowType?: number; source?: 'apply'; wording?: string }
    'Contact/subPage/friendSetting/friendSetting': { userID: Id; friendRela: boolean; relationType?: number }
    'Contact/groupPage/friendGroupDetail': { type: RouteCode<'FriendGroupMode'>; groupName?: string }
    'Community/subPage/searchTopic/searchTopic': { tab?: number; type?: number }
    'Community/subPage/pushTopic/pushTopic': Edited
    'Community/subPage/topicDetail/topicDetail': Shown
    'Community/subPage/invitDetail/invitDetail': Shown
    'Trading/Offer/list': PostList
    'Trading/Buy/list': PostList
    'Trading/Offer/submitForm': PostForm
    'Trading/Buy/submitForm': PostForm
    'Trading/Offer/attention/add': Edited
    'Trading/Buy/attention/add': Edited
    'Resources/joinUs/subPage/publishJob/publishJob': Edited
    'Resources/joinUs/subPage/jobDetail/jobDetail': Shown
  }
>

type Own = Pages<
  '/pages/my/',
  {
    updataInfo: { type: RouteCode<'ProfileField'>; initData?: string; userID?: Id }
    'userData/editName': { name?: string }
    'userData/editPosition': { position?: string }
    'userData/knowMy': { tag?: string }
    'userData/focusProduct': { tag?: string }
    'userData/identityTag': { tag?: string }
    'userData/nssociated/yesNssociated': { mobileNo: string }
    'myOrg/myOrganiz': { id?: Id }
    'myOrg/checkOrganiz': { id?: Id }
    'myOrg/permission': { roleId: Id; roleName: string; roleCode: string }
    'myOrg/peopleManagement/components/isexitCheck': { applyId: Id }
  }
>

/** A list of documents can be opened with a search in its field, or for some customers or suppliers alone. */
interface DocumentSearch {
  keyword?: string
  /** Joined by commas. */
  partnerIds?: string
}

type Business = Pages<
  '/pages/information/',
  {
    'financial/payment/list': DocumentSearch
    'financial/collection/list': DocumentSearch
    'sale/invoice/index': DocumentSearch
    'sale/fetures/index': DocumentSearch
    'sale/returnPurchase/index': DocumentSearch
    'stock/invoice/index': DocumentSearch
    'stock/fetures/index': DocumentSearch
    'stock/returnPurchase/index': DocumentSearch
    'store/revision/index': DocumentSearch
    detail: { title?: string }
    'financial/payment/add': SettlementForm & { jumpType?: RouteCode<'PaymentJumpType'> }
    'financial/payment/detail': Shown
    'financial/collection/add': SettlementForm & { jumpType?: RouteCode<'CollectionJumpType'> }
    'financial/collection/detail': Shown
    /** `count` is the total, `countList` the accounts' shares as JSON. */
    'components/PayType/PayType': {
      type: RouteCode<'SplitType'>
      count?: Figure
      countList?: string
      discount?: Figure
    }
    'report/components/profitLossAnalysis': { type?: HoldingScope; sourceType?: Grouping }
    /** `dateRange` is two days joined by a comma. */
    'statement/businessDetails': { type: number; dateRange: string; allMoney?: string }
    'statement/accountDetails': Shown & { name?: string }
    'sale/invoice/form': SalesForm & ForCustomer
    'sale/invoice/view': Shown
    'sale/fetures/form': RecordForm & ForCustomer & { editType?: RouteCode<'SalesEditType'> }
    'sale/fetures/view': Shown
    'sale/returnPurchase/form': SalesForm & { isReturn?: ReturnedOrder }
    'sale/returnPurchase/view': Shown
    'stock/invoice/form': PurchaseForm & FromSupplier
    'stock/invoice/view': Shown
    'stock/invoice/components/salesmanList': {
      type?: BusinessUserScope
      isCheckbox?: boolean
      /** Shows what is chosen already. */
      checkShow?: boolean
      /** Left out of the list. */
      filterUserId?: Id
    }
    'stock/fetures/form': PurchaseForm
    'stock/fetures/view': Shown
    'stock/fetures/supplementForm': Shown
    'stock/fetures/stateChange': Shown & { isNeedJr?: Flag }
    'stock/returnPurchase/form': PurchaseForm & { pageType?: ReturnedOrder }
    'stock/returnPurchase/view': Shown
    'store/revision/form': Edited & { editType?: RouteCode<'AdjustmentEditType'> }
    'store/revision/view': Shown
    'store/query/storeDetails': Shown & { type: GoodsType }
    'offer/report/index': { pageType?: RouteCode<'ReportViewer'> }
    'offer/report/form': Edited
    'offer/report/view': Shown & { listType: RouteCode<'ReportViewer'> }
    'archives/product/index': TwoRegisters<RouteCode<'ProductTab'>> & {
      /** Joined by commas. */
      checkedIds?: string
      storageId?: Id
      supplierId?: Id
      hideAdd?: boolean
      hasClassify?: boolean
      /** For the goods form that the add button opens. */
      jumpType?: RouteCode<'GoodsJumpType'>
    }
    'archives/product/goods/form': Omit<RegisterForm, 'jumpType'> & {
      jumpType?: RouteCode<'GoodsJumpType'>
      /** What new goods start with. */
      category?: Id
      country?: Id
      plantNo?: string
    }
    'archives/product/goods/view': Shown
    'archives/product/combination/form': RegisterForm
    'archives/product/combination/view': Shown
    /** With `isScreen` a first row stands for all warehouses. */
    'archives/warehouse/warehouse': Register & { isScreen?: boolean }
    'archives/warehouse/form': RegisterForm & { type?: RouteCode<'Access'> }
    'archives/account/account': Register
    'archives/account/form': RegisterForm & { type?: RouteCode<'Access'> }
    'archives/classify/classify': Register
    'archives/member/index': TwoRegisters<RouteCode<'MemberTab'>> & { isCustomer?: boolean }
    'archives/member/customer/form': RegisterForm
    'archives/member/customer/view': Shown
    'archives/member/customer/address': { type: RouteCode<'AddressAccess'>; id?: Id }
    'archives/member/supplier/form': RegisterForm
    'archives/member/supplier/view': Shown
    'archives/bill/index': {
      /** The kinds of documents, a list of `BillKind` as JSON. */
      type: string
      /** 1 chooses several. */
      isselect?: Flag
      /** 1 goes on to the chosen document's goods. */
      hasNext?: Flag
      /** The ids that the opener holds already, joined by commas. */
      chooseList?: string
      ownerId?: Id
      warehouseId?: Id
      isEnd?: Flag
      operateSource?: RouteCode<'BillPurpose'>
    }
    'archives/bill/linkGoods': Shown
  }
>

type Intelligence = Pages<
  '/pages/cia/',
  {
    index: { block?: 'info' | 'market' | 'factory' }
    'subPackage/articleDetail/index': Shown
    'subPackage/videoDetail/index': Shown
    'subPackage/reportDetail/index': Shown
    'factorAdd/index': InPlan
    'factorDetail/index': InPlan & { from: 'show' | 'use'; factorId: Id }
    'factorConfig/index': InPlan & { mode: 'add' | 'edit'; factorId: Id }
  }
>

/** A path that the page table does not have fails here. */
type Listed<Table extends { [Path in keyof Table]: Path extends RoutePath ? object : never }> = Table

interface Declared extends Common, Social, Own, Business, Intelligence {
  /** Dictionary keys joined by commas. */
  '/pages/login/recommend': { goodsCategoryList?: string }
  /** A path below the root of the web pages. */
  '/pages/webview/webview': { url: string }
  '/pages/upgrade/pages/upgrade-popup': Upgrade
  '/packages/upgrade/pages/upgrade-popup': Upgrade
  '/pages/dev/components': { section?: string }
  '/pages/dev/stack': { name?: string }
}

export type Queries = Listed<Declared>

type QueryOf<Path> = Path extends keyof Queries ? Queries[Path] : unknown

/** The routes that take this query, and need no more. */
export type PathTaking<Query, Path = keyof Queries> = Path extends keyof Queries
  ? [keyof Query, Query] extends [keyof Queries[Path], Queries[Path]]
    ? Path
    : never
  : never

/** The routes that can't be opened without values. */
export type PathWithValues = {
  [Path in keyof Queries]: object extends Queries[Path] ? never : Path
}[keyof Queries]

type Nullable<Query> = {
  [Name in keyof Query]: undefined extends Query[Name] ? Query[Name] | null : Query[Name]
}

/** What an opener gives; of several routes, what suits each of them. An optional value may be null. */
export type SentQuery<Path> = (
  Path extends unknown ? (query: Nullable<QueryOf<Path>>) => void : never
) extends (query: infer Query) => void
  ? Query
  : never

/** Refuses a name that the route does not take, also where it comes from a variable or a spread. */
export type NoOtherNames<Path, Query> = { [Name in Exclude<keyof Query, keyof QueryOf<Path>>]: never }

type NameIn<Query> = Query extends unknown ? keyof Query : never
type AsText<Value> = Value extends string | number | boolean ? `${Value}` : never
type ValueIn<Query, Name> = Query extends unknown ? AsText<Query[Name & keyof Query]> : never

/** What a page reads: texts, any of which may be missing. Of several routes, what any of them takes. */
export type ReadQuery<Path> = { [Name in NameIn<QueryOf<Path>>]?: ValueIn<QueryOf<Path>, Name> }

// Screens that share a core which reads their query.
export type RecordPagePath = PathTaking<Shown> & PathWithValues
export type DocumentListPath = Extract<
  keyof Queries,
  `/pages/information/${'sale' | 'stock' | 'store' | 'financial'}/${string}/${'index' | 'list'}`
> &
  PathTaking<DocumentSearch>
export type DocumentFormPath =
  `/pages/information/${'sale' | 'stock'}/${ReturnedOrder | 'returnPurchase'}/form`
export type SettlementFormPath = `/pages/information/financial/${'collection' | 'payment'}/add`
export type RecordFormPath = Extract<keyof Queries, `/pages/information/archives/${string}/form`>
export type MarketPath<Page extends string> = `/pages/index/Trading/${'Offer' | 'Buy'}/${Page}`
