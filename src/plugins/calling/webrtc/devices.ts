/** A pending microphone or camera; a refused one has no track. */
export interface Device {
  track: Promise<MediaStreamTrack | undefined>
  close(): Promise<void>
}

async function openTrack(wanted: MediaStreamConstraints, before?: Promise<unknown>) {
  await before
  // Absent where the app is served without encryption.
  const stream = await navigator.mediaDevices?.getUserMedia(wanted)
  return stream?.getTracks()[0]
}

function open(wanted: MediaStreamConstraints, before?: Promise<unknown>): Device {
  const track = openTrack(wanted, before).catch(() => undefined)
  return { track, close: async () => (await track)?.stop() }
}

export const openMicrophone = () =>
  open({ audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true } })

/** `closing`: the camera that was open; a phone opens one at a time. */
export const openCamera = (isFront: boolean, closing?: Promise<unknown>) =>
  open(
    {
      video: { facingMode: isFront ? 'user' : 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
    },
    closing,
  )
