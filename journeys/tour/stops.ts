/** What each route is opened with. A route that is not named here needs nothing; one with several faces has a list. */
import { messages } from '../../sandbox/im/messages.ts'
import { apply } from '../../sandbox/uac/companies.ts'
import type { TradeCategory } from '../../sandbox/erp/documentKinds.ts'
import { isPosted, tradesOf } from '../../sandbox/erp/books.ts'
import { newsItems } from '../../sandbox/info/sample/news.ts'
import { sampleAddress } from '../../sandbox/social/samples/media.ts'
import type { State } from '../../sandbox/state.ts'
import type { Id } from '../../src/api/envelope.ts'
import { DrawScenes } from '../../src/api/erp/sourceDocuments.ts'
import { NewsKind } from '../../src/api/info/news.ts'
import { RemindKind } from '../../src/api/info/reminders.ts'
import type { RoutePath } from '../../src/pages.ts'
import { ConversationType, ElemType } from '../../src/plugins/im/types.ts'
import type { PathWithValues, Queries, SentQuery } from '../../src/queries.ts'
import {
  AddressAccess,
  BillPurpose,
  FriendGroupMode,
  GroupField,
  ProfileField,
  ReportViewer,
  SocialSection,
  SplitType,
} from '../../src/routeCodes.ts'
import type { joinRoute } from '../../src/shell/routes.ts'
import type { useChat } from '../../src/store/modules/chat.ts'
import { booksIn } from '../helpers/books.ts'

export interface Stop {
  query?: Parameters<typeof joinRoute>[1]
  /** What the opener lays down in the store, by module. */
  store?: { chat?: Partial<ReturnType<typeof useChat>['$state']> }
  /** What the opener lays down in the phone's storage, by key. */
  storage?: Record<string, unknown>
  /** What the opener asks, beside the route. */
  question?: unknown
  /** It needs no button that leads back: a first page, a section of a tab, a sheet that a tap beside it closes. */
  isBare?: boolean
}

type StopAt<Path> = Omit<Stop, 'query'> &
  (Path extends PathWithValues
    ? { query: SentQuery<Path> }
    : { query?: Path extends keyof Queries ? SentQuery<Path> : never })
type Stops = { [Path in RoutePath]?: StopAt<Path> | StopAt<Path>[] }

const withId = (id: Id) => ({ query: { id } })

function socialStops({ social, im }: State) {
  const groupId = '3HDXSQUNA'
  const friend = '20002'
  const stranger = '20012'
  const owner = im.accounts.get('20001')!
  const [friendGroup] = owner.friendGroups.keys()
  const people = [...im.accounts.values()]
    .slice(5, 12)
    .map(({ profile }) => ({ userId: profile.userId, userFullInfo: profile }))
  const { userName: fromUserName, userAvatar: fromUserAvatar } = im.accounts.get(stranger)!.profile
  im.groupRequests.push({
    index: 0,
    groupId,
    handleStatus: 0,
    fromUser: stranger,
    fromUserName,
    fromUserAvatar,
  })
  const mergeOf = im.groups.get(groupId)!.chat.messages.map(({ msgId }) => msgId)
  const draft = {
    createMessageId: 'record',
    target: { userId: '20003' },
    message: { elemType: ElemType.merger, mergeOf },
  }
  messages.sendMessage(im, owner, draft)
  const market = { query: { category: 1, categoryDesc: '牛肉' } }
  return {
    '/pages/index/index': Object.values(SocialSection).map(index => ({ query: { index } })),
    '/pages/index/Chat/index': { isBare: true },
    '/pages/index/FriendShip/FriendShip': { isBare: true },
    '/pages/index/Community/Community': { isBare: true },
    '/pages/index/Chat/mergeRecord': withId(owner.sent.get('record')!.msgId),
    '/pages/index/Chat/chat': {
      store: {
        chat: {
          chatParams: {
            id: friend,
            userId: friend,
            conversationId: `c2c_${friend}`,
            type: 1,
            title: '林晓燕',
          },
        },
      },
    },
    '/pages/index/Chat/detail/index': [
      { query: { type: ConversationType.group, groupId, conversationId: `group_${groupId}` } },
      { query: { type: ConversationType.person, userId: friend, conversationId: `c2c_${friend}` } },
    ],
    '/pages/index/Chat/detail/updateGroup': { query: { groupID: groupId, type: GroupField.name } },
    '/pages/index/Chat/detail/record/index': {
      query: { type: 'group', groupId, conversationId: `group_${groupId}` },
    },
    '/pages/index/Chat/detail/groupManage': { query: { groupID: groupId, role: 400 } },
    '/pages/index/Chat/detail/groupManageSetting': { query: { groupId } },
    '/pages/index/Chat/detail/invite': { question: im.groupRequests },
    '/pages/index/Chat/openCard/openCard': { query: { userId: friend } },
    '/pages/index/Contact/subPage/userInfo': { query: { userID: friend } },
    '/pages/index/Contact/subPage/addFriend': { query: { userID: stranger, allowType: 1 } },
    '/pages/index/Contact/subPage/friendSetting/friendSetting': {
      query: { userID: friend, friendRela: true },
    },
    '/pages/index/Contact/groupPage/friendGroupDetail': {
      query: { type: FriendGroupMode.edit, groupName: friendGroup },
    },
    '/pages/index/Community/subPage/topicDetail/topicDetail': withId(social.topics[0]!.id),
    '/pages/index/Community/subPage/invitDetail/invitDetail': withId('20005'),
    '/pages/index/Trading/Offer/list': market,
    '/pages/index/Trading/Buy/list': market,
    '/pages/index/Resources/joinUs/subPage/jobDetail/jobDetail': withId(social.jobs[0]!.id),
    '/pages/common/selectUser': {
      query: { pageName: '选择联系人', selectType: 'multiple' },
      question: { list: people, defaultSelectIds: [] },
    },
    '/pages/common/conversation/conversation': { query: { type: 1, calltype: 1, user: `["${friend}"]` } },
    '/pages/common/userDetail': { ...withId('20005'), isBare: true },
    '/pages/common/playVideoMedia': { query: { url: sampleAddress('port.mp4') } },
  } satisfies Stops
}

