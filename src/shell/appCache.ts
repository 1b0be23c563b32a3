/** What the app and its service worker agree on. */

/** The cache of the app's files. Its name also tells this worker from another project's at the same address. */
export const APP_CACHE = 'kesu-app'

/** A page in place of another file: a hotel's network and some servers answer everything with their own. */
export const isPage = ({ headers }: Response) => Boolean(headers.get('content-type')?.includes('html'))
