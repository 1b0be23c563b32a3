/** What an empty place offers: the text of a button, and what it does. */
export type NextStep = readonly [text: string, take: () => unknown]
