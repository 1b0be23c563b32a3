/**
 * Random stories of a browser with two tabs, its users and a gateway that stumbles. In whatever order things happen: no
 * answer reaches the next user, a write is done once, a login lasts as long as it can be renewed, its end opens the login
 * page once, and after a logout its tokens are worth nothing.
 */
import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { storiesOf } from '../../testing/stories'

const AN_HOUR = 3_600_000
/**
 * Each number is how often the deed stands in the list that `step` draws from. They add up to 26,
 * so a read is drawn about 3 times in 26 and a logout once.
 */
const deeds = {
  read: 3,
  write: 2,
  three: 2,
  expire: 3,
  signIn: 3,
  logOut: 1,
  /** An organisation is founded, or messages ask for a new signature. */
  renew: 2,
  signature: 2,
  revoke: 1,
  /** Another phone signs in. */
  kick: 1,
  close: 1,
  sleep: 1,
  cut: 1,
  comeBack: 1,
  stumble: 1,
  clock: 1,
}
type Deed = keyof typeof deeds

/**
 * `place` is an index among the open tabs, with 0 listed twice so that about two steps in three
 * fall on the first. A pause of 0 lets the next deed start while the last one is still under way.
 */
const step = fc.record({
  deed: fc.constantFrom(
    ...Object.entries(deeds).flatMap(([deed, times]) => Array<Deed>(times).fill(deed as Deed)),
  ),
  place: fc.constantFrom(0, 0, 1),
  user: fc.constantFrom('1', '2'),
  pause: fc.constantFrom(0, 0, 10, 100, 1000, 5000, 20_000, 90_000),
})
/**
 * The latencies are used in turn and then from the start again, so a short list gives one story
 * both quick and slow journeys. Without `hasLocks` the tabs have no `navigator.locks` to take
 * turns with.
 */
const pace = fc.record({
  hasLocks: fc.boolean(),
  /** How the gateway says that a login can't be renewed. */
  refusal: fc.constantFrom(200, 400, 401, 403),
  latencies: fc.array(fc.constantFrom(10, 10, 200, 1500, 8000), { minLength: 1, maxLength: 5 }),
})
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never
type Pace = typeof pace extends fc.Arbitrary<infer T> ? T : never

const wait = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

interface Login {
  userId: string
  access_token: string
  refresh_token: string
  userSig: string
  /**
   * An expired login is refused for requests but can still be traded. A traded one is refused too,
   * yet its refresh token gets the same successor again for an hour. A revoked one can't be
   * renewed.
   */
  state: 'good' | 'expired' | 'traded' | 'revoked'
  openedAt: number
  tradedAt?: number
  next?: Login
}

/** Ends both tokens when they are traded, and trades them again for a while: for an app that was closed meanwhile, long. */
function createGateway(refusal: number) {
  const logins: Login[] = []
  const written = new Map<string, number>()
  // The number in the tokens is the count of logins so far. As none is ever removed, no two share
  // a token: user 1 opening the first login gets `a1-0`, user 2 opening the next gets `a2-1`.
  function open(userId: string): Login {
    const name = `${userId}-${logins.length}`
    const tokens = { access_token: `a${name}`, refresh_token: `r${name}`, userSig: `s${name}` }
    const login: Login = { userId, ...tokens, state: 'good', openedAt: performance.now() }
    logins.push(login)
    return login
  }
  const ok = (result: unknown) => [200, { code: 200, message: '', result }] as const

  // The first trade opens a successor and stores it in `next`; a repeat within the hour finds the
  // old login already traded and answers that same successor. So two tabs that send one refresh
  // token, or one whose answer was lost, end with the same tokens. Time is read from
  // `performance.now()`, which the `clock` deed doesn't move.
  function trade(refreshToken: string | null) {
    const old = logins.find(({ refresh_token }) => refresh_token === refreshToken)
    const isGood = old?.state === 'good' || old?.state === 'expired'
    if (isGood) Object.assign(old, { state: 'traded', tradedAt: performance.now(), next: open(old.userId) })
    const isRecent = old?.next && performance.now() - old.tradedAt! < AN_HOUR && old.next.state !== 'revoked'
    return isRecent ? ok({ result: old.next }) : ([refusal, { code: 500, message: '已失效' }] as const)
  }

  return {
    logins,
    written,
    find: (token: unknown) => logins.find(({ access_token }) => access_token === token),
    // Signing in and renewing come before the check of the bearer, as they must work without a
    // good access token. Any other path gets one and the same answer, which has the fields of
    // user, menu and rights together.
    answer({ pathname, searchParams }: URL, bearer: string, body: { id?: string; user?: string }) {
      if (pathname === '/uac/oauth/token') return ok(open(body.user!))
      if (pathname.endsWith('/refreshToken')) return trade(searchParams.get('refreshToken'))
      const login = logins.find(({ access_token }) => `Bearer ${access_token}` === bearer)
      if (login?.state !== 'good') return [401, {}] as const
      const { userId } = login
      // Counted only after the bearer has been accepted: a write refused with 401 and sent again
      // after a renewal counts once, while one sent again after it was accepted counts twice and
      // fails `check`.
      if (body.id) written.set(body.id, (written.get(body.id) ?? 0) + 1)
      const loginAuthDto = { userId, nickName: `name${userId}`, loginName: userId, isFinishBootstrap: true }
      return ok({ userId, loginAuthDto, menuList: [], authCodeSet: [`right${userId}`] })
    },
  }
}

