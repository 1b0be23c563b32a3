import { nameCall, namedCalls } from '@/api/endpoint'
import { sale, type DayType } from '@/api/erp/operationReport'

const underWay = new Map<DayType, ReturnType<typeof sale>>()

/** The header and the card of the sales need the same figures at the same moment: one request answers both. */
export function loadSaleInfo(dayType: DayType) {
  nameCall('saleInfo', dayType)
  const running = underWay.get(dayType)
  if (running) return running
  const [answer] = namedCalls(() => sale({ dayType }))
  underWay.set(dayType, answer)
  const forget = () => void underWay.delete(dayType)
  answer.then(forget, forget)
  return answer
}
