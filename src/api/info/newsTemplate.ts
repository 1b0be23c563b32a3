/** What the news page's template is filled with, until it has lists of its own. */
import { get } from '../endpoint'

export interface TemplateRow {
  country: string
  customsCode: string
}

export const list = get<[], TemplateRow[]>('/voduzid/noAuth/getOfferTaxRate')
