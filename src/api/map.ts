/** The deployment's map service, which knows places by name. */
import { get } from './endpoint'

/** Degrees in GCJ-02. */
export interface Position {
  latitude: number
  longitude: number
}

export interface NamedPlace extends Position {
  name: string
  /** From the province down to the street. */
  address: string
}

/** The nearest first. */
export const findPlaces = get<[Position & { keyword: string }], NamedPlace[] | null>('/oss/map/places', {
  root: 'MAP_ROOT',
  isQuiet: true,
})