function ownStops({ uac, now }: State) {
  const company = uac.companies[0]!
  apply(company, 'quit', '20004', now())
  const { roles, applications } = company
  const { id: roleId, roleName, roleCode } = roles[2]!
  const { userId, nickName, mobileNo } = uac.people.find(person => person.userId === applications[0]!.userId)!
  const applyId = applications[0]!.id
  const version = {
    versionNum: '2.4.0',
    content: '报表可以按店仓筛选\n修复了几处问题',
    url: 'https://example.com/app',
  }
  const upgrade = { query: { local_storage_key: 'version' }, storage: { version } }
  return {
    '/pages/homePage/homePage': { isBare: true },
    '/pages/login/login': { isBare: true },
    '/pages/login/recommend': { query: { goodsCategoryList: '1,2' } },
    '/pages/webview/webview': { query: { url: '/pages/privacy/privacy' } },
    '/pages/upgrade/pages/upgrade-popup': upgrade,
    '/packages/upgrade/pages/upgrade-popup': upgrade,
    '/pages/my/updataInfo': { query: { type: ProfileField.friendRemark, userID: '20002', initData: '小林' } },
    '/pages/my/userData/editName': { query: { name: '沈国梁' } },
    '/pages/my/userData/editPosition': { query: { position: '总经理' } },
    '/pages/my/userData/knowMy': { query: { tag: '做了十五年冻牛肉' } },
    '/pages/my/userData/focusProduct': { query: { tag: '1' } },
    '/pages/my/userData/identityTag': { query: { tag: '1、5' } },
    '/pages/my/userData/nssociated/yesNssociated': { query: { mobileNo: '13800000001' } },
    '/pages/my/myOrg/myOrganiz': withId('601'),
    '/pages/my/myOrg/checkOrganiz': withId('602'),
    '/pages/my/myOrg/permission': { query: { roleId, roleName, roleCode } },
    '/pages/my/myOrg/peopleManagement/components/isCheck': {
      question: { userId, nickName, mobileNo, applyId },
    },
    '/pages/my/myOrg/peopleManagement/components/isexitCheck': {
      query: { applyId: applications.at(-1)!.id },
    },
  } satisfies Stops
}

