import type { EChartsCoreOption } from 'echarts/core'
import type { PriceChartData } from '@/api/info/market'
import { readDisplayNumber } from '../../figures'

export const DAILY = 1

const ORANGE = '#FDA401'
const CANDLE = 'rgba(140, 160, 200, 0.45)'
const INTERVALS = 5
const labels = { color: '#74768d', fontSize: 10 }
const splitLine = { show: true, lineStyle: { color: '#eee' } }

/** 100 while the prices fit under it; else the next number above them that divides into round intervals. */
export function findAxisEnd(prices: (string | number)[]) {
  const highest = Math.max(0, ...prices.map(readDisplayNumber).filter(Number.isFinite))
  if (highest <= 100) return 100
  const step = 10 ** Math.floor(Math.log10(highest)) / 2
  return Math.ceil(highest / step) * step
}

export function toPriceOption(chart: PriceChartData, period: number): EChartsCoreOption {
  const days = chart.xaxis ?? []
  const prices = chart.yaxis ?? []
  const candles = chart.infoAppPriceCandleArrayToList
  const max = findAxisEnd([...prices, ...(candles ?? []).flat()])
  const fade = [
    { offset: 0, color: ORANGE },
    { offset: 1, color: 'rgba(253, 164, 1, 0)' },
  ]
  return {
    animationDuration: 300,
    tooltip: {
      trigger: 'axis',
      // Drawn as text: the labels come from outside.
      renderMode: 'richText',
      confine: true,
      hideDelay: 0,
      axisPointer: { type: 'cross', label: { show: false } },
      backgroundColor: 'rgba(0, 0, 0, 0.7)',
      borderWidth: 0,
      textStyle: { color: '#fff' },
      formatter: ([{ dataIndex }]: [{ dataIndex: number }]) =>
        ` ${days[dataIndex]}\n 价格:${prices[dataIndex] ?? '-'}`,
    },
    grid: { top: '12%', left: '5%', right: '8%', bottom: '3%', containLabel: true },
    xAxis: {
      type: 'category',
      data: days,
      boundaryGap: Boolean(candles),
      axisTick: { show: false },
      axisLine: { show: false },
      axisLabel: labels,
      splitLine,
    },
    yAxis: {
      type: 'value',
      min: 0,
      max,
      interval: max / INTERVALS,
      axisTick: { show: false },
      axisLabel: { ...labels, inside: true, verticalAlign: 'bottom' },
      splitLine,
    },
    series: [
      {
        name: '均值',
        type: 'line',
        data: prices.map(readDisplayNumber),
        symbol: 'circle',
        symbolSize: 6,
        itemStyle: { color: '#fff', borderColor: ORANGE },
        lineStyle: { color: ORANGE, width: 1 },
        ...(period === DAILY && {
          areaStyle: { opacity: 0.35, color: { type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops: fade } },
        }),
      },
      {
        name: '均值',
        type: 'candlestick',
        data: candles ?? [],
        itemStyle: { color: CANDLE, color0: CANDLE, borderColor: CANDLE, borderColor0: CANDLE },
      },
    ],
  }
}
