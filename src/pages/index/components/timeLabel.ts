import { showTimePipe } from '@/utils/showTimePipe'

/** When something was posted, from milliseconds. */
export const timeLabel = (time: number) => (time ? showTimePipe(time) : '刚刚')

/** The forum counts in seconds. */
export const timeLabelOfSeconds = (seconds: number | null | undefined) => timeLabel(Number(seconds) * 1000)
