/** One table of action and right: each screen offers what a right allows, and no longer once that right is taken away. */
import type { Locator, Page } from '@playwright/test'
import { isPosted, tradesOf, type Books } from '../sandbox/erp/books.ts'
import type { TradeCategory } from '../sandbox/erp/documentKinds.ts'
import { statusOf } from '../sandbox/erp/money.ts'
import { isOnTheWay } from '../sandbox/erp/stages.ts'
import { ALL_CODES, ALL_URLS } from '../sandbox/uac/catalog.ts'
import { addRole } from '../sandbox/uac/companies.ts'
import { DocumentStatus } from '../src/api/erp/documents.ts'
import { ReportStatus } from '../src/api/erp/offerReport.ts'
import { SettlementStatus } from '../src/api/erp/settlement.ts'
import type { MenuPath, Permission } from '../src/api/uac/rights.ts'
import type { Route } from '../src/pages.ts'
import type { RecordPagePath } from '../src/queries.ts'
import { ReportViewer } from '../src/routeCodes.ts'
import { buildRoute } from '../src/shell/routes.ts'
import {
  booksIn,
  button,
  expect,
  expectToast,
  openPage,
  relaunch,
  row,
  screen,
  SHEN,
  tab,
  test,
} from './fixtures.ts'

/** A text is the name of a button. */
type Offer = string | ((page: Page) => Locator)

interface Guarded {
  route: Route
  offers: { [right in Permission | MenuPath]?: Offer | Offer[] }
  /** Brings all offers into sight. */
  unfold?: (page: Page) => Promise<void>
  /** The screen looks at the rights when it opens, and not again. */
  readsOnce?: boolean
}

const BUSINESS = '/pages/information'
const ORGANISATION = '/pages/my/myOrg'

const unfold = (page: Page) => button(page, '更多').click()
const text = (shown: string) => (page: Page) => screen(page).getByText(shown, { exact: true }).first()
const menuItem = (name: string) => (page: Page) => screen(page).getByRole('menuitem', { name })

const waysToCreate: Guarded[] = [
  {
    route: `${BUSINESS}/sale/index`,
    readsOnce: true,
    offers: {
      'erp:salesOrder:saveOrEditSpotGoods': '新增现货销售单',
      'erp:salesOrder:editFutures': '新增期货销售单',
      'erp:salesOrder:saveOrEditReturnOrder': '新增销售退货单',
      'erp:infund:operateFmInfund': '新增收款单',
      '/pages/information/report/saleDaily': text('销售日报'),
    },
  },
  {
    route: `${BUSINESS}/stock/index`,
    readsOnce: true,
    offers: {
      'erp:purchaseOrder:saveOrEditSpotGoods': '新增现货进货单',
      'erp:purchaseOrder:saveOrEditFutures': '新增期货进货单',
      'erp:purchaseOrder:saveOrEditReturns': '新增进货退货单',
      'erp:payment:operateFmPayment': '新增付款单',
    },
  },
  {
    route: `${BUSINESS}/financial/financial`,
    readsOnce: true,
    offers: { 'erp:payment:operateFmPayment': '新增付款单', 'erp:infund:operateFmInfund': '新增收款单' },
  },
  {
    route: `${BUSINESS}/store/index`,
    readsOnce: true,
    offers: { 'erp:inventoryChange:saveInventoryChange': '新增库存调整单' },
  },
  ...(
    [
      ['sale/invoice/index', 'erp:salesOrder:saveOrEditSpotGoods', '新增销售单'],
      ['sale/fetures/index', 'erp:salesOrder:editFutures', '新增期货订单'],
      ['sale/returnPurchase/index', 'erp:salesOrder:saveOrEditReturnOrder', '新增销售退货单'],
      ['stock/invoice/index', 'erp:purchaseOrder:saveOrEditSpotGoods', '新增进货单'],
      ['stock/invoice/form', 'erp:purchaseOrder:saveOrEditSpotGoods', '过账', '结算'],
      ['stock/fetures/index', 'erp:purchaseOrder:saveOrEditFutures', '新增期货订单'],
      ['stock/fetures/form', 'erp:purchaseOrder:saveOrEditFutures', '创建期货订单'],
      ['store/revision/index', 'erp:inventoryChange:saveInventoryChange', '新增库存调整单'],
      ['financial/payment/list', 'erp:payment:operateFmPayment', '新增付款单'],
      ['financial/collection/list', 'erp:infund:operateFmInfund', '新增收款单'],
    ] as const
  ).map(([path, right, ...names]): Guarded => ({ route: `${BUSINESS}/${path}`, offers: { [right]: names } })),
]

