/** The page table: every route of the app with its title and its window options. */
import type { PathWithValues } from './queries.ts'

export interface WindowOptions {
  /** The shell draws a title bar with this text; without it the page draws its own header. */
  title?: string
  titleColor?: string
  barColor?: string
  background?: string
  /** Buttons at the right of the title bar; a tap reports the button's index to the page. */
  buttons?: { icon: 'menu' | 'more' }[]
  /** A transparent window: the page below stays visible around its content. */
  overlay?: boolean
  disableScroll?: boolean
  /** Windows of their own that lie over the page, each with its screen and its place in the pile. */
  subWindows?: { id: string; path: string; zIndex: number }[]
}

export interface RouteEntry extends WindowOptions {
  path: RoutePath
  /** The back key leaves the app here. */
  isQuit?: boolean
  /** One of the four tabs: reached by switching tabs or by a relaunch only. */
  isTabBar?: boolean
}

export const loginPage = '/pages/login/login'
export const socialPage = '/pages/index/index'

export const tabs = (
  [
    { text: '社交', path: socialPage, icon: 'chat' },
    { text: '情报', path: '/pages/cia/index', icon: 'cia' },
    { text: '经营', path: '/pages/information/index', icon: 'information' },
    { text: '我的', path: '/pages/my/index', icon: 'my' },
  ] as const
).map(tab => ({
  ...tab,
  icon: `/static/navigationIcon/${tab.icon}.png`,
  selectedIcon: `/static/navigationIcon/sel-${tab.icon}.png`,
}))

const tab = { isQuit: true, isTabBar: true }
const overlay = { overlay: true, disableScroll: true }
const soft = { barColor: '#F1F1F1' }
const white = { barColor: '#FFFFFF', background: '#FFFFFF' }
const callWindows = [
  { id: 'tx-play', path: '/pages/common/conversation/txPlay', zIndex: 9 },
  { id: 'options', path: '/pages/common/conversation/options', zIndex: 999 },
]

/** A text is the title of a page without further options. */
type Folder = Record<string, string | Omit<RouteEntry, 'path'>>

