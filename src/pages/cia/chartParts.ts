/** What the charts of prices and of factors have in common. */
import { readDisplayNumber } from './figures'

const ORANGE = '#FDA401'

export const axisLabel = { color: '#62647b', fontSize: 10 }
/** Fits the prices: a month's moves are small beside what the goods cost. Its labels stay legible where the line passes. */
export const valueAxis = {
  type: 'value',
  scale: true,
  z: 4,
  axisTick: { show: false },
  axisLabel: {
    ...axisLabel,
    inside: true,
    verticalAlign: 'bottom',
    textBorderColor: '#fff',
    textBorderWidth: 3,
  },
  splitLine: { show: true, lineStyle: { color: 'rgba(0, 0, 0, 0.07)' } },
}
export const splitLine = { show: true, lineStyle: { color: '#eee' } }

/** A day without a price is passed over; the line goes on to the next one. */
export function priceLine(prices: (string | number | null)[]) {
  const data = prices.map(readDisplayNumber)
  return {
    type: 'line',
    data,
    connectNulls: true,
    symbol: 'circle',
    symbolSize: 6,
    // A price alone makes no line: its point must not give way to the labels.
    showAllSymbol: data.filter(Number.isFinite).length === 1 || 'auto',
    itemStyle: { color: '#fff', borderColor: ORANGE, borderWidth: 1.5 },
    lineStyle: { color: ORANGE, width: 1 },
  }
}

const colorStops = [
  { offset: 0, color: ORANGE },
  { offset: 1, color: 'rgba(253, 164, 1, 0)' },
]
export const fadingArea = { opacity: 0.35, color: { type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops } }

export const priceTooltip = (days: string[], prices: (string | number | null)[]) => ({
  trigger: 'axis',
  // Drawn as text: the labels come from outside.
  renderMode: 'richText',
  confine: true,
  hideDelay: 0,
  axisPointer: { type: 'cross', animation: false, label: { show: false } },
  backgroundColor: 'rgba(0, 0, 0, 0.7)',
  borderWidth: 0,
  textStyle: { color: '#fff' },
  formatter: ([{ dataIndex }]: [{ dataIndex: number }]) =>
    ` ${days[dataIndex]}\n 价格:${prices[dataIndex] ?? '-'}`,
})