/** A browser tab, with modules of its own. */
interface Tab {
  host: string
  isClosed: boolean
  /**
   * A time of `performance.now()`. Until then the tab takes part in no deed and its answers are
   * held back.
   */
  wakesAt: number
  page: string
  isSigningIn: boolean
  /** Sign-ins that were begun. */
  tries: number
  /** Who is signed in to messages. */
  chat: string
  isConnected: boolean
  http: typeof import('./http')
  watchSession: typeof import('@/shell/sessionEnd').watchSession
  loginAfter: typeof import('@/pages/login/utils/login').loginAfter
  renewSession: () => unknown
  user: ReturnType<typeof import('@/store/modules/userInfo').useUserInfo>
  menu: ReturnType<typeof import('@/store/modules/menu').useMenu>
  getItem: (key: string) => unknown
  /** Messaging says something. */
  tell: (type: string) => void
  hearStorage: () => void
  start: () => void
}

const createWorld = ({ refusal, latencies }: Pace) => ({
  gateway: createGateway(refusal),
  storage: new Map<string, string>(),
  tabs: [] as Tab[],
  faults: [] as string[],
  isAway: false,
  stumbles: 0,
  /** Logins whose user has left. */
  left: new Set<Login | undefined>(),
  count: 0,
  /** Who has signed in here, and not out again. */
  owner: '',
  turn: Promise.resolve() as Promise<unknown>,
  // With latencies of 10 and 200, successive calls get 10, 200, 10 and so on. `nameWrite` raises
  // the same count, so a write also shifts the place in the list.
  latency(): number {
    return latencies[this.count++ % latencies.length]!
  },
})
let world: ReturnType<typeof createWorld>

/** As the browser does it: its tabs take turns. */
const locks = {
  // A request whose signal aborts while it waits rejects and its work never starts; once the work
  // runs, the abort changes nothing here. `turn` waits for `before` as well as `mine`, because a
  // waiter that gives up would otherwise let the next one in while the earlier holder is still at
  // work.
  request(_name: string, { signal }: { signal: AbortSignal }, work: () => Promise<unknown>) {
    const before = world.turn
    const givenUp = new Promise((_, reject) =>
      signal.addEventListener('abort', () => reject(new Error('aborted'))),
    )
    const mine = Promise.race([before, givenUp]).then(work)
    world.turn = Promise.allSettled([before, mine])
    return mine
  },
}

interface Sent {
  headers: Headers
  body?: string
  signal: AbortSignal
}

