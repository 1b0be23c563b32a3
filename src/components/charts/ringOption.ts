export interface ChartSlice {
  name: string
  value: number | string
  [field: string]: unknown
}

export interface RingData {
  chartData: ChartSlice[]
  /** The total under the title, as it is to be read. */
  subText?: string | number
  mainText?: string
  /** The series' name in the tooltip. */
  name?: string
}

/** A long total is written smaller, so that it stays inside the ring. */
const totalSize = (total: string) => Math.min(29, Math.floor(180 / total.length))

export const SLICE_COLORS = [
  '#5286EC',
  '#67bac5',
  '#56a95b',
  '#f3bb46',
  '#f07333',
  '#dc5042',
  '#C84EFF',
  '#ffb2b2',
]

/** A ring with its title inside. */
export const ringOption = ({ chartData, subText = '', mainText, name }: RingData) => ({
  tooltip: { trigger: 'item', confine: true },
  title: {
    text: mainText,
    subtext: String(subText),
    left: 'center',
    top: '25%',
    textStyle: { fontSize: 11, fontWeight: 'normal', color: '#8F92A1', align: 'center' },
    subtextStyle: {
      fontSize: totalSize(String(subText)),
      color: '#1E1F20',
      fontWeight: 600,
    },
  },
  series: [
    {
      type: 'pie',
      name,
      center: ['50%', '35%'],
      radius: ['40%', '63%'],
      // With two decimals a label is wider than the ring.
      percentPrecision: 1,
      // The slice's colour behind a label keeps it readable where it still is.
      label: {
        position: 'inside',
        formatter: '{d}%',
        color: '#fff',
        fontSize: 10,
        backgroundColor: 'inherit',
        borderRadius: 2,
        padding: [1, 0],
      },
      labelLayout: { hideOverlap: true },
      // A thinner slice has no room for its label.
      minShowLabelAngle: 20,
      // Slices that are all 0 would be drawn as equal shares.
      stillShowZeroSum: false,
      data: chartData,
    },
  ],
})
