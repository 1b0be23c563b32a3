import { PlatformRefusal } from './refusal'

/** Where a picture or video comes from; without a single source the user chooses. */
export type MediaSource = 'camera' | 'album'
export type SourceType = MediaSource | '' | readonly string[]

/**
 * The phone's own chooser: at least one file, or a rejection when the user leaves it. Before iOS 16.4 and Chromium 113
 * leaving fires no event, and this never settles: hold no guard and no mask while you wait for it.
 */
export async function chooseFiles(accept: string, source?: SourceType, isMultiple = false) {
  if (navigator.userActivation?.isActive === false)
    throw new PlatformRefusal('chooseFile:fail only after a tap')
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: isMultiple, hidden: true })
  if (String(source ?? '') === 'camera') input.setAttribute('capture', 'environment')
  document.body.append(input)
  await new Promise(resolve => {
    input.addEventListener('change', resolve)
    input.addEventListener('cancel', resolve)
    input.click()
  })
  input.remove()
  const [first, ...others] = input.files ?? []
  if (!first) throw new PlatformRefusal('chooseFile:fail cancel')
  return [first, ...others] as const
}