async function travel(tab: Tab | undefined, url: URL, { headers, body }: Sent) {
  const here = world
  // Called before the gateway is asked and again after the answer has travelled. A failure at the
  // first point means that nothing was done, at the second that a write may have been done though
  // its sender sees only an error.
  const fail = () => {
    if (here.isAway || !tab || tab.isClosed) throw new TypeError('Failed to fetch')
  }
  const latency = here.latency()
  await wait(latency / 2)
  fail()
  // `stumbles` starts at 2: the first request then gets a 500 and the second a 200, both without a
  // proper body. The gateway isn't asked in either case, so nothing is written or traded.
  const [status, answer] = here.stumbles
    ? [here.stumbles-- % 2 ? 200 : 500, undefined]
    : here.gateway.answer(url, headers.get('Authorization') ?? '', JSON.parse(body ?? '{}'))
  // Turned into text before the way back, so that a login which changes state meanwhile doesn't
  // change the answer. A stumble has no answer and becomes `<html>`, on which `json()` throws.
  const text = JSON.stringify(answer) ?? '<html>'
  await wait(latency / 2)
  // What comes for a tab that sleeps is read when it wakes up.
  await wait(Math.max(0, tab!.wakesAt - performance.now()))
  fail()
  return { ok: status < 400, status, json: async () => JSON.parse(text) }
}

/**
 * All tabs share one global `fetch`, so the host in the address tells which of them is asking. An
 * abort rejects for the caller only: `travel` goes on, and the gateway may still carry the request
 * out.
 */
const fetchFrom = (url: URL, sent: Sent) =>
  Promise.race([
    travel(
      world.tabs.find(({ host }) => host === url.hostname),
      url,
      sent,
    ),
    new Promise((_, reject) => sent.signal.addEventListener('abort', () => reject(new Error('aborted')))),
  ])

/**
 * Counts on across stories, so that a late request from an earlier one finds no tab of its host in
 * the present world and fails.
 */
let opened = 0

/**
 * Gives the tab its own copy of each module, by clearing the module registry, registering stubs
 * that close over this tab, and only then importing. An import moved above the stubs would load
 * the real storage and navigation.
 */
async function openTab() {
  const here = world
  const tab = {
    host: `tab${++opened}.example`,
    page: 'start',
    chat: '',
    isClosed: false,
    isSigningIn: false,
    isConnected: false,
    wakesAt: 0,
    tries: 0,
  }
  // A closed tab can't write any more. The other open tabs hear of a change 5 ms later, the
  // writing tab itself doesn't, as with the browser's `storage` event.
  const change = (edit: () => unknown) => {
    if (tab.isClosed) return
    edit()
    setTimeout(
      () => here.tabs.forEach(other => other.isClosed || other.host === tab.host || other.hearStorage()),
      5,
    )
  }
  // Values are kept as JSON and parsed at each read, so tabs share what is stored but no objects.
  const getItem = (key: string) => JSON.parse(here.storage.get(key) ?? '""')
  const setItem = (key: string, value: unknown) => change(() => here.storage.set(key, JSON.stringify(value)))
  const delItem = (key: string) => change(() => here.storage.delete(key))
  const clearStorage = () => change(() => here.storage.clear())
  const listeners: (() => unknown)[] = []
  const onStorageChange = (listener: () => unknown) => void listeners.push(listener)

  // Does nothing until `initSDK` puts the listener here. The tab's own `tell` looks the variable
  // up at each call and so reaches the latest one.
  let tell = (_event: { type: string }) => {}
  const timKit = {
    unInitSDK: async () => undefined,
    initSDK: async (_settings: object, onEvent: typeof tell) => void (tell = onEvent),
    // The user is noted before the wait and compared after it: if someone else signed in or a
    // logout emptied `chat` meanwhile, this login fails and connects nobody.
    async login({ userId, userSig }: { userId: string; userSig: string }) {
      tab.chat = userId
      tab.isConnected = false
      await wait(here.latency())
      if (tab.chat !== userId) return { code: 6014 }
      tab.isConnected = Boolean(userSig)
      tell({ type: userSig ? 'onConnectSuccess' : 'onUserSigExpired' })
      return { code: userSig ? 0 : 6206 }
    },
    logout: async () => void (tab.chat = ''),
    getLoginStatus: () => ({ loginStatus: 1 }),
    listUnsent: async () => [],
    setOfflinePushConfig: async () => undefined,
  }
  const loadTuikit = () => import('@/libs/tim/tuikit')
  vi.resetModules()
  const stubs = {
    '@/shell/storage': { getItem, setItem, delItem, clearStorage, onStorageChange },
    '@/config': {
      default: () => ({ API_ROOT: `https://${tab.host}`, SDKAPPID: 1 }),
      environmentKey: 'x',
      clientCredential: 'c',
    },
    '@/shell/navigation': {
      async openLogin() {
        // Opening the login page twice for one end of a session counts as a fault, unless the tab
        // is closed.
        if (tab.page === 'login' && !tab.isClosed) here.faults.push('the login page opens over itself')
        tab.page = 'login'
        tab.isSigningIn = false
      },
      isOnTop: () => tab.page === 'login',
      topPage: () => tab.page,
      switchTab: async () => void (tab.page = 'social'),
      navigateTo: async () => void (tab.page = 'profile'),
    },
    '@/shell/location': { getLocation: async () => ({ latitude: 1, longitude: 1 }) },
    '@/shell/lateCode': {
      loadCode: async () => (await wait(here.latency()), tuikit),
      loadQuietly: async () => tuikit,
    },
    '@/plugins/calling': { TrtCall: undefined },
    '@/plugins/im': { LoginStatus: { loggedOut: 3 }, TimCode: { ok: 0, badSignature: 6206 }, timKit },
    '@/libs/tim/callRouter': { startCallRouter: () => undefined },
  }
  // `doMock` isn't hoisted as `mock` is, so it can take stubs made at run time. It affects only
  // the imports that come after it.
  for (const [path, stub] of Object.entries(stubs)) vi.doMock(path, () => stub)
  const http = await import('./http')
  const { endLeftTokens } = await import('./renewal')
  const { onSessionEnd, watchSession } = await import('@/shell/sessionEnd')
  const user = (await import('@/store/modules/userInfo')).useUserInfo()
  const menu = (await import('@/store/modules/menu')).useMenu()
  const login = await import('@/pages/login/utils/login')
  const { renewSession } = await import('@/pages/my/myOrg/renewSession')
  const tuikit = await loadTuikit()
  // Leaves messaging when a session ends. This is what empties `chat`, which the end of a story
  // expects of a tab on the login page.
  onSessionEnd(() => timKit.logout())
  // As `launch` does.
  http.keepSessionWith({
    ownsLogin: () => user.ownsLogin(),
    keepTokens: tokens => user.setUserInfo(tokens),
    loadUser: login.reloadUser,
    expire: () => user.expire(),
  })
  // Extends `tab` itself and doesn't copy it: the stubs above change `page`, `chat` and
  // `isConnected` on that object, and the story must see those changes.
  const all: Tab = Object.assign(tab, {
    http,
    user,
    menu,
    getItem,
    renewSession,
    watchSession,
    loginAfter: login.loginAfter,
    tell: (type: string) => tell({ type }),
    hearStorage() {
      for (const listener of listeners) listener()
      // Another tab may have signed out or let in someone else. The user in this tab's memory then
      // no longer owns the stored login, and this tab must leave its session too.
      if (user.userId && !user.ownsLogin()) void user.leaveSession()
    },
    start() {
      void endLeftTokens()
      if (user.resume()) void login.loginAfter()
      else tab.page = 'login'
    },
  })
  here.tabs.push(all)
  return all
}

