/** The tabs of the forum, by the numbers that the search page is opened with. */
export const Tab = { all: 0, followed: 1, columnists: 2, hot: 3, help: 4, fans: 5 } as const
