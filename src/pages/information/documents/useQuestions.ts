import { shallowRef } from 'vue'
import type { RelatedDocument } from '@/api/erp/shared'
import type { Question } from './questions'

export interface Asked extends Question {
  /** The documents in the way: then there is nothing to choose, only to read. */
  inTheWay?: RelatedDocument[]
  answer: (isYes: boolean) => void
}

/** The open question of a document's screen; `QuestionDialog` shows it. */
export function useQuestions() {
  const asked = shallowRef<Asked>()
  const ask = (question: Question, inTheWay?: RelatedDocument[]) =>
    new Promise<boolean>(answer => (asked.value = { ...question, inTheWay, answer }))
  return { asked, ask }
}
