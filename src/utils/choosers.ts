/**
 * What two pages tell each other, beside the route: a typed question on the way there, and a typed answer on the way
 * back. The question waits for the page that is opened, and only that page can answer it, or the one that takes its
 * place.
 */
import { inject } from 'vue'
import type { Route } from '@/pages'
import { reportUnexpected } from '@/shell/expected'
import { navigateTo } from '@/shell/navigation'
import { onUnload, PAGE, usePage } from '@/shell/page'
import { readRoute } from '@/shell/routes'

interface Request {
  path: string
  question: unknown
  /** Null when the user left without choosing. */
  reply: (answer: unknown) => void
}

/** The questions whose pages are still on their way. */
let waiting: Request[] = []

const take = (request: Request) => void (waiting = waiting.filter(other => other !== request))

/** Resolves when the page stands. */
async function openFor(url: Route, question: unknown, reply: Request['reply']) {
  const request = { path: readRoute(url).path, question, reply }
  waiting.push(request)
  try {
    await navigateTo(url)
    // Two quick taps open one page, which answers the second.
    if (waiting.includes(request)) reply(null)
  } finally {
    take(request)
  }
}

/**
 * Opens a chooser page and resolves with its answer; rejects with "navigate back" when the user left without choosing.
 * `question` is what the route does not say.
 */
export const askPage = <Answer, Question = undefined>(url: Route, question?: Question) =>
  new Promise<Answer>((resolve, reject) => {
    const reply = (answer: unknown) => (answer === null ? reject('navigate back') : resolve(answer as Answer))
    openFor(url, question, reply).catch(reject)
  })

/** Opens a page that needs more than its route says, and has nothing to answer. */
export const openWith = <Question>(url: Route, question: Question) =>
  openFor(url, question, () => {}).catch(reportUnexpected)

/**
 * In the setup of a chooser page. There is no question when the page was opened for itself. `whenLeft` is the answer of
 * a page that is left in another way than with one.
 */
export function useChooserPage<Answer, Question = undefined>(whenLeft: () => Answer | null = () => null) {
  const page = usePage()
  const opened = inject(PAGE)!
  const request = waiting.findLast(other => other.path === opened.entry.path)
  if (request) take(request)
  opened.question = request?.question

  let isAnswered = false
  onUnload(() => isAnswered || request?.reply(whenLeft()))

  /** One answer, also for two quick taps. False while the page stays. */
  async function leaveOnce(leave: () => Promise<unknown>) {
    if (isAnswered) return false
    isAnswered = true
    try {
      return await leave()
    } catch (error) {
      isAnswered = false
      throw error
    }
  }

  return {
    question: request?.question as Question | undefined,
    /** Closes the page, and then answers. */
    answer: (answer: Answer | null) =>
      leaveOnce(async () => {
        const hasLeft = await page.back()
        // Null when the user has left meanwhile.
        request?.reply(hasLeft ? answer : null)
      }),
    /** Another page takes this one's place and gives the answer. */
    passOn: (url: Route) =>
      leaveOnce(async () => {
        const passed = request && { ...request, path: readRoute(url).path }
        if (passed) waiting.push(passed)
        try {
          if (!(await page.redirect(url))) passed?.reply(null)
        } finally {
          if (passed) take(passed)
        }
      }),
  }
}
