/** What counts as an earpiece where the browser offers no choice of outputs. */
const EARPIECE_VOLUME = 0.3

async function findOutput(isLoud: boolean) {
  // Outputs are recognised by their label alone. Browsers leave labels empty until access to a
  // device is granted, and then nothing matches.
  const name = isLoud ? /speaker|扬声器|免提/i : /earpiece|听筒/i
  const devices = (await navigator.mediaDevices?.enumerateDevices().catch(() => [])) ?? []
  return devices.find(({ kind, label }) => kind === 'audiooutput' && name.test(label))?.deviceId
}

/** The voices of the others. */
export function createSounds() {
  const players = new Map<string, HTMLAudioElement>()
  let isLoud = true

  async function route(player: HTMLAudioElement) {
    const output = 'setSinkId' in player ? await findOutput(isLoud) : undefined
    if (output) await player.setSinkId(output).catch(() => undefined)
    // The volume stands in for a missing earpiece: hands-free off plays at 1 when an earpiece was
    // found, otherwise at 0.3.
    player.volume = isLoud || output ? 1 : EARPIECE_VOLUME
  }

  return {
    play(userId: string, track: MediaStreamTrack) {
      // One player per user: a new track takes the place of the former one.
      const player = players.get(userId) ?? new Audio()
      players.set(userId, player)
      player.srcObject = new MediaStream([track])
      void route(player)
      void player.play().catch(() => undefined)
    },
    stop(userId: string) {
      const player = players.get(userId)
      if (player) player.srcObject = null
      players.delete(userId)
      // The choice lasts while somebody can be heard; after the last voice the next call starts
      // loud.
      if (!players.size) isLoud = true
    },
    setHandsFree(isOn: boolean) {
      isLoud = isOn
      for (const player of players.values()) void route(player)
    },
  }
}
