/** Sales name the purchases that they draw on. What those cost is for buyers alone. */
import { hasMenu } from '@/mixins/commonMixins'
import { buildRoute } from '@/shell/routes'

const STOCK = '/pages/information/stock'

export const seesPurchases = () => hasMenu(`${STOCK}/invoice/index`) || hasMenu(`${STOCK}/fetures/index`)

/** The page of a futures purchase, for those who may see it. */
export const contractRoute = (id?: string) =>
  id && hasMenu(`${STOCK}/fetures/index`) ? buildRoute(`${STOCK}/fetures/view`, { id }) : undefined
