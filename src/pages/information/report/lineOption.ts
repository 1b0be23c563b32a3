/** Of the first and the second measure: the dot of its switch, and its area from the top down. */
export const MEASURE_COLORS = [
  { dot: '#36A5F8', area: ['#36A5F8', '#eef6fe', '#ffffff'] },
  { dot: '#feab38', area: ['#feab38b3', '#f9e6cb', '#ffffff'] },
]

interface Line {
  labels: string[]
  name: string
  values?: (number | null)[]
  area: string[]
  showValue?: (value: number) => string
}

export const lineOption = ({ labels, name, values = [], area, showValue }: Line) => ({
  tooltip: {
    trigger: 'axis',
    confine: true,
    axisPointer: { type: 'cross', label: { backgroundColor: '#6a7985' } },
  },
  grid: { top: 12, left: '5%', right: '8%', bottom: '3%', containLabel: true },
  xAxis: {
    type: 'category',
    boundaryGap: false,
    data: labels,
    axisLabel: { fontSize: 10, hideOverlap: true, alignMaxLabel: 'right' },
  },
  yAxis: { type: 'value', axisLabel: { fontSize: 10, formatter: showValue } },
  series: [
    {
      type: 'line',
      name,
      data: values,
      smooth: true,
      // The curve doesn't swing below a day without trade.
      smoothMonotone: 'x',
      itemStyle: { color: '#707070' },
      lineStyle: { color: '#707070' },
      areaStyle: {
        color: {
          type: 'linear',
          x: 0,
          y: 0,
          x2: 0,
          y2: 1,
          colorStops: area.map((color, place) => ({ offset: place / 2, color })),
        },
      },
    },
  ],
})
