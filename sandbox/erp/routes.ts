import type { Area } from '../sandbox.ts'
import { demandAccess } from './access.ts'
import { serveAdjustments } from './adjustments.ts'
import { serveCategories } from './categories.ts'
import { serveCodes } from './codes.ts'
import { serveColleagues } from './colleagues.ts'
import { withBooks } from './context.ts'
import { serveContracts } from './contracts.ts'
import { serveGoods } from './goods.ts'
import { serveInventory } from './inventory.ts'
import { serveMembers } from './members.ts'
import { serveOfferReports } from './offerReports.ts'
import { serveOfferSheet } from './offerSheet.ts'
import { serveProductNames } from './productNames.ts'
import { servePurchases } from './purchases.ts'
import { serveRates } from './rates.ts'
import { serveReporting } from './reporting/routes.ts'
import { serveReports } from './reports.ts'
import { serveSales } from './sales.ts'
import { serveSettlements } from './settlements.ts'
import { serveSources } from './sources.ts'
import { serveStatistics } from './statistics.ts'
import { serveStorages } from './storages.ts'

/** The books of the business. */
export const erp: Area = ({ open, user }) => {
  serveCodes(open)
  serveRates(open)
  serveProductNames(user)
  const router = user.within(withBooks).within(demandAccess)
  for (const serve of [
    serveGoods,
    serveMembers,
    serveCategories,
    serveStorages,
    serveStatistics,
    serveSources,
    serveSales,
    servePurchases,
    serveContracts,
    serveAdjustments,
    serveInventory,
    serveSettlements,
    serveReports,
    serveOfferSheet,
    serveOfferReports,
    serveReporting,
    serveColleagues,
  ])
    serve(router)
}
