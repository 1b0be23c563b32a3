import type { Position } from '@/api/map'
import { showToast } from '@/shell/feedback'
import { getLocation } from '@/shell/location'

/** Where the phone is now. Rejects when it won't tell, and the user has read so. */
export async function askPosition(): Promise<Position> {
  try {
    const { latitude, longitude } = await getLocation()
    return { latitude, longitude }
  } catch (error) {
    showToast('无法获取位置，请开启定位后重试')
    throw error
  }
}
