import type { Area } from '../sandbox.ts'
import { serveFindPeople } from './findPeople.ts'
import { serveFocusGoods } from './focusGoods.ts'
import { serveJobs } from './jobs.ts'
import { serveMarket } from './market.ts'
import { serveMoments } from './moments.ts'
import { serveNearby } from './nearby.ts'
import { serveSampleMedia } from './samples/media.ts'
import { serveTopicComments } from './topicComments.ts'
import { serveTopics } from './topics.ts'

export const social: Area = ({ gateway, user }) => {
  serveSampleMedia(gateway)
  serveTopics(user)
  serveTopicComments(user)
  serveMoments(user)
  serveJobs(user)
  serveMarket(user)
  serveFocusGoods(user)
  serveNearby(user)
  serveFindPeople(user)
}
