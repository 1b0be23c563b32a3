/** How a job is drawn: the pages of an organisation show it plain. */
export const JobType = { plain: 0, withIcons: 1 } as const
export type JobType = (typeof JobType)[keyof typeof JobType]
