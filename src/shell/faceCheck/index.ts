import { getSimulated } from '../answers'
import { askOnFullScreen } from '../fullScreen'
import { loadCode } from '../lateCode'

export interface FacePlugin {
  /** Shows its own screens. `errorCode` 0, as a number or a text, means that the person passed. */
  start: (check: { bizToken: string }) => Promise<{ errorCode: number | string }>
}

const simulation: FacePlugin = {
  async start() {
    const { default: screen } = await loadCode(() => import('./SimulationScreen.vue'))
    return { errorCode: (await askOnFullScreen<boolean>(screen)) ? 0 : 1 }
  },
}

/** A native build answers its face-verification plugin here. A browser has none; only the sandbox simulates one. */
export const findFacePlugin = async () =>
  __SANDBOX__ && (await getSimulated('faceCheck')) ? simulation : undefined
