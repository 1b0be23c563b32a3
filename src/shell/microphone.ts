/** Why this phone can't record whatever the user allows; `undefined` when only the permission can be in the way. */
export async function findMicrophoneProblem() {
  // Browsers hide all devices from a page that is served over plain http.
  if (!navigator.mediaDevices) return '通过 https 地址打开才能使用麦克风'
  const devices = await navigator.mediaDevices.enumerateDevices().catch(() => undefined)
  return devices && !devices.some(({ kind }) => kind === 'audioinput') ? '没有找到麦克风' : undefined
}
