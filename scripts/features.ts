/** How the app's code is cut into files. A round trip costs a phone more than many kilobytes do, so they are few. */

/**
 * Each feature, with how the paths of its screens and other late modules begin, below `src`; the longest match
 * counts. They are fetched ahead in this order, the likeliest next tap first.
 */
export const features = {
  conversations: ['/pages/index/index', '/pages/index/Chat/index', '/libs/', '/plugins/'],
  chat: ['/pages/index/Chat/chat', '/pages/common/conversation/', '/pages/common/selectUser'],
  business: ['/pages/information/'],
  news: ['/pages/cia/', '/pages/news/'],
  social: ['/pages/index/'],
  my: ['/pages/my/'],
  login: ['/pages/login/login'],
  other: ['/'],
}

/** Large or seldom needed: these come only when they are. */
export const extras = {
  charts: ['/components/charts/chartRenderer'],
  map: ['/components/pickers/PlacePicker/', '/components/pickers/MapView'],
  video: ['/shell/videoConverter'],
  regions: ['/utils/regionNames'],
  mouse: ['/shell/mouse'],
  messaging: ['/plugins/im/tencent/package'],
  dev: ['/pages/dev/'],
}

export const beginnings = Object.entries({ ...features, ...extras })
  .flatMap(([feature, paths]) => paths.map(path => ({ feature, path })))
  .sort((one, other) => other.path.length - one.path.length)

export const featureOf = (path: string) => beginnings.find(entry => path.startsWith(entry.path))!.feature

/**
 * The file of a module, by the features that use it. What is used more widely never lands in a file that is needed
 * less widely: so no two files import each other, and a component's styles come after those of its parts.
 */
export function chunkFor(users: Set<string>) {
  // The developers' pages change nothing of what users get.
  const [first, ...others] = [...users].filter(feature => feature !== 'dev')
  if (!others.length) return first
  if (users.has('start') || users.has('login')) return 'start'
  if (users.has('conversations')) return 'conversations'
  // What several areas share, in three files: the likeliest taps need the fewest.
  if (users.has('chat')) return 'widgets'
  return users.has('business') ? 'shared' : 'rest'
}
