import type { EChartsCoreOption } from 'echarts/core'
import type { PriceChartData } from '@/api/info/market'
import { axisLabel, fadingArea, orangeLine, priceTooltip, splitLine } from '../../chartParts'
import { readDisplayNumber } from '../../figures'

export const DAILY = 1

const CANDLE = 'rgba(140, 160, 200, 0.45)'
const INTERVALS = 5

/** 100 while the prices fit under it; else the next number above them that divides into round intervals. */
export function findAxisEnd(prices: (string | number | null)[]) {
  const highest = Math.max(0, ...prices.map(readDisplayNumber).filter(Number.isFinite))
  if (highest <= 100) return 100
  const step = 10 ** Math.floor(Math.log10(highest)) / 2
  return Math.ceil(highest / step) * step
}

export function toPriceOption(chart: PriceChartData, period: number): EChartsCoreOption {
  const { xaxis: days, yaxis: prices, infoAppPriceCandleArrayToList: candles } = chart
  const max = findAxisEnd([...prices, ...(candles ?? []).flat()])
  return {
    animationDuration: 300,
    tooltip: priceTooltip(days, prices),
    grid: { top: '12%', left: '5%', right: '8%', bottom: '3%', containLabel: true },
    xAxis: {
      type: 'category',
      data: days,
      boundaryGap: Boolean(candles),
      axisTick: { show: false },
      axisLine: { show: false },
      axisLabel,
      splitLine,
    },
    yAxis: {
      type: 'value',
      min: 0,
      max,
      interval: max / INTERVALS,
      axisTick: { show: false },
      axisLabel: { ...axisLabel, inside: true, verticalAlign: 'bottom' },
      splitLine,
    },
    series: [
      {
        name: '均值',
        ...orangeLine,
        data: prices.map(readDisplayNumber),
        ...(period === DAILY && { areaStyle: fadingArea }),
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
