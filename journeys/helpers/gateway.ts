/** A gateway that is slow, refuses or can't be reached: for one call of one phone. */
import { expect, type Page, type Request, type Route } from '@playwright/test'
import type { Declaration } from '../../src/api/endpoint.ts'

/** A declaration of `src/api`, or a path; `:name` stands for any one segment. */
type Call = { declaration: Declaration } | string

function matcherOf(call: Call) {
  const path = typeof call === 'string' ? call : call.declaration.path
  const pattern = new RegExp(`^${path.replace(/:\w+/g, '[^/]+')}$`)
  return (url: URL) => pattern.test(url.pathname)
}

/** The app's start page, so that a probe that gets through finds something. */
const PROBE = '/?is-intercepted'

/**
 * The browser tells a page of its first route a moment late. A key pressed right then is quicker, and its request
 * would reach the gateway: wait until one has been caught.
 */
async function confirmInterception(page: Page) {
  if (!page.url().startsWith('http')) return
  await page.route(
    url => url.pathname + url.search === PROBE,
    route => route.fulfill({ status: 204 }),
    { times: 1 },
  )
  const probe = () => page.evaluate(path => fetch(path).then(({ status }) => status), PROBE)
  await expect.poll(probe).toBe(204)
}

/** Returns the function that makes the call work again. */
async function intercept(page: Page, call: Call, handle: (route: Route) => Promise<unknown>) {
  let isActive = true
  await page.route(matcherOf(call), route => (isActive ? handle(route) : route.fallback()))
  await confirmInterception(page)
  return () => void (isActive = false)
}

/** The gateway answers with this result in place of its own. */
export const answerCall = (page: Page, call: Call, result: unknown) =>
  intercept(page, call, route => route.fulfill({ json: { code: 200, message: '操作成功', result } }))

/** The gateway's own answer, with its result changed on the way. */
export const changeResult = (page: Page, call: Call, change: (result: unknown) => unknown) =>
  intercept(page, call, async route => {
    const response = await route.fetch().catch(() => undefined)
    // The phone has closed meanwhile.
    const answer = await response?.json().catch(() => undefined)
    return answer
      ? route.fulfill({ response, json: { ...answer, result: change(answer.result ?? null) } })
      : route.abort()
  })

export const refuseCall = (page: Page, call: Call, message = '服务繁忙', code = 500) =>
  intercept(page, call, route => route.fulfill({ json: { code, message, result: null } }))

/** The request never reaches the gateway. */
export const dropCall = (page: Page, call: Call) => intercept(page, call, route => route.abort())

/** The gateway does what it was asked, but its answer never reaches the phone. */
export const loseAnswer = (page: Page, call: Call) =>
  intercept(page, call, route => route.fetch().then(() => route.abort()))

/** What waits for `released` goes on when the returned function is called. */
async function hold(
  page: Page,
  call: Call,
  handle: (route: Route, released: Promise<void>) => Promise<unknown>,
) {
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  await intercept(page, call, route => handle(route, released))
  return release
}

/** Requests wait until the returned function is called; later ones pass at once. */
export const delayCall = (page: Page, call: Call) =>
  hold(page, call, (route, released) => released.then(() => route.fallback()))

/** The gateway does at once what the next request asks, but its answer waits; later requests pass. */
export function delayAnswer(page: Page, call: Call) {
  let isNext = true
  return hold(page, call, async (route, released) => {
    if (!isNext) return route.fallback()
    isNext = false
    const response = await route.fetch()
    await released
    await route.fulfill({ response })
  })
}

/** The requests of a call from now on: the list grows as they are sent. */
export function watchCall(page: Page, call: Call) {
  const matches = matcherOf(call)
  const requests: Request[] = []
  page.on('request', request => matches(new URL(request.url())) && requests.push(request))
  return requests
}

interface Gateway {
  url: string
  state: { uac: { sessions: { userId: string; access_token: string; refresh_token: string }[] } }
}

/** The gateway as somebody uses it from another phone: a POST with a body, else a GET. It must accept. */
export function callGatewayAs({ url, state }: Gateway, userId: string) {
  const access_token = `another-phone-of-${userId}`
  state.uac.sessions.push({ userId, access_token, refresh_token: '' })
  return async <T>(path: string, body?: object): Promise<T> => {
    const response = await fetch(url + path, {
      method: body ? 'POST' : 'GET',
      headers: { Authorization: `Bearer ${access_token}`, 'Content-Type': 'application/json' },
      body: body && JSON.stringify(body),
    })
    const { code, message, result } = await response.json()
    expect([code, message]).toEqual([200, '操作成功'])
    return result
  }
}
