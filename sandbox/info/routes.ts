/*
 * Plugs the intelligence service into the sandbox: info hands each serving function the one router
 * it registers on, while morningReminders adds a step on the gateway that passes the shared state
 * to remindOfNewDay before a request goes any further.
 */
import * as template from '../../src/api/info/newsTemplate.ts'
import { entriesOf } from '../dictionaries.ts'
import type { Area } from '../sandbox.ts'
import { serveComments } from './comments.ts'
import { serveFactorPlans } from './factorPlans.ts'
import { serveFactors } from './factors.ts'
import { serveMarket, serveStandards } from './market.ts'
import { serveMedia } from './media.ts'
import { serveNews } from './news.ts'
import { remindOfNewDay, serveReminders } from './reminders.ts'

/** The day's first request, to whichever service, sets off the reminders: so this stands before all areas. */
export const morningReminders: Area = ({ gateway, state }) =>
  void gateway.use((_, next) => {
    remindOfNewDay(state)
    // Returning what next() gives keeps the chain going; without it the areas behind would not be
    // reached.
    return next()
  })

/** The intelligence service. */
export const info: Area = ({ open, user, gateway }) => {
  serveNews(user)
  serveComments(user)
  serveMarket(user)
  serveReminders(user)
  serveFactors(user)
  serveFactorPlans(user)
  serveStandards(open)
  serveMedia(gateway)
  open.serve(template.list, () =>
    entriesOf('goods_country').map(({ dictValue }) => ({ country: dictValue, customsCode: '0202300090' })),
  )
}
