import { PlatformRefusal } from './refusal'

/** Fallback for plain http, where `navigator.clipboard` is missing. */
function copySelection(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}

export async function copyText(text: string) {
  const isCopied = await (navigator.clipboard?.writeText(text) ?? Promise.reject<void>()).then(
    () => true,
    () => copySelection(text),
  )
  if (!isCopied) throw new PlatformRefusal('setClipboardData:fail')
}
