/** Draws a picture into a view of the page. What the view holds stays below, for moments without a picture. */
export function showTrack(view: HTMLElement, track: MediaStreamTrack, isMirrored = false) {
  const video = view.querySelector('video') ?? document.createElement('video')
  // Muted, so that autoplay is allowed; `sounds.ts` plays the audio.
  Object.assign(video, { autoplay: true, playsInline: true, muted: true })
  video.srcObject = new MediaStream([track])
  Object.assign(video.style, {
    position: 'absolute',
    inset: '0',
    width: '100%',
    height: '100%',
    objectFit: 'cover',
    transform: isMirrored ? 'scaleX(-1)' : '',
  })
  const show = () => (video.style.opacity = track.muted ? '0' : '1')
  track.onmute = show
  track.onunmute = show
  show()
  view.append(video)
}

export const clearView = (view: HTMLElement) => view.querySelector('video')?.remove()