/** As a screen does. */
function ask(tab: Tab, id?: string) {
  const here = world
  // The user and the session watch are taken before the call, as both may have changed by the time
  // it is answered. An answer that arrives after the session's end is a fault even if it is for
  // the same user.
  const { userId } = tab.user
  const hasEnded = tab.watchSession()
  const call = id ? tab.http.httpPost('/erp/save', { id }) : tab.http.httpGet('/erp/read')
  call.then(
    ({ result }) => {
      if ((result as { userId: string }).userId !== userId || hasEnded())
        here.faults.push('another one’s answer')
    },
    ({ status }) => {
      // A 401 is a fault only while the same user should still be signed in. After a logout, a
      // kick or a revocation `owner` is empty, and the failure is expected.
      if (status === 401 && !tab.isClosed && here.owner === userId)
        here.faults.push('a request fails for the login’s sake')
    },
  )
}

const nameWrite = () => `w${++world.count}`
const stored = (tab: Tab) => world.gateway.find(tab.getItem('access_token'))

function leave(tab: Tab) {
  world.owner = ''
  // Must run before the logout itself, which may take the token out of the storage by which the
  // login is found.
  world.left.add(stored(tab))
}

function logOut(tab: Tab) {
  leave(tab)
  void tab.user.logOut()
}

