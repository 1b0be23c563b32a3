/** Everything that a role can be given: the pages of each area, and the operations on them. */
import type { BusinessMenu, MenuPath, OrganisationMenu, Permission } from '../../src/api/uac/rights.ts'
import type { AuthTreeNode } from '../../src/api/uac/roles.ts'
import type { MenuNode } from '../../src/api/uac/user.ts'

/** Names by permission code. */
type Actions = Partial<Record<Permission, string>>

interface Page {
  name: string
  url: MenuPath
  actions: Actions
  /** Changes to what is posted already: no role has them from the start but the creator's. */
  corrections: Actions
}

interface RightsArea extends Page {
  pages: Page[]
}

const BUSINESS = '/pages/information/'

/** `path` lies below the business tab, unless it starts with a slash. */
export const urlOf = (path: BusinessMenu | OrganisationMenu) =>
  (path.startsWith('/') ? path : BUSINESS + path) as MenuPath

const page = (
  name: string,
  path: BusinessMenu | OrganisationMenu,
  actions: Actions = {},
  corrections: Actions = {},
): Page => ({
  name,
  url: urlOf(path),
  actions,
  corrections,
})

export const CERTIFICATION_PAGE = '/pages/my/myOrg/orgApprove/startApprove'
export const PEOPLE_PAGE = '/pages/my/myOrg/peopleManagement/index'
export const ROLES_PAGE = '/pages/my/myOrg/roleaAlocation/index'

const areas = {
  sales: {
    ...page('销售', 'sale/index'),
    pages: [
      page(
        '现货销售单',
        'sale/invoice/index',
        { 'erp:salesOrder:saveOrEditSpotGoods': '开单', 'erp:salesOrder:copySpotGoodsOrder': '复制单据' },
        { 'erp:salesOrder:editSpot': '强制修改', 'erp:salesOrder:deleteSpotGoods': '强制删除' },
      ),
      page(
        '期货销售单',
        'sale/fetures/index',
        // The two codes are the other way round than their names say.
        { 'erp:salesOrder:editFutures': '开单' },
        { 'erp:salesOrder:saveOrEditFutures': '强制修改', 'erp:salesOrder:deleteFuturesOrder': '强制删除' },
      ),
      page(
        '销售退货单',
        'sale/returnPurchase/index',
        { 'erp:salesOrder:saveOrEditReturnOrder': '开单' },
        { 'erp:salesOrder:editReturnOrder': '强制修改', 'erp:salesOrder:deleteReturnOrder': '强制删除' },
      ),
      page('销售日报', 'report/saleDaily'),
      page('销售分析', 'report/salesAnalysis'),
      page('客户对账', 'report/clientReconciliation'),
    ],
  },
  purchase: {
    ...page('采购', 'stock/index'),
    pages: [
      page(
        '现货进货单',
        'stock/invoice/index',
        {
          'erp:purchaseOrder:saveOrEditSpotGoods': '开单',
          'erp:purchaseOrder:copySpotGoodsOrder': '复制单据',
        },
        { 'erp:purchaseOrder:editSpotGoods': '强制修改', 'erp:purchaseOrder:deleteSpotGoods': '强制删除' },
      ),
      page(
        '期货进货单',
        'stock/fetures/index',
        { 'erp:purchaseOrder:saveOrEditFutures': '开单', 'erp:purchaseOrder:copyFuturesOrder': '复制单据' },
        { 'erp:purchaseOrder:editFutures': '强制修改', 'erp:purchaseOrder:deleteFutures': '强制删除' },
      ),
      page(
        '进货退货单',
        'stock/returnPurchase/index',
        { 'erp:purchaseOrder:saveOrEditReturns': '开单' },
        { 'erp:purchaseOrder:editReturns': '强制修改', 'erp:purchaseOrder:deleteReturnOrder': '强制删除' },
      ),
      page('采购日报', 'report/components/buyDaily'),
      page('采购分析', 'report/buyAnalyse'),
      page('供应商对账', 'report/components/supplierAccount'),
    ],
  },
  stock: {
    ...page('库存', 'store/index'),
    pages: [
      page(
        '库存调整单',
        'store/revision/index',
        { 'erp:inventoryChange:saveInventoryChange': '开单' },
        {
          'erp:inventoryChange:forceSaveInventoryChange': '强制修改',
          'erp:inventoryChange:deleteInventoryChange': '强制删除',
        },
      ),
      page('库存分析', 'store/revision/inventoryAnalysis'),
      page('库存查询', 'store/query/index'),
    ],
  },
  finance: {
    ...page('财务', 'financial/financial', {
      // Of payments and collections alike.
      'erp:payment:forceOperateFmPayment': '强制修改收付款单',
      'erp:payment:deleteFmPaymentByIds': '强制删除收付款单',
      'erp:payment:rollBackFmPayment': '红冲收付款单',
    }),
    pages: [
      page('付款单', 'financial/payment/list', { 'erp:payment:operateFmPayment': '开单' }),
      page('收款单', 'financial/collection/list', { 'erp:infund:operateFmInfund': '开单' }),
      page('经营情况', 'statement/businessCircumstance'),
      page('资产负债表', 'statement/assetsLiabilities'),
      page('账户余额表', 'statement/accountBalanceStatement'),
      page('利润分析', 'statement/profitAnalysis'),
      page('账户收支', 'statement/accountBalance'),
      page('经营概况', 'report/statementOfOperations'),
    ],
  },
  offer: {
    ...page('报盘表', 'offer/index', {
      'erp:offer:saveOfferFormList': '修改报盘表',
      'erp:offer:saveReportList': '报单',
      'erp:offer:saveReportAudit': '审批提报',
    }),
    pages: [],
  },
  organisation: {
    ...page('组织', '/pages/my/myOrg/myOrganiz', { 'uac:group:save': '编辑组织资料' }),
    pages: [
      page('组织认证', CERTIFICATION_PAGE),
      page('人员管理', PEOPLE_PAGE),
      page('角色配置', ROLES_PAGE, {
        'uac:group:saveGroupRole': '新增角色',
        'uac:action:save': '配置权限',
        'uac:group:deleteGroupRole': '删除角色',
      }),
    ],
  },
} satisfies Record<string, RightsArea>

