/**
 * A screen asks another one to choose something, and waits. An answer settles only the innermost question.
 * A question whose page has gone, or whose page asks anew, is over: nobody gets an answer that was not meant for him.
 */
import type { Route } from '@/pages'
import { emit, on } from '@/shell/events'
import { navigateTo, topPage, windows, type PageWindow } from '@/shell/navigation'
import { onUnload, usePage } from '@/shell/page'
import { onSessionEnd } from '@/shell/sessionEnd'

export type AnswerEvent = 'checkFormList' | 'checkList' | 'checkOne'

interface Question {
  event: AnswerEvent
  asker: PageWindow | undefined
  /** Null when the user left without choosing. */
  settle: (answer: unknown) => void
}

let questions: Question[] = []

const isOpen = (page: PageWindow | undefined) =>
  !page || windows.stack.includes(page) || windows.tabs.includes(page)

function dropWhere(isOver: (question: Question) => boolean) {
  const over = questions.filter(isOver)
  questions = questions.filter(question => !over.includes(question))
  for (const question of over) question.settle(null)
}

onSessionEnd(() => dropWhere(() => true))

for (const event of ['checkFormList', 'checkList', 'checkOne'] as const)
  on(event, answer => {
    dropWhere(({ asker }) => !isOpen(asker))
    const question = questions.findLast(other => other.event === event)
    if (!question) return
    questions = questions.filter(other => other !== question)
    question.settle(answer)
  })

/** Opens a chooser page and resolves with its answer; rejects with "navigate back" when the user left without choosing. */
export function askPage<Answer>(
  event: AnswerEvent,
  url: Route,
  opened?: (page: Awaited<ReturnType<typeof navigateTo>>) => unknown,
) {
  const asker = topPage()
  dropWhere(question => question.asker === asker || !isOpen(question.asker))
  return new Promise<Answer>((resolve, reject) => {
    const settle = (answer: unknown) =>
      answer === null ? reject('navigate back') : resolve(answer as Answer)
    const question = { event, asker, settle }
    questions.push(question)
    navigateTo(url).then(opened, error => {
      questions = questions.filter(other => other !== question)
      reject(error)
    })
  })
}

/** Any chooser page of the business tab; `url` comes from the route builder. */
export const chooseList = <Answer>(url: Route) => askPage<Answer>('checkFormList', url)

let isAnswering = false

/** For pages that complete a choice: closes the page and `delta - 1` below it, then gives the answer. */
export async function answerQuestion(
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
    answer: (value: unknown, delta = 1) => finish(() => answerQuestion(page, value, delta, event)),
    /** Another page takes this one's place and gives the answer. */
    passOn: (url: Route) => finish(() => page.redirect(url)),
  }
}
