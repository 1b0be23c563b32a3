/**
 * How far something has come, and how fresh it is, in the words of all loading hooks:
 *
 *   seen      what this session saw before stands there until the answer comes
 *   outdated  it belongs to an earlier query: the answer to the present one is on its way, or did not come
 *   stale     it could not be read anew, and may have changed since
 */
export type LoadState = 'loading' | 'failed' | 'ready'
export type ShownState = LoadState | 'seen' | 'stale'
