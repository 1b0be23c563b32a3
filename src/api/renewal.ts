/** The login of this browser tab: its requests bear its token, and a token that has expired is renewed on the way. */
import { clientCredential } from '@/config'
import { Handled } from '@/shell/expected'
import { showToast } from '@/shell/feedback'
import { onSessionEnd } from '@/shell/sessionEnd'
import { getItem } from '@/shell/storage'
import { isAccepted, type ApiEnvelope } from './envelope'
import { addressOf, RequestFailure, send, type RequestOptions } from './send'
import { renewTokens, type TokenRecord } from './uac/user'

/** A token that is refused so soon after its renewal is not renewed again. */
const PAUSE_MS = 60_000
const TIMEOUT_MS = 30_000
/** Without the browser's locks, another tab's answer to the same renewal may come so much later than a refusal. */
const OTHER_TAB_MS = 3000

/** What the client does with a session; start-up hands it in. */
interface SessionKeeper {
  /** False while the stored login is that of another browser tab. */
  ownsLogin: () => boolean
  keepTokens: (tokens: TokenRecord) => unknown
  loadUser: () => Promise<unknown>
  /** The login has ended: the next one is up to the user. */
  expire: () => unknown
}
let session: SessionKeeper | undefined
export const keepSessionWith = (keeper: SessionKeeper) => void (session = keeper)

export const readToken = () => (session?.ownsLogin() === false ? '' : getItem<string>('access_token'))

let endedSessions = 0
onSessionEnd(() => void endedSessions++)

/** Gives the function that tells whether the present session has ended since. */
function watchSession() {
  const ended = endedSessions
  return () => ended !== endedSessions
}

/** A refused token means that nothing was done: once there is a new one, the request goes out again, a write too. */
export function sendAsUser(url: URL, options: RequestOptions, body?: object) {
  const hasEnded = watchSession()
  const token = readToken()
  const attempt = (bearer: string) =>
    send(url, { ...options, headers: { ...options.headers, Authorization: `Bearer ${bearer}` } }, body)

  async function repeat(error: unknown) {
    const isExpired = error instanceof RequestFailure && error.status === 401
    if (!isExpired || hasEnded() || !(await hasNewToken(token)) || hasEnded()) throw error
    return attempt(readToken())
  }

  return attempt(token)
    .catch(repeat)
    .finally(() => {
      // The next user must not get this answer.
      if (hasEnded()) throw new Handled(`${options.pattern} outlived its session`)
    })
}

let renewal: Promise<boolean> | undefined
let renewed = { token: '', at: 0 }
/** The user, his menus and rights follow each renewal. */
let userLoad: unknown

/** One renewal serves everybody who asks meanwhile. */
const renew = (token: string) =>
  (renewal ??= inTurn(() => tradeTokens(token)).finally(() => (renewal = undefined)))

/** Whether another token has taken the place of the refused one, maybe only now. */
async function hasNewToken(refused: string) {
  if (refused !== readToken()) return Boolean(readToken())
  if (refused === renewed.token && Date.now() - renewed.at < PAUSE_MS) return false
  return renew(refused).catch(error => {
    if (error instanceof RequestFailure && error.isRefusal) return false
    throw error
  })
}

/** Trades the stored tokens for new ones, and loads the user anew. False when the login has ended. */
export async function refreshToken() {
  const isRenewed = await renew(readToken())
  if (isRenewed) await userLoad
  return isRenewed
}

/** Missing before iOS 15.4, and over plain http. */
const hasLocks = () => 'locks' in navigator

/** The browser's tabs share one login, whose refresh token is good for one renewal. */
async function inTurn(work: () => Promise<boolean>) {
  if (!hasLocks()) return work()
  const patience = new AbortController()
  // The phone may have put the tab to sleep whose turn it is.
  const timer = setTimeout(() => patience.abort(), TIMEOUT_MS)
  try {
    return await navigator.locks.request('kesu-renewal', { signal: patience.signal }, work)
  } catch (error) {
    if (error instanceof RequestFailure) throw error
    return work()
  } finally {
    clearTimeout(timer)
  }
}

const requestTrade = async (accessToken: string, refreshToken: string) =>
  (await send(addressOf(renewTokens.declaration.path, { refreshToken, accessToken }), {
    headers: { noAuth: 1, Authorization: `Basic ${clientCredential}` },
    timeoutMs: TIMEOUT_MS,
  })) as ApiEnvelope<{ result?: TokenRecord } | null>

/**
 * For a logout, for which the gateway has no call: old tokens end when they are traded, and nobody keeps the new ones.
 * A browser's disk can hold what was deleted from its storage for a long time.
 */
export function endTokens() {
  const token = readToken()
  if (token) requestTrade(token, getItem('refresh_token')).catch(() => undefined)
}

async function tradeTokens(token: string) {
  // Another tab was quicker.
  if (token !== readToken()) return Boolean(readToken())
  if (!token) return false
  const hasEnded = watchSession()
  const refreshToken = getItem<string>('refresh_token')
  const answer = await requestTrade(token, refreshToken)
  const tokens = isAccepted(answer) && answer.result?.result
  if (!tokens && !hasLocks()) await new Promise(resolve => setTimeout(resolve, OTHER_TAB_MS))
  // Somebody logged out or signed in meanwhile: this answer belongs to nobody any more.
  if (hasEnded()) return false
  if (getItem('refresh_token') !== refreshToken) return Boolean(readToken())
  if (!tokens) {
    showToast('登录过期,请重新登录')
    session?.expire()
    return false
  }
  renewed = { token: tokens.access_token, at: Date.now() }
  session?.keepTokens(tokens)
  userLoad = session?.loadUser()
  return true
}
