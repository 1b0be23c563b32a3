/** What the next text of the input bar answers. */
export const CommentType = { topic: 0, comment: 1, reply: 2 } as const
export type CommentType = (typeof CommentType)[keyof typeof CommentType]
