/** These run in the phone's browser, so each stands by itself. */

/** Resolves true once the page has stood still for a few frames with nothing loading; false at the deadline. */
export async function standsStill(deadline: number) {
  const isShown = (element: Element) => element.checkVisibility({ visibilityProperty: true })
  const SPINNERS = '.page--top .van-loading, .page--top [aria-label="加载中"]:not(.older), .notice__ring'
  let before = ''
  for (let frames = 0; frames < 3;) {
    if (Date.now() > deadline) return false
    await new Promise(requestAnimationFrame)
    const text = document.querySelector('.page--top')?.textContent ?? ''
    const isLoading = [...document.querySelectorAll(SPINNERS)].some(
      // The foot of a list loads when it comes into view.
      spinner => isShown(spinner) && spinner.getBoundingClientRect().top < innerHeight,
    )
    frames = text === before && !isLoading ? frames + 1 : 0
    before = text
  }
  return true
}

/** What is wrong with the page on top; undefined when it has closed itself. */
export function findFaults({ path, needsWayBack }: { path: string; needsWayBack: boolean }) {
  const page = document.querySelector<HTMLElement>('.page--top')!
  if (page.dataset.route !== path) return
  const all = <Kind extends HTMLElement>(selector: string) =>
    [...page.querySelectorAll<Kind>(selector)].filter(one =>
      one.checkVisibility({ visibilityProperty: true }),
    )
  const faults: string[] = []

  const texts = [
    page.innerText,
    document.querySelector<HTMLElement>('.notice')?.innerText,
    ...all<HTMLInputElement>('input, textarea').flatMap(({ value, placeholder }) => [value, placeholder]),
  ]
  for (const line of texts.join('\n').split('\n'))
    if (/undefined|null|NaN|Infinity|Invalid Date|1970[-年]|\[object|\wError\b|Failed to/.test(line))
      faults.push(`shows "${line.trim()}"`)

  for (const { complete, naturalWidth, src } of all<HTMLImageElement>('img'))
    if (complete && !naturalWidth) faults.push(`broken picture "${src}"`)

  // Without a name it draws the whole sheet of icons: a black square.
  if (page.querySelector('use[href$="#"]')) faults.push('has an icon without a name')

  // What scrolls up and down must not reach beyond the sides; a table may.
  for (const box of all('*')) {
    const excess = box.scrollWidth - box.clientWidth
    if (excess < 2 || box.clientHeight < innerHeight / 2 || box.querySelector('table, [role=table]')) continue
    if (box.matches('.page__body') || getComputedStyle(box).overflowY === 'auto')
      faults.push(`"${box.className}" is ${excess}px too wide`)
  }

  const isWayBack = (button: HTMLElement) =>
    /^(返回|取消|关闭|挂断|以后再说)$/.test(button.ariaLabel ?? button.innerText.trim())
  if (needsWayBack && !all('button').some(isWayBack)) faults.push('has no button that leads back')
  return faults
}
