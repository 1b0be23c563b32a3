import type { BooksRouter } from '../context.ts'
import { serveAnalyses } from './analyses.ts'
import { serveCashReports } from './cash.ts'
import { serveDailyReports } from './daily.ts'
import { serveReconciliations } from './reconciliations.ts'
import { serveStatements } from './statements.ts'

/** Reports and statements store nothing: each is a sum of the moves of stock and money, so they agree. */
export function serveReporting(router: BooksRouter) {
  for (const serve of [
    serveDailyReports,
    serveAnalyses,
    serveReconciliations,
    serveStatements,
    serveCashReports,
  ])
    serve(router)
}
