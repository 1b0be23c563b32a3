import { ref } from 'vue'
import { TrtCall } from '@/plugins/calling'
import type { useCallScreen } from './callScreen'

/** What the user sets during a call. */
export function useControls(call: ReturnType<typeof useCallScreen>) {
  const isMuted = ref(false)
  const isSpeaker = ref(true)

  return {
    isMuted,
    isSpeaker,
    toggleMicrophone() {
      isMuted.value = !isMuted.value
      TrtCall!.setMicMute(isMuted.value)
    },
    toggleSpeaker() {
      isSpeaker.value = !isSpeaker.value
      TrtCall!.setHandsFree(isSpeaker.value)
    },
    switchCamera() {
      call.isFrontCamera = !call.isFrontCamera
      void TrtCall!.switchCamera(call.isFrontCamera)
    },
  }
}
