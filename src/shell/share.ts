import { getSimulated } from './answers'
import { PlatformRefusal } from './refusal'

/** Sends a web link to somebody, through the app that the user chooses. */
export async function shareLink(link: { title: string; text: string; url: string }) {
  const told = await getSimulated('share')
  const isShared =
    told ??
    (await navigator.share?.(link).then(
      () => true,
      () => false,
    ))
  if (!isShared) throw new PlatformRefusal('share:fail cancel')
}
