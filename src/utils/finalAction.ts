/** What can't be undone is red among the other actions. */
export const isFinal = (name: string) => /删除|移除|解散/.test(name)
