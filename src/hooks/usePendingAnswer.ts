/** A dialog's open question: `ask` gives the promise, one of the others settles it. A new question replaces the old one. */
export function usePendingAnswer<Answer = void>() {
  let pending: { resolve: (answer: Answer) => void; reject: () => void } | undefined

  const take = () => {
    const question = pending
    pending = undefined
    return question
  }

  return {
    ask: () => new Promise<Answer>((resolve, reject) => (pending = { resolve, reject })),
    resolve: (answer: Answer) => take()?.resolve(answer),
    /** Without a reason: the user chose not to answer, which is no error. */
    reject: () => take()?.reject(),
  }
}
