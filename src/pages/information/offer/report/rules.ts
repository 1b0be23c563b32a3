/** The rules of a sales report. */
import { isSameId } from '@/api/envelope'
import type { ReportDetail, ReportRow, SalesReport, SalesReportLine } from '@/api/erp/offerReport'
import type { OfferSheetRow } from '@/api/erp/offerSheet'
import { demand, type Check } from '@/utils/checks'
import { isGreater, isLess, multiply, sum } from '@/utils/decimal'
import { roundTotal } from '../rules'

const LINE_FIELDS = [
  'goodsId',
  'goodsType',
  'goodsName',
  'goodsPhotoUrl',
  'countryDesc',
  'goodsNo',
  'countryPlantNo',
  'leanRatio',
  'leanRatioDesc',
  'standard',
  'offerFormGoodsAmount',
  'offerFormGoodsAmountDesc',
  'version',
] as const

const fieldsOf = (row: OfferSheetRow): Partial<OfferSheetRow> =>
  Object.fromEntries(LINE_FIELDS.map(field => [field, row[field]]))

/** What the sheet holds of the reported goods by now. */
export const renewLines = (lines: SalesReportLine[], rows: OfferSheetRow[]) =>
  lines.map(line => {
    const row = rows.find(({ id }) => isSameId(id, line.id))
    return row ? { ...line, ...fieldsOf(row) } : line
  })

/** The guide price stays behind. */
export const newReport = (rows: OfferSheetRow[]): SalesReport => ({
  id: '',
  version: '',
  customerId: '',
  customerName: '',
  memo: '',
  reportNumber: 0,
  reportAmount: 0,
  goodsListDto: rows.map(row => ({
    ...fieldsOf(row),
    id: row.id,
    reportNumber: '',
    reportAmount: '',
  })),
})

/** An edit may take what the sheet holds now. */
export const openReport = (detail: ReportDetail): SalesReport => ({
  ...detail,
  goodsListDto: detail.offerGoodsVoList.map(line => ({ ...line, offerFormGoodsAmount: line.currentWeight })),
})

/** Empty until something is typed, and while a field holds no number. */
export function lineTotalOf({ reportNumber, reportAmount }: SalesReportLine) {
  if (reportNumber === '' && reportAmount === '') return ''
  return roundTotal(multiply(reportNumber, reportAmount)) ?? ''
}

export function withTotals(report: SalesReport): SalesReport {
  const goodsListDto = report.goodsListDto.map(line => ({ ...line, totalReportAmount: lineTotalOf(line) }))
  return {
    ...report,
    goodsListDto,
    reportNumber: roundTotal(sum(goodsListDto.map(line => line.reportNumber))) ?? '',
    reportAmount: sum(goodsListDto.map(line => line.totalReportAmount)) ?? '',
  }
}

/** The first field of the line that holds something other than a plain decimal. */
export const findBadField = (line: SalesReportLine) =>
  (['reportNumber', 'reportAmount'] as const).find(
    field => !/^(\d+(\.\d+)?)?$/.test(String(line[field] ?? '')),
  )

export const isTooMuch = ({ reportNumber, offerFormGoodsAmount }: SalesReportLine) =>
  isGreater(reportNumber, offerFormGoodsAmount)

/** Among the lines, the last check that fails gives the reason. */
export const reportChecks: Check<SalesReport>[] = [
  demand('goodsListDto', '提报商品不能为空'),
  ({ goodsListDto }) =>
    goodsListDto
      .flatMap(line => [
        isTooMuch(line) && '您好，商品提报数量不得大于商品剩余数量，请核验后重新提交。',
        !isGreater(line.reportAmount, 0) && '您好，商品提报单价需要大于0，请核验后重新提交。',
        !isGreater(line.reportNumber, 0) && '您好，商品提报数量需要大于0，请核验后重新提交。',
      ])
      .findLast(Boolean),
  demand('customerId', '请选择客户'),
]

/** Of a report's card. Where the gateway does not name or count the goods, the lines do. */
export function headingOf({ goodsName, goodsCount, offerGoodsVoList: lines }: ReportRow) {
  const [first, ...others] = goodsName.split(',')
  const name = first || lines[0]?.goodsName || '-'
  const count = goodsCount || lines.length
  return count > 1 || lines.length > 1 || others.length
    ? `${name}等${count || others.length + 1}种商品`
    : name
}

export const hasShortage = ({ offerGoodsVoList }: ReportDetail) =>
  offerGoodsVoList.some(line => isLess(line.currentWeight, line.reportNumber))
