import type { EChartsCoreOption } from 'echarts/core'
import type { FactorChart } from '@/api/info/factors'
import { axisLabel, fadingArea, priceLine, priceTooltip, splitLine, valueAxis } from '../chartParts'

/** The ends of the value axis. */
export interface Range {
  min: number
  max: number
}

/** The height of the labels under the plot, in px. */
export const LABELS_PX = 21

/** How many px above the plot's lower edge the balance point lies; `undefined` where it gets no marker. */
export function placeMarker(balance: number, { min, max }: Range, windowWidth: number) {
  if (!(balance > min && max > min)) return undefined
  const span = (windowWidth / 375) * 205 - 29
  return Number((((balance - min) / (max - min)) * span).toFixed(2))
}

export function toValueOption({ xaxis: days, yaxis: values }: FactorChart, range: Range): EChartsCoreOption {
  return {
    animationDuration: 300,
    tooltip: priceTooltip(days, values),
    grid: { left: 0, right: 5, top: 8, bottom: 0, containLabel: true },
    xAxis: {
      type: 'category',
      data: days,
      axisTick: { show: false },
      axisLine: { show: false },
      axisLabel: { ...axisLabel, fontSize: 11, margin: 10, showMinLabel: false },
      splitLine,
      splitNumber: 3,
    },
    yAxis: { ...valueAxis, ...range, interval: (range.max - range.min) / 5 },
    series: [{ ...priceLine(values), areaStyle: fadingArea }],
  }
}
