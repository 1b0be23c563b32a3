/*
 * Places the sample users around one home point and sets up three activities near it. Offsets go
 * through fromHome, while the ids and creation times come from the sampler. Activity dates are
 * counted from the sampler's now, so they lie ahead at every start.
 */
import dayjs from 'dayjs'
import { fromHome } from '../../map/geometry.ts'
import type { StoredActivity } from '../state.ts'
import { chen, gu, hasi, huang, lin, ma, shen, sun, wu, zhao, zheng, zhou, type Sampler } from './sampler.ts'

/** A trade fair has brought everybody to town. */
export const samplePositions = () =>
  new Map<string, ReturnType<typeof fromHome>>([
    [shen, fromHome(-60, 70)],
    [lin, fromHome(90, -60)],
    [gu, fromHome(150, 110)],
    [zhou, fromHome(-130, -150)],
    [ma, fromHome(-220, 320)],
    [zhao, fromHome(-110, 380)],
    [wu, fromHome(300, 200)],
    [chen, fromHome(240, -330)],
    [huang, fromHome(40, -420)],
    [hasi, fromHome(620, 740)],
    [sun, fromHome(1400, 900)],
    [zheng, fromHome(2600, -1900)],
  ])

/**
 * The activities are listed by rising age, 8, 26 and 50 hours, which gives the newest-first order
 * that the state promises.
 */
export function sampleActivities(sampler: Sampler): StoredActivity[] {
  // Start and end share one calendar day, so an activity past midnight cannot be written this way.
  // The hours are fixed and only the day moves with now.
  const during = (daysAhead: number, from: string, to: string) => {
    const day = dayjs(sampler.now).add(daysAhead, 'day').format('YYYY-MM-DD')
    return { activitiesStartDate: `${day} ${from}:00`, activitiesEndDate: `${day} ${to}:00` }
  }
  return [
    {
      ...sampler.post(ma, 8),
      ...fromHome(-210, 330),
      ...during(2, '14:00', '17:00'),
      content: '南美牛肉行情分享会：聊下半年的到港量、配额和清关新规，现场有工厂代表答疑。',
      location: '上海市浦东新区临江国际会展中心三楼',
    },
    {
      ...sampler.post(chen, 26),
      ...fromHome(-180, -240),
      ...during(3, '18:30', '21:00'),
      content: '火锅食材品鉴：六个产地的上脑、板腱盲测，限二十位同行。',
      location: '上海市浦东新区老码头潮汕牛肉火锅',
    },
    {
      ...sampler.post(lin, 50),
      ...fromHome(260, -380),
      ...during(6, '09:00', '12:00'),
      content: '现货看样日：巴西、乌拉圭十二个厂号开箱看货，当场订货免一周冷库费。',
      location: '上海市浦东新区港城冻品交易市场B区',
    },
  ]
}
