/** The login of this browser tab: its requests bear its token, and a token that has expired is renewed on the way. */
import { clientCredential } from '@/config'
import { Handled } from '@/shell/expected'
import { showToast } from '@/shell/feedback'
import { waitForRetry } from '@/shell/network'
import { watchSession } from '@/shell/sessionEnd'
import { delItem, getItem, onStorageChange, setItem } from '@/shell/storage'
import { isAccepted, type ApiEnvelope } from './envelope'
import { addressOf, RequestFailure, send, type RequestOptions } from './send'
import { renewTokens, type TokenRecord } from './uac/user'

/**
 * A token that is refused so soon after its renewal is renewed once more, as another tab may have used it up. If the
 * next one is refused, too, the call is refused, not the login.
 */
const PAUSE_MS = 60_000
const TIMEOUT_MS = 30_000
/** In browsers without locks: how much later than a refusal another tab's new token may arrive. */
const OTHER_TAB_MS = 3000
/** The pauses before a renewal is tried again after a server error, which refuses nothing. */
const STUMBLE_PAUSES_MS = [1000, 4000]
const END_RETRY_MS = 60_000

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

/** A refused token means that nothing was done: once there is a new one, the request goes out again, a write too. */
export function sendAsUser(url: URL, options: RequestOptions, body?: object) {
  const hasEnded = watchSession()

  async function attempt(token: string): Promise<ApiEnvelope> {
    const headers = { ...options.headers, Authorization: `Bearer ${token}` }
    try {
      return await send(url, { ...options, headers }, body)
    } catch (error) {
      const isExpired = error instanceof RequestFailure && error.status === 401
      if (!isExpired || hasEnded() || !(await hasNewToken(token)) || hasEnded()) throw error
    }
    return attempt(readToken())
  }

  return attempt(readToken()).finally(() => {
    // The next user must not get this answer.
    if (hasEnded()) throw new Handled(`${options.pattern} outlived its session`)
  })
}

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

let renewal: Promise<boolean> | undefined
let renewed = { token: '', at: 0, date: 0, isAgain: false }
/** The user, his menus and rights follow each renewal. */
let userLoad: unknown

/** One renewal serves everybody who asks meanwhile. */
const renew = (token: string) =>
  (renewal ??= inTurn(() => tradeTokens(token)).finally(() => (renewal = undefined)))

/** By two clocks: the phone's can be put back, and the browser's may stand still while the phone sleeps. */
const isFresh = (token: string) =>
  token === renewed.token && performance.now() - renewed.at < PAUSE_MS && Date.now() - renewed.date < PAUSE_MS

const hasOther = (refused: string) => refused !== readToken() && Boolean(readToken())

/** Whether another token has taken the place of the refused one, maybe only now. */
async function hasNewToken(refused: string) {
  if (refused !== readToken()) return hasOther(refused)
  if (renewal || !renewed.isAgain || !isFresh(refused)) return renew(refused)
  // Another tab may be renewing it.
  return inTurn(async () => {
    if (!hasLocks()) await wait(OTHER_TAB_MS)
    return hasOther(refused)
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

type Pair = Pick<TokenRecord, 'access_token' | 'refresh_token'>

const readPair = (): Pair => ({
  access_token: getItem<string>('access_token'),
  refresh_token: getItem<string>('refresh_token'),
})

/** `undefined` when the gateway refuses, in its answer or by a status. Throws when no valid answer comes. */
async function trade({ access_token: accessToken, refresh_token: refreshToken }: Pair) {
  const url = addressOf(renewTokens.declaration.path, { refreshToken, accessToken })
  const headers = { noAuth: 1, Authorization: `Basic ${clientCredential}` }
  try {
    const answer = (await send(url, { headers, timeoutMs: TIMEOUT_MS })) as ApiEnvelope<{
      result?: TokenRecord
    } | null>
    if (!isAccepted(answer)) return undefined
    if (answer.result?.result?.access_token) return answer.result.result
  } catch (error) {
    if (error instanceof RequestFailure && error.isRefusal) return undefined
    throw error
  }
  throw new RequestFailure(200, '服务器返回的数据无法读取')
}

/** Tries again after a server error, which refuses nothing. Without a connection it fails at once. */
async function tradePatiently(pair: Pair, pauses = STUMBLE_PAUSES_MS): Promise<TokenRecord | undefined> {
  try {
    return await trade(pair)
  } catch (error) {
    const [pause, ...later] = pauses
    if (!pause || !(error instanceof RequestFailure && error.status)) throw error
    await wait(pause)
    return tradePatiently(pair, later)
  }
}

async function tradeTokens(token: string) {
  // Another tab was quicker.
  if (token !== readToken()) return hasOther(token)
  if (!token) return false
  const hasEnded = watchSession()
  const pair = readPair()
  const tokens = await tradePatiently(pair)
  if (!tokens && !hasLocks()) await wait(OTHER_TAB_MS)
  // Somebody logged out or signed in meanwhile: this answer belongs to nobody any more.
  if (hasEnded()) return false
  if (getItem('refresh_token') !== pair.refresh_token) return Boolean(readToken())
  if (!tokens) {
    showToast('登录过期,请重新登录')
    session?.expire()
    return false
  }
  renewed = {
    token: tokens.access_token,
    at: performance.now(),
    date: Date.now(),
    isAgain: isFresh(token),
  }
  const { userId = '', userSig = '' } = tokens
  // An answer that doesn't name the user again must not end his session.
  session?.keepTokens({
    ...tokens,
    userId: String(userId || getItem('userId')),
    userSig: userSig || getItem('userSig'),
  })
  userLoad = session?.loadUser()
  return true
}

const LEFT = 'leftTokens'
/** Tokens of logouts that have not reached the gateway. They outlast the app, and any of its tabs ends them. */
const readLeft = () => getItem<Pair[]>(LEFT) || []
const keepLeft = (left: Pair[]) => (left.length ? setItem(LEFT, left) : delItem(LEFT))
let isEnding = false

export async function endLeftTokens() {
  if (isEnding) return
  isEnding = true
  for (let [pair] = readLeft(); pair; [pair] = readLeft()) {
    const { access_token } = pair
    const isOver = await trade(pair).then(
      () => true,
      () => false,
    )
    if (isOver) keepLeft(readLeft().filter(other => other.access_token !== access_token))
    else await waitForRetry(END_RETRY_MS)
  }
  isEnding = false
}
onStorageChange(() => void endLeftTokens())

/**
 * For a logout, for which the gateway has no call: old tokens end when they are traded, and nobody keeps the new ones.
 * `forget` takes them out of the storage.
 */
export function endTokens(forget: () => unknown) {
  const left = [...readLeft(), readPair()].filter(({ access_token }) => access_token)
  forget()
  keepLeft(left)
  void endLeftTokens()
}