function recordPages(books: Books): Guarded[] {
  const routeOf = (path: RecordPagePath, record?: { id: string }) => buildRoute(path, { id: record!.id })
  const posted = (category: TradeCategory) =>
    tradesOf(books, category).findLast(trade => statusOf(books, trade) === DocumentStatus.posted)
  return [
    {
      route: routeOf(`${BUSINESS}/sale/invoice/view`, posted('sale')),
      unfold,
      offers: {
        'erp:salesOrder:editSpot': '强制修改',
        'erp:salesOrder:deleteSpotGoods': '强制删除',
        'erp:salesOrder:copySpotGoodsOrder': '复制单据',
      },
    },
    {
      route: routeOf(
        `${BUSINESS}/sale/fetures/view`,
        tradesOf(books, 'futuresSale').findLast(sale => isPosted(sale) && isOnTheWay(books, sale)),
      ),
      offers: {
        'erp:salesOrder:saveOrEditFutures': '强制修改',
        'erp:salesOrder:deleteFuturesOrder': '强制删除',
        '/pages/information/stock/fetures/index': page => button(page, /^关联期货采购单/),
      },
    },
    {
      route: routeOf(`${BUSINESS}/sale/returnPurchase/view`, posted('salesReturn')),
      offers: {
        'erp:salesOrder:editReturnOrder': '强制修改',
        'erp:salesOrder:deleteReturnOrder': '强制删除',
      },
    },
    {
      route: routeOf(`${BUSINESS}/stock/invoice/view`, posted('purchase')),
      unfold,
      offers: {
        'erp:purchaseOrder:saveOrEditSpotGoods': '结算',
        'erp:purchaseOrder:editSpotGoods': '强制修改',
        'erp:purchaseOrder:deleteSpotGoods': '强制删除',
        'erp:purchaseOrder:copySpotGoodsOrder': '复制单据',
      },
    },
    {
      route: routeOf(`${BUSINESS}/stock/fetures/view`, posted('futuresPurchase')),
      unfold,
      offers: {
        'erp:purchaseOrder:editFutures': '强制修改',
        'erp:purchaseOrder:deleteFutures': '强制删除',
        'erp:purchaseOrder:copyFuturesOrder': '复制单据',
      },
    },
    {
      route: routeOf(`${BUSINESS}/stock/returnPurchase/view`, posted('purchaseReturn')),
      offers: {
        'erp:purchaseOrder:editReturns': '强制修改',
        'erp:purchaseOrder:deleteReturnOrder': '强制删除',
      },
    },
    {
      route: routeOf(`${BUSINESS}/store/revision/view`, posted('adjustment')),
      offers: {
        'erp:inventoryChange:forceSaveInventoryChange': '强制修改',
        'erp:inventoryChange:deleteInventoryChange': '强制删除',
      },
    },
    ...(['payment', 'collection'] as const).map((kind): Guarded => ({
      route: routeOf(
        `${BUSINESS}/financial/${kind}/detail`,
        books.settlements.findLast(
          ({ category, status }) => category === kind && status === SettlementStatus.posted,
        ),
      ),
      offers: {
        'erp:payment:forceOperateFmPayment': '强制修改',
        'erp:payment:deleteFmPaymentByIds': '强制删除',
        'erp:payment:rollBackFmPayment': '红冲',
      },
    })),
    {
      route: routeOf(`${BUSINESS}/archives/member/customer/view`, books.customers[0]),
      offers: {
        'erp:infund:operateFmInfund': '收款',
        'erp:salesOrder:saveOrEditSpotGoods': '开销售单',
        '/pages/information/report/clientReconciliation': '对账',
        '/pages/information/financial/payment/list': text('应收欠款'),
      },
    },
    {
      route: routeOf(`${BUSINESS}/archives/member/supplier/view`, books.suppliers[0]),
      offers: {
        'erp:payment:operateFmPayment': '付款',
        'erp:purchaseOrder:saveOrEditSpotGoods': '开进货单',
        '/pages/information/report/components/supplierAccount': '对账',
        '/pages/information/financial/collection/list': text('应付款项'),
      },
    },
  ]
}