function intelligenceStops({ info }: State) {
  const newest = (kind: number) => withId(newsItems.find(({ nrType }) => nrType === kind)!.id)
  const { id, planName, settings } = info.plans[0]!
  const { factorId } = settings[0]!
  const plan = {
    appFactorPlantListCheckedId: id,
    appFactorPlantListCheckedPlanName: planName,
  }
  const { id: reminderId, subjectId } = info.reminders[0]!
  const skuCode = String(subjectId)
  return {
    '/pages/cia/index': (['info', 'market', 'factory'] as const).map(block => ({ query: { block } })),
    '/pages/cia/subPackage/articleDetail/index': newest(NewsKind.article),
    '/pages/cia/subPackage/videoDetail/index': newest(NewsKind.video),
    '/pages/cia/subPackage/reportDetail/index': newest(NewsKind.report),
    '/pages/cia/subPackage/marketDetail/index': { question: { skuCode, entrance: 1 } },
    '/pages/cia/subPackage/remind/index': {
      question: {
        source: 'market',
        id: reminderId,
        urlKey: RemindKind.spot,
        skuCode,
        name: '牛前八块',
        latestMarketPriceDesc: '42.50',
        adRatioDesc: '+0.47%',
        isAdValue: 2,
      },
    },
    '/pages/cia/factorDetail/index': { query: { from: 'use', factorId, ...plan } },
    '/pages/cia/factorConfig/index': {
      query: { mode: 'edit', factorId, ...plan },
    },
    '/pages/cia/factorAdd/index': { query: plan },
  } satisfies Stops
}

function businessStops(state: State) {
  const books = booksIn({ state })
  const posted = (category: TradeCategory) => tradesOf(books, category).findLast(isPosted)!
  const view = (category: TradeCategory) => withId(posted(category).id)
  const settled = (category: string) =>
    withId(books.settlements.findLast(settlement => settlement.category === category)!.id)
  const [goods, customer, supplier] = [books.goods[0]!, books.customers[0]!, books.suppliers[0]!]
  const { id: accountId, accountName } = books.accounts.at(-1)!
  const contract = posted('futuresPurchase')
  const attachmentInfo = [{ url: sampleAddress('cartons.jpg'), name: '提单.jpg', fileType: 1 }]
  return {
    '/pages/common/attachment': { question: { attachmentInfo } },
    '/pages/common/operationRecords': view('sale'),
    '/pages/common/associatedReceipts/associatedReceipts': {
      query: { id: goods.id, isPackage: 0, scenes: DrawScenes.spotSale },
    },
    '/pages/information/components/PayType/PayType': { query: { count: 52600, type: SplitType.payment } },
    '/pages/information/financial/payment/detail': settled('payment'),
    '/pages/information/financial/collection/detail': settled('collection'),
    '/pages/information/statement/businessDetails': {
      query: {
        type: 1,
        dateRange: `${posted('sale').orderDate},${posted('sale').orderDate}`,
        allMoney: '52600',
      },
    },
    '/pages/information/statement/accountDetails': { query: { id: accountId, name: accountName } },
    '/pages/information/sale/invoice/view': view('sale'),
    '/pages/information/sale/fetures/view': view('futuresSale'),
    '/pages/information/sale/returnPurchase/view': view('salesReturn'),
    '/pages/information/stock/invoice/view': view('purchase'),
    '/pages/information/stock/returnPurchase/view': view('purchaseReturn'),
    '/pages/information/stock/fetures/view': withId(contract.id),
    '/pages/information/stock/fetures/supplementForm': withId(contract.id),
    '/pages/information/stock/fetures/stateChange': { query: { id: contract.id } },
    '/pages/information/offer/report/view': {
      query: { id: books.offerReports[0]!.id, listType: ReportViewer.approver },
    },
    '/pages/information/offer/report/form': withId(books.offerReports[0]!.id),
    '/pages/information/archives/product/goods/view': withId(goods.id),
    '/pages/information/archives/product/combination/view': withId(books.packages[0]!.id),
    '/pages/information/archives/warehouse/form': { query: { title: '新增店仓' } },
    '/pages/information/archives/member/customer/view': withId(customer.id),
    '/pages/information/archives/member/customer/address': {
      query: { id: customer.id, type: AddressAccess.view },
    },
    '/pages/information/archives/member/supplier/view': withId(supplier.id),
    '/pages/information/archives/bill/index': {
      query: { type: '[[1,1]]', operateSource: BillPurpose.futuresSale, isEnd: 0 },
    },
    '/pages/information/archives/bill/linkGoods': view('purchase'),
    '/pages/information/store/revision/view': view('adjustment'),
    '/pages/information/store/query/storeDetails': { query: { id: goods.id, type: 0 } },
  } satisfies Stops
}

/** With the records that the owner of the first sample company would open. Adds the few that the samples lack. */
export const stopsIn = (state: State): Partial<Record<RoutePath, Stop | Stop[]>> =>
  ({
    ...socialStops(state),
    ...ownStops(state),
    ...intelligenceStops(state),
    ...businessStops(state),
  }) satisfies Record<PathWithValues, unknown>
