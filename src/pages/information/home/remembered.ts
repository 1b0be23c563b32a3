/** What the home showed last: it stands there again at once while the gateway answers. None of it stays on the phone. */
import { onSessionEnd } from '@/shell/sessionEnd'
import { useUserInfo } from '@/store/modules/userInfo'

const shown = new Map<string, object>()
onSessionEnd(() => shown.clear())

const keyOf = (name: string) => `${useUserInfo().groupId} ${name}`

export const remember = (name: string, value: object) => void shown.set(keyOf(name), value)

export const recall = <T extends object>(name: string) => shown.get(keyOf(name)) as T | undefined