export type AreaName = keyof typeof areas

const allAreas: RightsArea[] = Object.values(areas)
const withPages = (area: RightsArea): Page[] => [area, ...area.pages]
const codesOn = ({ actions, corrections }: Page) =>
  Object.keys({ ...actions, ...corrections }) as Permission[]

export const ALL_URLS = allAreas.flatMap(withPages).map(({ url }) => url)
export const BUSINESS_URLS = ALL_URLS.filter(url => url.startsWith(BUSINESS))
export const ALL_CODES = allAreas.flatMap(withPages).flatMap(codesOn)

/** What is bound to a role. In both trees a page's id is its url, and an operation's id is its code. */
export interface Grants {
  menuIds: string[]
  actionIds: string[]
}

/** The pages of these areas with their everyday operations, and some operations more with their pages. */
export function grant(names: AreaName[], moreCodes: Permission[] = []): Grants {
  const pages = names.flatMap(name => withPages(areas[name]))
  const codes = [...pages.flatMap(({ actions }) => Object.keys(actions)), ...moreCodes]
  const holdsCode = (entry: Page) => codesOn(entry).some(code => codes.includes(code))
  const parents = allAreas.flatMap(area =>
    withPages(area).some(holdsCode) ? [area, ...area.pages.filter(holdsCode)] : [],
  )
  // An operation is of no use without its page.
  const shown = [...pages, ...allAreas.filter(area => codesOn(area).some(code => moreCodes.includes(code)))]
  return { menuIds: shown.map(({ url }) => url), actionIds: [...parents.map(({ url }) => url), ...codes] }
}

const ROOT = 'root'

function toTree(hasActions: boolean): AuthTreeNode[] {
  const toNode = (
    { name, url, actions, corrections }: Page,
    pid: string,
    pages: Page[] = [],
  ): AuthTreeNode => ({
    id: url,
    pid,
    menuName: name,
    remark: 'menu',
    subMenu: [
      ...pages.map(child => toNode(child, url)),
      ...Object.entries(hasActions ? { ...actions, ...corrections } : {}).map(([id, menuName]) => ({
        id,
        pid: url,
        menuName,
        remark: 'action',
        subMenu: [],
      })),
    ],
  })
  const subMenu = allAreas.map(area => toNode(area, ROOT, area.pages))
  return [{ id: ROOT, pid: null, menuName: '柯素终端', remark: 'menu', subMenu }]
}

export const menuTree = toTree(false)
export const actionTree = toTree(true)

/** The `menuList` of a login that holds these urls. */
export function toMenuList(urls: string[]): MenuNode[] {
  const isHeld = ({ url }: Page) => urls.includes(url)
  return allAreas
    .filter(area => withPages(area).some(isHeld))
    .map(({ name, url, pages }) => ({
      name,
      url,
      subMenu: pages.filter(isHeld).map(({ name, url }) => ({ name, url, subMenu: [] })),
    }))
}
