import { PlatformRefusal } from './refusal'

/** Where a picture or video comes from; without a single source the user chooses. */
export type MediaSource = 'camera' | 'album'
export type SourceType = MediaSource | '' | readonly string[]

/** The phone's own chooser. Rejects when the user leaves it. */
export async function chooseFiles(accept: string, source?: SourceType, isMultiple = false) {
  if (navigator.userActivation?.isActive === false)
    throw new PlatformRefusal('chooseFile:fail only after a tap')
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: isMultiple, hidden: true })
  if (String(source ?? '') === 'camera') input.setAttribute('capture', 'environment')
  document.body.append(input)
  return new Promise<File[]>((resolve, reject) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => reject(new PlatformRefusal('chooseFile:fail cancel')))
    input.click()
  }).finally(() => input.remove())
}
