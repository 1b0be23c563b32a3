/** What a role can be given, as the gateway spells it. The sandbox's catalog lists the same. */

type Codes<Module extends string, Name extends string> = `${Module}:${Name}`

/** An operation. Of a futures sale `editFutures` saves, and `saveOrEditFutures` changes by force. */
export type Permission =
  | Codes<
      'erp:salesOrder',
      | 'saveOrEditSpotGoods'
      | 'copySpotGoodsOrder'
      | 'editSpot'
      | 'deleteSpotGoods'
      | 'editFutures'
      | 'saveOrEditFutures'
      | 'deleteFuturesOrder'
      | 'saveOrEditReturnOrder'
      | 'editReturnOrder'
      | 'deleteReturnOrder'
    >
  | Codes<
      'erp:purchaseOrder',
      | 'saveOrEditSpotGoods'
      | 'copySpotGoodsOrder'
      | 'editSpotGoods'
      | 'deleteSpotGoods'
      | 'saveOrEditFutures'
      | 'copyFuturesOrder'
      | 'editFutures'
      | 'deleteFutures'
      | 'saveOrEditReturns'
      | 'editReturns'
      | 'deleteReturnOrder'
    >
  | Codes<'erp:inventoryChange', 'saveInventoryChange' | 'forceSaveInventoryChange' | 'deleteInventoryChange'>
  | Codes<
      'erp:payment',
      'forceOperateFmPayment' | 'deleteFmPaymentByIds' | 'rollBackFmPayment' | 'operateFmPayment'
    >
  | Codes<'erp:infund', 'operateFmInfund'>
  | Codes<'erp:offer', 'saveOfferFormList' | 'saveReportList' | 'saveReportAudit'>
  | Codes<'uac:group', 'save' | 'saveGroupRole' | 'deleteGroupRole'>
  | Codes<'uac:action', 'save'>

/** The pages of the business tab that a menu can hold, below `/pages/information/`. */
export type BusinessMenu =
  | 'sale/index'
  | 'sale/invoice/index'
  | 'sale/fetures/index'
  | 'sale/returnPurchase/index'
  | 'report/saleDaily'
  | 'report/salesAnalysis'
  | 'report/clientReconciliation'
  | 'stock/index'
  | 'stock/invoice/index'
  | 'stock/fetures/index'
  | 'stock/returnPurchase/index'
  | 'report/components/buyDaily'
  | 'report/buyAnalyse'
  | 'report/components/supplierAccount'
  | 'store/index'
  | 'store/revision/index'
  | 'store/revision/inventoryAnalysis'
  | 'store/query/index'
  | 'financial/financial'
  | 'financial/payment/list'
  | 'financial/collection/list'
  | 'statement/businessCircumstance'
  | 'statement/assetsLiabilities'
  | 'statement/accountBalanceStatement'
  | 'statement/profitAnalysis'
  | 'statement/accountBalance'
  | 'report/statementOfOperations'
  | 'offer/index'

export type OrganisationMenu =
  `/pages/my/myOrg/${'myOrganiz' | 'orgApprove/startApprove' | 'peopleManagement/index' | 'roleaAlocation/index'}`

/** A page that a menu can hold. */
export type MenuPath = `/pages/information/${BusinessMenu}` | OrganisationMenu
