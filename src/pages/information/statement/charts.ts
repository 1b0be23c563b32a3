import type { ChartSlice } from '@/components/charts/ringOption'

const tooltip = { trigger: 'item', confine: true }

/** Income against expenses; the first slice is the side that the user has chosen. */
export const sidesOption = (data: ChartSlice[]) => ({
  color: ['#004DE5', '#0DE3DB'],
  tooltip,
  legend: { orient: 'vertical', right: 12, top: 'middle', itemWidth: 14 },
  series: [
    {
      type: 'pie',
      radius: ['22%', '30%'],
      center: ['40%', '50%'],
      label: { formatter: '{b}:\n{d}%' },
      labelLine: { length: 8, length2: 8 },
      selectedMode: 'single',
      selectedOffset: 1,
      select: {
        itemStyle: {
          opacity: 0.8,
          shadowColor: '#999999',
          shadowOffsetX: 1,
          shadowOffsetY: -2,
          shadowBlur: 15,
        },
      },
      data,
    },
  ],
})

interface LabelPlace {
  labelRect: { x: number; width: number }
  labelLinePoints?: number[][]
}

/** Lets the line run on underneath its label, to the label's outer edge. */
function underline({ labelRect, labelLinePoints: points }: LabelPlace) {
  const [, bend, end] = points ?? []
  if (!bend || !end) return {}
  const isLeft = end[0]! < bend[0]!
  return { labelLinePoints: [points![0], bend, [labelRect.x + (isLeft ? 0 : labelRect.width), end[1]]] }
}

export const sharesOption = (data: ChartSlice[], name?: string) => ({
  tooltip,
  series: [
    {
      type: 'pie',
      name,
      radius: ['35%', '55%'],
      center: ['50%', '42%'],
      // The empty second line lifts the text above its line.
      label: { formatter: '{d}%\n', lineHeight: 15, fontSize: 11, overflow: 'none' },
      labelLine: { length: 16, length2: 2 },
      labelLayout: underline,
      // The labels of thinner slices would pile up; a tap on one shows its tooltip.
      minShowLabelAngle: 14,
      stillShowZeroSum: false,
      data,
    },
  ],
})
