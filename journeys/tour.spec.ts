/**
 * Opens every route of the page table, in good times and in bad, and names all that are faulty.
 * With `CONTACT_SHEETS=1` it also lays the screens side by side in `.cache/contact-sheets`.
 * With `ROUTES=cia/factor` it opens only the routes that match.
 */
import type { Page, Request } from '@playwright/test'
import { loginPage, pageTable, type RouteEntry } from '../src/pages.ts'
import { joinRoute } from '../src/shell/routes.ts'
import {
  answerCall,
  changeResult,
  dropCall,
  expect,
  refuseCall,
  SHEN,
  signIn,
  test,
  waitForAllCode,
} from './fixtures.ts'
import { findBarriers } from './helpers/barriers.ts'
import { photograph, writeContactSheets, type Shot } from './tour/contactSheets.ts'
import { findFaults, standsStill } from './tour/inspect.ts'
import { withNullLists, withNullValues } from './tour/nulls.ts'
import { stopsIn, type Stop } from './tour/stops.ts'

interface Tour {
  user: string
  viewport?: { width: number; height: number }
  /** Every call must be accepted: a refusal shows that a route was opened without what it needs. */
  isWelcome?: boolean
  /** As large as any user can set it. */
  hasLargeText?: boolean
  prepare?: (page: Page) => Promise<unknown>
}

const EVERY_CALL = '/(uac|erp|info|social)/.*'
const WITHOUT_COMPANY = '13800000011'
/** Each page is opened on this one, which asks for nothing and draws nothing. */
const BLANK_PAGE = '/pages/homePage/homePage'
const PATIENCE_MS = 15_000
const hasSheets = Boolean(process.env.CONTACT_SHEETS)
const small = { width: 320, height: 568 }

/** The app has stood for some seconds, and from then on neither the gateway nor its own files can be reached. */
async function cutLine(page: Page) {
  await waitForAllCode(page)
  await dropCall(page, EVERY_CALL)
  await dropCall(page, '/assets/.*')
}

const tours: Record<string, Tour> = {
  owner: { user: SHEN, isWelcome: true, hasLargeText: !hasSheets },
  ...(hasSheets && {
    'owner-small': { user: SHEN, isWelcome: true, viewport: small },
    'owner-large': { user: SHEN, isWelcome: true, hasLargeText: true },
  }),
  'no-company': { user: WITHOUT_COMPANY, viewport: small },
  refused: { user: SHEN, prepare: page => refuseCall(page, EVERY_CALL) },
  unreachable: { user: SHEN, prepare: cutLine },
  'null-lists': { user: SHEN, prepare: page => changeResult(page, EVERY_CALL, withNullLists) },
  'null-values': { user: SHEN, prepare: page => changeResult(page, EVERY_CALL, withNullValues) },
  'null-results': { user: SHEN, prepare: page => answerCall(page, EVERY_CALL, null) },
}

const isBusiness = ({ path }: RouteEntry) => path.startsWith('/pages/information/')
const toured = pageTable.filter(({ path }) => new RegExp(process.env.ROUTES ?? '').test(path))
const legs = { business: toured.filter(isBusiness), others: toured.filter(entry => !isBusiness(entry)) }

/** Follows the phone's requests: to the gateway, and by their ids to the messaging service. */
function watchTraffic(page: Page) {
  const open = new Set<Request | number>()
  const traffic = { count: 0, open, unknown: [] as string[], refused: [] as string[] }
  const nameOf = (request: Request) => `${request.method()} ${new URL(request.url()).pathname}`
  function begin(request: Request | number) {
    traffic.count++
    open.add(request)
  }
  // A video keeps its request open for as long as it plays.
  page.on('request', request => request.resourceType() !== 'media' && begin(request))
  page.on('requestfailed', request => open.delete(request))
  page.on('requestfinished', async request => {
    const response = await request.response().catch(() => null)
    if (response?.status() === 404) traffic.unknown.push(nameOf(request))
    else if (response?.headers()['content-type']?.includes('json')) {
      const { code = 200, message } = await response.json().catch(() => ({}))
      if (code !== 200) traffic.refused.push(`${nameOf(request)}: ${message}`)
    }
    open.delete(request)
  })
  page.on('websocket', socket => {
    if (!socket.url().endsWith('/im')) return
    const idOf = (frame: string | Buffer): number => JSON.parse(String(frame)).id
    socket.on('framesent', ({ payload }) => begin(idOf(payload)))
    socket.on('framereceived', ({ payload }) => open.delete(idOf(payload)))
  })
  return traffic
}

