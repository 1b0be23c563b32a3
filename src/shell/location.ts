import { getSimulated } from './answers'
import { toGcj02, type Point } from './mapDatum'
import { PlatformRefusal } from './refusal'

export interface Place extends Point {
  /** Empty texts where nobody can name the place. */
  address: { province: string; city: string; district: string; street: string }
}

const PATIENCE_MS = 15_000

function askBrowser() {
  return new Promise<GeolocationPosition>((resolve, reject) => {
    const refuse = (error?: GeolocationPositionError) =>
      reject(new PlatformRefusal(`getLocation:fail ${error?.code === 1 ? 'auth deny' : 'no position'}`))
    if (!('geolocation' in navigator)) return refuse()
    // The browser's own timeout only starts once the user has answered its permission prompt.
    setTimeout(refuse, PATIENCE_MS)
    navigator.geolocation.getCurrentPosition(resolve, refuse, {
      enableHighAccuracy: true,
      timeout: PATIENCE_MS,
    })
  })
}

/** Where the phone is, as Chinese maps draw it (GCJ-02). */
export async function getLocation(): Promise<Place> {
  const told = await getSimulated('location')
  if (told) return told
  if (told === null) throw new PlatformRefusal('getLocation:fail auth deny')
  const { coords } = await askBrowser()
  return { ...toGcj02(coords), address: { province: '', city: '', district: '', street: '' } }
}
