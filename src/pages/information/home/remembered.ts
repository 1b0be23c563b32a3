/** What the home showed last: it stands there again at once, in its old shape, while the gateway answers. */
import dayjs from 'dayjs'
import { useUserInfo } from '@/store/modules/userInfo'
import { getItem, setItem } from '@/utils/storage'

const keyOf = (name: string) => `home_${useUserInfo().groupId}_${name}`
const today = () => dayjs().format('YYYY-MM-DD')

export const remember = (name: string, value: object) => setItem(keyOf(name), { day: today(), value })

export function recall<T extends object>(name: string) {
  const found = getItem<{ day: string; value: T }>(keyOf(name))
  return { value: found ? found.value : undefined, isFromToday: found ? found.day === today() : false }
}