const folders = {
  '/pages/homePage/': {
    homePage: { isQuit: true },
  },
  '/pages/login/': {
    login: {},
    registerInfo: { title: '完善资料', ...soft },
    recommend: { title: '推荐', ...soft },
  },
  '/pages/webview/': {
    webview: '',
  },
  '/pages/upgrade/': {
    'pages/upgrade-popup': { ...overlay },
  },
  '/pages/index/': {
    index: { ...tab, disableScroll: true },
  },
  '/pages/index/Chat/': {
    index: { buttons: [{ icon: 'more' }] },
    chat: { title: '聊天窗口', ...white, buttons: [{ icon: 'menu' }] },
    'detail/index': {},
    'detail/updateGroup': {},
    'search/addFriendSearch': { title: '添加好友', ...soft },
    'detail/record/index': {},
    'detail/groupManage': { title: '群管理', ...soft },
    'detail/groupManageSetting': { title: '群管理员', ...soft },
    'openCard/openCard': {},
    'search/search': {},
    'detail/invite': { title: '邀请详情', ...soft },
    mergeRecord: { title: '转发记录', ...white },
  },
  '/pages/index/Contact/': {
    'subPage/userInfo': {},
    'subPage/addFriend': {},
    'subPage/friendSetting/friendSetting': {},
    applyList: { title: '新的朋友', ...soft },
    groupList: {},
    friendGroupList: {},
    'groupPage/friendGroupDetail': {},
    search: {},
  },
  '/pages/index/FriendShip/': {
    FriendShip: {},
    'subPage/searchMoment': {},
    'subPage/pushComment': {},
  },
  '/pages/index/Community/': {
    Community: {},
    'subPage/searchTopic/searchTopic': {},
    'subPage/pushTopic/pushTopic': {},
    'subPage/topicDetail/topicDetail': {},
    'subPage/allFollow/allFollow': {},
    'subPage/invitDetail/invitDetail': {},
  },
  '/pages/index/Trading/': {
    'Offer/list': {},
    'Offer/attention/list': {},
    'Offer/submitForm': { title: '发布报盘', ...soft },
    'Offer/attention/add': { title: '关注产品', ...soft },
    'Offer/search': {},
    'Offer/chooseOffer': { title: '选择产品', ...white },
    'Buy/list': {},
    'Buy/submitForm': { title: '发布求购', ...soft },
    'Buy/attention/list': {},
    'Buy/attention/add': { title: '关注产品', ...soft },
    'Buy/search': {},
    'Submit/search': {},
  },
  '/pages/index/Resources/': {
    'nearGuy/index': {},
    'searchTag/searchTag': {},
    'searchTag/subPage/tagList/tagList': {},
    'joinUs/joinUs': {},
    'joinUs/subPage/publishJob/publishJob': {},
    'joinUs/subPage/jobDetail/jobDetail': {},
    'findFriend/findFriend': {},
    'findFriend/importContacts': {},
    'invitateGuy/invitateGuy': {},
  },
  '/pages/common/': {
    selectUser: { title: '搜索好友', ...soft },
    'conversation/conversation': { subWindows: callWindows },
    attachment: {},
    operationRecords: '操作记录',
    'associatedReceipts/associatedReceipts': '关联单据',
    userDetail: { ...overlay },
    playVideoMedia: { ...overlay },
    dateTimeRange: { ...overlay },
  },
  '/pages/my/': {
    index: { ...tab, background: '#FFFFFF' },
    updataInfo: {},
    'userData/editName': {},
    'userData/knowMy': {},
    'userData/focusProduct': {},
    'userData/identityTag': {},
    personalInfo: '个人资料',
    'myPoints/myIntegral': '我的积分',
    'userData/nssociated/noNssociated': {},
    'userData/nssociated/yesNssociated': {},
    'userData/approve/onApprove': '未认证',
    'userData/approve/yesApprove': '已认证',
    'userData/editPosition': {},
    'myOrg/permission': '权限分配',
    'myOrg/createOrganiz': '创建组织',
    'myOrg/checkOrganiz': {},
    'myOrg/peopleManagement/components/isCheck': '人员管理',
    'myOrg/peopleManagement/components/isexitCheck': '人员管理',
    'myOrg/setting/organizePass': '我的组织',
    'myOrg/setting/moveCreater': '创建者转移',
    'myOrg/setting/organizeUpload': '我的组织',
    'myOrg/organizeData/index': '组织资料',
    'myOrg/orgApprove/startApprove': '组织认证',
    'myOrg/orgApprove/submitApprove': '提交认证',
    'myOrg/orgApprove/basicData': '提交认证',
    'myOrg/orgApprove/replenishData': '提交认证',
    'myOrg/orgApprove/scanFace': '提交认证',
    'myOrg/orgApprove/uploadData': '提交认证',
    'myOrg/organizeData/editOrganize': '组织资料',
    'myOrg/peopleManagement/index': '人员管理',
    'myOrg/roleaAlocation/index': {},
    'myOrg/setting/index': '我的组织',
    'myOrg/myOrganiz': '我的组织',
    'myOrg/joinOrganiz': '加入组织',
    userSetting: '设置',
    'closeAccount/closeAccount': { disableScroll: true },
    'closeAccount/authValidate': {},
  },
  '/pages/information/': {
    index: { ...tab },
    detail: {},
    'financial/financial': '财务',
    'financial/payment/list': '付款单',
    'financial/payment/add': '新增付款单',
    'components/PayType/PayType': '选择付款方式',
    'financial/payment/detail': '付款单详情',
    'financial/collection/list': '收款单',
    'financial/collection/add': '新增收款单',
    'financial/collection/detail': '收款单详情',
    'report/index': '报表',
    'report/statementOfOperations': '经营概况',
    'report/components/profitLossAnalysis': '盈亏分析',
    'report/components/buyDaily': '采购日报',
    'report/components/supplierAccount': '供应商对账',
    'report/buyAnalyse': '采购分析',
    'report/saleDaily': '销售日报',
    'report/salesAnalysis': '销售分析',
    'report/clientReconciliation': '客户对账',
    'report/inventoryDetail': '库存明细',
    'statement/businessCircumstance': '经营情况',
    'statement/businessDetails': '账目明细',
    'statement/assetsLiabilities': '资产负债表',
    'statement/accountBalanceStatement': { title: '账户余额表', barColor: '#004DE5', titleColor: '#FFFFFF' },
    'statement/accountDetails': '账户明细',
    'statement/profitAnalysis': '利润分析',
    'statement/accountBalance': '账户收支',
    'sale/index': '销售',
    'sale/invoice/index': '现货销售单',
    'sale/invoice/form': '新增现货销售单',
    'sale/invoice/view': '现货销售单详情',
    'sale/returnPurchase/index': '销售退货单',
    'sale/returnPurchase/form': '新增销售退货单',
    'sale/returnPurchase/view': '销售退货单详情',
    'offer/index': {},
    'offer/report/index': {},
    'offer/report/modify': '修改报盘表',
    'offer/report/form': '新增销售提报',
    'offer/report/view': '提报审批',
    'stock/index': '采购',
    'stock/invoice/index': '现货进货单',
    'stock/invoice/form': '新增现货进货单',
    'stock/invoice/components/salesmanList': '选择业务员',
    'stock/invoice/view': '现货进货单详情',
    'stock/returnPurchase/index': '进货退货单',
    'stock/returnPurchase/form': '新增进货退货单',
    'stock/returnPurchase/view': '进货退货单详情',
    'archives/index': '档案',
    'archives/product/index': {},
    'archives/product/goods/form': '新增商品',
    'archives/product/combination/form': '新增组合',
    'archives/product/goods/view': {},
    'archives/product/combination/view': {},
    'archives/warehouse/warehouse': '店仓管理',
    'archives/warehouse/form': {},
    'archives/account/account': '账户管理',
    'archives/account/form': '新增付款账户',
    'archives/classify/classify': '客户分类管理',
    'archives/member/index': {},
    'archives/bill/index': '选择单据',
    'archives/bill/linkGoods': '关联商品',
    'archives/member/customer/form': '新增客户',
    'archives/member/customer/address': {},
    'archives/member/customer/view': {},
    'archives/member/supplier/form': '新增供应商',
    'archives/member/supplier/view': {},
    'archives/member/funder/form': '新增客户',
    'archives/member/funder/view': {},
    'store/index': '库存',
    'store/revision/index': '库存调整单',
    'store/revision/form': '新增库存调整单',
    'store/revision/view': '库存调整单详情',
    'store/revision/inventoryAnalysis': '库存分析',
    'sale/fetures/index': '期货销售单',
    'store/query/index': {},
    'store/query/storeDetails': '库存明细(关联单据)',
    'sale/fetures/form': '新增期货销售单',
    'sale/fetures/view': '期货销售单详情',
    'stock/fetures/index': '期货进货单',
    'stock/fetures/form': '新增期货进货单',
    'stock/fetures/supplementForm': '补充修改',
    'stock/fetures/stateChange': '修改期货进货单状态',
    'stock/fetures/view': '期货进货单详情',
    'homepageConfiguration/index': {},
  },
  '/pages/cia/': {
    index: { ...tab, disableScroll: true },
    'subPackage/infoSearch/index': {},
    'subPackage/myCollection/index': {},
    'subPackage/exclusiveAnalysis/index': {},
    'subPackage/reportDetail/index': {},
    'subPackage/topPicks/index': {},
    'subPackage/articleDetail/index': {},
    'subPackage/marketDetail/index': {},
    'subPackage/spotGoodsList/index': {},
    'subPackage/addOptional/index': {},
    'subPackage/addOptionalSearch/index': {},
    'subPackage/allRemind/index': {},
    'subPackage/remind/index': {},
    'subPackage/videoDetail/index': {},
    'subPackage/reportLibrary/index': {},
    'factorConfig/index': { ...overlay },
    'factorDetail/index': { ...overlay },
    'factorAdd/index': { ...overlay },
    'factorCreatePlan/index': { ...overlay },
  },
  '/pages/news/': {
    index: '资讯',
  },
  // The upgrade package brings its own copy of the popup.
  '/packages/upgrade/pages/': {
    'upgrade-popup': { ...overlay },
  },
} satisfies Record<string, Folder>

type Folders = typeof folders

/** The path of a page of the table, or of a page for developers. */
export type RoutePath =
  | { [Name in keyof Folders]: `${Name}${keyof Folders[Name] & string}` }[keyof Folders]
  | `/pages/dev/${string}`

declare const built: unique symbol

/** What a page is opened by: a path that needs no values, or what `buildRoute` made. */
export type Route = Exclude<RoutePath, PathWithValues> | (string & { [built]: true })

/** The paths under a folder, without that folder. */
export type PathBelow<Folder extends string, Path = Route> = Path extends `${Folder}${infer Rest}`
  ? Rest
  : never

export const pageTable: RouteEntry[] = Object.entries<Folder>(folders).flatMap(([folder, pages]) =>
  Object.entries(pages).map(([name, options]) => ({
    path: (folder + name) as RoutePath,
    ...(typeof options === 'string' ? { title: options } : options),
  })),
)

export const routes: ReadonlyMap<string, RouteEntry> = new Map(pageTable.map(entry => [entry.path, entry]))
