/** The layouts carry no more, and below 1 the small texts could not be read. */
const [LEAST, MOST] = [1, 1.3]

/** Of the body text on an iPhone as it comes, in CSS pixels. */
const APPLE_BODY = 17

/** How large the user wants to read, against a phone as it comes. Each browser tells it in its own way, or not at all. */
function measure() {
  const probe = document.createElement('div')
  probe.style.cssText = 'position: absolute; width: calc(100px * env(preferred-text-scale, 1))'
  const isApple = CSS.supports('font', '-apple-system-body')
  if (isApple) probe.style.font = '-apple-system-body'
  document.body.append(probe)
  const { width, fontSize } = getComputedStyle(probe)
  probe.remove()
  const root = parseFloat(getComputedStyle(document.documentElement).fontSize) / 16
  const wanted = Math.max(parseFloat(width) / 100, root, isApple ? parseFloat(fontSize) / APPLE_BODY : 1)
  return Math.min(MOST, Math.max(LEAST, wanted || 1))
}

const follow = () => document.documentElement.style.setProperty('--text-scale', String(measure()))

export function followTextSize() {
  follow()
  // The user may have been in the phone's settings.
  document.addEventListener('visibilitychange', () => document.hidden || follow())
}
