/** What each person may open and do. Pages test the menu by url, buttons test the codes. */
import { Refusal, type UserContext } from '../router.ts'

export interface MenuNode {
  menuName: string
  url: string
  subMenu: MenuNode[]
}

interface Right {
  menuName: string
  home: string
  /** Below `/pages/information/`, unless they start with a slash. */
  pages: Record<string, string>
  codes: string[]
}

const rights = {
  sales: {
    menuName: '销售',
    home: 'sale/index',
    pages: {
      'sale/invoice/index': '现货销售单',
      'sale/fetures/index': '期货销售单',
      'sale/returnPurchase/index': '销售退货单',
      'report/saleDaily': '销售日报',
      'report/salesAnalysis': '销售分析',
      'report/clientReconciliation': '客户对账',
    },
    codes: [
      'erp:salesOrder:saveOrEditSpotGoods',
      'erp:salesOrder:saveOrEditFutures',
      'erp:salesOrder:saveOrEditReturnOrder',
      'erp:salesOrder:editFutures',
      'erp:salesOrder:copySpotGoodsOrder',
      'erp:offer:saveReportList',
    ],
  },
  purchase: {
    menuName: '采购',
    home: 'stock/index',
    pages: {
      'stock/invoice/index': '现货进货单',
      'stock/fetures/index': '期货进货单',
      'stock/returnPurchase/index': '进货退货单',
      'report/components/buyDaily': '采购日报',
      'report/buyAnalyse': '采购分析',
      'report/components/supplierAccount': '供应商对账',
    },
    codes: [
      'erp:purchaseOrder:saveOrEditSpotGoods',
      'erp:purchaseOrder:saveOrEditFutures',
      'erp:purchaseOrder:saveOrEditReturns',
      'erp:purchaseOrder:copySpotGoodsOrder',
      'erp:purchaseOrder:copyFuturesOrder',
    ],
  },
  stock: {
    menuName: '库存',
    home: 'store/index',
    pages: {
      'store/revision/index': '库存调整单',
      'store/revision/inventoryAnalysis': '库存分析',
      'store/query/index': '库存查询',
    },
    codes: ['erp:inventoryChange:saveInventoryChange'],
  },
  finance: {
    menuName: '财务',
    home: 'financial/financial',
    pages: {
      'financial/payment/list': '付款单',
      'financial/collection/list': '收款单',
      'statement/businessCircumstance': '经营情况',
      'statement/assetsLiabilities': '资产负债表',
      'statement/accountBalanceStatement': '账户余额表',
      'statement/profitAnalysis': '利润分析',
      'statement/accountBalance': '账户收支',
      'report/statementOfOperations': '经营概况',
    },
    codes: [
      'erp:infund:operateFmInfund',
      'erp:payment:operateFmPayment',
      'erp:payment:forceOperateFmPayment',
      'erp:payment:deleteFmPaymentByIds',
      'erp:payment:rollBackFmPayment',
    ],
  },
  offer: {
    menuName: '报盘表',
    home: 'offer/index',
    pages: {},
    codes: ['erp:offer:saveOfferFormList', 'erp:offer:saveReportAudit'],
  },
  organisation: {
    menuName: '组织',
    home: '/pages/my/myOrg/myOrganiz',
    pages: {
      '/pages/my/myOrg/orgApprove/startApprove': '组织认证',
      '/pages/my/myOrg/peopleManagement/index': '人员管理',
      '/pages/my/myOrg/roleaAlocation/index': '角色配置',
    },
    codes: ['uac:action:save', 'uac:group:save', 'uac:group:saveGroupRole', 'uac:group:deleteGroupRole'],
  },
} satisfies Record<string, Right>

type RightName = keyof typeof rights

/** Changes to what is posted already: for those who run the business. */
const corrections = [
  'erp:salesOrder:editSpot',
  'erp:salesOrder:deleteSpotGoods',
  'erp:salesOrder:deleteFuturesOrder',
  'erp:salesOrder:editReturnOrder',
  'erp:salesOrder:deleteReturnOrder',
  'erp:purchaseOrder:editSpotGoods',
  'erp:purchaseOrder:deleteSpotGoods',
  'erp:purchaseOrder:editFutures',
  'erp:purchaseOrder:deleteFutures',
  'erp:purchaseOrder:editReturns',
  'erp:purchaseOrder:deleteReturnOrder',
  'erp:inventoryChange:forceSaveInventoryChange',
  'erp:inventoryChange:deleteInventoryChange',
]

/** Employees with a part of the rights. Whoever is not listed runs the business and has them all. */
const staff: Record<string, RightName[]> = {
  20002: ['sales'],
  20003: ['purchase', 'stock'],
  20004: ['finance'],
  20006: ['sales'],
  20008: ['sales'],
}

const rightsOf = (userId: string): Right[] =>
  (staff[userId] ?? (Object.keys(rights) as RightName[])).map(name => rights[name])

const toUrl = (page: string) => (page.startsWith('/') ? page : `/pages/information/${page}`)

/** The `menuList` of a login. */
export const menusOf = (userId: string): MenuNode[] =>
  rightsOf(userId).map(({ menuName, home, pages }) => ({
    menuName,
    url: toUrl(home),
    subMenu: Object.entries(pages).map(([page, name]) => ({
      menuName: name,
      url: toUrl(page),
      subMenu: [],
    })),
  }))

/** The `authCodeSet` of a login. */
export const codesOf = (userId: string) => [
  ...rightsOf(userId).flatMap(({ codes }) => codes),
  ...(userId in staff ? [] : corrections),
]

export function demandRight({ userId }: UserContext, code: string) {
  if (!codesOf(userId).includes(code)) throw new Refusal('您没有此操作的权限')
}
