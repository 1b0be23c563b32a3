import { Stage, type FuturesStageRecord } from '@/api/erp/futures'

type Field = Exclude<keyof FuturesStageRecord, 'attachmentInfo' | 'goodsInfo'>

/** What the timeline tells of each stage: the name of its vouchers, and its further rows. */
export const stageRows: {
  [stage in Stage]?: { vouchers?: string; rows: [label: string, field: Field, isPrice?: true][] }
} = {
  [Stage.marginPaid]: {
    vouchers: '收款水单',
    rows: [
      ['收款日期', 'marginAmountDate'],
      ['收款金额', 'marginAmountDesc', true],
    ],
  },
  [Stage.depositPaid]: {
    vouchers: '收款水单',
    rows: [
      ['收款日期', 'depositAmountDate'],
      ['收款金额', 'depositAmountDesc', true],
    ],
  },
  [Stage.shipped]: { vouchers: '发货凭证', rows: [['发货日期', 'shipDate']] },
  [Stage.balancePaid]: {
    vouchers: '收款水单',
    rows: [
      ['收款日期', 'finalPaymentAmountDate'],
      ['收款金额', 'finalPaymentAmountDesc', true],
    ],
  },
  [Stage.arrived]: { vouchers: '到港凭证', rows: [['到港日期', 'arrivalDate']] },
  [Stage.cleared]: { vouchers: '清关凭证', rows: [['清关日期', 'customsClearanceDate']] },
  [Stage.stored]: {
    rows: [
      ['入库日期', 'storageDate'],
      ['入库店仓', 'storageName'],
    ],
  },
  [Stage.redeemed]: { rows: [['赎单日期', 'redemptionDate']] },
}
