import type { OfferSheetRow } from '@/api/erp/offerSheet'
import { onSessionEnd } from '@/shell/sessionEnd'

/** The rows that were chosen on the offer sheet, on their way to the form of a new report. */
let reportChooseList: OfferSheetRow[] | null = null

export const setReportChooseList = (rows: OfferSheetRow[]) => void (reportChooseList = rows)

/** They can be taken once. */
export function takeReportChooseList() {
  const rows = reportChooseList ?? []
  reportChooseList = null
  return rows
}

onSessionEnd(takeReportChooseList)
