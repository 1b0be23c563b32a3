/** What the fields of the books say about a row of a document, whichever list it stands in. */

/** The fields that tell unnumbered rows apart. A source also names the product that is drawn from it. */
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

/** The fields with the remaining stock. Nobody types them, so a merge takes the gateway's. */
export const RESTS = ['currentWeight', 'remainingWeight']