/** False when the page is still loading at the end of the user's patience. */
async function settle(page: Page, traffic: ReturnType<typeof watchTraffic>) {
  const deadline = Date.now() + PATIENCE_MS
  for (;;) {
    const { count } = traffic
    const wasIdle = !traffic.open.size
    if (!(await page.evaluate(standsStill, deadline))) return false
    if (wasIdle && count === traffic.count) return true
  }
}

function open(
  page: Page,
  { path, isTabBar }: RouteEntry,
  { query, store = {}, storage = {}, question }: Stop,
) {
  const route = JSON.stringify(joinRoute(path, query))
  return page.evaluate(`(async () => {
    showToast('')
    for (const [name, state] of Object.entries(${JSON.stringify(store)}))
      Object.assign((store.state.value[name] ??= {}), state)
    for (const [key, value] of Object.entries(${JSON.stringify(storage)})) setStorage(key, value)
    if (${question !== undefined}) openWith(${route}, ${JSON.stringify(question)})
    await ${isTabBar ? 'reLaunch' : 'navigateTo'}(${route})
  })()`)
}

/** The back key must lead out of the page. */
async function goesBack(page: Page, path: string) {
  const selector = `.page--top[data-route="${path}"]`
  // In one step: behind a page that has just closed itself, the key would leave the app.
  await page.evaluate(top => document.querySelector(top) && history.back(), selector)
  return page
    .waitForFunction(top => !document.querySelector(top), selector, { timeout: PATIENCE_MS })
    .then(
      () => true,
      () => false,
    )
}

for (const [name, { user, viewport, isWelcome, hasLargeText, prepare }] of Object.entries(tours))
  test.describe(name, () => {
    test.use({ deviceScaleFactor: 1, ...(viewport && { viewport }) })

    for (const [leg, entries] of Object.entries(legs))
      test(`every screen stands: ${leg}`, async ({ page, sandbox, errors }) => {
        test.setTimeout(8 * 60_000)
        const stops = stopsIn(sandbox.state)
        const traffic = watchTraffic(page)
        const faults: string[] = []
        const shots: Shot[] = []
        await signIn(page, user)
        await page.addStyleTag({ content: '* { transition: none !important; animation: none !important }' })
        if (hasLargeText) await page.addStyleTag({ content: ':root { --text-scale: 1.3 !important }' })
        await prepare?.(page)

        const visits = entries.flatMap(entry =>
          [stops[entry.path] ?? {}].flat().map(stop => ({ entry, stop })),
        )
        for (const { entry, stop } of visits) {
          const { path, isTabBar } = entry
          const needsWayBack = !isTabBar && !stop.isBare
          const found: string[] = []
          await open(page, entry, stop).catch(error => found.push(`does not open: ${error.message}`))
          if (!(await settle(page, traffic))) found.push('never stops loading')
          const seen = await page.evaluate(findFaults, { path, needsWayBack })
          found.push(...(seen ?? (isWelcome ? ['does not stay open'] : [])))
          if (isWelcome && !viewport) found.push(...(await findBarriers(page)))
          if (hasSheets) shots.push({ path, picture: await photograph(page) })
          if (!entry.isQuit && path !== loginPage && !(await goesBack(page, path)))
            found.push('the back key does not leave it')
          await page.evaluate(`reLaunch('${BLANK_PAGE}')`)

          const refused = traffic.refused.splice(0)
          if (isWelcome) found.push(...refused.map(call => `refused: ${call}`))
          found.push(...traffic.unknown.splice(0).map(call => `unknown to the sandbox: ${call}`))
          found.push(...errors.splice(0).map(error => `throws ${error}`))
          faults.push(...[...new Set(found)].map(fault => `${joinRoute(path, stop.query)}: ${fault}`))
        }

        await writeContactSheets(`${name}-${leg}`, shots, page.viewportSize()!)
        expect(faults).toEqual([])
      })
  })
