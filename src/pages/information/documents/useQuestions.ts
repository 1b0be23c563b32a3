import { shallowRef } from 'vue'
import type { RelatedDocument } from '@/api/erp/shared'
import type { Question } from './questions'

export interface Asked extends Question {
  /** The documents in the way: then there is nothing to choose, only to read. */
  inTheWay?: RelatedDocument[]
  /** Without an answer when the back key closed the question. */
  answer: (isYes: boolean | undefined) => void
}

/** The open question of a document's screen; `QuestionDialog` shows it. */
export function useQuestions() {
  const asked = shallowRef<Asked>()
  const ask = (question: Question, inTheWay?: RelatedDocument[]) =>
    new Promise<boolean | undefined>(answer => (asked.value = { ...question, inTheWay, answer }))
  return { asked, ask }
}
