/** What can't be undone is red among the other actions. */
export const isFinal = (name: string) => /删除|移除|解散/.test(name)

/** And so is the yes to a question for it: its title or its text begins with the action. */
export const asksForFinal = (...texts: (string | undefined)[]) =>
  texts.some(text => /^(强制|确[认定]要?)?(删除|移除|解散)/.test(text ?? ''))
