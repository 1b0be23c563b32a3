/** The pages of a research report, as SVG text: its findings, a year of prices, and the latest quotes. */
import { nameOf } from '../../dictionaries.ts'
import { dateOf, dayNumber, historyOf, latestOf, showValue } from '../series.ts'
import type { NewsItem } from './news.ts'
import { spotProducts, type Product } from './products.ts'

const BLUE = '#004de5'
const GREY = '#74768d'
const LINE_LENGTH = 24

const text = (x: number, y: number, size: number, content: string, fill = '#333', anchor = 'start') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" text-anchor="${anchor}">${content}</text>`

const rule = (y: number) => `<path stroke="#ddd" d="M70 ${y}h700"/>`

const heading = (y: number, content: string) =>
  `<path fill="${BLUE}" d="M70 ${y - 28}h8v34h-8z"/>${text(94, y, 32, content)}`

/**
 * A line takes 24 characters and, if one follows, a comma or full stop as the 25th, so that no
 * line begins with it. At size 28 that fills the 700 between the margins. An empty text matches
 * nothing, hence the fallback to no lines.
 */
const paragraph = (y: number, content: string) =>
  (content.match(new RegExp(`.{1,${LINE_LENGTH}}[，。]?`, 'g')) ?? [])
    .map((line, index) => text(70, y + index * 50, 28, line))
    .join('')

const findings = ({ title, nrSource, paragraphs: [finding = '', advice = ''] }: NewsItem, time: number) =>
  `<path fill="${BLUE}" d="M0 0h840v400H0z"/><path fill="#fff" opacity=".1" d="M0 400 260 250l170 70 410-240v320z"/>
  ${text(70, 200, 46, title, '#fff')}${text(70, 270, 26, `${nrSource} · ${dateOf(dayNumber(time))}`, '#fff')}
  ${heading(510, '主要发现')}${paragraph(580, finding)}${heading(790, '操作建议')}${paragraph(860, advice)}`

function chart({ productName, country, series }: Product, time: number, top: number) {
  const points = historyOf(series, time, 365)
  const values = points.map(({ value }) => value)
  const [low, high] = [Math.min(...values), Math.max(...values)]
  // SVG counts y downwards, so the lowest value lands at top + 380 and the highest at top + 80.
  // This needs a year in which the price has moved, or the division would be by zero.
  const yOf = (value: number) => top + 380 - ((value - low) / (high - low)) * 300
  const line = values.map((value, index) => `${70 + (index / (values.length - 1)) * 700},${yOf(value)}`)
  return `${heading(top, `${nameOf('goods_country', country)}${productName}近一年价格（元/公斤）`)}
    ${[low, (low + high) / 2, high].map(value => rule(yOf(value)) + text(70, yOf(value) - 8, 20, showValue(value), GREY)).join('')}
    <polyline fill="none" stroke="${BLUE}" stroke-width="3" points="${line.join(' ')}"/>
    ${text(70, top + 415, 20, dateOf(points[0]!.day), GREY)}${text(770, top + 415, 20, dateOf(points.at(-1)!.day), GREY, 'end')}`
}

const quotes = (products: Product[], time: number) =>
  heading(120, '附表：港口现货报价（元/公斤）') +
  products
    .map(({ productName, country, plantNo, series }, index) => {
      // Twelve rows, the number drawReport() allows, end at 210 + 11 * 72 = 1002, clear of the
      // footer at 1140.
      const y = 210 + index * 72
      const { value, adRatioDesc } = latestOf(series, time)
      return `${text(70, y, 26, productName)}${text(250, y, 24, `${nameOf('goods_country', country)} ${plantNo}`, GREY)}
        ${text(630, y, 26, showValue(value), '#333', 'end')}${text(770, y, 24, adRatioDesc, GREY, 'end')}${rule(y + 26)}`
    })
    .join('')

/**
 * Both time and item decide the result: the same item drawn on a later day shows newer prices and
 * another date.
 */
export function drawReport(item: NewsItem, time: number) {
  const products = spotProducts.filter(({ category }) => category === item.category).slice(0, 12)
  // Two neighbours in the list, chosen by the id and wrapping at its end: with twelve products,
  // 8001 % 12 = 9 and then 10. A category with a single product shows it twice.
  const charts = [0, 1].map(at => chart(products[(item.id + at) % products.length]!, time, 120 + at * 510))
  return [findings(item, time), charts.join(''), quotes(products, time)].map(
    (
      content,
      index,
    ) => `<svg xmlns="http://www.w3.org/2000/svg" width="840" height="1188" font-family="sans-serif">
      <path fill="#fff" d="M0 0h840v1188H0z"/>${content}${text(420, 1140, 20, `示例数据 · 第 ${index + 1} 页`, GREY, 'middle')}</svg>`,
  )
}