const offerPages = ({ offerReports }: Books): Guarded[] => [
  {
    route: `${BUSINESS}/offer/index`,
    offers: { 'erp:offer:saveOfferFormList': '修改', 'erp:offer:saveReportList': '报单' },
  },
  {
    route: `${BUSINESS}/offer/report/index`,
    readsOnce: true,
    offers: { 'erp:offer:saveReportAudit': page => tab(page, '提报审批') },
  },
  {
    route: buildRoute(`${BUSINESS}/offer/report/view`, {
      id: offerReports.find(({ status }) => status === ReportStatus.pending)!.id,
      listType: ReportViewer.approver,
    }),
    offers: { 'erp:offer:saveReportAudit': ['审核通过', '审核拒绝'] },
  },
]

const organisationPages: Guarded[] = [
  {
    route: `${ORGANISATION}/myOrganiz`,
    offers: {
      '/pages/my/myOrg/orgApprove/startApprove': page => button(page, /^组织认证/),
      '/pages/my/myOrg/peopleManagement/index': page => button(page, /^人员管理/),
      '/pages/my/myOrg/roleaAlocation/index': page => button(page, /^角色配置/),
    },
  },
  { route: `${ORGANISATION}/organizeData/index`, offers: { 'uac:group:save': '编辑' } },
  { route: `${ORGANISATION}/roleaAlocation/index`, offers: { 'uac:group:saveGroupRole': '新增 +' } },
  {
    route: `${ORGANISATION}/roleaAlocation/index`,
    readsOnce: true,
    unfold: page => row(page, '备用').getByLabel('更多').click(),
    offers: { 'uac:action:save': menuItem('配置权限'), 'uac:group:deleteGroupRole': menuItem('角色删除') },
  },
]

/** The user holds every page and code but this one, as after a login with such a role. */
function holdAllBut(page: Page, right?: string) {
  const held = {
    permissionList: ALL_CODES.filter(code => code !== right),
    menuList: ALL_URLS.filter(url => url !== right).map(url => ({ url })),
  }
  return page.evaluate(`Object.assign(store.state.value.menu, ${JSON.stringify(held)}) && undefined`)
}

async function check(page: Page, { route, offers, unfold, readsOnce }: Guarded) {
  for (const missing of [undefined, ...Object.keys(offers)]) {
    await holdAllBut(page, missing)
    if (!missing || readsOnce) {
      await relaunch(page, route)
      await unfold?.(page)
    }
    for (const [right, offered] of Object.entries(offers))
      for (const offer of [offered].flat()) {
        const shown = typeof offer === 'string' ? button(page, offer) : offer(page)
        await expect(shown, missing ? `without ${missing}` : 'with all rights').toBeVisible({
          visible: right !== missing,
        })
      }
  }
}

test.use({ user: SHEN })

test('an action is offered only to those who hold its right', async ({ page, sandbox }) => {
  test.slow()
  const books = booksIn(sandbox)
  // Only a role that nobody has can be deleted.
  addRole(sandbox.state.uac.companies[0]!, '备用')
  const screens = [...waysToCreate, ...recordPages(books), ...offerPages(books), ...organisationPages]
  expect(
    screens.flatMap(({ offers }) => Object.keys(offers)),
    'every code has a row',
  ).toEqual(expect.arrayContaining(ALL_CODES))

  for (const guarded of screens) await test.step(guarded.route, () => check(page, guarded))

  await test.step('a role that somebody has is not deleted', async () => {
    await holdAllBut(page)
    await openPage(page, `${ORGANISATION}/roleaAlocation/index`)
    await row(page, '销售').getByLabel('更多').click()
    await expect(menuItem('配置权限')(page)).toBeVisible()
    await expect(menuItem('角色删除')(page)).toHaveCount(0)
  })

  await test.step('an offer takes its products from the sheet only with the right to report', async () => {
    await holdAllBut(page, 'erp:offer:saveReportList')
    await openPage(page, '/pages/index/Trading/Offer/submitForm')
    await button(page, '开始选择').click()
    await expectToast(page, '无报盘表权限')
  })
})
