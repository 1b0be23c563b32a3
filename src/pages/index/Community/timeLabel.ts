import { timeLabel } from '@/utils/showTimePipe'

/** The forum counts in seconds. */
export const timeLabelOfSeconds = (seconds: number | null | undefined) => timeLabel(Number(seconds) * 1000)