/** As the login sheet does, also when it is closed meanwhile, and opened again. */
async function signIn(tab: Tab, userId: string) {
  const here = world
  // An earlier sign-in has already stored its tokens but hasn't finished. Its login is given up
  // like one that was left, so it too must be worthless at the end.
  if (tab.isSigningIn && tab.user.access_token) {
    leave(tab)
    void tab.user.expire()
  }
  // Each attempt takes a number, and a later one makes the earlier ones stop at their next check
  // of `isGivenUp`, so a slow answer can't overwrite the newer sign-in.
  const mine = ++tab.tries
  const isGivenUp = () => mine !== tab.tries || tab.isClosed
  tab.isSigningIn = true
  const options = { headers: { noAuth: 1 } }
  const answer = await tab.http
    .httpPost<Login>('/uac/oauth/token', { user: userId }, options)
    .catch(() => undefined)
  if (isGivenUp()) return
  tab.isSigningIn = answer?.code === 200
  if (!tab.isSigningIn) return
  // A `revoke` can strike while the answer is on its way. The tokens are then dead on arrival and
  // nobody counts as signed in.
  here.owner = here.gateway.find(answer!.result!.access_token)!.state === 'revoked' ? '' : userId
  tab.user.setUserInfo(answer!.result!)
  const isIn = await tab.loginAfter()
  if (!isGivenUp()) tab.isSigningIn = isIn
}

const acts: Record<Deed, (tab: Tab, isIn: boolean, userId: string) => unknown> = {
  read: (tab, isIn) => isIn && ask(tab),
  write: (tab, isIn) => isIn && ask(tab, nameWrite()),
  three: (tab, isIn) => isIn && [ask(tab), ask(tab, nameWrite()), ask(tab)],
  expire() {
    // Only logins older than a minute expire, so tokens fresh from a renewal aren't made useless
    // at once.
    for (const login of world.gateway.logins)
      if (login.state === 'good' && performance.now() - login.openedAt > 60_000) login.state = 'expired'
  },
  async signIn(tab, isIn, userId) {
    if (isIn) logOut(tab)
    // Gives the logout time to bring up the login page; if it isn't there by then, the deed does
    // nothing.
    await wait(100)
    if (tab.page === 'login' && !tab.isClosed) await signIn(tab, userId)
  },
  logOut: (tab, isIn) => isIn && logOut(tab),
  renew: (tab, isIn) => isIn && tab.renewSession(),
  signature(tab, isIn) {
    if (!isIn || !tab.isConnected) return
    tab.isConnected = false
    tab.tell('onUserSigExpired')
  },
  revoke(tab) {
    const login = stored(tab)
    if (!login) return
    // Cleared first, as requests under way may now rightly fail with 401. All logins of the user
    // end, including successors that were already traded for.
    world.owner = ''
    for (const other of world.gateway.logins) if (other.userId === login.userId) other.state = 'revoked'
  },
  kick(tab, isIn) {
    if (!isIn || !tab.chat) return
    leave(tab)
    tab.tell('onKickedOffline')
  },
  close: tab => (tab.isClosed = true),
  // Longer than any single latency, so requests begun before the sleep are answered by the gateway
  // while the tab can't read the answers.
  sleep: tab => (tab.wakesAt = performance.now() + 45_000),
  cut: () => (world.isAway = true),
  comeBack() {
    world.isAway = false
    window.dispatchEvent(new Event('online'))
  },
  stumble: () => (world.stumbles = 2),
  // Moves the date by a day, back for user 1 and forward for user 2. Whatever the app reckons by
  // `Date` jumps, while the gateway's own reckoning stays.
  clock: (_tab, _isIn, userId) => vi.setSystemTime(Date.now() + (userId === '1' ? -24 : 24) * AN_HOUR),
}

async function act({ deed, place, user }: Step) {
  const open = world.tabs.filter(({ isClosed }) => !isClosed)
  // Opens a tab when none stands at `place`, which keeps the open ones to two at most: with one
  // open, place 1 adds a second, and with two open either place is taken.
  const tab = open[place] ?? (await openTab())
  if (!open[place]) tab.start()
  if (tab.wakesAt > performance.now()) return
  // Not awaited: the deed goes on while the story advances the timers, which is how deeds come to
  // overlap. Awaiting it would hang, since its waits end only when the timers are advanced.
  void acts[deed](tab, tab.page === 'social' && tab.user.ownsLogin(), user)
}

