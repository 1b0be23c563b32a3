/** What a browser says about the phone it runs on. Without a phone it counts as an Android one. */
export function readAgent(userAgent: string, touchPoints = 0) {
  // A tablet presents itself as a desktop computer.
  const apple =
    /iPhone|iPad|iPod/.exec(userAgent)?.[0] ?? (/Macintosh/.test(userAgent) && touchPoints > 1 && 'iPad')
  if (apple) return { brand: 'Apple', model: apple, osName: 'iOS', platform: 'ios' }
  const [, model = 'PC'] =
    /Android [\d.]+;(?: \w\w-\w\w;)? ([^;)]+?)(?: Build\/[^;)]*)?[;)]/.exec(userAgent) ?? []
  return { brand: '', model, osName: 'Android', platform: 'android' }
}
