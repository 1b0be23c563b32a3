/** What the fields of the books say about a row of a document, whichever list it stands in. */

/** They tell rows apart that the gateway has not numbered. A source also names the product that is drawn from it. */
export const ROW_NAMES = [
  'stageType',
  'originOrderId',
  'goodsId',
  'orderId',
  'accountId',
  'feeType',
  'futuresPurchaseOrderAttachmentType',
  'url',
]

/** What others have left of the goods: nobody types it. */
export const RESTS = ['currentWeight', 'remainingWeight']
