import type { EChartsCoreOption } from 'echarts/core'
import type { PriceChartData } from '@/api/info/market'
import { axisLabel, fadingArea, priceLine, priceTooltip, splitLine, valueAxis } from '../../chartParts'

export const DAILY = 1

const CANDLE = 'rgba(140, 160, 200, 0.45)'

export function toPriceOption(chart: PriceChartData, period: number): EChartsCoreOption {
  const { xaxis: days, yaxis: prices, infoAppPriceCandleArrayToList: candles } = chart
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
    yAxis: valueAxis,
    series: [
      {
        name: '均值',
        ...priceLine(prices),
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
