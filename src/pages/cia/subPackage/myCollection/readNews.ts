import type { NextStep } from '@/components/layout/nextStep'
import { switchTab } from '@/shell/navigation'

/** What the lists of news offer to those who have read and collected none. */
export const readNews: NextStep = ['去看资讯', () => switchTab('/pages/cia/index')]