function check(when: string) {
  expect(world.faults, when).toEqual([])
  // A write that never reached the gateway isn't in the map, so this forbids doing one twice but
  // doesn't demand that it arrives.
  for (const [id, times] of world.gateway.written) expect(times, `${id} is done once`).toBe(1)
  for (const { isClosed, user, menu } of world.tabs) {
    if (isClosed || !user.userId) continue
    if (user.nickName) expect(user.nickName, 'his own name').toBe(`name${user.userId}`)
    if (menu.permissionList.length)
      expect(menu.permissionList, 'his own rights').toEqual([`right${user.userId}`])
  }
}

async function play(steps: Step[], settings: Pace) {
  // A fixed start, so that a failing story runs the same way when it is repeated.
  vi.setSystemTime(1_750_000_000_000)
  vi.stubGlobal('navigator', { onLine: true, userAgent: '', ...(settings.hasLocks && { locks }) })
  world = createWorld(settings)
  try {
    const first = await openTab()
    first.start()
    void signIn(first, '1')
    await vi.advanceTimersByTimeAsync(60_000)
    for (const step of steps) {
      await act(step)
      await vi.advanceTimersByTimeAsync(step.pause)
      check(step.deed)
    }
    // What a closed app has left undone, its next start does.
    await act({ deed: 'read', place: 0, user: '1', pause: 0 })
    // Ends a `cut` and announces the network, so that what waits for it can finish before the
    // story is judged.
    acts.comeBack(first, false, '')
    world.stumbles = 0
    // Well beyond the 45 seconds of a sleep, so that sleeping tabs wake and pending renewals and
    // logouts come to rest.
    await vi.advanceTimersByTimeAsync(200_000)
    check('at rest')

    const { owner, tabs, left } = world
    for (const tab of tabs.filter(({ isClosed }) => !isClosed)) {
      if (tab.page === 'social') ask(tab)
      await vi.advanceTimersByTimeAsync(60_000)
      // A tab that isn't on the login page must have the expected owner both as user and in
      // messaging. If `owner` is empty, no user may be left there.
      if (tab.page !== 'login') expect([tab.user.userId, tab.chat], 'signed in').toEqual([owner, owner])
      else expect([tab.chat, tab.user.userId], 'nothing goes on behind the login page').toEqual(['', ''])
    }
    check('at the end')
    // The storage is common to the tabs and can be read through a closed one, so `first` serves
    // even if it was closed in the story.
    if (owner) expect(stored(first)?.userId, 'nobody signs him out').toBe(owner)
    for (const login of left) expect(login?.state, 'ends with the logout').not.toMatch(/good|expired/)
  } finally {
    // Closed tabs can neither write to the storage nor get answers, so work left over from this
    // story can't disturb the next.
    for (const tab of world.tabs) tab.isClosed = true
    vi.clearAllTimers()
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchFrom)
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
})
afterEach(() => void vi.useRealTimers())

/** Rare ones that were faults once: a login that ends while its code comes, and what a closed tab leaves to another one. */
const tell = (...told: [Deed, place: 0 | 1, pause: Step['pause'], user?: '1' | '2'][]) =>
  told.map(([deed, place, pause, user = '1']): Step => ({ deed, place, pause, user }))
const paceOf = (...latencies: number[]) => ({ hasLocks: false, refusal: 200, latencies }) as Pace
const examples: [Step[], Pace][] = [
  [tell(['signIn', 0, 0], ['signIn', 1, 0, '2']), paceOf(8000)],
  [tell(['read', 1, 0], ['kick', 0, 0], ['close', 0, 0]), paceOf(10)],
  [
    tell(
      ['read', 0, 20_000],
      ['expire', 1, 1000],
      ['write', 0, 0],
      ['signature', 0, 0],
      ['read', 0, 100],
      ['close', 0, 0],
    ),
    paceOf(10, 200, 10, 10),
  ],
]

/** `STORIES=5000 npx vitest run src/api/logins.test.ts` looks for more. */
const stories = storiesOf(100)
// The time allowed grows with the number of stories: 100 of them get 70 seconds, 5000 get 560. The
// examples are played ahead of the random stories.
test(
  'a login keeps its promises in whatever order things happen',
  { timeout: 100 * stories.numRuns + 60_000 },
  () => fc.assert(fc.asyncProperty(fc.array(step, { maxLength: 12 }), pace, play), { ...stories, examples }),
)
