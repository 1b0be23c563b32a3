/**
 * A screen asks another one to choose something, and waits. An answer settles only the innermost request.
 * A request whose page has gone, or whose page asks anew, is over: nobody gets an answer that was not meant for it.
 */
import type { Route } from '@/pages'
import { emit, on } from '@/shell/events'
import { navigateTo, topPage, windows, type PageWindow } from '@/shell/navigation'
import { onUnload, usePage } from '@/shell/page'
import { onSessionEnd } from '@/shell/sessionEnd'

export type AnswerEvent = 'checkFormList' | 'checkList' | 'checkOne'

interface ChoiceRequest {
  event: AnswerEvent
  asker: PageWindow | undefined
  /** Null when the user left without choosing. */
  settle: (answer: unknown) => void
}

let requests: ChoiceRequest[] = []

const isOpen = (page: PageWindow | undefined) =>
  !page || windows.stack.includes(page) || windows.tabs.includes(page)

function dropWhere(isOver: (request: ChoiceRequest) => boolean) {
  const over = requests.filter(isOver)
  requests = requests.filter(request => !over.includes(request))
  for (const request of over) request.settle(null)
}

onSessionEnd(() => dropWhere(() => true))

for (const event of ['checkFormList', 'checkList', 'checkOne'] as const)
  on(event, answer => {
    dropWhere(({ asker }) => !isOpen(asker))
    const request = requests.findLast(other => other.event === event)
    if (!request) return
    requests = requests.filter(other => other !== request)
    request.settle(answer)
  })

/** Opens a chooser page and resolves with its answer; rejects with "navigate back" when the user left without choosing. */
export function askPage<Answer>(
  event: AnswerEvent,
  url: Route,
  opened?: (page: Awaited<ReturnType<typeof navigateTo>>) => unknown,
) {
  const asker = topPage()
  dropWhere(request => request.asker === asker || !isOpen(request.asker))
  return new Promise<Answer>((resolve, reject) => {
    const settle = (answer: unknown) =>
      answer === null ? reject('navigate back') : resolve(answer as Answer)
    const request = { event, asker, settle }
    requests.push(request)
    navigateTo(url).then(opened, error => {
      requests = requests.filter(other => other !== request)
      reject(error)
    })
  })
}

/** Any chooser page of the business tab; `url` comes from the route builder. */
export const chooseList = <Answer>(url: Route) => askPage<Answer>('checkFormList', url)

let isAnswering = false

/** For pages that complete a choice: closes the page and `delta - 1` below it, then gives the answer. */
export async function closeWithAnswer(
  page: Pick<ReturnType<typeof usePage>, 'back'>,
  answer: unknown,
  delta = 1,
  event: AnswerEvent = 'checkFormList',
) {
  isAnswering = true
  const hasLeft = await page.back(delta).finally(() => (isAnswering = false))
  // A page that the user has left meanwhile would answer somebody else's request.
  if (hasLeft) emit(event, answer as never)
}

/** In the setup of a chooser page: left in any other way than with an answer, the page answers null. */
export function useChooserPage(isChooser = true, event: AnswerEvent = 'checkFormList') {
  const page = usePage()
  let isOver = false
  onUnload(() => {
    if (isChooser && !isAnswering && !isOver) emit(event, null as never)
  })

  /** One answer, also for two quick taps. */
  async function finish(leave: () => Promise<unknown>) {
    if (isOver) return
    isOver = true
    try {
      await leave()
    } catch (error) {
      isOver = false
      throw error
    }
  }

  return {
    answer: (value: unknown, delta = 1) => finish(() => closeWithAnswer(page, value, delta, event)),
    /** Another page takes this one's place and gives the answer. */
    passOn: (url: Route) => finish(() => page.redirect(url)),
  }
}
